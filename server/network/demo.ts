import { demoData } from '../core/demo';
import { sql } from '../core/sql';
import { raiseRanks } from './ranks';

/** Ranks, last visits, trainees who have yet to start, and legs that got a name. */
demoData(25, async (db) => {
  await raiseRanks(db);
  await db.rows(sql`
    update members m set company_rank = known.code
    from (values ('leader', 'GEB'), ('leader2', 'IBB'), ('ibo', 'NTB')) known (handle, code) where known.handle = m.handle`);
  await db.rows(sql`
    update members m set last_seen_at = r.last, last_login_at = r.last
    from (select member_id, max(updated_at) as last from daily_reports group by member_id) r where r.member_id = m.id`);
  // Those who joined last and have not reported yet.
  await db.rows(sql`
    update members set status = 'pending' where id in (
      select id from members m where role = 'trainee' and email like 'member%'
      order by (select count(*) from daily_reports where member_id = m.id), id desc limit 3)`);
  await db.rows(sql`
    insert into leg_settings (member_id, leg, team_name, color)
    select id, place.* from members,
      (values (1, 'ንስር ቡድን', '#8B5CF6'), (2, 'Urjii', '#10B981'), (5, 'አዲስ ጀማሪዎች', '#06B6D4')) place
    where email = 'leader@example.org'`);
});
