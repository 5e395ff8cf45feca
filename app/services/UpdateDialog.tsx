import { useState } from 'preact/hooks';
import Download from '~icons/ic/round-download';
import InstallMobile from '~icons/ic/round-install-mobile';
import SystemUpdate from '~icons/ic/round-system-update';
import { navigator } from '../core/navigator';
import { observer } from '../core/observer';
import type { Page } from '../core/page';
import { openLink } from '../platform/links';
import { Button } from '../ui/Button';
import { ignoreFirstTaps } from '../ui/ignoreFirstTaps';
import look from '../ui/look.module.css';
import { updateText as text } from './appUpdate.texts';
import css from './UpdateDialog.module.css';
import { type AppVersionInfo, UpdateDialogState } from './UpdateDialog.state';

interface Props {
  page: Page;
  offer: AppVersionInfo;
  forced: boolean;
  installed: string;
}

const UpdateDialog = observer(({ page, offer, forced, installed }: Props) => {
  const [state] = useState(() => new UpdateDialogState(page, offer, forced, installed));
  const { progress, downloading, message, file } = state;
  const size = offer.sizeBytes >= 1 ? `  ·  ${(offer.sizeBytes / 1_048_576).toFixed(1)} MB` : '';
  return (
    <div ref={ignoreFirstTaps} class={look.dialog}>
      <div class={look.row}>
        <span class={css.icon}>
          <SystemUpdate />
        </span>
        <div class={look.grow}>
          <h2>{text(forced ? 'force_title' : 'title')}</h2>
          <small class={css.versions}>{`v${installed} → v${offer.version}${size}`}</small>
        </div>
      </div>
      {forced && <p class={css.forced}>{text('force_sub')}</p>}
      {offer.notes.trim() && (
        <>
          <h3>{text('new')}</h3>
          <p class={css.notes}>{offer.notes.trim()}</p>
        </>
      )}
      <small class={look.soft}>{text('safe')}</small>
      {(downloading || progress !== undefined) && (
        <div class={css.progress}>
          <progress value={progress} />
          <small>
            {downloading
              ? `${text('downloading')} ${progress === undefined ? '' : `${Math.floor(progress * 100)}%`}`
              : '✓ 100%'}
          </small>
        </div>
      )}
      {message && (
        <p class={file ? css.hint : css.forced} role="alert">
          {message}
        </p>
      )}
      <div class={css.buttons}>
        {!forced && <Button onClick={() => page.close()}>{text('later')}</Button>}
        {message && <Button onClick={() => openLink(offer.url)}>{text('browser')}</Button>}
        {file && !downloading ? (
          <Button kind="primary" icon={<InstallMobile />} onClick={() => void state.openApkInstaller()}>
            {text('install')}
          </Button>
        ) : (
          <Button
            kind="primary"
            icon={<Download />}
            disabled={downloading}
            onClick={() => void state.downloadAndInstallUpdate()}
          >
            {text('now')}
          </Button>
        )}
      </div>
    </div>
  );
});

/** Ends when the dialog has closed; a forced one cannot be left. */
export const showUpdateDialog = (offer: AppVersionInfo, forced: boolean, installed: string): Promise<void> =>
  navigator.open('dialog', text('title'), (_close, page) => (
    <UpdateDialog page={page} offer={offer} forced={forced} installed={installed} />
  ));
