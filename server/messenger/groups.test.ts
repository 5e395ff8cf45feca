/*
 * Sends real requests to one started test server and compares the answers, the lines of the chats
 * and a few database rows. The small helpers at the top build the requests, and each test makes
 * its own groups with them. The five members and the database are shared by all tests, so a test
 * that blocks a member sets them back to active before it goes on. Inside a test the steps build
 * on each other: the lines expected at its end follow from the calls made before.
 */
import { readFileSync, rmSync } from 'node:fs';
import { basename } from 'node:path';
import { expect, inject, test } from 'vitest';
import type { Row } from '../core/database';
import { runDueJobs } from '../core/jobs';
import { dataPath } from '../core/settings';
import { sql } from '../core/sql';
import { startTestServer } from '../core/testServer';
import { passOnLeftGroups } from './groups';

const { address, database, signIn } = await startTestServer();
type Member = Awaited<ReturnType<typeof signIn>>;
/**
 * `Promise.all` keeps the order of its input, so the addresses have to stand in the same order as
 * the names on the left; note that `stranger` signs in as `leader2`. The cast turns the plain
 * array into a tuple.
 */
const [admin, leader, ibo, trainee, stranger] = (await Promise.all(
  ['admin', 'leader', 'ibo', 'trainee', 'leader2'].map((name) => signIn(`${name}@example.org`)),
)) as [Member, Member, Member, Member, Member];

const groups = '/messenger/groups.php';
const msgs = '/messenger/msgs.php';
/**
 * The answer carries both the HTTP status and the fields of the JSON, so a test can ask it for
 * `status` as well as for `success` or `group`.
 */
const act = (member: Member, action: string, body: Row) => member.post(groups, { action, ...body });
const info = async (member: Member, id: number): Promise<Row> =>
  (await member.get(`${groups}?action=info&id=${id}`)).group;
/**
 * Keeps the order in which the server lists the members, so comparing with it checks the sorting
 * (owner, admins, members, then by name) along with the roles.
 */
const rolesOf = (group: Row) => group.members.map((member: Row) => [member.id, member.group_role]);
/**
 * The leader is the caller, so they own the groups made here. `more` is spread last and can
 * replace the title.
 */
const create = async (members: Member[], more: Row = {}): Promise<number> =>
  (await act(leader, 'create', { title: 'ግሩፕ', member_ids: members.map(({ id }) => id), ...more })).group.id;
const say = (member: Member, room_id: number, text: string) =>
  member.post(msgs, { action: 'send', room_id, text, type: 'text' });
/**
 * Lines that the server writes itself, such as who joined, are messages too and come back here
 * among the written ones, oldest first.
 */
const linesOf = async (member: Member, id: number): Promise<string[]> =>
  (await member.get(`${msgs}?room_id=${id}`)).messages.map(({ text }: Row) => text);

test('members write to the people above and below them, and to those in a group with them', async () => {
  const people = async (member: Member): Promise<Row[]> => (await member.get('/messenger/members.php')).members;
  const [first, ...others] = await people(trainee);
  expect(first).toMatchObject({ id: leader.id, is_my_sponsor: true, is_my_leader: true });
  expect(others.map(({ id }) => id)).toContain(admin.id);
  expect(others.map(({ id }) => id)).not.toContain(stranger.id);
  expect((await people(admin)).length).toBeGreaterThan(50);

  // The two meet in a group; when it ends, so does their chat, which both can still read.
  const open = () => ibo.post('/messenger/rooms.php', { action: 'open', peer_id: stranger.id });
  // Refused while the two share no group; the very same call works once the admin has put both
  // into one.
  expect((await open()).status).toBe(403);
  const group = await act(admin, 'create', { title: 'ሁለቱ', member_ids: [ibo.id, stranger.id] });
  const { room } = await open();
  expect((await say(ibo, room.id, 'Hi')).success).toBe(true);
  await act(admin, 'close', { id: group.group.id });
  expect(await say(stranger, room.id, 'Hi')).toMatchObject({ status: 403, message: expect.stringMatching(/^🔒 /) });
  expect(await stranger.get(`${msgs}?room_id=${room.id}`)).toMatchObject({
    ...{ can_send: false, locked_reason: 'You can only message members of your team' },
    messages: [{ text: 'Hi' }],
  });
  // Now two reasons apply at once, no common group and a blocked account. The account is the one
  // that is told.
  await database.rows(sql`update members set status = 'blocked' where id = ${ibo.id}`);
  expect((await stranger.get(`${msgs}?room_id=${room.id}`)).locked_reason).toBe("This member's account is closed");
  await database.rows(sql`update members set status = 'active' where id = ${ibo.id}`);
});

