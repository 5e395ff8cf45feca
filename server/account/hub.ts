import { today } from '../core/days';
import { get } from '../core/http';
import { sql } from '../core/sql';

get('/v1/profile/hub.php?action=me', async ({ db, me, site }) => {
  const member = await db.row(sql`
    select full_name, profile_photo, handle, role,
      (select coalesce(sum(views), 0)::int from profile_views where member_id = m.id and day > ${today} - 7) as views_7d
    from members m where id = ${me.id}`);
  return {
    success: true,
    data: {
      full_name: member?.full_name,
      photo: member?.profile_photo ?? '',
      public_url: member?.handle ? `${site}/u/${member.handle}` : '',
      is_leader: member?.role === 'leader' || member?.role === 'super_admin',
      insights: { views_7d: member?.views_7d },
    },
  };
});
