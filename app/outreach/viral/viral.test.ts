/*
 * Runs the states of the feed, the new post sheet and the comments against a test server with a
 * database, with the choosers, the player, sharing and the question replaced. The tests share that
 * database and build on each other in order: the first publishes 'Bigger day' with its film, the
 * fourth borrows that film, and the last deletes it. Lost connections are played by replacing
 * `fetch`, either after the server has done its work or before anything is sent.
 */
import { existsSync } from 'node:fs';
import { afterEach, expect, test, vi } from 'vitest';
import { dataPath } from '../../../server/core/settings';
import { sql } from '../../../server/core/sql';
import { startTestServer } from '../../../server/core/testServer';
import { apiClient } from '../../core/api';
import { setAppLanguage } from '../../core/language';
import { createState, Page } from '../../core/page';
import { login } from '../../core/session';
import { snack } from '../../core/snack';
import type { ViralPost } from '../../home/viral';
import { CommentsState } from './CommentsSheet';
import { NewPostState } from './NewPostSheet.state';
import { ViralFeedScreenState } from './ViralFeedScreen.state';

/**
 * Mocks are lifted above the imports, so what they read must be lifted as well. A test sets `file`
 * to decide what the choosers bring back.
 */
const picked = vi.hoisted(() => ({ file: undefined as File | undefined }));
vi.mock('../../core/choosePicture', () => ({ choosePicture: async () => picked.file }));
vi.mock('../../core/chooseFilm', () => ({ chooseFilm: async () => picked.file }));
// The feed makes a player and opens or closes it on starting; here that does nothing.
vi.mock('../../core/Player', () => ({
  Player: class {
    open() {}
    close() {}
  },
}));
const shareText = vi.hoisted(() => vi.fn(async () => 'shared'));
vi.mock('../../platform/sharing', () => ({ shareText, sharePicture: async () => false }));
vi.mock('../../core/ask', () => ({ ask: async () => true }));
// Puts `fetch` back even when a test fails before its own `mockRestore`.
afterEach(() => void vi.restoreAllMocks());

const { address, database, signIn } = await startTestServer();
apiClient.base = `${address}/api`;
setAppLanguage('en');

const photo = new File([Buffer.from('GIF89a\x02\0\x02\0', 'latin1')], 'a.gif');
/**
 * A short head and 2 ** 22 = 4,194,304 zero bytes; the whole size is compared with the served
 * length below.
 */
const film = new File([Buffer.from('\0\0\0\x18ftypmp42\0\0\0\0mp42isom', 'latin1'), new Uint8Array(2 ** 22)], 'a.mp4');

/**
 * Each call is a further opening with a state of its own, ready once the first page is read.
 */
async function openFeed() {
  const state = createState(ViralFeedScreenState, new Page({}));
  await state.start();
  return state;
}
const first = async () => (await openFeed()).shown as ViralPost;

/** The server does what it is asked, and the phone doesn't learn of it. */
function loseAnswers() {
  // Taken before the spy is set, or the replacement would call itself.
  const { fetch } = globalThis;
  return vi.spyOn(globalThis, 'fetch').mockImplementation(async (url, request) => {
    await fetch(url, request);
    throw new TypeError('No connection');
  });
}

