/*
 * Checks, against a running test server and its database, that a form sent again with the same
 * `client_id` stands for one thing, not for two. The first tests follow single cases: tries at the
 * same time, words changed elsewhere between two tries, and guests. A table of forms then goes
 * through one common test, which loses an answer, corrects a word, removes the result and sends
 * again. The last test covers things that somebody has already answered or voted on. Server,
 * members and rows are shared by the whole file, so rows that one test leaves behind are there for
 * the next.
 */
import { expect, test } from 'vitest';
import type { Row } from './database';
import { post, Refusal } from './http';
import { columns, type Sql, sql } from './sql';
import { startTestServer } from './testServer';

// A route for the guest test alone. `makes` tells how to find the id in the first answer, and what
// to do instead of the handler when the form comes again. As `change` gives back the body it was
// handed, an answer shows which of the two has run.
post(
  '/v1/test/guest_order.php',
  async ({ db, body }) => {
    // Thrown before the insert, so a try without a name leaves nothing that a later one could be
    // taken for.
    if (!body.name) throw new Refusal(422, 'Name?');
    // The id is the literal 7 for every insert. Equal ids therefore prove nothing here; only a
    // `name` in the order shows that `change` answered.
    return {
      success: true,
      order: await db.row(sql`insert into tries (key) values (${`order ${body.name}`}) returning 7 as id`),
    };
  },
  { open: true, makes: { id: ({ order }) => order.id, change: async ({ body }) => ({ success: true, order: body }) } },
);
/**
 * `database` reaches the rows past the routes, so that tests can count what was really written and
 * alter it as somebody else would.
 */
const { database, signIn, guestWith } = await startTestServer();
const ibo = await signIn('ibo');

/**
 * Finds titles by their beginning, oldest first: 'One' also finds 'One 7' and 'One more'. Tests
 * that count with it need a beginning that no other test uses for its tasks.
 */
const titles = async (which: string) =>
  (await database.rows(sql`select title from tasks where title like ${`${which}%`} order by id`)).map(
    ({ title }) => title,
  );

test('a form makes one thing, with its last words, also when all its tries arrive at once', async () => {
  const client_id = 'form 1';
  // `more` is spread last, so a call can add fields such as `was`, or replace the title.
  const add = (title: string, more: Row = {}) => ibo.post('/ibo/todo_create.php', { client_id, title, ...more });
  // All 20 are sent before any answer is awaited, so that they meet in the server: looking for an
  // earlier try and then inserting, without a lock or a unique key, could make several tasks.
  const answers = await Promise.all(Array.from({ length: 20 }, (_, time) => add(`One ${time}`)));
  // Status and id are joined into one text for each answer. A single different id or status would
  // make the set larger than 1.
  expect(new Set(answers.map(({ status, data }) => `${status} ${data.id}`)).size).toBe(1);
  expect(await titles('One')).toHaveLength(1);

  // What another phone has changed meanwhile stays, where the form has not.
  const [{ data }] = answers as [Row];
  // What the form held when it was last sent. The server can compare it with the new words to see
  // which fields the form itself has changed.
  const first = { title: 'One', description: 'Mene' };
  await ibo.post('/ibo/todo_update.php', { id: data.id, ...first });
  await ibo.post('/ibo/todo_update.php', { id: data.id, title: 'One, theirs' });
  // The title equals the one in `was`, so the form has not touched it and 'One, theirs' stays. The
  // description went from 'Mene' to 'Mine' while the stored one was still 'Mene', so it is
  // replaced.
  const after = await add('One', { description: 'Mine', was: first });
  expect(after.data).toMatchObject({ id: data.id, title: 'One, theirs', description: 'Mine' });

  await ibo.post('/ibo/todo_update.php', { id: data.id, description: 'Theirs' });
  // Sent without `was`, but with the same words as the try before: the form has changed nothing
  // since, so 'Theirs' stays.
  const again = await add('One', { description: 'Mine' });
  expect(again.data).toMatchObject({ id: data.id, title: 'One, theirs', description: 'Theirs' });

  // The same id from another member, and another id with the same title, each make a task of their
  // own. With the first one that is three.
  await (await signIn('leader')).post('/ibo/todo_create.php', { client_id, title: 'One more' });
  await ibo.post('/ibo/todo_create.php', { client_id: 'form 2', title: 'One more' });
  expect(await titles('One')).toHaveLength(3);

  await ibo.post('/ibo/todo_delete.php', { id: data.id });
  // The id's task is deleted, so this try makes a new one, and the id then belongs to that: the
  // next try changes its title instead of adding a fourth.
  const anew = await add('One again');
  expect(await add('One again, later')).toMatchObject({ success: true, data: { id: anew.data.id } });
  expect(await titles('One')).toEqual(['One more', 'One more', 'One again, later']);
});

