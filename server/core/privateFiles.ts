import { createHmac, randomBytes, timingSafeEqual } from 'node:crypto';
import { existsSync } from 'node:fs';
import { mkdir, rm, writeFile } from 'node:fs/promises';
import type { Upload } from './call';
import type { Connection, Row } from './database';
import { type Sent, textIn } from './fields';
import { kindOf } from './fileKinds';
import { FileAnswer, fileWords, moveUpload, uploadOf } from './files';
import { type Call, get, type Me, Refusal } from './http';
import { asCall, everyMinutes } from './jobs';
import { firstLookAt } from './pictures';
import { dataPath } from './settings';
import { dropSmallPictures, smallPictureOf } from './smallPictures';
import { type Sql, sql } from './sql';

const expired = {
  am: 'ይህ ሊንክ ጊዜው አልፏል። ፋይሉን ከአፑ እንደገና ይክፈቱት።',
  en: 'This link has expired. Open the file from the app again.',
  om: "Yeroon liinkii kanaa darbeera. Faayilicha appii irraa irra deebi'ii bani.",
  ti: 'ግዜ እዚ ሊንክ ሓሊፉ። ነቲ ፋይል ካብቲ መተግበሪ እንደገና ክፈትዎ።',
};

export interface PrivateFile {
  /** As features store it. */
  path: string;
  owner: string;
  member_id: number | null;
  file_name: string;
  bytes: number;
}
type Reader = Pick<Call, 'db' | 'me'>;
const questions = new Map<string, (reader: Reader, file: PrivateFile) => Promise<unknown>>();

/**
 * `mayRead('daily report', async ({ db, me }, file) => …)` says who may read what was kept with `keepPrivate` under that
 * name, and is asked before each reading. The member who uploaded a file always may.
 */
export const mayRead = (owner: string, question: (reader: Reader, file: PrivateFile) => Promise<unknown>): void =>
  void questions.set(owner, question);

const prefix = '/api/v1/files/';

/**
 * Keeps an uploaded file for some only. Its path, which is returned, is stored and answered like that of a picture. Its name
 * is chosen here unless it is given.
 */
export async function keepPrivate(
  { db, me }: Reader,
  owner: string,
  upload: Upload | undefined,
  firstLook = '',
  name = `${randomBytes(16).toString('hex')}.${upload?.extension}`,
): Promise<string> {
  if (!upload) throw new Refusal(400, fileWords.missing);
  await moveUpload(upload, placeOf(name));
  await db.rows(sql`
    insert into files (name, owner, member_id, file_name, bytes, link_key, first_look)
    values (${name}, ${owner}, ${me.id || null}, ${upload.name}, ${upload.size}, ${randomBytes(32)}, ${firstLook || null})`);
  return prefix + name;
}

/** The same for what this program brings along, such as the demo's files: as if the member had uploaded it. */
export async function putPrivate(db: Connection, owner: string, by: number, name: string, content: Buffer | string) {
  const path = dataPath('incoming', randomBytes(16).toString('hex'));
  await mkdir(dataPath('incoming'), { recursive: true });
  await writeFile(path, content);
  const kind = await kindOf(path, name);
  if (!kind) throw new Error(`What is ${name}?`);
  const upload = { ...kind, field: '', hash: '', path, size: Buffer.byteLength(content) };
  const firstLook = kind.kind === 'image' ? await firstLookAt(path) : '';
  const me = { id: by, role: '', full_name: '' } as const;
  return { ...upload, path: await keepPrivate({ db, me }, owner, upload, firstLook) };
}

const placeOf = (name: string) => dataPath('private', name.slice(0, 2), name);
/** Of a kept file, private or not, by its path. */
export const placeOnDisk = (path: string): string =>
  path.startsWith(prefix) ? placeOf(path.slice(prefix.length)) : dataPath(path);

/** SQL for the row of `files` that a stored path belongs to, by its name. */
export const nameIn = (path: Sql): Sql => sql`substr(${path}, ${prefix.length + 1}::int)`;

/** One after the other, and a few each time. Where none can be made, it is not tried again. */
everyMinutes(1, 'give older photos a first look', async (database) => {
  const photos = await database.rows(sql`
    select name from files where first_look = '' order by created_at desc limit 20`);
  for (const { name } of photos) {
    const look = await firstLookAt(placeOf(name));
    await database.rows(sql`update files set first_look = ${look || null} where name = ${name}`);
  }
});

/** What is known of a private file, by its path; a call that is sent one checks with it whose it is. */
export const privateFile = async (db: Connection, path: string) =>
  db.row<PrivateFile & { link_key: Buffer }>(sql`
    select ${prefix}::text || name as path, owner, member_id, file_name, bytes, link_key from files
    where name = ${path.startsWith(prefix) ? path.slice(prefix.length) : ''}`);

/**
 * Whether the caller has uploaded that file for this. One that comes with the record that names it is kept under the address
 * that the phone has chosen: so it is known again when an answer was lost.
 */
export async function isOwnFile(call: Pick<Call, 'db' | 'me' | 'files'>, owner: string, path: string) {
  const file = await privateFile(call.db, path);
  const upload = uploadOf(call);
  const name = path.slice(prefix.length);
  if (file || !upload || !/^[\da-f]{32}\.jpg$/.test(name))
    return file?.owner === owner && file.member_id === call.me.id;
  await keepPrivate(call, owner, upload, '', name);
  return true;
}

