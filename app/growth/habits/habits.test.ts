/*
 * Checks first how a habit record is read and its days are counted, then drives HabitsScreenState
 * against a running test server. The member's test goes from plan to check-ins, through lost
 * connections and a page left open. The leader's test follows a struggle from the member to the
 * mentor and the reply back. Ages are made by moving dates in the database, not by changing the
 * clock.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { sql } from '../../../server/core/sql';
import { startTestServer } from '../../../server/core/testServer';
import { apiClient } from '../../core/api';
import { ask } from '../../core/ask';
import { createState, Page } from '../../core/page';
import { login } from '../../core/session';
import { snack } from '../../core/snack';
import { withoutAnswers } from '../../core/testPhone';
import { showTextSheet } from '../../ui/TextSheet';
import { HabitsScreenState } from './HabitsScreen.state';
import { currentHabitDay, isFinished, isOwn, milestonePercent, openYesterday, parseHabitChallenge } from './habits';

// Both wait for somebody to tap or type, so the tests decide their answers.
vi.mock('../../core/ask', () => ({ ask: vi.fn() }));
vi.mock('../../ui/TextSheet', () => ({ showTextSheet: vi.fn() }));

/**
 * Started once for the file: rows that one test leaves are there for the next.
 */
const { address, database } = await startTestServer();
apiClient.base = `${address}/api`;
// Gives fetch back even when a test fails before its own mockRestore.
afterEach(() => void vi.restoreAllMocks());

/**
 * Each call logs in and builds a new page and state, so opening twice for one member acts like a
 * restarted app.
 */
async function open(member: string) {
  await login(member, 'demo1234');
  const state = createState(HabitsScreenState, new Page({}));
  await state.start();
  return state;
}
const daysAgo = (days: number) => new Date(Date.now() - days * 86_400_000).toISOString();

test('a record is read however little of it arrives', () => {
  // A length that cannot be read becomes 90, and a reply that is no object is dropped. Without a
  // start date the count begins at day 1, whose yesterday would be day 0 and is not offered.
  const bare = parseHabitChallenge({ totalDays: '', checkHistory: [], leaderReply: 'Go on' });
  expect(bare).toMatchObject({ totalDays: 90, checkHistory: {}, leaderReply: undefined });
  expect([currentHabitDay(bare), openYesterday(bare), isFinished(bare)]).toEqual([1, undefined, false]);
  const habit = parseHabitChallenge({
    startDate: daysAgo(3),
    totalDays: '30',
    oldHabitActions: ['Walk', '', '  ', 7],
    checkHistory: { 2: 'yes' },
    bestStreak: 30,
  });
  expect(habit).toMatchObject({ totalDays: 30, oldHabitActions: ['Walk', '7'] });
  // Without a dayIndex, three days since the start make today day 4. Day 3 has no answer in the
  // history, so it is still open.
  expect([currentHabitDay(habit), openYesterday(habit)]).toEqual([4, 3]);
  // The best streak of 30 is over 21, so it is cut to 100; 3000 / 66 and 3000 / 90 are rounded
  // down to 45 and 33.
  expect([21, 66, 90].map((days) => milestonePercent(days, habit))).toEqual([100, 45, 33]);
  // Day 31 of 30 is finished, yet day 30 can still be answered as yesterday; on day 32 that has
  // passed. The habit counts as own from 0.8 × 30 = 24 times yes.
  const over = { ...habit, dayIndex: 31 };
  expect([isFinished(over), isOwn(over), openYesterday(over)]).toEqual([true, false, 30]);
  expect([isOwn({ ...over, totalYes: 24 }), openYesterday({ ...over, dayIndex: 32 })]).toEqual([true, undefined]);
  // Read yesterday as day 7, it is day 8 today without asking the server.
  expect(currentHabitDay({ ...over, dayIndex: 7, readOn: daysAgo(1) })).toBe(8);
});

