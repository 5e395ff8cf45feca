import { adminRoles } from '../../common/leaders';
import { textIn } from '../core/fields';
import { get } from '../core/http';
import { nearestLeader } from '../core/members';
import { hasText } from '../core/search';
import { bounded, sql } from '../core/sql';
import { isInReach, isOnline } from './rules';

/**
 * Everybody to whom this member may write, whoever helps first: sponsor, leader, administrators. In a very large team the
 * list ends somewhere, and `search` finds the others.
 */
get('/v1/messenger/members.php', async ({ db, me, query }) => {
  const search = textIn(query, 'search', 200);
  const members = await db.rows(
    bounded(sql`
      select m.id, m.full_name as name, m.role, m.profile_photo as photo, ${isOnline(sql`m.last_seen_at`)} as online,
        m.last_seen_at as last_seen, m.id = own.sponsor_id as is_my_sponsor, m.id = own.leader_id as is_my_leader
      from members m, (select m.sponsor_id, ${nearestLeader} as leader_id from members m where m.id = ${me.id}) own
      where ${isInReach(me.id)} and ${hasText(sql`m.full_name`, search)}
      order by m.id is not distinct from own.sponsor_id desc, m.id is not distinct from own.leader_id desc,
        m.role = any(${adminRoles}::text[]) desc, m.full_name, m.id`),
  );
  return {
    success: true,
    members: members.map(({ online, is_my_sponsor, is_my_leader, ...member }) => ({
      ...member,
      online: online || undefined,
      is_my_sponsor: is_my_sponsor || undefined,
      is_my_leader: is_my_leader || undefined,
    })),
  };
});
