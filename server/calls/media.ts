import { createHmac, randomBytes, timingSafeEqual } from 'node:crypto';
import { readFileSync, writeFileSync } from 'node:fs';
import { ServerResponse } from 'node:http';
import type { Socket } from 'node:net';
import type { Duplex } from 'node:stream';
import pg from 'pg';
import { type Connection, type Database, noteFault } from '../core/database';
import { type Call, site } from '../core/http';
import { everyMinutes } from '../core/jobs';
import { dataPath, settings } from '../core/settings';
import { type Sql, sql } from '../core/sql';
import type { Guest, MediaRights } from './mediaServer';

/**
 * Who may be in which room, and do what there. Sound and pictures go through a LiveKit server where one is set, else
 * through the small one of mediaServer.ts. Rooms are named `call:ID`, `voice:ID` and `live:ID`; in them a
 * member is `u` and the id, a guest `g` and the id.
 */

/** What `MediaRoom` in the app connects with; empty when there is nothing to carry calls. */
export interface MediaAccess {
  url: string;
  token: string;
}

interface Claims {
  sub: string;
  name: string;
  exp: number;
  /** The hash of the member's session: whoever has signed out comes in no more. */
  session?: string;
  video: { room?: string; roomJoin?: boolean };
}

type MayEnter = (db: Connection, roomId: number, identity: string) => Promise<MediaRights | undefined>;
const doors = new Map<string, MayEnter>();

/**
 * `mayEnter('voice', …)` is asked about everyone who comes into a room named `voice:…`, also after a break. It answers
 * what they may do there now, or nothing: so no old token brings back the word, or somebody who was removed.
 */
export const mayEnter = (prefix: string, ask: MayEnter): void => void doors.set(prefix, ask);

/** The small server's secret is kept: so calls go on after a restart. */
function ownSecret(): Buffer {
  const file = dataPath('media.key');
  try {
    return readFileSync(file);
  } catch {
    writeFileSync(file, randomBytes(32), { mode: 0o600 });
    return readFileSync(file);
  }
}

const encoded = (value: object) => Buffer.from(JSON.stringify(value)).toString('base64url');
const signatureOf = (text: string) =>
  createHmac('sha256', settings.livekitUrl ? settings.livekitSecret : ownSecret())
    .update(text)
    .digest();

function sign(claims: object, minutes: number): string {
  const now = Math.floor(Date.now() / 1000);
  const times = { nbf: now, exp: now + minutes * 60 };
  const text = `${encoded({ alg: 'HS256', typ: 'JWT' })}.${encoded({ iss: settings.livekitKey, ...times, ...claims })}`;
  return `${text}.${signatureOf(text).toString('base64url')}`;
}

function claimsOf(token: string): Claims | undefined {
  const [head, body = '', signature = ''] = token.split('.');
  const [given, right] = [Buffer.from(signature, 'base64url'), signatureOf(`${head}.${body}`)];
  if (given.length !== right.length || !timingSafeEqual(given, right)) return undefined;
  const claims = JSON.parse(Buffer.from(body, 'base64url').toString()) as Claims;
  return claims.exp * 1000 > Date.now() ? claims : undefined;
}

export async function mediaAccess(
  { db, me, site, tokenHash }: Pick<Call, 'db' | 'me' | 'site' | 'tokenHash'>,
  { room, identity, name, rights }: Omit<Guest, 'session'>,
): Promise<MediaAccess> {
  const video = { room, roomJoin: true, canPublish: rights.publish, canSubscribe: true, canPublishData: false };
  const claims = { sub: identity, name, video };
  // A LiveKit server asks nobody whether an old token still holds, so it's a short one. Who is in gets new ones there.
  if (settings.livekitUrl) {
    if (me.id)
      await db.rows(sql`
        insert into media_places (room, identity, session_hash) values (${room}, ${identity}, ${tokenHash})
        on conflict (room, identity) do update set session_hash = excluded.session_hash, at = now()`);
    return { url: settings.livekitUrl, token: sign(claims, 5) };
  }
  if (!(await carriesMedia())) return { url: '', token: '' };
  void smallServer(); // ready when they come
  return { url: site, token: sign({ ...claims, ...(me.id && { session: tokenHash?.toString('hex') }) }, 24 * 60) };
}

