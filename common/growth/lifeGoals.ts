import { choice, count, type FieldsOf, text } from '../fields';
import { type JsonOf, toIntOrZero, toText } from '../json';
import { type LifeArea, lifeAreas } from './lifeAreas';

/** How many years a life goal may take. */
export const horizons = [10, 5, 2] as const;
export type Horizon = (typeof horizons)[number];
export const priorities = [1, 2, 3] as const;
export type Priority = (typeof priorities)[number];

export const lifeGoalFields = {
  area: choice(lifeAreas.map(({ key }) => key)),
  title: text(200),
  why: text(1000),
  horizon: choice(horizons),
  /** 1 is high, 3 is low. */
  priority: choice(priorities, 2),
  /** In percent; at 100 the goal is reached. */
  progress: count(100),
};
export type LifeGoalFields = FieldsOf<typeof lifeGoalFields>;

export interface ListedLifeGoal extends LifeGoalFields {
  id: number;
  /** The day by which it is to be reached. */
  target_date: string;
  status: 'active' | 'done';
}

export interface LifeGoal extends Omit<LifeGoalFields, 'area'> {
  id: number;
  area: LifeArea;
  done: boolean;
  /** The year by which it is to be reached, "2036". */
  year: string;
}

export const parseLifeGoal = (json: JsonOf<ListedLifeGoal>): LifeGoal => ({
  id: toIntOrZero(json.id),
  area: lifeAreas.find(({ key }) => key === json.area) ?? (lifeAreas[0] as LifeArea),
  title: toText(json.title),
  why: toText(json.why),
  horizon: horizons.find((years) => years === toIntOrZero(json.horizon)) ?? 2,
  priority: priorities.find((priority) => priority === toIntOrZero(json.priority)) ?? 2,
  progress: Math.min(100, Math.max(0, toIntOrZero(json.progress))),
  done: json.status === 'done',
  year: toText(json.target_date).slice(0, 4),
});

/** The goals that count now: those of high priority that are not reached yet. */
export const topPriorities = (goals: LifeGoal[]) => goals.filter(({ done, priority }) => !done && priority === 1);

export const horizonSigns: Record<Horizon, string> = { 10: '🏔️', 5: '🧗', 2: '🚶' };
