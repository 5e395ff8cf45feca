/*
 * Builds the two sheets for long-term goals: one to change or delete an existing goal, one to set
 * a new goal. Each makes a `Form`, binds its inputs straight to the form's `fields` and leaves the
 * frame and the save button to `openForm`. Saving and deleting go through the screen's state,
 * which posts the change and then applies the answer to its list.
 */
import Delete from '~icons/ic/round-delete';
import { lifeAreas } from '../../../common/growth/lifeAreas';
import {
  horizonSigns,
  horizons,
  type LifeGoal,
  lifeGoalFields,
  type Priority,
  priorities,
} from '../../../common/growth/lifeGoals';
import { ApiException } from '../../core/api';
import { Form } from '../../core/Form';
import { Saving } from '../../core/loading';
import { Button } from '../../ui/Button';
import { ErrorNote } from '../../ui/ErrorNote';
import { Field } from '../../ui/Field';
import { chosenIn, typedIn } from '../../ui/fieldsIn';
import look from '../../ui/look.module.css';
import { openForm } from '../../ui/openForm';
import { Segments } from '../../ui/Segments';
import { SelectField } from '../../ui/SelectField';
import { lifeAreaLabel } from '../lifeAreaLabel';
import type { GoalSettingScreenState, NewLifeGoal } from './GoalSettingScreen.state';
import { goalSettingText as text } from './GoalSettingScreen.texts';
import css from './LifeGoalSheets.module.css';

/**
 * `Segments` works with text keys, so a priority of 2 goes in as "2" and is turned back into a
 * number on the way out. The cast holds because the options come from `priorities` alone.
 */
const PriorityChoice = ({ value, onValue }: { value: Priority; onValue: (priority: Priority) => void }) => (
  <Segments
    label={text('priority')}
    options={priorities.map((priority) => [String(priority), text(`p${priority}`)] as const)}
    value={String(value)}
    onValue={(key) => onValue(Number(key) as Priority)}
  />
);

/**
 * Only the priority and the progress can be changed here; title, area, time frame and reason are
 * shown as they were set.
 */
export function openLifeGoalEditor(state: GoalSettingScreenState, goal: LifeGoal): Promise<unknown> {
  const { id, area, title, horizon, why, priority, progress } = goal;
  // The id is part of the form's name, so each goal has a form of its own. The fields must stay
  // these two, as `editLifeGoal` sends on whatever the form reports as changed.
  const form = new Form(`life_goal_${id}`, { priority, progress });
  const { fields } = form;
  // Kept apart from the form's own saving, so a failed deletion shows its error beside the delete
  // button.
  const deleting = new Saving();
  return openForm({
    title: `${area.emoji} ${title}`,
    content: (close) => (
      <>
        <p class={look.soft}>
          {horizonSigns[horizon]} {text(`h${horizon}_l`)} · {text(`h${horizon}`)}
        </p>
        {why && <p class={css.why}>{why}</p>}
        <PriorityChoice {...chosenIn(fields, 'priority')} />
        <label class={css.progress} style={{ '--c': area.color }}>
          <span>
            {text('progress')} <b>{fields.progress}%</b>
          </span>
          <input
            type="range"
            min={0}
            max={lifeGoalFields.progress.most}
            step={5}
            value={fields.progress}
            onInput={(event) => (fields.progress = Number(event.currentTarget.value))}
          />
        </label>
        <Button
          kind="link"
          class={css.delete}
          icon={<Delete />}
          busy={deleting.busy}
          onClick={async () => {
            // The sheet closes only if the deletion succeeded; otherwise it stays open with the
            // error.
            if (await deleting.run(() => state.deleteLifeGoal(id))) close();
          }}
        >
          {text('delete')}
        </Button>
        <ErrorNote>{deleting.error}</ErrorNote>
      </>
    ),
    label: text('save'),
    // Saving is held back while a deletion runs, so the same goal isn't edited and deleted at
    // once.
    isReady: () => !deleting.busy,
    form,
    save: () => state.editLifeGoal(id, form),
  });
}

/**
 * Without an area the first of `lifeAreas` is chosen, or an empty key if that list has none.
 */
export function openNewGoalSheet(state: GoalSettingScreenState, area = lifeAreas[0]?.key ?? ''): Promise<unknown> {
  // The state fills in the start values: the time frame of the open tab and priority 2.
  const form = state.newLifeGoal(area);
  // These are the form's live fields and not a copy, so what the inputs write here is what gets
  // sent.
  const goal = form.fields;
  return openForm({
    title: `🎯 ${text('set_goal')}`,
    content: () => (
      <>
        <Segments
          label={text('horizon')}
          options={horizons.map((years) => [String(years), text(`h${years}`), horizonSigns[years]] as const)}
          value={String(goal.horizon)}
          onValue={(key) => (goal.horizon = Number(key) as NewLifeGoal['horizon'])}
        />
        <SelectField
          label={text('area')}
          options={lifeAreas.map((each) => [each.key, lifeAreaLabel(each)] as const)}
          {...chosenIn(goal, 'area')}
        />
        <Field label={text('g_title')} lines={2} maxLength={lifeGoalFields.title.longest} {...typedIn(goal, 'title')} />
        <Field label={text('g_why')} lines={2} maxLength={lifeGoalFields.why.longest} {...typedIn(goal, 'why')} />
        <PriorityChoice {...chosenIn(goal, 'priority')} />
      </>
    ),
    label: text('save'),
    form,
    save: async () => {
      // A title of nothing but spaces counts as missing. Throwing before `createLifeGoal` keeps
      // the call from being made, and the `ApiException` sends the message the way of a failed
      // call. After a successful one, the state switches to the new goal's time frame, so its tab
      // is the one in view.
      if (!goal.title.trim()) throw new ApiException(text('need'));
      await state.createLifeGoal(form);
    },
  });
}
