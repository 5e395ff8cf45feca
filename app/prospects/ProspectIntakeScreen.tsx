/*
 * Leads a person through six steps: a welcome, yes-or-no questions, personal details, an
 * appointment, two free texts and a closing page. The default export picks the step by
 * `state.intakeStep` and hands it the state together with a text function for the chosen language.
 * The steps write what is typed or chosen straight into that state, so it outlasts the step that
 * showed it. The first two steps set the next number themselves, the later ones leave it to
 * methods of the state, and back lowers it by one. `intakeRejected` outranks the step number and
 * replaces the whole page, header included.
 */
import type { ComponentChildren } from 'preact';
import { useEffect, useRef } from 'preact/hooks';
import ArrowForward from '~icons/ic/round-arrow-forward';
import Check from '~icons/ic/round-check';
import Close from '~icons/ic/round-close';
import EventIcon from '~icons/ic/round-event';
import Female from '~icons/ic/round-female';
import Info from '~icons/ic/round-info';
import Male from '~icons/ic/round-male';
import Rocket from '~icons/ic/round-rocket-launch';
import Send from '~icons/ic/round-send';
import Star from '~icons/ic/round-star';
import Swap from '~icons/ic/round-swap-horiz';
import { formatClockTime, formatShortDate } from '../../common/dates';
import { intakeQuestions } from '../../common/prospects/intakeQuestions';
import type { languages } from '../../common/words';
import { observer } from '../core/observer';
import { screen } from '../core/page';
import { Button } from '../ui/Button';
import { Field } from '../ui/Field';
import { InParts } from '../ui/InParts';
import look from '../ui/look.module.css';
import { MomentTiles, onDay } from '../ui/MomentTiles';
import css from './ProspectIntakeScreen.module.css';
import { ProspectIntakeScreenState } from './ProspectIntakeScreen.state';
import { intakeOptions, intakeText } from './ProspectIntakeScreen.texts';

interface StepProps {
  state: ProspectIntakeScreenState;
  /**
   * Already bound to the chosen language. The screen makes a new function each time it renders, so
   * a step gets its words in the new language after a switch.
   */
  text: (key: Parameters<typeof intakeText>[0]) => string;
}

/**
 * Needs no observer: while rendering it reads nothing from the state, it only writes the step
 * number on a click. Its words change through the `text` it is given.
 */
const WelcomeStep = ({ state, text }: StepProps) => (
  <div class={css.middle}>
    <span class={css.badge}>
      <Rocket />
    </span>
    <h1>{text('welcome')}</h1>
    <p>{text('welcome_text')}</p>
    <Button kind="primary" onClick={() => (state.intakeStep = 2)}>
      {text('start').toUpperCase()} <ArrowForward />
    </Button>
  </div>
);

/** The buttons below a step: on, and back. */
const Steps = ({ state, text, disabled, onNext }: StepProps & { disabled?: boolean; onNext: () => void }) => (
  <div class={css.steps}>
    <Button kind="primary" disabled={disabled} onClick={onNext}>
      {text('next').toUpperCase()}
    </Button>
    <Button kind="link" onClick={() => state.intakeStep--}>
      {text('back')}
    </Button>
  </div>
);

/**
 * Answers are kept by the question's place in `intakeQuestions`, so the order of that list ties an
 * answer to its question. An answer not given yet is neither true nor false, and then neither
 * button is pressed. Going on stays disabled until `allYes` holds.
 */
const QuestionsStep = observer(({ state, text }: StepProps) => (
  <>
    <h2 class={css.caption}>{text('psych_title')}</h2>
    {intakeQuestions.map((question, place) => (
      <div key={question.en} class={css.card}>
        <p>{question[state.intakeLanguage]}</p>
        <div class={css.choices}>
          {[true, false].map((yes) => (
            <button
              key={String(yes)}
              type="button"
              class={yes ? css.yes : css.no}
              aria-pressed={state.intakeAnswers[place] === yes}
              onClick={() => state.answerIntakeQuestion(place, yes)}
            >
              {text(yes ? 'yes' : 'no')}
            </button>
          ))}
        </div>
      </div>
    ))}
    <Steps state={state} text={text} disabled={!state.allYes} onNext={() => (state.intakeStep = 3)} />
  </>
));

/**
 * Taken from Field itself, so that Typed passes on whatever else Field accepts without a second
 * list of its props.
 */
type FieldProps = Parameters<typeof Field>[0];
type TypedField = 'fullName' | 'phone' | 'email' | 'city' | 'dream' | 'challenge';

