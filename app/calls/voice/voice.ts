import type { ListedGuestLink } from '../../../common/calls/guest';
import { type Json, type JsonOf, toIntOrZero, toObject, toObjects, toText } from '../../../common/json';
import { apiGet, apiPost } from '../../core/api';

const path = '/v1/messenger/voice.php';

/** What everybody calls it; a group's chat says so, too. */
export const voiceChat = { am: 'ቮይስ ቻት', en: 'Voice chat', om: 'Haasaa sagalee', ti: 'ድምጺ ዕላል' };
export const participants = { am: '{n} ተሳታፊ', en: '{n} participant{s}', om: 'Hirmaattota {n}', ti: '{n} ተሳታፊ' };

/** Whether people talk in a group just now. */
export interface VoiceBanner {
  active: boolean;
  count: number;
  title: string;
}
export const noVoice: VoiceBanner = { active: false, count: 0, title: '' };

export async function fetchVoiceBanner(room_id: number): Promise<VoiceBanner> {
  const { voice } = await apiGet(path, { room_id });
  const { active, count, title } = toObject(voice);
  return { active: active === true, count: toIntOrZero(count), title: toText(title) };
}

export interface VoicePerson {
  /** As in the media room: "u5" for a member, "g12" for a guest without an account. */
  identity: string;
  name: string;
  photo: string;
  hand: boolean;
  canSpeak: boolean;
  isAdmin: boolean;
}

/** A voice room as the server sees it, and the member in it. */
export interface Voice {
  active: boolean;
  canSpeak: boolean;
  isAdmin: boolean;
  myHand: boolean;
  /** Everybody may speak, not only admins and whom they give the word. */
  isOpen: boolean;
  title: string;
  groupTitle: string;
  /** Who wants to speak, the first one first. */
  hands: VoicePerson[];
  participants: VoicePerson[];
}

const readPerson = (json: Json): VoicePerson => ({
  identity: json.guest_id ? `g${toIntOrZero(json.guest_id)}` : `u${toIntOrZero(json.id)}`,
  name: toText(json.name),
  photo: toText(json.photo),
  hand: json.hand === true,
  canSpeak: json.can_speak === true,
  isAdmin: json.is_admin === true,
});

function readVoice(value: unknown): Voice {
  const json = toObject(value);
  return {
    active: json.active === true,
    canSpeak: json.can_speak === true,
    isAdmin: json.is_admin === true,
    myHand: json.my_hand === true,
    isOpen: json.mic_policy === 'open',
    title: toText(json.title),
    groupTitle: toText(json.group_title),
    hands: toObjects(json.hands).map(readPerson),
    participants: toObjects(json.participants).map(readPerson),
  };
}

export type VoiceAction = 'start' | 'join' | 'ping' | 'hand' | 'allow' | 'policy' | 'end' | 'leave';

/** Each answer tells how the room stands then; those to "start" and "join" also where its sound is. */
export async function postVoiceRoom(room_id: number, action: VoiceAction, more: Json = {}) {
  const { voice, url, token } = await apiPost(
    path,
    { action, room_id, ...more },
    { passing: true, background: action === 'ping' || action === 'leave' },
  );
  return { voice: readVoice(voice), url: toText(url), token: toText(token) };
}

/** How the server knows somebody in the room. */
export const idOf = ({ identity }: VoicePerson): Json => {
  const id = Number(identity.slice(1));
  return identity.startsWith('g') ? { guest_id: id } : { user_id: id };
};

/** Lets people in who are not in the group. */
export interface GuestLink {
  id: number;
  url: string;
  label: string;
  uses: number;
  maxUses: number;
  canSpeak: boolean;
}
const readLinks = ({ links }: Json): GuestLink[] =>
  toObjects(links).map((json: JsonOf<ListedGuestLink>) => ({
    id: toIntOrZero(json.id),
    url: toText(json.url),
    label: toText(json.label),
    uses: toIntOrZero(json.uses),
    maxUses: toIntOrZero(json.max_uses),
    canSpeak: json.can_speak === true,
  }));

export const fetchGuestLinks = async (room_id: number): Promise<GuestLink[]> =>
  readLinks(await apiGet(`${path}?action=guest_links`, { room_id }));

export async function createGuestLink(room_id: number, link: Json): Promise<{ url: string; links: GuestLink[] }> {
  const answer = await apiPost(path, { action: 'guest_link', room_id, ...link }, { passing: true });
  return { url: toText(answer.url), links: readLinks(answer) };
}

export const revokeGuestLink = async (room_id: number, link_id: number): Promise<GuestLink[]> =>
  readLinks(await apiPost(path, { action: 'guest_revoke', room_id, link_id }, { passing: true }));

/** Where a guest link leads. */
export interface VoiceInvitation {
  roomId: number;
  title: string;
  groupTitle: string;
  /** Has come in before, or belongs to the group. */
  isIn: boolean;
}
export async function fetchInvitation(code: string): Promise<VoiceInvitation> {
  const { voice } = await apiGet(`${path}?action=guest`, { code });
  const json = toObject(voice);
  return {
    roomId: toIntOrZero(json.room_id),
    title: toText(json.title),
    groupTitle: toText(json.group_title),
    isIn: json.is_in === true,
  };
}
export const enterByLink = (code: string, name: string): Promise<Json> =>
  apiPost(path, { action: 'guest', code, name }, { passing: true });
