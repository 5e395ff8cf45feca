/*
 * Plays the path of first steps through against a started test server and its database: first the
 * home, then the member's card, then the leader's tracker. It is one continuous story, in which
 * each part needs the rows and the login that the part before has left. `fetch` is spied on but
 * not replaced, so requests are counted and still go out.
 */
import { expect, test, vi } from 'vitest';
import { wallClock } from '../../../common/clock';
import { addMember } from '../../../server/core/members';
import { hashPassword } from '../../../server/core/passwords';
import { sql } from '../../../server/core/sql';
import { startTestServer } from '../../../server/core/testServer';
import { apiClient, apiPost } from '../../core/api';
import { createState, Page } from '../../core/page';
import { login } from '../../core/session';
import { HomeScreenState } from '../../home/HomeScreen.state';
import { FirstStepsPageState } from './FirstStepsPage.state';
import { TeamTrackerPageState } from './TeamTrackerPage.state';

/**
 * Awaited at the top of the module, so the server runs and the client knows its address before the
 * test begins.
 */
const { address, database } = await startTestServer();
apiClient.base = `${address}/api`;

test('a newcomer’s home leads on as soon as something was done; it asks nothing for who has long begun', async () => {
  const leader = await login('leader', 'demo1234');
  const email = 'hanna@example.org';
  const password = await hashPassword('demo1234');
  const id = await addMember(database, {
    full_name: 'Hanna',
    email,
    password,
    role: 'ibo',
    sponsor_id: leader.id,
    leg: 2,
  });
  const asked = vi.spyOn(globalThis, 'fetch');
  const homeOf = async (name: string) => {
    await login(name, 'demo1234');
    // Cleared after the login, so that only what the home itself asks is counted.
    asked.mockClear();
    const home = createState(HomeScreenState, new Page({ role: 'ibo' }));
    await home.loadDashboardStats();
    return home;
  };
  const stepsAsked = () => asked.mock.calls.filter(([to]) => String(to).includes('onboarding')).length;
  const busy = await homeOf('ibo');
  expect([busy.firstSteps, busy.firstStepsRoom]).toEqual([undefined, 0]);
  expect(stepsAsked()).toBe(0);

  const home = await homeOf(email);
  await vi.waitFor(() => expect(home.firstSteps).toBeDefined()); // the card's code comes first
  await vi.waitFor(() => expect(stepsAsked()).toBe(1));

  const card = createState(FirstStepsPageState, new Page({}));
  await card.load();
  expect(card.steps).toMatchObject({ stage: 'dream', target: 150, leads: false });
  // One dream completes the first step, while one prospect of 150 leaves the second open: the
  // stage moves on by exactly one.
  await database.rows(sql`insert into dreams (member_id, title) values (${id}, 'A house')`);
  await apiPost('/v1/prospect/create.php', {
    full_name: 'Chaltu',
    phone: '0911223344',
    appointment_date: wallClock(new Date(Date.now() + 86_400_000)),
  });
  await card.load();
  expect(card.steps).toMatchObject({ stage: 'prospects', prospects: 1, done: { dream: true, prospects: false } });

  await login('leader', 'demo1234');
  const tracker = createState(TeamTrackerPageState, new Page({}));
  await tracker.start();
  for (const filter of ['all', 'inactive', 'prospects', 'trainee'] as const) {
    tracker.filter = filter;
    // The count comes from the server's summary and the rows from the filter in the page, so this
    // proves that both follow the same rules.
    expect(tracker.shownMembers).toHaveLength(tracker.countOf(filter));
  }
  const row = tracker.list.people.find((member) => member.id === id);
  expect(row).toMatchObject({ stage: 'prospects', prospects: 1, activeToday: true, remindedToday: false });
  if (!row) return;
  // A reminder to the leader's own id doesn't succeed, and what has failed must not be noted as
  // sent.
  await tracker.remind({ ...row, id: leader.id });
  expect(tracker.reminded.size).toBe(0);
  await tracker.remind(row);
  expect(tracker.isReminded(row)).toBe(true);
  // 86,400,000 ms are one day. The row was read before the reminder and its own flag is still
  // false, so the noted day alone decides.
  vi.setSystemTime(Date.now() + 86_400_000);
  expect(tracker.isReminded(row)).toBe(false); // tomorrow they can be reminded again
  vi.useRealTimers();
  asked.mockRestore();
});
