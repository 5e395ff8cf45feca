/*
 * Tries the coach page's state against a real test server with its database; only fetch is
 * replaced, where a lost or late connection is needed. The tests share one signed-in member and
 * build on each other: the question stored by the first is the start of the history in the second,
 * which counts three in all. They must therefore run in the order written here. Pages are opened
 * without being drawn, so the checks read the state, the last snack and the stored rows.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { sql } from '../../../server/core/sql';
import { startTestServer } from '../../../server/core/testServer';
import { apiClient } from '../../core/api';
import { setAppLanguage } from '../../core/language';
import { createState, Page } from '../../core/page';
import { login } from '../../core/session';
import { snack } from '../../core/snack';
import { AICoachPageState } from './AICoachPage.state';
import { parseCoachMessage, parseCoachPlanItem, parseCoachQuota } from './AICoachService';

const { address, database } = await startTestServer();
apiClient.base = `${address}/api`;
// The expected texts below are the English ones.
setAppLanguage('en');
await login('ibo', 'demo1234');
/**
 * The real fetch, kept for the mocks to call; through globalThis they would call themselves.
 */
const { fetch } = globalThis;
// Runs after a failed test as well, so that its broken connection does not spoil the next.
afterEach(() => void vi.restoreAllMocks());

const open = (page = new Page({})) => createState(AICoachPageState, page);
/**
 * Five characters are enough to tell the messages apart without fixing the whole answer: "❌ No
 * connection" becomes "❌ No ".
 */
const said = ({ shownMessages }: AICoachPageState) =>
  shownMessages.map(({ role, content }) => `${role}: ${content.slice(0, 5)}`);
/**
 * Read from the database, to see how often a question was really stored and not how often it is
 * shown.
 */
const questions = async () =>
  (await database.rows(sql`select content from coach_messages where role = 'user' order by id`)).map(
    (row) => row.content,
  );

test('records are read leniently', () => {
  // The text "12" counts as a whole number while 12.5 does not and leaves the id undefined. Title
  // and message stand in for a missing role and content.
  expect(
    [
      { id: '12', title: 'user', message: 'Hi' },
      { id: 12.5, created_at: 'yesterday' },
    ].map(parseCoachMessage),
  ).toMatchObject([
    { id: 12, role: 'user', content: 'Hi' },
    { id: undefined, role: 'assistant', content: '', created_at: undefined },
  ]);
  // An unreadable limit falls back to 5, a missing count to 0.
  expect([{ daily_limit: '7' }, { daily_limit: 'x', sent_today: 2 }].map(parseCoachQuota)).toEqual([
    { daily_limit: 7, sent_today: 0 },
    { daily_limit: 5, sent_today: 2 },
  ]);
  expect(parseCoachPlanItem({ title: 'Call', message: 'Today' })).toEqual({ title: 'Call', detail: 'Today' });
});

test('a question that was not answered waits in the field, also on the next visit, and is then asked once', async () => {
  const state = open();
  await state.start();
  expect(said(state)).toEqual(['assistant: Hello']);
  // The kind of error that fetch itself gives when there is no connection.
  vi.spyOn(globalThis, 'fetch').mockRejectedValue(new TypeError('No connection'));
  state.write(' What shall I do today? ');
  await state.sendCoachMessage();
  expect(said(state)).toEqual(['assistant: Hello', 'user: What ', 'assistant: ❌ No ']);
  // The question is back without its outer spaces, since it was trimmed before it was sent and
  // stored.
  expect([state.input, state.isSending]).toEqual(['What shall I do today?', false]);
  vi.restoreAllMocks();

  // A new page knows nothing of the failed messages, only the stored draft.
  const later = open();
  await later.start();
  expect(later.input).toBe('What shall I do today?');
  // The answer to the first try is lost on its way.
  let lost = 0;
  vi.spyOn(globalThis, 'fetch').mockImplementation(async (url, request) => {
    const answer = await fetch(url, request);
    // Only the first POST throws, as lost is 0 just once. The server has handled it by then, so
    // the repeated request must not store the question a second time.
    if (request?.method === 'POST' && !lost++) throw new TypeError('Connection lost');
    return answer;
  });
  await later.sendCoachMessage();
  expect(said(later)).toEqual(['assistant: Hello', 'user: What ', 'assistant: Today']);
  // One stored question and a count of 1 show that the repetition was not taken for a new one.
  expect([await questions(), later.input, later.sentToday]).toEqual([['What shall I do today?'], '', 1]);
  const next = open();
  await next.start();
  // The greeting is gone, because the history is no longer empty.
  expect([next.input, said(next)]).toEqual(['', ['user: What ', 'assistant: Today']]);

  // The app was closed while the coach was thinking.
  next.write('What shall I do today?');
  const again = open();
  await again.start();
  expect(again.input).toBe('');
});

