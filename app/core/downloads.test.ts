/*
 * Runs real downloads through downloadStateFor against a small HTTP server on this machine. The
 * variable `answer` decides how the server replies, and `asked` and `ranges` record what reached
 * it, so a test can prove both what came back and what was requested. These variables, the API
 * client and the file store are shared by the tests, which therefore set `answer` before they
 * fetch and use addresses of their own.
 */
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { afterAll, beforeEach, expect, test, vi } from 'vitest';
import { apiClient } from './api';
import { downloadStateFor } from './downloads';
import { setAppLanguage } from './language';
import { logout } from './session';

const asked: { url: string; token: string | undefined }[] = [];
/**
 * Filled in the 'weak' and 'rest' modes only, and not emptied by beforeEach: a test that compares
 * it clears it first.
 */
const ranges: (string | undefined)[] = [];
let answer: 'whole' | 'cut' | 'empty' | 'gone' | 'slow' | 'rest' | 'weak' | 'away' = 'whole';
const server = createServer(({ url = '', headers, method }, response) => {
  // HEAD requests are answered but not recorded, so they cannot upset the counts in `asked`.
  if (method === 'HEAD') return response.end();
  asked.push({ url, token: headers.authorization });
  if (answer === 'gone') return response.writeHead(404).end('{"message":"It is gone."}');
  if (answer === 'empty') return response.end();
  if (answer === 'away') return response.destroy();
  if (answer === 'weak') {
    // Three bytes get through each time.
    ranges.push(headers.range);
    // Without a range the digit is 0 and all eight bytes are due; "bytes=3-" leaves "defgh", and
    // "bytes=6-" leaves "gh", which is short enough to end properly.
    const rest = 'abcdefgh'.slice(Number(/\d+/.exec(headers.range ?? '0')));
    response.writeHead(headers.range ? 206 : 200, { 'content-length': rest.length });
    response.write(rest.slice(0, 3));
    return setTimeout(() => (rest.length > 3 ? response.destroy() : response.end()), 50);
  }
  if (answer === 'rest') {
    ranges.push(headers.range);
    return response.writeHead(206, { 'content-length': 3 }).end('def');
  }
  response.writeHead(200, { 'content-length': 6 });
  // In 'slow' mode nothing follows this write: the reply stays open with three of its six bytes.
  response.write('abc');
  if (answer === 'cut') setTimeout(() => response.destroy(), 50);
  if (answer === 'whole') response.end('def');
});
await new Promise<void>((done) => server.listen(0, '127.0.0.1', done));
// Replies left open by 'slow' would keep close() from finishing, so their connections are closed
// first.
afterAll(() => {
  server.closeAllConnections();
  server.close();
});
const { port } = server.address() as AddressInfo;
apiClient.base = `http://127.0.0.1:${port}/api`;
setAppLanguage('en');
beforeEach(() => {
  asked.length = 0;
  apiClient.token = 'secret';
});

test('a file is fetched once, whatever session its address carries, and the session stays out of the address', async () => {
  answer = 'whole';
  const at = `${apiClient.base}/v1/media.php?m=1`;
  const first = downloadStateFor(`${at}&for=me`);
  // Both calls come before the status turns to 'downloading', so the second gets the promise of
  // the first. Once it has turned, fetch() returns undefined.
  const twice = await Promise.all([first.fetch(), first.fetch()]); // a double tap
  expect(await Promise.all(twice.map((file) => file?.text()))).toEqual(['abcdef', 'abcdef']);
  const again = downloadStateFor(`${at}&for=other`);
  expect(again).toMatchObject({ status: 'done', text: '6 B' });
  expect(await (await again.fetch())?.text()).toBe('abcdef');
  expect(asked).toEqual([{ url: '/api/v1/media.php?m=1', token: 'Bearer secret' }]);

  await again.forget();
  // With the copy forgotten, fetch() has to ask the server again, and the 404 shows that nothing
  // was left here.
  answer = 'gone';
  expect(await again.fetch()).toBeUndefined();
});

test('who signs out leaves no files to the next member of this phone, nor one that is still coming', async () => {
  const [here, coming] = ['here', 'coming'].map((name) => `${apiClient.base}/v1/${name}`) as [string, string];
  answer = 'whole';
  await downloadStateFor(here).fetch();
  answer = 'slow';
  const fetching = downloadStateFor(coming).fetch();
  // The second request must have reached the server, or the logout would not meet a download under
  // way.
  await vi.waitFor(() => expect(asked).toHaveLength(2));
  answer = 'whole';
  await logout();
  expect([await fetching, await downloadStateFor(here).kept()]).toEqual([undefined, undefined]);
});

