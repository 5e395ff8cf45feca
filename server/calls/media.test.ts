import { createHmac } from 'node:crypto';
import { once } from 'node:events';
import { createServer } from 'node:http';
import { type AddressInfo, connect } from 'node:net';
import { json } from 'node:stream/consumers';
import { AddTrackRequest, SessionDescription, SignalRequest } from '@livekit/protocol';
import pg from 'pg';
import { afterEach, expect, inject, test, vi } from 'vitest';
import WebSocket from 'ws';
import { hashOf, nobody } from '../core/http';
import { settings } from '../core/settings';
import { startTestServer } from '../core/testServer';
import { closeMediaRoom, mayEnter, mediaAccess, removeFromMedia, setMediaRights } from './media';

const { address, database, signIn } = await startTestServer();
const before = { ...settings };
afterEach(() => void Object.assign(settings, { ...before, dataFolder: settings.dataFolder }));

const caller = { db: database, me: nobody, site: address, tokenHash: undefined };
const who = { room: 'test:7', identity: 'u1', name: 'ሰላም', rights: { publish: true } };
const claimsOf = (token = '') => JSON.parse(Buffer.from(token.split('.')[1] ?? '', 'base64url').toString());

test('only who has a token of this server and may still enter comes in', async () => {
  const asked: string[] = [];
  mayEnter('test', async (_db, id, identity) => {
    asked.push(`${id} ${identity}`);
    return identity === 'u1' ? { publish: false } : undefined;
  });
  const open = (path: string) =>
    new Promise((resolve) => {
      const socket = new WebSocket(address + path);
      socket.on('open', () => resolve('inside'));
      socket.on('unexpected-response', (_request, { statusCode }) => resolve(statusCode));
      socket.on('error', () => {});
    });
  const tokenFor = async (more: object) => (await mediaAccess(caller, { ...who, ...more })).token;
  const token = await tokenFor({});
  const [head, , signature] = token.split('.');
  const forged = Buffer.from(JSON.stringify({ ...claimsOf(token), sub: 'u2' })).toString('base64url');
  expect(await open(`/rtc?access_token=${token}`)).toBe('inside');
  expect(asked).toEqual(['7 u1']);
  // Asked after a connection that broke off: a phone told 401 here would give up its call.
  const mayCome = async (token: string) => (await fetch(`${address}/rtc/validate?access_token=${token}`)).status;
  expect([await mayCome(token), await mayCome(await tokenFor({ identity: 'u2' }))]).toEqual([200, 401]);
  for (const path of [
    '/rtc',
    `/rtc?access_token=${head}.${forged}.${signature}`,
    `/rtc?access_token=${await tokenFor({ identity: 'u2' })}`,
    `/rtc?access_token=${await tokenFor({ room: 'unknown:7' })}`,
    `/elsewhere?access_token=${token}`,
  ])
    expect(await open(path)).toBe(401);
});

test('whoever offers another protocol and breaks off ends nothing but their own connection', async () => {
  for (let tries = 0; tries < 5; tries++) {
    const socket = connect(Number(new URL(address).port), '127.0.0.1');
    await once(socket, 'connect');
    socket.write('GET / HTTP/1.1\r\nhost: x\r\nconnection: upgrade\r\nupgrade: h2c\r\n\r\n', () =>
      socket.resetAndDestroy(),
    );
    await once(socket, 'close');
  }
  expect((await fetch(address)).status).toBeLessThan(500);
});

test('a client that sends nonsense, or more than any needs, is not listened to any more', async () => {
  mayEnter('test', async () => ({ publish: true }));
  vi.spyOn(console, 'error').mockImplementation(() => {});
  const bytes = (message: SignalRequest['message']) => new SignalRequest({ message }).toBinary();
  const track = bytes({ case: 'addTrack', value: new AddTrackRequest({ cid: 'microphone' }) });
  const offer = bytes({ case: 'offer', value: new SessionDescription({ sdp: 'v=0\nm=audio'.repeat(200) }) });
  for (const [times, message] of [
    [1, 'nonsense'],
    [50, track],
    [1, offer],
  ] as const) {
    const socket = new WebSocket(`${address}/rtc?access_token=${(await mediaAccess(caller, who)).token}`);
    await once(socket, 'open');
    for (let count = 0; count < times; count++) socket.send(message);
    await once(socket, 'close');
  }
});

