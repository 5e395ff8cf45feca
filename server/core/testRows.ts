import { expect, vi } from 'vitest';
import type { Database, Row } from './database';
import { Sql } from './sql';

/** How many rows the queries of a call take from the tables, whether they use them or not. */
export async function rowsRead(database: Database, call: () => Promise<Row>): Promise<number> {
  const asked = vi.spyOn(database, 'rows');
  expect((await call()).success).toBe(true);
  const queries = asked.mock.calls.map(([query]) => query);
  asked.mockRestore();
  let read = 0;
  const count = (node: Row) => {
    if (node['Relation Name'])
      read += node['Actual Loops'] * (node['Actual Rows'] + (node['Rows Removed by Filter'] ?? 0));
    node.Plans?.forEach(count);
  };
  for (const { strings, values } of queries) {
    const explain = new Sql([`explain (analyze, format json) ${strings[0]}`, ...strings.slice(1)], values);
    count((await database.row(explain))?.['QUERY PLAN'][0].Plan);
  }
  return read;
}
