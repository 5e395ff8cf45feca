import { useState } from 'preact/hooks';
import BrokenImage from '~icons/ic/round-broken-image';
import Close from '~icons/ic/round-close';
import OpenInNew from '~icons/ic/round-open-in-new';
import * as shared from '../../common/sharedWords';
import { downloadStateFor } from '../core/downloads';
import { textTable } from '../core/language';
import { observer } from '../core/observer';
import { openFileOrUrl, openWithOtherApp } from '../core/openFileOrUrl';
import type { Page } from '../core/page';
import { PlainFilm } from '../platform/Video';
import look from '../ui/look.module.css';
import { Spinner } from '../ui/Spinner';
import { ZoomablePhoto } from '../ui/ZoomablePhoto';
import css from './PhotoViewerPage.module.css';

const text = textTable({
  close: shared.close,
  open: shared.openElsewhere,
});

interface Props {
  address: string;
  /** Of a photo, in small: it is shown until the whole one is there. */
  small?: string;
  title: string;
  /** The file's name, when it is a film. */
  film?: string | undefined;
}

/** One photo or film over the whole screen. */
const PhotoViewerPage = observer(({ page }: { page: Page<Props> }) => {
  const { address, small, title, film } = page.props;
  const [isBroken, setBroken] = useState(false);
  const isComing = downloadStateFor(address).status === 'downloading';
  const broken = <BrokenImage class={css.broken} />;
  const open = () =>
    openFileOrUrl(address, film ?? `photo_${Math.floor(Date.now() / 1000)}.jpg`, {
      track: true,
      use: openWithOtherApp,
    });
  return (
    <div class={css.page}>
      <header class={css.bar}>
        <button type="button" class={look.tool} aria-label={text('close')} onClick={() => page.close()}>
          <Close />
        </button>
        <h1 class={look.oneLine}>{title}</h1>
        <button type="button" class={look.tool} aria-label={text('open')} onClick={() => void open()}>
          {isComing ? <Spinner size={22} /> : <OpenInNew />}
        </button>
      </header>
      <div class={css.photo}>
        {!film ? (
          <ZoomablePhoto address={address} small={small} most={6} broken={broken} />
        ) : isBroken ? (
          broken
        ) : (
          <PlainFilm src={address} autoPlay onError={() => setBroken(true)} />
        )}
      </div>
    </div>
  );
});
export default PhotoViewerPage;
