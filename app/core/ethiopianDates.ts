import type { Words } from '../../common/words';
import { textOf } from './language';

/** Afaan Oromo and Tigrinya call the months of both calendars by the same names. */
const months: Words = {
  am: 'መስከረም ጥቅምት ኅዳር ታኅሣሥ ጥር የካቲት መጋቢት ሚያዝያ ግንቦት ሰኔ ሐምሌ ነሐሴ ጳጉሜ',
  en: 'Meskerem Tikimt Hidar Tahsas Tirr Yakatit Magabit Miyazya Gunbot Sene Hamle Nehase Pagume',
  om: 'Fulbaana Onkoloolessa Sadaasa Muddee Amajjii Guraandhala Bitootessa Elba Caamsaa Waxabajjii Adooleessa Hagayya Qaammee',
  ti: 'መስከረም ጥቅምቲ ሕዳር ታሕሳስ ጥሪ ለካቲት መጋቢት ሚያዝያ ግንቦት ሰነ ሓምለ ነሓሰ ጳጉሜን',
};
const nameIn = (names: string, month: number) => names.split(' ')[month - 1] as string;

/** Day, month (1 to 13) and year of the Ethiopian calendar on the date's day, as the phone's own zone has it. */
function ethiopianDay(date: Date) {
  const fromEpoch = Date.UTC(date.getFullYear(), date.getMonth(), date.getDate()) / 86_400_000 + 716_732;
  const cycle = Math.floor(fromEpoch / 1461); // four years, the third of which has one day more
  const inCycle = fromEpoch - cycle * 1461;
  const isLast = Math.floor(inCycle / 1460);
  const inYear = (inCycle % 365) + 365 * isLast;
  return {
    day: (inYear % 30) + 1,
    month: Math.floor(inYear / 30) + 1,
    year: 4 * cycle + Math.floor(inCycle / 365) - isLast,
  };
}

export interface EthiopianDate {
  year: number;
  monthName: string;
  day: number;
  /** "Tahsas 27, 2018" */
  text: string;
}

/** In the app's language. */
export function toEthiopianDate(date: Date): EthiopianDate {
  const { day, month, year } = ethiopianDay(date);
  const monthName = nameIn(textOf(months), month);
  return { year, monthName, day, text: `${monthName} ${day}, ${year}` };
}

/** As it is written on papers, in Amharic: "27/4/2018 ዓ.ም (ታኅሣሥ 27 ቀን 2018)". */
export function gregorianToEthiopianJdn(date: Date) {
  const { day, month, year } = ethiopianDay(date);
  const monthName = nameIn(months.am, month);
  return { day, month, year, monthName, text: `${day}/${month}/${year} ዓ.ም (${monthName} ${day} ቀን ${year})` };
}

/** The same day one Ethiopian year later. The sixth day of Pagume, which few years have, becomes the fifth. */
export function afterEthiopianYear(date: Date): Date {
  const after = (days: number) => new Date(date.getFullYear(), date.getMonth(), date.getDate() + days);
  const leap = after(366);
  return ethiopianDay(leap).day === ethiopianDay(date).day ? leap : after(365);
}
