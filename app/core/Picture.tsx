import { useState } from 'preact/hooks';

interface Props {
  src: string;
  class?: string | undefined;
  /** There for later, and not seen now. */
  hidden?: boolean;
}

/** A picture fetched when it comes near. One that cannot be loaded leaves no trace: what lies behind it stays. */
export function Picture({ src, class: look, hidden }: Props) {
  const [broken, setBroken] = useState('');
  if (!src || src === broken) return null;
  return (
    <img
      src={src}
      class={look}
      alt=""
      aria-hidden={hidden}
      loading="lazy"
      decoding="async"
      draggable={false}
      onError={() => setBroken(src)}
    />
  );
}
