import { rm } from 'node:fs/promises';
import { afterEach, expect, test, vi } from 'vitest';
import { keepUpload, uploadOf } from '../../server/core/files';
import { post, Refusal } from '../../server/core/http';
import { dataPath } from '../../server/core/settings';
import { startTestServer } from '../../server/core/testServer';
import { nextTry } from '../platform/network';
import { apiClient, Unreached } from './api';
import { login } from './session';
import { apiPostFile } from './uploads';

vi.mock('../platform/network', async (original) => {
  const network = await original<typeof import('../platform/network')>();
  return { ...network, nextTry: vi.fn(network.nextTry) };
});

post(
  '/v1/test/upload.php',
  async (call) => {
    const film = uploadOf(call, 'film');
    if (call.body.note === 'no') {
      await keepUpload(film);
      throw new Refusal(409, 'No.');
    }
    const { name, size, hash } = film ?? {};
    return { success: true, name, size, inPieces: !hash, note: call.body.note };
  },
  { files: { film: { kinds: ['text'], megabytes: 20 } } },
);
const { address } = await startTestServer();
apiClient.base = `${address}/api`;
await login('ibo@example.org', 'demo1234');

const megabyte = 2 ** 20;
const film = (size: number) => new File([new Uint8Array(size).fill(65)], 'ፊልም.txt', { lastModified: 1 });
const send = (file: File, note = '', watching = {}) =>
  apiPostFile('/v1/test/upload.php', { note, film: file }, watching);

/** The pieces that left the phone, and how each fares before it reaches the server. */
function watchPieces(fate: (place: number) => unknown = () => undefined) {
  const sent: string[] = [];
  const { fetch } = globalThis;
  vi.spyOn(globalThis, 'fetch').mockImplementation(async (url, request) => {
    // On a slow machine the app looks whether the server is there.
    if (request?.method === 'HEAD') return fetch(url, request);
    const piece = (request?.body as FormData | undefined)?.get('chunk_index');
    sent.push(String(piece));
    await fate(sent.length);
    return fetch(url, request);
  });
  return sent;
}
afterEach(() => void vi.restoreAllMocks());

test('up to 4 MB a file goes at once, above in pieces; the call sees the same', async () => {
  expect(await send(film(4 * megabyte), 'one')).toMatchObject({ name: 'ፊልም.txt', size: 4 * megabyte, inPieces: false });
  const seen: number[] = [];
  const size = 4 * megabyte + 1;
  const progress = (part: number) => void seen.push(part);
  expect(await send(film(size), 'two', { progress })).toMatchObject({ size, inPieces: true, note: 'two' });
  expect(seen).toEqual([0, 1 / 3, 2 / 3, 1]);
});

test('a broken connection costs one piece; what was stopped goes on where it was, and is not mixed up with another', async () => {
  const lost = watchPieces((place) => place === 2 && Promise.reject(new TypeError('No connection')));
  await send(film(7 * megabyte));
  expect(lost).toEqual(['0', '1', '1', '2', '3']);
  vi.restoreAllMocks();

  const stop = new AbortController();
  const first = watchPieces((place) => place === 3 && stop.abort());
  await expect(send(film(9 * megabyte), '', { cancel: stop.signal })).rejects.toMatchObject({ message: 'cancelled' });
  expect(first).toEqual(['0', '1', '2']);
  vi.restoreAllMocks();

  const again = watchPieces();
  const both = await Promise.all([send(film(9 * megabyte)), send(film(9 * megabyte))]);
  expect(both.map(({ size }) => size)).toEqual([9 * megabyte, 9 * megabyte]);
  expect(again.toSorted()).toEqual(['0', '1', '2', '2', '3', '3', '4', '4', 'null']);
});

test('a small one, too, waits as long as nothing gets through, until the member ends it', async () => {
  apiClient.holdsOut = true;
  // The first try has taken all the time; nobody waits in between.
  vi.mocked(nextTry).mockImplementation(async (_, end) => end === Number.POSITIVE_INFINITY);
  const stop = new AbortController();
  const late = watchPieces((place) => place < 20 && Promise.reject(new TypeError('No connection')));
  expect(await send(film(megabyte), 'small', { cancel: stop.signal })).toMatchObject({ note: 'small' });
  // The first that gets through asks whether the file has arrived, the next brings it.
  expect([late.length, apiClient.isHeld]).toEqual([21, false]);
  vi.restoreAllMocks();

  for (const [end, error] of [
    [() => apiClient.saves.at(-1)?.stop(), Unreached],
    [() => stop.abort(), 'cancelled'],
  ] as const) {
    watchPieces((place) => {
      if (place === 20) end();
      throw new TypeError('No connection');
    });
    await expect(send(film(megabyte), 'ended', { cancel: stop.signal })).rejects.toThrow(error);
    expect(apiClient.isHeld).toBe(false);
    vi.restoreAllMocks();
  }
  vi.mocked(nextTry).mockReset();
  apiClient.holdsOut = false;
});

