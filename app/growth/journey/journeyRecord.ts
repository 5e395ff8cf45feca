import { type Json, toIntOrZero, toText, wholeNumber } from '../../../common/json';

/** What the member writes before the start. */
const journeyTexts = [
  'target_bonus',
  'target_rank',
  'target_sales',
  'target_ibo',
  'target_reward',
  'signature',
] as const;
export type JourneyText = (typeof journeyTexts)[number];

export interface JourneyRecord {
  /** The journey has started. */
  isLocked: boolean;
  /** Its first day, "2026-03-05"; empty before the start. */
  startDate: string;
  /** 1 to 90. */
  currentDay: number;
  /** In the order in which they were marked. */
  completedDays: number[];
  materialReady: boolean;
  scheduleSet: boolean;
  texts: Record<JourneyText, string>;
  /** How many members are on the way. */
  totalParticipants: number;
}

export const readJourney = (journey: Json): JourneyRecord => ({
  isLocked: journey.is_locked === true,
  startDate: toText(journey.start_date),
  currentDay: toIntOrZero(journey.current_day) || 1,
  completedDays: Array.isArray(journey.completed_days) ? journey.completed_days.map(wholeNumber) : [],
  materialReady: journey.material_ready === true,
  scheduleSet: journey.schedule_set === true,
  texts: Object.fromEntries(journeyTexts.map((key) => [key, toText(journey[key])])) as Record<JourneyText, string>,
  totalParticipants: toIntOrZero(journey.total_participants),
});

/** What is stored of it; the days are counted by the server. */
export const journeyBody = (journey: JourneyRecord): Json => ({
  is_locked: journey.isLocked,
  start_date: journey.startDate || null,
  completed_days: journey.completedDays,
  material_ready: journey.materialReady,
  schedule_set: journey.scheduleSet,
  ...journey.texts,
});
