import { connect, createServer, type Socket } from 'node:net';
import { afterAll, expect, test, vi } from 'vitest';
import { get } from '../../server/core/http';
import { sql } from '../../server/core/sql';
import { startTestServer } from '../../server/core/testServer';
import { preferences } from '../platform/preferences';
import { ApiException, apiClient, apiGet, apiPost, askEarly, decodeApiResponse, Unreached } from './api';
import { setAppLanguage } from './language';
import { login, logout } from './session';

get(
  '/v1/test/fails.php',
  async () => {
    throw new Error('inside');
  },
  { open: true },
);
const { address, database } = await startTestServer();

/** A network between the app and the server that loses answers, or keeps them without a word. */
let answersToLose = 0;
let answersToKeep = 0;
const sockets = new Set<Socket>();
const network = createServer((phone) => {
  const server = connect(Number(new URL(address).port), '127.0.0.1');
  sockets.add(phone);
  phone.on('error', () => {}).pipe(server);
  // Whoever only looks for the server takes no answer from the calls.
  let isKnock = false;
  phone.on('data', (asked) => (isKnock = String(asked).startsWith('HEAD ')));
  server
    .on('error', () => {})
    .on('data', (answer) => {
      if (!isKnock && answersToKeep > 0 && answersToKeep--) return;
      if (!isKnock && answersToLose > 0 && answersToLose--) phone.destroy();
      else phone.write(answer);
    });
  phone.on('close', () => server.destroy());
});
await new Promise<void>((done) => network.listen(0, '127.0.0.1', done));
apiClient.base = `http://127.0.0.1:${(network.address() as { port: number }).port}/api`;
afterAll(() => {
  for (const socket of sockets) socket.destroy();
  network.close();
});

const prospect = (phone: string) => ({
  full_name: 'ሃና ገብረመድህን',
  phone,
  gender: 'F',
  appointment_date: '2030-01-02 10:00',
});
const countOf = async (phone: string) =>
  (await database.row(sql`select count(*)::int as count from prospects where phone_key = ${phone.slice(-9)}`))?.count;

test('a save whose answer is lost is stored once, and the member sees success', async () => {
  await login('ibo@example.org', 'demo1234');
  answersToLose = 2;
  const saved = await apiPost('/v1/prospect/create.php', prospect('0911000001'));
  expect(saved.success).toBe(true);
  expect(answersToLose).toBe(0);
  expect(await countOf('0911000001')).toBe(1);
});

test('a save during which the server starts anew is as good as lost; what is read says at once that it is away', async () => {
  await login('ibo@example.org', 'demo1234');
  const { fetch } = globalThis;
  const proxy = vi.spyOn(globalThis, 'fetch');
  const away = async (...call: Parameters<typeof fetch>) => {
    await fetch(...call);
    return new Response('<html>', { status: 504 });
  };
  proxy.mockImplementationOnce(away).mockImplementationOnce(away);
  await apiPost('/v1/prospect/create.php', prospect('0911000007'));
  expect([proxy.mock.calls.length, await countOf('0911000007')]).toEqual([3, 1]);

  proxy.mockImplementation(away);
  await expect(apiPost('/v1/prospect/create.php', prospect('0911000008'))).rejects.toMatchObject({ statusCode: 504 });
  proxy.mockClear();
  await expect(apiGet('/v1/auth/me.php')).rejects.toMatchObject({ statusCode: 504 });
  expect(proxy).toHaveBeenCalledOnce();
  proxy.mockRestore();
});

test('what a member saves goes on until it gets through, and the app says that it waits; in the background it gives up', async () => {
  await login('ibo@example.org', 'demo1234');
  apiClient.holdsOut = true;
  answersToLose = 4;
  const saving = apiPost('/v1/prospect/create.php', prospect('0911000004'));
  await expect.poll(() => [apiClient.isHeld, apiClient.reachable]).toEqual([true, false]);
  await saving;
  expect([apiClient.isHeld, apiClient.reachable, await countOf('0911000004')]).toEqual([false, true, 1]);

  answersToLose = 4;
  await expect(apiPost('/v1/notifications/mark_read.php', {}, { background: true })).rejects.toThrow(Unreached);
  expect([apiClient.isHeld, answersToLose]).toEqual([false, 1]);
  answersToLose = 0;
  // Nobody calls, and the app finds the server all the same.
  expect(apiClient.reachable).toBe(false);
  await expect.poll(() => apiClient.reachable).toBe(true);
  apiClient.holdsOut = false;
});

