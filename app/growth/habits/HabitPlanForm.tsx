/*
 * Lets the member write down a habit to leave and one to build, with the steps for each, straight
 * into `state.plan`. One component draws both halves. The button calls `createHabitChallenge`,
 * which turns away a plan with either habit blank and empties it only once the server has taken
 * it.
 */
import { habitPlanFields } from '../../../common/growth/habit';
import { observer } from '../../core/observer';
import { Button } from '../../ui/Button';
import { Field } from '../../ui/Field';
import look from '../../ui/look.module.css';
import css from './HabitPlanForm.module.css';
import type { HabitsScreenState } from './HabitsScreen.state';
import { habitsText } from './HabitsScreen.texts';

interface Props {
  state: HabitsScreenState;
}

/**
 * Ties each half to its fields in the plan and their limits. The keys also name the styles and
 * begin the text names, as in `old_acts`.
 */
const sections = {
  old: { sign: '❌', habit: 'oldHabit', actions: 'oldHabitActions' },
  new: { sign: '✅', habit: 'newHabit', actions: 'newHabitActions' },
} as const;

/**
 * There are as many action lines as the plan's array has places, blank ones included. Typing
 * replaces the text at its place and never moves a line, so the place can serve as the key.
 */
const HabitPlanSection = observer(({ state: { plan }, which }: Props & { which: keyof typeof sections }) => {
  const { sign, habit, actions } = sections[which];
  return (
    <section class={`${look.card} ${look.column} ${css[which]}`}>
      <Field
        class={css.habit}
        label={`${sign} ${habitsText(which)}`}
        placeholder={habitsText(`${which}_h`)}
        lines={2}
        maxLength={habitPlanFields[habit].longest}
        value={plan[habit]}
        onText={(text) => (plan[habit] = text)}
      />
      <div>
        {habitsText(`${which}_acts`)}
        <p class={look.soft}>{habitsText(`${which}_act_h`)}</p>
      </div>
      {plan[actions].map((action, place) => (
        <Field
          key={place}
          class={css.action}
          label={`${place + 1}.`}
          aria-label={`${habitsText(`${which}_acts`)} ${place + 1}`}
          maxLength={habitPlanFields[actions].item.longest}
          value={action}
          onText={(text) => (plan[actions][place] = text)}
        />
      ))}
    </section>
  );
});

/** What the member wants to leave and to build, and how. */
export const HabitPlanForm = observer(({ state }: Props) => (
  <>
    <p class={`${look.card} ${css.intro}`}>{habitsText('intro')}</p>
    <HabitPlanSection state={state} which="old" />
    <HabitPlanSection state={state} which="new" />
    <Button kind="primary" busy={state.posting.busy} onClick={() => void state.createHabitChallenge()}>
      {habitsText('start')}
    </Button>
  </>
));
