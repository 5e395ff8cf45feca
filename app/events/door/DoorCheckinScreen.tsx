/*
 * Shows the door's live picture: the session that is on, the attendance counts, the camera and the
 * last scan. Codes from the camera and codes typed by hand end in the same scan method of the
 * shared state, which sends them with the chosen direction, in or out. The answer comes back
 * through that state as the last result, and sometimes with new counts and sessions, and the
 * observing parts redraw from it. The camera can open only after its video element is mounted.
 */
import { useEffect, useRef } from 'preact/hooks';
import SwitchCamera from '~icons/ic/round-cameraswitch';
import FlashOff from '~icons/ic/round-flash-off';
import FlashOn from '~icons/ic/round-flash-on';
import NoCamera from '~icons/ic/round-no-photography';
import { formatThousands } from '../../../common/money';
import { momentInWords } from '../../core/dates';
import { textOf } from '../../core/language';
import { observer } from '../../core/observer';
import { screen } from '../../core/page';
import { Button } from '../../ui/Button';
import { retry } from '../../ui/Loaded';
import look from '../../ui/look.module.css';
import { PageFrame } from '../../ui/PageFrame';
import { Spinner } from '../../ui/Spinner';
import { attendanceColour, formatClockTime } from '../display';
import { eventClock } from '../events';
import css from './DoorCheckinScreen.module.css';
import { DoorCheckinState } from './DoorCheckinScreen.state';
import { doorText as text } from './DoorCheckinScreen.texts';

interface Props {
  state: DoorCheckinState;
}

const resultColours: Record<string, string> = {
  ok: '#10b981',
  back: '#10b981',
  out: '#8b5cf6',
  used: '#f59e0b',
  closed: '#475569',
};
/**
 * A result without a colour of its own turns red, among them the "error" that the state sets when
 * a scan gets no answer.
 */
const scanResultColour = (result: string): string => resultColours[result] ?? '#ef4444';

/**
 * Draws nothing unless a session was closed before its end time. Methods are taken off the state
 * and called on their own, here and in the other parts, so they must stay bound to their instance.
 */
const Resume = observer(({ state }: Props) => {
  const { endedEarly, changing, resumeSession } = state;
  return (
    endedEarly && (
      <div class={css.change}>
        <Button busy={changing.busy} onClick={() => void resumeSession()}>
          {text('resume', { title: endedEarly.title })}
        </Button>
      </div>
    )
  );
});

/** The session that is on, the next one, or how it all ended. */
const SessionPanel = observer(({ state }: Props) => {
  // Without an event id nothing is fetched at the start, so the panel stays empty until a scan's
  // answer brings a state along.
  const { checkinState, changing, confirmSessionChange, page } = state;
  if (!checkinState) return null;
  const { current, sessions, actual_start_at, actual_end_at } = checkinState;
  // Takes the first future session in the list, so the list has to be in order of time.
  const next = sessions.find((session) => session.state === 'future');
  if (current) {
    // The session's own start is renamed because the whole event's start has the same name above.
    // It decides between the two small texts, and the start button goes once it is set.
    const { title, starts_at, ends_at, actual_start_at: started } = current;
    const to = formatClockTime(ends_at);
    return (
      <section class={css.session} style={{ '--c': 'var(--green)' }}>
        <b>
          🟢 {title} · {formatClockTime(starts_at)}–{to}
        </b>
        <small>{started ? text('started', { from: formatClockTime(started), to }) : text('notStarted')}</small>
        {page.props.eventId && (
          <div class={css.change}>
            {!started && (
              <Button busy={changing.busy} onClick={() => void confirmSessionChange('start')}>
                {text('start')}
              </Button>
            )}
            <Button busy={changing.busy} onClick={() => void confirmSessionChange('end')}>
              {text('end')}
            </Button>
          </div>
        )}
      </section>
    );
  }
  // Reached before the first session and between two. A session ended by hand too soon can be
  // taken back here as well, although another one follows.
  if (next) {
    // A session without an opening time of its own opens when it starts.
    const opens = next.opens_at ?? next.starts_at;
    // Compares calendar days in the device's time zone, against the event clock. If the doors open
    // at 8:30 today the clock time is enough; if they open tomorrow at 8:30 the day has to be
    // named too.
    const isToday = opens.toDateString() === eventClock().toDateString();
    const times = {
      opens: (isToday ? formatClockTime : momentInWords)(opens),
      starts: formatClockTime(next.starts_at),
    };
    return (
      <section class={css.session} style={{ '--c': 'var(--sky)' }}>
        <b>{text('pause')}</b>
        <small>{text('opens', { title: next.title, ...times })}</small>
        <Resume state={state} />
      </section>
    );
  }
  // No session is on or to come. A start or end that was never recorded is falsy and is filtered
  // out before joining, so no stray dot appears.
  const times = [
    actual_start_at && `▶️ ${formatClockTime(actual_start_at)}`,
    actual_end_at && `⏹ ${formatClockTime(actual_end_at)}`,
  ];
  return (
    <section class={css.session} style={{ '--c': 'var(--soft)' }}>
      <b>{text('over')}</b>
      <small>{times.filter(Boolean).join(' · ')}</small>
      <Resume state={state} />
    </section>
  );
});

