/*
 * Draws the sign-up as one form whose content changes with state.step: code, person, contact and
 * place, summary, welcome. The steps hold no values of their own; they read what was typed, what
 * is wrong and who the sponsor is from the one SignUpPageState and hand edits back to its methods.
 * Submitting the form calls state.next whatever the step, and the step number it leaves behind
 * picks the next component from a list. What a field must contain is decided outside these
 * components, which merely show the message found for it in state.wrong.
 */
import type { ComponentProps } from 'preact';
import { useEffect, useRef } from 'preact/hooks';
import CheckCircle from '~icons/ic/round-check-circle';
import ErrorIcon from '~icons/ic/round-error';
import { passwordRules } from '../../../common/account/accountRules';
import { signUpFields } from '../../../common/account/profile';
import { longestOf } from '../../../common/fields';
import { companyRanks } from '../../../common/network/companyRanks';
import { normalizePhone } from '../../../common/phones';
import { wordsOfRole } from '../../../common/roles';
import * as shared from '../../../common/sharedWords';
import { appLanguage, textOf } from '../../core/language';
import { navigator } from '../../core/navigator';
import { observer } from '../../core/observer';
import { screen } from '../../core/page';
import { resetToLogin } from '../../core/resetToLogin';
import { Button } from '../../ui/Button';
import { ErrorNote } from '../../ui/ErrorNote';
import { Field } from '../../ui/Field';
import look from '../../ui/look.module.css';
import { SelectField } from '../../ui/SelectField';
import { showAgreements } from '../AgreementSheet';
import { LanguageChips } from '../LanguageChips';
import { PasswordField } from '../PasswordField';
import { StepsFrame } from '../StepsFrame';
import css from './SignUpPage.module.css';
import { SignUpPageState } from './SignUpPage.state';
import { signUpText as text } from './SignUpPage.texts';

interface StepProps {
  state: SignUpPageState;
}

/**
 * Each of these is a key of the texts, of state.typed and of state.wrong at once, and apart from
 * the two names also of signUpFields. A field added here needs an entry in all of them.
 */
type TextField = 'firstName' | 'lastName' | 'phone' | 'email' | 'country' | 'city';
/**
 * Typed fills in the omitted three itself. It also sets maxLength and error after the spread, so a
 * caller who passes those is overruled.
 */
type FieldProps = Omit<ComponentProps<typeof Field>, 'label' | 'value' | 'onText'>;

/**
 * There is no rule for a first or a last name alone: both take their greatest length from
 * full_name, each part by itself.
 */
const Typed = observer(({ state, field, ...rest }: StepProps & { field: TextField } & FieldProps) => (
  <Field
    {...rest}
    maxLength={longestOf(signUpFields[field === 'firstName' || field === 'lastName' ? 'full_name' : field])}
    label={text(field)}
    value={state.typed[field]}
    error={state.wrong[field]}
    onText={(value) => state.type(field, value)}
  />
));

/**
 * No maxLength here, because the lookup also accepts a whole pasted message with a link in it,
 * which is longer than a code.
 */
const CodeStep = observer(({ state }: StepProps) => (
  <Field
    label={text('code')}
    placeholder="A1B2C3D4-A"
    autoCapitalize="characters"
    autocomplete="off"
    spellcheck={false}
    value={state.typed.code}
    error={state.wrong.code}
    onText={state.typeCode}
  />
));

/**
 * The username has a Field of its own because its edits go through typeUsername instead of type.
 * The passwords lie beside state.typed, not in it: a draft that is opened again brings back the
 * typed values, but an empty password. The empty first gender stands for no choice yet, which the
 * step then marks as missing.
 */