test('a form that comes again replaces nothing that its member has written elsewhere meanwhile, and not read', async () => {
  // `later` is declared further down. That works because a test's body runs only after the whole
  // file has been evaluated.
  const first = { full_name: 'Liya Mene', phone: '0911556614', appointment_date: later, notes: 'Shop' };
  const { data } = await ibo.post('/prospect/create.php', { ...first, client_id: 'form 3' });
  const notes = 'Shop in Adama, open on Sundays';
  await ibo.post('/prospect/update.php', { id: data.id, notes });
  // Each try has a new name and says through `was` what the first one held. `more` comes last, so
  // it can change the notes too or add `seen`.
  const again = (more: Row) =>
    ibo.post('/prospect/create.php', { ...first, full_name: 'Liya Mine', client_id: 'form 3', was: first, ...more });
  // Only the name differs from `was`. The notes are still 'Shop' in the form, so the longer ones
  // written elsewhere stay.
  expect((await again({})).data).toMatchObject({
    id: data.id,
    full_name: 'Liya Mine',
    notes: expect.stringMatching(notes),
  });
  // Now both sides have changed the notes: the form from 'Shop' to 'A shop', the member elsewhere
  // to the longer text. Neither is dropped silently: the answer is 409, with the stored words in
  // `stands`.
  const { status, stands } = await again({ notes: 'A shop' });
  expect([status, stands]).toEqual([409, { notes }]);
  // Sending `stands` back as `seen` says that the member has read those words, so the form may now
  // replace them.
  expect((await again({ notes: 'A shop', seen: stands })).data.notes).toMatch('A shop');

  // Apps from before can't say what was read: both stand.
  const old = (description: string, more: Row = {}) =>
    ibo.post('/ibo/todo_create.php', { client_id: 'old', title: 'Old app', description, ...more });
  const { id } = (await old('Mene')).data;
  await ibo.post('/ibo/todo_update.php', { id, description: 'Theirs' });
  // The same conflict as with the notes above, but with `tried` and `over` and without `seen`.
  // Instead of a 409 a second task is made, which the query by id finds after the first.
  await old('Mine', { was: { description: 'Mene' }, tried: [{ description: 'Mene' }], over: ['description'] });
  expect(await database.rows(sql`select description from tasks where title = 'Old app' order by id`)).toEqual([
    { description: 'Theirs' },
    { description: 'Mine' },
  ]);
});

test('a refused try is none, and a stranger’s id counts only when nobody else can have it', async () => {
  const order = (client_id: string, name: string) => guestWith().post('/test/guest_order.php', { client_id, name });
  // Guests have no account that would keep their ids apart, so the id alone must be hard to hit by
  // chance. This one has 32 characters; the '1' below is too short to count.
  const id = 'a'.repeat(32);
  expect(await order(id, '')).toMatchObject({ status: 422 });
  expect(await order(id, 'Abebe')).toMatchObject({ order: { id: 7 } });
  // The name in the order shows that `change` answered, and the 7 that it was given the id of the
  // first order.
  expect(await order(id, 'Abeba')).toMatchObject({ order: { id: 7, name: 'Abeba' } });
  await order('1', 'Chala');
  // `toEqual` allows no further field. An order without a name comes from the handler, so the
  // second '1' was taken as a new form.
  expect((await order('1', 'Chaltu')).order).toEqual({ id: 7 });
});

