import './ui/base.css';
import { render } from 'preact';
import LoginPage from './account/LoginPage';
import { onSessionEnded } from './core/api';
import { HeldLine } from './core/HeldLine';
import { isHastyTap, isHastyTouch } from './core/hastyTaps';
import { navigator, Stage } from './core/navigator';
import { signInAgain } from './core/resetToLogin';
import { SnackHost } from './core/snack';
import { preferences } from './platform/preferences';
import { fetchTables, loadScreen, provideScreen } from './screens';
import { hideSplash, resolveStartPage } from './startPage';

provideScreen('account/LoginPage', LoginPage);

// What no code has caught is told to the server. A reporter that can't be fetched must not be reported itself.
const report = (error: unknown) =>
  void import('./services/usageTracker').then(
    ({ usageTracker }) => usageTracker.reportClientError(error),
    () => {},
  );
addEventListener('error', ({ error }) => error && report(error));
addEventListener('unhandledrejection', ({ reason }) => report(reason));

// Buttons that are at work or must wait are `aria-disabled`: they take no tap, but keep the focus, as `disabled` would not.
const takeNoTap = (event: MouseEvent) => {
  if (!isHastyTap(event) && !(event.target as Element).closest('[aria-disabled="true"]')) return;
  event.preventDefault();
  event.stopPropagation();
};
addEventListener('click', takeNoTap, true);
window.addEventListener('pointerdown', (event) => isHastyTouch(event) && event.preventDefault(), true);

// No `await` outside it: the screens import this file's chunk, and would wait for themselves.
async function main() {
  onSessionEnded(signInAgain);
  await navigator.listen(loadScreen);
  const atStart = location.pathname === '/';
  // Put there before the first drawing, which else would be done twice.
  if (atStart && !preferences.text('auth_token')) await navigator.reset('account/LoginPage');
  render(
    <>
      <Stage />
      <SnackHost />
      <HeldLine />
    </>,
    document.getElementById('app') as HTMLElement,
  );
  if (atStart) await resolveStartPage();
  else await import('./routes').then(({ openAddress }) => openAddress(location));
  hideSplash();
  // Who signs in waits for the home, so it comes before everything else.
  if (navigator.top?.name === 'account/LoginPage') void loadScreen('home/HomeScreen', {}).catch(() => {});
  await startServices();
}

async function startServices(): Promise<void> {
  const services = await import('./services/start').catch(() => undefined);
  if (!services) return void setTimeout(startServices, 10_000); // the network is away
  services.startServices();
  fetchTables();
}
void main();
