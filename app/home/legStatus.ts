import type { LegRow } from './HomeScreen.state';

/** How a leg does: 40 for a report a day from everybody, 35 for their performance, 25 for sales of 60,000 birr. */
export function legStatus({ reports, performance, sales }: Pick<LegRow, 'reports' | 'performance' | 'sales'>) {
  const part = (done: number, full: number) => Math.min(1, done / full);
  const score = Math.round(part(reports, 30) * 40 + performance * 0.35 + part(sales, 60_000) * 25);
  return score >= 70 ? 'GOOD' : score >= 40 ? 'FAIR' : 'LOW';
}
