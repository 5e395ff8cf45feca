import { phoneMatchKey } from '../../../common/phones';
import { anyOf, fold } from './letters';
import { cities, jobs, mensNames, otherWords, places, womensNames } from './wordLists';

const men = 'ato|mr|አቶ|አይተ|obbo|ጋሽ';
const women = 'w/ro|w/rt|weyzero|mrs|ms|miss|ወ/ሮ|ወ/ሪት|ወ/ት|ወይዘሮ|ወይዘሪት|aadde';
const titles = new RegExp(`(?<!\\p{L})(?:(${fold(men)})|(${fold(women)})|dr|ዶ/ር|ዶክተር|eng|ኢንጂነር)\\.?(?= \\p{L})`, 'gu');
/** Words that say which name belongs to whom, before it and behind it. */
const nameFollows =
  /(?<!\p{L})(?:my name is|his name is|her name is|name is|i am|i'm|this is|ስሜ|ስሙ|ስሟ|ስመይ|ስማ|maqaan (?:koo|isaa|ishee))(?!\p{L})/gu;
const namePrecedes =
  /(?<!\p{L})(?:ነኝ|እባላለሁ|ይባላል|ትባላለች|የሚባል|የምትባል|የተባለ|የተባለች|እበሀል|ይበሀል|ትበሀል|jedhama|jedhamti|jedhamtu|jedhamu)(?!\p{L})/gu;

const separators = /[\n,;:|•·=()[\]{}።፣፤፦፥?!"“”«»*_]|\s[-–—/]\s|(?<=\S)[-–—](?=\s)|\d/u;
/** First parts of names that are written apart: ገብረ ሥላሴ, Haile Mariam. */
const halfNames = /^(?:ገብረ|ወልደ|ሀይለ|ተክለ|ወለተ|gebre|wolde|haile|tekle)$/;
const notNames = new Set(
  [cities, jobs, places]
    .join('|')
    .split(/\||\n/)
    .flatMap((words) => fold(words.trim()).split(' ')),
);
const momentWords = new RegExp(
  anyOf(
    "monday|tuesday|wednesday|thursday|friday|saturday|sunday|today|tomorrow|tonight|morning|afternoon|evening|night|ሰኞ|ማክሰኞ|ረቡዕ|ሐሙስ|አርብ|ቅዳሜ|እሁድ|ዛሬ|ነገ|ወዲያ|ጠዋት|ጠዋቱ|ማታ|ምሽት|ምሽቱ|ቀኑ|በኋላ|ሰኑይ|ሰሉስ|ዓርቢ|ቀዳም|ሰንበት|ሎሚ|ጽባሕ|ንግሆ|ምሸት|wiixata|kibxata|roobii|kamiisa|jimaata|sanbata|dilbata|har'a|boru|ganama|galgala|waaree|booda|sa'aatii",
  ),
  'u',
);

/** A word (folded) that says nothing about anybody: "call", "his", "Friday". */
export const isCommon = (word: string): boolean => otherWords.has(word) || momentWords.test(word);

const kin = fold(
  'wife|husband|spouse|brother|sister|friend|neighbour|neighbor|son|daughter|mother|father|cousin|colleague|boss|ሚስት|ባለቤት|ባል|ወንድም|እህት|ጓደኛ|ጎረቤት|ልጅ|እናት|አባት|ባልደረባ|አለቃ|ዘመድ|ሰበይቲ|በዓልቲ ቤት|በዓል ቤት|ሓው|ሓፍቲ|መሓዛ|ወዲ|ጓል',
);
const people = "(?: ?[\\p{L}'/.]+){1,4}";
/** What tells of somebody else: in brackets, who introduced the prospect, and whose relative they are. */
const others = new RegExp(
  [
    '\\([^()\\n\\d]*\\)',
    `(?<!\\p{L})(?:(?:introduced|referred|recommended|invited|sent|given|suggested)(?: to me)? by|(?:${kin}) of)${people}`,
    `(?<!\\p{L})\\p{L}+(?: \\p{L}+)?'s (?:${kin})(?!\\p{L})`,
    `(?<!\\p{L})(?:የ|ናይ )\\p{L}+(?: \\p{L}+)? (?:${kin})(?:ዋ|ው)?(?!\\p{L})`,
    `(?<!\\p{L})[በብ]\\p{L}+(?: \\p{L}+)? (?:${fold('በኩል|አማካኝነት|ጥቆማ|ኣቢሉ|ኣቢላ')})(?!\\p{L})`,
    `(?<!\\p{L})ከ\\p{L}+(?: \\p{L}+)? (?:${fold('የተሰጠኝ|የተላከልኝ|የተጠቆመኝ')})(?!\\p{L})`,
    `(?<!\\p{L})\\p{L}+(?: \\p{L}+)? (?:gave|sent|introduced|recommended|referred|told)(?! by)(?: me)?(?!\\p{L})`,
    `(?<!\\p{L})\\p{L}+(?: \\p{L}+)? (?:${fold('ያስተዋወቀኝ|ያስተዋወቀችኝ|የላከልኝ|የላከችልኝ|የጠቆመኝ|የጠቆመችኝ|የሰጠኝ|የሰጠችኝ|ዝላለየኒ|ዘላለየትኒ')})(?!\\p{L})`,
  ].join('|'),
  'gu',
);
export const othersIn = (folded: string) =>
  [...folded.matchAll(others)].map(({ index, 0: { length } }) => ({ start: index, end: index + length }));

/** Companies and addresses, which stand on cards in capitals, too. */
const isNobody = new RegExp(
  `(?<!\\p{L})(?:${fold(
    'plc|ltd|llc|inc|company|trading|import|export|group|enterprise|solutions|technologies|factory|university|college|church|road|street|avenue|building|floor|ድርጅት|ኩባንያ|ኃ.የተ.የግ.ማ|ዩኒቨርሲቲ|ኮሌጅ|ቤተክርስቲያን|መንገድ|ህንፃ|ፎቅ',
  )})(?!\\p{L})`,
  'u',
);

const isHalf = (word: string) => halfNames.test(fold(word));
const isKnown = (word: string) => womensNames.has(fold(word)) || mensNames.has(fold(word)) || isHalf(word);
/** True when a common name is among the words. */
export const hasKnownName = (text: string): boolean => text.split(/[^\p{L}']+/u).some(isKnown);

/** "Boru" is a common name, and "tomorrow" before these. */
const hours = "(?:ganama|galgala|waaree|booda|guyyaa|sa['’])";
export const nameBoru = new RegExp(`(?<!\\p{L})Boru(?!\\p{L}| +${hours})`, 'gu');
const isHour = new RegExp(`^${hours}`);

interface Found {
  name: string;
  sure: number;
  /** Nothing else stands there, but for a place or a trade. */
  alone: boolean;
}
/**
 * The likeliest name in a piece of text, and how sure it is: 3 when a common name is in it, 2 for words with capitals,
 * 1 for words that could be one and have at most a place or a trade beside them, else 0. Of a longer run of words, those at the `near` end are taken.
 */
export function nameIn(piece: string, near: 'start' | 'end' = 'end'): Found | undefined {
  if (isNobody.test(fold(piece))) return undefined;
  const words = piece.split(/\s+/).filter((word) => /\p{L}/u.test(word));
  const runs: string[][] = [[]];
  let places = 0;
  for (const [place, word] of words.entries()) {
    const bare = word.replace(/(?:['’]s)?[.'"]*$/, '');
    const plain = fold(bare);
    const isBoru = bare === 'Boru' && !isHour.test(fold(words[place + 1] ?? ''));
    const isPlace = notNames.has(plain) || notNames.has(plain.replace(/^[በከየለ]/, ''));
    if (isPlace) places++;
    if (isPlace || (isCommon(plain) && !isBoru) || plain.length < 2) runs.push([]);
    else runs.at(-1)?.push(bare);
  }
  const hasCapital = (word: string) => /^\p{Lu}/u.test(word);
  /** Where the name begins in a run whose first common name stands at `known`. */
  const beginOf = (run: string[], known: number): number => {
    const isAlike = (word: string) => hasCapital(word) === hasCapital(run[known] as string);
    const start = run.slice(0, known).findLastIndex((word) => !isAlike(word)) + 1;
    const after = run.slice(known).findIndex((word) => !isAlike(word));
    const end = after < 0 ? run.length : known + after;
    if (end - start <= 3) return start;
    // No list has every first name, but the father's, behind it, is mostly a common one.
    return known > start && (known === end - 1 || (near === 'start' && known === 1)) ? known - 1 : known;
  };
  const candidates = runs
    .filter((run) => run.length)
    .map((run) => {
      const long = run.length > 3;
      let taken = run;
      if (long || run.some(hasCapital)) {
        const known = run.findIndex(isKnown);
        const begin = known >= 0 ? beginOf(run, known) : run.findIndex(hasCapital);
        taken = begin >= 0 ? run.slice(begin) : near === 'end' ? run.slice(-2) : run.slice(0, 2);
        // After a word with a capital, the name ends where the small letters begin.
        const end = hasCapital(taken[0] as string) ? taken.findIndex((word) => !hasCapital(word)) : -1;
        if (end > 0) taken = taken.slice(0, end);
      }
      // In a long run of words without capitals, the third is more likely none of the name.
      const most = (long && !hasCapital(taken[0] as string) ? 2 : 3) + taken.filter(isHalf).length;
      const alone = taken.length + places === words.length && taken.length <= most;
      const sure = taken.some(isKnown) ? 3 : taken.every(hasCapital) ? 2 : alone ? 1 : 0;
      return { name: taken.slice(0, most).join(' '), sure, alone };
    });
  const best = Math.max(...candidates.map((candidate) => candidate.sure));
  const among = candidates.filter((candidate) => candidate.sure === best);
  return near === 'end' ? among.at(-1) : among[0];
}

/** Latin names typed in small letters get their capitals. */
export const capitals = (name: string) => name.replace(/(?<![\p{L}'])[a-z]/gu, (letter) => letter.toUpperCase());

/**
 * "Hi Dawit," names the reader, and "ሰላም!" nobody. Selam is a name too: where a number stood behind it, now blank, it
 * is the prospect's.
 */
const greeting =
  /^[ \t]*(?:hi|hello|hey|dear|thanks|thank you|selam|akkam|ሰላም|ሃይ)(?:[ \t]+\p{L}+(?=[ \t]?[,!?፣\n](?![ \t|]{9}))|(?=[ \t]*!))/gimu;
export const withoutGreeting = (text: string) => text.replace(greeting, (all) => ' '.repeat(all.length));

/**
 * The name in a text of which `rest` has not been taken for anything else (what has says "|"); `folded` is the whole.
 * It stands beside words such as "my name is", beside the number, or is the sender's.
 */
export function findName(rest: string, folded: string, phoneAt: number | undefined, senders: string[]): string {
  const free = withoutGreeting(rest);
  const firstPiece = (piece: string) => piece.split(separators).find((each) => /\p{L}/u.test(each)) ?? '';
  const lastPiece = (piece: string) => piece.split(separators).findLast((each) => /\p{L}/u.test(each)) ?? '';

  for (const found of [...folded.matchAll(nameFollows)].slice(0, 10)) {
    const name = nameIn(firstPiece(free.slice(found.index + found[0].length)), 'start');
    if (name && (name.sure > 1 || !/am|'m|this/.test(found[0]))) return name.name;
  }
  for (const found of [...folded.matchAll(namePrecedes)].slice(0, 10)) {
    const name = nameIn(lastPiece(free.slice(0, found.index)), 'end');
    if (name) return name.name;
  }
  for (const found of [...folded.matchAll(titles)].slice(0, 10)) {
    const name = nameIn(firstPiece(free.slice(found.index + found[0].length)), 'start');
    if (name) return name.name;
  }
  const near: { name: string; sure: number }[] = [];
  const add = (found: Found | undefined, more = 0, least = 1) =>
    found && found.sure >= least && near.push({ name: found.name, sure: found.sure + more });
  if (phoneAt !== undefined) {
    const before = nameIn(lastPiece(free.slice(0, phoneAt)), 'end');
    // Whoever stands alone in front of a number has it, however common the names behind it are.
    add(before, before?.alone && /^[^a-z]/.test(before.name) ? 3 : 1.5);
    add(nameIn(firstPiece(free.slice(phoneAt)), 'start'), 0.7);
  }
  const sender = senders.find((each) => !phoneMatchKey(each));
  if (sender) near.push({ name: sender, sure: 3.3 });
  free.split(separators).forEach((piece, place) => void add(nameIn(piece, 'start'), 0, place ? 2 : 1));
  return near.sort((one, other) => other.sure - one.sure)[0]?.name ?? '';
}

/** By what was told, a title, or the first name: fathers' names are men's, and "she" may be somebody else. */
export function genderOf(given: string, folded: string, name: string): 'M' | 'F' | undefined {
  if (/^(?:m|ወ|dhi|ተ)/i.test(given)) return 'M';
  if (/^(?:f|ሴ|du|dha|ኣን)/i.test(given)) return 'F';
  for (const title of folded.matchAll(titles)) if (title[1] || title[2]) return title[1] ? 'M' : 'F';
  const first = fold(name.split(/\s+/)[0] ?? '');
  if (womensNames.has(first)) return 'F';
  if (mensNames.has(first)) return 'M';
  return undefined;
}
