/*
 * Plays through live sessions over HTTP as host, team member, outsider and guest, going straight
 * to the database for what the calls don't offer. The tests share one server, one database and
 * five signed-in members, so rows of an earlier test are still there for a later one, and the
 * helpers pick out what belongs to a given session. Minutes and hours pass by shifting stored
 * timestamps back, after which the periodic jobs are called by hand. Whoever changes a member's
 * role or status, or a global setting, has to put it back, because the next test relies on it.
 */
import { expect, inject, test } from 'vitest';
import { wallClock } from '../../../common/clock';
import { timeInWords } from '../../../common/dates';
import type { Row } from '../../core/database';
import { settings } from '../../core/settings';
import { sql } from '../../core/sql';
import { type Caller, startTestServer } from '../../core/testServer';
import { endForsaken, forgetGuests, remindHosts } from './sessions';

const { database, signIn, guestWith } = await startTestServer();
type Member = Awaited<ReturnType<typeof signIn>>;
/**
 * Promise.all over a mapped array has no fixed length for the type checker, hence the cast; the
 * names must stay in the order of the variables. The stranger signs in as leader2, a leader
 * outside the team of the first one.
 */
const [admin, leader, ibo, trainee, stranger] = (await Promise.all(
  ['admin', 'leader', 'ibo', 'trainee', 'leader2'].map((name) => signIn(`${name}@example.org`)),
)) as [Member, Member, Member, Member, Member];

/**
 * Names are read once, before the tests run. Answers of the room carry names and not member ids,
 * so this map links the two.
 */
const nameOf = new Map(
  (await database.rows(sql`select id, full_name from members`)).map(({ id, full_name }) => [id, full_name]),
);

const sessions = '/live/sessions.php';
const room = '/live/room.php';
/**
 * Negative hours lie in the past. The tests cut the result by position: characters 0 to 7 are the
 * month, 11 to 16 the hour and minute.
 */
const inHours = (hours: number) => wallClock(new Date(Date.now() + hours * 3_600_000)).replace('T', ' ');

/**
 * Without more it is a Broadcast planned for this moment; fields in more win because they are
 * spread last. The status is checked here, so a refused creation fails at once and not later
 * through an undefined id.
 */
async function create(host: Member, more: Row = {}): Promise<number> {
  const body = { action: 'create', session_type: 'Broadcast', topic: 'ስልጠና', scheduled_at: inHours(0), ...more };
  const answer = await host.post(sessions, body);
  expect(answer).toMatchObject({ status: 200 });
  return answer.session.id;
}
const start = (host: Member, id: number) => host.post(sessions, { action: 'start', id });
const act = (who: Caller, action: string, session_id: number, body: Row = {}) =>
  who.post(room, { action, session_id, ...body });
/**
 * Further query parameters are appended as they are, so they must begin with an ampersand.
 */
const state = (who: Caller, id: number, more = '') => who.get(`${room}?action=state&session_id=${id}${more}`);
/**
 * Keeps the order of the server, which some tests compare.
 */
const feedOf = async (member: Member): Promise<number[]> =>
  (await member.get(`${sessions}?action=feed`)).sessions.map(({ id }: Row) => id);
/**
 * Asks for 50 notices and keeps those that link to this one live, since other tests leave notices
 * for the same members.
 */
const noticesOf = async (member: Member, id: number): Promise<Row[]> =>
  (await member.get('/notifications/list.php?limit=50')).data.filter(
    (notice: Row) => notice.link_type === 'live' && notice.link_id === id,
  );
/**
 * Pairs of type and read flag in the order of the list, so one comparison covers how many there
 * are, which stands first and what is still unread.
 */
const toldOf = async (member: Member, id: number): Promise<[string, boolean][]> =>
  (await noticesOf(member, id)).map((notice) => [notice.notification_type, notice.is_read]);

const codeIn = (link: string): string => new URL(link).searchParams.get('code') as string;
/**
 * The token stands for the guest's own device. It defaults to the name, so a new name comes as a
 * new caller unless the token of an earlier one is passed along.
 */