const PersonStep = observer(({ state }: StepProps) => (
  <>
    <div class={look.pair}>
      <Typed state={state} field="firstName" autocomplete="given-name" />
      <Typed state={state} field="lastName" autocomplete="family-name" />
    </div>
    <Field
      label={text('username')}
      placeholder="selam_k"
      autocomplete="username"
      autoCapitalize="none"
      spellcheck={false}
      maxLength={longestOf(signUpFields.username)}
      value={state.typed.username}
      error={state.wrong.username}
      onText={state.typeUsername}
    />
    <Typed state={state} field="phone" type="tel" autocomplete="tel" placeholder="0911 23 45 67" />
    <SelectField
      label={text('gender')}
      options={[
        ['', text('choose')],
        ['M', `👨 ${text('male')}`],
        ['F', `👩 ${text('female')}`],
      ]}
      value={state.typed.gender}
      error={state.wrong.gender}
      onValue={(gender) => state.type('gender', gender)}
    />
    {(['password', 'confirm'] as const).map((field) => (
      <PasswordField
        key={field}
        label={text(field)}
        autocomplete="new-password"
        hint={field === 'password' ? textOf(passwordRules) : undefined}
        value={state[field]}
        error={state.wrong[field]}
        onText={(value) => state.typePassword(field, value)}
      />
    ))}
  </>
));

const ReachStep = observer(({ state }: StepProps) => (
  <>
    <Typed state={state} field="email" type="email" autocomplete="email" placeholder="you@example.org" />
    {state.wrong.email && state.wrong.email === state.emailQuestion && (
      <Button kind="outline" onClick={state.takeMeantEmail}>
        {textOf(shared.yes)}
      </Button>
    )}
    <Typed state={state} field="country" autocomplete="country-name" />
    <Typed state={state} field="city" autocomplete="address-level2" placeholder="Addis Ababa" />
    <SelectField
      label={text('rank')}
      options={companyRanks.map(({ code, name }) => [code, `${code} — ${name}`] as const)}
      value={state.typed.rank}
      onValue={(rank) => state.type('rank', rank)}
    />
  </>
));

const SummaryStep = observer(({ state }: StepProps) => {
  const { firstName, lastName, phone, email, city, country, rank } = state.typed;
  // Each row holds the key used in state.wrong and by agree, the flag in the state, the key of the
  // words and the kind of agreement. Both rules rows share one key and one flag, so the sponsor's
  // list may contain ibo or trainee, not both. Without a sponsor the filter leaves no row.
  const agreements = (
    [
      ['terms', 'termsAccepted', 'terms', 'terms'],
      ['rules', 'rulesAccepted', 'iboRules', 'ibo'],
      ['rules', 'rulesAccepted', 'traineeRules', 'trainee'],
    ] as const
  ).filter(([, , , kind]) => state.sponsor?.agreements.includes(kind));
  // The values appear trimmed and the phone normalised, not as typed. The e-mail question is
  // offered here again even when nothing is marked, since whoever went on past it may still change
  // their mind. For the checkbox, aria-invalid has to be undefined rather than false: Preact would
  // write out false, and the page's search for the first marked field goes by the attribute's mere
  // presence.
  return (
    <>
      <dl class={css.summary}>
        {(
          [
            ['name', `${firstName.trim()} ${lastName.trim()}`],
            ['username', state.username],
            ['phone', normalizePhone(phone)],
            ['email', email.trim()],
            ['city', `${city.trim()}, ${country.trim()}`],
            ['rank', rank],
          ] as const
        ).map(([label, value]) => (
          <div key={label}>
            <dt>{text(label)}</dt>
            <dd>{value}</dd>
            {label === 'email' && state.emailQuestion && (
              <Button kind="outline" onClick={state.takeMeantEmail}>
                {state.emailQuestion}
              </Button>
            )}
          </div>
        ))}
      </dl>
      {agreements.map(([field, flag, words, kind]) => (
        <div key={field} class={css.agreement}>
          <label>
            <input
              type="checkbox"
              checked={state[flag]}
              aria-invalid={state.wrong[field] ? true : undefined}
              onChange={(event) => state.agree(field, event.currentTarget.checked)}
            />
            <span>
              {text(words)}
              {state.wrong[field] && <em>{state.wrong[field]}</em>}
            </span>
          </label>
          <Button kind="link" onClick={() => void showAgreements(text(words), kind)}>
            {text('read')}
          </Button>
        </div>
      ))}
    </>
  );
});

/**
 * With isOthersPhone somebody else was signed in during the sign-up and stays so. The newcomer is
 * then told their username, and the button says continue instead of begin.
 */
