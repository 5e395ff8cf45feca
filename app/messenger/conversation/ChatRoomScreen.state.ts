import { fetchVoiceBanner, noVoice, type VoiceBanner } from '../../calls/voice/voice';
import { ApiException, apiClient } from '../../core/api';
import { downloadStateFor } from '../../core/downloads';
import { Loading, messageOf } from '../../core/loading';
import { loadPart } from '../../core/loadPart';
import { navigator } from '../../core/navigator';
import type { Page } from '../../core/page';
import { SoundPlayer } from '../../core/SoundPlayer';
import { showFailure, showFloatingSnack } from '../../core/snack';
import { onLifeCycle } from '../../platform/lifeCycle';
import { phoneCall } from '../../platform/phoneCall';
import { vibrate } from '../../platform/sounds';
import { letGo, mayHold } from '../../services/news';
import { openChat } from '../../services/openChat';
import { type ChatMessage, type ChatRoom, type GroupMember, isGroup, previewOf, type SyncResult } from '../chatRecords';
import { keepPage, knownPage, type LastPage, storedPage } from '../lastSeen';
import {
  fetchGroupInfo,
  fetchMessages,
  fetchRoom,
  markRead,
  mediaUrl,
  newsOfRoom,
  openDirectRoom,
  postGroupAction,
  reactToMessage,
  syncMessages,
  voteChatPoll,
} from '../messengerApi';
import { outbox } from '../outbox';
import { chatText } from './ChatRoomScreen.texts';
import { isCongratulation } from './congratulations';

/** What each part of a message is drawn from. */
export interface MessageProps {
  state: ChatRoomScreenState;
  message: ChatMessage;
}
/** What a message holds can be seen outside its conversation, too; nobody votes there. */
export interface ContentProps {
  state: Pick<ChatRoomScreenState, 'player' | 'members'> & Partial<Pick<ChatRoomScreenState, 'votePollOption'>>;
  message: ChatMessage;
}

interface ChatRoomProps {
  room: ChatRoom;
  /** Opens at this message. */
  messageId?: number;
}

/** Where the list is to stand; each new one moves it. */
interface Place {
  /** 0 for the end. */
  messageId: number;
}

/** What this phone changes of one message. */
class Changes {
  underWay = 0;
  /** What the server has of it. */
  saved: Partial<ChatMessage> = {};
  /** The round of polls with which it knows of them. */
  round = 0;
}

const pollEvery = 2500;
/** On the way to a message that is far back, fewer and larger pages spare slow networks. */
const pagesOfJump = { count: 25, size: 500 };

/** One conversation: what the server has of it, what it does not have yet, and what the member is about to write. */
export class ChatRoomScreenState {
  static readonly replaced = [
    'room',
    'messages',
    'memberReads',
    'members',
    'pinned',
    'replyTo',
    'editing',
    'smartReplies',
    'place',
    'translations',
  ] as const;

  room: ChatRoom;
  /** What the server has, oldest first. */
  messages: ChatMessage[] = [];
  /** Older ones exist. */
  hasMore = false;
  canSend: boolean;
  lockedReason: string;
  /** Up to which message the other one has read; in a group, each of the others. */
  peerReadId: number;
  memberReads: number[] = [];
  peerTyping: boolean;
  peerOnline: boolean;
  peerLastSeen: Date | undefined;

  /** Of a group. */
  pinned: ChatMessage | undefined = undefined;
  onlineCount = 0;
  /** The others in it. */
  members: GroupMember[] = [];

  /** Whether people talk in the group just now. */
  voice: VoiceBanner = noVoice;

  /** What the next message answers, and which one is being changed before that. */
  replyTo: ChatMessage | undefined = undefined;
  editing: ChatMessage | undefined = undefined;
  smartReplies: string[] = [];

