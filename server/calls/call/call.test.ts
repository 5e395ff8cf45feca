import { once } from 'node:events';
import { expect, test } from 'vitest';
import WebSocket from 'ws';
import { sql } from '../../core/sql';
import { startPushService } from '../../core/testPhones';
import { startTestServer } from '../../core/testServer';
import { endSilentCalls } from './call';

const { database, signIn } = await startTestServer();
const { phone } = await startPushService();
const [leader, ibo, trainee, iboTablet] = (await Promise.all(
  ['leader', 'ibo', 'trainee', 'ibo'].map((name) => signIn(`${name}@example.org`)),
)) as [Member, Member, Member, Member];
type Member = Awaited<ReturnType<typeof signIn>>;

const path = '/messenger/call.php';
const chatOf = async (one: Member, other: Member): Promise<number> =>
  (await one.post('/messenger/rooms.php', { action: 'open', peer_id: other.id })).room.id;
const [chat, otherChat] = [await chatOf(leader, ibo), await chatOf(trainee, ibo)];

const start = async (member: Member, room_id = chat) => {
  const { call, url, token } = await member.post(path, { action: 'start', room_id, kind: 'video' });
  expect([url, token]).toEqual([expect.stringMatching(/./), expect.stringMatching(/./)]);
  return call.id as number;
};
const accept = (member: Member, id: number) => member.post(path, { action: 'accept', id });
const end = (member: Member, id: number) => member.post(path, { action: 'end', id });
const stateFor = async (member: Member, id: number) => (await member.get(`${path}?action=state&id=${id}`)).call;
const statusOf = async (id: number) => (await stateFor(ibo, id)).status;
const lastLine = async (member: Member, room = chat) =>
  (await member.get(`/messenger/msgs.php?room_id=${room}`)).messages.at(-1)?.text;

test('a call rings on all phones, is taken by one of them, and ends with a line in both chats', async () => {
  const tablet = phone('/tablet');
  await iboTablet.post('/notifications/register_token.php', { token: tablet.token });
  const id = await start(leader);
  expect(await stateFor(leader, id)).toMatchObject({ status: 'ringing', incoming: false, kind: 'video' });
  expect(await stateFor(ibo, id)).toMatchObject({ incoming: true, peer: { name: 'ሰላማዊት ተስፋዬ' } });
  expect((await ibo.get('/notifications/list.php')).ringing_call).toBe(id);
  // The same again, when the answer has not arrived.
  expect(await start(leader)).toBe(id);
  expect(await accept(ibo, id)).toMatchObject({ status: 200, token: expect.any(String) });
  expect(await accept(ibo, id)).toMatchObject({ status: 200 });
  expect((await ibo.get('/notifications/list.php')).ringing_call).toBeUndefined();

  expect(await accept(iboTablet, id)).toMatchObject({ status: 409, message: 'Answered on your other phone' });
  await end(iboTablet, id);
  await end(trainee, id);
  expect(await statusOf(id)).toBe('accepted');
  expect((await trainee.get(`${path}?action=state&id=${id}`)).status).toBe(404);

  await database.rows(sql`update calls set accepted_at = now() - interval '65 seconds' where id = ${id}`);
  await end(ibo, id);
  await end(leader, id);
  expect((await stateFor(leader, id)).status).toBe('ended');
  for (const member of [leader, ibo]) expect(await lastLine(member)).toMatch(/called · 1:0\d$/);
  await expect
    .poll(() => tablet.read())
    .toMatchObject([
      { type: 'call', link_id: id },
      { type: 'call_over', call_id: id, title: '📞 Answered', missed: false },
    ]);
});

test('whoever does not answer has missed the call, and reads so on the phone and in the chat', async () => {
  const callee = phone('/callee');
  await ibo.post('/notifications/register_token.php', { token: callee.token });
  await ibo.get(`/messenger/msgs.php?room_id=${chat}`);
  const unread = async () => (await ibo.get('/messenger/rooms.php?action=unread_total')).unread_total;
  const before = await unread();
  const unanswered = await start(leader);
  await endSilentCalls(database);
  expect(await statusOf(unanswered)).toBe('ringing');
  await database.rows(sql`update calls set created_at = now() - interval '1 minute' where id = ${unanswered}`);
  await endSilentCalls(database);
  const givenUp = await start(leader);
  await end(leader, givenUp);
  const declined = await start(leader);
  await end(ibo, declined);
  expect(await Promise.all([unanswered, givenUp, declined].map(statusOf))).toEqual(['missed', 'cancelled', 'declined']);
  expect(await lastLine(leader)).toMatch(/called · No answer$/);
  expect(await unread()).toBe(before + 2); // who declines knows of the call
  const over = () => callee.read().filter(({ type }) => type === 'call_over');
  const missed = { missed: true, link_type: 'chat', link_id: chat };
  await expect.poll(over).toMatchObject([missed, missed, { missed: false }]);
});

