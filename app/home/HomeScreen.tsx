import { Button } from '../core/Button';
import { navigator } from '../core/navigator';
import { type Page, screen } from '../core/page';
import { logout } from '../core/session';

class HomeScreenState {
  constructor(readonly page: Page<{ role: string }>) {}
}

export default screen(HomeScreenState, ({ state }) => (
  <div style={{ padding: '24px' }}>
    <p>{state.page.props.role}</p>
    <Button onClick={() => void navigator.push('growth/GoalsScreen')}>Goals</Button>
    <Button
      onClick={async () => {
        await logout();
        await navigator.reset('account/LoginPage');
      }}
    >
      Log out
    </Button>
  </div>
));