  /** Texts in the member's language, by the message's id. */
  translations: ReadonlyMap<number, string> = new Map();
  place: Place | undefined = undefined;
  highlightedId = 0;
  /** True while the pages up to a message are on their way. */
  jumping = false;
  congratulations = 0;

  readonly loading: Loading;
  readonly player = new SoundPlayer();

  /** The newest message that a page or a poll has brought. One's own, just sent, may have others before it. */
  private lastId = 0;
  private readId: number;
  private firstPage: Promise<SyncResult> | undefined;
  private since = '';
  private readonly news = newsOfRoom();
  private pinnedId = 0;
  private infoAsked = 0;
  private timer: ReturnType<typeof setInterval> | undefined = undefined;
  private syncing = false;
  private older: Promise<boolean> | undefined = undefined;
  private jumps = 0;
  private round = 0;
  /** The last choice in a poll. */
  private vote = '';
  private votedAt = 0;
  private readonly changes = new Map<number, Changes>();

  constructor(readonly page: Page<ChatRoomProps>) {
    const { room } = page.props;
    this.room = room;
    this.readId = room.unread ? 0 : room.last_id;
    this.canSend = room.can_send;
    this.lockedReason = room.locked_reason;
    this.peerReadId = room.peer_read_id;
    this.peerTyping = room.typing;
    this.peerOnline = room.online;
    this.peerLastSeen = room.last_seen;
    this.loading = new Loading(page);
    this.showLastPage(knownPage(room.id));
    // Asked for before the page is drawn.
    this.firstPage = this.fetchNewest();
    this.firstPage.catch(() => {});
  }

  async start(): Promise<void> {
    const { page, room } = this;
    openChat.roomId = room.id;
    page.onClose(() => {
      if (openChat.roomId === this.room.id) openChat.roomId = 0;
      clearInterval(this.timer);
      this.player.stop();
      this.keepPage();
      letGo();
    });
    page.onClose(onLifeCycle(this.onLifeCycle));
    page.onClose(outbox.follow(room, { sent: this.addSent, refused: this.onRefused }));
    if (isGroup(room)) {
      void this.reloadGroupInfo();
      void this.refreshVoiceBanner();
      const timer = setInterval(this.refreshVoiceBanner, 12_000);
      page.onClose(() => clearInterval(timer));
    }
    const loaded = this.loadConversation();
    if (!this.messages.length) this.showLastPage(await storedPage(room.id));
    await loaded;
  }

  private async fetchNewest(): Promise<SyncResult> {
    return fetchMessages(await this.roomId());
  }
  /** Its number on the server, also when the chat has only just begun. */
  async roomId(): Promise<number> {
    if (this.room.id < 0) {
      const room = await openDirectRoom(this.room.peer_id);
      if (openChat.roomId === this.room.id) openChat.roomId = room.id;
      this.keepRoom(room);
    }
    return this.room.id;
  }

  /** What this phone has seen last stands there until the server answers. */
  private showLastPage(last: LastPage | undefined) {
    if (!last || this.loading.done || !this.page.shown) return;
    this.messages = last.messages;
    this.hasMore = last.hasMore;
    this.peerReadId = Math.max(this.peerReadId, last.peerReadId);
    this.memberReads = last.memberReads;
    // Before one's own others may have written, unseen here.
    this.noteNewest(last.messages.filter(({ sender_id }) => sender_id !== this.me));
  }
  private keepPage() {
    if (this.loading.done) void keepPage(this.room.id, this);
  }

  private onLifeCycle(state: 'resumed' | 'paused') {
    if (state === 'paused') {
      clearInterval(this.timer);
      this.keepPage();
    } else {
      this.startSyncTimer();
      void this.syncTick(true);
      if (this.hasShortInfo) void this.reloadGroupInfo(); // who is online
    }
  }

