import { observer } from 'mobx-react-lite';
import ChevronRight from '~icons/ic/round-chevron-right';
import Insights from '~icons/ic/round-insights';
import Link from '~icons/ic/round-link';
import Warning from '~icons/ic/round-warning';
import type { ProspectsScreenState } from './ProspectsScreen.state';
import { listText } from './ProspectsScreen.texts';
import css from './panels.module.css';

interface Props {
  state: ProspectsScreenState;
}

const OverdueBanner = observer(({ state }: Props) => {
  const n = state.counts.overdue;
  if (!n) return null;
  return (
    <button type="button" class={css.overdue} onClick={() => void state.showOverdueSheet()}>
      <Warning />
      <span>
        <b>{listText(n > 1 ? 'late_many' : 'late_one', { n })}</b>
        <small>{listText('late_see')}</small>
      </span>
      <ChevronRight />
    </button>
  );
});

const DuplicatePanel = observer(({ state }: Props) => {
  const { duplicateGroups, duplicateExtraCount } = state;
  if (!duplicateGroups.length) return null;
  return (
    <button type="button" class={css.duplicates} onClick={() => void state.openMergeSheet()}>
      <i>🔁</i>
      <b>{listText('duplicates', { n: duplicateExtraCount, g: duplicateGroups.length })}</b>
      <ChevronRight />
    </button>
  );
});

const tiles = [
  { mark: '⏰', label: 'q_today', list: 'due_today', colour: '#fcd34d' },
  { mark: '🔴', label: 'q_late', list: 'overdue', colour: '#fca5a5' },
  { mark: '🆕', label: 'q_uncalled', list: 'uncalled', colour: '#93c5fd' },
] as const;

const TodayQueuePanel = observer(({ state }: Props) => {
  if (!state.todayQueue) return null;
  return (
    <section class={css.work} aria-label={listText('work')}>
      {tiles.map(({ mark, label, list, colour }) => {
        const count = state.queueCount(list);
        return (
          <button
            key={label}
            type="button"
            style={{ '--c': colour }}
            disabled={!count}
            onClick={() => void state.showQueueSheet(`${mark} ${listText(label)}`, list)}
          >
            <b>{count}</b>
            <small>{listText(label)}</small>
          </button>
        );
      })}
      <div style={{ '--c': '#4ade80' }}>
        <b>{state.contactedToday}</b>
        <small>{listText('q_done')}</small>
      </div>
    </section>
  );
});

/** The day's picture, above the list. */
export const ListPanels = observer(({ state }: Props) => (
  <div class={css.panels}>
    <OverdueBanner state={state} />
    <DuplicatePanel state={state} />
    <TodayQueuePanel state={state} />
    <div class={css.more}>
      <button type="button" onClick={() => void state.openLinks()}>
        <Link /> {listText('links')}
      </button>
      <button type="button" onClick={() => void state.openFigures()}>
        <Insights /> {listText('figures')}
      </button>
    </div>
  </div>
));
