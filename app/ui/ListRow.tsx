import type { ComponentChildren } from 'preact';
import ChevronRight from '~icons/ic/round-chevron-right';
import css from './ListRow.module.css';
import look from './look.module.css';

interface Props {
  /** An icon, an avatar. */
  start?: ComponentChildren;
  title: ComponentChildren;
  /** A line about it. */
  text?: ComponentChildren;
  end?: ComponentChildren;
  onClick: () => unknown;
}

/** One thing of a page's list, which opens with a tap. */
export const ListRow = ({ start, title, text, end = <ChevronRight />, onClick }: Props) => (
  <button type="button" class={css.row} onClick={() => void onClick()}>
    {start}
    <span class={look.grow}>
      <b>{title}</b>
      {text && <small>{text}</small>}
    </span>
    {end}
  </button>
);
