import { isEmail, isHandle, newPasswordProblem } from '../../../common/account/accountRules';
import { signUpFields } from '../../../common/account/profile';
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
import { meantEmail } from './meantEmail';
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
  rank: signUpFields.rank.otherwise as string,
};
type TypedField = keyof typeof nothingTyped;

/** Where the form shows what the server refuses. */
const places: Record<string, { step: number; field: TypedField | 'password' | 'confirm' }> = {
  referral_code: { step: 0, field: 'code' },
  full_name: { step: 1, field: 'firstName' },
  handle: { step: 1, field: 'username' },
  phone: { step: 1, field: 'phone' },
  gender: { step: 1, field: 'gender' },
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
  private askedEmail = '';
  /** The fields that keep their step from going on, and what each needs. */
  wrong: Record<string, string> = {};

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
    delete this.wrong[field];
    this.sending.error = '';
    this.keep();
  }
  typePassword(field: 'password' | 'confirm', text: string) {
    this[field] = text;
    delete this.wrong.password;
    delete this.wrong.confirm;
  }
  agree(field: 'terms' | 'rules', agreed: boolean) {
    this[`${field}Accepted`] = agreed;
    delete this.wrong[field];
  }
  private keep() {
    preferences.set('sign_up', JSON.stringify({ typed: this.typed, clientId: this.clientId, at: Date.now() }));
  }

  /** The field keeps what was typed: a phone's keyboard doubles letters that are changed while it composes a word. */
  typeUsername(text: string) {
    this.type('username', text);
    if (/[^a-z0-9_.-]/.test(this.username)) this.wrong.username = signUpText('usernameWrong');
  }
  get username(): string {
    return this.typed.username.trim().toLowerCase();
  }

  /** Where the e-mail looks mistyped. */
  get emailQuestion(): string | undefined {
    const email = meantEmail(this.typed.email);
    return email && signUpText('meant', { email });
  }
  takeMeantEmail() {
    this.type('email', meantEmail(this.typed.email) ?? this.typed.email);
  }

  /** Looked up as soon as it can be whole. */
  typeCode(text: string) {
    this.type('code', text);
    this.sponsor = undefined;
    this.question++;
    this.searching = false;
    this.searchError = '';
    if (text.replace(/[^\p{L}\d]/gu, '').length >= 8) void this.findSponsor();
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
        this.wrong = { code: error.message };
      } else this.searchError = messageOf(error);
      return false;
    } finally {
      if (isLatest()) this.searching = false;
    }
  }

  chooseLanguage(code: Language) {
    setAppLanguage(code);
    this.wrong = {};
    if (this.sponsor) void this.findSponsor();
  }

  /** Marks which of these fields need something, all at once; what is said of other steps' fields stays. */
  private areRight(fields: Record<string, string | false | undefined>): boolean {
    const all = Object.entries({ ...this.wrong, ...fields }).filter(([, text]) => text);
    this.wrong = Object.fromEntries(all) as Record<string, string>;
    return !Object.values(fields).some(Boolean);
  }

  private isPersonRight(): boolean {
    const { username, password, confirm } = this;
    const { firstName, lastName, phone, gender } = this.typed;
    return this.areRight({
      firstName: !firstName.trim() && signUpText('firstNameMissing'),
      lastName: !lastName.trim() && signUpText('lastNameMissing'),
      username: username.length < 3 ? signUpText('usernameShort') : !isHandle(username) && signUpText('usernameWrong'),
      phone: !isPhone(phone) && signUpText('phoneMissing'),
      gender: !gender && signUpText('missing'),
      password: this.passwordProblem(),
      confirm: password !== confirm && signUpText('passwordsDiffer'),
    });
  }

  private passwordProblem(): string | undefined {
    const { firstName, lastName, username, phone, email } = this.typed;
    const known = `${firstName} ${lastName} ${username} ${email} ${phoneMatchKey(phone)}`;
    const problem = newPasswordProblem(this.password, known);
    return problem && textOf(problem);
  }

  private isReachRight(): boolean {
    const { email, country, city } = this.typed;
    // It refuses nothing: who goes on with the same address has answered.
    const question = this.askedEmail !== email && this.emailQuestion;
    this.askedEmail = email;
    const isRight = this.areRight({
      email: isEmail(email.trim()) ? question : signUpText('emailWrong'),
      country: !country.trim() && signUpText('countryMissing'),
      city: !city.trim() && signUpText('cityMissing'),
    });
    // It may be the name in the e-mail, which is known only now.
    if (!isRight || this.areRight({ password: this.passwordProblem() })) return isRight;
    this.step = 1;
    return false;
  }

  private isAgreed(): boolean {
    const { agreements = [], asTrainee } = this.sponsor ?? {};
    const rules = agreements.includes(asTrainee ? 'trainee' : 'ibo');
    return this.areRight({
      terms: agreements.includes('terms') && !this.termsAccepted && signUpText('termsMissing'),
      rules: rules && !this.rulesAccepted && signUpText(asTrainee ? 'traineeRulesMissing' : 'iboRulesMissing'),
    });
  }

  /** The sponsor is asked for again where that has failed; only the first and the last step wait for the answer. */
  async next() {
    if (this.sending.busy) return;
    this.sending.error = '';
    const { step } = this;
    if (step === 0 && !this.areRight({ code: !this.typed.code.trim() && signUpText('missing') })) return;
    if (step === 1 && !this.isPersonRight()) return;
    if (step === 2 && !this.isReachRight()) return;
    if (step === 1 || step === 2) {
      this.step++;
      if (!this.sponsor && !this.searching) void this.findSponsor();
      return;
    }
    if (!this.sponsor && !(await this.findSponsor())) return;
    if (this.step !== step) return; // went on or back meanwhile
    if (step === 0) this.step = 1;
    else if (this.isAgreed()) await this.submit();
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
    this.sending.error = '';
    return true;
  }

  private async submit() {
    const { code, firstName, lastName, phone, gender, email, country, city, rank } = this.typed;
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
          rank,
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

  /** All that the server refuses is marked, and the first step with any of it opens. */
  private showRefusal({ errors }: ApiException) {
    const refused = Object.entries(errors ?? {}).flatMap(([name, text]) => {
      const place = places[name];
      return place ? [{ ...place, text: toText(text) }] : [];
    });
    if (!refused.length) return;
    this.step = Math.min(...refused.map(({ step }) => step));
    this.areRight(Object.fromEntries(refused.map(({ field, text }) => [field, text])));
  }
}
