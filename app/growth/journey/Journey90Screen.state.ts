import { reaction, when } from 'mobx';
import { type JourneyText, journeyDays } from '../../../common/growth/journey';
import {
  customRoutine,
  defaultJourneyRoutines,
  type JourneyRoutine,
  journeyRoutineToMap,
  parseJourneyRoutine,
  routineFields,
} from '../../../common/growth/routines';
import type { Json } from '../../../common/json';
import { ApiException, apiGet, apiPost, mayPass } from '../../core/api';
import { askToLeave } from '../../core/askToLeave';
import { Edit, takeUntouched } from '../../core/Edit';
import { keepForm } from '../../core/keepForm';
import { appLanguage, textOf } from '../../core/language';
import { readAgain } from '../../core/lastAnswers';
import { Loading, messageOf, Saving } from '../../core/loading';
import type { Page } from '../../core/page';
import { onSeenAgain } from '../../core/seenAgain';
import { showFailure, showFloatingSnack } from '../../core/snack';
import { staysWhileSaving } from '../../core/staysWhileSaving';
import { daysSince, today } from '../../core/today';
import { savedAbout } from '../../core/unsent';
import { onLifeCycle } from '../../platform/lifeCycle';
import { retry } from '../../ui/Loaded';
import { askForCustomTask } from './AddTaskDialog';
import { routineCounts } from './counts';
import { journeyText } from './Journey90Screen.texts';
import { type JourneyRecord, readJourney, writtenOf } from './journeyRecord';
import { routineCompletionRate } from './progress';

const path = '/v1/journey/save.php';

export class Journey90ScreenState {
  journey = readJourney({});
  /** As the server had it last. */
  private stored = readJourney({});
  private readonly edit: Edit;
  routines = defaultJourneyRoutines(appLanguage.code);
  private readonly usual = JSON.stringify(this.routines);
  private readonly blueprint = new Edit(
    () => ({ routines: this.routines.map((routine) => journeyRoutineToMap(routine, appLanguage.code)) }),
    { routines: [] },
  );
  /** The routines have been saved: from then on nobody changes them. */
  blueprintLocked = false;
  readonly loading: Loading;
  readonly saving = new Saving();
  readonly savingRoutines = new Saving();
  readonly starting = new Saving();
  /** The current day is on its way to the server: another tap now would complete the next one as well. */
  completing = false;

  constructor(readonly page: Page) {
    this.loading = new Loading(page);
    this.edit = new Edit(() => writtenOf(this.journey));
  }

  start() {
    const { page } = this;
    page.onClose(onLifeCycle((state) => void (state === 'paused' && this.saveJourney())));
    page.onClose(reaction(today, this.followCalendar));
    onSeenAgain(page, this.loadJourney);
    return this.loadJourney();
  }

  private stays(): boolean {
    if (staysWhileSaving(this.saving)) return true;
    if (!this.edit.hasMore && !this.chosen) return false;
    void this.leave();
    return true;
  }
  /** What was written is saved on the way out. */
  private async leave() {
    const saved = await this.saveJourney();
    if ((saved && !this.chosen) || (await askToLeave())) this.page.close();
  }

  loadJourney() {
    const keep = ([journey, routines]: [Json, Json]) => {
      this.take(readJourney(journey?.data ?? {}));
      this.applyJourneyRoutines(routines?.data ?? {});
      routineCounts.server.keep(routines);
      if (this.loading.done) return;
      keepForm(this.page, { name: 'journey', edit: this.edit, state: this, fields: ['written'] });
      keepForm(this.page, { name: 'journey_routines', edit: this.blueprint, state: this, fields: ['chosen'] });
      this.page.beforeBack = this.stays; // in the place of what these would ask
    };
    return readAgain(this.loading, '/v1/journey/get.php', keep, () =>
      Promise.all([apiGet('/v1/journey/get.php'), routineCounts.read()]),
    );
  }

  /** What is being changed here stays, until the journey has started: then all is as it was signed. */
  private take(now: JourneyRecord) {
    const { journey, stored } = this;
    const { materialReady, scheduleSet, texts, startDate, totalParticipants } = now;
    const { seen_days = [], completed_days = [] } = savedAbout(path, {});
    const completedDays = [...now.completedDays.filter((day) => !seen_days.includes(day)), ...completed_days];
    this.stored = now;
    this.edit.renew(() => {
      if (startDate !== journey.startDate) {
        this.journey = { ...now, texts: { ...texts }, completedDays };
        return;
      }
      takeUntouched(journey.texts, stored.texts, texts);
      takeUntouched(journey, stored, { materialReady, scheduleSet });
      Object.assign(journey, { totalParticipants, completedDays });
    });
  }

