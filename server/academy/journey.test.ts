/*
 * Tests the academy over HTTP against one running test server, with direct SQL to set up states
 * that the requests can't reach quickly. The tests share that database and five signed-in members,
 * so they depend on their order: the first needs the seeded trainings, which begin deletes in the
 * later ones. Those build small trainings with begin and add, act through save and manage, and
 * read the result back with journey, mostly as the lists of unlocked lessons that open extracts. A
 * test that changes a member's role or status sets it back for the tests after it.
 */
import { expect, test } from 'vitest';
import type { Row } from '../core/database';
import { sql } from '../core/sql';
import { startTestServer } from '../core/testServer';
import { divideFirstTrainings } from './firstModules';

const { address, database, signIn } = await startTestServer();
const [trainee, ibo, leader, leader2, admin] = await Promise.all(
  ['trainee', 'ibo', 'leader', 'leader2', 'admin'].map(signIn),
);
type Member = Awaited<ReturnType<typeof signIn>>;

/**
 * The members are taken out of an array, so their type may include undefined; the cast here and in
 * the helpers below spares each call a check.
 */
const journey = (member?: Member, lang = 'en') => (member as Member).get(`/academy/list.php?lang=${lang}`);
/**
 * The duration is fixed at 60, so position 60 is the end. Completion is sent apart from the
 * position and isn't implied by it.
 */
const save = (member: Member | undefined, lesson_id: number, position: number, completed = false) =>
  (member as Member).post('/academy/progress.php', { lesson_id, position, duration: 60, completed });
const manage = (member: Member | undefined, action: string, body: Row, language?: string) =>
  (member as Member).post('/academy/manage.php', { action, ...body }, language);

/** One main training with these many lessons, in place of all that there were. */
async function begin(count: number, mode = 'order') {
  await database.rows(sql`delete from academy_modules`);
  return add(count, mode);
}
async function add(count: number, mode = 'order', after?: number, rank?: string) {
  // The place is the number of modules already there, so each new one goes to the end: 0 after
  // begin, then 1 and 2.
  const module = await database.row(sql`
    insert into academy_modules (unlock_mode, prereq_id, min_rank, place)
    values (${mode}, ${after}, ${rank}, (select count(*) from academy_modules)) returning id`);
  await database.rows(sql`insert into academy_module_texts values (${module?.id}, 'am', 'ስልጠና', '', '')`);
  // Places run from 1 to count, which leaves 0 free for a test that puts a lesson in front.
  const lessons = await database.rows(sql`
    insert into academy_lessons (module_id, place) select ${module?.id}, n from generate_series(1, ${count}::int) n
    returning id`);
  const ids = lessons.map(({ id }) => id as number);
  // The texts exist in Amharic only, so a journey in English shows what is taken from another
  // language.
  await database.rows(sql`
    insert into academy_lesson_texts (lesson_id, language, title, video_url, content)
    select id, 'am', 'ትምህርት', 'https://example.org/film.mp4', 'ማስታወሻ' from unnest(${ids}::int[]) id`);
  return { id: module?.id as number, lessons: ids };
}
const open = ({ modules }: Row, module = 0) => modules[module].lessons.map((lesson: Row) => lesson.is_unlocked);
/**
 * Moves the completions of all members back, which stands in for waiting until the next day.
 */
const aDayLater = () => database.rows(sql`update lesson_progress set completed_at = completed_at - interval '1 day'`);

