import type { Row } from '../core/database';
import { today } from '../core/days';
import { type Call, get } from '../core/http';
import { sql } from '../core/sql';

/** What another feature has in the hub. Its own actions are calls like any other: `post('/v1/profile/hub.php?action=…')`. */
interface HubPart {
  /** Joins the record that the hub shows; so do the keys under `insights` and `editable` there. */
  read: (call: Call) => Promise<{ insights?: Row; editable?: Row; [key: string]: unknown }>;
  /** Keeps what a save has sent of it. Each section is saved by itself, so most of the fields may be missing. */
  save: (call: Call) => Promise<unknown>;
}
const parts: HubPart[] = [];
export const addToHub = (part: HubPart) => void parts.push(part);

/** Who offers coaching on their page. */
export const isLeader = ({ role }: Call['me']): boolean => role === 'leader' || role === 'super_admin';

get('/v1/profile/hub.php?action=me', async (call) => {
  const { db, me, site } = call;
  const member = await db.row(sql`
    select full_name, profile_photo, handle,
      (select coalesce(sum(views), 0)::int from profile_views where member_id = m.id and day > ${today} - 7) as views_7d
    from members m where id = ${me.id}`);
  const others = await Promise.all(parts.map((part) => part.read(call)));
  return {
    success: true,
    data: {
      ...Object.assign({}, ...others),
      full_name: member?.full_name,
      photo: member?.profile_photo ?? '',
      public_url: member?.handle ? `${site}/u/${member.handle}` : '',
      is_leader: isLeader(me),
      insights: Object.assign({ views_7d: member?.views_7d }, ...others.map((other) => other.insights)),
      editable: Object.assign({}, ...others.map((other) => other.editable)),
    },
  };
});
