import { observer } from 'mobx-react-lite';
import { availabilityFields, type WeeklyHours } from '../../../common/academy/coachingOffer';
import { screen } from '../../core/page';
import { Button } from '../../ui/Button';
import { Field } from '../../ui/Field';
import { PickerInput } from '../../ui/PickerInput';
import { SectionCard } from '../../ui/SectionCard';
import { CoachingHoursEditorState } from './CoachingHoursEditor.state';
import css from './coaching.module.css';
import { coachingText as text, weekdayShortName } from './coaching.texts';
import { EditSheet } from './EditSheet';
import { RemoveButton } from './RemoveButton';

const weekdays = availabilityFields.slots.item.fields.weekday.choices;

const Time = ({ value, onValue }: { value: string; onValue: (time: string) => void }) => (
  <label class={css.picked}>
    {value}
    <PickerInput type="time" value={value} onValue={(time) => time && onValue(time)} />
  </label>
);

const Slot = observer(({ state, slot }: { state: CoachingHoursEditorState; slot: WeeklyHours }) => (
  <div class={css.slot}>
    <select value={slot.weekday} onChange={(event) => (slot.weekday = Number(event.currentTarget.value))}>
      {weekdays.map((weekday) => (
        <option key={weekday} value={weekday}>
          {weekdayShortName(weekday)}
        </option>
      ))}
    </select>
    <Time value={slot.start} onValue={(start) => (slot.start = start)} />
    –
    <Time value={slot.end} onValue={(end) => (slot.end = end)} />
    <RemoveButton remove={() => state.remove(slot)} />
    {state.isWrong(slot) && <em role="alert">{text('wrongHours')}</em>}
  </div>
));

/** The hours of a usual week in which visitors can book. */
export default screen(CoachingHoursEditorState, ({ state }) => (
  <EditSheet title={text('hours')} editing={state.editing} save={state.save}>
    <SectionCard title={text('hours')} hint={text('hours_hint')}>
      {state.sorted.map((slot) => (
        <Slot key={slot} state={state} slot={slot} />
      ))}
      <Button kind="outline" onClick={state.add}>
        {text('add_hours')}
      </Button>
    </SectionCard>
    <SectionCard title="⏱">
      <Field
        label={text('notice')}
        inputMode="numeric"
        value={state.notice}
        onText={(notice) => (state.notice = notice)}
      />
      <Field label={text('ahead')} inputMode="numeric" value={state.ahead} onText={(ahead) => (state.ahead = ahead)} />
    </SectionCard>
  </EditSheet>
));
