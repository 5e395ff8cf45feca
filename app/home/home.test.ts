import { expect, test, vi } from 'vitest';
import { wallClock } from '../../common/clock';
import { legScore, legStatus } from '../../common/network/legScore';
import { sql } from '../../server/core/sql';
import { startTestServer } from '../../server/core/testServer';
import { apiClient, apiPost } from '../core/api';
import { createState, Page } from '../core/page';
import { login, updateProfile } from '../core/session';
import { lists } from '../messenger/lastSeen';
import { invitationLink } from '../network/invitation';
import { myLegs } from '../network/myLegs';
import { pause } from '../platform/pause';
import { fetchAhead } from './fetchAhead';
import { HomeScreenState } from './HomeScreen.state';

const { address, database } = await startTestServer();
apiClient.base = `${address}/api`;

test('a leg is good, fair or low by its reports, performance and sales', () => {
  const cases = [
    [30, 100, 60_000, 'good'],
    [0, 200, 0, 'good'],
    [0, 114, 0, 'fair'], // 39.9
    [90, 0, 0, 'fair'],
    [15, 20, 0, 'low'],
  ] as const;
  for (const [reports, performance, sales, status] of cases)
    expect(legStatus(legScore({ reports, performance, sales }))).toBe(status);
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
  expect(home).toMatchObject({ roleLabel: 'ሊደር', isLeader: true, isTrainee: false });
  expect(myLegs.of(2)).toMatchObject({ name: 'ንስር', color: '#112233' });
  expect(myLegs.nameOf(3)).toBe('ሌግ C');
  const { networkStats, legRows } = home;
  expect(networkStats.ibo).toBeGreaterThan(0);
  expect(legRows.reduce((sum, leg) => sum + leg.ibo, 0)).toBe(networkStats.ibo);

  await updateProfile({ handle: 'selam-1' });
  expect(invitationLink(2)).toBe(`${address}/j/selam-1/B`);

  apiClient.base = `${address}/nowhere`;
  await home.loadDashboardStats();
  expect(home).toMatchObject({ networkStats, stats: { done: true, error: 'ዳታ መጫን አልተቻለም' } });
  page.closed();
  apiClient.base = `${address}/api`;
});

test('whoever comes back to the home finds what was saved meanwhile, and never yesterday’s figures under today’s name', async () => {
  vi.useFakeTimers({ toFake: ['Date'] });
  await login('leader@example.org', 'demo1234');
  const page = new Page({ role: 'leader' });
  const home = createState(HomeScreenState, page);
  home.start();
  await vi.waitFor(() => expect(home.recognition.strip.loading.done && home.stats.done).toBe(true));
  const asked = vi.spyOn(globalThis, 'fetch');
  const figuresAsked = () => asked.mock.calls.filter(([address]) => String(address).includes('network/stats')).length;

  page.covered = true;
  page.covered = false;
  expect(figuresAsked()).toBe(0);

  const { prospect } = home.networkStats;
  page.covered = true;
  const appointment_date = wallClock(new Date(Date.now() + 86_400_000));
  const add = (full_name: string, phone: string) =>
    apiPost('/v1/prospect/create.php', { full_name, phone, appointment_date });
  await add('Chaltu', '0911223344');
  expect(figuresAsked()).toBe(0);
  page.covered = false;
  await vi.waitFor(() => expect(home.networkStats.prospect).toBe(prospect + 1));
  // The answer to what was sent in leaving a form comes when the home is there already.
  await add('Abdi', '0911223345');
  await vi.waitFor(() => expect(home.networkStats.prospect).toBe(prospect + 2));

  expect(home.recognition.dayText).toBe('ዛሬ');
  await home.today.load();
  apiClient.base = 'http://127.0.0.1:1/api';
  vi.setSystemTime(Date.now() + 86_400_000);
  expect(home.recognition.dayText).toBe('ትናንት');
  expect(home.today.isKnown).toBe(false);
  page.closed();
  apiClient.base = `${address}/api`;
  vi.useRealTimers();
  asked.mockRestore();
});

test('who opens another page right after the first sign-in gets the chats onto the phone when they are back', async () => {
  await login('ibo', 'demo1234');
  const page = new Page({});
  page.covered = true;
  const fetched = fetchAhead(page, false);
  expect(await Promise.race([fetched, pause(1500).then(() => 'waits')])).toBe('waits');
  page.covered = false;
  await fetched;
  expect(lists.atOnce()).toBeDefined();
});
