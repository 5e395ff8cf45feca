import { toDate } from '../../common/clock';
import { isObject, type Json, type JsonOf, toBoolLoose, toIntOrZero, toObjects, toText } from '../../common/json';
import type { ListedGroup, ListedGroupMember } from '../../common/messenger/group';
import type { ListedMessage } from '../../common/messenger/message';
import type { ListedPoll } from '../../common/messenger/poll';

/** One conversation, as the list of chats shows it. */
export type ChatRoom = ReturnType<typeof parseChatRoom>;

export const parseChatRoom = (json: Json) => ({
  /** Below 0 for a chat that was begun on this phone, until the server has told its number. */
  id: toIntOrZero(json.id),
  /** "group", or anything else for two people. */
  type: toText(json.type) || 'dm',
  title: toText(json.title),
  photo: toText(json.photo),
  /** The other one, where there are two. */
  peer_id: toIntOrZero(json.peer_id),
  peer_role: toText(json.peer_role),
  online: toBoolLoose(json.online),
  last_seen: toDate(json.last_seen),
  typing: toBoolLoose(json.typing),
  last_text: toText(json.last_text),
  last_mine: toBoolLoose(json.last_mine),
  last_id: toIntOrZero(json.last_id),
  last_at: toDate(json.last_at),
  last_sender: toText(json.last_sender),
  peer_read_id: toIntOrZero(json.peer_read_id),
  unread: toIntOrZero(json.unread),
  pinned: toBoolLoose(json.pinned),
  muted: toBoolLoose(json.muted),
  archived: toBoolLoose(json.archived),
  can_send: maySend(json.can_send),
  locked_reason: toText(json.locked_reason),
  member_count: toIntOrZero(json.member_count),
  /** In a group: owner, admin or member. */
  my_role: toText(json.my_role),
});

/** What tells a chat, also one that was begun on this phone: the server has another number for it. */
export type RoomKey = Pick<ChatRoom, 'id' | 'peer_id'>;
export const isSameRoom = (one: RoomKey, other: RoomKey): boolean =>
  one.id === other.id || (one.peer_id > 0 && one.peer_id === other.peer_id);

/** Only a server that says so locks a room. */
const maySend = (value: unknown): boolean => (value ?? true) === true || toBoolLoose(value);

export const isGroup = (room: Pick<ChatRoom, 'type'>): boolean => room.type === 'group';
export const canManageRoom = (room: Pick<ChatRoom, 'my_role'>): boolean => ['owner', 'admin'].includes(room.my_role);

/** What a message answers, in short. */
export type ReplyPreview = ReturnType<typeof parseReplyPreview>;
const parseReplyPreview = (json: JsonOf<NonNullable<ListedMessage['reply_to']>>) => ({
  id: toIntOrZero(json.id),
  sender_id: toIntOrZero(json.sender_id),
  sender_name: toText(json.sender_name),
  type: toText(json.type),
  text: toText(json.text),
});
export const previewOf = ({ id, sender_id, sender_name, type, text, file_name }: ChatMessage): ReplyPreview => ({
  id,
  sender_id,
  sender_name,
  type,
  text: text || (type === 'file' ? file_name : ''),
});

/** One emoji under a message, and how many gave it. */
export type Reaction = ReturnType<typeof parseReaction>;
const parseReaction = (json: JsonOf<NonNullable<ListedMessage['reactions']>[number]>) => ({
  e: toText(json.e),
  n: toIntOrZero(json.n),
  mine: toBoolLoose(json.mine),
});
export const parseReactions = (value: unknown): Reaction[] => toObjects(value).map(parseReaction);

export type ChatPoll = ReturnType<typeof readPoll>;
const readPoll = (json: JsonOf<ListedPoll>) => ({
  options: toObjects(json.options).map((option: JsonOf<ListedPoll['options'][number]>) => ({
    t: toText(option.t),
    n: toIntOrZero(option.n),
    mine: toBoolLoose(option.mine),
  })),
  multi: toBoolLoose(json.multi),
  closed: toBoolLoose(json.closed),
  voters: toIntOrZero(json.voters),
});
export const parseChatPoll = (json: unknown): ChatPoll | undefined => (isObject(json) ? readPoll(json) : undefined);

/** Never changed, only replaced: who holds one sees when it is old. */
export type ChatMessage = ReturnType<typeof parseChatMessage>;

