import { useRef } from 'preact/hooks';
import { openLink } from './links';

interface Props {
  address: string;
  title: string;
  onLoaded: () => void;
  /** For a page of our own that is trusted as the app is: which of its links stay in here. The others open outside. */
  stays?: (address: string) => boolean;
  /** Another page is on its way into the place of this one; only told of where `stays` decides. */
  onLeaving?: () => void;
}

/** A web page inside the app. Some pages refuse this in a browser. */
export function WebView({ address, title, onLoaded, stays, onLeaving }: Props) {
  const frame = useRef<HTMLIFrameElement>(null);
  // A page of our own site could otherwise reach into the app around it.
  const origin = !stays && address.startsWith(`${location.origin}/`) ? '' : 'allow-same-origin';

  const followLinks = () => {
    const { contentDocument: page, contentWindow: view } = frame.current as HTMLIFrameElement;
    page?.addEventListener('click', (event) => {
      const { href } = (event.target as Element).closest<HTMLAnchorElement>('a[href]') ?? {};
      if (!href || stays?.(href)) return;
      event.preventDefault();
      openLink(href);
    });
    if (page) view?.addEventListener('beforeunload', () => onLeaving?.());
  };
  return (
    <iframe
      ref={frame}
      src={/^https?:/i.test(address) ? address : 'about:blank'}
      title={title}
      sandbox={`allow-scripts allow-forms allow-popups allow-downloads ${origin}`}
      referrerpolicy="no-referrer"
      style={{ flex: 1, width: '100%', border: 0, background: stays ? 'none' : '#fff', colorScheme: 'light' }}
      onLoad={() => {
        if (stays) followLinks();
        onLoaded();
      }}
    />
  );
}
