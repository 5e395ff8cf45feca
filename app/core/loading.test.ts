/*
 * Runs `Loading` and `Saving` against a real test server and brings about failures by changing the
 * address or the token of the shared `apiClient`. Reading is repeated by itself once its cause is
 * over, while a failed save is left to the member. Each step starts from the connection and
 * session that the one before has left.
 */
import { expect, test } from 'vitest';
import { startTestServer } from '../../server/core/testServer';
import { prepare } from '../platform/preparing';
import { apiClient, apiGet, apiPost } from './api';
import { Loading, Saving } from './loading';
import { Page } from './page';
import { login } from './session';

const { address } = await startTestServer();
const base = `${address}/api`;
apiClient.base = base;

test('what failed for want of a network or a session is read again by itself, when its page can be seen', async () => {
  await login('ibo', 'demo1234');
  const page = new Page({});
  const loading = new Loading(page);
  const read: string[] = [];
  const load = () =>
    loading.run(
      () => apiGet('/v1/auth/me.php'),
      ({ user }) => void read.push(user.handle),
    );

  // `run` calls `ask` before it returns, so this call starts with an address where nothing
  // answers.
  apiClient.base = 'http://127.0.0.1:1/api';
  const failing = load();
  apiClient.base = base;
  await apiGet('/v1/auth/me.php'); // one gets through before the network is gone
  expect(await failing).toBe(false);
  expect(loading).toMatchObject({ done: false, error: expect.stringMatching(/./) });
  page.covered = true;
  await apiGet('/v1/auth/me.php'); // any call that gets through tells that the network is back
  // The network is back, but a covered page doesn't read yet.
  expect(loading.busy).toBe(false);
  page.covered = false;
  await expect.poll(() => read).toEqual(['ibo']);
  expect(loading.error).toBe('');

  apiClient.token = 'ended';
  await load();
  // `done` stays true from the earlier answer: a failure takes away nothing that was read.
  expect(loading).toMatchObject({ done: true, busy: false, error: expect.stringMatching(/./) });
  await login('ibo', 'demo1234');
  await expect.poll(() => read).toEqual(['ibo', 'ibo']);

  apiClient.token = 'ended';
  await load();
  // A closed page makes the waiting stale, so the next login ends it without reading.
  page.closed();
  await login('leader', 'demo1234');
  expect(loading.busy).toBe(false);
});

test('what was not saved because the session had ended says so after signing in again', async () => {
  const saving = new Saving();
  apiClient.token = 'ended';
  expect(await saving.run(() => apiPost('/v1/profile/update.php', { full_name: 'Dawit' }))).toBe(false);
  expect(saving.error).toBe('እባክዎ እንደገና ይግቡ።');
  await login('ibo', 'demo1234');
  // Signing in sends nothing again; it only replaces the message, which would now ask for what is
  // done.
  expect(saving.error).toBe('ገና አልተከናወነም። እንደገና ይሞክሩ።');
});

test('a form that is sent while a film is still being read waits until the film stands in it', async () => {
  const form = { film: '' };
  // The film takes 100 ms to be ready. If `run` didn't wait for it, `sent` would still be empty.
  const chosen = prepare(new Promise((resolve) => setTimeout(resolve, 100))).then(() => (form.film = 'home.webm'));
  let sent = '';
  expect(await new Saving().run(async () => (sent = form.film))).toBe(true);
  await chosen;
  expect(sent).toBe('home.webm');
});
