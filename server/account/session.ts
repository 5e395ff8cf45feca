import { randomBytes } from 'node:crypto';
import { waitForTurn } from '../core/crowds';
import type { Connection, Row } from '../core/database';
import { cutTextIn, type Sent, textIn } from '../core/fields';
import { type Call, get, hashOf, post, Refusal } from '../core/http';
import { everyMinutes } from '../core/jobs';
import { userOf } from '../core/members';
import { isPassword, passwordIn } from '../core/passwords';
import { sql } from '../core/sql';

const wrongLogin = {
  am: 'ኢሜይሉ፣ የተጠቃሚ ስሙ ወይም የይለፍ ቃሉ ትክክል አይደለም።',
  en: 'The email, username or password is not right.',
  om: 'Imeeyilii, maqaa fayyadamaa yookaan jechi darbii sirrii miti.',
  ti: 'ኢመይል፣ ስም ተጠቃሚ ወይ መሕለፊ ቃል ቅኑዕ ኣይኮነን።',
};
const blocked = {
  am: 'ይህ አካውንት ተዘግቷል። ሊደርዎን ያነጋግሩ።',
  en: 'This account is closed. Please talk to your leader.',
  om: 'Herregni kun cufameera. Hogganaa kee dubbisi.',
  ti: 'እዚ ኣካውንት ተዓጽዩ እዩ። ንመራሒኹም ተወከሱ።',
};

const identifierIn = (body: Sent) => textIn(body, 'identifier', 200).toLowerCase().replace(/^@/, '');
/** Made by the phone itself, which keeps it for good. */
const phoneIn = (body: Sent) => textIn(body, 'phone_key', 100);

const memberCalled = (identifier: string) =>
  sql`(m.email = ${identifier} or m.id = (select member_id from handles where handle = ${identifier}))`;

/** This member has signed in or up on this phone before. */
const isKnownPhone = ({ db, body }: Pick<Call, 'db' | 'body'>) =>
  db.row(sql`
    select 1 from known_phones k join members m on m.id = k.member_id
    where k.key_hash = ${hashOf(phoneIn(body))} and ${memberCalled(identifierIn(body))}`);

export async function rememberPhone(db: Connection, memberId: number, body: Sent): Promise<void> {
  if (phoneIn(body))
    await db.rows(sql`
      insert into known_phones (member_id, key_hash) values (${memberId}, ${hashOf(phoneIn(body))})
      on conflict (member_id, key_hash) do update set seen_at = now()`);
}

post<{ member: Row | undefined; right: boolean }>(
  '/v1/auth/login.php',
  async ({ db, body, from, prepared: { member, right } }) => {
    // A new password has come meanwhile, and refuses this; or it waits for this call, and then ends the session.
    const held =
      member &&
      right &&
      (await db.row(sql`
        update members set last_login_at = now(), last_seen_at = now()
        where id = ${member.id} and password = ${member.password} returning id, status`));
    if (!held) {
      // Not what was typed: people type their password into the wrong field.
      console.warn(`Sign-in refused from ${from}${member ? `, member ${member.id}` : ''}`);
      return new Refusal(400, wrongLogin);
    }
    if (held.status === 'blocked') throw new Refusal(403, blocked);
    const token = randomBytes(32).toString('hex');
    await db.rows(sql`
      insert into sessions (token_hash, member_id, device_name)
      values (${hashOf(token)}, ${held.id}, ${cutTextIn(body, 'device_name', 90)})`);
    await rememberPhone(db, held.id, body);
    return { success: true, token, user: await userOf(db, held.id) };
  },
  {
    open: true,
    secret: true,
    // A phone that the member has used has its own few tries, and nobody else's count there. New phones can't be told from
    // who guesses, whatever address they have: after many wrong tries at one place, or at one name, they are answered one by
    // one. So strangers make a member wait for seconds, and refuse them nothing. Names are counted as they are typed:
    // otherwise it would show which belong together.
    limit: [
      {
        times: 10,
        minutes: 10,
        refused: true,
        by: ({ body }) => `phone ${phoneIn(body)} ${identifierIn(body)}`,
        unless: async ({ body }) => !phoneIn(body),
      },
      {
        times: 100,
        minutes: 10,
        refused: true,
        by: ({ from }) => from,
        unless: async (call) => (await isKnownPhone(call)) || waitForTurn(call.from, { whenGone: call.whenGone }),
      },
      {
        times: 15,
        minutes: 60,
        refused: true,
        by: ({ body }) => identifierIn(body),
        // Apps wait for 30 seconds.
        unless: async (call, tooMany) =>
          (await isKnownPhone(call)) ||
          waitForTurn(call.from, {
            at: `name ${identifierIn(call.body)}`,
            seconds: Math.min(tooMany, 20),
            whenGone: call.whenGone,
          }),
      },
    ],
    async prepare({ db, body }) {
      const identifier = identifierIn(body);
      const member = await db.row(sql`
        select m.id, m.password from members m where ${memberCalled(identifier)}`);
      return { member, right: await isPassword(passwordIn(body, 'password'), member?.password) };
    },
  },
);

get('/v1/auth/me.php', async ({ db, me }) => ({ success: true, user: await userOf(db, me.id) }));

post('/v1/auth/logout.php', async ({ db, tokenHash }) => {
  await db.rows(sql`delete from sessions where token_hash = ${tokenHash}`);
  return { success: true };
});

everyMinutes(60, 'forget sessions that nobody uses', (database) =>
  database.rows(sql`delete from sessions where last_seen_at < now() - interval '90 days'`),
);
everyMinutes(60, 'forget phones that nobody uses', (database) =>
  database.rows(sql`delete from known_phones where seen_at < now() - interval '1 year'`),
);
