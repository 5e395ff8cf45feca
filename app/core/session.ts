import { reaction } from 'mobx';
import { isObject, type Json } from '../../common/json';
import { preferences, sharedPreferences } from '../platform/preferences';
import { ApiException, apiClient, apiGet, apiPost, apiUploadBytes, clearSession, newKey } from './api';
import { textOf } from './language';

/** The signed-in member as the server describes it. */
export interface UserProfile {
  id: number;
  full_name: string;
  email: string;
  phone?: string | undefined;
  role: string;
  status: string;
  country?: string | undefined;
  language?: string | undefined;
  timezone?: string | undefined;
  profile_photo?: string | undefined;
  email_verified: boolean;
  last_login_at?: string | undefined;
  created_at?: string | undefined;
  application_status?: string | undefined;
  business_id?: number | undefined;
  handle?: string | undefined;
  referral_code?: string | undefined;
}

export function parseUserProfile(json: Json): UserProfile {
  const text = (key: string): string | undefined => {
    const value = json[key];
    return value === undefined || value === null
      ? undefined
      : typeof value === 'string'
        ? value
        : JSON.stringify(value);
  };
  const whole = (key: string): number | undefined => {
    const value = json[key];
    if (value === undefined || value === null) return undefined;
    if (typeof value !== 'number') throw new TypeError(`${key} is not a number`);
    return Math.trunc(value);
  };
  return {
    id: whole('id') ?? 0,
    full_name: text('full_name') ?? '',
    email: text('email') ?? '',
    phone: text('phone'),
    role: text('role') ?? 'ibo',
    status: text('status') ?? 'active',
    country: text('country'),
    language: text('language'),
    timezone: text('timezone'),
    profile_photo: text('profile_photo'),
    email_verified: json.email_verified === true || json.email_verified === 1,
    last_login_at: text('last_login_at'),
    created_at: text('created_at'),
    application_status: text('application_status'),
    business_id: whole('business_id'),
    handle: text('handle'),
    referral_code: text('referral_code'),
  };
}

const beforeLogoutHooks: (() => Promise<unknown>)[] = [];

/** Run while the server is told of a logout; what a hook sends at once still carries the session that ends. */
export const onBeforeLogout = (hook: () => Promise<unknown>) => void beforeLogoutHooks.push(hook);

/**
 * What is kept in memory of a member goes when another one signs in. Whoever signs in again, after a session that ended by
 * itself, finds the open pages as they were.
 */
export function onOtherMember(forget: () => unknown): void {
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
}

export function saveToken(token: string): void {
  apiClient.token = token.trim();
  preferences.set('auth_token', apiClient.token);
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

/** The server knows by it where a member has signed in before, and is patient there. */
function phoneKey(): string {
  const key = preferences.text('phone_key') ?? newKey();
  preferences.set('phone_key', key);
  return key;
}

export async function login(identifier: string, password: string): Promise<UserProfile> {
  const answer = await apiPost('/v1/auth/login.php', {
    identifier,
    password,
    device_name: 'Quorvella Pro app',
    phone_key: phoneKey(),
  });
  if (!answer.token) throw new ApiException('No token returned from server.');
  clearSession(); // somebody else's, where the app has begun without a network
  saveToken(String(answer.token));
  const user = userIn(answer);
  apiClient.currentUser = user;
  if (preferences.number('last_member') !== user.id)
    void forgetWhatWasRead().then(
      () => preferences.set('last_member', user.id),
      () => {}, // with the next sign-in
    );
  return user;
}

export const fetchMe = (): Promise<UserProfile> => keepUser(apiGet('/v1/auth/me.php'));

export const fetchProfile = (): Promise<UserProfile> => keepUser(apiGet('/v1/profile/get.php'));

/** Changes what is given; what every screen shows of the member follows at once. */
export const updateProfile = (
  changes: Partial<Record<'full_name' | 'phone' | 'country' | 'handle', string>>,
): Promise<UserProfile> => keepUser(apiPost('/v1/profile/update.php', changes));

const photoNotKept = {
  am: 'ፎቶው አልተቀመጠም። እንደገና ይሞክሩ።',
  en: 'The photo was not saved. Please try again.',
  om: "Suuraan hin olkaa'amne. Irra deebi'ii yaali.",
  ti: 'እቲ ስእሊ ኣይተዓቀበን። እንደገና ፈትኑ።',
};

/** Done only when the member's own record then shows the new photo. */
export async function uploadProfilePhoto(photo: Blob, fileName: string): Promise<UserProfile> {
  const { data } = await apiUploadBytes('/v1/profile/upload_photo.php', 'photo', photo, fileName);
  const user = await fetchMe();
  if (!user.profile_photo || !isObject(data) || user.profile_photo !== data.profile_photo)
    throw new ApiException(textOf(photoNotKept));
  return user;
}

/**
 * What members have read, whether or not its pages were open since the app started. It goes with a logout, and when another
 * member signs in after a session that ended by itself.
 */
const forgetWhatWasRead = () =>
  Promise.all([
    sharedPreferences.removeAll('seen '),
    import('../platform/files').then(({ forgetAllFiles }) => forgetAllFiles()),
  ]);

/** The calls have taken their token with them, so however late they arrive, they end no newer session. */
export async function logout(): Promise<void> {
  if (!apiClient.isLoggedIn) return;
  const told = [
    // First what they send, for the server knows the session no longer once it has heard of the logout.
    ...beforeLogoutHooks.map((hook) => hook()),
    apiPost('/v1/auth/logout.php'),
    forgetWhatWasRead(),
  ];
  clearSession();
  // Nobody is kept waiting for a server that doesn't answer.
  await Promise.race([Promise.allSettled(told), new Promise((resolve) => setTimeout(resolve, 8000))]);
}
