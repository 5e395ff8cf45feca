import { expect, test } from 'vitest';
import { sql } from '../../server/core/sql';
import { startTestServer } from '../../server/core/testServer';
import { apiClient } from '../core/api';
import { login } from '../core/session';
import { parseMyRank, rankService } from './rankService';

const { address, database } = await startTestServer();
apiClient.base = `${address}/api`;

test('the rank shown is the signed-in member’s own, as the server has it', async () => {
  await database.rows(sql`update members set rank_level = 3, company_rank = 'CA' where handle = 'leader'`);
  await login('leader', 'demo1234');
  expect(rankService.myRank).toBeUndefined();
  await rankService.fetchMyRank();
  expect(rankService.myRank).toEqual({
    rank: { level: 3, emoji: '⭐', name: 'ኮከብ' },
    company: { id: 7, code: 'CA', name: 'Associate' },
  });
  await login('trainee', 'demo1234');
  expect(rankService.myRank).toBeUndefined();
  await rankService.fetchMyRank();
  expect(rankService.myRank).toMatchObject({ rank: { level: 1 }, company: undefined });
  expect(parseMyRank({ rank: { level: 9 }, company: 'CA' })).toMatchObject({
    rank: { level: 6, emoji: '🌱' },
    company: undefined,
  });
});
