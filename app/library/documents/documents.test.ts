/*
 * Tests the state behind the documents screen together with the service, against a test server
 * started in this process. Only choosing files and choosing their language are replaced; requests
 * really go through the API client. Most tests open a screen as some member and then call its
 * state as the page would. Session, client address, language filter and what was uploaded are
 * shared by the whole run, so a test signs in for itself and makes its own folder for uploads.
 */
import { readFile } from 'node:fs/promises';
import { when } from 'mobx';
import { afterEach, expect, test, vi } from 'vitest';
import { startTestServer } from '../../../server/core/testServer';
import { apiClient } from '../../core/api';
import { setAppLanguage } from '../../core/language';
import { createState, Page } from '../../core/page';
import { login } from '../../core/session';
import { snack } from '../../core/snack';
import { DocumentsScreenState } from './DocumentsScreen.state';
import { documentsService, readDocumentFile, readDocumentFolder } from './documents';
import { documentDateLabel, documentGroupLabel, rankLabel } from './labels';

const { address } = await startTestServer();
apiClient.base = `${address}/api`;

/**
 * vi.mock is moved above the other statements, so what its factory uses must be hoisted as well.
 * The pickers read `files` when they are called, and a test sets it just before an upload.
 */
const picked = vi.hoisted(() => ({ files: [] as File[] }));
vi.mock('../../platform/pictures', async (original) => ({
  ...(await original<object>()),
  pickFiles: async () => picked.files,
  pickFile: async () => picked.files[0],
}));
// Uploads in these tests are therefore filed as English, whatever language the app is set to.
vi.mock('./languageChoices', () => ({ uploadLanguageSheet: async () => 'en' }));

/**
 * Relative to the working directory, so the tests must be started from the root of the project.
 */
const media = 'server/library/documents/media';
const fileOf = async (name: string, from: string) =>
  new File([new Uint8Array(await readFile(`${media}/${from}`))], name);

/**
 * Signing in changes the one session in use: a state opened earlier for someone else sends its
 * later requests as the new member.
 */
async function openScreen(who: string, props = {}): Promise<DocumentsScreenState> {
  await login(`${who}@example.org`, 'demo1234');
  const state = createState(DocumentsScreenState, new Page<{ documentId?: string }>(props));
  await state.start();
  return state;
}
const names = (list: { name: string }[]) => list.map(({ name }) => name);
const folderOf = (state: DocumentsScreenState, part: string) => {
  const folder = state.folders.find(({ name }) => name.includes(part));
  // Lists the names that are there, so a failed look-up explains itself instead of ending in an
  // undefined folder further on.
  if (!folder) throw new Error(`no folder ${part} among ${names(state.folders)}`);
  return folder;
};

// Runs after failed tests as well, so fake timers or English cannot leak into the next one.
afterEach(() => {
  vi.useRealTimers();
  setAppLanguage('am');
});

test('a member sees Amharic files where their language has none; who manages sees one language, or all', async () => {
  setAppLanguage('en');
  const ibo = await openScreen('ibo');
  expect([documentsService.languageFilter, ibo.canManage]).toEqual(['', false]);
  await ibo.openFolder(folderOf(ibo, 'IBO'));
  expect([ibo.folderFiles.fallback, ibo.folderFiles.files?.length, ibo.folderKindsPresent]).toEqual([
    true,
    2,
    ['all', 'doc', 'xls'],
  ]);
  // With a folder open this narrows the files already read: of the two, only the sheet is left in
  // shownFolderFiles.
  await ibo.loadKindResults('xls');
  expect(names(ibo.shownFolderFiles)).toEqual(['የሳምንት ስራ መዝገብ.xlsx']);

  const leader = await openScreen('leader');
  // The manager starts with the app's language as filter and sees 3 folders; 'all' below brings
  // the fourth.
  expect([documentsService.languageFilter, names(leader.folders).length]).toEqual(['en', 3]);
  await leader.changeLanguageFilter('all');
  expect([names(leader.folders).length, leader.canEditFolder(folderOf(leader, 'IBO'))]).toEqual([4, true]);

  await openScreen('trainee');
  expect(documentsService.documentsLangQuery).toEqual({ lang: 'en' });
  // Who has filled folders in another language only finds them all the same.
  expect(names((await openScreen('leader2')).folders)).toContain('Garee koo');
});

