/*
 * Drives the chat list and the screens around it against a running test server and its database,
 * with the navigator and the question dialog replaced. Tests build screen states with createState,
 * call their methods and read their fields; nothing is drawn. A lost network is played by a fetch
 * that rejects or by an API base that can't be reached, and each test has to put that back for the
 * next one. Server, session and outbox are shared, so the order of the tests matters.
 */
import { expect, test, vi } from 'vitest';
import { sql } from '../../server/core/sql';
import { startTestServer } from '../../server/core/testServer';
import { apiClient } from '../core/api';
import { ask } from '../core/ask';
import { sendLeft } from '../core/leftSaves';
import { navigator } from '../core/navigator';
import { createState, Page } from '../core/page';
import { unanswered } from '../core/saves';
import { login, logout } from '../core/session';
import { sharedPreferences } from '../platform/preferences';
import { ChatListScreenState } from './ChatListScreen.state';
import type { ChatRoom } from './chatRecords';
import { ChatRoomScreenState } from './conversation/ChatRoomScreen.state';
import { AddMembersScreenState } from './groups/AddMembersScreen';
import { extractInviteCode } from './groups/inviteCode';
import { JoinSheetState } from './groups/JoinSheet';
import { fetchAhead, fetchFirstChats, keepPage, knownPage, lists } from './lastSeen';
import {
  fetchMembers,
  fetchMessages,
  fetchRoom,
  leaveGroup,
  openDirectRoom,
  postGroupAction,
  type RoomList,
  sendMessage,
  setRoomFlag,
} from './messengerApi';
import { outbox } from './outbox';
import { People } from './People.state';

// Vitest lifts these mocks above the imports, so the screen states get them as well. A test queues
// the member's choice before it calls what opens the sheet.
vi.mock('../core/navigator', () => ({ navigator: { layers: [], push: vi.fn(), sheet: vi.fn() } }));
vi.mock('../core/ask', () => ({ ask: vi.fn() }));

const { address, database } = await startTestServer();
// The address is known only once the server runs. Tests that cut the network by changing the base
// set this same value again.
apiClient.base = `${address}/api`;

/**
 * Gives a list that was loaded once but not started; tests that need start() call it themselves.
 */
const listOf = async (who: string) => {
  await login(who, 'demo1234');
  const list = createState(ChatListScreenState, new Page({}));
  await list.reloadChatList();
  return list;
};
const titles = (rooms: ChatRoom[]) => rooms.map(({ title }) => title);

test('rooms stay in their places under the thumb, and move up once it is away', async () => {
  const list = await listOf('leader');
  const before = titles(list.shownRooms);
  const last = list.shownRooms.at(-1) as ChatRoom;
  // While the list is held, an answer may change what a row says but not where it stands.
  list.hold(true);
  await sendMessage({ room_id: last.id, text: 'ሰላም ለሁላችሁ', type: 'text', client_id: '1' });
  await list.reloadChatList();
  expect(titles(list.shownRooms)).toEqual(before);
  expect(list.shownRooms.at(-1)?.last_text).toBe('ሰላም ለሁላችሁ');
  list.hold(false);
  // Pinned rooms stay above: with 2 of them, the room that was last moves to index 2, the first
  // place below them.
  const pinned = list.rooms.filter((room) => room.pinned).length;
  expect(titles(list.shownRooms)).toEqual(before.toSpliced(-1).toSpliced(pinned, 0, last.title));
});

test('whoever is to be added to a group is found by a part of the name, unless they are in it', async () => {
  await login('leader', 'demo1234');
  const namesWithout = async (leaveOut: number[]) => {
    const picker = createState(AddMembersScreenState, new Page({ label: '', leaveOut }));
    await picker.start();
    // Neither the space in front nor the small letter may keep the name from being found.
    picker.people.text = ' bekele';
    return picker.offered;
  };
  const [found, ...others] = await namesWithout([]);
  expect([found?.name, others]).toEqual(['Chaltu Bekele', []]);
  // The same search, with the one person it found left out, has nobody to offer.
  expect(await namesWithout([found?.id ?? 0])).toEqual([]);
});

