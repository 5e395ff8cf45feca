import { normalizePhone, phoneMatchKey } from '../../../app/core/phones';
import { anyOf, fold } from './letters';
import { type Moment, momentsIn } from './moments';
import { cities, jobs, mensNames, otherWords, womensNames } from './wordLists';

export interface Extraction {
  /** By the names of the form's fields; only what was found. */
  data: Record<string, string | number>;
  people: number;
}

interface Span {
  start: number;
  end: number;
}

/** Lines of a copied chat: who wrote when. `[05/03/2026, 10:15] Abebe: …`, `Abebe, [05.03.2026 10:15]`. */
const chatHeads = [
  /^\[?(?<date>\d{1,4}[/.-]\d{1,2}[/.-]\d{2,4}),? +\d{1,2}:\d\d(?::\d\d)?(?: ?[ap]\.?m\.?)?\]?(?: -)? (?<sender>[^:\n]{2,60}): ?/gim,
  /^\[\d{1,2}:\d\d(?::\d\d)?(?: ?[ap]\.?m\.?)?, (?<date>\d{1,4}[/.-]\d{1,2}[/.-]\d{2,4})\] (?<sender>[^:\n]{2,60}): ?/gim,
  /^(?<sender>[^,[\n]{2,60}), \[(?<date>\d{1,4}[/.-]\d{1,2}[/.-]\d{2,4})[^\]\n]*\]:?\s*/gim,
  /^(?:forwarded from|forwarded message from) (?<sender>.{2,60})$/gim,
];

/** Fields that stand behind their name: "City: Adama", "ስራ፦ መምህር". Long ones go to the end of the line. */
const labels: [field: string, names: string, long?: boolean][] = [
  ['full_name', 'full name|name|ሙሉ ስም|ስም|maqaa guutuu|maqaa|ምሉእ ስም|ሽም|fn'],
  ['phone', 'phone number|phone|mobile|tel|cell|ስልክ ቁጥር|ስልክ|lakkoofsa bilbilaa|bilbila|ቁጽሪ ስልኪ|ስልኪ'],
  ['email', 'e-?mail|ኢሜይል|ኢሜል|imeeyilii|ኢመይል'],
  ['city', 'city|town|address|location|ከተማ|አድራሻ|መኖሪያ|magaalaa|teessoo|ኣድራሻ'],
  ['country', 'country|ሀገር|አገር|biyya|ሃገር'],
  ['profession', 'job|occupation|profession|work|title|ስራ|የስራ ሁኔታ|ሙያ|hojii|ስራሕ'],
  ['age', 'age|ዕድሜ|umurii|ዕድመ'],
  ['gender', 'gender|sex|ፆታ|saala'],
  ['dream', 'dream|goal|ህልም|ሕልም|abjuu|ሕልሚ', true],
  ['challenge', 'challenge|problem|ፈተና|ችግር|rakkoo|ዕንቅፋት', true],
  ['need', 'needs?|ፍላጎት|fedhii|ድሌት', true],
  ['notes', 'notes?|remark|comment|ማስታወሻ|yaadannoo|መዘኻኸሪ', true],
];

const gap = '[\\s().-]?';
/** Ethiopian mobile numbers in any grouping, landlines, and numbers with a country in front; never a date. */
const phonePattern = new RegExp(
  `(?<![\\d+])(?!\\d\\d?[/.-]\\d\\d?[/.-]\\d{4})(?:${[
    `(?:\\+|00)?251[\\s().-]*0?[\\s().-]*[79](?:${gap}\\d){8}`,
    `0${gap}[1-79](?:${gap}\\d){8}`,
    `[79]\\d\\d(?:${gap}\\d){6}`,
    `\\+\\d(?:${gap}\\d){8,14}`,
  ].join('|')})(?!\\d)`,
  'g',
);

