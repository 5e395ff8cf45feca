import { makeAutoObservable, observableRef, reaction } from 'mobx';
import { ApiException, apiClient, mayPass } from '../core/api';
import { downloadStateFor } from '../core/downloads';
import { textOf } from '../core/language';
import { messageOf } from '../core/loading';
import { unreadable, uploadFile } from '../core/uploads';
import { onLifeCycle } from '../platform/lifeCycle';
import { sharedPreferences } from '../platform/preferences';
import { type ChatMessage, type ChatRoom, parseChatMessage, type ReplyPreview } from './chatRecords';
import { forgetPage, keepSent } from './lastSeen';
import { mediaUrl, openDirectRoom, sendMessage, takeMessageBack } from './messengerApi';
import { changeKept, keptOf, newClientId, onOtherWriting, ownWindow, takeLeft, type Unsent } from './unsent';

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

/** What tells a chat, also one that was begun on this phone. */
type Place = Pick<ChatRoom, 'id' | 'peer_id'>;
const isIn =
  ({ id, peer_id }: Place) =>
  ({ message: { room_id } }: Unsent) =>
    room_id === id || (peer_id > 0 && room_id === -peer_id);

/** An open conversation, or the list of all: told what has become of its messages. */
interface Follower {
  sent(message: ChatMessage, begun?: ChatRoom): unknown;
  refused?(reason: string): unknown;
  /** The member has cleared the history of this room. */
  cleared?(room: number): unknown;
  /** The server has a chat by now that was begun on this phone. */
  opened?(room: ChatRoom, begun: number): unknown;
}

const day = 86_400_000;
const me = () => apiClient.currentUser?.id ?? 0;
const idOf = ({ message }: Unsent) => message.client_id;
const without = (clientId: string) => (all: Unsent[]) => all.filter((each) => idOf(each) !== clientId);
const fileOf = (clientId: string) => `unsent_file_${clientId}`;

/** It goes out with the next `resume`, unless it is so old that it may no longer be meant. */
function takenUp(kept: Unsent): Unsent {
  const needsTap = kept.needsTap || Date.now() - Number(kept.message.created_at) > day;
  return { ...kept, message: { ...kept.message, failed: true, refused: needsTap }, needsTap };
}

/**
 * Each goes out in the order of writing, but texts don't wait for photos and voices, nor those for films: what is
 * overtaken keeps its place.
 */
const laneOf = ({ message: { type, room_id, file_size } }: Unsent) =>
  type === 'text' ? `1 ${room_id}` : file_size > 4 * 1024 * 1024 ? '3' : '2';

/**
 * Everything that members write goes through here. It is shown at once and lies on the phone, for each member apart,
 * until the server has it: also when the conversation or the app is closed meanwhile. However often it is sent, the
 * server keeps it once. What the network has held up goes out by itself when there is one again.
 */
class Outbox {
  /** Of the member who is signed in, oldest first. */
  private unsent: Unsent[] = [];
  /** How much of a file has arrived, from 0 to 1, by the message's `client_id`; only while it is being sent. */
  readonly progress = new Map<string, number>();
  /** Where the own files of this run lie on the phone, also once they are sent: nobody loads them twice. */
  readonly copies = new Map<string, string>();
  private readonly files = new Map<string, File>();
  private readonly stops = new Map<string, AbortController>();
  private readonly busy = new Set<string>();
  /** What stands in a chat that is just being cleared. */
  private readonly held = new Set<string>();
  private readonly followers = new Map<Follower, number | undefined>();
  private readonly openings = new Map<number, Promise<ChatRoom>>();
  private later: ReturnType<typeof setTimeout> | undefined = undefined;

  constructor() {
    makeAutoObservable<this, 'unsent' | 'files' | 'stops' | 'busy' | 'followers' | 'openings' | 'later'>(
      this,
      {
        unsent: observableRef,
        files: false,
        stops: false,
        busy: false,
        followers: false,
        openings: false,
        later: false,
      },
      { autoBind: true },
    );
    reaction(me, this.begin, { fireImmediately: true });
    reaction(
      () => apiClient.reachable,
      (reachable) => reachable && this.goOn(),
    );
    onLifeCycle((state) => state === 'resumed' && this.goOn());
    onOtherWriting(this.takeOver);
  }

