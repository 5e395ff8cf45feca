import { randomBytes, randomInt } from 'node:crypto';
import { say, type Words } from '../../common/words';
import { waitForTurn } from '../core/crowds';
import type { Connection, Row } from '../core/database';
import { allOf, cut, flagIn, type Sent, textIn, wrongField } from '../core/fields';
import { hashOf, post, Refusal, withinLimit } from '../core/http';
import { sendMail } from '../core/mail';
import { endSessions } from '../core/members';
import { checkOwnPassword, hashPassword, isPassword, newPasswordIn, passwordIn, wrongCurrent } from '../core/passwords';
import { sql } from '../core/sql';
import { rememberPhone } from './session';

const wrongCode = {
  am: 'ኮዱ ትክክል አይደለም ወይም ጊዜው አልፏል። አዲስ ኮድ ይጠይቁ።',
  en: 'The code is wrong or has expired. Ask for a new one.',
  om: 'Koodiin kun sirrii miti yookaan yeroon isaa darbeera. Koodii haaraa gaafadhu.',
  ti: 'እቲ ኮድ ቅኑዕ ኣይኮነን ወይ ግዜኡ ሓሊፉ። ሓድሽ ኮድ ሕተቱ።',
};
const notTheSame = {
  am: 'የይለፍ ቃሎቹ አይመሳሰሉም።',
  en: 'The two passwords are not the same.',
  om: 'Jechoonni darbii lamaan wal hin fakkaatan.',
  ti: 'እቶም መሕለፊ ቃላት ኣይመሳሰሉን።',
};
const codeMail = {
  subject: {
    am: 'የይለፍ ቃል መቀየሪያ ኮድ',
    en: 'Your code for a new password',
    om: 'Koodii jecha darbii haaraa',
    ti: 'ኮድ ንሓድሽ መሕለፊ ቃል',
  },
  text: {
    am: 'ኮድዎ፦ {code}\n\nኮዱ ለ30 ደቂቃ ይሰራል። ለማንም አይንገሩ።\nእርስዎ ካልጠየቁት ይህን መልእክት ይተዉት፤ የይለፍ ቃልዎ አልተቀየረም።',
    en: 'Your code: {code}\n\nIt is valid for 30 minutes. Tell it to nobody.\nIf you did not ask for it, ignore this message: your password has not changed.',
    om: 'Koodii kee: {code}\n\nDaqiiqaa 30f hojjeta. Nama tokkottillee hin himin.\nYoo ati hin gaafanne ergaa kana dhiisi; jechi darbii kee hin jijjiiramne.',
    ti: 'ኮድኩም፦ {code}\n\nን30 ደቒቕ ይሰርሕ። ንማንም ኣይትንገሩ።\nንስኹም እንተዘይሓቲትኩም ነዚ መልእኽቲ ግደፍዎ፤ መሕለፊ ቃልኩም ኣይተቐየረን።',
  },
};
const changedMail = {
  subject: {
    am: 'የይለፍ ቃልዎ ተቀይሯል',
    en: 'Your password has been changed',
    om: 'Jechi darbii kee jijjiirameera',
    ti: 'መሕለፊ ቃልኩም ተቐዪሩ',
  },
  text: {
    am: 'የይለፍ ቃልዎ ተቀይሯል፤ ከሁሉም ስልኮች ወጥተዋል። በአዲሱ የይለፍ ቃል ይግቡ።\nእርስዎ ካልቀየሩት ወዲያውኑ በመግቢያው ገጽ አዲስ የይለፍ ቃል ያውጡና ለሊደርዎ ይንገሩ።',
    en: 'Your password has been changed and every phone has been signed out. Sign in with the new password.\nIf it was not you, set a new one from the login page at once and tell your leader.',
    om: 'Jechi darbii kee jijjiirameera; bilbila hunda irraa baateetta. Jecha darbii haaraatiin seeni.\nYoo ati hin jijjiirre, fuula seensaa irraa battalumatti jecha haaraa baafadhuutii hogganaa keetti himi.',
    ti: 'መሕለፊ ቃልኩም ተቐዪሩ፤ ካብ ኩሎም ስልክታት ወጺእኩም ኣለኹም። ብሓድሽ መሕለፊ ቃል እተዉ።\nንስኹም እንተዘይቀዪርኩምዎ ብቕጽበት ካብ ገጽ መእተዊ ሓድሽ መሕለፊ ቃል ኣውጽኡ እሞ ንመራሒኹም ንገሩ።',
  },
};

export const mailTo = (member: Row, mail: { subject: Words; text: Words }, code = '') =>
  sendMail({
    to: member.email,
    subject: say(mail.subject, member.language),
    text: say(mail.text, member.language).replace('{code}', code),
  });

const addressIn = (body: Sent) => textIn(body, 'email', 200).toLowerCase();

export const confirmedPasswordIn = (body: Sent, field: string, known = ''): string =>
  allOf({
    password: () => newPasswordIn(body, field, known),
    confirmed() {
      if (passwordIn(body, field) !== passwordIn(body, 'confirm_password'))
        throw wrongField('confirm_password', notTheSame);
    },
  }).password;

/** Signs a member out everywhere, and ends the codes that were mailed before. */
export async function endAccess(db: Connection, memberId: number): Promise<void> {
  await db.rows(sql`delete from reset_codes where member_id = ${memberId}`);
  await endSessions(db, memberId);
}

