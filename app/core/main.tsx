import './base.css';
import { configure } from 'mobx';
import { render } from 'preact';
import LoginPage from '../account/LoginPage';
import { apiClient } from './api';
import { navigator, Stage } from './navigator';
import { provideScreen } from './screens';
import { fetchMe, loadSavedToken } from './session';
import { SnackHost } from './snack';

configure({ enforceActions: 'never' });
provideScreen('account/LoginPage', LoginPage);

await navigator.listen();
render(
  <>
    <Stage />
    <SnackHost />
  </>,
  document.getElementById('app') as HTMLElement,
);
loadSavedToken();
const user = apiClient.isLoggedIn ? await fetchMe().catch(() => undefined) : undefined;
await (user ? navigator.reset('home/HomeScreen', { role: user.role }) : navigator.reset('account/LoginPage'));
void import('../services/start').then(({ startServices }) => startServices());
