import type { ComponentChildren } from 'preact';
import look from './look.module.css';
import css from './PersonLine.module.css';

interface Props {
  avatar: ComponentChildren;
  name: string;
  /** Who they are. */
  about: string;
  online?: boolean;
  /** Whether the line is chosen, where several can be. */
  pressed?: boolean | undefined;
  end?: ComponentChildren;
  /** Without it the line only tells. */
  onClick: (() => unknown) | undefined;
}

/** Somebody to choose from a long list, as wide as the sheet or page that holds it. */
export const PersonLine = ({ avatar, name, about, online, pressed, end, onClick }: Props) => (
  <button type="button" class={css.row} aria-pressed={pressed} disabled={!onClick} onClick={() => void onClick?.()}>
    {avatar}
    <span class={look.grow}>
      <b class={look.oneLine}>{name}</b>
      <small class={online ? css.online : undefined}>{about}</small>
    </span>
    {end}
  </button>
);
