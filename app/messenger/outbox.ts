import { makeAutoObservable, observableRef, reaction, when } from 'mobx';
import type { Json } from '../../common/json';
import { ApiException, apiClient, mayPass, newKey } from '../core/api';
import { downloadStateFor } from '../core/downloads';
import { textOf } from '../core/language';
import { messageOf } from '../core/loading';
import { storeFile, unreadable } from '../core/uploads';
import { inTurn } from '../platform/inTurn';
import { onLifeCycle } from '../platform/lifeCycle';
import { preferences, sharedPreferences } from '../platform/preferences';
import {
  type ChatMessage,
  type ChatRoom,
  isSameRoom,
  parseChatMessage,
  parseChatRoom,
  type ReplyPreview,
  type RoomKey,
} from './chatRecords';
import { forgetPage, keepSent } from './lastSeen';
import { mediaUrl, openDirectRoom, sendMessage, takeMessageBack } from './messengerApi';

/** What a member writes, before it is a message. A file's own name and size are told to the others. */
export interface Written {
  room: ChatRoom;
  text?: string;
  type?: 'text' | 'image' | 'video' | 'file' | 'voice';
  reply_to?: ReplyPreview | undefined;
  /** Ids of members whom the text mentions. */
  mentions?: number[];
  file?: File;
  /** Seconds of a voice note. */
  duration?: number;
}

/** A message that the server does not have yet. */
interface Unsent {
  /** Whose it is: phones are lent. */
  unsentOf: number;
  /** In this order they go out. */
  place: number;
  message: ChatMessage;
  room: ChatRoom;
  mentions: number[];
  /** Where the server has its file already. */
  media_path: string;
  /** Goes out after a tap only: the server has refused it, or it is so old that it may no longer be meant. */
  needsTap: boolean;
  /** The id of the first message that was written after it and is there already: it stands above that one. */
  above?: number;
}

const day = 86_400_000;
const me = () => apiClient.currentUser?.id ?? 0;
const nameOf = (clientId: string) => `unsent_message_${clientId}`;
const fileName = (clientId: string) => `unsent_file_${clientId}`;
const fileOf = (clientId: string) => sharedPreferences.get<File>(fileName(clientId)).catch(() => undefined);

const readUnsent = (text: string): Unsent => {
  const { message, room, ...unsent } = JSON.parse(text);
  return { ...unsent, message: parseChatMessage(message), room: parseChatRoom(room) };
};

const isIn =
  (room: RoomKey) =>
  (each: Unsent): boolean =>
    isSameRoom(each.room, room);
const idOf = ({ message }: Unsent): string => message.client_id;

/** Each goes out in the order of writing, but texts don't wait for photos and voices, nor those for films. */
const lanes = ['texts', 'photos', 'films'] as const;
const laneOf = ({ message: { type, file_size } }: Unsent): (typeof lanes)[number] =>
  type === 'text' ? 'texts' : file_size > 4 * 1024 * 1024 ? 'films' : 'photos';

/** An open conversation, or the list of all: told what has become of its messages. */
interface Follower {
  /** With the chat, when that has begun with it. */
  sent(message: ChatMessage, begun?: ChatRoom): unknown;
  refused?(reason: string): unknown;
  /** The member has cleared the history of this room. */
  cleared?(room: number): unknown;
}

/**
 * Everything that members write goes through here. It is shown at once and lies on the phone, for each member apart,
 * until the server has it: also when the conversation or the app is closed meanwhile. However often it is sent, the
 * server keeps it once. What the network has held up goes out by itself when there is one again.
 */
class Outbox {
  /** As they lie on the phone, oldest first. What leaves the list is no longer sent, whichever window has done that. */
  private unsent: Unsent[] = [];
  /** How much of a file has arrived, from 0 to 1, by the message's `client_id`; only while it is being sent. */
  readonly progress = new Map<string, number>();
  /** Where the own files of this run lie on the phone, also once they are sent: nobody loads them twice. */
  readonly copies = new Map<string, string>();
  /** What was taken back, by its `client_id`: it may have been on its way, and arrive after that. */
  private readonly gone = new Set<string>();
  /** The lanes in which something is on its way. */
  private readonly busy = new Set<string>();
  private readonly followers = new Map<Follower, RoomKey | undefined>();
  private later: ReturnType<typeof setTimeout> | undefined = undefined;

  constructor() {
    makeAutoObservable<this, 'unsent' | 'gone' | 'followers' | 'later'>(
      this,
      { unsent: observableRef, gone: false, followers: false, later: false },
      { autoBind: true },
    );
    reaction(me, this.begin, { fireImmediately: true });
    reaction(
      () => apiClient.reachable,
      (reachable) => reachable && this.resume(),
    );
    onLifeCycle((state) => state === 'resumed' && this.resume());
    preferences.onOtherWindow((key) => key.startsWith(nameOf('')) && this.resume());
  }