  private begin() {
    for (const stop of this.stops.values()) stop.abort();
    for (const copy of this.copies.values()) URL.revokeObjectURL(copy);
    this.copies.clear();
    this.files.clear();
    this.openings.clear();
    this.unsent = [];
    void this.takeOver();
  }

  /** What an earlier start or a closed window has left behind goes out by this one. */
  private async takeOver() {
    const member = me();
    const left = await takeLeft(member, (id) => !!this.find(id), this.takeOver);
    if (member === me()) void this.tellGone();
    const taken = left.filter(({ message, isGone }) => !isGone && member === me() && !this.find(message.client_id));
    if (!taken.length) return;
    this.unsent = [...this.unsent, ...taken.map(takenUp)];
    for (const { message } of taken)
      if (message.type !== 'text') void this.fileFor(message.client_id).then((file) => this.show(message, file));
    this.resume();
  }
  private goOn() {
    this.resume();
    void this.takeOver();
  }

  /** What this member has written in a room and the server does not have yet, oldest first. */
  messagesOf(room: Place): ChatMessage[] {
    return this.unsent.filter(isIn(room)).map(({ message }) => message);
  }

  /** The chats that the server doesn't list yet, the newest first. */
  get begun(): ChatRoom[] {
    const rooms = new Map(
      this.unsent.flatMap(({ begun, message }) =>
        begun && !this.held.has(message.client_id) ? [[begun.id, begun]] : [],
      ),
    );
    return [...rooms.values()].reverse();
  }

  /** The same, among those that the server has: each where it will stand. */
  addTo(sent: ChatMessage[], room: Place): ChatMessage[] {
    const waiting = this.unsent.filter(isIn(room));
    if (!waiting.length) return sent;
    const all = [...sent];
    for (const { message, above } of waiting) {
      const place = above ? all.findIndex(({ id }) => id === above) : -1;
      all.splice(place < 0 ? all.length : place, 0, message);
    }
    return all;
  }

  /** What was written before it in the same room, and is still on its way. */
  private before({ client_id, room_id }: ChatMessage): Unsent[] {
    const place = this.unsent.findIndex(({ message }) => message.client_id === client_id);
    return this.unsent
      .slice(0, Math.max(0, place))
      .filter(({ message, needsTap }) => message.room_id === room_id && !needsTap);
  }

  /** One room, or all; returns how to stop. */
  follow(room: number | undefined, follower: Follower): () => void {
    this.followers.set(follower, room);
    return () => this.followers.delete(follower);
  }

  /** The server's room for a chat that was begun on this phone: what waits for it goes there. */
  openRoom(begun: number): Promise<ChatRoom> {
    const member = me();
    const opening =
      this.openings.get(begun) ??
      openDirectRoom(-begun)
        .then((room) => {
          if (member === me()) this.move(begun, room);
          return room;
        })
        .finally(() => this.openings.delete(begun));
    this.openings.set(begun, opening);
    return opening;
  }
  /** Also when the other one has written meanwhile, and the server has listed the chat. */
  private move(begun: number, room: ChatRoom) {
    for (const { client_id } of this.messagesOf({ id: begun, peer_id: 0 }))
      this.change(client_id, { begun: room.last_id ? undefined : room }, { room_id: room.id });
    this.tell(begun, (follower) => follower.opened?.(room, begun));
    for (const [follower, followed] of this.followers) if (followed === begun) this.followers.set(follower, room.id);
    this.resume();
  }