  async loadConversation(): Promise<void> {
    const isFirst = !this.loading.done;
    await this.loading.run(
      () => {
        const asked = this.firstPage ?? this.fetchNewest();
        this.firstPage = undefined;
        return asked;
      },
      (answer) => {
        this.messages = answer.messages;
        this.hasMore = answer.has_more;
        this.noteNewest(answer.messages);
        this.applySyncMeta(answer);
        outbox.arrived(answer.messages);
        this.markLatestRead();
        this.startSyncTimer();
        this.keepPage();
      },
    );
    if (!this.loading.done && !apiClient.reachable) this.markLatestRead(); // what the phone has is read all the same
    if (isFirst && mayHold()) void this.syncTick(true);
    const { messageId = 0 } = this.page.props;
    if (isFirst && this.loading.done && messageId) await this.jumpToMessage(messageId);
  }

  get me(): number {
    return apiClient.currentUser?.id ?? 0;
  }
  get isGroup(): boolean {
    return isGroup(this.room);
  }
  /** All that is shown, in the order in which it was written: also what is not sent yet. */
  get shownMessages(): ChatMessage[] {
    return outbox.addTo(this.messages, this.room);
  }
  messageOf(id: number): ChatMessage | undefined {
    return this.messages.find((message) => message.id === id);
  }
  /** How many of the others have read up to here. */
  readersOf(id: number): number {
    return this.isGroup ? this.memberReads.filter((read) => read >= id).length : Number(this.peerReadId >= id);
  }

  private startSyncTimer() {
    clearInterval(this.timer);
    this.timer = setInterval(() => this.syncTick(true), pollEvery);
  }

  /** Asks for what is new and what has changed; with `wait` again and again, each time until there is something. */
  async syncTick(wait = false): Promise<void> {
    if (this.syncing || !this.loading.done || !this.page.shown) return;
    this.syncing = true;
    const round = ++this.round;
    try {
      const query = { room_id: this.room.id, after_id: this.lastId, since: this.since || undefined };
      const answer = await syncMessages(this.news, query, wait);
      if (answer && this.page.shown) this.mergeSync(answer, round);
    } catch (error) {
      // Removed from the group, or it was closed. After anything else the next round asks the same.
      if (error instanceof ApiException && error.statusCode === 404) this.lock(chatText('not_in'));
    } finally {
      this.syncing = false;
    }
    if (wait && this.news.goesOn) void this.syncTick(true);
  }

  private mergeSync(answer: SyncResult, round: number) {
    const { messages, changed, removed, cleared_id, pinned_id } = answer;
    for (const { id, type } of changed) if (type === 'deleted') void downloadStateFor(mediaUrl(id)).forget();
    const known = new Set(this.messages.map(({ id }) => id));
    const isOverdue = ({ id }: ChatMessage) => (this.changes.get(id)?.round ?? 0) >= round;
    const replaced = new Map(
      [...messages, ...changed].filter((each) => known.has(each.id) && !isOverdue(each)).map((each) => [each.id, each]),
    );
    // After a long absence the news come in parts: what was written and changed meanwhile is among the changes alone.
    const first = this.hasMore ? (this.messages[0]?.id ?? 0) : 0;
    const added = [...messages, ...changed.filter((each) => each.id > first && !isOverdue(each))].filter(
      ({ id }) => !known.has(id),
    );
    if (replaced.size) this.messages = this.messages.map((each) => replaced.get(each.id) ?? each);
    if (changed.length) this.renewQuotes(changed);
    if (added.length) {
      this.insert(added);
      this.keepPage(); // an app that is ended in the next moment has no time for it
    }
    this.noteNewest([...messages, ...changed]);
    outbox.arrived([...messages, ...changed]);
    this.dropMessages(removed, cleared_id);
    const isGone = ({ id, type }: ChatMessage) => id === this.replyTo?.id && type === 'deleted';
    if (changed.some(isGone) || removed.includes(this.replyTo?.id ?? 0)) this.replyTo = undefined;
    // Its own lines tell what has changed in a group, and that people begin to talk.
    const isTold = this.isGroup && added.some(({ type }) => type === 'system');
    if (isTold) void this.refreshVoiceBanner();
    const hasNewRole = this.isGroup && answer.my_role !== this.room.my_role;
    if (pinned_id !== this.pinnedId || (isTold && this.hasShortInfo) || hasNewRole) void this.reloadGroupInfo();
    // What this phone was changing meanwhile is asked for once more.
    this.applySyncMeta(changed.some(isOverdue) ? { ...answer, server_time: '' } : answer);
    const fromOthers = added.filter(({ sender_id }) => sender_id !== this.me);
    if (!fromOthers.length) return;
    for (const { text } of fromOthers) this.congratulate(text);
    this.markLatestRead();
    vibrate(10);
  }

