/*
 * Holds the answers and the current step of a questionnaire, checks the later steps and sends
 * everything at the end. Each check either moves on to the next step or records the first thing
 * that is wrong and shows it in the language chosen for the questionnaire. A "no" to a question
 * sets a rejection that also turns off stepping back, until the questions are reset. The last step
 * is reached only when the server has accepted the entry.
 */
import { wallClock } from '../../common/clock';
import { isPhone } from '../../common/phones';
import { buildAppointmentTag } from '../../common/prospects/appointmentMarker';
import { intakeQuestions } from '../../common/prospects/intakeQuestions';
import type { Language } from '../../common/words';
import { apiPost } from '../core/api';
import { combineDateAndTime } from '../core/dates';
import { Edit } from '../core/Edit';
import { speakOn } from '../core/language';
import { Saving } from '../core/loading';
import type { Page } from '../core/page';
import { showFailure, showFloatingSnack } from '../core/snack';
import { intakeText } from './ProspectIntakeScreen.texts';

type TextKey = Parameters<typeof intakeText>[0];

/**
 * The questionnaire that an invited person fills in: welcome (1), questions (2), the person (3), appointment (4), dream
 * and challenge (5), thanks (6). All that was entered stays while the page is open.
 */
export class ProspectIntakeScreenState {
  intakeLanguage: Language = 'am';
  intakeStep = 1;
  intakeRejected = false;
  /** By the question's place: true for yes. */
  intakeAnswers: Record<number, boolean> = {};
  fullName = '';
  phone = '';
  email = '';
  city = '';
  country = 'Ethiopia';
  /** Nobody has to say these. */
  education = '';
  occupation = '';
  gender: '' | 'M' | 'F' = '';
  date = '';
  time = '';
  altDate = '';
  altTime = '';
  dream = '';
  challenge = '';
  /** The field that keeps the step from going on, and what it needs. */
  wrong: { field: string; key: TextKey } | undefined = undefined;
  readonly sending = new Saving();
  /**
   * Kept as long as the state, so a second try after a failure goes through the same `Edit` as the
   * first.
   */
  private readonly adding = new Edit();

  constructor(readonly page: Page<{ userId?: string | undefined }>) {}

  get appointment(): Date | undefined {
    return combineDateAndTime(this.date, this.time);
  }
  /**
   * A question without an answer is undefined here and counts as not yes.
   */
  get allYes(): boolean {
    return intakeQuestions.every((_, place) => this.intakeAnswers[place]);
  }

  /**
   * A later yes to the same question doesn't lift the rejection; only `resetIntake` does.
   */
  answerIntakeQuestion(place: number, yes: boolean) {
    this.intakeAnswers[place] = yes;
    if (!yes) this.intakeRejected = true;
  }

  /**
   * Clears the answers but not the person's details, which are still filled in on the next round.
   */
  resetIntake() {
    this.intakeRejected = false;
    this.intakeAnswers = {};
    this.intakeStep = 1;
  }

  /** The phone's back button takes a step back too. */
  start() {
    speakOn(this.page, () => this.intakeLanguage);
    // True for steps 2 to 5: the welcome has nothing before it, and after the thanks the entry has
    // already been sent.
    this.page.hasStepBack = () => this.intakeStep > 1 && this.intakeStep < 6 && !this.intakeRejected;
    // Asked before the step changes: going from 2 to 1 must still return true, though
    // `hasStepBack` is false afterwards. True means that the step back was taken inside the page.
    this.page.beforeBack = () => {
      const inside = this.page.hasStepBack();
      if (inside) this.intakeStep--;
      return inside;
    };
  }

  private complain(key: TextKey, field = '') {
    this.wrong = { field, key };
    showFloatingSnack(intakeText.in(this.intakeLanguage, key), { seconds: 3 });
  }

  validatePersonalStep() {
    const { email } = this;
    this.wrong = undefined;
    if (this.fullName.trim().length < 3) this.complain('err_required', 'fullName');
    else if (!isPhone(this.phone)) this.complain('err_phone', 'phone');
    else if (email && !(email.includes('@') && email.includes('.'))) this.complain('err_email', 'email');
    else this.intakeStep = 4;
  }

  validateAppointmentStep() {
    // No field is named here, so `wrong.field` is empty and only the message tells what is
    // missing.
    if (!this.appointment) this.complain('err_appointment');
    else if (this.appointment.getTime() < Date.now()) this.complain('err_past');
    else this.intakeStep = 5;
  }

  async submitIntake() {
    this.wrong = undefined;
    for (const field of ['dream', 'challenge'] as const)
      if (this[field].trim().length < 5) return this.complain('err_required', field);
    const language = this.intakeLanguage;
    const { appointment } = this;
    const alternative = combineDateAndTime(this.altDate, this.altTime);
    // Stays undefined without an appointment, and then both dates are left out of the body.
    // Otherwise the appointment and the follow-up get the same time.
    const at = appointment && wallClock(appointment);
    // Answers go out as words in the chosen language, with a question left open sent as "no".
    const body = {
      sponsor_user_id: this.page.props.userId ?? '',
      full_name: this.fullName.trim(),
      phone: this.phone.trim(),
      email: this.email.trim(),
      city: this.city.trim(),
      country: this.country,
      gender: this.gender,
      education: this.education,
      occupation: this.occupation,
      dream: this.dream.trim(),
      challenge: this.challenge.trim(),
      ...(at && { appointment_date: at, followup_date: at }),
      ...(alternative && { alt_date: wallClock(alternative) }),
      notes: buildAppointmentTag({ appointmentDate: appointment, altDate: alternative, meetingType: '' }, ''),
      answers: intakeQuestions.map((question, place) => ({
        q: question[language],
        a: intakeText.in(language, this.intakeAnswers[place] ? 'yes' : 'no'),
      })),
      lang: language,
    };
    const accepted = await this.sending.run(() =>
      this.adding.add((told) => apiPost('/v1/public/prospect_create.php', told, { language }), body),
    );
    // Whoever left the page while it was sending gets neither the thanks nor an error on another
    // screen.
    if (!this.page.shown) return;
    if (accepted) this.intakeStep = 6;
    else if (this.sending.error) showFailure(`Error: ${this.sending.error}`);
  }
}
