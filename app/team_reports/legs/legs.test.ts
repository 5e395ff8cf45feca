/*
 * Runs the states of the leg reports against a real test server with its database, and checks that
 * phone and server agree on choices, order and freshness. Each state is made by createState on a
 * Page, started, and then read the way its screen would read it. All tests share one server, one
 * database, the base address of apiClient and the session, and they run in order: the second test
 * relies on the login of the first, and rows that one inserts or changes stay for those after it.
 * Whatever a test stubs or points elsewhere it must therefore put back.
 */
import { expect, test, vi } from 'vitest';
import type { Json } from '../../../common/json';
import { prospectBuckets } from '../../../common/prospects/buckets';
import { prospectOrders } from '../../../common/team_reports/prospectOrders';
import { sql } from '../../../server/core/sql';
import { startTestServer } from '../../../server/core/testServer';
import { apiClient, apiGet, apiPost } from '../../core/api';
import { createState, Page } from '../../core/page';
import { login } from '../../core/session';
import { FourLegsReportScreenState } from './FourLegsReportScreen.state';
import { LegDetailScreenState } from './LegDetailScreen.state';
import { chooseProspects } from './TeamProspects';

const { address, database } = await startTestServer();
// Pointing this base at a path that answers no API call is how the tests below play a lost
// network.
apiClient.base = `${address}/api`;

test('the phone chooses among prospects as the server does', async () => {
  await login('leader', 'demo1234');
  const ask = (query: Json) => apiGet('/v1/network/leg_report.php?action=prospects', { leg: 1, ...query });
  const { prospects, total } = await ask({});
  expect(prospects.length).toBeGreaterThan(100);
  // The comparison only means something when the phone holds the leg's whole set. Were some left
  // on the server, chooseProspects could not find them.
  expect(prospects).toHaveLength(total);
  const [{ owner_id, full_name, phone }] = prospects;
  // Each order and each bucket is tried alone, then an owner together with appt, which also drops
  // prospects without an appointment. The name search is three letters in capitals with spaces
  // around them, so case and outer spaces must not matter on either side. The last wish should
  // find nobody.
  const wishes = [
    ...prospectOrders.map((order) => ({ order })),
    ...prospectBuckets.map((bucket) => ({ bucket })),
    { owner: String(owner_id), order: 'appt' as const },
    { search: ` ${full_name.slice(1, 4).toUpperCase()} ` },
    { search: `0${phone.slice(4, 9)}` },
    { search: 'nobody' },
  ];
  for (const wish of wishes) {
    // The wish is spread last, so what it names replaces the defaults and the rest stays unchosen.
    const whole = { bucket: undefined, owner: '', search: '', order: 'due' as const, ...wish };
    const { owner, ...query } = whole;
    const found = await ask({ ...query, owner_id: owner || undefined });
    // The wish stands on both sides so that a failure shows which one it was. Comparing whole
    // arrays checks the order too, not just who was found.
    expect([wish, chooseProspects(prospects, whole)]).toEqual([wish, found.prospects]);
  }
});