const enter = (code: string, name: string, phone: string, token = name) =>
  guestWith(token).post('/live/guest.php', { code, name, phone });

test('a planned live is announced to those whom it is for, and told once more when it starts', async () => {
  const leg = { session_type: 'Leg Call', target_leg: 'Leg 1', scheduled_at: inHours(2) };
  const one = { session_type: '1-on-1', target_user_id: trainee.id, scheduled_at: inHours(3) };
  const soon = inHours(1);
  const everybody = await create(leader, { scheduled_at: soon });
  const [ofLeg, ofOne] = [await create(leader, leg), await create(leader, one)];
  const mine = [everybody, ofLeg, ofOne];
  // The feed may hold lives of other tests, so it is narrowed to the three planned here.
  const seenBy = async (member: Member) => (await feedOf(member)).filter((id) => mine.includes(id));
  // The host sees all three in the order of their hours: one, two and three hours ahead. The
  // others see the Broadcast plus what is aimed at them: the Leg 1 call for ibo, the 1-on-1 for
  // the trainee.
  expect(await seenBy(leader)).toEqual(mine);
  expect(await seenBy(ibo)).toEqual([everybody, ofLeg]);
  expect(await seenBy(trainee)).toEqual([everybody, ofOne]);
  expect(await seenBy(stranger)).toEqual([]);
  expect(await toldOf(ibo, ofOne)).toEqual([]);
  // The answer is 404 and not 403, so an outsider can't tell that the live exists.
  expect(await act(stranger, 'join', everybody)).toMatchObject({ status: 404 });

  // Month and time are cut from the planned hour and not from the present one, which may lie in
  // another month: "2031-03-05 19:00" asks for 2031-03 and expects 19:00.
  const auto = `/calendar/auto.php?month=${soon.slice(0, 7)}`;
  const entry = { source: 'live', link_id: everybody, title: 'ስልጠና', time: soon.slice(11, 16) };
  expect((await ibo.get(auto)).events).toContainEqual(expect.objectContaining(entry));

  expect(await toldOf(trainee, everybody)).toEqual([['live', false]]);
  await act(ibo, 'join', everybody); // who waits in the room sees the start there
  // Two starts at the same moment must both succeed, yet the trainee is told of the start only
  // once, as the next check shows.
  expect(await Promise.all([start(leader, everybody), start(leader, everybody)])).toMatchObject([
    { success: true },
    { success: true },
  ]);
  expect(await toldOf(trainee, everybody)).toEqual([
    ['live_call', false],
    ['live', true],
  ]);
  // No live_call for ibo, who was already in the room; the notice of the plan is marked as read.
  expect(await toldOf(ibo, everybody)).toEqual([['live', true]]);
  // A running live can be ended but no longer cancelled.
  expect(await leader.post(sessions, { action: 'cancel', id: everybody })).toMatchObject({ status: 409 });
  const ownLive = async () => (await leader.get('/notifications/list.php')).own_live;
  expect(await ownLive()).toBe(everybody);
  await leader.post(sessions, { action: 'end', id: everybody });
  expect(await ownLive()).toBe(0);
  // Ending rewrites the notices that exist, so nobody is called into a room that is over.
  for (const member of [trainee, ibo])
    for (const notice of await noticesOf(member, everybody))
      expect(notice).toMatchObject({ is_read: true, message: 'This live has ended' });
  expect(await seenBy(trainee)).toEqual([ofOne]);
  // The role is written straight into the table, after the sessions were planned. A host who is no
  // longer a leader loses them from the feeds and can't start them. The role must return to leader
  // before the next creation.
  const become = (role: string) => database.rows(sql`update members set role = ${role} where id = ${leader.id}`);
  await become('ibo');
  expect(await seenBy(trainee)).toEqual([]);
  expect((await start(leader, ofOne)).status).toBe(403);
  await become('leader');

  // Its host is reminded at the hour.
  await remindHosts(database);
  // The creation time moves back as well, so the row looks like one planned an hour ago and not
  // just now. The job then runs twice and must remind only once.
  await database.rows(sql`
    update live_sessions set created_at = now() - interval '1 hour', scheduled_at = now() where id = ${ofOne}`);
  for (const _ of [1, 2]) await remindHosts(database);
  expect(await toldOf(leader, ofOne)).toEqual([['live', false]]);

  // An hour that was put right because no answer came is told in the place of the first.
  const [early, late] = [inHours(4), inHours(5)];
  // Three sendings under one client_id: the first, one with a corrected hour, and an exact repeat
  // of that. They have to end as a single plan.
  for (const scheduled_at of [early, late, late])
    await create(leader, { topic: 'Evening', scheduled_at, client_id: 'plan' });
  const told = (await trainee.get('/notifications/list.php')).data.filter(({ title }: Row) =>
    title.includes('Evening'),
  );
  // An array given to toMatchObject must also agree in length, so this proves that the notice with
  // the early hour is gone.
  expect(told).toMatchObject([{ message: expect.stringContaining(timeInWords(late.slice(11, 16)).en) }]);

  // One that starts at once is told by its start alone.
  const now = await create(leader);
  expect(await toldOf(trainee, now)).toEqual([]);
  await start(leader, now);
  expect(await toldOf(trainee, now)).toEqual([['live_call', false]]);
});

