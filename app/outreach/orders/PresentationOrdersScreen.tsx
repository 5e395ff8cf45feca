/*
 * Draws the orders from presentation pages as one long list with its controls on top. The state
 * holds the list, the counts and the chosen tab, and taps go back to it through choose or
 * reloadPresentationOrders. LongList draws the rows, but Top hands list.loading to Loaded and so
 * shows waiting, failure and emptiness itself; that is why LongList gets `there` and a null
 * `empty`.
 */
import Cart from '~icons/ic/round-shopping-cart';
import { formatThousands } from '../../../common/money';
import { observer } from '../../core/observer';
import { screen } from '../../core/page';
import { Empty, Loaded } from '../../ui/Loaded';
import { LongList, there } from '../../ui/LongList';
import look from '../../ui/look.module.css';
import { PageFrame } from '../../ui/PageFrame';
import { Pills } from '../../ui/Pills';
import { RefreshButton } from '../../ui/RefreshButton';
import { Segments } from '../../ui/Segments';
import { OrderCard } from './OrderCard';
import { orderTabs } from './orders';
import { ordersText as text } from './orders.texts';
import css from './PresentationOrdersScreen.module.css';
import { PresentationOrdersAdminScreenState } from './PresentationOrdersScreen.state';

interface Props {
  state: PresentationOrdersAdminScreenState;
}

/**
 * choose gets just the part that changes, the scope or the tab, and a tap on the tab already
 * chosen is dropped before it. Until the counts are there, a pill shows a dash for its number. The
 * pinned card stands outside Loaded, so it can be seen while the list is loading, empty or failed.
 * Loaded has null inside because the rows are LongList's.
 */
const Top = observer(({ state }: Props) => {
  const { list, counts, pinned } = state;
  return (
    <>
      <div class={css.top}>
        {state.canTeam && (
          <Segments
            label=""
            options={[
              ['mine', text('mine')],
              ['team', text('team')],
            ]}
            value={list.team ? 'team' : 'mine'}
            onValue={(scope) => state.choose({ team: scope === 'team' })}
          />
        )}
        <Pills
          options={orderTabs.map((tab) => [tab, `${text(tab)} · ${counts ? formatThousands(counts[tab]) : '–'}`])}
          value={list.tab}
          onValue={(tab) => tab !== list.tab && state.choose({ tab })}
        />
        <p class={look.soft}>{text('how')}</p>
      </div>
      {pinned && <OrderCard state={state} order={pinned} />}
      <div class={css.state}>
        <Loaded
          of={list.loading}
          retry={state.reloadPresentationOrders}
          isEmpty={!list.orders.length}
          empty={<Empty icon={<Cart />} title={text('empty')} text={text('empty_h')} />}
        >
          {null}
        </Loaded>
      </div>
    </>
  );
});

/** What buyers have paid for on the member's presentation page: each is sent to the company, and approved by its code. */
export default screen(PresentationOrdersAdminScreenState, ({ state }) => (
  <PageFrame
    fills
    title={text('title')}
    actions={<RefreshButton of={state.list.loading} load={state.reloadPresentationOrders} />}
    refresh={state.reloadPresentationOrders}
  >
    <LongList
      of={there}
      retry={state.reloadPresentationOrders}
      items={state.list.orders}
      row={(order) => <OrderCard key={order.id} state={state} order={order} />}
      top={<Top state={state} />}
      empty={null}
      isWhole
      chosenBy=""
    />
  </PageFrame>
));
