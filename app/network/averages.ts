import { toIntOrZero } from '../../common/json';

/** An average of a team, out of a hundred. There is none while the team has only newcomers. */
export type Average = number | undefined;

export const readAverage = (value: unknown): Average =>
  value === undefined || value === null ? undefined : Math.min(100, Math.max(0, toIntOrZero(value)));

export const percentText = (average: Average): string => (average === undefined ? '—' : `${average}%`);
export const scoreText = (score: Average): string => (score === undefined ? '—' : `${score}/100`);
