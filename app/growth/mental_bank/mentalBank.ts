import type { Covenant, ListedCovenant, ListedWorkDay, StreakRank, WorkDay } from '../../../common/growth/mentalBank';
import { isObject, type Json, type JsonOf, toText, trueNumber, wholeNumber } from '../../../common/json';
import { readSum } from '../../../common/sums';
import { apiPost, newKey } from '../../core/api';
import { today } from '../../core/today';

type Sum = 'last_year_income' | 'future_target';
/** What the member types for the covenant, by the server's names. */
export type CovenantFields = Omit<Covenant, Sum> & Record<Sum, string>;

/** A work day as it is typed, by the server's names. */
export interface DayRecord extends Omit<WorkDay, 'hours' | 'cash_deduction'> {
  report_date: string;
  hours: string[];
  cash_deduction: string;
  /** The key of the day's closed record that this one follows; none once that no longer matters. */
  after?: string | undefined;
}

/** A signed covenant and what has come of it. */
export interface MentalBank {
  lastYearIncome: number;
  decisiveIndex: number;
  covenant: CovenantFields;
  /** Of all records but the one of today that stands here. */
  previousBalance: number;
  streakDays: number;
  rank: StreakRank;
  /** Of the records that were closed last. */
  closedKeys: string[];
  /** Today's record, once it is closed. */
  daily: { record: DayRecord; dayHours: number; deposit: number; finalRemaining: number } | undefined;
}

const seven = (value: unknown): string[] =>
  Array.from({ length: 7 }, (_, place) => toText(Array.isArray(value) ? value[place] : ''));
/** A field is empty where nothing was counted. */
const countText = (value: unknown) => toText(trueNumber(value) || '');

/** What was typed, while it is reckoned with. What can't be read is marked at its field, and never sent. */
export const sumOf = (typed: string): number => readSum(typed) ?? 0;
export const isSum = (typed: string): boolean => readSum(typed) !== undefined;

export const blankCovenant = (): CovenantFields => ({
  last_year_income: '',
  future_target: '',
  additional_goal: '',
  activities: seven(''),
  decisive_activity_index: 0,
  full_name: '',
});

export const blankRecord = (after = ''): DayRecord => ({
  after,
  key: newKey(),
  report_date: today(),
  today_goal: '',
  hours: seven(''),
  cash_deduction: '',
  earned_in_words: '',
  affirmations: seven(''),
  reflection: '',
  wealth_saving: '',
});

export const isBlank = ({ key, report_date, after, ...typed }: DayRecord): boolean =>
  !Object.values(typed).flat().join('').trim();

const parseDaily = (daily: JsonOf<ListedWorkDay>): MentalBank['daily'] => ({
  record: {
    key: toText(daily.key),
    report_date: toText(daily.report_date),
    today_goal: toText(daily.today_goal),
    hours: seven(daily.hours_data).map((hours) => (hours === '0' ? '' : hours)),
    cash_deduction: countText(daily.cash_deduction),
    earned_in_words: toText(daily.earned_in_words),
    affirmations: seven(daily.affirmations),
    reflection: toText(daily.reflection),
    wealth_saving: toText(daily.wealth_saving),
  },
  dayHours: trueNumber(daily.day_hours),
  deposit: trueNumber(daily.todays_deposit),
  finalRemaining: trueNumber(daily.final_remaining),
});

/** Nothing until a covenant is signed. */
export function parseMentalBank({ data }: Json): MentalBank | undefined {
  const { daily } = data;
  if (!isObject(data.master)) return undefined;
  const master: JsonOf<ListedCovenant> = data.master;
  return {
    lastYearIncome: trueNumber(master.last_year_income),
    decisiveIndex: wholeNumber(master.decisive_activity_index),
    covenant: {
      last_year_income: countText(master.last_year_income),
      future_target: countText(master.future_target),
      additional_goal: toText(master.additional_goal),
      activities: seven(master.activities),
      decisive_activity_index: wholeNumber(master.decisive_activity_index),
      full_name: toText(master.full_name),
    },
    previousBalance: trueNumber(master.previous_balance),
    streakDays: wholeNumber(master.streak_days),
    rank: master.rank,
    closedKeys: master.closed_keys,
    daily: isObject(daily) ? parseDaily(daily) : undefined,
  };
}

export const covenantRecord = (typed: CovenantFields): Covenant => ({
  ...typed,
  last_year_income: sumOf(typed.last_year_income),
  future_target: sumOf(typed.future_target),
});

export const postMentalBankMaster = (changes: Json) =>
  apiPost('/v1/mental_bank/save.php', { ...changes, is_agreed: 1 });

export function postMentalBankDaily(typed: DayRecord) {
  const day: WorkDay & Pick<DayRecord, 'report_date' | 'after'> = {
    ...typed,
    hours: typed.hours.map(sumOf),
    cash_deduction: sumOf(typed.cash_deduction),
  };
  return apiPost('/v1/mental_bank/daily.php', day);
}

/** Later, another covenant may stand there. */
export const deleteMentalBankOnServer = () => apiPost('/v1/mental_bank/delete_mental_bank.php', {}, { passing: true });
