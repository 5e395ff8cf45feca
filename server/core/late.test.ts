/*
 * Runs calls that say how many seconds `ago` they were tapped against a test server, and checks
 * that they take effect as of that moment without undoing what was done since. The usual pattern
 * is a small history: something is set or written, a call older than it arrives and must change
 * nothing, then a newer one arrives and must count. The server, the signed-in members and the rows
 * made at the top are shared, so a test may find what earlier ones left. Answers often report
 * success either way, which is why `one` and `idOf` look into the database itself.
 */
import { expect, test } from 'vitest';
import type { Row } from './database';
import { columns, type Sql, sql } from './sql';
import { startTestServer } from './testServer';

const { database, signIn } = await startTestServer();
const [ibo, leader] = [await signIn('ibo'), await signIn('leader')];
/**
 * In seconds, as `ago` is; times in JavaScript need it multiplied by 1000.
 */
const day = 24 * 3600;
/**
 * The first column of the first row, or undefined when there is no row, which the removal tests
 * read as gone.
 */
const one = async (query: Sql) => Object.values((await database.row(query)) ?? {})[0];
/**
 * The highest id that matches, so right after a creation it is that of the new row.
 */
const idOf = (table: string, which = sql`true`) =>
  one(sql`select id from ${columns([table])} where ${which} order by id desc limit 1`);
const own = sql`member_id = ${ibo.id}`;

/**
 * These rows are made while the file loads and not in a hook: the table of the first `test.each`
 * is built before any test runs, and their ids stand in it.
 */
const task = (await ibo.post('/ibo/todo_create.php', { title: 'Call Abebe' })).data.id;
const entry = { title: 'Meeting', date: '2031-03-05', time: '19:00' };
const { event } = await ibo.post('/calendar/create.php', entry);
const prospect = (await ibo.get('/prospect/list.php')).data.find((each: Row) => each.status === 'new').id;
const note = (await ibo.post('/prospect/activity.php', { action: 'note', id: prospect, body: 'Shop' })).added;
const room = (await ibo.get('/messenger/rooms.php?action=list')).rooms[0].id;
const post = await idOf('posts');

// A row holds the title, the path, the body that switches something on, the fields laid over it to
// switch it off, and a query that is true while it is on.
test.each<[string, string, Row, Row, Sql]>([
  [
    'a task’s tick',
    '/ibo/todo_toggle.php',
    { id: task, status: 'done' },
    { status: 'pending' },
    sql`select completed_at is not null from tasks where id = ${task}`,
  ],
  [
    'a tick in the calendar',
    '/calendar/update.php',
    { id: event.id, completed: true },
    { completed: false },
    sql`select count(*) = 1 from calendar_ticks where ${own} and entry_id = ${event.id}`,
  ],
  [
    'an appointment’s tick',
    '/prospect/update.php',
    { id: prospect, status: 'contacted' },
    { status: 'new' },
    sql`select done_from is not null from prospects where id = ${prospect}`,
  ],
  [
    'a note’s pin',
    '/prospect/activity.php',
    { action: 'note_update', note_id: note, pinned: true },
    { pinned: false },
    sql`select pinned from prospect_entries where id = ${note}`,
  ],
  [
    'a muted chat',
    '/messenger/rooms.php',
    { action: 'mute', id: room, value: true },
    { value: false },
    sql`select muted from chat_members where ${own} and room_id = ${room}`,
  ],
  [
    'a like',
    '/viral/react.php',
    { post_id: post, type: 'like' },
    { type: '' },
    sql`select count(*) = 1 from post_reactions where ${own} and post_id = ${post}`,
  ],
])('%s that comes late leaves what the member has said since', async (_, path, on, off, stands) => {
  // `say({})` switches on and `say(off)` switches off, both with the same ids. A call that is
  // ignored is answered with success too, so the result is read from the database.
  const say = async (body: Row, ago?: number) => {
    expect(await ibo.post(path, { ...on, ...body, ago })).toMatchObject({ success: true });
    return one(stands);
  };
  // A punctual call is noted by `isLastWord` as 30 seconds old, since it may have been under way
  // that long.
  expect(await say(off)).toBe(false);
  // Tapped 60 seconds ago, this is older than the word noted at 30 seconds ago, so it is dropped.
  expect(await say({}, 60)).toBe(false);
  expect(await say({})).toBe(true);
  expect(await say(off, 60)).toBe(true);
  // What nobody has said anything about since counts, whatever else has changed there.
  await database.rows(sql`delete from last_words`);
  // With no word noted the insert meets no conflict, so the call counts and leaves its own moment,
  // 60 seconds ago. The following tap of 30 seconds ago is newer than that and counts as well.
  expect(await say(off, 60)).toBe(false);
  expect(await say({}, 30)).toBe(true);
  // The first word took some seconds to arrive, and the second one was tapped meanwhile.
  expect(await say({})).toBe(true);
  // The punctual word before was noted at 30 seconds ago, so a tap of 3 seconds ago is newer and
  // counts.
  expect(await say(off, 3)).toBe(false);
  // 5 seconds ago is before the 3 just noted, so the order of the taps decides and not that of
  // arrival.
  expect(await say({}, 5)).toBe(false);
  // A punctual call skips the comparison. It would lose otherwise, as its noted moment of 30
  // seconds ago lies before the last word.
  expect(await say({})).toBe(true);
});

