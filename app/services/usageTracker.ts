/*
 * Counts screen views in memory and posts them every two minutes and when the app is paused;
 * errors are reported at once, on their own. The navigator feeds it: a push counts a view, while
 * other events only change the current screen, which error reports name. Views are counted even
 * before startUsageTracker has set up the regular sending.
 */
import { apiClient, apiPost } from '../core/api';
import { navigator } from '../core/navigator';
import { onLifeCycle } from '../platform/lifeCycle';

const tenMinutes = 600_000;

/** Tells the server how often each screen is opened, and which errors escaped the code. */
class UsageTracker {
  private screenCounts = new Map<string, number>();
  private readonly recentErrorKeys = new Map<string, number>();
  private usageTimer: ReturnType<typeof setInterval> | undefined;
  versionText = '';
  currentScreen = '';

  startUsageTracker(versionText = '') {
    this.versionText = versionText;
    // A second call still renews the version, but adds no second timer or life cycle listener.
    if (this.usageTimer) return;
    this.usageTimer = setInterval(() => void this.flushUsageReport(), 120_000);
    onLifeCycle((state) => state === 'paused' && void this.flushUsageReport());
  }

  recordScreenView(name: string) {
    if (!name || name.startsWith('_') || name.length > 80) return;
    this.currentScreen = name;
    this.add(name, 1);
  }

  private add(name: string, views: number) {
    this.screenCounts.set(name, (this.screenCounts.get(name) ?? 0) + views);
  }

  /** What could not be sent is counted on. */
  async flushUsageReport(): Promise<void> {
    if (!this.screenCounts.size || !apiClient.isLoggedIn) return;
    const counts = this.screenCounts;
    // Views recorded during the request go into the new map. If sending fails, the old counts are
    // added to it: 3 unsent and 2 new make 5.
    this.screenCounts = new Map();
    await apiPost('/v1/qvl_diag/usage.php', { screens: Object.fromEntries(counts) }, { background: true }).catch(() => {
      for (const [name, views] of counts) this.add(name, views);
    });
  }

  /** One error on one screen is told once in ten minutes; without the session, since that may be what is broken. */
  async reportClientError(error: unknown): Promise<void> {
    const text = String(error);
    // The same error on another screen has another key and is told again.
    const key = `${text.slice(0, 120)}|${this.currentScreen}`;
    if (Date.now() - (this.recentErrorKeys.get(key) ?? 0) < tenMinutes) return;
    // Noted before the request, so repeats meanwhile send nothing, and a failed report is not
    // tried again within the ten minutes either.
    this.recentErrorKeys.set(key, Date.now());
    const stack = error instanceof Error ? (error.stack ?? '') : '';
    await fetch(`${apiClient.base}/v1/qvl_diag/client_error.php`, {
      method: 'POST',
      headers: { 'content-type': 'application/json' },
      keepalive: true,
      signal: AbortSignal.timeout(10_000),
      body: JSON.stringify({
        message: text.slice(0, 500),
        stack: stack.split('\n').slice(0, 40).join('\n'),
        screen: this.currentScreen,
        version: this.versionText,
        platform: 'android',
        user_id: apiClient.currentUser?.id ?? 0,
      }),
    }).catch(() => {});
  }
}

export const usageTracker = new UsageTracker();

/** `/forgot-password` is counted as forgot_password, `prospects/ProspectsScreen` as ProspectsScreen. */
export const screenNameOfRoute = (name: string): string =>
  name.startsWith('/') ? name.replaceAll('/', '').replaceAll('-', '_') : name.slice(name.indexOf('/') + 1);

navigator.watch((event, name) => {
  if (event === 'push') usageTracker.recordScreenView(screenNameOfRoute(name));
  else usageTracker.currentScreen = screenNameOfRoute(name) || usageTracker.currentScreen;
});
