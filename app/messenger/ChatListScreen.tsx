import { useEffect, useRef } from 'preact/hooks';
import Archive from '~icons/ic/round-archive';
import Campaign from '~icons/ic/round-campaign';
import Chat from '~icons/ic/round-chat';
import Done from '~icons/ic/round-done';
import DoneAll from '~icons/ic/round-done-all';
import Edit from '~icons/ic/round-edit';
import Failed from '~icons/ic/round-error';
import Groups from '~icons/ic/round-groups';
import Lock from '~icons/ic/round-lock';
import PushPin from '~icons/ic/round-push-pin';
import Waiting from '~icons/ic/round-schedule';
import SearchOff from '~icons/ic/round-search-off';
import Star from '~icons/ic/round-star';
import Verified from '~icons/ic/round-verified';
import VolumeOff from '~icons/ic/round-volume-off';
import Premium from '~icons/ic/round-workspace-premium';
import { apiClient } from '../core/api';
import { observer } from '../core/observer';
import { screen } from '../core/page';
import { Empty } from '../ui/Loaded';
import { LongList } from '../ui/LongList';
import look from '../ui/look.module.css';
import { PageFrame } from '../ui/PageFrame';
import { Pills } from '../ui/Pills';
import { SearchBox } from '../ui/SearchBox';
import css from './ChatListScreen.module.css';
import { ChatListScreenState, filterKeys } from './ChatListScreen.state';
import { chatListText } from './ChatListScreen.texts';
import { type ChatMessage, type ChatRoom, isGroup } from './chatRecords';
import { followTouches } from './conversation/followTouches';
import { ownLine } from './lastSeen';
import { RoomAvatar } from './RoomAvatar';
import { chatTimeLabel, markText } from './words';

interface Props {
  state: ChatListScreenState;
}

function lastLine({ last_mine, last_sender, last_text }: ChatRoom, unsent?: ChatMessage): string {
  if (unsent) return `${chatListText('you')}: ${ownLine(unsent)}`;
  const who = last_mine ? chatListText('you') : last_sender;
  return who && last_text ? `${who}: ${last_text}` : last_text;
}

const Unread = ({ count, quiet }: { count: number; quiet: boolean }) => (
  <span class={`${css.badge} ${quiet ? css.quiet : ''}`}>
    {count > 99 ? '99+' : count} <span class={look.unseen}>{chatListText('f_unread')}</span>
  </span>
);

const RoomRow = observer(({ state, room }: Props & { room: ChatRoom }) => {
  const { unread, muted } = room;
  const typing = room.typing && apiClient.reachable;
  const isRead = room.peer_read_id >= room.last_id;
  const unsent = state.unsentIn(room);
  return (
    <button
      type="button"
      class={`${css.row} ${unread ? css.unread : ''}`}
      data-key={room.id}
      onClick={() => void state.openConversation(room)}
    >
      <RoomAvatar room={room} online={room.online} size={52} />
      <span class={css.text}>
        <span class={css.line}>
          {isGroup(room) && <Groups />}
          <b class={look.oneLine}>{room.title}</b>
          {room.peer_role === 'leader' && <Premium class={css.gold} />}
          {room.peer_role.includes('admin') && <Verified class={css.gold} />}
          {room.archived && !state.isArchive && <Archive aria-label={chatListText('archived')} />}
          {muted && <VolumeOff aria-label={chatListText('muted')} />}
          {!room.can_send && <Lock aria-label={chatListText('locked')} />}
          <i class={css.space} />
          {unsent ? (
            unsent.refused ? (
              <Failed class={css.failed} aria-label={markText('failed')} />
            ) : (
              <Waiting aria-label={markText('waiting')} />
            )
          ) : (
            room.last_mine &&
            !typing &&
            (isRead ? (
              <DoneAll class={css.gold} aria-label={markText('read')} />
            ) : (
              <Done aria-label={markText('sent')} />
            ))
          )}
          <time class={unread && !muted ? css.new : undefined}>
            {chatTimeLabel(unsent?.created_at ?? room.last_at)}
          </time>
        </span>
        <span class={css.line}>
          <span class={`${look.grow} ${look.oneLine} ${css.last} ${typing ? css.typing : ''}`}>
            {typing ? chatListText('typing') : lastLine(room, unsent)}
          </span>
          {room.pinned && <PushPin aria-label={chatListText('pinned')} />}
          {unread > 0 && <Unread count={unread} quiet={muted} />}
        </span>
      </span>
    </button>
  );
});

