/*
 * Draws the parts of a trainee's home: a greeting, a card for today's report and a grid of
 * features. The greeting reads the home's state and the card reads `TraineeTodayState`, both as
 * observers, so they redraw when what they read changes. The card turns that state into one of
 * four looks and calls back into it just to load again after a failure. The grid needs no state of
 * its own and hands a fixed list of tiles to `TileGrid`.
 */
import Assignment from '~icons/ic/round-assignment';
import CalendarMonth from '~icons/ic/round-calendar-month';
import Checklist from '~icons/ic/round-checklist';
import Flag from '~icons/ic/round-flag';
import FolderCopy from '~icons/ic/round-folder-copy';
import Psychology from '~icons/ic/round-psychology';
import RocketLaunch from '~icons/ic/round-rocket-launch';
import Settings from '~icons/ic/round-settings';
import TrackChanges from '~icons/ic/round-track-changes';
import { traineeTasks } from '../../common/daily_work/traineeTasks';
import { textOf } from '../core/language';
import { navigator } from '../core/navigator';
import { observer } from '../core/observer';
import { showFloatingSnack } from '../core/snack';
import { retry } from '../ui/Loaded';
import look from '../ui/look.module.css';
import { Spinner } from '../ui/Spinner';
import type { HomeScreenState } from './HomeScreen.state';
import { OwnAvatar } from './OwnAvatar';
import { type Tile, TileGrid } from './TileGrid';
import css from './TraineeTiles.module.css';
import type { TraineeTodayState } from './TraineeTiles.state';
import { traineeHomeText } from './TraineeTiles.texts';
import { hasZentrova, openZentrova } from './zentrova';

/**
 * Until the user is there, or when the name is empty, "…" holds the name's place and the handle's
 * chip is left out.
 */
export const TraineeGreeting = observer(({ state }: { state: HomeScreenState }) => {
  const { homeUser: user } = state;
  return (
    <section class={`${look.card} ${css.greeting}`}>
      <OwnAvatar state={state} onClick={state.uploadHomeAvatar} />
      <div class={look.grow}>
        <p class={look.soft}>{traineeHomeText('hello')} 👋</p>
        <h2 class={look.oneLine}>{user?.full_name || '…'}</h2>
        <div class={css.chips}>
          <span>{traineeHomeText('role')}</span>
          {user?.handle && <span>@{user.handle}</span>}
        </div>
      </div>
    </section>
  );
});

/**
 * The order of the cases matters. A failure comes first, unless a report of today is already
 * known; then a day not yet known, then a day without a report, and last the count itself.
 */
export const TodayReport = observer(({ state }: { state: TraineeTodayState }) => {
  const { loading, todayDoneCount: count } = state;
  const openReport = () => navigator.push('daily_work/TraineeDailyReportScreen');
  // One that was sent is there, whatever fails since.
  if (loading.error && !(state.isKnown && count !== undefined))
    return (
      <ReportCard
        color="#f87171"
        ring="?"
        status={traineeHomeText('not_loaded')}
        action={textOf(retry)}
        busy={loading.busy}
        onClick={state.load}
      />
    );
  // This also covers a screen left open past midnight: yesterday's answer no longer counts as
  // known, so its figure is not shown as today's. A press still opens the report without waiting
  // for the answer.
  if (!state.isKnown) return <ReportCard color="#7a839a" busy onClick={openReport} />;
  if (count === undefined)
    return (
      <ReportCard
        color="#fb923c"
        ring="!"
        status={traineeHomeText('not_sent')}
        action={traineeHomeText('send_now')}
        onClick={openReport}
      />
    );
  // A count of 4 out of six tasks gives orange, a ring filled to 0.67 and "4/6". Zero comes here
  // too, since a report with nothing done was still sent. The count may come from the server, so
  // the filled part is capped at 1; the text is not.
  return (
    <ReportCard
      color={count >= 5 ? '#10b981' : count >= 3 ? '#fb923c' : '#a78bfa'}
      part={Math.min(1, count / traineeTasks.length)}
      ring={`${count}/${traineeTasks.length}`}
      status={`✓ ${traineeHomeText('sent')}`}
      action={traineeHomeText('edit')}
      onClick={openReport}
    />
  );
});

interface ReportCardProps {
  color: string;
  /** How much of the ring is filled. */
  part?: number;
  ring?: string;
  /**
   * "…" is shown when this is missing or empty.
   */
  status?: string;
  action?: string;
  /**
   * Puts a spinner in place of the ring's text; the button can still be pressed.
   */
  busy?: boolean;
  onClick: () => unknown;
}

const ReportCard = ({ color, part = 0, ring, status, action, busy, onClick }: ReportCardProps) => (
  <button
    type="button"
    class={`${look.card} ${css.report}`}
    style={{ '--c': color, '--part': part }}
    onClick={() => void onClick()}
  >
    <span class={`${look.ring} ${css.ring}`}>{busy ? <Spinner size={22} /> : <b>{ring}</b>}</span>
    <span>
      <span class={look.soft}>{traineeHomeText('today')}</span>
      <b class={css.status}>{status || '…'}</b>
    </span>
    <span class={css.action}>{action}</span>
    <span class={`${look.soft} ${css.readers}`}>{traineeHomeText('to_leaders')}</span>
  </button>
);

/**
 * The answer is tested at once, so `openZentrova` has to return it directly: a promise would
 * always count as success.
 */
const openZentrovaFromTile = () => {
  if (!openZentrova()) showFloatingSnack(traineeHomeText('link_err'));
};

/**
 * The order here is the order on the screen. `ztv` is named again in the filter of `TraineeGrid`,
 * so the two must change together.
 */
const tiles: Tile<keyof typeof traineeHomeText.words>[] = [
  ['report', Assignment, '#d4af37', 'daily_work/TraineeDailyReportScreen'],
  ['todo', Checklist, '#10b981', 'daily_work/TodoAgendaScreen'],
  ['mental', Psychology, '#22d3ee', 'growth/MentalBankScreen'],
  ['habit', TrackChanges, '#a78bfa', 'growth/HabitsScreen'],
  ['calendar', CalendarMonth, '#60a5fa', 'daily_work/StrategicCalendarScreen'],
  ['docs', FolderCopy, '#fbbf24', 'library/DocumentsScreen'],
  ['dream', Flag, '#f472b6', 'growth/GoalSettingScreen'],
  ['ztv', RocketLaunch, '#fb923c', openZentrovaFromTile],
  ['settings', Settings, '#a9b0c3', 'account/SettingsPage'],
];

/**
 * `hasZentrova` is asked at each drawing, not once at the start; when it says no, eight of the
 * nine tiles remain.
 */
export const TraineeGrid = observer(() => (
  <TileGrid
    title={traineeHomeText('grid')}
    tiles={tiles.filter(([name]) => name !== 'ztv' || hasZentrova())}
    text={traineeHomeText}
  />
));
