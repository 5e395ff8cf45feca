import { toDate, wallClock } from '../../../common/clock';
import { dateText, timeText } from '../../../common/dates';
import { namesOf } from '../../../common/fields';
import { type Json, toText } from '../../../common/json';
import { normalizePhone, phoneDigits, phoneMatchKey, phonesIn } from '../../../common/phones';
import { buildAppointmentTag } from '../../../common/prospects/appointmentMarker';
import { type ProspectField, prospectFields } from '../../../common/prospects/prospect';
import { combineDateAndTime, formatShortDate } from '../../core/dates';
import { Edit } from '../../core/Edit';
import { keepForm } from '../../core/keepForm';
import { Loading, messageOf, Saving } from '../../core/loading';
import { navigator } from '../../core/navigator';
import type { Page } from '../../core/page';
import { showFloatingSnack } from '../../core/snack';
import { type Moment, noMoment } from '../../ui/MomentChoice';
import { isSource } from '../labels';
import {
  checkPhoneDuplicate,
  type DuplicateCheckResult,
  type DuplicateMatch,
  noDuplicate,
  type ProspectPrefill,
  prefillFromContact,
  prefillText,
} from '../prefill';
import { fetchWholeProspect, newProspect, type ProspectRecord, saveProspect } from '../prospects';
import { type NextStep, showNextStepSheet } from './FormSheets';
import { formText } from './ProspectFormScreen.texts';

interface Props {
  /** The prospect to edit; a new one is added without it. */
  prospect?: ProspectRecord | undefined;
  /** What is known of the new one already. */
  prefill?: ProspectPrefill | undefined;
  /** Set when it was opened by its address, where nobody waits to go on to the next person. */
  route?: string | undefined;
}

/** The first two have no place in the form, the others are chosen there. */
const untyped = ['education', 'want', 'source', 'gender'] as const;
export type TypedField = Exclude<ProspectField, (typeof untyped)[number]> | 'notes';
const typedNames = [...namesOf(prospectFields), 'notes'].filter(
  (name) => !untyped.some((each) => each === name),
) as TypedField[];

/** What is typed, by the names that the server has for it. */
const typedFields = (fields: Partial<Record<TypedField, string>> = {}) => {
  const typed = typedNames.map((name) => [name, fields[name] ?? '']);
  return { ...Object.fromEntries(typed), country: fields.country ?? 'Ethiopia' } as Record<TypedField, string>;
};
type Marked = TypedField | 'gender' | 'source' | 'meeting_type' | 'appointment';
type Wrong = TypedField | 'date' | 'time';

const genders: Record<string, 'M' | 'F'> = { m: 'M', male: 'M', ወንድ: 'M', f: 'F', female: 'F', ሴት: 'F' };
const parseGenderCode = (text: string) => genders[text.trim().toLowerCase()] ?? '';
/** Other sources than the known ones stay as they are. */
const normalizeSourceKey = (text: string) => text.trim().toLowerCase().replaceAll(' ', '_') || 'referral';

const momentOf = (date: Date | undefined): Moment => (date ? { date: dateText(date), time: timeText(date) } : noMoment);
const dateOf = ({ date, time }: Moment) => combineDateAndTime(date, time);
const isAhead = (date: Date | undefined) => date !== undefined && date.getTime() > Date.now();

/** Adds a prospect or edits one. It closes with what the member wants to do next, or with nothing when nothing was saved. */
export class ProspectFormScreenState {
  fields = typedFields();
  source = 'referral';
  /** Empty while it is not known, as the next one. */
  gender: '' | 'M' | 'F' = '';
  meetingType: '' | 'Physical' | 'Virtual' = '';
  appointment = noMoment;
  alternative = noMoment;
  /** What was filled in for the member, who should look at it. */
  readonly prefilled = new Set<Marked>();
  fillMode: ProspectPrefill['mode'] | undefined = undefined;
  errors: { [field in Wrong]?: string } = {};
  duplicate: DuplicateCheckResult = noDuplicate;
  checkingPhone = false;
  readonly saving = new Saving();
  /** The number that `duplicate` is about, or soon will be. */
  private checkedPhone = '';
  private pendingCheck: ReturnType<typeof setTimeout> | undefined;
  /** An edited prospect as it was when the form opened; until it has been read whole there is nothing to edit. */
  private opened: { prospect: ProspectRecord; edit: Edit } | undefined = undefined;
  private readonly adding = new Edit(() => this.body);
  private kept: ReturnType<typeof keepForm> | undefined = undefined;
  readonly loading: Loading;

  constructor(readonly page: Page<Props, true | NextStep>) {
    const { prospect } = page.props;
    this.loading = new Loading(page);
    if (prospect?.isWhole) this.edit(prospect);
  }

  private edit(prospect: ProspectRecord) {
    this.fields = typedFields({ ...prospect.fields, notes: prospect.notes });
    this.source = normalizeSourceKey(prospect.source);
    this.gender = parseGenderCode(prospect.gender);
    const { meetingType } = prospect;
    this.meetingType = meetingType === 'Physical' || meetingType === 'Virtual' ? meetingType : '';
    this.appointment = momentOf(prospect.appointmentDate);
    this.alternative = momentOf(prospect.altDate);
    this.checkedPhone = phoneMatchKey(prospect.phone);
    this.opened = { prospect, edit: new Edit(() => this.entered) };
  }

