import type { Row } from '../core/database';
import { startOf, today } from '../core/days';
import { demoData, steadyRandom } from '../core/demo';
import { sql } from '../core/sql';

const tasks: [title: string, description?: string][] = [
  ['ለሳምንቱ ዝርዝር አዘጋጅ', 'ቢያንስ 10 ስም'],
  ['የስልጠናውን ማስታወሻ አንብብ'],
  ['ለሊደሬ ሪፖርት አድርግ'],
  ['Send the presentation link to everyone from the event'],
  ["Walga'ii Sanbataaf namoota 3 affeeri", "Sa'aatii 9, Adaamaa"],
  ['ንሓደስቲ ኣባላት ደውል'],
  ['የምርት ናሙና ውሰድ', 'ከቢሮ፣ እስከ 11 ሰዓት'],
  ['Prepare three questions for the coaching'],
];

/** What the members who can be tried out have finished in the month before this week. */
demoData(27, async (db) => {
  const random = steadyRandom(27);
  const members = await db.rows(sql`
    select id from members where email not like 'member%' and created_at < now() - interval '30 days' order by id`);
  const done: Row[] = [];
  for (const { id } of members)
    for (let ago = 6; ago < 30; ago++) {
      if (random() < 0.3) continue;
      const [title, description = ''] = tasks[Math.floor(random() * tasks.length)] as (typeof tasks)[number];
      const clock = 9 + Math.floor(random() * 9);
      done.push({ member_id: id, title, description, ago, clock, late: random() < 0.2 ? 26 : -1 });
    }
  await db.rows(sql`
    insert into tasks (member_id, title, description, due_at, completed_at, created_at)
    select member_id, title, description, due, due + late * interval '1 hour', due - interval '1 day'
    from jsonb_to_recordset(${JSON.stringify(done)}::jsonb) t
      (member_id int, title text, description text, ago int, clock int, late int),
      lateral (select ${startOf(sql`${today} - ago`)} + clock * interval '1 hour' as due) d`);
});
