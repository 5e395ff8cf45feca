import { createHash } from 'node:crypto';
import { isIPv6 } from 'node:net';
import { resolve } from 'node:path';
import multipart from '@fastify/multipart';
import fastifyStatic from '@fastify/static';
import fastify, { type FastifyInstance, type FastifyReply, type FastifyRequest } from 'fastify';
import * as shared from '../../common/sharedWords';
import { type Language, languages, say } from '../../common/words';
import { type Call, type Limit, type Me, nobody } from './call';
import { strangersWait } from './crowds';
import { type Connection, type Database, DatabaseAway, noteFault, type Row } from './database';
import { cleaned, cut, mostValues, type Sent, unreadable, wholeIn } from './fields';
import { FileAnswer, longAnswer, sendFile, sendText, serveUploads } from './files';
import { cutHalfSent } from './halfSent';
import { addHeaders, appPolicy } from './headers';
import { isInside } from './insideNetwork';
import { type Most, mostOfStrangers, receiveJson, tooLarge } from './jsonBody';
import { notYours } from './members';
import { Refusal } from './refusal';
import { settings, siteOf } from './settings';
import { languageOf as languageOfPage, sendNote } from './sitePage';
import { sql } from './sql';
import { answerInTurn, inTurn } from './turns';
import { clearUploads, type Form, receiveForm, type Takes } from './uploads';
import { type Makes, writtenOnce } from './writtenOnce';

/** What every function that answers a call needs, from one place. */
export { type Call, type Me, nobody, Refusal };

interface Options<Prepared> {
  /** Callable without signing in. */
  open?: boolean;
  /** Who may call, where that is not every member. The others' files are not even received. */
  may?: (me: Me) => boolean;
  /**
   * Opened by its address alone, as players and pictures do: the token comes in the cookie `files`, which the app sets for
   * such addresses, or as the query's `t`, as apps from before have it.
   */
  byAddress?: boolean;
  files?: Takes;
  /** How much may come beside files, where that is more than one. */
  megabytes?: number;
  /** The answer hands out a secret, so it is not kept for repeats. */
  secret?: boolean;
  limit?: Limit | Limit[];
  /** Slow work that the call needs first (hashing, AI texts): it runs before the transaction, which holds up others. */
  prepare?: (call: Call) => Promise<Prepared>;
  /** A form adds something with it, once, though its answer may be lost and its words change before it comes again. */
  makes?: Makes<Prepared>;
}

type Handler<Prepared = undefined> = (call: Call<Prepared>) => Promise<unknown>;
interface Entry extends Options<any> {
  action: string;
  handler: Handler<any>;
}

/** By method and path; one path may have several actions. */
export const entries = new Map<string, Entry[]>();

const adding =
  (method: 'GET' | 'POST') =>
  <Prepared = undefined>(path: string, handler: Handler<Prepared>, options: Options<Prepared> = {}): void => {
    const [script = '', action = ''] = path.split('?action=');
    const key = `${method} ${script}`;
    const others = entries.get(key) ?? [];
    if (others.some((entry) => entry.action === action)) throw new Error(`${method} ${path} stands twice`);
    const run = options.makes ? writtenOnce(path, handler, options.makes) : handler;
    entries.set(key, [...others, { ...options, action, handler: run }]);
  };

/**
 * `get('/v1/area/script.php?action=name', …)`: the action arrives in the query or, for posts, in the body. A path
 * without an action answers what no other entry of that script does.
 */
export const get = adding('GET');
/** As `get`; the function runs in one transaction. */
export const post = adding('POST');

/**
 * What a phone could not send at once, because it ended the app or had no network, comes at its next start, and says how many
 * seconds `ago` the member has tapped. It counts for that moment, and leaves alone what has been done since.
 */
export const secondsLate = (body: Sent): number => Math.min(wholeIn(body, 'ago') ?? 0, 30 * 86_400);

export const hashOf = (text: string) => createHash('sha256').update(text).digest();

/**
 * Tells two bodies apart. Secrets are left out: a quick hash of a short code or a password can be undone. So is how long
 * `ago` something was, which each try says anew.
 */
/** New lines count as forms send them: so servers from before have counted them, too. */
const hashOfBody = (query: Sent, body: Sent, isForm: boolean) =>
  hashOf(
    JSON.stringify([query, body], (name, value) => {
      if (/password|^(code|ago)$/.test(name)) return undefined;
      return isForm && typeof value === 'string' ? value.replaceAll('\n', '\r\n') : value;
    }),
  );