test('a group has roles: what each may do is the same for every call', async () => {
  // The stranger is asked for but is out of the leader's reach, so they are left out and the group
  // starts with three members.
  const id = await create([ibo, trainee, stranger]);
  const message_id = (await say(leader, id, 'Pinned')).data.id;
  expect(rolesOf(await info(ibo, id))).toEqual([
    [leader.id, 'owner'],
    [trainee.id, 'member'],
    [ibo.id, 'member'],
  ]);
  // What an admin may do as well as the owner. The list runs from top to bottom further down, so
  // `add` has to stand before `remove`: the admin must be in the group to be taken out of it.
  const managing: [string, Row][] = [
    ['update', { title: 'New name' }],
    ['update', { post_policy: 'admins' }],
    ['pin', { message_id }],
    ['invite_link', {}],
    ['add', { user_ids: [admin.id] }],
    ['remove', { user_id: admin.id }],
  ];
  // Kept for the owner. The trainee is made an admin before an admin tries these, since a plain
  // member could be removed by any admin.
  const owning: [string, Row][] = [
    ['set_role', { user_id: trainee.id, role: 'admin' }],
    ['remove', { user_id: trainee.id }],
  ];
  // A plain member is refused with 403, while somebody outside gets 404, as if there were no such
  // group. The action stands beside the status so that a failed comparison shows which call it
  // was.
  for (const [action, body] of [...managing, ...owning, ['close', {}] as [string, Row]])
    for (const [member, status] of [
      [ibo, 403],
      [stranger, 404],
    ] as const)
      expect([action, (await act(member, action, { id, ...body })).status]).toEqual([action, status]);
  expect((await ibo.post('/messenger/group_photo.php', { id, remove: true })).status).toBe(403);

  for (const user_id of [ibo.id, trainee.id]) await act(leader, 'set_role', { id, user_id, role: 'admin' });
  for (const [action, body] of managing)
    expect([action, (await act(ibo, action, { id, ...body })).success]).toEqual([action, true]);
  // Removing the leader fails for the same reason as removing the trainee: the role of the other
  // is not `member`, and the caller is not the owner.
  for (const [action, body] of [...owning, ['remove', { user_id: leader.id }] as [string, Row]])
    expect([action, (await act(ibo, action, { id, ...body })).status]).toEqual([action, 403]);

  // Back to a plain member, the trainee gets an empty `invite_url` although a link was made a
  // moment ago. The count is 3 because the admin was added and removed again.
  await act(leader, 'set_role', { id, user_id: trainee.id, role: 'member' });
  expect(await info(trainee, id)).toMatchObject({
    ...{ title: 'New name', my_role: 'member', is_admin: false, invite_url: '', member_count: 3, online_count: 3 },
    pinned: { id: message_id, text: 'Pinned' },
  });
  // The policy was changed to `admins` by the loop above. It stops messages but not reactions.
  expect((await say(trainee, id, 'May I?')).message).toBe('🔒 Only admins write here');
  expect((await trainee.post(msgs, { action: 'react', id: message_id, emoji: '👍' })).success).toBe(true);
  expect((await act(leader, 'update', { id, title: ' ' })).status).toBe(400);
  // Refused calls leave no line, nor do the new policy, the changed roles and the link. The
  // stranger who was left out is not named among those added.
  expect(await linesOf(leader, id)).toEqual([
    ...['ሰላማዊት ተስፋዬ created the group', 'ሰላማዊት ተስፋዬ added ዳዊት አለሙ, Chaltu Bekele', 'Pinned'],
    ...['ዳዊት አለሙ named the group “New name”', 'ዳዊት አለሙ pinned a message 📌'],
    ...['ዳዊት አለሙ added ዘነበች ሙሉጌታ', 'ዳዊት አለሙ removed ዘነበች ሙሉጌታ'],
  ]);
});