test('a post comes with its photo or film or not at all, and once however often it was sent', async () => {
  await login('leader', 'demo1234');
  const before = (await openFeed()).list.total;
  const close = vi.fn();
  const sheet = createState(NewPostState, new Page({ sheet: new Page<object, true>({}, close) }));
  await sheet.submitNewPost();
  expect(sheet.saving.error).toBe('A title is needed');
  // The blanks and the ticket mark must not survive: the post is read back with 'Come!' as its
  // description and AB12 as its event code.
  Object.assign(sheet, { title: ' Big day ', description: 'Come! [[TKT:AB12]]', badge: 'WINNER' });
  await sheet.submitNewPost();
  expect(sheet.saving.error).toBe('A photo or video is needed');
  picked.file = new File(['no picture'], 'a.jpg');
  await sheet.pickViralPhoto();
  await sheet.submitNewPost();
  expect(sheet.saving.error).toContain('cannot be used here');
  expect((await openFeed()).list.total).toBe(before);

  // The first sending is stored though its answer is lost, so the sheet stays open. Sent again
  // with another title and a film, it must change that same post: the total grows by one, not two.
  picked.file = photo;
  await sheet.pickViralPhoto();
  const lost = loseAnswers();
  await sheet.submitNewPost();
  lost.mockRestore();
  expect(close).not.toHaveBeenCalled();
  sheet.title = 'Bigger day';
  picked.file = film;
  await sheet.pickFilm();
  await sheet.submitNewPost();
  expect(close).toHaveBeenCalledExactlyOnceWith(true);
  const { list, shown } = await openFeed();
  expect(list.total).toBe(before + 1);
  expect(shown).toMatchObject({ title: 'Bigger day', description: 'Come!', eventCode: 'AB12', badge: 'WINNER' });
  const { headers } = await fetch(shown?.mediaUrl ?? '');
  expect([headers.get('content-type'), headers.get('content-length')]).toEqual(['video/mp4', String(film.size)]);
  // Equal counts mean that no member was told twice. The message keeps the first title, as it went
  // out with the first sending.
  const told = await database.row(sql`
    select count(distinct member_id) as members, count(*) as times from notifications where message->>'am' = 'Big day'`);
  expect(told).toMatchObject({ members: told?.times, times: expect.any(Number) });
  // Nobody's phone rings for each post of a busy day.
  const next = createState(NewPostState, new Page({ sheet: new Page<object, true>({}, close) }));
  next.title = 'Next';
  await next.pickFilm();
  await next.submitNewPost();
  expect(close).toHaveBeenCalledTimes(2);
  // A select without columns still gives one row for each hit, so an empty list means no message.
  expect(await database.rows(sql`select from notifications where message->>'am' = 'Next'`)).toEqual([]);
});

test('members like and comment a post once, and read all of it page by page', async () => {
  await login('ibo', 'demo1234');
  const feed = await openFeed();
  const post = feed.shown as ViralPost;
  // The server stores this like, but the feed takes it back because no answer came.
  const lost = loseAnswers();
  await feed.react(post);
  expect([post.myReaction, post.likes]).toEqual([undefined, 0]);
  lost.mockRestore();
  // The second call returns at once while the first is on its way. The server already has the
  // like, so sending it again leaves the count at 1.
  await Promise.all([feed.react(post), feed.react(post)]);
  expect([post.myReaction, post.likes]).toEqual(['like', 1]);
  // Without an answer the feed opens with what it read last, into which `react` has written the
  // like.
  const away = loseAnswers();
  expect(await first()).toMatchObject({ myReaction: 'like', likes: 1 });
  away.mockRestore();
  expect(await first()).toMatchObject({ myReaction: 'like', likes: 1 });
  // Who leaves the feed before the answer finds it as they have left it, and also as it turns out.
  const unsent = vi.spyOn(globalThis, 'fetch').mockRejectedValue(new TypeError('No connection'));
  const ending = feed.react(post);
  const next = createState(ViralFeedScreenState, new Page({}));
  // Not awaited: the kept answer is shown at once, and its post is the very object that `react` is
  // changing. So the failure puts it back in both feeds.
  void next.start();
  expect(next.shown).toMatchObject({ myReaction: undefined, likes: 0 });
  await ending;
  expect(next.shown).toMatchObject({ myReaction: 'like', likes: 1 });
  unsent.mockRestore();

  const comments = createState(CommentsState, new Page({ post, sheet: new Page<object, void>({}) }));
  await comments.start();
  // A line of blanks sends nothing; otherwise the list below would hold more than one comment.
  comments.line.text = '  ';
  await comments.line.send();
  comments.line.text = 'Great! ';
  const gone = loseAnswers();
  await comments.line.send();
  expect(comments.line.text).toBe('Great! ');
  gone.mockRestore();
  await comments.line.send();
  await vi.waitFor(() => expect(comments.list.items).toMatchObject([{ content: 'Great!' }]));
  expect([comments.line.text, post.comments]).toEqual(['', 1]);
  // Other words after a lost answer are another one.
  comments.line.text = 'Grat';
  const unanswered = loseAnswers();
  await comments.line.send();
  unanswered.mockRestore();
  comments.line.text = 'Great again';
  await comments.line.send();
  await vi.waitFor(() => expect(comments.list.total).toBe(3));
  // Takes away 'Grat' and 'Great again'. 'Great!' stays, as it ends with an exclamation mark and
  // not with t.
  await database.rows(sql`delete from post_comments where content like 'Gr%t' or content = 'Great again'`);

  await database.rows(sql`
    insert into post_comments (post_id, author_id, content)
    select ${Number(post.id)}::int, id, n from members, generate_series(1, 70) n where id = ${apiClient.currentUser?.id}`);
  await comments.load();
  while (!comments.list.isWhole) await comments.list.loadMore();
  // The newest comes first. 70 numbers and 'Great!' make 71 different ones, so no page leaves out
  // a comment.
  const read = comments.list.items.map(({ content }) => content);
  expect([read[0], read.at(-1), new Set(read).size]).toEqual(['70', 'Great!', 71]);

  comments.line.text = 'One more';
  const sending = comments.line.send();
  // Typed while the first words are on their way: only what was sent may leave the line, and 'And'
  // stays.
  comments.line.text += ' And';
  await sending;
  expect(comments.line.text).toBe('And');
  await vi.waitFor(() => expect(comments.list.items[0]?.content).toBe('One more'));
  expect([comments.list.items.at(-1)?.content, comments.list.isWhole]).toEqual(['Great!', true]);
});