test('a chat that is begun without a network is in the list until it goes out or is deleted, also after a new start', async () => {
  const list = await listOf('ibo');
  void list.start();
  await vi.waitFor(() => expect(list.loading.busy).toBe(false));
  const [person] = await fetchMembers('Meti');
  const opened = vi.mocked(navigator.push).mockClear();
  // Two sheets follow each other, first for the kind of chat and then for the person, so two
  // answers are queued in that order. The room is read from the last call that opened a screen.
  const begin = async (state: ChatListScreenState) => {
    vi.mocked(navigator.sheet).mockResolvedValueOnce('chat').mockResolvedValueOnce(person);
    await state.startNewChat();
    return opened.mock.lastCall?.[1]?.room as ChatRoom;
  };
  // Gives one entry for each row with this person's name: [] means that there is no row,
  // [undefined] a row in which nothing waits to be sent.
  const lines = (state: ChatListScreenState) =>
    state.shownRooms.flatMap((room) => (room.title === person?.name ? [state.unsentIn(room)?.text] : []));
  vi.stubGlobal('fetch', () => Promise.reject(new TypeError('No connection')));
  const room = await begin(list);
  // Opening a chat is not enough for a row; it takes a message.
  expect(lines(list)).toEqual([]);
  outbox.send({ room, text: 'Meti?' });
  await vi.waitFor(() => expect(lines(list)).toEqual(['Meti?']));
  // Deleting asks once more, so both the sheet and the question need an answer.
  vi.mocked(navigator.sheet).mockResolvedValueOnce('delete');
  vi.mocked(ask).mockResolvedValueOnce(true);
  await list.showRoomActions(room.id);
  // The waiting message goes with its chat; otherwise it would still be sent later.
  expect([lines(list), outbox.messagesOf(room)]).toEqual([[], []]);
  outbox.send({ room, text: 'Akkam?' });
  list.page.closed();

  // A second list on a new page stands for the new start.
  const again = createState(ChatListScreenState, new Page({}));
  void again.start();
  await vi.waitFor(() => expect(lines(again)).toEqual(['Akkam?']));
  // Beginning with the same person again has to lead to the same room, not to a second one beside
  // it.
  expect(await begin(again)).toMatchObject({ id: room.id });
  outbox.send({ room, text: 'Nagaa?' });
  // Both messages must have failed before the network returns. A first try still under way could
  // otherwise get through and hide that nothing is sent again.
  await vi.waitFor(() => expect(outbox.messagesOf(room).every(({ failed }) => failed)).toBe(true));
  vi.unstubAllGlobals();
  await fetchMembers(); // it gets through
  // The test calls no retry: the messages have to go out by themselves. The row stays, now without
  // an unsent text.
  await vi.waitFor(() => expect(lines(again)).toEqual([undefined]));
  await vi.waitFor(() => expect(outbox.messagesOf(room)).toEqual([]));
  const { id } = await begin(again);
  // The server must have both, in the order in which they were written.
  expect((await fetchMessages(id)).messages.map(({ text }) => text)).toEqual(['Akkam?', 'Nagaa?']);
  await again.reloadChatList();
  expect(lines(again)).toEqual([undefined]);
  again.page.closed();
});

test('of several chats that could not be archived each comes back', async () => {
  const list = await listOf('leader');
  await list.start();
  const before = list.rooms.map(({ id }) => id);
  // Two sheets open in this test, so the answer is not queued for one call only.
  vi.mocked(navigator.sheet).mockResolvedValue('archive');
  vi.stubGlobal('fetch', () => Promise.reject(new TypeError('No connection')));
  // Both fail at the same time. Bringing one back must not lose the other or change the order,
  // which is why all ids are compared.
  await Promise.all(before.slice(0, 2).map(list.showRoomActions));
  vi.unstubAllGlobals();
  expect(list.rooms.map(({ id }) => id)).toEqual(before);
  list.page.closed();
});

