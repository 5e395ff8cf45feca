/*
 * Drives the document routes over HTTP against a test server, signed in as an administrator, two
 * leaders and two members who see the first leader's folders. The helpers list, search, upload and
 * read as a given member, and the tests compare what each of them gets back. All tests share one
 * database and run from top to bottom, so what one changes the next one meets. Where a route
 * offers no way to a state, such as a lost file or a job that is due, the tests reach into the
 * database or the disk.
 */
import { randomBytes } from 'node:crypto';
import { existsSync, renameSync } from 'node:fs';
import { expect, test } from 'vitest';
import type { Row } from '../../core/database';
import { runDueJobs } from '../../core/jobs';
import { dataPath } from '../../core/settings';
import { sql } from '../../core/sql';
import { rowsRead } from '../../core/testRows';
import { startTestServer } from '../../core/testServer';

/**
 * Started once for the whole file. A test that closes a folder or changes a language has to put it
 * back if later tests look for it.
 */
const { address, database, signIn } = await startTestServer();
const admin = await signIn('admin@example.org');
const leader = await signIn('leader@example.org');
const second = await signIn('leader2@example.org');
const ibo = await signIn('ibo@example.org');
const trainee = await signIn('trainee@example.org');
type Member = typeof admin;

/**
 * The answer carries the fields of the body and the HTTP status side by side, so tests read `data`
 * and `status` from the same object.
 */
const list = (member: Member, query: string) => member.get(`/documents/list.php?${query}`);
/**
 * Sorted because the route puts folders with the newest documents first, which uploads would
 * change. With `lang=all` no language hides a folder, so one that holds documents is missing only
 * if the member may not see it.
 */
const foldersOf = async (member: Member, query = 'lang=all') =>
  (await list(member, `type=folders&${query}`)).data.folders.map((folder: Row) => folder.name).sort() as string[];

/**
 * The first three reach the first leader's team and not the second leader; the last one is the
 * other way round.
 */
const [first, film, tools, garee] = ['የመጀመሪያ ቀናት · First days', 'የአመራር ቀን', 'የIBO መሣሪያዎች', 'Garee koo'] as const;
/**
 * Of the organisation's library, the first is open to everybody from the start. The other two stay
 * closed to a leader's team until the leader was given the library.
 */
const [welcome, main, forLeaders] = ['እንኳን ደህና መጡ', 'ዋና የስልጠና ሰነዶች', 'ለሊደሮች ብቻ'] as const;

test('each member finds the folders that are meant for them, in their language or else in Amharic', async () => {
  // The member's id and the query stand in the compared value so that a failing row says which one
  // it is.
  for (const [member, query, names] of [
    [admin, 'lang=all', [welcome, main, forLeaders, first, film, tools, garee]],
    [leader, 'lang=all', [welcome, first, film, tools]],
    [second, 'lang=all', [welcome, garee]],
    [ibo, 'lang=en', [welcome, first, film, tools]],
    [ibo, 'lang=en&mode=only', [welcome, first, film]],
    [trainee, 'lang=am', [welcome, first, film]],
  ] as const)
    expect([member.id, query, await foldersOf(member, query)]).toEqual([member.id, query, [...names].sort()]);

  // Coverage counts folders and not documents: four have something in Amharic and three in
  // English. The fourth is `tools`, which is why `mode=only` drops it above.
  const { data, coverage } = await list(ibo, 'type=folders&lang=en');
  expect(coverage).toMatchObject({ total: 4, am: { folders: 4 }, en: { folders: 3 } });
  const { id } = data.folders.find((folder: Row) => folder.name === tools);
  // The folder has nothing in English, so its two Amharic documents come instead and `fallback`
  // says so.
  const files = await list(ibo, `type=files&folder_id=${id}&lang=en`);
  expect([files.fallback, files.data.files.length]).toEqual([true, 2]);
  const alone = await list(ibo, `type=files&folder_id=${id}&lang=en&mode=only`);
  expect([alone.fallback, alone.data.files]).toEqual([false, []]);
});

/**
 * Takes a path below the documents routes or a whole address as the server gave it. Without a
 * member no authorization header is sent, as when a browser opens a link.
 */
const read = (path: string, member?: Member, headers: Record<string, string> = {}) =>
  fetch(path.startsWith('http') ? path : `${address}/api/v1/documents/${path}`, {
    headers: { ...(member && { authorization: `Bearer ${member.token}` }), ...headers },
  });
