/*
 * Finds days and clock times in a text and joins them into moments that still lie ahead. momentsIn
 * folds the text, lets timesIn run first because daysIn needs the times to judge bare dates such
 * as "1/2", and then gives a day its nearest time. Dates are kept as Addis Ababa time written as
 * if it were UTC, so UTC getters read the local clock. Both finders go from the surest pattern to
 * the vaguest and refuse overlaps, so the order of their passes decides what a piece of text
 * means.
 */
import { anyOf, fold } from './letters';

/** A day or a time that a text names, and where. */
interface Mention {
  /**
   * Offsets with the end exclusive. They are taken in folded text, which keeps its length, so they
   * fit the unfolded text too.
   */
  start: number;
  end: number;
}
interface Day extends Mention {
  /** Midnight in Addis Ababa, kept as if that were UTC; not a number where a day is written, but nobody can tell which. */
  date: number;
  /**
   * Set for a weekday that stands without "next week"; momentsIn may move such a day on by a week
   * when its time has passed.
   */
  weekday?: boolean;
}
interface Time extends Mention {
  /**
   * Minutes since midnight by the clock of the rest of the world, from 0 to 1439: 15:30 is 930.
   */
  minutes: number;
}
export interface Moment {
  /** "2026-03-05 19:00" by the clock in Addis Ababa. */
  at: string;
  /**
   * The places of the day and the time that were used; extractProspect blanks them so that they
   * end up in neither the name nor the notes.
   */
  spans: Mention[];
}

const oneDay = 86_400_000;

/** The names of a weekday in English, Amharic (also in Latin letters), Tigrinya and Afaan Oromo, from Sunday on. */
const weekdays = [
  'sunday|sun|እሁድ|እሑድ|ehud|ihud|dilbata|sanbata guddaa',
  'monday|mon|ሰኞ|ሰኑይ|segno|wiixata',
  'tuesday|tue|tues|ማክሰኞ|ማክሰኛ|ሰሉስ|maksegno|kibxata|facaasaa',
  'wednesday|wed|ረቡዕ|ረቡ|እሮብ|ሮብ|rebu|irob|roobii',
  'thursday|thu|thur|thurs|ሐሙስ|hamus|kamiisa',
  'friday|fri|ዓርብ|ዓርቢ|arb|jimaata',
  'saturday|sat|ቅዳሜ|ቀዳም|ቀዳሜ|kidame|qidame|sanbata|sanbata xiqqaa',
].map((words) => new RegExp(anyOf(words), 'gu'));

/**
 * The longest phrases come first: "day after tomorrow" takes its place before "tomorrow" is looked
 * for, which then overlaps and is refused.
 */
const relativeDays: [RegExp, number][] = [
  [new RegExp(anyOf('day after tomorrow|ከነገ ወዲያ|ከነገወዲያ|ተነገ ወዲያ|ነገ ወዲያ|ድሕሪ ጽባሕ|iftaan|iftaani'), 'gu'), 2],
  [new RegExp(anyOf("today|tonight|this evening|ዛሬ|ሎሚ|ሎምስ|zare|har'a|hara"), 'gu'), 0],
  [new RegExp(anyOf('tomorrow|tmrw|tomorow|ነገ|ጽባሕ|nege|boru'), 'gu'), 1],
];
/**
 * Not passed through fold, so its words must be written in the folded spelling, as ድህሪ is here.
 * Just one of the four groups holds the number.
 */
const inDays =
  /(?:(?:in|after) (\d{1,2}) days?|ከ ?(\d{1,2}) ቀን (?:በኋላ|በሁዋላ)|ድህሪ (\d{1,2}) መአልቲ|guyyaa (\d{1,2}) booda)/gu;
const nextWeek = new RegExp(
  anyOf(
    'next week|የሚቀጥለው ሳምንት|የሚመጣው ሳምንት|ሚቀጥለው ሳምንት|ሚመጣው ሳምንት|ቀጣይ ሳምንት|ዝመጽእ ሰሙን|ዝቕጽል ሰሙን|torban dhufu|torban itti aanu',
  ),
  'gu',
);