test('a history that comes late joins what was asked meanwhile, and a page opened anew the question under way', async () => {
  let release = () => {};
  const held = new Promise<void>((resolve) => (release = resolve));
  vi.spyOn(globalThis, 'fetch').mockImplementation(async (url, request) => {
    const answer = await fetch(url, request);
    // Holds back the history alone; the quota and the question pass.
    if (String(url).includes('history')) await held;
    return answer;
  });
  const state = open();
  const started = state.start();
  state.write('Closing');
  await state.sendCoachMessage();
  release();
  await started;
  // The first question and its answer come from the late history and still stand before the newer
  // pair.
  expect(said(state)).toEqual(['user: What ', 'assistant: Today', 'user: Closi', expect.stringMatching(/^assistant/)]);

  const page = new Page({});
  const left = open(page);
  left.write('Scripts');
  // Not awaited: the question is already under way when this returns, so the page can be closed in
  // the middle of it.
  void left.sendCoachMessage();
  page.closed();
  const back = open();
  await back.start();
  // start does not wait for the answer it follows, so the test has to.
  await vi.waitFor(() => expect(back.isSending).toBe(false));
  // Three questions with their answers make six messages; place 4 is the third question.
  expect([back.input, said(back).length, said(back)[4]]).toEqual(['', 6, 'user: Scrip']);
  // The page opened anew waited for the same request and did not ask again.
  expect(await questions()).toHaveLength(3);
});

test('thumbs are stored with the answer, and a plan is told with its tasks', async () => {
  const state = open();
  await state.start();
  // The cast is needed because at may give undefined; the history of the earlier tests makes sure
  // that there is an answer.
  const answer = state.messages.at(-1) as (typeof state.messages)[number];
  await state.judge(answer, 'down');
  expect([answer.thumb, snack.message]).toEqual(['down', 'Feedback recorded']);
  const stored = await database.row(sql`select thumb from coach_messages where id = ${answer.id}`);
  expect(stored?.thumb).toBe('down');

  await state.runStrategicSync();
  const { messages, transcript } = state;
  // One digit for the number of tasks, a blank line, then the first task.
  expect(messages.at(-1)?.content).toMatch(/^✓ Strategic Sync Complete!\n\nNew .*: \d\n\n• /);
  expect(transcript).toContain(messages.at(-1)?.content);
  // The tasks of the first plan are still there, so the second finds none and adds no message.
  await state.runStrategicSync();
  expect([snack.message, state.messages.length]).toEqual(['No new tasks found', messages.length]);
});

test('a page that is read again keeps its plan in its place, and what is being written, also when it was asked before', async () => {
  // Two pages of the same member, as on two devices.
  const [state, there] = [open(), open()];
  await state.start();
  // Clears the tasks left by the test before, without which the plan would be empty and add no
  // message.
  await database.rows(
    sql`delete from tasks where member_id = (select id from members where email = 'ibo@example.org')`,
  );
  await state.runStrategicSync();
  state.write('Closing');
  await state.sendCoachMessage();
  const before = said(state);
  // The same words once more, after they were answered: the reload must not take them for the old
  // question and clear the field.
  state.write('Closing');
  await state.loadCoachPage();
  expect([said(state), state.input]).toEqual([before, 'Closing']);

  there.write('Objections');
  await there.sendCoachMessage();
  await state.loadCoachPage();
  // Without the two messages from the other page all is as before, with the plan still ahead of
  // the question that followed it.
  expect(said(state).slice(0, -2)).toEqual(before);
  expect(said(state).at(-2)).toBe('user: Objec');
});
