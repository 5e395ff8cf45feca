import { reaction } from 'mobx';
import { textIncludes } from '../../common/letters';
import { Loading, messageOf } from '../core/loading';
import { loadPart } from '../core/loadPart';
import { navigator } from '../core/navigator';
import type { Page } from '../core/page';
import { onArrivedLate } from '../core/seenAgain';
import { showFailure } from '../core/snack';
import { inbox } from '../notifications/inbox';
import { onLifeCycle } from '../platform/lifeCycle';
import { type ChatMessage, type ChatRoom, isGroup, isSameRoom } from './chatRecords';
import type { RoomAction } from './chatSheets';
import { fetchAhead, fetchArchive, knownPage, lists, withSent } from './lastSeen';
import { clearRoom, fetchRoom, fetchRooms, type RoomList, setRoomFlag } from './messengerApi';
import type { outbox } from './outbox';

interface ChatListProps {
  /** Opens this conversation, as a notification asks for. */
  roomId?: number | undefined;
  /** Of a group that the member was invited to. */
  inviteCode?: string | undefined;
  /** The list of what was put away. */
  archived?: boolean;
}

export const filters = {
  all: () => true,
  unread: (room) => room.unread > 0,
  groups: isGroup,
  dm: (room) => !isGroup(room),
} satisfies Record<string, (room: ChatRoom) => boolean>;
export type FilterKey = keyof typeof filters;
export const filterKeys = Object.keys(filters) as FilterKey[];

const refreshEvery = 8000;

/** They come when the list stands: they must not hold it up. */
const sheets = () => loadPart(() => import('./chatSheets'));

/** What a row shows of a chat whose history is gone. */
const cleared = { last_text: '', last_sender: '', unread: 0 };

export class ChatListScreenState {
  static readonly replaced = ['rooms', 'found', 'held'] as const;

  rooms: ChatRoom[] = [];
  archivedCount = 0;
  archivedUnread = 0;
  filterKey: FilterKey = 'all';
  searchText = '';
  /** What the server found for the text; until then the phone looks through what it has. */
  found: ChatRoom[] | undefined = undefined;
  /** The order in which the rooms stay while the member has a finger on them. */
  held: number[] | undefined = undefined;
  /** It comes after the first rows. */
  private outbox: typeof outbox | undefined = undefined;
  readonly loading: Loading;
  private quiet = false;
  /** How many changes are under way, and how often one has begun or ended: an answer from before that is old. */
  private changing = 0;
  private changes = 0;
  private searching: ReturnType<typeof setTimeout> | undefined = undefined;

  constructor(readonly page: Page<ChatListProps>) {
    // What fails unasked says nothing over a list that stands: the next round makes up for it.
    this.loading = new Loading(page, (error) => (this.quiet ? this.loading.error : messageOf(error)));
    this.showLast(lists.atOnce(this.listId));
  }
  get isArchive(): boolean {
    return this.page.props.archived === true;
  }
  private get listId(): number {
    return Number(this.isArchive);
  }

  async start(): Promise<void> {
    const { page } = this;
    const timer = setInterval(this.refreshQuietly, refreshEvery);
    page.onClose(reaction(() => inbox.newMessage, this.refreshQuietly));
    onArrivedLate(page, this.refreshQuietly);
    page.onClose(() => {
      clearInterval(timer);
      clearTimeout(this.searching);
      this.keepList();
    });
    page.onClose(onLifeCycle((state) => (state === 'resumed' ? this.refreshQuietly() : this.keepList())));
    const loaded = this.reloadChatList();
    if (!this.loading.done) this.showLast(await lists.stored(this.listId));
    void import('./outbox').then(this.followOutbox).catch(() => {});
    if (this.loading.done) void this.openWanted();
    else void loaded.then(this.openWanted);
    await loaded;
    this.keepList();
    void import('./conversation/ChatRoomScreen').then(this.prepareChats).catch(() => {});
    void import('./chatSheets').catch(() => {});
  }

  private followOutbox({ outbox: unsent }: { outbox: typeof outbox }) {
    this.outbox = unsent;
    if (this.page.shown)
      this.page.onClose(unsent.follow(undefined, { sent: this.showSent, cleared: this.showCleared }));
  }
  private showCleared(id: number) {
    const room = this.rooms.find((each) => each.id === id);
    if (room) this.replaceRoom({ ...room, ...cleared });
  }
  /** What the member will probably open next. */
  private async prepareChats(): Promise<void> {
    await fetchAhead(this.rooms.slice(0, 10), () => this.isInFront);
    if (this.isInFront) await (await import('./People.state')).fetchPeopleAhead();
    if (this.isInFront && !this.isArchive) await fetchArchive(this.archivedCount);
  }
  /** The last that the member has written there and the server does not have yet. */
  unsentIn(room: ChatRoom): ChatMessage | undefined {
    return this.outbox?.messagesOf(room).at(-1);
  }