const Counts = observer(({ state }: Props) => {
  const { checkinState, lastStats, countHere } = state;
  // Adds up several states, and one that the server did not count is 0: 12 completed and 3 late
  // give 15 finished.
  const count = (...states: string[]) =>
    formatThousands(states.reduce((sum, each) => sum + (checkinState?.counts[each] ?? 0), 0));
  // This phone's own count is there from the start. The full counts need a check-in state; until
  // there is one, the totals of the last scan stand in for them.
  const chips: [label: string, colour: string][] = [[text('here', { n: countHere }), 'var(--green)']];
  if (checkinState)
    chips.push(
      [text('inside', { n: count('inside') }), attendanceColour('inside')],
      [text('finished', { n: count('completed', 'late') }), attendanceColour('completed')],
      [text('away', { n: count('away') }), attendanceColour('away')],
      [text('left', { n: count('left') }), attendanceColour('left')],
      [text('notArrived', { n: count('not_arrived') }), attendanceColour('not_arrived')],
    );
  else if (lastStats)
    chips.push([
      text('entered', { n: formatThousands(lastStats.checked_in), all: formatThousands(lastStats.tickets) }),
      'var(--sky)',
    ]);
  // The label is the key, so no two chips may have the same text.
  return (
    <div class={css.counts}>
      {chips.map(([label, colour]) => (
        <span key={label} class={look.state} style={{ '--c': colour }}>
          {label}
        </span>
      ))}
    </div>
  );
});

/**
 * The key is the running number of the result, so two equal answers in a row still make a new
 * element and a new alert. A tap clears the card before its timer does.
 */
const ResultCard = observer(({ state }: Props) => {
  const { lastResult, resultNumber, clearScanResult } = state;
  if (!lastResult) return null;
  const { result, message, holder_name, type_name, session, ref_name } = lastResult;
  return (
    <div key={resultNumber} class={css.result} role="alert">
      <button type="button" style={{ '--c': scanResultColour(result) }} onClick={clearScanResult}>
        <b>{message}</b>
        {holder_name && <strong>{holder_name}</strong>}
        {type_name && (
          <span>
            🎟️ {type_name}
            {session && ` · ${session}`}
          </span>
        )}
        {ref_name && <span>{text('invitedBy', { name: ref_name })}</span>}
      </button>
    </div>
  );
});

const Camera = observer(({ state }: Props) => {
  const view = useRef<HTMLVideoElement>(null);
  // The ref is null until the element is mounted, so the camera is opened from an effect, once.
  // The state remembers the element, which is why the retry below passes none; the video stays in
  // place after a failure for that reason.
  useEffect(() => void state.openCamera(view.current ?? undefined), []);
  const { lastResult, cameraFailed, camera, busy } = state;
  return (
    <div class={css.camera}>
      <video ref={view} muted playsInline />
      {cameraFailed ? (
        <div class={css.failed} role="alert">
          <NoCamera />
          {text('noCamera')}
          <Button kind="outline" onClick={() => void state.openCamera()}>
            {textOf(retry)}
          </Button>
        </div>
      ) : (
        <i class={css.frame} style={{ '--c': lastResult ? scanResultColour(lastResult.result) : 'var(--gold)' }}>
          {(busy || !camera) && <Spinner size={44} />}
        </i>
      )}
      <ResultCard state={state} />
    </div>
  );
});

/** Kept open at an event's entrance: lets holders of tickets in and out. */
export default screen(DoorCheckinState, ({ state }) => {
  // The torch and switch buttons depend on what the open camera offers, so they vanish while there
  // is none.
  const { camera, isLit, mode } = state;
  return (
    <PageFrame
      fills
      title={text('title')}
      subtitle={state.page.props.eventTitle}
      actions={
        <>
          {camera?.light && (
            <button
              type="button"
              class={look.tool}
              aria-label={text('light')}
              aria-pressed={isLit}
              onClick={state.toggleTorch}
            >
              {isLit ? <FlashOn /> : <FlashOff />}
            </button>
          )}
          {camera?.other && (
            <button type="button" class={look.tool} aria-label={text('camera')} onClick={state.switchCamera}>
              <SwitchCamera />
            </button>
          )}
        </>
      }
    >
      <div class={css.door}>
        <SessionPanel state={state} />
        <div class={css.modes}>
          {(['in', 'out'] as const).map((each) => (
            <button
              key={each}
              type="button"
              class={css[each]}
              aria-pressed={mode === each}
              onClick={() => (state.mode = each)}
            >
              {text(each)}
            </button>
          ))}
        </div>
        <Counts state={state} />
        <Camera state={state} />
        <form
          class={css.byHand}
          onSubmit={(event) => {
            // Otherwise the browser would submit the form itself and reload the page, losing the
            // count and the camera.
            event.preventDefault();
            // While another code is being checked this does nothing and leaves the typed text in
            // place, so it can be submitted again.
            state.submitManualCode();
          }}
        >
          <input
            value={state.typed}
            onInput={({ currentTarget }) => (state.typed = currentTarget.value)}
            aria-label={text('code')}
            placeholder={text('signs')}
            autoCapitalize="characters"
            autocomplete="off"
            spellcheck={false}
            enterKeyHint="go"
            maxLength={100}
          />
          <Button type="submit">{text('check')}</Button>
        </form>
      </div>
    </PageFrame>
  );
});
