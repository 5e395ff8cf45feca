import { expect, test } from 'vitest';
import { sql } from '../../server/core/sql';
import { startTestServer } from '../../server/core/testServer';
import { apiClient } from '../core/api';
import { createState, Page } from '../core/page';
import { login, updateProfile } from '../core/session';
import { HomeScreenState } from './HomeScreen.state';
import { legStatus } from './legs';

const { address, database } = await startTestServer();
apiClient.base = `${address}/api`;

test('a leg is good, fair or low by its reports, performance and sales', () => {
  const cases = [
    [30, 100, 60_000, 'GOOD'],
    [0, 200, 0, 'GOOD'],
    [0, 114, 0, 'FAIR'], // 39.9
    [90, 0, 0, 'FAIR'],
    [15, 20, 0, 'LOW'],
  ] as const;
  for (const [reports, performance, sales, status] of cases)
    expect(legStatus({ reports, performance, sales })).toBe(status);
});

test('a leader’s home shows the legs as they were named, follows the member, and keeps its figures when a refresh fails', async () => {
  const { id } = await login('leader', 'demo1234');
  await database.rows(sql`
    insert into leg_settings (member_id, leg, team_name, color) values (${id}, 2, 'ንስር', '#112233')
    on conflict (member_id, leg) do update set team_name = excluded.team_name, color = excluded.color`);
  const page = new Page({ role: 'ibo' });
  const home = createState(HomeScreenState, page);
  home.start();
  await home.loadDashboardStats();
  expect(home).toMatchObject({ roleLabel: 'Leader', leads: true, isTrainee: false });
  expect(home.legConfigs[2]).toMatchObject({ name: 'ንስር', color: '#112233' });
  expect(home.legConfigs[3]).toMatchObject({ name: 'Leg 3', color: '#EAB308' });
  const { networkStats, legRows } = home;
  expect(networkStats.ibo).toBeGreaterThan(0);
  expect(legRows.reduce((sum, leg) => sum + leg.ibo, 0)).toBe(networkStats.ibo);

  await updateProfile({ handle: 'selam-1' });
  expect(home.inviteLink('B')).toBe(`${address}/j/selam-1/B`);

  apiClient.base = `${address}/nowhere`;
  await home.loadDashboardStats();
  expect(home).toMatchObject({ networkStats, stats: { done: true, error: 'ዳታ መጫን አልተቻለም' } });
  page.closed();
  apiClient.base = `${address}/api`;
});