/** A text of the state; what the step misses in it stands below it. */
const Typed = observer(
  ({ state, text, field, ...rest }: StepProps & { field: TypedField } & Omit<FieldProps, 'value' | 'onText'>) => (
    <Field
      {...rest}
      value={state[field]}
      error={state.wrong?.field === field ? text(state.wrong.key) : undefined}
      onText={(value) => {
        state[field] = value;
        // The state holds one complaint at a time, for one field. Typing in any of these fields
        // withdraws it, even when it belongs to another field.
        state.wrong = undefined;
      }}
    />
  ),
);

/**
 * The value kept is the option's English text, whatever language is shown. With `en` "Teacher"
 * chosen, a switch to Amharic changes the words on the screen but not the value, so the choice
 * survives. Country has no empty option, so unlike the others it can't be cleared here.
 */
const Choice = observer(({ state, text, field }: StepProps & { field: keyof typeof intakeOptions }) => (
  <label class={css.select}>
    {text(field)}
    <select value={state[field]} onChange={(event) => (state[field] = event.currentTarget.value)}>
      {field !== 'country' && <option value="">–</option>}
      {intakeOptions[field].map((option) => (
        <option key={option.en} value={option.en}>
          {option[state.intakeLanguage]}
        </option>
      ))}
    </select>
  </label>
));

/**
 * The next button isn't disabled by missing fields: `validatePersonalStep` decides on the click,
 * and what it finds wrong shows at the field through `state.wrong`. The method is handed over
 * without its object, so it must not depend on being called as `state.validatePersonalStep()`.
 * Gender can be taken back: a second click on the pressed button stores an empty string.
 */
const PersonalStep = observer(({ state, text }: StepProps) => (
  <>
    <h1>{text('personal_title')}</h1>
    <Typed
      state={state}
      text={text}
      field="fullName"
      label={`${text('full_name')} *`}
      placeholder={text('sample_name')}
      autocomplete="name"
    />
    <Typed
      state={state}
      text={text}
      field="phone"
      label={`${text('phone')} *`}
      placeholder="+251 9..."
      type="tel"
      autocomplete="tel"
    />
    <Typed
      state={state}
      text={text}
      field="email"
      label={text('email')}
      placeholder="you@example.org"
      type="email"
      autocomplete="email"
    />
    <div class={look.pair}>
      <Choice state={state} text={text} field="country" />
      <Typed state={state} text={text} field="city" label={text('city')} placeholder="Addis Ababa" />
    </div>
    <Choice state={state} text={text} field="education" />
    <Choice state={state} text={text} field="occupation" />
    <div class={css.select}>
      <span>{text('gender')}</span>
      <div class={css.choices}>
        {(['M', 'F'] as const).map((gender) => (
          <button
            key={gender}
            type="button"
            class={css.choice}
            aria-pressed={state.gender === gender}
            onClick={() => (state.gender = state.gender === gender ? '' : gender)}
          >
            {gender === 'M' ? <Male /> : <Female />} {text(gender === 'M' ? 'male' : 'female')}
          </button>
        ))}
      </div>
    </div>
    <Steps state={state} text={text} onNext={state.validatePersonalStep} />
  </>
));

const AppointmentStep = observer(({ state, text }: StepProps) => {
  // A plain function called during the render, not a component, so what it reads from the state is
  // tracked by the observer around AppointmentStep. The four names are keys into the state: the
  // same markup serves `date` and `time` as well as `altDate` and `altTime`.
  const slot = (
    icon: ComponentChildren,
    name: 'primary' | 'alternative',
    date: 'date' | 'altDate',
    time: 'time' | 'altTime',
  ) => (
    <section class={name === 'primary' ? css.card : css.cardOther}>
      <h2>
        {icon} {text(name)}
        {name === 'alternative' && <small>{text('optional')}</small>}
      </h2>
      <MomentTiles
        date={state[date]}
        time={state[time]}
        onDate={(value) => {
          state[date] = value;
          // A new day can change the alternative's time too: `onDay` gets the new date with the
          // time chosen so far, and the time it returns is stored. The date is written first, the
          // time after it.
          if (name === 'alternative') state.altTime = onDay(value, state.altTime).time;
        }}
        onTime={(value) => (state[time] = value)}
        dateLabel={text('pick_date')}
        timeLabel={text('pick_time')}
        language={state.intakeLanguage}
      />
    </section>
  );
  return (
    <>
      <h1>{text('appointment_title')}</h1>
      <p class={css.notice}>
        <Info /> {text('appointment_note')}
      </p>
      {slot(<Star />, 'primary', 'date', 'time')}
      {slot(<Swap />, 'alternative', 'altDate', 'altTime')}
      <Steps state={state} text={text} onNext={state.validateAppointmentStep} />
    </>
  );
});

/**
 * Has its own row of buttons instead of Steps, because the main one sends the form and shows with
 * `busy` that sending is under way. Both texts take up to 1000 characters.
 */