  private showSent(sent: ChatMessage, begun?: ChatRoom) {
    this.rooms = withSent(this.rooms, sent, this.isArchive ? undefined : begun);
    this.found &&= withSent(this.found, sent, begun && this.isFound(begun) ? begun : undefined);
    if (this.loading.busy) this.afterwards(); // what was asked for before may not know of it
  }

  private showLast(last: RoomList | undefined) {
    if (!last || this.loading.done) return;
    Object.assign(this, last);
    this.loading.done = true;
  }
  private keepList() {
    const { rooms, archivedCount, archivedUnread } = this;
    if (this.loading.done) void lists.keep({ rooms, archivedCount, archivedUnread }, this.listId);
  }

  async reloadChatList(): Promise<void> {
    this.quiet = false;
    await this.ask();
  }
  private async ask(): Promise<void> {
    const search = this.searchText.trim();
    const { changes } = this;
    await this.loading.run(
      () => fetchRooms({ search, archived: this.isArchive }),
      ({ rooms, ...archive }) => {
        if (this.changing || changes !== this.changes) return;
        Object.assign(this, archive);
        if (search) this.found = rooms;
        else this.rooms = rooms;
      },
    );
  }
  /** The server lists a chat once there is a message: until then it stands here with what waits to go out. */
  private get begun(): ChatRoom[] {
    const begun = this.isArchive ? [] : (this.outbox?.begun ?? []);
    return begun.filter((room) => !this.rooms.some((each) => isSameRoom(each, room)));
  }
  get allRooms(): ChatRoom[] {
    return [...this.begun, ...this.rooms];
  }
  /** A slow answer is waited for, not asked for again. */
  refreshQuietly(): void {
    if (this.page.covered || this.loading.busy || globalThis.document?.hidden) return;
    this.quiet = true;
    void this.ask();
  }

  search(text: string): void {
    this.searchText = text;
    this.found = undefined;
    this.held = undefined;
    // Back to the whole list with the phone's back button.
    this.page.beforeBack = text
      ? () => {
          this.search('');
          return true;
        }
      : undefined;
    clearTimeout(this.searching);
    this.searching = setTimeout(this.reloadChatList, 200);
  }
  setFilter(key: FilterKey): void {
    this.filterKey = key;
    this.held = undefined;
  }
  /** New messages move their rooms up; not under the thumb, though. */
  hold(isHeld: boolean): void {
    if (!isHeld) this.held = undefined;
    else this.held ??= this.shownRooms.map(({ id }) => id);
  }

  get isSearching(): boolean {
    return this.searchText.trim() !== '';
  }
  get shownRooms(): ChatRoom[] {
    const { held } = this;
    const rooms = this.chosenRooms;
    if (!held) return rooms;
    const places = new Map(held.map((id, place) => [id, place]));
    const placeOf = (room: ChatRoom) => places.get(room.id) ?? 0;
    return rooms.filter(({ id }) => places.has(id)).sort((one, other) => placeOf(one) - placeOf(other));
  }
  private get chosenRooms(): ChatRoom[] {
    if (!this.isSearching) return this.allRooms.filter(this.isArchive ? filters.all : filters[this.filterKey]);
    const archived = this.isArchive ? [] : (lists.atOnce(1)?.rooms ?? []);
    return [...this.begun.filter(this.isFound), ...(this.found ?? [...this.rooms, ...archived].filter(this.isFound))];
  }
  private isFound({ title, last_text }: ChatRoom): boolean {
    return textIncludes(`${title}\n${last_text}`, this.searchText);
  }
  get counts(): Record<FilterKey, number> {
    const count = (key: FilterKey) => this.allRooms.filter(filters[key]).length;
    return Object.fromEntries(filterKeys.map((key) => [key, count(key)])) as Record<FilterKey, number>;
  }
  /** In rooms that may make themselves heard. */
  get unread(): number {
    return this.rooms.reduce((sum, { muted, unread }) => sum + (muted ? 0 : unread), 0);
  }

  /** What a notification or an invitation has led here for. */
  async openWanted(): Promise<void> {
    const { roomId, inviteCode } = this.page.props;
    if (inviteCode) return this.joinByInvite(inviteCode);
    if (!roomId) return;
    const room = this.rooms.find(({ id }) => id === roomId) ?? (await fetchRoom(roomId));
    if (room && this.page.shown) await this.openConversation(room);
  }

