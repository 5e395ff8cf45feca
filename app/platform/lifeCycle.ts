export type LifeCycleState = 'resumed' | 'paused';

/** While a page closes, browsers still call it visible. */
let isClosing = false;
globalThis.addEventListener?.('pagehide', () => (isClosing = true), true);
globalThis.addEventListener?.('pageshow', () => (isClosing = false), true);
/** Nobody sees the app, and it may end at any moment. */
export const isLeaving = (): boolean => isClosing || globalThis.document?.visibilityState === 'hidden';

/** Told when the app is closed or loaded anew; returns how to stop. A phone may also end it without a word. */
export function onAppClosed(listener: () => void): () => void {
  globalThis.addEventListener?.('pagehide', listener);
  return () => globalThis.removeEventListener?.('pagehide', listener);
}

/** Follows the app into the background and back; returns how to stop. */
export function onLifeCycle(listener: (state: LifeCycleState) => void): () => void {
  const changed = () => listener(document.visibilityState === 'hidden' ? 'paused' : 'resumed');
  globalThis.document?.addEventListener('visibilitychange', changed);
  return () => globalThis.document?.removeEventListener('visibilitychange', changed);
}