const DreamStep = observer(({ state, text }: StepProps) => (
  <>
    <h1>{text('dream_title')}</h1>
    <Typed
      state={state}
      text={text}
      field="dream"
      label={`⭐ ${text('dream_label')}`}
      placeholder={text('dream_hint')}
      lines={3}
      maxLength={1000}
    />
    <Typed
      state={state}
      text={text}
      field="challenge"
      label={`⚠️ ${text('challenge_label')}`}
      placeholder={text('challenge_hint')}
      lines={3}
      maxLength={1000}
    />
    <div class={css.steps}>
      <Button kind="primary" icon={<Send />} busy={state.sending.busy} onClick={() => void state.submitIntake()}>
        {text('submit').toUpperCase()}
      </Button>
      <Button kind="link" onClick={() => state.intakeStep--}>
        {text('back')}
      </Button>
    </div>
  </>
));

/**
 * The booked line appears only if the state has an appointment; without one the thanks stand
 * alone.
 */
const SuccessStep = ({ state, text }: StepProps) => (
  <div class={css.middle}>
    <span class={css.badgeDone}>
      <Check />
    </span>
    <h1>{text('success_title')}</h1>
    <p class={css.card}>{text('success_text')}</p>
    {state.appointment && (
      <p class={css.booked}>
        <EventIcon />
        <span>
          <small>{text('appointment')}</small>
          <InParts
            line={`${formatShortDate(state.appointment, state.intakeLanguage)} · ${formatClockTime(state.appointment)}`}
          />
        </span>
      </p>
    )}
  </div>
);

/**
 * The place in this list is the step number minus one: 1 is WelcomeStep, 6 is SuccessStep. The
 * numbers written by the first two steps, and the bar's limits and marks in the header, rely on
 * this order, so a step put in between shifts them all.
 */
const pages = [WelcomeStep, QuestionsStep, PersonalStep, AppointmentStep, DreamStep, SuccessStep];

export default screen(ProspectIntakeScreenState, ({ state }) => {
  const { intakeLanguage, intakeStep, intakeRejected } = state;
  const { userId } = state.page.props;
  const text: StepProps['text'] = (key) => intakeText.in(intakeLanguage, key);
  // A number outside the list falls back to the welcome: 0 looks up place -1 and 7 looks up place
  // 6, and both give undefined.
  const Content = pages[intakeStep - 1] ?? WelcomeStep;
  // Points at the div around the current step, so that the search for a field to focus stays
  // within it. On the rejection page that div isn't rendered, the ref is null and the effect does
  // nothing.
  const step = useRef<HTMLDivElement>(null);
  // Brings the field into view that the step still needs.
  useEffect(() => step.current?.querySelector<HTMLElement>('[aria-invalid]')?.focus(), [state.wrong]);
  // This return has to stay below the hooks: they must run in the same order on each render, also
  // when the page switches between rejected and not.
  if (intakeRejected)
    return (
      <div class={css.page} lang={intakeLanguage}>
        <div class={css.middle}>
          <span class={css.badgeNo}>
            <Close />
          </span>
          <h1>{text('rejection_title')}</h1>
          <p>{text('rejection_text')}</p>
          <button type="button" class={css.reset} onClick={state.resetIntake}>
            {text('reset')}
          </button>
        </div>
      </div>
    );
  // The key on the step's div makes each step number a new element, so nothing of the former
  // step's DOM, such as its focus, is carried over. The bar shows for steps 2 to 5 and marks those
  // reached: at step 4 the marks for 2, 3 and 4 are set and the one for 5 isn't. The inviter's
  // initial is taken from the spread string, so that a character made of two code units isn't cut
  // in half.
  return (
    <div class={css.page} lang={intakeLanguage}>
      <header class={css.head}>
        {userId && (
          <span class={css.invited}>
            <b>{[...userId][0]?.toUpperCase()}</b>
            <span>
              <small>{text('invited_by')}</small>
              {userId}
            </span>
          </span>
        )}
        <span class={css.languages}>
          {(['am', 'en', 'ti', 'om'] satisfies (typeof languages)[number][]).map((code) => (
            <button
              key={code}
              type="button"
              aria-pressed={code === intakeLanguage}
              onClick={() => (state.intakeLanguage = code)}
            >
              {code.toUpperCase()}
            </button>
          ))}
        </span>
        {intakeStep > 1 && intakeStep < 6 && (
          <span class={css.bar} aria-hidden="true">
            {[2, 3, 4, 5].map((step) => (
              <i key={step} class={intakeStep >= step ? css.reached : ''} />
            ))}
          </span>
        )}
      </header>
      <div key={intakeStep} ref={step} class={css.step}>
        <Content state={state} text={text} />
      </div>
    </div>
  );
});