test('trainees and IBOs are taught apart; a lesson that the organisation has changed stays for everybody', async () => {
  const taught = async (member?: Member) =>
    (await journey(member)).modules.map(({ lessons }: Row) => lessons.map(({ title }: Row) => title.slice(0, 12)));
  const [home, call] = ['The home and', 'Write down h'];
  // Kept from the untouched seed, to compare with what the trainee sees after the division.
  const now = [await taught(trainee), await taught(ibo)];
  expect(now[0]).toHaveLength(2);
  expect(now[0]?.flat()).not.toContain(home);
  expect(now[1]?.flat()).toEqual(expect.arrayContaining([home, call]));

  // As it was before, also in the words that were mended since.
  const mended = [
    ['ዝኾኑ መጠወቒታት', 'ዝኾኑ መልጎማት'],
    ['ከዝርዝርዎ ለአንድ ሰው ይደውሉና', 'ከዝርዝርዎ አንድ ሰው ይደውሉና'],
    ['«ዝግጁ መልእክት»', '«ዝግጁ መልዕክት»'],
    ['ኣየድልየኩምን', 'የብልኩምን'],
    ["AI'n guuti", 'AI guuti'],
  ];
  // Puts the earlier wording back. The division knows a lesson by the md5 of its whole content, so
  // one differing letter would leave that lesson undivided.
  for (const [now, before] of mended)
    await database.rows(sql`update academy_lesson_texts set content = replace(content, ${now}, ${before})`);
  // With the trainees' lessons gone and the rest open to all, the table is as it was before the
  // division, which looks only at lessons for 'all'.
  await database.rows(sql`delete from academy_lessons where readers = 'trainee'`);
  await database.rows(sql`update academy_lessons set readers = 'all'`);
  // This lesson gets a content of its own, so its hash is unknown to the division and it has to
  // survive.
  await database.rows(sql`
    update academy_lesson_texts set content = 'Ours' where language = 'en' and title like ${`${call}%`}`);
  // Called directly, with the connection of a transaction, rather than through its addOnce step.
  await database.transaction(divideFirstTrainings);
  const [first, ...others] = await taught(trainee);
  expect(first).toEqual(now[0]?.[0]);
  // The changed lesson is still for 'all', so the trainee sees it, while the others in this
  // training are now for IBOs.
  expect(others[0]).toEqual([call]);
});

test('what a trainee has reached stays open when they become an IBO, whose new lessons hold nothing up', async () => {
  const first = await begin(4);
  const next = await add(1, 'order', first.id);
  // The first two lessons are each for one role, the last two for both. The defaults of 0 only
  // satisfy the types.
  const [forIbos = 0, forTrainees = 0, third = 0, fourth = 0] = first.lessons;
  const readers = (id: number, who: string) =>
    database.rows(sql`update academy_lessons set readers = ${who} where id = ${id}`);
  await readers(forIbos, 'ibo');
  await readers(forTrainees, 'trainee');
  const become = (role: string) => database.rows(sql`update members set role = ${role} where id = ${trainee?.id}`);
  // Gives one list per training, so both the lessons and the training behind them can be checked
  // at once.
  const opened = async () =>
    (await journey(trainee)).modules.map((_: Row, at: number, all: Row[]) => open({ modules: all }, at));

  await save(trainee, forTrainees, 60, true);
  await become('ibo');
  // As an IBO the member sees forIbos, third and fourth. The third was opened by finishing the
  // trainees' lesson and stays open, although forIbos before it is not done; the fourth and the
  // next training are still closed.
  expect(await opened()).toEqual([[true, true, false], [false]]);
  await become('trainee');
  for (const id of [third, fourth]) await save(trainee, id, 60, true);
  await become('ibo');
  // Now everything a trainee had to do is done, so the next training is open too, with forIbos
  // still unfinished.
  expect(await opened()).toEqual([[true, true, true], [true]]);
  // Saving has to agree with the list: a lesson shown as open must not be refused with 403.
  expect((await save(trainee, next.lessons[0] as number, 60, true)).status).toBe(200);
  // The later tests use the same member as a trainee.
  await become('trainee');
});

