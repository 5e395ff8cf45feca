import { createHash } from 'node:crypto';
import { resolve } from 'node:path';
import { promisify } from 'node:util';
import { gzip } from 'node:zlib';
import multipart from '@fastify/multipart';
import fastifyStatic from '@fastify/static';
import fastify, { type FastifyInstance, type FastifyReply, type FastifyRequest } from 'fastify';
import { type Connection, type Database, DatabaseAway, type Row } from './database';
import { FileAnswer, sendFile, serveUploads } from './files';
import { cutHalfSent } from './halfSent';
import { settings } from './settings';
import { sql } from './sql';
import { clearUploads, type Form, receiveForm, type Takes, type Upload } from './uploads';

export type Language = 'am' | 'en' | 'om' | 'ti';
/** What a member reads: one text, or the text in each language. */
export type Words = string | Record<Language, string>;

/** The member who calls; the id is 0 when nobody is signed in. */
export interface Me {
  id: number;
  role: 'trainee' | 'ibo' | 'leader' | 'admin' | 'super_admin' | '';
  full_name: string;
}

export interface Call<Prepared = undefined> {
  db: Connection;
  me: Me;
  query: Row;
  body: Row;
  files: Upload[];
  language: Language;
  /** The address of the caller, for limits. */
  from: string;
  /** The address of this server as the caller sees it, without a final slash. */
  site: string;
  tokenHash: Buffer | undefined;
  /** What `prepare` returned. */
  prepared: Prepared;
  /**
   * Work for after the answer is stored: mail, push, whatever may take long. The call's own `db` has ended by then, so
   * it is given the database. Its failures are logged.
   */
  later: (work: (database: Database) => Promise<unknown>) => void;
}

/** Thrown: nothing of the call is kept. Returned: what it stored before stays. */
export class Refusal {
  constructor(
    readonly status: number,
    readonly words: Words,
    readonly errors?: Record<string, Words>,
  ) {}
}

interface Options<Prepared> {
  /** Callable without signing in. */
  open?: boolean;
  /** Opened by its address alone, as players and pictures do: the token may come as the query's `t`. */
  byAddress?: boolean;
  files?: Takes;
  /** The answer hands out a secret, so it is not kept for repeats. */
  secret?: boolean;
  /** At most so many calls in so many minutes, by caller or by what `by` names. With `refused` only those count. */
  limit?: { times: number; minutes: number; by?: (call: Call) => string; refused?: boolean };
  /** Slow work that the call needs first (hashing, AI texts): it runs before the transaction, which holds up others. */
  prepare?: (call: Call) => Promise<Prepared>;
}

type Handler<Prepared = undefined> = (call: Call<Prepared>) => Promise<unknown>;
interface Entry extends Options<any> {
  action: string;
  handler: Handler<any>;
}

/** By method and path; one path may have several actions. */
const entries = new Map<string, Entry[]>();

function add(method: 'GET' | 'POST', path: string, handler: Handler<any>, options: Options<any>) {
  const [script = '', action = ''] = path.split('?action=');
  const key = `${method} ${script}`;
  const others = entries.get(key) ?? [];
  if (others.some((entry) => entry.action === action)) throw new Error(`${method} ${path} stands twice`);
  entries.set(key, [...others, { ...options, action, handler }]);
}

/**
 * `get('/v1/area/script.php?action=name', …)`: the action arrives in the query or, for posts, in the body. A path
 * without an action answers what no other entry of that script does.
 */
export function get<Prepared = undefined>(
  path: string,
  handler: Handler<Prepared>,
  options: Options<Prepared> = {},
): void {
  add('GET', path, handler, options);
}
/** As `get`; the function runs in one transaction. */
export function post<Prepared = undefined>(
  path: string,
  handler: Handler<Prepared>,
  options: Options<Prepared> = {},
): void {
  add('POST', path, handler, options);
}

export const hashOf = (text: string) => createHash('sha256').update(text).digest();

const languages: readonly string[] = ['am', 'en', 'om', 'ti'];
export function say(words: Words, language: Language): string {
  return typeof words === 'string' ? words : words[language];
}

/** Tells two bodies apart. Secrets are left out: a quick hash of a short code or a password can be undone. */
const hashOfBody = (query: Row, body: Row) =>
  hashOf(JSON.stringify([query, body], (name, value) => (/password|^code$/.test(name) ? undefined : value)));

