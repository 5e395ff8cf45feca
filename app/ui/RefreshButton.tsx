/*
 * Draws an icon button that calls `load` when pressed; as an observer it swaps the icon for a
 * spinner while `of.busy` is true.
 */
import Refresh from '~icons/ic/round-refresh';
import * as shared from '../../common/sharedWords';
import { textOf } from '../core/language';
import type { Loading } from '../core/loading';
import { observer } from '../core/observer';
import look from './look.module.css';
import { Spinner } from './Spinner';

const refresh = shared.refresh;

interface Props {
  of: Pick<Loading, 'busy'>;
  /**
   * Its result is dropped, and it can be called while busy: `aria-disabled` doesn't stop clicks.
   */
  load: () => unknown;
}

/** In a page's bar: reads its data again, and turns meanwhile. */
export const RefreshButton = observer(({ of, load }: Props) => (
  <button
    type="button"
    class={look.tool}
    aria-label={textOf(refresh)}
    aria-disabled={of.busy}
    onClick={() => void load()}
  >
    {of.busy ? <Spinner size={20} /> : <Refresh />}
  </button>
));