test('a lesson opens when the one before it is done, and a training when the one before that is', async () => {
  const first = await begin(3);
  const second = await add(1, 'order', first.id);
  // Has no prerequisite, so it is the rank alone that keeps it closed.
  const third = await add(1, 'order', undefined, 'GEB');
  const [one = 0, two = 0, three = 0] = first.lessons;

  const start = await journey(trainee);
  // The summary counts 3 + 1 + 1 = 5 lessons, those in locked trainings included. The lock text is
  // the title of the prerequisite in one case and the name of the rank in the other.
  expect(start).toMatchObject({
    is_manager: false,
    rank_code: '',
    summary: { lessons: 5, completed: 0, percent: 0 },
    next: { module_id: first.id, lesson_id: one, module_title: 'ስልጠና' },
    modules: [
      { is_unlocked: true },
      { id: second.id, is_unlocked: false, lock_reason: 'prereq', lock_text: 'ስልጠና' },
      { id: third.id, is_unlocked: false, lock_reason: 'rank', lock_text: 'Elite' },
    ],
  });
  expect(open(start)).toEqual([true, false, false]);
  expect(start.modules[0].lessons[0]).toMatchObject({ video_url: 'https://example.org/film.mp4', content: 'ማስታወሻ' });
  // What is locked cannot be played by whoever reads the answer.
  expect(start.modules[0].lessons[1]).toMatchObject({ has_video: true, has_text: true });
  // All five lessons have this film, but its address may appear once in the whole answer: in the
  // one lesson that is open, and not again under next.
  expect(JSON.stringify(start).match(/film\.mp4/g)).toHaveLength(1);
  // A lesson that exists but is locked gives 403, an unknown id 404.
  expect((await save(trainee, two, 60, true)).status).toBe(403);
  expect((await save(trainee, 0, 60, true)).status).toBe(404);

  for (const lesson of [one, two]) expect((await save(trainee, lesson, 60, true)).module.is_complete).toBe(false);
  // 2 of 5 lessons make 40 percent overall, and 2 of 3 in the training make 66, rounded down. The
  // empty objects are needed because toMatchObject compares the length of arrays.
  expect(await journey(trainee)).toMatchObject({
    next: { lesson_id: three },
    summary: { completed: 2, percent: 40 },
    modules: [{ completed_count: 2, lessons_count: 3, progress_percent: 66, is_complete: false }, {}, {}],
  });
  expect((await save(trainee, three, 60, true)).module.is_complete).toBe(true);
  expect(await journey(trainee)).toMatchObject({
    next: { module_id: second.id },
    modules: [{ is_complete: true }, {}, {}],
  });

  // Whoever has begun a training goes on with it, also when a lesson is added to the one before.
  await save(trainee, second.lessons[0] as number, 60, true);
  // The first training now has three of four lessons done and is incomplete again. The trainee
  // keeps the second one through the lesson finished there; the IBO, who has done nothing, doesn't
  // get it.
  await database.rows(sql`insert into academy_lessons (module_id, place) values (${first.id}, 9)`);
  expect((await journey(trainee)).modules[1].is_unlocked).toBe(true);
  expect((await journey(ibo)).modules[1].is_unlocked).toBe(false);

  // A leader has every lesson open without having done any, also in the training that asks for a
  // rank. The first list has four entries because of the lesson just added.
  const managed = await journey(leader);
  expect(managed).toMatchObject({ is_manager: true, rank_code: 'GEB' });
  expect([0, 1, 2].map((module) => open(managed, module))).toEqual([[true, true, true, true], [true], [true]]);

  // A lesson that is being watched can be finished, whatever was put before it meanwhile.
  await database.rows(
    sql`insert into lesson_progress select ${ibo?.id}, id, 0, 0, now() from academy_lessons where module_id = ${first.id}`,
  );
  // All four lessons of the first training were just marked as done, so the second is open and
  // this save at 40 of 60 begins its lesson.
  await save(ibo, second.lessons[0] as number, 40);
  // Adds an unfinished lesson to the prerequisite and another at place 0, in front of the one
  // being watched. Either would lock it, had it not been begun.
  await database.rows(sql`insert into academy_lessons (module_id, place) values (${first.id}, 10), (${second.id}, 0)`);
  expect((await save(ibo, second.lessons[0] as number, 60, true)).status).toBe(200);
});

