/*
 * Lays out the focus timer and the record of past sessions without keeping data of its own. The
 * timer half reads DeepWorkScreenState and passes that object's methods straight to the buttons,
 * so they have to be bound to it. The other half reads the shared focusLog, whose figures are
 * undefined until the server has answered. The components wrapped in observer are drawn again by
 * themselves when a value they read changes, so where a value is read decides how much is redrawn.
 */
import type { ComponentChildren } from 'preact';
import Bolt from '~icons/ic/round-bolt';
import CheckCircle from '~icons/ic/round-check-circle';
import CloudOff from '~icons/ic/round-cloud-off';
import Week from '~icons/ic/round-date-range';
import Flag from '~icons/ic/round-flag';
import MoreTime from '~icons/ic/round-more-time';
import Pause from '~icons/ic/round-pause';
import Play from '~icons/ic/round-play-arrow';
import Stop from '~icons/ic/round-stop';
import Timelapse from '~icons/ic/round-timelapse';
import Today from '~icons/ic/round-today';
import { sessionFields } from '../../../common/daily_work/focusSession';
import { two } from '../../../common/dates';
import { dateOfDay } from '../../../common/dayNames';
import { formatShortDateTime } from '../../core/dates';
import { weekdayNames } from '../../core/dayNames';
import { observer } from '../../core/observer';
import { screen } from '../../core/page';
import { Card } from '../../ui/Card';
import { Field } from '../../ui/Field';
import { InParts } from '../../ui/InParts';
import { Loaded } from '../../ui/Loaded';
import look from '../../ui/look.module.css';
import { PageFrame } from '../../ui/PageFrame';
import { Pills } from '../../ui/Pills';
import css from './DeepWorkScreen.module.css';
import { DeepWorkScreenState } from './DeepWorkScreen.state';
import { deepWorkText } from './DeepWorkScreen.texts';
import { FocusDialPainter } from './FocusDialPainter';
import { focusLog } from './focusLog';

/**
 * Minutes. The state begins with 25, which has to be in this list for a pill to stand out as
 * chosen.
 */
const focusLengths = [15, 25, 45, 60, 90] as const;

/** One piece of work with the clock running; while it runs, nothing else is on the screen. */
export default screen(DeepWorkScreenState, ({ state }) => {
  // This changes at start, pause and end but not at each tick, so the cards around the dial are
  // not built again every second.
  const { running } = state;
  return (
    <PageFrame title={deepWorkText('title')} subtitle={deepWorkText('sub')} refresh={focusLog.server.load}>
      {!running && <Figures />}
      <TimerCard state={state} />
      {!running && (
        <>
          <WeekChart />
          <History />
        </>
      )}
    </PageFrame>
  );
});

/**
 * Shared by the timer card and the dial, which both work on the screen's one state.
 */
interface Props {
  state: DeepWorkScreenState;
}

/**
 * Before the first answer the tiles show a dash. A real 0 is shown as 0, because ?? replaces only
 * a value that is missing.
 */
const Figures = observer(() => {
  const { minutes, sessions, week, streak } = focusLog.figures ?? {};
  // The colour is passed on as the custom property --c, for the stylesheet to use.
  const tile = (icon: ComponentChildren, value: number | undefined, unit: string, label: string, colour: string) => (
    <div class={css.figure} style={{ '--c': colour }}>
      {icon}
      <b>{value ?? '–'}</b>
      <small>{unit}</small>
      <span>{label}</span>
    </div>
  );
  const min = deepWorkText('min');
  return (
    <div class={css.figures}>
      {tile(
        <Today />,
        minutes,
        `${min} · ${sessions ?? '–'} ${deepWorkText('sessions', { n: sessions })}`,
        deepWorkText('today'),
        '#a78bfa',
      )}
      {tile(<Week />, week, min, deepWorkText('week'), 'var(--sky)')}
      {tile(<Bolt />, streak, '🔥', deepWorkText('streak'), 'var(--green-light)')}
    </div>
  );
});

/**
 * Tells three situations apart: no session, a paused one and a running one. Task and length can be
 * changed only before the first start; a paused session keeps its task as plain text, and its main
 * button reads "resume".
 */
const TimerCard = observer(({ state }: Props) => {
  const { session, running } = state;
  // Trimmed for display only. The field below is given the untouched text, or a space typed at the
  // end of a word would vanish before the next word could follow.
  const task = state.task.trim();
  return (
    <section class={running ? css.alone : css.timer}>
      {session ? (
        task && <p class={css.task}>🎯 {task}</p>
      ) : (
        <>
          <Field
            label={deepWorkText('task_hint')}
            icon={<Flag />}
            value={state.task}
            maxLength={sessionFields.task.longest}
            onText={(text) => {
              // Held in memory until the first start; from then on the state stores it on the
              // phone together with the session.
              state.task = text;
            }}
          />
          <div class={css.lengths}>
            <span>
              {deepWorkText('len')} ({deepWorkText('min')})
            </span>
            <Pills
              options={focusLengths.map((minutes) => [minutes, minutes] as const)}
              value={state.lengthMinutes}
              onValue={state.selectFocusLength}
            />
          </div>
        </>
      )}
      <Dial state={state} />
      <div class={css.controls}>
        <button type="button" aria-disabled={!session} onClick={() => void state.finishDeepWorkSession()}>
          <Stop />
          {deepWorkText('stop')}
        </button>
        <button type="button" class={css.main} onClick={running ? state.pauseFocus : state.startFocus}>
          {running ? <Pause /> : <Play />}
          {deepWorkText(running ? 'pause' : session ? 'resume' : 'start')}
        </button>
        <button type="button" onClick={state.addFiveFocusMinutes}>
          <MoreTime />
          {deepWorkText('plus5')}
        </button>
      </div>
      {!session && <p class={css.tips}>{deepWorkText('tips')}</p>}
    </section>
  );
});