test('a leg’s report keeps the choice when it is read again, and asks the server where not all prospects are here', async () => {
  const state = createState(LegDetailScreenState, new Page({ legNumber: 1 }));
  apiClient.base = `${address}/nowhere`;
  await state.start();
  // Nothing was read before, so there is no last answer to fall back on: the reading isn't done
  // and has an error text.
  expect(state.loading).toMatchObject({ done: false, error: expect.stringMatching(/./) });
  apiClient.base = `${address}/api`;
  await state.loadLegDetail();
  const { prospects, stats } = state;
  state.openTab('prospects');
  await vi.waitFor(() => expect(prospects.loading.done).toBe(true));
  expect(prospects.counts).toEqual(stats.by_status);
  prospects.bucket = 'called';
  const called = prospects.chosen;
  // All prospects are here, so this total is counted on the phone from the filtered list and has
  // to match the server's own count of the group.
  expect(called?.total).toBe(Number(stats.by_status.called));
  await state.refresh();
  expect(prospects.chosen).toEqual(called);

  // Opened again without a network, the page has what it said last.
  apiClient.base = `${address}/nowhere`;
  // A new state knows nothing of the bucket chosen in the first one, so the total expected below
  // is that of all prospects.
  const again = createState(LegDetailScreenState, new Page({ legNumber: 1, tab: 'prospects' as const }));
  await again.start();
  expect(again).toMatchObject({ stats, loading: { done: true, error: expect.stringMatching(/./) } });
  expect(again.prospects.chosen?.total).toBe(stats.prospects);
  apiClient.base = `${address}/api`;

  // Three prospects with the counts of the whole leg make isAllHere false. As the bucket is still
  // chosen, take ends by asking the server.
  prospects.take({ prospects: called?.prospects.slice(0, 3), by_status: stats.by_status });
  // The answer is still on its way, and what was found before belongs to another query.
  expect(prospects.chosen).toBeUndefined();
  await vi.waitFor(() => expect(prospects.chosen).toEqual({ ...called, query: expect.anything() }));
  // With no choice left the first three are shown at once, beside the total from the counts.
  prospects.bucket = undefined;
  expect(prospects.chosen).toMatchObject({ prospects: { length: 3 }, total: stats.prospects });
});

test('of the four legs one stands out each way, and a score stays within its bar', async () => {
  const state = createState(FourLegsReportScreenState, new Page({}));
  const leg = (number: number, score: number) => ({ leg: number, score, stats: { members: '3' } });
  // The scores lie outside 0 to 100 on purpose: 130 has to become 100 and -5 has to become 0.
  // Members comes as text and must be read as a number.
  const answer = { legs: [leg(1, 130), leg(2, -5)], strongest: 1, weakest: 2 };
  vi.stubGlobal('fetch', async () => Response.json({ success: true, ...answer }));
  const marks = async () => {
    await state.loadLegsOverview();
    return state.legs.map((each) => [each.score, each.stats.members, state.markOf(each)]);
  };
  expect(await marks()).toEqual([
    [100, 3, 'strongest'],
    [0, 3, 'weakest'],
  ]);
  // The stub spreads answer anew for each request, so this change reaches the next reading. Leg 1
  // is now both, and strongest wins; leg 2 has no mark.
  answer.weakest = 1;
  expect((await marks()).map(([, , mark]) => mark)).toEqual(['strongest', undefined]);
  vi.unstubAllGlobals();
});

test('a report is read anew when the phone comes out of the pocket after a while, or something was saved above it', async () => {
  await login('leader', 'demo1234');
  const phone = Object.assign(new EventTarget(), { visibilityState: 'visible' });
  vi.stubGlobal('document', phone);
  const { page, start } = createState(FourLegsReportScreenState, new Page({}));
  await start();
  // Watched only after the start, so the first reading isn't counted. The requests still go
  // through to the server.
  const asked = vi.spyOn(globalThis, 'fetch');
  const comeBack = () => phone.dispatchEvent(new Event('visibilitychange'));
  comeBack();
  expect(asked).not.toHaveBeenCalled();
  // Below another page, it waits until it is seen.
  page.covered = true;
  // The spy still passes calls on while its argument is worked out, so the clock stops at ten
  // minutes from now.
  vi.spyOn(Date, 'now').mockReturnValue(Date.now() + 600_000);
  comeBack();
  expect(asked).not.toHaveBeenCalled();
  page.covered = false;
  await vi.waitFor(() => expect(asked).toHaveBeenCalledOnce());
  comeBack();
  expect(asked).toHaveBeenCalledOnce();
  page.covered = true;
  // Saving is a request itself: one reading before, this one, and the reading it causes make
  // three.
  await apiPost('/v1/goals/save.php', { goal_type: 'monthly', sales: 7 });
  page.covered = false;
  await vi.waitFor(() => expect(asked).toHaveBeenCalledTimes(3));
  vi.restoreAllMocks();
  vi.unstubAllGlobals();
});