/** What a form writes, and the column in which its word ends up. */
interface Form {
  /**
   * Left out, it is the member 'ibo'; an empty text stands for a guest.
   */
  who?: string;
  path: string;
  column: string;
  word: string;
  /**
   * A function where the fields need ids that exist only once the server runs, or something that
   * must be made first.
   */
  more?: Row | (() => Promise<Row>);
  /** Deletes it, where its words are only a part of it. */
  remove?: Sql;
}
const leader = await signIn('leader');
/**
 * Gives the newest row, as it sorts by id downwards, and undefined for an empty table.
 */
const firstOf = async (table: 'posts' | 'events' | 'academy_modules') =>
  (await database.row(sql`select id from ${columns([table])} order by id desc limit 1`))?.id as number;
const later = '2031-03-05T19:00:00';

const forms: Record<string, Form> = {
  prospect: {
    path: '/prospect/create.php',
    column: 'prospects.full_name',
    word: 'full_name',
    more: { phone: '0911556611', appointment_date: later },
  },
  'note about a prospect': {
    path: '/prospect/activity.php',
    column: 'prospect_entries.body',
    word: 'body',
    more: async () => ({ action: 'note', id: (await ibo.get('/prospect/list.php')).data[0].id }),
  },
  'stranger’s questionnaire': {
    who: '',
    path: '/public/prospect_create.php',
    column: 'prospects.full_name',
    word: 'full_name',
    more: { sponsor_user_id: 'ibo', phone: '0911556612', appointment_date: later },
  },
  'visitor’s testimonial': {
    who: '',
    path: '/public/testimonial.php',
    column: 'testimonials.author_name',
    word: 'author_name',
    more: { handle: 'ibo', body: 'Patient' },
  },
  'visitor’s question': {
    who: '',
    path: '/public/gate_ask.php',
    column: 'prospect_entries.body',
    word: 'question',
    // The visitor registers under a key first, and the question then carries the same key. The two
    // requests come from different guests of `guestWith`, so the key is what links them.
    async more() {
      const [key, phone] = ['a'.repeat(32), '0911556613'];
      await guestWith().post('/public/gate_register.php', { key, member: 'ibo', full_name: 'Liya Bekele', phone });
      return { key };
    },
  },
  task: { path: '/ibo/todo_create.php', column: 'tasks.title', word: 'title' },
  'entry in the calendar': {
    path: '/calendar/create.php',
    column: 'calendar_entries.title',
    word: 'title',
    more: { date: '2031-03-05', time: '19:00' },
  },
  'life goal': {
    path: '/trainee/life_goals.php',
    column: 'life_goals.title',
    word: 'title',
    more: { action: 'create', area: 'health', horizon: 5 },
  },
  dream: { path: '/dream/create.php', column: 'dreams.title', word: 'title' },
  habit: {
    path: '/habits/create.php',
    column: 'habit_challenges.new_habit',
    word: 'newHabit',
    more: async () => ({ oldHabit: 'Late', habit_id: (await ibo.get('/habits/get.php')).data?.id ?? 0 }),
  },
  'word to the mentor': { path: '/habits/challenge.php', column: 'habit_struggles.text', word: 'challengeText' },
  'folder of documents': {
    who: 'leader',
    path: '/documents/create.php',
    column: 'document_folders.name',
    word: 'name',
    more: { type: 'folder' },
  },
  'entry in the info center': {
    who: 'leader',
    path: '/info_center/items.php',
    column: 'info_item_texts.title',
    word: 'title',
    more: { action: 'save', kind: 'branch' },
  },
  script: {
    path: '/library/scripts.php',
    column: 'sales_script_texts.title',
    word: 'title',
    more: { action: 'save', content: 'Selam' },
  },
  book: {
    who: 'leader',
    path: '/library/books.php',
    column: 'books.title',
    word: 'title',
    async more() {
      const cover = new FormData();
      // Appended before the file: a form keeps this order, and `receiveForm` asks which files a
      // call takes with only the fields that came before the first one.
      cover.append('upload_type', 'cover');
      cover.append('file', new File([Buffer.from('GIF89a\x02\0\x02\0', 'latin1')], 'a.gif'));
      const { url } = await leader.post('/library/upload.php', cover);
      return { action: 'submit', id: 0, cover_url: url, chapters: [{ title: '1', content: 'A' }] };
    },
  },
  'work of the portfolio': {
    path: '/profile/hub.php',
    column: 'portfolio_items.title',
    word: 'title',
    more: { action: 'item_save', kind: 'book' },
  },
  testimonial: {
    path: '/profile/hub.php',
    column: 'testimonials.author_name',
    word: 'author_name',
    more: { action: 'testimonial_add', kind: 'text' },
  },
  group: { path: '/messenger/groups.php', column: 'chat_rooms.title', word: 'title', more: { action: 'create' } },
  poll: {
    path: '/messenger/msgs.php',
    column: 'chat_messages.text',
    word: 'question',
    more: async () => ({
      action: 'poll_create',
      room_id: (await ibo.get('/messenger/rooms.php?action=list')).rooms[0].id,
      options: ['A', 'B'],
    }),
  },
  campaign: {
    who: 'leader',
    path: '/communication/hub.php',
    column: 'campaigns.text',
    word: 'text',
    more: async () => ({
      action: 'create',
      channel: 'whatsapp',
      keys: [(await leader.get('/communication/hub.php?action=people')).members[0].key],
    }),
  },
  'comment on a post': {
    path: '/viral/comment.php',
    column: 'post_comments.content',
    word: 'content',
    more: async () => ({ post_id: await firstOf('posts') }),
  },
  'post for elsewhere': {
    path: '/social/posts.php',
    column: 'social_posts.text',
    word: 'post_text',
    more: { action: 'create', platform: 'Facebook' },
  },
  event: {
    who: 'leader',
    path: '/tickets/events.php',
    column: 'events.title',
    word: 'title',
    more: { action: 'save', starts_at: later, types: [{ name: 'Regular', price: 0, quantity: 9 }], announce: true },
  },
  'event’s expense': {
    who: 'leader',
    path: '/tickets/report.php',
    column: 'event_expenses.title',
    word: 'title',
    more: async () => ({
      action: 'expense_save',
      event_id: (await leader.get('/tickets/events.php')).events[0].id,
      amount: 5,
    }),
  },
  'live session': {
    who: 'leader',
    path: '/live/sessions.php',
    column: 'live_sessions.topic',
    word: 'topic',
    more: { action: 'create', session_type: 'Broadcast', scheduled_at: later },
  },
  lesson: {
    who: 'admin',
    path: '/academy/manage.php',
    column: 'academy_lesson_texts.title',
    word: 'title',
    // The title lies in a table of texts, so `remove` deletes the lesson itself, found as the one
    // with the highest id.
    more: async () => ({ action: 'lesson_save', module_id: await firstOf('academy_modules') }),
    remove: sql`delete from academy_lessons where id = (select max(id) from academy_lessons)`,
  },
  question: { path: '/qna/ask.php', column: 'questions.question', word: 'question', more: { is_public: true } },
  'answer to a question': {
    who: 'leader',
    path: '/qna/answer.php',
    column: 'questions.answer',
    word: 'answer',
    // The answer is a part of the question's row. `remove` therefore empties it and sets the
    // question back to pending, as the last try needs the question to be there still.
    more: async () => ({
      question_id: (await ibo.post('/qna/ask.php', { question: 'Who answers me?', is_public: true })).data.id,
    }),
    remove: sql`update questions set answer = '', answered_by = null, status = 'pending' where answer = 'Selam Mine'`,
  },
  'reply to a mentee': {
    who: 'leader',
    path: '/habits/team.php',
    column: 'habit_struggles.reply',
    word: 'text',
    // Makes a struggle to reply to and takes the last of the pending ones. `remove` clears only
    // the reply, so that the same struggle can be answered again.
    async more() {
      await ibo.post('/habits/challenge.php', { challengeText: 'It got hard' });
      return { action: 'reply', challenge_id: (await leader.get('/habits/team.php')).pending.at(-1).id };
    },
    remove: sql`update habit_struggles set reply = null, replied_by = null where reply = 'Selam Mine'`,
  },
};

