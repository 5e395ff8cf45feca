/*
 * Drives the hub through its HTTP actions as a leader, an ibo and a trainee, and calls the planned
 * sending directly instead of waiting for its job. All tests share one server and database, so
 * what one leaves behind (campaigns, added members) is there for the next, and a test that blocks
 * the ibo must set it active again. Where a state can't be reached by a request, such as a time
 * that has come, SQL sets it. Campaigns are checked by the status and counts the hub reports, not
 * by their stored state.
 */
import { expect, test, vi } from 'vitest';
import type { Row } from '../../core/database';
import { sql } from '../../core/sql';
import { startTestServer } from '../../core/testServer';
import { sendPlanned } from './delivery';

const { signIn, database } = await startTestServer();
const leader = await signIn('leader');
const ibo = await signIn('ibo');
const trainee = await signIn('trainee');

const hub = '/communication/hub.php';
/**
 * The newest campaign comes first; the tests rely on this when they look at index 0 right after
 * sending.
 */
const historyOf = async (member = leader): Promise<Row[]> => (await member.get(`${hub}?action=history`)).data;
const campaignOf = async (id: number, member = leader): Promise<Row> =>
  (await member.get(`${hub}?action=get&id=${id}`)).data;
const peopleOf = (member = leader) => member.get(`${hub}?action=people`);
/**
 * Given fields come last, so a test can replace the channel or the text, or add a time.
 */
const send = (fields: Row, member = leader) =>
  member.post(hub, { action: 'create', channel: 'inapp', text: 'Hi {{name}}!', ...fields });
/** The deliveries of a message that waits for its member to send it. */
const queue = async (fields: Row, member = ibo): Promise<Row & { people: Row[] }> => {
  // Creating gives the id; the people with their delivery ids, which marking needs, are read in a
  // second request.
  const { id } = (await send(fields, member)).data;
  return (await campaignOf(id, member)) as Row & { people: Row[] };
};
/**
 * Takes one delivery or several, sent under different keys. A larger "ago" dates the mark further
 * back, as from a phone that reports late.
 */
const mark = (ids: number | number[], status: string, member = ibo, ago?: number) =>
  member.post(hub, { action: 'mark', ...(Array.isArray(ids) ? { ids } : { id: ids }), status, ago });

const chatWith = async (member: typeof ibo, peer: typeof ibo) =>
  (await member.post('/messenger/rooms.php', { action: 'open', peer_id: peer.id })).room.id as number;
const textsOf = async (member: typeof ibo, peer: typeof ibo) => {
  const { messages } = await member.get(`/messenger/msgs.php?room_id=${await chatWith(member, peer)}`);
  return messages.map(({ text }: Row) => text);
};
/** Plans a message, and lets its time come. */
async function plan(fields: Row, member = leader): Promise<number> {
  // The hub refuses times that have passed, so the message is planned ten minutes ahead (600,000
  // ms) and then moved to now in the database. It stays unsent until the test calls sendPlanned,
  // which picks what is due.
  const planned = await send({ scheduled_at: new Date(Date.now() + 600_000).toISOString(), ...fields }, member);
  expect(planned.data).toMatchObject({ status: 'scheduled', counts: { sent: 0 } });
  await database.rows(sql`update campaigns set scheduled_at = now() where id = ${planned.data.id}`);
  return planned.data.id;
}

test('a member reads the message with the own name and replies; the sender’s history counts both', async () => {
  const { members } = await peopleOf();
  expect(members).toContainEqual(expect.objectContaining({ key: `m${ibo.id}`, type: 'ibo', app: true }));
  // Six keys make two recipients: the repeated ibo counts once, and the last three keys, which
  // lead to nobody the leader can write to, are dropped without failing the request.
  const { data } = await send({ keys: [`m${ibo.id}`, `m${trainee.id}`, `m${ibo.id}`, 'm1', 'p1', 'x'] });
  expect(data).toMatchObject({ status: 'sent', total: 2, counts: { sent: 2, read: 0, replied: 0, failed: 0 } });
  expect((await textsOf(ibo, leader)).at(-1)).toBe('Hi ዳዊት!');

  const room_id = await chatWith(ibo, leader);
  await ibo.post('/messenger/msgs.php', { action: 'send', room_id, text: 'Hi' });
  // By now the ibo has loaded the chat and answered, while the trainee has done neither: two sent,
  // one read, one replied.
  expect((await historyOf())[0]).toMatchObject({ id: data.id, counts: { sent: 2, read: 1, replied: 1 } });
  const { people } = await campaignOf(data.id);
  expect(people).toMatchObject([
    { read: true, replied: true },
    { read: false, replied: false },
  ]);
  // Another message waits for its own answer.
  await send({ keys: [`m${ibo.id}`] });
  // The ibo's earlier reply is in the same chat, but must not count for this newer message.
  expect((await historyOf())[0]).toMatchObject({ counts: { sent: 1, read: 0, replied: 0 } });
});