test('a link leads into the group of the own team, until it is replaced', async () => {
  // Nobody but the owner is in it, hence the `member_count` of 1 in the preview.
  const id = await create([], { description: 'About' });
  const codeOf = async (body: Row = {}) =>
    new URL((await act(leader, 'invite_link', { id, ...body })).group.invite_url).searchParams.get('c');
  const code = await codeOf();
  // Asking again without `reset` must not make a new code, or links already handed out would stop
  // working.
  expect(await codeOf()).toBe(code);
  const preview = (member: Member) => member.get(`${groups}?action=preview&code=${code}`);
  const group = { title: 'ግሩፕ', description: 'About', member_count: 1 };
  // `toEqual` allows no further fields, so this also checks that the preview does not give away
  // the id of the group.
  expect((await preview(ibo)).group).toEqual({ ...group, can_join: true, is_member: false });
  expect((await preview(stranger)).group).toMatchObject({ can_join: false });
  // Knowing the code is not enough: the owner has to be within the stranger's reach.
  expect((await act(stranger, 'join', { code })).status).toBe(403);
  const { data: older } = await say(leader, id, 'Before');
  // The second join finds them inside already and answers the same, but adds no second line about
  // it, as the count of 1 below shows.
  for (let twice = 0; twice < 2; twice++) expect((await act(ibo, 'join', { code })).group).toEqual({ id });
  expect((await ibo.get(`/messenger/rooms.php?action=get&id=${id}`)).room.unread).toBe(0);
  // `Before` was written before they joined, so they don't count among those who have seen it.
  expect((await leader.get(`${msgs}?action=seen&id=${older.id}`)).users).toEqual([]);
  expect((await linesOf(ibo, id)).filter((line) => /joined/.test(line))).toHaveLength(1);

  await act(leader, 'remove', { id, user_id: ibo.id });
  // The code still works for others; to somebody who was removed it looks like a dead link.
  expect((await act(ibo, 'join', { code })).status).toBe(404);
  // Being added by hand lifts the removal. Leaving by oneself does not bring it back, so the link
  // works again afterwards.
  await act(leader, 'add', { id, user_ids: [ibo.id] });
  await act(ibo, 'leave', { id });
  expect((await act(ibo, 'join', { code })).group).toEqual({ id });
  await codeOf({ reset: true });
  expect((await act(trainee, 'join', { code })).status).toBe(404);
});

// Runs only if the test run provides `postgres`, because other calls have to wait here for a row
// that an open transaction holds.
test.skipIf(!inject('postgres'))(
  'who calls at the moment of their removal, or forwards what is being deleted, is late',
  async () => {
    const id = await create([ibo]);
    const { invite_url } = (await act(leader, 'invite_link', { id })).group;
    const { data: message } = await say(ibo, id, 'Not for others');
    const other = await create([ibo]);
    // The promises are handed out inside an object and awaited after the commit. Awaiting them in
    // the transaction would never end: the join waits for the row that is locked here.
    const { calls } = await database.transaction(async (db) => {
      await db.rows(sql`select from chat_rooms where id = ${id} for update`);
      const joins = act(ibo, 'join', { code: new URL(invite_url).searchParams.get('c') });
      const forwards = leader.post(msgs, { action: 'forward', id: message.id, room_ids: [other] });
      // Leaves both calls time to arrive while the row is still held. Had they started after the
      // commit, they would simply meet the finished state.
      await new Promise((resolve) => setTimeout(resolve, 500));
      // This and the next statement do by hand what the `remove` call does: take the member out
      // and note them as removed.
      await db.rows(sql`delete from chat_members where room_id = ${id} and member_id = ${ibo.id}`);
      await db.rows(sql`update chat_rooms set removed = array[${ibo.id}::int] where id = ${id}`);
      await db.rows(sql`update chat_messages set type = 'deleted', text = '' where id = ${message.id}`);
      return { calls: [joins, forwards] };
    });
    // In the order of the calls: the join finds the member removed and the forward finds the
    // message deleted, although both were sent before either had happened.
    expect((await Promise.all(calls)).map(({ status }) => status)).toEqual([404, 400]);
  },
);

