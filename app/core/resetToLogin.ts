import { navigator } from './navigator';

const isAtLogin = () => navigator.top?.name === 'account/LoginPage';

/** Leaves the login page alone on the stack, wherever the member was. */
export async function resetToLogin(): Promise<void> {
  if (!isAtLogin() || navigator.layers.length > 1) await navigator.reset('account/LoginPage');
}

/**
 * For a session that ends by itself: the login page lies over what the member was doing, and after signing in again it
 * is there as it was.
 */
export function signInAgain(member: number | undefined, errorMessage: string): void {
  if (!navigator.layers.length || isAtLogin()) return; // still starting, or there already
  if (navigator.layers.length > 1 && member) void navigator.push('account/LoginPage', { member, errorMessage });
  else void navigator.reset('account/LoginPage', { errorMessage });
}
