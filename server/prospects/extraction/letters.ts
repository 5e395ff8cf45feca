import { plainSpelling } from '../../../common/letters';

/** One spelling for each sound, and no old sign between words. The length stays. */
export const fold = (text: string): string => plainSpelling(text.replace(/(?<=\d)፡(?=\d)/g, ':').replaceAll('፡', ' '));

/**
 * Finds any of these words in folded text, also with the little words that Amharic and Tigrinya write in front (በአርብ,
 * ለነገ) and the endings of Oromo. Give the words in any spelling.
 */
export const anyOf = (words: string): string =>
  `(?<!\\p{L})(?:እስከ|በ|ለ|የ|ከ|ብ|ን|ካብ )?(?:${fold(words)})(?:ን|ም|tti|rra|s)?(?!\\p{L})`;
