import { makeAutoObservable } from 'mobx';
import { dayOf, toDate } from '../../common/clock';
import { onLifeCycle } from '../platform/lifeCycle';

const clock = makeAutoObservable({ day: dayOf() });
const look = () => void (clock.day = dayOf());
onLifeCycle(look);
setInterval(look, 20_000);

/** The day that it is in Addis Ababa, "2026-03-05". Views and states that read it follow when the next one begins. */
export function today(): string {
  void clock.day;
  return dayOf();
}

/** Days in Addis Ababa from a date until today; nothing without one. */
export function daysSince(value: unknown): number | undefined {
  const date = toDate(value);
  return date && (Date.parse(today()) - Date.parse(dayOf(date))) / 86_400_000;
}