  private begin() {
    for (const copy of this.copies.values()) URL.revokeObjectURL(copy);
    this.copies.clear();
    this.takeOldList();
    this.look();
    for (const { message } of this.unsent)
      if (Date.now() - Number(message.created_at) > day) this.change(message.client_id, { needsTap: true });
    this.resume();
  }
  /** Apps from before kept all in one, with what was taken back until the server knew. */
  private takeOldList() {
    const list = `unsent_messages_${me()}`;
    const old: Json[] = JSON.parse(preferences.text(list) ?? '[]');
    for (const [place, { isGone, begun, message, ...kept }] of old.entries()) {
      const room = parseChatRoom(begun ?? { id: message.room_id, last_id: 1 });
      if (isGone) this.discard(message.client_id);
      else this.keep({ ...(kept as Unsent), unsentOf: me(), place, message, room });
    }
    preferences.remove(list);
  }

  private look() {
    const all = preferences.allWith(`"unsentOf":${me()},`).map(([, text]) => readUnsent(text));
    this.unsent = all.sort((one, other) => one.place - other.place);
  }
  /** Each by itself: no window undoes what another one writes in the same moment. */
  private keep(unsent: Unsent) {
    preferences.set(nameOf(idOf(unsent)), JSON.stringify(unsent));
    this.look();
  }
  private change(clientId: string, changes: Partial<Unsent>) {
    const unsent = this.find(clientId);
    if (unsent) this.keep({ ...unsent, ...changes });
  }
  private drop(clientId: string) {
    preferences.remove(nameOf(clientId));
    this.look();
  }
  private forget(clientId: string) {
    this.drop(clientId);
    void sharedPreferences.remove(fileName(clientId));
  }
  private find(clientId: string): Unsent | undefined {
    return this.unsent.find((each) => idOf(each) === clientId);
  }

  private shown(each: Unsent): ChatMessage {
    const { message, needsTap } = each;
    return { ...message, failed: needsTap || !this.busy.has(laneOf(each)), refused: needsTap };
  }
  /** What this member has written in a room and the server does not have yet, oldest first. */
  messagesOf(room: RoomKey): ChatMessage[] {
    return this.unsent.filter(isIn(room)).map(this.shown);
  }
  /** The same, among those that the server has: each where it will stand. */
  addTo(sent: ChatMessage[], room: RoomKey): ChatMessage[] {
    const all = [...sent];
    for (const each of this.unsent.filter(isIn(room))) {
      const place = all.findIndex(({ id }) => id === each.above);
      all.splice(place < 0 ? all.length : place, 0, this.shown(each));
    }
    return all;
  }
  /** The chats that the server doesn't list yet, the newest first. */
  get begun(): ChatRoom[] {
    const rooms = this.unsent.flatMap(({ room }) => (room.last_id ? [] : [room]));
    return rooms.filter((room, place) => rooms.findIndex((each) => isSameRoom(each, room)) === place).reverse();
  }

  /** One room, or all; returns how to stop. */
  follow(room: RoomKey | undefined, follower: Follower): () => void {
    this.followers.set(follower, room);
    return () => this.followers.delete(follower);
  }
  private tell(room: RoomKey, how: (follower: Follower) => unknown) {
    for (const [follower, followed] of this.followers) if (!followed || isSameRoom(followed, room)) how(follower);
  }

  send({ room, file, mentions = [], ...written }: Written): void {
    const client_id = newKey();
    const message = parseChatMessage({
      ...written,
      room_id: room.id,
      client_id,
      sender_id: me(),
      created_at: new Date().toISOString(),
      file_name: file?.name,
      file_size: file?.size,
    });
    if (file) {
      this.copies.set(client_id, URL.createObjectURL(file));
      void sharedPreferences.set(fileName(client_id), file);
    }
    const place = Math.max(Date.now(), 1 + (this.unsent.at(-1)?.place ?? 0));
    this.keep({ unsentOf: me(), place, message, room, mentions, media_path: '', needsTap: false });
    this.resume();
  }

  /** With all that waits for the network, so that the order stays. */
  retry(clientId: string): void {
    const { needsTap, message } = this.find(clientId) ?? {};
    // It is meant now.
    if (message && needsTap)
      this.change(clientId, { needsTap: false, message: { ...message, created_at: new Date() } });
    this.resume();
  }

  /** Takes a message back that has not gone out, as far as this phone knows: it may have arrived unheard. */
  discard(clientId: string): void {
    this.forget(clientId);
    this.gone.add(clientId);
    void takeMessageBack(clientId);
  }

  /** What waits in a chat goes with its history, and stays when the server can't clear that. */
  async clear(room: ChatRoom, clearing: () => Promise<unknown>): Promise<void> {
    const waiting = this.unsent.filter(isIn(room));
    // Nothing of it goes out meanwhile, nor at the next start when the phone ends the app before the answer.
    waiting.map(idOf).forEach(this.drop);
    try {
      await clearing();
    } catch (error) {
      waiting.forEach(this.keep);
      this.resume();
      throw error;
    }
    waiting.map(idOf).forEach(this.discard);
    void forgetPage(room.id);
    this.tell(room, (follower) => follower.cleared?.(room.id));
  }

