import { reaction, when } from 'mobx';
import type { profileFields } from '../../common/account/profile';
import { parseUserProfile, type UserProfile } from '../../common/account/userProfile';
import type { FieldsOf } from '../../common/fields';
import { isObject, type Json } from '../../common/json';
import { pause } from '../platform/pause';
import { preferences, sharedPreferences } from '../platform/preferences';
import { ApiException, apiClient, apiGet, apiPost, clearSession, newKey, tellFiles } from './api';
import { takeLanguageOf } from './language';

const beforeLogoutHooks: (() => Promise<unknown>)[] = [];

/** Run while the server is told of a logout; what a hook sends at once still carries the session that ends. */
export const onBeforeLogout = (hook: () => Promise<unknown>) => void beforeLogoutHooks.push(hook);

/**
 * What is kept in memory of a member goes with a logout, and when another one signs in. Whoever signs in again, after a
 * session that ended by itself, finds the open pages as they were.
 */
export function onOtherMember(forget: () => unknown): void {
  onBeforeLogout(async () => forget());
  let last = apiClient.currentUser?.id;
  reaction(
    () => apiClient.currentUser?.id,
    (id) => {
      if (!id) return;
      if (last && id !== last) forget();
      last = id;
    },
  );
}

export function loadSavedToken(): void {
  apiClient.token = preferences.text('auth_token') ?? '';
  tellFiles(apiClient.token);
}

export function saveToken(token: string): void {
  apiClient.token = token.trim();
  preferences.set('auth_token', apiClient.token);
  tellFiles(apiClient.token);
}

function userIn(answer: Json): UserProfile {
  const user = answer.data ?? answer.user;
  if (!user) throw new ApiException('No user data returned from server.');
  if (!isObject(user)) throw new TypeError('user is not an object');
  return parseUserProfile(user);
}

/** Keeps the member that a call answers with, unless another one has signed in meanwhile. */
async function keepUser(call: Promise<Json>): Promise<UserProfile> {
  const { token } = apiClient;
  const user = userIn(await call);
  if (token !== apiClient.token) return apiClient.currentUser ?? user;
  apiClient.currentUser = user;
  return user;
}

/**
 * Tells the server on which phones a member has signed in before: wrong passwords that are tried elsewhere don't lock
 * these out.
 */
export function phoneKey(): string {
  const key = preferences.text('phone_key') ?? newKey();
  preferences.set('phone_key', key);
  return key;
}

export async function login(identifier: string, password: string, cancel?: AbortSignal): Promise<UserProfile> {
  const who = { identifier, password, device_name: 'Quorvella Pro app', phone_key: phoneKey() };
  // Where many guess, the server lets new phones wait for seconds: sent beside it, the same would be another try.
  const answer = await apiPost('/v1/auth/login.php', who, { cancel, thinks: true, passing: true });
  if (!answer.token) throw new ApiException('No token returned from server.');
  clearSession(); // an older session may still be here, when the app was started without a network
  saveToken(String(answer.token));
  const user = userIn(answer);
  takeLanguageOf(user); // before the first call tells the server which language this phone speaks
  apiClient.currentUser = user;
  if (preferences.number('last_member') !== user.id)
    void forgetWhatWasRead().then(
      () => preferences.set('last_member', user.id),
      () => {}, // tried again at the next sign-in
    );
  return user;
}

export const fetchMe = (): Promise<UserProfile> => keepUser(apiGet('/v1/auth/me.php'));

export const fetchProfile = (): Promise<UserProfile> => keepUser(apiGet('/v1/profile/get.php'));

/** Changes what is given; what every screen shows of the member follows at once. */
export const updateProfile = (changes: Partial<FieldsOf<typeof profileFields>> & Json): Promise<UserProfile> =>
  keepUser(apiPost('/v1/profile/update.php', changes));

/**
 * What members have read, whether or not its pages were open since the app started. It goes with a logout, and when another
 * member signs in after a session that ended by itself.
 */
function forgetWhatWasRead() {
  preferences.remove('files_mark');
  return Promise.all([
    sharedPreferences.removeAll('seen '),
    import('../platform/files').then(({ forgetAllFiles }) => forgetAllFiles()),
  ]);
}

/** The calls have taken their token with them, so however late they arrive, they end no newer session. */
export async function logout(): Promise<void> {
  if (!apiClient.isLoggedIn) return;
  // Nobody is kept waiting for a server that doesn't answer.
  const late = pause(8000);
  if (apiClient.saves.length) await Promise.race([when(() => !apiClient.saves.length), late]);
  const told = [
    // First what they send, for the server knows the session no longer once it has heard of the logout.
    ...beforeLogoutHooks.map((hook) => hook()),
    apiPost('/v1/auth/logout.php', {}, { background: true }),
    forgetWhatWasRead(),
  ];
  clearSession();
  await Promise.race([Promise.allSettled(told), late]);
}