/**
 * Nine days old, so that the late taps in these tests, at most three days back, fall after its
 * creation.
 */
const addOldProspect = () =>
  one(sql`
    insert into prospects (owner_id, full_name, created_at) values (${ibo.id}, 'Hana', now() - interval '9 days')
    returning id`);

// A row holds the late outcome, what was done since, and the status and appointment that must
// result. The newer act doesn't win in every case: a late `joined` still counts after `thinking`,
// and a late `appointment` gives its date to a prospect who has only not answered since.
test.each<[string, Row, string, string]>([
  ['not_interested', { action: 'outcome', result: 'joined' }, 'joined', ''],
  ['not_interested', { action: 'followup', next_at: '2031-03-06T19:00:00' }, 'new', '2031-03-06T19:00:00'],
  ['appointment', { action: 'outcome', result: 'not_interested' }, 'not_joined', ''],
  ['appointment', { action: 'outcome', result: 'no_answer' }, 'progress', '2031-03-05T19:00:00'],
  ['appointment', { status: 'hold' }, 'hold', ''],
  ['joined', { action: 'outcome', result: 'thinking' }, 'joined', ''],
])('the outcome %s that comes late, after %o: %s', async (result, since, status, appointment) => {
  const at = Date.now() - 2 * day * 1000;
  const id = await addOldProspect();
  // Sent without `ago`, so it is two days newer than the outcome that follows. Rows without an
  // action change the status directly, through the other path.
  await ibo.post(since.action ? '/prospect/activity.php' : '/prospect/update.php', { id, ...since });
  const next_at = result === 'appointment' ? '2031-03-05T19:00:00' : undefined;
  const say = (more: Row) => ibo.post('/prospect/activity.php', { id, ago: 2 * day, ...more });
  await say({ action: 'note', body: 'Met at the shop' });
  const { listed, timeline } = await say({ action: 'outcome', result, next_at });
  expect([listed.status, listed.appointment_date ?? '']).toEqual([status, appointment]);
  // Keeps the entries dated within a minute of the tap. What was done since is dated now, two days
  // away, and falls out.
  const late = timeline.filter(({ created_at }: Row) => Math.abs(Date.parse(created_at) - at) < 60_000);
  // Even an outcome that no longer changes the status stays in the timeline at its own time. The
  // newest comes first, so the outcome stands before the note that was sent ahead of it.
  expect(late.map(({ type }: Row) => type)).toEqual(['outcome', 'note']);
});

// An object whose `toString` is a number throws in JavaScript when it is turned into text. The
// answer has to be a 400 all the same.
test('an id that is none is refused', async () => {
  expect((await ibo.post('/ibo/todo_toggle.php', { id: { toString: 1 }, status: 'done' })).status).toBe(400);
});