  async load(): Promise<void> {
    const { id = 0 } = this.page.props.prospect ?? {};
    await this.loading.run(
      () => fetchWholeProspect(id),
      (prospect) => {
        this.edit(prospect);
        this.keep();
      },
    );
  }
  get isReady(): boolean {
    return !this.page.props.prospect || this.opened !== undefined;
  }

  private applyProspectPrefill(prefill: ProspectPrefill) {
    const take = (key: Marked, value: unknown, put: () => void) => {
      if (!value) return;
      put();
      this.prefilled.add(key);
    };
    const text = (key: string) => prefillText(prefill, key);
    for (const key of typedNames) {
      const value = key === 'age' && !(Number.parseInt(text(key), 10) > 0) ? '' : text(key);
      take(key, value, () => (this.fields[key] = value));
    }
    const gender = parseGenderCode(text('gender'));
    take('gender', gender, () => (this.gender = gender));
    take('source', isSource(text('source')), () => (this.source = text('source')));
    const type = text('meeting_type');
    if (type === 'Physical' || type === 'Virtual') take('meeting_type', type, () => (this.meetingType = type));
    const appointment = toDate(text('appointment'));
    take('appointment', isAhead(appointment), () => (this.appointment = momentOf(appointment)));
    const alternative = toDate(text('alt_appointment'));
    if (isAhead(alternative)) this.alternative = momentOf(alternative);
    this.keepOnePhone();
    this.fillMode = prefill.mode;
    this.keepVerdict(prefill);
  }

  private keepVerdict({ duplicate }: ProspectPrefill) {
    this.forgetVerdict();
    this.duplicate = duplicate;
  }

  start() {
    this.page.onClose(() => clearTimeout(this.pendingCheck));
    if (this.isReady) this.keep();
    else void this.load();
  }

  /** What was entered is there again after the phone has ended the app. */
  private keep() {
    const { prospect, prefill } = this.page.props;
    const fields = ['fields', 'source', 'gender', 'meetingType', 'appointment', 'alternative'] as const;
    const name = prospect ? `prospect_${prospect.id}` : newProspect;
    const edit = this.opened?.edit ?? this.adding;
    this.kept = keepForm(this.page, { name, edit, saving: this.saving, state: this, fields });
    if (this.kept.isBack) this.onPhoneChanged();
    else if (prefill) {
      this.applyProspectPrefill(prefill);
      this.validateProspectForm(); // shows what is still missing
    }
  }

  /** The appointment is as it was when the form opened: it may have passed, or been cleared. */
  get keepsAppointment(): boolean {
    if (!this.opened) return false;
    const { date, time } = momentOf(this.opened.prospect.appointmentDate);
    return date === this.appointment.date && time === this.appointment.time;
  }

  type(field: TypedField, text: string) {
    this.fields[field] = text;
    delete this.errors[field];
    if (field === 'phone') this.onPhoneChanged();
  }

  choose(changes: Partial<Pick<this, 'gender' | 'source' | 'meetingType' | 'appointment' | 'alternative'>>) {
    Object.assign(this, changes);
    if (changes.appointment?.date) delete this.errors.date;
    if (changes.appointment?.time) delete this.errors.time;
  }

  /** Of several numbers the first is kept; the others go into the notes. */
  private keepOnePhone() {
    const [phone, ...others] = phonesIn(this.fields.phone);
    if (!phone || !others.length) return;
    this.fields.phone = phone;
    this.fields.notes = [this.fields.notes.trim(), ...others.map((each) => `📞 ${each}`)].filter(Boolean).join('\n');
  }
  private get phoneKey(): string {
    const { phone } = this.fields;
    return phoneMatchKey(phonesIn(phone)[0] ?? phone);
  }

  /** The verdict on another number says nothing about this one. */
  private forgetVerdict() {
    clearTimeout(this.pendingCheck);
    this.checkedPhone = this.phoneKey;
    this.duplicate = noDuplicate;
    this.checkingPhone = false;
  }

  private onPhoneChanged() {
    this.prefilled.delete('phone');
    if (this.phoneKey === this.checkedPhone) return;
    this.forgetVerdict();
    if (this.checkedPhone) this.pendingCheck = setTimeout(() => void this.runPhoneDuplicateCheck(), 600);
  }

  async runPhoneDuplicateCheck() {
    const { checkedPhone } = this;
    const isCurrent = () => this.page.shown && checkedPhone === this.checkedPhone;
    this.checkingPhone = true;
    // When it fails, the server looks again as the prospect is saved.
    const found = await checkPhoneDuplicate(checkedPhone, this.page.props.prospect?.id, this.adding.clientId).catch(
      () => noDuplicate,
    );
    if (!isCurrent()) return;
    this.duplicate = found;
    this.checkingPhone = false;
  }

