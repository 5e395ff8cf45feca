import { existsSync, mkdirSync, readdirSync, rmSync, utimesSync, writeFileSync } from 'node:fs';
import { type IncomingMessage, request } from 'node:http';
import { crc32 } from 'node:zlib';
import sharp from 'sharp';
import { expect, test, vi } from 'vitest';
import type { Row } from './database';
import { kindOf } from './fileKinds';
import { FileAnswer, uploadOf } from './files';
import { get, hashOf, post, Refusal } from './http';
import { dropPrivate, keepPrivate, linkFor, mayRead, privateAnswer } from './privateFiles';
import { dataPath } from './settings';
import { sql } from './sql';
import { startTestServer } from './testServer';

mayRead('test', async ({ me }) => me.role === 'leader');
post('/v1/test/plain.php', async () => ({ success: true }), { open: true });
post('/v1/test/open.php', async () => ({ success: true }), {
  open: true,
  files: { file: { kinds: ['text'], megabytes: 5 } },
});
post(
  '/v1/test/keep.php?action=keep',
  async (call) => {
    const path = await keepPrivate(call, 'test', uploadOf(call, 'file'));
    if (call.body.fail) throw new Refusal(409, 'No.');
    return { success: true, path, body: call.body };
  },
  { files: { file: { kinds: ['text', 'pdf', 'video', 'image'], megabytes: 5 } } },
);
post('/v1/test/drop.php', async (call) => {
  await dropPrivate(call, String(call.body.path));
  return { success: true };
});
get('/v1/test/link.php', async (call) => ({ url: await linkFor(call, String(call.query.path)) }));
get('/v1/test/read.php', async ({ db, query }) => privateAnswer(db, String(query.path)), { byAddress: true });
get('/v1/test/bytes.php', async () => new FileAnswer(Buffer.from('%PDF-1.7'), 'ሪፖርት.pdf'), { byAddress: true });

const { address, database, signIn } = await startTestServer();
const [trainee, ibo, leader] = await Promise.all(
  ['trainee', 'ibo', 'leader'].map((name) => signIn(`${name}@example.org`)),
);
const bearer = (token = '') => ({ authorization: `Bearer ${token}` });

async function send(path: string, fields: Row, token = trainee?.token, headers = {}) {
  const form = new FormData();
  for (const [name, value] of Object.entries(fields)) form.append(name, value);
  const answer = await fetch(`${address}/api${path}`, {
    method: 'POST',
    body: form,
    headers: { ...bearer(token), ...headers },
  });
  return { status: answer.status, ...((await answer.json()) as Row) } as Row;
}
const keep = '/v1/test/keep.php?action=keep';
const lyingAround = () =>
  readdirSync(dataPath(), { recursive: true, withFileTypes: true })
    .filter((each) => each.isFile() && !each.parentPath.includes('made'))
    .map((each) => each.name);

/** A zip with nothing but its list of names. */
function zip(...names: string[]) {
  const entries = names.map((name) => {
    const entry = Buffer.alloc(46 + name.length);
    entry.write('PK\x01\x02');
    entry.writeUInt16LE(name.length, 28);
    entry.write(name, 46);
    return entry;
  });
  const end = Buffer.alloc(22);
  end.write('PK\x05\x06');
  end.writeUInt32LE(Buffer.concat(entries).length, 12);
  end.writeUInt32LE(4, 16);
  return Buffer.concat([Buffer.from('PK\x03\x04'), ...entries, end]);
}
const mp4 = (brand: string, track: string) => {
  const moov = Buffer.from(`\0\0\0\x24moov\0\0\0\0hdlr\0\0\0\0\0\0\0\0${track}\0\0\0\0`, 'latin1');
  const media = Buffer.from('\0\0\0\x0cmdat1234', 'latin1');
  return Buffer.concat([Buffer.from(`\0\0\0\x10ftyp${brand}\0\0\0\0`, 'latin1'), media, moov]);
};
const webm = (codec: string) => Buffer.from(`\x1aE\xdf\xa3\x9fB\x82\x84webm\x86\x85${codec}`, 'latin1');
const openDocument = (what: string) =>
  Buffer.from(`PK\x03\x04${' '.repeat(26)}mimetypeapplication/vnd.oasis.opendocument.${what}PK\x03\x04`);
function oldOffice(stream: string) {
  const file = Buffer.alloc(1536);
  file.write('d0cf11e0a1b11ae1', 'hex');
  file.writeUInt16LE(9, 30);
  file.writeUInt32LE(1, 48);
  file.write('Root Entry', 1024, 'utf16le');
  file.write(stream, 1152, 'utf16le');
  return file;
}

