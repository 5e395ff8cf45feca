/** The one rule for telephone numbers, for the app and the server. */

export const phoneDigits = (text: string): string => text.replace(/\D/g, '');

/** Numbers are the same when their last nine digits are. Empty when there are fewer. */
export const phoneMatchKey = (text: string): string => {
  const digits = phoneDigits(text);
  return digits.length < 9 ? '' : digits.slice(-9);
};

/**
 * What to look for among a number's digits when this was typed of it; nothing when it is no part of a number. One that was
 * copied from the phone's contacts has signs around it that nobody sees.
 */
export const soughtDigits = (typed: string): string =>
  /[^\d\s()+./\p{Pd}\p{Cf}]/u.test(typed) ? '' : phoneDigits(typed).replace(/^(00)?(251)?0?/, '');

/** Finds a number by what was typed of it, in whatever form: "0911 39" is a part of "+251911390378". */
export function phoneIncludes(phone: string, typed: string): boolean {
  const sought = soughtDigits(typed);
  return sought !== '' && phoneDigits(phone).includes(sought);
}

/** "+251" and nine digits for Ethiopian mobile numbers, however they were written; others keep their digits. */
export function normalizePhone(text: string): string {
  const digits = phoneDigits(text).replace(/^00/, '');
  if (!digits) return '';
  if (/^(251)?0?[79]\d{8}$/.test(digits)) return `+251${digits.slice(-9)}`;
  // No country's code begins with 0.
  return !digits.startsWith('0') && (/^\D*\+/.test(text) || digits.length >= 11) ? `+${digits}` : digits;
}

const gap = '[\\s().-]?';
/** Ethiopian mobile numbers in any grouping, landlines, and numbers with a country in front; never a date. */
export const phonePattern = new RegExp(
  `(?<![\\d+])(?!\\d\\d?[/.-]\\d\\d?[/.-]\\d{4})(?:${[
    `(?:\\+|00)?251[\\s().-]*0?[\\s().-]*[79](?:${gap}\\d){8}`,
    `(?:\\+|00)[1-9](?:${gap}\\d){8,14}`,
    `0${gap}[1-79](?:${gap}\\d){8}`,
    `[79]\\d\\d(?:${gap}\\d){6}`,
  ].join('|')})(?!\\d)`,
  'g',
);

const oneEthiopian = '\\+?(?:251|0)[79]\\d{8}';
const glued = new RegExp(`(${oneEthiopian})(?=${oneEthiopian}(?!\\d))`, 'g');
/**
 * An Ethiopian number among words, where sums, dates and codes stand as well: only what begins and is parted as people
 * write their numbers.
 */
export const phoneInText = new RegExp(
  `(?<![\\w+])(?:${[
    '\\+251[ -]?(?:\\(?0\\)?[ -]?)?[1-9](?:[ .-]?\\d){8}',
    '251[ -]?[1-9]\\d\\d(?:[ .-]?\\d){6}',
    '0(?:[79]\\d|11|2[25]|3[34]|4[67]|5[78])(?:[ .-]?\\d){7}',
    '0[79](?<gap>[ .-])\\d\\d\\k<gap>(?:\\d{6}|\\d\\d\\k<gap>\\d\\d\\k<gap>\\d\\d)',
  ].join('|')})(?!\\w)`,
);

/** Each number in a field: people write a second one behind the first. */
export const phonesIn = (text: string): string[] => [
  ...new Set(Array.from(text.replace(glued, '$1 ').matchAll(phonePattern), ([number]) => normalizePhone(number))),
];

/** A link leads to one number: where a field has several, to its first. */
function firstPhone(text: string): string {
  const [first = '', second] = phonesIn(text);
  return second ? first : text;
}

/** Digits and "+", which is all that a telephone or SMS link may carry: no phone gets through to "911 39 03 78". */
export const dialable = (phone: string): string => normalizePhone(firstPhone(phone));

/** Whether there can be such a number: one of Ethiopia has nine digits after its 0 or 251. */
export function isPhone(text: string): boolean {
  const digits = phoneDigits(normalizePhone(text));
  return !/\p{L}/u.test(text) && /^(2510?[1-9]\d{8}|0[1-9]\d{8}|(?!251|0)\d{9,15})$/.test(digits);
}

/** Digits as WhatsApp and Telegram want them, with the country in front. */
export const toInternationalDigits = (text: string): string =>
  phoneDigits(normalizePhone(firstPhone(text))).replace(/^0(?=\d{9}$)/, '251');

/** The ways to reach somebody. */
export type Channel = 'call' | 'sms' | 'whatsapp' | 'telegram' | 'email';

const query = (name: string, message: string) => (message ? `?${name}=${encodeURIComponent(message)}` : '');

export const whatsAppLink = (phone: string, message = ''): string =>
  `https://wa.me/${toInternationalDigits(phone)}${query('text', message)}`;
/** Takes no message: copy it first, for the member to paste. */
export const telegramLink = (phone: string): string => `https://t.me/+${toInternationalDigits(phone)}`;
export const smsLink = (phone: string, message = ''): string => `sms:${dialable(phone)}${query('body', message)}`;
