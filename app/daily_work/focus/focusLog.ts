/*
 * Keeps one picture of the member's focus time from two sources: the figures that the server last
 * gave and the sessions still queued on the phone. A finished session goes out through record; if
 * it has to wait, it turns up in waiting, and figures adds it to the sums until it has been sent.
 */
import { dayOf, toDate } from '../../../common/clock';
import type { FocusFigures, SessionFields } from '../../../common/daily_work/focusSession';
import { isObject, type Json, type JsonOf, toIntOrZero, toObjects, toText } from '../../../common/json';
import { apiPost, secondsAgo } from '../../core/api';
import { Followed } from '../../core/Followed';
import { today } from '../../core/today';
import { unsentTo } from '../../core/unsent';

const path = '/v1/deep_work/sessions.php';

/** A session that is over. */
interface FocusSession extends SessionFields {
  actual_min: number;
  /** Milliseconds since 1970. */
  began: number;
  ended: number;
}

const readFigures = (json: JsonOf<FocusFigures>) => ({
  streak: toIntOrZero(json.streak),
  days: toObjects(json.days).map(({ date, minutes, sessions }) => ({
    date: toText(date),
    minutes: toIntOrZero(minutes),
    sessions: toIntOrZero(sessions),
  })),
  recent: toObjects(json.recent).map((session: JsonOf<FocusFigures['recent'][number]>) => ({
    task: toText(session.task),
    startedAt: toDate(session.started_at),
    minutes: toText(session.actual_min),
    completed: session.completed === true,
  })),
});

/** What the member has done in focus: the server's figures, and the sessions that it has not heard of yet. */
export const focusLog = {
  server: new Followed<ReturnType<typeof readFigures> | undefined>(path, undefined, ({ data }, known) =>
    isObject(data) ? readFigures(data) : known,
  ),

  // Turns the stored ages back into moments: an ended_ago of 60 means one minute before at. A
  // missing age counts as 0.
  get waiting(): FocusSession[] {
    return unsentTo(path).map(({ at, began_ago = 0, ended_ago = 0, ...session }) => ({
      ...(session as SessionFields & { actual_min: number }),
      began: at - 1000 * began_ago,
      ended: at - 1000 * ended_ago,
    }));
  },

  /** Nothing until the server has answered. */
  get figures() {
    const { known } = focusLog.server;
    if (!known) return undefined;
    // Each waiting session becomes a small day entry of its own, filed under the day on which it
    // ended.
    const here = focusLog.waiting.map(({ ended, actual_min: minutes }) => ({
      date: dayOf(new Date(ended)),
      minutes,
      sessions: 1,
    }));
    const all = [...known.days, ...here];
    const minutesIn = (days: typeof all) => days.reduce((sum, { minutes }) => sum + minutes, 0);
    const on = (day: string) => all.filter(({ date }) => date === day);
    // The streak and the recent list stay the server's. The week adds up all entries, while days
    // keeps just the dates the server named.
    return {
      ...known,
      minutes: minutesIn(on(today())),
      sessions: on(today()).reduce((sum, { sessions }) => sum + sessions, 0),
      week: minutesIn(all),
      days: known.days.map(({ date }) => ({ date, minutes: minutesIn(on(date)) })),
    };
  },

  /** Fails when it has to wait. */
  record({ began, ended, ...session }: FocusSession): Promise<Json> {
    // Sent as ages in seconds instead of moments; waiting relies on this form.
    const times = { began_ago: secondsAgo(began), ended_ago: secondsAgo(ended) };
    return apiPost(path, { ...session, ...times }, { later: true });
  },
};
