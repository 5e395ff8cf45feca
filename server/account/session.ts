import { randomBytes } from 'node:crypto';
import { cutTextIn, type Sent, textIn } from '../core/fields';
import { get, hashOf, post, Refusal } from '../core/http';
import { isPassword, passwordIn, userOf } from '../core/members';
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

post<{ id: number; status: string } | undefined>(
  '/v1/auth/login.php',
  async ({ db, body, prepared }) => {
    if (!prepared) return new Refusal(400, wrongLogin);
    if (prepared.status === 'blocked') return new Refusal(403, blocked);
    const token = randomBytes(32).toString('hex');
    await db.rows(sql`
      insert into sessions (token_hash, member_id, device_name)
      values (${hashOf(token)}, ${prepared.id}, ${cutTextIn(body, 'device_name', 90)})`);
    await db.rows(sql`update members set last_login_at = now(), last_seen_at = now() where id = ${prepared.id}`);
    return { success: true, token, user: await userOf(db, prepared.id) };
  },
  {
    open: true,
    secret: true,
    limit: { times: 10, minutes: 10, refused: true, by: ({ body }) => identifierIn(body) },
    async prepare({ db, body }) {
      const identifier = identifierIn(body);
      const member = await db.row(
        sql`select id, status, password from members where email = ${identifier} or handle = ${identifier}`,
      );
      const right = await isPassword(passwordIn(body, 'password'), member?.password);
      return right && member ? { id: member.id, status: member.status } : undefined;
    },
  },
);

get('/v1/auth/me.php', async ({ db, me }) => ({ success: true, user: await userOf(db, me.id) }));

post('/v1/auth/logout.php', async ({ db, tokenHash }) => {
  await db.rows(sql`delete from sessions where token_hash = ${tokenHash}`);
  return { success: true };
});
