import { isObject, type Json, toBoolLoose, toIntOrZero, toObjects, toText } from '../../common/json';
import type { Language } from '../../common/words';
import { apiClient, apiGet, apiPost, newKey } from '../core/api';
import { appLanguage } from '../core/language';
import { markedAddress } from '../core/media';
import { News } from '../services/news';
import {
  type ChatMember,
  type ChatMessage,
  type ChatPoll,
  type ChatRoom,
  type GroupInfo,
  parseChatMember,
  parseChatMessage,
  parseChatPoll,
  parseChatRoom,
  parseGroupInfo,
  parseReactions,
  parseSyncResult,
  type Reaction,
  type SyncResult,
} from './chatRecords';

/** What an answer must hold; without it the call has failed. */
function objectIn(answer: Json, key: string): Json {
  if (!isObject(answer[key])) throw new TypeError(`no ${key} in the answer`);
  return answer[key];
}

// Rooms

/** The list of chats, and how many are put away, with how many new messages. */
export interface RoomList {
  rooms: ChatRoom[];
  archivedCount: number;
  archivedUnread: number;
}
export async function fetchRooms({ search = '', archived = false } = {}): Promise<RoomList> {
  const answer = await apiGet('/v1/messenger/rooms.php?action=list', {
    archived: archived ? 1 : undefined,
    search: search || undefined,
  });
  return {
    rooms: toObjects(answer.rooms).map(parseChatRoom),
    archivedCount: toIntOrZero(answer.archived_count),
    archivedUnread: toIntOrZero(answer.archived_unread),
  };
}

/** Nothing when the room cannot be had, whatever the reason. */
export async function fetchRoom(id: number): Promise<ChatRoom | undefined> {
  const answer = await apiGet('/v1/messenger/rooms.php?action=get', { id }).catch(() => undefined);
  return isObject(answer?.room) ? parseChatRoom(answer.room) : undefined;
}

/** The conversation with this member; it is made when there is none. */
export const openDirectRoom = async (peer_id: number): Promise<ChatRoom> =>
  parseChatRoom(
    objectIn(await apiPost('/v1/messenger/rooms.php', { action: 'open', peer_id }, { background: true }), 'room'),
  );

/** What concerns the member alone. */
const changeRoom = (action: string, id: number, values: Json): Promise<Json> =>
  apiPost('/v1/messenger/rooms.php', { action, id, ...values });
export const setRoomFlag = (id: number, action: 'pin' | 'mute' | 'archive', value = true): Promise<Json> =>
  changeRoom(action, id, { value });

/**
 * Takes away what was written up to `last_id`, for the member alone: what comes before the server hears of it stays. It
 * knows nothing yet of a chat that was only begun on this phone.
 */
export const clearRoom = async (id: number, action: 'clear' | 'delete', last_id: number): Promise<void> => {
  if (id > 0) await changeRoom(action, id, { last_id });
};

export const fetchMembers = async (search?: string): Promise<ChatMember[]> =>
  toObjects((await apiGet('/v1/messenger/members.php', { search })).members).map(parseChatMember);

// Messages

/** The page that ends before this message; the newest without one. */
export const fetchMessages = async (room_id: number, beforeId = 0, limit?: number): Promise<SyncResult> =>
  parseSyncResult(await apiGet('/v1/messenger/msgs.php', { room_id, before_id: beforeId || undefined, limit }));

export const newsOfRoom = () => new News('/v1/messenger/msgs.php?action=sync');
/** Nothing when nothing is new; with `wait` it may take its time. */
export async function syncMessages(
  news: News,
  query: { room_id: number; after_id: number; since: string | undefined },
  wait: boolean,
): Promise<SyncResult | undefined> {
  const answer = await news.ask(query, wait);
  return answer && parseSyncResult(answer);
}

/** Nobody waits for it: what is read without a network counts when there is one again. */
export const markRead = (room_id: number, last_id: number): Promise<unknown> =>
  apiPost('/v1/messenger/msgs.php', { action: 'read', room_id, last_id }, { later: true }).catch(() => {});

export const searchMessages = async (room_id: number, q: string): Promise<ChatMessage[]> =>
  toObjects((await apiGet('/v1/messenger/msgs.php?action=search', { room_id, q })).results).map(parseChatMessage);

export interface SavedMessage extends ChatMessage {
  room_title: string;
  /** The member has cleared the conversation in which it stood. */
  cleared: boolean;
}
export const fetchSavedMessages = async (): Promise<SavedMessage[]> =>
  toObjects((await apiGet('/v1/messenger/msgs.php?action=saved')).messages).map((json) => ({
    ...parseChatMessage(json),
    room_title: toText(json.room_title),
    cleared: toBoolLoose(json.cleared),
  }));

interface Outgoing {
  room_id: number;
  text: string;
  type: string;
  client_id: string;
  mentions?: number[] | undefined;
  media_path?: string | undefined;
  file_name?: string | undefined;
  file_size?: number | undefined;
  duration?: number | undefined;
  reply_to_id?: number | undefined;
  /** The `client_id` of each that was written before it and is still on its way: the server keeps their places. */
  behind?: string[] | undefined;
}

/** Sent again with the same `client_id` it is still one message. */
export async function sendMessage(message: Outgoing, cancel?: AbortSignal): Promise<ChatMessage> {
  const sending = { background: true, cancel };
  const answer = await apiPost('/v1/messenger/msgs.php', { action: 'send', ...message }, sending);
  return parseChatMessage(objectIn(answer, 'data'));
}