const months = 'jan|feb|mar|apr|may|jun|jul|aug|sep|oct|nov|dec'.split('|');
/**
 * Captures only the three letters of the stem, so that "mar", "mar." and "march" are all found in
 * `months`.
 */
const monthName = `(${months.join('|')})(?:uary|ruary|ch|il|e|y|ust|t|tember|ober|ember)?\\.?`;
/** The thirteen months of the Ethiopian year, in Amharic, Tigrinya, Afaan Oromo and Latin letters. */
const ethiopianMonths = [
  'መስከረም|fulbaana|meskerem',
  'ጥቅምት|ጥቅምቲ|ጥቕምቲ|onkoloolessa|tikimt',
  'ኅዳር|ህዳር|ሕዳር|sadaasa|hidar',
  'ታኅሣሥ|ታህሳስ|ታሕሳስ|muddee|tahsas',
  'ጥር|ጥሪ|amajjii|tir',
  'የካቲት|ለካቲት|guraandhala|yekatit',
  'መጋቢት|bitootessa|megabit',
  'ሚያዝያ|ሚያዚያ|ሚያዝያ|elba|ebla|miyazya',
  'ግንቦት|caamsaa|ginbot',
  'ሰኔ|ሰነ|waxabajjii|sene',
  'ሐምሌ|ሓምለ|adooleessa|hamle',
  'ነሐሴ|ነሓሰ|hagayya|nehase',
  'ጳጉሜ|ጳጉሜን|qaammee|pagume',
].map((words) => new RegExp(`${anyOf(words)} ?(\\d{1,2})(?!\\d|:|\\.\\d)`, 'gu'));

/** Midnight of a day, kept like the rest; not a number when there is no such day. */
function gregorianDay(year: number, month: number, day: number): number {
  // Date.UTC rolls impossible days over: 31 February 2026 becomes 3 March, and the changed month
  // gives it away.
  const date = Date.UTC(year, month - 1, day);
  return new Date(date).getUTCMonth() === month - 1 ? date : Number.NaN;
}
/** The same of the Ethiopian calendar. */
function ethiopianDay(year: number, month: number, day: number): number {
  const last = month < 13 ? 30 : year % 4 === 3 ? 6 : 5;
  if (month < 1 || month > 13 || day < 1 || day > last) return Number.NaN;
  // Counts days up to the date and takes off those before 1970. For 26 Yekatit 2018, the sixth
  // month: 736205 + 504 + 180 + 26 - 31 + 1724221 - 2440588 = 20517 days, which is 5 March 2026.
  return (365 * (year - 1) + Math.floor(year / 4) + 30 * month + day - 31 + 1_724_221 - 2_440_588) * oneDay;
}
/** The Ethiopian year in which this moment lies. */
const ethiopianYear = (now: number): number => {
  // The Ethiopian year begins in September, so until then it is one less: in March 2026 the first
  // day of 2019 is still ahead, and the year is 2018.
  const year = new Date(now).getUTCFullYear() - 7;
  return ethiopianDay(year, 1, 1) <= now ? year : year - 1;
};

/**
 * The pattern needs the g flag, or matchAll throws. matchAll works on a copy, so the shared
 * patterns keep no position between texts.
 */
function all(pattern: RegExp, text: string): { start: number; end: number; found: RegExpMatchArray }[] {
  return [...text.matchAll(pattern)].map((found) => ({
    start: found.index,
    end: found.index + found[0].length,
    found,
  }));
}

/** Whoever writes like this counts the hours from six, and may mean the Ethiopian calendar. */
const ethiopian = /[ሀ-፿]|ganama|galgala|waaree|sa'?aatii|tewat|keseat/;

const placeBefore = new RegExp(
  `${anyOf('woreda|wereda|kebele|house|house no|room|block|step|part|page|lesson|module|ወረዳ|ቀበሌ|ክፍል|ትምህርት|ገጽ|aanaa|ganda|kutaa')} ?$`,
  'u',
);
/**
 * A digit behind the word lifts the ban: in "1/2 ሰዓት" the fraction counts hours, but in "12/5 ሰዓት
 * 9" the word belongs to the 9.
 */
