import { createHmac, randomBytes, timingSafeEqual } from 'node:crypto';
import type { Duplex } from 'node:stream';
import type { Connection } from '../core/database';
import { site } from '../core/http';
import { settings } from '../core/settings';

/** What somebody may do in a room; everybody in it hears and sees the others. */
export interface MediaRights {
  /** Send sound, camera and screen. */
  publish: boolean;
}
/** What `MediaRoom` in the app connects with. */
export interface MediaAccess {
  url: string;
  token: string;
}

interface Claims {
  iss: string;
  sub: string;
  name: string;
  exp: number;
  video: { room?: string; roomJoin?: boolean; canPublish?: boolean };
}

/** A LiveKit server where one is set, else the small one that comes along. */
const { livekitUrl, livekitKey, livekitSecret } = settings;
const key = livekitUrl ? livekitKey : 'small';
const secret = livekitUrl ? livekitSecret : randomBytes(32);

const encoded = (value: object) => Buffer.from(JSON.stringify(value)).toString('base64url');
const signatureOf = (text: string) => createHmac('sha256', secret).update(text).digest();

function signed(claims: object, minutes: number): string {
  const now = Math.floor(Date.now() / 1000);
  const text = `${encoded({ alg: 'HS256', typ: 'JWT' })}.${encoded({ iss: key, nbf: now - 10, exp: now + minutes * 60, ...claims })}`;
  return `${text}.${signatureOf(text).toString('base64url')}`;
}

function claimsOf(token: string): Claims | undefined {
  const [head, body, signature = ''] = token.split('.');
  const given = Buffer.from(signature, 'base64url');
  const right = signatureOf(`${head}.${body}`);
  if (!body || given.length !== right.length || !timingSafeEqual(given, right)) return undefined;
  const claims = JSON.parse(Buffer.from(body, 'base64url').toString()) as Claims;
  return claims.exp * 1000 > Date.now() ? claims : undefined;
}

type MayEnter = (db: Connection, roomId: string, identity: string) => Promise<MediaRights | undefined>;
const doors = new Map<string, MayEnter>();
/**
 * `mayEnter('voice', …)`: asked about everyone who comes into a room named `voice:…`, also after a break. The answer is
 * what they may do there now, or nothing: so an older token cannot bring back the word, or who was removed.
 */
export const mayEnter = (prefix: string, ask: MayEnter): void => void doors.set(prefix, ask);

/** Room names begin with their kind: `call:ID`, `voice:CHATROOM-SESSION`, `live:ID`. */
export async function mediaAccess(who: {
  site: string;
  room: string;
  /** `u` and the member's id, or `g` and a guest's. */
  identity: string;
  name: string;
  rights: MediaRights;
}): Promise<MediaAccess> {
  const { site, room, identity, name, rights } = who;
  const video = { room, roomJoin: true, canPublish: rights.publish, canPublishData: false, canSubscribe: true };
  // A LiveKit server asks nobody about an old token. Whoever is in gets new ones from it.
  return { url: livekitUrl || site, token: signed({ sub: identity, name, video }, livekitUrl ? 5 : 24 * 60) };
}

/** The few calls of a LiveKit server that are needed. Who or what is no longer there needs no change. */
async function askLiveKit(method: string, body: { room: string } & Record<string, unknown>): Promise<void> {
  const token = signed({ video: { room: body.room, roomAdmin: true, roomCreate: true } }, 1);
  const answer = await fetch(`${livekitUrl.replace(/^ws/, 'http')}/twirp/livekit.RoomService/${method}`, {
    method: 'POST',
    headers: { authorization: `Bearer ${token}`, 'content-type': 'application/json' },
    body: JSON.stringify(body),
    signal: AbortSignal.timeout(10_000),
  });
  if (!answer.ok && answer.status !== 404)
    throw new Error(`LiveKit ${method}: ${answer.status} ${await answer.text()}`);
}

const smallServer = () => import('./mediaServer');

/** Holds at once, whatever that person's app does. */
export async function setMediaRights(room: string, identity: string, { publish }: MediaRights): Promise<void> {
  if (!livekitUrl) return (await smallServer()).setRights(room, identity, { publish });
  const permission = { can_subscribe: true, can_publish: publish, can_publish_data: false };
  await askLiveKit('UpdateParticipant', { room, identity, permission });
}

export async function removeFromMedia(room: string, identity: string): Promise<void> {
  if (!livekitUrl) return (await smallServer()).remove(room, identity);
  await askLiveKit('RemoveParticipant', { room, identity });
}

/** Everybody's connection ends. */
export async function closeMediaRoom(room: string): Promise<void> {
  if (!livekitUrl) return (await smallServer()).closeRoom(room);
  await askLiveKit('DeleteRoom', { room });
}

// The small media server shares this server's address: clients come to /rtc.
site((server, database) => {
  if (livekitUrl) return;
  const admit = async (address: string) => {
    const { pathname, searchParams } = new URL(address, 'http://localhost');
    const claims = pathname === '/rtc' ? claimsOf(searchParams.get('access_token') ?? '') : undefined;
    if (!claims?.video.roomJoin || !claims.video.room) return undefined;
    const [, kind = '', id = ''] = /^(\w+):(.*)$/.exec(claims.video.room) ?? [];
    const rights = await doors.get(kind)?.(database, id, claims.sub);
    return rights && { room: claims.video.room, identity: claims.sub, name: claims.name, rights };
  };
  const sockets = new Set<Duplex>(); // the HTTP server waits for them at its end, but doesn't know them any more
  server.server.on('upgrade', async (request, socket, head) => {
    sockets.add(socket);
    socket.on('close', () => sockets.delete(socket));
    socket.on('error', () => socket.destroy());
    try {
      const guest = await admit(request.url ?? '');
      if (!guest) return socket.end('HTTP/1.1 401 Unauthorized\r\nconnection: close\r\n\r\n');
      (await smallServer()).receive(guest, request, socket, head);
    } catch (error) {
      console.error('Media server:', error);
      socket.end('HTTP/1.1 503 Service Unavailable\r\nconnection: close\r\n\r\n');
    }
  });
  // Here a client asks why its socket was refused. Pages that were opened by another address ask too.
  server.get('/rtc/validate', (_request, reply) =>
    reply.code(401).header('access-control-allow-origin', '*').send('access token refused'),
  );
  server.addHook('preClose', async () => {
    for (const socket of sockets) socket.destroy();
  });
});
