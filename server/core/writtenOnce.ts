import { createHash } from 'node:crypto';
import type { Call, Me } from './call';
import type { Connection, Row } from './database';
import { idIn, type Sent, textIn } from './fields';
import { Refusal } from './refusal';
import { type Sql, sql } from './sql';

const hasArrived = {
  am: 'ይህ መጀመሪያ እንደጻፉት ደርሷል፤ ከእንግዲህ መቀየር አይቻልም። ይህንንም እንደ አዲስ ለመላክ እንደገና ይላኩ።',
  en: 'This has already arrived as you first wrote it, and can no longer be changed. To send this as a new one, send again.',
  om: "Kun akka jalqaba barreessitetti ga'eera, kana booda jijjiiruun hin danda'amu. Kana akka haaraatti erguuf irra deebi'ii ergi.",
  ti: 'እዚ ከምቲ ቅድም ዝጸሓፍኩምዎ በጺሑ እዩ፤ ድሕሪ ሕጂ ክቕየር ኣይከኣልን። ነዚ ከም ሓድሽ ንምስዳድ ደጊምኩም ስደዱ።',
};

/**
 * For what has been answered, sent on or used since: the same words get the `thing` as it stands, and others can't take
 * their place. Those are refused once; the form then has a new id, and makes another thing of them.
 */
export async function asItStands({ db, isRepeated }: Pick<Call, 'db' | 'isRepeated'>, thing: Sql): Promise<Row> {
  const row = await db.row(thing);
  if (!row) throw new Refusal(404, hasArrived); // made anew
  if (!isRepeated) throw new Refusal(409, hasArrived, { client_id: hasArrived });
  return row;
}

/** Strangers are not told the number of what they have made, by which all could be counted; `makes` finds it here. */
export const unnumbered = (id: number, answer: Row) => ({ id, toJSON: () => answer });

/** How a form's new thing is known again. */
export interface Makes<Prepared = undefined> {
  /** Finds the new thing's number in the answer. */
  id: (answer: any) => number;
  /** The field in which `change` is given that number. */
  as?: string;
  /**
   * Puts the later words in the place of the first ones, with the checks that any change has, and answers as for a new
   * thing. What can no longer be changed it leaves to `asItStands`. What is gone (404) is made anew. Left out where the
   * call itself changes what has an `id`.
   */
  change?: (call: Call<Prepared>) => Promise<unknown>;
}

/**
 * A form sends one `client_id` with something new until it is answered, however its words change meanwhile (the app's
 * half is `Edit`). When the first answer was lost, the next call finds here what the first has made, and changes that. One
 * that arrives at the same time waits for it.
 */
export const writtenOnce =
  <Prepared>(
    path: string,
    make: (call: Call<Prepared>) => Promise<unknown>,
    { id: idOf, as = 'id', change = make }: Makes<Prepared>,
  ) =>
  async (call: Call<Prepared>): Promise<unknown> => {
    const { db, me, body } = call;
    const clientId = textIn(body, 'client_id', 100);
    // Strangers share one place, in which only a long id is nobody else's.
    if (idIn(body, as) || clientId.length < (me.id ? 1 : 20)) return make(call);
    const before = await db.row(sql`
      insert into written (member_id, client_id, path) values (${me.id}, ${clientId}, ${path})
      on conflict (member_id, client_id, path) do update set at = now() returning record_id, words`);
    const id = before?.record_id;
    const { was: _, seen: __, ...words } = body;
    const mark = createHash('sha256')
      .update(JSON.stringify({ ...words, ago: undefined }))
      .digest('base64');
    const isRepeated = mark === before?.words;
    // A phone that sends it once more at its next start is answered that it has arrived, whatever has become of it since.
    if (id && isRepeated && 'ago' in body) return { success: true };
    // Without a number, the earlier tries never arrived.
    const makeNew = () => make({ ...call, body: words });
    // Who says only what they have said before changes nothing: what has been made of it since stays.
    const said = isRepeated ? { ...words, was: words } : body;
    const changeIt = () =>
      change({ ...call, body: { ...said, [as]: id }, isRepeated }).catch((error) => {
        const isGone = error instanceof Refusal && error.status === 404;
        // Apps from before can't say that their member has read what stands there: theirs is another thing then.
        if (isGone || (error.stands && 'over' in body)) return makeNew();
        throw error;
      });
    const answer = await (id ? changeIt() : makeNew());
    const now = answer instanceof Refusal ? undefined : idOf(answer);
    if (!now || (now === id && isRepeated)) return answer;
    await db.rows(sql`
      update written set record_id = ${now}, words = ${mark}
      where member_id = ${me.id} and client_id = ${clientId} and path = ${path}`);
    return answer;
  };

/** What a form has added by that call without having heard of it; 0 for nothing. */
export async function writtenWith(db: Connection, me: Me, path: string, sent: Sent): Promise<number> {
  const written = await db.row(sql`
    select record_id from written
    where member_id = ${me.id} and client_id = ${textIn(sent, 'client_id', 100)} and path = ${path}`);
  return written?.record_id ?? 0;
}
