interface Props {
  address: string;
  title: string;
  onLoaded: () => void;
}

/** A web page inside the app. Some pages refuse this in a browser. */
export function WebView({ address, title, onLoaded }: Props) {
  // A page of our own site could otherwise reach into the app around it.
  const origin = address.startsWith(`${location.origin}/`) ? '' : 'allow-same-origin';
  return (
    <iframe
      src={/^https?:/i.test(address) ? address : 'about:blank'}
      title={title}
      sandbox={`allow-scripts allow-forms allow-popups allow-downloads ${origin}`}
      referrerpolicy="no-referrer"
      style={{ flex: 1, width: '100%', border: 0, background: '#fff', colorScheme: 'light' }}
      onLoad={onLoaded}
    />
  );
}
