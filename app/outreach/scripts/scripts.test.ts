/*
 * Runs the library's state against a real test server while the sheets, the question and the
 * clipboard are replaced by mocks. Each test that needs a library calls open, which logs a member
 * in, builds the state for a recipient and waits for it to start. The checks then read what the
 * state shows and what the mocks were called with. The mocks are shared by all tests, so their
 * recorded calls are cleared after each one.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { SalesScript } from '../../../common/outreach/script';
import { startTestServer } from '../../../server/core/testServer';
import { apiClient, apiPost } from '../../core/api';
import { ask } from '../../core/ask';
import { setAppLanguage } from '../../core/language';
import { createState, Page } from '../../core/page';
import { login } from '../../core/session';
import { snack } from '../../core/snack';
import { ScriptsLibraryState } from './ScriptsLibraryScreen.state';
import { fillScriptPlaceholders, folderLabel, type Recipient, readSalesScriptFolder } from './scripts';
import { showScriptEditor, showScriptSheet } from './sheets';

vi.mock('./sheets', () => ({ showScriptEditor: vi.fn(), showScriptSheet: vi.fn() }));
vi.mock('../../core/ask', () => ({ ask: vi.fn() }));
const copied = vi.fn();
beforeEach(() => void vi.stubGlobal('navigator', { clipboard: { writeText: copied } }));

const { address } = await startTestServer();
// The address is known only once the server has started, and the base must be set before the first
// login sends a request.
apiClient.base = `${address}/api`;
setAppLanguage('en');
afterEach(() => void vi.clearAllMocks());

async function open(member: string, recipient: Recipient = { name: '', gender: 'b' }) {
  await login(member, 'demo1234');
  const state = createState(ScriptsLibraryState, new Page({ recipient }));
  await state.start();
  return state;
}

// "ነህ/ሽ" for a woman keeps 2 - 1 = 1 letter of his word and adds hers, giving "ነሽ". Latin words
// and a slash between spaces match no pair. The name "$&" must come out literally, not as a
// replacement pattern.
test.each([
  ['እንዴት ነህ/ሽ?', 'f', 'እንዴት ነሽ?'],
  ['እንዴት ነህ/ነሽ?', 'm', 'እንዴት ነህ?'],
  ['ና/ነይ', 'f', 'ነይ'],
  ['ነህ/ነሽ', 'b', 'ነህ/ነሽ'],
  ['and/or ሰላም / ደህና', 'f', 'and/or ሰላም / ደህና'],
  ['{ስም}, {name}! {ስሜ}', 'm', '$& ሃና, $& ሃና! {ስሜ}'],
] as const)('%s for %s', (content, gender, expected) => {
  // Without a current user the sender's place stays as it is written, which the last row expects.
  apiClient.currentUser = undefined;
  expect(fillScriptPlaceholders(content, { name: ' $& ሃና ', gender })).toBe(expected);
});

test('a folder whose name begins with its icon shows that once', () => {
  expect(folderLabel(readSalesScriptFolder({ icon: '📞', name: '📞 Calls' }))).toBe('📞 Calls');
  expect(folderLabel(readSalesScriptFolder({ name: 'Calls' }))).toBe('📁 Calls');
});

test('a copied script is filled in, counted, and then among the popular ones', async () => {
  const state = await open('ibo', { name: 'Hana', gender: 'f' });
  state.searchText = ' TO A FRIEND ';
  const [script] = state.visibleScripts;
  if (script) await state.send(script, 'copy');
  expect(copied).toHaveBeenCalledExactlyOnceWith(expect.stringMatching(/^Hi Hana .*ዳዊት አለሙ$/s));
  expect(snack.message).toContain('Copied');
  state.searchText = '';
  state.filter = 'popular';
  expect(state.visibleScripts).toMatchObject([{ title: 'To a friend', use_count: 1 }]);
  // Fetching is repeated until the server's own count agrees, so the test doesn't depend on the
  // count having arrived when send returns.
  await vi.waitFor(async () => {
    await state.fetchSalesScripts();
    expect(state.visibleScripts).toMatchObject([{ title: 'To a friend', use_count: 1 }]);
  });
});

test('a script that isn’t finished is opened, and leaves as it is only when the member says so', async () => {
  const recipient: Recipient = { name: '', gender: 'b' };
  const state = await open('ibo', recipient);
  const script = { ...(state.scripts[0] as SalesScript), content: '{name}! ነህ/ነሽ [day] [day]' };
  const sheet = vi.mocked(showScriptSheet);
  await state.sendFromList(script, 'copy');
  expect(sheet).toHaveBeenCalledOnce();
  vi.mocked(ask).mockResolvedValueOnce(undefined);
  await state.send(script, 'copy');
  // The repeated "[day]" is named once, and the open pair "ነህ/ነሽ" isn't named at all.
  expect(ask).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ text: '{name} · [day]' }));
  expect(copied).not.toHaveBeenCalled();

  Object.assign(state.recipient, { name: 'Hana', gender: 'f' });
  state.blanks['[day]'] = 'Monday';
  await state.sendFromList(script, 'copy');
  expect(copied).toHaveBeenCalledExactlyOnceWith('Hana! ነሽ Monday Monday');
  // Both counts are still those of the first half: the finished script went out without sheet or
  // question.
  expect([sheet, ask].map((each) => vi.mocked(each).mock.calls.length)).toEqual([1, 1]);
});

test('a new script begins in the chosen folder and is found among the own ones', async () => {
  const state = await open('ibo');
  const folder = state.folders[1];
  state.filter = `f${folder?.id ?? 0}`;
  // Plays the member in the editor: the first save is refused for want of a title, and the same
  // draft is then saved with one.
  vi.mocked(showScriptEditor).mockImplementation(async (_, __, { fields: draft }, save) => {
    expect(draft).toMatchObject({ folder_id: folder?.id, content: 'Hello {name} 😊\n\n' });
    await expect(save()).rejects.toThrow('Enter a title');
    draft.title = 'My way';
    await save();
    return true;
  });
  await state.editScript();
  expect([state.filter, state.visibleScripts]).toMatchObject(['mine', [{ title: 'My way', folder_id: folder?.id }]]);

  // With the last own script goes its filter.
  await apiPost('/v1/library/scripts.php', { action: 'delete', id: state.visibleScripts[0]?.id });
  await state.fetchSalesScripts();
  expect([state.filter, state.visibleScripts.length]).toEqual(['all', state.scripts.length]);
});