test('nobody writes to those above or in other teams, and others’ campaigns are out of reach', async () => {
  expect(await send({ keys: [`m${leader.id}`] }, ibo)).toMatchObject({ status: 400 });
  // A WhatsApp message is not delivered by the server, so its deliveries stay open and give the
  // ibo a real id to try. The answer is 404, the same as for a campaign that does not exist.
  const data = await queue({ keys: [`m${ibo.id}`], channel: 'whatsapp' }, leader);
  expect(await ibo.get(`${hub}?action=get&id=${data.id}`)).toMatchObject({ status: 404 });
  expect(await mark(data.people[0]?.id, 'sent')).toMatchObject({ status: 404 });
  for (const action of ['cancel', 'delete'])
    expect(await ibo.post(hub, { action, id: data.id })).toMatchObject({ status: 404 });
});

test('a planned message goes out by itself, once, whichever of two servers comes first', async () => {
  // 250 members are more than two batches of 100, so delivery needs at least three transactions
  // and the two runs below can meet between them. The upline and legs extend the leader's own by
  // one step, which puts the new members directly below the leader.
  await database.rows(sql`
    insert into members (full_name, email, password, role, referral_code, sponsor_id, leg, upline, legs, last_seen_at)
    select 'Member ' || n, 'many' || n || '@example.org', '', 'ibo', 'many' || n, ${leader.id}, 1,
      (select upline || id from members where id = ${leader.id}), (select legs || 1 from members where id = ${leader.id}),
      now()
    from generate_series(1, 250) n`);
  const { members } = await peopleOf();
  const id = await plan({ keys: members.map(({ key }: Row) => key), text: 'Planned' });
  expect(await leader.post(hub, { action: 'cancel', id: 0 })).toMatchObject({ status: 404 });
  // Both runs compete for the same campaign; the row lock with "skip locked" lets one write a
  // batch while the other gives up. The third run comes after both and must add nothing.
  await Promise.all([sendPlanned(database), sendPlanned(database)]);
  await sendPlanned(database);
  // Delivery stores the state "open" when it ends; "sent" is what the hub makes of it once no
  // delivery is pending.
  await vi.waitFor(async () => expect(await campaignOf(id)).toMatchObject({ status: 'sent' }));
  const { total, counts } = await campaignOf(id);
  // Members listed without the app count in the total, but not as sent.
  expect([total, counts.sent]).toEqual([members.length, members.filter(({ app }: Row) => app).length]);
  const written = await database.row(sql`
    select count(*) as messages, count(distinct room_id) as rooms from chat_messages where text = 'Planned'`);
  // Each recipient has a room of their own with the leader, so a message written twice would make
  // more messages than rooms.
  expect(written).toEqual({ messages: counts.sent, rooms: counts.sent });
  expect(await leader.post(hub, { action: 'cancel', id })).toMatchObject({ status: 409 });
});

test('a cancelled message stays here, and who has left the team in the meantime gets none', async () => {
  const id = await plan({ keys: [`m${ibo.id}`], text: 'Cancelled' });
  expect(await leader.post(hub, { action: 'cancel', id })).toMatchObject({ success: true });
  const moved = await plan({ keys: [`m${ibo.id}`], text: 'Moved' });
  // Blocked just while the sending runs: reach is checked at delivery, not when the message is
  // planned. The ibo is active again before the chat is read below.
  await database.rows(sql`update members set status = 'blocked' where id = ${ibo.id}`);
  await sendPlanned(database);
  await database.rows(sql`update members set status = 'active' where id = ${ibo.id}`);
  // Cancelling leaves the recipient in the campaign, counted as skipped.
  expect(await campaignOf(id)).toMatchObject({ status: 'cancelled', counts: { sent: 0, skipped: 1 } });
  // The only delivery failed, so the whole campaign counts as failed. The stored note
  // "out_of_reach" is shown in words.
  expect(await campaignOf(moved)).toMatchObject({
    status: 'failed',
    people: [{ status: 'failed', note: 'No longer in your lists' }],
  });
  // Passes only if no text in the chat matches; older messages there do no harm.
  expect(await textsOf(ibo, leader)).not.toEqual(expect.arrayContaining([expect.stringMatching(/Cancelled|Moved/)]));
});