test('whoever signs in after a session that ended by itself finds no files of the member before', async () => {
  const at = `${apiClient.base}/v1/left`;
  answer = 'whole';
  const member = { full_name: '', email: '', role: 'ibo', status: 'active', email_verified: true };
  apiClient.currentUser = { ...member, id: 1 };
  await downloadStateFor(at).fetch();
  apiClient.currentUser = undefined;
  // The same member coming back keeps the files; only another id empties the store, and that takes
  // a moment after the assignment.
  apiClient.currentUser = { ...member, id: 1 };
  expect(await downloadStateFor(at).kept()).toBeDefined();
  apiClient.currentUser = { ...member, id: 2 };
  await vi.waitFor(async () => expect(await downloadStateFor(at).kept()).toBeUndefined());
});

test('nobody else is told the session', async () => {
  answer = 'whole';
  await downloadStateFor(`http://localhost:${port}/api/a.pdf?t=5`).fetch();
  // This path begins with "/api" too, but not with "/api/", which is what isOwnCall compares.
  await downloadStateFor(`http://127.0.0.1:${port}/apis/a.pdf`).fetch();
  expect(asked).toEqual([
    { url: '/api/a.pdf?t=5', token: undefined },
    { url: '/apis/a.pdf', token: undefined },
  ]);
});

test('after each break a download goes on where it was, and after the network was away for long, the next one does', async () => {
  answer = 'weak';
  const download = downloadStateFor(`${apiClient.base}/v1/media.php?m=3`);
  expect(await (await download.fetch())?.text()).toBe('abcdefgh');
  expect(ranges.splice(0)).toEqual([undefined, 'bytes=3-', 'bytes=6-']);

  await download.forget();
  const broken = download.fetch();
  await expect.poll(() => ranges).toHaveLength(1);
  // The first three bytes count as progress, so the pause before the next request is 1000 * 2 ** 0
  // milliseconds.
  answer = 'away'; // to the next request, a second later
  await expect.poll(() => download.text).toBe('Waiting for the internet…');
  download.cancel();
  expect([await broken, await download.kept(), download.status]).toEqual([undefined, undefined, 'none']);
  answer = 'weak';
  expect(await (await download.fetch())?.text()).toBe('abcdefgh');
  // The undefined is from the cancelled download, as 'away' records no range. The new one starts
  // at byte 3: cancelling leaves the part in the store, though kept() does not count it as a file.
  expect(ranges).toEqual([undefined, 'bytes=3-', 'bytes=6-']);
});

test('where the connection has died without a word, it goes on over another one within seconds', async () => {
  // Only these two are faked, so the exchange with the server still runs in real time.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  answer = 'slow';
  ranges.length = 0;
  const download = downloadStateFor(`${apiClient.base}/v1/media.php?m=4`);
  const fetching = download.fetch();
  await vi.waitFor(() => expect(download.text).toBe('3 B / 6 B'));
  answer = 'rest';
  // The silence makes the watcher abort the attempt with hasDied, after which load() asks for the
  // rest without a pause.
  await vi.advanceTimersByTimeAsync(8000);
  vi.useRealTimers();
  expect(await (await fetching)?.text()).toBe('abcdef');
  expect(ranges).toEqual(['bytes=3-']);
});

test('what did not arrive whole is no file, and the next try fetches it', async () => {
  const download = downloadStateFor(`${apiClient.base}/v1/media.php?m=2`);
  // After 'cut', each retry is answered from the first byte again and never gets beyond three. The
  // first break counts as progress and the next three as vain, so the fourth ends it.
  for (const fault of ['cut', 'empty', 'gone'] as const) {
    answer = fault;
    expect(await download.fetch()).toBeUndefined();
    expect(download.status).toBe('error');
    expect(await download.kept()).toBeUndefined();
  }
  expect(download.text).toBe('It is gone.');

  answer = 'slow';
  const stopped = download.fetch();
  await expect.poll(() => download.text).toBe('3 B / 6 B');
  expect(download.part).toBe(0.5);
  download.cancel();
  expect(await stopped).toBeUndefined();
  expect(download).toMatchObject({ status: 'none', text: '' });

  answer = 'whole';
  // The cancelled try left three bytes, but a 200 reply is written from the start, so the size is
  // 6 and not 9.
  expect((await download.fetch())?.size).toBe(6);
});