  /** These have come from the server, perhaps before it has answered the sending: then they are no longer unsent. */
  arrived(messages: readonly ChatMessage[]): void {
    for (const message of messages) {
      const { client_id, id, type } = message;
      if (type !== 'deleted' && this.gone.delete(client_id)) void takeMessageBack(client_id);
      const unsent = this.find(client_id);
      if (!unsent) continue;
      for (const each of this.before(unsent))
        if (id < (each.above ?? Number.POSITIVE_INFINITY)) this.change(idOf(each), { above: id });
      // Among the documents that have been opened before: it is here already.
      if (type === 'file') void fileOf(client_id).then((file) => file && downloadStateFor(mediaUrl(id)).keep(file));
      this.forget(client_id);
      const { room } = unsent;
      const begun = room.last_id ? undefined : room;
      void keepSent(message, begun);
      this.tell(room, (follower) => follower.sent(message, begun));
    }
  }
  /** What was written before it in the same chat, and is still on its way. */
  private before({ message, room }: Unsent): Unsent[] {
    const place = this.unsent.findIndex((each) => idOf(each) === message.client_id);
    return this.unsent.slice(0, place).filter((each) => !each.needsTap && isIn(room)(each));
  }

  private resume() {
    this.look();
    for (const { message } of this.unsent) if (message.type !== 'text') void this.showFile(message);
    lanes.forEach(this.work);
  }
  /** Of an earlier run, or another window. */
  private async showFile({ client_id }: ChatMessage) {
    const file = this.copies.has(client_id) ? undefined : await fileOf(client_id);
    if (file && !this.copies.has(client_id)) this.copies.set(client_id, URL.createObjectURL(file));
  }

  private async work(lane: string) {
    const next = () => this.unsent.find((each) => !each.needsTap && laneOf(each) === lane);
    if (this.busy.has(lane) || !next()) return;
    this.busy.add(lane);
    await inTurn(`messages: ${lane}`, async () => {
      this.look();
      let goesOn = true;
      for (let each = next(); each && goesOn; each = next()) goesOn = await this.goOn(each);
      this.busy.delete(lane);
    });
  }

  /** Brings a message one step further. False when the network holds it up, and those behind it as well. */
  private async goOn(unsent: Unsent): Promise<boolean> {
    const { client_id } = unsent.message;
    const stop = new AbortController();
    const stopWatching = when(
      () => !this.find(client_id),
      () => stop.abort(),
    );
    try {
      if (unsent.room.id < 0) await this.open(unsent.room, stop.signal);
      else if (unsent.message.type !== 'text' && !unsent.media_path)
        this.change(client_id, { media_path: await this.upload(unsent.message, stop.signal) });
      else await this.deliver(unsent, stop.signal);
    } catch (error) {
      if (stop.signal.aborted) return true;
      // A 500 is about this message; whatever else may pass is not.
      if (error instanceof ApiException && error.statusCode !== 500 && mayPass(error)) {
        clearTimeout(this.later);
        if (apiClient.reachable) this.later = setTimeout(this.resume, 15_000);
        return false;
      }
      this.change(client_id, { needsTap: true, media_path: '' });
      this.tell(unsent.room, (follower) => follower.refused?.(messageOf(error)));
    } finally {
      stopWatching();
    }
    return true;
  }

  /** The server gets a chat that was begun on this phone: all that waits there goes into that. */
  private async open(begun: ChatRoom, cancel: AbortSignal) {
    const room = await openDirectRoom(begun.peer_id);
    cancel.throwIfAborted(); // another member may have written to the same person
    for (const each of this.unsent.filter(isIn(begun))) this.change(idOf(each), { room });
  }

  private async upload({ client_id, type }: ChatMessage, cancel: AbortSignal): Promise<string> {
    const progress = (part: number) => void this.progress.set(client_id, part);
    progress(0);
    try {
      const file = await fileOf(client_id);
      if (!file) throw new ApiException(textOf(unreadable), 404);
      const way = { progress, cancel, background: true };
      return await storeFile('/v1/messenger/media.php', { media_type: type, media: file }, way);
    } finally {
      this.progress.delete(client_id);
    }
  }

  private async deliver(unsent: Unsent, cancel: AbortSignal) {
    const { message, room, mentions, media_path } = unsent;
    const { text, type, client_id, file_name, file_size, duration, reply_to } = message;
    const behind = this.before(unsent).map(idOf);
    const outgoing = {
      ...{ room_id: room.id, text, type, client_id },
      media_path: media_path || undefined,
      file_name: file_name || undefined,
      file_size: file_size || undefined,
      duration: duration || undefined,
      mentions: mentions.length ? mentions : undefined,
      reply_to_id: reply_to?.id,
      behind: behind.length ? behind.slice(-50) : undefined,
    };
    this.arrived([await sendMessage(outgoing, cancel)]);
  }
}
export const outbox = new Outbox();
