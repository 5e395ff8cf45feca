import { apiClient } from '../core/api';
import { Kept } from '../core/Kept';
import { chatListText } from './ChatListScreen.texts';
import type { ChatMessage, ChatRoom } from './chatRecords';
import { fetchMessages, fetchRooms, type RoomList } from './messengerApi';

/** The end of a conversation as this phone last saw it. */
export interface LastPage {
  messages: ChatMessage[];
  hasMore: boolean;
  peerReadId: number;
  memberReads: number[];
  /** Others may have written between the messages that stand here. */
  hasGaps?: boolean;
}

const nothing: LastPage = { messages: [], hasMore: false, peerReadId: 0, memberReads: [] };
const size = 50;
const pages = new Kept<LastPage>('chat');

/** At once when the conversation was open or looked for since the app started. */
export const knownPage = (room: number): LastPage | undefined => pages.atOnce(room);
export const storedPage = (room: number): Promise<LastPage | undefined> => pages.stored(room);

/** An open conversation gives itself: no more of it than this can be kept. */
export const keepPage = (
  room: number,
  { messages, hasMore, peerReadId, memberReads, hasGaps }: LastPage,
): Promise<void> => {
  const isCut = messages.length > size;
  const page = { messages: messages.slice(-size), hasMore: hasMore || isCut, peerReadId, memberReads };
  return pages.keep(hasGaps ? { ...page, hasGaps } : page, room);
};

/** The list of chats as this phone last saw it, and under 1 the archive. */
export const lists = new Kept<RoomList>('chats');

/** What the member has just written reads as it will when the server lists it. */
export function ownLine({ type, text, file_name }: ChatMessage): string {
  if (type === 'file') return `📎 ${text || file_name}`;
  if (type !== 'image' && type !== 'video' && type !== 'voice') return text;
  return [chatListText(type), text].filter(Boolean).join(' · ');
}

/** The row of a chat goes on showing what was sent there; one that has just begun gets its own. */
export function withSent(rooms: ChatRoom[], sent: ChatMessage, begun?: ChatRoom): ChatRoom[] {
  const last = { last_id: sent.id, last_text: ownLine(sent), last_at: sent.created_at, last_mine: true };
  const isListed = rooms.some(({ id }) => id === sent.room_id);
  return (begun && !isListed ? [begun, ...rooms] : rooms).map((room) =>
    room.id === sent.room_id && room.last_id < sent.id ? { ...room, ...last } : room,
  );
}

/** What has gone out while nobody looked is there when the network is gone again: else the member would write it anew. */
export async function keepSent(sent: ChatMessage, begun?: ChatRoom): Promise<void> {
  const { room_id } = sent;
  const page = knownPage(room_id) ?? (await storedPage(room_id)) ?? { ...nothing, hasMore: !begun };
  // An overtaken photo stands above what was written after it.
  const messages = [...page.messages.filter(({ id }) => id !== sent.id), sent].sort((one, other) => one.id - other.id);
  void keepPage(room_id, { ...page, messages, hasGaps: true });
  const list = lists.atOnce() ?? (await lists.stored());
  if (list) void lists.keep({ ...list, rooms: withSent(list.rooms, sent, begun) });
}

/** Its history was cleared: nothing of it may show when it opens. */
export const forgetPage = (room: number): Promise<void> => pages.keep(nothing, room);

/** By the session and the room: what one member has asked for is not there for the next. */
const fetchedAhead = new Set<string>();

/**
 * Brings the ends of chats that have another one by now onto the phone, one after another and each once, so that they open
 * at once, without a network, and without what was cleared on another phone. `goesOn` is false when the network is wanted
 * for something else.
 */
export async function fetchAhead(rooms: readonly ChatRoom[], goesOn: () => boolean): Promise<void> {
  const { token } = apiClient;
  for (const { id, last_id } of rooms) {
    if (!goesOn()) return;
    const asked = `${token} ${id}`;
    if (fetchedAhead.has(asked)) continue;
    const kept = knownPage(id) ?? (await storedPage(id));
    if ((kept?.messages.at(-1)?.id ?? 0) !== last_id || kept?.hasGaps) {
      const answer = await fetchMessages(id).catch(() => undefined);
      if (!answer || token !== apiClient.token) return;
      // Who has opened it meanwhile has seen more.
      if (knownPage(id) === kept)
        void keepPage(id, {
          messages: answer.messages,
          hasMore: answer.has_more,
          peerReadId: answer.peer_read_id,
          memberReads: answer.member_reads,
        });
    }
    fetchedAhead.add(asked);
  }
}

/** Who is written to anew may have a chat that was put away: nobody may take it for an empty one. */
export async function fetchArchive(count = 0): Promise<void> {
  const known = await lists.stored(1);
  if ((known?.rooms.length ?? 0) !== count) await lists.fetch(() => fetchRooms({ archived: true }), 1);
}

/**
 * Before the member has opened the chats on this phone: whoever loses the network has the newest, and can write to them and
 * to others. Each part is asked for until it is there. False when `goesOn` has ended it before the last.
 */
export async function fetchFirstChats(goesOn: () => boolean): Promise<boolean> {
  const parts = [
    async () => (await lists.stored()) ?? lists.fetch(fetchRooms),
    () => fetchArchive(lists.atOnce()?.archivedCount),
    async () => (await import('./People.state')).fetchFirstPeople(),
    () => fetchAhead(lists.atOnce()?.rooms.slice(0, 5) ?? [], goesOn),
  ];
  for (const fetchPart of parts) if (goesOn()) await fetchPart().catch(() => {});
  return goesOn();
}
