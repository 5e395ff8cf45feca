import { observer } from 'mobx-react-lite';
import type { ComponentChildren } from 'preact';
import type { Loading } from '../core/loading';

/** A figure from the server: dots until it has arrived, a dash when it could not. */
export const Figure = observer(({ of, children }: { of: Loading; children: ComponentChildren }) => (
  <b>{of.done ? children : of.error ? '—' : '…'}</b>
));
