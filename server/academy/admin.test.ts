/*
 * Saves training modules and lessons through the admin forms, and reads them back from the
 * members' list or from the table. One server is started for both tests, so they share its
 * database; the second therefore clears the leader's modules before it begins.
 */
import { expect, test } from 'vitest';
import type { Row } from '../core/database';
import { sql } from '../core/sql';
import { fieldsIn } from '../core/testForm';
import { startTestServer } from '../core/testServer';

const { address, database, signIn } = await startTestServer();

test('what a super admin fills in on the site is what members learn from', async () => {
  const [admin, trainee] = [await signIn('admin'), await signIn('trainee')];
  const save = async (table: string, fields: Row) => {
    const answer = await admin.post(`/admin/tables/${table}.php`, { action: 'save', ...fields });
    // A save answers with a page address that ends in the row, so '#row12' gives 12. Without a
    // page in the answer, id is NaN.
    return { ...answer, id: Number(answer.page?.split('#row')[1]) } as Row;
  };
  const module = { icon: '🧭', color: '#112233', unlock_mode: 'daily', title_am: 'መንገድ' };
  const { id } = await save('academy_modules', module);
  const lesson = {
    module_id: id,
    readers: 'all',
    title_en: 'The way',
    video_url_en: '',
    video_url_en_link: 'youtu.be/abcdefghijk',
  };
  await save('academy_lessons', { ...lesson, duration_en: '0:12', content_en: 'Go on' });

  const shown = async (language: string) => {
    const { modules } = await trainee.get(`/academy/list.php?lang=${language}`);
    return modules.find((each: Row) => each.id === id);
  };
  // The module was given an Amharic title alone, so who reads in another language gets that one.
  expect(await shown('om')).toMatchObject({ icon: '🧭', unlock_mode: 'daily', title: 'መንገድ' });
  expect((await shown('en')).lessons).toMatchObject([
    { title: 'The way', duration: '0:12', video_url: 'https://youtu.be/abcdefghijk', content: 'Go on', no_skip: false },
  ]);

  const second = await save('academy_modules', { ...module, title_am: 'ሁለተኛ', prereq_id: id });
  expect(second.success).toBe(true);
  const third = await save('academy_modules', { ...module, title_am: 'ሦስተኛ', min_rank: 'TT', prereq_id: second.id });
  expect(third.success).toBe(true);
  // The second waits for the first and the third for the second; were the first now to wait for
  // the third, none could open. The fields carry an existing id, so this is a change to that
  // module and not a new one.
  const circle = await save('academy_modules', { ...module, id, prereq_id: third.id });
  expect(circle).toMatchObject({ status: 400, message: 'These modules would wait for each other, and never open.' });
  expect((await save('academy_modules', { ...module, min_rank: 'XX' })).message).toContain('From company rank: ');
});

test('a leader who has opened no training yet adds a lesson here, and changes one that has a title alone', async () => {
  const leader = await signIn('leader2');
  await database.rows(sql`delete from academy_modules where owner_id = ${leader.id}`);
  const page = async (path: string) =>
    (await fetch(`${address}/admin/academy_lessons/${path}`, { headers: { cookie: `admin=${leader.token}` } })).text();
  // Opening the form is enough for a leader without modules to find one to choose. The s flag lets
  // the pattern run over line breaks.
  const [, module] = /name="module_id".*?<option value="(\d+)"/s.exec(await page('new')) ?? [];
  const lesson = { action: 'lesson_save', module_id: module, title: 'Made in the app' };
  const { id } = await leader.post('/academy/manage.php', lesson);

  const form = fieldsIn(await page(id));
  const saved = await leader.post('/admin/tables/academy_lessons.php', {
    ...form,
    title_en: 'Changed here',
    content_en: 'A long way',
  });
  expect(saved.message).toBeUndefined();
  expect(
    await database.rows(sql`select title from academy_lesson_texts where lesson_id = ${id} and title <> ''`),
  ).toEqual([{ title: 'Changed here' }]);
  // One occurrence cuts the page into two pieces; two would give three.
  expect((await page(id)).split('A long way')).toHaveLength(2); // no text goes twice over a slow network
});