const shared = {
  signIn: {
    am: 'እባክዎ እንደገና ይግቡ።',
    en: 'Please sign in again.',
    om: "Maaloo irra deebi'ii seeni.",
    ti: 'በጃኹም እንደገና እተዉ።',
  },
  tooOften: {
    am: 'በጣም ብዙ ሙከራ ተደርጓል። ትንሽ ቆይተው ይሞክሩ።',
    en: 'Too many tries. Please wait a little and try again.',
    om: "Yaaliin baay'ateera. Xiqqoo turii irra deebi'ii yaali.",
    ti: 'ብዙሕ ፈተነ ተገይሩ። ቁሩብ ጸኒሕኩም ፈትኑ።',
  },
  away: {
    am: 'ሰርቨሩ ለጊዜው አይሰራም። ትንሽ ቆይተው ይሞክሩ።',
    en: 'The server cannot answer just now. Please wait a little and try again.',
    om: "Sarvariin yeroof hin hojjetu. Xiqqoo turii irra deebi'ii yaali.",
    ti: 'ሰርቨር ንግዚኡ ኣይሰርሕን ኣሎ። ቁሩብ ጸኒሕኩም ፈትኑ።',
  },
  usedKey: 'This key was used for another call.',
  wrong: {
    am: 'ስህተት ተፈጥሯል። እባክዎ እንደገና ይሞክሩ።',
    en: 'Something went wrong. Please try again.',
    om: "Dogoggorri uumameera. Maaloo irra deebi'ii yaali.",
    ti: 'ጌጋ ኣጋጢሙ። በጃኹም እንደገና ፈትኑ።',
  },
};

/** Counts a try and tells whether it is still within the limit. */
export async function withinLimit(db: Connection, key: string, times: number, minutes: number): Promise<boolean> {
  const row = await db.row(sql`
    insert into tries (key) values (${key})
    on conflict (key) do update set
      count = case when tries.since < now() - ${minutes}::int * interval '1 minute' then 1 else tries.count + 1 end,
      since = case when tries.since < now() - ${minutes}::int * interval '1 minute' then now() else tries.since end
    returning count`);
  return (row?.count ?? 0) <= times;
}

async function whoCalls(database: Database, tokenHash: Buffer | undefined, language: Language): Promise<Me> {
  if (tokenHash) {
    const found = await database.row(sql`
      select m.id, m.role, m.full_name, m.language, s.last_seen_at < now() - interval '5 minutes' as stale
      from sessions s join members m on m.id = s.member_id where s.token_hash = ${tokenHash} and m.status <> 'blocked'`);
    if (found) {
      // Mails and notifications use the language that the member last read the app in.
      if (found.stale || found.language !== language)
        await database.transaction(async (db) => {
          await db.rows(sql`update sessions set last_seen_at = now() where token_hash = ${tokenHash}`);
          await db.rows(sql`update members set last_seen_at = now(), language = ${language} where id = ${found.id}`);
        });
      return { id: found.id, role: found.role, full_name: found.full_name };
    }
  }
  return { id: 0, role: '', full_name: '' };
}

const compress = promisify(gzip);

async function send(request: FastifyRequest, reply: FastifyReply, status: number, text: string) {
  reply.code(status).type('application/json; charset=utf-8').header('cache-control', 'no-store');
  if (text.length < 1400 || !request.headers['accept-encoding']?.includes('gzip')) return reply.send(text);
  return reply.header('content-encoding', 'gzip').send(await compress(text, { level: 4 }));
}

const refusal = (refused: Refusal, language: Language) => ({
  success: false,
  message: say(refused.words, language),
  ...(refused.errors && {
    errors: Object.fromEntries(Object.entries(refused.errors).map(([field, words]) => [field, say(words, language)])),
  }),
});

/** PostgreSQL cannot keep the character 0 nor half an emoji; pasted and cut texts sometimes hold one. */
function withoutOddities<Sent extends Row>(sent: Sent): Sent {
  const text = JSON.stringify(sent);
  const clean = text.replace(/(?<!\\)((\\\\)*)\\u(0000|d[89a-f]..)/g, '$1');
  return clean === text ? sent : JSON.parse(clean);
}