test('a long feed comes in pages, and what is read stays when others post or delete', async () => {
  await login('leader', 'demo1234');
  await database.rows(sql`insert into posts (title) select 'post ' || n from generate_series(1, 50) n`);
  const feed = await openFeed();
  expect(feed.list.items).toHaveLength(20);
  // 18 is beyond 20 - 4 = 16, so the next page is fetched.
  feed.show(18);
  await vi.waitFor(() => expect(feed.list.items).toHaveLength(39));
  const reads = feed.shown?.title;
  await database.rows(sql`insert into posts (title) values ('newer')`);
  await feed.list.load();
  // The new post on top moves the one being read from place 18 to 19.
  expect([feed.place, feed.shown?.title]).toEqual([19, reads]);

  const next = feed.list.items[20]?.title;
  await feed.deleteViralPost(feed.shown as ViralPost);
  expect([snack.message, feed.shown?.title]).toEqual(['✓ Deleted', next]);
  while (!feed.list.isWhole) await feed.list.loadMore();
  const [before, one, last] = feed.list.items.slice(-3) as ViralPost[];
  // With a post behind it, the deleted one gives way to that; the last one gives way to the post
  // before it.
  for (const [post, follows] of [
    [one, last],
    [last, before],
  ]) {
    feed.show(feed.list.items.findIndex(({ id }) => id === post?.id));
    await feed.deleteViralPost(feed.shown as ViralPost);
    expect(feed.shown?.id).toBe(follows?.id);
  }
  // Opening the feed again leads to the newest post, unlike the plain `load` above.
  await feed.page.openedAgain?.();
  expect(feed.shown?.title).toBe('newer');
});

test('members share an event with their own link, and it loses nothing with its post', async () => {
  await login('leader', 'demo1234');
  const media = (await database.row(sql`select media from posts where title = 'Bigger day'`))?.media;
  const event = await database.row(sql`
    update events set cover = null where id = (select min(id) from events) returning id, code`);
  const posted = await database.row(sql`
    insert into posts (title, media, description) values ('event', ${media}, ${`[[TKT:${event?.code}]]`}) returning id`);
  const feed = await openFeed();
  await feed.shareViralEvent(feed.shown as ViralPost);
  expect(shareText).toHaveBeenCalledExactlyOnceWith(expect.stringContaining(event?.code));

  await database.rows(sql`update events set cover = ${media} where id = ${event?.id}`);
  await (await signIn('leader')).post('/viral/delete.php', { id: posted?.id });
  // The file of a deleted post goes only after the answer, so looking at once would prove nothing.
  await new Promise((resolve) => setTimeout(resolve, 200));
  expect(existsSync(dataPath(media))).toBe(true);
  // Otherwise this event would still hold the film whose removal the next test waits for.
  await database.rows(sql`update events set cover = null`);
});

test('only leaders publish and delete, and a deleted post takes its film along', async () => {
  const [leader, ibo] = [await signIn('leader'), await signIn('ibo')];
  const film = await database.row(sql`select id, media from posts where title = 'Bigger day'`);
  const id = film?.id;
  for (const call of ['create', 'delete'])
    expect(await ibo.post(`/viral/${call}.php`, { id, title: 'x' })).toMatchObject({ status: 403 });
  expect(existsSync(dataPath(film?.media))).toBe(true);
  expect(await leader.post('/viral/delete.php', { id })).toMatchObject({ success: true });
  // Polled, because the answer comes before the file is gone.
  await expect.poll(() => existsSync(dataPath(film?.media))).toBe(false);
  expect(await ibo.post('/viral/react.php', { post_id: id, type: 'like' })).toMatchObject({ status: 404 });
  expect(await ibo.post('/viral/comment.php', { post_id: id, content: 'x' })).toMatchObject({ status: 404 });
});
