/*
 * Counts today's routines and closes the day. Each row reads its count from the state and sends a
 * tap back as one step up or down; the summary in the corner and the bar on top come from totals
 * the state derives. Completing the day is a separate step with its own button, which doesn't wait
 * for the routines to be done.
 */
import Add from '~icons/ic/round-add';
import ArrowForward from '~icons/ic/round-arrow-forward';
import Bolt from '~icons/ic/round-bolt';
import Check from '~icons/ic/round-check';
import Remove from '~icons/ic/round-remove';
import TaskAlt from '~icons/ic/round-task-alt';
import { journeyDays } from '../../../common/growth/journey';
import { type JourneyRoutine, routineName } from '../../../common/growth/routines';
import { appLanguage } from '../../core/language';
import { observer } from '../../core/observer';
import { Button } from '../../ui/Button';
import look from '../../ui/look.module.css';
import { SectionCard } from '../../ui/SectionCard';
import type { Journey90ScreenState } from './Journey90Screen.state';
import { journeyText } from './Journey90Screen.texts';
import { RoutineRow } from './RoutineRow';
import css from './TodayCard.module.css';

interface Props {
  state: Journey90ScreenState;
}

const Routine = observer(({ state, routine }: Props & { routine: JourneyRoutine }) => {
  const { target_count: target } = routine;
  const count = state.countOf(routine);
  // More than the target counts as done too: 4 of 3 is done just like 3 of 3.
  const done = count >= target;
  // The bar is passed only while the target isn't reached, which keeps its part below 1: 2 of 4
  // gives 0.5, and 4 of 4 gives no bar at all. The buttons are marked with aria-disabled, not
  // disabled, so they keep the focus when an end is reached, and a tap there still calls the
  // state.
  return (
    <RoutineRow
      routine={routine}
      done={done}
      text={done ? journeyText('routine_done') : journeyText('counted', { count, target })}
      {...(!done && { part: count / target })}
    >
      <button
        type="button"
        class={css.less}
        aria-label={`${routineName(routine, appLanguage.code)}: ${journeyText('less')}`}
        aria-disabled={!count}
        onClick={() => void state.lowerRoutineCount(routine)}
      >
        <Remove />
      </button>
      <button
        type="button"
        class={css.more}
        aria-label={`${routineName(routine, appLanguage.code)}: ${journeyText('more')}`}
        aria-disabled={done}
        onClick={() => void state.raiseRoutineCount(routine)}
      >
        {done ? <Check /> : <Add />}
      </button>
    </RoutineRow>
  );
});

/** The routines of the day that the member is at, counted with a tap. */
export const TodayCard = observer(({ state }: Props) => {
  const { routines, routinesDoneToday: done, routineCompletionRate: rate } = state;
  const { currentDay: day, completedDays } = state.journey;
  // Completing a day and being at it are separate: the current day can already be in the list
  // while the member hasn't moved on.
  const isCompleted = completedDays.includes(day);
  // Without the first test, an empty list would pass as 0 of 0 and turn the badge green.
  const allDone = done > 0 && done === routines.length;
  // One button serves three cases through the same call. An open day offers to complete it, the
  // last day to complete the journey, and a completed day to go on, so a completed day 12 offers
  // day 13. Once the last day is completed there is no next one, and the button goes away.
  return (
    <SectionCard
      icon={<Bolt />}
      title={journeyText('today')}
      hint={journeyText('today_sub', { day })}
      action={
        <span class={look.state} style={{ '--c': allDone ? 'var(--green)' : 'var(--gold)' }}>
          {done} / {routines.length}
        </span>
      }
    >
      <i class={look.meter} style={{ '--v': `${rate * 100}%`, '--c': rate >= 1 ? 'var(--green)' : 'var(--gold)' }} />
      {routines.length ? (
        <ul class={look.column}>
          {routines.map((routine) => (
            <Routine key={routine.id} state={state} routine={routine} />
          ))}
        </ul>
      ) : (
        <p class={look.soft}>{journeyText('no_routines')}</p>
      )}
      {isCompleted && (
        <p class={css.completed}>
          <TaskAlt /> {journeyText('day_done', { day })}
        </p>
      )}
      {!(isCompleted && day === journeyDays) && (
        <Button
          kind="outline"
          icon={<ArrowForward />}
          busy={state.completing}
          onClick={() => void state.completeCurrentDay()}
        >
          {isCompleted
            ? journeyText('go_on', { day: day + 1 })
            : day === journeyDays
              ? journeyText('complete_journey')
              : journeyText('complete_day', { day })}
        </Button>
      )}
    </SectionCard>
  );
});