export const tooOften = {
  am: 'በጣም ብዙ ሙከራ ተደርጓል። ትንሽ ቆይተው ይሞክሩ።',
  en: 'Too many tries. Please wait a little and try again.',
  om: "Yaaliin baay'ateera. Xiqqoo turii irra deebi'ii yaali.",
  ti: 'ብዙሕ ፈተነ ተገይሩ። ቁሩብ ጸኒሕኩም ፈትኑ።',
};
/** With 401, which ends the session on the phone. */
export const signInAgain = shared.signInAgain;
const refusals = {
  away: shared.serverAway,
  usedKey: 'This key was used for another call.',
  longKey: 'An Idempotency-Key has at most 100 characters.',
  wrong: shared.wentWrong,
};

/** Counts a try and tells how many there were. */
async function countOf(db: Connection, key: string, minutes: number): Promise<number> {
  const row = await db.row(sql`
    insert into tries (key, count) values (${key}, 1)
    on conflict (key) do update set
      count = 1 + case when tries.since < now() - ${minutes}::int * interval '1 minute' then 0 else tries.count end,
      since = case when tries.since < now() - ${minutes}::int * interval '1 minute' then now() else tries.since end
    returning count`);
  return row?.count ?? 0;
}

/** Counts a try and tells whether it is still within the limit. */
export const withinLimit = async (db: Connection, key: string, times: number, minutes: number): Promise<boolean> =>
  (await countOf(db, key, minutes)) <= times;

/** Whether another try would be; it counts none. */
export async function isWithinLimit(db: Connection, key: string, times: number, minutes: number): Promise<boolean> {
  return !(await db.row(sql`
    select from tries where key = ${key} and count >= ${times}::int and since >= now() - ${minutes}::int * interval '1 minute'`));
}

/** The member of a session; it counts as used. */
export async function whoCalls(database: Database, tokenHash: Buffer | undefined, readIn?: Language): Promise<Me> {
  if (tokenHash) {
    const found = await database.row(sql`
      select m.id, m.role, m.full_name, m.language, s.last_seen_at < now() - interval '1 minute' as stale
      from sessions s join members m on m.id = s.member_id
      where s.token_hash = ${tokenHash} and s.last_seen_at > now() - interval '90 days' and m.status <> 'blocked'`);
    if (found) {
      // Who is online was seen within two minutes. Mails and notifications use the language that the app was last read in.
      const language = readIn ?? found.language;
      if (found.stale || found.language !== language)
        await database.transaction(async (db) => {
          // The member first, as where a new password ends the sessions: else the two could wait for each other.
          await db.rows(sql`update members set last_seen_at = now(), language = ${language} where id = ${found.id}`);
          await db.rows(sql`update sessions set last_seen_at = now() where token_hash = ${tokenHash}`);
        });
      return { id: found.id, role: found.role, full_name: found.full_name };
    }
  }
  return nobody;
}

/**
 * Whether a form on one of the site's pages was sent without a script. The browser then shows the answer as a page: its
 * `message`, or the `page` of this site that it names.
 */
export const isPageForm = ({ method, headers }: FastifyRequest) =>
  method === 'POST' && headers.accept?.startsWith('text/html') === true;

export async function send(request: FastifyRequest, reply: FastifyReply, status: number, text: string) {
  if (isPageForm(request)) {
    const { message = '✓', page } = JSON.parse(text);
    return page ? reply.redirect(page, 303) : sendNote(request, reply, status, message);
  }
  reply.code(status).type('application/json; charset=utf-8').header('cache-control', 'no-store');
  if (request.method === 'GET' && status === 200 && text.length >= longAnswer) {
    // Pages read the same again and again: who has it already is told only that.
    const mark = hashOf(text).toString('base64url');
    reply.header('etag', `"${mark}"`);
    // A web server in front that packs answers itself writes something around it.
    if (request.headers['if-none-match']?.includes(mark)) return reply.code(304).send();
  }
  return sendText(request, reply, text);
}

const refusal = (refused: Refusal, language: Language) => ({
  success: false,
  message: say(refused.words, language),
  error: say(refused.words, language),
  ...(refused.errors && {
    errors: Object.fromEntries(Object.entries(refused.errors).map(([field, words]) => [field, say(words, language)])),
  }),
  ...(refused.stands && { stands: refused.stands }),
});

function languageOf(request: FastifyRequest): Language {
  if (isPageForm(request)) return languageOfPage(request);
  const asked = String(request.headers['accept-language'] ?? '').slice(0, 2);
  return languages.find((each) => each === asked) ?? 'en';
}

