import { cut } from '../../common/letters';
import { filled, inEach, type Readable, type Values } from '../../common/words';
import type { Connection, Database, Row } from '../core/database';
import { type Call, withinLimit } from '../core/http';
import { asCall } from '../core/jobs';
import { sql } from '../core/sql';
import { type PushMessage, sendPush } from './push';

export interface Notice {
  /** "prospect", "report", "rank" …: it chooses icon and colour and, with `link_type`, the screen that a tap opens. */
  type: string;
  title: Readable;
  message?: Readable;
  /** Fills "{name}" in title and message. */
  values?: Values;
  link_type?: string;
  link_id?: number;
  icon?: string;
  color?: string;
  /** The message may be read on a locked phone as well; otherwise a push carries the title alone. */
  openly?: boolean;
  push?: Pick<PushMessage, 'seconds' | 'urgent'>;
}

/**
 * Tells members something: a line in their inbox, a banner in the open app, and a push to their phones once the call's
 * work is stored. `notify(call, leader, { type: 'rank_request', title: texts.asks, values: { name } })`.
 * What comes again in other words, because the first answer was lost, takes the place of what that had told (`before`): the
 * line waits to be read again, but no phone rings.
 */
export async function notify(
  call: Pick<Call, 'db' | 'later'>,
  members: number | number[],
  notice: Notice,
  before?: Notice,
): Promise<void> {
  if (before) return changeNotice(call.db, members, before, notice);
  const stored = await storeNotice(call.db, members, notice);
  const { type, link_type, link_id, values = {} } = notice;
  const message = {
    type,
    title: filled(notice.title, values),
    ...(notice.openly && notice.message && { body: filled(notice.message, values) }),
    ...(link_type && { link_type }),
    ...(link_id && { link_id }),
    ...notice.push,
  };
  call.later((database) =>
    sendPush(
      database,
      stored.map(({ id, member_id }) => ({ ...message, to: member_id, id })),
    ),
  );
}

/**
 * Tells members what has come to them all at once, and rings once for each: who has several reads their number `{n}` in the
 * title, and the first of them. A `line` is filled with the values of each: "{time} · {phone}". Without a page that has them
 * all, the notice does: `most`.
 */
export async function notifyOfAll(
  call: Pick<Call, 'db' | 'later'>,
  told: (Notice & { to: number | null })[],
  { title, line, most = 5 }: { title: Readable; line: string; most?: number },
): Promise<void> {
  for (const member of new Set(told.map(({ to }) => to))) {
    const [first, ...more] = told.filter(({ to }) => to === member);
    if (!first || !member) continue;
    const lines = [first, ...more].slice(0, most).map(({ values = {} }) => filled(line, values));
    const values = {
      ...first.values,
      n: more.length + 1,
      lines: inEach((language) => lines.map((each) => cut(each[language], 80)).join('\n')),
    };
    await notify(call, member, more.length ? { ...first, title, message: '{lines}', values } : first);
  }
}

async function changeNotice(db: Connection, members: number | number[], before: Notice, now: Notice): Promise<void> {
  const wordsOf = ({ title, message = '', values = {} }: Notice) =>
    sql`(${JSON.stringify(filled(title, values))}::jsonb, ${JSON.stringify(filled(message, values))}::jsonb)`;
  await db.rows(sql`
    update notifications set (title, message) = ${wordsOf(now)}, is_read = false
    where member_id = any(${[members].flat()}::int[]) and type = ${before.type}
      and link_id is not distinct from ${before.link_id ?? null}::int and (title, message) = ${wordsOf(before)}
      and (title, message) <> ${wordsOf(now)}`);
}

/**
 * Tells a member what a stranger did. Of a crowd, or of somebody who plays tricks, the phone does not ring on and on: the
 * lines in the inbox will do then.
 */
export async function notifyOfStranger(call: Pick<Call, 'db' | 'later'>, member: number, notice: Notice) {
  const rings = await withinLimit(call.db, `rings ${notice.type} ${member}`, 20, 60);
  await (rings ? notify(call, member, notice) : storeNotice(call.db, member, notice));
}

/** The same from a timed job, which has no call. */
export const notifyFromJob = (database: Database, members: number | number[], notice: Notice): Promise<void> =>
  asCall(database, (call) => notify(call, members, notice));

/** For what members have been told to do and need not do any more: those lines no longer count as unread. */
export const noticeIsDone = (
  db: Connection,
  members: number | number[],
  { type, link_id }: Pick<Notice, 'type' | 'link_id'>,
) =>
  db.rows(sql`
    update notifications set is_read = true
    where member_id = any(${[members].flat()}::int[]) and type = ${type} and link_id = ${link_id} and not is_read`);

/** The lines alone, as they would have been stored at another time. */
export function storeNotice(
  db: Connection,
  members: number | number[],
  { type, title, message = '', values = {}, link_type, link_id, icon, color }: Notice,
  then: { created_at?: string; is_read?: boolean } = {},
): Promise<Row[]> {
  return db.rows(sql`
    insert into notifications (member_id, type, title, message, link_type, link_id, icon, color, created_at, is_read)
    select id, ${type}, ${JSON.stringify(filled(title, values))}::jsonb, ${JSON.stringify(filled(message, values))}::jsonb,
      ${link_type ?? null}, ${link_id ?? null}::int, ${icon ?? null}, ${color ?? null},
      coalesce(${then.created_at ?? null}::timestamptz, now()), ${then.is_read ?? false}
    from members where id = any(${[members].flat()}::int[]) and status <> 'blocked'
    returning id, member_id`);
}
