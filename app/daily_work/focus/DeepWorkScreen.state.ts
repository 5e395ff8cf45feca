import { reaction, when } from 'mobx';
import { sessionFields } from '../../../common/daily_work/focusSession';
import { newKey } from '../../core/api';
import { Draft } from '../../core/Draft';
import type { Page } from '../../core/page';
import { showFloatingSnack } from '../../core/snack';
import { today } from '../../core/today';
import { buildNotificationPayload } from '../../notifications/payload';
import { onLifeCycle } from '../../platform/lifeCycle';
import { cancelNotification, scheduleNotification } from '../../services/scheduledNotifications';
import { deepWorkText } from './DeepWorkScreen.texts';
import { askToLeaveFocus, askToStopFocus, showFocusDone } from './dialogs';
import { focusLog } from './focusLog';

/** One of the fixed numbers of notifications, which no task or appointment has. */
const endOfFocus = 7103;
const clamp = (number: number, { least, most }: { least: number; most: number }) =>
  Math.min(Math.max(least, number), most);

interface Session {
  key: string;
  running: boolean;
  /** Milliseconds since 1970, as the next. */
  began: number;
  /** When the time will be up; of a paused session since when it is. */
  until: number;
}

export class DeepWorkScreenState {
  task = '';
  lengthMinutes = 25;
  plannedSeconds = 25 * 60;
  /** What is left while the clock stands still. */
  restSeconds = 25 * 60;
  /** From the first start to the end. */
  session: Session | undefined = undefined;
  now = Date.now();
  private ticker: ReturnType<typeof setInterval> | undefined = undefined;
  /** The session lies on the phone as well, so it outlives a reload and a killed app. */
  private readonly stored = new Draft('focus');

  constructor(readonly page: Page) {}

  async start() {
    const { page } = this;
    page.beforeBack = () => {
      if (this.session) void this.confirmLeaveDeepWork();
      return this.session !== undefined;
    };
    page.onClose(() => clearInterval(this.ticker));
    page.onClose(onLifeCycle(this.tick));
    page.onClose(reaction(today, focusLog.server.load));
    Object.assign(this, this.stored.read());
    this.follow();
    await focusLog.server.follow(page);
  }

  get running(): boolean {
    return this.session?.running === true;
  }
  get remainingSeconds(): number {
    if (!this.session?.running) return this.restSeconds;
    return Math.max(0, Math.round((this.session.until - this.now) / 1000));
  }
  /** 0 to 1. */
  get progress(): number {
    return clamp(1 - this.remainingSeconds / this.plannedSeconds, { least: 0, most: 1 });
  }

  /**
   * Only the moment of the end counts, so late ticks and a sleeping phone cost nothing. A member who has been signed out
   * meanwhile finds the session waiting.
   */
  private tick() {
    this.now = Date.now();
    if (this.running && !this.remainingSeconds && this.stored.isMine) void this.finishFocusSession(true);
  }

  private follow() {
    clearInterval(this.ticker);
    if (this.running) this.ticker = setInterval(this.tick, 1000);
    this.tick();
  }

  private keep() {
    const { session, task, lengthMinutes, plannedSeconds, restSeconds } = this;
    if (session) this.stored.keep({ session, task, lengthMinutes, plannedSeconds, restSeconds });
    else this.stored.forget();
    this.follow();
  }

  /** To be heard when the phone lies beside the member, with the app open or closed. */
  private planRing({ until }: Session) {
    scheduleNotification({
      number: endOfFocus,
      at: until,
      title: deepWorkText('done_t'),
      body: this.task.trim() || `${Math.round(this.plannedSeconds / 60)} ${deepWorkText('min')}`,
      channel: 'qvl_alarm_v2',
      payload: buildNotificationPayload('focus'),
    });
  }

  startFocus() {
    const now = Date.now();
    const { key, began } = this.session ?? { key: newKey(), began: now };
    this.session = { key, began, running: true, until: now + this.restSeconds * 1000 };
    this.planRing(this.session);
    this.keep();
  }

  pauseFocus() {
    if (!this.session) return;
    this.now = Date.now();
    this.restSeconds = this.remainingSeconds;
    this.session = { ...this.session, running: false, until: this.now };
    cancelNotification(endOfFocus);
    this.keep();
  }

  addFiveFocusMinutes() {
    this.plannedSeconds += 300;
    if (this.session?.running) {
      this.session.until += 300_000;
      this.planRing(this.session);
    } else this.restSeconds += 300;
    if (this.session) this.keep();
  }

  selectFocusLength(minutes: number) {
    if (this.session) return;
    this.lengthMinutes = minutes;
    this.plannedSeconds = this.restSeconds = minutes * 60;
  }

  private resetFocus() {
    this.session = undefined;
    this.plannedSeconds = this.restSeconds = this.lengthMinutes * 60;
    this.keep();
  }

  /** Records the session unless it was too short: a minute when the time was up, five when it was finished early. */
  async finishFocusSession(completed: boolean) {
    const { session, page } = this;
    if (!session) return;
    const planned = Math.round(this.plannedSeconds / 60);
    const minutes = completed ? planned : Math.floor((this.plannedSeconds - this.remainingSeconds) / 60);
    this.resetFocus();
    if (minutes < (completed ? 1 : 5)) return;
    const recorded = focusLog.record({
      key: session.key,
      task: this.task.trim(),
      planned_min: clamp(planned, sessionFields.planned_min),
      actual_min: clamp(minutes, sessionFields.actual_min),
      completed,
      began: session.began,
      ended: Math.min(session.until, Date.now()),
    });
    recorded.catch(() => showFloatingSnack(`${deepWorkText('saved_err')} — ${deepWorkText('kept')}`));
    if (!completed) return;
    await when(() => !page.covered || !page.shown);
    if (!page.shown) return;
    await showFocusDone(minutes);
    cancelNotification(endOfFocus);
  }

  /** The clock stands still while the member is asked. */
  async finishDeepWorkSession() {
    const { running } = this;
    if (running) this.pauseFocus();
    if (await askToStopFocus()) await this.finishFocusSession(false);
    else if (running) this.startFocus();
  }

  async confirmLeaveDeepWork() {
    if (!(await askToLeaveFocus())) return;
    if (this.session) cancelNotification(endOfFocus);
    this.resetFocus();
    this.page.close();
  }
}
