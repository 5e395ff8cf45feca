import { count, each, type FieldsOf, flag, list, text } from '../fields';

export const journeyDays = 90;

/** What the member writes before the start. */
export const journeyTexts = [
  'target_bonus',
  'target_rank',
  'target_sales',
  'target_ibo',
  'target_reward',
  'signature',
] as const;
export type JourneyText = (typeof journeyTexts)[number];

export const journeyFields = {
  ...each(journeyTexts, () => text(200)),
  material_ready: flag(),
  schedule_set: flag(),
  completed_days: list(journeyDays, count(journeyDays)),
};
export type JourneyFields = FieldsOf<typeof journeyFields>;

export interface ListedJourney extends JourneyFields {
  /** The journey has started. */
  is_locked: boolean;
  /** Its first day; none before the start. */
  start_date: string | null;
  current_day: number;
  /** How many members are on the way. */
  total_participants: number;
}
