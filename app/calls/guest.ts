import { apiClient, newKey } from '../core/api';
import { preferences } from '../platform/preferences';
import { closeActiveRoom } from './activeRoom';

/**
 * Who has no account comes into a room by the code of a link. The phone makes up the token by which they are known there
 * and keeps it: neither a lost answer nor a reload makes another guest of them. To be ended when they leave its page.
 */
export function comeAsGuest(code: string): () => void {
  if (apiClient.isLoggedIn) return () => {};
  const [known, token] = preferences.text('guest')?.split(' ') ?? [];
  apiClient.guestToken = (known === code && token) || newKey();
  preferences.set('guest', `${code} ${apiClient.guestToken}`);
  return () => {
    closeActiveRoom(); // there is no other way back into it
    apiClient.guestToken = '';
  };
}
