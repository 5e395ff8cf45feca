import { journeyDays } from '../../../common/growth/journey';
import { readDollars, readSum } from '../../../common/sums';

/** Every figure of the journey, worked out from what the member has done. */

/** 0 to 1. */
export const journeyProgressRatio = (completed: number): number => Math.min(1, completed / journeyDays);
export const journeyDaysRemaining = (completed: number): number => Math.max(0, journeyDays - completed);

interface Counted {
  count: number;
  target: number;
}
/** How much of the day's routines is done, 0 to 1; more than is asked for of one makes up for no other. */
export function routineCompletionRate(routines: readonly Counted[]): number {
  const sum = (figure: (routine: Counted) => number) => routines.reduce((all, each) => all + figure(each), 0);
  const target = sum((each) => each.target);
  return target ? sum((each) => Math.min(Math.max(0, each.count), each.target)) / target : 0;
}

/** 0 to 100: three quarters for the days, one for what is done today. */
export const journeyScore = (completed: number, rate: number): number =>
  ((completed / journeyDays) * 0.75 + rate * 0.25) * 100;

export const journeyMomentumLabel = (completed: number) =>
  completed >= 75 ? 'ELITE' : completed >= 50 ? 'STRONG' : completed >= 25 ? 'BUILDING' : 'STARTING';

/** The place of the phase in which this day lies. */
export const currentJourneyPhase = (day: number): 0 | 1 | 2 => (day > 60 ? 2 : day > 30 ? 1 : 0);

export const phaseDays = journeyDays / 3;

/** How many days of a phase are completed. */
export const doneInPhase = (phase: number, completed: readonly number[]): number =>
  completed.filter((day) => Math.ceil(day / phaseDays) === phase + 1).length;

/** A phase that is over is completed only when each of its days is. */
export const phaseState = (phase: number, day: number, completed: readonly number[]) => {
  const current = currentJourneyPhase(day);
  if (phase < current) return doneInPhase(phase, completed) < phaseDays ? 'PASSED' : 'COMPLETED';
  return phase === current ? 'ACTIVE' : 'UPCOMING';
};

export const milestoneState = (milestone: number, completed: number, day: number) =>
  completed >= milestone ? 'DONE' : day >= milestone ? 'NOW' : 'LOCKED';

export const dayState = (day: number, current: number, completed: readonly number[]) =>
  day === current ? 'CURRENT' : completed.includes(day) ? 'COMPLETED' : day > current ? 'FUTURE' : 'OPEN';

/** Members write a bonus in dollars or in birr. */
export const readTarget = (text: string): number | undefined => readSum(text) ?? readDollars(text);

/** What the member is on the way to, by what is done so far; nothing where the target can't be read. */
export function projection(target: string, completed: number): number | undefined {
  const number = readTarget(target);
  return number === undefined ? undefined : Math.round(number * journeyProgressRatio(completed));
}