function languageOf(request: FastifyRequest): Language {
  const asked = String(request.headers['accept-language'] ?? '').slice(0, 2);
  return (languages.includes(asked) ? asked : 'en') as Language;
}

async function answerCall(database: Database, key: string, request: FastifyRequest, reply: FastifyReply) {
  const language = languageOf(request);
  const choices = entries.get(key) as Entry[];
  const inAddress = choices.some((each) => each.byAddress) ? (request.query as Row).t : undefined;
  const token = /^Bearer (.+)/.exec(request.headers.authorization ?? '')?.[1] ?? inAddress;
  const tokenHash = typeof token === 'string' ? hashOf(token) : undefined;
  const me = await whoCalls(database, tokenHash, language);
  const signInFirst = () =>
    send(request, reply, 401, JSON.stringify(refusal(new Refusal(401, shared.signIn), language)));
  if (!me.id && !choices.some((each) => each.open)) {
    request.raw.resume(); // a stranger's files are not even received
    return signInFirst();
  }

  // Everything is received whole before any work begins: a slow phone must not hold up the database.
  const asked = { ...(request.query as Row), ...(request.params as Row) };
  const entryFor = (fields: Row) => {
    const action = String(asked.action ?? fields.action ?? '');
    return choices.find((each) => each.action === action) ?? choices.find((each) => !each.action);
  };
  const form: Form = request.isMultipart()
    ? await receiveForm(request, me, (fields) => {
        const entry = entryFor(fields);
        return entry?.open || me.id ? entry?.files : undefined;
      })
    : { fields: (request.body ?? {}) as Row, files: [] };
  const { query, body } = withoutOddities({ query: asked, body: form.fields });
  const entry = entryFor(body);
  if (!entry) return send(request, reply, 404, JSON.stringify({ success: false, message: 'Unknown action.' }));
  if (!entry.open && !me.id) return signInFirst();

  const afterwards: ((database: Database) => Promise<unknown>)[] = [];
  const call: Call<any> = {
    db: database,
    me,
    query,
    body,
    files: form.files,
    language,
    from: request.ip,
    site: settings.publicUrl || `${request.protocol}://${request.host}`,
    tokenHash,
    prepared: undefined,
    later: (work) => afterwards.push(work),
  };
  const sent = form.inPieces ?? request.headers['idempotency-key'];
  const repeatable = typeof sent === 'string' && sent.length <= 100 && request.method === 'POST' && !entry.secret;
  const files = form.inPieces ? [] : form.files.map((file) => [file.field, file.hash]);
  const once = repeatable ? { key: sent, path: key, bodyHash: hashOfBody(query, { ...body, files }) } : undefined;
  if (form.next !== undefined) {
    // The whole file may have come before, and only the answer been lost.
    const first = once && (await firstAnswer(database, me, once));
    const next = JSON.stringify({ success: true, done: false, next: form.next });
    return send(request, reply, first?.status ?? 200, first?.text ?? next);
  }
  let failure: unknown;
  try {
    // A repeat is no new try, and what it would be checked against may have changed with the first.
    const before = once && (entry.limit || entry.prepare) && (await firstAnswer(database, me, once));
    if (before) return await send(request, reply, before.status, before.text);
    const { limit } = entry;
    const tried = `${key} ${entry.action} ${limit?.by?.(call) ?? (me.id ? `member ${me.id}` : request.ip)}`.slice(
      0,
      300,
    );
    if (limit && !(await withinLimit(database, tried, limit.times, limit.minutes)))
      throw new Refusal(429, shared.tooOften);
    if (entry.prepare) call.prepared = await entry.prepare(call);
    const answer = await (request.method === 'GET'
      ? answerOf(entry, call)
      : database.transaction((db) => answerOnce(entry, { ...call, db }, once)));
    if (limit?.refused && answer.status === 200) await database.rows(sql`delete from tries where key = ${tried}`);
    for (const work of afterwards) void work(database).catch((error) => console.error(`After ${key}:`, error));
    if (answer.file) return await sendFile(request, reply, answer.file);
    return await send(request, reply, answer.status, answer.text);
  } catch (error) {
    failure = error;
    throw error;
  } finally {
    clearUploads(form, failure);
  }
}