const countedBehind = new RegExp(
  `^ ?${anyOf("of|done|complete|completed|finished|hour|hr|day|week|month|year|ሰዓት|sa'aatii")}(?! ?\\d)`,
  'u',
);
/** "Woreda 3/5", "3/5 done" and "1/2 hour" name no day. */
const isCount = (text: string, { start, end }: Mention) =>
  placeBefore.test(text.slice(0, start)) || countedBehind.test(text.slice(end));

/**
 * `now` is the moment of writing on the Addis Ababa clock, not that of reading. Days that cannot
 * be told are added as NaN all the same: they hold their place against later passes and drop out
 * in momentsIn.
 */
function daysIn(text: string, now: number, times: Time[]): Day[] {
  const today = Math.floor(now / oneDay) * oneDay;
  const days: Day[] = [];
  const add = (mention: Mention, date: number, weekday = false) => {
    const inside = days.some((day) => mention.start < day.end && day.start < mention.end);
    if (!inside) days.push({ start: mention.start, end: mention.end, date, weekday });
  };
  /** A day without its year: the next time that it comes. */
  const coming = (of: (year: number) => number, year: number) =>
    [of(year), of(year + 1)].find((date) => date >= today) ?? Number.NaN;
  // The year after is tried when this year's day is past: on 5 March 2026, 5/1 gives 5 January
  // 2027. A day that neither year has stays NaN.
  const comingGregorian = (month: number, day: number) =>
    coming((year) => gregorianDay(year, month, day), new Date(now).getUTCFullYear());
  const comingEthiopian = (month: number, day: number) =>
    coming((year) => ethiopianDay(year, month, day), ethiopianYear(now));

  for (const mention of all(/(?<!\d)(\d{4})-(\d{1,2})-(\d{1,2})(?!\d)/g, text)) {
    const [, year, month, day] = mention.found.map(Number) as [number, number, number, number];
    add(mention, gregorianDay(year, month, day));
  }
  // The same sign must stand twice, and a year of two digits is taken only behind a slash, so
  // "10.30.15" is no date.
  for (const mention of all(/(?<![\d/])(\d{1,2})([/.-])(\d{1,2})\2(\d{4}|(?<=\/)\d\d)(?![\d/])/g, text)) {
    const [, one, , other, written] = mention.found.map(Number) as [number, number, number, number, number];
    const year = written < 100 ? written + 2000 : written;
    // Ethiopian years run seven or eight behind, so a low year tells the calendar. In March 2026
    // those up to 2019 count as Ethiopian: 10/7/2018 is 19 March 2026. Otherwise the day comes
    // first, unless the second number is above 12.
    if (year <= ethiopianYear(now) + 1) add(mention, ethiopianDay(year, other, one));
    else add(mention, other > 12 ? gregorianDay(year, one, other) : gregorianDay(year, other, one));
  }
  // A third number behind it, as in a phone number, or "pm", as in "3/4 pm", rules out a date.
  for (const mention of all(/(?<![\d/.:-])(\d{1,2})\/(\d{1,2})(?![\d/]|[.-]\d| ?[ap]\.?m\b)/g, text)) {
    const [written, day, month] = [mention.found[0], Number(mention.found[1]), Number(mention.found[2])];
    const isTimed = times.some(({ start }) => start >= mention.end && beforeTime.test(text.slice(mention.end, start)));
    if (isCount(text, mention) || (written === '24/7' && !isTimed)) continue;
    const meant = [comingGregorian(month, day)];
    if (ethiopian.test(text)) meant.push(comingEthiopian(month, day));
    // Two readings that survive leave the day open: 12/5 exists in both calendars. 31/5 does not,
    // since Ethiopian months end at 30, so it is 31 May even in an Amharic text.
    const [date = Number.NaN, other] = meant.filter((each) => !Number.isNaN(each));
    // Without a time "1/2" is rather a half, and a day far ahead the one that has just been.
    const isVague = (written === '1/2' && !isTimed) || (!times.length && date > today + 183 * oneDay);
    add(mention, other || isVague ? Number.NaN : date);
  }
  const inEnglish = (mention: Mention, month = '', day = '', year = '') => {
    const date = [months.indexOf(month) + 1, Number(day)] as const;
    add(mention, year ? gregorianDay(Number(year), ...date) : comingGregorian(...date));
  };
  for (const mention of all(
    new RegExp(`\\b${monthName} (\\d{1,2})(?:st|nd|rd|th)?(?![\\d:])(?:,? (\\d{4}))?`, 'g'),
    text,
  ))
    inEnglish(mention, mention.found[1], mention.found[2], mention.found[3]);
  for (const mention of all(
    new RegExp(`\\b(\\d{1,2})(?:st|nd|rd|th)?(?: of)? ${monthName}(?![a-z])(?:,? (\\d{4}))?`, 'g'),
    text,
  ))
    inEnglish(mention, mention.found[2], mention.found[1], mention.found[3]);
  ethiopianMonths.forEach((pattern, month) => {
    for (const mention of all(pattern, text)) add(mention, comingEthiopian(month + 1, Number(mention.found[1])));
  });

  // A new list of the same Day objects: widening one here changes it in `days` too, while relative
  // days added later cannot be joined to.
  const dated = [...days];
  /** "Friday, 13 March" and "tomorrow, 6/3" are one day, and what is certain tells it. */
  const isOfDate = ({ start, end }: Mention, date = Number.NaN) => {
    const isBeside = (from: number, to: number) => from <= to && /^[\s,]*(?:the )?$/.test(text.slice(from, to));
    const same = dated.find((day) => isBeside(end, day.start) || isBeside(day.end, start));
    if (!same) return false;
    same.start = Math.min(start, same.start);
    same.end = Math.max(end, same.end);
    // Fills in a date that was left open: in "ነገ 27/6" the 27/6 fits both calendars, and ነገ
    // settles it. A weekday passes no date and only widens the place.
    if (Number.isNaN(same.date)) same.date = date;
    return true;
  };
  for (const [pattern, ahead] of relativeDays)
    for (const mention of all(pattern, text)) {
      const date = today + ahead * oneDay;
      if (!isOfDate(mention, date)) add(mention, date);
    }
  for (const mention of all(inDays, text)) add(mention, today + Number(mention.found.slice(1).find(Boolean)) * oneDay);
  const later = all(nextWeek, text);
  weekdays.forEach((pattern, weekday) => {
    for (const mention of all(pattern, text)) {
      if (isOfDate(mention)) continue;
      // From 0 to 6 days; today's own weekday gives 0, and momentsIn decides whether its time has
      // passed.
      const ahead = (weekday - new Date(today).getUTCDay() + 7) % 7;
      // "Friday next week" is the Friday of the week that begins on the coming Monday.
      const toMonday = (8 - new Date(today).getUTCDay()) % 7 || 7;
      // From a Thursday the coming Monday is 4 days off and Tuesday lies 1 behind it, so "Tuesday
      // next week" is 5 days ahead. One "next week" anywhere shifts all the weekdays of the text.
      add(mention, today + (later.length ? toMonday + ((weekday + 6) % 7) : ahead) * oneDay, !later.length);
    }
  });
  if (!days.length) for (const mention of later) add(mention, today + 7 * oneDay);
  return days.sort((one, other) => one.start - other.start).slice(0, 10);
}

