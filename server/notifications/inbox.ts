import { get, post, Refusal, say } from '../core/http';
import { whole } from '../core/members';
import { sql } from '../core/sql';

/** Newest first, in the language that the app asks in. `unread_count` counts all, whatever the limit. */
get('/v1/notifications/list.php', async ({ db, me, query, language }) => {
  const limit = Math.min(Math.max(Number.parseInt(query.limit, 10) || 50, 1), 100);
  const rows = await db.rows(sql`
    select id, type as notification_type, title, message, icon, color, link_type, link_id, is_read, created_at
    from notifications where member_id = ${me.id} and (not is_read or ${query.unread_only !== '1'})
    order by id desc limit ${limit}`);
  const unread = await db.row(
    sql`select count(*)::int as count from notifications where member_id = ${me.id} and not is_read`,
  );
  const data = rows.map((row) => ({ ...row, title: say(row.title, language), message: say(row.message, language) }));
  return { success: true, data, count: data.length, unread_count: unread?.count };
});

const notThere = {
  am: 'ይህ ማሳወቂያ አልተገኘም።',
  en: 'This notification was not found.',
  om: 'Beeksisni kun hin argamne.',
  ti: 'እዚ መፍለጢ ኣይተረኽበን።',
};

/** One notification, or all of the member's when no id is given. */
post('/v1/notifications/mark_read.php', async ({ db, me, body }) => {
  const all = body.id === undefined;
  const marked = await db.rows(sql`
    update notifications set is_read = true
    where member_id = ${me.id} and (${all} and not is_read or id = ${whole(body.id)}) returning id`);
  if (!all && !marked.length) throw new Refusal(404, notThere);
  return { success: true };
});
