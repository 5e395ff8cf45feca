/*
 * Shows one row for each permission and a button that asks for what is missing. Statuses are read
 * when the sheet appears and again whenever the document becomes visible, and the state's getters
 * decide between the asking and the finished look of the button. Until the first statuses are
 * there, the rows have no mark and the button is busy.
 */
import { useEffect, useState } from 'preact/hooks';
import Cancel from '~icons/ic/round-cancel';
import CheckCircle from '~icons/ic/round-check-circle';
import Help from '~icons/ic/round-help';
import { observer } from '../core/observer';
import { showFloatingSnack } from '../core/snack';
import { permissionKeys } from '../platform/permissions';
import { Button } from '../ui/Button';
import css from './PermissionsSheet.module.css';
import { PermissionsSheetState } from './PermissionsSheet.state';
import { permissionsText } from './PermissionsSheet.texts';

/** What the phone lets the app do, with one button that asks for the rest; unless `compact`, also a test of the sounds. */
export const PermissionsSheet = observer(({ compact = false }: { compact?: boolean }) => {
  // The initialiser runs once, so the same state lasts through all renders of this sheet.
  const [state] = useState(() => new PermissionsSheetState());
  const { statuses, busy, testing, nothingMissing, allGranted } = state;
  useEffect(() => {
    // Members come back here from the phone's settings.
    const look = () => void (document.hidden || state.loadPermissionStatuses());
    // Becoming visible fires no event for a sheet that opens in a visible page, hence this first
    // call.
    look();
    document.addEventListener('visibilitychange', look);
    // Needs the very function that was added; otherwise the listener would outlive the sheet.
    return () => document.removeEventListener('visibilitychange', look);
  }, []);
  // With a permission of unknown status the button may not claim that all are allowed, so it says
  // just "Allowed".
  const done = allGranted ? permissionsText('done') : `✅ ${permissionsText('on')}`;
  return (
    <section class={css.card} data-granted={allGranted}>
      <h2>{permissionsText('title')}</h2>
      {!compact && <p>{permissionsText('sub')}</p>}
      <ul>
        {permissionKeys.map((key) => (
          <li key={key}>
            <span>{permissionsText(key)}</span>
            {statuses && <Status granted={statuses[key]} />}
          </li>
        ))}
      </ul>
      <Button
        kind={nothingMissing ? 'quiet' : 'primary'}
        class={nothingMissing ? css.done : ''}
        busy={busy || !statuses}
        disabled={nothingMissing}
        onClick={() => void state.allowAll()}
      >
        {nothingMissing ? done : permissionsText('all')}
      </Button>
      {!compact && (
        <>
          <Button kind="outline" disabled={testing} onClick={() => void state.testSounds()}>
            {permissionsText(testing ? 'snd_testing' : 'snd_test')}
          </Button>
          <p>{permissionsText('snd_tip')}</p>
          <Button kind="link" onClick={() => showFloatingSnack(permissionsText('snd_where'), { seconds: 8 })}>
            {permissionsText('snd_settings')}
          </Button>
        </>
      )}
    </section>
  );
});

const Status = ({ granted }: { granted: boolean | undefined }) => {
  // Has to come before the test for truth below, which would show an unknown status as "Not
  // allowed".
  if (granted === undefined)
    return (
      <span class={css.unknown}>
        <Help /> {permissionsText('unknown')}
      </span>
    );
  return (
    <span class={granted ? css.on : css.off}>
      {granted ? <CheckCircle /> : <Cancel />} {permissionsText(granted ? 'on' : 'off')}
    </span>
  );
};
