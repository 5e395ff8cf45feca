import type { ComponentChildren } from 'preact';
import Image from '~icons/ic/round-image';
import { smallPictureUrl } from '../../core/media';
import { Picture } from '../../ui/Picture';
import css from './HubThumbnail.module.css';

interface Props {
  /** As the server stores it; may be empty. */
  path: string;
  size?: number;
  radius?: number;
  /** Stands there without a picture, or while it cannot be loaded. */
  icon?: ComponentChildren;
}

/** A small square picture. */
export const HubThumbnail = ({ path, size = 56, radius = 12, icon = <Image /> }: Props) => (
  <span
    class={css.thumbnail}
    style={{ width: `${size}px`, height: `${size}px`, borderRadius: `${radius}px`, fontSize: `${size * 0.45}px` }}
  >
    {icon}
    <Picture src={smallPictureUrl(path, 80)} />
  </span>
);