test('what belongs to a day belongs to that of the tap', async () => {
  const trainee = await signIn('trainee');
  const plan = { oldHabit: 'Late nights', newHabit: 'Read' };
  const late = { ago: 3 * day };
  // Begun three days ago, with the first day counted as 1, today is day 4.
  expect((await trainee.post('/habits/create.php', { ...plan, ...late })).data.dayIndex).toBe(4);
  // Carries the same `ago` as the creation, so at the moment of the tap it was still day 1.
  const check = (dayIndex: number) => trainee.post('/habits/check.php', { dayIndex, status: 'yes', ...late });
  expect((await check(1)).data.checkHistory).toEqual({ 1: 'yes' });
  expect((await check(2)).status).toBe(409); // that day had not come yet

  // Clears what this trainee may have already, so that the late calls below begin the journey and
  // the report anew.
  await database.rows(sql`delete from daily_reports where member_id = ${trainee.id}`);
  await database.rows(sql`delete from journeys where member_id = ${trainee.id}`);
  expect((await trainee.post('/journey/save.php', { is_locked: true, ...late })).data.current_day).toBe(4);
  const since = (date: string) => (Date.now() - Date.parse(date)) / 86_400_000;
  // Not a full 3, because a bare date is parsed as midnight UTC: where local time is three hours
  // ahead, the difference can be as small as 2.875.
  expect(since((await trainee.post('/trainee/daily_report.php', late)).data.report_date)).toBeGreaterThan(2.8);

  await database.rows(sql`delete from focus_sessions`);
  const { data } = await trainee.post('/deep_work/sessions.php', { actual_min: 25, began_ago: 1500, ...late });
  // Seven days with today last, at index 6, so three days ago is index 3.
  expect(data.days.map(({ minutes }: Row) => minutes > 0)).toEqual([false, false, false, true, false, false, false]);
});

test('a newer appointment stays open when an old one’s tick or outcome comes late; a call and a line of the notes stand once', async () => {
  const prospect = await addOldProspect();
  const say = (action: string, more: Row) => ibo.post('/prospect/activity.php', { action, id: prospect, ...more });
  const [first, newer] = ['2031-03-05T19:00:00', '2031-03-06T19:00:00'];
  await say('followup', { next_at: newer });
  // `was` names the appointment that the tick was meant for. The prospect has the newer one by
  // now, so that must not be marked as done.
  const tick = { id: prospect, status: 'contacted', was: { appointment_date: first }, ago: 60 };
  expect((await ibo.post('/prospect/update.php', tick)).data.appointment_done).toBeUndefined();
  const outcome = { result: 'appointment', next_at: first, client_id: 'outcome', ago: 60 };
  const { counts, listed } = await say('outcome', outcome);
  // The outcome is counted, but `newer` was planned after its tap of 60 seconds ago and keeps its
  // place.
  expect([counts.outcome, listed.status, listed.appointment_date]).toEqual([1, 'progress', newer]);
  // Moves the planning to 120 seconds ago, before the tap at 60, so the date of the late outcome
  // now wins. It gets another `client_id` so as not to pass for the call before.
  await database.rows(sql`update prospects set planned_at = now() - interval '2 minutes' where id = ${prospect}`);
  expect((await say('outcome', { ...outcome, note: 'Again', client_id: 'next' })).listed.appointment_date).toBe(first);

  const count = async () => (await ibo.get(`/prospect/activity.php?id=${prospect}`)).counts.call;
  const before = (await count()) ?? 0;
  // The same `client_id` arrives twice, first on time and then as three days old, and may add only
  // one call.
  for (const ago of [undefined, 3 * day]) await say('contact', { channel: 'call', client_id: 'call', ago });
  expect(await count()).toBe(before + 1);

  const hold = { id: prospect, status: 'hold', add_note: 'On hold' };
  for (let times = 0; times < 2; times++) await ibo.post('/prospect/update.php', hold);
  expect((await ibo.post('/prospect/update.php', hold)).data.notes.match(/On hold/g)).toHaveLength(1);
});

test.each<[string, Row]>([
  ['/prospect/update.php', { full_name: 'Hana Bekele' }],
  ['/prospect/activity.php', { action: 'note', body: 'Wants to join' }],
  ['/prospect/activity.php', { action: 'followup', next_at: '2031-03-05T19:00:00' }],
])('who was worked with since stays when their removal comes late: %s %o', async (path, work) => {
  const id = await addOldProspect();
  // Tells whether the prospect is gone; the call succeeds in both cases.
  const remove = async (ago: number) => {
    expect(await ibo.post('/prospect/delete.php', { id, ago })).toMatchObject({ success: true });
    return !(await idOf('prospects', sql`id = ${id}`));
  };
  await ibo.post(path, { id, ...work, ago: 3600 });
  // The work was done an hour ago: a removal tapped a day ago is older and is ignored, one tapped
  // 1800 seconds ago is newer and counts.
  expect(await remove(day)).toBe(false);
  expect(await remove(1800)).toBe(true);
});

