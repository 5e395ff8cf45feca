import { amount, choice, count, each, type FieldsOf, file, flag, group, list, text } from '../fields';
import { eventCodes, mostInADay, platforms, rituals, trainingLevels, works } from './reportRules';
import type { TraineeReportFields } from './traineeReport';

/** Sums in dollars. In a report "_usd" stands behind these names. */
export const amounts = ['sales_target', 'sales_actual', 'bonus_target', 'bonus_actual'] as const;
export type Amount = (typeof amounts)[number];

const counts = group(each(works, () => count(mostInADay)));

export const iboReportFields = {
  plan_data: counts,
  actual_data: counts,
  rituals_data: group(each(rituals, flag)),
  social_data: group(each(platforms, flag)),
  categories: list(20, choice(eventCodes)),
  training_level: choice(trainingLevels, 'Blue'),
  challenges: text(5000),
  ...each(
    amounts.map((name) => `${name}_usd` as const),
    () => amount(mostInADay),
  ),
  points: count(mostInADay),
  receipt_url: file(),
};
export type IboReportFields = FieldsOf<typeof iboReportFields>;

/** An IBO's day as lists hold it. */
export interface ListedIboReport extends IboReportFields, Partial<TraineeReportFields> {
  /** 'trainee' for a day that was sent before its member became an IBO, with a trainee's tasks. */
  form?: 'trainee' | 'ibo';
  report_date: string;
  plan_total: number;
  actual_total: number;
  performance: number;
  ai_advice: string;
  is_ai: boolean;
}

/** What advice on a day speaks of, by the names that its call has. */
export const adviceFields = {
  performance: count(100),
  plan_total: count(mostInADay * works.length),
  actual_total: count(mostInADay * works.length),
  challenges: iboReportFields.challenges,
  ...each(amounts, () => amount(mostInADay)),
  points: iboReportFields.points,
};
export type AdviceFields = FieldsOf<typeof adviceFields>;
