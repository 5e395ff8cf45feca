import ErrorIcon from '~icons/ic/round-error';
import Lock from '~icons/ic/round-lock';
import Person from '~icons/ic/round-person';
import Visibility from '~icons/ic/round-visibility';
import VisibilityOff from '~icons/ic/round-visibility-off';
import { Button } from '../core/Button';
import { Field } from '../core/Field';
import look from '../core/look.module.css';
import { navigator } from '../core/navigator';
import { screen } from '../core/page';
import css from './LoginPage.module.css';
import { LoginPageState } from './LoginPage.state';
import { loginText } from './LoginPage.texts';

export default screen(LoginPageState, ({ state }) => {
  const text = (key: keyof typeof loginText.words) => loginText.in(state.lang, key);
  const signIn = async () => {
    const role = await state.submitLogin();
    if (role && state.page.shown) await navigator.replace('home/HomeScreen', { role });
  };
  return (
    <div class={css.page}>
      <h1>Quorvella Pro</h1>
      <p>{text('tagline')}</p>
      <form
        class={css.form}
        onSubmit={(event) => {
          event.preventDefault();
          void signIn();
        }}
      >
        <Field
          label={text('emailOrUsername')}
          placeholder={text('emailHint')}
          icon={<Person />}
          type="text"
          inputMode="email"
          autocomplete="username"
          autoCapitalize="none"
          value={state.identifier}
          onText={(value) => (state.identifier = value)}
        />
        <Field
          label={text('password')}
          placeholder="••••••••"
          icon={<Lock />}
          type={state.showPassword ? 'text' : 'password'}
          autocomplete="current-password"
          value={state.password}
          onText={(value) => (state.password = value)}
          end={
            <button
              type="button"
              class={look.tool}
              aria-label={text('password')}
              aria-pressed={state.showPassword}
              onClick={() => (state.showPassword = !state.showPassword)}
            >
              {state.showPassword ? <Visibility /> : <VisibilityOff />}
            </button>
          }
        />
        {state.errorMessage && (
          <p class={look.note} role="alert">
            <ErrorIcon /> {state.errorMessage}
          </p>
        )}
        <Button kind="primary" type="submit" busy={state.busy}>
          {text('signIn')}
        </Button>
      </form>
    </div>
  );
});
