import { demoData } from '../core/demo';
import { sql } from '../core/sql';
import { demoPicture } from '../home/pictures';

/** Company ranks and requests for them, last visits, trainees who have yet to start, and legs that got a name. */
demoData(25, async (db) => {
  await db.rows(sql`
    update members set company_rank = 'GEB' where handle = 'leader'`);
  const proof = (await demoPicture('proof')) ?? '';
  await db.rows(sql`
    with asked as (
      insert into rank_requests (member_id, old_rank, new_rank, proof, status, note, created_at, reviewer_id, reviewed_at)
      select m.id, old, new, ${proof}, asked.status, note, now() - hours * interval '1 hour',
        sponsor.id,
        case when asked.status <> 'pending' then now() - (hours - 4) * interval '1 hour' end
      from (values
        ('leader', 1, 'TT', 'NTB', 'approved', '', 500), ('leader', 2, 'TT', 'NTB', 'pending', '', 3),
        ('leader', 3, 'MT', 'TT', 'pending', '', 20), ('leader', 4, 'CT', 'MT', 'rejected', 'ምስሉ አይነበብም።', 70),
        ('admin', 2, 'IBB', 'GEB', 'pending', '', 30)) asked (handle, leg, old, new, status, note, hours)
      join members sponsor on sponsor.handle = asked.handle
      join members m on m.sponsor_id = sponsor.id and m.leg = asked.leg
      returning member_id, old_rank, new_rank, proof, status)
    update members m set company_rank = case when asked.status = 'approved' then new_rank else old_rank end,
      company_rank_proof = case when asked.status = 'approved' then proof end
    from asked where m.id = member_id`);
  // What is told from now on has yet to happen.
  await db.rows(sql`update members set rank_told = rank_level`);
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