/**
 * Answers one call: finds who calls, receives everything, checks the limits, and runs the function that was registered
 * for the path. `respond` is for pages of the site that write the answer themselves.
 */
export function answerCall(
  database: Database,
  key: string,
  request: FastifyRequest,
  reply: FastifyReply,
  respond = send,
): Promise<FastifyReply> {
  // What a phone says is in memory until it is answered. Of a thousand calls at once the others are not received yet.
  const { authorization } = request.method === 'POST' ? request.headers : {};
  const phone = authorization ? hashOf(authorization) : undefined;
  return inTurn(phone, () => answerReceived(database, key, request, reply, respond), 20);
}

async function answerReceived(
  database: Database,
  key: string,
  request: FastifyRequest,
  reply: FastifyReply,
  respond: typeof send,
): Promise<FastifyReply> {
  const language = languageOf(request);
  const choices = entries.get(key) as Entry[];
  const ofPicture = choices.some((each) => each.byAddress)
    ? ((request.query as Row).t ?? /(?:^|; )files=(\w+)/.exec(request.headers.cookie ?? '')?.[1])
    : undefined;
  const token = /^Bearer (.+)/.exec(request.headers.authorization ?? '')?.[1] ?? ofPicture;
  const tokenHash = typeof token === 'string' ? hashOf(token) : undefined;
  // Pictures and pages are asked for in the browser's language, which says nothing of what the member reads in the app.
  const readIn = request.headers.authorization && request.url.startsWith('/api/') ? language : undefined;
  const me = await inTurn(tokenHash, () => whoCalls(database, tokenHash, readIn));
  if (!me.id && !choices.some((each) => each.open)) {
    request.raw.resume(); // a stranger's files are not even received
    throw new Refusal(401, signInAgain);
  }

  // Everything is received whole before any work begins: a slow phone must not hold up the database.
  const query = cleaned({ ...(request.query as Row), ...(request.params as Row) }) as Sent;
  const entryFor = (fields: Sent) => {
    const action = query.action ?? fields.action;
    return choices.find((each) => each.action === action) ?? choices.find((each) => !each.action);
  };
  const from = networkOf(request.ip);
  const most = mostOf(choices, me);
  const form: Form = request.isMultipart()
    ? await receiveForm(request, me, from, most.bytes, (fields) => {
        const entry = entryFor(fields);
        return entry && isFor(entry, me) ? entry.files : undefined;
      })
    : { fields: (await receiveJson(request, most)) as Row, files: [] };
  form.fields = cleaned(form.fields) as Row; // what came is not held any longer: hundreds may wait
  const body: Sent = form.fields;
  if (typeof body !== 'object' || !body || Array.isArray(body)) throw new Refusal(400, unreadable);
  request.body = form.files.length ? undefined : body; // a page can hold the words once more, but no files
  const entry = entryFor(body);
  if (!entry) throw new Refusal(404, 'Unknown action.');
  if (!entry.open && !me.id) throw new Refusal(401, signInAgain);
  if (!isFor(entry, me)) throw new Refusal(403, notYours);

  const afterwards: ((database: Database) => Promise<unknown>)[] = [];
  const call: Call<any> = {
    db: database,
    me,
    query,
    body,
    files: form.files,
    language,
    from,
    site: siteOf(request),
    tokenHash,
    whenGone(then) {
      if (reply.raw.destroyed) then();
      reply.raw.once('close', then);
      return () => reply.raw.off('close', then);
    },
    prepared: undefined,
    later: (work) => afterwards.push(work),
  };
  let end: End = 'failed';
  let counted: Awaited<ReturnType<typeof countTry>> | undefined;
  const work = async (): Promise<Answer> => {
    // Files may take hours to arrive, and a new password has signed their sender out meanwhile.
    if (me.id && request.isMultipart() && !(await whoCalls(database, tokenHash, readIn)).id)
      throw new Refusal(401, signInAgain);
    const once = onceOf(request, key, entry, call, form);
    // A repeated call gets its first answer before anything is counted or checked: what was right the first time may no
    // longer be, such as a code that is used up.
    const first = once && (await firstAnswer(database, me, once, form.lacking));
    if (first) return first;
    if (form.lacking) throw form.lacking;
    if (form.next !== undefined) return done({ success: true, done: false, next: form.next });
    counted = await countTry(database, key, entry, call);
    if (entry.prepare) call.prepared = await entry.prepare(call);
    return inTurn(tokenHash, () => {
      if (request.method === 'GET') return answerOf(entry, call);
      const answerIn = async (db: Connection) => {
        afterwards.length = 0; // the transaction may run again, after PostgreSQL has broken it off
        const ago = secondsLate(body);
        if (ago) await db.rows(sql`select set_config('app.ago', ${String(ago)}, true)`);
        return answerOnce(entry, { ...call, db }, once);
      };
      return database.transaction(answerIn).catch((error) => {
        // What comes late and would delete what was written since its tap is undone as a whole. The tables notice it,
        // whatever feature deletes there: those with the triggers of `350-written-since.sql`.
        if (error.code !== 'NEWER') throw error;
        afterwards.length = 0;
        return done({ success: true });
      });
    });
  };
  let answer: Answer;
  try {
    answer = await work();
    end = answer.status === 200 ? 'done' : 'refused';
  } catch (error) {
    if (error instanceof Refusal) end = 'refused';
    for (const file of form.files) file.kept = false; // all that was stored is undone
    throw error;
  } finally {
    await clearUploads(form.files, end === 'done');
    await counted?.(end);
  }
  for (const work of afterwards) void work(database).catch(noteFault(`After ${key}`));
  return answer.file ? sendFile(request, reply, answer.file) : respond(request, reply, answer.status, answer.text);
}

