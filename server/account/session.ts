import { randomBytes } from 'node:crypto';
import type { Row } from '../core/database';
import { cutTextIn, type Sent, textIn } from '../core/fields';
import { get, hashOf, post, Refusal } from '../core/http';
import { everyMinutes } from '../core/jobs';
import { userOf } from '../core/members';
import { isPassword, passwordIn } from '../core/passwords';
import { sql } from '../core/sql';

const wrongLogin = {
  am: 'ኢሜሉ ወይም የይለፍ ቃሉ ትክክል አይደለም።',
  en: 'The e-mail, username or password is not right.',
  om: 'Imeelii, maqaa fayyadamaa yookaan jechi darbii sirrii miti.',
  ti: 'ኢመይል፣ ስም ተጠቃሚ ወይ መሕለፊ ቃል ቅኑዕ ኣይኮነን።',
};
const blocked = {
  am: 'ይህ አካውንት ተዘግቷል። ሊደርዎን ያነጋግሩ።',
  en: 'This account is closed. Please talk to your leader.',
  om: 'Herregni kun cufameera. Hogganaa kee dubbisi.',
  ti: 'እዚ ኣካውንት ተዓጽዩ እዩ። ንመራሒኹም ተወከሱ።',
};

const identifierIn = (body: Sent) => textIn(body, 'identifier', 200).toLowerCase();

post<{ member: Row | undefined; right: boolean }>(
  '/v1/auth/login.php',
  async ({ db, body, from, prepared: { member, right } }) => {
    if (!member || !right) {
      // Not what was typed: people type their password into the wrong field.
      console.warn(`Sign-in refused from ${from}${member ? `, member ${member.id}` : ''}`);
      return new Refusal(400, wrongLogin);
    }
    if (member.status === 'blocked') return new Refusal(403, blocked);
    const token = randomBytes(32).toString('hex');
    await db.rows(sql`
      insert into sessions (token_hash, member_id, device_name)
      values (${hashOf(token)}, ${member.id}, ${cutTextIn(body, 'device_name', 90)})`);
    await db.rows(sql`update members set last_login_at = now(), last_seen_at = now() where id = ${member.id}`);
    return { success: true, token, user: await userOf(db, member.id) };
  },
  {
    open: true,
    secret: true,
    // By place as well as by name: who guesses at an account shuts out nobody but themselves. Many phones of one
    // provider share an address, so one place has more tries than one name.
    limit: [
      { times: 10, minutes: 10, refused: true, by: ({ from, body }) => `${from} ${identifierIn(body)}` },
      { times: 100, minutes: 10, refused: true, by: ({ from }) => from },
    ],
    async prepare({ db, body }) {
      const identifier = identifierIn(body);
      const member = await db.row(sql`
        select id, status, password from members
        where email = ${identifier} or id = (select member_id from handles where handle = ${identifier})`);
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
