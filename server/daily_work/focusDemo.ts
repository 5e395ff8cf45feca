import type { Row } from '../core/database';
import { demoData, steadyRandom } from '../core/demo';
import { sql } from '../core/sql';

const tasks = {
  am: ['10 ፕሮስፔክት መደወል', 'የገለፃ ዝግጅት', 'ክትትል ማድረግ', 'የስልጠና ቪድዮ ማየት', '20 ገጽ ማንበብ', ''],
  om: [
    'Namoota 10 bilbiluu',
    'Ibsa qopheessuu',
    'Hordoffii gochuu',
    'Viidiyoo leenjii ilaaluu',
    'Fuula 20 dubbisuu',
    '',
  ],
};
const [minute, day] = [60_000, 86_400_000];

/** A month of those who are known by name: most days early in the morning, some evenings too, and a run up to today. */
demoData(26, async (db) => {
  const random = steadyRandom(26);
  const pick = <Item>(items: readonly Item[]) => items[Math.floor(random() * items.length)] as Item;
  const midnight = Math.floor((Date.now() + day / 8) / day) * day - day / 8;
  const sessions: Row[] = [];
  for (const { id, full_name } of await db.rows(sql`
    select id, full_name from members where email not like 'member%' order by id`))
    for (let ago = 29; ago >= 0; ago--) {
      if (ago === 6 || (ago > 6 && random() < 0.3)) continue;
      for (const hour of random() < 0.4 ? [6, 20] : [6]) {
        const planned = pick([15, 25, 25, 45, 60]);
        const completed = random() < 0.8;
        const actual = completed ? planned : 5 + Math.floor(random() * (planned - 6));
        const began = midnight - ago * day + (hour * 60 + Math.floor(random() * 50)) * minute;
        // Whoever tries the timer now has the last hour to themselves.
        if (began + (actual + 60) * minute > Date.now()) continue;
        sessions.push({
          member_id: id,
          key: String(began),
          task: pick(tasks[/[a-z]/i.test(full_name) ? 'om' : 'am']),
          started_at: new Date(began),
          ended_at: new Date(began + actual * minute),
          planned_min: planned,
          actual_min: actual,
          completed,
        });
      }
    }
  await db.rows(sql`
    insert into focus_sessions
    select * from jsonb_populate_recordset(null::focus_sessions, ${JSON.stringify(sessions)}::jsonb)`);
});
