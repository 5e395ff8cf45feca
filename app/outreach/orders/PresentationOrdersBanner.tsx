import { observer } from 'mobx-react-lite';
import ChevronRight from '~icons/ic/round-chevron-right';
import { navigator } from '../../core/navigator';
import { createState, type Page } from '../../core/page';
import { preferences } from '../../platform/preferences';
import look from '../../ui/look.module.css';
import { fetchPresentationOrders } from './orders';
import { ordersText as text } from './orders.texts';
import css from './PresentationOrdersBanner.module.css';

export class PresentationOrdersBannerState {
  waiting = 0;
  total = 0;
  constructor(readonly page: Page<any, any>) {}

  /** Nobody misses it when it fails: what was there stays. */
  async loadOrdersBanner() {
    const answer = await fetchPresentationOrders('wait').catch(() => undefined);
    if (!answer || !this.page.shown) return;
    const { wait, done, closed } = answer.counts;
    this.waiting = wait;
    this.total = wait + done + closed;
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
      {state.waiting > 0 && <span>{text('banner_n', { n: state.waiting })}</span>}
      <ChevronRight />
    </button>
  ) : null,
);

/** For the home, which loads it after everything else. */
export function ordersBanner(page: Page<any, any>) {
  const state = createState(PresentationOrdersBannerState, page);
  return { load: state.loadOrdersBanner, draw: () => <PresentationOrdersBanner state={state} /> };
}
