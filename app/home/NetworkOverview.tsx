/*
 * Draws the card with the figures of the whole network. `state.stats` tells how the load stands
 * and `state.networkStats` holds the numbers; NetworkOverview combines `done`, `busy` and `error`
 * to choose between figures, failure and spinner. A retry calls `loadDashboardStats` again, and
 * the observers redraw as the load moves on.
 */
import Bolt from '~icons/ic/round-bolt';
import ErrorIcon from '~icons/ic/round-error';
import Groups from '~icons/ic/round-groups';
import MonitorHeart from '~icons/ic/round-monitor-heart';
import Payments from '~icons/ic/round-payments';
import PersonAdd from '~icons/ic/round-person-add';
import Refresh from '~icons/ic/round-refresh';
import School from '~icons/ic/round-school';
import { formatThousands } from '../../common/money';
import { birrText } from '../core/birrText';
import { navigator } from '../core/navigator';
import { observer } from '../core/observer';
import { percentText } from '../network/averages';
import { Button } from '../ui/Button';
import look from '../ui/look.module.css';
import { Spinner } from '../ui/Spinner';
import { Fitted } from './Figure';
import type { HomeScreenState } from './HomeScreen.state';
import home from './home.module.css';
import { homeText } from './home.texts';
import css from './NetworkOverview.module.css';

interface Props {
  state: HomeScreenState;
}

/**
 * Drawn only once `done` is set, so the numbers go straight to their formatters. Activity and
 * health may be missing: the meter then stands at 0%, while `percentText` gets the missing value
 * itself. An activity of 64 fills the meter to 64%. The prospects tile is a plain block, as it
 * leads nowhere.
 */
const Figures = observer(({ state: { networkStats } }: Props) => (
  <>
    <div class={css.tiles}>
      <button
        type="button"
        style={{ '--c': '#fbbf24' }}
        onClick={() => void navigator.push('network/NetworkMembersScreen')}
      >
        <Groups />
        <Fitted room={68} size={20}>
          {formatThousands(networkStats.ibo)}
        </Fitted>
        <small>{homeText('ibo')}</small>
      </button>
      <button
        type="button"
        style={{ '--c': '#a78bfa' }}
        onClick={() => void navigator.push('network/MyTraineesScreen')}
      >
        <School />
        <Fitted room={68} size={20}>
          {formatThousands(networkStats.trainee)}
        </Fitted>
        <small>{homeText('trainees')}</small>
      </button>
      <div style={{ '--c': '#60a5fa' }}>
        <PersonAdd />
        <Fitted room={68} size={20}>
          {formatThousands(networkStats.prospect)}
        </Fitted>
        <small>{homeText('prospects')}</small>
      </div>
    </div>
    <div class={`${home.figures} ${css.figures}`}>
      <div style={{ '--c': 'var(--gold-light)' }}>
        <Payments />
        <small>{homeText('sales')}</small>
        <Fitted room={88}>{birrText(networkStats.sales)}</Fitted>
      </div>
      <div style={{ '--c': 'var(--green-light)' }}>
        <Bolt />
        <small>{homeText('activity')}</small>
        <b>{percentText(networkStats.activity)}</b>
        <i class={look.meter} style={{ '--v': `${networkStats.activity ?? 0}%` }} />
      </div>
      <div style={{ '--c': 'var(--sky)' }}>
        <MonitorHeart />
        <small>{homeText('networkHealth')}</small>
        <b>{percentText(networkStats.health)}</b>
        <i class={look.meter} style={{ '--v': `${networkStats.health ?? 0}%` }} />
      </div>
    </div>
  </>
));

const Failure = observer(({ state }: Props) => {
  const { done, error } = state.stats;
  // The wrapper keeps the click event from reaching the loader as an argument.
  const again = () => void state.loadDashboardStats();
  // Earlier figures are still below, so one line with the error and a link is enough.
  if (done)
    return (
      <div class={look.note} role="alert">
        <span class={look.grow}>{error}</span>
        <Button kind="link" onClick={again}>
          {homeText('retry')}
        </Button>
      </div>
    );
  // Nothing has been loaded yet, so the failure fills the card, with a general heading above the
  // error itself.
  return (
    <div class={css.failed} role="alert">
      <ErrorIcon />
      <b>{homeText('errorOccurred')}</b>
      {error}
      <Button kind="outline" icon={<Refresh />} onClick={again}>
        {homeText('retry')}
      </Button>
    </div>
  );
});

/** Figures that were there stay when a refresh fails, with the failure above them. */
export const NetworkOverview = observer(({ state }: Props) => {
  const { done, busy, error } = state.stats;
  // An error counts only while no load is running. During a retry the failure disappears, and if
  // there are no figures yet the spinner takes its place.
  const failed = error && !busy;
  // Idle with an error, the card shows note and figures if `done`, otherwise the large failure
  // alone. The live mark looks at `done` and `error` but not at `busy`, so it stays during a
  // refresh that follows a good load.
  return (
    <section class={`${look.card} ${css.card}`}>
      <div class={home.head}>
        <h2>{homeText('networkOverview')}</h2>
        {done && !error && <span class={css.live}>{homeText('live')}</span>}
      </div>
      {failed && <Failure state={state} />}
      {done && <Figures state={state} />}
      {!done && !failed && (
        <div class={css.waiting}>
          <Spinner />
          {homeText('loading')}
        </div>
      )}
    </section>
  );
});
