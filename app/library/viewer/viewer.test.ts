/*
 * Checks how the viewer picks a kind for a file, where it gets the file's content, and that
 * `checkUnpacked` refuses what would grow too large. The picture and the text are read from a real
 * test server after a login, so that test covers tickets and stored copies from end to end.
 */
import { expect, test, vi } from 'vitest';
import { startTestServer } from '../../../server/core/testServer';
import { apiClient } from '../../core/api';
import { createState, Page } from '../../core/page';
import { login } from '../../core/session';
import { documentsService, readDocumentFile } from '../documents/documents';
import { checkUnpacked } from './checkUnpacked';
import { FileViewerScreenState } from './FileViewerScreen.state';

const { address } = await startTestServer();
apiClient.base = `${address}/api`;

const viewerOf = (props: ConstructorParameters<typeof FileViewerScreenState>[0]['props']) =>
  createState(FileViewerScreenState, new Page(props));

// Name, `ext`, `type` and `mime_type` can each decide, in capitals too; the dot in "Talk 2.5" must
// not count as an extension.
test.each([
  [{ name: 'Clip.MOV' }, 'video'],
  [{ name: 'Plan', ext: 'PDF' }, 'pdf'],
  [{ name: 'Talk 2.5', type: 'audio' }, 'audio'],
  [{ name: 'Photo', mime_type: 'IMAGE/PNG' }, 'image'],
  [{ name: 'names.csv' }, 'text'],
  [{ name: 'letter.docx' }, 'word'],
  [{ name: 'letter.doc' }, undefined],
  [{ name: 'slides.pptx', type: 'ppt' }, undefined],
])('%o is shown as %s', (file, kind) => {
  expect(viewerOf({ file: readDocumentFile(file) }).kind).toBe(kind);
});

test("another site's films and pages open there, its files here", () => {
  const isPage = (url: string) =>
    viewerOf({ file: readDocumentFile({ name: 'x', url, available: 'external' }) }).isPage;
  expect(isPage('https://www.youtube.com/watch?list=1&v=abcdefghijk')).toBe(true);
  expect(isPage('https://example.org/about')).toBe(true);
  expect(isPage('https://example.org/plan.pdf')).toBe(false);
});

test('a picture is read with its ticket, also when the first one has ended; a text stays on the phone', async () => {
  await login('leader@example.org', 'demo1234');
  documentsService.languageFilter = 'all';
  const find = async (search: string) => {
    const { files } = await documentsService.searchDocuments({ search });
    if (!files[0]) throw new Error(`no ${search}`);
    return files[0];
  };
  const picture = viewerOf({ file: { ...(await find('webp')), ticket: '1-2-3' } });
  await picture.start();
  // The server refuses the made-up ticket, and `tryAgain` has to fetch a new one for the same
  // picture.
  expect((await fetch(picture.address)).status).toBe(403);
  await picture.tryAgain();
  expect((await fetch(picture.address)).headers.get('content-type')).toBe('image/webp');
  // The address may carry a ticket, but not the login token.
  expect(picture.address).not.toContain(apiClient.token);

  const checklist = await find('torbanii');
  const first = viewerOf({ file: checklist });
  await first.start();
  const text = await first.content?.text();
  expect(text?.length).toBeGreaterThan(50);
  // From here each request fails, so the second viewer can have its text only from the phone.
  vi.spyOn(globalThis, 'fetch').mockRejectedValue(new TypeError('offline'));
  const second = viewerOf({ file: checklist });
  await second.start();
  expect(await second.content?.text()).toBe(text);
  vi.restoreAllMocks();
});

test('a small Office file that unpacks to more than a phone holds is refused', async () => {
  // Builds the least that `checkUnpacked` reads: one list entry of 46 bytes and an end record of
  // 22. The list's start stays 0 and its length is 46, so the loop runs once and finds `unpacked`
  // at byte 24.
  const packed = (unpacked: number) => {
    const [entry, end] = [Buffer.alloc(46), Buffer.alloc(22)];
    entry.write('PK\x01\x02', 'latin1');
    entry.writeUInt32LE(unpacked, 24);
    end.write('PK\x05\x06', 'latin1');
    end.writeUInt32LE(entry.length, 12);
    return new Blob([entry, end]);
  };
  await checkUnpacked(packed(5_000_000));
  // 13 bytes are fewer than an end record, so the search begins below zero and the file passes.
  await checkUnpacked(new Blob(['an old format']));
  await expect(checkUnpacked(packed(1_000_000_000))).rejects.toThrow();
});
