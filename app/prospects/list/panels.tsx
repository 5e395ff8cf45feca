/*
 * Draws the panels above the unfiltered list: a banner for overdue appointments, a hint about
 * duplicates, tiles for the day's work, and buttons for links and figures. Everything is computed
 * from the shared screen state, and a press calls back into it to open the matching sheet. Until
 * the list is whole, numbers that depend on all records show as "…" and their buttons are
 * disabled.
 */
import ChevronRight from '~icons/ic/round-chevron-right';
import Insights from '~icons/ic/round-insights';
import Link from '~icons/ic/round-link';
import Warning from '~icons/ic/round-warning';
import { formatThousands } from '../../../common/money';
import { observer } from '../../core/observer';
import { queues } from './filters';
import type { ProspectsScreenState } from './ProspectsScreen.state';
import { listText } from './ProspectsScreen.texts';
import css from './panels.module.css';

interface Props {
  state: ProspectsScreenState;
}

const OverdueBanner = observer(({ state }: Props) => {
  // Before the list is whole this covers only the records that have arrived. That is enough to
  // show the banner, but the number itself waits.
  const count = state.counts.overdue;
  if (!count) return null;
  const n = state.isWhole ? count : '…';
  return (
    <button type="button" class={css.overdue} disabled={!state.isWhole} onClick={() => void state.showOverdueSheet()}>
      <Warning />
      <span>
        <b>{listText(count > 1 ? 'late_many' : 'late_one', { n })}</b>
        <small>{listText('late_see')}</small>
      </span>
      <ChevronRight />
    </button>
  );
});

const DuplicatePanel = observer(({ state }: Props) => {
  // Three records with one number would be extra 2 and numbers 1: the first counts records beyond
  // one for each number, the second the numbers concerned.
  const { extra, numbers } = state.duplicates;
  if (!extra) return null;
  return (
    <button type="button" class={css.duplicates} onClick={() => void state.openMergeSheet()}>
      <i>🔁</i>
      <b>{listText('duplicates', { n: extra, g: numbers })}</b>
      <ChevronRight />
    </button>
  );
});

/**
 * Each key must exist in queues, which supplies the test for the count.
 */
const tiles = [
  { key: 'today', mark: '⏰', label: 'q_today', colour: '#fcd34d' },
  { key: 'late', mark: '🔴', label: 'q_late', colour: '#fca5a5' },
  { key: 'uncalled', mark: '🆕', label: 'q_uncalled', colour: '#93c5fd' },
] as const;

/**
 * The last box is no button, as it opens nothing. Its number is separate from the records, and "…"
 * stands only while it is undefined or null, so a real 0 is shown.
 */
const TodayQueuePanel = observer(({ state }: Props) => (
  <section class={css.work} aria-label={listText('work')}>
    {tiles.map(({ key, mark, label, colour }) => {
      // Counted from all records, whatever is shown. An open appointment from earlier today that
      // is already overdue counts under late only, while the today filter includes it, so tile and
      // pill may differ.
      const count = state.records.filter(queues[key]).length;
      return (
        <button
          key={key}
          type="button"
          style={{ '--c': colour }}
          disabled={!count || !state.isWhole}
          onClick={() => void state.showQueueSheet(key, `${mark} ${listText(label)}`)}
        >
          <b>{state.isWhole ? formatThousands(count) : '…'}</b>
          <small>{listText(label)}</small>
        </button>
      );
    })}
    <div style={{ '--c': '#4ade80' }}>
      <b>{state.contactedToday ?? '…'}</b>
      <small>{listText('q_done')}</small>
    </div>
  </section>
));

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
      <button type="button" disabled={!state.isWhole} onClick={() => void state.openFigures()}>
        <Insights /> {listText('figures')}
      </button>
    </div>
  </div>
));
