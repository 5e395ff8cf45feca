import type { Call, Limit } from './call';

interface Line {
  waiting: { from: string; go: (isNext: boolean) => void }[];
  /** How many had their turn, by where they came from. */
  turns: Map<string, number>;
  /** How many were called from among those who wait. */
  called: number;
}
/** By the address or the name at which too much was wrong. */
const lines = new Map<string, Line>();
const longest = 500;
/** With so many others, who waits still has a turn within two minutes: then the server ends the call. */
const inTime = 30;

/**
 * Where too much was wrong, answers come one by one, so many seconds after each other: all phones of a mobile network may
 * share one address with whoever guesses, and must not be refused. Next is who comes from where fewest had a turn. Of those
 * it is the last, next time the one before, and so on to the fifth, and the last again: so a thousand guesses don't stand
 * before somebody's one try. In a line short enough for it, every second turn is for who has waited longest: so nobody waits
 * for ever while several guess again with each answer. False for who has waited behind too many.
 */
export async function waitForTurn(
  from: string,
  { at = from, seconds = 2, whenGone = (_then: () => void) => () => {} } = {},
): Promise<boolean> {
  const line: Line = lines.get(at) ?? { waiting: [], turns: new Map(), called: 0 };
  const { waiting, turns } = line;
  /** Lets the next one go on, or sends away who would be the last. */
  const callOne = (isNext: boolean) => {
    const had = waiting.map((one) => turns.get(one.from) ?? 0);
    const fewest = Math.min(...had);
    const next = had.flatMap((count, place) => (count === fewest ? place : []));
    const turn = line.called++;
    const isOldest = turn % 2 === 1 && next.length < inTime;
    const nextPlace = (isOldest ? undefined : next.at(-1 - (turn % 5))) ?? next[0];
    waiting.splice((isNext ? nextPlace : had.indexOf(Math.max(...had))) ?? 0, 1)[0]?.go(isNext);
  };
  if (lines.has(at)) {
    if (waiting.length >= longest) callOne(false);
    let stay = () => {};
    const isNext = await new Promise<boolean>((go) => {
      const one = { from, go };
      waiting.push(one);
      // Nobody waits behind who has hung up.
      stay = whenGone(() => {
        const place = waiting.indexOf(one);
        if (place >= 0) waiting.splice(place, 1);
        go(false);
      });
    });
    stay();
    if (!isNext) return false;
  } else lines.set(at, line);
  turns.set(from, (turns.get(from) ?? 0) + 1);
  setTimeout(() => (waiting.length ? callOne(true) : lines.delete(at)), seconds * 1000).unref();
  return true;
}

/** For `unless`: a member who calls too often is refused, strangers wait, who may be thousands at one address. */
export const strangersWait = async ({ me, from, whenGone }: Call) => !me.id && waitForTurn(from, { whenGone });

/** What was refused takes nobody's place, and slows down who goes on with it. */
export const guesses: Limit = {
  times: 300,
  minutes: 10,
  after: 'refused',
  by: ({ from }) => from,
  unless: ({ from, whenGone }) => waitForTurn(from, { whenGone }),
};

/** For what strangers send in, many at one address where a crowd does it together: so much may come from there in ten minutes. */
export const crowd = (times: number): Limit[] => [{ ...guesses, times, after: 'done' }, guesses];