test.each(Object.entries(forms))(
  'a %s whose answer was lost is one, with the later word; what is gone is made anew',
  async (_, form) => {
    const { who = 'ibo', path, column, word, more = {}, remove } = form;
    const { post: send } = who ? await signIn(who) : guestWith();
    // Called once for all tries. Calling it for each would, for example, ask a new question each
    // time, and the tries would no longer be the same form.
    const rest = typeof more === 'function' ? await more() : more;
    // All forms share this id, even two actions of '/profile/hub.php' by the same member, so what
    // they make must be kept apart by more than id and path. It is long enough to count for guests
    // too.
    const [client_id, first, corrected] = [
      'f'.repeat(32),
      { ...rest, [word]: 'Selam Mene' },
      { ...rest, [word]: 'Selam Mine' },
    ];
    const again = { ...corrected, client_id, was: first };
    const lost = await send(path, { ...first, client_id });
    const answer = await send(path, again);
    expect([lost, answer]).toMatchObject([{ success: true }, { success: true }]);
    // A phone that lost the first answer must be able to use the second in its place, so both need
    // the same fields.
    expect(Object.keys(answer).sort()).toEqual(Object.keys(lost).sort());
    const [table = '', name = ''] = column.split('.');
    // Matches 'Selam Mene' as well as 'Selam Mine', so a row left from the first try would show up
    // beside the corrected one.
    const written = sql`select ${columns([name])} as word from ${columns([table])} where ${columns([name])} like 'Selam M%'`;
    expect(await database.rows(written)).toEqual([{ word: 'Selam Mine' }]);

    await database.rows(remove ?? sql`delete from ${columns([table])} where ${columns([name])} = 'Selam Mine'`);
    // The id is known, but what it made is gone. The try must write it again rather than report
    // success for nothing.
    expect(await send(path, again)).toMatchObject({ success: true });
    expect(await database.rows(written)).toEqual([{ word: 'Selam Mine' }]);
    // Changes every row of the table, because forms share columns: 'prospect' and the stranger's
    // questionnaire both write `prospects.full_name`, and the second would otherwise find two rows
    // where it expects one.
    await database.rows(sql`update ${columns([table])} set ${columns([name])} = 'Done'`);
  },
);

