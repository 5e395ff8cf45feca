/*
 * Plays voice rooms through on a started test server, checking both what the requests answer and
 * what an open media connection is told. Each test makes its own group with newGroup, acts in it
 * as different callers, and listens with hear. Changes reach the media server after the answer, so
 * they are polled for. The server, the database and the four accounts are shared, and some steps
 * touch whole tables, so the tests rely on running in order and on earlier rooms having ended.
 */
import { SignalResponse } from '@livekit/protocol';
import { expect, test } from 'vitest';
import { WebSocket } from 'ws';
import type { Row } from '../../core/database';
import { sql } from '../../core/sql';
import { startPushService } from '../../core/testPhones';
import { type Caller, startTestServer } from '../../core/testServer';
import { endForsakenVoiceRooms } from './voice';

const { address, database, signIn, guestWith } = await startTestServer();
type Member = Awaited<ReturnType<typeof signIn>>;
/**
 * The stranger has an account but is never put into a group here. The last test blocks ibo, so
 * whatever needs that account has to run before it.
 */
const [leader, ibo, trainee, stranger] = (await Promise.all(
  ['leader', 'ibo', 'trainee', 'leader2'].map((name) => signIn(`${name}@example.org`)),
)) as [Member, Member, Member, Member];

const path = '/messenger/voice.php';

/** A group of the leader's with the IBO and the trainee, and what is done in its voice room. */
async function newGroup() {
  const { group } = await leader.post('/messenger/groups.php', {
    action: 'create',
    title: 'Voices',
    member_ids: [ibo.id, trainee.id],
  });
  const act = (who: Caller, action: string, more: Row = {}) =>
    who.post(path, { action, room_id: group.id, ...more }) as Promise<Row>;
  // Asks without joining, so the one who asks is not counted among those in the room.
  const banner = async (who: Caller) => (await who.get(`${path}?room_id=${group.id}`)).voice;
  const start = (title = '') => act(leader, 'start', { title });
  return { id: group.id as number, act, banner, start };
}

/** What the media server says to whoever comes with this token: whether they may speak, until it shuts them out. */
function hear({ token }: Row) {
  // Undefined means that no word about this person has come yet, which the tests use to tell
  // "never let in" from "in, but may not speak".
  const heard = { speaks: undefined as boolean | undefined, isOut: false };
  const socket = new WebSocket(`${address.replace('http', 'ws')}/rtc?access_token=${token}`);
  // The middle part of the token is its payload, and sub holds the identity by which the media
  // server names this person.
  const me = JSON.parse(Buffer.from(token.split('.')[1], 'base64url').toString()).sub;
  socket.on('message', (bytes: Buffer) => {
    const { case: kind, value } = SignalResponse.fromBinary(new Uint8Array(bytes)).message;
    // A join message brings the caller's own entry, while an update lists whoever has changed, so
    // other people's entries have to be passed over.
    const people = kind === 'join' ? [value.participant] : kind === 'update' ? value.participants : [];
    for (const person of people) if (person?.identity === me) heard.speaks = person?.permission?.canPublish;
  });
  // A refused handshake raises an error event, which would be thrown if nobody listened. The close
  // that follows is what sets isOut.
  socket.on('error', () => {});
  socket.on('close', () => (heard.isOut = true));
  return heard;
}

