import { type FieldsOf, list, text } from '../fields';

/** The longest text here, also of what a member writes to the mentor and back. */
export const longestHabitText = 200;
const words = text(longestHabitText);

/** One old habit that is replaced by a new one, and how. */
export const habitPlanFields = {
  oldHabit: words,
  oldHabitActions: list(3, words),
  newHabit: words,
  newHabitActions: list(3, words),
};
export type HabitPlanFields = FieldsOf<typeof habitPlanFields>;

/** What a member answers for a day. */
export type HabitStatus = 'yes' | 'no';

/** A plan with what has come of it. */
export interface ListedHabit extends HabitPlanFields {
  id: number;
  startDate: string;
  /** The number of the present day. */
  dayIndex: number;
  totalDays: number;
  currentStreak: number;
  bestStreak: number;
  totalYes: number;
  totalNo: number;
  /** Days that were never answered. */
  missed: number;
  /** By the number of the day. */
  checkHistory: Record<string, HabitStatus>;
  lastEncouragement: string | null;
  leaderReply: { from: string; challenge: string; text: string } | null;
}

/** The habit of a member below. */
export interface TeamHabit {
  id: number;
  name: string;
  newHabit: string;
  dayIndex: number;
  currentStreak: number;
  /** The answer for today, once there is one. */
  today: string | null;
}

/** What made it hard for a member below, who waits for a reply. */
export interface PendingStruggle {
  id: number;
  name: string;
  day: number;
  habit: string;
  text: string;
}