  send({ room, file, mentions = [], ...written }: Written): void {
    if (room.id > 0 && room.peer_id) this.move(-room.peer_id, room);
    const client_id = newClientId();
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
      this.files.set(client_id, file);
      this.show(message, file);
      void sharedPreferences.set(fileOf(client_id), file);
    }
    const begun = room.last_id ? undefined : room;
    this.unsent = [...this.unsent, { message, mentions, begun, media_path: '', needsTap: false, window: ownWindow }];
    changeKept(me(), (kept) => [...kept, ...this.unsent.slice(-1)]);
    this.resume();
  }

  /** With all that waits for the network, so that the order stays. */
  retry(clientId: string): void {
    const { needsTap, above } = this.find(clientId) ?? {};
    // It is meant now, and stands below what was written since.
    this.change(clientId, { needsTap: false }, needsTap && !above ? { created_at: new Date() } : {});
    this.resume();
  }

  /** Takes a message back that has not gone out: one that failed, or whose file is still on its way. */
  discard(clientId: string): void {
    this.takeBack([clientId]);
  }
  private takeBack(ids: readonly string[]) {
    const kept = new Set(keptOf(me()).map(({ message }) => message.client_id));
    // Another window has sent them meanwhile, or the phone had no room to keep them.
    for (const id of ids) if (!kept.has(id)) void takeMessageBack(id).catch(() => {});
    this.keepGone(ids, true);
    ids.forEach(this.end);
    void this.tellGone();
  }
  private keepGone(ids: readonly string[], isGone: boolean) {
    changeKept(me(), (kept) => kept.map((each) => (ids.includes(each.message.client_id) ? { ...each, isGone } : each)));
  }
  /** Each window does so with its own, also when another one has taken them back. */
  private async tellGone() {
    const member = me();
    const gone = keptOf(member).flatMap(({ isGone, window, message }) =>
      isGone && window === ownWindow && !this.held.has(message.client_id) ? [message.client_id] : [],
    );
    gone.forEach(this.end);
    for (const id of gone) {
      if (member !== me()) return;
      try {
        await takeMessageBack(id);
      } catch (error) {
        if (!(error instanceof ApiException) || mayPass(error)) return; // it is told with the next network
      }
      changeKept(member, without(id));
    }
  }

  /** What waits in a chat is held up while the server clears it, and goes with it; it stays when that fails. */
  async clear(room: Place, clearing: () => Promise<unknown>): Promise<void> {
    const own = this.unsent.filter(isIn(room)).map(idOf);
    // Also what another window is sending.
    const waiting = [...own, ...keptOf(me()).filter(isIn(room)).map(idOf)];
    for (const id of waiting) {
      this.held.add(id);
      this.stops.get(id)?.abort();
    }
    // When the phone ends the app before the answer, they don't go out at the next start.
    this.keepGone(own, true);
    try {
      await clearing();
      this.takeBack(waiting);
      void forgetPage(room.id);
      this.tell(room.id, (follower) => follower.cleared?.(room.id));
    } catch (error) {
      this.keepGone(own, false);
      throw error;
    } finally {
      for (const id of waiting) this.held.delete(id);
      this.resume();
    }
  }

  /** These have come from the server, perhaps before it has answered the sending: then they are no longer unsent. */
  arrived(messages: readonly ChatMessage[]): void {
    for (const message of messages) if (message.client_id && this.find(message.client_id)) this.settle(me(), message);
  }

  private settle(member: number, sent: ChatMessage) {
    for (const { message, above } of this.before(sent)) if (!above) this.change(message.client_id, { above: sent.id });
    if (sent.type === 'file') void this.keepDocument(sent);
    this.forget(member, sent.client_id);
  }

  private show({ client_id }: ChatMessage, file: File | undefined) {
    if (file) this.copies.set(client_id, URL.createObjectURL(file));
  }

  private find(clientId: string) {
    return this.unsent.find(({ message }) => message.client_id === clientId);
  }

  private change(clientId: string, changes: Partial<Unsent>, shown: Partial<ChatMessage> = {}) {
    const changed = (each: Unsent) =>
      each.message.client_id === clientId ? { ...each, ...changes, message: { ...each.message, ...shown } } : each;
    this.unsent = this.unsent.map(changed);
    changeKept(me(), (kept) => kept.map(changed));
  }

  private forget(member: number, clientId: string) {
    changeKept(member, without(clientId));
    this.drop(clientId);
  }
  private end(clientId: string) {
    this.drop(clientId);
    this.stops.get(clientId)?.abort();
  }
  private drop(clientId: string) {
    this.unsent = without(clientId)(this.unsent);
    this.files.delete(clientId);
    this.held.delete(clientId);
    void sharedPreferences.remove(fileOf(clientId));
  }

  private resume() {
    this.unsent = this.unsent.map((each) =>
      each.needsTap || !each.message.failed
        ? each
        : { ...each, message: { ...each.message, failed: false, refused: false } },
    );
    for (const lane of new Set(this.unsent.map(laneOf))) void this.work(lane);
  }

  private async work(lane: string) {
    if (this.busy.has(lane)) return;
    this.busy.add(lane);
    const isDue = ({ message }: Unsent) => !message.failed && !this.held.has(message.client_id);
    const next = () => this.unsent.find((each) => isDue(each) && laneOf(each) === lane);
    for (let each = next(); each; each = next()) await this.deliver(each);
    this.busy.delete(lane);
  }

  private async deliver(unsent: Unsent): Promise<void> {
    const { room_id, text, type, client_id, file_name, file_size, duration, reply_to, sender_id } = unsent.message;
    const stop = new AbortController();
    this.stops.set(client_id, stop);
    try {
      // From there it goes on.
      if (room_id < 0) return void (await this.openRoom(room_id));
      const media_path =
        type === 'text' ? undefined : unsent.media_path || (await this.upload(client_id, type, stop.signal));
      if (stop.signal.aborted) return;
      const behind = this.before(unsent.message).map((each) => each.message.client_id);
      const outgoing = {
        ...{ room_id, text, type, client_id, media_path },
        mentions: unsent.mentions.length ? unsent.mentions : undefined,
        reply_to_id: reply_to?.id,
        behind: behind.length ? behind.slice(-50) : undefined,
        ...(media_path && { file_name, file_size, duration: duration || undefined }),
      };
      const sent = await sendMessage(outgoing, stop.signal);
      this.settle(sender_id, sent);
      void keepSent(sent, unsent.begun);
      this.tell(room_id, (follower) => follower.sent(sent, unsent.begun));
    } catch (error) {
      if (!stop.signal.aborted) this.fail(unsent, error);
    } finally {
      this.stops.delete(client_id);
    }
  }

  /** Among those that have been opened before: it is here already. */
  private async keepDocument({ client_id, id }: ChatMessage) {
    const file = await this.fileFor(client_id);
    if (file) await downloadStateFor(mediaUrl(id)).keep(file);
  }

  private async fileFor(clientId: string) {
    return this.files.get(clientId) ?? (await sharedPreferences.get<File>(fileOf(clientId)).catch(() => undefined));
  }

  private async upload(clientId: string, type: string, cancel: AbortSignal): Promise<string> {
    this.progress.set(clientId, 0);
    try {
      const file = await this.fileFor(clientId);
      if (!file) throw new ApiException(textOf(unreadable), 404);
      const { path } = await uploadFile(
        '/v1/messenger/media.php',
        'media',
        file,
        { media_type: type },
        {
          progress: (part) => this.progress.has(clientId) && this.progress.set(clientId, part),
          cancel,
          background: true,
        },
      );
      if (typeof path !== 'string' || !path) throw new TypeError('the server has not kept the file');
      this.change(clientId, { media_path: path });
      return path;
    } finally {
      this.progress.delete(clientId);
    }
  }

  private fail(unsent: Unsent, error: unknown) {
    const { client_id, room_id } = unsent.message;
    if (!this.find(client_id)) return; // taken back, or it has arrived all the same
    const failure = { failed: true };
    // A 500 is about this message; whatever else may pass holds up those behind it as well.
    if (error instanceof ApiException && error.statusCode !== 500 && mayPass(error)) {
      for (const each of this.unsent)
        if (laneOf(each) === laneOf(unsent) && !each.message.failed) this.change(each.message.client_id, {}, failure);
      clearTimeout(this.later);
      if (apiClient.reachable) this.later = setTimeout(this.resume, 15_000);
    } else {
      this.change(client_id, { needsTap: true, media_path: '' }, { ...failure, refused: true });
      this.tell(room_id, (follower) => follower.refused?.(messageOf(error)));
    }
  }

  private tell(room: number, how: (follower: Follower) => unknown) {
    for (const [follower, followed] of this.followers) if ((followed ?? room) === room) how(follower);
  }
}
export const outbox = new Outbox();