test('an owner who leaves passes the group on, and the last one closes it', async () => {
  const id = await create([ibo, trainee]);
  for (const { id: user_id } of [ibo, trainee]) await act(leader, 'set_role', { id, user_id, role: 'admin' });
  const become = (status: string) => database.rows(sql`update members set status = ${status} where id = ${ibo.id}`);
  // Both who stay are admins, so the block decides: it is compared before anything else and puts
  // ibo behind the trainee. It is lifted afterwards so that ibo can ask for the group.
  await become('blocked');
  await act(leader, 'leave', { id });
  await become('active');
  expect((await leader.get(`${msgs}?room_id=${id}`)).status).toBe(404);
  expect(rolesOf(await info(ibo, id))).toEqual([
    [trainee.id, 'owner'],
    [ibo.id, 'admin'],
  ]);
  // The trainee goes first, as owner, and so hands the group to ibo, who is then the last one in
  // it and closes it by leaving.
  for (const member of [trainee, ibo]) expect((await act(member, 'leave', { id })).success).toBe(true);
  expect((await ibo.get(`${groups}?action=info&id=${id}`)).status).toBe(404);
});

test('a group whose owner was blocked goes to who has been there longest, and the owner helps when they are back', async () => {
  const id = await create([trainee, ibo], { post_policy: 'admins' });
  const become = (status: string) => database.rows(sql`update members set status = ${status} where id = ${leader.id}`);
  await become('blocked');
  // Called directly instead of waiting for its turn as a job. The leader has to be blocked while
  // it runs, since it looks for blocked owners.
  await passOnLeftGroups(database);
  await become('active');
  expect(rolesOf(await info(ibo, id))).toEqual([
    [ibo.id, 'owner'],
    [leader.id, 'admin'],
    [trainee.id, 'member'],
  ]);
  // The line is there although only admins may write in this group: the policy does not hold back
  // what the server itself notes.
  expect((await linesOf(trainee, id)).at(-1)).toBe('ዳዊት አለሙ is now the owner of the group');
});