test('a daily training opens one lesson a day', async () => {
  const { lessons } = await begin(3, 'daily');
  const [one = 0, two = 0] = lessons;
  await save(trainee, one, 60, true);
  const today = await journey(trainee);
  // With the lesson of today done there is nothing left to offer until tomorrow.
  expect(today.next).toBeUndefined();
  // Only the lesson that follows directly is announced for tomorrow; the one after it has no time
  // yet, as it depends on when the second is done.
  expect(today.modules[0].lessons).toMatchObject([
    { day: 1, is_unlocked: true, unlock_at: null },
    { day: 2, is_unlocked: false, unlock_at: 'tomorrow' },
    { day: 3, is_unlocked: false, unlock_at: null },
  ]);
  await aDayLater();
  expect((await journey(trainee)).next).toMatchObject({ lesson_id: two, day: 2 });
  // Done on the evening before, without a network: today has its own, but not all that are left.
  const late = { lesson_id: two, completed: true, ago: 86_400 };
  expect((await trainee?.post('/academy/progress.php', late))?.status).toBe(200);
  // The first lesson was done one day ago, so the second opened only today. A claim that it was
  // done 86,400 seconds ago, a full day, therefore doesn't open the third as well.
  expect(open(await journey(trainee))).toEqual([true, true, false]);
  await aDayLater();
  await database.rows(sql`delete from lesson_progress where lesson_id = ${two}`);
  await trainee?.post('/academy/progress.php', late);
  // Another day on, the second lesson has been open since yesterday, so the same claim now holds
  // and the third opens today.
  expect(open(await journey(trainee))).toEqual([true, true, true]);
  await database.rows(sql`delete from lesson_progress where lesson_id = ${two}`);
  // Whoever says that all were done long ago has one more at most.
  await database.rows(sql`delete from lesson_progress`);
  // 1e6 seconds are more than eleven days. The answers are not looked at here, only which lessons
  // are open afterwards.
  for (const lesson_id of lessons)
    await trainee?.post('/academy/progress.php', { lesson_id, completed: true, ago: 1e6 });
  expect(open(await journey(trainee))).toEqual([true, true, false]);
  await database.rows(sql`delete from lesson_progress where lesson_id = ${two}`);
  // Seeing the first again is no new lesson.
  await save(trainee, one, 60, true);
  // If the repeat had set the completion of the first lesson to now, the second would be closed
  // until tomorrow.
  expect(open(await journey(trainee))).toEqual([true, true, false]);
});

test('the place in a lesson is kept, and what comes late takes no completion back', async () => {
  const [one = 0] = (await begin(1)).lessons;
  const lesson = async () => (await journey(trainee)).modules[0].lessons[0];
  // The second position is lower than the first, because going back in a film has to be kept as
  // well.
  for (const position of [40, 15]) {
    await save(trainee, one, position);
    expect(await lesson()).toMatchObject({ watch_seconds: position, is_completed: false });
  }
  await save(trainee, one, 60, true);
  // An unfinished position that arrives after the completion, such as one sent late, must change
  // neither the 60 nor the completed state.
  await save(trainee, one, 45);
  expect(await lesson()).toMatchObject({ watch_seconds: 60, is_completed: true });
});

