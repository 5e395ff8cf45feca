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
import { type Json, same } from '../../../common/json';
import { ApiException, apiGet, apiPost, mayPass } from '../../core/api';
import { askToLeave } from '../../core/askToLeave';
import { Draft } from '../../core/Draft';
import { EditedRecord } from '../../core/EditedRecord';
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
import { readJourney } from './journeyRecord';
import { routineCompletionRate } from './progress';

const path = '/v1/journey/save.php';
const routinesDraft = 'journey_routines';

const routinesOf = (chosen: JourneyRoutine[]) => ({
  routines: chosen.map((routine) => journeyRoutineToMap(routine, appLanguage.code)),
});

export class Journey90ScreenState {
  journey = readJourney({});
  readonly written = new EditedRecord(() => this.journey.written);
  /** The routines as they were saved: from then on nobody changes them. */
  private saved: JourneyRoutine[] | undefined = undefined;
  private readonly usual = defaultJourneyRoutines(appLanguage.code);
  private readonly blueprint = new EditedRecord(
    () => ({ chosen: this.saved }),
    ({ chosen = [] }) => routinesOf(chosen),
  );
  /** Those that went with a start whose answer is missing: they may have arrived. */
  private startedWith: Json | false = false;
  readonly loading: Loading;
  readonly starting = new Saving();
  private tellFailure = () => {};
  /** The current day is on its way to the server: another tap now would complete the next one as well. */
  completing = false;

  constructor(readonly page: Page) {
    this.loading = new Loading(page);
  }

  start() {
    const { page } = this;
    this.written.keepOn(page, { name: 'journey' });
    page.onClose(onLifeCycle((state) => void (state === 'paused' && this.saveJourney())));
    page.onClose(reaction(today, this.followCalendar));
    onSeenAgain(page, this.loadJourney);
    return this.loadJourney();
  }

  private stays(): boolean {
    if (staysWhileSaving(this.written.saving) || staysWhileSaving(this.savingRoutines)) return true;
    if (!this.written.edit.hasMore) return false;
    void this.leave();
    return true;
  }
  /** What was written is saved on the way out. */
  private async leave() {
    if ((await this.saveJourney()) || (await askToLeave())) this.page.close();
    else this.tellFailure(); // the question lay over it
  }

  loadJourney() {
    const keep = ([journey, routines]: [Json, Json]) => {
      this.take(journey?.data ?? {});
      this.applyJourneyRoutines(routines?.data ?? {});
      routineCounts.server.keep(routines);
      if (this.loading.done) return;
      // Those that went with the start are not offered again. Until they are locked, they stay as they were chosen.
      if (this.blueprintLocked) new Draft(routinesDraft).forget();
      else this.blueprint.keepOn(this.page, { name: routinesDraft, outlives: () => !this.blueprintLocked });
      this.page.beforeBack = this.stays; // in the place of what the drafts would ask
    };
    return readAgain(this.loading, '/v1/journey/get.php', keep, () =>
      Promise.all([apiGet('/v1/journey/get.php'), routineCounts.read()]),
    );
  }

  /**
   * With what is on its way to the server. What is being changed here stays, until the journey has started: then all is as it
   * was signed.
   */
  private take(journey: Json) {
    const { startDate, currentDay } = this.journey;
    const { seen_days = [], completed_days = [], is_locked: _, start_date: __, ...written } = savedAbout(path, {});
    const now = readJourney(journey.is_locked ? journey : { ...journey, ...written });
    const completedDays = [...now.completedDays.filter((day) => !seen_days.includes(day)), ...completed_days];
    const isSame = now.startDate === startDate;
    if (!isSame) this.written.forget();
    this.journey = { ...now, completedDays, ...(isSame && { currentDay }) };
  }

  private applyJourneyRoutines({ routines, is_locked }: Json) {
    if (is_locked !== true) return;
    this.saved = routines.map(parseJourneyRoutine);
    this.blueprint.forget();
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
    const { written, loading } = this;
    const post = (changes: Json) => apiPost(path, { ...changes, ...this.days() }, { later: true });
    let isKept = true;
    await written.saving.run(async () => {
      while (isKept && written.edit.hasMore && loading.done)
        isKept = await this.isKept(written.post(post, this.takeAnswer, knowingly), () => this.saveJourney(true));
    });
    return isKept;
  }

  private takeAnswer({ data, routines }: Json) {
    if (routines) this.applyJourneyRoutines(routines);
    // Another phone has started the journey since this page was opened, and locked its routines.
    else if (data?.is_locked && !this.journey.isLocked) return this.loadJourney();
    this.take(data ?? {});
  }

