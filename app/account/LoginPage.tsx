/*
 * Draws the login form and decides where a successful login leads. The fields write into
 * `LoginPageState`, submitting runs its `submitLogin`, and the role that comes back goes along to
 * the home screen. While `apiClient` counts as logged in but has no current user, the page also
 * shows an offline notice and, if tickets are stored on the device, a way to them.
 */
import CloudOff from '~icons/ic/round-cloud-off';
import ErrorIcon from '~icons/ic/round-error';
import Info from '~icons/ic/round-info';
import Lock from '~icons/ic/round-lock';
import Person from '~icons/ic/round-person';
import PersonAdd from '~icons/ic/round-person-add';
import TrendingUp from '~icons/ic/round-trending-up';
import logo from '../assets/images/logo.png';
import { apiClient } from '../core/api';
import { navigator } from '../core/navigator';
import { screen } from '../core/page';
import { readStored } from '../core/saves';
import { preferences } from '../platform/preferences';
import { Button } from '../ui/Button';
import { ErrorNote } from '../ui/ErrorNote';
import { Field } from '../ui/Field';
import { typedIn } from '../ui/fieldsIn';
import { EntranceFrame } from './EntranceFrame';
import css from './LoginPage.module.css';
import { LoginPageState } from './LoginPage.state';
import { loginText } from './LoginPage.texts';
import { PasswordField } from './PasswordField';
import { askedCode } from './recovery';

/** The member whose session still holds has saved something that is not through. */
const hasUnsent = () =>
  readStored().some(({ member, refused }) => member === preferences.number('last_member') && !refused);

export default screen(LoginPageState, ({ state }) => {
  // Names the language explicitly, so the texts follow `state.lang`, which the language switch
  // sets.
  const text = (key: keyof typeof loginText.words) => loginText.in(state.lang, key);
  const signIn = async () => {
    const role = await state.submitLogin();
    // No role means that the login failed or was given up; the state has then already set any
    // message.
    if (!role) return;
    // Read after the login has been awaited, so `shown` tells whether the member is still on this
    // page now.
    const { props, shown, close } = state.page;
    // Three ways on. A page opened without a member gives its place to home. If the session of
    // member 7 had ended and 7 signs in again, the page just closes and 7 is back where the work
    // broke off. If member 9 signs in instead, or the page is no longer shown, everything is reset
    // to home, because the pages below belong to another session.
    if (shown && !props.member) await navigator.replace('home/HomeScreen', { role });
    else if (shown && props.member === apiClient.currentUser?.id) close();
    else await navigator.reset('home/HomeScreen', { role });
  };
  return (
    <EntranceFrame page={state.page} language={state.lang} onLanguage={state.switchLoginLanguage}>
      <h1 class={css.title}>{text('login')}</h1>
      {apiClient.isLoggedIn && !apiClient.currentUser && (
        <p class={css.offline} role="status">
          <CloudOff /> {text('offline')} {hasUnsent() && text('unsent')}
        </p>
      )}
      {apiClient.isLoggedIn && !apiClient.currentUser && preferences.text('my_tickets') && (
        <Button
          kind="outline"
          class={css.tickets}
          onClick={() => void navigator.push('events/MyTicketsScreen', { tab: 'tickets' })}
        >
          {text('tickets')}
        </Button>
      )}
      <span class={css.logo}>
        <TrendingUp />
        <img src={logo} alt="" width="110" height="110" onError={(event) => (event.currentTarget.hidden = true)} />
      </span>
      <b class={css.name}>Quorvella Pro</b>
      <p class={css.tagline}>{text('tagline')}</p>
      <form
        class={css.form}
        onSubmit={(event) => {
          // Without this the browser would send the form itself and load the page anew.
          event.preventDefault();
          void signIn();
        }}
      >
        <Field
          label={text('emailOrUsername')}
          placeholder={text('emailHint')}
          icon={<Person />}
          inputMode="email"
          autocomplete="username"
          autoCapitalize="none"
          spellcheck={false}
          enterKeyHint="next"
          onKeyDown={(event) => {
            // Enter moves on to the password only while that is empty. Once it is filled in, the
            // key is left alone and submits the form.
            if (event.key !== 'Enter' || state.password) return;
            event.preventDefault();
            // Finds the field by the `autocomplete` value set on the password field below. If that
            // changed, Enter would do nothing here, since its default is already prevented.
            event.currentTarget.form?.querySelector<HTMLInputElement>('[autocomplete=current-password]')?.focus();
          }}
          {...typedIn(state, 'identifier')}
        />
        <PasswordField
          label={text('password')}
          icon={<Lock />}
          autocomplete="current-password"
          enterKeyHint="go"
          {...typedIn(state, 'password')}
        />
        <ErrorNote icon={<ErrorIcon />}>{state.errorMessage}</ErrorNote>
        <button type="button" class={css.forgot} onClick={() => void navigator.push('account/ForgotPasswordPage')}>
          {text(askedCode() ? 'enterCode' : 'forgotPassword')}
        </button>
        <Button kind="primary" type="submit" busy={state.busy}>
          {!state.busy && text('signIn')}
        </Button>
        <p class={css.notice}>
          <Info /> {text('infoNotice')}
        </p>
        <div class={css.join}>
          {text('noAccount')}
          <Button kind="outline" icon={<PersonAdd />} onClick={() => void navigator.push('account/SignUpPage')}>
            {text('createAccount')}
          </Button>
        </div>
      </form>
    </EntranceFrame>
  );
});
