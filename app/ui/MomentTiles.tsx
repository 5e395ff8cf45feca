import type { ComponentChildren } from 'preact';
import { useId } from 'preact/hooks';
import CalendarIcon from '~icons/ic/round-calendar-month';
import ClockIcon from '~icons/ic/round-schedule';
import { dateText, formatClockTime, formatShortDate } from '../../common/dates';
import type { Language } from '../../common/words';
import { combineDateAndTime } from '../core/dates';
import { appLanguage } from '../core/language';
import { errorBy } from './Field';
import css from './MomentTiles.module.css';
import { PickerInput } from './PickerInput';

interface TileProps {
  type: 'date' | 'time';
  label: string;
  value: string;
  shown: string | undefined;
  onValue: (value: string) => void;
  error?: string | undefined;
  icon: ComponentChildren;
  min?: string;
  max?: string;
}

/** A day that was picked, with a time for it: without one it would not count. */
export const onDay = (date: string, time: string) => ({ date, time: time || (date && '10:00') });

/** Tiles side by side. */
export const PickerTiles = ({ children }: { children: ComponentChildren }) => <div class={css.tiles}>{children}</div>;

/** The phone's own picker, under a tile that shows what was picked. */
export function PickerTile({ type, label, value, shown, onValue, error, icon, min, max }: TileProps) {
  const id = useId();
  return (
    <div>
      <label class={error ? css.wrong : value ? css.set : css.tile}>
        {icon}
        <span>
          <small>{label}</small>
          <b>{shown ?? '--'}</b>
        </span>
        <PickerInput type={type} value={value} min={min} max={max} onValue={onValue} wrong={errorBy(id, error)} />
      </label>
      {error && (
        <em id={`${id}-error`} class={css.error}>
          {error}
        </em>
      )}
    </div>
  );
}

interface Props {
  /** As date and time fields hold them; empty while nothing is picked. */
  date: string;
  time: string;
  onDate: (date: string) => void;
  onTime: (time: string) => void;
  dateLabel: string;
  timeLabel: string;
  dateError?: string | undefined;
  timeError?: string | undefined;
  /** The first day that can be picked: today, unless given. */
  from?: Date;
  /** For pages that keep their own. */
  language?: Language;
}

/** A day and a time of day, side by side, up to a year ahead. */
export function MomentTiles({
  date,
  time,
  onDate,
  onTime,
  dateLabel,
  timeLabel,
  dateError,
  timeError,
  from,
  language = appLanguage.code,
}: Props) {
  const today = new Date();
  const day = combineDateAndTime(date, '00:00');
  const clock = combineDateAndTime(dateText(today), time);
  return (
    <PickerTiles>
      <PickerTile
        type="date"
        label={dateLabel}
        value={date}
        shown={day && formatShortDate(day, language)}
        onValue={onDate}
        error={dateError}
        icon={<CalendarIcon />}
        min={dateText(from ?? today)}
        max={dateText(new Date(today.getTime() + 365 * 86_400_000))}
      />
      <PickerTile
        type="time"
        label={timeLabel}
        value={time}
        shown={clock && formatClockTime(clock)}
        onValue={onTime}
        error={timeError}
        icon={<ClockIcon />}
      />
    </PickerTiles>
  );
}
