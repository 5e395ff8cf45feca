import { smallPictureUrl } from '../../core/media';
import { Picture } from '../../ui/Picture';
import css from './BookCover.module.css';

interface Props {
  /** As the server stores it. */
  cover: string;
  title: string;
  width: string;
  height: number;
}

/** A book's cover; its title where there is no picture, or none that loads. */
export const BookCover = ({ cover, title, width, height }: Props) => (
  <span class={css.cover} style={{ width, height: `${height}px` }}>
    <b>
      📖
      <br />
      {title}
    </b>
    <Picture src={smallPictureUrl(cover, 160)} />
  </span>
);