const NoRooms = observer(({ state }: Props) => {
  if (state.isSearching) return <Empty icon={<SearchOff />} title={chatListText('nothing')} />;
  if (state.allRooms.length) return <Empty icon={<Chat />} title={chatListText('f_none')} />;
  if (state.isArchive) return <Empty icon={<Archive />} title={chatListText('empty')} />;
  const text = `${chatListText('empty_sub')}\n${chatListText('wall')}`;
  return <Empty icon={<Chat />} title={chatListText('empty')} text={text} />;
});

const Rooms = observer(({ state }: Props) => {
  const list = useRef<HTMLDivElement>(null);
  useEffect(() => {
    const element = list.current as HTMLDivElement;
    const touch = () => state.hold(true);
    const letGo = () => setTimeout(() => state.hold(false)); // the tap comes first
    element.addEventListener('pointerdown', touch, { capture: true });
    addEventListener('pointerup', letGo);
    addEventListener('pointercancel', letGo);
    const stop = followTouches(element, (touched, key) => {
      if (touched === 'hold') void state.showRoomActions(Number(key));
    });
    return () => {
      stop();
      removeEventListener('pointerup', letGo);
      removeEventListener('pointercancel', letGo);
    };
  }, []);
  const { isArchive, isSearching, filterKey, archivedCount, archivedUnread } = state;
  return (
    <div ref={list} class={css.list}>
      <LongList
        of={state.loading}
        retry={state.reloadChatList}
        items={state.shownRooms}
        row={(room) => <RoomRow key={room.id} state={state} room={room} />}
        top={
          !isArchive &&
          !isSearching &&
          filterKey === 'all' &&
          archivedCount > 0 && (
            <button type="button" class={css.archive} onClick={() => void state.openArchive()}>
              <Archive />
              <span class={look.grow}>{chatListText('archived')}</span>
              {archivedCount}
              {archivedUnread > 0 && <Unread count={archivedUnread} quiet={false} />}
            </button>
          )
        }
        added={{ path: '/v1/messenger/groups.php', about: { action: 'create' } }}
        empty={<NoRooms state={state} />}
        isWhole
        chosenBy={`${filterKey} ${state.searchText}`}
      />
    </div>
  );
});

const Filters = observer(({ state }: Props) => (
  <Pills
    options={filterKeys.map((key) => {
      const count = key === 'all' ? 0 : state.counts[key];
      return [key, `${chatListText(`f_${key}`)}${count ? `  ${count}` : ''}`] as const;
    })}
    value={state.filterKey}
    onValue={state.setFilter}
  />
));

const Tools = ({ state }: Props) => (
  <>
    {['leader', 'ibo'].includes(apiClient.role) && (
      <button
        type="button"
        class={look.tool}
        aria-label={chatListText('broadcast')}
        onClick={() => void state.openBroadcast()}
      >
        <Campaign />
      </button>
    )}
    <button
      type="button"
      class={look.tool}
      aria-label={chatListText('saved')}
      onClick={() => void state.openSavedMessages()}
    >
      <Star />
    </button>
  </>
);

const Title = observer(({ state }: Props) =>
  state.isArchive ? (
    <>🗄 {chatListText('archived')}</>
  ) : (
    <span class={css.title}>
      💬 {chatListText('title')} {state.unread > 0 && <span class={css.badge}>{state.unread}</span>}
    </span>
  ),
);

export default screen(ChatListScreenState, ({ state }) => {
  const { isArchive } = state;
  return (
    <PageFrame
      title={<Title state={state} />}
      fills
      refresh={state.reloadChatList}
      actions={!isArchive && <Tools state={state} />}
      fab={
        !isArchive && (
          <button type="button" aria-label={chatListText('new_chat')} onClick={() => void state.startNewChat()}>
            <Edit />
          </button>
        )
      }
    >
      <div class={look.above}>
        <SearchBox label={chatListText('search')} value={state.searchText} onText={state.search} />
        {!isArchive && !state.isSearching && state.allRooms.length > 0 && <Filters state={state} />}
      </div>
      <Rooms state={state} />
    </PageFrame>
  );
});
