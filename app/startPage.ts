import { ApiException, apiClient } from './core/api';
import { navigator } from './core/navigator';
import { resetToLogin } from './core/resetToLogin';
import { fetchMe, loadSavedToken } from './core/session';
import { showFloatingSnack, snack } from './core/snack';

declare global {
  /** What the page itself has begun before any script arrived. */
  var appStart: { at: number; token?: string | null; early: Record<string, Promise<Response>> };
}

const pause = (milliseconds: number) => new Promise((resolve) => setTimeout(resolve, milliseconds));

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
  let failure: unknown;
  const user = apiClient.isLoggedIn ? await fetchMe().catch((error) => void (failure = error)) : undefined;
  await (user ? navigator.reset('home/HomeScreen', { role: user.role }) : resetToLogin());
  await waitSplashMinimum();
  hideSplash();
  // The session still holds, only the server was out of reach: the member need not sign in again.
  if (failure instanceof ApiException && apiClient.isLoggedIn) {
    showFloatingSnack(failure.message, { seconds: 8 });
    void returnWhenReachable();
  }
}

async function returnWhenReachable(): Promise<void> {
  const { token } = apiClient;
  const waiting = () => token === apiClient.token && !apiClient.currentUser;
  while (waiting()) {
    await pause(5000);
    if (!waiting()) return;
    const user = await fetchMe().catch(() => undefined);
    if (!user || token !== apiClient.token || navigator.top?.name !== 'account/LoginPage') continue;
    snack.hide();
    await navigator.reset('home/HomeScreen', { role: user.role });
  }
}
