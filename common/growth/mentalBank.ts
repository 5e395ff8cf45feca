import { amount, count, decimal, type FieldsOf, list, text } from '../fields';

/** More than anybody enters. */
const mostBirr = 1e12;

/** What a member promises for a year. Sums are in birr. */
export const covenantFields = {
  last_year_income: amount(mostBirr),
  future_target: amount(mostBirr),
  additional_goal: text(1000),
  /** All seven must be there. */
  activities: list(7, text(200)),
  /** The place of the one that counts double, from 0. */
  decisive_activity_index: count(6),
  full_name: text(100),
};
export type Covenant = FieldsOf<typeof covenantFields>;

/** A work day. A number below zero counts as none. */
export const workDayFields = {
  /** The phone's own name for it: when no answer came, it is sent again, perhaps with changes. */
  key: text(50),
  today_goal: text(2000),
  /** One for each activity. */
  hours: list(7, decimal(-99, 99)),
  cash_deduction: decimal(-mostBirr, mostBirr),
  earned_in_words: text(500),
  affirmations: list(7, text(500)),
  reflection: text(5000),
  wealth_saving: text(5000),
};
export type WorkDay = FieldsOf<typeof workDayFields>;

export type StreakRank = 'novice' | 'achiever' | 'grandmaster';

/** A covenant and where it stands. */
export interface ListedCovenant extends Covenant {
  is_agreed: true;
  covenant_date: string;
  streak_days: number;
  rank: StreakRank;
  /** Of all records but the one of today that stands beside it. */
  previous_balance: number;
  is_submitted_today: boolean;
  /** The keys of the records that were closed last, of whatever day. */
  closed_keys: string[];
}

export interface ListedWorkDay extends Omit<WorkDay, 'hours'> {
  report_date: string;
  hours_data: WorkDay['hours'];
  /** Of all records of that day. */
  day_hours: number;
  todays_deposit: number;
  final_remaining: number;
}