test('a file is there for those who can see its message, in parts as well, and gone with it', async () => {
  const id = await create([ibo]);
  const upload = async (member: Member, type: string, content: BlobPart, name: string): Promise<Row> => {
    const form = new FormData();
    form.set('media_type', type);
    form.set('media', new Blob([content]), name);
    // No content type is set: `fetch` adds it for a form, together with the boundary that
    // separates the parts.
    const headers = { authorization: `Bearer ${member.token}` };
    const response = await fetch(`${address}/api/v1/messenger/media.php`, { method: 'POST', headers, body: form });
    return (await response.json()) as Row;
  };
  // A misleading `file_name` goes along with each message. The server keeps the name from the
  // upload, as the comparison below shows.
  const send = (member: Member, media_path: string, type = 'file', room_id = id) =>
    member.post(msgs, { action: 'send', room_id, type, media_path, text: '', file_name: '../x.html' });
  expect((await upload(leader, 'image', 'plain', 'a.txt')).success).toBe(false);
  const { path } = await upload(leader, 'file', '0123456789', 'ዕቅድ.txt');
  // Three refusals: a path that somebody else uploaded, a file sent as an image, and a path that
  // never came from an upload.
  for (const answer of [await send(ibo, path), await send(leader, path, 'image'), await send(leader, '/etc/passwd')])
    expect(answer.status).toBe(400);
  const message = (await send(leader, path)).data;
  expect(message).toMatchObject({ has_media: true, file_name: 'ዕቅድ.txt', file_size: 10 });

  const at = `${address}/api/v1/messenger/media.php`;
  const read = async (member: Member, message_id: number, headers: Record<string, string> = {}) => {
    const response = await fetch(`${at}?m=${message_id}`, { headers: { ...headers, cookie: `files=${member.token}` } });
    return [response.status, response.ok ? await response.text() : ''];
  };
  // Both ends of a range count, so bytes 2 to 4 of `0123456789` are the three characters `234`.
  expect(await read(ibo, message.id, { range: 'bytes=2-4' })).toEqual([206, '234']);
  expect((await read(trainee, message.id))[0]).toBe(404);
  // The link is fetched with neither cookie nor header, so it has to carry the permission in
  // itself. It still ends with the message, see below.
  const { url } = await ibo.get(`/messenger/media.php?action=link&m=${message.id}`);
  expect(await (await fetch(url)).text()).toBe('0123456789');

  const photo = readFileSync('server/home/pictures/family.webp');
  const shown = (await send(leader, (await upload(leader, 'image', photo, 'a.webp')).path, 'image')).data;
  // A WebP file begins with `RIFF` and four bytes of size, so its own mark stands in bytes 8 to
  // 11.
  expect(Buffer.from(shown.first_look, 'base64').toString('latin1', 8, 12)).toBe('WEBP');
  // Base64 makes four characters of three bytes, so fewer than 300 characters means less than 225
  // bytes of picture.
  expect(shown.first_look.length).toBeLessThan(300);

  // Photos from before get theirs later, unless they can't be read.
  const lost = basename((await upload(leader, 'image', photo, 'b.webp')).path);
  // Stored files lie in folders named after the first two characters of their name. With the file
  // gone, its row is left without anything to read.
  rmSync(dataPath('private', lost.slice(0, 2), lost));
  await database.rows(sql`update files set first_look = '' where file_name in ('a.webp', 'b.webp')`);
  await runDueJobs(database); // notes when each is due
  // Brings the job forward, so that the second run does the work instead of leaving it for its
  // proper time.
  await database.rows(sql`update jobs set due_at = now() where name like '%first look'`);
  await runDueJobs(database);
  const looks = await database.rows(sql`
    select first_look from files where file_name in ('a.webp', 'b.webp') order by file_name`);
  expect(looks).toEqual([{ first_look: shown.first_look }, { first_look: null }]);
  const sizes = await Promise.all(
    ['', '&thumb=1'].map(async (how) => {
      const answer = await fetch(`${at}?m=${shown.id}${how}&t=${ibo.token}`); // as apps from before ask
      return (await answer.arrayBuffer()).byteLength;
    }),
  );
  // Without `thumb` the photo comes back at its full length; with it, smaller than half, but still
  // more than 1000 bytes, so not an empty or broken answer.
  expect(sizes).toEqual([photo.length, expect.toSatisfy((small: number) => small > 1000 && small < photo.length / 2)]);

  // What was forwarded has the same file, which stays as long as one message holds it.
  const other = await create([trainee]);
  await leader.post(msgs, { action: 'forward', id: message.id, room_ids: [other] });
  const copy = (await trainee.get(`${msgs}?room_id=${other}`)).messages.at(-1);
  // Takes the message from everybody in the first group. The file must survive that, as the copy
  // in the other group still holds it.
  await leader.post(msgs, { action: 'delete', id: message.id, for_all: true });
  expect((await read(ibo, message.id))[0]).toBe(404);
  expect((await fetch(url)).status).toBe(404);
  expect(await read(trainee, copy.id)).toEqual([200, '0123456789']);
  // Closing the group removes the last message with this file, and then not even the leader who
  // uploaded it gets it by its path.
  await act(leader, 'close', { id: other });
  expect((await fetch(`${address}${path}?t=${leader.token}`)).status).toBe(404);
});
