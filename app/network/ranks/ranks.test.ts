/*
 * Runs the rank screens' states against a real test server and database, without drawing anything.
 * The first test feeds the parser odd answers; the others sign in through `open`, act as the
 * member would and compare what the state shows with what was stored. Server, session and
 * `rankService` are shared, so a later test finds the legs that an earlier one has placed, and
 * picks its legs from what it finds.
 */
import { expect, test, vi } from 'vitest';
import { today } from '../../../server/core/days';
import { sql } from '../../../server/core/sql';
import { startTestServer } from '../../../server/core/testServer';
import { apiClient } from '../../core/api';
import { setAppLanguage } from '../../core/language';
import { createState, Page, type PageState } from '../../core/page';
import { login } from '../../core/session';
import { snack } from '../../core/snack';
import { ChangeRankSheetState } from './ChangeRankSheet.state';
import { MyRankScreenState } from './MyRankScreen.state';
import { RankRequestsScreenState } from './RankRequestsScreen.state';
import { rankService } from './rankService';
import { parseMyRank, type RankRecruit, type RankRequest } from './ranks';

const { address, database, signIn } = await startTestServer();
apiClient.base = `${address}/api`;
// The expected messages below are the English ones.
setAppLanguage('en');

/**
 * Signs in before the state is made, as its first request is answered for the signed-in member.
 * `start` is awaited, so a test begins with the first answer already in place.
 */
async function open<State extends PageState>(StateClass: new (page: Page) => State, handle: string) {
  await login(handle, 'demo1234');
  const state = createState(StateClass, new Page({}));
  await state.start?.();
  return state;
}

test('whatever the server leaves out, the rank page can be drawn', () => {
  // Entries that are no objects are dropped, which is why the 5 leaves no recruit. The id '42'
  // becomes 42, while 'x42' is no number and becomes 0. Without a next rank all four legs count as
  // done.
  expect(parseMyRank({ next: null, legs: 'x', recruits: [5, { id: '42' }, { id: 'x42' }] })).toMatchObject({
    rank: { level: 1, emoji: '🌱', name: '' },
    next: undefined,
    need_level: 0,
    legs_done: 4,
    legs: [],
    recruits: [{ id: 42, leg: '', rank: { level: 1 } }, { id: 0 }],
  });
  // Values of the wrong type or out of range: level 9 is cut to 6 and level 0 raised to 1, while
  // the text '3' is read as a number.
  const rank = parseMyRank({
    rank: { level: 9 },
    next: { level: '3', need_rank: { level: 0 } },
    ladder: [{ level: 2, achieved: 1 }],
    recruits_locked: 'true',
    company_proof: 'x.jpg',
    company_pending: { rank: null },
  });
  expect(rank).toMatchObject({ rank: { level: 6 }, next: { level: 3 }, need_rank: { level: 1 }, legs_done: 0 });
  // Neither 1 nor the text 'true' passes for true.
  expect(rank).toMatchObject({ ladder: [{ achieved: false }], recruits_locked: false, company_proof: '' });
  expect(rank.company_pending?.rank).toEqual({ id: 0, code: '', name: '' });
});

test('a tapped leg shows at once; the last tap stays, and what the server refuses goes back', async () => {
  const state = await open(MyRankScreenState, 'ibo');
  const recruit = state.rank?.recruits.find((each) => !each.leg);
  if (!recruit) throw new Error('Nobody is to be placed');
  // Gives the recruit a report for today and the two days before, unless there is one already,
  // ahead of the rank check at the end of the taps.
  await database.rows(sql`
    insert into daily_reports (member_id, day, form, created_at)
    select ${recruit.id}, ${today} - n, 'ibo', now() - n * interval '1 day' from generate_series(0, 2) n on conflict do nothing`);
  // Both taps start before either is answered, so the second overwrites the first in `placing` and
  // D shows at once.
  const taps = ['A', 'D'].map((leg) => state.placeRecruitInLeg(recruit, leg));
  expect(state.legOf(recruit)).toBe('D');
  await Promise.all(taps);
  expect(state.rank?.recruits.find(({ id }) => id === recruit.id)?.leg).toBe('D');
  expect(state.rank?.rank).toMatchObject({ level: 2, name: 'Builder' });

  // A copy with an id that is not among the member's recruits. The server refuses it, and with the
  // tap gone from `placing` the leg on the copy, B, shows again.
  const stranger = { ...recruit, id: 1, leg: 'B' };
  await state.placeRecruitInLeg(stranger, 'C');
  expect(state.legOf(stranger)).toBe('B');
  expect(snack.message).toBe(`⚠️ ${recruit.name}: You can only place IBOs whom you recruited yourself.`);

  await login('trainee', 'demo1234');
  // The answer kept is still that of the previous member, and must not be shown to the one now
  // signed in.
  expect(rankService.answer).toBeUndefined();
});