export const editMessage = (id: number, changes: Json): Promise<Json> =>
  apiPost('/v1/messenger/msgs.php', { action: 'edit', ...changes, id });

export const deleteMessage = (id: number, for_all: boolean): Promise<Json> =>
  apiPost('/v1/messenger/msgs.php', { action: 'delete', id, for_all });

export const sendTyping = (room_id: number): Promise<unknown> =>
  apiPost('/v1/messenger/msgs.php', { action: 'typing', room_id }, { background: true }).catch(() => {});

/** Gives the emoji, in the place of another one, or takes it back. */
export const reactToMessage = async (id: number, emoji: string, value: boolean): Promise<Reaction[]> =>
  parseReactions((await apiPost('/v1/messenger/msgs.php', { action: 'react', id, emoji, value })).reactions);

/** `options` are the numbers of all that the member chooses, from 0; with those before, where several may be chosen. */
export const voteChatPoll = async (id: number, options: number[], before?: number[]): Promise<ChatPoll | undefined> => {
  const vote = { action: 'poll_vote', id, options, ...(before && { was: { options: before } }) };
  return parseChatPoll((await apiPost('/v1/messenger/msgs.php', vote)).poll);
};

export const createChatPoll = async (poll: Json): Promise<ChatMessage> =>
  parseChatMessage(objectIn(await apiPost('/v1/messenger/msgs.php', { action: 'poll_create', ...poll }), 'data'));

/** One that may have arrived, though this phone was never told: by the `client_id` with which it was sent. */
export const takeMessageBack = (client_id: string): Promise<unknown> =>
  apiPost('/v1/messenger/msgs.php', { action: 'delete', client_id, for_all: true }, { later: true }).catch(() => {});

/** Among the member's saved ones, or no longer. */
export const setMessageSaved = (id: number, value: boolean): Promise<Json> =>
  apiPost('/v1/messenger/msgs.php', { action: 'save', id, value });

/** By message: what was forwarded without an answer is still the same, whichever chats are chosen then. */
const forwardings = new Map<number, string>();
/** How many rooms it has reached. */
export async function forwardMessage(id: number, room_ids: number[]): Promise<number> {
  const client_id = forwardings.get(id) ?? newKey();
  forwardings.set(id, client_id);
  const { sent } = await apiPost('/v1/messenger/msgs.php', { action: 'forward', id, room_ids, client_id });
  forwardings.delete(id);
  return toIntOrZero(sent);
}

export const fetchSeenBy = async (id: number): Promise<{ name: string; photo: string }[]> =>
  toObjects((await apiGet('/v1/messenger/msgs.php?action=seen', { id })).users).map((user) => ({
    name: toText(user.name),
    photo: toText(user.photo),
  }));

/** Where a message's photo, film, voice or file is. */
export const mediaUrl = (id: number): string => markedAddress(`${apiClient.base}/v1/messenger/media.php?m=${id}`);
/** Of a photo, as small as the conversation shows it. */
export const smallMediaUrl = (id: number): string => `${mediaUrl(id)}&thumb=1`;

// Groups

export const fetchGroupInfo = async (id: number): Promise<GroupInfo> =>
  parseGroupInfo(objectIn(await apiGet('/v1/messenger/groups.php?action=info', { id }), 'group'));

/** Whatever changes a group; `skipped` are the people who could not be added, and why. */
export async function postGroupAction(
  action: 'create' | 'update' | 'add' | 'remove' | 'set_role' | 'invite_link' | 'pin',
  values: Json,
): Promise<{ group: GroupInfo | undefined; skipped: Json[] }> {
  // Who is in a group, and how they come there, may have been decided anew by the next start of the app.
  const passing = action !== 'create' && action !== 'update';
  const answer = await apiPost('/v1/messenger/groups.php', { action, ...values }, { passing });
  return {
    group: isObject(answer.group) ? parseGroupInfo(answer.group) : undefined,
    skipped: toObjects(answer.skipped),
  };
}

export const leaveGroup = (id: number): Promise<Json> =>
  apiPost('/v1/messenger/groups.php', { action: 'leave', id }, { passing: true });
/** For everyone in it. */
export const closeGroup = (id: number): Promise<Json> =>
  apiPost('/v1/messenger/groups.php', { action: 'close', id }, { passing: true });

/** What somebody who holds an invitation sees of the group. */
export const previewGroupByCode = async (code: string): Promise<Json> =>
  objectIn(await apiGet('/v1/messenger/groups.php?action=preview', { code }), 'group');

export async function joinGroupByCode(code: string): Promise<ChatRoom | undefined> {
  const { group } = await apiPost('/v1/messenger/groups.php', { action: 'join', code }, { passing: true });
  return isObject(group) ? fetchRoom(toIntOrZero(group.id)) : undefined;
}

// Written by the assistant

export const translateText = async (text: string, to: Language = appLanguage.code): Promise<string> =>
  toText((await apiPost('/v1/messenger/ai.php', { action: 'translate', text, to }, { thinks: true })).text);

export const improveText = async (text: string, style: string): Promise<string> =>
  toText(
    (
      await apiPost(
        '/v1/messenger/ai.php',
        { action: 'improve', text, style, lang: appLanguage.code },
        { thinks: true },
      )
    ).text,
  );

export async function fetchSmartReplies(text: string): Promise<string[]> {
  const { replies } = await apiPost(
    '/v1/messenger/ai.php',
    { action: 'replies', text, lang: appLanguage.code },
    { thinks: true },
  );
  return Array.isArray(replies) ? replies.map(toText).filter(Boolean) : [];
}
