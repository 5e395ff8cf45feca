import { useState } from 'preact/hooks';
import { Button } from './Button';
import look from './look.module.css';
import { navigator } from './navigator';
import { resetToLogin } from './resetToLogin';
import { logout } from './session';

/** The home asks in Amharic whatever the language. */
const homeWords = { title: 'ውጣ', question: 'እርግጠኛ ነዎት?', no: 'አይ', yes: 'አዎ' };

function LogoutDialog({ words, close }: { words: typeof homeWords; close: () => void }) {
  const [busy, setBusy] = useState(false);
  const leave = async () => {
    setBusy(true);
    await logout();
    await resetToLogin();
  };
  return (
    <div class={look.dialog}>
      <h2>{words.title}</h2>
      <p>{words.question}</p>
      <div class={look.answers}>
        <Button disabled={busy} onClick={close}>
          {words.no}
        </Button>
        <Button kind="danger" busy={busy} onClick={() => void leave()}>
          {words.yes}
        </Button>
      </div>
    </div>
  );
}

/** Asks first; ends on the login page. */
export const confirmAndLogout = (words = homeWords): Promise<void> =>
  navigator.dialog(words.title, (close) => <LogoutDialog words={words} close={() => close()} />);
