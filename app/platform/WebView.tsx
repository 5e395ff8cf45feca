import { openLink } from './links';

interface Props {
  address: string;
  title: string;
  onLoaded: () => void;
  /** For a page of our own that is trusted as the app is: which of its links are followed in here. The others open outside. */
  stays?: (address: string) => boolean;
  /** Another page is on its way into the place of this one; only told of where `stays` decides. */
  onLeaving?: () => void;
}

/** A web page inside the app. Some pages refuse this in a browser. */
export function WebView({ address, title, onLoaded, stays, onLeaving }: Props) {
  // A page of our own site could otherwise reach into the app around it.
  const origin = address.startsWith(`${location.origin}/`) ? '' : 'allow-same-origin';

  /**
   * Follows links without adding to the browser's history, so that one step back closes this page, wherever it has led.
   */
  const follow = ({ contentDocument: page, contentWindow: view }: HTMLIFrameElement) => {
    page?.addEventListener('click', (event) => {
      const { href } = (event.target as Element).closest<HTMLAnchorElement>('a[href]') ?? {};
      if (!href || event.defaultPrevented) return; // the page has a script for this link
      event.preventDefault();
      if (!stays?.(href)) return openLink(href);
      onLeaving?.();
      view?.location.replace(href);
    });
    page?.addEventListener('submit', ({ target }) => ((target as HTMLFormElement).target = '_blank'));
  };
  return (
    <iframe
      src={/^https?:/i.test(address) ? address : 'about:blank'}
      title={title}
      sandbox={stays ? undefined : `allow-scripts allow-forms allow-popups allow-downloads ${origin}`}
      referrerpolicy="no-referrer"
      style={{ flex: 1, width: '100%', border: 0, background: stays ? 'none' : '#fff', colorScheme: 'light' }}
      onLoad={({ currentTarget }) => {
        if (stays) follow(currentTarget);
        onLoaded();
      }}
    />
  );
}
