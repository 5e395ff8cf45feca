/*
 * Shows a web address inside an app page frame, with buttons to reload it and to run the opener's
 * `save`. Two pieces of local state drive it: a counter that identifies the current web view, and
 * a flag that keeps the progress bar up until that view reports that it has loaded.
 */
import { useState } from 'preact/hooks';
import Refresh from '~icons/ic/round-refresh';
import Save from '~icons/ic/round-save-alt';
import { textTable } from '../core/language';
import look from '../core/look.module.css';
import navigatorLook from '../core/navigator.module.css';
import { PageFrame } from '../core/PageFrame';
import type { Page } from '../core/page';
import { WebView } from '../platform/WebView';

const text = textTable({
  refresh: { am: 'አድስ', en: 'Refresh', om: 'Haaromsi', ti: 'ሐድስ' },
  save: { am: 'ስልክ ላይ አስቀምጥ', en: 'Save on the phone', om: "Bilbila irratti olkaa'i", ti: 'ኣብ ስልኪ ዓቅብ' },
});

interface Props {
  title: string;
  address: string;
  /** Saves what the page shows on the phone, and tells the member how that went. */
  save: () => unknown;
}

/** A web page with a way back to the app. */
export default function InAppWebPage({ page }: { page: Page<Props> }) {
  const { title, address, save } = page.props;
  // Serves as the key of the WebView: raising it from 0 to 1 makes Preact drop the old view and
  // mount a fresh one, which is how the reload works.
  const [visit, setVisit] = useState(0);
  const [loaded, setLoaded] = useState(false);
  const reload = () => {
    // Brings the progress bar back; the new view's `onLoaded` takes it away again.
    setLoaded(false);
    setVisit(visit + 1);
  };
  return (
    <PageFrame
      fills
      title={title}
      actions={
        <>
          <button type="button" class={look.tool} aria-label={text('refresh')} onClick={reload}>
            <Refresh />
          </button>
          <button type="button" class={look.tool} aria-label={text('save')} onClick={() => void save()}>
            <Save />
          </button>
        </>
      }
    >
      {!loaded && <div class={navigatorLook.opening} style={{ position: 'static', flex: 'none' }} role="progressbar" />}
      <WebView key={visit} title={title} address={address} onLoaded={() => setLoaded(true)} />
    </PageFrame>
  );
}