test.each<[string, Buffer, string | undefined]>([
  ['clip.mp4', mp4('isom', 'vide'), 'video clip.mp4'],
  ['voice', mp4('isom', 'soun'), 'audio voice.m4a'],
  ['photo.jpg', mp4('heic', 'pict'), 'heic photo.heic'],
  ['film.webm', webm('V_VP9'), 'video film.webm'],
  ['voice.webm', webm('A_OPUS'), 'audio voice.webm'],
  ['report.DOCX', zip('[Content_Types].xml', 'word/document.xml', 'word/embeddings/a.xlsx'), 'office report.DOCX'],
  ['list.zip', zip('[Content_Types].xml', 'xl/workbook.xml'), 'office list.xlsx'],
  ['words.zip', zip('word/list.txt'), 'archive words.zip'],
  ['sums', openDocument('spreadsheet'), 'office sums.ods'],
  ['old.doc', oldOffice('WordDocument'), 'office old.doc'],
  ['old.doc', oldOffice('Workbook'), 'office old.xls'],
  ['setup.doc', oldOffice('Installer'), undefined],
  ['page.html', Buffer.from('<script>'), undefined],
  ['notes.txt', Buffer.from('<script>'), 'text notes.txt'],
  ['notes.html', Buffer.from('%PDF-1.7'), 'pdf notes.pdf'],
  ['Plan 2.0', Buffer.from('%PDF-1.7'), 'pdf Plan 2.0.pdf'],
  ['empty.jpg', Buffer.alloc(0), undefined],
])('%s is what it holds', async (name, content, expected) => {
  const path = dataPath('sample');
  writeFileSync(path, content);
  const found = await kindOf(path, name);
  expect(found && `${found.kind} ${found.name}`).toBe(expected);
});

/** A file of some bytes that says it holds so many pixels each way. */
async function pictureOf(format: 'png' | 'jpeg', side: number, { whole = false, depth = 'srgb' } = {}) {
  const dot = sharp({ create: { width: 8, height: 8, channels: 4, background: '#abcdef' } }).toColourspace(depth);
  const file = await dot.toFormat(format, { progressive: whole }).toBuffer();
  if (format === 'png') {
    for (const at of [16, 20]) file.writeUInt32BE(side, at);
    file.writeUInt32BE(crc32(file.subarray(12, 29)), 29);
  } else {
    const size = file.indexOf(Buffer.from([0xff, whole ? 0xc2 : 0xc0])) + 5;
    for (const at of [size, size + 2]) file.writeUInt16BE(side, at);
  }
  return new File([file], `photo.${format}`);
}

test('a small file with a picture that would fill the memory is refused, and the member told why', async () => {
  const statuses = await Promise.all(
    [
      pictureOf('png', 6000),
      pictureOf('png', 20_000),
      pictureOf('png', 6000, { whole: true, depth: 'rgb16' }),
      pictureOf('jpeg', 6000),
      pictureOf('jpeg', 12_000),
      pictureOf('jpeg', 6000, { whole: true }),
    ].map(async (photo) => (await send(keep, { file: await photo })).status),
  );
  expect(statuses).toEqual([200, 413, 413, 200, 413, 413]);
  expect((await send(keep, { file: await pictureOf('png', 20_000) })).message).toContain('pixels');
});

test('only a call that wants a file gets one, of its kinds and size; the others store nothing', async () => {
  const before = lyingAround();
  const text = new File(['a'], 'a.txt');
  const refused = [
    await send('/v1/test/plain.php', { file: text }, ''),
    await send('/v1/test/keep.php', { file: text }, ''),
    await send(keep, { other: text }),
    await send(keep, { file: new File(['<svg/>'], 'a.svg') }),
    await send(keep, { file: new File([], 'empty.txt') }),
    await send(keep, { file: new File([new Uint8Array(5 * 2 ** 20 + 1)], 'a.txt') }),
    await send(keep, { file: text, fail: '1' }),
    await send('/v1/profile/upload_photo.php', { photo: new File([webm('V_VP9')], 'a.jpg') }),
  ];
  expect(refused.map(({ status }) => status)).toEqual([400, 401, 400, 415, 400, 413, 409, 415]);
  await expect.poll(lyingAround).toEqual(before);
});

test('a file that the disk does not take stands in the log, and the member reads that it lies with the server', async () => {
  const folder = dataPath('incoming', String(leader?.id));
  rmSync(folder, { recursive: true, force: true });
  writeFileSync(folder, ''); // where a folder is needed
  const log = vi.spyOn(console, 'error').mockImplementation(() => {});
  const answer = await send(keep, { file: new File(['ሰላም'], 'a.txt') }, leader?.token);
  expect(answer).toMatchObject({ status: 507, message: expect.stringContaining('cannot store files at the moment') });
  expect(log.mock.calls).toEqual([[expect.stringContaining(folder), expect.stringContaining('mkdir')]]);
  log.mockRestore();
  rmSync(folder);
});

