/*
 * Draws the management screen of one event: a row of tabs, tool buttons, and below them the view
 * of the chosen tab. The state holds both the event and the tab, so a tap on a tab goes to
 * `showTab` and the screen reads the new value back from there. `loadEventPage` serves both the
 * refresh of the frame and the retry after a failed load.
 */
import Edit from '~icons/ic/round-edit';
import More from '~icons/ic/round-more-vert';
import Scanner from '~icons/ic/round-qr-code-scanner';
import { observer } from '../../core/observer';
import { screen } from '../../core/page';
import { Loaded } from '../../ui/Loaded';
import look from '../../ui/look.module.css';
import { PageFrame } from '../../ui/PageFrame';
import { Tabs } from '../../ui/Tabs';
import { EventAttendees } from './EventAttendees';
import { EventFinance } from './EventFinance';
import { EventOrders } from './EventOrders';
import { EventOverview } from './EventOverview';
import { EventScreenState, eventTabs } from './EventScreen.state';
import { eventText as text } from './EventScreen.texts';

interface Props {
  state: EventScreenState;
}

/**
 * Keyed by the same names as `eventTabs`: the icon for the tab row, then the component drawn below
 * it. A tab added there needs its pair here, since both the row and the screen look it up by name.
 */
const parts = {
  overview: ['📊', EventOverview],
  orders: ['🧾', EventOrders],
  attendees: ['👥', EventAttendees],
  finance: ['💰', EventFinance],
} as const;

const Actions = observer(({ state }: Props) => (
  <>
    <button
      type="button"
      class={look.tool}
      aria-label={text('edit')}
      onClick={() => void state.eventStatusMenu('edit')}
    >
      <Edit />
    </button>
    <button
      type="button"
      class={look.tool}
      aria-label={text('scan')}
      onClick={() => void state.openDoorCheckinFromEvent()}
    >
      <Scanner />
    </button>
    <button type="button" class={look.tool} aria-label={text('more')} onClick={() => void state.openEventMenu()}>
      <More />
    </button>
  </>
));

/** One event, for who manages it: how it sells, its orders, its participants and its money. */
export default screen(EventScreenState, ({ state }) => {
  // `event` may still be undefined: then the title is a bare 🎟️, and neither the buttons nor the
  // view are drawn, while the tabs are.
  const { event, tab } = state;
  const [, View] = parts[tab];
  // With 3 pending this is " (3)" and goes behind the name of the orders tab only; with 0 or no
  // event it is empty.
  const waiting = event?.stats.pending ? ` (${event.stats.pending})` : '';
  return (
    <PageFrame
      fills
      title={event?.title ?? '🎟️'}
      actions={event && <Actions state={state} />}
      refresh={state.loadEventPage}
    >
      <div class={look.above}>
        <Tabs
          tabs={eventTabs.map((each) => [
            each,
            text(each) + (each === 'orders' ? waiting : ''),
            <span key={each}>{parts[each][0]}</span>,
          ])}
          value={tab}
          onValue={state.showTab}
        />
      </div>
      <Loaded of={state.eventLoading} retry={state.loadEventPage}>
        {event && <View state={state} event={event} />}
      </Loaded>
    </PageFrame>
  );
});
