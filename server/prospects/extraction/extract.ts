import { withoutTitle } from '../../../common/names';
import { normalizePhone, phoneDigits, phoneMatchKey, phonePattern } from '../../../common/phones';
import { fold } from './letters';
import { type Moment, momentsIn } from './moments';
import {
  capitals,
  findName,
  genderOf,
  hasKnownName,
  isCommon,
  nameBoru,
  nameIn,
  othersIn,
  withoutGreeting,
} from './names';
import { cities, jobs, phoneKinds } from './wordLists';

export interface Extraction {
  /** By the names of the form's fields; only what was found. */
  data: Record<string, string | number>;
  people: number;
  /** What was pasted of the others, for the next time. */
  rest: string;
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
const labelled = [
  ['full_name', 'full name|name|ሙሉ ስም|ስም|maqaa guutuu|maqaa|ምሉእ ስም|ሽም|fn'],
  ['phone', 'phone number|phone|mobile|tel|cell|ስልክ ቁጥር|ስልክ|lakkoofsa bilbilaa|bilbila|ቁጽሪ ስልኪ|ስልኪ'],
  ['email', 'e-?mail|ኢሜይል|ኢሜል|imeeyilii|ኢመይል'],
  ['city', 'city|town|address|location|ከተማ|አድራሻ|መኖሪያ|magaalaa|teessoo|ኣድራሻ'],
  ['country', 'country|ሀገር|አገር|biyya|ሃገር'],
  ['profession', 'job|occupation|profession|work|title|ስራ|የስራ ሁኔታ|ሙያ|hojii|ስራሕ'],
  ['age', 'age|ዕድሜ|umurii|ዕድመ'],
  ['gender', 'gender|sex|ፆታ|saala'],
  ['dream', 'dream|goal|ህልም|ሕልም|abjuu|ሕልሚ', 'long'],
  ['challenge', 'challenge|problem|ፈተና|ችግር|rakkoo|ዕንቅፋት', 'long'],
  ['need', 'needs?|ፍላጎት|fedhii|ድሌት', 'long'],
  ['notes', 'notes?|remark|comment|ማስታወሻ|yaadannoo|መዘኻኸሪ', 'long'],
] as const;
const labels = labelled.map(([field, names, long]) => {
  const value = long ? '[^\\n]+' : field === 'phone' ? '[^\\n,;|፣፤\\p{L}]+' : '[^\\n,;|፣፤]+';
  return [field, new RegExp(`(?<=^|[\\n,;|፣፤])[ \\t]*(?:${fold(names)}) *[:=፦-] *(${value})`, 'gu')] as const;
});

const labelInLine = new RegExp(`\\s(?:${fold(labelled.map(([, names]) => names).join('|'))}) *[:=፦]`, 'gu');
/** "Name: Sara Tel: 0911…" with each label on a line of its own. */
function withLabelsApart(text: string): string {
  const letters = text.split('');
  for (const { index } of fold(text).matchAll(labelInLine)) letters[index] = '\n';
  return letters.join('');
}

/** Finds the longest of these words, behind whatever Amharic puts in front of it. */
const listed = (words: string) => {
  const longestFirst = words
    .split(/\||\n/)
    .map((word) => fold(word.trim()))
    .sort((one, other) => other.length - one.length);
  return new RegExp(`(?<=(?<!\\p{L})[በከየለ]?)(?:${longestFirst.join('|')})(?!\\p{L})`, 'u');
};
const cityPattern = listed(cities);
const jobPattern = listed(jobs);
const ageBefore = /(?:age|aged|እድሜ(?:ው|ዋ)?|እድመ|umurii(?:n isaa|n ishee)?|waggaa)\s*[:፦]?\s*(\d{2})(?!\d)/;
const ageAfter = /(?<!\d)(\d{2})\s*(?:years? old|yrs? old|y\/o|አመት(?:ዋ)?|አመቱ)(?!\p{L}| ልምድ)/u;
const socialAccount =
  /(?<![\w@.])@[a-z]\w{3,}|(?:https?:\/\/)?(?:www\.)?(?:t\.me|tiktok\.com|facebook\.com|fb\.com|instagram\.com)\/\S+/i;

const isMobile = (number: string) => /^(?:251)?0?[79]\d{8}$/.test(phoneDigits(number));
const phoneKind = new RegExp(`(?<!\\p{L})(?:${fold(phoneKinds)})(?!\\p{L})`, 'gu');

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

/** The heads of a copied chat tell who wrote and when; they are no part of what was said. */
function withoutChatHeads(pasted: string, now: Date, myName: string) {
  const senders: string[] = [];
  let writtenAt = now;
  let text = pasted;
  for (const head of chatHeads)
    text = text.replace(head, (...found) => {
      const { sender = '', date } = found.at(-1) as Record<string, string | undefined>;
      if (fold(sender.trim()) !== fold(myName)) senders.push(sender.replace(/^~\s*/, '').trim());
      if (date) writtenAt = dateOfHead(date, now) ?? writtenAt;
      return '\n';
    });
  // "Selam" is a name too, but not where somebody begins to talk.
  if (senders.length || text.includes('ነኝ')) text = text.replace(/^(\s*)(?:ሰላም|selam)(?=[\s,፣!])/gim, '$1');
  return { text, senders, writtenAt };
}

const pieces = /[^\n,;:|•·።፣፤()\d]+/gu;
const hasWords = (text: string) => (fold(text).match(/[\p{L}']{2,}/gu) ?? []).some((word) => !isCommon(word));
/** Where the line of this place begins, if nothing but numbering and labels stands before it, else the place. */
function lineStart(text: string, at: number): number {
  const start = text.lastIndexOf('\n', at - 1) + 1;
  return hasWords(text.slice(start, at)) ? at : start;
}

/** Where what belongs to the next person begins, between their number and the one before. */
function nameStart(text: string, from: number, to: number): number {
  const between = text.slice(from, to);
  const named = [...blanked(between, othersIn(fold(between)), '|').matchAll(pieces)].flatMap(({ index, 0: piece }) => {
    const found = nameIn(piece);
    return found ? { ...found, at: from + index, piece } : [];
  });
  const next = named.findLast(({ sure }) => sure > 0) ?? named.at(-1);
  if (!next) {
    const line = text.lastIndexOf('\n', to) + 1;
    return line > from ? line : to;
  }
  const lead = Math.max(0, next.piece.indexOf(next.name.split(' ')[0] ?? ''));
  const at = next.at + (hasWords(next.piece.slice(0, lead)) ? lead : 0);
  return Math.max(from, lineStart(text, at));
}

interface First {
  text: string;
  people: number;
  rest: string;
  /** On which side of the number the names of a list stand. */
  side?: 'before' | 'behind';
}

/** Who a text is about stands near its beginning; more of it would only hold up the server. */
const longest = 4000;

/** Takes the first of several people, with all that belongs to them. */
function firstPersonIn(text: string): First {
  const phones = [...text.matchAll(phonePattern)];
  const starts = phones.filter((phone, place) => {
    const before = phones[place - 1];
    if (phones.findIndex((other) => phoneMatchKey(other[0]) === phoneMatchKey(phone[0])) < place) return false;
    if (!before) return true;
    // Two numbers with nothing but "office" and the like between them are one person's, as is that of who introduced
    // them; so is a card's second line.
    const written = fold(text.slice(before.index + before[0].length, phone.index));
    const between = (written.includes('\n') ? written : blanked(written, othersIn(written))).replace(phoneKind, '');
    return isMobile(phone[0]) ? /\p{L}{2,}/u.test(between) : hasKnownName(between);
  });
  const [first, second] = starts;
  if (!first || !second) return { text, people: 1, rest: '' };
  const isNamed = (piece: string) => [...piece.matchAll(pieces)].some(([each]) => (nameIn(each)?.sure ?? 0) > 0);
  const last = starts.at(-1) as RegExpExecArray;
  const lineEnd = text.indexOf('\n', first.index);
  const isBehind =
    !isNamed(text.slice(text.lastIndexOf('\n', first.index) + 1, first.index)) &&
    isNamed(text.slice(last.index)) &&
    (isNamed(text.slice(first.index, lineEnd < 0 ? second.index : Math.min(lineEnd, second.index))) ||
      !isNamed(text.slice(0, first.index)));
  const previous = phones[phones.indexOf(second) - 1] as RegExpExecArray;
  const end = isBehind
    ? lineStart(text, second.index)
    : nameStart(text, previous.index + previous[0].length, second.index);
  return {
    text: text.slice(0, end),
    people: starts.length,
    rest: text.slice(end).replace(/^[\s,;|•·።፣፤]+/, ''),
    side: isBehind ? 'behind' : 'before',
  };
}

/**
 * Reads what somebody pasted about a person: a chat message, a contact, a business card, a note. Of several people the
 * first is taken. `myName` is the member's own, so that their part of a chat is not taken for the prospect.
 */
export function extractProspect(pasted: string, now = new Date(), myName = ''): Extraction {
  const plain = pasted
    .slice(0, longest)
    .normalize('NFC')
    .replace(/[\u200b-\u200f\u202a-\u202e\u2060-\u2069\ufeff]/g, '')
    .replace(/[\u00a0\u202f]/g, ' ')
    .replace(/\r\n?/g, '\n')
    .replace(/፡(?=\s)/g, ':')
    // Contacts that are shared as a file.
    .replace(/^(?:BEGIN|END|VERSION|N|PRODID|REV|PHOTO)[;:].*$/gim, '')
    .replace(/^(TEL|EMAIL|TITLE|FN|NOTE|ORG)(?:;[^:\n]*)?:/gim, '$1: ');
  const { text: said, senders, writtenAt } = withoutChatHeads(plain, now, myName);
  const { text, people, rest, side } = firstPersonIn(withLabelsApart(said));
  const folded = fold(text);

  const data: Extraction['data'] = {};
  /** What has been taken from the text; the rest is searched for the name, and may be a note. */
  const spans: Span[] = [];
  const take = (start: number, length: number) => {
    spans.push({ start, end: start + length });
    return text.slice(start, start + length);
  };

  for (const [field, label] of labels)
    for (const found of folded.matchAll(label)) {
      const value = take(found.index, found[0].length)
        .slice(-(found[1]?.length ?? 0))
        .trim();
      if (field !== 'phone' && value) data[field] ??= value;
    }

  // An office number is no use for messages.
  const phones = [...text.matchAll(phonePattern)];
  const phone = phones.find(([number]) => isMobile(number)) ?? phones[0];
  const number = phone?.[0] ?? senders.find((sender) => phoneMatchKey(sender));
  for (const { index, 0: written } of phones)
    if (phoneMatchKey(written) === phoneMatchKey(number ?? '')) take(index, written.length);
  if (number) data.phone = normalizePhone(number);

  const email = /[\w.+-]+@[\w-]+(?:\.[\w-]+)+/.exec(text);
  if (email) data.email = take(email.index, email[0].length);
  const account = socialAccount.exec(text);
  if (account) data.social_media = take(account.index, account[0].length);

  const city = cityPattern.exec(folded);
  if (city && !data.city) data.city = capitals(take(city.index, city[0].length));
  const job = jobPattern.exec(folded);
  if (job && !data.profession) data.profession = take(job.index, job[0].length);

  const age = ageBefore.exec(folded) ?? ageAfter.exec(folded);
  if (age) take(age.index, age[0].length);
  const years = Number(data.age ?? age?.[1]);
  if (years >= 10 && years <= 110) data.age = years;
  else delete data.age;

  if (/\b(?:zoom|online|virtual|google meet|video call)\b|ኦንላይን|በዙም/.test(folded)) data.meeting_type = 'Virtual';
  else if (/\b(?:in person|face to face|qaamaan)\b|በአካል|ብአካል/.test(folded)) data.meeting_type = 'Physical';

  const moments: Moment[] = momentsIn(blanked(text, spans).replace(nameBoru, '    '), now, writtenAt);
  spans.push(...moments.flatMap((moment) => moment.spans));
  const [first, alternative] = moments;
  if (first) data.appointment = first.at;
  if (alternative && alternative.at !== first?.at) data.alt_appointment = alternative.at;

  const others = othersIn(folded);
  // In a list, what stands on the other side of the number may be somebody else's.
  if (phone && side)
    others.push(side === 'before' ? { start: phone.index, end: text.length } : { start: 0, end: phone.index });
  const told = blanked(folded, others);
  const name = String(
    data.full_name ?? findName(blanked(text, [...spans, ...others], '|'), told, phone?.index, senders),
  );
  if (name) {
    data.full_name = capitals(withoutTitle(name));
    if (text.includes(name)) take(text.indexOf(name), name.length);
  }
  const gender = genderOf(String(data.gender ?? ''), told, String(data.full_name ?? ''));
  if (gender) data.gender = gender;
  else delete data.gender;

  const more = sentencesBeyond(text, spans);
  if (more) data.notes ??= more;
  return { data, people, rest: rest && (rest + pasted.slice(longest)).trim() };
}

/** The sentences that say more than what was taken from them, a second number or a day too, as they were written. */
function sentencesBeyond(text: string, taken: Span[]): string {
  const free = withoutGreeting(blanked(text, taken));
  return [...text.matchAll(/[^\n።!?]+?(?:[።!?]+|\.(?=\s|$)|(?=\n)|$)/g)]
    .filter((sentence) => {
      const left = free.slice(sentence.index, sentence.index + sentence[0].length);
      const words = fold(left).match(/[\p{L}']{2,}/gu) ?? [];
      // A day that nobody can tell is left to the member.
      return words.some((word) => !isCommon(word)) || left.match(phonePattern) !== null || /\d\/\d/.test(left);
    })
    .map((sentence) => sentence[0].trim())
    .join('\n');
}

/** The text with the places of these spans left empty, or filled with another sign. */
function blanked(text: string, spans: Span[], sign = ' '): string {
  let result = text;
  for (const { start, end } of spans)
    result = result.slice(0, start) + result.slice(start, end).replace(/[^\n]/g, sign) + result.slice(end);
  return result;
}