test('a plan is written, answered for, and replaced by the next', async () => {
  const state = await open('ibo');
  vi.mocked(ask).mockResolvedValue(true);
  await state.confirmHabitRestart();
  // Nothing is written yet, so going back is not held up. It is further down, once an unsaved plan
  // exists.
  expect([state.isPlanning, state.page.beforeBack?.()]).toEqual([true, false]);
  state.plan.newHabit = 'ማንበብ';
  await state.loadHabit(); // pulled down
  expect(state.isPlanning).toBe(true);
  // The phone has ended the app.
  await vi.waitFor(async () => expect(await open('ibo')).toMatchObject({ isPlanning: true, plan: state.plan }));
  await state.createHabitChallenge();
  expect(snack.message).toBe('የድሮውንም የአዲሱንም ልማድ ይጻፉ');
  state.plan.oldHabit = 'ስልክ';

  // Every request fails until mockRestore. The form must stay open with its text, so that the same
  // call succeeds afterwards.
  const away = vi.spyOn(globalThis, 'fetch').mockRejectedValue(new TypeError('No connection'));
  await state.createHabitChallenge();
  expect([snack.message, state.isPlanning, state.plan.oldHabit]).toEqual([expect.stringMatching('⚠️'), true, 'ስልክ']);
  expect(state.page.beforeBack?.()).toBe(true);
  away.mockRestore();
  await state.createHabitChallenge();
  expect(state.challenge).toMatchObject({ oldHabit: 'ስልክ', dayIndex: 1 });
  expect(state.page.beforeBack?.()).toBe(false);

  // Moves the newest habit 20 days back and answers yes for days 1 to 20, which makes today day
  // 21.
  await database.rows(sql`
    with habit as (update habit_challenges set started_on = started_on - 20
      where id = (select max(id) from habit_challenges) returning *)
    insert into habit_days select id, started_on + n, true from habit, generate_series(0, 19) n`);
  // The page stood open meanwhile: what it offers is refused, and it catches up.
  await state.checkInHabit(1, 'yes');
  expect(snack.message).toMatch('ዛሬንና ትናንትን');
  await vi.waitFor(() => expect(state.challenge?.dayIndex).toBe(21));
  // With today the streak reaches 21, the first milestone, hence the other message. A repeated yes
  // gets the ordinary one.
  await state.checkInHabit(21, 'yes');
  expect(snack.message).toMatch(/^🎉.* · 21 🔥$/);
  await state.checkInHabit(21, 'yes');
  expect(snack.message).toMatch(/^🔥/);

  // The wrong one was tapped, and no answer came.
  await database.rows(sql`delete from habit_days where day = (select max(day) from habit_days)`);
  await state.loadHabit();
  // The yes whose answer was lost must not win over the no that follows it.
  await withoutAnswers(() => state.checkInHabit(21, 'yes'));
  await state.checkInHabit(21, 'no');
  expect(state.challenge?.checkHistory[21]).toBe('no');
  // The snack's action takes the answer back: day 21 is open again and the 20 days before it
  // count.
  await snack.options.action?.run();
  expect([state.challenge?.checkHistory[21], state.challenge?.currentStreak]).toEqual([undefined, 20]);
  await state.checkInHabit(21, 'yes');
  expect(state.challenge?.currentStreak).toBe(21);
});

test('the mentor’s reply is told as sent when it was, and who finds it hard reads it', async () => {
  const member = await open('ibo');
  member.struggle = ' ደከመኝ ';
  await member.sendHabitStruggle();
  expect([snack.message, member.struggle]).toEqual(['✅ ለመሪዎ ተልኳል', '']);

  const leader = await open('leader');
  await leader.loadTeamHabits();
  expect(leader.teamMembers.length).toBeGreaterThan(1);
  expect(leader.hasTeamBegun).toBe(true);
  // The page stood open overnight.
  const answered = () => leader.teamMembers.some((habit) => habit.today);
  expect(answered()).toBe(true);
  await database.rows(sql`delete from habit_days`);
  // Covering and uncovering the page makes it read the team anew, which takes a moment, hence the
  // waiting below.
  leader.page.covered = true;
  leader.page.covered = false;
  await vi.waitFor(() => expect(answered()).toBe(false));
  const waiting = leader.teamPending.length;
  const struggle = leader.teamPending.find(({ text }) => text === 'ደከመኝ') as (typeof leader.teamPending)[number];
  snack.hide();
  // The sheet is closed without sending: no message appears and the struggle goes on waiting.
  vi.mocked(showTextSheet).mockResolvedValueOnce(undefined);
  await leader.replyToTeamHabit(struggle);
  expect([snack.message, leader.teamPending.length]).toEqual(['', waiting]);
  // Types into the form and calls send itself, as the sheet would. The spaces must be gone when
  // the member reads the reply.
  vi.mocked(showTextSheet).mockImplementationOnce(async (_, { fields }, send) => {
    fields.text = ' በርቱ ';
    await send();
    return true;
  });
  await leader.replyToTeamHabit(struggle);
  expect([snack.message, leader.teamPending.length]).toEqual(['✅ መልሱ ተልኳል', waiting - 1]);
  expect((await open('ibo')).challenge?.leaderReply).toMatchObject({ challenge: 'ደከመኝ', text: 'በርቱ' });
});
