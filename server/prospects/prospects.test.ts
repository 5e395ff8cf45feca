/*
 * Runs the app's own request functions against a real test server and its database, so that both
 * sides of each call are checked together. The tests share one server, one database and a few
 * members, and what one test stores is still there for the next. They therefore make their own
 * prospects, look them up by id and compare counts with what stood before. `as` chooses whose
 * calls follow, while an empty token makes the caller a stranger. Where the routes cannot bring
 * about a state, such as an appointment long past, the row is changed directly in SQL.
 */
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { json } from 'node:stream/consumers';
import { afterAll, expect, test } from 'vitest';
import { apiClient, apiGet, apiPost } from '../../app/core/api';
import { setAppLanguage } from '../../app/core/language';
import { login } from '../../app/core/session';
import {
  postProspectActivity as act,
  deleteProspectRequest,
  fetchProspectActivity,
  fetchProspects,
  lastOwnProspects,
  prospectFromJson,
  updateProspect,
} from '../../app/prospects/prospects';
import { toDate, wallClock } from '../../common/clock';
import type { Json } from '../../common/json';
import { statusAfter } from '../../common/prospects/steps';
import type { Row } from '../core/database';
import { settings } from '../core/settings';
import { sql } from '../core/sql';
import { startTestServer } from '../core/testServer';
import { remindOfMissed } from './reminders';
import { heatOf, leadScore } from './rules';

const { address, database } = await startTestServer();
apiClient.base = `${address}/api`;
// The expected timeline texts, such as “Made an appointment”, are the English ones.
setAppLanguage('en');

/**
 * Each member logs in once; later switches reuse the token and user from here.
 */
const sessions = new Map<string, { token: string; user: typeof apiClient.currentUser }>();
/** The calls that follow are this member's. */
async function as(name: string): Promise<number> {
  if (!sessions.has(name)) {
    await login(`${name}@example.org`, 'demo1234');
    // `login` leaves its result in `apiClient`, so it is copied at once, before a login of
    // somebody else replaces it.
    sessions.set(name, { token: apiClient.token, user: apiClient.currentUser });
  }
  const session = sessions.get(name);
  // Set even when the same member goes on, because some tests empty the token to call as a
  // stranger.
  apiClient.token = session?.token ?? '';
  apiClient.currentUser = session?.user;
  return session?.user?.id ?? 0;
}

/**
 * Cut to the whole minute, so that a moment sent as text and read back equals the expected date:
 * 12:34:56.789 becomes 12:34:00.000.
 */
const thisMinute = Math.floor(Date.now() / 60_000) * 60_000;
/**
 * Counts days of exactly 24 hours from that minute; a negative number gives the past.
 */
const inDays = (days: number) => new Date(thisMinute + days * 86_400_000);
/**
 * Counts up so that each prospect gets a number of its own, from +251911000000 on. A repeated one
 * would be refused as a duplicate in the same member's list.
 */
let numbers = 911_000_000;
/**
 * Makes a prospect of the current member that passes the checks, with an appointment tomorrow.
 * `fields` is spread last, so a test replaces just what it is about.
 */
async function create(fields: Json = {}): Promise<number> {
  const at = wallClock(inDays(1));
  const body = { full_name: 'ሄኖክ በቀለ', phone: `+251${numbers++}`, appointment_date: at, followup_date: at, ...fields };
  return (await apiPost('/v1/prospect/create.php', body)).data.id;
}
/**
 * Reads the prospect the way the app does, through the list and its parser. It is the current
 * member's own list, so `as` must have chosen the owner before.
 */
const listed = async (id: number) => prospectFromJson((await fetchProspects()).find((row) => row.id === id) ?? {});

