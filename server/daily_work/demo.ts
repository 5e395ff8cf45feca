import { iboReportFields } from '../../common/daily_work/iboReport';
import { platforms, rituals } from '../../common/daily_work/reportRules';
import { traineeReportFields } from '../../common/daily_work/traineeReport';
import { traineeTasks } from '../../common/daily_work/traineeTasks';
import { each } from '../../common/fields';
import type { Row } from '../core/database';
import { today } from '../core/days';
import { demoData, steadyRandom } from '../core/demo';
import { recordIn } from '../core/fields';
import { sql } from '../core/sql';
import { columnsFor } from './iboReports';

const notes = [
  'የዛሬው ትምህርት በጣም ግልጽ ነበር።',
  'ግቤን መጻፍ ከብዶኝ ነበር፣ አሁን ገባኝ።',
  'Boqonnaa 3 xumureera.',
  'ኣብ ሕቶ 4 ሓገዝ የድልየኒ።',
  '',
];
const questions = ['ሰውን ስጋብዝ በምን ልጀምር?', 'Yoo “yeroo hin qabu” naan jedhan maalan jedha?', '', '', ''];
const challenges = [
  'ሁለት ሰዎች ቀጠሮ ሰረዙ፤ ነገ እንደገና እደውላለሁ።',
  'Interneetiin dadhabaa ture.',
  'ዝናብ ስለነበረ ስብሰባው ዘገየ።',
  '',
  '',
  '',
];
const tasks = [
  'ለ3 አዲስ ሰዎች ደውል',
  'የገለፃ ሊንክ ላክ',
  "Walga'ii garee qopheessi",
  'ሰልጣኞችን አበረታታ',
  'ንጉጅለይ መልእኽቲ ስደድ',
  'Follow up after the event',
];

/** How diligent the leader's legs are. */
const byLeg: Record<number, number> = { 1: 0.9, 2: 0.75, 3: 0.55, 4: 0.35, 5: 0.8 };

const blankReport = recordIn({}, iboReportFields);
const blank = { ...recordIn({}, traineeReportFields), ...columnsFor(blankReport) };

const hour = 3_600_000;
/** A moment so many days ago, at an hour of Addis Ababa's clock; never in the future. */
function at(ago: number, clock: number): string {
  const midnight = Math.floor((Date.now() + 3 * hour) / (24 * hour)) * 24 * hour - 3 * hour;
  return new Date(Math.min(midnight - ago * 24 * hour + clock * hour, Date.now())).toISOString();
}
const dayOf = (moment: string) => new Date(Date.parse(moment) + 3 * hour).toISOString().slice(0, 10);

/** A month of daily reports and tasks: every member has habits of their own, and the leader's legs differ. */
demoData(20, async (db) => {
  const random = steadyRandom(20);
  const pick = <Item>(items: readonly Item[]) => items[Math.floor(random() * items.length)] as Item;
  const chance = (likely: number) => random() < likely;

  const members = await db.rows(sql`
    select id, role, email, legs[2] as leg, profile_photo, ${today} - (created_at at time zone 'Africa/Addis_Ababa')::date as days
    from members where role in ('trainee', 'ibo', 'leader') order by id`);
  const added = new Map(
    (
      await db.rows(sql`
        select owner_id, (created_at at time zone 'Africa/Addis_Ababa')::date as day, count(*)::int as count
        from prospects group by 1, 2`)
    ).map((row) => [`${row.owner_id} ${row.day}`, row.count as number]),
  );
  const reports: Row[] = [];
  const todos: Row[] = [];
  for (const member of members) {
    const known = !member.email.startsWith('member');
    // Those with a portrait do better, so that the recognition wall shows faces.
    const diligence =
      (known ? 0.95 : (byLeg[member.leg] ?? 0.6) * (0.6 + random() * 0.5)) * (member.profile_photo ? 1 : 0.5);
    for (let ago = 0; ago < Math.min(member.days, 30); ago++) {
      if (!chance(ago === 0 && !known ? diligence * 0.8 : diligence)) continue;
      const sent = at(ago, 17 + random() * 5);
      const day = {
        ...blank,
        member_id: member.id,
        day: dayOf(sent),
        created_at: sent,
        updated_at: sent,
        figures_at: sent,
      };
      if (member.role === 'trainee') {
        const done = each(traineeTasks, () => chance(0.35 + diligence / 2));
        const count = Object.values(done).filter(Boolean).length;
        reports.push({
          ...day,
          form: 'trainee',
          performance: Math.round((100 * count) / traineeTasks.length),
          ...done,
          workbook_note: done.workbook ? pick(notes) : '',
          question: pick(questions),
        });
        continue;
      }
      const planned = {
        prospect: 2,
        invitation: 3,
        presentation: 1,
        followUp: 3,
        enabling: 1,
        events: chance(0.2) ? 1 : 0,
      };
      const reached = (plan: number) => Math.round(plan * (0.3 + diligence * random()));
      const done = {
        invitation: reached(planned.invitation),
        presentation: reached(planned.presentation),
        followUp: reached(planned.followUp),
        enabling: reached(planned.enabling),
        events: reached(planned.events),
        prospect: (added.get(`${member.id} ${day.day}`) ?? 0) + (chance(0.05) ? 1 : 0),
      };
      const habits = each(rituals, () => chance(diligence));
      const posts = each(platforms, () => chance(diligence * 0.8));
      const sold = chance(diligence * 0.04) ? pick([30, 45, 60, 90]) : 0;
      reports.push({
        ...day,
        form: 'ibo',
        ...columnsFor({
          ...blankReport,
          plan_data: planned,
          actual_data: done,
          rituals_data: habits,
          social_data: posts,
          challenges: pick(challenges),
          sales_target_usd: 50,
          sales_actual_usd: sold,
          points: Math.round(sold / 2),
        }),
      });
    }
    for (let number = 0; number < (known ? 9 : 4); number++) {
      // From three days ahead to five days back.
      const ago = number - 3;
      const due = new Date(Date.parse(at(0, 0)) - ago * 24 * hour + (9 + (number % 4) * 2) * hour).toISOString();
      todos.push({
        member_id: member.id,
        title: tasks[(number + member.id) % tasks.length],
        priority: pick(['high', 'normal', 'low']),
        due_at: due,
        completed_at: ago >= 0 && chance(diligence * 0.8) ? at(ago, 16) : null,
        created_at: at(ago + 1, 20),
      });
    }
  }

  await db.rows(sql`
    insert into daily_reports select * from jsonb_populate_recordset(null::daily_reports, ${JSON.stringify(reports)}::jsonb)`);
  // It has been noted as of now.
  await db.rows(sql`
    update members set begun_at = least(now(), created_at + interval '3 days') where begun_at is not null`);
  await db.rows(sql`
    insert into tasks (member_id, title, priority, due_at, completed_at, created_at)
    select * from jsonb_to_recordset(${JSON.stringify(todos)}::jsonb) t (member_id int, title text, priority text,
      due_at timestamptz, completed_at timestamptz, created_at timestamptz)`);
});