test('only leaders plan a live, with what it needs, and only its host starts, ends or cancels it', async () => {
  // A valid plan. Each case below spoils one thing in it, so the error can be traced to that
  // field.
  const body = { action: 'create', session_type: 'Broadcast', topic: 'ስልጠና', scheduled_at: inHours(1) };
  expect(await ibo.post(sessions, body)).toMatchObject({ status: 403 });
  // The video address has a well-formed id but the wrong host. The last two name a leg that is not
  // accepted and a 1-on-1 without a person.
  for (const [wrong, field] of [
    [{ topic: 'ab' }, 'topic'],
    [{ scheduled_at: inHours(-1) }, 'scheduled_at'],
    [{ video_mode: 'youtube', external_video_url: 'https://example.org/watch?v=dQw4w9WgXcQ' }, 'external_video_url'],
    [{ session_type: 'Leg Call', target_leg: 'Leg 5' }, 'target_leg'],
    [{ session_type: '1-on-1' }, 'target_user_id'],
  ] as const)
    expect(await leader.post(sessions, { ...body, ...wrong }), field).toMatchObject({
      status: 400,
      errors: { [field]: expect.anything() },
    });
  // The form is complete here, but the person is outside the leader's team, so the refusal is 403
  // and not a field error.
  expect(await leader.post(sessions, { ...body, session_type: '1-on-1', target_user_id: stranger.id })).toMatchObject({
    status: 403,
  });

  // An address without a scheme and with a start time is accepted; only the id of eleven
  // characters is kept from it.
  const id = await create(leader, { video_mode: 'youtube', external_video_url: 'youtu.be/abc_-123456?t=4' });
  const own = (await leader.get(`${sessions}?action=list&status=all`)).sessions;
  const session = own.find((each: Row) => each.id === id);
  expect(session).toMatchObject({ id, video_mode: 'youtube', youtube_id: 'abc_-123456', is_mine: true });
  // The bound lets both 403 and 404 pass.
  for (const action of ['start', 'end', 'cancel'])
    expect((await ibo.post(sessions, { action, id })).status, action).toBeGreaterThanOrEqual(403);
  // In an ordinary live the host gets a token even before the start, as the next test shows, so it
  // is the video mode that leaves it out here.
  expect(await act(leader, 'join', id)).not.toHaveProperty('token');
  const { legs } = await leader.get(`${sessions}?action=invitees`);
  expect(legs[0]).toMatchObject({ leg: 1, members: expect.arrayContaining([expect.objectContaining({ id: ibo.id })]) });
  // The numbered legs come first and the group numbered 0 comes last.
  expect(legs.at(-1).leg).toBe(0);
  expect(await ibo.get(`${sessions}?action=invitees`)).toMatchObject({ success: true });
});