test('a LiveKit server gets short tokens with exactly the rights, and is told what changes', async () => {
  const told: unknown[] = [];
  let status = 200;
  const livekit = createServer(async (request, response) => {
    const body = await json(request);
    const { video } = claimsOf(request.headers.authorization);
    told.push([request.url?.split('/').at(-1), body, video.roomAdmin && video.room]);
    response.writeHead(status).end('{}');
  }).listen(0, '127.0.0.1');
  await new Promise((listening) => livekit.once('listening', listening));
  const livekitUrl = `ws://127.0.0.1:${(livekit.address() as AddressInfo).port}`;
  Object.assign(settings, { livekitUrl, livekitKey: 'key', livekitSecret: 'secret' });

  const { url, token } = await mediaAccess(caller, { ...who, rights: { publish: false } });
  const [head, body, signature] = token.split('.');
  const { exp, ...claims } = claimsOf(token);
  expect(url).toBe(livekitUrl);
  expect(signature).toBe(createHmac('sha256', 'secret').update(`${head}.${body}`).digest('base64url'));
  expect(exp * 1000 - Date.now()).toBeLessThan(10 * 60_000);
  expect(claims).toMatchObject({
    iss: 'key',
    sub: 'u1',
    name: 'ሰላም',
    video: { room: 'test:7', roomJoin: true, canPublish: false, canSubscribe: true },
  });

  await setMediaRights('test:7', 'u1', { publish: true });
  status = 404; // they have left
  await removeFromMedia('test:7', 'u1');
  await closeMediaRoom('test:7');
  const permission = { canSubscribe: true, canPublish: true };
  expect(told).toEqual([
    ['UpdateParticipant', { room: 'test:7', identity: 'u1', permission }, 'test:7'],
    ['RemoveParticipant', { room: 'test:7', identity: 'u1', revokeTokenTs: expect.any(Number) }, 'test:7'],
    ['DeleteRoom', { room: 'test:7' }, 'test:7'],
  ]);

  // Of the two in a room only the one whose session has ended is sent away.
  told.length = 0;
  const phones = [await signIn('ibo'), await signIn('leader')];
  for (const { id, token } of phones) {
    const me = { id, role: 'ibo', full_name: '' } as const;
    await mediaAccess({ ...caller, me, tokenHash: hashOf(token) }, { ...who, identity: `u${id}` });
  }
  await phones[0]?.post('/auth/logout.php', {});
  await expect.poll(() => told).toMatchObject([['RemoveParticipant', { identity: `u${phones[0]?.id}` }, 'test:7']]);
  status = 500;
  await expect(removeFromMedia('test:7', 'u1')).rejects.toThrow('500');
  livekit.close();
});

test.skipIf(!inject('postgres'))(
  'several servers on one database carry no calls of their own, and say so once',
  async () => {
    settings.databaseUrl = `${inject('postgres')}/postgres`;
    const log = vi
      .spyOn(console, 'error')
      .mockClear()
      .mockImplementation(() => {});
    expect((await mediaAccess(caller, who)).url).toBe(address);
    const other = new pg.Client(settings.databaseUrl);
    await other.connect();
    await other.query("select pg_advisory_lock_shared(hashtext('servers'))");
    for (let tries = 0; tries < 2; tries++) expect(await mediaAccess(caller, who)).toEqual({ url: '', token: '' });
    expect(log.mock.calls).toEqual([[expect.stringContaining('LIVEKIT_URL')]]);
    await expect(setMediaRights('test:7', 'u1', { publish: false })).rejects.toThrow('LIVEKIT_URL');
    await other.end();
    await expect.poll(async () => (await mediaAccess(caller, who)).url).toBe(address);
  },
);
