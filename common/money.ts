import { type Language, say } from './words';

/** "1,234,567", in every language. */
export const formatThousands = (whole: number): string => whole.toLocaleString('en-US');

const birr = { am: '{n} ብር', en: '{n} ETB', om: 'Qarshii {n}', ti: '{n} ብር' };
/** "81,000 ETB" */
export const birrText = (amount: number, language: Language): string =>
  say(birr, language, { n: formatThousands(amount) });

/** "1,500 ETB", "99.50 ETB", in every language. */
export function formatEtb(amount: number, currency = 'ETB'): string {
  const decimals = Number.isInteger(amount) ? 0 : 2;
  const digits = { minimumFractionDigits: decimals, maximumFractionDigits: decimals };
  return `${amount.toLocaleString('en-US', digits)} ${currency}`;
}
