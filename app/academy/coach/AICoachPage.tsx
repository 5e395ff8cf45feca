/*
 * Draws the coach chat: topics and the remaining quota on top, the messages in the middle, the
 * question field below. It keeps nothing itself; what is shown comes from the state, and typing,
 * sending, judging and copying call its methods. The parts are observers, so each is drawn again
 * when the values it reads change. The history view also hands its element to the state, which
 * scrolls it when messages are added.
 */
import type { ComponentChildren } from 'preact';
import Article from '~icons/ic/round-article';
import Money from '~icons/ic/round-attach-money';
import Sparkle from '~icons/ic/round-auto-awesome';
import Copy from '~icons/ic/round-content-copy';
import Download from '~icons/ic/round-download';
import Person from '~icons/ic/round-person';
import PersonSearch from '~icons/ic/round-person-search';
import Brain from '~icons/ic/round-psychology';
import Refresh from '~icons/ic/round-refresh';
import Clock from '~icons/ic/round-schedule';
import Send from '~icons/ic/round-send';
import Shield from '~icons/ic/round-shield';
import ThumbDown from '~icons/ic/round-thumb-down';
import ThumbUp from '~icons/ic/round-thumb-up';
import { coachFields } from '../../../common/academy/coach';
import { longestOf } from '../../../common/fields';
import { formatThousands } from '../../../common/money';
import { textOf } from '../../core/language';
import { observer } from '../../core/observer';
import { screen } from '../../core/page';
import { Button } from '../../ui/Button';
import { ErrorNote } from '../../ui/ErrorNote';
import { retry } from '../../ui/Loaded';
import look from '../../ui/look.module.css';
import { PageFrame } from '../../ui/PageFrame';
import { Spinner } from '../../ui/Spinner';
import css from './AICoachPage.module.css';
import { AICoachPageState, type ShownMessage } from './AICoachPage.state';
import { coachText, suggestionTopics } from './AICoachPage.texts';

/**
 * The keys are those of suggestionTopics; a topic added there needs its icon here.
 */
const icons = { prospects: PersonSearch, objections: Shield, scripts: Article, closing: Money, time: Clock };

/** The member's chat with the coach who knows the member's own work. */
export default screen(AICoachPageState, ({ state }) => (
  <PageFrame
    title={coachText('title')}
    subtitle={<span class={css.online}>{coachText('online')}</span>}
    actions={
      <>
        <Tool label={coachText('export')} onClick={state.exportCoachTranscript}>
          <Download />
        </Tool>
        <Tool label={coachText('sync')} onClick={state.runStrategicSync}>
          {state.sync.busy ? <Spinner size={22} /> : <Refresh />}
        </Tool>
      </>
    }
    fills
  >
    <div class={css.topics}>
      {state.quota.done && (
        <span class={css.quota}>
          <b>{formatThousands(state.left)}</b> / {formatThousands(state.dailyLimit)} {coachText('left')}
        </span>
      )}
      <div>
        {suggestionTopics.map(({ key, label, color }) => {
          // The capital letter matters: JSX takes a lower-case name for an HTML tag and not for a
          // component.
          const Icon = icons[key];
          // A tap replaces what is in the field with the label but does not send it, so the member
          // can still complete the question.
          return (
            <button key={key} type="button" style={{ '--c': color }} onClick={() => state.write(textOf(label))}>
              <Icon />
              {textOf(label)}
            </button>
          );
        })}
      </div>
    </div>
    <CoachHistoryView state={state} />
    <InputBar state={state} />
  </PageFrame>
));

interface ToolProps {
  label: string;
  /**
   * Whatever it returns is dropped, so that asynchronous methods fit as well.
   */
  onClick: () => unknown;
  /**
   * Left out for a plain button, which then has no aria-pressed at all. A given false is still
   * written out and marks a toggle that is off, as with the thumbs.
   */
  pressed?: boolean;
  children: ComponentChildren;
}
/**
 * Calls onClick without the click event, so a method given directly never gets the event as its
 * argument.
 */