/**
 * partNear takes the first fitting entry in this order, not the closest, so moving the lines can
 * change how an hour is read.
 */
const parts: [RegExp, 'morning' | 'afternoon' | 'evening' | 'night'][] = [
  [new RegExp(anyOf('morning|ጠዋት|ጠዋቱ|ጥዋት|ጥዋቱ|ማለዳ|tewat|ganama|ንግሆ|ንጉሆ'), 'gu'), 'morning'],
  [new RegExp(anyOf('afternoon|ቀኑ|ከሰዓት በኋላ|ሰዓት በኋላ|ከሰዓት|keseat|waaree booda|ድሕሪ ቀትሪ'), 'gu'), 'afternoon'],
  [new RegExp(anyOf('evening|tonight|ማታ|ማታው|ምሽት|ምሽቱ|mata|galgala|ምሸት'), 'gu'), 'evening'],
  [new RegExp(anyOf('night|ሌሊት|ሌሊቱ|halkan|ለይቲ'), 'gu'), 'night'],
];
type Part = (typeof parts)[number][1];
/** What may stand between a day and its time. */
const beforeTime = new RegExp(`^(?:\\s|at|@|በ|${parts.map(([{ source }]) => source).join('|')})*$`, 'u');

/**
 * The place plus one is the hour. Folded, because they are compared with folded text.
 */
