/*
 * Checks over HTTP that a question for news stays open while the phone already has everything, and
 * that it ends when something happens, the session goes, the phone gives up or the server stops. A
 * question is held only if it names the `mark` of an earlier answer as `known`, so the tests first
 * ask without one, then ask again, make sure that nothing comes, and only then cause the news.
 * They share one server, its database and one chat between leader and ibo.
 */
import { expect, test, vi } from 'vitest';
import type { Row } from './database';
import { createServer } from './http';
import { sql } from './sql';
import { startTestServer } from './testServer';

const { address, database, signIn } = await startTestServer();
const [leader, ibo] = [await signIn('leader'), await signIn('ibo')];
const msgs = '/messenger/msgs.php';
const room = (await leader.post('/messenger/rooms.php', { action: 'open', peer_id: ibo.id })).room.id;
const sync = `${msgs}?action=sync&room_id=${room}`;
const say = (text: string) => leader.post(msgs, { action: 'send', room_id: room, type: 'text', text });

/** A phone that has the last answer asks for the next. */
function followAs(member: Pick<typeof ibo, 'get'>, path: string) {
  // Empty at first, so the first question has no `known` and is answered at once. Each question
  // has to be awaited before the next, which is built from its answer.
  let last: Row = {};
  return async () => {
    const since = last.server_time ? `&since=${last.server_time}` : '';
    const answer = await member.get(`${path}${since}&known=${last.mark ?? ''}`);
    // An answer that is the `same` holds no news, so the last real one stays the basis for the
    // next question.
    if (!answer.same) last = answer;
    return answer;
  };
}
const pause = (milliseconds: number) => new Promise((done) => setTimeout(done, milliseconds));
/** True while the server holds the question open. */
const isHeld = async (question: Promise<unknown>) =>
  (await Promise.race([question, pause(300).then(() => 'held')])) === 'held';

test('a question for news is held until there is some', async () => {
  const see = (before: string) =>
    database.rows(sql`update members set last_seen_at = now() - ${before}::interval where id = ${leader.id}`);
  // Puts the leader offline to begin with, so that the last step can bring them online as news.
  await see('1 hour');
  const next = followAs(ibo, sync);
  expect(await next()).toMatchObject({ online: false });
  const steps: [what: () => Promise<unknown>, found: Row][] = [
    [() => say('One'), { messages: [{ text: 'One' }] }],
    [() => leader.post(msgs, { action: 'typing', room_id: room }), { messages: [], typing: true }],
    [() => say('Two'), { messages: [{ text: 'Two' }], typing: false }],
    [() => see('0'), { online: true }],
  ];
  for (const [what, found] of steps) {
    const question = next();
    // Shows that nothing was left to tell, so the answer below can only come from the step.
    expect(await isHeld(question)).toBe(true);
    const told = Date.now();
    await what();
    expect(await question).toMatchObject(found);
    expect(Date.now() - told).toBeLessThan(5000); // that somebody types is over by itself after 6 seconds
  }
});

test('who types is told, and when it is over', async () => {
  await leader.post(msgs, { action: 'typing', room_id: room });
  const next = followAs(ibo, sync);
  expect(await next()).toMatchObject({ typing: true });
  // Nobody does anything here. The question ends because the look says how long its answer
  // `lasts`, and it is looked for again after that.
  expect(await next()).toMatchObject({ typing: false });
});

test('the inbox tells at once of a call and of a message in a new chat', async () => {
  const trainee = await signIn('trainee');
  const next = followAs(trainee, '/notifications/list.php?limit=15');
  await next();
  let question = next();
  expect(await isHeld(question)).toBe(true);
  const { room: chat } = await leader.post('/messenger/rooms.php', { action: 'open', peer_id: trainee.id });
  await leader.post(msgs, { action: 'send', room_id: chat.id, text: 'Hello' });
  // Opening the chat can be news by itself, so it asks on until the message is there.
  while ((await question).new_message?.text !== 'Hello') question = next();
  question = next();
  expect(await isHeld(question)).toBe(true);
  const { call } = await leader.post('/messenger/call.php?action=start', { room_id: chat.id, kind: 'voice' });
  expect((await question).ringing_call).toBe(call.id);
});

test('held questions take none of the turns that a phone has, and the oldest of too many is let go', async () => {
  const phone = await signIn('ibo');
  const { mark, server_time } = await phone.get(sync);
  const ask = () => phone.get(`${sync}&since=${server_time}&known=${mark}`);
  // Twelve is the most that one member may have held, so none of them is let go yet.
  const questions = Array.from({ length: 12 }, ask);
  expect(await isHeld(Promise.race(questions))).toBe(true);
  // Held questions wait outside `inTurn`, so an ordinary call of the same phone gets through.
  expect((await phone.get('/auth/me.php')).status).toBe(200);
  const last = ask();
  // The thirteenth ends the one that has waited longest. Its empty mark makes the phone wait
  // before it asks again.
  expect(await Promise.race(questions)).toMatchObject({ same: true, mark: '' });
  expect(await isHeld(last)).toBe(true);
  await say('For all');
  for (const { messages } of (await Promise.all([...questions, last])).filter(({ same }) => !same))
    expect(messages).toMatchObject([{ text: 'For all' }]);
});

test('with its session a held question ends', async () => {
  // A session of its own, so that deleting it leaves the one of `ibo` in use.
  const phone = await signIn('ibo');
  const next = followAs(phone, sync);
  await next();
  const question = next();
  expect(await isHeld(question)).toBe(true);
  await database.rows(sql`delete from sessions where token_hash = sha256(${phone.token}::bytea)`);
  expect(await question).toMatchObject({ status: 401 });
});

test('what a phone has given up is looked for no more, nor what a stopping server has cut off', async () => {
  // A second server on the same database object, which can be closed without ending the first.
  const second = await createServer(database);
  const ask = (address: string, known: string, signal: AbortSignal | null = null) =>
    fetch(`${address}/api/v1${sync}&since=999999&known=${known}`, {
      headers: { authorization: `Bearer ${ibo.token}` },
      signal,
    });
  const { mark } = (await (await ask(address, '')).json()) as Row;
  const waits = new AbortController();
  // The phone gives up the first question, and the closing server cuts off the second. An answer
  // would become true, so only a broken connection gives 'cut off'.
  const questions = [
    ask(address, mark, waits.signal),
    ask(await second.listen({ port: 0, host: '127.0.0.1' }), mark),
  ].map((question) => question.then(Boolean, () => 'cut off'));
  expect(await isHeld(Promise.race(questions))).toBe(true);
  waits.abort();
  await second.close();
  expect(await Promise.all(questions)).toEqual(['cut off', 'cut off']);
  const looks = vi.spyOn(database, 'rows');
  await say('Nobody hears this');
  await pause(300);
  // Other work may use `rows` too, so only queries that mention `member_reads` are counted.
  expect(looks.mock.calls.filter(([query]) => query.text.includes('member_reads'))).toEqual([]);
});

test('while nothing would be heard, no question is held', async () => {
  const next = followAs(ibo, sync);
  await next();
  database.hears = false;
  // Although it names a known mark, the question is read once and answered without news, as
  // nothing could wake it.
  expect(await next()).toMatchObject({ messages: [], mark: '' });
  database.hears = true;
});