const isSession = (hash: Sql) => sql`exists (select from sessions where token_hash = ${hash})`;

/** Lets those go who came in with a session that has ended since: signed out, blocked, or after a new password. */
async function removeSignedOut(database: Database): Promise<void> {
  if (settings.livekitUrl) {
    const gone = await database.rows(sql`
      select room, identity, session_hash from media_places where not ${isSession(sql`session_hash`)}`);
    for (const { room, identity, session_hash } of gone) {
      await removeFromMedia(room, identity);
      await database.rows(sql`
        delete from media_places where room = ${room} and identity = ${identity} and session_hash = ${session_hash}`);
    }
  } else if (started) {
    const { guests, remove } = await started;
    const sessions = [...new Set(guests().flatMap(({ session }) => session ?? []))];
    if (!sessions.length) return;
    const gone = await database.rows(sql`
      select hash from unnest(${sessions}::text[]) hash where not ${isSession(sql`decode(hash, 'hex')`)}`);
    for (const { room, identity, session } of guests())
      if (gone.some(({ hash }) => hash === session)) remove(room, identity);
  }
}
everyMinutes(60, 'forget who was in calls and rooms', (database) =>
  database.rows(sql`delete from media_places where at < now() - interval '7 days'`),
);

// These three are for `later`: what the database says about the member has to be stored first.

/** Holds at once, whatever that person's app does. */
export async function setMediaRights(room: string, identity: string, { publish }: MediaRights): Promise<void> {
  if (!settings.livekitUrl) return (await smallServer()).setRights(room, identity, { publish });
  const permission = { canSubscribe: true, canPublish: publish };
  await askLiveKit('UpdateParticipant', { room, identity, permission });
}

export async function removeFromMedia(room: string, identity: string): Promise<void> {
  if (!settings.livekitUrl) return (await smallServer()).remove(room, identity);
  // Older tokens end as well; with one given from now on they may come back.
  await askLiveKit('RemoveParticipant', { room, identity, revokeTokenTs: Math.floor(Date.now() / 1000) });
}

/** Everybody's connection ends. */
export async function closeMediaRoom(room: string): Promise<void> {
  if (!settings.livekitUrl) return (await smallServer()).closeRoom(room);
  await askLiveKit('DeleteRoom', { room });
}

async function askLiveKit(method: string, body: { room: string } & Record<string, unknown>): Promise<void> {
  const token = sign({ video: { room: body.room, roomAdmin: true, roomCreate: true } }, 1);
  const answer = await fetch(`${settings.livekitUrl.replace(/^ws/, 'http')}/twirp/livekit.RoomService/${method}`, {
    method: 'POST',
    headers: { authorization: `Bearer ${token}`, 'content-type': 'application/json' },
    body: JSON.stringify(body),
    signal: AbortSignal.timeout(10_000),
  });
  // Who or what is no longer there needs no change.
  if (!answer.ok && answer.status !== 404)
    throw new Error(`LiveKit ${method}: ${answer.status} ${await answer.text()}`);
}

/** Large, and of no use before the first call. */
async function smallServer() {
  if (!(await carriesMedia())) throw new Error(severalServers);
  started ??= import('./mediaServer');
  return started;
}
let started: Promise<typeof import('./mediaServer')> | undefined;

const severalServers =
  'Calls are not set up: several servers run on this database, and then a LiveKit server has to carry them (LIVEKIT_URL).';

/**
 * Whether calls and rooms can come about. Those of the small server live in one process, and a phone's next connection may
 * come to another: so there are none while a second server runs on this database.
 */
export async function carriesMedia(): Promise<boolean> {
  if (settings.livekitUrl || !settings.databaseUrl) return true; // the embedded database serves one process
  const client = await presence().catch(() => undefined);
  const answer = await client
    ?.query(`select case when pg_try_advisory_lock(${servers}) then pg_advisory_unlock(${servers}) end as alone`)
    .catch(() => undefined);
  const isAlone = answer?.rows[0].alone === true;
  if (answer && !isAlone && !toldOfSeveral) console.error(severalServers);
  toldOfSeveral = !isAlone;
  return isAlone;
}
let toldOfSeveral = false;

