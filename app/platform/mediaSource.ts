const streamed = /\.m3u8$/i;

/**
 * Lets a film or sound read from its address, piece by piece as it plays; the returned function stops it and lets go of
 * its data. What can't be read arrives as the element's own `error`.
 */
export function openSource(media: HTMLMediaElement, address: string): () => void {
  let isOpen = true;
  let stream: { destroy(): void } | undefined;
  const failed = () => isOpen && media.dispatchEvent(new Event('error'));
  const openStream = async () => {
    const { default: Hls } = await import('hls.js');
    if (!isOpen) return;
    if (!Hls.isSupported()) {
      media.src = address;
      return;
    }
    const hls = new Hls();
    hls.on(Hls.Events.ERROR, (_, { fatal }) => fatal && failed());
    hls.loadSource(address);
    hls.attachMedia(media);
    stream = hls;
  };
  if (streamed.test(address)) openStream().catch(failed);
  else media.src = address;
  return () => {
    isOpen = false;
    stream?.destroy();
    media.removeAttribute('src');
    media.load();
  };
}
