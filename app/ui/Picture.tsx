import { reaction } from 'mobx';
import { useEffect, useState } from 'preact/hooks';
import { apiClient } from '../core/client';

interface Props {
  src: string;
  class?: string | undefined;
  /** There for later, and not seen now. */
  hidden?: boolean;
  onLoad?: () => unknown;
}

/**
 * A picture fetched when it comes near. One that cannot be loaded leaves no trace: what lies behind it stays. After a
 * break of the network it is fetched once more.
 */
export function Picture({ src, class: look, hidden, onLoad }: Props) {
  const [broken, setBroken] = useState('');
  useEffect(() => {
    const again = (isBack: boolean) => isBack && setBroken('');
    return broken ? reaction(() => apiClient.reachable, again) : undefined;
  }, [broken]);
  if (!src || src === broken) return null;
  return (
    <img
      src={src}
      class={look}
      alt=""
      aria-hidden={hidden || undefined}
      loading="lazy"
      decoding="async"
      draggable={false}
      onLoad={onLoad}
      onError={() => setBroken(src)}
    />
  );
}
