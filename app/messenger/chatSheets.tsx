/*
 * Asks the member in sheets what to do with a chat or how to begin one. Each function waits for
 * navigator.sheet, which gives back what was handed to close, or undefined when nothing was
 * chosen. chooseRoomAction only returns the choice and leaves carrying it out to its caller.
 * startChat goes on to one of three ways, which end with a room or with undefined if the member
 * gives up.
 */
import Archive from '~icons/ic/round-archive';
import Broom from '~icons/ic/round-cleaning-services';
import Delete from '~icons/ic/round-delete-outline';
import Edit from '~icons/ic/round-edit';
import GroupAdd from '~icons/ic/round-group-add';
import Link from '~icons/ic/round-link';
import PushPin from '~icons/ic/round-push-pin';
import Unarchive from '~icons/ic/round-unarchive';
import VolumeOff from '~icons/ic/round-volume-off';
import VolumeUp from '~icons/ic/round-volume-up';
import { apiClient } from '../core/api';
import { ask } from '../core/ask';
import { navigator } from '../core/navigator';
import { type Choice, ChoiceRows } from '../ui/ChoiceRows';
import look from '../ui/look.module.css';
import rows from '../ui/rows.module.css';
import { chatListText } from './ChatListScreen.texts';
import { begunWith, type ChatMember, type ChatRoom, isGroup } from './chatRecords';
import { groupText } from './groups/groups.texts';
import { JoinSheet } from './groups/JoinSheet';
import type { clearRoom, setRoomFlag } from './messengerApi';
import { NewChatSheet } from './NewChatSheet';
import { roleText } from './PersonRow';
import { RoomAvatar } from './RoomAvatar';

/** What a member does with a chat in their own list. */
export type RoomAction = Parameters<typeof setRoomFlag>[1] | Parameters<typeof clearRoom>[1];

/** What the member wants done with a conversation, asked again where it cannot be undone. */
export async function chooseRoomAction(room: ChatRoom): Promise<RoomAction | undefined> {
  const { pinned, muted, archived, title, peer_role } = room;
  // The first three are switches: icon and label follow the room's state but the key stays the
  // same, so the caller has to work out the new value from the room. Delete must stay last,
  // because slice(-1) below picks it for a chat with an id below 0.
  const choices: Choice<RoomAction>[] = [
    { key: 'pin', icon: PushPin, label: chatListText(pinned ? 'unpin' : 'pin') },
    { key: 'mute', icon: muted ? VolumeUp : VolumeOff, label: chatListText(muted ? 'unmute' : 'mute') },
    { key: 'archive', icon: archived ? Unarchive : Archive, label: chatListText(archived ? 'unarchive' : 'archive') },
    { key: 'clear', icon: Broom, label: chatListText('clear') },
    { key: 'delete', icon: Delete, label: chatListText('delete'), danger: true },
  ];
  const action = await navigator.sheet<RoomAction>(title, (close) => (
    <div class={rows.sheet}>
      <div class={look.row}>
        <RoomAvatar room={room} size={42} />
        <span class={look.grow}>
          <h2 class={look.oneLine}>{title}</h2>
          {!isGroup(room) && <small class={look.soft}>{roleText(peer_role)}</small>}
        </span>
      </div>
      {/* One that has only just begun here can be taken back, and no more. */}
      <ChoiceRows of={room.id < 0 ? choices.slice(-1) : choices} choose={close} />
    </div>
  ));
  // A sheet closed without a choice also ends here, with undefined and no question.
  if (action !== 'clear' && action !== 'delete') return action;
  const isMeant = await ask({
    title: chatListText(action),
    text: chatListText('confirm'),
    no: chatListText('no'),
    yes: chatListText('yes'),
  });
  // Without a yes the falsy answer goes back in place of the action, so nothing is done.
  return isMeant && action;
}

/** A conversation that begins now: with somebody of the team, in a new group, or in one that the member was invited to. */
export async function startChat(): Promise<ChatRoom | undefined> {
  const isTrainee = apiClient.role === 'trainee';
  const choices: Choice<'chat' | 'group' | 'join'>[] = [
    { key: 'chat', icon: Edit, label: chatListText('new_chat') },
    ...(isTrainee ? [] : [{ key: 'group' as const, icon: GroupAdd, label: groupText('new_group') }]),
    { key: 'join', icon: Link, label: groupText('join') },
  ];
  const how = await navigator.sheet<'chat' | 'group' | 'join'>(chatListText('new_chat'), (close) => (
    <div class={rows.sheet}>
      <ChoiceRows of={choices} choose={close} />
    </div>
  ));
  if (how === 'chat') return startDirectChat();
  if (how === 'group') return startGroup();
  // What is left is 'join' or undefined, and undefined must not open another sheet.
  return how && joinByInvite();
}

async function startDirectChat(): Promise<ChatRoom | undefined> {
  const peer = await navigator.sheet<ChatMember>(chatListText('wall'), (close) => <NewChatSheet choose={close} />);
  // No request is made: for the person with id 12 the room gets the id -12 and the peer_id 12.
  return peer && begunWith(peer);
}

async function startGroup(): Promise<ChatRoom | undefined> {
  // Loads the code while the members are still being picked. It is only a head start, so a failure
  // is ignored.
  void import('./groups/NewGroupScreen').catch(() => {}); // it follows at once
  // Set by next and read after the picker has closed, as this is how the room gets out of the
  // callback.
  let made: { room: ChatRoom | undefined } | undefined;
  const next = async (members: number[]) => {
    made = await navigator.push('messenger/NewGroupScreen', { members });
    // Tells the picker whether the second screen gave a result or the member came back without
    // one.
    return made !== undefined;
  };
  await navigator.push('messenger/AddMembersScreen', { label: groupText('next'), next });
  return made?.room;
}

/**
 * The room that JoinSheet hands to joined closes the sheet and becomes its result, also for a
 * member who was in the group already.
 */
export const joinByInvite = (code = ''): Promise<ChatRoom | undefined> =>
  navigator.sheet<ChatRoom>(groupText('join'), (close) => <JoinSheet code={code} joined={close} />);
