import { reaction } from 'mobx';
import {
  activityRates,
  computeActivityDeposit,
  finalRemainingBalance,
  isTooLong,
} from '../../../common/growth/deposit';
import type { Json } from '../../../common/json';
import * as shared from '../../../common/sharedWords';
import { apiClient } from '../../core/api';
import { ask } from '../../core/ask';
import { askToLeave } from '../../core/askToLeave';
import { choosePicture } from '../../core/choosePicture';
import { Edit, takeUntouched } from '../../core/Edit';
import { KeptPicture } from '../../core/KeptPicture';
import { keepForm } from '../../core/keepForm';
import { textOf } from '../../core/language';
import { readAgain } from '../../core/lastAnswers';
import { Loading, Saving } from '../../core/loading';
import type { Page } from '../../core/page';
import { showFailure, showFloatingSnack } from '../../core/snack';
import { staysWhileSaving } from '../../core/staysWhileSaving';
import { today } from '../../core/today';
import { pictureOf } from '../../platform/elementPicture';
import { onLifeCycle } from '../../platform/lifeCycle';
import { preferences } from '../../platform/preferences';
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
  /** The covenant that is being written. The signed one holds until this is signed. */
  covenant = blankCovenant();
  isAgreed = false;
  signatureStrokes: Stroke[] = [];
  /** The work day that is being written; none once it is closed. */
  open: DayRecord | undefined = undefined;
  private readonly edit: Edit;
  /** It is named after the record that it was picked for. */
  private readonly picture: KeptPicture;
  readonly loading: Loading;
  readonly saving = new Saving();
  readonly exporting = new Saving();
  /** What is written lies on the phone until the server has it. */
  private readonly draftKey = `mental_bank_${apiClient.currentUser?.id ?? 0}`;

  constructor(readonly page: Page) {
    this.loading = new Loading(page);
    this.picture = new KeptPicture(page);
    const covenant = () => covenantRecord(this.covenant);
    // All of it: the other phone may have deleted the one that stood there.
    this.edit = new Edit(covenant, covenant(), Object.keys(covenant()));
  }

  async start() {
    const { page } = this;
    page.beforeBack = this.goBack;
    const reload = () => this.loading.done && !this.saving.busy && void this.loadMentalBank();
    page.onClose(reaction(today, reload));
    page.onClose(onLifeCycle((state) => state === 'resumed' && reload()));
    await this.loadMentalBank();
  }

  loadMentalBank() {
    return readAgain(this.loading, path, (answer) => {
      const bank = parseMentalBank(answer);
      const isFirst = !this.loading.done;
      if (isFirst) this.begin(bank);
      this.take(bank);
      if (isFirst)
        keepForm(this.page, {
          name: 'covenant',
          edit: this.edit,
          state: this,
          fields: ['rewritten'],
        });
    });
  }

  /** With what was written here before and never sent. */
  private begin(bank: MentalBank | undefined) {
    const draft = JSON.parse(preferences.text(this.draftKey) ?? '{}');
    this.open = draft.open;
    if (!bank && draft.covenant) this.covenant = draft.covenant;
    this.isAgreed = bank !== undefined;
    const hold = () => JSON.stringify({ open: this.open, ...(!this.bank && { covenant: this.covenant }) });
    this.page.onClose(reaction(hold, (written) => preferences.set(this.draftKey, written)));
    void this.picture.find(`${this.draftKey}_photo`);
  }

  private take(bank: MentalBank | undefined) {
    const isClosedElsewhere = bank?.daily?.record.key !== this.bank?.daily?.record.key;
    this.takeCovenant(bank);
    this.bank = bank;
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

  /** What is being changed in it stays. */
  private takeCovenant(bank: MentalBank | undefined) {
    const [before, now] = [this.bank, bank].map((each) => each?.covenant ?? blankCovenant());
    this.edit.renew(() => takeUntouched(this.covenant, before as CovenantFields, now as CovenantFields));
  }

  /** What was written stays until the member begins anew; an empty record gives way to a closed one. */
  private goesOn(open: DayRecord, isClosedElsewhere: boolean): boolean {
    if (open.key === this.bank?.daily?.record.key) return false;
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
    if (this.view === 'goalSetup' && this.bank && this.edit.isChanged) {
      void this.leaveGoals(this.bank);
      return true;
    }
    this.view = before[this.view as keyof typeof before] as MentalBankView;
    return true;
  }

  /** The signed covenant holds, and what was changed of it is gone. */
  private async leaveGoals({ covenant }: MentalBank) {
    if (!(await askToLeave())) return;
    this.covenant = { ...covenant };
    this.view = 'ledger';
  }

  // The covenant

  /** What was changed of the signed one. */
  get rewritten(): Partial<CovenantFields> | undefined {
    const signed = this.bank?.covenant;
    const isChanged = (name: keyof CovenantFields) => String(this.covenant[name]) !== String(signed?.[name]);
    const names = (Object.keys(this.covenant) as (keyof CovenantFields)[]).filter(isChanged);
    return signed && names.length ? Object.fromEntries(names.map((name) => [name, this.covenant[name]])) : undefined;
  }
  set rewritten(changes: Partial<CovenantFields> | undefined) {
    if (!this.bank || !changes) return;
    this.writeCovenant(changes);
    this.view = 'goalSetup';
  }

  writeCovenant(changes: Partial<CovenantFields>) {
    Object.assign(this.covenant, changes);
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
    await this.save('covenant_saved', async () => {
      const answer = await this.edit.send(postMentalBankMaster);
      const { covenant } = parseMentalBank(answer) ?? {};
      await this.keep(answer, { view: 'ledger', ...(covenant && { covenant }) });
    });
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

  /** Runs one call that changes the bank, and says how it went. */
  private async save(done: 'covenant_saved' | 'day_locked' | 'deleted', work: () => Promise<unknown>) {
    const isDone = await this.saving.run(work);
    if (!isDone && this.saving.status === 409) void this.loadMentalBank();
    if (!isDone) showFailure(this.saving.error);
    else if (this.page.shown) showMentalBankSnack(mentalBankText(done));
  }

  /** What a call has changed; whatever was asked before it no longer counts. */
  private keep(
    answer: Json,
    changes: Partial<Pick<this, 'view' | 'open' | 'covenant' | 'isAgreed' | 'signatureStrokes'>>,
  ) {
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
    await this.save('day_locked', async () => {
      await this.keep(await postMentalBankDaily(open), { open: undefined });
    });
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
    await this.save('deleted', async () => {
      await deleteMentalBankOnServer();
      this.clearEveningImage();
      await this.keep({ data: {} }, { covenant: blankCovenant(), isAgreed: false, signatureStrokes: [] });
    });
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
