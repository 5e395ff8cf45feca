/*
 * Lays out the goals page: the analysis on top, a card for each period, links to related pages
 * and, at the end, the panel that starts an analysis. A tap there calls `state.runGoalAnalysis`,
 * and its `analysing.busy` drives both ends of the page. While it is true, a waiting card takes
 * the place of any earlier result at the top and the button below shows that it is busy;
 * afterwards the result stands where the waiting card was.
 */
import Trophy from '~icons/ic/round-emoji-events';
import Flag from '~icons/ic/round-flag';
import Forum from '~icons/ic/round-forum';
import Insights from '~icons/ic/round-insights';
import Psychology from '~icons/ic/round-psychology';
import type { GoalAnalysis } from '../../../common/growth/goalAnalysis';
import { goalPeriods } from '../../../common/growth/goals';
import { navigator } from '../../core/navigator';
import { observer } from '../../core/observer';
import { screen } from '../../core/page';
import { Button } from '../../ui/Button';
import { Loaded } from '../../ui/Loaded';
import look from '../../ui/look.module.css';
import { PageFrame } from '../../ui/PageFrame';
import { SectionCard } from '../../ui/SectionCard';
import { Spinner } from '../../ui/Spinner';
import { GoalCard } from './GoalCard';
import css from './GoalsScreen.module.css';
import { GoalsScreenState } from './GoalsScreen.state';
import { goalsText } from './GoalsScreen.texts';

/** What a member wants to reach in a year, a month and a week, and how far the daily work has brought them. */
export default screen(GoalsScreenState, ({ state }) => (
  <PageFrame title={goalsText('title')} subtitle={goalsText('subtitle')} refresh={state.loadGoals}>
    <Loaded of={state.loading} retry={state.loadGoals}>
      {state.analysing.busy ? <Analysing /> : state.analysis && <GoalAnalysisResult analysis={state.analysis} />}
      {goalPeriods.map((period) => (
        <GoalCard key={period} state={state} goal={state.goals[period]} />
      ))}
      <Button kind="outline" icon={<Flag />} onClick={() => void navigator.push('growth/GoalSettingScreen')}>
        {goalsText('life')}
      </Button>
      <Button kind="outline" icon={<Trophy />} onClick={() => void navigator.push('home/RecognitionWallPage')}>
        {goalsText('fame')}
      </Button>
      <Engine state={state} />
    </Loaded>
  </PageFrame>
));

/** The button that starts it stands at the page's end. */
const bringIntoView = (card: HTMLElement | null) => card?.scrollIntoView({ behavior: 'smooth', block: 'center' });

/**
 * Scrolls itself into view as it is mounted, since the member has just tapped a button far below.
 * The ref function stands outside the component on purpose: a function written inline would be new
 * on each render, so it would be called again and scroll again. On unmounting it gets null, which
 * its `?.` covers.
 */
const Analysing = () => (
  <section ref={bringIntoView} class={`${look.card} ${look.row}`} role="status">
    <Spinner />
    <div>
      <b>{goalsText('querying')}</b>
      <p class={look.soft}>{goalsText('querying_sub')}</p>
    </div>
  </section>
);

/**
 * Steps are numbered from their place in the list, so the first, at place 0, reads 01. The place
 * also serves as the key, as the steps are rendered as they come and carry no id; that suits a
 * list which is replaced as a whole and not reordered.
 */
const GoalAnalysisResult = ({ analysis: { summary, recommendations, diagnosis } }: { analysis: GoalAnalysis }) => (
  <SectionCard icon={<Insights />} title={goalsText('strategy')} hint={goalsText('strategy_sub')}>
    <blockquote class={css.summary}>“{summary}”</blockquote>
    <ol class={css.steps}>
      {recommendations.map((step, place) => (
        <li key={place}>
          <b>0{place + 1}</b>
          <div>
            <small>{goalsText('step')}</small>
            {step}
          </div>
        </li>
      ))}
    </ol>
    <h3 class={css.diagnosis}>{goalsText('diagnosis')}</h3>
    <p>{diagnosis}</p>
  </SectionCard>
);

/**
 * An observer of its own, so the button follows `analysing.busy`. The flag changes the label as
 * well, and `runGoalAnalysis` checks it once more, so a second tap starts nothing.
 */
const Engine = observer(({ state }: { state: GoalsScreenState }) => {
  const { busy } = state.analysing;
  return (
    <SectionCard icon={<Psychology />} title={goalsText('engine')} hint={goalsText('engine_sub')}>
      <p>{goalsText('engine_text')}</p>
      <Button kind="primary" icon={<Insights />} busy={busy} onClick={() => void state.runGoalAnalysis()}>
        {goalsText(busy ? 'analysing' : 'analyse')}
      </Button>
      <Button icon={<Forum />} onClick={() => void navigator.push('academy/AICoachPage')}>
        {goalsText('chat')}
      </Button>
    </SectionCard>
  );
});
