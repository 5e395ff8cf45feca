import { isEmail, isHandle, newPasswordProblem } from '../../../common/account/accountRules';
import type { signUpFields } from '../../../common/account/profile';
import { type Json, toObject, toText } from '../../../common/json';
import { isPhone, phoneMatchKey } from '../../../common/phones';
import type { Language } from '../../../common/words';
import { ApiException, apiClient, apiPost, newKey } from '../../core/api';
import { followLanguage, setAppLanguage, textOf } from '../../core/language';
import { messageOf, Saving } from '../../core/loading';
import { navigator } from '../../core/navigator';
import type { Page } from '../../core/page';
import { login, phoneKey } from '../../core/session';
import { staysWhileSaving } from '../../core/staysWhileSaving';
import { preferences } from '../../platform/preferences';
import { signUpText } from './SignUpPage.texts';

interface Props {
  /** From an invitation: whose it is, and into which leg. */
  referralCode?: string | undefined;
  language?: string | undefined;
}

/** Whom the code belongs to, and what the newcomer becomes there. */
const parseSponsor = (json: Json) => ({
  name: toText(json.sponsor_name),
  role: toText(json.sponsor_role),
  leg: toText(json.leg_name),
  asTrainee: json.role === 'trainee',
  /** What there is to read and to agree to. */
  agreements: (Array.isArray(json.agreements) ? json.agreements : []).map(toText),
});

const nothingTyped = {
  code: '',
  firstName: '',
  lastName: '',
  username: '',
  phone: '',
  gender: '' as '' | 'M' | 'F',
  email: '',
  country: 'Ethiopia',
  city: '',
};
type TypedField = keyof typeof nothingTyped;

/** Where the form shows what the server refuses. */
const places: Record<string, { step: number; field: TypedField | 'password' | 'confirm' }> = {
  referral_code: { step: 0, field: 'code' },
  full_name: { step: 1, field: 'firstName' },
  handle: { step: 1, field: 'username' },
  phone: { step: 1, field: 'phone' },
  password: { step: 1, field: 'password' },
  confirm_password: { step: 1, field: 'confirm' },
  email: { step: 2, field: 'email' },
  country: { step: 2, field: 'country' },
  city: { step: 2, field: 'city' },
};

/** What was typed, without passwords, outlives a reload, but not for long: the next one on this phone may be another. */
function keptBefore(): { typed?: object; clientId?: string } {
  const { at = 0, ...kept } = JSON.parse(preferences.text('sign_up') ?? '{}');
  if (at > Date.now() - 3_600_000) return kept;
  preferences.remove('sign_up');
  return {};
}

/** The invitation's code (0), the person (1), where they are reached (2), the summary (3), and the welcome (4). */
export class SignUpPageState {
  step = 0;
  typed: typeof nothingTyped;
  password = '';
  confirm = '';
  termsAccepted = false;
  rulesAccepted = false;
  /** The field that keeps the step from going on, and what it needs. */
  wrong: { field: string; text: string } | undefined = undefined;

  sponsor: ReturnType<typeof parseSponsor> | undefined = undefined;
  searching = false;
  searchError = '';
  /** Only the answer to the latest question counts. */
  private question = 0;

  readonly sending = new Saving();
  /** Sent again after an answer that was lost, it is the same account. */
  private readonly clientId: string;
  /** A member has signed somebody up on their phone, and stays signed in. */
  isOthersPhone = false;

  constructor(readonly page: Page<Props>) {
    const { referralCode, language } = page.props;
    followLanguage(language);
    const { typed, clientId = newKey() } = keptBefore();
    this.typed = { ...nothingTyped, ...typed };
    this.clientId = clientId;
    if (referralCode) this.typed.code = referralCode;
    if (this.typed.code) this.step = 1;
    page.hasStepBack = () => this.step > 0;
    page.beforeBack = () => staysWhileSaving(this.sending) || this.stepBack();
  }

  start() {
    if (this.typed.code) return this.findSponsor();
  }

  type<Field extends TypedField>(field: Field, text: (typeof nothingTyped)[Field]) {
    this.typed[field] = text;
    this.wrong = undefined;
    this.sending.error = '';
    this.keep();
  }
  private keep() {
    preferences.set('sign_up', JSON.stringify({ typed: this.typed, clientId: this.clientId, at: Date.now() }));
  }

  /** The field keeps what was typed: a phone's keyboard doubles letters that are changed while it composes a word. */
  typeUsername(text: string) {
    this.type('username', text);
    if (/[^a-z0-9_.-]/.test(this.username)) this.complain('username', signUpText('usernameWrong'));
  }
  get username(): string {
    return this.typed.username.trim().toLowerCase();
  }

  /** Looked up as soon as it can be whole. */
  typeCode(text: string) {
    this.type('code', text);
    this.sponsor = undefined;
    this.question++;
    this.searching = false;
    this.searchError = '';
    if (text.trim().length >= 8) void this.findSponsor();
  }

  async findSponsor(): Promise<boolean> {
    const question = ++this.question;
    const isLatest = () => question === this.question && this.page.shown;
    this.searching = true;
    this.searchError = '';
    try {
      const { data } = await apiPost(
        '/v1/auth/referral_check.php',
        {
          referral_code: this.typed.code.trim().toUpperCase(),
        },
        { passing: true },
      );
      if (!isLatest()) return false;
      this.sponsor = parseSponsor(toObject(data));
      return true;
    } catch (error) {
      if (!isLatest()) return false;
      if (error instanceof ApiException && error.statusCode === 404) {
        this.sponsor = undefined;
        this.step = 0;
        this.complain('code', error.message);
      } else this.searchError = messageOf(error);
      return false;
    } finally {
      if (isLatest()) this.searching = false;
    }
  }

