import { observable } from 'mobx';
import { useState } from 'preact/hooks';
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
import { Edit } from '../../core/Edit';
import { Saving } from '../../core/loading';
import { navigator } from '../../core/navigator';
import { observer } from '../../core/observer';
import { Button } from '../../ui/Button';
import { ErrorNote } from '../../ui/ErrorNote';
import { Field } from '../../ui/Field';
import look from '../../ui/look.module.css';
import { SaveRow } from '../../ui/SaveRow';
import { Segments } from '../../ui/Segments';
import { SelectField } from '../../ui/SelectField';
import { lifeAreaLabel } from '../lifeAreaLabel';
import type { GoalSettingScreenState, NewLifeGoal } from './GoalSettingScreen.state';
import { goalSettingText as text } from './GoalSettingScreen.texts';
import css from './LifeGoalSheets.module.css';

interface Props {
  state: GoalSettingScreenState;
  close: () => void;
}

const PriorityChoice = ({ value, onValue }: { value: Priority; onValue: (priority: Priority) => void }) => (
  <Segments
    label={text('priority')}
    options={priorities.map((priority) => [String(priority), text(`p${priority}`)] as const)}
    value={String(value)}
    onValue={(key) => onValue(Number(key) as Priority)}
  />
);

const Editor = observer(({ state, goal, close }: Props & { goal: LifeGoal }) => {
  const [fields] = useState(() => observable({ priority: goal.priority, progress: goal.progress }));
  const [edit] = useState(() => new Edit(() => fields));
  const { priority, progress } = fields;
  const [deleting] = useState(() => new Saving());
  return (
    <>
      <p class={look.soft}>
        {horizonSigns[goal.horizon]} {text(`h${goal.horizon}_l`)} · {text(`h${goal.horizon}`)}
      </p>
      {goal.why && <p class={css.why}>{goal.why}</p>}
      <PriorityChoice value={priority} onValue={(chosen) => (fields.priority = chosen)} />
      <label class={css.progress} style={{ '--c': goal.area.color }}>
        <span>
          {text('progress')} <b>{progress}%</b>
        </span>
        <input
          type="range"
          min={0}
          max={lifeGoalFields.progress.most}
          step={5}
          value={progress}
          onInput={(event) => (fields.progress = Number(event.currentTarget.value))}
        />
      </label>
      <Button
        kind="link"
        class={css.delete}
        icon={<Delete />}
        busy={deleting.busy}
        onClick={async () => {
          if (await deleting.run(() => state.deleteLifeGoal(goal.id))) close();
        }}
      >
        {text('delete')}
      </Button>
      <ErrorNote>{deleting.error}</ErrorNote>
      <SaveRow
        save={() => state.editLifeGoal(goal.id, edit)}
        close={close}
        label={text('save')}
        disabled={deleting.busy}
        draft={fields}
      />
    </>
  );
});

export const openLifeGoalEditor = (state: GoalSettingScreenState, goal: LifeGoal) =>
  navigator.sheet(goal.title, (close) => (
    <div class={look.dialog}>
      <h2>
        {goal.area.emoji} {goal.title}
      </h2>
      <Editor state={state} goal={goal} close={close} />
    </div>
  ));

type Choices = Omit<NewLifeGoal, 'title' | 'why'>;

const NewGoal = observer(({ state, area, close }: Props & { area: string }) => {
  const { draft } = state;
  const [goal, setGoal] = useState<Choices>({ area, horizon: state.horizon, priority: 2 });
  const enter = (changes: Partial<Choices>) => setGoal((before) => ({ ...before, ...changes }));
  const save = async () => {
    const title = draft.title.trim();
    if (!title) throw new ApiException(text('need'));
    await state.createLifeGoal({ ...goal, title, why: draft.why.trim() });
  };
  return (
    <>
      <Segments
        label={text('horizon')}
        options={horizons.map((years) => [String(years), text(`h${years}`), horizonSigns[years]] as const)}
        value={String(goal.horizon)}
        onValue={(key) => enter({ horizon: Number(key) as NewLifeGoal['horizon'] })}
      />
      <SelectField
        label={text('area')}
        options={lifeAreas.map((each) => [each.key, lifeAreaLabel(each)] as const)}
        value={goal.area}
        onValue={(key) => enter({ area: key })}
      />
      <Field
        label={text('g_title')}
        lines={2}
        maxLength={lifeGoalFields.title.longest}
        value={draft.title}
        onText={(title) => (draft.title = title)}
      />
      <Field
        label={text('g_why')}
        lines={2}
        maxLength={lifeGoalFields.why.longest}
        value={draft.why}
        onText={(why) => (draft.why = why)}
      />
      <PriorityChoice value={goal.priority} onValue={(priority) => enter({ priority })} />
      <SaveRow save={save} close={close} label={text('save')} />
    </>
  );
});

export const openNewGoalSheet = (state: GoalSettingScreenState, area = lifeAreas[0]?.key ?? '') =>
  navigator.sheet(text('set_goal'), (close) => (
    <div class={look.dialog}>
      <h2>🎯 {text('set_goal')}</h2>
      <NewGoal state={state} area={area} close={close} />
    </div>
  ));
