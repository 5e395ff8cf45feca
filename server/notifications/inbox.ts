/*
 * Serves the member's inbox and takes note of what has been read. The list answers with more than
 * its lines: the unread count, the newest unread chat message and a ringing call travel along, so
 * that one request keeps the app current. Marking as read changes the same `is_read` that the list
 * filters and counts by.
 */
import { say } from '../../common/words';
import { ringingCall } from '../calls/call/call';
import { flagIn, idIn, pageIn } from '../core/fields';
import { post, Refusal } from '../core/http';
import { getNews } from '../core/news';
import { sql } from '../core/sql';
import { newestUnread } from '../messenger/notices';
import { doneToday } from './reminders';

/** Newest first, in the language that the app asks in. `unread_count` counts all, whatever the limit. */
getNews('/v1/notifications/list.php', {
  every: 15_000,
  async topics({ db, me, query }) {
    // The chat that is open on the phone tells its news itself.
    const rooms = await db.rows(sql`
      select room_id from chat_members
      where member_id = ${me.id} and not muted and room_id <> ${idIn(query, 'open')}`);
    return [`member ${me.id}`, ...rooms.map(({ room_id }) => `message ${room_id}`)];
  },
  async look(call) {
    const { db, me, query, language } = call;
    // Without `unread_only` the second half of the `or` is true and read lines come too; with it,
    // only the unread are left.
    const rows = await db.rows(sql`
      select id, type as notification_type, title, message, icon, color, link_type, link_id, is_read, created_at
      from notifications where member_id = ${me.id} and (not is_read or ${!flagIn(query, 'unread_only')})
      order by id desc ${pageIn(query, 50, 100)}`);
    // `member` is a short fingerprint of the profile fields: it changes when one of them does,
    // without sending them. `own_live` is 0 when the member hosts no live session.
    const known = await db.row(sql`
      select ${doneToday} as done_today,
        left(md5(row(m.full_name, m.role, m.profile_photo, m.handle, m.email, m.phone)::text), 8) as member,
        (select count(*)::int from notifications where member_id = m.id and not is_read) as unread_count,
        coalesce((select max(id) from live_sessions where host_id = m.id and status = 'live'), 0) as own_live
      from members m where m.id = ${me.id}`);
    // Lines are stored with all their languages and the choice is made here, so old lines follow
    // when the member switches language.
    const data = rows.map((row) => ({ ...row, title: say(row.title, language), message: say(row.message, language) }));
    const answer = {
      success: true,
      data,
      count: data.length,
      ...known,
      new_message: await newestUnread(call),
      ringing_call: await ringingCall(db, me.id),
    };
    return { answer, state: answer };
  },
});

const notThere = {
  am: 'ይህ ማሳወቂያ አልተገኘም።',
  en: 'This notification was not found.',
  om: 'Beeksisni kun hin argamne.',
  ti: 'እዚ መፍለጢ ኣይተረኽበን።',
};

/** One notification, or all of the member's when no id is given. */
post('/v1/notifications/mark_read.php', async ({ db, me, body }) => {
  // Presence decides, not the value: an id that cannot be read must not end up marking everything.
  const all = !('id' in body);
  // `and` binds tighter than `or`, so a given id matches whether or not its line is read, and
  // marking twice succeeds. The member's condition stands outside the brackets and holds for both
  // cases.
  const marked = await db.rows(sql`
    update notifications set is_read = true
    where member_id = ${me.id} and (${all} and not is_read or id = ${idIn(body, 'id')}) returning id`);
  if (!all && !marked.length) throw new Refusal(404, notThere);
  return { success: true };
});