const word = { title: 'Lake Tana', description: 'Blue' };
const goal = { ...word, area: 'health', horizon: 5, priority: 1 };
const script = { title: 'Lake Tana', content: 'Blue' };
const sale = { ...word, starts_at: '2031-03-05T19:00:00', types: [{ name: 'Usual' }] };
const book = { kind: 'book', title: 'Lake Tana' };
const module_id = await one(sql`insert into academy_modules (owner_id) values (${leader.id}) returning id`);
const folder = { type: 'folder', name: 'Plans' };
const title = 'Tana';

test.each<[table: string, script: string, make: string, Row, change: string, Row, remove: string]>([
  ['tasks', '/ibo/todo_', 'create.php', word, 'update.php', { title }, 'delete.php'],
  ['tasks', '/ibo/todo_', 'create.php', word, 'toggle.php', { status: 'done' }, 'delete.php'],
  ['dreams', '/dream/', 'create.php', word, 'update.php', { title }, 'delete.php'],
  ['life_goals', '/trainee/life_goals.php?action=', 'create', goal, 'edit', { title }, 'delete'],
  ['calendar_entries', '/calendar/', 'create.php', entry, 'create.php', { ...entry, title }, 'delete.php'],
  ['sales_scripts', '/library/scripts.php?action=', 'save', script, 'save', { ...script, content: 'Green' }, 'delete'],
  ['events', '/tickets/events.php?action=', 'save', sale, 'save', { title }, 'delete'],
  ['document_folders', '/documents/', 'create.php', folder, 'update.php', { ...folder, name: title }, 'delete.php'],
  ['portfolio_items', '/profile/hub.php?action=item_', 'save', book, 'save', { ...book, title }, 'delete'],
  ['academy_lessons', '/academy/manage.php?action=lesson_', 'save', { module_id, title }, 'media', word, 'delete'],
])('what was written since stays when its deletion comes late: %s', async (table, script, ...calls) => {
  const [make, first, change, words, remove] = calls;
  const say = async (action: string, body: Row) =>
    expect(await leader.post(script + action, body)).toMatchObject({ success: true });
  // Made two days ago and changed an hour ago, so a deletion from a day ago falls between the two
  // and must be ignored.
  await say(make, { ...first, ago: 2 * day });
  const id = await idOf(table);
  await say(change, { id, ...words, ago: 3600 });
  const isGone = async (ago: number) => {
    // Only the folder has a `type` to send; it is undefined in the other rows.
    await say(remove, { id, type: first.type, ago });
    return !(await idOf(table, sql`id = ${id}`));
  };
  expect(await isGone(day)).toBe(false);
  expect(await isGone(1800)).toBe(true);
});

test('what was deleted or left before stays when it has begun anew since', async () => {
  const covenant = { last_year_income: 1, future_target: 2, activities: Array(7).fill('a'), full_name: 'Hana' };
  const bank = async () => (await ibo.get('/mental_bank/get.php')).data.master?.full_name;
  await ibo.post('/mental_bank/save.php', { ...covenant, is_agreed: true });
  // Tapped a minute ago, before the covenant was saved just now, so it must not delete it.
  await ibo.post('/mental_bank/delete_mental_bank.php', { ago: 60 });
  expect(await bank()).toBe('Hana');
  await ibo.post('/mental_bank/delete_mental_bank.php', {});
  expect(await bank()).toBeUndefined();

  const group = { action: 'create', title: 'Team', member_ids: [ibo.id], client_id: 'group' };
  const { id } = (await leader.post('/messenger/groups.php', group)).group;
  const members = async () =>
    (await leader.get(`/messenger/groups.php?action=info&id=${id}`)).group.members.map((each: Row) => each.id);
  // The group was made after this tap, and so was the membership. Neither leaving nor being
  // removed a minute ago may end it.
  await ibo.post('/messenger/groups.php', { action: 'leave', id, ago: 60 });
  await leader.post('/messenger/groups.php', { action: 'remove', id, user_id: ibo.id, ago: 60 });
  expect(await members()).toContain(ibo.id);
  await ibo.post('/messenger/groups.php', { action: 'leave', id });
  // Made long ago, only the answer was lost: nobody is added again.
  await leader.post('/messenger/groups.php', { ...group, ago: 3 * day });
  // The repeated creation has the `client_id` of the first, so it must not bring back the member
  // who has left since.
  expect(await members()).toEqual([leader.id]);
});
