import type { ComponentChildren } from 'preact';
import { useEffect, useRef, useState } from 'preact/hooks';
import AttachFile from '~icons/ic/round-attach-file';
import AutoAwesome from '~icons/ic/round-auto-awesome';
import Check from '~icons/ic/round-check';
import Close from '~icons/ic/round-close';
import Keyboard from '~icons/ic/round-keyboard';
import Lightbulb from '~icons/ic/round-lightbulb';
import Mic from '~icons/ic/round-mic';
import Mood from '~icons/ic/round-mood';
import Send from '~icons/ic/round-send';
import { messageFields } from '../../../common/messenger/message';
import { durationText } from '../../core/dates';
import { loadPart } from '../../core/loadPart';
import { observer } from '../../core/observer';
import { block } from '../../core/page';
import type { VoiceRecorder } from '../../core/VoiceRecorder';
import { Avatar } from '../../ui/Avatar';
import look from '../../ui/look.module.css';
import { Spinner } from '../../ui/Spinner';
import { type ChatMessage, previewOf } from '../chatRecords';
import { chatText } from '../conversation/ChatRoomScreen.texts';
import { quoteOf } from '../conversation/MessageRow';
import css from './Composer.module.css';
import { ComposerState } from './Composer.state';
import { composerText } from './Composer.texts';

const openAttachMenu = async (state: ComposerState) =>
  (await loadPart(() => import('./AttachSheet')))?.openAttachMenu(state);

/** What writes into a conversation: it stands below the messages. */
export const Composer = block(ComposerState, ({ state }) => {
  const { chat, voice } = state;
  const { editing, replyTo, smartReplies } = chat;
  const candidates = state.mentionCandidates;
  return (
    <div
      class={css.composer}
      role="toolbar"
      aria-label={chatText('hint')}
      // Whatever is tapped here, the keyboard stays as it is.
      onMouseDown={(event) => event.target === state.field || event.preventDefault()}
    >
      {replyTo && (
        <ModeBar
          title={`↩️ ${replyTo.sender_id === chat.me ? chatText('reply') : replyTo.sender_name}`}
          message={replyTo}
          end={() => (chat.replyTo = undefined)}
        />
      )}
      {editing && (
        <ModeBar title={`✏️ ${chatText('editing')}`} message={editing} end={() => (chat.editing = undefined)} />
      )}
      {candidates.length > 0 && (
        <div class={css.chips}>
          {candidates.map((member) => (
            <Chip key={member.id} onClick={() => state.insertMention(member)}>
              <Avatar name={member.name} photo={member.photo} size={24} />
              {member.name}
            </Chip>
          ))}
        </div>
      )}
      {smartReplies.length > 0 && state.isBlank && !editing && (
        <div class={css.replies}>
          <Lightbulb />
          <div class={css.chips}>
            {smartReplies.map((reply) => (
              <Chip key={reply} onClick={() => state.useSmartReply(reply)}>
                {reply}
              </Chip>
            ))}
          </div>
          <Tool label={composerText('close')} onClick={() => (chat.smartReplies = [])}>
            <Close />
          </Tool>
        </div>
      )}
      <div class={css.bar}>
        {voice.recording ? <RecordingBar voice={voice} /> : <WritingBar state={state} />}
        {state.isBlank && !editing ? <MicButton voice={voice} /> : <SendButton state={state} />}
      </div>
      {state.panelOpen && <Panel state={state} />}
    </div>
  );
});

function Tool({ label, onClick, children }: { label: string; onClick: () => unknown; children: ComponentChildren }) {
  return (
    <button type="button" class={css.tool} aria-label={label} onClick={() => void onClick()}>
      {children}
    </button>
  );
}

const Chip = ({ onClick, children }: { onClick: () => unknown; children: ComponentChildren }) => (
  <button type="button" class={css.chip} onClick={() => void onClick()}>
    {children}
  </button>
);

/** What the field is for, beside a new message: the answer to one, or the correction of one. */
const ModeBar = ({ title, message, end }: { title: string; message: ChatMessage; end: () => unknown }) => (
  <div class={css.mode}>
    <div class={look.grow}>
      <b>{title}</b>
      <p class={look.lines}>{quoteOf(previewOf(message))}</p>
    </div>
    <Tool label={composerText('close')} onClick={end}>
      <Close />
    </Tool>
  </div>
);

