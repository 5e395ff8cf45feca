import type { Language, Words } from './words';

const months: Words = {
  am: 'ጃንዋሪ ፌብሩዋሪ ማርች ኤፕሪል ሜይ ጁን ጁላይ ኦገስት ሴፕቴምበር ኦክቶበር ኖቬምበር ዲሴምበር',
  en: 'January February March April May June July August September October November December',
  om: 'Amajjii Guraandhala Bitootessa Elba Caamsaa Waxabajjii Adooleessa Hagayya Fulbaana Onkoloolessa Sadaasa Muddee',
  ti: 'ጥሪ ለካቲት መጋቢት ሚያዝያ ግንቦት ሰነ ሓምለ ነሓሰ መስከረም ጥቅምቲ ሕዳር ታሕሳስ',
};
const weekdays: Words = {
  am: 'እሁድ ሰኞ ማክሰኞ ረቡዕ ሐሙስ ዓርብ ቅዳሜ',
  en: 'Sunday Monday Tuesday Wednesday Thursday Friday Saturday',
  om: 'Dilbata Wiixata Kibxata Roobii Kamiisa Jimaata Sanbata',
  ti: 'ሰንበት ሰኑይ ሰሉስ ረቡዕ ሓሙስ ዓርቢ ቀዳም',
};

/** January to December. */
export const monthNames = (language: Language): string[] => months[language].split(' ');
/** Sunday to Saturday, as `getDay` counts them; their first letters head the columns of a month. */
export const weekdayNames = (language: Language): string[] => weekdays[language].split(' ');

/** A day as the server names it, "2026-03-05", as a date in the phone's own zone: its day is the same everywhere. */
export const dateOfDay = (day: string): Date => new Date(`${day}T12:00`);
