import Block from '~icons/ic/round-block';
import Done from '~icons/ic/round-done';
import DoneAll from '~icons/ic/round-done-all';
import Failed from '~icons/ic/round-error';
import Forward from '~icons/ic/round-forward';
import Reply from '~icons/ic/round-reply';
import Waiting from '~icons/ic/round-schedule';
import Star from '~icons/ic/round-star';
import { timeText } from '../../../common/dates';
import { observer } from '../../core/observer';
import look from '../../ui/look.module.css';
import { type ChatMessage, keyOfMessage, type ReplyPreview } from '../chatRecords';
import { dayLabel, markText } from '../words';
import type { ChatRoomScreenState, ContentProps, MessageProps } from './ChatRoomScreen.state';
import { chatText } from './ChatRoomScreen.texts';
import { FileCard } from './FileCard';
import { MediaTile } from './MediaTile';
import css from './MessageRow.module.css';
import { MessageText } from './MessageText';
import { Poll } from './Poll';
import { VoiceNote } from './VoiceNote';

const nameColours = ['#ffd86b', '#60a5fa', '#34d399', '#a78bfa', '#22d3ee', '#fb923c'];

/** What a quoted message says, in a line or two. */
export function quoteOf({ type, text }: ReplyPreview): string {
  if (type === 'deleted') return chatText('deleted');
  if (type === 'image') return `🖼 ${text || chatText('photo')}`;
  if (type === 'voice') return `🎤 ${chatText('voice')}`;
  if (type === 'video') return `🎬 ${chatText('video')}`;
  return type === 'file' ? `📎 ${text}` : text;
}

const Quote = ({ state, quoted }: { state: ChatRoomScreenState; quoted: ReplyPreview }) => (
  <button type="button" class={css.quote} onClick={() => void state.jumpToMessage(quoted.id)}>
    <b>{quoted.sender_id === state.me ? markText('you') : quoted.sender_name}</b>
    <span>{quoteOf(quoted)}</span>
  </button>
);

/** Sent, read, and by how many. */
const Marks = observer(({ state, message: { id, came_id, refused } }: MessageProps) => {
  if (refused) return <Failed class={css.failed} aria-label={markText('failed')} />;
  if (!id) return <Waiting aria-label={markText('waiting')} />;
  const readers = state.readersOf(came_id);
  return (
    <span class={readers ? css.read : undefined}>
      {readers ? <DoneAll aria-label={markText('read')} /> : <Done aria-label={markText('sent')} />}
      {state.isGroup && readers > 0 && <b>{readers}</b>}
    </span>
  );
});

const Meta = ({ state, message }: MessageProps) => (
  <small class={css.meta}>
    {message.saved && <Star aria-label={markText('saved')} />}
    {message.edited && <i>{chatText('edited')}</i>}
    {message.created_at && timeText(message.created_at)}
    {message.sender_id === state.me && <Marks state={state} message={message} />}
  </small>
);

const contents: Record<string, (props: ContentProps) => preact.ComponentChildren> = {
  deleted: () => (
    <span class={css.deleted}>
      <Block /> {chatText('deleted')}
    </span>
  ),
  image: MediaTile,
  video: MediaTile,
  voice: VoiceNote,
  file: FileCard,
  poll: Poll,
};

export const MessageContent = (props: ContentProps) => {
  const { type, text } = props.message;
  const Content = contents[type];
  return (
    <>
      {Content && <Content {...props} />}
      {text && type !== 'poll' && <MessageText {...props} />}
    </>
  );
};

const Reactions = ({ state, message }: MessageProps) => (
  <div class={css.reactions}>
    {message.reactions.map(({ e, n, mine }) => (
      <button key={e} type="button" aria-pressed={mine} onClick={() => void state.toggleReaction(message, e)}>
        {e} {n > 1 && n}
      </button>
    ))}
  </div>
);

interface Props extends MessageProps {
  /** Its neighbours decide where a day and a run of messages begin. */
  older: ChatMessage | undefined;
  newer: ChatMessage | undefined;
}

/** One message with its day above it, if a day begins there. */
export const MessageRow = observer(({ state, message, older, newer }: Props) => {
  const { type, id, sender_id, text, reply_to, reactions } = message;
  const day = dayLabel(message.created_at);
  const newDay = !older || dayLabel(older.created_at) !== day;
  const isWith = (other: ChatMessage | undefined) => other?.sender_id === sender_id && other.type !== 'system';
  const isHead = newDay || !isWith(older);
  const isTail = !isWith(newer) || dayLabel(newer?.created_at) !== day;
  const isMine = sender_id === state.me;
  const isPicture = ['image', 'video'].includes(type) && !text && !reply_to && !message.forwarded;
  const translation = state.translations.get(id);
  return (
    <div class={css.row}>
      {newDay && day && <div class={css.day}>{day}</div>}
      {type === 'system' ? (
        <div class={css.system}>{text}</div>
      ) : (
        <div class={`${isMine ? css.mine : css.theirs} ${isTail ? css.tail : ''}`}>
          <Reply class={css.arrow} />
          <div
            class={`${css.bubble} ${isPicture ? css.picture : ''}`}
            // biome-ignore lint/a11y/noNoninteractiveTabindex: its actions open with Enter, too
            tabIndex={0}
            data-key={keyOfMessage(message)}
            data-answers={message.failed ? '' : undefined}
            data-swipes={id && type !== 'deleted' && state.canSend ? '' : undefined}
            data-glows={id > 0 && state.highlightedId === id ? '' : undefined}
          >
            <b
              class={state.isGroup && isHead && !isMine ? css.name : look.unseen}
              style={{ color: nameColours[sender_id % nameColours.length] }}
            >
              {isMine ? markText('you') : message.sender_name}
            </b>
            {message.forwarded && (
              <i class={css.forwarded}>
                <Forward /> {chatText('forwarded')}
              </i>
            )}
            {reply_to && <Quote state={state} quoted={reply_to} />}
            <MessageContent state={state} message={message} />
            <Meta state={state} message={message} />
            {translation && <p class={css.translation}>🌐 {translation}</p>}
            {message.refused && <em class={css.failure}>{chatText('failed')}</em>}
          </div>
          {reactions.length > 0 && <Reactions state={state} message={message} />}
        </div>
      )}
    </div>
  );
});
