import { dateText } from '../../common/dates';
import * as shared from '../../common/sharedWords';
import { ApiException } from '../core/api';
import { combineDateAndTime } from '../core/dates';
import { textTable } from '../core/language';
import { observer } from '../core/observer';
import { today } from '../core/today';
import look from './look.module.css';
import { MomentTiles, onDay } from './MomentTiles';
import { Pills } from './Pills';

const text = textTable({
  evening: { am: 'ዛሬ ማታ', en: 'This evening', om: "Har'a galgala", ti: 'ሎሚ ምሸት' },
  tomorrow: shared.tomorrow,
  twoDays: { am: 'በ2 ቀን', en: 'In 2 days', om: 'Guyyaa 2 booda', ti: 'ድሕሪ 2 መዓልቲ' },
  week: { am: 'በሚቀጥለው ሳምንት', en: 'Next week', om: 'Torban itti aanu', ti: 'ዝመጽእ ሰሙን' },
  date: shared.date,
  time: shared.time,
  past: shared.timeHasPassed,
});

const quick = [
  { mark: '🌙', key: 'evening', days: 0, time: '19:00' },
  { mark: '☀️', key: 'tomorrow', days: 1, time: '10:00' },
  { mark: '📅', key: 'twoDays', days: 2, time: '10:00' },
  { mark: '🗓', key: 'week', days: 7, time: '10:00' },
] as const;

/** A day and a time of day, as date and time fields hold them; empty while nothing is chosen. */
export interface Moment {
  date: string;
  time: string;
}
export const noMoment: Moment = { date: '', time: '' };

/** The moment when both are chosen and it is still ahead. */
export function futureOf({ date, time }: Moment): Date | undefined {
  const moment = combineDateAndTime(date, time);
  return moment && moment.getTime() > Date.now() ? moment : undefined;
}

/** The same when it is sent: what was ahead when it was chosen may have passed in a sheet that lay open. */
export function stillAhead(moment: Moment): Date {
  const date = futureOf(moment);
  if (!date) throw new ApiException(text('past'));
  return date;
}

interface Props {
  value: Moment;
  onValue: (value: Moment) => void;
  /** What is stored already may have passed. */
  mayBePast?: boolean;
  dateError?: string | undefined;
  timeError?: string | undefined;
}

/** Chooses an appointment ahead: the usual ones with one tap, any other with the phone's pickers. */
export const MomentChoice = observer(({ value, onValue, mayBePast, dateError, timeError }: Props) => {
  void today(); // a form may lie open over night
  const now = new Date();
  const dayIn = (days: number) => dateText(new Date(now.getFullYear(), now.getMonth(), now.getDate() + days));
  /** A time that the member has chosen stays when another day is tapped. */
  const keepsTime = value.time !== '' && !(value.date === dayIn(0) && value.time === quick[0].time);
  const isPast = value.date && value.time && !mayBePast && !futureOf(value);
  const offered = quick.filter(({ days }) => days || now.getHours() < 18);
  return (
    <div class={look.column}>
      <Pills
        options={offered.map(({ mark, key }) => [key, `${mark} ${text(key)}`] as const)}
        value={offered.find(({ days, time }) => value.date === dayIn(days) && (days > 0 || value.time === time))?.key}
        onValue={(key) => {
          const { days, time } = quick.find((each) => each.key === key) as (typeof quick)[number];
          onValue({ date: dayIn(days), time: days > 0 && keepsTime ? value.time : time });
        }}
      />
      <MomentTiles
        date={value.date}
        time={value.time}
        onDate={(date) => onValue(onDay(date, value.time))}
        onTime={(time) => onValue({ date: value.date || (time && dayIn(1)), time })}
        dateLabel={text('date')}
        timeLabel={text('time')}
        dateError={dateError}
        timeError={isPast ? text('past') : timeError}
      />
    </div>
  );
});
