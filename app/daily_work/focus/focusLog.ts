import { makeAutoObservable, reaction } from 'mobx';
import { apiClient, apiGet, apiPost } from '../../core/api';
import { dayOf, isObject, type Json, toDate, toIntOrZero, toObjects, toText } from '../../core/json';
import { today } from '../../core/today';
import { preferences } from '../../platform/preferences';

const path = '/v1/deep_work/sessions.php';

/** A session that is over. */
interface FocusSession {
  /** However often it is sent, the server counts it once. */
  key: string;
  task: string;
  planned_min: number;
  actual_min: number;
  /** False when it was finished early. */
  completed: boolean;
  /** Milliseconds since 1970. */
  began: number;
  ended: number;
}

const keyOf = (member: number | undefined) => `focus_sessions_${member}`;
const keptOf = (member: number | undefined): FocusSession[] => JSON.parse(preferences.text(keyOf(member)) ?? '[]');
const me = () => apiClient.currentUser?.id;

const readFigures = (json: Json) => {
  const minutes = (part: unknown) => (isObject(part) ? toIntOrZero(part.minutes) : 0);
  return {
    minutes: minutes(json.today),
    sessions: isObject(json.today) ? toIntOrZero(json.today.sessions) : 0,
    week: minutes(json.week),
    streak: toIntOrZero(json.streak),
    days: toObjects(json.days).map((day) => ({ date: toText(day.date), minutes: minutes(day) })),
    recent: toObjects(json.recent).map((session) => ({
      task: toText(session.task),
      startedAt: toDate(session.started_at),
      minutes: toText(session.actual_min),
      completed: session.completed === true,
    })),
  };
};

/**
 * What the member has done in focus: the server's figures, and the sessions that it has not heard of yet. Those lie on
 * the phone, for each member apart, until it has.
 */
class FocusLog {
  private known: ReturnType<typeof readFigures> | undefined = undefined;
  waiting: FocusSession[] = [];
  private underWay: Promise<void> | undefined = undefined;

  constructor() {
    makeAutoObservable<this, 'underWay'>(this, { underWay: false }, { autoBind: true });
    reaction(me, () => this.begin(), { fireImmediately: true });
    reaction(
      () => apiClient.reachable && me(),
      () => void this.send().catch(() => {}),
      { fireImmediately: true },
    );
  }

  private begin() {
    this.known = undefined;
    this.waiting = keptOf(me());
  }

  /** With the minutes that only this phone knows of; nothing until the server has answered. */
  get figures() {
    if (!this.known) return undefined;
    const waitingOn = (date: string) => this.waiting.filter((session) => dayOf(new Date(session.ended)) === date);
    const minutesOn = (date: string) => waitingOn(date).reduce((sum, { actual_min }) => sum + actual_min, 0);
    const { minutes, sessions, week, days } = this.known;
    return {
      ...this.known,
      minutes: minutes + minutesOn(today()),
      sessions: sessions + waitingOn(today()).length,
      week: week + days.reduce((sum, { date }) => sum + minutesOn(date), 0),
      days: days.map(({ date, minutes }) => ({ date, minutes: minutes + minutesOn(date) })),
    };
  }

  async fetch(): Promise<Json> {
    await this.send().catch(() => {}); // so that the figures have them
    return apiGet(path);
  }
  keep({ data }: Json) {
    if (isObject(data)) this.known = readFigures(data);
  }

  /** Keeps a session and sends it; fails when that has to wait. */
  record(session: FocusSession): Promise<void> {
    this.store(me(), [...keptOf(me()), session]);
    return this.send();
  }

  private store(member: number | undefined, sessions: FocusSession[]) {
    if (sessions.length) preferences.set(keyOf(member), JSON.stringify(sessions));
    else preferences.remove(keyOf(member));
    if (member === me()) this.waiting = sessions;
  }

  private send(): Promise<void> {
    this.underWay ??= this.sendAll().finally(() => (this.underWay = undefined));
    return this.underWay;
  }

  private async sendAll() {
    for (let next = this.waiting[0]; next; next = this.waiting[0]) {
      const { key, began, ended, ...session } = next;
      const member = me();
      // Phones' clocks differ, so the server is told how long ago it was.
      const ago = (moment: number) => Math.max(0, Math.round((Date.now() - moment) / 1000));
      const answer = await apiPost(path, { ...session, key, began_ago: ago(began), ended_ago: ago(ended) });
      if (member === me()) this.keep(answer);
      this.store(
        member,
        keptOf(member).filter((each) => each.key !== key),
      );
    }
  }
}
export const focusLog = new FocusLog();
