import { each } from '../../../common/fields';
import { type JourneyFields, journeyTexts, type ListedJourney } from '../../../common/growth/journey';
import { type JsonOf, toIntOrZero, toText, wholeNumber } from '../../../common/json';

type Written = Omit<JourneyFields, 'completed_days'>;

export interface JourneyRecord {
  /** The journey has started. */
  isLocked: boolean;
  /** Its first day, "2026-03-05"; empty before the start. */
  startDate: string;
  /** 1 to 90. */
  currentDay: number;
  completedDays: number[];
  /** What the member has written and checked before the start, by the server's names. */
  written: Written;
  /** How many members are on the way. */
  totalParticipants: number;
}

export const readJourney = (journey: JsonOf<ListedJourney>): JourneyRecord => ({
  isLocked: journey.is_locked === true,
  startDate: toText(journey.start_date),
  currentDay: toIntOrZero(journey.current_day) || 1,
  completedDays: Array.isArray(journey.completed_days) ? journey.completed_days.map(wholeNumber) : [],
  written: {
    ...each(journeyTexts, (name) => toText(journey[name])),
    material_ready: journey.material_ready === true,
    schedule_set: journey.schedule_set === true,
  },
  totalParticipants: toIntOrZero(journey.total_participants),
});
