import type { ComponentChildren } from 'preact';
import Copy from '~icons/ic/round-content-copy';
import DeleteForAll from '~icons/ic/round-delete-forever';
import DeleteForMe from '~icons/ic/round-delete-outline';
import DoneAll from '~icons/ic/round-done-all';
import Edit from '~icons/ic/round-edit';
import Idea from '~icons/ic/round-lightbulb';
import Pin from '~icons/ic/round-push-pin';
import Retry from '~icons/ic/round-refresh';
import Reply from '~icons/ic/round-reply';
import Forward from '~icons/ic/round-shortcut';
import Star from '~icons/ic/round-star';
import NoStar from '~icons/ic/round-star-border';
import Translate from '~icons/ic/round-translate';
import Eye from '~icons/ic/round-visibility';
import { ask } from '../../core/ask';
import { messageOf } from '../../core/loading';
import { navigator } from '../../core/navigator';
import { showFailure, showFloatingSnack, snack } from '../../core/snack';
import { copyText } from '../../platform/sharing';
import { Avatar } from '../../ui/Avatar';
import rows from '../../ui/rows.module.css';
import { type ChatMessage, canManageRoom, parseChatMessage } from '../chatRecords';
import {
  deleteMessage,
  fetchSeenBy,
  fetchSmartReplies,
  forwardMessage,
  setMessageSaved,
  translateText,
} from '../messengerApi';
import { outbox } from '../outbox';
import type { ChatRoomScreenState } from './ChatRoomScreen.state';
import { chatText } from './ChatRoomScreen.texts';
import { chooseRooms } from './ForwardSheet';
import type { Touch } from './followTouches';
import css from './messageActions.module.css';

const quickReactions = ['👍', '❤️', '😂', '🔥', '🙏', '👏', '💎', '🚀'];

/** What a touch of a message does. One that could not be sent is sent again, or taken back after a longer touch. */
export async function answerTouch(state: ChatRoomScreenState, message: ChatMessage, touch: Touch): Promise<void> {
  if (message.failed && touch !== 'hold') return outbox.retry(message.client_id);
  if ((!message.id && !message.failed) || ['deleted', 'system'].includes(message.type)) return;
  if (touch === 'swipe') return state.startReply(message);
  if (touch === 'doubleTap') return state.toggleReaction(message, '❤️');
  await messageMenu(state, message);
}

interface Entry {
  name: Parameters<typeof chatText>[0];
  icon: ComponentChildren;
  run: () => unknown;
  isDanger?: boolean;
}

/** All that this member can do with this message; the server decides again. */
export function entriesOf(state: ChatRoomScreenState, message: ChatMessage): Entry[] {
  const { text, type, saved, client_id } = message;
  const { canSend, isGroup } = state;
  const isMine = message.sender_id === state.me;
  const isManager = isGroup && canManageRoom(state.room);
  const entries: Entry[] = [];
  const offer = (
    isThere: unknown,
    name: Entry['name'],
    icon: ComponentChildren,
    run: Entry['run'],
    isDanger = false,
  ) => {
    if (isThere) entries.push({ name, icon, run, isDanger });
  };
  const copy = () => copyMessageText(message);
  if (message.failed) {
    offer(true, 'retry', <Retry />, () => outbox.retry(client_id));
    offer(text, 'copy', <Copy />, copy);
    offer(true, 'del_me', <DeleteForMe />, () => outbox.discard(client_id), true);
    return entries;
  }
  const isChangeable = isMine && canSend && ['text', 'image'].includes(type);
  const isAnswerable = !isMine && canSend && type === 'text' && text;
  offer(canSend, 'reply', <Reply />, () => state.startReply(message));
  offer(text, 'copy', <Copy />, copy);
  offer(isChangeable, 'edit', <Edit />, () => state.startEdit(message));
  offer(type !== 'poll', 'forward', <Forward />, () => forward(state, message));
  offer(true, saved ? 'unsave' : 'save', saved ? <Star /> : <NoStar />, () => toggleSaved(state, message));
  offer(text && type !== 'poll', 'translate', <Translate />, () => toggleTranslation(state, message));
  offer(isAnswerable, 'smart', <Idea />, () => requestSmartReplies(state, message));
  offer(isGroup && isMine, 'seen_by', <Eye />, () => showSeenBy(message));
  offer(isManager, 'pin_msg', <Pin />, () => state.pinMessage(message));
  offer(true, 'del_me', <DeleteForMe />, () => confirmAndDelete(state, message, false), true);
  offer(isMine || isManager, 'del_all', <DeleteForAll />, () => confirmAndDelete(state, message, true), true);
  return entries;
}

