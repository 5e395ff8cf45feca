import * as shared from './sharedWords';
import type { Words } from './words';

const currencies = { ETB: '(?:ETB|birr|br|ብር|qarshii|qr)\\.?', USD: 'US ?\\$|USD|\\$|dollars?|ዶላር|doolaara' };
type Currency = keyof typeof currencies;

/**
 * A sum as people write it: "2,500", "2 500", "1,500.50", "2500 ETB", "ብር 2500". Nothing typed is 0, and undefined is what
 * can't be read: whoever typed it is asked, and it never counts as 0. "1,5" and "2.500" are such, because a comma is one
 * thing here and another where many banks' papers come from: a guess would be wrong by a factor of ten or a thousand.
 */
export function readSum(typed: string, currency: Currency = 'ETB'): number | undefined {
  const text = typed.trim();
  if (!text) return 0;
  const name = `(?:${currencies[currency]})`;
  const amount = text.replace(new RegExp(`^${name}\\s*|\\s*${name}$`, 'gi'), '');
  // With both signs there is no doubt, whichever way they are used.
  const isOtherWay = /^[1-9]\d{0,2}(\.\d{3})+,\d\d$/.test(amount);
  const digits = isOtherWay ? amount.replace(/[.,]/g, (sign) => (sign === ',' ? '.' : ',')) : amount;
  const isSum = /^(\d+|[1-9]\d{0,2}([,\s])\d{3}(\2\d{3})*)?(\.\d{0,2})?$/.test(digits) && /\d/.test(digits);
  return isSum ? Number(digits.replace(/[,\s]/g, '')) : undefined;
}
export const readDollars = (typed: string): number | undefined => readSum(typed, 'USD');

const writeLikeThis = {
  am: 'እንዲህ ይጻፉት፦ 1,500 ወይም 99.50',
  en: 'Write it like 1,500 or 99.50',
  om: 'Akkasitti barreessi: 1,500 yookaan 99.50',
  ti: 'ከምዚ ጽሓፍዎ፦ 1,500 ወይ 99.50',
};
const enterDollars = { am: 'በዶላር ያስገቡ', en: 'Enter it in dollars', om: 'Doolaaraan galchi', ti: 'ብዶላር ኣእትዉ' };
const enterBirr = { am: 'በብር ያስገቡ', en: 'Enter it in birr', om: 'Qarshiidhaan galchi', ti: 'ብብር ኣእትዉ' };
/** What is asked of somebody whose sum a field can't read: it may only be the other currency. */
export function askForSum(typed: string): Words {
  const [isBirr, isDollars] = [readSum(typed) !== undefined, readDollars(typed) !== undefined];
  if (isBirr && isDollars) return shared.enterNumber;
  if (!isBirr && !isDollars) return writeLikeThis;
  return isBirr ? enterDollars : enterBirr;
}
