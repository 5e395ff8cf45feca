/*
 * Draws the running journey as a column of cards, nearly all derived from two values: the day the
 * member is at and the list of completed days. The functions from the progress module turn these
 * into ratios, phases, milestones and a score, and the cards only lay them out. Two calls lead out
 * of here: a tap in the day grid goes to the state, and the last button opens the live sessions.
 * Each card is an observer of its own, so a change redraws just the cards that read it.
 */
import type { ComponentChildren, ComponentType } from 'preact';
import Analytics from '~icons/ic/round-analytics';
import AutoGraph from '~icons/ic/round-auto-graph';
import CheckCircle from '~icons/ic/round-check-circle';
import Trophy from '~icons/ic/round-emoji-events';
import Flag from '~icons/ic/round-flag';
import Foundation from '~icons/ic/round-foundation';
import GridOn from '~icons/ic/round-grid-on';
import Groups from '~icons/ic/round-groups';
import Flame from '~icons/ic/round-local-fire-department';
import Medal from '~icons/ic/round-military-tech';
import Payments from '~icons/ic/round-payments';
import PlayCircle from '~icons/ic/round-play-circle';
import Route from '~icons/ic/round-route';
import Speed from '~icons/ic/round-speed';
import TrendingUp from '~icons/ic/round-trending-up';
import { journeyDays } from '../../../common/growth/journey';
import { navigator } from '../../core/navigator';
import { observer } from '../../core/observer';
import { Button } from '../../ui/Button';
import look from '../../ui/look.module.css';
import { SectionCard } from '../../ui/SectionCard';
import type { Journey90ScreenState } from './Journey90Screen.state';
import { journeyText } from './Journey90Screen.texts';
import css from './JourneyDashboard.module.css';
import {
  currentJourneyPhase,
  dayState,
  doneInPhase,
  journeyDaysRemaining,
  journeyMomentumLabel,
  journeyProgressRatio,
  journeyScore,
  milestoneState,
  phaseDays,
  phaseState,
  projection,
} from './progress';
import { TodayCard } from './TodayCard';

interface Props {
  state: Journey90ScreenState;
}

/**
 * Shows two measures that can differ: the day the member is at, and how many days are completed.
 * The bar, the percentage and the remaining days follow the completed days, while the phase line
 * follows the current day.
 */
const Progress = observer(({ state }: Props) => {
  const { currentDay: day, completedDays } = state.journey;
  const completed = completedDays.length;
  // The bar takes the exact value and only the text is rounded: a ratio of 0.125 fills 12.5% and
  // reads 13.
  const percent = journeyProgressRatio(completed) * 100;
  return (
    <section class={`${look.card} ${css.progress}`}>
      <b class={`${css.day} ${completedDays.includes(day) ? css.dayDone : ''}`}>{day}</b>
      <div class={look.grow}>
        <small>{journeyText('current')}</small>
        <h2>{journeyText('day_of_long', { day })}</h2>
        <p class={look.soft}>{journeyText(`phase_${currentJourneyPhase(day)}_line`)}</p>
      </div>
      <div class={css.completed}>
        <b>{completed}</b>
        {journeyText('DONE')}
      </div>
      <footer>
        <i class={look.meter} style={{ '--v': `${percent}%`, '--c': 'var(--gold)' }} />
        <span>{journeyText('percent', { n: Math.round(percent) })}</span>
        <span>{journeyText('remaining_days', { n: journeyDaysRemaining(completed) })}</span>
      </footer>
    </section>
  );
});

/** Green is what lies behind the member, gold where they are. */
const stateColors: Record<string, string> = {
  COMPLETED: 'var(--green)',
  DONE: 'var(--green)',
  ACTIVE: 'var(--gold)',
  NOW: 'var(--gold)',
  PASSED: 'var(--soft)',
  UPCOMING: 'var(--faint)',
  LOCKED: 'var(--faint)',
};