test('what was answered, voted on or replied to since keeps its words: the same ones get it, others are told once', async () => {
  const chat = (await ibo.get('/messenger/rooms.php?action=list')).rooms[0].id;
  const question = { question: 'When is the meeting?', is_public: true };
  const poll = { action: 'poll_create', room_id: chat, question: 'When?', options: ['A', 'B'] };
  // Each entry has a path, a form, and the SQL by which somebody reacts to it. The vote goes to
  // the message with the highest id, which is the poll just made.
  const decided = [
    ['/qna/ask.php', question, sql`update questions set status = 'answered'`],
    ['/habits/challenge.php', { challengeText: 'It got hard' }, sql`update habit_struggles set reply = 'Go on'`],
    [
      '/messenger/msgs.php',
      poll,
      sql`insert into chat_votes (message_id, member_id, choice) select max(id), ${ibo.id}, 0 from chat_messages`,
    ],
  ] as const;
  for (const [path, words, decide] of decided) {
    const once = { ...words, client_id: 'decided' };
    const { data, added } = await ibo.post(path, once);
    await database.rows(decide);
    const again = await ibo.post(path, once);
    // The answers differ in shape, so `added` and the id are compared only where the first answer
    // had them.
    expect(again).toMatchObject({ success: true, ...(added && { added }), ...(data?.id && { data: { id: data.id } }) });
    // Sends both other words to each path, so whichever field the path reads has changed. After a
    // reaction that is refused, with the reason under `client_id`.
    const other = await ibo.post(path, { ...once, question: 'Where?', challengeText: 'Harder' });
    expect(other).toMatchObject({ status: 409, errors: { client_id: expect.any(String) } });
  }
});
