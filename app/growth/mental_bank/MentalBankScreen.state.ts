import { reaction } from 'mobx';
import { namesOf } from '../../../common/fields';
import {
  activityRates,
  computeActivityDeposit,
  finalRemainingBalance,
  isTooLong,
} from '../../../common/growth/deposit';
import { covenantFields } from '../../../common/growth/mentalBank';
import type { Json } from '../../../common/json';
import * as shared from '../../../common/sharedWords';
import { ask } from '../../core/ask';
import { askToLeave } from '../../core/askToLeave';
import { choosePicture } from '../../core/choosePicture';
import { Draft } from '../../core/Draft';
import { EditedRecord } from '../../core/EditedRecord';
import { KeptPicture } from '../../core/KeptPicture';
import { textOf } from '../../core/language';
import { readAgain } from '../../core/lastAnswers';
import { Loading, Saving } from '../../core/loading';
import type { Page } from '../../core/page';
import { onArrivedLate } from '../../core/seenAgain';
import { showFailure, showFloatingSnack } from '../../core/snack';
import { staysWhileSaving } from '../../core/staysWhileSaving';
import { today } from '../../core/today';
import { pictureOf } from '../../platform/elementPicture';
import { onLifeCycle } from '../../platform/lifeCycle';
import { shareFile } from '../../platform/sharing';
import {
  blankCovenant,
  blankRecord,
  type CovenantFields,
  covenantRecord,
  type DayRecord,
  deleteMentalBankOnServer,
  isBlank,
  isSum,
  type MentalBank,
  parseMentalBank,
  postMentalBankDaily,
  postMentalBankMaster,
  sumOf,
} from './mentalBank';
import { mentalBankText } from './mentalBank.texts';
import type { Stroke } from './SignatureInkPainter';

const path = '/v1/mental_bank/get.php';

export type MentalBankView = 'onboarding' | 'goalSetup' | 'covenant' | 'ledger' | 'eveningReflection';

const showMentalBankSnack = (message: string) => showFloatingSnack(message, { seconds: 2, gold: true });

export class MentalBankScreenState {
  view: MentalBankView = 'onboarding';
  /** As the server has it; none until a covenant is signed. */
  bank: MentalBank | undefined = undefined;
  readonly form = new EditedRecord(
    () => this.bank?.covenant ?? blankCovenant(),
    covenantRecord,
    // The other phone may have deleted the one that stood there.
    namesOf(covenantFields),
  );
  isAgreed = false;
  signatureStrokes: Stroke[] = [];
  /** The work day that is being written; none once it is closed. */
  open: DayRecord | undefined = undefined;
  /** It is named after the record that it was picked for. */
  private readonly picture: KeptPicture;
  readonly loading: Loading;
  readonly exporting = new Saving();
  /** What is written lies on the phone until the server has it. */
  private readonly draft = new Draft<{ open?: DayRecord | undefined; covenant?: CovenantFields }>('mental_bank');

  constructor(readonly page: Page) {
    this.loading = new Loading(page);
    this.picture = new KeptPicture(page);
  }

  async start() {
    const { page } = this;
    page.beforeBack = this.goBack;
    const reload = () => this.loading.done && !this.saving.busy && void this.loadMentalBank();
    page.onClose(reaction(today, reload));
    page.onClose(onLifeCycle((state) => state === 'resumed' && reload()));
    onArrivedLate(page, reload);
    await this.loadMentalBank();
  }

  get saving() {
    return this.form.saving;
  }

  loadMentalBank() {
    return readAgain(this.loading, path, (answer) => {
      const bank = parseMentalBank(answer);
      const isFirst = !this.loading.done;
      if (isFirst) this.begin(bank);
      this.take(bank);
      if (isFirst) this.keepCovenant();
    });
  }

  /** With what was written here before and never sent. */
  private begin(bank: MentalBank | undefined) {
    this.open = this.draft.read()?.open;
    this.isAgreed = bank !== undefined;
    const keep = () => this.draft.keep({ open: this.open });
    this.page.onClose(reaction(() => JSON.stringify(this.open), keep));
    void this.picture.find(`${this.draft.key}_photo`);
  }

  /** The first one waits until it is signed; what is changed of a signed one is asked about before it is lost. */
  private keepCovenant() {
    const { isBack } = this.form.keepOn(this.page, { name: 'covenant', outlives: () => !this.bank });
    this.form.renew(); // it may have arrived meanwhile
    if (isBack && this.bank && this.form.isChanged) this.view = 'goalSetup';
    // Apps from before kept the first one with the day.
    const { covenant } = this.draft.read() ?? {};
    if (!isBack && !this.bank && covenant) this.form.enter(covenant);
  }

