/*
 * Runs the states of the film library and of the info center against a real test server, without
 * drawing a screen. The info editor, the navigator and the question before a removal are mocked,
 * so the tests play the member's part and read what was pushed. The base address and the language
 * are set once for the whole file, after the server has started. Each test logs in first, since
 * its state loads with that session.
 */
import { expect, test, vi } from 'vitest';
import { sql } from '../../server/core/sql';
import { startTestServer } from '../../server/core/testServer';
import { apiClient } from '../core/api';
import { setAppLanguage } from '../core/language';
import { navigator } from '../core/navigator';
import { createState, Page } from '../core/page';
import { login } from '../core/session';
import { snack } from '../core/snack';
import { InfoCenterScreenState } from './InfoCenterScreen.state';
import { showInfoEditor } from './InfoEditor';
import { resolveVideoUrl, VideoLibraryScreenState } from './VideoLibraryScreen.state';

vi.mock('./InfoEditor', () => ({ showInfoEditor: vi.fn() }));
vi.mock('../core/navigator', () => ({ navigator: { layers: [], push: vi.fn() } }));
vi.mock('../core/ask', () => ({ ask: async () => true }));

const { address, database, signIn } = await startTestServer();
apiClient.base = `${address}/api`;
setAppLanguage('en');

// A filled full_url wins over url, and an empty one is passed over. A path on the server itself
// gets its address in front, with doubled slashes made one; a url that is no text gives an empty
// address.
test.each([
  [{ full_url: 'https://films.example.org/1.mp4', url: '/uploads/1.mp4' }, 'https://films.example.org/1.mp4'],
  [{ full_url: '', url: 'http://example.org/1.mp4' }, 'http://example.org/1.mp4'],
  [{ url: '//uploads/1.mp4' }, `${address}/uploads/1.mp4`],
  [{ url: 7 }, ''],
])('%o plays from %s', (video, expected) => expect(resolveVideoUrl(video)).toBe(expected));

test('films lie in their folders, from where the way back leads to all of them', async () => {
  await login('ibo', 'demo1234');
  const state = createState(VideoLibraryScreenState, new Page({}));
  await state.start();
  const folder = state.folders.find(({ name }) => name === 'Events');
  expect(state.shownVideos).toEqual([]);
  state.switchTab('videos');
  state.folder = folder?.id ?? '';
  for (const video of state.shownVideos) state.openVideoPlayer(video);
  expect(navigator.push).toHaveBeenCalledExactlyOnceWith('library/VideoPlayerPage', {
    address: expect.stringMatching(`^${address}/uploads/.*mp4$`),
    title: "Leaders' day",
  });
  vi.stubGlobal('open', vi.fn());
  const pages = ['https://youtu.be/abcdefghijk', 'https://example.org/watch/7'];
  const films = ['https://example.org/7.mp4?size=small'];
  // The folder holds one film, so three addresses are tried: the two pages go to the browser,
  // while the .mp4 counts as a film in spite of its query and makes the second push.
  for (const film of state.shownVideos)
    for (const address of [...pages, ...films]) state.openVideoPlayer({ ...film, address });
  expect(vi.mocked(open).mock.calls).toEqual(pages.map((page) => [page, '_blank']));
  expect(navigator.push).toHaveBeenCalledTimes(2);
  // The entries are worked out from left to right: the first way back leaves the folder and says
  // so with true, the second finds none to leave.
  expect([state.page.beforeBack?.(), state.folder, state.page.beforeBack?.()]).toEqual([true, '', false]);
});

test('a leader’s entry stays typed until the server has it, and is then there to be changed and removed', async () => {
  await login('leader', 'demo1234');
  const state = createState(InfoCenterScreenState, new Page({}));
  await state.start();
  expect([state.canEdit, state.scope]).toEqual([true, 'team']);
  // Stands in for the editor: a blank title and a bad link are each refused while the draft stays,
  // then the same draft is saved.
  vi.mocked(showInfoEditor).mockImplementation(async (_, { fields: draft }, save) => {
    draft.title = ' ';
    await expect(save()).rejects.toThrow('Enter a name');
    Object.assign(draft, { title: ' Our hall ', url: 'not a link' });
    await expect(save()).rejects.toThrow('is not a link');
    draft.url = '';
    await save();
    return true;
  });
  state.openInfoLink('https://');
  expect(snack.message).toBe('⚠️ Could not open');
  const before = state.items.branch.length;
  await state.openInfoEditor('branch');
  const added = state.items.branch.at(-1);
  expect(added).toMatchObject({ title: 'Our hall', isTeam: true, editable: true });
  expect(snack.message).toBe('✓ Saved');

  const ibo = await signIn('ibo');
  const isSeen = async () => JSON.stringify(await ibo.get('/info_center/items.php')).includes('Our hall');
  expect(await isSeen()).toBe(true);
  const setStatus = (status: string) =>
    database.rows(sql`update members set status = ${status} where id = ${apiClient.currentUser?.id}`);
  // An entry is hidden from the team while the leader who wrote it is blocked. The status is set
  // back before the removal, which the same leader asks for.
  await setStatus('blocked');
  expect(await isSeen()).toBe(false);
  await setStatus('active');

  if (added) await state.deleteInfoItem(added);
  expect(state.items.branch).toHaveLength(before);

  // Nothing answers at this base, so the list has to come from what the phone has kept, already
  // without the removed entry.
  apiClient.base = 'http://127.0.0.1:1/api';
  const again = createState(InfoCenterScreenState, new Page({}));
  await again.start();
  expect(again.items.branch).toHaveLength(before);
  again.page.closed();
});
