export const rounds = Number(process.env.ROUNDS ?? 5);
/** Where nearly all the time is a slow network's, which is the same each time. */
export const slowRounds = Math.min(rounds, 2);

/** Of several rounds the quickest counts, for the app and for what it is measured against: others slow the machine. */
export const quickest = (times: number[]) => Math.min(...times);

/** The rest of a row: what was measured, the budget, and whether it is kept. */
type Verdict = [string, string, boolean];

export const within = (time: number, most: number, more = ''): Verdict => [
  `${time.toFixed(0)} ms${more}`,
  `${most.toLocaleString('en')} ms`,
  time <= most,
];

/** The app's times may be so many times as long as those of something bare. */
export function comparedWith(name: string, bare: number[], times: number[], most: number): Verdict {
  const [ours, least] = [quickest(times), quickest(bare)];
  const measured = `${(ours / least).toFixed(2)} × (${ours.toFixed(0)} ms; ${name} ${least.toFixed(0)} ms)`;
  return [measured, `${most} × the ${name}`, ours / least <= most];
}