test('a prospect has one appointment: whoever moves it, list, detail and timeline agree', async () => {
  await as('ibo');
  const at = wallClock(inDays(1));
  const alternative = wallClock(inDays(2));
  // The marker in the notes counts here because a date comes with it: it supplies the meeting type
  // and is cut off the note. The appointment itself is taken from `appointment_date`.
  const id = await create({
    phone: '0911 22 33 44',
    alt_date: alternative,
    notes: `[[APPT:${at}.000|ALT:${alternative}.000|TYPE:Virtual]] ከስራ በኋላ`,
  });
  // Compares both views of the same record, the list and the detail, so that a change which
  // reaches only one of them fails.
  const stands = async (date: Date | undefined, altDate: Date | undefined) => {
    expect(await listed(id)).toMatchObject({
      appointmentDate: date,
      altDate,
      meetingType: 'Virtual',
      notes: 'ከስራ በኋላ',
    });
    const { prospect } = await fetchProspectActivity(id);
    // The detail names the one appointment twice, hence the same date two times before the
    // alternative.
    expect([prospect.appointment, prospect.next_followup_at, prospect.alt_date].map(toDate)).toEqual([
      date,
      date,
      altDate,
    ]);
    expect(prospect).toMatchObject({ phone: '+251911223344', notes_legacy: 'ከስራ በኋላ' });
  };
  await stands(inDays(1), inDays(2));
  // Moving the appointment leaves the alternative alone; only taking the appointment away clears
  // it too.
  await updateProspect(id, { date: inDays(3) });
  await stands(inDays(3), inDays(2));
  // A list that was read before sends the old marker back with its note.
  await updateProspect(id, { notes: `[[APPT:${at}|ALT:|TYPE:Physical]] ከስራ በኋላ` });
  // The marker named the first day, no alternative and Physical, and none of it was taken over,
  // since no date was sent beside it.
  await stands(inDays(3), inDays(2));
  // With a space in place of the T, a second way of writing the moment that the server has to
  // understand.
  const next_at = wallClock(inDays(5)).replace('T', ' ');
  const { timeline } = await act({ action: 'outcome', id, result: 'appointment', next_at, note: 'ሻይ' });
  expect(timeline[0]).toMatchObject({ body: '📅 Made an appointment\nሻይ', next_at: inDays(5).toISOString() });
  await stands(inDays(5), inDays(2));
  // An empty moment takes the appointment away, and the alternative goes with it.
  await act({ action: 'followup', id, next_at: '' });
  expect(await listed(id)).toMatchObject({ appointmentDate: undefined, altDate: undefined, notes: 'ከስራ በኋላ' });
});

test('an outcome moves the status forward and counts as a contact once', async () => {
  await as('ibo');
  const id = await create();
  const next_at = wallClock(inDays(2));
  // Other tests make calls for this member on the same day, so only the difference to this count
  // can be checked.
  const { done_today: before } = await apiGet('/v1/prospect/activity.php', { action: 'today' });
  await act({ action: 'contact', id, channel: 'call' });
  await act({ action: 'outcome', id, result: 'answered', next_at });
  // The call and the answer that it brought are one contact, not two.
  expect(await listed(id)).toMatchObject({ status: 'called', contactCount: 1 });
  await updateProspect(id, { status: 'registered' });
  // A call that nobody answered must not pull a registered prospect back to an earlier status.
  await act({ action: 'outcome', id, result: 'no_answer', next_at });
  expect((await listed(id)).status).toBe('registered');
  const unanswered = await create();
  await act({ action: 'contact', id: unanswered, channel: 'call' });
  await act({ action: 'outcome', id: unanswered, result: 'no_answer', next_at });
  const today = await apiGet('/v1/prospect/activity.php', { action: 'today' });
  // Two calls were told since the first count, and one of the two prospects never answered; the
  // count rises by one.
  expect(today.done_today.call).toBe((before.call ?? 0) + 1);
  // A phone without mobile data tells of its call last.
  const late = await create();
  // No contact was told before, so the outcome itself has to count as the call.
  const outside = await act({ action: 'outcome', id: late, result: 'answered', next_at });
  expect(outside.counts).toEqual({ call: 1 });
  const told = await act({ action: 'contact', id: late, channel: 'call', ago: 300 });
  // The call that is told afterwards belongs to that outcome and raises nothing. `ago` dates it
  // back, so it stands below the outcome in a timeline that runs from newest to oldest.
  expect(told.prospect.contact_count).toBe(1);
  expect(told.timeline.map(({ type }: Row) => type)).toEqual(['outcome', 'call']);
  // Met without the app: the outcome is the contact.
  const other = await create();
  const { prospect, counts } = await act({ action: 'outcome', id: other, result: 'joined', next_at });
  expect(prospect).toMatchObject({ status: 'joined', contact_count: 1, lead_score: 100, heat: null });
  // Told again in a new sheet, after an answer that nobody had heard.
  const again = await act({ action: 'outcome', id: other, result: 'joined', next_at });
  expect([counts, again.counts]).toEqual([{ outcome: 1 }, { outcome: 1 }]);
});