test('a caller who is gone is noticed within seconds, whoever loses the network while talking is waited for', async () => {
  const age = (id: number, seconds: number) =>
    database.rows(sql`
      update calls set created_at = created_at - ${seconds}::int * interval '1 second',
        accepted_at = accepted_at - ${seconds}::int * interval '1 second',
        caller_seen_at = caller_seen_at - ${seconds}::int * interval '1 second' where id = ${id}`);
  const gone = await start(leader);
  await age(gone, 11);
  await statusOf(gone);
  await expect.poll(() => statusOf(gone)).toBe('missed');
  const answered = await start(leader);
  await age(answered, 7);
  await accept(ibo, answered);
  await age(answered, 4);
  await statusOf(answered);
  await expect.poll(() => statusOf(answered)).toBe('ended');

  const talking = await start(leader);
  await accept(ibo, talking);
  await stateFor(leader, talking);
  await age(talking, 30);
  await statusOf(talking);
  const { url, token } = await leader.post(path, { action: 'start', room_id: chat });
  await age(talking, 15);
  await once(new WebSocket(`${url}/rtc?access_token=${token}`), 'open'); // back in time, before the app has asked
  await endSilentCalls(database);
  expect(await statusOf(talking)).toBe('accepted');
  await end(ibo, talking);
});

test('who talks is busy for others; two who call each other talk', async () => {
  const id = await start(leader);
  await accept(ibo, id);
  expect(await statusOf(await start(trainee, otherChat))).toBe('busy');
  expect(await statusOf(id)).toBe('accepted');
  // One of the two has gone without a word: the other learns it by asking, and the phone is free.
  await database.rows(sql`
    update calls set accepted_at = now() - interval '5 minutes', callee_seen_at = now() - interval '2 minutes'
    where id = ${id}`);
  await stateFor(leader, id);
  await expect.poll(() => stateFor(leader, id)).toMatchObject({ status: 'ended' });
  expect(await lastLine(leader)).toMatch(/called · 3:00$/);

  const theirs = await start(trainee, otherChat);
  expect(await start(ibo, otherChat)).toBe(theirs);
  expect(await statusOf(theirs)).toBe('accepted');
  // Whoever calls somebody else has left.
  const next = await start(ibo);
  expect(await Promise.all([theirs, next].map(statusOf))).toEqual(['ended', 'ringing']);
  await end(ibo, next);
});

test('of two who call the same member at once, the second finds them busy', async () => {
  for (let times = 0; times < 5; times++) {
    const calls = await Promise.all([start(leader), start(trainee, otherChat)]);
    expect((await Promise.all(calls.map(statusOf))).sort()).toEqual(['busy', 'ringing']);
    await Promise.all([end(leader, calls[0]), end(trainee, calls[1])]);
  }
});

test('of two phones that accept at once, the second reads that the other has answered', async () => {
  for (let times = 0; times < 5; times++) {
    const id = await start(leader);
    const answers = await Promise.all([accept(ibo, id), accept(iboTablet, id)]);
    const refused = answers.filter(({ status }) => status !== 200);
    expect(refused).toMatchObject([{ status: 409, message: 'Answered on your other phone' }]);
    await end(leader, id);
  }
});

test('nobody calls a group, or who is out of reach', async () => {
  const { rooms } = await leader.get('/messenger/rooms.php?action=list');
  const group = rooms.find(({ type }: { type: string }) => type === 'group').id;
  expect(await leader.post(path, { action: 'start', room_id: group })).toMatchObject({ status: 400 });
  await database.rows(sql`update members set status = 'blocked' where id = ${ibo.id}`);
  expect(await leader.post(path, { action: 'start', room_id: chat })).toMatchObject({ status: 403 });
});