  private take(bank: MentalBank | undefined) {
    const isClosedElsewhere = bank?.daily?.record.key !== this.bank?.daily?.record.key;
    this.bank = bank;
    this.form.renew();
    if (!bank) {
      this.open = undefined;
      if (['ledger', 'eveningReflection'].includes(this.view)) this.view = 'onboarding';
      return;
    }
    if (this.view === 'onboarding') this.view = 'ledger';
    if (this.open && this.goesOn(this.open, isClosedElsewhere)) return;
    this.open = bank.daily ? undefined : blankRecord();
    if (this.open && this.view === 'eveningReflection') this.view = 'ledger';
  }

  /** What was written stays until the member begins anew; an empty record gives way to a closed one. */
  private goesOn(open: DayRecord, isClosedElsewhere: boolean): boolean {
    if (this.bank?.closedKeys.includes(open.key)) return false; // perhaps on the day before, by a save without an answer
    return !isBlank(open) || (open.report_date === today() && !isClosedElsewhere);
  }

  /** The phone's back button goes through the steps as the page's arrow does. */
  private goBack(): boolean {
    const before = {
      eveningReflection: 'ledger',
      covenant: 'goalSetup',
      goalSetup: this.bank ? 'ledger' : 'onboarding',
    };
    if (staysWhileSaving(this.saving)) return true;
    if (!(this.view in before)) return false;
    if (this.view === 'goalSetup' && this.bank && this.form.isChanged) {
      void this.leaveGoals();
      return true;
    }
    this.view = before[this.view as keyof typeof before] as MentalBankView;
    return true;
  }

  /** The signed covenant holds, and what was changed of it is gone. */
  private async leaveGoals() {
    if (!(await askToLeave())) return;
    this.form.forget();
    this.view = 'ledger';
  }

  // The covenant

  /** The one that is being written. The signed one holds until this is signed. */
  get covenant(): CovenantFields {
    return this.form.fields;
  }
  writeCovenant(changes: Partial<CovenantFields>) {
    this.form.enter(changes);
  }

  validateGoalSetup() {
    const { last_year_income, future_target, activities } = this.covenant;
    if (!sumOf(last_year_income) || !sumOf(future_target)) showMentalBankSnack(mentalBankText('fill_goals'));
    else if (!activities.every((activity) => activity.trim())) showMentalBankSnack(mentalBankText('fill_activities'));
    else this.view = 'covenant';
  }

  async saveCovenant() {
    const missing = !this.covenant.full_name.trim()
      ? 'fill_name'
      : !this.isAgreed
        ? 'tick_agreement'
        : !this.signatureStrokes.length && 'sign_first';
    if (missing) return showMentalBankSnack(mentalBankText(missing));
    this.tell(
      'covenant_saved',
      await this.form.send(postMentalBankMaster, (answer) => this.keep(answer, { view: 'ledger' })),
    );
  }

  async downloadCovenantImage(paper: HTMLElement) {
    let isSaved = false;
    const isDone = await this.exporting.run(async () => {
      const picture = new File([await pictureOf(paper, 540, 2)], 'covenant.png', { type: 'image/png' });
      isSaved = !!(await shareFile(picture, mentalBankText('share_text')));
    });
    if (!this.page.shown) return;
    if (!isDone) showMentalBankSnack(mentalBankText('not_downloaded') + this.exporting.error);
    else if (isSaved) showMentalBankSnack(mentalBankText('downloaded'));
  }

  /** Says how a call went that changes the bank. */
  private tell(done: 'covenant_saved' | 'day_locked' | 'deleted', isDone: boolean) {
    if (!isDone && this.saving.status === 409) void this.loadMentalBank();
    if (!isDone) showFailure(this.saving.error);
    else if (this.page.shown) showMentalBankSnack(mentalBankText(done));
  }

  /** What a call has changed; whatever was asked before it no longer counts. */
  private keep(answer: Json, changes: Partial<Pick<this, 'view' | 'open' | 'isAgreed' | 'signatureStrokes'>>) {
    const keep = () => {
      Object.assign(this, changes);
      this.take(parseMentalBank(answer));
    };
    return readAgain(this.loading, path, keep, async () => answer);
  }