test('the host alone gives the word and takes it; who was removed gets no token and does not come back', async () => {
  const id = await create(leader);
  // The host may try sound and picture before the start, while ibo gets into the room but receives
  // no token yet.
  expect(await act(leader, 'join', id)).toMatchObject({ is_host: true, can_publish: true, token: expect.any(String) });
  expect(await act(ibo, 'join', id)).not.toHaveProperty('token'); // before the start the host is alone
  await start(leader, id);
  expect(await act(ibo, 'token', id)).toMatchObject({ can_publish: false, token: expect.any(String) });
  await act(trainee, 'join', id);
  await act(ibo, 'hand', id, { up: true });

  const { people, hands, stage } = await state(leader, id);
  // The room's calls want the id of the participant, which is not the member's id, so it is looked
  // up by name in the host's list. The first element, the host, is skipped.
  const [, iboId, traineeId] = [leader, ibo, trainee].map(
    ({ id: member }) => people.find((person: Row) => person.name === nameOf.get(member)).id,
  );
  expect(hands).toEqual([{ id: iboId, name: nameOf.get(ibo.id), guest: false }]);
  // In a Broadcast only the host is on stage at first; in other types everybody who joins would
  // be.
  expect(stage).toHaveLength(1);
  const seen = await state(ibo, id);
  expect(seen).toMatchObject({ online: 3, me: { hand: true, can_publish: false } });
  // toMatchObject ignores surplus keys, so the absence of the people list needs a check of its
  // own.
  expect(Object.keys(seen)).not.toContain('people');

  // These need the host's place, so a listener gets 403 for each of them, whatever the body holds.
  for (const [action, body] of [
    ['stage', { participant_id: iboId, on: true }],
    ['kick', { participant_id: traineeId }],
    ['pin', { pinned: null }],
    ['cta', { on: false }],
    ['poll_create', { question: 'a?', options: ['1', '2'] }],
    ['poll_close', {}],
  ] as const)
    expect(await act(ibo, action, id, body), action).toMatchObject({ status: 403 });

  await act(leader, 'stage', id, { participant_id: iboId, on: true });
  // Being called to the stage also lowers the hand.
  expect((await state(ibo, id)).me).toMatchObject({ can_publish: true, hand: false });
  expect(await act(ibo, 'token', id)).toMatchObject({ can_publish: true });
  await act(leader, 'stage', id, { participant_id: iboId, on: false });
  expect(await act(ibo, 'token', id)).toMatchObject({ can_publish: false });

  await act(leader, 'kick', id, { participant_id: traineeId });
  // The state still answers someone who was removed, so their phone can learn of it; a token
  // request gives no token, while joining and writing are refused outright.
  expect((await state(trainee, id)).me.kicked).toBe(true);
  expect(await act(trainee, 'token', id)).not.toHaveProperty('token');
  expect(await act(trainee, 'join', id)).toMatchObject({ status: 403 });
  expect(await act(trainee, 'chat', id, { text: 'Hi' })).toMatchObject({ status: 403 });
  expect(await feedOf(trainee)).not.toContain(id);
});

