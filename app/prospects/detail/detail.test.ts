/*
 * Runs the detail state, and the outcome sheet and contacts beside it, against a real test server,
 * with only the phone's channels and dialogs replaced. One server and one apiClient serve the
 * whole file, and nothing here puts the data back between tests, so a test picks a prospect by its
 * properties or counts from what it finds. Tests mostly go through open, which waits for the first
 * load, and then compare the state after a change. Lost connections are played by offline, where
 * no request arrives, and by withoutAnswers, where the reply is lost.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { wallClock } from '../../../common/clock';
import { dateText, timeInWords } from '../../../common/dates';
import type { Json } from '../../../common/json';
import { startTestServer } from '../../../server/core/testServer';
import { apiClient } from '../../core/api';
import { sendLeft } from '../../core/leftSaves';
import { createState, Page } from '../../core/page';
import { login } from '../../core/session';
import { snack } from '../../core/snack';
import { withoutAnswers } from '../../core/testPhone';
import { preferences } from '../../platform/preferences';
import { askWhatCame } from '../contacting';
import { showOutcomeSheet } from '../OutcomeSheet';
import { OutcomeSheetState } from '../OutcomeSheet.state';
import { fetchProspects, lastOwnProspects, prospectFromJson } from '../prospects';
import { ProspectDetailScreenState } from './ProspectDetailScreen.state';

// Vitest lifts these mocks above the imports, so the modules under test already get the
// replacements. Here a channel opens at once and reports success.
vi.mock('../../core/contacting', () => ({ canContact: () => true, openChannel: async () => true }));
// A spy, since one test checks how often and with what the sheet was opened.
vi.mock('../OutcomeSheet', () => ({ showOutcomeSheet: vi.fn() }));
vi.mock('../../core/askToLeave', () => ({ askToLeave: async () => false }));
vi.mock('../../core/askWhetherAnother', () => ({ askWhetherAnother: async () => false }));

const { address, signIn } = await startTestServer();
apiClient.base = `${address}/api`;
// Before each test, because one of them signs in as somebody else and apiClient is shared.
beforeEach(async () => {
  await login('ibo', 'demo1234');
});

const pages: Page<any, any>[] = [];
afterEach(() => {
  // splice empties the list as it hands out the pages, so the next test starts with none. Closing
  // them ends their subscriptions, which would otherwise follow later changes.
  for (const page of pages.splice(0)) page.closed();
});
/**
 * Opens the first prospect that fits; by default one that has been contacted before.
 */
async function open(which: (row: Json) => unknown = (row) => row.contact_count) {
  const { id } = (await fetchProspects()).find(which) as Json;
  const state = createState(ProspectDetailScreenState, new Page({ id }));
  pages.push(state.page);
  state.start();
  // Both have to be waited for, as loadProspectDetail does not await the templates.
  await vi.waitFor(() => expect(state).toMatchObject({ loading: { done: true }, templatesLoading: { done: true } }));
  return state;
}
/**
 * Points the client at a port where no server is expected, for as long as the work runs. The
 * address is put back after the work has resolved, so pass work that deals with its own failure.
 */
const offline = async (work: () => Promise<unknown>) => {
  apiClient.base = 'http://127.0.0.1:1/api';
  await work();
  apiClient.base = `${address}/api`;
};

test('every change shows at once on the page and in the list', async () => {
  const state = await open();
  expect(state.page.answer).toBeUndefined();
  // Rounded up to a whole minute and moved on by a day: 10:15:20 gives 10:16:00 tomorrow. Seconds
  // thus play no part when the moment comes back and is compared exactly.
  const next = new Date(Math.ceil(Date.now() / 60_000) * 60_000 + 86_400_000);
  await state.send({ action: 'outcome', id: state.id, result: 'thinking', next_at: wallClock(next) });
  expect(state.next).toEqual(next);
  expect(state.timeline[0]?.body).toContain('🤔');
  expect(state.page.answer).toBe(true);
  // A function, so that each check reads the list as it is by then.
  const listed = () =>
    lastOwnProspects()
      .rows.map(prospectFromJson)
      .find(({ id }) => id === state.id);
  expect(listed()?.appointmentDate).toEqual(next);

  await state.clearFollowUp();
  expect(state.next).toBeUndefined();
  expect(listed()?.appointmentDate).toBeUndefined();
  await state.setProspectHeat('hot', '🔥');
  expect(state.prospect).toMatchObject({ heat: 'hot', heat_manual: true });
  expect(listed()?.heat).toBe('hot');
});