test('whom the member may write to is known without a network, also after a chat was begun', async () => {
  await login('leader', 'demo1234');
  const people = new People(new Page({}));
  await people.start();
  // Beginning a chat with the first person must not take them out of what the phone keeps.
  await openDirectRoom(people.members[0]?.id ?? 0);
  // Fetch can't get through to port 1, so each request fails as it would without a network.
  apiClient.base = 'http://127.0.0.1:1/api';
  const again = new People(new Page({}));
  void again.start();
  await vi.waitFor(() => expect(again.shown).toEqual(people.shown));
  expect(again.shown.length).toBeGreaterThan(1);
  apiClient.base = `${address}/api`;
});

test('whoever loses the network before the chats were ever opened finds them all the same, one member after the other', async () => {
  // The second member uses the same phone, where nothing of the first may stand in for their own
  // chats.
  for (const who of ['leader', 'ibo']) {
    await login(who, 'demo1234');
    await logout(); // nothing is on this phone
    await login(who, 'demo1234');
    // The callback tells whether to go on: 1 > 0 lets the first part through, 0 > 0 stops before
    // the next.
    let parts = 1;
    await fetchFirstChats(() => parts-- > 0); // the first start ends after the list
    // The second run has to finish what the first left, and true says that it did.
    expect(await fetchFirstChats(() => true)).toBe(true);
    apiClient.base = 'http://127.0.0.1:1/api';
    const list = createState(ChatListScreenState, new Page({}));
    void list.start();
    await vi.waitFor(() => expect(list.rooms).not.toEqual([]));
    const newest = list.rooms.slice(0, 5);
    // Collects those of the first five rooms that have no message on the phone; there must be
    // none.
    expect(newest.filter(({ id }) => !knownPage(id)?.messages.length)).toEqual([]);
    // The archived chats are kept under 1. Where the list counts none, it is also fine that
    // nothing is kept.
    expect(lists.atOnce(1)?.rooms.length ?? 0).toBe(list.archivedCount);
    const people = new People(new Page({}));
    void people.start();
    await vi.waitFor(() => expect(people.shown).not.toEqual([]));
    list.page.closed();
    // This has to happen inside the loop, as the next member's login needs the server.
    apiClient.base = `${address}/api`;
  }
});

test('what was read without a network is no longer new when there is one again', async () => {
  const list = await listOf('trainee');
  const room = list.rooms.find(({ unread }) => unread) as ChatRoom;
  // Brings the room's messages to the phone while there is still a network, so that the chat can
  // open without one.
  await fetchAhead([room], () => true);
  apiClient.base = 'http://127.0.0.1:1/api';
  const chat = createState(ChatRoomScreenState, new Page({ room }));
  void chat.start();
  // Reading leaves one save that the server has not answered. The wait may take 5000 ms instead of
  // the usual 1000.
  await vi.waitFor(() => expect(unanswered.left).toHaveLength(1), 5000);
  chat.page.closed();
  apiClient.base = `${address}/api`;
  await sendLeft();
  // Asks the server and not the list on the phone, as the number there could be 0 without anything
  // having been sent.
  expect((await fetchRoom(room.id))?.unread).toBe(0);
});

test('what a page has kept stays when an answer arrives that was asked for before', async () => {
  await login('leader', 'demo1234');
  const listWith = (archivedCount: number) => ({ rooms: [], archivedCount, archivedUnread: 0 });
  // Takes over the resolver of the open request, so the test decides when the answer arrives.
  let answer = (_: RoomList) => {};
  const older = lists.fetch(() => new Promise((resolve) => (answer = resolve)));
  // Kept while the request is still open: the 0 that arrives afterwards was asked for earlier and
  // must not replace the 7.
  await lists.keep(listWith(7));
  answer(listWith(0));
  await older;
  expect(lists.atOnce()?.archivedCount).toBe(7);
});