const WritingBar = observer(({ state }: { state: ComposerState }) => {
  const field = useRef<HTMLTextAreaElement>(null);
  useEffect(() => {
    state.field = field.current;
  }, []);
  const noteCaret = () => (state.caret = field.current?.selectionStart ?? 0);
  return (
    <>
      <Tool label={composerText(state.panelOpen ? 'keyboard' : 'emoji')} onClick={state.togglePanel}>
        {state.panelOpen ? <Keyboard /> : <Mood />}
      </Tool>
      <textarea
        ref={field}
        class={css.field}
        rows={1}
        maxLength={messageFields.text.longest}
        autocapitalize="sentences"
        enterkeyhint="enter"
        placeholder={chatText('hint')}
        aria-label={chatText('hint')}
        value={state.text}
        onInput={({ currentTarget }) => {
          noteCaret();
          state.onDraftChanged(currentTarget.value);
        }}
        onKeyUp={noteCaret}
        onClick={() => {
          noteCaret();
          state.closePanel();
        }}
      />
      {state.chat.editing ? null : state.isBlank ? (
        <Tool label={composerText('attach')} onClick={() => openAttachMenu(state)}>
          <AttachFile />
        </Tool>
      ) : state.thinking ? (
        <span class={css.tool}>
          <Spinner size={20} />
        </span>
      ) : (
        <Tool label={chatText('ai')} onClick={state.openAiRewriteMenu}>
          <AutoAwesome class={css.gold} />
        </Tool>
      )}
    </>
  );
});

const SendButton = observer(({ state }: { state: ComposerState }) => (
  <button
    type="button"
    class={css.send}
    aria-label={composerText('send')}
    aria-disabled={state.saving.busy}
    onClick={({ detail }) => {
      state.sendDraft();
      // By the keyboard, which is left without this button once the field is empty.
      if (!detail) state.field?.focus();
    }}
  >
    {state.saving.busy ? <Spinner size={22} /> : state.chat.editing ? <Check /> : <Send />}
  </button>
));

const MicButton = observer(({ voice }: { voice: VoiceRecorder }) => {
  const wasRecording = useRef(false);
  const { recording, starting } = voice;
  return (
    <button
      type="button"
      class={recording ? css.send : css.mic}
      aria-label={composerText(recording ? 'send' : 'record')}
      aria-busy={starting || undefined}
      onContextMenu={(event) => event.preventDefault()}
      onPointerDown={(event) => {
        event.currentTarget.setPointerCapture(event.pointerId);
        wasRecording.current = recording !== undefined;
        voice.press();
        voice.isHeld = true;
      }}
      onLostPointerCapture={() => (voice.isHeld = false)}
      onPointerUp={({ clientX, clientY }) => {
        // Drawn onto "Cancel" and let go there.
        const below = document.elementFromPoint(clientX, clientY);
        if (below?.closest('[data-cancel]')) voice.cancel();
        else voice.release(wasRecording.current);
      }}
      onClick={({ detail }) => {
        if (detail) return; // by a finger, which has been followed above
        if (recording) void voice.finish();
        else voice.press();
      }}
    >
      {starting ? <Spinner size={22} /> : recording ? <Send /> : <Mic />}
    </button>
  );
});

const RecordingBar = observer(({ voice }: { voice: VoiceRecorder }) => (
  <div class={css.recording}>
    {!voice.isCut && <i />}
    <b role="timer">{durationText(voice.seconds)}</b>
    <span class={look.grow}>
      <Levels voice={voice} />
      <small role="status">{chatText(voice.isCut ? 'rec_cut' : voice.isHeld ? 'rec_held' : 'rec')}</small>
    </span>
    <button type="button" data-cancel onClick={() => voice.cancel()}>
      {chatText('no')}
    </button>
  </div>
));

const Levels = observer(({ voice }: { voice: VoiceRecorder }) => (
  <span class={css.levels} aria-hidden>
    {voice.levels.map((level, place) => (
      <i key={place} style={{ height: `${3 + level * 13}px` }} />
    ))}
  </span>
));

/** Emoji and phrases come with their first use; the place for them is there at once. */
function Panel({ state }: { state: ComposerState }) {
  const [View, setView] = useState<typeof import('./EmojiPanel').EmojiPanel>();
  useEffect(() => {
    void loadPart(() => import('./EmojiPanel')).then((part) => part && setView(() => part.EmojiPanel));
  }, []);
  return <div class={css.panel}>{View ? <View composer={state} /> : <Spinner />}</div>;
}
