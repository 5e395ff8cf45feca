import { setTimeout as wait } from 'node:timers/promises';
import type { Call } from './call';
import type { Limit } from './http';

/** Who waits for an answer, by their address. */
const lines = new Map<string, ((isNext: boolean) => void)[]>();
const longest = 500;

/**
 * Where too much was wrong, answers come one by one, each after two seconds: all phones of a mobile network may share one
 * address with whoever guesses, and must not be refused. Who came last is next, so that a thousand guesses don't stand
 * before somebody's one try. False for who has waited behind too many.
 */
export async function waitForTurn(from: string): Promise<boolean> {
  const line = lines.get(from);
  if (line) {
    if (line.length >= longest) line.shift()?.(false);
    if (!(await new Promise<boolean>((go) => line.push(go)))) return false;
  } else lines.set(from, []);
  await wait(2000);
  const next = lines.get(from)?.pop();
  if (next) next(true);
  else lines.delete(from);
  return true;
}

/**
 * For what strangers send in, many at one address where a crowd does it together: so much may come from there in ten
 * minutes. What was refused takes nobody's place, and slows down who goes on with it.
 */
export const crowd = (times: number): Limit[] => [
  { times, minutes: 10, after: 'done', by: ({ from }: Call) => from },
  { times: 300, minutes: 10, after: 'refused', by: ({ from }: Call) => from, unless: ({ from }) => waitForTurn(from) },
];
