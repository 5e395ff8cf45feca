import { when } from 'mobx';
import { apiClient } from './core/api';
import { navigator } from './core/navigator';
import { resetToLogin } from './core/resetToLogin';
import { fetchMe, loadSavedToken } from './core/session';
import type { Reply } from './core/unchanged';
import { isOffline, onNetworkFound } from './platform/network';
import { pause } from './platform/pause';

declare global {
  /** What the page itself has begun before any script arrived. */
  var appStart: { at: number; token?: string | null; early: Record<string, Promise<Reply | undefined>> };
}

/** The splash stays for 2.2 seconds at least; what comes after it is made ready behind it. */
const waitSplashMinimum = () => pause(appStart.at + 2200 - performance.now());

export function hideSplash(): void {
  const splash = document.getElementById('splash');
  if (!splash) return;
  splash.style.opacity = '0';
  splash.style.pointerEvents = 'none';
  setTimeout(() => splash.remove(), 300);
}

/** Opens the home of the member who is still signed in, or the login page. */
export async function resolveStartPage(): Promise<void> {
  loadSavedToken();
  // The login page says that the server is out of reach; a phone without a network need not look for it first.
  if (apiClient.isLoggedIn && !isOffline()) await Promise.race([fetchMe().catch(() => {}), pause(10_000)]);
  const user = apiClient.currentUser;
  if (!user) appStart.early = {}; // the home opens later, and asks anew
  await (user ? navigator.reset('home/HomeScreen', { role: user.role }) : resetToLogin());
  await waitSplashMinimum();
  hideSplash();
  if (!user && apiClient.isLoggedIn) void openHomeWhenReachable();
}

/** The session still holds, so nobody needs to sign in again. */
async function openHomeWhenReachable(): Promise<void> {
  const { token } = apiClient;
  const ask = () => void (apiClient.currentUser || fetchMe().catch(() => {}));
  const timer = setInterval(ask, 5000);
  const stop = onNetworkFound(ask);
  ask();
  // Who has gone on to a forgotten password is not called away from it.
  const isAtLogin = () => navigator.layers.length === 1 && navigator.top?.name === 'account/LoginPage';
  await when(() => token !== apiClient.token || (!!apiClient.currentUser && isAtLogin()));
  clearInterval(timer);
  stop();
  if (token === apiClient.token && apiClient.currentUser)
    await navigator.reset('home/HomeScreen', { role: apiClient.currentUser.role });
}
