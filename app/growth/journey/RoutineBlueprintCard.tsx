/*
 * Shows the daily routines in one of two forms, picked by blueprintLocked: an editable list
 * before, a plain one with fixed targets after. The editor keeps no copy of its own: each tap
 * calls the state, which holds the list, and the change comes back through the observer. Locking
 * saves the list, and savingRoutines.busy holds off further edits meanwhile.
 */
import Add from '~icons/ic/round-add';
import AddCircle from '~icons/ic/round-add-circle';
import CheckCircle from '~icons/ic/round-check-circle';
import Checklist from '~icons/ic/round-checklist';
import Close from '~icons/ic/round-close';
import Lock from '~icons/ic/round-lock';
import Remove from '~icons/ic/round-remove';
import { routineName } from '../../../common/growth/routines';
import { appLanguage } from '../../core/language';
import { observer } from '../../core/observer';
import { Button } from '../../ui/Button';
import look from '../../ui/look.module.css';
import { SectionCard } from '../../ui/SectionCard';
import type { Journey90ScreenState } from './Journey90Screen.state';
import { journeyText } from './Journey90Screen.texts';
import css from './RoutineBlueprintCard.module.css';
import { RoutineRow } from './RoutineRow';

interface Props {
  state: Journey90ScreenState;
}

/** What the member will do every day: to be chosen and changed until it is locked. */
export const RoutineBlueprintCard = observer(({ state }: Props) =>
  state.blueprintLocked ? <Locked state={state} /> : <Open state={state} />,
);

/**
 * Rows are keyed by id here but by routine_key in the open list.
 */
const Locked = observer(({ state: { routines } }: Props) => (
  <SectionCard
    icon={<Checklist />}
    title={journeyText('blueprint')}
    hint={journeyText('blueprint_locked')}
    action={<Lock class={css.lock} />}
  >
    <p class={css.complete}>
      <CheckCircle />
      {journeyText('blueprint_done', { n: routines.length })}
    </p>
    <ul class={look.column}>
      {routines.map((routine) => (
        <RoutineRow key={routine.id} routine={routine}>
          <small>{journeyText('target', { n: routine.target_count })}</small>
        </RoutineRow>
      ))}
    </ul>
  </SectionCard>
));

/**
 * The state is told which routine is meant by its place in state.routines. The list has to be
 * drawn in exactly that order: sorted or filtered here, a tap would change or remove another
 * routine.
 */
const Open = observer(({ state }: Props) => {
  // While this is true, inert takes clicks and focus from the whole list and both buttons below
  // show or respect it, so the list isn't edited from here in the middle of a save.
  const { busy } = state.savingRoutines;
  return (
    <SectionCard icon={<Checklist />} title={journeyText('blueprint')} hint={journeyText('blueprint_sub')}>
      <ul class={look.column} inert={busy}>
        {state.routines.map((routine, place) => {
          // The buttons hold nothing but an icon, so the label names both the routine and the
          // action; otherwise a screen reader would read the same three labels on each row.
          const button = (label: 'less' | 'more' | 'remove') => ({
            type: 'button' as const,
            'aria-label': `${routineName(routine, appLanguage.code)}: ${journeyText(label)}`,
          });
          // The target's ends are 1 and 20, but aria-disabled only announces that and leaves the
          // button clickable. A tap on "less" at 1 still calls changeTarget(place, -1), so what
          // happens there is decided in the state.
          return (
            <RoutineRow key={routine.routine_key} routine={routine}>
              <button
                {...button('less')}
                aria-disabled={routine.target_count === 1}
                onClick={() => state.changeTarget(place, -1)}
              >
                <Remove />
              </button>
              <b aria-live="polite">{routine.target_count}</b>
              <button
                {...button('more')}
                aria-disabled={routine.target_count === 20}
                onClick={() => state.changeTarget(place, 1)}
              >
                <Add />
              </button>
              <button {...button('remove')} class={css.remove} onClick={() => state.removeRoutine(place)}>
                <Close />
              </button>
            </RoutineRow>
          );
        })}
      </ul>
      <Button kind="link" icon={<AddCircle />} disabled={busy} onClick={() => void state.addCustomRoutine()}>
        {journeyText('add_task')}
      </Button>
      <Button kind="outline" icon={<Lock />} busy={busy} onClick={() => void state.lockRoutineBlueprint()}>
        {journeyText(busy ? 'saving' : 'lock_routines')}
      </Button>
    </SectionCard>
  );
});
