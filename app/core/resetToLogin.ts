import { navigator } from './navigator';

/** Leaves the login page alone on the stack, wherever the member was. */
export async function resetToLogin(): Promise<void> {
  if (navigator.top?.name !== 'account/LoginPage') await navigator.reset('account/LoginPage');
}
