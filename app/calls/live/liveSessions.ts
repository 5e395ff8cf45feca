import type { ListedLiveSession } from '../../../common/calls/liveSession';
import { isObject, type Json, type JsonOf, toIntOrZero, toObject, toObjects, toText } from '../../../common/json';
import { apiGet, apiPost } from '../../core/api';

/** A card that the host shows to all. */
export interface LivePinnedItem {
  /** "book", "product", "join", "profile"; anything else is a plain link. */
  kind: string;
  title: string;
  subtitle: string;
  url: string;
}

export interface LiveSessionRecord {
  id: number;
  /** "scheduled", "live", "ended" or "cancelled". */
  status: string;
  type: string;
  /** The picture comes from YouTube; else from the app's own media rooms. */
  onYoutube: boolean;
  youtubeId: string;
  topic: string;
  description: string;
  hostId: number;
  hostName: string;
  pinned: LivePinnedItem | undefined;
  cta: string;
  /** By the clock in Addis Ababa. */
  scheduledAt: string;
  /** In lists: an own session, and the link with which guests come to it. */
  isMine: boolean;
  guestLink: string;
}

const isTrue = (value: unknown): boolean => value === true;

export function readLiveSession(value: unknown): LiveSessionRecord {
  const json: JsonOf<ListedLiveSession> = toObject(value);
  const pinned = isObject(json.pinned) ? json.pinned : undefined;
  return {
    id: toIntOrZero(json.id),
    status: toText(json.status),
    type: toText(json.session_type ?? json.type),
    onYoutube: json.video_mode === 'youtube',
    youtubeId: toText(json.youtube_id),
    topic: toText(json.topic),
    description: toText(json.description),
    hostId: toIntOrZero(json.host_id),
    hostName: toText(json.host_name),
    pinned: pinned && {
      kind: toText(pinned.kind),
      title: toText(pinned.title),
      subtitle: toText(pinned.subtitle),
      url: toText(pinned.url),
    },
    cta: toText(json.cta),
    scheduledAt: toText(json.scheduled_at),
    isMine: isTrue(json.is_mine),
    guestLink: toText(json.guest_link),
  };
}

export interface LiveMessage {
  id: number;
  /** "reaction" is an emoji that flies by, "system" a notice; the rest is chat. */
  type: string;
  emoji: string;
  name: string;
  text: string;
}

export interface LivePoll {
  id: number;
  question: string;
  options: { text: string; votes: number }[];
  total: number;
  /** The place of the chosen option. */
  myVote: number | undefined;
}

/** Somebody in the room, as the host sees them. */
export interface LivePerson {
  id: number;
  name: string;
  /** Who invited them. */
  ref: string;
  phone: string;
  isHost: boolean;
  isGuest: boolean;
  onStage: boolean;
  interested: boolean;
  online: boolean;
}

export interface LiveQuota {
  usedMin: number;
  freeMin: number;
  pct: number;
}

/** What the server says of a room every three seconds. From `hands` on it says it to the host alone. */
export interface LiveRoomState {
  session: LiveSessionRecord;
  me: { kicked: boolean; canPublish: boolean; hand: boolean; interested: boolean };
  /** Those above the id that was asked from. */
  messages: LiveMessage[];
  online: number;
  /** The one that is open. */
  poll: LivePoll | undefined;
  hands: LivePerson[];
  stage: LivePerson[];
  people: LivePerson[];
  interested: number;
  rtcMinutes: number;
  quota: LiveQuota | undefined;
  leaderboard: { name: string; guests: number }[];
}

const readPerson = (json: Json): LivePerson => ({
  id: toIntOrZero(json.id),
  name: toText(json.name),
  ref: toText(json.ref),
  phone: toText(json.phone),
  isHost: json.role === 'host',
  isGuest: isTrue(json.guest) || json.role === 'guest',
  onStage: isTrue(json.on_stage),
  interested: isTrue(json.interested),
  online: isTrue(json.online),
});

function readPoll(value: unknown): LivePoll | undefined {
  if (!isObject(value) || value.status !== 'open') return undefined;
  return {
    id: toIntOrZero(value.id),
    question: toText(value.question),
    options: toObjects(value.options).map(({ text, votes }) => ({ text: toText(text), votes: toIntOrZero(votes) })),
    total: toIntOrZero(value.total),
    myVote: toText(value.my_vote) === '' ? undefined : toIntOrZero(value.my_vote),
  };
}