test('a save on a connection that has died without a word goes out beside it, once; it can be stopped, and a logout waits for it', async () => {
  await login('ibo@example.org', 'demo1234');
  apiClient.holdsOut = true;
  // The phone finds another network before the silence is long.
  vi.stubGlobal('addEventListener', (_: string, found: () => void) => setTimeout(found, 300));
  answersToKeep = 2;
  const saving = apiPost('/v1/prospect/create.php', prospect('0911000005'));
  await expect.poll(() => apiClient.isHeld).toBe(true);
  const { token } = apiClient;
  const leaving = logout();
  expect(apiClient.token).toBe(token);
  await Promise.all([saving, leaving]);
  expect([apiClient.isHeld, apiClient.token, await countOf('0911000005')]).toEqual([false, '', 1]);

  await login('ibo@example.org', 'demo1234');
  answersToKeep = 1;
  expect(await apiGet('/v1/auth/me.php')).toMatchObject({ success: true });
  // While the first is silent for good, the one beside it finds no network at all: another follows.
  const gone = vi.spyOn(globalThis, 'fetch').mockReturnValueOnce(new Promise(() => {}));
  gone.mockRejectedValueOnce(new TypeError('gone'));
  await apiPost('/v1/prospect/create.php', prospect('0911000019'));
  gone.mockRestore();
  // A list that breaks off on its way is read again.
  const cut = new ReadableStream({ start: (list) => list.error(new TypeError('cut')) });
  const broken = vi.spyOn(globalThis, 'fetch').mockResolvedValueOnce(new Response(cut));
  expect(await apiGet('/v1/auth/me.php')).toMatchObject({ success: true });
  broken.mockRestore();
  // One that begins to arrive after it was asked for once more has the network to itself.
  const asked: (AbortSignal | null | undefined)[] = [];
  const late = vi.spyOn(globalThis, 'fetch').mockImplementation(async (_, request) => {
    asked.push(request?.signal);
    if (asked.length > 1) return new Promise((_, reject) => request?.signal?.addEventListener('abort', reject));
    await expect.poll(() => asked.length).toBe(2);
    const list = new ReadableStream({
      async start(list) {
        await expect.poll(() => asked.map((signal) => signal?.aborted)).toEqual([false, true]);
        list.enqueue(new TextEncoder().encode('{"success":true}'));
        list.close();
      },
    });
    return new Response(list);
  });
  expect(await apiGet('/v1/auth/me.php')).toMatchObject({ success: true });
  late.mockRestore();

  answersToKeep = 1;
  const thinking = apiPost('/v1/prospect/create.php', prospect('0911000006'), { thinks: true });
  await expect.poll(() => countOf('0911000006')).toBe(1);
  apiClient.saves.at(-1)?.stop();
  await expect(thinking).rejects.toThrow(Unreached);
  await apiPost('/v1/prospect/create.php', prospect('0911000006'));
  expect([apiClient.saves, await countOf('0911000006')]).toEqual([[], 1]);

  // A sign-in that takes long is one all the same.
  const { fetch } = globalThis;
  const slow = vi.spyOn(globalThis, 'fetch').mockImplementation(async (...call) => {
    await new Promise((resolve) => setTimeout(resolve, 600));
    return fetch(...call);
  });
  await login('ibo@example.org', 'demo1234');
  expect(slow.mock.calls.filter(([, request]) => request?.method === 'POST')).toHaveLength(1);
  // After a long silence something else is sent, by which the browser finds out whether the connection has died.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  slow
    .mockClear()
    .mockImplementation(
      (_, request) =>
        new Promise((_, reject) => request?.signal?.addEventListener('abort', () => reject(request.signal?.reason))),
    );
  const silent = login('ibo@example.org', 'demo1234');
  await vi.advanceTimersByTimeAsync(1000);
  expect(slow.mock.calls.map(([, request]) => request?.method)).toEqual(['POST', 'HEAD']);
  apiClient.saves.at(-1)?.stop();
  await expect(silent).rejects.toThrow(Unreached);
  vi.useRealTimers();
  slow.mockRestore();
  vi.unstubAllGlobals();
  apiClient.holdsOut = false;
});