  /** Answers quote a message as it is now: what was deleted for all stays readable nowhere. */
  private renewQuotes(changed: readonly ChatMessage[]) {
    const quotes = new Map(changed.map((message) => [message.id, previewOf(message)]));
    const quoteOf = ({ reply_to }: ChatMessage) => reply_to && quotes.get(reply_to.id);
    if (this.messages.some(quoteOf))
      this.messages = this.messages.map((each) => {
        const reply_to = quoteOf(each);
        return reply_to ? { ...each, reply_to } : each;
      });
  }

  /** What the member has taken away, here or on another phone: single ones, and all up to `clearedId`. */
  dropMessages(removed: readonly number[], clearedId = 0): void {
    const left = this.messages.filter(({ id }) => id > clearedId && !removed.includes(id));
    if (left.length === this.messages.length) return;
    if (this.messages.some(({ id }) => id <= clearedId)) this.hasMore = false;
    this.messages = left;
    this.keepPage();
  }

  private insert(added: readonly ChatMessage[]) {
    const end = this.messages.at(-1)?.id ?? 0;
    const all = [...this.messages, ...added];
    this.messages = added.every(({ id }) => id > end) ? all : all.sort((one, other) => one.id - other.id);
  }

  private applySyncMeta(answer: SyncResult) {
    this.peerReadId = Math.max(this.peerReadId, answer.peer_read_id);
    if (this.isGroup && String(this.memberReads) !== String(answer.member_reads))
      this.memberReads = answer.member_reads;
    this.peerTyping = answer.typing;
    this.peerOnline = answer.online;
    this.peerLastSeen = answer.last_seen ?? this.peerLastSeen;
    this.canSend = answer.can_send;
    this.lockedReason = answer.locked_reason;
    this.since = answer.server_time || this.since;
    this.pinnedId = answer.pinned_id;
  }

  private noteNewest(messages: readonly ChatMessage[]) {
    this.lastId = Math.max(this.lastId, ...messages.map(({ came_id }) => came_id));
  }
  private markLatestRead() {
    if (this.lastId <= this.readId) return;
    this.readId = this.lastId;
    void markRead(this.room.id, this.lastId);
  }

  /** The server has taken one of the member's own. */
  private addSent(message: ChatMessage) {
    if (!this.messageOf(message.id)) this.insert([message]);
    // What failed before is read as soon as something else gets through.
    if (!this.loading.done && !this.loading.busy) void this.loadConversation();
  }
  private onRefused(reason: string) {
    if (reason.includes('🔒')) this.lock(reason);
    showFloatingSnack(reason);
  }
  /** Nothing can be written here any more. */
  lock(reason: string): void {
    this.canSend = false;
    this.lockedReason = reason.replaceAll('🔒', '').trim();
  }

  /** False when there is none. */
  loadOlderMessages(size?: number): Promise<boolean> {
    this.older ??= this.fetchOlder(size).finally(() => {
      this.older = undefined;
    });
    return this.older;
  }
  private async fetchOlder(size?: number): Promise<boolean> {
    const first = this.messages[0];
    if (!this.loading.done || !this.hasMore || !first) return false;
    const answer = await fetchMessages(this.room.id, first.id, size);
    // They may have been cleared meanwhile.
    if (!this.page.shown || this.messages[0]?.id !== first.id) return false;
    this.messages = [...answer.messages.filter(({ id }) => id < first.id), ...this.messages];
    this.hasMore = answer.has_more;
    return true;
  }