interface Answer {
  status: number;
  text: string;
  file?: FileAnswer;
}
/** What makes a call the same as an earlier one: the app sends a key with each, and the same with every retry. */
interface Once {
  key: string;
  path: string;
  bodyHash: Buffer;
}

async function answerOf(entry: Entry, call: Call<any>): Promise<Answer> {
  const result = await entry.handler(call);
  if (result instanceof FileAnswer) return { status: 200, text: '', file: result };
  return result instanceof Refusal
    ? { status: result.status, text: JSON.stringify(refusal(result, call.language)) }
    : { status: 200, text: JSON.stringify(result) };
}

async function firstAnswer(db: Connection, me: Me, once: Once): Promise<Answer | undefined> {
  const stored = await db.row(sql`
    select path, body_hash, status, answer as text from answers where member_id = ${me.id} and key = ${once.key}`);
  if (stored && (stored.path !== once.path || !once.bodyHash.equals(stored.body_hash)))
    throw new Refusal(422, shared.usedKey);
  return stored as Answer | undefined;
}

/** Does the work and keeps the answer with it. A repeat that arrives meanwhile waits for that answer. */
async function answerOnce(entry: Entry, call: Call<any>, once: Once | undefined): Promise<Answer> {
  if (!once) return answerOf(entry, call);
  const { db, me } = call;
  const isFirst = await db.row(sql`
    insert into answers (member_id, key, path, body_hash) values (${me.id}, ${once.key}, ${once.path}, ${once.bodyHash})
    on conflict do nothing returning key`);
  if (!isFirst) return (await firstAnswer(db, me, once)) as Answer;
  const answer = await answerOf(entry, call);
  await db.rows(sql`
    update answers set status = ${answer.status}, answer = ${answer.text} where member_id = ${me.id} and key = ${once.key}`);
  return answer;
}

/** Paths outside `/api`: pages and files for browsers. Given the server before it starts. */
export type SitePart = (server: FastifyInstance, database: Database) => void;
const siteParts: SitePart[] = [];
export const site = (part: SitePart) => void siteParts.push(part);

export async function createServer(database: Database, appFolder?: string): Promise<FastifyInstance> {
  const server = fastify({ bodyLimit: 1_000_000, forceCloseConnections: true, trustProxy: 'loopback' });
  // Before the routes: each keeps the handler that there is when it is added.
  server.setErrorHandler((error, request, reply) => {
    const language = languageOf(request);
    if (error instanceof Refusal) return send(request, reply, error.status, JSON.stringify(refusal(error, language)));
    const away = error instanceof DatabaseAway;
    const status = away ? 503 : ((error as { statusCode?: number }).statusCode ?? 500);
    // What never arrived whole is no fault of this server.
    if (status >= 500 && !away && request.raw.complete)
      console.error(`${request.method} ${request.url.split('?')[0]}:`, error);
    const message = away ? shared.away[language] : status >= 500 ? shared.wrong[language] : (error as Error).message;
    return reply.code(status).send({ success: false, message });
  });
  cutHalfSent(server);
  await server.register(multipart, {
    limits: { fileSize: Number.POSITIVE_INFINITY, fieldSize: 100_000, fields: 100, files: 10 },
  });
  serveUploads(server);
  for (const part of siteParts) part(server, database);

  for (const key of entries.keys()) {
    const [method = 'GET', path] = key.split(' ');
    server.route({
      method,
      url: `/api${path}`,
      handler: (request, reply) => answerCall(database, key, request, reply),
    });
  }

  if (appFolder)
    await server.register(fastifyStatic, {
      root: resolve(appFolder),
      preCompressed: true,
      cacheControl: false,
      setHeaders(reply, path) {
        // Built files carry their content's hash in their name, so they never change.
        const forGood = /[\\/]assets[\\/]/.test(path);
        reply.setHeader('cache-control', forGood ? 'public, max-age=31536000, immutable' : 'no-cache');
      },
    });
  server.setNotFoundHandler((request, reply) => {
    // The app opens under every address that is no file: it knows its own routes.
    const path = request.url.split('?')[0] ?? '';
    if (appFolder && request.method === 'GET' && !/^\/(api|assets|uploads)\/|\.\w+$/.test(path))
      return reply.sendFile('index.html');
    return reply.code(404).send({ success: false, message: 'Not found.' });
  });
  return server;
}