/** Nothing where there is no limit. */
const readQuota = (value: unknown): LiveQuota | undefined =>
  isObject(value) && Object.keys(value).length > 0
    ? { usedMin: toIntOrZero(value.used_min), freeMin: toIntOrZero(value.free_min), pct: toIntOrZero(value.pct) }
    : undefined;

export function readLiveState(json: Json): LiveRoomState {
  const me = toObject(json.me);
  return {
    session: readLiveSession(json.session),
    me: {
      kicked: isTrue(me.kicked),
      canPublish: isTrue(me.can_publish),
      hand: isTrue(me.hand),
      interested: isTrue(me.interested),
    },
    messages: toObjects(json.messages).map((message) => ({
      id: toIntOrZero(message.id),
      type: toText(message.type),
      emoji: toText(message.emoji ?? message.text),
      name: toText(message.name),
      text: toText(message.text),
    })),
    online: toIntOrZero(json.online),
    poll: readPoll(json.poll),
    hands: toObjects(json.hands).map(readPerson),
    stage: toObjects(json.stage).map(readPerson),
    people: toObjects(json.people).map(readPerson),
    interested: toIntOrZero(json.interested),
    rtcMinutes: toIntOrZero(json.rtc_minutes),
    quota: readQuota(json.quota),
    leaderboard: toObjects(json.leaderboard).map(({ name, guests }) => ({
      name: toText(name),
      guests: toIntOrZero(guests),
    })),
  };
}

/** What a phone needs for sound and picture; without a token there are none yet. */
export interface LiveTokenAnswer {
  quotaFull: boolean;
  token: string;
  url: string;
  canPublish: boolean;
}
export const readLiveToken = (json: Json): LiveTokenAnswer => ({
  quotaFull: isTrue(json.quota_full),
  token: toText(json.token),
  url: toText(json.url),
  canPublish: isTrue(json.can_publish),
});

export interface LiveJoinAnswer extends LiveTokenAnswer {
  isHost: boolean;
  /** The own link for guests; empty where none may come. */
  inviteLink: string;
  hasMedia: boolean;
  state: LiveRoomState | undefined;
}
export const readLiveJoin = (json: Json): LiveJoinAnswer => ({
  ...readLiveToken(json),
  isHost: isTrue(json.is_host),
  inviteLink: toText(json.invite_link),
  hasMedia: isTrue(json.livekit),
  state: isObject(json.state) ? readLiveState(json.state) : undefined,
});

export interface LiveQuestion {
  id: number;
  displayName: string;
  text: string;
  votes: number;
  isAnswered: boolean;
  answerText: string;
}
export const readLiveQuestion = (json: Json): LiveQuestion => ({
  id: toIntOrZero(json.id),
  displayName: toText(json.display_name),
  text: toText(json.text),
  votes: toIntOrZero(json.votes),
  isAnswered: isTrue(json.is_answered),
  answerText: toText(json.answer_text),
});

export interface LiveConfig {
  hasMedia: boolean;
  quota: LiveQuota | undefined;
}
export async function fetchLiveConfig(): Promise<LiveConfig> {
  const answer = await apiGet('/v1/live/room.php', { action: 'config' });
  return { hasMedia: isTrue(answer.livekit), quota: readQuota(answer.quota) };
}

/** What people do in a room. From `stage` on it is the host's alone. */
type LiveAction =
  | 'join'
  | 'token'
  | 'react'
  | 'chat'
  | 'hand'
  | 'interest'
  | 'poll_vote'
  | 'stage'
  | 'kick'
  | 'pin'
  | 'cta'
  | 'poll_create'
  | 'poll_close';
export const postLiveRoom = (session_id: number, action: LiveAction, more: Json = {}): Promise<Json> =>
  apiPost('/v1/live/room.php', { action, session_id, ...more }, { passing: true, background: action === 'react' });

export const postSessionStart = (id: number): Promise<Json> =>
  apiPost('/v1/live/sessions.php', { action: 'start', id }, { passing: true });
export const postSessionEnd = (id: number): Promise<Json> => apiPost('/v1/live/sessions.php', { action: 'end', id });
export const postSessionCancel = (id: number): Promise<Json> =>
  apiPost('/v1/live/sessions.php', { action: 'cancel', id });
