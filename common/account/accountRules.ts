/** What an account needs, for the app and the server. */
import { isPhone } from '../phones';
import { inEach, type Words } from '../words';

export const isEmail = (text: string): boolean => /^[^\s@]+@[^\s@]+\.[^\s@]*[^\s@.]$/.test(text);

/** The name in a member's links, with which they also sign in. A full stop at its end would be left out of links. */
export const isHandle = (text: string): boolean => /^(?=.*[a-z])[a-z0-9_.-]{2,}[a-z0-9_-]$/.test(text);

const wrongName = {
  am: 'ስም 2–100 ፊደል መሆን አለበት።',
  en: 'A name has 2 to 100 letters.',
  om: 'Maqaan qubee 2 hanga 100 qabaachuu qaba.',
  ti: 'ስም ካብ 2 ክሳብ 100 ፊደል ክኸውን ኣለዎ።',
};
const wrongPhone = {
  am: 'ስልክ ቁጥሩ ትክክል አይደለም።',
  en: 'The phone number is not valid.',
  om: 'Lakkoofsi bilbilaa sirrii miti.',
  ti: 'ቁጽሪ ስልኪ ቅኑዕ ኣይኮነን።',
};
const wrongCountry = {
  am: 'ሀገር ያስፈልጋል።',
  en: 'The country is missing.',
  om: 'Biyyi barbaachisaa dha.',
  ti: 'ሃገር የድሊ።',
};
const wrongHandle = {
  am: 'ስሙ 3–40 የላቲን ፊደላት፣ ቁጥሮች እና _ . - ብቻ ይሁን፤ ቢያንስ አንድ ፊደል ይኑረው፣ በነጥብ አያልቅ።',
  en: 'This name needs 3 to 40 Latin letters, digits and _ . - only, at least one letter, and no full stop at its end.',
  om: 'Maqaan kun qubee Laatinii, lakkoofsa fi _ . - qofa, 3 hanga 40 qabaachuu qaba; yoo xiqqaate qubee tokko, tuqaadhaanis hin dhumin.',
  ti: 'እዚ ስም ካብ 3 ክሳብ 40 ፊደላት ላቲን፣ ቁጽርታትን _ . -ን ጥራይ ይኹን፤ እንተወሓደ ሓደ ፊደል ይሃልዎ፣ ብነጥቢ ኣይወዳእ።',
};
/** What members write about themselves: what each text must be, and what is said when it isn't. */
export const profileRules = {
  full_name: { wrong: wrongName, is: (text: string) => /\p{L}.*\p{L}/u.test(text) },
  phone: { wrong: wrongPhone, is: (text: string) => !text || isPhone(text) },
  country: { wrong: wrongCountry, is: (text: string) => text.length > 0 },
  handle: { wrong: wrongHandle, is: isHandle },
};

/** Stands at every field for a new password, before one is refused. */
export const passwordRules = {
  am: 'ቢያንስ 8 ፊደል፣ ፊደልና ቁጥር የተቀላቀለ። ስምዎ፣ ኢሜይልዎ፣ ስልክ ቁጥርዎ ወይም ብዙ ሰዎች የሚጠቀሙበት አይሁን።',
  en: 'At least 8 characters, with letters and digits. Not your name, email or phone number, and not one that many people use.',
  om: "Yoo xiqqaate qubee 8, qubee fi lakkoofsa kan of keessaa qabu. Maqaa, imeeyilii, bilbila kee yookaan kan namoonni baay'een fayyadaman hin ta'in.",
  ti: 'እንተወሓደ 8 ፊደል፣ ፊደልን ቁጽርን ዝሓዘ። ስምኩም፣ ኢመይልኩም፣ ቁጽሪ ስልክኹም ወይ ብዙሓት ሰባት ዝጥቀሙሉ ኣይኹን።',
};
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
const own = {
  am: 'ከስምዎ፣ ከኢሜይልዎ እና ከስልክ ቁጥርዎ የተለየ የይለፍ ቃል ይምረጡ።',
  en: 'Choose a password that is not your name, email or phone number.',
  om: 'Jecha darbii maqaa, imeeyilii yookaan bilbila kee hin taane filadhu.',
  ti: 'ስምኩም፣ ኢመይልኩም ወይ ቁጽሪ ስልክኹም ዘይኮነ መሕለፊ ቃል ምረጹ።',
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

/** True when little is left without the words that others know of this person. */
function isOwn(password: string, known: string): boolean {
  const words = known
    .toLowerCase()
    .split(/[\s@]+/)
    .filter((word) => word.length > 2)
    .sort((one, other) => other.length - one.length); // "selam" would leave half of "selam_k"
  const rest = words.reduce((text, word) => text.replaceAll(word, ''), password.toLowerCase());
  return rest.length < password.length && (rest.length < 4 || !/\p{L}/u.test(rest));
}

function isCommon(password: string): boolean {
  const word = password.toLowerCase().replace(/^[^\p{L}]+|[^\p{L}]+$/gu, '');
  const isRow = /^\p{L}{0,2}\d*(?:12345|54321)\d*\p{L}{0,2}$/u.test(password);
  return commonWords.has(word) || isRow || (password.length > 7 && new Set(password).size < 5);
}

/**
 * The one rule for new passwords: all that is wrong with this one, if anything. `known` has name, username, e-mail and
 * the phone's last digits, where they are at hand.
 */
export function newPasswordProblem(password: string, known = ''): Words | undefined {
  const isPlain = password.length < 8 || !/\p{L}/u.test(password) || !/\d/.test(password);
  const wrong = [isPlain && plain, isOwn(password, known) && own, isCommon(password) && common].filter(
    (each) => !!each,
  );
  return wrong.length ? inEach((language) => wrong.map((words) => words[language]).join(' ')) : undefined;
}
