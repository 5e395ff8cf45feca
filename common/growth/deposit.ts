/** How hours become birr. The server reckons each closed day with this, and the app shows it while the day is open. */

const toCents = (sum: number): number => Math.round(sum * 100) / 100;

/** More than a day has. */
export const isTooLong = (hours: number[]): boolean => hours.reduce((sum, each) => sum + each, 0) > 24;

/** What one hour is worth, from last year's income. */
export const hourlyValue = (lastYearIncome: number): number =>
  lastYearIncome > 0 ? Math.trunc((lastYearIncome * (lastYearIncome >= 100_000 ? 4 : 2)) / 1000) : 0;

/** The same for each of the seven activities: the decisive one counts double. */
export const activityRates = (lastYearIncome: number, decisiveIndex: number): number[] =>
  Array.from({ length: 7 }, (_, place) => hourlyValue(lastYearIncome) * (place === decisiveIndex ? 2 : 1));

export const computeActivityDeposit = (rates: number[], hours: number[]): number =>
  toCents(rates.reduce((sum, rate, place) => sum + rate * (hours[place] ?? 0), 0));

/** What stays of all that was deposited once the money that was really earned is taken off. */
export const finalRemainingBalance = (deposited: number, cashDeduction: number): number =>
  Math.min(Math.max(0, toCents(deposited - cashDeduction)), 2 ** 31);