test('a note stays typed until the server has it; then it can be pinned, edited and deleted', async () => {
  const state = await open();
  state.note.text = ' Likes football ';
  state.note.pinned = true;
  await offline(state.addProspectNote);
  expect(state.note).toMatchObject({ text: ' Likes football ', pinned: true });
  // Not awaited yet, so that the next line types while the note is on its way.
  const saving = state.addProspectNote();
  state.note.text += 'and tea';
  await saving;
  expect(state.note).toMatchObject({ text: 'and tea', pinned: false });
  // The default only keeps the types content; an empty timeline would fail at the next check.
  const [note = {}] = state.timeline;
  expect(note).toMatchObject({ body: 'Likes football', pinned: true, mine: true });
  await state.toggleNotePin(note);
  await state.send({ action: 'note_update', note_id: note.id, body: 'Likes music' });
  // Looked up by id each time, because every answer brings a new timeline with new objects.
  const kept = () => state.timeline.find(({ id }) => id === note.id);
  expect(kept()).toMatchObject({ body: 'Likes music', pinned: false, edited: true });
  await state.send({ action: 'note_delete', note_id: note.id });
  expect(kept()).toBeUndefined();
});

test('an outcome whose answer was lost is one, as it was put right', async () => {
  // A new prospect, so that the single outcome and the contact count of 1 at the end can be told
  // exactly.
  const state = await open((row) => row.status === 'new');
  const sheet = createState(OutcomeSheetState, new Page({ id: state.id, channel: undefined }));
  // Sets the next appointment a number of days from now, with a negative number for the past.
  const chooseIn = (days: number) =>
    (sheet.entered.next = { date: dateText(new Date(Date.now() + days * 86_400_000)), time: '10:00' });
  Object.assign(sheet.entered, { result: 'joined', note: 'Comes on Saturdy' });
  chooseIn(-2); // it lay open until that had passed
  await expect(sheet.submitOutcome()).rejects.toThrow('ሰዓት');
  chooseIn(2);
  // The request is made but its reply is lost, so the sheet has to treat it as failed.
  await expect(withoutAnswers(sheet.submitOutcome)).rejects.toThrow();
  // Closed and told once more, it is still that one.
  const told = { ...sheet.entered };
  // A second sheet with the same entries stands for closing the first and telling it again.
  const again = createState(OutcomeSheetState, new Page({ id: state.id, channel: undefined }));
  Object.assign(again.entered, told);
  await expect(withoutAnswers(again.submitOutcome)).rejects.toThrow();
  // The correction is made on the first sheet. It has to replace what was sent before, so
  // 'thinking' remains and 'joined' is gone.
  Object.assign(sheet.entered, { result: 'thinking', note: 'Comes on Saturday' });
  await sheet.submitOutcome();
  await state.loadProspectDetail();
  // Three sendings end as one outcome with the corrected words, and count as one contact.
  expect(state.timeline.filter(({ type }) => type === 'outcome')).toMatchObject([
    { body: expect.stringMatching(/🤔.*\nComes on Saturday$/) },
  ]);
  expect(state.prospect).toMatchObject({ status: 'progress', contact_count: 1 });
});

// Each row gives the words for the title, the age of the call in days and whether the question is
// expected.
test.each([
  ['on the same day', 0, true],
  ['on the next morning, once', 1, true],
  ['no more when it was told on another phone', 1, false],
  ['no more two days later', 2, false],
])('what came of a call is asked after a restart: %s', async (_, days, isAsked) => {
  const { id, page } = await open((row) => row.status === 'called');
  const at = Date.now() - days * 86_400_000;
  const call = { member: apiClient.currentUser?.id, at, id, fullName: 'Sara', channel: 'call' };
  // Written straight to the preferences, as if the app had been ended during the call.
  preferences.set('contact_under_way', JSON.stringify(call));
  // Only the third row gets here: the outcome is posted from a second session, past this app's own
  // client.
  if (days === 1 && !isAsked)
    await (await signIn('ibo')).post('/prospect/activity.php', { action: 'outcome', id, result: 'busy', next_at: '' });
  // The spy is shared by all rows, so calls from the row before have to be wiped.
  vi.mocked(showOutcomeSheet).mockClear();
  await askWhatCame();
  // Asked twice on purpose: even where a question is due, the sheet may open only once.
  await askWhatCame();
  expect(vi.mocked(showOutcomeSheet).mock.calls).toEqual(isAsked ? [[id, 'Sara', 'call']] : []);
  page.closed();
});

test('a request for advice that fails leaves the earlier advice and its label', async () => {
  const state = await open();
  await state.requestAiAdvice();
  expect(state.advice?.next_step).toBeTruthy();
  // Set by hand, so that a failure that resets the label shows up whatever the server answered.
  Object.assign(state, { adviceIsAi: true });
  const { advice } = state;
  await offline(state.requestAiAdvice);
  expect(state).toMatchObject({ advice, adviceIsAi: true, advising: { busy: false } });
  expect(snack.message).toMatch(/^⚠️/);
});

test('messages follow what the prospect has told, in the language that is chosen', async () => {
  // The dream lets a personal message be filled in, and the lacking need has to be reported as
  // missing.
  const state = await open((row) => row.dream && !row.need);
  expect(state.personalTemplates[0]?.text).toContain(state.prospect.dream);
  expect(state.missingFields).toContain('need');
  expect(state.templates.length).toBeGreaterThan(state.personalTemplates.length);
  await state.loadMessageTemplates('en');
  expect(state.personalTemplates[0]?.text).toMatch(/^Hello /);
});