test('a queue counts each person once, and the prospects’ timelines tell of it', async () => {
  const { prospects } = await peopleOf(ibo);
  const keys = prospects.slice(0, 10).map(({ key }: Row) => key);
  const data = await queue({ keys, channel: 'whatsapp' });
  expect(data).toMatchObject({ status: 'pending', total: 10, counts: { pending: 10 } });
  const [first, ...others]: Row[] = data.people;
  // The same mark arrives twice at once, as from a double tap. It must count once (1 sent, 9
  // pending) and leave a single entry in the prospect's timeline.
  await Promise.all([mark(first?.id, 'sent'), mark(first?.id, 'sent')]);
  expect((await historyOf(ibo))[0]).toMatchObject({ status: 'sending', counts: { sent: 1, pending: 9 } });
  const prospect = await ibo.get(`/prospect/activity.php?id=${keys[0].slice(1)}`);
  expect(prospect.timeline.filter(({ body }: Row) => body.includes(`Hi ${first?.name.split(' ')[0]}!`))).toHaveLength(
    1,
  );

  await mark(others[0]?.id, 'skipped');
  // Ten less the one sent and the one skipped leaves eight, marked in one request: 1 + 8 = 9 sent.
  await mark(
    others.slice(1).map(({ id }) => id),
    'sent',
  );
  expect(await campaignOf(data.id, ibo)).toMatchObject({ status: 'sent', counts: { sent: 9, skipped: 1 } });
  // Reopens the skipped delivery, then deletes its prospect. A delivery without its person can't
  // wait any longer, so it counts as skipped again and the campaign stays complete.
  await mark(others[0]?.id, 'pending');
  await ibo.post('/prospect/delete.php', { id: Number(keys[1].slice(1)) });
  expect(await campaignOf(data.id, ibo)).toMatchObject({ status: 'sent', counts: { sent: 9, skipped: 1, pending: 0 } });
});

test('who is not to be contacted leaves the list and every message that still waits', async () => {
  const { prospects } = await peopleOf(ibo);
  const [{ key }, { key: other }] = prospects;
  const data = await queue({ keys: [key, other], channel: 'sms' });
  // A second message, not yet open, shows that the wish also reaches what is only planned.
  const planned = await plan({ keys: [key, other], channel: 'telegram' }, ibo);
  const id = Number(key.slice(1));
  // Puts the prospect into a state in which the calendar shows it, so that its disappearance below
  // is due to the mark.
  await database.rows(sql`update prospects set status = 'new', done_from = null, next_at = now() where id = ${id}`);
  const inCalendar = async () =>
    (await ibo.get('/calendar/auto.php')).events.some((entry: Row) => entry.id === `prospect-${id}`);
  expect(await inCalendar()).toBe(true);
  expect(await mark(data.people[0]?.id, 'dnc')).toMatchObject({ silent: [id] });
  expect(await inCalendar()).toBe(false);
  expect((await peopleOf(ibo)).prospects).toHaveLength(prospects.length - 1);
  await sendPlanned(database);
  // Telegram is not sent by the server: the campaign opens and its member is notified, with one
  // person already out and the other still waiting.
  expect((await campaignOf(planned, ibo)).people).toMatchObject([{ status: 'dnc' }, { status: 'pending' }]);
  expect((await queue({ keys: [key], channel: 'sms' })).people).toMatchObject([{ status: 'dnc' }]);
  const { data: inbox } = await ibo.get('/notifications/list.php');
  expect(inbox).toContainEqual(expect.objectContaining({ link_type: 'campaign', link_id: planned }));

  // Taking the mark back on the delivery where it was made returns the prospect to the list.
  await mark(data.people[0]?.id, 'pending');
  expect((await peopleOf(ibo)).prospects).toHaveLength(prospects.length);
});

