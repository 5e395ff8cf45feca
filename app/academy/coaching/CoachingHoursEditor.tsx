/*
 * Shows the form for a usual week's bookable hours, with the notice and the days ahead below. Rows
 * are drawn in sorted order but write straight into the state's slots, so the order, the warning
 * and the hint follow each change. The sheet gets the state's own `save`, which refuses to post
 * while a slot ends before or when it starts.
 */
import { availabilityFields, type WeeklyHours } from '../../../common/academy/coachingOffer';
import { formatClockTime } from '../../../common/dates';
import { longestOf } from '../../../common/fields';
import * as shared from '../../../common/sharedWords';
import { clockInWords, hoursInWords } from '../../core/dates';
import { appLanguage, textOf } from '../../core/language';
import { observer } from '../../core/observer';
import { screen } from '../../core/page';
import { Button } from '../../ui/Button';
import { CountField } from '../../ui/CountField';
import { chosenIn, typedIn } from '../../ui/fieldsIn';
import look from '../../ui/look.module.css';
import { PickerInput } from '../../ui/PickerInput';
import { SectionCard } from '../../ui/SectionCard';
import { CoachingHoursEditorState } from './CoachingHoursEditor.state';
import css from './coaching.module.css';
import { coachingText as text, weekdayShortName } from './coaching.texts';
import { EditSheet } from './EditSheet';
import { RemoveButton } from './RemoveButton';

/**
 * Taken from the field's definition, so the select offers the weekdays that the definition lists.
 */
const weekdays = availabilityFields.slots.item.fields.weekday.choices;

interface SlotProps {
  state: CoachingHoursEditorState;
  /**
   * The state's own object and not a copy: the row writes into it, and removing it compares by
   * identity.
   */
  slot: WeeklyHours;
}

/**
 * The date is only there to make a `Date` that can be formatted. It has no time zone, so the time
 * is read as local and 09:00 stays 09:00. An emptied picker is ignored, and the slot keeps its
 * last time.
 */
const Time = ({ value, onValue }: { value: string; onValue: (time: string) => void }) => (
  <label class={css.picked}>
    {formatClockTime(new Date(`2000-01-01T${value}`))}
    <PickerInput type="time" value={value} onValue={(time) => time && onValue(time)} />
  </label>
);

/** Says which hours were entered, and asks about those in the night. */
const Entered = observer(({ state, slot }: SlotProps) => {
  // Set only for hours that start before 06:00. For 03:00 to 06:00 the button offers 09:00 to
  // 12:00 and writes both times into the slot. The start is then no longer before 06:00, so the
  // question goes away by itself.
  const meant = state.inDaytime(slot);
  // In English the fields say it themselves.
  if (!meant) return appLanguage.code !== 'en' && <p class={look.soft}>🕐 {hoursInWords(slot.start, slot.end)}</p>;
  return (
    <>
      <p class={look.note}>{text('at_night', { time: clockInWords(slot.start) })}</p>
      <Button onClick={() => Object.assign(slot, meant)}>
        {text('rather', { time: hoursInWords(meant.start, meant.end) })}
      </Button>
    </>
  );
});

/**
 * A select reports text, and `Number` keeps the weekday a number as the slot's type demands.
 * Changing the day or the start can move the row, and its key, the slot object, lets it keep its
 * component there. Wrong hours show the alert in place of `Entered`, so the proposal for daytime
 * is only made for an end after the start.
 */
const Slot = observer(({ state, slot }: SlotProps) => (
  <div class={css.slot}>
    <select
      aria-label={textOf(shared.day)}
      value={slot.weekday}
      onChange={(event) => (slot.weekday = Number(event.currentTarget.value))}
    >
      {weekdays.map((weekday) => (
        <option key={weekday} value={weekday}>
          {weekdayShortName(weekday)}
        </option>
      ))}
    </select>
    <Time {...chosenIn(slot, 'start')} />
    –
    <Time {...chosenIn(slot, 'end')} />
    <RemoveButton remove={() => state.remove(slot)} />
    {state.isWrong(slot) ? <em role="alert">{text('wrongHours')}</em> : <Entered state={state} slot={slot} />}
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
      <CountField
        label={text('notice')}
        maxLength={longestOf(availabilityFields.notice_hours)}
        {...typedIn(state, 'notice')}
      />
      <CountField
        label={text('ahead')}
        maxLength={longestOf(availabilityFields.days_ahead)}
        {...typedIn(state, 'ahead')}
      />
    </SectionCard>
  </EditSheet>
));
