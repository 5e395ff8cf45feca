import { useEffect, useRef, useState } from 'preact/hooks';
import Checklist from '~icons/ic/round-checklist';
import Trophy from '~icons/ic/round-emoji-events';
import Tune from '~icons/ic/round-tune';
import Warning from '~icons/ic/round-warning';
import { observer } from '../../core/observer';
import { screen } from '../../core/page';
import { Button } from '../../ui/Button';
import { chosenIn } from '../../ui/fieldsIn';
import { Empty, Loaded } from '../../ui/Loaded';
import longList from '../../ui/LongList.module.css';
import look from '../../ui/look.module.css';
import { NewOnItsWay } from '../../ui/OnItsWay';
import { PageFrame } from '../../ui/PageFrame';
import { Pills } from '../../ui/Pills';
import { RefreshButton } from '../../ui/RefreshButton';
import { Tabs } from '../../ui/Tabs';
import { type RowsHandle, VirtualRows } from '../../ui/VirtualRows';
import { AddTaskCard } from './AddTaskCard';
import { priorities, slots, type TodoItem } from './items';
import css from './TodoAgendaScreen.module.css';
import { TodoAgendaScreenState } from './TodoAgendaScreen.state';
import { agendaText } from './TodoAgendaScreen.texts';
import { TodoTile } from './TodoTile';

/** For the home, which reads it ahead. */
export { keptAgenda } from './items';

interface Props {
  state: TodoAgendaScreenState;
}

/** Almost as many as fill a screen. */
const firstDrawn = 7;

/** A tap on it leads to what is overdue. */
const WeekCard = observer(({ state, showFirst }: Props & { showFirst: () => void }) => {
  // Undefined means there is no rate to tell: the card then shows a dash, and the --part style,
  // which needs a percentage, gets 0%.
  const { weekRate } = state;
  const { overdue } = state.counts;
  // With something overdue the whole card can be tapped. At 0 it is a plain section, and the
  // spread below adds no attributes, as spreading the number 0 gives nothing.
  const Card = overdue ? 'button' : 'section';
  return (
    <Card
      class={overdue ? css.attention : css.well}
      style={{ '--part': `${weekRate ?? 0}%` }}
      {...(overdue && {
        type: 'button',
        // The filters go first, because a chosen kind, slot or priority could hide what is
        // overdue. Once they are cleared, the overdue items stand at the head of the today tab,
        // right where showFirst scrolls.
        onClick: () => {
          state.clearFilters();
          showFirst();
        },
      })}
    >
      {overdue ? <Warning /> : <Trophy />}
      <div class={look.grow}>
        <b>{agendaText(overdue ? 'attention' : 'well')}</b>
        <p>{overdue ? agendaText(overdue > 1 ? 'late_many' : 'late_one', { n: overdue }) : agendaText('late_none')}</p>
        {overdue > 0 && <p>{agendaText('late_now')}</p>}
      </div>
      <p class={css.rate}>
        <b>{weekRate === undefined ? '—' : `${weekRate}%`}</b>
        <small>{agendaText('rate')}</small>
      </p>
    </Card>
  );
});

/**
 * Each row of pills is tied through chosenIn to one field of the state. The kinds are singular but
 * their text keys plural, so those pairs are written out; slots and priorities are their own text
 * keys and can be mapped.
 */
const Filters = observer(({ state }: Props) => (
  <div class={css.filters}>
    <Pills
      options={[
        ['all', agendaText('all')],
        ['task', agendaText('tasks')],
        ['event', agendaText('events')],
        ['appointment', agendaText('appointments')],
      ]}
      {...chosenIn(state, 'kind')}
    />
    <Pills
      options={(['all', ...slots] as const).map((slot) => [slot, agendaText(slot)] as const)}
      {...chosenIn(state, 'slot')}
    />
    <Pills
      options={(['all', ...priorities] as const).map((priority) => [priority, agendaText(priority)] as const)}
      {...chosenIn(state, 'priority')}
    />
  </div>
));