/**
 * The newest match for a part of the name, or undefined if the member can see none.
 */
const find = async (member: Member, name: string): Promise<Row> =>
  (await list(member, `type=files&lang=all&search=${encodeURIComponent(name)}`)).data.files[0];

/**
 * The content type is left to fetch, which has to add the boundary of the form itself. An
 * idempotency key is sent only if one is given.
 */
async function upload(member: Member, fields: Record<string, string | number>, file: File, key = '') {
  const form = new FormData();
  for (const [name, value] of Object.entries(fields)) form.append(name, String(value));
  form.append('file', file);
  const headers = { authorization: `Bearer ${member.token}`, ...(key && { 'idempotency-key': key }) };
  const response = await fetch(`${address}/api/v1/documents/upload.php`, { method: 'POST', headers, body: form });
  return { status: response.status, ...((await response.json()) as Row) } as Row;
}

test('what is not meant for a member is closed by every way in, at once', async () => {
  const guide = await find(ibo, 'የክትትል');
  const picture = await find(trainee, 'ቡድናችን');
  // One status for each route that takes a document's id. A closed document answers 404, as one
  // that doesn't exist would, so the answer doesn't tell that it is there.
  const waysIn = async (member: Member, { id }: Row) => [
    (await list(member, `type=one&id=${id}`)).status,
    (await read(`download.php?id=${id}`, member)).status,
    (await read(`download.php?id=${id}&thumb=1`, member)).status,
    (await member.get(`/documents/share.php?id=${id}`)).status,
    (await member.post('/documents/update.php', { type: 'file', id, increment_view: true })).status,
  ];
  expect(await waysIn(ibo, picture)).toEqual([200, 200, 200, 200, 200]);
  expect(await waysIn(trainee, guide)).toEqual([404, 404, 404, 404, 404]);
  expect(await find(trainee, 'የክትትል')).toBeUndefined();
  expect((await list(trainee, `type=files&folder_id=${guide.folder_id}&lang=am`)).data.files).toEqual([]);
  expect((await read(`download.php?id=${picture.id}`)).status).toBe(401);
  // A session token in the address opens nothing: without a session, the download route reads
  // `ticket` alone.
  expect((await read(`download.php?id=${picture.id}&t=${ibo.token}`)).status).toBe(401);

  // The address carries a ticket of the trainee. Whoever opens it is treated as the trainee, whose
  // access is looked up again each time.
  const { url } = await trainee.get(`/documents/share.php?id=${picture.id}`);
  const thumb = await read(`${url}&thumb=1`);
  expect([thumb.status, thumb.headers.get('content-type')]).toEqual([200, 'image/webp']);
  // The ticket belongs to one stored file. With another id it is refused with 403 before the
  // folder is looked at, which would have given 404.
  expect((await read(url.replace(/id=\d+/, `id=${guide.id}`))).status).toBe(403);
  const folder = { type: 'folder', id: picture.folder_id };
  await leader.post('/documents/update.php', { ...folder, audience: 'leader' });
  // The address shared earlier and the five ways in, all closed by the one change of the folder,
  // although the ticket itself is still good.
  expect([(await read(url)).status, ...(await waysIn(trainee, picture))]).toEqual(Array(6).fill(404));
  const { files } = (await list(trainee, 'type=recent&lang=am')).data;
  expect(files.filter((file: Row) => file.folder_id === picture.folder_id)).toEqual([]);
  // A member without a known rank counts as 1, so a minimum of 5 closes even a folder for all.
  await leader.post('/documents/update.php', { ...folder, audience: 'all', min_rank: 5 });
  expect((await read(url)).status).toBe(404);
  // The same address works again: nothing about it was withdrawn. This also leaves the folder open
  // for the tests below.
  await leader.post('/documents/update.php', { ...folder, min_rank: 0 });
  expect((await read(url)).status).toBe(200);
});

