import { apart, longSilence } from '../platform/network';
import type { Hold } from './client';
import { knockOnAll, renewConnections } from './delivery';

export const hasDied = new TypeError('The connection has died');

/**
 * Watches a file on its way. When nothing of it moves any more though the server answers others, its connection has died
 * without a word. Slow networks move in steps: after a long one the next may take longer still.
 */
export function watchMoving(end: (why: TypeError) => void, hold?: Hold, patience = longSilence) {
  let movedAt = Date.now();
  let next: ReturnType<typeof setTimeout>;
  const wait = (time: number) => {
    clearTimeout(next);
    next = setTimeout(look, time);
  };
  const look = async () => {
    const before = movedAt;
    // However slow the network is, what left the phone before arrives before.
    const isThere = await knockOnAll(apart);
    if (before !== movedAt) return;
    if (isThere) {
      renewConnections();
      return end(hasDied);
    }
    hold?.();
    wait(longSilence / 2);
  };
  wait(patience);
  return {
    moved() {
      patience = Math.max(patience, 2 * (Date.now() - movedAt));
      movedAt = Date.now();
      hold?.(false);
      wait(patience);
    },
    stop() {
      movedAt = 0;
      clearTimeout(next);
    },
  };
}
