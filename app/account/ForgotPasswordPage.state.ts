import { isEmail, newPasswordProblem } from '../../common/account/accountRules';
import { toText, wholeNumber } from '../../common/json';
import { ApiException, apiPost } from '../core/api';
import { textOf } from '../core/language';
import { Saving } from '../core/loading';
import type { Page } from '../core/page';
import { phoneKey } from '../core/session';
import { recoveryText } from './ForgotPasswordPage.texts';
import { askedCode, forgetAskedCode, keepAskedCode } from './recovery';

/** 0 (weak) to 3 (strong); it informs only. */
export function passwordStrength(password: string): number {
  const letterAndDigit = /\p{L}/u.test(password) && /\d/.test(password);
  const more = /[^\p{L}\d]/u.test(password) || password.length >= 12;
  return Number(password.length >= 8) + Number(letterAndDigit) + Number(more);
}

export class ForgotPasswordPageState {
  /** 0 e-mail, 1 code, 2 new password, 3 done. */
  step = 0;
  email = '';
  code = '';
  /** Of the code: more while others ask for codes in this member's name. */
  digits = 6;
  password = '';
  confirm = '';
  infoMessage = '';
  resendSeconds = 0;
  /** With which this phone tries the codes that it has asked for, the newest first. */
  private keys = [''];
  readonly request = new Saving();
  private resendTimer: ReturnType<typeof setInterval> | undefined;

  constructor(readonly page: Page) {
    page.hasStepBack = () => this.step === 1 || this.step === 2;
    page.beforeBack = () => this.stepBack();
    page.onClose(() => clearInterval(this.resendTimer));
    const asked = askedCode();
    if (asked) Object.assign(this, { step: 1, email: asked.email, digits: asked.digits, keys: asked.keys });
  }

  get recoveryEmail() {
    return this.email.trim().toLowerCase();
  }

  private refuse(error: string) {
    this.request.error = error;
  }

  private runRecoveryCall(work: () => Promise<unknown>) {
    this.infoMessage = '';
    return this.request.run(work);
  }

  async sendResetCode() {
    const email = this.recoveryEmail;
    if (!email) return this.refuse(recoveryText('emailMissing'));
    if (!isEmail(email)) return this.refuse(recoveryText('emailWrong'));
    const isSent = await this.runRecoveryCall(async () => {
      const answer = await apiPost('/v1/auth/forgot_password.php', { email }, { passing: true });
      const before = askedCode();
      this.digits = wholeNumber(answer.digits);
      this.keys = [toText(answer.key), ...(before?.email === email ? before.keys.slice(0, 2) : [])];
      keepAskedCode({ email, digits: this.digits, keys: this.keys, at: Date.now() });
    });
    if (!isSent) return;
    this.step = 1;
    this.code = '';
    this.infoMessage = recoveryText('codeSent', { email });
    this.startResendCountdown();
  }

  /** The mail that the member reads may be an earlier one than the last. */
  private tryCode(body: object) {
    const { recoveryEmail: email, code, keys } = this;
    return this.runRecoveryCall(async () => {
      for (const key of keys)
        try {
          await apiPost('/v1/auth/reset_password.php', { email, code, key, ...body }, { passing: true });
          this.keys = [key, ...keys.filter((other) => other !== key)];
          return;
        } catch (error) {
          const isOther = error instanceof ApiException && error.statusCode === 400 && !error.errors;
          if (!isOther || key === keys.at(-1)) throw error;
        }
    });
  }

  /** Counts by the clock: the timer may stand still while the member looks for the code in another app. */
  private startResendCountdown() {
    clearInterval(this.resendTimer);
    const end = Date.now() + 60_000;
    this.resendSeconds = 60;
    this.resendTimer = setInterval(() => {
      this.resendSeconds = Math.max(0, Math.ceil((end - Date.now()) / 1000));
      if (!this.resendSeconds) clearInterval(this.resendTimer);
    }, 1000);
  }

  /** A whole code is checked at once. */
  typeCode(text: string) {
    const before = this.code;
    this.code = text.replace(/\D/g, '').slice(0, this.digits);
    if (this.code.length === this.digits && this.code !== before && !this.request.busy) void this.verifyResetCode();
  }

  async verifyResetCode() {
    if (this.code.length !== this.digits) return this.refuse(recoveryText('codeShort', { digits: this.digits }));
    const right = await this.tryCode({ verify_only: true });
    if (this.step !== 1) return; // went back meanwhile
    if (right) this.step = 2;
    else if (this.request.status) this.code = '';
  }

  async saveNewPassword() {
    const { password, confirm } = this;
    const problem = newPasswordProblem(password, this.recoveryEmail);
    if (problem) return this.refuse(textOf(problem));
    if (password !== confirm) return this.refuse(recoveryText('passwordsDiffer'));
    const done = await this.tryCode({ password, confirm_password: confirm, phone_key: phoneKey() });
    const { status, errors } = this.request;
    if (done) {
      this.step = 3;
      forgetAskedCode();
    }
    // Nothing is wrong with the password: the code holds no more, and a new one is asked for where it is typed.
    else if (status === 400 && !Object.keys(errors).length) [this.step, this.code] = [1, ''];
  }

  /** True when it went back from the code or the new password, so that the page stays. */
  stepBack(): boolean {
    if (!this.page.hasStepBack()) return false;
    this.step--;
    this.refuse('');
    this.infoMessage = '';
    return true;
  }
}