interface StageProps {
  icon: ComponentType;
  title: string;
  line: string;
  /**
   * Each value is used twice, as a key into stateColors and as a text key. A new one needs an
   * entry in both; the table is typed by plain strings, so the type check won't point out a
   * missing colour.
   */
  state: ReturnType<typeof phaseState> | ReturnType<typeof milestoneState>;
  /** What was done of a phase that has passed. */
  done?: string;
  children?: ComponentChildren;
}

/** One part of the way, as far as the member has come with it. */
const Stage = ({ icon, title, line, state, done, children }: StageProps) => {
  // The colour also decides the rest of the look: green swaps the icon for a check mark, gold
  // gives the row its "here" class. DONE, for instance, becomes green and loses its own icon,
  // while NOW becomes gold and keeps it. Recolouring a state in the table therefore changes its
  // icon or class as well.
  const color = stateColors[state];
  const Icon = color === 'var(--green)' ? CheckCircle : icon;
  return (
    <li class={color === 'var(--gold)' ? css.here : css.stage} style={{ '--c': color }}>
      <Icon />
      <div class={look.grow}>
        <b>{title}</b>
        <small>{line}</small>
      </div>
      <div class={css.end}>
        {children}
        <span class={look.state}>{state === 'PASSED' ? done : journeyText(state)}</span>
      </div>
    </li>
  );
};

/**
 * The order matters: the index 0 to 2 is what phaseState, doneInPhase and the text keys receive.
 * The ranges are merely drawn and used as keys, so editing one here moves no day into another
 * phase.
 */
const phases = [
  [Foundation, '1–30'],
  [Speed, '31–60'],
  [TrendingUp, '61–90'],
] as const;

/**
 * The count of done days is worked out for each phase, but Stage draws it just for one that is
 * PASSED; the others show the name of their state instead.
 */
const Phases = observer(({ state: { journey } }: Props) => (
  <SectionCard icon={<Route />} title={journeyText('phases')}>
    <ol class={css.stages}>
      {phases.map(([icon, days], place) => (
        <Stage
          key={days}
          icon={icon}
          title={journeyText(`phase_${place as 0 | 1 | 2}`)}
          line={journeyText(`phase_${place as 0 | 1 | 2}_line`)}
          state={phaseState(place, journey.currentDay, journey.completedDays)}
          done={journeyText('counted', { count: doneInPhase(place, journey.completedDays), target: phaseDays })}
        >
          <small>{journeyText('days', { days })}</small>
        </Stage>
      ))}
    </ol>
  </SectionCard>
));

/**
 * The days 1 to journeyDays: array places start at 0, days at 1. The list never changes, so it is
 * built once and not at each redraw.
 */
const allDays = Array.from({ length: journeyDays }, (_, place) => place + 1);

/**
 * A tap hands the day to completeJourneyDay. Only future days are disabled, so days already
 * completed and days left open earlier call it too, and the state decides what that means for
 * them.
 */
const Matrix = observer(({ state }: Props) => {
  const { currentDay, completedDays } = state.journey;
  // The middle entry serves as text key and as list key, so no two figures may share one.
  const figures = [
    [completedDays.length, 'COMPLETED', 'var(--green)'],
    [currentDay, 'current_day', 'var(--gold)'],
    [journeyDaysRemaining(completedDays.length), 'remaining', '#418cff'],
  ] as const;
  return (
    <SectionCard icon={<GridOn />} title={journeyText('matrix')} hint={journeyText('matrix_sub')}>
      <div class={css.legend}>
        <span style={{ '--c': 'var(--gold)' }}>{journeyText('ACTIVE')}</span>
        <span style={{ '--c': 'var(--green)' }}>{journeyText('COMPLETED')}</span>
      </div>
      <div class={css.matrix}>
        {allDays.map((day) => {
          // The result is the name of a CSS class as well as the test for disabling, so the style
          // sheet has to know each value. The pressed state asks completedDays itself and thus
          // doesn't depend on how dayState names a completed day.
          const is = dayState(day, currentDay, completedDays);
          return (
            <button
              key={day}
              type="button"
              class={css[is]}
              disabled={is === 'FUTURE'}
              aria-pressed={completedDays.includes(day)}
              onClick={() => state.completeJourneyDay(day)}
            >
              {day}
            </button>
          );
        })}
      </div>
      <dl class={css.figures}>
        {figures.map(([figure, label, color]) => (
          <div key={label} style={{ '--c': color }}>
            <dd>{figure}</dd>
            <dt>{journeyText(label)}</dt>
          </div>
        ))}
      </dl>
    </SectionCard>
  );
});