test('a member listens, raises a hand, gets the word and loses it: at the media server, too', async () => {
  const { id, act, banner, start } = await newGroup();
  expect((await act(ibo, 'join')).status).toBe(409);
  expect((await act(ibo, 'start')).status).toBe(403);
  const phone = (await startPushService()).phone('/phone');
  // Registered before the start, since that is when the phones are called.
  await ibo.post('/notifications/register_token.php', { token: phone.token });
  expect(await start('Plan')).toMatchObject({ voice: { active: true, can_speak: true, title: 'Plan' } });
  // Another tap, or a lost answer: the same room, and nobody is called twice.
  expect((await start('Other')).voice).toMatchObject({ title: 'Plan', group_title: 'Voices', mic_policy: 'admins' });
  // The array has to match in length too, so the second start must not have added another call.
  await expect.poll(() => phone.read()).toMatchObject([{ type: 'voice_chat', link_id: id, title: 'Voices' }]);
  const joined = await act(ibo, 'join');
  expect(joined.voice).toMatchObject({ can_speak: false, is_admin: false, my_hand: false });
  // The two are the leader, who is in by starting, and ibo; the trainee only looks.
  expect(await banner(trainee)).toEqual({ active: true, title: 'Plan', count: 2 });
  const media = hear(joined);
  await expect.poll(() => media.speaks).toBe(false);

  expect((await act(ibo, 'hand', { up: true })).voice.my_hand).toBe(true);
  expect((await act(leader, 'ping')).voice.hands).toEqual([{ id: ibo.id, name: 'ዳዊት አለሙ' }]);
  expect((await act(ibo, 'allow', { user_id: ibo.id, speak: true })).status).toBe(403);
  const allowed = await act(leader, 'allow', { user_id: ibo.id, speak: true });
  // Giving the word also takes the hand down.
  expect(allowed.voice).toMatchObject({
    hands: [],
    participants: [{ id: leader.id }, { id: ibo.id, can_speak: true }],
  });
  // The open connection hears of the change without joining again.
  await expect.poll(() => media.speaks).toBe(true);
  // Taken while ibo has the word, to be used after it is withdrawn.
  const token = await act(ibo, 'join');
  await act(leader, 'allow', { user_id: ibo.id, speak: false });
  await expect.poll(() => media.speaks).toBe(false);
  expect((await act(ibo, 'ping')).voice.can_speak).toBe(false);
  // What was given out with the word does not bring it back.
  const again = hear(token);
  await expect.poll(() => again.speaks).toBe(false);

  await act(leader, 'policy', { mic_policy: 'open' });
  await expect.poll(() => again.speaks).toBe(true);
  expect((await act(trainee, 'join')).voice.can_speak).toBe(true);
  await act(leader, 'policy', { mic_policy: 'admins' });
  await expect.poll(() => again.speaks).toBe(false);
  // The stricter policy does not silence the leader, because placesOf lets admins speak whatever
  // their own can_speak says.
  expect((await act(leader, 'ping')).voice.can_speak).toBe(true);

  expect((await act(ibo, 'end')).status).toBe(403);
  await act(leader, 'end');
  await expect.poll(() => again.isOut).toBe(true);
  expect((await act(ibo, 'ping')).voice).toEqual({ active: false });
  const late = hear(token);
  await expect.poll(() => late.isOut).toBe(true);
  // Means something only after the close: the token from before the end was turned away without a
  // join message.
  expect(late.speaks).toBeUndefined();
});

test('what changes in the group holds in its voice room', async () => {
  const { id, act, start } = await newGroup();
  await start();
  const media = hear(await act(ibo, 'join'));
  await expect.poll(() => media.speaks).toBe(false);
  await leader.post('/messenger/groups.php', { action: 'set_role', id, user_id: ibo.id, role: 'admin' });
  // The new role alone gives the word, as placesOf counts any role but 'member' as admin.
  await expect.poll(() => media.speaks).toBe(true);
  await leader.post('/messenger/groups.php', { action: 'remove', id, user_id: ibo.id });
  // Removal from the group deletes the place, so tellMedia finds no rights for "u" plus the id and
  // puts the person out.
  await expect.poll(() => media.isOut).toBe(true);
  expect((await act(ibo, 'ping')).voice).toEqual({ active: false });
  expect((await act(ibo, 'join')).status).toBe(409);
  // Unless a link brings them back.
  const { url } = await act(leader, 'guest_link', { max_uses: 1, can_speak: true });
  // No name is sent, as an account brings its own.
  await ibo.post(path, { action: 'guest', code: new URL(url).searchParams.get('code') });
  // Speaking now comes from the link; the admin role went with the membership.
  expect((await act(ibo, 'join')).voice).toMatchObject({ can_speak: true, is_admin: false });
  const left = hear(await act(trainee, 'join'));
  await expect.poll(() => left.speaks).toBe(false);
  await leader.post('/messenger/groups.php', { action: 'close', id });
  await expect.poll(() => left.isOut).toBe(true);
});

