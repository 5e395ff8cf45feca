import { observer } from 'mobx-react-lite';
import { useState } from 'preact/hooks';
import BrokenImage from '~icons/ic/round-broken-image';
import Close from '~icons/ic/round-close';
import OpenInNew from '~icons/ic/round-open-in-new';
import { textTable } from '../core/language';
import { Saving } from '../core/loading';
import look from '../core/look.module.css';
import type { Page } from '../core/page';
import { Spinner } from '../core/Spinner';
import { showFloatingSnack } from '../core/snack';
import { ZoomablePhoto } from '../core/ZoomablePhoto';
import { shareFile } from '../platform/sharing';
import css from './PhotoViewerPage.module.css';

const text = textTable({
  close: { am: 'ዝጋ', en: 'Close', om: 'Cufi', ti: 'ዕጸው' },
  open: { am: 'በሌላ አፕ ክፈት', en: 'Open in another app', om: 'Appii biraatiin bani', ti: 'ብኻልእ ኣፕ ክፈት' },
  cannotOpen: { am: '⚠️ መክፈት አልተቻለም', en: '⚠️ Could not open', om: "⚠️ Banuun hin danda'amne", ti: '⚠️ ምኽፋት ኣይተኻእለን' },
});

/** Hands the photo to another app of the phone, as a file of its own. */
async function openViewedPhoto(address: string) {
  const answer = await fetch(address);
  if (!answer.ok) throw new Error(`${answer.status} for ${address}`);
  const photo = await answer.blob();
  await shareFile(new File([photo], `photo_${Date.now()}.jpg`, { type: photo.type }));
}

/** One photo over the whole screen. */
const PhotoViewerPage = observer(({ page }: { page: Page<{ address: string; title: string }> }) => {
  const { address, title } = page.props;
  const [opening] = useState(() => new Saving());
  const open = async () => {
    if (!(await opening.run(() => openViewedPhoto(address))) && opening.error) showFloatingSnack(text('cannotOpen'));
  };
  return (
    <div class={css.page}>
      <header class={css.bar}>
        <button type="button" class={look.tool} aria-label={text('close')} onClick={() => page.close()}>
          <Close />
        </button>
        <h1 class={look.oneLine}>{title}</h1>
        <button type="button" class={look.tool} aria-label={text('open')} onClick={() => void open()}>
          {opening.busy ? <Spinner size={22} /> : <OpenInNew />}
        </button>
      </header>
      <div class={css.photo}>
        <ZoomablePhoto address={address} most={6} broken={<BrokenImage class={css.broken} />} />
      </div>
    </div>
  );
});
export default PhotoViewerPage;
