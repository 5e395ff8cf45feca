/*
 * Lets a leader edit the name, day and hours of one session in a sheet, and provides the day tile
 * for picking a date. showSessionSheet opens the sheet and SessionForm keeps the entries as text
 * until OK. The dates are then built from that text and handed to `close`, which settles the
 * promise. The session passed in is not changed; the caller gets a new object.
 */
import { useState } from 'preact/hooks';
import CalendarIcon from '~icons/ic/round-calendar-month';
import ClockIcon from '~icons/ic/round-schedule';
import { dateText, formatClockTime, timeText } from '../../../common/dates';
import { eventSessionFields } from '../../../common/events/event';
import { longestOf } from '../../../common/fields';
import { combineDateAndTime, formatShortDate, hoursInWords } from '../../core/dates';
import { navigator } from '../../core/navigator';
import { Button } from '../../ui/Button';
import { Field } from '../../ui/Field';
import look from '../../ui/look.module.css';
import { PickerTile, PickerTiles } from '../../ui/MomentTiles';
import { Pills } from '../../ui/Pills';
import type { EventSession } from '../events';
import { editorText as text } from './EventEditorScreen.texts';

/**
 * Counts in steps of 24 hours from now and keeps the date: -1 is yesterday, 730 is two times 365
 * days ahead. It is worked out at each drawing, so the limits move on with the clock.
 */
const daysFromNow = (days: number) => dateText(new Date(Date.now() + days * 86_400_000));

/**
 * Without a day the tile has an empty value and shows no date.
 */
interface DayProps {
  day: Date | undefined;
  onDate: (date: string) => void;
}

/** The day of an event or a session: from yesterday to two years ahead. */
export const DayTile = ({ day, onDate }: DayProps) => (
  <PickerTile
    type="date"
    label={text('date')}
    value={day ? dateText(day) : ''}
    shown={day && formatShortDate(day)}
    onValue={onDate}
    icon={<CalendarIcon />}
    min={daysFromNow(-1)}
    max={daysFromNow(730)}
  />
);

/**
 * The order in which the suggestions stand. A pill stores the translated word itself as the title,
 * not this key, so the title stays in the language it was picked in.
 */
const names = ['morning', 'afternoon', 'evening', 'day1', 'day2'] as const;

/**
 * The fields take their first values from the session once; a different `session` given to a form
 * already open would not refill them.
 */
function SessionForm({ session, close }: { session: EventSession; close: (edited: EventSession) => void }) {
  const [title, setTitle] = useState(session.title);
  const [date, setDate] = useState(dateText(session.starts_at));
  const [from, setFrom] = useState(timeText(session.starts_at));
  const [to, setTo] = useState(timeText(session.ends_at));
  // Both times are joined with the same date, so a session cannot run past midnight: 22:00 to
  // 01:00 gives an end before its start and is refused.
  const starts_at = combineDateAndTime(date, from);
  const ends_at = combineDateAndTime(date, to);
  // Equal times are refused too: 10:00 to 10:00 is not a session. The click handler tests this
  // again, which also assures TypeScript that both dates exist.
  const isRight = !!starts_at && !!ends_at && ends_at > starts_at;
  return (
    <>
      <Pills options={names.map((name) => [text(name), text(name)])} value={title} onValue={setTitle} />
      <Field
        label={text('type_name')}
        placeholder={text('morning')}
        maxLength={longestOf(eventSessionFields.title)}
        autocomplete="off"
        value={title}
        onText={setTitle}
      />
      <PickerTiles>
        <DayTile day={combineDateAndTime(date, '00:00')} onDate={setDate} />
      </PickerTiles>
      <PickerTiles>
        <PickerTile
          type="time"
          label={text('from')}
          value={from}
          shown={starts_at && formatClockTime(starts_at)}
          onValue={setFrom}
          icon={<ClockIcon />}
        />
        <PickerTile
          type="time"
          label={text('to')}
          value={to}
          shown={ends_at && formatClockTime(ends_at)}
          onValue={setTo}
          icon={<ClockIcon />}
        />
      </PickerTiles>
      {isRight && <p class={look.soft}>🕐 {hoursInWords(starts_at, ends_at)}</p>}
      {!isRight && <p class={look.note}>{text('end_first')}</p>}
      <p class={look.soft}>{text('door_note')}</p>
      <Button
        kind="primary"
        disabled={!isRight}
        onClick={() => isRight && close({ ...session, title, starts_at, ends_at, state: 'future' })}
      >
        {text('ok')}
      </Button>
    </>
  );
}

/** Edits one session; nothing when the sheet is left otherwise. */
export function showSessionSheet(session: EventSession, isNew: boolean): Promise<EventSession | undefined> {
  const title = text(isNew ? 'new_session' : 'session');
  // `isNew` changes the title and nothing else. On OK the state of the session becomes 'future',
  // whatever it was before.
  return navigator.sheet<EventSession>(title, (close) => (
    <div class={look.dialog}>
      <h2>{title}</h2>
      <SessionForm session={session} close={close} />
    </div>
  ));
}
