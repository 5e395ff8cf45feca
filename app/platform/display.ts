import { onLifeCycle } from './lifeCycle';

/** Upright only. Browsers hold a page to it when it is installed; the others ignore it. */
export function lockPortrait(): void {
  const { orientation } = screen as { orientation?: { lock?: (to: string) => Promise<void> } };
  orientation?.lock?.('portrait').catch(() => {});
}

/** The screen doesn't go dark by itself until the returned function is called. */
export function keepScreenAwake(): () => void {
  let lock: Promise<WakeLockSentinel | undefined> | undefined;
  const take = () => (lock = navigator.wakeLock?.request('screen').catch(() => undefined));
  take();
  // The browser lets go of it whenever the app leaves the screen.
  const stop = onLifeCycle((state) => state === 'resumed' && take());
  return () => {
    stop();
    void lock?.then((held) => held?.release());
  };
}

/**
 * Fills the screen with the page, turned across when asked. `left` is called when the member ends that with the phone's
 * own gesture; the returned function ends it, too.
 */
export function fillScreen(across: boolean, left: () => void): () => void {
  const page = document.documentElement;
  const { orientation } = screen as { orientation?: { lock?: (to: string) => Promise<void> } };
  const changed = () => document.fullscreenElement || left();
  const filled = page.requestFullscreen?.({ navigationUI: 'hide' }).then(
    () => {
      document.addEventListener('fullscreenchange', changed);
      if (across) orientation?.lock?.('landscape').catch(() => {});
    },
    () => {}, // refused by the browser: the film still fills the page
  );
  return () => {
    void filled?.then(() => {
      document.removeEventListener('fullscreenchange', changed);
      if (document.fullscreenElement) document.exitFullscreen().catch(() => {});
      lockPortrait();
    });
  };
}