  scrollToNewest(): void {
    this.place = { messageId: 0 };
  }

  /** Brings a message into view, however far back it is, and lets it glow for a moment. */
  async jumpToMessage(id: number): Promise<void> {
    const jump = ++this.jumps;
    const isOver = () => jump !== this.jumps || !this.page.shown;
    this.jumping = true;
    try {
      for (let page = 0; page < pagesOfJump.count && !this.messageOf(id); page++)
        if (!(await this.loadOlderMessages(pagesOfJump.size)) || isOver()) break;
    } catch (error) {
      if (!isOver()) showFailure(messageOf(error));
      return;
    } finally {
      if (jump === this.jumps) this.jumping = false;
    }
    if (isOver()) return;
    if (!this.messageOf(id)) return showFloatingSnack(chatText(this.hasMore ? 'not_loaded' : 'not_found'));
    this.place = { messageId: id };
    this.highlightedId = id;
    setTimeout(() => {
      if (!isOver()) this.highlightedId = 0;
    }, 2200);
  }

  /**
   * In a very large group somebody joins all the time, and the list of its people is long: there it is read when the group
   * opens.
   */
  private get hasShortInfo(): boolean {
    return this.isGroup && this.members.length < 200;
  }
  async reloadGroupInfo(): Promise<void> {
    const { id } = this.room;
    const asked = ++this.infoAsked;
    const [info, room] = await Promise.all([fetchGroupInfo(id).catch(() => undefined), fetchRoom(id)]);
    if (!this.page.shown || asked !== this.infoAsked) return;
    if (info) {
      this.pinned = info.pinned;
      this.onlineCount = info.online_count;
      this.members = info.members.filter((member) => member.id !== this.me);
    }
    if (room) this.keepRoom(room);
  }
  keepRoom(room: ChatRoom): void {
    this.room = room;
    this.canSend = room.can_send;
    if (!room.can_send) this.lockedReason = room.locked_reason || this.lockedReason;
  }

  startReply(message: ChatMessage): void {
    this.replyTo = message;
  }
  startEdit(message: ChatMessage): void {
    this.replyTo = undefined;
    this.editing = message;
  }

  /** Lets confetti fall when somebody is congratulated. */
  congratulate(text: string): void {
    if (isCongratulation(text)) this.congratulations++;
  }

  /**
   * Changes one message at once to `shown`, and then to what the server answers. Polls that were asked before know less
   * and leave it alone. What fails is as it was, and the member reads why.
   */
  async changeMessage(
    { id }: ChatMessage,
    shown: Partial<ChatMessage>,
    save: () => Promise<Partial<ChatMessage>>,
  ): Promise<boolean> {
    const put = (values: Partial<ChatMessage>) => {
      this.messages = this.messages.map((each) => (each.id === id ? { ...each, ...values } : each));
    };
    const before = this.messageOf(id);
    const known = this.changes.get(id);
    const changes = known?.underWay ? known : new Changes();
    const changed = Object.keys(shown) as (keyof ChatMessage)[];
    if (before) changes.saved = { ...Object.fromEntries(changed.map((key) => [key, before[key]])), ...changes.saved };
    changes.underWay++;
    changes.round = Number.POSITIVE_INFINITY;
    this.changes.set(id, changes);
    put(shown);
    try {
      const answer = await save();
      changes.saved = { ...changes.saved, ...answer };
      return true;
    } catch (error) {
      showFailure(messageOf(error));
      return false;
    } finally {
      if (!--changes.underWay) {
        put(changes.saved);
        changes.round = this.round;
      }
    }
  }
  /** The member's own emoji is taken back, another one takes its place. */
  async toggleReaction(message: ChatMessage, emoji: string): Promise<void> {
    if (!message.id) return;
    vibrate(10);
    const mine = message.reactions.find((reaction) => reaction.mine)?.e;
    const others = message.reactions.map(({ e, n, mine }) => ({ e, n: n - Number(mine), mine: false }));
    const isNew = !others.some(({ e }) => e === emoji);
    const reactions = (isNew ? [...others, { e: emoji, n: 0, mine: false }] : others)
      .map((each) => (each.e === emoji && mine !== emoji ? { ...each, n: each.n + 1, mine: true } : each))
      .filter(({ n }) => n > 0);
    await this.changeMessage(message, { reactions }, async () => ({
      reactions: await reactToMessage(message.id, emoji, mine !== emoji),
    }));
  }