test('a history that was cleared from the list is gone from the phone, too, and from the other one when it looks', async () => {
  const list = await listOf('leader');
  // It takes a chat with a last message, or there would be no history to clear.
  const { id } = list.rooms.find(({ last_id, type }) => last_id && type === 'dm') as ChatRoom;
  const { messages, has_more: hasMore } = await fetchMessages(id);
  const page = { messages, hasMore, peerReadId: 0, memberReads: [] };
  // Without a page on the phone first, finding it empty later would prove nothing.
  await keepPage(id, page);
  vi.mocked(ask).mockResolvedValueOnce(true);
  vi.mocked(navigator.sheet).mockResolvedValueOnce('clear');
  await list.showRoomActions(id);
  await vi.waitFor(() => expect(knownPage(id)?.messages).toEqual([]));

  // Putting the old page back makes this the other phone, which learns of the clearing only from
  // the list and by fetching ahead.
  await keepPage(id, page);
  await list.reloadChatList();
  await fetchAhead(list.rooms, () => true);
  expect(knownPage(id)?.messages).toEqual([]);
});

test('a chat that was put away is known when somebody is written to without a network', async () => {
  const list = await listOf('leader');
  const { id, title } = list.rooms.find(({ type }) => type === 'dm') as ChatRoom;
  vi.mocked(navigator.sheet).mockResolvedValueOnce('archive');
  await list.showRoomActions(id);
  // Once archived, the chat is looked for in the list kept under 1.
  await vi.waitFor(() => expect(titles(lists.atOnce(1)?.rooms ?? [])).toContain(title));
  // Later tests look for a chat of two in the leader's list, so it is taken out of the archive
  // again.
  await setRoomFlag(id, 'archive', false);
});

test('what has waited for the network stays in its row once it is sent, also over an answer from before', async () => {
  const list = await listOf('leader');
  void list.start();
  await vi.waitFor(() => expect(list.loading.busy).toBe(false));
  const room = list.rooms.find(({ type }) => type === 'dm') as ChatRoom;
  const rowText = () => list.rooms.find(({ id }) => id === room.id)?.last_text;
  // The real fetch is held on to, because the second stub still calls it.
  const { fetch } = globalThis;
  vi.stubGlobal('fetch', () => Promise.reject(new TypeError('No connection')));
  outbox.send({ room, text: 'ደህና ዋሉ' });
  await vi.waitFor(() => expect(list.unsentIn(room)?.failed).toBe(true));
  const late: (() => void)[] = [];
  vi.stubGlobal('fetch', async (url: URL | string, request: RequestInit) => {
    const answer = await fetch(url, request);
    // The server has answered by now and only the arrival is delayed, so this list knows nothing
    // of the message sent next. Other requests pass.
    if (String(url).includes('action=list')) await new Promise<void>((go) => late.push(go));
    return answer;
  });
  const older = list.reloadChatList();
  await vi.waitFor(() => expect(late).not.toHaveLength(0));
  outbox.retry(list.unsentIn(room)?.client_id ?? '');
  // Nothing waits any more, so from here on the row's text has to come from the room itself.
  await vi.waitFor(() => expect(list.unsentIn(room)).toBeUndefined());
  expect(rowText()).toBe('ደህና ዋሉ');
  for (const arrive of late) arrive(); // on a slow machine the list has asked a second time by itself
  await older;
  // The late list still has the text from before the message and must not bring it back.
  expect(rowText()).toBe('ደህና ዋሉ');
  vi.unstubAllGlobals();
  list.page.closed();
});

test('an answer to an older search is dropped; without a network the phone looks through what it has', async () => {
  const list = await listOf('leader');
  const { fetch } = globalThis;
  const late: (() => void)[] = [];
  vi.stubGlobal('fetch', async (url: URL | string, request: RequestInit) => {
    const answer = await fetch(url, request);
    // Holds back the answer to the first search only; the second one overtakes it.
    if (String(url).includes('search=Cha')) await new Promise<void>((go) => late.push(go));
    return answer;
  });
  list.searchText = 'Cha';
  const older = list.reloadChatList();
  await vi.waitFor(() => expect(late).toHaveLength(1));
  list.searchText = 'ንስር';
  await list.reloadChatList();
  // The older answer arrives last, and the rooms found for the newer text must stay.
  late[0]?.();
  await older;
  vi.unstubAllGlobals();
  expect(titles(list.shownRooms)).toEqual(['ንስር ቡድን']);

  apiClient.base = 'http://127.0.0.1:1/api';
  list.search('chaltu');
  // Checked without waiting: the rooms on the phone have to answer at once, whatever the case of
  // the letters.
  expect(titles(list.shownRooms)).toEqual(['Chaltu Bekele']);
  apiClient.base = `${address}/api`;
  list.search('');
  list.page.closed();
});