// Each pair is a status and what the list shows after the tick: a new prospect moves up to called,
// the other two are not lowered.
test.each([
  ['new', 'called'],
  ['registered', 'registered'],
  ['joined', 'converted'],
])('a tick in the agenda never lowers %s, and taken back it restores it', async (status, ticked) => {
  await as('ibo');
  const id = await create();
  // The date goes along because a new date opens the appointment whatever the status is; the test
  // needs an open one to tick off.
  if (status !== 'new') await updateProspect(id, { status, date: inDays(2) });
  const before = await listed(id);
  expect(before.isAppointmentOpen).toBe(true);
  // The agenda sends `contacted` for a tick. The second tap must change nothing, above all not the
  // status that is kept for taking the tick back.
  for (let taps = 0; taps < 2; taps++) await updateProspect(id, { status: 'contacted' });
  await updateProspect(id, { status, was: { status } }); // nothing else was chosen
  expect(await listed(id)).toMatchObject({ status: ticked, isAppointmentOpen: false });
  // Here `new` means that the tick is taken back, not that the status becomes new: a registered
  // prospect is registered again.
  for (let taps = 0; taps < 2; taps++) await updateProspect(id, { status: 'new' });
  expect(await listed(id)).toMatchObject({ status: before.status, isAppointmentOpen: true });
  await updateProspect(id, { status: 'contacted' });
  // A ticked appointment that gets another date is open again, while the status keeps what the
  // tick had made of it.
  await updateProspect(id, { date: inDays(3) });
  expect(await listed(id)).toMatchObject({ status: ticked, isAppointmentOpen: true });
});

test('who refuses has no appointment any more, unless a new one is made then or later', async () => {
  await as('ibo');
  // Moves the appointment 20 days back and tells whether it counts as missed. This goes through
  // the database because a past date is refused when a prospect is created. One that was due
  // tomorrow is then 19 days old.
  const late = async (id: number) => {
    await database.rows(sql`update prospects set next_at = next_at - interval '20 days' where id = ${id}`);
    const { overdue } = await apiGet('/v1/prospect/activity.php', { action: 'today' });
    const isLate = overdue.some((row: Row) => row.id === id);
    // The server's list of missed appointments and the app's own flag have to give the same
    // answer.
    expect((await listed(id)).isAppointmentOverdue).toBe(isLate);
    return isLate;
  };
  const [one, other] = [await create(), await create()];
  await act({ action: 'outcome', id: one, result: 'not_interested' });
  expect(await late(one)).toBe(false);
  // After the refusal a new appointment is made; once its time has passed it counts as missed like
  // any other.
  await act({ action: 'followup', id: one, next_at: wallClock(inDays(5)) });
  expect(await late(one)).toBe(true);
  // This is the very moment that `create` had already set. It still has to count as a new
  // appointment, though the date does not differ.
  await act({ action: 'outcome', id: other, result: 'not_interested', next_at: wallClock(inDays(1)) });
  expect(await listed(other)).toMatchObject({ status: 'rejected', isAppointmentOpen: true });
  expect(await late(other)).toBe(true);
});

