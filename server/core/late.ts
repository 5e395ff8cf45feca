import { dayOf } from './days';
import { cut, type Sent, textIn } from './fields';
import { type Call, type Me, post, secondsLate } from './http';
import { type Sql, sql } from './sql';

/** SQL for the moment of the tap. */
export const tappedAt = (body: Sent = {}): Sql => sql`(now() - ${secondsLate(body)}::int * interval '1 second')`;

/** SQL for the day of the tap, to which belongs what a member does once a day. */
export const dayOfTap = (body: Sent): Sql => dayOf(tappedAt(body));

/**
 * So many seconds a call may be under way. What was noted as it arrived may have been tapped that much earlier, and only what
 * was noted later than that is surely newer than a tap.
 */
const underWay = 30;

/** Whether something was done between the tap and now. */
export const isSince = (moment: string | null, body: Sent): boolean =>
  secondsLate(body) > 0 && moment !== null && Date.parse(moment) > Date.now() - (secondsLate(body) - underWay) * 1000;

/**
 * Whether this member has said nothing newer about that thing. It is for what says how something is to stand: done, pinned,
 * muted.
 */
export async function isLastWord({ db, me, body }: Pick<Call, 'db' | 'me' | 'body'>, thing: string): Promise<boolean> {
  const isLate = secondsLate(body) > 0;
  const at = isLate ? tappedAt(body) : sql`now() - ${underWay}::int * interval '1 second'`;
  const said = await db.row(sql`
    insert into last_words (member_id, thing, at) values (${me.id}, ${thing}, ${at})
    on conflict (member_id, thing) do update set at = excluded.at
      where not ${isLate}::boolean or last_words.at <= excluded.at returning at`);
  return said !== undefined;
}

/** As `post`, for a call that says so of the thing whose ids it sends. One that also says how it `was` is merged instead. */
export function postSwitch(
  path: string,
  handler: (call: Call) => Promise<unknown>,
  who: { may?: (me: Me) => boolean } = {},
) {
  const run = async (call: Call) => {
    const names = Object.keys(call.body).filter((name) => /(^|_)id$/.test(name) && name !== 'client_id');
    const ids = names.map((name) => `${name},${textIn(call.body, name, 100)}`);
    const isNewest = 'was' in call.body || (await isLastWord(call, cut(`${path} ${ids.join(' ')}`, 300)));
    return isNewest ? handler(call) : { success: true };
  };
  post(path, run, who);
}
