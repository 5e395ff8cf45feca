import { amount, choice, count, type FieldsOf, file, text } from '../fields';
import { type JsonOf, toText, trueNumber, wholeNumber } from '../json';

export const goalPeriods = ['yearly', 'monthly', 'weekly'] as const;
export type GoalPeriod = (typeof goalPeriods)[number];

export const goalRanks = ['Diamond', 'Blue Diamond', 'Royal Diamond', 'Crown Ambassador', 'Apex Architect'] as const;
export type GoalRank = (typeof goalRanks)[number];

const sum = amount(999_999_999);

/** What a member wants to reach in a period. `income` and `bonus_earned` are dollars; `income` is the goal for points too. */
export const goalFields = {
  income: sum,
  sales: sum,
  /** New IBOs. */
  recruits: count(999_999_999),
  rank: choice(goalRanks, 'Diamond'),
  awards: text(200),
  bonus_earned: sum,
  /** The picture that proves the bonus. */
  bonus_screenshot: file(),
};
export type GoalFields = FieldsOf<typeof goalFields>;

/** A goal as it comes back: two names differ. */
export interface ListedGoal extends Omit<GoalFields, 'bonus_earned' | 'bonus_screenshot'> {
  bonusEarned: number;
  bonus_screenshot_url: string | null;
  sales_birr: number;
}
export interface GoalTargets extends Omit<ListedGoal, 'bonus_screenshot_url' | 'sales_birr'> {
  /** As the server stores it; empty without one. */
  screenshotUrl: string;
}

/** What the member has reached in this week, month or year. */
export interface PeriodActuals {
  /** In dollars, with points and prospects from the daily reports. */
  sales: number;
  points: number;
  prospects: number;
  /** IBOs who have joined under the member. */
  recruits: number;
}

export const parseGoalTargets = (json: JsonOf<ListedGoal>): GoalTargets => ({
  income: trueNumber(json.income),
  sales: trueNumber(json.sales),
  recruits: wholeNumber(json.recruits),
  rank: goalRanks.find((rank) => rank === json.rank) ?? 'Diamond',
  awards: toText(json.awards),
  bonusEarned: trueNumber(json.bonusEarned),
  screenshotUrl: toText(json.bonus_screenshot_url),
});

export const parsePeriodActuals = (json: JsonOf<PeriodActuals>): PeriodActuals => ({
  sales: typeof json.sales === 'number' ? json.sales : 0,
  points: wholeNumber(json.points),
  prospects: wholeNumber(json.prospects),
  recruits: wholeNumber(json.recruits),
});

/** How much of a target is reached, 0 to 100. */
export const percentReached = (actual: number, target: number): number =>
  target < 1 ? 0 : Math.min(100, Math.max(0, (actual / target) * 100));