/**
 * Minutes are not folded into hours: 5400 seconds give 90 and 0, and 65 seconds give 1 and 5. It
 * needs whole seconds, zero or more, which remainingSeconds gives by rounding and by stopping at
 * 0.
 */
const formatFocusClock = (seconds: number): string => `${two(Math.floor(seconds / 60))}:${two(seconds % 60)}`;

/** The only part that is drawn again each second. */
const Dial = observer(({ state }: Props) => {
  // The progress and the remaining seconds are read in here on purpose: both follow the ticking
  // clock, and reading them in the timer card would redraw its field and buttons too.
  const { running, session } = state;
  return (
    <div class={css.dial}>
      <FocusDialPainter progress={state.progress} active={running} />
      <div role="timer">
        <b>{formatFocusClock(state.remainingSeconds)}</b>
        <span class={running ? css.focusing : undefined}>
          {deepWorkText(running ? 'focusing' : session ? 'paused' : 'ready')}
        </span>
      </div>
    </div>
  );
});

/**
 * Takes its days from focusLog.figures, so minutes that still wait on the phone already raise the
 * bar of their day.
 */
const WeekChart = observer(() => {
  const { days = [] } = focusLog.figures ?? {};
  // The best day gets the full 70 pixels: with 50 minutes as the most, 25 minutes give 35. The
  // least of 1 avoids dividing by zero in a week without minutes, where each bar keeps its 4
  // pixels.
  const most = Math.max(1, ...days.map(({ minutes }) => minutes));
  if (!days.length) return null;
  return (
    <Card title={`📊 ${deepWorkText('week')}`}>
      <ol class={css.days}>
        {days.map(({ date, minutes }) => (
          <li key={date}>
            {minutes}
            <i style={{ height: `${Math.max(4, (minutes / most) * 70)}px` }} />
            <span>{(weekdayNames()[dateOfDay(date).getDay()] ?? '')[0]}</span>
          </li>
        ))}
      </ol>
    </Card>
  );
});

/**
 * Unsent sessions stand outside Loaded, so they do not depend on how the server's list is loading.
 * The text for an empty list needs both lists to be empty.
 */
const History = observer(() => {
  // The two lists stay apart: figures adds the waiting minutes to its sums, but not the waiting
  // sessions to recent.
  const { figures, waiting } = focusLog;
  const recent = figures?.recent ?? [];
  return (
    <>
      <h2 class={look.title}>{deepWorkText('recent')}</h2>
      {waiting.toReversed().map((session) => (
        <Row
          key={session.key}
          icon={<CloudOff class={css.waits} />}
          task={session.task}
          text={`${formatShortDateTime(new Date(session.began))} · ${deepWorkText('kept')}`}
          minutes={session.actual_min}
        />
      ))}
      <Loaded
        of={focusLog.server.loading}
        retry={focusLog.server.load}
        isEmpty={!recent.length && !waiting.length}
        empty={<p class={look.soft}>{deepWorkText('none')}</p>}
      >
        {recent.map(({ task, startedAt, minutes, completed }, place) => (
          <Row
            key={startedAt?.getTime() ?? place}
            icon={completed ? <CheckCircle class={css.completed} /> : <Timelapse class={css.early} />}
            task={task}
            text={[startedAt && formatShortDateTime(startedAt), !completed && deepWorkText('early')]
              .filter(Boolean)
              .join(' · ')}
            minutes={minutes}
          />
        ))}
      </Loaded>
    </>
  );
});

interface RowProps {
  icon: ComponentChildren;
  /**
   * May be empty, as a task is optional; the row then shows the screen's title.
   */
  task: string;
  text: string;
  /**
   * A number from a waiting session, but text from the server's list, where readFigures reads it
   * with toText.
   */
  minutes: number | string;
}
const Row = ({ icon, task, text, minutes }: RowProps) => (
  <article class={css.row}>
    {icon}
    <div class={look.grow}>
      <h3 class={look.oneLine}>{task || `⏱️ ${deepWorkText('title')}`}</h3>
      <small>
        <InParts line={text} />
      </small>
    </div>
    <b>
      {minutes} {deepWorkText('min')}
    </b>
  </article>
);