test('titles come one by one from another language, films and notes only together', async () => {
  const [id = 0] = (await begin(1)).lessons;
  const lesson = async (lang: string) => (await journey(trainee, lang)).modules[0].lessons[0];
  await manage(admin, 'lesson_media', { id, lang: 'en', description: 'About films' });
  // English now has a description and nothing else. The title, film and note still come from
  // Amharic, and lang names the language of the film and note, not that of the title.
  expect(await lesson('en')).toMatchObject({
    title: 'ትምህርት',
    description: 'About films',
    lang: 'am',
    content: 'ማስታወሻ',
  });
  await manage(admin, 'lesson_video', { id, lang: 'en', video_url: 'https://example.org/english.mp4' });
  // As soon as English has a film of its own, the Amharic note is no longer shown beside it, so
  // content is empty rather than mixed.
  expect(await lesson('en')).toMatchObject({ lang: 'en', video_url: 'https://example.org/english.mp4', content: '' });
  // Oromo has no texts at all: the description is found in English, the only language that has
  // one, while film and note come together from Amharic.
  expect(await lesson('om')).toMatchObject({ description: 'About films', lang: 'am', content: 'ማስታወሻ' });
});

test('a team sees what its leader has made, and the main trainings once they were given to the leader', async () => {
  const main = await begin(1);
  // Someone sponsored by leader2, and so in that team. signIn takes an email address as well as
  // the short names used above.
  const below = await database.row(sql`select email from members where sponsor_id = ${leader2?.id} limit 1`);
  const member = await signIn(below?.email);
  // The main training isn't shown to this team, as leader2 hasn't been given the area yet.
  expect((await journey(member)).modules).toEqual([]);
  // What teaches the app's own work waits for nobody's permission.
  const forAll = (is: boolean) => database.rows(sql`update academy_modules set is_for_all = ${is}`);
  await forAll(true);
  expect((await journey(member)).modules).toMatchObject([{ id: main.id, can_edit: false }]);
  await forAll(false);

  // The first visit of a leader is enough to give them an empty training of their own, which they
  // can edit.
  const { modules } = await journey(leader2);
  await journey(leader2);
  expect(modules).toMatchObject([{ title: 'Our team’s training', can_edit: true, lessons: [] }]);
  const lesson = { module_id: modules[0].id, title: 'Baga nagaan dhuftan', video_url: '', no_skip: true };
  // Saved with neither film nor note, and therefore hidden from the team until the next request
  // adds to it.
  const { id } = await manage(leader2, 'lesson_save', lesson, 'om');
  expect((await journey(member)).modules).toEqual([]); // its film is still on its way
  await manage(leader2, 'lesson_media', { id, lang: 'om', description: 'Jalqaba' });
  expect(await journey(member, 'om')).toMatchObject({
    next: { lesson_id: id, title: 'Baga nagaan dhuftan' },
    modules: [{ can_edit: false, lessons: [{ no_skip: true, lang: 'om' }] }],
  });
  // The trainee is not in this team and sees the main training alone. The admin's list has no team
  // training either, but there the main one can be edited.
  expect((await journey(trainee)).modules).toMatchObject([{ id: main.id }]);
  expect((await journey(admin)).modules).toMatchObject([{ id: main.id, can_edit: true }]);

  await admin?.post('/content_access/index.php', {
    action: 'decide',
    area: 'academy',
    leader_id: leader2?.id,
    approve: true,
  });
  // After the approval the team has both, the main training before that of its leader.
  expect((await journey(member)).modules).toMatchObject([{ id: main.id }, { id: modules[0].id }]);

  const others = { ...lesson, module_id: main.id };
  // What a member may not edit is answered with 404, as if it didn't exist, also for leaders.
  for (const who of [leader2, leader, ibo]) {
    expect((await manage(who, 'lesson_save', others)).status).toBe(404);
    expect((await manage(who, 'module_media', { id: main.id, description: 'x' })).status).toBe(404);
    expect((await manage(who, 'lesson_media', { id: main.lessons[0], description: 'x' })).status).toBe(404);
  }
  expect((await manage(leader, 'lesson_media', { id, description: 'x' })).status).toBe(404);
  // A title of spaces counts as empty, and the error is given under the name of the field.
  expect((await manage(leader2, 'lesson_save', { ...lesson, title: ' ' })).errors).toHaveProperty('title');
});