test('a leader fills a folder, and everything comes back byte for byte', async () => {
  const { item: folder } = await leader.post('/documents/create.php', {
    type: 'folder',
    name: 'አዲስ',
    color: '#d4af37',
  });
  expect(folder).toMatchObject({ is_mine: true, audience: 'ibo', color: '#D4AF37', icon: '📁', file_count: 0 });
  // An empty folder is listed for its owner in whatever language, or nobody could fill it. Others
  // don't see it until it holds something.
  expect(await foldersOf(leader, 'lang=ti&mode=only')).toContain('አዲስ');
  expect(await foldersOf(ibo)).not.toContain('አዲስ');

  // 9 bytes of heading and 300,000 random ones make 300,009, and divided by 1024 that is 293 KB.
  // The heading matters, since the content is checked and not just the name; random bytes would
  // show any change on the way.
  const bytes = Buffer.concat([Buffer.from('%PDF-1.7\n'), randomBytes(300_000)]);
  const fields = { folder_id: folder.id, lang: 'am', name: 'ዕቅድ 2026.pdf' };
  // The same idempotency key twice, as when a phone repeats a request whose answer got lost. It
  // has to give the first document again and not a second one.
  const send = () => upload(leader, fields, new File([bytes], 'plan.PDF'), 'the same');
  const [{ item }, again] = [await send(), await send()];
  expect(again.item.id).toBe(item.id);
  expect(item).toMatchObject({
    name: 'ዕቅድ 2026.pdf',
    type: 'pdf',
    ext: 'pdf',
    size: '293 KB',
    bytes: bytes.length,
    lang: 'am',
  });
  // New to this member: uploaded by somebody else within 14 days, and not opened yet.
  expect((await list(ibo, `type=files&folder_id=${folder.id}&lang=am`)).data.files).toMatchObject([{ is_new: true }]);

  // Whoever deletes the folder is told of all its files, and asked again when there are more by then.
  expect((await list(leader, `type=folder&id=${folder.id}&lang=en`)).item.file_count).toBe(1);
  const deletion = { type: 'folder', id: folder.id, was: { file_count: 0 } };
  expect((await leader.post('/documents/delete.php', deletion)).status).toBe(409);

  const whole = await read(item.url, ibo);
  expect(whole.headers.get('content-disposition')).toContain(encodeURIComponent('ዕቅድ 2026.pdf'));
  expect(bytes.equals(Buffer.from(await whole.arrayBuffer()))).toBe(true);
  // Without a session, on the ticket alone. A range includes its last byte, so 1000-1999 is 1000
  // bytes, the same as `subarray(1000, 2000)`.
  const part = await read(`${item.url}&ticket=${item.ticket}`, undefined, { range: 'bytes=1000-1999' });
  expect(part.status).toBe(206);
  expect(bytes.subarray(1000, 2000).equals(Buffer.from(await part.arrayBuffer()))).toBe(true);

  const change = (member: Member, body: Row) =>
    member.post('/documents/update.php', { type: 'file', id: item.id, ...body });
  const uses = async () => (await leader.get(`/documents/stats.php?id=${item.id}`)).file;
  expect(await uses()).toEqual({ views: 0, downloads: 0 }); // it comes to the phone to be read, too
  await change(ibo, { increment_download: true });
  expect(await uses()).toEqual({ views: 0, downloads: 1 });
  // Two changes of different fields at the same moment must both last. If each wrote the whole row
  // back, one would undo the other. The new name comes without an ending and gets `.pdf` again.
  await Promise.all([change(leader, { name: 'ዕቅድ' }), change(leader, { lang: 'ti' })]);
  expect(await find(leader, 'ዕቅድ')).toMatchObject({ name: 'ዕቅድ.pdf', lang: 'ti', folder_id: folder.id });

  const theirs = (await list(admin, 'type=folders&lang=all')).data.folders.find((each: Row) => each.name === garee);
  // 403 is for what the member can see but not change, 404 for what they can't see at all. Content
  // that is no PDF gets 415 in spite of its name, and a name of blanks 400.
  for (const [status, answer] of [
    [403, await change(ibo, { name: 'x' })],
    [404, await change(second, { name: 'x' })],
    [404, await change(leader, { folder_id: theirs.id })],
    [403, await ibo.post('/documents/delete.php', { type: 'file', id: item.id })],
    [403, await ibo.post('/documents/create.php', { type: 'folder', name: 'x' })],
    [403, await upload(ibo, fields, new File([bytes], 'a.pdf'))],
    [404, await upload(second, fields, new File([bytes], 'a.pdf'))],
    [415, await upload(leader, fields, new File(['MZ\x90'], 'a.pdf'))],
    [400, await leader.post('/documents/update.php', { type: 'folder', id: folder.id, name: ' ' })],
  ] as const)
    expect(answer).toMatchObject({ status, message: expect.any(String) });
  expect(existsSync(dataPath('incoming', String(ibo.id)))).toBe(false); // not even received
  // A drawing under the name of a text file is accepted, but no small picture is made of it.
  const drawing = '<svg xmlns="http://www.w3.org/2000/svg" width="9" height="9"/>';
  const posing = await upload(leader, { ...fields, name: 'a' }, new File([drawing], 'a.txt'));
  expect((await read(`${posing.item.url}&thumb=1`, leader)).status).toBe(404);
  await leader.post('/documents/delete.php', { type: 'file', id: posing.item.id });
  // The leader could not move it there, not seeing that folder. The administrator sees both.
  expect((await change(admin, { folder_id: theirs.id })).success).toBe(true);
  expect((await find(second, 'ዕቅድ')).folder_name).toBe(garee);

  const stored = await database.row(sql`select path from documents where id = ${item.id}`);
  // The stored path begins with `/api/v1/files/`, which is 14 characters. The file's name follows,
  // and its first two characters are the directory it lies in.
  const place = dataPath('private', stored?.path.slice(14, 16), stored?.path.slice(14));
  // Moved aside and not deleted, so that it can come back. The failed download marks the document
  // as missing.
  renameSync(place, `${place}.away`);
  expect((await read(item.url, admin)).status).toBe(404);
  expect((await find(admin, 'ዕቅድ')).available).toBe('missing');
  // Having the file back doesn't clear the mark by itself; the hourly job does, and is made due at
  // once here.
  renameSync(`${place}.away`, place);
  await runDueJobs(database); // notes when each is due
  await database.rows(sql`update jobs set due_at = now() where name like '%documents%'`);
  await runDueJobs(database);
  expect((await find(admin, 'ዕቅድ')).available).toBe('ok');

  // The document goes with the folder that it is in now, although another leader uploaded it.
  await second.post('/documents/delete.php', { type: 'folder', id: theirs.id, force: true });
  expect((await read(item.url, admin)).status).toBe(404);
  // The stored file keeps the name it was uploaded under, `plan.PDF`, whatever the document was
  // called later.
  expect(await database.rows(sql`select from files where file_name like 'plan%'`)).toEqual([]);
});