const men = 'ato|mr|አቶ|አይተ|obbo|ጋሽ';
const women = 'w/ro|w/rt|weyzero|mrs|ms|miss|ወ/ሮ|ወ/ሪት|ወ/ት|ወይዘሮ|ወይዘሪት|aadde|ወ/ሮ';
const titles = new RegExp(`(?<!\\p{L})(?:(${fold(men)})|(${fold(women)})|dr|ዶ/ር|ዶክተር|eng|ኢንጂነር)\\.?(?= \\p{L})`, 'gu');
/** Words that say which name belongs to whom, before it and behind it. */
const nameFollows =
  /(?<!\p{L})(?:my name is|his name is|her name is|name is|i am|i'm|this is|ስሜ|ስሙ|ስሟ|ስመይ|ስሙ|ስማ|maqaan (?:koo|isaa|ishee))(?!\p{L})/gu;
const namePrecedes = /(?<!\p{L})(?:ነኝ|እባላለሁ|ይባላል|ትባላለች|እበሀል|ይበሀል|ትበሀል|jedhama|jedhamti|jedhamtu)(?!\p{L})/gu;
const aboutWomen =
  /(?<!\p{L})(?:she|her|እሷ|ስሟ|ስልኳ|ትባላለች|ናት|ትኖራለች|ትሰራለች|ትፈልጋለች|ትበሀል|እያ|ትነብር|ትሰርህ|ishee|jedhamti|hojjetti|jiraatti)(?!\p{L})/u;
const aboutMen =
  /(?<!\p{L})(?:he|his|him|እሱ|ስሙ|ስልኩ|ይባላል|ይኖራል|ይሰራል|ይፈልጋል|ይበሀል|ይነብር|ይሰርህ|isaa|jedhama|hojjeta|jiraata)(?!\p{L})/u;

const separators = /[\n,;:|•·=()[\]{}።፣፤፦፥?!"“”«»*_]|\s[-–—/]\s|(?<=\S)[-–—](?=\s)|\d/u;
/** First parts of names that are written apart: ገብረ ሥላሴ, Haile Mariam. */
const halfNames = /^(?:ገብረ|ወልደ|ሀይለ|ተክለ|ወለተ|gebre|wolde|haile|tekle)$/;
const notNames = new Set(
  [...cities.split(/\||\n/), ...jobs.split(/\||\n/)].flatMap((words) => fold(words.trim()).split(' ')),
);
const momentWords = new RegExp(
  anyOf(
    "monday|tuesday|wednesday|thursday|friday|saturday|sunday|today|tomorrow|tonight|morning|afternoon|evening|night|ሰኞ|ማክሰኞ|ረቡዕ|ሐሙስ|አርብ|ቅዳሜ|እሁድ|ዛሬ|ነገ|ወዲያ|ጠዋት|ጠዋቱ|ማታ|ምሽት|ምሽቱ|ቀኑ|በኋላ|ሰኑይ|ሰሉስ|ዓርቢ|ቀዳም|ሰንበት|ሎሚ|ጽባሕ|ንግሆ|ምሸት|wiixata|kibxata|roobii|kamiisa|jimaata|sanbata|dilbata|har'a|boru|ganama|galgala|waaree|booda|sa'aatii",
  ),
  'u',
);

/**
 * The likeliest name in a piece of text, and how sure it is: 3 when a common name is in it, 2 for words with capitals,
 * 1 for words that could be one. Of a longer run of words, those at the `near` end are taken.
 */
function nameIn(piece: string, near: 'start' | 'end' = 'end'): { name: string; sure: number } | undefined {
  const words = piece.split(/\s+/).filter((word) => /\p{L}/u.test(word));
  const runs: string[][] = [[]];
  for (const word of words) {
    const plain = fold(word.replace(/[.'"]+$/, ''));
    const stops = otherWords.has(plain) || notNames.has(plain) || momentWords.test(plain) || plain.length < 2;
    if (stops) runs.push([]);
    else runs.at(-1)?.push(word.replace(/[.'"]+$/, ''));
  }
  const isHalf = (word: string) => halfNames.test(fold(word));
  const isKnown = (word: string) => womensNames.has(fold(word)) || mensNames.has(fold(word)) || isHalf(word);
  const hasCapital = (word: string) => /^\p{Lu}/u.test(word);
  const candidates = runs
    .filter((run) => run.length)
    .map((run) => {
      const long = run.length > 3;
      let taken = run;
      if (long || run.some(hasCapital)) {
        const known = run.findIndex(isKnown);
        const begin = known >= 0 ? known : run.findIndex(hasCapital);
        taken = begin >= 0 ? run.slice(begin) : near === 'end' ? run.slice(-2) : run.slice(0, 2);
        // After a word with a capital, the name ends where the small letters begin.
        const end = hasCapital(taken[0] as string) ? taken.findIndex((word) => !hasCapital(word)) : -1;
        if (end > 0) taken = taken.slice(0, end);
      }
      // In a long run of words without capitals, the third is more likely none of the name.
      const most = (long && !hasCapital(taken[0] as string) ? 2 : 3) + taken.filter(isHalf).length;
      const sure = taken.some(isKnown) ? 3 : taken.every(hasCapital) ? 2 : 1;
      return { name: taken.slice(0, most).join(' '), sure };
    });
  const best = Math.max(...candidates.map((candidate) => candidate.sure));
  const among = candidates.filter((candidate) => candidate.sure === best);
  return near === 'end' ? among.at(-1) : among[0];
}

/** Latin names typed in small letters get their capitals. */
const capitals = (name: string) => name.replace(/(?<![\p{L}'])[a-z]/gu, (letter) => letter.toUpperCase());

function dateOfHead(date: string, now: Date): Date | undefined {
  const [one = 0, two = 0, three = 0] = date.split(/[/.-]/).map(Number);
  const year = (one > 31 ? one : three) % 2000 || 0;
  const orders =
    one > 31
      ? [[two, three]]
      : [
          [two, one],
          [one, two],
        ];
  // Phones write the day first or the month first; the message is not from the future.
  return orders
    .map(([month = 0, day = 0]) => new Date(Date.UTC(2000 + year, month - 1, day, 9)))
    .find((each) => each.getTime() < now.getTime() + 12 * 3_600_000 && !Number.isNaN(each.getTime()));
}

/**
 * Reads what somebody pasted about a person: a chat message, a contact, a business card, a note. Of several people the
 * first is taken. `myName` is the member's own, so that their part of a chat is not taken for the prospect.
 */
export function extractProspect(pasted: string, now = new Date(), myName = ''): Extraction {
  const data: Extraction['data'] = {};
  // Who a text is about stands near its beginning; more of it would only hold up the server.
  let text = pasted
    .slice(0, 4000)
    .normalize('NFC')
    .replace(/[\u200b-\u200f\u202a-\u202e\u2060-\u2069\ufeff]/g, '')
    .replace(/[\u00a0\u202f]/g, ' ')
    .replace(/\r\n?/g, '\n')
    .replace(/^(?:BEGIN|END|VERSION|N|PRODID|REV|PHOTO)[;:].*$/gim, '')
    .replace(/^(TEL|EMAIL|TITLE|FN|NOTE|ORG)(?:;[^:\n]*)?:/gim, '$1: ');

  // The heads of a copied chat tell who wrote and when; they are no part of what was said.
  const senders: string[] = [];
  let writtenAt = now;
  for (const head of chatHeads)
    text = text.replace(head, (...found) => {
      const { sender = '', date } = found.at(-1) as Record<string, string | undefined>;
      if (fold(sender.trim()) !== fold(myName)) senders.push(sender.replace(/^~\s*/, '').trim());
      if (date) writtenAt = dateOfHead(date, now) ?? writtenAt;
      return '\n';
    });

  // People stand one after another; all that belongs to the first ends where the second's number is written.
  const numbers = (from: string) => [...from.matchAll(phonePattern)].map((found) => ({ found, text: found[0] }));
  let phones = numbers(text);
  const separate = phones.filter(({ found, text: number }, place) => {
    const before = phones[place - 1];
    if (phones.findIndex((other) => phoneMatchKey(other.text) === phoneMatchKey(number)) < place) return false;
    const between = before && text.slice(before.found.index + before.text.length, found.index);
    return between === undefined || /\p{L}{2,}/u.test(between.replace(/\b(?:or|and|tel|phone|mobile)\b|ወይም|እና/gi, ''));
  });
  const people = Math.max(1, separate.length);
  const second = separate[1];
  if (second) {
    const line = text.lastIndexOf('\n', second.found.index);
    text = text.slice(0, line > (phones[0]?.found.index ?? 0) ? line : second.found.index);
    phones = numbers(text);
  }

  // "Selam" is a name too, but not where somebody begins to talk.
  if (senders.length || text.includes('ነኝ')) text = text.replace(/^(\s*)(?:ሰላም|selam)(?=[\s,፣!])/gim, '$1');

  const spans: Span[] = [];
  const take = (start: number, length: number) => spans.push({ start, end: start + length });
  const folded = fold(text);

  for (const [field, names, long] of labels) {
    const label = new RegExp(
      `(?<=^|[\\n,;|፣፤])[ \\t]*(?:${fold(names)}) ?[:=፦፡-] ?([^\\n${long ? '' : ',;|፣፤'}]+)`,
      'gu',
    );
    for (const found of folded.matchAll(label)) {
      const value = text.slice(found.index + found[0].length - (found[1]?.length ?? 0), found.index + found[0].length);
      take(found.index, found[0].length);
      if (field !== 'phone' && !data[field] && value.trim()) data[field] = value.trim();
    }
  }

  const phone = phones[0];
  const sentNumber = senders.find((sender) => phoneMatchKey(sender));
  if (phone) data.phone = normalizePhone(phone.text);
  else if (sentNumber) data.phone = normalizePhone(sentNumber);
  for (const each of phones.slice(0, 1)) take(each.found.index, each.text.length);

  const email = /[\w.+-]+@[\w-]+(?:\.[\w-]+)+/.exec(text);
  if (email) {
    data.email = email[0];
    take(email.index, email[0].length);
  }
  const handle =
    /(?<![\w@.])@[a-z]\w{3,}|(?:https?:\/\/)?(?:www\.)?(?:t\.me|tiktok\.com|facebook\.com|fb\.com|instagram\.com)\/\S+/i.exec(
      text,
    );
  if (handle) {
    data.social_media = handle[0];
    take(handle.index, handle[0].length);
  }

  for (const [field, list] of [
    ['city', cities],
    ['profession', jobs],
  ] as const) {
    const words = list
      .split(/\||\n/)
      .map((word) => word.trim())
      .sort((one, other) => other.length - one.length);
    const found = new RegExp(`(?<!\\p{L})(በ|ከ|የ|ለ)?(${words.map(fold).join('|')})(?!\\p{L})`, 'u').exec(folded);
    if (!found || data[field]) continue;
    const start = found.index + (found[1]?.length ?? 0);
    const word = text.slice(start, start + (found[2]?.length ?? 0));
    take(start, word.length);
    data[field] = field === 'city' ? capitals(word) : word;
  }

  const age =
    /(?:age|aged|እድሜ(?:ው|ዋ)?|እድመ|umurii(?:n isaa|n ishee)?|waggaa)\s*[:፦]?\s*(\d{2})(?!\d)/.exec(folded) ??
    /(?<!\d)(\d{2})\s*(?:years? old|yrs? old|y\/o|አመት(?:ዋ)?|አመቱ)(?!\p{L}| ልምድ)/u.exec(folded);
  const years = Number(data.age ?? age?.[1]);
  if (years >= 10 && years <= 110) data.age = years;
  else delete data.age;
  if (age) take(age.index, age[0].length);

  if (/\b(?:zoom|online|virtual|google meet|video call)\b|ኦንላይን|በዙም/.test(folded)) data.meeting_type = 'Virtual';
  else if (/\b(?:in person|face to face|qaamaan)\b|በአካል|ብአካል/.test(folded)) data.meeting_type = 'Physical';

  const moments: Moment[] = momentsIn(blanked(text, spans), now, writtenAt);
  const [first, alternative] = moments;
  if (first) data.appointment = first.at;
  if (alternative && alternative.at !== first?.at) data.alt_appointment = alternative.at;
  spans.push(...moments.flatMap((moment) => moment.spans));

  const name = data.full_name ? String(data.full_name) : findName(text, folded, phone?.found.index, spans, senders);
  if (name) data.full_name = capitals(name.replace(titlesAtStart, '').trim());
  const at = name ? text.indexOf(name) : -1;
  if (at >= 0) take(at, name.length);

  const gender = genderOf(String(data.gender ?? ''), folded, String(data.full_name ?? ''));
  if (gender) data.gender = gender;
  else delete data.gender;

  if (people === 1 && !data.notes) {
    const rest = sentencesBeyond(text, spans);
    if (rest) data.notes = rest;
  }
  return { data, people };
}

/** The sentences that say more than what was taken from them, as they were written. */
function sentencesBeyond(text: string, taken: Span[]): string {
  const free = withoutGreeting(blanked(text, taken));
  return [...text.matchAll(/[^\n።!?]+?(?:[።!?]+|\.(?=\s|$)|(?=\n)|$)/g)]
    .filter((sentence) => {
      const words = fold(free.slice(sentence.index, sentence.index + sentence[0].length)).match(/[\p{L}']{2,}/gu) ?? [];
      return words.filter((word) => !otherWords.has(word) && !momentWords.test(word)).length > 0;
    })
    .map((sentence) => sentence[0].trim())
    .join('\n');
}

const titlesAtStart =
  /^(?:ato|mr|mrs|ms|miss|dr|eng|w\/ro|w\/rt|obbo|aadde|አቶ|ወ\/ሮ|ወ\/ሪት|ወ\/ት|ዶ\/ር|ወይዘሮ|ወይዘሪት|ዶክተር|ኢንጂነር|ጋሽ|ኣይተ)\.?\s+/i;

/** The text with the places of these spans left empty. */
function blanked(text: string, spans: Span[]): string {
  let result = text;
  for (const { start, end } of spans)
    result = result.slice(0, start) + result.slice(start, end).replace(/[^\n]/g, ' ') + result.slice(end);
  return result;
}

/** "Hi Dawit," names the reader. */
const greeting = /^[ \t]*(?:hi|hello|hey|dear|selam|akkam|ሰላም|ሃይ)[ \t]+\p{L}+(?=[ \t]*[,!፣\n])/gimu;
const withoutGreeting = (text: string) => text.replace(greeting, (all) => ' '.repeat(all.length));

function findName(text: string, folded: string, phoneAt: number | undefined, taken: Span[], senders: string[]): string {
  const free = withoutGreeting(blanked(text, taken));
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
  const add = (name: { name: string; sure: number } | undefined, more = 0) =>
    name && near.push({ name: name.name, sure: name.sure + more });
  if (phoneAt !== undefined) {
    add(nameIn(lastPiece(free.slice(0, phoneAt)), 'end'), 1.5);
    add(nameIn(firstPiece(free.slice(phoneAt)), 'start'), 0.7);
  }
  const sender = senders.find((each) => !phoneMatchKey(each));
  if (sender) near.push({ name: sender, sure: 3.3 });
  for (const piece of free.split(separators)) add(nameIn(piece, 'start'));
  return near.sort((one, other) => other.sure - one.sure)[0]?.name ?? '';
}

function genderOf(given: string, folded: string, name: string): 'M' | 'F' | undefined {
  if (/^(?:m|ወ|dh|ተ)/i.test(given)) return 'M';
  if (/^(?:f|ሴ|du|ኣን)/i.test(given)) return 'F';
  for (const title of folded.matchAll(titles)) if (title[1] || title[2]) return title[1] ? 'M' : 'F';
  const first = fold(name.split(/\s+/)[0] ?? '');
  if (womensNames.has(first)) return 'F';
  if (mensNames.has(first)) return 'M';
  if (aboutWomen.test(folded)) return 'F';
  if (aboutMen.test(folded)) return 'M';
  return undefined;
}
