interface Scored {
  reports: number;
  performance: number;
  sales: number;
}

/** How a leg does: 40 for a report a day from everybody, 35 for their performance, 25 for sales of 60,000 birr. */
export function legScore({ reports, performance, sales }: Scored): number {
  const part = (done: number, full: number) => Math.min(1, done / full);
  return Math.round(part(reports, 30) * 40 + performance * 0.35 + part(sales, 60_000) * 25);
}

export const legStatus = (score: number) => (score >= 70 ? 'good' : score >= 40 ? 'fair' : 'low');
