/** What an account needs, for the app and the server. */
import type { Words } from './language';

export const isEmail = (text: string): boolean => /^[^\s@]+@[^\s@]+\.[^\s@]+$/.test(text);

/** The name in a member's links, with which they also sign in. */
export const isHandle = (text: string): boolean => /^(?=.*[a-z])[a-z0-9_-]{3,40}$/.test(text);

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

/** The one rule for new passwords: what is wrong with this one, if anything. */
export function newPasswordProblem(password: string): Words | undefined {
  if (password.length < 8 || !/\p{L}/u.test(password) || !/\d/.test(password)) return plain;
  const word = password.toLowerCase().replace(/^[^\p{L}]+|[^\p{L}]+$/gu, '');
  const isRow = /^\p{L}{0,2}\d*(?:12345|54321)\d*\p{L}{0,2}$/u.test(password);
  return commonWords.has(word) || isRow || new Set(password).size < 5 ? common : undefined;
}
