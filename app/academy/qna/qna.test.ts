/*
 * Tests the questions screen's state against a real test server, with only the two sheets
 * replaced, so that each test plays the member who types and sends. The server and its data are
 * shared by all tests here, and the later ones look for the question that an earlier one has
 * asked. Their order therefore matters, and none of those can run alone.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { startTestServer } from '../../../server/core/testServer';
import { apiClient } from '../../core/api';
import { setAppLanguage } from '../../core/language';
import { createState, Page } from '../../core/page';
import { login } from '../../core/session';
import { snack } from '../../core/snack';
import { showTextSheet } from '../../ui/TextSheet';
import { showAskSheet } from './AskSheet';
import { QnaScreenState, type QnaTab } from './QnaScreen.state';
import { ageText, roleText } from './QuestionCard';
import { parseQnaQuestions, type QnaQuestion } from './questions';

vi.mock('./AskSheet', () => ({ showAskSheet: vi.fn() }));
vi.mock('../../ui/TextSheet', () => ({ showTextSheet: vi.fn() }));

const { address, signIn } = await startTestServer();
apiClient.base = `${address}/api`;
setAppLanguage('en');
// Puts the real fetch back, which some tests replace.
afterEach(() => void vi.restoreAllMocks());

/**
 * Without a tab the state picks the first one for the member's role. The first load is over when
 * this resolves.
 */
async function open(member: string, tab?: QnaTab) {
  await login(member, 'demo1234');
  const state = createState(QnaScreenState, new Page(tab ? { tab } : {}));
  await state.start();
  return state;
}

test('what cannot be read is left out, and what is missing is filled', () => {
  // Only the last entry survives: an id as text, a leader id that is no number and a bare 5 are
  // each dropped, while a null user id is accepted and a blank answer becomes empty.
  const read = parseQnaQuestions([{ id: '7' }, { id: 1, leader_id: 'x' }, 5, { id: 2, answer: '  ', user_id: null }]);
  expect(read).toMatchObject([{ id: 2, status: 'pending', answer: '', askerName: '', createdAt: undefined }]);
  expect(['LEADER', 'ibo', 'super_admin', 'admin'].map((role) => roleText(role.toLowerCase()))).toEqual([
    'Leader',
    'IBO',
    'Admin',
    'Team',
  ]);
});

test.each([
  [-5, 'just now'],
  [1.5, '1m ago'],
  [3 * 60, '3h ago'],
  [10 * 1440, '1w ago'],
  [29 * 1440, '4w ago'],
  [45 * 1440, '1mo ago'],
  [364 * 1440, '12mo ago'],
  [365 * 1440, '1y ago'],
])('a question of %d minutes ago', (minutes, text) => {
  // The question is dated at time zero, so the minutes given are its whole age. 1.5 minutes count
  // as 1, and -5 stands for a clock that is behind.
  expect(ageText(new Date(0), minutes * 60_000)).toBe(text);
});

test('a question stays written until the server has it, and is then the first of the own ones', async () => {
  const state = await open('ibo', 'all');
  // Two failures in one opening: "Why?" has 4 letters and is refused before any request, then a
  // long enough question fails for want of a network.
  vi.mocked(showAskSheet).mockImplementation(async ({ fields }, send) => {
    fields.text = 'Why?';
    await expect(send()).rejects.toThrow('at least 5');
    fields.text = ' Who helps me? ';
    const away = vi.spyOn(globalThis, 'fetch').mockRejectedValue(new TypeError('No connection'));
    await expect(send()).rejects.toThrow();
    away.mockRestore();
    return undefined;
  });
  await state.askQuestion();
  // The blanks around the text are still there, since only what is posted is trimmed, and a failed
  // question does not change the tab.
  expect([state.question.text, state.tab]).toEqual([' Who helps me? ', 'all']);
  vi.mocked(showAskSheet).mockImplementation(async (_, send) => {
    await send();
    return true;
  });
  await state.askQuestion();
  expect([snack.message, state.question.text, state.tab]).toEqual(['Question submitted successfully!', '', 'my']);
  expect(state.list.items[0]).toMatchObject({ question: 'Who helps me?', status: 'pending' });
});

test('who answers after somebody else is told so', async () => {
  const state = await open('leader');
  // Asked by the other member in the test before.
  const question = state.list.items.find(({ question }) => question === 'Who helps me?') as QnaQuestion;
  expect(state.tab).toBe('incoming');
  // The count is fetched without being awaited by start, so it may arrive later than the list.
  await vi.waitFor(() => expect(state.waiting).toBeGreaterThan(0));
  expect(state.canAnswer(question)).toBe(true);
  // The second leader answers behind the back of the first, whose list still shows the question as
  // pending.
  await (await signIn('leader2')).post('/qna/answer.php', { question_id: question.id, answer: 'I do' });
  vi.mocked(showTextSheet).mockImplementation(async (_, { fields }, send) => {
    fields.text = 'Me';
    await expect(send()).rejects.toThrow('no longer waiting');
    return undefined;
  });
  await state.answerQuestion(question);
  const now = () => state.list.items.find(({ id }) => id === question.id);
  // The refused answer sets off a reload that nobody awaits, so its result has to be waited for.
  await vi.waitFor(() => expect(now()).toMatchObject({ answer: 'I do', answererRole: 'leader' }));
  const waiting = state.list.items.find((each) => state.canAnswer(each)) as QnaQuestion;
  // The same leader's other phone had its sheet open since before.
  vi.mocked(showTextSheet).mockImplementation(async (_, { fields }, send) => {
    // Opened while the outer sheet is still up. The inner sheet takes the mock's place and sends
    // first, so the outer answer comes too late.
    const other = await open('leader');
    vi.mocked(showTextSheet).mockImplementation(async (_, { fields }, send) => {
      fields.text = 'All of it';
      await send();
      return true;
    });
    await other.answerQuestion(waiting);
    fields.text = 'Half';
    await expect(send()).rejects.toThrow('no longer waiting');
    return undefined;
  });
  await state.answerQuestion(waiting);
});

test('a late answer of another tab changes nothing, and typing asks once', async () => {
  const state = await open('leader', 'my');
  // Taken before the spy is set, which passes the requests on to it.
  const { fetch } = globalThis;
  let asked: string[] = [];
  let release = () => {};
  vi.spyOn(globalThis, 'fetch').mockImplementation(async (address, request) => {
    asked.push(String(address));
    // Holds back the answer for the incoming tab until release is called, so the later tab is
    // loaded first.
    if (String(address).includes('scope=incoming')) await new Promise<void>((done) => (release = done));
    return fetch(address, request);
  });
  state.switchTab('incoming');
  await vi.waitFor(() => expect(asked).toHaveLength(1));
  state.switchTab('all');
  await vi.waitFor(() => expect(state.list.loading.done).toBe(true));
  const shown = state.list.items;
  release();
  await new Promise((resolve) => setTimeout(resolve, 100));
  // Compares the array itself and not its contents, so even an equal list loaded anew would fail.
  expect(state.list.items).toBe(shown);

  asked = [];
  // Three changes within the 500 ms pause, of which only the last may lead to a request.
  for (const text of ['w', 'wh', 'who']) state.searchText = text;
  await vi.waitFor(() => expect(state.list.items.map(({ question }) => question)).toEqual(['Who helps me?']));
  expect(asked).toHaveLength(1);
});