test('the key of a call fits a repeat of it, and neither another file nor too long a key passes for one', async () => {
  const withKey = (key: string, content: string, ago = '0') =>
    send(keep, { file: new File([content], 'a.txt'), ago }, trainee?.token, { 'idempotency-key': key });
  const first = await withKey('one', 'first');
  expect(await withKey('one', 'first', '5')).toEqual(first);
  // Who only missed the answer needn't bring the file again; others, and other words, learn nothing by that key.
  const named = (key: string, fields: Row = {}, member = trainee) => {
    const arrived = JSON.stringify([{ field: 'file', name: 'a.txt', key }]);
    return send(keep, { ago: '0', arrived, ...fields }, member?.token, { 'idempotency-key': key });
  };
  expect(await named('one')).toEqual(first);
  const strange = [await named('two'), await named('one', { note: 'other' }), await named('one', {}, ibo)];
  expect(strange.map(({ status, path }) => [status, path])).toEqual(Array(3).fill([410, undefined]));

  expect((await withKey('one', 'other')).status).toBe(422);
  expect((await withKey('k'.repeat(101), 'first')).status).toBe(400);
});

test('a private file is read by those its feature names, and by nobody else', async () => {
  // Nobody sees these signs, and the first would turn the rest of the name, and with it the ending.
  const { path } = await send(keep, { file: new File(['0123456789'], 'ማስታ\u202eወ\u200bሻ.txt') });
  const read = (url: string, headers = {}) => fetch(url, { headers });
  const url = address + path;
  const whole = await read(url, bearer(trainee?.token));
  expect(await whole.text()).toBe('0123456789');
  expect(whole.headers.get('content-type')).toBe('text/plain');
  expect(whole.headers.get('content-disposition')).toBe(
    `attachment; filename*=UTF-8''${encodeURIComponent('ማስታወሻ.txt')}`,
  );
  const part = await read(`${url}?t=${leader?.token}`, { range: 'bytes=2-4' });
  expect([part.status, await part.text()]).toEqual([206, '234']);
  expect((await read(`${url}?t=${ibo?.token}`)).status).toBe(404);
  expect((await read(url)).status).toBe(401);
  expect((await read(`${address}/api/v1/auth/me.php?t=${leader?.token}`)).status).toBe(401);

  const link = (await leader?.get(`/test/link.php?path=${path}`))?.url as string;
  expect(await (await read(link)).text()).toBe('0123456789');
  expect((await read(link.replace(/-\d+-/, '-1-'))).status).toBe(403);
  const notTheirs = (await ibo?.get(`/test/link.php?path=${path}`))?.url as string;
  expect((await read(notTheirs)).status).toBe(404);

  expect(await (await read(`${address}/api/v1/test/read.php?path=${path}&t=${ibo?.token}`)).text()).toBe('0123456789');
  const pdf = await read(`${address}/api/v1/test/bytes.php?t=${ibo?.token}`);
  expect([pdf.headers.get('content-type'), await pdf.text()]).toEqual(['application/pdf', '%PDF-1.7']);

  await trainee?.post('/test/drop.php', { path });
  expect((await read(url, bearer(trainee?.token))).status).toBe(404);
});

test('a file in pieces goes on where it broke off, and arrives as any other', async () => {
  const size = 2 * 2 ** 20;
  const content = Buffer.alloc(2 * size + 5, 'Selam. ');
  const piece = (index: number, more: Row = {}) =>
    send(keep, {
      note: 'for you',
      upload_id: 'a1b2c3d4e5',
      chunk_index: String(index),
      chunk_total: '3',
      file_name: `${'long '.repeat(49)}.txt`,
      ...(index >= 0 && { chunk: new File([content.subarray(index * size, (index + 1) * size)], 'chunk.bin') }),
      ...more,
    });
  expect(await piece(0)).toMatchObject({ success: true, next: 1 });
  expect(await piece(2)).toMatchObject({ next: 1 });
  expect(await piece(0)).toMatchObject({ next: 1 });
  expect(await piece(1)).toMatchObject({ next: 2 });
  const { path, body } = await piece(2);
  expect(body).toEqual({ note: 'for you' });
  const kept = await fetch(`${address}${path}`, { headers: bearer(trainee?.token) });
  expect(Buffer.from(await kept.arrayBuffer()).equals(content)).toBe(true);
  expect((await piece(2)).path).toBe(path);

  const other = { upload_id: 'b1b2c3d4e5' };
  expect((await piece(0, { ...other, chunk: new File([new Uint8Array(size)], 'x'), file_name: 'x.exe' })).status).toBe(
    415,
  );
  expect((await piece(0, { ...other, chunk_total: '4' })).status).toBe(413);
  expect((await piece(0, other)).next).toBe(1);
});

