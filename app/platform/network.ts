/** True when the phone knows that it has no network. When it thinks it has one, the server may still be out of reach. */
export const isOffline = (): boolean => globalThis.navigator?.onLine === false;

/** Told when the phone finds a network; returns how to stop. */
export function onNetworkFound(listener: () => void): () => void {
  globalThis.addEventListener?.('online', listener);
  return () => globalThis.removeEventListener?.('online', listener);
}