const WelcomeStep = observer(({ state }: StepProps) => {
  // A reload leads to the home from now on, not into another registration.
  useEffect(() => history.replaceState(history.state, '', '/'), []);
  const { name: sponsor = '', leg = '' } = state.sponsor ?? {};
  return (
    <>
      <CheckCircle class={css.done} />
      <p class={css.welcome}>{text('inTeam', { sponsor, leg })}</p>
      {state.isOthersPhone && <p class={css.welcome}>{text('othersPhone', { username: state.username })}</p>}
      <Button kind="primary" onClick={state.openHome}>
        {text(state.isOthersPhone ? 'continue' : 'begin')}
      </Button>
    </>
  );
});

/** Whose team it is, as soon as that is known. */
const Sponsor = observer(({ state: { sponsor, searching } }: StepProps) => {
  // A sponsor already held wins over a running search; the waiting line is for the time when there
  // is none.
  if (!sponsor)
    return searching ? (
      <p class={look.soft} role="status">
        ⏳ {text('searching')}
      </p>
    ) : null;
  const { name, role, leg, asTrainee } = sponsor;
  // A trainee's invitation carries no leg letter, so words take its place.
  return (
    <p class={css.sponsor} role="status">
      <CheckCircle />
      <span>
        <small>{text('invites')}</small>
        <b>{name}</b> · {textOf(wordsOfRole(role))}
        <small>{asTrainee ? text('asTrainee') : leg}</small>
      </span>
    </p>
  );
});

/**
 * The position is the step number. The page below also writes out 0, 3 and 4 and builds the
 * title's key from the number, so inserting or moving a step means changing those too.
 */
const steps = [CodeStep, PersonStep, ReachStep, SummaryStep, WelcomeStep];

export default screen(SignUpPageState, ({ state }) => {
  const { step, typed, sending, searching, searchError, wrong } = state;
  // The cast claims that step is between 0 and 4; nothing checks it at run time.
  const Content = steps[step] as typeof CodeStep;
  // Wraps the step's fields alone, so the search for a marked one stays among them. The effect
  // compares wrong by identity: it runs again when the state puts a new object there.
  const form = useRef<HTMLDivElement>(null);
  // Brings the first field into view that the step still needs.
  useEffect(() => form.current?.querySelector<HTMLElement>('[aria-invalid]')?.focus(), [wrong]);
  const done = step === 4;
  // The first and the fourth step depend on the sponsor lookup, so they show its failure and keep
  // the button busy while it runs. On the two between, the newcomer can go on typing meanwhile.
  const waits = step === 0 || step === 3;
  // While fields are marked, their own messages speak and the general sending error is held back.
  // An empty or false result draws no note.
  const error = (!Object.keys(wrong).length && sending.error) || (waits && searchError);
  // An open layer is closed first, through the history. Otherwise the state goes one step back,
  // and when it has none left the login appears. During sending nothing happens, so the answer
  // still finds its step.
  const goBack = () => {
    if (navigator.layers.length > 1) history.back();
    else if (!sending.busy && !state.stepBack()) void resetToLogin();
  };
  // The key makes a new frame for each step, so no element of the previous one is reused. The cast
  // to 0 only satisfies the types; step 2 still reads title2.
  return (
    <StepsFrame
      key={step}
      steps={4}
      step={step}
      title={text(`title${step as 0}`, { name: typed.firstName.trim() })}
      line={step === 0 ? text('line0') : undefined}
      head={!done && <LanguageChips language={appLanguage.code} onLanguage={state.chooseLanguage} />}
      foot={
        !done && (
          <>
            {text('already')}{' '}
            <button type="button" class={css.signIn} onClick={() => void resetToLogin()}>
              {text('signIn')}
            </button>
          </>
        )
      }
      onBack={goBack}
      onSubmit={state.next}
    >
      {!done && <Sponsor state={state} />}
      <div ref={form} class={css.form}>
        <Content state={state} />
      </div>
      {error && <ErrorNote icon={<ErrorIcon />}>{error}</ErrorNote>}
      {!done && (
        <Button kind="primary" type="submit" busy={sending.busy || (waits && searching)}>
          {text(step === 3 ? 'activate' : 'continue')}
        </Button>
      )}
    </StepsFrame>
  );
});