test('a save that seemed to fail is not doubled when the member sends it again; two alike are two', async () => {
  await login('ibo@example.org', 'demo1234');
  const add = (sending = {}) => apiPost('/v1/ibo/todo_create.php', { title: 'Once' }, sending);
  const count = async () =>
    (await database.row(sql`select count(*)::int as count from tasks where title = 'Once'`))?.count;
  answersToLose = 3;
  await expect(add()).rejects.toThrow();
  expect(await count()).toBe(1);
  await add();
  expect(await count()).toBe(1);
  await add();
  expect(await count()).toBe(2);

  // Where each tap counts.
  answersToLose = 3;
  await expect(add()).rejects.toThrow();
  await add({ key: 'another' });
  expect(await count()).toBe(4);
});

test('each call whose answer was lost is remembered, until another one about the same thing is answered', async () => {
  await login('ibo@example.org', 'demo1234');
  const add = (key: string, title = key) => apiPost('/v1/ibo/todo_create.php', { key, title });
  const titles = async () =>
    (await database.rows(sql`select title from tasks where title ~ '^(A|B)\\d' order by id`)).map(({ title }) => title);
  answersToLose = 6;
  await expect(add('A1')).rejects.toThrow();
  await expect(add('B1')).rejects.toThrow();
  await add('A1');
  await add('B1');
  expect(await titles()).toEqual(['A1', 'B1']);
  answersToLose = 3;
  await expect(add('A1')).rejects.toThrow();
  await add('A1', 'A2');
  await add('A1');
  expect(await titles()).toEqual(['A1', 'B1', 'A1', 'A2', 'A1']);
});

test('of two taps on the same thing the second is sent once the first was answered, and other things don’t wait', async () => {
  await login('ibo@example.org', 'demo1234');
  const { fetch } = globalThis;
  const sent: string[] = [];
  let answer = () => {};
  const network = vi.spyOn(globalThis, 'fetch').mockImplementation(async (address, request) => {
    sent.push(JSON.parse(String(request?.body)).status);
    if (sent.length === 1) await new Promise<void>((done) => (answer = done));
    return fetch(address, request);
  });
  const tap = (id: number, status: string) => apiPost('/v1/ibo/todo_toggle.php', { id, status }).catch(() => {});
  const taps = [tap(1, 'done'), tap(1, 'pending')];
  await tap(2, 'other');
  expect(sent).toEqual(['done', 'other']);
  answer();
  await Promise.all(taps);
  expect(sent).toEqual(['done', 'other', 'pending']);
  network.mockRestore();
});

test('the same call many times at once does its work once; its key fits no other call', async () => {
  await login('ibo@example.org', 'demo1234');
  const send = async (body: object) => {
    const answer = await fetch(`${address}/api/v1/prospect/create.php`, {
      method: 'POST',
      headers: {
        'content-type': 'application/json',
        authorization: `Bearer ${apiClient.token}`,
        'idempotency-key': 'one',
      },
      body: JSON.stringify(body),
    });
    return { status: answer.status, text: await answer.text() };
  };
  const answers = await Promise.all(Array.from({ length: 12 }, () => send(prospect('0911000002'))));
  expect(new Set(answers.map(({ text }) => text)).size).toBe(1);
  expect(answers[0]?.status).toBe(200);
  expect(await countOf('0911000002')).toBe(1);
  expect((await send(prospect('0911000003'))).status).toBe(422);
});

test("a failure in the server shows nothing of its inside, in the member's language", async () => {
  const log = vi.spyOn(console, 'error').mockReturnValue();
  await expect(apiGet('/v1/test/fails.php')).rejects.toEqual(new ApiException('ስህተት ተፈጥሯል። እንደገና ይሞክሩ።', 500));
  expect(log).toHaveBeenCalledWith('GET /api/v1/test/fails.php:', expect.objectContaining({ message: 'inside' }));
  log.mockRestore();
});

test('a refused token ends its own session only, never a newer one', async () => {
  apiClient.token = 'old';
  const late = apiGet('/v1/auth/me.php');
  apiClient.token = 'new';
  await expect(late).rejects.toMatchObject({ statusCode: 401 });
  expect(apiClient.token).toBe('new');
  preferences.set('auth_token', 'of another window');
  await expect(apiGet('/v1/auth/me.php')).rejects.toMatchObject({ statusCode: 401 });
  expect(apiClient).toMatchObject({ token: '', currentUser: undefined });
  expect(preferences.text('auth_token')).toBe('of another window');
});

