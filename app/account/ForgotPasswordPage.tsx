/*
 * Draws password recovery as four screens in one shared frame: e-mail, code, new password and a
 * closing one. The state's `step` picks a row of the `steps` table, and that row gives the
 * content, the texts and the name of the state method that submitting calls. What is typed goes
 * straight into the state. Below the content stands either the request's error or, when there is
 * none, the state's info message. The closing screen submits nothing and leaves through
 * `resetToLogin`.
 */
import { useEffect, useRef } from 'preact/hooks';
import AlternateEmail from '~icons/ic/round-alternate-email';
import CheckCircle from '~icons/ic/round-check-circle';
import ErrorIcon from '~icons/ic/round-error';
import Lock from '~icons/ic/round-lock';
import LockReset from '~icons/ic/round-lock-reset';
import Mail from '~icons/ic/round-mail';
import { passwordRules } from '../../common/account/accountRules';
import { textOf } from '../core/language';
import { navigator } from '../core/navigator';
import { observer } from '../core/observer';
import { screen } from '../core/page';
import { resetToLogin } from '../core/resetToLogin';
import { Button } from '../ui/Button';
import { ErrorNote } from '../ui/ErrorNote';
import { Field } from '../ui/Field';
import css from './ForgotPasswordPage.module.css';
import { ForgotPasswordPageState, passwordStrength } from './ForgotPasswordPage.state';
import { recoveryText as text } from './ForgotPasswordPage.texts';
import { PasswordField } from './PasswordField';
import { StepsFrame } from './StepsFrame';

/**
 * Indexed by the score of `passwordStrength`, so the order counts and scores 0 to 3 each need an
 * entry. Scores 0 and 1 share a word and a colour; only the length of the bar tells them apart.
 */
const strengths = [
  { label: 'weak', colour: '#EF4444' },
  { label: 'weak', colour: '#EF4444' },
  { label: 'medium', colour: '#F59E0B' },
  { label: 'strong', colour: '#10B981' },
] as const;

interface StepProps {
  state: ForgotPasswordPageState;
}

const EmailStep = observer(({ state }: StepProps) => (
  <>
    <Field
      label={text('email')}
      placeholder="you@example.org"
      icon={<AlternateEmail />}
      type="email"
      autocomplete="email"
      value={state.email}
      onText={(value) => {
        state.email = value;
        // The error was about the address before this keystroke. While it stands it also hides the
        // info message.
        state.request.error = '';
      }}
    />
    <Button kind="primary" type="submit" busy={state.request.busy}>
      {!state.request.busy && text('sendCode')}
    </Button>
  </>
));

const CodeStep = observer(({ state }: StepProps) => {
  const field = useRef<HTMLDivElement>(null);
  // The message doubles as the sign that a code is on its way: the effect runs again whenever it
  // changes, and an empty one moves no focus.
  const codeSent = state.infoMessage;
  useEffect(() => {
    const timer = setTimeout(() => codeSent && field.current?.querySelector('input')?.focus(), 300);
    // Leaving the step, or a new message within the 300 ms, drops the waiting timer, so an
    // outdated one can't take the focus.
    return () => clearTimeout(timer);
  }, [codeSent]);
  return (
    <>
      <p class={css.address}>{state.recoveryEmail}</p>
      <div ref={field}>
        <Field
          class={`${css.code} ${state.digits > 6 ? css.long : ''}`}
          label={text('code', { digits: state.digits })}
          placeholder={'•'.repeat(state.digits)}
          inputMode="numeric"
          autocomplete="one-time-code"
          value={state.code}
          onText={(value, input) => {
            state.typeCode(value);
            // If `typeCode` leaves `state.code` as it was, nothing is redrawn and the input would
            // go on showing the raw text. Writing the kept value back keeps both the same.
            input.value = state.code;
          }}
        />
      </div>
      <p class={css.hint}>{text('codeValid')}</p>
      <Button kind="primary" type="submit" busy={state.request.busy}>
        {!state.request.busy && text('verify')}
      </Button>
      <Button
        kind="link"
        disabled={state.resendSeconds > 0 || state.request.busy}
        onClick={() => void state.sendResetCode()}
      >
        {state.resendSeconds ? text('resendIn', { n: state.resendSeconds }) : text('resend')}
      </Button>
    </>
  );
});

const PasswordStep = observer(({ state }: StepProps) => {
  // The bar is filled to a third per point: a score of 2 gives "medium", amber and two thirds. An
  // empty password shows an empty bar and no word, whatever its score.
  const score = passwordStrength(state.password);
  // The cast only quiets the compiler. A score outside 0 to 3 would find no entry and throw here.
  const { label, colour } = strengths[score] as (typeof strengths)[number];
  return (
    <>
      <PasswordField
        label={text('newPassword')}
        icon={<Lock />}
        autocomplete="new-password"
        hint={textOf(passwordRules)}
        value={state.password}
        onText={(value) => {
          state.password = value;
          state.request.error = '';
        }}
      />
      <div class={css.strength} style={{ '--c': colour }}>
        <i style={{ '--v': state.password ? score / 3 : 0 }} />
        <span aria-live="polite">{state.password && text(label)}</span>
      </div>
      <PasswordField
        label={text('confirm')}
        icon={<LockReset />}
        autocomplete="new-password"
        value={state.confirm}
        onText={(value) => {
          state.confirm = value;
          state.request.error = '';
        }}
      />
      <Button kind="primary" type="submit" busy={state.request.busy}>
        {!state.request.busy && text('savePassword')}
      </Button>
    </>
  );
});

/**
 * Ignores the state that the page hands to each step; its button is the way on to the login.
 */
const DoneStep = () => (
  <>
    <CheckCircle class={css.done} />
    <p class={css.hint}>{text('done')}</p>
    <p class={css.hint}>{text('doneMail')}</p>
    <Button kind="primary" onClick={() => void resetToLogin()}>
      {text('login')}
    </Button>
  </>
);

/**
 * The position is the value of `state.step`, so rows can't be reordered on their own. `submit`
 * holds a method's name, not the function, so that `state[submit]()` runs with the state as
 * `this`.
 */
const steps = [
  { Content: EmailStep, title: 'title0', line: 'line0', submit: 'sendResetCode' },
  { Content: CodeStep, title: 'title1', line: 'line1', submit: 'verifyResetCode' },
  { Content: PasswordStep, title: 'title2', line: undefined, submit: 'saveNewPassword' },
  { Content: DoneStep, title: 'title3', line: 'line3', submit: undefined },
] as const;

export default screen(ForgotPasswordPageState, ({ state }) => {
  const { step, request, infoMessage } = state;
  const { Content, title, line, submit } = steps[step] as (typeof steps)[number];
  // With more than one layer open, the browser's history does the going back. With a single layer
  // the state is asked first: if `stepBack` returns true the matter ends there, otherwise the
  // login page opens.
  const recoveryBack = () => {
    if (navigator.layers.length > 1) history.back();
    else if (!state.stepBack()) void resetToLogin();
  };
  return (
    <StepsFrame
      steps={3}
      step={step}
      title={text(title)}
      line={line && text(line, { digits: state.digits })}
      foot="🔒 Quorvella Pro · Secure Recovery"
      onBack={recoveryBack}
      onSubmit={() => submit && state[submit]()}
    >
      <Content state={state} />
      {request.error ? (
        <ErrorNote icon={<ErrorIcon />}>{request.error}</ErrorNote>
      ) : (
        infoMessage && (
          <p class={css.info} role="status">
            <Mail /> {infoMessage}
          </p>
        )
      )}
    </StepsFrame>
  );
});
