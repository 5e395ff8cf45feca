/*
 * Runs the screens' states against a real test server and checks that they agree with each other
 * and with what the server keeps. The tests share one server and one `apiClient`, so a login
 * replaces the one before it, and what a test writes stays there for the next. A test that needs
 * the server therefore logs in first and builds its states afterwards.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { startTestServer } from '../../server/core/testServer';
import { apiClient } from '../core/api';
import { createState, Page } from '../core/page';
import { login } from '../core/session';
import { AdminDashboardScreenState, memberRoles } from './AdminDashboardScreen.state';
import { ContentAccessCardState } from './ContentAccessCard.state';
import { ContentAccessRequestsPageState, requestAgeText } from './ContentAccessRequestsPage.state';
import { HomeScreenState } from './HomeScreen.state';
import { NetworkStatsScreenState } from './NetworkStatsScreen.state';
import { hasWebAdmin, openWebAdmin } from './webAdmin';

const { address } = await startTestServer();
// Some tests end by pointing the client at an address that fails, so each one starts by setting it
// right.
beforeEach(() => void (apiClient.base = `${address}/api`));

test('home, network statistics and admin dashboard count the same people, for a leader and for everybody', async () => {
  // The leader sees a part of the people and the admin everybody, but the three screens must agree
  // in both cases.
  for (const [name, isGlobal] of [
    ['leader', false],
    ['admin', true],
  ] as const) {
    await login(name, 'demo1234');
    const home = createState(HomeScreenState, new Page({ role: 'leader' }));
    const statistics = createState(NetworkStatsScreenState, new Page({}));
    const admin = createState(AdminDashboardScreenState, new Page({}));
    await Promise.all([home.loadDashboardStats(), statistics.start(), admin.start()]);
    const { overview } = admin;
    const { ibo, trainee, prospect, members } = home.networkStats;
    expect(overview).toMatchObject({ isGlobal, ibos: ibo, trainees: trainee, prospects: prospect });
    // The list's total under each filter must equal the overview's figure for that role.
    for (const role of memberRoles) {
      admin.roleFilter = role;
      await admin.loadMembers();
      // The role stands on both sides so that a failure names it.
      expect([role, admin.members.total]).toEqual([role, overview.members[role]]);
    }
    expect(overview.members).toMatchObject({ all: members, ibo, trainee });
    expect(statistics.figures).toMatchObject({ total_ibo: ibo, total_trainee: trainee, total_prospect: prospect });
    expect(statistics.legs).toEqual(home.legRows);
    // The list stops at ten: 7 members give 7 rows, 25 give 10.
    expect(statistics.members).toHaveLength(Math.min(10, members));
  }
});

test('members are found by name, mail and phone, and called by digits only', async () => {
  await login('admin', 'demo1234');
  const admin = createState(AdminDashboardScreenState, new Page({}));
  await admin.start();
  const found = async (search: string, role: typeof admin.roleFilter = 'all') => {
    Object.assign(admin, { search, roleFilter: role });
    await admin.loadMembers();
    return admin.members.items.map((member) => member.full_name);
  };
  // The spy still lets requests through and just counts them.
  const asked = vi.spyOn(globalThis, 'fetch');
  // Each pause is shorter than the screen's own delay before it searches, so of the four texts
  // only the last may reach the server.
  for (const typed of ['a', 'ab', 'abd', 'abdi gem']) {
    admin.search = typed;
    await new Promise((resolve) => setTimeout(resolve, 150));
  }
  await vi.waitFor(() => expect(admin.members.items).toMatchObject([{ full_name: 'Abdi Gemechu' }]));
  expect(asked).toHaveBeenCalledOnce();
  asked.mockRestore();

  expect(await found(' ABDI gem', 'leader')).toEqual(['Abdi Gemechu']);
  // Taken from the row that the search above has just left in the list, so this line must follow
  // it. Seven digits show that a part of the number is enough.
  const phone = admin.members.items[0]?.phone.slice(-7) ?? '-';
  expect(await found('LEADER2@')).toEqual(['Abdi Gemechu']);
  expect(await found(phone)).toEqual(['Abdi Gemechu']);
  expect(await found('abdi gem', 'trainee')).toEqual([]);

  vi.stubGlobal('location', { href: '' });
  admin.callMember('+251 911-22 33 44;ext=1<script>');
  // The plus and the digits stay, even the 1 of `ext=1`, which ends up last; spaces, signs and
  // letters go.
  expect(location.href).toBe('tel:+2519112233441');
  const open = vi.fn(() => ({}));
  vi.stubGlobal('open', open);
  expect(hasWebAdmin()).toBe(true);
  await openWebAdmin();
  expect(open).toHaveBeenCalledWith(
    expect.stringMatching(`^${address}/admin/enter\\?ticket=[0-9a-f]{64}&lang=am$`),
    '_blank',
  );
  // The real globals must be back before the test goes on.
  vi.unstubAllGlobals();

  const before = admin.overview;
  apiClient.base = `${address}/nowhere`;
  await admin.loadAdminOverview();
  expect(admin.loading.error).not.toBe('');
  // `toBe` asks for the very same object: a failed load leaves the old figures in place.
  expect(admin.overview).toBe(before);
});

test('a leader asks for an area; what the super admin decides shows on the leader’s card', async () => {
  // Each call logs in again and builds a new state, so what it shows was read from the server and
  // not remembered.
  const card = async () => {
    await login('leader', 'demo1234');
    const state = createState(ContentAccessCardState, new Page({ area: 'presentation' as const }));
    await state.start();
    return state;
  };
  // Leaves the admin logged in, and reads `leader`, which is set further down, so it can be called
  // only after that.
  const decide = async (approve: boolean) => {
    await login('admin', 'demo1234');
    const requests = createState(ContentAccessRequestsPageState, new Page({}));
    // `all` is needed because the second decision is about a request that is no longer pending.
    await requests.select('all');
    const request = requests.list.items.find((each) => each.key === `presentation_${leader}`);
    if (!request) throw new Error('no request');
    await requests.decideContentAccess(request, approve);
    await requests.select('pending');
    expect(requests.list.items.map((each) => each.key)).not.toContain(request.key);
    return request;
  };

  const first = await card();
  const leader = apiClient.currentUser?.id;
  expect([first.isShown, first.status]).toEqual([true, 'none']);
  await first.requestContentAccess('ለቡድኔ');
  expect(first.status).toBe('requested');
  // The request handed back still has the status it was found with, from before the decision.
  expect(await decide(true)).toMatchObject({ note: 'ለቡድኔ', status: 'requested' });
  expect((await card()).isShown).toBe(false);
  // Refusing after an approval takes the access away, so the card returns with `revoked` and not
  // `none`.
  await decide(false);
  const last = await card();
  expect([last.isShown, last.status]).toEqual([true, 'revoked']);

  apiClient.base = `${address}/nowhere`;
  await expect(last.requestContentAccess('')).rejects.toThrow(/./);
  expect(last.status).toBe('revoked');

  apiClient.base = `${address}/api`;
  await login('ibo', 'demo1234');
  const other = createState(ContentAccessCardState, new Page({ area: 'presentation' as const }));
  await other.start();
  expect(other.isShown).toBe(false);
});

test('a request’s age is told in minutes, hours or days', () => {
  // One moment serves both ends, so the time the test takes cannot shift an age over a limit.
  const now = new Date();
  const age = (minutes: number) => requestAgeText(new Date(now.getTime() - minutes * 60_000), now);
  // Ages are rounded down but never below one minute, so 1.5 and even -5 give 1. At 60 minutes
  // hours begin and at 1440 days; 1439 is still 23 hours.
  expect([-5, 1.5, 59, 60, 1439, 1440].map(age)).toEqual(['1 ደቂቃ', '1 ደቂቃ', '59 ደቂቃ', '1 ሰዓት', '23 ሰዓት', '1 ቀን']);
});
