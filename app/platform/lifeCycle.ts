export type LifeCycleState = 'resumed' | 'paused';

/** Follows the app into the background and back; returns how to stop. */
export function onLifeCycle(listener: (state: LifeCycleState) => void): () => void {
  const changed = () => listener(document.visibilityState === 'hidden' ? 'paused' : 'resumed');
  globalThis.document?.addEventListener('visibilitychange', changed);
  return () => globalThis.document?.removeEventListener('visibilitychange', changed);
}
