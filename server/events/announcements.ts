import { filled, type Words } from '../../common/words';
import type { Connection, Row } from '../core/database';
import { momentInWords } from '../core/days';
import { type Call, Refusal, tooOften, withinLimit } from '../core/http';
import { sql } from '../core/sql';
import { notify } from '../notifications/notify';
import { notices, words } from './events.texts';

/**
 * What the channel says of an event. Its marks say in each reader's language when it begins, and make the button that
 * sells tickets.
 */
const postOf = (event: Row) => sql`
  (${event.title}, ${[
    `📅 [[AT:${event.starts_at}]]`,
    event.venue && `📍 ${event.venue}`,
    event.description && `\n${event.description}`,
    `[[TKT:${event.code}]]`,
  ]
    .filter(Boolean)
    .join('\n')}, ${event.kind === 'event' ? 'VIP EVENT' : 'TRAINING'}, ${event.cover})`;

const toldEvent = (db: Connection, id: number) => db.row(sql`select * from events where id = ${id}`) as Promise<Row>;

/** What the team's inboxes say of it. */
const noticeOf = ({ id, title, venue, starts_at, status }: Row) => ({
  type: 'event',
  title: status === 'cancelled' ? notices.off : notices.announced,
  message: venue ? '📅 {time} · 📍 {venue}' : '📅 {time}',
  values: { title, venue, time: momentInWords(starts_at) },
  link_type: 'tickets',
  link_id: id,
  icon: 'campaign',
  openly: true,
});

/** Keeps what was told of an event, in the channel and to the team, as the event is. */
export async function retell(db: Connection, id: number): Promise<void> {
  const event = await toldEvent(db, id);
  const { title, message, values } = noticeOf(event);
  const [now, more] = [title, message].map((words) => JSON.stringify(filled(words, values)));
  if (event.announced_at)
    await db.rows(sql`
      update notifications set title = ${now}::jsonb, message = ${more}::jsonb
      where type = 'event' and link_type = 'tickets' and link_id = ${id}
        and (title, message) is distinct from (${now}::jsonb, ${more}::jsonb)`);
  if (event.post_id)
    await db.rows(sql`
      update posts set (title, description, badge, media) = ${postOf(event)} where id = ${event.post_id}`);
}

/** Puts an event on top of the channel. Its one post keeps what members have said to it. */
export async function tellChannel(db: Connection, id: number): Promise<void> {
  const event = await toldEvent(db, id);
  const post = await db.row(
    event.post_id
      ? sql`update posts set created_at = now() where id = ${event.post_id} returning id`
      : sql`insert into posts (author_id, title) values (${event.leader_id}, '') returning id`,
  );
  await db.rows(sql`update events set post_id = ${post?.id} where id = ${id}`);
  await retell(db, id);
}

/** Tells the leader's IBOs and trainees, and the channel. Returns what the leader reads. */
export async function announce(
  call: Pick<Call, 'db' | 'me' | 'later'>,
  id: number,
  inChannel: boolean,
): Promise<Words> {
  const { db, me } = call;
  if (!(await withinLimit(db, `announcements ${me.id}`, 30, 24 * 60))) throw new Refusal(429, tooOften);
  const event = await toldEvent(db, id);
  if (inChannel) await tellChannel(db, id);
  await db.rows(sql`update events set announced_at = now() where id = ${id}`);
  const members = await db.rows(sql`
    select m.id from members m join members l on l.id = ${event.leader_id}
    where m.role in ('ibo', 'trainee') and m.status <> 'blocked' and (l.role = 'super_admin' or m.upline @> array[l.id])`);
  await notify(
    call,
    members.map((member) => member.id),
    noticeOf(event),
  );
  return filled(words.announced, { n: members.length });
}