const servers = "hashtext('servers')";
let present: Promise<pg.Client> | undefined;
/** Every server shares this lock as long as it runs: whoever can have it alone is the only one. */
function presence(): Promise<pg.Client> {
  present ??= (async () => {
    const client = new pg.Client({ connectionString: settings.databaseUrl, keepAlive: true });
    client.on('error', () => {}); // it ends then, and the database has let go of the lock
    client.on('end', () => (present = undefined));
    await client.connect();
    await client.query(`select pg_advisory_lock_shared(${servers})`);
    return client;
  })();
  present.catch(() => (present = undefined));
  return present;
}

/** Who comes with this address, and may do what in which room; nothing when they may not come in. */
async function admit(database: Database, path = '', door = '/rtc') {
  const address = `http://localhost${path}`;
  const { pathname, searchParams } = new URL(URL.canParse(address) ? address : 'http://localhost');
  const claims = pathname === door ? claimsOf(searchParams.get('access_token') ?? '') : undefined;
  if (!claims?.video.roomJoin || !claims.video.room || settings.livekitUrl) return undefined;
  const { sub: identity, name, video, session } = claims;
  if (session && !(await database.row(sql`select where ${isSession(sql`decode(${session}, 'hex')`)}`)))
    return undefined;
  const [, kind = '', id = ''] = /^(\w+):(\d+)$/.exec(claims.video.room) ?? [];
  const rights = await doors.get(kind)?.(database, Number(id), identity);
  return rights && { room: video.room as string, identity, name, rights, session };
}

// Clients of the small server come to /rtc, by the same address as the app.
site((server, database) => {
  database.listen('sessions', () => removeSignedOut(database).catch(noteFault('Media of ended sessions')));
  if (settings.databaseUrl && !settings.livekitUrl) {
    const stayPresent = () => void presence().catch(() => {});
    const timer = setInterval(stayPresent, 5000);
    stayPresent();
    server.addHook('onClose', async () => {
      clearInterval(timer);
      await (await present?.catch(() => undefined))?.end();
    });
  }

  // The HTTP server waits for these sockets at its end, but else knows them no more: nobody hears that one has ended or
  // broken off, unless it is heard here.
  const open = new Set<Duplex>();
  server.addHook('preClose', async () => {
    for (const socket of open) socket.destroy();
  });
  server.server.on('upgrade', async (request, socket, head) => {
    open.add(socket);
    socket.on('close', () => open.delete(socket));
    socket.on('error', () => socket.destroy());
    (socket as Socket).setTimeout(120_000, () => socket.destroy());
    const refuse = (status: string) =>
      socket.end(`HTTP/1.1 ${status}\r\nconnection: close\r\n\r\n`, () => socket.destroy());
    if (request.headers.upgrade?.toLowerCase() !== 'websocket') {
      // Some clients offer to speak HTTP/2. They are answered as if they hadn't.
      const response = new ServerResponse(request);
      response.shouldKeepAlive = false;
      response.assignSocket(socket as Socket);
      response.on('finish', () => (socket as Socket).destroySoon());
      return server.server.emit('request', request, response);
    }
    try {
      const guest = await admit(database, request.url);
      if (guest) (await smallServer()).receive(guest, request, socket, head);
      else refuse('401 Unauthorized');
    } catch (error) {
      noteFault('Media server')(error);
      refuse('503 Service Unavailable');
    }
  });
  // Here a client asks why its socket failed, and gives up for good when it may not come in; a page that was opened by
  // another address asks, too.
  server.get('/rtc/validate', async ({ url }, reply) => {
    const mayCome = await admit(database, url, '/rtc/validate');
    reply.code(mayCome ? 200 : 401).header('access-control-allow-origin', '*');
    return mayCome ? 'Come in.' : 'This access token is not valid here.';
  });
});