test('back ends the search first, then leaves the folder, then the page', async () => {
  const state = await openScreen('ibo');
  await state.openFolder(folderOf(state, 'First days'));
  state.searching = true;
  // Only the timeouts are faked, and only after the folder was read over the network.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  state.searchText = 'ቀ';
  // A single letter is no query yet and starts no timer.
  expect([state.query, vi.getTimerCount()]).toEqual(['', 0]);
  state.searchText = 'ቀን';
  state.searchText = 'ቀናት ';
  // The second input replaces the timer of the first, so one is left, and the space at the end is
  // cut from the query.
  expect([state.query, vi.getTimerCount()]).toEqual(['ቀናት', 1]);
  vi.runAllTimers();
  vi.useRealTimers();
  await vi.waitFor(() => expect(names(state.searchResults.files ?? [])).toEqual(['የመጀመሪያ 30 ቀናት.pdf']));
  // True means the state has used the step itself. The first ends the search and keeps the folder,
  // the second leaves the folder, and the third returns false, which leaves the step to the page.
  expect(state.page.beforeBack?.()).toBe(true);
  expect([state.searching, state.searchResults.files, state.folder?.icon]).toEqual([false, undefined, '🚀']);
  expect(state.page.beforeBack?.()).toBe(true);
  expect([state.folder, state.page.beforeBack?.()]).toEqual([undefined, false]);
});

test('what was read stays without a network, also in a folder that opens again', async () => {
  const state = await openScreen('ibo');
  const folder = folderOf(state, 'First days');
  await state.openFolder(folder);
  const files = names(state.folderFiles.files ?? []);
  state.leaveFolder();
  // Nothing is expected to listen there, so requests fail as they would without a network.
  apiClient.base = 'http://127.0.0.1:1/api';
  await Promise.all([state.openFolder(folder), state.reloadDocumentsPage()]);
  // Both must hold at once: the files kept from the first reading are shown, and the error tells
  // that the new reading failed.
  expect([names(state.folderFiles.files ?? []), state.folderFiles.loading.error]).toEqual([
    files,
    expect.stringMatching(/./),
  ]);
  expect([state.folders.length > 0, state.loading.error]).toEqual([true, expect.stringMatching(/./)]);
  apiClient.base = `${address}/api`;
  // Reloads until an attempt ends without an error, so the client is seen to work again before the
  // next test.
  await vi.waitFor(() => state.reloadFolderFiles().then(() => expect(state.folderFiles.loading.error).toBe('')));
});

test('of three files the cancelled one does not come; the others arrive as they were', async () => {
  const state = await openScreen('leader');
  await documentsService.createFolder({ ...readDocumentFolder({ name: 'Uploads' }) });
  await state.reloadDocumentsPage();
  await state.openFolder(folderOf(state, 'Uploads'));
  // Five cases in one go: a plain file, one to cancel, one too large, one of a refused type, and a
  // last one that must still arrive. The film is a single byte over 300 MB; its size is only
  // declared, so no such memory is needed.
  picked.files = [
    await fileOf('one.pdf', 'first-30-days-en.pdf'),
    // Large enough to come in pieces.
    new File([await fileOf('', 'first-30-days-om.pdf'), new Uint8Array(5_000_000)], 'two.pdf'),
    Object.defineProperty(new File([], 'film.mp4'), 'size', { value: 300 * 1024 * 1024 + 1 }),
    await fileOf('notes.pages', 'checklist-om.txt'),
    await fileOf('three.txt', 'checklist-om.txt'),
  ];
  const said: string[] = [];
  vi.spyOn(snack, 'say').mockImplementation((message) => void said.push(message));
  // Runs once, as soon as the second file heads the uploads, and cancels it on its way.
  when(
    () => state.uploads[0]?.file.name === 'two.pdf',
    () => state.uploads[0]?.saving.cancel(),
  );
  await state.uploadDocumentsBatch();
  vi.restoreAllMocks();
  expect(said).toEqual(['✓ one.pdf ተጭኗል', 'ተሰርዟል', '⚠️ film.mp4 > 300MB', '✓ three.txt ተጭኗል']);
  // Of the four that are done with, only the refused type stays as a task; the cancelled and the
  // oversized file were merely announced.
  expect(state.uploads.map(({ file, error, isRefused }) => [file.name, error, isRefused])).toEqual([
    ['notes.pages', 'ይህ የፋይል አይነት አይፈቀድም (.pages)', true],
  ]);
  // They are in English, and the leader was looking at what is Amharic.
  expect(names(state.folderFiles.files ?? []).sort()).toEqual(['one.pdf', 'three.txt']);
  const [one] = (state.folderFiles.files ?? []).filter(({ name }) => name === 'one.pdf');
  const answer = await fetch(documentsService.documentDownloadUrl(one?.id ?? ''), {
    headers: { authorization: `Bearer ${apiClient.token}` },
  });
  // Compared byte by byte with the source, so a file cut short or altered on its way would show.
  expect(Buffer.from(await answer.arrayBuffer())).toEqual(await readFile(`${media}/first-30-days-en.pdf`));

  // Found by a search from elsewhere, it still goes to its own folder, under its old name.
  state.leaveFolder();
  Object.assign(state, { searching: true, searchText: 'one' });
  await state.runSearch();
  picked.files = [await fileOf('new.pdf', 'first-30-days-am.pdf')];
  await state.uploadDocumentsBatch(one);
  const found = state.searchResults.files ?? [];
  // The new content keeps the name one.pdf but gets another id, so the old id must no longer be
  // found, neither in the search nor in the folder.
  expect([names(found), found[0]?.id === one?.id]).toEqual([['one.pdf'], false]);
  const { files } = await documentsService.fetchFolderFiles(one?.folder_id ?? '');
  expect([names(files).sort(), files.some(({ id }) => id === one?.id)]).toEqual([['one.pdf', 'three.txt'], false]);
  // Whoever may not fill it sends nothing.
  const ibo = await openScreen('ibo');
  // Called directly, since the state itself has to refuse, even though the screen shows no button
  // for it.
  await ibo.uploadDocumentsBatch(one);
  expect(ibo.uploads).toEqual([]);
});

