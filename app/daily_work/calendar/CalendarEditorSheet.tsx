/*
 * Shows the sheet in which a new calendar entry is written, and sends the entry to the server. The
 * caller owns the draft and the fields change it in place, so what was typed outlasts a sheet that
 * is closed unsaved. The day is no part of the draft: it is read from `chosen` on drawing and
 * again on saving. A time is proposed once on opening and stands in for as long as the draft has
 * none.
 */
import CalendarIcon from '~icons/ic/round-calendar-month';
import Bell from '~icons/ic/round-notifications-active';
import Public from '~icons/ic/round-public';
import { entryFields } from '../../../common/daily_work/calendarEntry';
import { dateText, timeText } from '../../../common/dates';
import { dateOfDay } from '../../../common/dayNames';
import { ApiException, apiClient } from '../../core/api';
import { longDateText } from '../../core/dayNames';
import type { Edit } from '../../core/Edit';
import { navigator } from '../../core/navigator';
import { observer } from '../../core/observer';
import { Field } from '../../ui/Field';
import { switchedIn, typedIn } from '../../ui/fieldsIn';
import { GoldSwitchTile } from '../../ui/GoldSwitchTile';
import look from '../../ui/look.module.css';
import { SaveRow } from '../../ui/SaveRow';
import { Segments } from '../../ui/Segments';
import { type CalendarEvent, calendarService, canEditCalendar } from './calendarService';
import css from './StrategicCalendarScreen.module.css';
import { calendarText as text } from './StrategicCalendarScreen.texts';

/**
 * A function, since the draft is changed in place: each call gives a new object, with which the
 * caller starts over after saving.
 */
export const newEntryDraft = () => ({
  title: '',
  description: '',
  /** Empty until the member chooses. */
  time: '',
  isEvent: false,
  reminder: true,
  isGlobal: false,
});
type EntryDraft = ReturnType<typeof newEntryDraft>;

/** What an entry is proposed for: noon, or today, where that is near or over, the next hour that leaves time to write. */
export function proposedTime(day: string): string {
  const soon = new Date(Date.now() + 30 * 60_000);
  // At 11:20 `soon` is 11:50, and today still gets noon. At 11:40 it is 12:10, and the steps below
  // give 13:00.
  if (day !== dateText(new Date()) || soon.getHours() < 12) return '12:00';
  // Goes on to the next full hour: 13:40 makes 14:10 and then 15:00.
  soon.setHours(soon.getHours() + 1, 0);
  // At 22:40 the next full hour is midnight, which belongs to the following day, so the last
  // minute of this one is taken.
  return dateText(soon) === day ? timeText(soon) : '23:59';
}

/** Who sees what is broadcast. */
const readers = () => (apiClient.role === 'super_admin' ? 'for_all' : 'for_team');

interface FieldsProps {
  day: string;
  draft: EntryDraft;
  proposed: string;
}

/**
 * Emptying the time picker keeps the time chosen before. What is broadcast shows as an event
 * without changing `isEvent`, so switching that off brings back the type chosen earlier.
 */
const EditorFields = observer(({ day, draft, proposed }: FieldsProps) => (
  <>
    <Field
      label={text('entry_title')}
      placeholder={text('entry_title_hint')}
      maxLength={entryFields.title.longest}
      {...typedIn(draft, 'title')}
    />
    <div class={css.timeAndType}>
      <Field
        label={text('entry_time')}
        type="time"
        value={draft.time || proposed}
        onText={(time) => (draft.time = time || draft.time)}
      />
      <Segments
        label={text('entry_type')}
        options={[
          ['task', text('task')],
          ['event', text('event')],
        ]}
        value={draft.isEvent || draft.isGlobal ? 'event' : 'task'}
        onValue={(type) => (draft.isEvent = type === 'event')}
      />
    </div>
    <Field
      label={text('entry_text')}
      placeholder={text('entry_text_hint')}
      lines={2}
      maxLength={entryFields.description.longest}
      {...typedIn(draft, 'description')}
    />
    <GoldSwitchTile
      icon={<Bell />}
      title={text('entry_reminder')}
      // Nothing rings at a time that has passed.
      text={text(
        draft.reminder && new Date(`${day}T${draft.time || proposed}`) > new Date() ? 'reminder_on' : 'reminder_off',
      )}
      {...switchedIn(draft, 'reminder')}
    />
    {canEditCalendar() && (
      <GoldSwitchTile
        icon={<Public />}
        title={text(readers())}
        text={text(`${readers()}_text`)}
        {...switchedIn(draft, 'isGlobal')}
      />
    )}
  </>
));

/**
 * A new entry for the day that is chosen on the page, which may go on to the next one meanwhile; resolves to it once the
 * server has it. `draft` keeps what was typed and not saved.
 */
export async function showCalendarEditorSheet(
  chosen: { readonly selectedDay: string },
  draft: EntryDraft,
  edit: Edit,
): Promise<CalendarEvent | undefined> {
  let added: CalendarEvent | undefined;
  // Worked out once, so that the time shown is also the one saved, even if the hour changes while
  // the member writes.
  const proposed = proposedTime(chosen.selectedDay);
  await navigator.sheet<true>(text('sheet'), (close) => (
    <div class={`${look.dialog} ${css.editor}`}>
      <p>
        <CalendarIcon /> {longDateText(dateOfDay(chosen.selectedDay))}
      </p>
      <h2>{text('sheet')}</h2>
      <EditorFields day={chosen.selectedDay} draft={draft} proposed={proposed} />
      <SaveRow
        label={text('save')}
        save={async () => {
          // A title of nothing but spaces counts as missing, and nothing is sent.
          if (!draft.title.trim()) throw new ApiException(text('title_required'));
          // A copy, so that the proposed time doesn't enter the draft as if it had been chosen.
          const entry = { ...draft, time: draft.time || proposed, date: chosen.selectedDay };
          added = await calendarService.createCalendarEvent(entry, edit);
        }}
        close={close}
      />
    </div>
  ));
  // Undefined if the sheet was closed without a successful save.
  return added;
}