test('chat, reactions, a poll with one vote each, and questions', async () => {
  const id = await create(leader);
  await start(leader, id);
  await Promise.all([leader, ibo, trainee].map((member) => act(member, 'join', id)));
  await act(ibo, 'chat', id, { text: 'ሰላም', client_id: 'line' });
  await act(ibo, 'chat', id, { text: 'ሰላም', client_id: 'line' }); // the first answer was lost
  await act(ibo, 'react', id, { emoji: '🔥' });
  const { messages } = await state(trainee, id);
  // The reaction shows up because it is younger than ten seconds and comes from someone other than
  // the trainee.
  expect(messages).toMatchObject([
    { type: 'system', text: '🔴 The live has started' },
    { type: 'chat', text: 'ሰላም', name: nameOf.get(ibo.id) },
    { type: 'reaction', emoji: '🔥' },
  ]);
  // Only the reaction lies above that id, and it is ibo's own, so nothing is left to deliver.
  expect((await state(ibo, id, `&since=${messages[1].id}`)).messages).toEqual([]);
  // However many hearts fly, they leave the chat its place.
  await database.rows(sql`
    insert into live_messages (session_id, person_id, type, text)
    select session_id, person_id, type, text from live_messages, generate_series(1, 200)
    where session_id = ${id} and type = 'reaction'`);
  // There are now 201 reactions, but at most 25 are sent along with the start line and the chat
  // line, which makes 27 and stays below the bound.
  const crowded = (await state(trainee, id)).messages;
  expect(crowded.slice(0, 2)).toEqual(messages.slice(0, 2));
  expect(crowded.length).toBeLessThan(50);

  expect(await act(leader, 'poll_create', id, { question: 'a?', options: ['Yes'] })).toMatchObject({ status: 400 });
  await act(leader, 'poll_create', id, { question: 'First?', options: ['Yes', 'No'] });
  // Opening a second poll closes the first, so the state shows this one.
  await act(leader, 'poll_create', id, { question: 'Second?', options: ['Yes', 'No'] });
  const { poll } = await state(ibo, id);
  const vote = (member: Member, option: number) => act(member, 'poll_vote', id, { poll_id: poll.id, option });
  // The second choice of ibo replaces the first. With the trainee's vote that makes two votes for
  // "No" and none for "Yes".
  await vote(ibo, 0);
  await vote(ibo, 1);
  await vote(trainee, 1);
  // The same question with the same options leaves the running poll and its votes alone.
  await act(leader, 'poll_create', id, { question: 'Second?', options: ['Yes', 'No'] }); // the first answer was lost
  // Two options are numbered 0 and 1, so 2 is refused and the trainee's earlier vote stays.
  expect(await vote(trainee, 2)).toMatchObject({ status: 409 });
  expect((await state(ibo, id)).poll).toMatchObject({
    ...{ question: 'Second?', status: 'open', total: 2, my_vote: 1 },
    options: [{ text: 'Yes', votes: 0 }, { text: 'No', votes: 2 }], // biome-ignore format: one poll
  });
  await act(leader, 'poll_close', id);
  expect((await state(ibo, id)).poll).toBeNull();
  expect(await vote(ibo, 0)).toMatchObject({ status: 409 });

  // A script address parses as a URL, so the refusal has to come from the demand for http or
  // https.
  expect(
    await act(leader, 'pin', id, { pinned: { kind: 'book', title: 'x', url: 'javascript:alert(1)' } }),
  ).toMatchObject({ status: 400 });
  await act(leader, 'pin', id, { pinned: { kind: 'book', title: 'መጽሐፍ', url: 'https://example.org' } });
  await act(leader, 'cta', id, { on: true, text: 'ይመዝገቡ' });
  expect((await state(ibo, id)).session).toMatchObject({ pinned: { kind: 'book' }, cta: 'ይመዝገቡ' });
  expect((await act(ibo, 'interest', id)).message).toContain(nameOf.get(leader.id));
  expect(await state(leader, id)).toMatchObject({ interested: 1 });

  const questions = '/live/questions.php';
  const list = async () => (await ibo.get(`${questions}?action=list&session_id=${id}&sort=top`)).questions;
  for (const text of ['One?', 'Two?']) await ibo.post(questions, { action: 'ask', session_id: id, text });
  // Without votes the questions stand in the order they were asked, so the second is "Two?". One
  // vote then lifts it to the top.
  const [, second] = await list();
  for (const _ of [1, 2]) await trainee.post(questions, { action: 'vote', id: second.id, delta: 1 });
  const answer = { action: 'answer', id: second.id, answer_text: 'Yes.' };
  // Even the one who asked can't answer; that is left to the host.
  expect(await ibo.post(questions, answer)).toMatchObject({ status: 403 });
  await leader.post(questions, answer);
  expect(await list()).toMatchObject([
    { text: 'Two?', votes: 1, is_answered: true, answer_text: 'Yes.', display_name: nameOf.get(ibo.id) },
    { text: 'One?', votes: 0, is_answered: false, answer_text: '' },
  ]);
  expect(await stranger.get(`${questions}?action=list&session_id=${id}`)).toMatchObject({ status: 404 });
});

