/*
 * Edits the days on which a leader takes no bookings, each with an optional reason. The stored
 * days come in as page props and are copied into the state, the view changes that copy, and the
 * section editing takes its payload from it. Separately, the bookings are read so that each listed
 * day can name who has already booked on it. They only inform and don't restrict what can be
 * entered.
 */
import type { CoachingBooking } from '../../../common/academy/coachingBooking';
import { type DayOff, daysOffFields } from '../../../common/academy/coachingOffer';
import { dateText } from '../../../common/dates';
import { longestOf } from '../../../common/fields';
import { type JsonOf, toObjects, toText } from '../../../common/json';
import { apiGet } from '../../core/api';
import { clockInWords } from '../../core/dates';
import { type Page, screen } from '../../core/page';
import { PickerInput } from '../../ui/PickerInput';
import { SectionCard } from '../../ui/SectionCard';
import { parseCoachingBooking } from './bookings';
import css from './coaching.module.css';
import { coachingText as text } from './coaching.texts';
import { EditSheet } from './EditSheet';
import { RemoveButton } from './RemoveButton';
import { SectionEditing } from './SectionEditing';

export class CoachingDaysOffEditorState {
  /**
   * `add` lets no date in twice, which matters because `remove` and the rows' keys tell the days
   * apart by date alone.
   */
  days: DayOff[];
  /** A day off cancels none of them. */
  private bookings: CoachingBooking[] = [];
  readonly editing: SectionEditing;

  constructor(readonly page: Page<{ blocked: JsonOf<DayOff>[] }, true>) {
    // New objects are made, so typing a reason changes these and not the page's props.
    this.days = page.props.blocked.map(({ day, reason }) => ({ day: toText(day), reason: toText(reason) }));
    // The payload is built when the function is called, from the days as they are then. Reasons
    // are trimmed only here, since trimming in the input would swallow the space between two words
    // being typed.
    this.editing = new SectionEditing(page, 'blocked', () => ({
      days: this.days.map(({ day, reason }) => ({ day, reason: reason.trim() })),
    }));
  }

  start() {
    // Done before the bookings are asked for, so it doesn't wait for the network.
    this.editing.keep(this, ['days']);
    return this.loadBookings();
  }

  /** Nobody waits for it: the days can be changed without. */
  private async loadBookings() {
    // A failed request ends as undefined here and shows no error.
    const answer = await apiGet('/v1/profile/hub.php', { action: 'bookings' }).catch(() => undefined);
    this.bookings = toObjects(answer?.bookings).map(parseCoachingBooking);
  }
  /**
   * Relies on `starts_at` being text that begins with the date in the same form as `day`. From
   * 'YYYY-MM-DD 09:30:00' the slice takes '09:30'. Without bookings the result is an empty text,
   * which hides the line below the day.
   */
  bookedOn(day: string): string {
    const booked = this.bookings.filter(({ starts_at }) => starts_at.startsWith(day));
    return booked.map(({ full_name, starts_at }) => `${full_name} ${clockInWords(starts_at.slice(11, 16))}`).join(', ');
  }

  add(day: string) {
    // The picker can report an empty value, and a day that is listed already keeps its reason.
    if (!day || this.days.some((off) => off.day === day)) return;
    // With year, month and day in that order and padded with zeros, sorting as text is sorting by
    // date.
    this.days = [...this.days, { day, reason: '' }].sort((one, other) => one.day.localeCompare(other.day));
  }
  remove(day: string) {
    this.days = this.days.filter((off) => off.day !== day);
  }
}

/** Days on which nobody can book. */
export default screen(CoachingDaysOffEditorState, ({ state }) => {
  // Limits the picker to today up to 365 days ahead. Days already listed aren't held to these
  // limits.
  const today = new Date();
  return (
    <EditSheet title={text('blocked')} editing={state.editing}>
      <SectionCard title={text('blocked')}>
        {state.days.map((off) => (
          <div key={off.day} class={css.day}>
            <b>📅 {off.day}</b>
            <input
              placeholder={text('reason')}
              aria-label={text('reason')}
              maxLength={longestOf(daysOffFields.days.item.fields.reason)}
              value={off.reason}
              onInput={(event) => (off.reason = event.currentTarget.value)}
            />
            <RemoveButton remove={() => state.remove(off.day)} />
            {state.bookedOn(off.day) && <em>{text('booked', { who: state.bookedOn(off.day) })}</em>}
          </div>
        ))}
        <label class={css.add}>
          {text('add_day')}
          <PickerInput
            type="date"
            value=""
            min={dateText(today)}
            max={dateText(new Date(today.getTime() + 365 * 86_400_000))}
            onValue={state.add}
          />
        </label>
      </SectionCard>
    </EditSheet>
  );
});
