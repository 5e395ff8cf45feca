/*
 * Checks signing in and out against a real test server, together with what hangs on the session:
 * file addresses, the language and the limit on guesses. The tests go through the login page's
 * state or call the session functions directly, and share apiClient, the preferences and the
 * server's data. Tokens are copied before they are replaced, to ask the server later whether it
 * still accepts them.
 */
import { expect, test, vi } from 'vitest';
import { startTestServer } from '../../server/core/testServer';
import { apiClient, apiGet } from '../core/api';
import { appLanguage, setAppLanguage } from '../core/language';
import { resolveMediaUrl } from '../core/media';
import { createState, Page } from '../core/page';
import { fetchMe, login, logout } from '../core/session';
import { preferences } from '../platform/preferences';
import { LoginPageState } from './LoginPage.state';

const { address } = await startTestServer();
vi.spyOn(console, 'warn').mockReturnValue(); // refused sign-ins are logged
apiClient.base = `${address}/api`;

test('signs in by e-mail or handle, with the right password only, and out again', async () => {
  const page = createState(LoginPageState, new Page({}));
  page.identifier = 'ibo@example.org';
  page.password = 'wrong';
  expect(await page.submitLogin()).toBeUndefined();
  expect(page).toMatchObject({ busy: false, errorMessage: 'ኢሜይሉ፣ የተጠቃሚ ስሙ ወይም የይለፍ ቃሉ ትክክል አይደለም።' });
  page.identifier = ' IBO ';
  page.password = 'demo1234';
  expect(await page.submitLogin()).toBe('ibo');
  expect((await fetchMe()).email).toBe('ibo@example.org');
  const { token } = apiClient;
  await logout();
  // Puts the old token back by hand: the 401 shows that the server itself has ended the session,
  // and the refusal empties the token here again.
  apiClient.token = token;
  await expect(fetchMe()).rejects.toMatchObject({ statusCode: 401 });
  expect(apiClient.token).toBe('');
});

test('who leaves the login page while it waits for the network is not signed in later', async () => {
  const { fetch } = globalThis;
  const state = createState(LoginPageState, new Page({}));
  state.start();
  Object.assign(state, { identifier: 'ibo', password: 'demo1234' });
  // Does nothing until the mocked fetch has been called and has put its resolver here. The real
  // fetch was saved above, or the mock would call itself.
  let arrive = () => {};
  const slow = vi.spyOn(globalThis, 'fetch').mockImplementation(async (...call) => {
    await new Promise<void>((resolve) => (arrive = resolve));
    return fetch(...call);
  });
  const signingIn = state.submitLogin();
  // Covering the page ends the waiting at once, while the request is still under way.
  state.page.covered = true;
  expect(state.busy).toBe(false);
  arrive();
  // The await comes first in the list, so the message and the session are read after the late
  // answer was dealt with.
  expect([await signingIn, state.errorMessage, apiClient.isLoggedIn]).toEqual([undefined, '', false]);
  slow.mockRestore();
  state.page.covered = false;
  expect(await state.submitLogin()).toBe('ibo');
});

test('a logout on a slow network does not end the session of whoever signs in next', async () => {
  await login('ibo', 'demo1234');
  // Left unawaited so that it overlaps with the next sign-in; its late end must clear neither the
  // stored token nor the one in memory.
  const leaving = logout();
  await login('trainee', 'demo1234');
  await leaving;
  expect(preferences.text('auth_token')).toBe(apiClient.token);
  expect((await fetchMe()).handle).toBe('trainee');
});

test('a file has the same address after signing in again, but not after a logout, nor for another member', async () => {
  const addressFor = async (name: string) => {
    await login(name, 'demo1234');
    // The preference may lag behind the sign-in, so the address is not made before it names this
    // member.
    await vi.waitUntil(() => preferences.number('last_member') === apiClient.currentUser?.id);
    return resolveMediaUrl('/api/v1/files/a.jpg');
  };
  const first = await addressFor('ibo');
  expect(await addressFor('ibo')).toBe(first);
  const others = await addressFor('trainee');
  const back = await addressFor('ibo');
  await logout();
  // A set of four means that no two are alike: ibo first, trainee, ibo after trainee, and ibo
  // after a logout.
  expect(new Set([first, others, back, await addressFor('ibo')]).size).toBe(4);
});

test('on a phone on which nobody has chosen, members go on in their own language, and the server keeps it', async () => {
  await login('trainee', 'demo1234');
  setAppLanguage('ti');
  await fetchMe();
  await logout();
  preferences.remove('app_language');
  // Set directly rather than through setAppLanguage, which would count as a choice.
  appLanguage.code = 'am';

  // The page that led here was in the browser's language, which nobody has chosen.
  const page = createState(LoginPageState, new Page({ language: 'en' }));
  expect(page.lang).toBe('en');
  await login('trainee', 'demo1234');
  expect(appLanguage.code).toBe('ti');
  const picture = resolveMediaUrl('/api/v1/files/none.jpg');
  // This request asks for en-US with the member's session; the member's language must still be ti
  // afterwards.
  await fetch(picture, { headers: { 'accept-language': 'en-US', cookie: `files=${apiClient.token}` } });
  const known = await apiGet('/v1/auth/me.php');
  expect(known.user).toMatchObject({ language: 'ti' });

  setAppLanguage('am');
});

test('passwords cannot be guessed one after another, and signing in often is no guessing', async () => {
  const tryLogin = (identifier: string, password: string) =>
    login(identifier, password).then(
      () => 200,
      (error) => error.statusCode,
    );
  // Eleven right ones pass, so they do not use up the ten guesses below. Those vary in trailing
  // spaces but count for one member, and then even the right password gets 429.
  for (let times = 0; times < 11; times++) expect(await tryLogin('trainee', 'demo1234')).toBe(200);
  for (let times = 0; times < 10; times++) expect(await tryLogin(`trainee${' '.repeat(times)}`, 'guess')).toBe(400);
  expect(await tryLogin(' Trainee', 'demo1234')).toBe(429);
});
