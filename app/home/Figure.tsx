import type { ComponentChildren } from 'preact';
import type { Loading } from '../core/loading';
import { observer } from '../core/observer';

/** A figure from the server: dots until it has arrived, a dash when it could not. */
export const figureText = (of: Loading, text: string): string => (of.done ? text : missing(of));
export const missing = (of: Loading): string => (of.error ? '—' : '…');

export const Figure = observer(({ of, children }: { of: Loading; children: ComponentChildren }) => (
  <b>{of.done ? children : missing(of)}</b>
));

interface FittedProps {
  /** In pixels, on a phone 360 wide; narrower ones have less. */
  room: number;
  /** The same, where the reader has not set text to another size. */
  size?: number;
  children: string;
}

/** A figure that shrinks until it fits. */
export function Fitted({ room, size = 15, children }: FittedProps) {
  const fits = room / children.length / 0.56;
  return <b style={{ fontSize: `min(${size / 16}rem, ${fits}px, ${fits / 3.6}vw)` }}>{children}</b>;
}