  async openConversation(room: ChatRoom): Promise<void> {
    const opened = navigator.push('messenger/ChatRoomScreen', { room });
    // A group that was just joined is there when the list is seen again, also without a network.
    if (isGroup(room) && this.lists(room) && !this.rooms.some(({ id }) => id === room.id))
      this.rooms = [room, ...this.rooms];
    // It is read before the list is seen again.
    this.replaceRoom({ ...room, unread: 0 });
    await opened;
    this.afterwards();
  }
  /** A search finds archived ones, too. */
  private lists({ archived }: ChatRoom): boolean {
    return archived === this.isArchive;
  }
  private replaceRoom(room: ChatRoom) {
    const replaced = (rooms: ChatRoom[]) => rooms.map((each) => (each.id === room.id ? room : each));
    this.rooms = replaced(this.rooms);
    this.found &&= replaced(this.found);
  }
  /** Whatever was open may have changed the list. */
  private afterwards() {
    if (!this.page.shown) return;
    this.quiet = true;
    void this.ask();
  }

  async showRoomActions(id: number): Promise<void> {
    const held = this.shownRooms.find((each) => each.id === id);
    const action = held && (await (await sheets())?.chooseRoomAction(held));
    if (!action) return;
    // Meanwhile the server may have got one that was begun here.
    const room = this.allRooms.find((each) => isSameRoom(each, held)) ?? held;
    if (action === 'pin') await this.change(room, action, { pinned: !room.pinned });
    else if (action === 'mute') await this.change(room, action, { muted: !room.muted });
    else if (action === 'clear') await this.change(room, action, cleared);
    else await this.change(room, action);
  }

  /** It is seen at once, and taken back when the server could not do it. Without `changes` the room leaves the list. */
  private async change(room: ChatRoom, action: RoomAction, changes?: Partial<ChatRoom>): Promise<void> {
    const { id } = room;
    const save = async () => {
      if (action !== 'clear' && action !== 'delete')
        return setRoomFlag(id, action, changes?.pinned ?? changes?.muted ?? !room.archived);
      // Without a network the row may not know yet what was read there.
      const last = Math.max(room.last_id, knownPage(id)?.messages.at(-1)?.id ?? 0);
      await (await import('./outbox')).outbox.clear(room, () => clearRoom(id, action, last));
    };
    this.changing++;
    this.changes++;
    if (!changes) {
      this.rooms = this.rooms.filter((each) => each.id !== id);
      this.found &&= this.found.filter((each) => each.id !== id);
    } else if (changes.pinned === undefined) this.replaceRoom({ ...room, ...changes });
    else this.place({ ...room, ...changes });
    try {
      await save();
      if (action === 'archive' && !this.isArchive) {
        this.archivedCount += room.archived ? -1 : 1;
        void fetchArchive(this.archivedCount).catch(() => {});
      }
    } catch (error) {
      if (changes && changes.pinned === undefined) this.replaceRoom(room);
      else this.place(room);
      this.found = undefined;
      showFailure(messageOf(error));
    }
    this.changing--;
    this.changes++;
    this.afterwards();
  }
  /** Puts a room where the server would list it: pinned ones first, then by their last message. */
  private place(room: ChatRoom) {
    if (!this.lists(room)) return;
    const others = this.rooms.filter(({ id }) => id !== room.id);
    const next = others.findIndex(({ pinned, last_id }) =>
      pinned === room.pinned ? last_id < room.last_id : room.pinned,
    );
    this.rooms = others.toSpliced(next < 0 ? others.length : next, 0, room);
  }

  async openArchive(): Promise<void> {
    await navigator.push('messenger/ChatListScreen', { archived: true });
    this.afterwards();
  }
  async openSavedMessages(): Promise<void> {
    await navigator.push('messenger/SavedMessagesScreen');
    this.afterwards();
  }
  async openBroadcast(): Promise<void> {
    await navigator.push('outreach/CommunicationHubScreen');
    this.afterwards();
  }

  /** The member may be elsewhere by the time a slow answer comes. */
  private get isInFront(): boolean {
    return this.page.shown && !this.page.covered;
  }

  async startNewChat(): Promise<void> {
    const room = await (await sheets())?.startChat();
    const archived = room && (await lists.stored(1));
    const known = room && [...this.allRooms, ...(archived?.rooms ?? [])].find((each) => isSameRoom(each, room));
    if (room && this.isInFront) await this.openConversation(known || room);
    else this.afterwards();
  }
  async joinByInvite(code = ''): Promise<void> {
    const room = await (await sheets())?.joinByInvite(code);
    if (room && this.isInFront) await this.openConversation(room);
    else this.afterwards();
  }
}