test('a new appointment wakes who was on hold', async () => {
  await as('ibo');
  const id = await create();
  await updateProspect(id, { status: 'registered' });
  await updateProspect(id, { status: 'hold', notes: 'ቆይ' });
  // The new date brings back the status from before the hold, here registered. It is found through
  // the timeline's last entry that led to the present status.
  await updateProspect(id, { date: inDays(9) });
  expect(await listed(id)).toMatchObject({ status: 'registered', notes: 'ቆይ' });
  const { timeline } = await fetchProspectActivity(id);
  // The waking is noted in the timeline, although nobody chose a status.
  expect(timeline[0].body).toBe('⏸️ On hold → 📝 Registered');
  await expect(updateProspect(id, { status: 'rich' })).rejects.toMatchObject({ statusCode: 400 });
});

test('heat and lead score follow from the record, until heat is set by hand', async () => {
  // One moment for all the scores, so that they do not depend on how long the test runs.
  const now = Date.now();
  // A record without contact or appointment. It scores 20; an appointment tomorrow and a contact
  // yesterday add 25, which makes 45, and the status `progress` adds 35 more, which makes 80.
  const fresh = { status: 'new', next_at: null, last_contact_at: null, contact_count: 0 };
  const soon = { next_at: inDays(1).toISOString(), last_contact_at: inDays(-1).toISOString() };
  expect(
    [fresh, { ...fresh, ...soon }, { ...fresh, ...soon, status: 'progress' }].map((row) => leadScore(row, now)),
  ).toEqual([20, 45, 80]);
  expect(heatOf({ ...fresh, ...soon, status: 'progress' }, now)).toBe('hot');
  // A refusal by somebody registered has a status of its own; for a new prospect the list shows
  // `rejected` in the test above.
  expect(statusAfter('not_interested', 'registered')).toBe('not_joined');
  await as('ibo');
  const id = await create();
  expect((await act({ action: 'heat', id, heat: 'hot' })).prospect).toMatchObject({ heat: 'hot', heat_manual: true });
  // `auto` gives up the choice made by hand, and heat follows from the record again, which for
  // this untouched prospect means cold.
  expect((await act({ action: 'heat', id, heat: 'auto' })).prospect).toMatchObject({
    heat: 'cold',
    heat_manual: false,
  });
});

test('refuses what a form would not send', async () => {
  await as('ibo');
  // Gives the names of the refused fields. If the prospect is created after all, this is its id,
  // and the comparison with a list of names fails.
  const refused = (fields: Json) => create(fields).catch((error) => Object.keys(error.errors ?? {}));
  expect(await refused({ full_name: ' ' })).toEqual(['full_name']);
  expect(await refused({ phone: '0911' })).toEqual(['phone']);
  expect(await refused({ age: 9 })).toEqual(['age']);
  // Both dates have to be empty, because the second one stands in for the first.
  expect(await refused({ appointment_date: '', followup_date: '' })).toEqual(['appointment_date']);
  // The follow-up date is still tomorrow here, but a filled appointment date goes first, and a day
  // is far beyond the minutes that are allowed for slow networks.
  expect(await refused({ appointment_date: wallClock(inDays(-1)) })).toEqual(['appointment_date']);
  expect(await refused({ dream: 'x'.repeat(5001) })).toEqual(['dream']);
});

