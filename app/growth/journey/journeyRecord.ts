import { each } from '../../../common/fields';
import { type JourneyFields, type JourneyText, journeyTexts, type ListedJourney } from '../../../common/growth/journey';
import { type JsonOf, toIntOrZero, toText, wholeNumber } from '../../../common/json';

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

export const readJourney = (journey: JsonOf<ListedJourney>): JourneyRecord => ({
  isLocked: journey.is_locked === true,
  startDate: toText(journey.start_date),
  currentDay: toIntOrZero(journey.current_day) || 1,
  completedDays: Array.isArray(journey.completed_days) ? journey.completed_days.map(wholeNumber) : [],
  materialReady: journey.material_ready === true,
  scheduleSet: journey.schedule_set === true,
  texts: each(journeyTexts, (name) => toText(journey[name])),
  totalParticipants: toIntOrZero(journey.total_participants),
});

/** What is stored of it; the days are counted by the server. */
export const journeyBody = (
  journey: JourneyRecord,
): JourneyFields & Pick<ListedJourney, 'is_locked' | 'start_date'> => ({
  is_locked: journey.isLocked,
  start_date: journey.startDate || null,
  completed_days: journey.completedDays,
  material_ready: journey.materialReady,
  schedule_set: journey.scheduleSet,
  ...journey.texts,
});