  async pickContactIntoForm() {
    const { prospect } = this.page.props;
    try {
      const prefill = await prefillFromContact(prospect?.id);
      if (!prefill || !this.page.shown) return;
      for (const key of ['full_name', 'phone'] as const) {
        const value = prefillText(prefill, key);
        // The last contact's number is not this one's.
        if (!value && !(key === 'phone' && this.prefilled.has(key))) continue;
        this.type(key, value);
        if (value) this.prefilled.add(key);
        if (key === 'phone') this.keepVerdict(prefill);
      }
      if (!prospect && this.source === 'referral') this.source = 'direct_contact';
      this.fillMode ??= 'contact';
    } catch (error) {
      if (this.page.shown) this.warn(formText('contact_fail') + messageOf(error));
    }
  }

  private warn(message: string) {
    showFloatingSnack(message, { seconds: 3 });
  }

  validateProspectForm(): boolean {
    const { full_name, phone, age } = this.fields;
    const errors: typeof this.errors = {};
    if (!full_name.trim()) errors.full_name = formText('e_name');
    if (!phone.trim()) errors.phone = formText('e_phone');
    else if (phoneDigits(phone).length < 9 || phoneDigits(phone).length > 15) errors.phone = formText('e_phone_bad');
    if (!this.keepsAppointment) {
      const appointment = dateOf(this.appointment);
      if (!this.appointment.date) errors.date = formText('e_date');
      if (!this.appointment.time) errors.time = formText('e_time');
      if (appointment && !isAhead(appointment)) errors.time = formText('e_past');
    }
    const { least, most } = prospectFields.age;
    if (age.trim() && !(/^\d+$/.test(age.trim()) && Number(age) >= least && Number(age) <= most))
      errors.age = formText('e_age');
    this.errors = errors;
    return Object.keys(errors).length === 0 && !this.duplicate.mine;
  }

  duplicateWarningText(match: DuplicateMatch, whose: 'dup_mine' | 'dup_team'): string {
    const { fullName, ownerName, created } = match;
    return formText(whose, { name: fullName, owner: ownerName, date: created ? formatShortDate(created) : '' });
  }

  /** The appointment as it travels in front of the notes. */
  private get tag(): string {
    const [appointmentDate, altDate] = [this.appointment, this.alternative].map(dateOf);
    return buildAppointmentTag({ appointmentDate, altDate, meetingType: this.meetingType }, '');
  }

  /** All that the form holds, by the server's names. */
  private get entered(): Json {
    const trimmed = Object.fromEntries(Object.entries(this.fields).map(([key, text]) => [key, text.trim()]));
    const [at, alternative] = [this.appointment, this.alternative].map((moment) => {
      const date = dateOf(moment);
      return date ? wallClock(date) : '';
    });
    return {
      ...trimmed,
      phone: normalizePhone(this.fields.phone),
      gender: this.gender,
      source: this.source,
      appointment_date: at,
      alt_date: alternative,
      meeting_type: this.meetingType,
    };
  }

  /** A new prospect, with the appointment in front of the notes. */
  private get body(): Json {
    const { meeting_type, ...entered } = this.entered;
    return { ...entered, notes: this.tag + entered.notes, followup_date: entered.appointment_date };
  }

  private send(): Promise<unknown> {
    const { id } = this.page.props.prospect ?? {};
    return this.opened ? this.opened.edit.send((changes) => saveProspect(changes, id)) : this.adding.add(saveProspect);
  }

  async saveProspectForm() {
    if (this.saving.busy || !this.isReady) return;
    this.keepOnePhone();
    if (!this.validateProspectForm()) {
      const { mine } = this.duplicate;
      return this.warn(mine ? this.duplicateWarningText(mine, 'dup_mine') : formText('e_fill'));
    }
    const { prospect } = this.page.props;
    const accepted = await this.saving.run(this.send);
    if (!accepted) this.takeRefusal(this.saving.errors);
    if (!this.page.shown || !accepted) return;
    this.kept?.end(); // the page still asks who comes next
    if (prospect) {
      showFloatingSnack(formText('updated'), { seconds: 3 });
      return this.page.close(true);
    }
    const { route, prefill: filled } = this.page.props;
    const name = this.fields.full_name.trim();
    const next = await showNextStepSheet(name, dateOf(this.appointment) as Date, !route && !!filled?.rest);
    if (!this.page.shown) return;
    if (!next || !route) return this.page.close(next ?? true);
    const prefill = next === 'contact' ? await prefillFromContact().catch(() => undefined) : undefined;
    await navigator.replace('prospects/ProspectFormScreen', { prefill, route });
  }

  /** The server's words stand at the fields that it names, and over the button only where one of them has no place. */
  private takeRefusal(refused: Json) {
    if (refused.duplicate) void this.runPhoneDuplicateCheck();
    if (refused.appointment_date) this.errors.time = toText(refused.appointment_date);
    for (const field of typedNames) if (refused[field]) this.errors[field] = toText(refused[field]);
    const marked = Object.keys(this.errors).length;
    if (marked && marked === Object.keys(refused).length) this.saving.error = '';
  }
}