test('a film comes in pieces, and its lesson plays it from any place', async () => {
  const [id = 0] = (await begin(1)).lessons;
  // Repeats the word 'film', so any offset divisible by four begins with it. In pieces of
  // 2,097,152 bytes this makes two full ones and a last one of 805,696.
  const content = Buffer.alloc(5_000_000, 'film');
  // latin1 writes one byte per character; as UTF-8, those above \x7f would take two and spoil the
  // header.
  content.write('\x1aE\xdf\xa3\x9fB\x82\x84webm\x86\x85V_VP8', 0, 'latin1');
  const send = async (member: Member | undefined, index: number) => {
    const form = new FormData();
    const fields = {
      action: 'upload_chunk',
      upload_id: 'a',
      chunk_index: `${index}`,
      chunk_total: '3',
      file_name: 'me.webm',
    };
    for (const [name, value] of Object.entries(fields)) form.append(name, value);
    // subarray stops at the end of the buffer, so the last piece is simply shorter.
    form.append('chunk', new File([content.subarray(index * 2 ** 21, (index + 1) * 2 ** 21)], 'part'));
    // No content type is given, because fetch sets it for a form together with the boundary
    // between the parts.
    const headers = { authorization: `Bearer ${member?.token}` };
    const answer = await fetch(`${address}/api/v1/academy/manage.php`, { method: 'POST', body: form, headers });
    return { status: answer.status, ...((await answer.json()) as Row) } as Row;
  };
  expect((await send(ibo, 0)).status).toBe(400);
  expect(await send(admin, 0)).toMatchObject({ success: true, done: false, next: 1 });
  expect(await send(admin, 1)).toMatchObject({ next: 2 });
  const { url, done } = await send(admin, 2);
  expect(done).toBe(true);
  // Sending the last piece again gives the same address, so a client that missed the answer can
  // repeat it.
  expect((await send(admin, 2)).url).toBe(url);

  // Files are named by who sent them: others could take them away by naming another one in their place.
  const own = (await journey(leader)).modules.find((module: Row) => module.title === 'Our team’s training').id;
  // The first is a file that the admin sent, the second no file at all; a leader may use neither
  // as a film.
  for (const wrong of [url, 'javascript:alert(1)'])
    expect((await manage(leader, 'lesson_save', { module_id: own, title: 'x', video_url: wrong })).status).toBe(400);
  // lesson_video insists on a film, unlike lesson_save, which accepts an empty address above.
  expect((await manage(admin, 'lesson_video', { id, lang: 'am', video_url: '' })).status).toBe(400);
  expect((await manage(admin, 'lesson_video', { id, lang: 'am', video_url: url })).success).toBe(true);
  // Phones offer photos too when a film is to be picked.
  const photo = '/uploads/00/photo.png';
  // Registered as the admin's own, so that the refusal below can only come from its being a photo.
  // The same path is accepted as a thumbnail.
  await database.rows(sql`insert into academy_files (path, member_id) values (${photo}, ${admin?.id})`);
  expect((await manage(admin, 'lesson_video', { id, lang: 'am', video_url: photo })).errors).toHaveProperty(
    'video_url',
  );
  expect((await manage(admin, 'lesson_media', { id, thumbnail_url: photo })).success).toBe(true);
  expect((await journey(trainee)).modules[0].lessons[0].video_url).toBe(url);

  const whole = await fetch(address + url);
  expect(Buffer.from(await whole.arrayBuffer()).equals(content)).toBe(true);
  // Both ends of a range are included, so these are four bytes, and 4,000,000 is divisible by
  // four: the part has to read 'film', with status 206 for partial content.
  const part = await fetch(address + url, { headers: { range: 'bytes=4000000-4000003' } });
  expect([part.status, await part.text()]).toEqual([206, 'film']);
});

