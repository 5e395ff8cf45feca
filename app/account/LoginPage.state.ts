import { reaction } from 'mobx';
import type { Language } from '../../common/words';
import { ApiException } from '../core/api';
import { appLanguage, followLanguage, setAppLanguage } from '../core/language';
import { navigator } from '../core/navigator';
import type { Page } from '../core/page';
import { login } from '../core/session';
import { loginText } from './LoginPage.texts';
import { forgetAskedCode } from './recovery';

interface Props {
  /** Whose session has ended in the middle of something, and what the server said. */
  member?: number;
  errorMessage?: string;
  /** Of the page that led here. */
  language?: string | undefined;
}

export class LoginPageState {
  identifier = '';
  password = '';
  busy = false;
  errorMessage: string;
  lang: Language;
  private leaving = new AbortController();

  constructor(readonly page: Page<Props>) {
    this.errorMessage = page.props.errorMessage ?? '';
    followLanguage(page.props.language);
    this.lang = appLanguage.code;
    // Going back is giving up: what lies below belongs to a session.
    if (page.props.member)
      page.beforeBack = () => {
        void navigator.reset('account/LoginPage');
        return true;
      };
  }

  start() {
    this.page.onClose(reaction(() => this.page.covered, this.giveUp));
    this.page.onClose(this.giveUp);
  }

  /** Whoever has gone on to sign up, or back, isn't called away from there when the network returns. */
  private giveUp() {
    this.leaving.abort();
    this.busy = false;
  }

  switchLoginLanguage(code: Language) {
    this.lang = code;
    this.errorMessage = ''; // it stands in the language before
    setAppLanguage(code);
  }

  /** The role of the member who is now signed in, or nothing; then `errorMessage` says why. */
  async submitLogin(): Promise<string | undefined> {
    if (this.busy) return undefined;
    const identifier = this.identifier.trim();
    if (!identifier || !this.password) {
      this.errorMessage = loginText('missing');
      return undefined;
    }
    this.busy = true;
    this.errorMessage = '';
    this.leaving = new AbortController();
    const { signal } = this.leaving;
    try {
      const { role } = await login(identifier, this.password, signal);
      forgetAskedCode();
      return role;
    } catch (error) {
      if (signal.aborted) return undefined;
      this.errorMessage = error instanceof ApiException ? error.message : loginText('failed');
      this.busy = false;
      return undefined;
    }
  }
}