/**
 * The day does more than label the row: 10 also builds the text keys milestone_10 and
 * milestone_10_line and is the threshold given to milestoneState. Another milestone needs both
 * texts.
 */
const milestones = [
  [10, Flame],
  [30, Foundation],
  [60, Speed],
  [90, Trophy],
] as const;

/**
 * milestoneState takes the number of completed days first and the current day second. Both are
 * plain numbers, so the compiler wouldn't notice if they were swapped.
 */
const Milestones = observer(({ state }: Props) => (
  <SectionCard icon={<Flag />} title={journeyText('milestones')} hint={journeyText('milestones_sub')}>
    <ol class={css.stages}>
      {milestones.map(([day, icon]) => (
        <Stage
          key={day}
          icon={icon}
          title={journeyText('milestone', { day, name: journeyText(`milestone_${day}`) })}
          line={journeyText(`milestone_${day}_line`)}
          state={milestoneState(day, state.journey.completedDays.length, state.journey.currentDay)}
        />
      ))}
    </ol>
  </SectionCard>
));

const Rating = observer(({ state }: Props) => {
  const completed = state.journey.completedDays.length;
  // Rounded once, before use, so that the figure and the bar agree: 71.6 reads 72/100 and fills
  // 72%. Because the routine completion rate goes in, a tap on today's routines can move the score
  // without a day being completed.
  const score = Math.round(journeyScore(completed, state.routineCompletionRate));
  return (
    <SectionCard
      icon={<Analytics />}
      title={journeyText('rating')}
      hint={journeyText('rating_sub')}
      action={<b class={css.momentum}>{journeyText(journeyMomentumLabel(completed))}</b>}
    >
      <p class={css.score}>
        <b>{score}</b>/100
      </p>
      <i class={look.meter} style={{ '--v': `${score}%`, '--c': 'var(--gold)' }} />
      <p class={look.soft}>{journeyText('rating_note')}</p>
    </SectionCard>
  );
});

const Projection = observer(({ state }: Props) => {
  const { written, completedDays } = state.journey;
  // Binds the number of completed days, so that both projected tiles rest on the same progress.
  const of = (target: string) => projection(target, completedDays.length);
  // The rank is shown as it was written, with a dash if it is empty; the other two are projected.
  // A projected 0 stays visible for target_ibo, where only null or undefined becomes a dash, while
  // for target_bonus a 0 gives a dash too.
  const tiles = [
    [Medal, 'target_rank', written.target_rank || '—', 'var(--gold)'],
    [Groups, 'ibo_projection', of(written.target_ibo) ?? '—', 'var(--green)'],
    [Payments, 'bonus_projection', of(written.target_bonus) || '—', '#418cff'],
  ] as const;
  return (
    <SectionCard icon={<AutoGraph />} title={journeyText('projection')} hint={journeyText('projection_sub')}>
      <dl class={css.projection}>
        {tiles.map(([Icon, label, value, color]) => (
          <div key={label} style={{ '--c': color }}>
            <Icon />
            <dt>{journeyText(label)}</dt>
            <dd class={look.lines}>{value}</dd>
          </div>
        ))}
      </dl>
    </SectionCard>
  );
});

/** Where the member works through the ninety days. */
export const JourneyDashboard = observer(({ state }: Props) => (
  <>
    <Progress state={state} />
    <Phases state={state} />
    <TodayCard state={state} />
    <Matrix state={state} />
    <Milestones state={state} />
    <Rating state={state} />
    <Projection state={state} />
    <Button kind="primary" icon={<PlayCircle />} onClick={() => void navigator.push('calls/LiveSessionsScreen')}>
      {journeyText('live')}
    </Button>
  </>
));