test('a placement whose answer was lost is found again, and no late answer brings the old leg back', async () => {
  const state = await open(MyRankScreenState, 'ibo');
  const id = state.rank?.recruits[0]?.id;
  const recruit = () => state.rank?.recruits.find((each) => each.id === id) as RankRecruit;
  // The real function is taken before the spy is set; calling the global one inside the mock would
  // call the mock again.
  const { fetch } = globalThis;
  let arrive = () => {};
  // Lets the server answer the first question but holds the answer back until `arrive` is called,
  // so it carries the leg from before the placement.
  const calls = vi.spyOn(globalThis, 'fetch').mockImplementationOnce(async (...call) => {
    const answer = await fetch(...call);
    await new Promise<void>((resolve) => (arrive = resolve));
    return answer;
  });
  const late = rankService.fetchMyRank();
  // The server does store the placement, yet the app sees a lost connection. Reading is left
  // working, so the reload after the failure finds the new leg.
  calls.mockImplementation(async (url, request) => {
    const answer = await fetch(url, request);
    if (request?.method === 'POST') throw new TypeError('No connection');
    return answer;
  });
  const leg = recruit().leg === 'B' ? 'C' : 'B';
  await state.placeRecruitInLeg(recruit(), leg);
  await expect.poll(() => state.legOf(recruit())).toBe(leg);
  // The held answer belongs to an older turn than the reload, so `fetchMyRank` drops it and the
  // new leg stays.
  arrive();
  await late;
  expect(state.legOf(recruit())).toBe(leg);
  calls.mockRestore();
});

test('a recruit leaves the leg that the other phone has chosen only once that was seen', async () => {
  const state = await open(MyRankScreenState, 'ibo');
  const id = state.rank?.recruits[0]?.id;
  const recruit = () => state.rank?.recruits.find((each) => each.id === id) as RankRecruit;
  // Two legs other than the present one: from B they are A and C.
  const [theirs = '', own = ''] = ['A', 'B', 'C'].filter((leg) => leg !== recruit().leg);
  // A second session of the same member moves the recruit, and this page does not know of it yet.
  await (await signIn('ibo')).post('/rank/me.php', { action: 'assign_leg', user_id: id, leg: theirs });
  await state.placeRecruitInLeg(recruit(), own);
  expect(snack.message).toContain('This was changed elsewhere meanwhile.');
  await expect.poll(() => state.legOf(recruit())).toBe(theirs);
  // The same tap now passes, because the reload has shown the other phone's leg and the request
  // names it as seen.
  await state.placeRecruitInLeg(recruit(), own);
  expect(state.legOf(recruit())).toBe(own);

  // The page is read anew while the first of two taps is under way.
  const { fetch } = globalThis;
  // Holds the first tap's request while the page is read anew, which replaces the recruit objects,
  // and while a second tap back to the old leg is started. The 50 ms give that timer time to run
  // first.
  const calls = vi.spyOn(globalThis, 'fetch').mockImplementationOnce(async (...call) => {
    await state.loadMyRank();
    setTimeout(() => void state.placeRecruitInLeg(recruit(), own));
    await new Promise((resolve) => setTimeout(resolve, 50));
    return fetch(...call);
  });
  await state.placeRecruitInLeg(recruit(), theirs);
  // The second tap is not awaited, so an empty `placing` tells that both have ended.
  await expect.poll(() => state.placing.size).toBe(0);
  expect(state.legOf(recruit())).toBe(own);
  calls.mockRestore();
});

test('a request travels from its proof to the leader’s decision; one that was replaced meanwhile is read anew', async () => {
  const own = await open(MyRankScreenState, 'ibo');
  const rank = own.rank as NonNullable<typeof own.rank>;
  // Sends a request as the member and leaves them signed in, so the leader has to sign in again
  // afterwards. Each sheet is built on the `rank` read at the start, which is why 5, the step
  // after 4, is proposed both times.
  const send = async (id: string) => {
    await login('ibo', 'demo1234');
    const sheet = createState(ChangeRankSheetState, new Page({ rank }));
    expect(sheet.chosen, 'the step after the proven rank').toBe('5');
    sheet.chosen = id;
    await expect(sheet.submitCompanyRankChange()).rejects.toThrow('Pick a rank and an image');
    sheet.proof.show(new File([Buffer.from('ffd8ffe000104a46494600010100', 'hex')], 'proof.jpg'));
    expect(await sheet.submitCompanyRankChange()).toBe(true);
  };
  await send('7');
  const review = await open(RankRequestsScreenState, 'leader');
  const requestOf = (code: string) => review.list.items.find((item) => item.new.code === code) as RankRequest;
  // Keeps the first request as the leader saw it. The second one replaces it, so the number
  // waiting stays the same until the rejection takes one away.
  const [old, waiting] = [requestOf('CA'), review.pendingCount];
  await send('8');
  await login('leader', 'demo1234');
  await expect(review.decideRankRequest(old, 'approve')).rejects.toThrow('no longer waiting');
  // The failed approval reloads the list by itself, and the replacing request appears without a
  // further call.
  await expect.poll(() => requestOf('AL')).toBeDefined();
  await review.decideRankRequest(requestOf('AL'), 'reject', 'Too dark');
  expect([review.pendingCount, requestOf('AL')]).toEqual([waiting - 1, undefined]);
  await review.switchRequestsTab('done');
  expect(review.list.items[0]).toMatchObject({ name: 'ዳዊት አለሙ', status: 'rejected', note: 'Too dark' });

  const refused = (await open(MyRankScreenState, 'ibo')).rank as typeof rank;
  const chosenFor = (of: typeof rank) => createState(ChangeRankSheetState, new Page({ rank: of })).chosen;
  // The ranks read before the requests still propose 5; those read after the rejection propose 8,
  // the rank that was declined, so that it can be sent again.
  expect([rank.company?.id, chosenFor(rank), chosenFor(refused)]).toEqual([4, '5', '8']);
});