/**
 * Whoever asks for a code may guess at it a few times, and strangers may ask in a member's name as often as they like: it is
 * the member's way in while others guess passwords. So nobody is refused one. After ten in a day they are too long to be
 * guessed, and one is mailed every five minutes at most, which is good for all who ask meanwhile. Everybody gets the same
 * answer, so that nobody learns who is a member.
 */
post<{ digits: number; code: string; hash: string; key: string }>(
  '/v1/auth/forgot_password.php',
  async ({ db, body, prepared: { digits, code, hash, key }, later }) => {
    await db.rows(sql`delete from reset_codes where expires_at < now()`);
    const member = await db.row(sql`
      select id, email, language from members where email = ${addressIn(body)} and status <> 'blocked' for no key update`);
    if (member) {
      const last = await db.row(sql`
        select code_hash, expires_at from reset_codes
        where member_id = ${member.id} and digits = ${digits} and digits > 6 and expires_at > now() + interval '25 minutes'
        order by expires_at desc limit 1`);
      await db.rows(sql`
        insert into reset_codes (member_id, key_hash, digits, code_hash, expires_at)
        values (${member.id}, ${hashOf(key)}, ${digits}, ${last?.code_hash ?? Buffer.from(hash)},
          coalesce(${last?.expires_at ?? null}::timestamptz, now() + interval '30 minutes'))`);
      if (!last) later(() => mailTo(member, codeMail, code));
    }
    return { success: true, key, digits };
  },
  {
    open: true,
    limit: {
      times: 60,
      minutes: 60,
      by: ({ from }) => from,
      unless: ({ from, whenGone }) => waitForTurn(from, { whenGone }),
    },
    async prepare({ db, body }) {
      const digits = (await withinLimit(db, cut(`codes for ${addressIn(body)}`, 300), 10, 24 * 60)) ? 6 : 10;
      const code = String(randomInt(10 ** digits)).padStart(digits, '0');
      return { digits, code, hash: await hashPassword(code), key: randomBytes(16).toString('hex') };
    },
  },
);

const keyIn = (body: Sent) => textIn(body, 'key', 100);

/** The code that a phone has asked for, by the key that it got; without one the newest. Each way has five tries. */
const codeFor = (db: Connection, body: Sent): Promise<Row | undefined> =>
  db.row(sql`
    select m.id, m.email, m.language, r.key_hash, r.code_hash from reset_codes r join members m on m.id = r.member_id
    where m.email = ${addressIn(body)} and r.expires_at > now()
      and ${keyIn(body) ? sql`r.key_hash = ${hashOf(keyIn(body))} and r.wrong_tries < 5` : sql`r.others_tries < 5`}
    order by r.expires_at desc limit 1 for update of r`);

/** With `verify_only` the code is only looked at, and stays good for setting the password. */
post<{ tried: Buffer | undefined; password: string }>(
  '/v1/auth/reset_password.php',
  async ({ db, body, prepared, later }) => {
    const code = await codeFor(db, body);
    if (!code || !prepared.tried?.equals(code.code_hash)) {
      const own = keyIn(body) !== '';
      if (code)
        await db.rows(sql`
          update reset_codes set wrong_tries = wrong_tries + ${Number(own)}::int, others_tries = others_tries + ${Number(!own)}::int
          where member_id = ${code.id} and key_hash = ${code.key_hash}`);
      return new Refusal(400, wrongCode);
    }
    if (flagIn(body, 'verify_only')) return { success: true };
    await db.rows(sql`update members set password = ${prepared.password} where id = ${code.id}`);
    await endAccess(db, code.id);
    // Who reads the member's mail gets in here, however many guess from the same address.
    await rememberPhone(db, code.id, body);
    later(() => mailTo(code, changedMail));
    return { success: true };
  },
  {
    open: true,
    limit: {
      times: 300,
      minutes: 60,
      by: ({ from }) => from,
      unless: ({ from, whenGone }) => waitForTurn(from, { whenGone }),
    },
    async prepare({ db, body }) {
      const password = flagIn(body, 'verify_only')
        ? ''
        : await hashPassword(confirmedPasswordIn(body, 'password', addressIn(body)));
      const stored: Buffer | undefined = (await codeFor(db, body))?.code_hash;
      const right = await isPassword(textIn(body, 'code', 20), stored?.toString());
      return { tried: right ? stored : undefined, password };
    },
  },
);

/** Codes that were mailed before stay good: with one, the member gets in again after somebody who knew the old password. */
post<{ before: string; password: string }>(
  '/v1/auth/change_password.php',
  async ({ db, me, tokenHash, prepared, later }) => {
    // Somebody else who knew the old one may have changed it meanwhile.
    const changed = await db.row(sql`
      update members set password = ${prepared.password} where id = ${me.id} and password = ${prepared.before}
      returning email, language`);
    if (!changed) throw new Refusal(400, wrongCurrent);
    await endSessions(db, me.id, tokenHash);
    later(() => mailTo(changed, changedMail));
    return { success: true };
  },
  {
    async prepare(call) {
      const { db, me, body } = call;
      const member = await db.row(sql`
        select concat_ws(' ', full_name, handle, email, phone_key) as known from members where id = ${me.id}`);
      const password = confirmedPasswordIn(body, 'new_password', member?.known);
      const before = await checkOwnPassword(call, 'current_password');
      return { before, password: await hashPassword(password) };
    },
  },
);
