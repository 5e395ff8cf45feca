import { expect, test, vi } from 'vitest';
import { startTestServer } from '../../../server/core/testServer';
import { apiClient } from '../../core/api';
import { createState, Page } from '../../core/page';
import { login } from '../../core/session';
import { filterMembers, parseTeamMember } from './members';
import { NetworkMembersScreenState } from './NetworkMembersScreen.state';

const { address } = await startTestServer();
apiClient.base = `${address}/api`;

test('a member is found by leg, role, name, id and phone, however it is written', () => {
  const member = (user_id: string, role: string, leg_number: number, full_name: string, call_for = '') =>
    parseTeamMember({ user_id, role, leg_number, full_name, call_for, status: 'active', phone: `+251 911 ${user_id}` });
  const members = [
    member('12', 'ibo', 1, 'Chaltu Bekele'),
    member('13', 'ibo', 2, 'ዳዊት አለሙ', 'report'),
    member('14', 'trainee', 1, 'Abdi Gemechu'),
    member('15', 'leader', 1, 'Boru Jirata'),
  ];
  const cases = [
    ['all', '', '12 13 14 15'],
    ['call', '', '13'],
    ['ibo', '', '12 13'],
    [1, '', '12 14 15'],
    ['trainee', '', '14'],
    ['all', ' CHALTU ', '12'],
    ['all', 'ዳዊት', '13'],
    ['all', '15', '15'],
    ['all', '911 1', '12 13 14 15'],
    ['all', '0911 12', '12'],
    ['all', 'x911', ''],
    ['trainee', 'chaltu', ''],
  ] as const;
  for (const [chip, search, ids] of cases) {
    const found = filterMembers(members, chip, search).map((each) => each.user_id);
    expect([chip, search, found.join(' ')]).toEqual([chip, search, ids]);
  }
});

test('a failure never looks like an empty team, and what was read before stays; the next member begins anew', async () => {
  await login('leader', 'demo1234');
  const open = () => createState(NetworkMembersScreenState, new Page({}));
  apiClient.base = `${address}/nowhere`;
  const first = open();
  await first.start();
  expect(first.list.shown).toMatchObject({ done: false, error: expect.stringMatching(/./) });

  apiClient.base = `${address}/api`;
  await first.loadNetworkMembers();
  const { people } = first.list;
  expect(people.length).toBeGreaterThan(20);
  expect(first.countOf('all')).toBe(people.filter((each) => each.status === 'active').length);

  apiClient.base = `${address}/nowhere`;
  const again = open();
  expect(again.list.people).toBe(people);
  await again.start();
  expect(again.list).toMatchObject({ people, shown: { done: true, error: expect.stringMatching(/./) } });
  apiClient.base = `${address}/api`;

  await login('leader2', 'demo1234');
  expect(open().list.people).toEqual([]);
});

test('a long list shows its top while the rest is on its way', async () => {
  await login('admin', 'demo1234');
  const everybody = Array.from({ length: 250 }, (_, place) => ({ user_id: place + 1, full_name: `Member ${place}` }));
  const asked: string[] = [];
  vi.stubGlobal('fetch', async (url: URL) => {
    asked.push(url.search);
    const [limit, offset] = ['limit', 'offset'].map((key) => Number(url.searchParams.get(key)));
    // The server sends at most 200 at once.
    const data = everybody.slice(offset, (offset ?? 0) + Math.min(limit || 200, 200));
    return Response.json({ success: true, data, total: everybody.length, summary: { members: 250 } });
  });
  const state = createState(NetworkMembersScreenState, new Page({}));
  const loaded = state.loadNetworkMembers();
  await loaded;
  expect([state.list.people.length, state.list.isWhole, state.countOf('all')]).toEqual([100, false, 250]);
  await vi.waitFor(() => expect(state.list.isWhole).toBe(true));
  expect(state.list.people.map((each) => each.user_id)).toEqual(everybody.map((each) => String(each.user_id)));
  expect(asked).toHaveLength(3);
  vi.unstubAllGlobals();
});