test('one number stands once in a list; twins that came by link are merged with all they hold', async () => {
  await as('leader');
  const phone = '0912 34 56 78';
  const id = await create({ phone, notes: 'የድሮ ማስታወሻ', challenge: 'ደመወዝ አይበቃም', email: 'henok@example.org' });
  await act({ action: 'contact', id, channel: 'whatsapp', message: 'ሰላም' });
  // Another way of writing the same number: both come down to the key 912345678, by which
  // duplicates are found.
  await expect(create({ phone: '+251912345678' })).rejects.toMatchObject({ errors: { duplicate: expect.any(String) } });

  // Without a token the call is a stranger's. The form for strangers accepts a number that is
  // already in the member's list, and so the twins arise.
  apiClient.token = '';
  await apiPost('/v1/public/prospect_create.php', {
    sponsor_user_id: 'leader',
    full_name: 'Henok B.',
    phone: '251912345678',
    dream: 'የራሴ ቤት',
    challenge: 'ጊዜ የለኝም',
    appointment_date: wallClock(inDays(1)),
    type: 'Physical',
    answers: [{ q: 'Are you ready?', a: 'Yes' }],
  });
  await as('leader');
  const { mine } = await apiGet('/v1/prospect/duplicates.php');
  const group = mine.find((each: Row) => each.key === '912345678');
  expect(group.items.map((item: Row) => [item.full_name, item.notes_count, item.contact_count])).toEqual([
    ['ሄኖክ በቀለ', 1, 1],
    ['Henok B.', 0, 0],
  ]);
  const twin = group.items[1].id;
  // Gives the twin an entry of its own, to see that the merge carries it over.
  await act({ action: 'note', id: twin, body: 'ከሊንኩ የመጣ' });

  const stranger = await create();
  const merge = (merge_ids: number[]) =>
    apiPost('/v1/prospect/duplicates.php', { action: 'merge', keep_id: id, merge_ids });
  // A prospect with another number is no twin, so it cannot be merged away.
  await expect(merge([stranger])).rejects.toMatchObject({ statusCode: 422 });
  await merge([twin]);
  const { prospect, timeline } = await fetchProspectActivity(id);
  // The kept prospect takes over what it lacked, the dream and the answers, and keeps its own
  // note.
  expect(prospect).toMatchObject({ dream: 'የራሴ ቤት', notes_legacy: 'የድሮ ማስታወሻ', intake: { answers: [{ a: 'Yes' }] } });
  expect(timeline.map((entry: Row) => entry.type)).toEqual(['merge', 'note', 'whatsapp']);
  // Both had named a challenge. The twin's would be lost with its row, so the merge entry holds it
  // together with the twin's name and number.
  expect(timeline[0].body).toBe('🔗 Merged with Henok B., +251912345678\n🧩 ጊዜ የለኝም');
  expect((await fetchProspects()).some((row) => row.id === twin)).toBe(false);

  // Somebody of the same team is warned, without reading in the leader's list.
  await as('ibo');
  const check = async () => (await apiGet('/v1/prospect/check_phone.php', { phone })).data;
  // A member of the team learns who has this number in their list, but the prospect's name stays
  // empty.
  expect(await check()).toMatchObject({
    mine: null,
    team: { full_name: '', owner_name: 'ሰላማዊት ተስፋዬ' },
  });
  const become = (status: string) => database.rows(sql`update members set status = ${status} where handle = 'leader'`);
  await become('blocked');
  expect(await check()).toMatchObject({ team: null });
  // Set back because the next test acts as the leader again.
  await become('active');
});

