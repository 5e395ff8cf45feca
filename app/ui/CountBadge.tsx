import css from './CountBadge.module.css';

interface Props {
  count: number;
  green?: boolean;
}

/** How much is unread, at the corner of a button; nothing for none. */
export const CountBadge = ({ count, green }: Props) =>
  count > 0 ? <span class={green ? css.green : css.orange}>{count > 99 ? '99+' : count}</span> : null;
