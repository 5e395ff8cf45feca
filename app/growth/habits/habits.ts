import { isObject, type Json, toIntOrZero, toText } from '../../../common/json';
import { daysSince } from '../../core/today';

/** What a member answers for a day. */
export type HabitStatus = 'yes' | 'no';

/** One old habit that is replaced by a new one, day by day. The server counts; the phone only reads. */
export interface HabitChallenge {
  id: number;
  oldHabit: string;
  oldHabitActions: string[];
  newHabit: string;
  newHabitActions: string[];
  startDate: string;
  /** The number of the present day, 0 when the server leaves the counting to `startDate`. */
  dayIndex: number;
  totalDays: number;
  currentStreak: number;
  bestStreak: number;
  totalYes: number;
  totalNo: number;
  /** Days that were never answered. */
  missed: number;
  /** By the number of the day. */
  checkHistory: Record<string, string>;
  lastEncouragement: string;
  leaderReply: { from: string; challenge: string; text: string } | undefined;
}

export const readHabitActions = (value: unknown): string[] =>
  Array.isArray(value) ? value.map(toText).filter((action) => action.trim()) : [];

export function parseHabitChallenge(json: Json): HabitChallenge {
  const { leaderReply: reply, checkHistory } = json;
  const days = toIntOrZero(json.totalDays);
  return {
    id: toIntOrZero(json.id),
    oldHabit: toText(json.oldHabit),
    oldHabitActions: readHabitActions(json.oldHabitActions),
    newHabit: toText(json.newHabit),
    newHabitActions: readHabitActions(json.newHabitActions),
    startDate: toText(json.startDate ?? json.createdAt),
    dayIndex: toIntOrZero(json.dayIndex),
    totalDays: days < 1 ? 90 : days,
    currentStreak: toIntOrZero(json.currentStreak),
    bestStreak: toIntOrZero(json.bestStreak),
    totalYes: toIntOrZero(json.totalYes),
    totalNo: toIntOrZero(json.totalNo),
    missed: toIntOrZero(json.missed),
    checkHistory: isObject(checkHistory)
      ? Object.fromEntries(Object.entries(checkHistory).map(([day, status]) => [day, toText(status)]))
      : {},
    lastEncouragement: toText(json.lastEncouragement),
    leaderReply: isObject(reply)
      ? { from: toText(reply.from), challenge: toText(reply.challenge), text: toText(reply.text) }
      : undefined,
  };
}

/** The first day is 1. */
export const currentHabitDay = ({ dayIndex, startDate }: HabitChallenge): number =>
  dayIndex > 0 ? dayIndex : (daysSince(startDate) ?? 0) + 1;

export const isFinished = (habit: HabitChallenge): boolean => currentHabitDay(habit) > habit.totalDays;

/** The number of yesterday while it can still be answered. */
export function openYesterday(habit: HabitChallenge): number | undefined {
  const yesterday = currentHabitDay(habit) - 1;
  return yesterday >= 1 && !isFinished(habit) && !habit.checkHistory[yesterday] ? yesterday : undefined;
}

/** So many days in a row lay the foundation, make the habit automatic, and make it part of who the member is. */
export const habitMilestones = [21, 66, 90] as const;

/** 0 to 100. */
export const milestonePercent = (days: number, { bestStreak }: HabitChallenge): number =>
  Math.min(100, Math.max(0, Math.floor((100 * bestStreak) / days)));

/** The habit of a member below. */
export interface TeamHabit {
  id: number;
  name: string;
  newHabit: string;
  dayIndex: number;
  currentStreak: number;
  today: string;
}
export const parseTeamHabit = (json: Json): TeamHabit => ({
  id: toIntOrZero(json.id),
  name: toText(json.name),
  newHabit: toText(json.newHabit),
  dayIndex: toIntOrZero(json.dayIndex ?? 1),
  currentStreak: toIntOrZero(json.currentStreak),
  today: toText(json.today),
});

/** What made it hard for a member below, who waits for a reply. */
export interface PendingStruggle {
  id: number;
  name: string;
  day: number;
  habit: string;
  text: string;
}
export const parsePendingStruggle = (json: Json): PendingStruggle => ({
  id: toIntOrZero(json.id),
  name: toText(json.name),
  day: toIntOrZero(json.day),
  habit: toText(json.habit),
  text: toText(json.text),
});
