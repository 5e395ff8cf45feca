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

/** What the member writes and checks before the start, by the server's names. */
export const writtenOf = ({
  materialReady: material_ready,
  scheduleSet: schedule_set,
  texts,
}: JourneyRecord): Omit<JourneyFields, 'completed_days'> => ({ material_ready, schedule_set, ...texts });