test('guests come in by a link, as many as it is for and as long as the room runs', async () => {
  const { id, act, start } = await newGroup();
  expect((await act(leader, 'guest_link', { max_uses: 1 })).status).toBe(409);
  await start('Coaching');
  expect((await act(ibo, 'guest_link', { max_uses: 1 })).status).toBe(403);
  const made = await act(leader, 'guest_link', { max_uses: 1, can_speak: true, label: 'Coach' });
  expect(made.links).toMatchObject([{ url: made.url, label: 'Coach', uses: 0, max_uses: 1, can_speak: true }]);
  const code = new URL(made.url).searchParams.get('code') as string;

  const [coach, other] = [guestWith('coach'), guestWith('other')];
  const lookAt = (who: Caller) => who.get(`${path}?action=guest&code=${code}`);
  const enter = (who: Caller, name = 'Coach') => who.post(path, { action: 'guest', code, name }) as Promise<Row>;
  expect((await lookAt(coach)).voice).toMatchObject({ title: 'Coaching', group_title: 'Voices', is_in: false });
  // Refused before anything is stored, so the single use is still there for the next try.
  expect((await enter(coach, '')).status).toBe(400);
  // The answer may get lost: the same phone is the same guest, by the last name.
  const answers = [await enter(coach, 'Koach'), ...(await Promise.all([enter(coach), enter(coach)]))];
  // The last two were sent at once. They wait for each other at the link's row, and each finds the
  // guest already in.
  expect(answers.map(({ status }) => status)).toEqual([200, 200, 200]);
  expect((await lookAt(coach)).voice.is_in).toBe(true);
  // For another phone the link is full, whether it only looks or tries to enter.
  expect([(await lookAt(other)).status, (await enter(other)).status]).toEqual([409, 409]);
  expect((await act(other, 'join')).status).toBe(409);

  const joined = await act(coach, 'join');
  expect(joined.voice).toMatchObject({ can_speak: true, is_admin: false });
  const media = hear(joined);
  await expect.poll(() => media.speaks).toBe(true);
  const [, guest] = (await act(leader, 'ping')).voice.participants;
  // The later name has replaced "Koach" from the first try.
  expect(guest).toMatchObject({ name: 'Coach', guest_id: expect.any(Number) });
  // Guests have no member id, so they are addressed by the id of their place.
  await act(leader, 'allow', { guest_id: guest.guest_id, speak: false });
  await expect.poll(() => media.speaks).toBe(false);
  expect((await coach.get(`${path}?action=guest_links&room_id=${id}`)).status).toBe(401);
  // Three successful entries from one phone are still one use.
  expect((await leader.get(`${path}?action=guest_links&room_id=${id}`)).links).toMatchObject([{ uses: 1 }]);

  // A member of another team comes in with the own name; a member of the group needs no link.
  const { url } = await act(leader, 'guest_link', { max_uses: 1 });
  const second = { action: 'guest', code: new URL(url).searchParams.get('code') };
  // A member of the group counts as in already, so this spends nothing and leaves the only use for
  // the stranger.
  await trainee.post(path, second);
  await stranger.post(path, second);
  expect((await act(stranger, 'join')).voice.can_speak).toBe(false);

  // Lists come newest first; with the first link revoked, the second is what remains. Its single
  // use is the stranger's.
  const [newest] = (await act(leader, 'guest_revoke', { link_id: made.links[0].id })).links;
  expect(newest).toMatchObject({ uses: 1, max_uses: 1, can_speak: false });
  await expect.poll(() => media.isOut).toBe(true);
  expect((await act(coach, 'ping')).voice).toEqual({ active: false });

  const last = hear(await act(stranger, 'join'));
  await expect.poll(() => last.speaks).toBe(false);
  await act(leader, 'leave');
  // Once the leader leaves, only somebody who came by a link remains, and the room ends.
  await expect.poll(() => last.isOut).toBe(true);
  expect((await stranger.post(path, second)).status).toBe(404);
  // Looks at the whole table, so it also needs the rooms of the tests above to have ended.
  expect(await database.rows(sql`select from voice_people`)).toEqual([]);
});

test('a room that all have left without a word ends by itself', async () => {
  const { act, banner, start } = await newGroup();
  await start();
  await act(ibo, 'join');
  await endForsakenVoiceRooms(database);
  // Everybody was seen just now, so the sweep leaves the room as it is.
  expect((await banner(trainee)).count).toBe(2);
  // Three minutes is well past the 40 seconds of isHere. Every place is set back, and the ping
  // then renews only ibo's.
  await database.rows(sql`update voice_people set seen_at = now() - interval '3 minutes'`);
  await act(ibo, 'ping');
  await endForsakenVoiceRooms(database);
  expect((await banner(trainee)).count).toBe(1);
  await database.rows(sql`update voice_people set seen_at = now() - interval '3 minutes'`);
  await endForsakenVoiceRooms(database);
  // This time nobody has pinged since, so the room itself goes.
  expect((await banner(trainee)).active).toBe(false);
});

test('a session that ends takes its talk with it: after a sign-out on that phone alone, for a blocked member on all', async () => {
  const { act, start } = await newGroup();
  await start();
  // A second session of the same member, which never joins the talk.
  const other = await signIn('ibo@example.org');
  const joined = await act(ibo, 'join');
  const media = hear(joined);
  const leaders = hear(await act(leader, 'join'));
  await expect.poll(() => [media.speaks, leaders.speaks]).toEqual([false, true]);
  await other.post('/auth/logout.php', {});
  // Polling for "still connected" would pass at once, so a fixed pause gives a wrong cut time to
  // show.
  await new Promise((done) => setTimeout(done, 300));
  expect(media.isOut).toBe(false);

  const admin = await signIn('admin');
  const fields = {
    action: 'save',
    id: ibo.id,
    was: '',
    role: 'ibo',
    email: 'ibo@example.org',
    sponsor: 'leader',
    leg: '1',
    blocked: true,
  };
  expect(await admin.post('/admin/tables/members.php', fields)).toMatchObject({ success: true });
  // Waits up to five seconds, longer than poll does by default.
  await expect.poll(() => media.isOut, { timeout: 5000 }).toBe(true);
  expect(leaders.isOut).toBe(false);
  // placesOf leaves out blocked members, so only the leader is listed.
  expect((await act(leader, 'ping')).voice.participants).toMatchObject([{ id: leader.id }]);
  const again = hear(joined);
  await expect.poll(() => again.isOut).toBe(true);
  // The token from before the block no longer gets in at all, not even to listen.
  expect(again.speaks).toBeUndefined();
  expect((await ibo.get('/auth/me.php')).status).toBe(401);
});