test('a reminder reaches those who have not looked, and leads to the document', async () => {
  const { id } = await find(leader, 'መዝገብ');
  const stats = async () => leader.get(`/documents/stats.php?id=${id}`);
  await leader.post('/documents/update.php', { type: 'file', id, increment_view: true }); // the owner does not count
  const before = await stats();
  // Rounded down, so 2 of 3 give 66. It agrees with the route only while everyone who opened the
  // document still belongs to its audience.
  const reachOf = ({ viewers, pending, hidden }: Row) =>
    Math.floor((100 * viewers.length) / (viewers.length + pending.length + hidden));
  expect(before.reached).toBe(reachOf(before));
  // Whoever reads another language doesn't find it, and isn't reached.
  await database.rows(sql`update documents set lang = 'ti' where id = ${id}`);
  const foreign = await stats();
  expect(foreign.hidden).toBeGreaterThan(0);
  // Changing the language only moves people from `pending` to `hidden`. The audience stays the
  // same size, and so does the share reached.
  expect(foreign.pending.length + foreign.hidden).toBe(before.pending.length + before.hidden);
  expect(foreign.reached).toBe(before.reached);
  await database.rows(sql`update documents set lang = 'am' where id = ${id}`);
  // Makes this member one who hasn't looked, so that the reminder has somebody to reach and the
  // views below start from none.
  await database.rows(sql`delete from document_uses where document_id = ${id} and member_id = ${ibo.id}`);
  const { pending } = await stats();

  const remind = { id, action: 'remind' };
  expect(await ibo.post('/documents/stats.php', remind)).toMatchObject({ status: 403 });
  expect((await leader.post('/documents/stats.php', remind)).sent).toBe(pending.length);
  const notices = (member: Member) =>
    database.rows(sql`
      select link_type, link_id, is_read from notifications where type = 'document' and member_id = ${member.id}`);
  expect(await notices(ibo)).toEqual([{ link_type: 'doc_file', link_id: id, is_read: false }]);
  expect(await notices(trainee)).toEqual([]);

  // Opening the document also settles the reminder for it. The viewer seen last comes first, hence
  // `viewers[0]`.
  await ibo.post('/documents/update.php', { type: 'file', id, increment_view: true });
  expect(await notices(ibo)).toMatchObject([{ is_read: true }]);
  const after = await stats();
  expect(after.viewers[0]).toMatchObject({ views: 1, downloaded: false });
  expect(after.pending.length).toBe(pending.length - 1);
  // The document is Amharic and the list is asked for in English, so it is there by way of the
  // fallback.
  expect((await list(ibo, 'type=recent&lang=en')).data.files[0].id).toBe(id);

  const usage = await leader.get('/documents/usage.php?days=7&level=all');
  const { members, active, idle } = usage.summary;
  // The summary and the two lists have to agree: everyone in the team is either active or idle.
  expect([active, idle, active + idle]).toEqual([usage.users.length, usage.idle.length, members]);
  expect(usage.top_files.every((file: Row) => file.viewers <= active)).toBe(true);
  expect((await ibo.get('/documents/usage.php?days=7')).status).toBe(403);
});

