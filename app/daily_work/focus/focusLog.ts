import { makeAutoObservable, reaction } from 'mobx';
import { dayOf, toDate } from '../../../common/clock';
import type { FocusFigures, SessionFields } from '../../../common/daily_work/focusSession';
import { isObject, type Json, type JsonOf, toIntOrZero, toObjects, toText } from '../../../common/json';
import { apiClient, apiGet, apiPost, onSaved, secondsAgo } from '../../core/api';
import { sendLeft } from '../../core/leftSaves';
import { unanswered } from '../../core/saves';
import { today } from '../../core/today';

const path = '/v1/deep_work/sessions.php';

/** A session that is over. */
interface FocusSession extends SessionFields {
  actual_min: number;
  /** Milliseconds since 1970. */
  began: number;
  ended: number;
}

const readFigures = (json: JsonOf<FocusFigures>) => {
  const minutes = (part: unknown) => (isObject(part) ? toIntOrZero(part.minutes) : 0);
  return {
    day: today(),
    minutes: minutes(json.today),
    sessions: isObject(json.today) ? toIntOrZero(json.today.sessions) : 0,
    week: minutes(json.week),
    streak: toIntOrZero(json.streak),
    days: toObjects(json.days).map((day) => ({ date: toText(day.date), minutes: minutes(day) })),
    recent: toObjects(json.recent).map((session: JsonOf<FocusFigures['recent'][number]>) => ({
      task: toText(session.task),
      startedAt: toDate(session.started_at),
      minutes: toText(session.actual_min),
      completed: session.completed === true,
    })),
  };
};

/** What the member has done in focus: the server's figures, and the sessions that it has not heard of yet. */
class FocusLog {
  private known: ReturnType<typeof readFigures> | undefined = undefined;

  constructor() {
    makeAutoObservable(this, {}, { autoBind: true });
    reaction(
      () => apiClient.currentUser?.id,
      () => (this.known = undefined),
    );
    onSaved((saved, _, answer) => saved === path && this.keep(answer));
  }

  get waiting(): FocusSession[] {
    return unanswered.sentTo(path).map(({ at, began_ago = 0, ended_ago = 0, ...session }) => ({
      ...(session as SessionFields & { actual_min: number }),
      began: at - 1000 * began_ago,
      ended: at - 1000 * ended_ago,
    }));
  }

  /** The server has answered since this day began. */
  get isOfToday(): boolean {
    return this.known?.day === today();
  }
  /** With the minutes that only this phone knows of; nothing until the server has answered. */
  get figures() {
    if (!this.known) return undefined;
    const waitingOn = (date: string) => this.waiting.filter((session) => dayOf(new Date(session.ended)) === date);
    const minutesOn = (date: string) => waitingOn(date).reduce((sum, { actual_min }) => sum + actual_min, 0);
    const { week, days } = this.known;
    const { minutes, sessions } = this.isOfToday ? this.known : { minutes: 0, sessions: 0 };
    return {
      ...this.known,
      minutes: minutes + minutesOn(today()),
      sessions: sessions + waitingOn(today()).length,
      // A day that has begun since the server answered is not among its days.
      week:
        week + [...new Set([...days.map(({ date }) => date), today()])].reduce((sum, date) => sum + minutesOn(date), 0),
      days: days.map(({ date, minutes }) => ({ date, minutes: minutes + minutesOn(date) })),
    };
  }

  async fetch(): Promise<Json> {
    if (this.waiting.length) await sendLeft(); // so that the figures have them
    return apiGet(path);
  }
  keep({ data }: Json) {
    if (isObject(data)) this.known = readFigures(data);
  }

  /** Fails when it has to wait. */
  record({ began, ended, ...session }: FocusSession): Promise<Json> {
    const times = { began_ago: secondsAgo(began), ended_ago: secondsAgo(ended) };
    return apiPost(path, { ...session, ...times }, { later: true });
  }
}
export const focusLog = new FocusLog();