test('what the server could not take goes with one tap, and the languages are counted anew', async () => {
  const state = await openScreen('leader');
  await documentsService.createFolder({ ...readDocumentFolder({ name: 'Again' }) });
  await state.reloadDocumentsPage();
  await state.openFolder(folderOf(state, 'Again'));
  const english = () => documentsService.coverage.en?.folders;
  // Taken before the upload, because other tests add English folders too and a fixed number would
  // depend on them.
  const before = english();
  picked.files = [
    await fileOf('a.txt', 'checklist-om.txt'),
    await fileOf('b.txt', 'checklist-om.txt'),
    await fileOf('c.pages', 'checklist-om.txt'),
  ];
  // The real fetch is kept aside first; called by its global name inside the mock, it would call
  // the mock again.
  const { fetch } = globalThis;
  const failing = vi.spyOn(globalThis, 'fetch').mockImplementation(async (url, request) => {
    return String(url).endsWith('/upload.php')
      ? Response.json({ message: 'Full' }, { status: 507 })
      : fetch(url, request);
  });
  await state.uploadDocumentsBatch();
  failing.mockRestore();
  expect(state.failedUploads.map(({ error }) => error)).toEqual(['Full', 'Full', expect.stringContaining('.pages')]);
  await state.uploadFailedAgain();
  // The two files the server turned down went through this time, while the refused type is not
  // sent again and stays.
  expect(state.failedUploads.map(({ file }) => file.name)).toEqual(['c.pages']);
  expect(names(state.folderFiles.files ?? []).sort()).toEqual(['a.txt', 'b.txt']);
  // Coverage counts folders, not files: two English files in one new folder add 1.
  expect(english()).toBe(before + 1);
});

test('records and labels read what servers send', () => {
  // Unknown icons and audiences fall back to defaults, and the text 'null' counts as no value.
  expect(readDocumentFolder({ icon: '?', audience: 'everyone', description: 'null' })).toMatchObject({
    icon: '📁',
    audience: 'ibo',
    description: '',
    color: '#D4AF37',
  });
  expect(readDocumentFile({ created_at: 'null', lang: 'xx' })).toMatchObject({ created_at: undefined, lang: 'am' });

  setAppLanguage('en');
  // Only the date is fixed, at noon on 20 June 2026; months count from 0, so 5 is June.
  vi.useFakeTimers({ now: new Date(2026, 5, 20, 12), toFake: ['Date'] });
  const labels = (...date: [number, number, number, number?, number?]) => [
    documentGroupLabel(new Date(...date)),
    documentDateLabel(new Date(...date)),
  ];
  expect(labels(2026, 5, 20, 9, 5)).toEqual(['Today', '09:05']);
  expect(labels(2026, 5, 19, 23)).toEqual(['Yesterday', 'Yesterday']);
  // Six days back still belongs to this week. Older dates are grouped by month, and the short
  // label carries the year only if it is another one.
  expect(labels(2026, 5, 14)).toEqual(['This week', '14 June']);
  expect(labels(2026, 0, 5)).toEqual(['January 2026', '5 Jan']);
  expect(labels(2024, 4, 5)).toEqual(['May 2024', '5 May 2024']);
  expect([documentGroupLabel(undefined), documentDateLabel(undefined)]).toEqual(['—', '']);

  // Set by hand, so no server is asked. Level 3 is found and gives code and name, while level 4
  // has no rank and is shown as its number.
  documentsService.ranks = [{ level: 3, code: 'DD', name: 'Double', name_am: 'ድርብ' }];
  expect([rankLabel(3), rankLabel(4)]).toEqual(['DD · Double', '4']);
});