test('says why a call failed', async () => {
  setAppLanguage('en');
  const { base } = apiClient;
  const silent = createServer((socket) => sockets.add(socket));
  await new Promise<void>((done) => silent.listen(0, '127.0.0.1', done));
  apiClient.base = `http://127.0.0.1:${(silent.address() as { port: number }).port}/api`;
  const soon = { seconds: 0.03 };
  const upload = () => apiPost('/x', { file: new File(['x'], 'x.txt') }, soon);
  for (const call of [() => apiGet('/x', {}, soon), () => apiPost('/x', {}, soon), upload])
    await expect(call()).rejects.toThrow('The internet is too slow. Please try again.');
  silent.close();

  apiClient.base = 'http://127.0.0.1:9/api';
  await expect(apiGet('/x')).rejects.toMatchObject({
    message: 'No connection. Check your internet and try again.',
    statusCode: undefined,
  });
  const circle: Record<string, unknown> = {};
  circle.itself = circle;
  await expect(apiPost('/x', circle)).rejects.toThrow(TypeError);
  apiClient.base = base;
  setAppLanguage('am');
});

test.each([
  [200, '[]', 'Invalid server response (200)'],
  [500, '<html>', 'Invalid server response (500)'],
  [502, '<html>', 'The server cannot answer just now. Please wait a little and try again.'],
  [200, '{"success":false}', 'Request failed'],
  [200, '{"success":false,"error":"Taken"}', 'Taken'],
  [403, '{}', 'You do not have permission to perform this action.'],
  [401, '{}', 'Session expired. Please log in again.'],
  [422, '{"errors":{"phone":"Too short"},"message":"No"}', 'Too short'],
  [422, '{"errors":{}}', 'Validation failed.'],
  [422, '{"message":null,"error":"No"}', 'No'],
  [422, '{}', 'Request failed (422)'],
])('answer %i %s', (statusCode, body, message) => {
  setAppLanguage('en');
  expect(() => decodeApiResponse(statusCode, body)).toThrow(expect.objectContaining({ message, statusCode }));
});

test('an answer is good unless it says "success": false', () => {
  expect(decodeApiResponse(200, '{"data":[1]}')).toEqual({ data: [1] });
  expect(decodeApiResponse(201, '{"success":"false"}')).toEqual({ success: 'false' });
});

test('what was asked for early is taken once, not by the next member, and not after a save', async () => {
  const path = '/v1/ibo/todo_list.php?status=all';
  const asked = vi.spyOn(globalThis, 'fetch');
  const reads = async () => {
    asked.mockClear();
    await apiGet('/v1/ibo/todo_list.php', { status: 'all' });
    return asked.mock.calls.length;
  };
  vi.stubGlobal('appStart', { at: 0, early: {} });
  await login('ibo@example.org', 'demo1234');
  askEarly(path);
  expect([await reads(), await reads()]).toEqual([0, 1]);
  askEarly(path);
  await apiPost('/v1/ibo/todo_create.php', { title: 'New' });
  expect(await reads()).toBe(1);
  // What is sent in passing changes only what stands beside it.
  for (const [saved, body, asksAgain] of [
    ['/v1/ibo/todo_create.php', { title: 'Newer' }, 1],
    ['/v1/qvl_diag/usage.php', { screens: {} }, 0],
  ] as const) {
    askEarly(path);
    await apiPost(saved, body, { background: true });
    expect([saved, await reads()]).toEqual([saved, asksAgain]);
  }
  askEarly(path);
  await login('leader@example.org', 'demo1234');
  expect(await reads()).toBe(1);
  vi.unstubAllGlobals();
  asked.mockRestore();
});

test('what the phone has already is not sent again, until something changes or somebody else asks', async () => {
  const { fetch } = globalThis;
  let status = 0;
  const watched = vi.spyOn(globalThis, 'fetch').mockImplementation(async (...request) => {
    const answer = await fetch(...request);
    status = answer.status;
    return answer;
  });
  const read = async () => {
    const { data } = await apiGet('/v1/ibo/todo_list.php', { status: 'all' });
    return [status, (data as { title: string }[]).map(({ title }) => title).includes('Ring Hawi')];
  };
  await login('ibo@example.org', 'demo1234');
  expect([await read(), await read()]).toEqual([
    [200, false],
    [304, false],
  ]);
  await apiPost('/v1/ibo/todo_create.php', { title: 'Ring Hawi' });
  expect([await read(), await read()]).toEqual([
    [200, true],
    [304, true],
  ]);
  await login('leader@example.org', 'demo1234');
  expect(await read()).toEqual([200, false]);
  watched.mockRestore();
});