/** How much the words of a call may take, before it is known what it asks for. */
function mostOf(choices: Entry[], me: Me): Most {
  if (!me.id) return mostOfStrangers;
  const megabytes = Math.max(1, ...choices.map((each) => (isFor(each, me) && each.megabytes) || 1));
  return { bytes: 1_000_000 * megabytes, values: mostValues };
}

const isFor = ({ open, may }: Entry, me: Me) => (open || me.id > 0) && (!may || may(me));

/**
 * Where a call comes from. Customers get whole ranges of IPv6 addresses, the largest of them with 48 bits in common, which
 * stand for all. Some web servers in front write the caller's port behind the address. Who has gone has none any more.
 */
export function networkOf(written = ''): string {
  const address = written.replace(/^\[(.*)\](:\d+)?$/, '$1').replace(/^(?:::ffff:)?(\d+\.[\d.]+)(:\d+)?$/i, '$1');
  if (!isIPv6(address)) return address;
  const [start = [], end = []] = address.split('::').map((half) => half.split(':').filter(Boolean));
  return [...start, ...Array(8 - start.length - end.length).fill('0'), ...end].slice(0, 3).join(':');
}

/** The limit for everything that members save, where none is given: more than anybody can tap. */
const usual: Limit = { times: 1000, minutes: 10, unless: strangersWait };

/** How a call has ended: `stopped` before anything was tried. */
type End = 'done' | 'refused' | 'failed' | 'stopped';

/**
 * Refuses the call when there were too many. Returns what to run when it has ended: what was done is taken off the limits
 * for refused calls, and what is counted only then is counted.
 */
async function countTry(database: Database, path: string, entry: Entry, call: Call) {
  const { action, limit = path.startsWith('POST') ? usual : [] } = entry;
  const passed: (Limit & { key: string })[] = [];
  const end = async (how: End) => {
    for (const { key, minutes, refused, after } of passed) {
      if (after === how) await countOf(database, key, minutes);
      if (refused && (how === 'done' || how === 'stopped'))
        await database.rows(sql`update tries set count = greatest(count - 1, 0) where key = ${key}`);
    }
  };
  for (const [place, each] of [limit].flat().entries()) {
    const { times, minutes, after, by, unless } = each;
    const who = by?.(call) ?? (call.me.id ? `member ${call.me.id}` : call.from);
    const key = cut(`${path} ${action} ${place} ${who}`, 300);
    const tooMany = after
      ? Number(!(await isWithinLimit(database, key, times, minutes)))
      : (await countOf(database, key, minutes)) - times;
    if (tooMany > 0 && !(await unless?.(call, tooMany))) {
      await end('stopped');
      throw new Refusal(429, tooOften);
    }
    passed.push({ ...each, key });
  }
  return end;
}

interface Answer {
  status: number;
  text: string;
  file?: FileAnswer;
}
const done = (answer: unknown): Answer => ({ status: 200, text: JSON.stringify(answer) });

/** What makes a call the same as an earlier one: the app sends a key with each, and the same with every retry. */
interface Once {
  key: string;
  path: string;
  bodyHash: Buffer;
  /** The same without the files. */
  wordsHash: Buffer;
}