  /** What was written before the start and the server doesn't have yet, by its names. */
  get written(): Json {
    const { was } = this.edit.kept;
    return Object.fromEntries(Object.entries(writtenOf(this.journey)).filter(([name]) => name in was));
  }
  set written(written: Json) {
    if (this.journey.isLocked) return;
    const { texts, materialReady, scheduleSet } = readJourney({ ...writtenOf(this.journey), ...written });
    Object.assign(this.journey, { texts, materialReady, scheduleSet });
  }

  private applyJourneyRoutines({ routines, is_locked }: Json) {
    if (routines?.length) this.routines = routines.map(parseJourneyRoutine);
    this.blueprintLocked = is_locked === true;
  }

  private get calendarDay(): number {
    const { isLocked, startDate } = this.journey;
    return isLocked ? Math.min(journeyDays, (daysSince(startDate) ?? 0) + 1) : 1;
  }
  /** The page stayed open over midnight. */
  private followCalendar() {
    this.journey.currentDay = this.calendarDay;
  }

  /**
   * Of the days that were marked or taken back here, and the server has not heard of, this phone decides: others may have
   * been marked on another.
   */
  private days(...touched: number[]) {
    const { isLocked: is_locked, startDate, completedDays } = this.journey;
    const seen_days = [...new Set<number>([...(savedAbout(path, {}).seen_days ?? []), ...touched])];
    const completed_days = seen_days.filter((day) => completedDays.includes(day));
    return { is_locked, start_date: startDate || null, completed_days, seen_days };
  }

  /**
   * Sends what was written, one call at a time; false when it was refused. What has not been loaded is not saved. `knowingly`
   * it takes the place of what stands there.
   */
  async saveJourney(knowingly = false): Promise<boolean> {
    let isKept = true;
    await this.saving.run(async () => (isKept = await this.sendWritten(knowingly)));
    return isKept;
  }

  private async sendWritten(knowingly: boolean): Promise<boolean> {
    while (this.edit.hasMore && this.loading.done) {
      const post = (changes: Json) => apiPost(path, { ...changes, ...this.days() }, { later: true });
      if (!(await this.keep(this.edit.send(post, knowingly), () => this.saveJourney(true)))) return false;
    }
    return true;
  }

  /** Takes what was answered. Without a network what was sent lies on the phone until there is one. */
  private async keep(answer: Promise<Json>, again: () => unknown): Promise<boolean> {
    try {
      const stored = readJourney((await answer).data ?? {});
      // Another phone has started the journey since this page was opened, and locked its routines.
      if (stored.isLocked && !this.journey.isLocked) await this.loadJourney();
      else this.take(stored);
      return true;
    } catch (error) {
      if (error instanceof ApiException && mayPass(error)) return true;
      const action = { label: textOf(retry), run: again };
      showFailure(journeyText('not_saved', { why: messageOf(error) }), { seconds: 6, action });
      return false;
    }
  }

  /** Shows at once that a day is completed or not, and sends all that the server has not heard of yet. */
  private saveDay(day: number, isCompleted: boolean): Promise<boolean> {
    const { journey } = this;
    journey.completedDays = [...journey.completedDays.filter((each) => each !== day), ...(isCompleted ? [day] : [])];
    const days = { was: {}, client_id: this.edit.clientId, ...this.days(day) };
    return this.keep(apiPost(path, days, { later: true }), () => this.saveDay(day, isCompleted));
  }

  /** Saved with the next change, or when the page is left. */
  enter(key: JourneyText, text: string) {
    this.journey.texts[key] = text;
  }

  flipCheck(check: 'materialReady' | 'scheduleSet') {
    this.journey[check] = !this.journey[check];
    return this.saveJourney();
  }

  // The routines, until they are locked.

  /** Those that were changed and not saved yet: they would be lost with the page. */
  get chosen(): JourneyRoutine[] | undefined {
    return this.blueprintLocked || JSON.stringify(this.routines) === this.usual ? undefined : this.routines;
  }
  set chosen(routines: JourneyRoutine[] | undefined) {
    if (routines && !this.blueprintLocked) this.routines = routines;
  }

  changeTarget(place: number, by: 1 | -1) {
    const routine = this.routines[place] as JourneyRoutine;
    const target = routine.target_count + by;
    const { least, most } = routineFields.target_count;
    if (target < least || target > most) return;
    routine.target_count = target;
  }

