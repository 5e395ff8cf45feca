import { randomBytes, scrypt, timingSafeEqual } from 'node:crypto';
import { promisify } from 'node:util';
import { type Sent, typedIn, wrongField } from './fields';
import { Refusal, tooOften } from './http';

const slowHash = promisify(scrypt) as (password: string, salt: Buffer, length: number) => Promise<Buffer>;

/** Two at once leave half of Node's four threads to files and to the packing of answers. */
let free = 2;
const waiting: (() => void)[] = [];

async function derive(password: string, salt: Buffer): Promise<Buffer> {
  if (free > 0) free--;
  else if (waiting.length < 100) await new Promise<void>((begin) => waiting.push(begin));
  else throw new Refusal(503, tooOften);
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

/** Without a stored one the answer is no, after the same time: nobody can tell who has an account. */
export async function isPassword(password: string, stored = `${'0'.repeat(32)}:`): Promise<boolean> {
  const [salt = '', hash = ''] = stored.split(':');
  const derived = await derive(password, Buffer.from(salt, 'hex'));
  return hash.length === 64 && timingSafeEqual(derived, Buffer.from(hash, 'hex'));
}

/** As typed, blanks included. */
export const passwordIn = (body: Sent, field: string): string => typedIn(body, field, 1000);

const plain = {
  am: 'የይለፍ ቃሉ ቢያንስ 8 ፊደል፣ ፊደልና ቁጥር የተቀላቀለ ይሁን።',
  en: 'The password needs at least 8 characters, with letters and digits.',
  om: "Jechi darbii yoo xiqqaate qubee 8, qubee fi lakkoofsa kan of keessaa qabu haa ta'u.",
  ti: 'መሕለፊ ቃል እንተወሓደ 8 ፊደል፣ ፊደልን ቁጽርን ዝሓዘ ይኹን።',
};
const common = {
  am: 'ይህን የይለፍ ቃል ብዙ ሰዎች ይጠቀሙበታል። ሌላ ይምረጡ።',
  en: 'Many people use this password. Choose another one.',
  om: "Jecha darbii kana namoonni baay'een fayyadamu. Kan biraa filadhu.",
  ti: 'ነዚ መሕለፊ ቃል ብዙሓት ሰባት ይጥቀሙሉ እዮም። ካልእ ምረጹ።',
};

/** What guessers try first, with any digits and signs around it. */
const commonWords = new Set(
  `password passwort passw0rd p@ssword p@ssw0rd pass admin administrator root user guest test demo login welcome
  letmein changeme secret master hello abc abcd abcde abcdef aaa asd asdf asdfg asdfgh asdfghjkl qaz qazwsx qaz2wsx qazxsw2 zaq12wsx zaq1xsw2
  qwe qwer qwert qwerty qwertyuiop qweasd qweasdzxc q2w3e4r q2w3e4r5t q1w2e3r q1w2e3r4t5y a1b2c3d a1b2c3d4e zxc zxcvbn
  zxcvbnm iloveyou love lovely trustno sunshine princess monkey dragon football superman batman shadow michael jordan
  liverpool chelsea arsenal manchester barcelona samsung google facebook telegram internet computer jesus christ
  quorvella ethiopia ethio addis addisababa abeba habesha abyssinia selam fikir kidus mariam egziabher oromia oromo
  amhara tigray finfinnee jimma adama mekelle ኢትዮጵያ ኢትዮጲያ ሰላም ፍቅር ማርያም እግዚአብሔር ኢየሱስ ሀበሻ`.split(/\s+/),
);

/** The one rule for new passwords. */
export function newPasswordIn(body: Sent, field: string): string {
  const password = passwordIn(body, field);
  if (password.length < 8 || !/\p{L}/u.test(password) || !/\d/.test(password)) throw wrongField(field, plain);
  const word = password.toLowerCase().replace(/^[^\p{L}]+|[^\p{L}]+$/gu, '');
  const isRow = /^\p{L}{0,2}\d*(?:12345|54321)\d*\p{L}{0,2}$/u.test(password);
  if (commonWords.has(word) || isRow || new Set(password).size < 5) throw wrongField(field, common);
  return password;
}
