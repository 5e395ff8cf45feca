import { startOf, today } from '../../core/days';
import { demoData } from '../../core/demo';
import { sql } from '../../core/sql';
import { newCode } from './rules';

const sessions: [host: string, type: string, topic: string, days: number, time: string, leg: number | null][] = [
  ['leader', 'Broadcast', 'ቀጠሮ እንዴት ይያዛል?', -4, '20:00', null],
  ['admin', 'Broadcast', 'ላይቭ ስልጠና፦ የመጀመሪያዎቹ 30 ቀናት', 1, '20:00', null],
  ['leader', 'Leg Call', 'የንስር ቡድን ሳምንታዊ ግምገማ', 3, '19:30', 1],
];

/** A live that is over and two to come. */
demoData(30, async (db) => {
  for (const [host, type, topic, days, time, leg] of sessions)
    await db.rows(sql`
      with added as (
        insert into live_sessions (host_id, type, topic, description, leg, scheduled_at, status, started_at, ended_at)
        select m.id, ${type}, ${topic}, '', ${leg}, at.at, case when ${days}::int < 0 then 'ended' else 'scheduled' end,
          case when ${days}::int < 0 then at.at end, case when ${days}::int < 0 then at.at + interval '50 minutes' end
        from members m, (select ${startOf(sql`${today} + ${days}::int`)} + ${time}::interval as at) at
        where m.handle = ${host}
        returning id, host_id
      )
      insert into live_people (session_id, member_id, code, on_stage) select id, host_id, ${newCode()}, true from added`);
});