test('the owner changes, those above read and advise, and nobody else sees anything', async () => {
  const owner = await as('ibo');
  const id = await create();
  const { timeline } = await act({ action: 'note', id, body: 'የእኔ ማስታወሻ' });
  const mine = timeline[0].id;

  await as('leader');
  // The list names the owner only to somebody else, so `owner_name` also shows that the leader
  // reads as another person.
  expect((await fetchProspects({ ownerId: owner })).some((row) => row.id === id && row.owner_name)).toBe(true);
  // The same prospect is in the leader's first leg and must not turn up in the second.
  expect((await fetchProspects({ scope: 'team', legId: 1 })).some((row) => row.id === id)).toBe(true);
  expect((await fetchProspects({ scope: 'team', legId: 2 })).some((row) => row.id === id)).toBe(false);
  const advised = await act({ action: 'note', id, body: 'ስለ ህልሙ ጠይቅ' });
  // A note by somebody above the owner is stored as advice, of the type `coach`.
  expect(advised.timeline[0]).toMatchObject({ type: 'coach', mine: true });
  const refused = { statusCode: 403 };
  await expect(updateProspect(id, { status: 'hold' })).rejects.toMatchObject(refused);
  await expect(act({ action: 'contact', id, channel: 'call' })).rejects.toMatchObject(refused);
  await expect(deleteProspectRequest(id)).rejects.toMatchObject(refused);
  // For the owner's note the leader gets 404, unlike the 403 for changes to the prospect itself.
  await expect(act({ action: 'note_delete', note_id: mine })).rejects.toMatchObject({ statusCode: 404 });

  await as('leader2');
  await expect(fetchProspectActivity(id)).rejects.toMatchObject(refused);
  await expect(fetchProspects({ ownerId: owner })).rejects.toMatchObject(refused);
  await expect(act({ action: 'note', id, body: 'x' })).rejects.toMatchObject(refused);

  await as('ibo');
  const coach = advised.timeline[0].id;
  // The owner cannot reword the advice of others, but may delete it, as the last step shows.
  await expect(act({ action: 'note_update', note_id: coach, body: 'x' })).rejects.toMatchObject(refused);
  await act({ action: 'note_update', note_id: mine, body: 'የተስተካከለ' });
  // Sends no body, and the text from the step before has to stay. Pinned, the note stands first,
  // although the advice is newer.
  const pinned = await act({ action: 'note_update', note_id: mine, pinned: true });
  expect(pinned.timeline[0]).toMatchObject({ id: mine, body: 'የተስተካከለ', edited: true, pinned: true });
  expect((await act({ action: 'note_delete', note_id: coach })).timeline).toHaveLength(1);
});

test('a stranger becomes a prospect of the sponsor alone, who hears of it', async () => {
  const body = {
    sponsor_user_id: 'ibo',
    full_name: '<b>Liya</b>',
    phone: '0922 33 44 55',
    dream: 'My own shop',
    challenge: 'No time',
    appointment_date: wallClock(inDays(1)),
    notes: '[[APPT:|ALT:|TYPE:Physical]] ',
    status: 'joined',
  };
  // Empties the token each time, so that the form is sent as by somebody who is not logged in.
  const send = (fields: Json) => {
    apiClient.token = '';
    return apiPost('/v1/public/prospect_create.php', { ...body, ...fields });
  };
  await expect(send({ sponsor_user_id: '' })).rejects.toMatchObject({ statusCode: 404 });
  await expect(send({ sponsor_user_id: '99999' })).rejects.toMatchObject({ statusCode: 404 });
  await expect(send({ phone: 'call me maybe' })).rejects.toMatchObject({ errors: { phone: expect.any(String) } });
  await expect(send({ appointment_date: wallClock(inDays(-1)) })).rejects.toMatchObject({ statusCode: 400 });
  // Halves of emoji, and what the database cannot keep, stop nobody.
  await send({ answers: [{ q: `\0${'🎉'.repeat(301)}`, a: '\ud83c' }] });
  await as('ibo');
  const own = (await fetchProspects()).filter((row) => row.full_name === '<b>Liya</b>');
  // Just one prospect, so the refused attempts have left nothing behind. The sent status `joined`
  // is ignored, and the name is stored as it was typed, with its tags.
  expect(own).toMatchObject([{ phone: '+251922334455', status: 'new', source: 'landing_page' }]);
  // Counted over all members: nobody but the sponsor has received this prospect.
  expect(await database.rows(sql`select 1 from prospects where full_name = '<b>Liya</b>'`)).toHaveLength(1);
  expect((await apiGet('/v1/notifications/list.php')).data[0]).toMatchObject({ notification_type: 'prospect' });
  // `manual` keeps `fetch` from following the redirect, whose target is what is checked.
  const link = await fetch(`${address}/p/ibo`, { redirect: 'manual' });
  expect(link.headers.get('location')).toBe('/prospect-landing?userId=ibo');
});

