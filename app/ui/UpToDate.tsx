import type { ComponentChildren } from 'preact';
import type { Loading } from '../core/loading';
import { observer } from '../core/observer';
import css from './UpToDate.module.css';

interface Props {
  of: Pick<Loading, 'busy' | 'error'>;
  children: ComponentChildren;
}

/**
 * Holds the buttons that open editors. An editor saves the whole record as it was when it opened, so none can be opened
 * while that is being read anew: the last change would be undone.
 */
export const UpToDate = observer(({ of, children }: Props) => (
  <div class={css.content} inert={of.busy || of.error !== ''}>
    {children}
  </div>
));
