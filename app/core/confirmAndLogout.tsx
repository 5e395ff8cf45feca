import { useState } from 'preact/hooks';
import { Button } from './Button';
import look from './look.module.css';
import { navigator } from './navigator';
import { resetToLogin } from './resetToLogin';
import { logout } from './session';

function LogoutDialog({ close }: { close: () => void }) {
  const [busy, setBusy] = useState(false);
  const leave = async () => {
    setBusy(true);
    await logout();
    await resetToLogin();
  };
  return (
    <div class={look.dialog}>
      <h2>ውጣ</h2>
      <p>እርግጠኛ ነዎት?</p>
      <div class={look.answers}>
        <Button disabled={busy} onClick={close}>
          አይ
        </Button>
        <Button kind="danger" busy={busy} onClick={() => void leave()}>
          አዎ
        </Button>
      </div>
    </div>
  );
}

/** Asks first; ends on the login page. The question is in Amharic whatever the language. */
export const confirmAndLogout = (): Promise<void> =>
  navigator.dialog('ውጣ', (close) => <LogoutDialog close={() => close()} />);
