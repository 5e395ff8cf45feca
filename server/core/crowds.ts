import type { Call, Limit } from './call';

/** Who waits for an answer, by the address or the name at which too much was wrong. */
const lines = new Map<string, ((isNext: boolean) => void)[]>();
const longest = 500;

/**
 * Where too much was wrong, answers come one by one, so many seconds after each other: all phones of a mobile network may
 * share one address with whoever guesses, and must not be refused. Who came last is next, so that a thousand guesses don't
 * stand before somebody's one try. False for who has waited behind too many.
 */
export async function waitForTurn(line: string, seconds = 2): Promise<boolean> {
  const waiting = lines.get(line);
  if (waiting) {
    if (waiting.length >= longest) waiting.shift()?.(false);
    if (!(await new Promise<boolean>((go) => waiting.push(go)))) return false;
  } else lines.set(line, []);
  setTimeout(() => {
    const next = lines.get(line)?.pop();
    if (next) next(true);
    else lines.delete(line);
  }, seconds * 1000).unref();
  return true;
}

/** For `unless`: a member who calls too often is refused, strangers wait, who may be thousands at one address. */
export const strangersWait = async ({ me, from }: Call) => !me.id && waitForTurn(from);

/** What was refused takes nobody's place, and slows down who goes on with it. */
export const guesses: Limit = {
  times: 300,
  minutes: 10,
  after: 'refused',
  by: ({ from }) => from,
  unless: ({ from }) => waitForTurn(from),
};

/** For what strangers send in, many at one address where a crowd does it together: so much may come from there in ten minutes. */
export const crowd = (times: number): Limit[] => [
  { times, minutes: 10, after: 'done', by: ({ from }) => from },
  guesses,
];
