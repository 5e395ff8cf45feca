import ChevronRight from '~icons/ic/round-chevron-right';
import { toIntOrZero, toObject } from '../../../common/json';
import * as shared from '../../../common/sharedWords';
import { apiGet } from '../../core/api';
import { textTable } from '../../core/language';
import { navigator } from '../../core/navigator';
import { observer } from '../../core/observer';
import { createState, type Page } from '../../core/page';
import { preferences } from '../../platform/preferences';
import look from '../../ui/look.module.css';
import css from './PresentationOrdersBanner.module.css';

// Every start of the home fetches this file: it needs nothing of the page that it opens.
const text = textTable({
  title: shared.presentationOrders,
  waiting: { am: '{n} የሚጠብቁ', en: '{n} waiting', om: '{n} eeggataa', ti: '{n} ዝጽበዩ' },
});

export class PresentationOrdersBannerState {
  waiting = 0;
  total = 0;
  constructor(readonly page: Page<any, any>) {}

  /** Nobody misses it when it fails: what was there stays. */
  async loadOrdersBanner() {
    const answer = await apiGet('/v1/orders/list.php', { tab: 'wait', scope: 'mine' }).catch(() => undefined);
    if (!answer || !this.page.shown) return;
    const counts = toObject(toObject(answer.data).counts);
    this.waiting = toIntOrZero(counts.wait);
    this.total = this.waiting + toIntOrZero(counts.done) + toIntOrZero(counts.closed);
    // So that the home keeps its place free the next time.
    preferences.set('has_orders', this.total > 0);
  }

  async open() {
    await navigator.push('outreach/PresentationOrdersScreen');
    await this.loadOrdersBanner();
  }
}

const PresentationOrdersBanner = observer(({ state }: { state: PresentationOrdersBannerState }) =>
  state.total ? (
    <button type="button" class={state.waiting ? css.waiting : css.banner} onClick={() => void state.open()}>
      <b class={look.grow}>{text('title')}</b>
      {state.waiting > 0 && <span>{text('waiting', { n: state.waiting })}</span>}
      <ChevronRight />
    </button>
  ) : null,
);

/** For the home, which loads it after everything else. */
export function ordersBanner(page: Page<any, any>) {
  const state = createState(PresentationOrdersBannerState, page);
  return { load: state.loadOrdersBanner, draw: () => <PresentationOrdersBanner state={state} /> };
}
