import { observer } from 'mobx-react-lite';
import type { ComponentChildren } from 'preact';
import type { Loading } from '../core/loading';
import css from './UpToDate.module.css';

interface Props {
  of: Pick<Loading, 'busy' | 'error'>;
  children: ComponentChildren;
}

/**
 * What opens editors of something that was read. They save all that they began with, so nothing opens while a newer
 * state is on its way: the last change would be undone by the next one.
 */
export const UpToDate = observer(({ of, children }: Props) => (
  <div class={css.content} inert={of.busy || of.error !== ''}>
    {children}
  </div>
));