/** For calls that have checked by themselves who may read. */
export async function privateAnswer(db: Connection, path: string, name = ''): Promise<FileAnswer> {
  const file = await privateFile(db, path);
  if (!file) throw new Refusal(404, fileWords.notFound);
  return new FileAnswer(placeOf(path.slice(prefix.length)), name || file.file_name, 31_536_000);
}

/** A small picture of a private one; refuses where there can be none. */
export async function smallPrivateAnswer(path: string): Promise<FileAnswer> {
  const name = path.slice(prefix.length);
  const small = await smallPictureOf(placeOf(name), `${name.slice(0, 2)}/${name}`, 320);
  if (!small) throw new Refusal(404, fileWords.notFound);
  return new FileAnswer(small, 'small.webp', 31_536_000);
}

/** Whether its content is still on the disk. */
export const isStored = (path: string): boolean => existsSync(placeOf(path.slice(prefix.length)));

export async function dropPrivate(
  { db, later }: Pick<Call, 'db' | 'later'>,
  paths: string | null | undefined | string[],
) {
  const names = [paths ?? []].flat().map((path) => (path.startsWith(prefix) ? path.slice(prefix.length) : ''));
  const gone = await db.rows(sql`delete from files where name = any(${names}::text[]) returning name`);
  later(async () => {
    for (const { name } of gone) {
      await rm(placeOf(name), { force: true });
      await dropSmallPictures(`${name.slice(0, 2)}/${name}`);
    }
  });
}

/**
 * For files that are sent before what names them: those that nothing has named within two days go. `isNamed` is SQL about
 * a file `f` with its `path`.
 */
export const forgetUnless = (owner: string, isNamed: Sql): void =>
  everyMinutes(60, `forget files of no ${owner}`, (database) =>
    asCall(database, async (call) => {
      const unnamed = await call.db.rows(sql`
        select path from (select *, ${prefix}::text || name as path from files) f
        where owner = ${owner} and created_at < now() - interval '2 days' and not (${isNamed}) limit 1000`);
      await dropPrivate(
        call,
        unnamed.map(({ path }) => path),
      );
    }),
  );

type Signed = Pick<Row, 'path' | 'link_key'>;
const signature = ({ path, link_key }: Signed, by: number, until: number) =>
  createHmac('sha256', link_key).update(`${path} ${by} ${until}`).digest('base64url').slice(0, 22);

/**
 * Opens this one file where no session can be sent along (pictures, players, other apps), with the rights of the member
 * whom it is made out to. It ends after two to fourteen hours, and is the same for twelve: so what was read with it stays
 * in the phone's cache.
 */
export function ticketFor(file: Signed, by: number): string {
  const until = Math.ceil((Date.now() / 3_600_000 + 2) / 12) * 12;
  return `${by}-${until}-${signature(file, by, until)}`;
}

/** Whose ticket it is; refuses one that has ended, or is for another file. */
export async function holderOf(db: Connection, file: Signed | undefined, ticket: string): Promise<Me> {
  const [, by = 0, until = 0, key = ''] = /^(\d{1,9})-(\d{1,9})-([\w-]{22})$/.exec(ticket) ?? [];
  const isRight =
    file &&
    key &&
    Number(until) > Date.now() / 3_600_000 &&
    timingSafeEqual(Buffer.from(key), Buffer.from(signature(file, Number(by), Number(until))));
  const me = await db.row<Me>(sql`
    select id, role, full_name from members where id = ${Number(by)} and status <> 'blocked'`);
  if (!isRight || !me) throw new Refusal(403, expired);
  return me;
}

const linkTo = ({ me, site }: Pick<Call, 'me' | 'site'>, file: Signed): string =>
  `${site}${file.path}?action=link&ticket=${ticketFor(file, me.id)}`;

/** The file's address with such a ticket. */
export async function linkFor(call: Pick<Call, 'db' | 'me' | 'site'>, path: string): Promise<string> {
  const file = await privateFile(call.db, path);
  if (!file) throw new Refusal(404, fileWords.notFound);
  return linkTo(call, file);
}

/** For lists, SQL for what `linkWith` needs beside the stored path; null where there is no file. */
export const linkKeyOf = (path: Sql): Sql => sql`
  encode((select link_key from files where name = ${nameIn(path)}), 'hex')`;

/** The same address as from `linkFor`; empty without a file. */
export const linkWith = (call: Pick<Call, 'me' | 'site'>, path: string, key: string | null): string =>
  key ? linkTo(call, { path, link_key: Buffer.from(key, 'hex') }) : '';

async function answerReader({ db, me }: Reader, path: string, query: Sent): Promise<FileAnswer> {
  const file = await privateFile(db, path);
  const may = file && (file.member_id === me.id || (await questions.get(file.owner)?.({ db, me }, file)));
  // Whoever may not read it learns not even that it is there.
  if (!may) throw new Refusal(404, fileWords.notFound);
  return textIn(query, 'thumb', 1) ? smallPrivateAnswer(path) : privateAnswer(db, path);
}

const pathIn = (query: Sent) => prefix + textIn(query, 'name', 100);

get('/v1/files/:name', async (call) => answerReader(call, pathIn(call.query), call.query), { byAddress: true });

get(
  '/v1/files/:name?action=link',
  async ({ db, query }) => {
    const path = pathIn(query);
    const me = await holderOf(db, await privateFile(db, path), textIn(query, 'ticket', 100));
    return answerReader({ db, me }, path, query);
  },
  { open: true },
);