test('messages and advice name the appointment as it is now', async () => {
  const state = await open();
  // Moves the appointment and waits for the messages that follow it. The change reloads them
  // without awaiting, so the test waits until that load is no longer busy.
  const reminder = async (days: number) => {
    const date = new Date(Date.now() + days * 86_400_000);
    await state.send({ action: 'followup', id: state.id, next_at: wallClock(date) });
    await vi.waitFor(() => expect(state.templatesLoading.busy).toBe(false));
    // Characters 11 to 16 of the wall clock text are the hours and minutes, such as 14:30, which
    // the messages put into words.
    expect(state.templates.some(({ text }) => text.includes(timeInWords(wallClock(date).slice(11, 16)).am))).toBe(true);
  };
  await reminder(2);
  await state.requestAiAdvice();
  // Moving from two days ahead to three is a change of appointment, which has to drop the advice
  // written for the old one.
  await reminder(3);
  expect(state.advice).toBeUndefined();
});

test('an answer that was overtaken does not bring old things back', async () => {
  const state = await open();
  const { fetch } = globalThis;
  // The executor of the promise below runs at once, so this placeholder is replaced before anyone
  // calls it.
  let release = () => {};
  const held = new Promise<void>((resolve) => (release = resolve));
  // Holds back the detail read after the server has answered it, so its content is older than the
  // note sent next. Other requests pass straight through.
  vi.stubGlobal('fetch', async (...args: Parameters<typeof fetch>) => {
    const answer = await fetch(...args);
    if (/activity\.php\?id=/.test(String(args[0]))) await held;
    return answer;
  });
  const slow = state.loadProspectDetail();
  // Gives the read time to be answered by the server before the note is written.
  await new Promise((resolve) => setTimeout(resolve, 300));
  // Later requests use the real fetch again, while the one under way stays held until release.
  vi.unstubAllGlobals();
  await state.send({ action: 'note', id: state.id, body: 'Newer' });
  release();
  await slow;
  await vi.waitFor(() => expect(state.loading.busy).toBe(false));
  expect(state.timeline.map(({ body }) => body)).toContain('Newer');
});

test('who stands above the owner reads, and writes advice of their own', async () => {
  // Fetched while still signed in as the owner, since the id must be one of the owner's prospects.
  const { id } = (await fetchProspects())[0] as Json;
  await login('leader', 'demo1234');
  const state = createState(ProspectDetailScreenState, new Page({ id }));
  // Loaded directly without start, so no draft is kept and no return to the app is followed.
  await state.loadProspectDetail();
  expect(state).toMatchObject({ isMine: false, listed: undefined });
  state.note.text = 'Invite to Saturday';
  await state.addProspectNote();
  // The same action from someone above the owner is stored as 'coach', not as an ordinary note.
  expect(state.timeline[0]).toMatchObject({ type: 'coach', mine: true });
  const other = await signIn('trainee');
  expect((await other.get(`/prospect/activity.php?id=${id}`)).status).toBeGreaterThanOrEqual(403);
});

test('a call without mobile data stands in the history when the phone is back, and a note asks before it goes', async () => {
  const state = await open();
  // Read anew at each use, because counts is replaced with every answer.
  const calls = () => Number(state.counts.call ?? 0);
  const before = calls();
  await offline(async () => {
    await state.contact('call');
    // contact returns before the failure is known, hence the long wait for the client to notice
    // that the server is out of reach.
    await vi.waitFor(() => expect(apiClient.reachable).toBe(false), 20_000);
  });
  await sendLeft(); // as the app does once the server answers again
  await vi.waitFor(() => expect(calls()).toBe(before + 1));

  // One whose answer is lost is told once, and holds up none after it.
  await withoutAnswers(async () => {
    await state.contact('call');
    await vi.waitFor(() => expect(apiClient.reachable).toBe(false), 20_000);
  });
  await state.contact('call');
  await sendLeft();
  // Three in all: the one made offline, the one whose reply was lost, counted once, and the
  // ordinary one just now.
  await vi.waitFor(() => expect(calls()).toBe(before + 3));

  // An older app has kept one otherwise.
  const key = `contacts_${apiClient.currentUser?.id}`;
  preferences.set(key, JSON.stringify([{ key: 'kept', id: state.id, channel: 'call', message: '', at: Date.now() }]));
  await sendLeft();
  await vi.waitFor(() => expect(calls()).toBe(before + 4));
  // Once sent, the kept list has to be gone, or the same call would be told again.
  expect(preferences.text(key)).toBeUndefined();

  // With nothing typed the page asks nothing before leaving; with a note in the field it does.
  expect(state.page.beforeBack?.()).toBe(false);
  state.note.text = 'Likes football';
  expect(state.page.beforeBack?.()).toBe(true);
  // The phone has ended the app.
  await vi.waitFor(async () => expect((await open(({ id }) => id === state.id)).note.text).toBe('Likes football'));
});