test('a refusal ends it at once', async () => {
  const sent = watchPieces();
  await expect(send(film(21 * megabyte))).rejects.toMatchObject({ statusCode: 413 });
  expect(sent).toEqual(['0']);
  await expect(send(film(5 * megabyte), 'no')).rejects.toMatchObject({ message: 'No.', statusCode: 409 });
  expect(sent).toEqual(['0', '0', '1', '2']);
});

/** How many bytes of files left the phone with each call; those whose answers are lost arrive all the same. */
function weigh(isLost = (_place: number) => false) {
  const weights: number[] = [];
  const { fetch } = globalThis;
  vi.spyOn(globalThis, 'fetch').mockImplementation(async (url, request) => {
    const sent = [...(request as { body: FormData }).body.values()];
    const place = weights.push(sent.reduce((sum, value) => sum + (typeof value === 'string' ? 0 : value.size), 0));
    const answer = await fetch(url, request);
    if (isLost(place)) throw new TypeError('No connection');
    return answer;
  });
  return weights;
}

test('a file whose answer was lost is not sent again, also when the member tries once more, or the call was refused', async () => {
  const photo = film(megabyte / 2);
  const weights = weigh((place) => place <= 3);
  await expect(send(photo, 'lost')).rejects.toThrow(Unreached);
  expect(await send(photo, 'lost')).toMatchObject({ size: photo.size, note: 'lost' });
  expect(weights).toEqual([photo.size, 0, 0, 0]);
  vi.restoreAllMocks();

  const refused = weigh((place) => place === 1);
  await expect(send(photo, 'no')).rejects.toMatchObject({ statusCode: 409 });
  expect(refused).toEqual([photo.size, 0]);
});

test('a file that came with a refused call is not sent again, unless the server has it no longer', async () => {
  const weights = weigh();
  const photo = film(megabyte + 1);
  await expect(send(photo, 'no')).rejects.toMatchObject({ statusCode: 409 });
  await expect(send(photo, 'no')).rejects.toMatchObject({ statusCode: 409 });
  expect(await send(photo, 'yes')).toMatchObject({ name: 'ፊልም.txt', size: photo.size, inPieces: false, note: 'yes' });
  expect(weights).toEqual([photo.size, 0, 0]);

  await expect(send(photo, 'no')).rejects.toMatchObject({ statusCode: 409 });
  await rm(dataPath('incoming'), { recursive: true });
  expect(await send(photo, 'again')).toMatchObject({ size: photo.size, note: 'again' });
  expect(weights.slice(3)).toEqual([photo.size, 0, photo.size]);

  // Nor is one that came in pieces.
  const large = film(6 * megabyte);
  const sizes = [2, 2, 2].map((size) => size * megabyte);
  weights.length = 0;
  await expect(send(large, 'no')).rejects.toMatchObject({ statusCode: 409 });
  await expect(send(large, 'no')).rejects.toMatchObject({ statusCode: 409 });
  expect(await send(large, 'yes')).toMatchObject({ size: 6 * megabyte, inPieces: true, note: 'yes' });
  expect(weights).toEqual([...sizes, 0, 0]);

  await expect(send(large, 'no')).rejects.toMatchObject({ statusCode: 409 });
  await rm(dataPath('incoming'), { recursive: true });
  weights.length = 0;
  expect(await send(large, 'again')).toMatchObject({ size: 6 * megabyte, note: 'again' });
  expect(weights).toEqual([0, ...sizes]);
});

test('a server that never gets on does not use up the member’s data', async () => {
  let sent = 0;
  vi.spyOn(globalThis, 'fetch').mockImplementation(async () =>
    Response.json({ success: true, done: false, next: sent++ % 2 }),
  );
  await expect(send(film(11 * megabyte))).rejects.toMatchObject({ message: expect.stringMatching(/./) });
  expect(sent).toBeLessThan(10);
});
