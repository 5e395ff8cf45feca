import type { MemberRow } from '../network/records';

type Performing = Pick<MemberRow, 'performance' | 'sales' | 'prospects'>;

const limited = (percent: number) => Math.min(100, Math.max(0, percent));

/** How active the network is, 0 to 100: half the active members' performance, half their share of all members. */
export function activityScore(rows: Performing[]): number {
  const active = rows.filter((row) => row.performance > 0 || row.sales > 0 || row.prospects > 0).length;
  if (!active) return 0;
  const total = rows.reduce((sum, row) => sum + row.performance, 0);
  return limited(Math.round((Math.round(total / active) + Math.round((active / rows.length) * 100)) / 2));
}

/** How healthy it is, 0 to 100: 60 for everybody who performs at all, 40 for everybody at 70 % or more. */
export function networkHealthScore(rows: Performing[]): number {
  if (!rows.length) return 0;
  const { performing, strong } = performanceCounts(rows);
  return limited(Math.round((performing * 60 + strong * 40) / rows.length));
}

export const performanceCounts = (rows: Performing[]) => ({
  performing: rows.filter((row) => row.performance > 0).length,
  strong: rows.filter((row) => row.performance >= 70).length,
});

/** A leg's figures for the last 30 days. */
export interface LegFigures {
  reports: number;
  sales: number;
  performance: number;
}

export function legStatus({ reports, sales, performance }: LegFigures): 'GOOD' | 'FAIR' | 'LOW' {
  const score = Math.round(
    limited((reports / 30) * 100) * 0.4 + performance * 0.35 + limited((sales / 60_000) * 100) * 0.25,
  );
  return score >= 70 ? 'GOOD' : score >= 40 ? 'FAIR' : 'LOW';
}
