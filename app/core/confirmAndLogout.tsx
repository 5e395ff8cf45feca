/*
 * Asks whether to log out and, on yes, ends the session first and then goes to the login page,
 * while the dialog shows that it is busy.
 */
import { useState } from 'preact/hooks';
import * as shared from '../../common/sharedWords';
import { Button } from '../ui/Button';
import look from '../ui/look.module.css';
import { textTable } from './language';
import { navigator } from './navigator';
import { resetToLogin } from './resetToLogin';
import { logout } from './session';

const text = textTable({
  title: shared.logOut,
  question: shared.areYouSure,
  no: shared.no,
  yes: shared.yes,
});
/**
 * Called as the default of `words`, so the texts are looked up when the dialog is asked for, not
 * when the module loads.
 */
const shortWords = () => ({ title: text('title'), question: text('question'), no: text('no'), yes: text('yes') });

function LogoutDialog({ words, close }: { words: ReturnType<typeof shortWords>; close: () => void }) {
  const [busy, setBusy] = useState(false);
  const leave = async () => {
    // Set before the first `await`: `no` is disabled from here on, so it can't close the dialog
    // halfway through the logout.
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
export const confirmAndLogout = (words = shortWords()): Promise<void> =>
  navigator.dialog(words.title, (close) => <LogoutDialog words={words} close={() => close()} />);
