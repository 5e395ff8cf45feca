import { ApiException } from '../core/api';
import { appLanguage, type Language, setAppLanguage } from '../core/language';
import type { Page } from '../core/page';
import { login } from '../core/session';

export class LoginPageState {
  identifier = '';
  password = '';
  busy = false;
  errorMessage = '';
  lang: Language = appLanguage.code;

  constructor(readonly page: Page) {}

  switchLoginLanguage(code: Language) {
    this.lang = code;
    setAppLanguage(code);
  }

  /** The role of the member who is now signed in, or nothing; then `errorMessage` says why. */
  async submitLogin(): Promise<string | undefined> {
    if (this.busy) return undefined;
    const identifier = this.identifier.trim();
    if (!identifier || !this.password) {
      this.errorMessage = 'Please enter email/username and password.';
      return undefined;
    }
    this.busy = true;
    this.errorMessage = '';
    try {
      return (await login(identifier, this.password)).role;
    } catch (error) {
      this.errorMessage = error instanceof ApiException ? error.message : 'Something went wrong. Please try again.';
      this.busy = false;
      return undefined;
    }
  }
}