test('that wish holds whatever another phone or message still does', async () => {
  const [{ key }] = (await peopleOf(ibo)).prospects;
  const isListed = async () => (await peopleOf(ibo)).prospects.some((each: Row) => each.key === key);
  const idIn = async () => (await queue({ keys: [key], channel: 'sms' })).people[0]?.id;
  // The three are created one after another, so the history below lists them in reverse: id, sent,
  // skipped.
  const [skipped, sent, id] = [await idIn(), await idIn(), await idIn()];
  await mark(skipped, 'skipped');
  await mark(id, 'dnc');
  await mark(sent, 'sent');
  // Neither a "sent" nor a reopened delivery of another message lifts the wish. The reopened one
  // does not even wait again: its pending count stays 0.
  await mark(skipped, 'pending');
  expect(await isListed()).toBe(false);
  expect((await historyOf(ibo)).slice(0, 3)).toMatchObject([
    { counts: { pending: 0 } },
    { counts: { sent: 1 } },
    { counts: { pending: 0 } },
  ]);
  await mark(id, 'pending');
  expect(await isListed()).toBe(true);

  // What comes late, of whichever message, leaves what was said since.
  const other = await idIn();
  // Dated 3600 back, this is older than the reopening just above, so the prospect stays listed.
  // The late "pending" further down loses to the newer wish in the same way.
  await mark(other, 'dnc', ibo, 3600);
  expect(await isListed()).toBe(true);
  await mark(id, 'dnc');
  await mark(other, 'pending', ibo, 3600);
  expect(await isListed()).toBe(false);
  // With an "ago" of just 2 the mark still counts as current, and lifts the wish set a moment
  // before.
  await mark(other, 'pending', ibo, 2);
  expect(await isListed()).toBe(true);
  await ibo.post('/prospect/activity.php', { action: 'followup', id: key.slice(1), next_at: '2031-03-05T19:00:00' });
  // Even with these records gone, a late wish must not override the follow-up that was just saved.
  await database.rows(sql`delete from last_words`);
  await mark(id, 'dnc', ibo, 3600);
  expect(await isListed()).toBe(true);
});

test('who has left the team is not written to, and has no number or address there any more', async () => {
  const { id, people } = await queue({ keys: [`m${ibo.id}`, `m${trainee.id}`], channel: 'email' }, leader);
  await database.rows(sql`update members set status = 'blocked' where id = ${ibo.id}`);
  const { people: left, counts } = await campaignOf(id);
  // The blocked member's delivery turns from pending to skipped without anyone marking it; the
  // trainee's still waits. Contact details vanish with it, and it can't be reopened.
  expect(left).toMatchObject([{ status: 'skipped', note: 'No longer in your lists' }, { status: 'pending' }]);
  expect([left[0].email, counts.pending]).toEqual([undefined, 1]);
  expect(await mark(people[0]?.id, 'pending', leader)).toMatchObject({ status: 409 });
  await database.rows(sql`update members set status = 'active' where id = ${ibo.id}`);
});

test('who stands in the list twice gets an SMS once, unless the member wants otherwise', async () => {
  const [one, other, last] = (await peopleOf(ibo)).prospects.map(({ key }: Row) => Number(key.slice(1)));
  // The same number in two spellings, international and local with spaces, must be recognised as
  // one. The first in the list keeps its turn; the second is skipped, but can be reopened by hand.
  // By email a shared number does not matter.
  await database.rows(sql`update prospects set phone = '+251929595249' where id = ${one}`);
  await database.rows(sql`update prospects set phone = '0929 59 52 49' where id = ${other}`);
  const keys = [one, other, last].map((id) => `p${id}`);
  const { people } = await queue({ keys, channel: 'sms' });
  const skipped = { status: 'skipped', note: 'Same number as another one' };
  expect(people).toMatchObject([{ status: 'pending' }, skipped, { status: 'pending' }]);
  expect(await mark(people[1]?.id, 'pending')).toMatchObject({ success: true });
  expect((await queue({ keys, channel: 'email' })).people[1]?.note).not.toBe(skipped.note);
});

// Each case spoils one field of an otherwise valid message. A text of blanks counts as empty, and
// a date too far ahead gets the same answer as one in the past.
test.each([
  [{ text: ' ' }, 'Write a message'],
  [{ keys: [] }, 'None of the people'],
  [{ scheduled_at: '2020-01-01 10:00:00' }, 'That time has passed'],
  [{ scheduled_at: '2190-01-01 10:00:00' }, 'That time has passed'],
])('refuses %j', async (fields, message) => {
  const answer = await send({ keys: [`m${ibo.id}`], ...fields });
  expect(answer).toMatchObject({ status: 400, message: expect.stringContaining(message) });
});