/** Only what is near the screen is drawn. */
const Items = observer(({ state }: Props) => {
  const list = useRef<HTMLDivElement>(null);
  const rows = useRef<RowsHandle>(null);
  const { tab, shownItems, isFiltered, newest } = state;
  // What lies beside the screen comes once the first rows are on it.
  const [isDrawn, setDrawn] = useState(false);
  // The void keeps the timer's number from being returned, since an effect may return nothing but
  // a clean-up function. Until the 100 ms are over the list has at most 7 rows: the week row and
  // six items, or fewer items and the end row.
  useEffect(() => void setTimeout(() => setDrawn(true), 100), []);
  // A newly chosen tab starts at the top. Effects run in the order they are written, so when the
  // tab and newest change together, the scroll to the newest item comes after this one and wins.
  useEffect(() => list.current?.scrollTo(0, 0), [tab]);
  // Depends on newest alone, so other changes to the list do not move it. When the newest item is
  // filtered out or belongs to another tab, the place is -1 and nothing scrolls.
  useEffect(() => {
    const place = shownItems.findIndex(({ key }) => key === newest);
    // Row 0 is the week row, so the item at place 2 is row 3.
    if (place >= 0) rows.current?.scrollToIndex(place + 1, { align: 'nearest' });
  }, [newest]);
  // Both extra rows are there on each tab, even where the week card is not drawn, which keeps the
  // offset of one constant. With no items to show, the end row carries the empty notice.
  const items: (TodoItem | 'week' | 'end')[] = ['week', ...shownItems, 'end'];
  return (
    <div ref={list} class={`${longList.list} ${css.list}`}>
      <VirtualRows
        list={rows}
        data={isDrawn ? items : items.slice(0, firstDrawn)}
        row={(item) =>
          item === 'week' ? (
            <div key="week">
              {tab === 'today' && (
                <WeekCard state={state} showFirst={() => rows.current?.scrollToIndex(1, { smooth: true })} />
              )}
              <div class={look.above}>
                <NewOnItsWay path="/todo_create.php" there={shownItems} />
              </div>
            </div>
          ) : item === 'end' ? (
            <div key="end" class={css.end}>
              {!shownItems.length && (
                <Empty icon={<Checklist />} title={agendaText('none')} text={agendaText('none_hint')}>
                  {isFiltered && (
                    <Button kind="link" onClick={state.clearFilters}>
                      {agendaText('clear_filters')}
                    </Button>
                  )}
                </Empty>
              )}
            </div>
          ) : (
            <TodoTile key={item.key} state={state} item={item} />
          )
        }
      />
    </div>
  );
});

export default screen(TodoAgendaScreenState, ({ state }) => {
  const { busy, error, done } = state.loading;
  const { counts, tab, showsFilters, isFiltered } = state;
  // An agenda already in the state counts as loaded, so the list and the numbers on the tabs need
  // not wait for the request to finish.
  const isThere = done || state.agenda !== undefined;
  // What opens over the list comes once that stands.
  useEffect(() => {
    if (done) void import('./sheets').catch(() => {});
  }, [done]);
  // Until there is an agenda a dash takes the number's place, so that a list not yet loaded does
  // not read as "Today (0)".
  const count = (which: 'today' | 'upcoming' | 'done') => ({ n: isThere ? counts[which] : '–' });
  return (
    <PageFrame
      title={agendaText('title')}
      subtitle={agendaText('subtitle')}
      fills
      actions={<RefreshButton of={state.loading} load={state.loadAgenda} />}
    >
      <AddTaskCard state={state} />
      <div class={css.tabs}>
        <Tabs
          tabs={[
            ['today', agendaText('tab_today', count('today'))],
            ['upcoming', agendaText('tab_upcoming', count('upcoming'))],
            ['done', agendaText('tab_done', count('done'))],
          ]}
          value={tab}
          onValue={state.showTab}
        />
        <button
          type="button"
          class={isFiltered ? css.filtered : css.filter}
          aria-label={agendaText('filters')}
          aria-expanded={showsFilters}
          onClick={() => (state.showsFilters = !showsFilters)}
        >
          <Tune />
        </button>
      </div>
      {showsFilters && <Filters state={state} />}
      <div class={longList.body}>
        <Loaded of={{ busy, error, done: isThere }} retry={state.loadAgenda}>
          <Items state={state} />
        </Loaded>
      </div>
    </PageFrame>
  );
});
