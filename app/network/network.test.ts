import { expect, test } from 'vitest';
import { sql } from '../../server/core/sql';
import { startTestServer } from '../../server/core/testServer';
import { apiClient } from '../core/api';
import { createState, Page } from '../core/page';
import { login } from '../core/session';
import { parseMyRank, rankService } from './rankService';
import { TraineeDetailScreenState } from './trainees/TraineeDetailScreen.state';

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

test('a leader reads the month’s reports of an own trainee, and is told when they cannot be had', async () => {
  const { id } = await login('trainee', 'demo1234');
  const detail = async (handle: string) => {
    await login(handle, 'demo1234');
    const state = createState(TraineeDetailScreenState, new Page({ trainee: { id } }));
    await state.start();
    return state;
  };
  expect((await detail('leader')).reports.length).toBeGreaterThan(20);
  expect(await detail('leader2')).toMatchObject({
    reports: [],
    loading: { done: false, error: expect.stringMatching(/./) },
  });
});
