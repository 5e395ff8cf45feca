/*
 * Asks for a top leader's leg overview and home figures, one request after the other, and holds
 * the quickest round of each to 300 ms, measured around the whole call.
 */
import type { Bench } from './bench';
import { call, tokenOfTop } from './machine';
import { quickest, rounds, within } from './rounds';

export async function measureTeam({ add }: Bench) {
  const token = await tokenOfTop();
  for (const [what, path] of [
    ['The four legs of a leader with 5,000 members and 100,000 prospects', 'leg_report.php?action=overview'],
    ["The home's figures of the same", 'stats.php'],
  ] as const) {
    const times: number[] = [];
    for (let round = 0; round < rounds; round++) {
      const asked = performance.now();
      await call(token, `network/${path}`);
      times.push(performance.now() - asked);
    }
    add(what, ...within(quickest(times), 300));
  }
}
