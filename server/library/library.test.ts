import { expect, test } from 'vitest';
import type { Row } from '../core/database';
import { sql } from '../core/sql';
import { startTestServer } from '../core/testServer';

const { address, database, signIn } = await startTestServer();

test('films and their folders come in the reader’s language, else in Amharic', async () => {
  const ibo = await signIn('ibo');
  const { folders, videos } = await ibo.get('/library/list.php?type=all', 'om');
  const video = videos.find((each: Row) => each.title === 'Guyyaa hoggantootaa');
  expect(folders).toContainEqual(
    expect.objectContaining({ id: video.folder_id, folder_type: 'video', name: 'Sagantaalee' }),
  );
  expect((await fetch(address + video.url, { headers: { range: 'bytes=0-9' } })).status).toBe(206);
  await database.rows(
    sql`update video_texts set title = '', url = '' where video_id = ${video.id} and language = 'om'`,
  );
  const again = (await ibo.get('/library/list.php?type=all', 'om')).videos.find((each: Row) => each.id === video.id);
  expect(again).toMatchObject({ title: 'የአመራር ቀን', category: 'Sagantaa', duration: '0:14', url: video.url });
});

const list = '/info_center/items.php';
const entry = { action: 'save', kind: 'link', title: 'Our group', url: 'example.org/group' };
const titles = ({ data }: Row) =>
  Object.values(data as Record<string, Row[]>).flatMap((items) => items.map(({ title }) => title));

test('what a leader adds is for the own team, what an administrator adds for everybody', async () => {
  const [admin, leader, leader2, ibo] = await Promise.all([
    signIn('admin'),
    signIn('leader'),
    signIn('leader2'),
    signIn('ibo'),
  ]);
  expect(await ibo.post(list, entry)).toMatchObject({ status: 403 });
  const { data, can_edit, scope } = await leader.post(list, entry);
  expect([can_edit, scope]).toEqual([true, 'team']);
  const own = data.link.at(-1);
  expect(own).toMatchObject({ title: 'Our group', url: 'https://example.org/group', scope: 'team', editable: true });
  await admin.post(list, { ...entry, title: 'For all' });
  const seen = await ibo.get(list);
  expect(titles(seen)).toEqual(expect.arrayContaining(['Our group', 'For all']));
  expect([seen.can_edit, seen.data.link.some(({ editable }: Row) => editable)]).toEqual([false, false]);
  expect(titles(await leader2.get(list))).not.toContain('Our group');

  for (const stranger of [admin, leader2])
    for (const action of ['save', 'delete'])
      expect(await stranger.post(list, { ...entry, action, id: own.id })).toMatchObject({ status: 404 });
  expect(titles(await leader.post(list, { action: 'delete', id: own.id }))).not.toContain('Our group');
});

test('who changes an entry changes the words that were read, and no other language', async () => {
  const admin = await signIn('admin');
  const [office] = (await admin.get(list, 'om')).data.branch;
  await admin.post(list, { ...office, action: 'save', title: 'Waajjira', phone: '0110' }, 'om');
  expect((await admin.get(list, 'om')).data.branch[0]).toMatchObject({ title: 'Waajjira', phone: '0110' });
  expect((await admin.get(list, 'en')).data.branch[0]).toMatchObject({
    title: 'Head office, Addis Ababa',
    phone: '0110',
  });
  expect(await admin.post(list, { ...entry, title: ' ' })).toMatchObject({
    status: 400,
    errors: { title: expect.any(String) },
  });
  expect(await admin.post(list, { ...entry, url: 'javascript:alert(1)' })).toMatchObject({ status: 400 });
});