test("the organisation's library opens to a leader's whole team once the leader was given it", async () => {
  // `status` here is how far the request has come, from the body, and not the HTTP status.
  expect(await leader.get('/documents/library.php')).toMatchObject({
    status: 'none',
    is_leader: true,
    folders: 2,
    files: 3,
  });
  expect(await foldersOf(ibo)).not.toContain(main);
  expect(await leader.post('/documents/library.php', { action: 'request' })).toMatchObject({ status: 'requested' });
  await admin.post('/content_access/index.php', {
    action: 'decide',
    leader_id: leader.id,
    area: 'docs',
    approve: true,
  });
  expect(await leader.get('/documents/library.php')).toMatchObject({ status: 'approved' });
  // The leader asked, but the whole team gains. The folder for leaders still stays closed to the
  // others, because its audience is checked as well.
  expect(await foldersOf(ibo)).toContain(main);
  expect(await foldersOf(ibo)).not.toContain(forLeaders);
  expect(await foldersOf(leader)).toContain(forLeaders);
  expect(await foldersOf(second)).not.toContain(main);
});

test('of thousands of documents only those are looked at closely that are shown', async () => {
  const { folder_id } = await find(leader, 'መዝገብ');
  // Named 1 to 5000, so that the paths of the documents inserted next lead to them.
  await database.rows(sql`
    insert into files (name, owner, file_name, bytes, link_key)
    select n, 'document', n || '.pdf', 1, '' from generate_series(1, 5000) n`);
  await database.rows(sql`
    insert into documents (folder_id, uploader_id, name, path, kind, lang)
    select ${folder_id}, ${leader.id}, 'ሰነድ ' || n || '.pdf', '/api/v1/files/' || n, 'pdf', 'am' from generate_series(1, 5000) n`);
  // Every eighth member has opened each document in the folder today, so counting views has real
  // work to do.
  await database.rows(sql`
    insert into document_uses (member_id, document_id, day, views)
    select m.id, f.id, current_date, 1 from documents f, members m
    where folder_id = ${folder_id} and m.id % 8 = 0 on conflict do nothing`);
  // Gives the query planner fresh statistics after the mass of new rows; without them it could
  // choose a plan that reads far more.
  await database.script('vacuum analyze');
  const files = `type=files&folder_id=${folder_id}&lang=en`;
  // The first 100 and then the remaining 4902. Together they must be 5002 different ids, which
  // fails if the pages overlap or leave a gap: 5000 inserted and two from before.
  const [top, rest] = [await list(ibo, `${files}&limit=100`), await list(ibo, `${files}&offset=100`)];
  expect(new Set([...top.data.files, ...rest.data.files].map(({ id }) => id)).size).toBe(5002);
  // The limit leaves room to go through the 5000 rows about three times, but not to look up views
  // and files for each of them.
  for (const query of [`${files}&limit=100`, 'type=files&search=4321&lang=en', 'type=recent&lang=en', 'type=one&id=6'])
    expect(await rowsRead(database, () => list(ibo, query)), query).toBeLessThan(15_000);
});
