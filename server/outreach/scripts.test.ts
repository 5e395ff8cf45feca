/*
 * Runs the script library's routes against a real test server, signed in as members of different
 * rank. The tests go through HTTP alone: one member posts, and the same or another member reads
 * the list again to see what has changed. They share one server and its data, and nothing is reset
 * between them. The first test compares whole lists, so a script that another test leaves behind
 * must not be visible to the trainee.
 */
import { expect, test } from 'vitest';
import type { Row } from '../core/database';
import { startTestServer } from '../core/testServer';
import { firstScripts } from './firstScripts.texts';

const { address, signIn } = await startTestServer();
const path = '/library/scripts.php';
/**
 * An id of 0 makes a new script, and folder 0 puts it in no folder. The tests spread this and
 * override single fields.
 */
const script = { action: 'save', id: 0, title: 'Mine', content: 'Hi {ስም}', folder_id: 0, is_global: false };
/**
 * Taken from signIn itself, so that it follows any change there. The casts below need it to name
 * the members of a tuple.
 */
type Caller = Awaited<ReturnType<typeof signIn>>;
/**
 * Gives undefined when the caller's list lacks the script, which is how the tests check who can
 * see it.
 */
const find = async (caller: Caller, id: number, language?: string): Promise<Row | undefined> =>
  (await caller.get(path, language)).scripts.find((each: Row) => each.id === id);

test('everybody finds the first scripts in their language, counted by folder', async () => {
  const trainee = await signIn('trainee');
  for (const language of ['am', 'en', 'om', 'ti'] as const) {
    const { folders, scripts, can_global } = await trainee.get(path, language);
    // Compares the order as well as the counts. A count is what the trainee can see, so one more
    // visible script in a folder would fail here.
    expect(folders.map(({ name, count }: Row) => [name, count])).toEqual(
      firstScripts.map(({ texts, scripts }) => [texts[language].name, scripts.length]),
    );
    // The flat list has to run folder by folder, in the same order as the texts.
    expect(scripts.map(({ title }: Row) => title)).toEqual(
      firstScripts.flatMap(({ scripts }) => scripts.map((script) => script[language].title)),
    );
    expect(can_global).toBe(false);
  }
});

test('a script is its writer’s alone until a leader shares it with the own team', async () => {
  const [leader, leader2, ibo] = (await Promise.all(['leader', 'leader2', 'ibo'].map(signIn))) as [
    Caller,
    Caller,
    Caller,
  ];
  const { id } = await leader.post(path, script, 'om');
  // Written in Oromo and read in Tigrinya: the only text there is stands in for the missing one.
  expect(await find(leader, id, 'ti')).toMatchObject({ title: 'Mine', is_mine: true, is_global: false });
  expect(await find(ibo, id)).toBeUndefined();
  const headers = { cookie: `admin=${(await signIn('admin')).token}` };
  // Even an admin gets 404 for a script that is not shared.
  expect((await fetch(`${address}/admin/sales_scripts/${id}`, { headers })).status).toBe(404);
  await leader.post(path, { ...script, id, title: 'Ours', is_global: true }, 'en');
  // Saved with 'en' but read in 'om': the new title shows that the save changed the Oromo text,
  // rather than adding an English one beside it.
  expect(await find(ibo, id, 'om')).toMatchObject({ title: 'Ours', is_mine: false, is_global: true });
  expect(await find(leader2, id)).toBeUndefined();

  await leader2.post(path, { action: 'use', id });
  await ibo.post(path, { action: 'use', id });
  // Two uses were posted but one counts: leader2 cannot see the script, so that post changes
  // nothing.
  expect(await find(leader, id)).toMatchObject({ use_count: 1 });

  expect(await ibo.post(path, { ...script, is_global: true })).toMatchObject({ status: 403 });
  // Seeing a shared script gives no right to change it, and the answer is the same as for one that
  // does not exist.
  for (const action of ['save', 'delete'])
    expect(await ibo.post(path, { ...script, action, id })).toMatchObject({ status: 404 });
  for (const empty of ['title', 'content'])
    expect(await ibo.post(path, { ...script, [empty]: ' ' })).toMatchObject({ status: 400 });
  await leader.post(path, { action: 'delete', id });
  expect(await find(leader, id)).toBeUndefined();
});

test('leaders keep their own scripts under /admin/, too, and the app changes the language that it shows', async () => {
  const [leader, leader2, ibo] = (await Promise.all(['leader', 'leader2', 'ibo'].map(signIn))) as [
    Caller,
    Caller,
    Caller,
  ];
  const table = '/admin/tables/sales_scripts.php';
  const form = { action: 'save', title_en: 'Call', content_en: 'Hello', title_am: 'ደውል', content_am: 'ሰላም' };
  const { id } = await leader.post(table, form);
  expect(await leader.post(path, { ...script, id, title: 'Changed' }, 'en')).toMatchObject({ success: true });
  // A save from the app touches the one language that was read; the Amharic title stays.
  expect([(await find(leader, id, 'en'))?.title, (await find(leader, id, 'am'))?.title]).toEqual(['Changed', 'ደውል']);
  expect(await leader2.post(table, { ...form, id, was: '' })).toMatchObject({ status: 404 });
  expect(await ibo.post(table, form)).toMatchObject({ status: 403 });
});