test('a guest comes with the code of a member, whose prospect they become, and may do no more than a listener', async () => {
  const id = await create(leader);
  await start(leader, id);
  const { invite_link } = await act(ibo, 'join', id);
  await act(leader, 'join', id);
  const code = codeIn(invite_link);
  // The code is found whatever its case, and the session can be looked at before entering.
  expect(await guestWith().get(`/live/guest.php?code=${code.toLowerCase()}`)).toMatchObject({
    session: { id, topic: 'ስልጠና', status: 'live', inviter_name: nameOf.get(ibo.id) },
  });
  expect(await guestWith().get('/live/guest.php?code=NOTHERE')).toMatchObject({ status: 404 });
  const become = (status: string) => database.rows(sql`update members set status = ${status} where id = ${ibo.id}`);
  // While the inviting member is blocked their link answers like an unknown code. It works again
  // once they are active, which the entries below depend on.
  await become('blocked');
  expect(await enter(code, 'Hana', '0911 99 88 77')).toMatchObject({ status: 404 });
  await become('active');
  expect(await enter(code, 'Hana', '123')).toMatchObject({ status: 400, errors: { phone: expect.anything() } });

  const guest = guestWith('Hana');
  const isIn = async () => (await guest.get(`/live/guest.php?code=${code}`)).is_in;
  expect(await isIn()).toBe(false);
  // The first answers may get lost: the same phone is the same guest, as they have written last.
  const tries = [['Hanna', '0911 99 88 76'], ...Array(2).fill(['Hana', '0911 99 88 77'])];
  // Three sendings from one device: a misspelt name with a number ending in 76, then the right
  // pair ending in 77 twice. The later entry overwrites the earlier one.
  for (const [name, phone] of tries) expect(await enter(code, name, phone, 'Hana')).toMatchObject({ session_id: id });
  expect(await isIn()).toBe(true);
  expect(await act(guest, 'join', id)).toMatchObject({ is_host: false, can_publish: false, invite_link: '' });
  expect(await act(guest, 'chat', id, { text: 'Selam' })).toMatchObject({ success: true });
  // A guest's token counts only for what is open to guests, so the host's calls and the members'
  // pages answer 401, as does a live other than the one entered.
  expect(await act(guest, 'stage', id, { participant_id: 1, on: true })).toMatchObject({ status: 401 });
  expect(await guest.get('/prospect/list.php')).toMatchObject({ status: 401 });
  const other = await create(leader);
  expect(await act(guest, 'join', other)).toMatchObject({ status: 401 });

  const { people, leaderboard } = await state(leader, id);
  expect(leaderboard).toEqual([{ name: nameOf.get(ibo.id), guests: 1 }]);
  const hana = people.find((person: Row) => person.name === 'Hana');
  // The number was typed in local form with spaces and is stored in international form, which lets
  // the removal below recognise it in either.
  expect(hana).toMatchObject({ phone: '+251911998877', ref: nameOf.get(ibo.id), role: 'guest' });
  // The underscore matches one character, so a prospect left over from the number ending in 76
  // would appear as a second row.
  const prospects = await database.rows(
    sql`select full_name, owner_id from prospects where phone like '+25191199887_'`,
  );
  expect(prospects).toEqual([{ full_name: 'Hana', owner_id: ibo.id }]);

  // A member of another team may follow the link as well.
  expect(await stranger.post('/live/guest.php', { code })).toMatchObject({ session_id: id });
  expect(await act(stranger, 'join', id)).toMatchObject({ success: true });

  await act(leader, 'kick', id, { participant_id: hana.id });
  // Another name, another device and another way of writing the number: the removal holds by the
  // phone itself.
  expect(await enter(code, 'Hana again', '+251911998877')).toMatchObject({ status: 403 });
  // Nor does a member come back by signing out.
  const { id: strangerId, phone } = (await state(leader, id)).people.find(
    (person: Row) => person.name === nameOf.get(stranger.id),
  );
  // The host's list gives members' numbers too, so the removed member can be tried as a guest with
  // the same phone.
  await act(leader, 'kick', id, { participant_id: strangerId });
  expect(await enter(code, 'Somebody', phone)).toMatchObject({ status: 403 });
  expect(await isIn()).toBe(false);
  await leader.post(sessions, { action: 'end', id });
  expect(await enter(code, 'Late', '0911998866')).toMatchObject({ status: 409 });
  // After the end a guest can still read the state and see that it is over, until the job below
  // forgets them.
  expect((await state(guest, id)).session.status).toBe('ended');
  await database.rows(sql`update live_sessions set ended_at = now() - interval '2 hours' where id = ${id}`);
  await forgetGuests(database);
  // Once the guest is forgotten their token leads to no place, hence 401 and no longer a state.
  expect(await state(guest, id)).toMatchObject({ status: 401 });
  // A select without columns still returns one empty object for each match, so an empty list means
  // that no row is left.
  expect(await database.rows(sql`select from live_people where guest_name = 'Hana'`)).toEqual([]);
});

