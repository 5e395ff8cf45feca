import { createHmac, randomBytes, timingSafeEqual } from 'node:crypto';
import { mkdir, rm, writeFile } from 'node:fs/promises';
import type { Connection } from './database';
import { type Sent, textIn, wholeIn } from './fields';
import { kindOf } from './fileKinds';
import { FileAnswer, fileWords, moveUpload } from './files';
import { type Call, get, type Me, Refusal } from './http';
import { asCall, everyMinutes } from './jobs';
import { dataPath } from './settings';
import { type Sql, sql } from './sql';
import type { Upload } from './uploads';

const expired = {
  am: 'ይህ ሊንክ ጊዜው አልፏል። ፋይሉን ከመተግበሪያው እንደገና ይክፈቱት።',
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

/** Keeps an uploaded file for some only. Its path, which is returned, is stored and answered like that of a picture. */
export async function keepPrivate({ db, me }: Reader, owner: string, upload: Upload | undefined): Promise<string> {
  if (!upload) throw new Refusal(400, fileWords.missing);
  const name = `${randomBytes(16).toString('hex')}.${upload.extension}`;
  await moveUpload(upload, placeOf(name));
  await db.rows(sql`
    insert into files (name, owner, member_id, file_name, bytes, link_key)
    values (${name}, ${owner}, ${me.id || null}, ${upload.name}, ${upload.size}, ${randomBytes(32)})`);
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
  return { ...upload, path: await keepPrivate({ db, me: { id: by, role: '', full_name: '' } }, owner, upload) };
}

const placeOf = (name: string) => dataPath('private', name.slice(0, 2), name);

/** What is known of a private file, by its path; a call that is sent one checks with it whose it is. */
export const privateFile = async (db: Connection, path: string) =>
  db.row<PrivateFile & { link_key: Buffer }>(sql`
    select ${prefix}::text || name as path, owner, member_id, file_name, bytes, link_key from files
    where name = ${path.startsWith(prefix) ? path.slice(prefix.length) : ''}`);

/** For calls that have checked by themselves who may read. */
export async function privateAnswer(db: Connection, path: string): Promise<FileAnswer> {
  const file = await privateFile(db, path);
  if (!file) throw new Refusal(404, fileWords.notFound);
  return new FileAnswer(placeOf(path.slice(prefix.length)), file.file_name, 31_536_000);
}

export async function dropPrivate({ db, later }: Pick<Call, 'db' | 'later'>, path: string | null | undefined) {
  const gone = path?.startsWith(prefix)
    ? await db.row(sql`delete from files where name = ${path.slice(prefix.length)} returning name`)
    : undefined;
  if (gone) later(() => rm(placeOf(gone.name), { force: true }));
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
      for (const { path } of unnamed) await dropPrivate(call, path);
    }),
  );

const signature = (key: Buffer, path: string, by: number, until: number) =>
  createHmac('sha256', key).update(`${path} ${by} ${until}`).digest();

/**
 * An address for another app or a player that cannot send a token: it reads with this member's rights, and ends after a
 * while.
 */
export async function linkFor({ db, me, site }: Pick<Call, 'db' | 'me' | 'site'>, path: string, minutes = 120) {
  const file = await privateFile(db, path);
  if (!file) throw new Refusal(404, fileWords.notFound);
  const until = Math.round(Date.now() / 1000) + minutes * 60;
  return `${site}${path}?action=link&by=${me.id}&until=${until}&key=${signature(file.link_key, path, me.id, until).toString('hex')}`;
}

async function answerReader({ db, me }: Reader, path: string): Promise<FileAnswer> {
  const file = await privateFile(db, path);
  const may = file && (file.member_id === me.id || (await questions.get(file.owner)?.({ db, me }, file)));
  // Whoever may not read it learns not even that it is there.
  if (!may) throw new Refusal(404, fileWords.notFound);
  return privateAnswer(db, path);
}

const pathIn = (query: Sent) => prefix + textIn(query, 'name', 100);

get('/v1/files/:name', async (call) => answerReader(call, pathIn(call.query)), { byAddress: true });

get(
  '/v1/files/:name?action=link',
  async ({ db, query }) => {
    const path = pathIn(query);
    const by = wholeIn(query, 'by') ?? 0;
    const until = wholeIn(query, 'until') ?? 0;
    const key = Buffer.from(textIn(query, 'key', 64), 'hex');
    const file = await privateFile(db, path);
    const isRight = file && key.length === 32 && timingSafeEqual(key, signature(file.link_key, path, by, until));
    const me = await db.row<Me>(sql`select id, role, full_name from members where id = ${by} and status <> 'blocked'`);
    if (!isRight || !me || until < Date.now() / 1000) throw new Refusal(403, expired);
    return answerReader({ db, me }, path);
  },
  { open: true },
);