const Tool = ({ label, onClick, pressed, children }: ToolProps) => (
  <button type="button" class={look.tool} aria-label={label} aria-pressed={pressed} onClick={() => void onClick()}>
    {children}
  </button>
);

/**
 * Shows in turn the loading line, the messages, an error with its retry button and the typing
 * dots. The loading line appears only before the first successful load; a later one leaves the
 * messages as they are. A message without an id takes its place as key, which is enough to tell it
 * from its neighbours. The role "log" lets screen readers announce what is added.
 */
const CoachHistoryView = observer(({ state }: { state: AICoachPageState }) => {
  const { history, shownMessages } = state;
  return (
    <div class={css.history} role="log" ref={(list) => void (state.list = list)}>
      {history.busy && !history.done && (
        <p class={css.loading} role="status">
          <Spinner />
          {coachText('loading')}
        </p>
      )}
      {shownMessages.map((message, place) => (
        <Message key={message.id ?? `new ${place}`} state={state} message={message} />
      ))}
      <ErrorNote
        end={
          <Button kind="link" busy={history.busy} onClick={() => void state.loadCoachPage()}>
            {textOf(retry)}
          </Button>
        }
      >
        {history.error}
      </ErrorNote>
      {state.isSending && (
        <div class={css.coach} role="status" aria-label={coachText('thinking')}>
          <Brain />
          <div class={css.typing}>
            <i />
            <i />
            <i />
          </div>
        </div>
      )}
    </div>
  );
});

/**
 * The member's own messages are plain, without tools; any other role is drawn as the coach.
 */
const Message = observer(({ state, message }: { state: AICoachPageState; message: ShownMessage }) => {
  const { role, content, id, thumb } = message;
  if (role === 'user')
    return (
      <div class={css.member}>
        <div>
          <b>{coachText('you')}</b>
          <p>{content}</p>
        </div>
        <Person />
      </div>
    );
  // Thumbs need the id under which the server stores them, so the greeting, a plan and a failure
  // note offer only copying.
  return (
    <div class={css.coach}>
      <Brain />
      <div>
        <b>
          <Sparkle />
          {coachText('coach')}
        </b>
        <p>{content}</p>
        <div class={css.tools}>
          {id && (
            <>
              <Tool label={coachText('good')} pressed={thumb === 'up'} onClick={() => state.judge(message, 'up')}>
                <ThumbUp />
              </Tool>
              <Tool label={coachText('bad')} pressed={thumb === 'down'} onClick={() => state.judge(message, 'down')}>
                <ThumbDown />
              </Tool>
            </>
          )}
          <Tool label={coachText('copy')} onClick={() => state.copy(content)}>
            <Copy />
          </Tool>
        </div>
      </div>
    </div>
  );
});

/**
 * The field shows state.input and writes each change back, so a draft, a topic or a failed
 * question appears in it too. While an answer is awaited it is read-only. The send button is only
 * marked as disabled and still reacts: sendCoachMessage then says that the coach is thinking, or
 * does nothing for an empty field.
 */
const InputBar = observer(({ state }: { state: AICoachPageState }) => (
  <form
    class={css.bar}
    onSubmit={(event) => {
      // Otherwise the browser would submit the form itself and load the page anew.
      event.preventDefault();
      void state.sendCoachMessage();
    }}
  >
    <textarea
      rows={1}
      maxLength={longestOf(coachFields.message)}
      enterkeyhint="send"
      placeholder={coachText('hint')}
      aria-label={coachText('hint')}
      value={state.input}
      readOnly={state.isSending}
      onInput={({ currentTarget }) => state.write(currentTarget.value)}
      onKeyDown={(event) => {
        // Shift with Enter makes a new line. During composition Enter confirms the word of an
        // input method, and must not send a half-written question.
        if (event.key !== 'Enter' || event.shiftKey || event.isComposing) return;
        // Keeps the Enter that sends from also adding a line break to the field.
        event.preventDefault();
        void state.sendCoachMessage();
      }}
    />
    <button type="submit" aria-label={coachText('send')} aria-disabled={state.isSending || !state.input.trim()}>
      <Send />
    </button>
  </form>
));