test('the own list is read again only where it has changed', async () => {
  await as('leader');
  const id = await create();
  await fetchProspects();
  // The list asks again from 15 seconds before its last answer. Rows made just now would fall into
  // that span and be sent once more, so all are dated back an hour.
  await database.rows(sql`update prospects set updated_at = now() - interval '1 hour'`);
  await fetchProspects();
  const answers: Row[] = [];
  const { fetch } = globalThis;
  // Keeps a copy of each answer, to see what the server really sent and not just what the app made
  // of it. The body can be read only once, hence the clone.
  globalThis.fetch = async (...request) => {
    const response = await fetch(...request);
    answers.push((await response.clone().json()) as Row);
    return response;
  };
  try {
    await updateProspect(id, { notes: 'አዲስ' });
    const before = await fetchProspects();
    // Only the changed prospect travels, while the app still returns its whole list.
    expect(answers.at(-1)?.data).toMatchObject([{ id, notes: expect.stringContaining('አዲስ') }]);
    await deleteProspectRequest(id);
    expect(await fetchProspects()).toHaveLength(before.length - 1);
    // The server sends no rows after the deletion, yet the list is shorter by one.
    expect(answers.at(-1)?.data).toEqual([]);
    // Deleted on another phone: the list is read whole again.
    await database.rows(sql`delete from prospects where id = ${before.find((row) => row.id !== id)?.id}`);
    expect(await fetchProspects()).toHaveLength(before.length - 2);
    // Opened before that, it goes at once.
    const gone = lastOwnProspects().rows[0]?.id;
    await database.rows(sql`delete from prospects where id = ${gone}`);
    // The 404 itself takes the prospect out of the list that the app holds; no list is read in
    // between.
    await expect(fetchProspectActivity(gone)).rejects.toMatchObject({ statusCode: 404 });
    expect(lastOwnProspects().rows.some((row) => row.id === gone)).toBe(false);
  } finally {
    // Put back even when a check fails, since the following tests use the same global.
    globalThis.fetch = fetch;
  }
});

test('advice and reading of texts come from rules, or from a model, and say which', async () => {
  await as('ibo');
  const id = await create({ dream: 'የራሴ ቤት' });
  // No model is set up yet, so the advice comes from the rules and says so with `is_ai`.
  const byRules = await act({ action: 'ai', id });
  expect(byRules).toMatchObject({ is_ai: false, ai: { next_step: expect.stringContaining('first call') } });
  expect(byRules.ai.message).toContain('የራሴ ቤት');
  const text = 'Sara Bekele 0977 66 55 44, nurse, tomorrow 3 pm';
  const tomorrow = wallClock(inDays(1)).slice(0, 10);
  const extract = () => apiPost('/v1/ai/extract_prospect.php', { text });
  expect(await extract()).toMatchObject({
    is_ai: false,
    people: 1,
    data: { full_name: 'Sara Bekele', phone: '+251977665544', appointment: `${tomorrow} 15:00` },
    duplicate: { mine: null },
  });

  // Read at the moment of each request, so it has to be set before the call that should receive
  // it.
  let answer: unknown;
  const model = createServer(async (request, response) => {
    const { messages } = (await json(request)) as Row;
    expect(messages).toHaveLength(2);
    response.end(JSON.stringify({ choices: [{ message: { content: JSON.stringify(answer) } }] }));
  });
  // Port 0 lets the system choose a free one, which is known only once the server listens.
  await new Promise<void>((done) => model.listen(0, '127.0.0.1', done));
  afterAll(() => model.close());
  // Test and server share this object in one process, so the change takes effect without a
  // restart; it is undone at the end.
  Object.assign(settings, { aiUrl: `http://127.0.0.1:${(model.address() as AddressInfo).port}/v1`, aiKey: 'key' });
  answer = { summary: 'So far', next_step: 'Call', message: '' };
  expect(await act({ action: 'ai', id })).toMatchObject({ is_ai: true, ai: answer });
  answer = { full_name: 'Sara', phone: '0977665544', people: 1 };
  expect(await extract()).toMatchObject({ is_ai: true, data: { full_name: 'Sara', phone: '+251977665544' } });
  // This number does not occur in the text, and no name comes with it. The answer is dropped, and
  // the rules read the text instead.
  answer = { phone: '0900000000' };
  expect(await extract()).toMatchObject({ is_ai: false, data: { full_name: 'Sara Bekele' } });
  Object.assign(settings, { aiUrl: '', aiKey: '' });
});

