import { makeAutoObservable } from 'mobx';
import { onLifeCycle } from '../platform/lifeCycle';
import { wallClock } from './json';

const dayNow = () => wallClock(new Date()).slice(0, 10);

const clock = makeAutoObservable({ day: dayNow() });
const look = () => void (clock.day = dayNow());
onLifeCycle(look);
setInterval(look, 20_000);

/** The day that it is in Addis Ababa, "2026-03-05". Views and states that read it follow when the next one begins. */
export function today(): string {
  void clock.day;
  return dayNow();
}