const numbers = 'አንድ|ሁለት|ሶስት|አራት|አምስት|ስድስት|ሰባት|ስምንት|ዘጠኝ|አስር|አስራ አንድ|አስራ ሁለት'.split('|').map(fold);
const hour = `(\\d{1,2}|${[...numbers].reverse().join('|')})(?:[:.](\\d\\d))?`;
const hourWord = "(?:ሰአት|sa'?aatii|sa'?aa?|se'?at|seat)";
const half = '(?<half> ?(?:ከ ?)?ተኩል| ?ን? ?ፈረቃ| fi walakkaa)?';
/** "3 ሰዓት", "ሰዓት 3:30", "sa'aatii 3", "3 ተኩል": hours counted from six in the morning and from six in the evening. */
const ethiopianHours = [
  new RegExp(`(?<![\\d:./])${hour} ?${hourWord}(?!\\p{L})${half}`, 'gu'),
  new RegExp(`${hourWord} ?(?:በ ?)?${hour}(?![\\d/])${half}`, 'gu'),
  new RegExp(`(?<![\\d:.])${hour}(?<half> ተኩል)`, 'gu'),
];

/**
 * Twelve counts as 0: 12 in the evening is 18:00, and 7 at night is 25 % 24, one o'clock. With no
 * part of the day, 1 is 19:00 but 2 is 8:00.
 */
function fromEthiopian(count: number, part: Part | undefined): number {
  const hours = count % 12;
  if (part === 'morning') return hours + 6;
  if (part === 'evening' || part === 'night') return (hours + 18) % 24;
  // Without more, people mean the day from eight to seven.
  return hours < (part ? 1 : 2) ? hours + 18 : hours + 6;
}

/**
 * Above 12 the hour is already one of 24. With no part of the day, 1 to 7 are taken for the
 * afternoon or evening: "at 5" is 17:00, "at 9" stays 9:00.
 */
function fromEnglish(hours: number, part: Part | undefined): number {
  if (part === 'morning' || hours > 12) return hours;
  if (part) return hours === 12 ? (part === 'afternoon' ? 12 : 0) : hours + 12;
  return hours < 8 ? hours + 12 : hours;
}