test('ready messages carry name and link, and those about the person what they told', async () => {
  await as('ibo');
  // The name holds a title and something that looks like a placeholder; the greeting has to come
  // out as plain “Liya”.
  const id = await create({ full_name: 'ወ/ሮ Liya {link} Tesfaye', need: 'training' });
  const { templates, missing } = await apiGet('/v1/prospect/activity.php', { action: 'templates', id, lang: 'om' });
  // The wish is empty too, but it is not listed, because the form has no place to add one.
  expect(missing).toEqual(['dream', 'challenge']);
  expect(templates[0]).toMatchObject({ personal: true, text: expect.stringContaining('Liya!') });
  expect(templates[0].text).toContain('“training”');
  expect(templates.some(({ text }: Row) => text.includes(`${address}/g/ibo`))).toBe(true);
});

test('who wants no calls is no work for today, until an appointment is made with them', async () => {
  await as('ibo');
  const id = await create();
  // Looks through the three lists that make up the day's work; being in one of them is enough.
  const isWork = async () => {
    const { due_today, overdue, uncalled } = await apiGet('/v1/prospect/activity.php', { action: 'today' });
    return [...due_today, ...overdue, ...uncalled].some((row) => row.id === id);
  };
  expect([await isWork(), (await listed(id)).isUncalled]).toEqual([true, true]);
  await database.rows(sql`update prospects set no_contact = true where id = ${id}`);
  expect(await isWork()).toBe(false);
  // The appointment's date is still stored, but it does not count as open while the prospect wants
  // no calls.
  expect(await listed(id)).toMatchObject({ noContact: true, isUncalled: false, isAppointmentOpen: false });
  const { ai } = await act({ action: 'ai', id });
  expect(ai).toMatchObject({ next_step: expect.stringContaining('in peace'), message: '' });
  // A new appointment ends the silence by itself; nobody has to clear the mark first.
  const { prospect } = await act({ action: 'followup', id, next_at: wallClock(inDays(3)) });
  expect(prospect.no_contact).toBe(false);
  expect(await listed(id)).toMatchObject({ noContact: false, isAppointmentOpen: true });
});

test('tells the owner once when an appointment passed two days ago without a follow-up', async () => {
  await as('ibo');
  const [missed, met, silent] = [
    await create({ full_name: 'Missed' }),
    await create({ full_name: 'Met' }),
    await create({ full_name: 'Not to be contacted' }),
  ];
  // Marks the appointments of all earlier tests as already told, so that this run can report only
  // those made here.
  await database.rows(sql`update prospects set reminded_for = next_at`);
  // 50 hours is just over two days. The second equals sign compares, so `no_contact` becomes true
  // for the silent one and false for the other two.
  await database.rows(sql`
    update prospects set next_at = now() - interval '50 hours', no_contact = id = ${silent}
    where id = any(${[missed, met, silent]}::int[])`);
  // This contact comes after the missed appointment and counts as the follow-up, so no notice is
  // due for this prospect.
  await act({ action: 'contact', id: met, channel: 'call' });
  const run = async () => {
    await remindOfMissed(database);
    return (await apiGet('/v1/notifications/list.php')).data.filter(
      (row: Row) => row.notification_type === 'prospect_overdue',
    );
  };
  const [notice, ...older] = await run();
  expect(notice.title).toContain('Missed');
  // The second run adds no notice: there are as many as after the first.
  expect(await run()).toHaveLength(older.length + 1);
});