test('a guest with the name and number of who has filled in the questionnaire, and then another, changes nothing of theirs', async () => {
  const id = await create(leader);
  await start(leader, id);
  const code = codeIn((await act(ibo, 'join', id)).invite_link);
  const known = { full_name: 'Kebede Alemu', phone: '+251911440001' };
  // The questionnaire comes first and makes a prospect for ibo, with the number the guest will
  // type later.
  const asked = { ...known, sponsor_user_id: 'ibo', appointment_date: '2031-03-05T19:00:00' };
  expect(await guestWith().post('/public/prospect_create.php', asked)).toMatchObject({ success: true });
  // One device sends three numbers. The first belongs to the questionnaire's prospect and must
  // leave it alone, the second makes a new prospect and the third corrects that one, so the second
  // number is gone at the end.
  for (const phone of [known.phone, '+251911440002', '+251911440003']) await enter(code, known.full_name, phone);
  const prospects = await database.rows(
    sql`select phone from prospects where full_name = ${known.full_name} order by id`,
  );
  expect(prospects).toEqual([{ phone: known.phone }, { phone: '+251911440003' }]);
});

// Needs two connections at once, one of them waiting on a row lock of the other, so it runs only
// where the test setup provides postgres.
test.skipIf(!inject('postgres'))('a guest who comes again at the moment of their removal stays out', async () => {
  const id = await create(leader);
  await start(leader, id);
  const code = codeIn((await act(ibo, 'join', id)).invite_link);
  await enter(code, 'Sara', '0911 99 77 55');
  const { entering } = await database.transaction(async (db) => {
    // Holds the session's row so that the entry sent next has to wait for this transaction.
    await db.rows(sql`select from live_sessions where id = ${id} for no key update`);
    const entering = enter(code, 'Sara again', '0911 99 77 55');
    // Gives the entry half a second to reach the lock before the removal is written.
    await new Promise((resolve) => setTimeout(resolve, 500));
    await db.rows(sql`update live_people set kicked = true where session_id = ${id} and guest_name = 'Sara'`);
    // The promise is wrapped in an object because an async function would otherwise wait for it
    // before returning. The transaction would then wait for the entry, and the entry for the
    // transaction's lock.
    return { entering };
  });
  expect(await entering).toMatchObject({ status: 403 });
});