  removeRoutine(place: number) {
    this.routines.splice(place, 1);
  }

  async addCustomRoutine() {
    const name = (await askForCustomTask())?.trim();
    if (name) this.routines.push(customRoutine(name));
  }

  private async saveJourneyRoutines(): Promise<boolean> {
    const isSaved = await this.savingRoutines.run(async () => {
      const { data } = await this.blueprint.send((changes) =>
        apiPost('/v1/journey90/routines.php', { action: 'save', ...changes }),
      );
      this.applyJourneyRoutines(data);
    });
    // Another phone has saved its own.
    if (!isSaved && this.savingRoutines.status === 409) void this.loadJourney();
    return isSaved;
  }

  async lockRoutineBlueprint() {
    if (!this.routines.length) return showFailure(journeyText('no_routine'));
    if (await this.saveJourneyRoutines()) showFloatingSnack(journeyText('routines_saved'));
    else if (this.savingRoutines.error) showFailure(journeyText('not_saved', { why: this.savingRoutines.error }));
  }

  /** What is missing before the start, as the text that says so. */
  get missing() {
    const { texts, materialReady, scheduleSet } = this.journey;
    const isEmpty = (key: JourneyText) => !texts[key].trim();
    if (isEmpty('signature')) return 'no_signature';
    if (isEmpty('target_rank') || isEmpty('target_bonus') || isEmpty('target_ibo')) return 'no_targets';
    if (!materialReady || !scheduleSet) return 'no_checks';
    return this.routines.length ? undefined : 'no_routine';
  }

  async startJourney() {
    if (this.missing) return showFailure(journeyText(this.missing));
    if (!this.blueprintLocked && !(await this.saveJourneyRoutines())) {
      const why = this.savingRoutines.error;
      if (why) showFailure(journeyText('routines_not_saved', { why }));
      return;
    }
    const started = await this.starting.run(async () => {
      await when(() => !this.saving.busy);
      const days = { ...this.days(), is_locked: true };
      const { data } = await this.edit.send((changes) => apiPost(path, { ...changes, ...days }));
      this.take(readJourney(data));
    });
    if (started) showFloatingSnack(journeyText('started'), { gold: true });
    else if (this.starting.error) showFailure(journeyText('not_saved', { why: this.starting.error }));
  }

  // The days, once the journey runs.

  countOf({ id }: JourneyRoutine): number {
    return routineCounts.of(this.journey.currentDay, id ?? 0);
  }
  get routineCompletionRate(): number {
    return routineCompletionRate(
      this.routines.map((routine) => ({ count: this.countOf(routine), target: routine.target_count })),
    );
  }
  get routinesDoneToday(): number {
    return this.routines.filter((routine) => routine.id && this.countOf(routine) >= routine.target_count).length;
  }

  raiseRoutineCount(routine: JourneyRoutine) {
    return this.logRoutineStep(routine, 1);
  }
  lowerRoutineCount(routine: JourneyRoutine) {
    return this.logRoutineStep(routine, -1);
  }
  private async logRoutineStep(routine: JourneyRoutine, step: 1 | -1) {
    const { id, target_count } = routine;
    const count = this.countOf(routine) + step;
    if (id && count >= 0 && count <= target_count) await routineCounts.log(this.journey.currentDay, id, step);
  }

  /** Marks a day as completed, or takes that back. */
  completeJourneyDay(day: number) {
    const { isLocked, currentDay, completedDays } = this.journey;
    if (!isLocked) return;
    // One that was done ahead can be taken back.
    if (day > currentDay && !completedDays.includes(day)) return showFailure(journeyText('future_day'));
    void this.saveDay(day, !completedDays.includes(day));
  }

  /** Who has done today's work may go on with the next day; tomorrow the calendar counts again. */
  async completeCurrentDay() {
    const { isLocked, currentDay: day } = this.journey;
    if (!isLocked || this.completing) return;
    const next = Math.min(day + 1, journeyDays);
    this.completing = true;
    this.journey.currentDay = next;
    const saved = await this.saveDay(day, true);
    this.completing = false;
    if (!saved) return;
    const done = this.journey.completedDays.length;
    if (day < journeyDays) showFloatingSnack(journeyText('day_completed', { day, next }));
    else if (done < journeyDays) showFloatingSnack(journeyText('last_day', { done }), { seconds: 6 });
    else showFloatingSnack(journeyText('finished'), { gold: true });
  }
}
