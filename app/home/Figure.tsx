import { observer } from 'mobx-react-lite';
import type { ComponentChildren } from 'preact';
import type { Loading } from '../core/loading';

/** A figure from the server: dots until it has arrived, a dash when it could not. */
export const figureText = (of: Loading, text: string): string => (of.done ? text : missing(of));
export const missing = (of: Loading): string => (of.error ? '—' : '…');

export const Figure = observer(({ of, children }: { of: Loading; children: ComponentChildren }) => (
  <b>{of.done ? children : missing(of)}</b>
));

interface FittedProps {
  /** In pixels. */
  room: number;
  /** The same, where the reader has not set text to another size. */
  size?: number;
  children: string;
}

/** A figure that shrinks until it fits. */
export const Fitted = ({ room, size = 15, children }: FittedProps) => (
  <b style={{ fontSize: `min(${size / 16}rem, ${room / children.length / 0.56}px)` }}>{children}</b>
);
