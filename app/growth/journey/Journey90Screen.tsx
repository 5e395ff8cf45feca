/*
 * Draws the entry to the ninety-day journey and lets a single flag, isLocked, pick the body: the
 * dashboard once it is set, the setup before. One state object goes down to the head and to
 * whichever body is shown; they read it as observers and call its methods. The load method is
 * handed over as the retry for a failed load.
 */
import Groups from '~icons/ic/round-groups';
import Rocket from '~icons/ic/round-rocket-launch';
import { formatThousands } from '../../../common/money';
import { observer } from '../../core/observer';
import { screen } from '../../core/page';
import { Loaded } from '../../ui/Loaded';
import look from '../../ui/look.module.css';
import { PageFrame } from '../../ui/PageFrame';
import css from './Journey90Screen.module.css';
import { Journey90ScreenState } from './Journey90Screen.state';
import { journeyText } from './Journey90Screen.texts';
import { JourneyDashboard } from './JourneyDashboard';
import { JourneySetup } from './JourneySetup';

/** Ninety days towards a goal: first the member commits to it, then works through them day by day. */
export default screen(Journey90ScreenState, ({ state }) => {
  // A flip of this flag changes the frame's key, so Preact throws away everything below the frame
  // and builds it anew. Whatever must outlive the change from setup to dashboard has to live in
  // the state object, not in a component.
  const { isLocked } = state.journey;
  return (
    // With a key of its own, each of the two begins at its top.
    <PageFrame key={String(isLocked)} title={journeyText('title')} subtitle={journeyText('engine')}>
      <Loaded of={state.loading} retry={state.loadJourney}>
        <Head state={state} />
        {isLocked ? <JourneyDashboard state={state} /> : <JourneySetup state={state} />}
      </Loaded>
    </PageFrame>
  );
});

const Head = observer(({ state }: { state: Journey90ScreenState }) => {
  const { isLocked, currentDay, totalParticipants } = state.journey;
  return (
    <section class={css.head}>
      <Rocket />
      <h2>{journeyText('challenge')}</h2>
      <p>{journeyText('challenge_sub')}</p>
      <span class={look.state} style={{ '--c': isLocked ? 'var(--gold)' : 'var(--red)' }}>
        {isLocked ? `🏅 ${journeyText('day_of', { day: currentDay })}` : journeyText('not_started')}
      </span>
      <footer>
        <Groups />
        <div>
          <small>{journeyText('roster')}</small>
          {journeyText('participants')}
        </div>
        <b>{formatThousands(totalParticipants)}</b>
      </footer>
    </section>
  );
});