function onceOf(request: FastifyRequest, path: string, entry: Entry, call: Call, form: Form): Once | undefined {
  const key = form.inPieces ?? request.headers['idempotency-key'];
  if (typeof key !== 'string' || request.method !== 'POST' || entry.secret) return undefined;
  if (key.length > 100) throw new Refusal(400, refusals.longKey);
  // What comes in pieces has no hash, and the others come only with its last one.
  const isHashed = !form.inPieces && form.files.every(({ hash }) => hash);
  const files = isHashed ? form.files.map(({ field, hash }) => [field, hash]) : [];
  const hashWith = (some: typeof files) => hashOfBody(call.query, { ...call.body, files: some }, request.isMultipart());
  const bodyHash = hashWith(files);
  return { key, path, bodyHash, wordsHash: files.length ? hashWith([]) : bodyHash };
}

async function answerOf(entry: Entry, call: Call<any>): Promise<Answer> {
  const result = await entry.handler(call);
  if (result instanceof FileAnswer) return { status: 200, text: '', file: result };
  return result instanceof Refusal
    ? { status: result.status, text: JSON.stringify(refusal(result, call.language)) }
    : done(result);
}

/** A repeat may only name its files (`lacking`): then it is known by its words, and others learn nothing by the key. */
async function firstAnswer(db: Connection, me: Me, once: Once, lacking?: Refusal): Promise<Answer | undefined> {
  const isSame = lacking ? sql`words_hash = ${once.wordsHash}` : sql`body_hash = ${once.bodyHash}`;
  const stored = await db.row(sql`
    select path = ${once.path} and ${isSame} as is_same, status, answer as text from answers
    where member_id = ${me.id} and key = ${once.key}`);
  if (stored && !stored.is_same) throw lacking ?? new Refusal(422, refusals.usedKey);
  return stored as Answer | undefined;
}

/** Does the work and keeps the answer with it. A repeat that arrives meanwhile waits for that answer. */
async function answerOnce(entry: Entry, call: Call<any>, once: Once | undefined): Promise<Answer> {
  if (!once) return answerOf(entry, call);
  const { db, me } = call;
  const isFirst = await db.row(sql`
    insert into answers (member_id, key, path, body_hash, words_hash)
    values (${me.id}, ${once.key}, ${once.path}, ${once.bodyHash}, ${once.wordsHash})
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
  const server = fastify({
    forceCloseConnections: true,
    connectionTimeout: 120_000, // an answer that nobody reads would stay in memory for good
    // Each web server in front adds who has called it; what stands before that may be invented. The nearest is on this
    // machine or in its network.
    trustProxy: (address, step) => step < settings.proxies && (step > 0 || isInside(address)),
  });
  // Before the routes: each keeps the handler that there is when it is added.
  server.setErrorHandler((error, request, reply) => {
    const language = languageOf(request);
    const answer = (refused: Refusal) =>
      request.url.startsWith('/api/') || request.method === 'POST'
        ? send(request, reply, refused.status, JSON.stringify(refusal(refused, language)))
        : sendNote(request, reply, refused.status, refused.words);
    if (error instanceof Refusal) return answer(error);
    if (error instanceof DatabaseAway) return answer(new Refusal(503, refusals.away));
    const { statusCode = 500, code } = error as { statusCode?: number; code?: string };
    if (statusCode < 500) return answer(new Refusal(statusCode, statusCode === 413 ? tooLarge : unreadable));
    // What never arrived whole is no fault of this server.
    if (request.raw.complete) console.error(`${request.method} ${request.url.split('?')[0]}:`, error);
    // A value that the database cannot take, because a function has not read it with care.
    if (/^2[23]\w{3}$/.test(code ?? '')) return answer(new Refusal(400, unreadable));
    return answer(new Refusal(500, refusals.wrong));
  });
  // `answerCall` reads it once it knows who calls.
  server.removeAllContentTypeParsers();
  server.addContentTypeParser('application/json', (_request, _body, done) => done(null));
  answerInTurn(server);
  cutHalfSent(server);
  addHeaders(server);
  await server.register(multipart, {
    limits: { fileSize: Number.POSITIVE_INFINITY, fieldSize: 100_000, fields: 300, files: 30 },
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
      setHeaders(reply, path, { mtimeMs }) {
        if (/index\.html(\.gz|\.br)?$/.test(path))
          reply.setHeader('content-security-policy', appPolicy(resolve(appFolder, 'index.html'), mtimeMs));
        // Built files carry their content's hash in their name, so they never change.
        const forGood = /[\\/]assets[\\/]/.test(path);
        reply.setHeader('vary', 'accept-encoding');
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