test('whom to call stands in one order everywhere, newcomers and trainees of the hub among them', async () => {
  const { id } = await login('leader', 'demo1234');
  // Both newcomers stand directly below the leader, in legs 3 and 5. They joined four days ago and
  // have sent nothing, so they are due for a call.
  await database.rows(sql`
    insert into members (full_name, email, password, referral_code, role, sponsor_id, leg, upline, legs, created_at)
    select 'New', place || '@example.org', '', place, 'ibo', id, place, upline || id, legs || place, now() - interval '4 days'
    from members, unnest(array[3, 5]) place where id = ${id}`);
  const overview = createState(FourLegsReportScreenState, new Page({}));
  await overview.start();
  const { data } = await apiGet('/v1/network/members.php?list=1');
  const dashboard = data.filter((each: Json) => each.call_for).map((each: Json) => each.user_id);
  expect(overview.toCall.total).toBe(dashboard.length);
  expect(overview.toCall.people.map((each) => each.user_id)).toEqual(dashboard.slice(0, 3));

  const leg = createState(LegDetailScreenState, new Page({ legNumber: 3 }));
  await leg.start();
  leg.openCalls();
  const { list, toCall } = leg.members;
  // Nothing here loads a further page, so everybody to call in this leg has to fit on the first.
  await vi.waitFor(() => expect(list.items).toHaveLength(toCall.total));
  expect(list.items.slice(0, 3).map(({ member }) => member)).toEqual(toCall.people);
});

test('a list of whom to call misses nobody when others report meanwhile, and is read again once it has grown old', async () => {
  const { id } = await login('leader', 'demo1234');
  const added = await database.rows(sql`
    insert into members (full_name, email, password, referral_code, role, sponsor_id, leg, upline, legs, created_at)
    select 'Silent', 's' || n || '@example.org', '', 's' || n, 'ibo', id, 4, upline || id, legs || 4, now() - interval '5 days'
    from members, generate_series(1, 150) n where id = ${id} returning id`);
  const open = async () => {
    const leg = createState(LegDetailScreenState, new Page({ legNumber: 4 }));
    await leg.start();
    leg.openCalls();
    await vi.waitFor(() => expect(leg.members.list.loading).toMatchObject({ busy: false, old: false }));
    return leg;
  };
  const leg = await open();
  const { list } = leg.members;
  const idsOf = () => list.items.map((each) => each.id);
  const gone: number[] = [];
  // Takes members off the list of calls by letting them join just now. Places count in the list as
  // loaded, -1 being its last, and the ids are read before the rows change.
  const leave = async (...places: number[]) => {
    const ids = places.map((place) => Number(idsOf().at(place)));
    gone.push(...ids);
    await database.rows(sql`update members set created_at = now() where id = any(${ids}::int[])`);
  };
  expect(idsOf()).toHaveLength(50);
  // One of the first 50 drops out before the next page is read. Pages counted by position alone
  // would now skip somebody.
  await leave(4);
  await list.loadMore();
  await leave(-1, 7, 8);
  while (!list.isWhole) await list.loadMore();
  expect(new Set(idsOf()).size).toBe(idsOf().length);
  // Those who left had been loaded already, so all 150 must be there, and none twice.
  expect(idsOf()).toEqual(expect.arrayContaining(added.map((each) => each.id)));

  leg.openTab('report');
  await leg.refresh();
  // The members tab is out of view, so its list is only marked old and still shows who has left.
  expect(idsOf()).toContain(gone[0]);
  leg.openTab('members');
  await vi.waitFor(() => expect(idsOf()).toHaveLength(leg.members.toCall.total));
  expect(idsOf()).not.toContain(gone[0]);
  // Opened again, it is as long as it was.
  expect((await open()).members.list.items).toHaveLength(idsOf().length);

  // Once nobody is left to call, everybody is shown again.
  await database.rows(sql`update members set created_at = now()`);
  await leg.refresh();
  await vi.waitFor(() => expect(leg.members.list.items.length).toBe(50));
});