test('minutes count while sound and picture run, and a used-up month gives no more', async () => {
  const id = await create(leader);
  await act(leader, 'join', id);
  await start(leader, id);
  // Moving seen_at back makes the server believe that so many seconds have gone by since the last
  // sign of life.
  const pass = (seconds: number) =>
    database.rows(
      sql`update live_people set seen_at = seen_at - ${seconds}::int * interval '1 second' where session_id = ${id}`,
    );
  // Ten seconds without sound and picture count for nothing. The second reading comes within eight
  // seconds of the first and so writes nothing.
  await pass(10);
  await state(leader, id);
  expect((await state(leader, id)).rtc_minutes).toBe(0);
  for (const _ of [1, 2, 3, 4]) {
    // Sixteen seconds lie above the eight that a write needs and below the twenty that count at
    // most. Four rounds give 64 seconds, rounded up to 2 minutes.
    await pass(16);
    await state(leader, id, '&rtc=1');
  }
  expect((await state(leader, id)).rtc_minutes).toBe(2);
  settings.liveMinutes = 1;
  expect(await leader.get(`${room}?action=config`)).toMatchObject({ quota: { used_min: 2, free_min: 1 } });
  const refused = await act(leader, 'token', id);
  // Back to no limit before the refused answer is examined; a quota left at one minute would keep
  // tokens from later tests.
  settings.liveMinutes = 0;
  expect(refused).toMatchObject({ quota_full: true });
  expect(refused).not.toHaveProperty('token');
  expect(await leader.get(`${room}?action=config`)).toMatchObject({ livekit: true, quota: {} });
});

test('a live that has lost its host ends, and one that was never started is off', async () => {
  const film = { video_mode: 'youtube', external_video_url: 'https://www.youtube.com/live/abc_-123456' };
  // Created one after another, so their ids rise in this order and the statuses sorted by id below
  // line up with the names.
  const [running, onYoutube, hosted, planned] = [
    await create(admin),
    await create(admin, film),
    await create(admin),
    await create(admin, { scheduled_at: inHours(1) }),
  ];
  for (const id of [running, onYoutube, hosted]) await start(admin, id);
  const ids = [running, onYoutube, hosted, planned];
  // Until then the latest one, where the host is, stands first.
  expect((await feedOf(ibo)).filter((id) => ids.includes(id))).toEqual([hosted, onYoutube, running, planned]);
  // The started ones have now run for over eleven minutes, and the planned one is thirteen hours
  // past its time. A missing started_at stays null.
  await database.rows(sql`
    update live_sessions set started_at = started_at - interval '11 minutes', scheduled_at = scheduled_at - interval '14 hours'
    where id = any(${ids}::int[])`);
  // Joining marks the host as present in this one live only.
  await act(admin, 'join', hosted);
  await endForsaken(database);
  const rows = await database.rows(sql`select status from live_sessions where id = any(${ids}::int[]) order by id`);
  // In order: ended for want of its host, kept because a video runs without one, kept because the
  // host is there, and cancelled because nobody started it.
  expect(rows.map(({ status }) => status)).toEqual(['ended', 'live', 'live', 'cancelled']);
});

test('nobody waits for a live whose host was blocked', async () => {
  const ids = [await create(leader), await create(leader, { scheduled_at: inHours(2) })] as const;
  await start(leader, ids[0]);
  await act(ibo, 'join', ids[0]);
  const become = (status: string) => database.rows(sql`update members set status = ${status} where id = ${leader.id}`);
  // The job has to run while the host is blocked. The host is made active again right after, and
  // what was ended or cancelled stays so.
  await become('blocked');
  await endForsaken(database);
  await become('active');
  expect(await state(ibo, ids[0])).toMatchObject({ session: { status: 'ended' } });
  expect(await noticesOf(ibo, ids[1])).toMatchObject([{ message: 'Cancelled', is_read: true }]);
});
