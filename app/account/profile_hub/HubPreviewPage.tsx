/*
 * Shows the public page at the given address in a web view inside the app, with buttons to open it
 * in the browser or to share it. The web view and the browser get the address through
 * inAppLanguage, while sharing passes on the plain one. A progress bar stands above the view until
 * it reports that it has loaded, and again after it starts to leave for another page.
 */
import { useState } from 'preact/hooks';
import OpenInBrowser from '~icons/ic/round-open-in-browser';
import Share from '~icons/ic/round-share';
import { inAppLanguage, textTable } from '../../core/language';
import navigatorLook from '../../core/navigator.module.css';
import type { Page } from '../../core/page';
import { share } from '../../core/share';
import { openLink } from '../../platform/links';
import { WebView } from '../../platform/WebView';
import look from '../../ui/look.module.css';
import { PageFrame } from '../../ui/PageFrame';
import { progress } from '../../ui/Spinner';
import { profileHubLabel } from './profileHub.texts';

const text = textTable({
  browser: { am: 'በአሳሹ ክፈት', en: 'Open in the browser', om: 'Biraawzarii keessatti bani', ti: 'ብብራውዘር ክፈት' },
});

/** The own public page as visitors see it, without leaving the app. */
export default function HubPreviewPage({ page }: { page: Page<{ address: string }> }) {
  // The address has to be absolute, because new URL below takes its origin and puts /u/ behind it.
  // Only links starting with that result stay in the view, so /u/abc on the same site does and
  // /shop doesn't.
  const { address } = page.props;
  const [loaded, setLoaded] = useState(false);
  // Only the scheme is cut off, so the title still shows host and path.
  const title = address.replace(/^https?:\/\//, '');
  return (
    <PageFrame
      fills
      title={title}
      actions={
        <>
          <button
            type="button"
            class={look.tool}
            aria-label={text('browser')}
            onClick={() => openLink(inAppLanguage(address))}
          >
            <OpenInBrowser />
          </button>
          <button
            type="button"
            class={look.tool}
            aria-label={profileHubLabel('share')}
            onClick={() => void share(address)}
          >
            <Share />
          </button>
        </>
      }
    >
      {!loaded && <div class={navigatorLook.opening} style={{ position: 'static', flex: 'none' }} {...progress()} />}
      <WebView
        title={title}
        address={inAppLanguage(address)}
        // Other sites refuse to be shown inside a page, and the app itself has no place in its own preview.
        stays={(link) => link.startsWith(new URL('/u/', address).href)}
        onLeaving={() => setLoaded(false)}
        onLoaded={() => setLoaded(true)}
      />
    </PageFrame>
  );
}