  /** Chooses an answer, or takes the choice back. */
  async votePollOption(message: ChatMessage, index: number): Promise<void> {
    const { id, poll } = message;
    const vote = `${id} ${index}`;
    const isDoubleTap = vote === this.vote && Date.now() - this.votedAt < 500;
    if (!id || !poll || poll.closed || isDoubleTap) return;
    Object.assign(this, { vote, votedAt: Date.now() });
    vibrate(10);
    const chosen = poll.options.flatMap(({ mine }, place) => (mine ? [place] : []));
    const others = poll.multi ? chosen.filter((place) => place !== index) : [];
    const options = chosen.includes(index) ? others : [...others, index];
    const shown = {
      ...poll,
      voters: poll.voters + Number(options.length > 0) - Number(chosen.length > 0),
      options: poll.options.map(({ t, n, mine }, place) => {
        const isChosen = options.includes(place);
        return { t, n: n + Number(isChosen) - Number(mine), mine: isChosen };
      }),
    };
    await this.changeMessage(message, { poll: shown }, async () => ({
      poll: (await voteChatPoll(id, options, poll.multi ? chosen : undefined)) ?? poll,
    }));
  }

  /** Holds a message above the group's conversation; none lets go of it. */
  async pinMessage(message?: ChatMessage): Promise<void> {
    try {
      // What is let go of is the one that stands there: somebody may have pinned another one meanwhile.
      const pin = message ? { message_id: message.id } : { message_id: 0, was: { pinned_id: this.pinned?.id ?? null } };
      const { group } = await postGroupAction('pin', { id: this.room.id, ...pin });
      if (group) this.pinned = group.pinned;
    } catch (error) {
      showFailure(messageOf(error));
      await this.reloadGroupInfo();
    }
  }

  async openGroupInfo(): Promise<void> {
    const left = await navigator.push('messenger/GroupInfoScreen', { roomId: this.room.id });
    if (left) return this.page.close();
    if (this.page.shown) await this.reloadGroupInfo();
  }
  async startCall(kind: 'voice' | 'video'): Promise<void> {
    if (phoneCall.isOpen) return;
    const { id, title, photo } = this.room;
    await navigator.push('calls/CallScreen', { roomId: id, kind, peerName: title, peerPhoto: photo });
    if (this.page.shown) await this.syncTick();
  }
  async refreshVoiceBanner(): Promise<void> {
    if (globalThis.document?.hidden) return;
    this.voice = (await fetchVoiceBanner(this.room.id).catch(() => undefined)) ?? this.voice;
  }
  /** Joins those who talk, or begins. */
  async openVoiceRoom(): Promise<void> {
    const { id, title } = this.room;
    const start = !this.voice.active;
    const startTitle = start ? await (await loadPart(() => import('./VoiceTitle')))?.askVoiceTitle() : '';
    if (startTitle === undefined || !this.page.shown) return;
    await navigator.push('calls/VoiceRoomScreen', { roomId: id, roomTitle: title, start, startTitle });
    if (this.page.shown) await this.refreshVoiceBanner();
  }
}
