import type { ListedHabit, PendingStruggle, TeamHabit } from '../../../common/growth/habit';
import { isObject, type JsonOf, toIntOrZero, toText } from '../../../common/json';
import { daysSince, today } from '../../core/today';

/** The member's own habit. The server counts; the phone only reads. */
export interface HabitChallenge extends Omit<ListedHabit, 'checkHistory' | 'lastEncouragement' | 'leaderReply'> {
  checkHistory: Record<string, string>;
  lastEncouragement: string;
  leaderReply: ListedHabit['leaderReply'] | undefined;
  /** The day on which the server said so. */
  readOn: string;
}

export const readHabitActions = (value: unknown): string[] =>
  Array.isArray(value) ? value.map(toText).filter((action) => action.trim()) : [];

/** Without a `dayIndex`, its days are counted from `startDate`. */
export function parseHabitChallenge(json: JsonOf<ListedHabit> & { createdAt?: unknown }): HabitChallenge {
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
    readOn: today(),
  };
}

/** The first day is 1. A page that was left open overnight asks for the new day, also before it can read anything. */
export const currentHabitDay = ({ dayIndex, startDate, readOn }: HabitChallenge): number =>
  dayIndex > 0 ? dayIndex + (daysSince(readOn) ?? 0) : (daysSince(startDate) ?? 0) + 1;

export const isFinished = (habit: HabitChallenge): boolean => currentHabitDay(habit) > habit.totalDays;
/** Done on four days of five, a habit is the member's own. */
export const isOwn = ({ totalYes, totalDays }: HabitChallenge): boolean => totalYes >= 0.8 * totalDays;

/** The number of yesterday while it can still be answered; the last day, too, on the one after it. */
export function openYesterday(habit: HabitChallenge): number | undefined {
  const yesterday = currentHabitDay(habit) - 1;
  const answer = habit.checkHistory[yesterday] ?? 'open';
  return yesterday >= 1 && yesterday <= habit.totalDays && answer === 'open' ? yesterday : undefined;
}

/** So many days in a row lay the foundation, make the habit automatic, and make it part of who the member is. */
export const habitMilestones = [21, 66, 90] as const;

/** 0 to 100. */
export const milestonePercent = (days: number, { bestStreak }: HabitChallenge): number =>
  Math.min(100, Math.max(0, Math.floor((100 * bestStreak) / days)));

export const parseTeamHabit = (json: JsonOf<TeamHabit>): TeamHabit => ({
  id: toIntOrZero(json.id),
  name: toText(json.name),
  newHabit: toText(json.newHabit),
  dayIndex: toIntOrZero(json.dayIndex ?? 1),
  currentStreak: toIntOrZero(json.currentStreak),
  today: toText(json.today),
});

export const parsePendingStruggle = (json: JsonOf<PendingStruggle>): PendingStruggle => ({
  id: toIntOrZero(json.id),
  name: toText(json.name),
  day: toIntOrZero(json.day),
  habit: toText(json.habit),
  text: toText(json.text),
});
