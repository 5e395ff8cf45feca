import { useState } from 'preact/hooks';
import { smallPictureUrl } from '../core/media';
import css from './Avatar.module.css';

const colours = ['#8b5cf6', '#3b82f6', '#10b981', '#eab308', '#f472b6', '#06b6d4', '#f97316'];

interface Props {
  name: string;
  /** A path or address as the server stores it. */
  photo?: string | null | undefined;
  size?: number;
  /** The colour behind the letter, in place of the name's own. */
  color?: string | undefined;
}

/** A member's photo; without one, or when it cannot be loaded, the first letter in a colour of the name's own. */
export function Avatar({ name, photo, size = 44, color }: Props) {
  const [broken, setBroken] = useState('');
  const address = smallPictureUrl(photo, size);
  const letter = [...name.trim()][0]?.toUpperCase() ?? '?';
  const sum = [...name].reduce((total, each) => total + (each.codePointAt(0) ?? 0), 0);
  return (
    <span
      class={css.avatar}
      style={{
        width: `${size}px`,
        height: `${size}px`,
        fontSize: `${size * 0.4}px`,
        '--c': color ?? colours[sum % colours.length],
      }}
    >
      {address && address !== broken ? (
        <img src={address} alt="" loading="lazy" decoding="async" onError={() => setBroken(address)} />
      ) : (
        letter
      )}
    </span>
  );
}