  // The work day

  /** What the views show: the open record, or today's closed one. */
  get record(): DayRecord {
    return (this.open ?? this.bank?.daily?.record) as DayRecord;
  }
  get locked(): boolean {
    return this.open === undefined;
  }
  /** Nothing that is typed while the record is sent would go with it. */
  get isReadOnly(): boolean {
    return this.locked || this.saving.busy;
  }
  /** It is of a day that is over. */
  get isEarlier(): boolean {
    return this.record.report_date < today();
  }

  write(changes: Partial<DayRecord>) {
    if (this.open) Object.assign(this.open, changes);
  }
  setActivityHours(place: number, typed: string) {
    this.write({ hours: this.record.hours.with(place, typed) });
  }

  get hours(): number[] {
    return this.record.hours.map(sumOf);
  }
  /** What keeps the day from being closed, said at its fields. */
  get problem(): string {
    const { daily } = this.bank ?? {};
    const before = daily?.record.report_date === this.record.report_date ? daily.dayHours : 0;
    if (this.open && isTooLong([before, ...this.hours])) return mentalBankText('day_hours');
    return [...this.record.hours, this.record.cash_deduction].every(isSum) ? '' : textOf(shared.enterNumber);
  }
  get hasHours(): boolean {
    return this.hours.some((hours) => hours > 0);
  }
  get rates(): number[] {
    const { lastYearIncome, decisiveIndex } = this.bank as MentalBank;
    return activityRates(lastYearIncome, decisiveIndex);
  }
  /** A closed day keeps what it was worth, also when a new covenant counts otherwise. */
  get activityDeposit(): number {
    return this.locked ? (this.bank?.daily?.deposit ?? 0) : computeActivityDeposit(this.rates, this.hours);
  }
  get previousBalance(): number {
    const { daily, previousBalance = 0 } = this.bank ?? {};
    return this.open && daily ? daily.finalRemaining : previousBalance;
  }
  get todaysDeposit(): number {
    return this.activityDeposit + this.previousBalance;
  }
  get finalRemainingBalance(): number {
    return finalRemainingBalance(this.todaysDeposit, sumOf(this.record.cash_deduction));
  }

  continueToEveningRecord() {
    if (!this.record.today_goal.trim()) return showMentalBankSnack(mentalBankText('write_goal'));
    if (this.problem) return showMentalBankSnack(this.problem);
    this.view = 'eveningReflection';
    showMentalBankSnack(mentalBankText('day_kept'));
  }

  async lockTodaySession() {
    const { open } = this;
    if (!open) return;
    if (this.problem) {
      this.view = 'ledger';
      return showMentalBankSnack(this.problem);
    }
    const lock = async () => this.keep(await postMentalBankDaily(open), { open: undefined });
    this.tell('day_locked', await this.saving.run(lock));
    // Whoever has read that the day was closed elsewhere, and closes this one, too, has worked twice.
    if (this.saving.error && this.saving.status === 409) this.write({ after: undefined });
  }

  async startNewWorkDay() {
    if (this.isEarlier && !(await askToLeave())) return;
    this.open = blankRecord(this.bank?.daily?.record.key);
    this.view = 'ledger';
    showMentalBankSnack(mentalBankText('day_begun'));
  }

  async deleteAllMentalBank() {
    const isMeant = await ask({
      title: mentalBankText('delete_title'),
      text: mentalBankText('delete_text'),
      no: mentalBankText('delete_no'),
      yes: mentalBankText('delete_yes'),
    });
    if (!isMeant || !this.page.shown) return;
    const forget = async () => {
      await deleteMentalBankOnServer();
      this.clearEveningImage();
      this.form.forget();
      await this.keep({ data: {} }, { isAgreed: false, signatureStrokes: [] });
    };
    this.tell('deleted', await this.saving.run(forget));
  }

  // The evening's photo, which never leaves this phone

  /** Its address, as long as the record that it was picked for is shown. */
  get photo(): string {
    return this.picture.file?.name === this.record.key ? this.picture.address : '';
  }

  async pickWealthPhoto() {
    const of = this.record.key;
    const file = await choosePicture({ width: 800, quality: 70 });
    if (!file || !this.page.shown || this.isReadOnly) return;
    this.picture.put(new File([file], of));
    showMentalBankSnack(mentalBankText('photo_set'));
  }

  clearEveningImage() {
    this.picture.remove();
  }
}