test('the list is there at once when it opens again, for its member alone, until the logout', async () => {
  const list = await listOf('ibo');
  void list.start();
  await vi.waitFor(() => expect(list.loading.busy).toBe(false));
  list.page.closed();
  await vi.waitFor(async () => {
    // Neither started nor loaded, so what it shows can only be what was kept. A new one is made at
    // each try.
    const again = createState(ChatListScreenState, new Page({}));
    expect(titles(again.shownRooms)).toEqual(titles(list.shownRooms));
  });
  // The key holds the member's id, so it is put together before the logout.
  const key = `seen chats ${apiClient.currentUser?.id} 0`;
  await vi.waitFor(async () => expect(await sharedPreferences.get(key)).toBeDefined());
  await logout();
  expect(await sharedPreferences.get(key)).toBeUndefined();
  await login('trainee', 'demo1234');
  // Whoever logs in next on this phone begins with an empty list.
  expect(createState(ChatListScreenState, new Page({})).rooms).toEqual([]);
});

// The code may stand behind c=, which wins over a /g/ later in the link, or in the path, or alone
// with spaces and a dash. Text without a letter or digit gives no code.
test.each([
  ['https://example.org/join-group?c=ab12&x=/g/no', 'ab12'],
  ['https://example.org/g/Ab12?lang=am', 'Ab12'],
  ['  ab-12 ', 'ab12'],
  ['…', ''],
])('the code in "%s" is "%s"', (text, code) => expect(extractInviteCode(text)).toBe(code));

test('an invitation leads into its group until its link is renewed; an owner who leaves passes the group on', async () => {
  await login('ibo', 'demo1234');
  const owner = apiClient.currentUser?.id;
  const { group } = await postGroupAction('create', { title: 'Adama', member_ids: [] });
  const id = group?.id ?? 0;
  // With reset the group gets a new link, and the code of the one before stops working.
  const link = async (reset: boolean) =>
    (await postGroupAction('invite_link', { id, reset })).group?.invite_url.split('c=')[1] ?? '';
  const old = await link(false);
  const code = await link(true);

  await login('trainee', 'demo1234');
  let joined: ChatRoom | undefined;
  const sheet = (text: string) =>
    createState(JoinSheetState, new Page({ code: text, joined: (room?: ChatRoom) => void (joined = room) }));
  const gone = sheet(old);
  await gone.start();
  // The sheet with the old code offers no joining and shows an error instead.
  expect([gone.mayJoin, gone.saving.error !== '']).toEqual([false, true]);
  const invited = sheet(code);
  await invited.start();
  // Looking the invitation up does not join yet; that takes join().
  expect([invited.mayJoin, joined]).toEqual([true, undefined]);
  await invited.join();
  expect(joined?.id).toBe(id);
  // Who taps the link again only wants to go there.
  joined = undefined;
  await sheet(code).start();
  expect(joined).toMatchObject({ id });

  await login('ibo', 'demo1234');
  await leaveGroup(id);
  expect(await fetchRoom(id)).toBeUndefined();
  // Only ibo and the trainee were in the group, so whoever is left must now own it.
  const [heir] = await database.rows(sql`select member_id, role from chat_members where room_id = ${id}`);
  expect(heir).toMatchObject({ role: 'owner' });
  expect(heir?.member_id).not.toBe(owner);
});

test('a link is told by what stands behind it: a group opens in the app, a member keeps their page', async () => {
  // Without following the redirect, its status and target can be read from the answer.
  const follow = (name: string) => fetch(`${address}/g/${name}`, { redirect: 'manual' });
  expect((await follow('0123456789abcdef')).headers.get('location')).toBe('/join-group?c=0123456789abcdef');
  expect((await follow('ibo')).status).not.toBe(302);
});