test('a line that died in the middle of a piece, noticed late, takes nothing from what came over the next one', async () => {
  const size = 2 * 2 ** 20;
  const fields = { upload_id: 'c1b2c3d4e5', chunk_total: '3', file_name: 'long.txt' };
  const chunk = new File([Buffer.alloc(size, 'a')], 'chunk.bin');
  const part = (name: string, value: string) =>
    `--x\r\ncontent-disposition: form-data; name=${name}\r\n\r\n${value}\r\n`;
  const dying = request(`${address}/api${keep}`, {
    method: 'POST',
    headers: { ...bearer(trainee?.token), 'content-type': 'multipart/form-data; boundary=x', 'content-length': size },
  }).on('error', () => {});
  const sent = Object.entries(fields).map(([name, value]) => part(name, value));
  dying.write([...sent, part('chunk; filename=a', 'half of it'.repeat(1000))].join(''));
  const isArriving = () => lyingAround().some((name) => /-\w{64}-/.test(name));
  await expect.poll(isArriving).toBe(true);
  expect((await send(keep, { ...fields, chunk })).next).toBe(1);
  dying.destroy();
  await expect.poll(isArriving).toBe(false);
  expect((await send(keep, fields)).next).toBe(1);
});

test('who is signed out while a file arrives has sent it in vain', async () => {
  const { token } = await signIn('trainee');
  const before = lyingAround();
  const sending = request(`${address}/api${keep}`, {
    method: 'POST',
    headers: { ...bearer(token), 'content-type': 'multipart/form-data; boundary=x' },
  });
  const answer = new Promise<IncomingMessage>((done) => sending.on('response', done));
  sending.write('--x\r\ncontent-disposition: form-data; name=file; filename=a.txt\r\n\r\nhalf of it');
  await expect.poll(lyingAround).not.toEqual(before);
  await database.rows(sql`delete from sessions where token_hash = ${hashOf(token)}`);
  sending.end(' and the rest\r\n--x--\r\n');
  expect((await answer).statusCode).toBe(401);
  await expect.poll(lyingAround).toEqual(before);
});

test('what is left unfinished makes way for the newest, and nobody for a stranger who sends much', async () => {
  const fill = (id: number, sender: string) => {
    const folder = dataPath('incoming', String(id));
    mkdirSync(folder, { recursive: true });
    const left = (i: number) => `${folder}/${sender}-${String(i).padStart(64, '0')}`;
    for (let i = 0; i < 120; i++) {
      writeFileSync(left(i), '');
      utimesSync(left(i), i + 1, i + 1);
    }
    return left;
  };
  const file = new File(['a'], 'a.txt');
  const own = fill(ibo?.id ?? 0, '');
  await send(keep, { file }, ibo?.token);
  expect([existsSync(own(0)), existsSync(own(119))]).toEqual([false, true]);

  const crowd = fill(0, 'crowd');
  // One is older and of somebody else, one is just arriving.
  const stay = [`other-${'f'.repeat(64)}`, `crowd-${'f'.repeat(32)}`].map((name) => dataPath('incoming/0', name));
  for (const path of stay) {
    writeFileSync(path, '');
    utimesSync(path, 0, 0);
  }
  await send('/v1/test/open.php', { file }, '');
  expect([crowd(0), ...stay].map((path) => existsSync(path))).toEqual([false, true, true]);
});

test('a picture is handed out as small as a page shows it', async () => {
  const get = (path: string) => fetch(`${address}/uploads/${path}`, { redirect: 'manual' });
  const [whole, small] = await Promise.all(
    ['made/team.webp', 'small/160/made/team.webp'].map(
      async (path) => (await (await get(path)).arrayBuffer()).byteLength,
    ),
  );
  expect(small).toBeGreaterThan(1000);
  expect(small).toBeLessThan((whole ?? 0) / 3);
  for (const path of ['small/161/made/team.webp', 'small/160/made/none.webp', 'small/160/..%2fmade/team.webp'])
    expect([path, (await get(path)).status]).toEqual([path, 404]);
  mkdirSync(dataPath('uploads/aa'), { recursive: true });
  writeFileSync(dataPath('uploads/aa/broken.jpg'), 'no picture');
  // The second calls itself a picture, and is a drawing that could take minutes.
  writeFileSync(
    dataPath('uploads/aa/drawing.webp'),
    "<svg i='WEBP' xmlns='http://www.w3.org/2000/svg' width='9' height='9'/>",
  );
  for (const name of ['broken.jpg', 'drawing.webp'])
    expect((await get(`small/160/aa/${name}`)).headers.get('location')).toBe(`/uploads/aa/${name}`);
});
