import { type Language, say } from './words';

/**
 * "1,234,567", and "99.50" where there are cents, in every language. The first `Intl.NumberFormat` takes a tenth of a
 * second on slow phones.
 */
export const formatThousands = (amount: number): string =>
  (Number.isInteger(amount) ? String(amount) : amount.toFixed(2)).replace(/\B(?=(\d{3})+(?!\d))/g, ',');

/** "$2,500", "$99.50", in every language. */
export const formatDollars = (amount: number): string => `$${formatThousands(amount)}`;

export const birr = { am: '{n} ብር', en: '{n} ETB', om: 'Qr. {n}', ti: '{n} ብር' };
/** "81,000 ETB" */
export const birrText = (amount: number, language: Language): string =>
  say(birr, language, { n: formatThousands(amount) });

/** "1,500 ETB", "99.50 ETB", in every language. */
export const formatEtb = (amount: number, currency = 'ETB'): string => `${formatThousands(amount)} ${currency}`;