export const parseChatMessage = (json: JsonOf<ListedMessage>) => ({
  /** Rises with every message; 0 while the server doesn't have it yet. */
  id: toIntOrZero(json.id),
  /** Who has read up to here has seen it: above its id when it arrived after what stands below it. */
  came_id: toIntOrZero(json.came_id) || toIntOrZero(json.id),
  room_id: toIntOrZero(json.room_id),
  sender_id: toIntOrZero(json.sender_id),
  sender_name: toText(json.sender_name),
  text: toText(json.text),
  /** text, image, video, voice, file, poll, system or deleted. */
  type: toText(json.type) || 'text',
  has_media: toBoolLoose(json.has_media),
  /** Of a photo, until it arrives: a tiny WebP in base64. */
  first_look: toText(json.first_look),
  file_name: toText(json.file_name),
  file_size: toIntOrZero(json.file_size),
  /** Seconds of a voice note. */
  duration: toIntOrZero(json.duration),
  reply_to: isObject(json.reply_to) ? parseReplyPreview(json.reply_to) : undefined,
  edited: toBoolLoose(json.edited),
  created_at: toDate(json.created_at),
  forwarded: toBoolLoose(json.forwarded),
  reactions: parseReactions(json.reactions),
  poll: parseChatPoll(json.poll),
  saved: toBoolLoose(json.saved),
  /** Given by the phone that wrote it, and told to its writer only: one message has one bubble, sent or not. */
  client_id: toText(json.client_id),
  /** It could not be sent. */
  failed: false,
  /** Nor will it be by itself: the server has refused it, or it is old. */
  refused: false,
});

/** The same before and after it is sent. */
export const keyOfMessage = ({ client_id, id }: ChatMessage): string => client_id || String(id);

const toInts = (value: unknown): number[] => (Array.isArray(value) ? value.map(toIntOrZero) : []);

/** A page of messages, or what is new and changed since the last one. */
export type SyncResult = ReturnType<typeof parseSyncResult>;
export const parseSyncResult = (json: Json) => ({
  messages: toObjects(json.messages).map(parseChatMessage),
  changed: toObjects(json.changed).map(parseChatMessage),
  /** The member has deleted these for themselves, perhaps on another phone. */
  removed: toInts(json.removed),
  /** Up to here the member has cleared the history. */
  cleared_id: toIntOrZero(json.cleared_id),
  /** What a group holds above its conversation. */
  pinned_id: toIntOrZero(json.pinned_id),
  /** Older ones exist. */
  has_more: toBoolLoose(json.has_more),
  peer_read_id: toIntOrZero(json.peer_read_id),
  typing: toBoolLoose(json.typing),
  online: toBoolLoose(json.online),
  last_seen: toDate(json.last_seen),
  can_send: maySend(json.can_send),
  locked_reason: toText(json.locked_reason),
  /** Goes back as it came: the next answer holds what has changed since. */
  server_time: toText(json.server_time),
  /** In a group: up to which message each of the others has read, and what the member is there by now. */
  member_reads: toInts(json.member_reads),
  my_role: toText(json.my_role),
});

/** Somebody whom the member may write to. */
export type ChatMember = ReturnType<typeof parseChatMember>;
export const parseChatMember = (json: Json) => ({
  id: toIntOrZero(json.id),
  name: toText(json.name),
  role: toText(json.role),
  photo: toText(json.photo),
  online: toBoolLoose(json.online),
  last_seen: toDate(json.last_seen),
  is_my_sponsor: toBoolLoose(json.is_my_sponsor),
  is_my_leader: toBoolLoose(json.is_my_leader),
});

/** A chat that begins on this phone, also without a network. */
export const begunWith = ({ id, name, role, last_seen, ...person }: ChatMember): ChatRoom => ({
  ...parseChatRoom({ ...person, id: -id, peer_id: id, title: name, peer_role: role }),
  last_seen,
});

export type GroupMember = ReturnType<typeof parseGroupMember>;
const parseGroupMember = (json: JsonOf<ListedGroupMember>) => ({
  id: toIntOrZero(json.id),
  name: toText(json.name),
  /** In the organisation. */
  role: toText(json.role),
  /** In the group: owner, admin or member. */
  group_role: toText(json.group_role) || 'member',
  photo: toText(json.photo),
  online: toBoolLoose(json.online),
  last_seen: toDate(json.last_seen),
});

/** A group has the id of its room. */
export type GroupInfo = ReturnType<typeof parseGroupInfo>;
export const parseGroupInfo = (json: JsonOf<ListedGroup>) => ({
  id: toIntOrZero(json.id),
  title: toText(json.title),
  description: toText(json.description),
  photo: toText(json.photo),
  /** Who may write: all or admins. */
  post_policy: toText(json.post_policy) || 'all',
  my_role: toText(json.my_role),
  is_admin: toBoolLoose(json.is_admin),
  member_count: toIntOrZero(json.member_count),
  online_count: toIntOrZero(json.online_count),
  members: toObjects(json.members).map(parseGroupMember),
  pinned: isObject(json.pinned) ? parseChatMessage(json.pinned) : undefined,
  /** Empty while the group has no link. */
  invite_url: toText(json.invite_url),
});