test('a leader keeps their own lessons: words, place and end; their team sees whose they are', async () => {
  const own = async (member = leader) => (await journey(member)).modules.find(({ code }: Row) => code === 'team');
  const { id: module_id } = await own();
  // Clears what earlier tests may have left, as the order of the titles is compared exactly.
  await database.rows(sql`delete from academy_lessons where module_id = ${module_id}`);
  const ids: number[] = [];
  for (const title of ['One', 'Two', 'Three'])
    ids.push((await manage(leader, 'lesson_save', { module_id, title }, 'en')).id);
  const [one, two] = ids;
  const titles = async () => (await own()).lessons.map(({ title }: Row) => title);
  // From One, Two, Three the first move gives Two, One, Three and the second Two, Three, One; the
  // third has no neighbour to pass and changes nothing. Two is then renamed to Second.
  await manage(leader, 'lesson_move', { id: one, by: 1 });
  await manage(leader, 'lesson_move', { id: one, by: 1 });
  await manage(leader, 'lesson_move', { id: one, by: 1 }); // is at the end already
  await manage(leader, 'lesson_media', { id: two, lang: 'en', title: 'Second', content: 'Read this' });
  expect(await titles()).toEqual(['Second', 'Three', 'One']);
  expect((await manage(leader, 'lesson_media', { id: two, lang: 'en', title: '' })).status).toBe(400);

  // The IBO belongs to this leader's team and can watch the lesson, which makes them its one
  // learner below.
  await save(ibo, two as number, 5);
  expect(await own(ibo)).toMatchObject({ can_edit: false, leader: (await own()).leader });
  const words = async (member = leader) => (member as Member).get(`/academy/manage.php?action=lesson&id=${two}`);
  expect(await words()).toMatchObject({ learners: 1, words: { en: { title: 'Second', content: 'Read this' } } });
  // The IBO can watch this lesson but gets the same 404 as a leader from outside: seeing it gives
  // no right to read its editing data or change it.
  for (const other of [leader2, ibo]) {
    expect((await words(other)).status).toBe(404);
    for (const action of ['lesson_move', 'lesson_delete', 'lesson_media'])
      expect((await manage(other, action, { id: two, by: 1, title: 'x' })).status).toBe(404);
  }
  expect((await manage(leader, 'lesson_delete', { id: two })).success).toBe(true);
  expect(await titles()).toEqual(['Three', 'One']);

  // A super admin sees one leader's at a time in the app, and can change them; the list is not full of all leaders'.
  const chosen = async (id = 0) => admin?.get(`/academy/list.php?lang=en&leader=${id}`) as Promise<Row>;
  const { leaders, modules } = await chosen();
  expect(leaders).toContainEqual({ id: leader?.id, name: (await own()).leader });
  expect(modules.some(({ code }: Row) => code === 'team')).toBe(false);
  // The chosen leader's training comes last, behind the main ones.
  expect((await chosen(leader?.id)).modules.at(-1)).toMatchObject({ id: module_id, can_edit: true });
  expect((await save(admin, one as number, 5)).success).toBe(true);
  expect((await journey(leader)).leaders).toBeUndefined();

  // What a blocked leader has made is shown to nobody.
  const become = (status: string) => database.rows(sql`update members set status = ${status} where id = ${leader?.id}`);
  // Blocking hides the training without deleting it; the leader is made active again because the
  // checks below still use these lessons.
  await become('blocked');
  expect(await own(ibo)).toBeUndefined();
  await become('active');

  // On the site a super admin has them too, under the leader's name; another leader hasn't.
  const keep = (member: Member | undefined, id = one) =>
    (member as Member).post('/admin/tables/academy_lessons.php', { action: 'up', id });
  // The list was Three, One, so moving One up turns it round.
  expect((await keep(admin)).success).toBe(true);
  expect(await titles()).toEqual(['One', 'Three']);
  // ids[2] is Three, now last. Had this move worked, Three would be first again, so the unchanged
  // order shows that it was refused.
  await keep(leader2, ids[2]);
  expect(await titles()).toEqual(['One', 'Three']);
});
