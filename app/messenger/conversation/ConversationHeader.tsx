import ArrowBack from '~icons/ic/round-arrow-back';
import Call from '~icons/ic/round-call';
import Close from '~icons/ic/round-close';
import GraphicEq from '~icons/ic/round-graphic-eq';
import Mic from '~icons/ic/round-mic';
import More from '~icons/ic/round-more-vert';
import Search from '~icons/ic/round-search';
import Videocam from '~icons/ic/round-videocam';
import { wordsOfRole } from '../../../common/roles';
import { apiClient } from '../../core/api';
import { textOf } from '../../core/language';
import { loadPart } from '../../core/loadPart';
import { observer } from '../../core/observer';
import look from '../../ui/look.module.css';
import { back } from '../../ui/PageFrame';
import { type ChatMessage, canManageRoom, previewOf } from '../chatRecords';
import { RoomAvatar } from '../RoomAvatar';
import { presenceText } from '../words';
import type { ChatRoomScreenState } from './ChatRoomScreen.state';
import { chatText } from './ChatRoomScreen.texts';
import css from './ConversationHeader.module.css';
import { quoteOf } from './MessageRow';

interface Props {
  state: ChatRoomScreenState;
}

/** They come with their first use. */
const roomActions = () => loadPart(() => import('./roomActions'));

/** Who is there, or who writes just now. */
const Presence = observer(({ state }: Props) => {
  const { room, isGroup, onlineCount, peerLastSeen } = state;
  const { reachable } = apiClient;
  const writes = !isGroup && reachable && state.peerTyping;
  const isOnline = reachable && state.peerOnline;
  const members = [
    room.member_count > 0 && chatText('members', { n: room.member_count }),
    reachable && onlineCount > 0 && chatText('online', { n: onlineCount }),
  ];
  return (
    <small class={writes ? css.typing : !isGroup && isOnline ? css.online : undefined}>
      {isGroup
        ? members.filter(Boolean).join(' · ')
        : writes
          ? chatText('typing')
          : presenceText(isOnline, peerLastSeen) || (room.peer_role && textOf(wordsOfRole(room.peer_role)))}
    </small>
  );
});

export const ConversationHeader = observer(({ state }: Props) => {
  const { room, isGroup, canSend } = state;
  const isBegun = room.id < 0; // calls and searches need the server's number
  const who = (
    <>
      <RoomAvatar room={room} online={state.peerOnline} size={40} />
      <span class={css.name}>
        <h1>{room.title}</h1>
        <Presence state={state} />
      </span>
    </>
  );
  return (
    <header class={css.bar}>
      <button type="button" class={look.tool} aria-label={textOf(back)} onClick={() => history.back()}>
        <ArrowBack />
      </button>
      {isGroup ? (
        <button
          type="button"
          class={css.who}
          aria-label={`${room.title}: ${chatText('info')}`}
          onClick={() => void state.openGroupInfo()}
        >
          {who}
        </button>
      ) : (
        <div class={css.who}>{who}</div>
      )}
      {isGroup && (canManageRoom(room) || state.voice.active) && (
        <button
          type="button"
          class={`${css.tool} ${state.voice.active ? css.call : ''}`}
          aria-label={chatText('voice_chat')}
          onClick={() => void state.openVoiceRoom()}
        >
          <Mic />
        </button>
      )}
      {!isGroup && canSend && (
        <>
          <button
            type="button"
            class={`${css.tool} ${css.call}`}
            aria-label={chatText('voice_call')}
            aria-disabled={isBegun}
            onClick={() => void state.startCall('voice')}
          >
            <Call />
          </button>
          <button
            type="button"
            class={`${css.tool} ${css.video}`}
            aria-label={chatText('video_call')}
            aria-disabled={isBegun}
            onClick={() => void state.startCall('video')}
          >
            <Videocam />
          </button>
        </>
      )}
      <button
        type="button"
        class={css.tool}
        aria-label={chatText('search')}
        aria-disabled={isBegun}
        onClick={() => void roomActions().then((actions) => actions?.openInChatSearch(state))}
      >
        <Search />
      </button>
      <button
        type="button"
        class={css.tool}
        aria-label={chatText('menu')}
        aria-disabled={isBegun}
        onClick={() => void roomActions().then((actions) => actions?.showRoomMenu(state))}
      >
        <More />
      </button>
    </header>
  );
});

/** People talk in the group just now: a tap joins them. */
export const VoiceBanner = observer(({ state }: Props) => {
  const { title, count } = state.voice;
  return (
    <button type="button" class={css.voice} onClick={() => void state.openVoiceRoom()}>
      <GraphicEq />
      <b class={look.lines}>
        {[`🎙️ ${chatText('voice_chat')}`, title, count > 1 && chatText('talking', { n: count })]
          .filter(Boolean)
          .join(' · ')}
      </b>
      <span>{chatText('join')}</span>
    </button>
  );
});

/** The message that the group's admins hold on to; a tap leads to it. */
export const PinnedBar = observer(({ state, pinned }: Props & { pinned: ChatMessage }) => (
  <div class={css.pinned}>
    <button type="button" onClick={() => void state.jumpToMessage(pinned.id)}>
      <b>{chatText('pinned')}</b>
      <span class={look.oneLine}>{quoteOf(previewOf(pinned))}</span>
    </button>
    {canManageRoom(state.room) && (
      <button type="button" class={css.tool} aria-label={chatText('unpin')} onClick={() => void state.pinMessage()}>
        <Close />
      </button>
    )}
  </div>
));
