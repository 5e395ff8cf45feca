/*
 * Lets two phones change the same thing on one test server, each from what it read before the
 * other saved. Changes to separate fields must both survive, while who may read a folder and a
 * document's language are refused with 409 when they rest on an old reading. The tests share one
 * folder of the leader and run in order on the same data, so what one leaves behind is what the
 * next finds.
 */
import { expect, test } from 'vitest';
import type { Json } from '../../common/json';
import { folderReaders } from '../../common/library/document';
import { startTestServer } from '../../server/core/testServer';
import { startPhone } from '../core/testPhone';

const { address } = await startTestServer();
/**
 * The exports of these modules are spread into one object, so a test can write leader.apiGet or
 * admin.Edit and act as that phone.
 */
const phone = (name: string) =>
  startPhone(address, name, async () => ({
    ...(await import('../core/api')),
    ...(await import('../core/Edit')),
    ...(await import('./books/BookUploadForm.state')),
    ...(await import('./documents/documents')),
  }));
const [leader, admin] = [await phone('leader'), await phone('admin')];
type Phone = typeof leader;

const folders = async ({ apiGet }: Phone) =>
  (await apiGet('/v1/documents/list.php?type=folders&lang=all')).data.folders;
/**
 * One of the leader's own folders. Without any, taking the id out of nothing throws here, before a
 * test has begun.
 */
const { id: folder_id } = (await folders(leader)).find(({ is_mine }: Json) => is_mine);
const files = async ({ apiGet }: Phone) =>
  (await apiGet(`/v1/documents/list.php?type=files&lang=all&folder_id=${folder_id}`)).data.files;
const entries = async ({ apiGet }: Phone) => (await apiGet('/v1/info_center/items.php')).data.branch;
// The info center case looks for an entry that can be edited, so one has to be there first.
await leader.apiPost('/v1/info_center/items.php', { action: 'save', kind: 'branch', title: 'Our hall', phone: '0911' });

test.each([
  {
    what: 'a folder',
    phones: [leader, admin],
    read: async (of: Phone) => (await folders(of)).find(({ id }: Json) => id === folder_id),
    path: '/v1/documents/update.php',
    of: { type: 'folder' },
    there: { audience: 'leader', min_rank: 3 },
    here: { name: 'First steps' },
  },
  {
    what: 'a document',
    phones: [leader, admin],
    read: async (of: Phone) => (await files(of))[0],
    path: '/v1/documents/update.php',
    of: { type: 'file' },
    there: { lang: 'ti' },
    here: { name: 'First steps.webp' },
  },
  {
    what: 'an entry of the info center',
    phones: [leader, await phone('leader')],
    read: async (of: Phone) => (await entries(of)).find(({ editable }: Json) => editable),
    path: '/v1/info_center/items.php',
    of: { action: 'save' },
    there: { phone: '0922' },
    here: { hours: '9–17' },
  },
])('$what keeps what both phones have changed', async ({ phones, read, path, of, there, here }) => {
  // Read once for both forms, so the one that saves last knows nothing of the other's change.
  const before = await read(phones[0] as Phone);
  const form = (by: Phone) => {
    // A form holds just the fields that either phone changes, with the values from before: for the
    // folder these are name, audience and min_rank. The same object is changed later, after Edit
    // has been made, which is how Edit can tell what is new.
    const fields: Json = Object.fromEntries(Object.keys({ ...here, ...there }).map((name) => [name, before[name]]));
    const edit = new by.Edit(() => fields);
    return { fields, save: () => edit.send((changes) => by.apiPost(path, { ...of, ...changes, id: before.id })) };
  };
  const [one, other] = phones.map(form) as [ReturnType<typeof form>, ReturnType<typeof form>];
  Object.assign(other.fields, there);
  await other.save();
  // This form still holds the old audience and rank while it sends the new name. Were all its
  // fields sent, they would undo what the other phone has just saved.
  Object.assign(one.fields, here);
  await one.save();
  expect(await read(phones[0] as Phone)).toMatchObject({ ...here, ...there });
});

test('who sees a folder, and a document’s language, are not changed by who has not read what they have become', async () => {
  const folder = async () => (await folders(leader)).find(({ id }: Json) => id === folder_id);
  const readers = { is_global: false, audience: 'ibo', min_rank: 0 };
  const update = (by: Phone) => (changes: Json) => by.documentsService.updateFolder(folder_id, changes);
  // Puts the folder in the very state from which both forms start.
  await update(leader)(readers);
  const form = (by: Phone) => {
    const fields = { ...readers };
    const edit = new by.Edit(() => fields, fields, folderReaders);
    return { fields, save: () => edit.send(update(by)) };
  };
  const [one, other] = [form(leader), form(admin)];
  one.fields.is_global = true;
  await one.save();
  other.fields.audience = 'all';
  // The two phones changed different fields, is_global and audience, and yet the second is
  // refused: who may read a folder counts as one answer. The error brings along what stands on the
  // server now.
  await expect(other.save()).rejects.toMatchObject({ statusCode: 409, stands: { is_global: true } });
  expect(await folder()).toMatchObject({ is_global: true, audience: 'ibo' });
  // Told what stands, the same form may save again. Its whole answer then holds, so is_global goes
  // back to false.
  await other.save();
  expect(await folder()).toMatchObject({ is_global: false, audience: 'all' });

  const [file] = (await leader.documentsService.fetchFolderFiles(folder_id)).files;
  if (!file) throw new Error('the demo has one');
  // The file was read once, before this change to 'om', so setting 'en' from that reading is
  // refused.
  await leader.documentsService.setDocumentLanguage(file, 'om');
  await expect(admin.documentsService.setDocumentLanguage(file, 'en')).rejects.toMatchObject({ statusCode: 409 });
});

test('a book keeps the chapter that was written on the other phone', async () => {
  const mine = async ({ apiGet }: Phone) =>
    (await apiGet('/v1/library/books.php')).books.find(({ is_mine }: Json) => is_mine);
  const [one, other] = [await phone('ibo'), await phone('ibo')];
  const { id } = await mine(one);
  const [here, there] = [
    await one.open(one.BookUploadFormState, { id }),
    await other.open(other.BookUploadFormState, { id }),
  ];
  // Both forms are open by now, so the one that saves last has never seen this chapter; its save
  // must not drop it.
  there.addChapter();
  Object.assign(there.chapters.at(-1) as object, { title: 'The end', content: 'Nobody gives up.' });
  await there.submitBook();
  here.type('author', 'Dawit A.');
  await here.submitBook();
  const { book } = await one.apiGet(`/v1/library/books.php?action=read&id=${id}`);
  expect(book).toMatchObject({ author: 'Dawit A.', chapters_count: there.chapters.length });
  expect(book.chapters.at(-1).title).toBe('The end');
});