function timesIn(text: string): Time[] {
  const named = parts.flatMap(([pattern, part]) => all(pattern, text).map((mention) => ({ ...mention, part })));
  const times: Time[] = [];
  // Also drops what is no time of day, such as 25:10.
  const add = ({ start, end }: Mention, minutes: number) => {
    const inside = times.some((time) => start < time.end && time.start < end);
    if (!inside && minutes >= 0 && minutes < 24 * 60) times.push({ start, end, minutes });
  };
  // Looks fewer than 12 characters away, and a word in front of the time beats one behind it.
  const partNear = ({ start, end }: Mention) =>
    named.find((each) => each.end <= start && start - each.end < 12)?.part ??
    named.find((each) => each.start >= end && each.start - end < 12)?.part;

  // Runs first so that "4:15pm" is taken before the plain 4:15 inside it. The remainder by 12
  // makes 12 am 0:00 and 12 pm 12:00.
  for (const mention of all(/(?<![\d:.])(\d{1,2})(?:[:.](\d\d))? ?([ap])\.?m\b\.?/g, text)) {
    const [, hours, minutes, half] = mention.found;
    add(mention, ((Number(hours) % 12) + (half === 'p' ? 12 : 0)) * 60 + Number(minutes ?? 0));
  }
  for (const pattern of ethiopianHours)
    for (const mention of all(pattern, text)) {
      const [, word = '', minutes] = mention.found;
      // A number word is NaN and falls through to its place in the list: ስምንት stands eighth, so it
      // counts 8 and, alone, means 14:00.
      const count = Number(word) || numbers.indexOf(word) + 1;
      const more = mention.found.groups?.half ? 30 : Number(minutes ?? 0);
      if (count <= 12) add(mention, fromEthiopian(count, partNear(mention)) * 60 + more);
      else add(mention, count * 60 + more);
    }
  for (const mention of all(/(?<![\d:.])(\d{1,2}):([0-5]\d)(?![\d:])/g, text)) {
    const hours = Number(mention.found[1]);
    // Only 20 characters on either side decide how the hours are counted, so an English time keeps
    // its meaning far from Amharic words.
    const around = text.slice(Math.max(0, mention.start - 20), mention.end + 20);
    add(
      mention,
      (hours <= 12 && ethiopian.test(around) ? fromEthiopian : fromEnglish)(hours, partNear(mention)) * 60 +
        Number(mention.found[2]),
    );
  }
  for (const mention of all(/(?:\bat|@) (\d{1,2})(?![\d:/.]|th)|(?<!\d)(\d{1,2}) o'?clock/g, text))
    add(mention, fromEnglish(Number(mention.found[1] ?? mention.found[2]), partNear(mention)) * 60);
  const usual = { morning: 9, afternoon: 15, evening: 19, night: 20 };
  // "Morning" and the like stand for an hour of their own only if no clock time was found in the
  // whole text.
  if (!times.length) for (const mention of named) add(mention, usual[mention.part] * 60);
  return times.sort((one, other) => one.start - other.start).slice(0, 20);
}

const written = (moment: number) => new Date(moment).toISOString().slice(0, 16).replace('T', ' ');
/**
 * For a time in front of its day 5 is added, so a time leans to the day before it. In "Friday at 3
 * pm or Saturday", 3 pm is 4 from Friday and 4 + 5 from Saturday.
 */
const distance = (one: Mention, other: Mention) =>
  one.start >= other.end ? one.start - other.end : other.start - one.end + 5;

/**
 * The moments ahead that a text names, in its order: "Friday at 3 pm", "ነገ ከጠዋቱ 4 ሰዓት", "boru ganama sa'aatii 3".
 * `written at` is when the text was written, for "tomorrow"; what lies before now is left out.
 */
export function momentsIn(text: string, now: Date, writtenAt = now): Moment[] {
  const folded = fold(text);
  const clock = now.getTime() + 3 * 3_600_000;
  const times = timesIn(folded);
  const days = daysIn(folded, writtenAt.getTime() + 3 * 3_600_000, times);
  const moments = days.map((day, place) => {
    // A day owns the times that lie no nearer to another day. A later day without one borrows the
    // first time of the text, but the first day does not.
    const own = times.filter((time) => days.every((other) => distance(time, day) <= distance(time, other)));
    const time =
      own.sort((one, other) => distance(one, day) - distance(other, day))[0] ?? (place > 0 ? times[0] : undefined);
    const isToday = day.date === Math.floor(clock / oneDay) * oneDay;
    // Without a time a day gets 10:00, or 19:00 if it is today and not named by its weekday.
    let value = day.date + (time?.minutes ?? (isToday && !day.weekday ? 19 : 10) * 60) * 60_000;
    if (value <= clock && day.weekday) value += 7 * oneDay;
    return { value, spans: time ? [day, time] : [day] };
  });
  if (!days.length && times[0]) {
    const value = Math.floor(clock / oneDay) * oneDay + times[0].minutes * 60_000;
    // A time without a day is its next occurrence from now: at noon, "8 pm" is today and "at 9"
    // tomorrow.
    const next = value <= clock ? value + oneDay : value;
    moments.push({ value: next, spans: [times[0]] });
  }
  // NaN is not greater than the clock either, so this drops open and impossible days together with
  // past ones.
  return moments.filter(({ value }) => value > clock).map(({ value, spans }) => ({ at: written(value), spans }));
}
