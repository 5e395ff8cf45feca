import { randomBytes, scrypt, timingSafeEqual } from 'node:crypto';
import { promisify } from 'node:util';
import { newPasswordProblem } from '../../common/account/accountRules';
import { type Sent, typedIn, wrongField } from './fields';
import { type Call, Refusal, tooOften, withinLimit } from './http';
import { sql } from './sql';

export const wrongCurrent = {
  am: 'የአሁኑ የይለፍ ቃል ትክክል አይደለም።',
  en: 'The current password is not right.',
  om: 'Jechi darbii ammaa sirrii miti.',
  ti: 'ናይ ሕጂ መሕለፊ ቃል ቅኑዕ ኣይኮነን።',
};

const slowHash = promisify(scrypt) as (password: string, salt: Buffer, length: number) => Promise<Buffer>;

/**
 * How many more passwords may be hashed now. Two at once: the other two of Node's four threads are for files and
 * compression.
 */
let free = 2;
const waiting: (() => void)[] = [];

async function derive(password: string, salt: Buffer): Promise<Buffer> {
  if (free > 0) free--;
  else if (waiting.length < 100) await new Promise<void>((begin) => waiting.push(begin));
  else throw new Refusal(429, tooOften);
  try {
    return await slowHash(password, salt, 32);
  } finally {
    const next = waiting.shift();
    if (next) next();
    else free++;
  }
}

/** Slow on purpose: call it in `prepare`, not in a transaction. */
export async function hashPassword(password: string): Promise<string> {
  const salt = randomBytes(16);
  return `${salt.toString('hex')}:${(await derive(password, salt)).toString('hex')}`;
}

/**
 * For an unknown member, without a stored password, it answers no and takes just as long: nobody can tell who has an
 * account.
 */
export async function isPassword(password: string, stored = `${'0'.repeat(32)}:`): Promise<boolean> {
  const [salt = '', hash = ''] = stored.split(':');
  const derived = await derive(password, Buffer.from(salt, 'hex'));
  return hash.length === 64 && timingSafeEqual(derived, Buffer.from(hash, 'hex'));
}

/**
 * Refuses any other password than the caller's own, for what an open phone alone must not do, and returns it as it is stored.
 * After ten wrong ones this phone has to wait, wherever it was asked for: whoever has another one open keeps nobody from
 * theirs. Slow: for `prepare`.
 */
export async function checkOwnPassword({ db, me, tokenHash, body }: Call, field: string): Promise<string> {
  const tries = `own password ${me.id} ${tokenHash?.toString('hex')}`;
  if (!(await withinLimit(db, tries, 10, 10))) throw new Refusal(429, tooOften);
  const member = await db.row(sql`select password from members where id = ${me.id}`);
  if (!(await isPassword(passwordIn(body, field), member?.password))) throw wrongField(field, wrongCurrent);
  await db.rows(sql`delete from tries where key = ${tries}`);
  return member?.password;
}

/** As typed, blanks included. */
export const passwordIn = (body: Sent, field: string): string => typedIn(body, field, 1000);

export function newPasswordIn(body: Sent, field: string, known = ''): string {
  const password = passwordIn(body, field);
  const problem = newPasswordProblem(password, known);
  if (problem) throw wrongField(field, problem);
  return password;
}