async function messageMenu(state: ChatRoomScreenState, message: ChatMessage): Promise<void> {
  const run = await navigator.sheet<() => unknown>(chatText('actions'), (close) => (
    <div class={`${rows.sheet} ${css.menu}`}>
      {message.id > 0 && (
        <div class={css.emojis}>
          {quickReactions.map((emoji) => (
            <button
              key={emoji}
              type="button"
              aria-pressed={message.reactions.some(({ e, mine }) => mine && e === emoji)}
              onClick={() => close(() => state.toggleReaction(message, emoji))}
            >
              {emoji}
            </button>
          ))}
        </div>
      )}
      <div class={rows.rows}>
        {entriesOf(state, message).map(({ name, icon, isDanger, run }) => (
          <button key={name} type="button" class={isDanger ? css.danger : undefined} onClick={() => close(run)}>
            {icon}
            {chatText(name)}
          </button>
        ))}
      </div>
    </div>
  ));
  await run?.();
}

/** Tells what went wrong. */
async function trying(work: () => Promise<unknown>): Promise<void> {
  try {
    await work();
  } catch (error) {
    showFailure(messageOf(error));
  }
}

async function copyMessageText({ text }: ChatMessage): Promise<void> {
  if (await copyText(text)) showFloatingSnack(chatText('copied'));
}

async function toggleSaved(state: ChatRoomScreenState, message: ChatMessage): Promise<void> {
  const saved = !message.saved;
  await state.changeMessage(message, { saved }, async () => {
    await setMessageSaved(message.id, saved);
    if (saved) showFloatingSnack(chatText('saved_ok'));
    return { saved };
  });
}

/** Shows the message in the member's language below it, or takes that away. */
async function toggleTranslation(state: ChatRoomScreenState, { id, text }: ChatMessage): Promise<void> {
  const others = [...state.translations].filter(([other]) => other !== id);
  if (state.translations.has(id)) {
    state.translations = new Map(others);
    return;
  }
  showFloatingSnack(`🌐 ${chatText('ai_wait')}`);
  await trying(async () => {
    const translated = await translateText(text);
    snack.hide();
    if (translated) state.translations = new Map([...state.translations, [id, translated]]);
  });
}

async function requestSmartReplies(state: ChatRoomScreenState, { text }: ChatMessage): Promise<void> {
  showFloatingSnack(`💡 ${chatText('ai_wait')}`);
  await trying(async () => {
    const replies = await fetchSmartReplies(text);
    snack.hide(); // the replies stand below it
    if (replies.length) state.smartReplies = replies;
  });
}

async function showSeenBy({ id }: ChatMessage): Promise<void> {
  await trying(async () => {
    const people = await fetchSeenBy(id);
    const title = `👁 ${chatText('seen_by')} · ${people.length}`;
    await navigator.sheet(title, () => (
      <div class={rows.sheet}>
        <h2>{title}</h2>
        <div class={css.seen}>
          {people.map(({ name, photo }) => (
            <span key={name + photo}>
              <Avatar name={name} photo={photo} size={40} />
              <b>{name}</b>
              <DoneAll />
            </span>
          ))}
          {!people.length && chatText('nobody')}
        </div>
      </div>
    ));
  });
}

async function forward(state: ChatRoomScreenState, { id }: ChatMessage): Promise<void> {
  const rooms = await chooseRooms();
  if (!rooms?.length) return;
  await trying(async () => {
    const sent = await forwardMessage(id, rooms);
    showFloatingSnack(sent ? chatText('fwd_done', { n: sent }) : chatText('fwd_none'));
    if (rooms.includes(state.room.id)) await state.syncTick();
  });
}

async function confirmAndDelete(state: ChatRoomScreenState, message: ChatMessage, forAll: boolean): Promise<void> {
  const isMeant = await ask({
    title: chatText(forAll ? 'del_all' : 'del_me'),
    text: chatText('confirm'),
    no: chatText('no'),
    yes: chatText('yes'),
  });
  if (!isMeant) return;
  const { id, room_id, sender_id, created_at } = message;
  const deleted = { ...parseChatMessage({ id, room_id, sender_id, type: 'deleted' }), created_at };
  const remove = async () => {
    await deleteMessage(id, forAll);
    return forAll ? deleted : {};
  };
  if ((await state.changeMessage(message, {}, remove)) && !forAll) state.dropMessages([id]);
}