  /** Without a network what was sent lies on the phone until there is one. */
  private async isKept(sending: Promise<unknown>, again: () => unknown): Promise<boolean> {
    try {
      await sending;
      return true;
    } catch (error) {
      if (error instanceof ApiException && mayPass(error)) return true;
      const action = { label: textOf(retry), run: again };
      this.tellFailure = () => showFailure(journeyText('not_saved', { why: messageOf(error) }), { seconds: 6, action });
      this.tellFailure();
      return false;
    }
  }

  /** Shows at once that a day is completed or not, and sends all that the server has not heard of yet. */
  private saveDay(day: number, isCompleted: boolean): Promise<boolean> {
    const { journey } = this;
    journey.completedDays = [...journey.completedDays.filter((each) => each !== day), ...(isCompleted ? [day] : [])];
    const days = { was: {}, client_id: this.written.edit.clientId, ...this.days(day) };
    const sending = apiPost(path, days, { later: true }).then(this.takeAnswer);
    return this.isKept(sending, () => this.saveDay(day, isCompleted));
  }

  flipCheck(check: 'material_ready' | 'schedule_set') {
    this.written.enter({ [check]: !this.written.fields[check] });
    return this.saveJourney();
  }

  // The routines, until they are locked.

  get blueprintLocked(): boolean {
    return this.saved !== undefined;
  }
  get routines(): JourneyRoutine[] {
    return this.blueprint.fields.chosen ?? this.usual;
  }
  set routines(chosen: JourneyRoutine[]) {
    this.blueprint.enter({ chosen: same(chosen, this.usual) ? undefined : chosen });
  }

  changeTarget(place: number, by: 1 | -1) {
    const routine = this.routines[place] as JourneyRoutine;
    const target_count = routine.target_count + by;
    const { least, most } = routineFields.target_count;
    if (target_count >= least && target_count <= most)
      this.routines = this.routines.with(place, { ...routine, target_count });
  }

  removeRoutine(place: number) {
    this.routines = this.routines.toSpliced(place, 1);
  }

  async addCustomRoutine() {
    const name = (await askForCustomTask())?.trim();
    if (name) this.routines = [...this.routines, customRoutine(name)];
  }

  get savingRoutines() {
    return this.blueprint.saving;
  }
  async lockRoutineBlueprint() {
    const { blueprint, savingRoutines, routines } = this;
    if (!routines.length) return showFailure(journeyText('no_routine'));
    blueprint.enter({ chosen: routines }); // also the usual ones
    const post = (changes: Json) => apiPost('/v1/journey90/routines.php', { action: 'save', ...changes });
    if (await blueprint.send(post, ({ data }) => this.applyJourneyRoutines(data)))
      return showFloatingSnack(journeyText('routines_saved'));
    // Another phone has saved its own.
    if (savingRoutines.status === 409) void this.loadJourney();
    if (savingRoutines.error) showFailure(journeyText('not_saved', { why: savingRoutines.error }));
  }

  /** What is missing before the start, as the text that says so. */
  get missing() {
    const { material_ready, schedule_set, ...texts } = this.written.fields;
    const isEmpty = (key: JourneyText) => !texts[key].trim();
    if (isEmpty('signature')) return 'no_signature';
    if (isEmpty('target_rank') || isEmpty('target_bonus') || isEmpty('target_ibo')) return 'no_targets';
    if (!material_ready || !schedule_set) return 'no_checks';
    return this.routines.length ? undefined : 'no_routine';
  }

  /** The routines go with it: they are locked when it starts, and not before. */
  async startJourney() {
    if (this.missing) return showFailure(journeyText(this.missing));
    const { written, blueprint, starting } = this;
    if (blueprint.edit.isUnanswered) {
      // Their member has locked them already.
      await this.lockRoutineBlueprint();
      if (!this.blueprintLocked) return;
    }
    const post = (changes: Json) => {
      const chosen = !this.blueprintLocked && routinesOf(this.routines);
      const was = same(chosen, this.startedWith) ? changes.was : { ...changes.was, ...this.startedWith };
      this.startedWith = chosen;
      return apiPost(path, { ...changes, was, ...this.days(), is_locked: true, ...chosen });
    };
    const started = await starting.run(async () => {
      await when(() => !written.saving.busy);
      await written.post(post, this.takeAnswer);
    });
    if (started) return showFloatingSnack(journeyText('started'), { gold: true });
    // Another phone has saved its own.
    if (starting.status === 409) void this.loadJourney();
    if (starting.error) showFailure(journeyText('not_saved', { why: starting.error }));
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