  chooseLanguage(code: Language) {
    setAppLanguage(code);
    this.wrong = undefined;
    if (this.sponsor) void this.findSponsor();
  }

  private complain(field: string, text: string): false {
    this.wrong = { field, text };
    return false;
  }

  private validatePerson(): boolean {
    const { username } = this;
    const { firstName, lastName, phone, gender } = this.typed;
    if (!firstName.trim()) return this.complain('firstName', signUpText('firstNameMissing'));
    if (!lastName.trim()) return this.complain('lastName', signUpText('lastNameMissing'));
    if (username.length < 3) return this.complain('username', signUpText('usernameShort'));
    if (!isHandle(username)) return this.complain('username', signUpText('usernameWrong'));
    if (!isPhone(phone)) return this.complain('phone', signUpText('phoneMissing'));
    if (!gender) return this.complain('gender', signUpText('missing'));
    if (!this.validatePassword()) return false;
    return this.password === this.confirm || this.complain('confirm', signUpText('passwordsDiffer'));
  }

  private validatePassword(): boolean {
    const { firstName, lastName, username, phone, email } = this.typed;
    const known = `${firstName} ${lastName} ${username} ${email} ${phoneMatchKey(phone)}`;
    const problem = newPasswordProblem(this.password, known);
    return !problem || this.complain('password', textOf(problem));
  }

  private validateReach(): boolean {
    const { email, country, city } = this.typed;
    if (!isEmail(email.trim())) return this.complain('email', signUpText('emailWrong'));
    if (!country.trim()) return this.complain('country', signUpText('countryMissing'));
    if (!city.trim()) return this.complain('city', signUpText('cityMissing'));
    // It may be the name in the e-mail, which is known only now.
    if (this.validatePassword()) return true;
    this.step = 1;
    return false;
  }

  private validateAgreement(): boolean {
    const { agreements = [], asTrainee } = this.sponsor ?? {};
    if (agreements.includes('terms') && !this.termsAccepted) return this.complain('terms', signUpText('termsMissing'));
    if (!agreements.includes(asTrainee ? 'trainee' : 'ibo') || this.rulesAccepted) return true;
    return this.complain('rules', signUpText(asTrainee ? 'traineeRulesMissing' : 'iboRulesMissing'));
  }

  /** The sponsor is asked for again where that has failed; only the first and the last step wait for the answer. */
  async next() {
    if (this.sending.busy) return;
    this.wrong = undefined;
    this.sending.error = '';
    const { step } = this;
    if (step === 0 && !this.typed.code.trim()) return this.complain('code', signUpText('missing'));
    if (step === 1 && !this.validatePerson()) return;
    if (step === 2 && !this.validateReach()) return;
    if (step === 1 || step === 2) {
      this.step++;
      if (!this.sponsor && !this.searching) void this.findSponsor();
      return;
    }
    if (!this.sponsor && !(await this.findSponsor())) return;
    if (this.step !== step) return; // went on or back meanwhile
    if (step === 0) this.step = 1;
    else if (this.validateAgreement()) await this.submit();
  }

  /** Or the login page, where the account is there and only signing in has failed. */
  openHome() {
    const { currentUser } = apiClient;
    if (currentUser) void navigator.reset('home/HomeScreen', { role: currentUser.role });
    else location.assign('/');
  }

  /** True when it went a step back, so that the page stays; from the welcome it only goes on. */
  stepBack(): boolean {
    if (this.step === 0) return false;
    if (this.step === 4) {
      this.openHome();
      return true;
    }
    this.step--;
    this.wrong = undefined;
    this.sending.error = '';
    return true;
  }

  private async submit() {
    const { code, firstName, lastName, phone, gender, email, country, city } = this.typed;
    const { username, password, confirm } = this;
    this.keep();
    const accepted = await this.sending.run(async () => {
      try {
        const newcomer = {
          full_name: `${firstName.trim()} ${lastName.trim()}`,
          username,
          phone: phone.trim(),
          gender,
          email: email.trim().toLowerCase(),
          country: country.trim(),
          city: city.trim(),
        } satisfies Record<keyof typeof signUpFields, string>;
        const answer = await apiPost(
          '/v1/auth/signup_submit.php',
          {
            ...newcomer,
            referral_code: code.trim().toUpperCase(),
            client_id: this.clientId,
            password,
            confirm_password: confirm,
            phone_key: phoneKey(),
          },
          { passing: true },
        );
        this.isOthersPhone = answer.signed_in === true;
      } catch (error) {
        if (error instanceof ApiException) this.showRefusal(error);
        throw error;
      }
      // The account stands, also when this fails: then they sign in themselves. A member who helps somebody stays in.
      if (!this.isOthersPhone) await login(username, password).catch(() => {});
    });
    if (!accepted) return;
    preferences.remove('sign_up');
    this.password = this.confirm = '';
    this.step = 4;
  }

  private showRefusal({ errors, message }: ApiException) {
    const place = places[Object.keys(errors ?? {})[0] ?? ''];
    if (!place) return;
    this.step = place.step;
    this.complain(place.field, message);
  }
}
