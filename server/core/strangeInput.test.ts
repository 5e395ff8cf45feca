import { randomBytes } from 'node:crypto';
import { expect, test, vi } from 'vitest';
import type { Row } from './database';
import { steadyRandom } from './demo';
import type { Sent } from './fields';
import { entries, hashOf } from './http';
import { sql } from './sql';
import { startTestServer } from './testServer';

/** What the call under test reads, with values that suit it, and the ids that its caller has seen in answers. */
const learned = vi.hoisted(() => ({ fields: new Map<string, () => unknown>(), ids: [1] }));

const random = steadyRandom(1);
const oneOf = <Item>(items: readonly Item[]): Item => items[Math.floor(random() * items.length)] as Item;

vi.mock('./fields', async (load) => {
  const real = await load<typeof import('./fields')>();
  type Reader = (sent: Sent, field: string, ...more: any[]) => unknown;
  const learn =
    (read: Reader, suits: (...more: any[]) => unknown): Reader =>
    (sent, field, ...more) => {
      learned.fields.set(field, () => suits(...more));
      return read(sent, field, ...more);
    };
  const aText = () =>
    oneOf([`09${String(random()).slice(2, 10)}`, 'ibo@example.org', 'member7', 'a new word 7', 'ሰላም ለሁሉም']);
  const number = (least = 0, most = 100) => oneOf([least, least + 1, most]);
  const nested = () => Object.fromEntries([...learned.fields].map(([name]) => [name, oneOf([1, 'text', true])]));
  return {
    ...real,
    // What is looked at without a reader, as in `'note' in body`, is learned as well.
    cleaned: (sent: unknown) => {
      const clean = real.cleaned(sent);
      if (typeof clean !== 'object' || clean === null || Array.isArray(clean)) return clean;
      const notice = (name: string | symbol) => {
        if (!learned.fields.has(String(name))) learned.fields.set(String(name), aText);
        return name;
      };
      return new Proxy(clean as Row, {
        has: (target, name) => notice(name) in target,
        get: (target, name) => target[notice(name) as string],
      });
    },
    typedIn: learn(real.typedIn, aText),
    textIn: learn(real.textIn, aText),
    cutTextIn: learn(real.cutTextIn, aText),
    wholeIn: learn(real.wholeIn, number),
    decimalIn: learn(real.decimalIn, (least = 0) => least + 0.5),
    idIn: learn(real.idIn, () => oneOf(learned.ids)),
    flagIn: learn(real.flagIn, () => oneOf([true, false])),
    momentIn: learn(real.momentIn, () =>
      oneOf(['2199-12-31 23:59:59', '1900-01-02', '2030-01-02T10:00:00Z', '2031-01-02']),
    ),
    dayIn: learn(real.dayIn, () => oneOf(['2199-12-31', '1900-01-02'])),
    oneOfIn: learn(real.oneOfIn, (choices) => oneOf(Array.isArray(choices) ? choices : Object.keys(choices))),
    pageIn: (query: Sent, usual: number, most: number) => {
      for (const name of ['limit', 'offset']) learned.fields.set(name, number);
      return real.pageIn(query, usual, most);
    },
    objectIn: learn(real.objectIn, nested),
    listIn: learn(real.listIn, () => oneOf([[1, 2], ['text'], [nested(), nested()]])),
  };
});
vi.mock('./passwords', async (load) => ({
  ...(await load<object>()),
  hashPassword: async () => 'salt:hash',
  isPassword: async () => random() < 0.1,
}));

const { address, database } = await startTestServer();

const deep = JSON.parse(`${'['.repeat(50)}${']'.repeat(50)}`);
const strange: unknown[] = [
  ...[{}, { toString: 1 }, { toJSON: 1, length: -1 }, [], [[]], [null], deep, null, true, ''],
  ...[0, -1, 0.5, 1e300, 2 ** 31, 2 ** 53, '-1', '1e300', '0x10', '9'.repeat(400), 'NaN', 'null', 'constructor'],
  ...['\0', '\ud83c', '\u202e', "'", '%', '\\', '[', '{"a":', 'x'.repeat(30_000), '😀'.repeat(5000)],
  ...['2026-02-30', '0000-01-01', '0001-01-01 BC', '10000-01-01', '9999-12-31T23:59:59-14:00', '99999999999999'],
];

async function signIn(id: number): Promise<string> {
  const token = randomBytes(8).toString('hex');
  await database.rows(sql`insert into sessions (token_hash, member_id) values (${hashOf(token)}, ${id})`);
  return token;
}

const asText = (value: unknown) => (typeof value === 'string' ? value : JSON.stringify(value));

function requestFor(method: string, path: string, takes: string[], sent: Row): [URL, RequestInit & { headers: Row }] {
  const url = new URL(
    `${address}/api${path.replace(/:\w+/g, () => oneOf(['1', '%00', '%f0%9f', '..%2f..', 'x'.repeat(90)]))}`,
  );
  if (method === 'GET') {
    for (const [name, value] of Object.entries(sent)) url.searchParams.append(name, asText(value));
    return [url, { headers: {} }];
  }
  if (!takes.length || random() < 0.3)
    return [url, { method, headers: { 'content-type': 'application/json' }, body: JSON.stringify(sent) }];
  const form = new FormData();
  for (const [name, value] of Object.entries(sent)) form.append(name, asText(value));
  form.append(oneOf(takes), new Blob([oneOf(['', '%PDF-1.4', 'GIF89a'])]), oneOf(['a.pdf', '\\', '']));
  return [url, { method, headers: {}, body: form }];
}

test('whatever phones send, no call breaks', async () => {
  const log = vi.spyOn(console, 'error').mockReturnValue();
  vi.spyOn(console, 'warn').mockReturnValue();
  const members = await database.rows(sql`
    select id from members where handle in ('admin', 'leader', 'ibo', 'trainee')`);
  const callers = members.map(({ id }) => ({ id: id as number, token: '', ids: [id as number] }));
  const calls = [...entries].flatMap(([key, choices]) => choices.map((entry) => ({ key, entry, fields: new Map() })));
  const broken = new Set<string>();
  for (let count = 0; count < 10_000; count++) {
    if (count % 250 === 0) await database.rows(sql`delete from tries`);
    const { key, entry, fields } = calls[count % calls.length] as (typeof calls)[number];
    const caller = oneOf(callers);
    Object.assign(learned, { fields, ids: caller.ids });
    const sent: Row = {};
    const odd = random() < 0.7 ? oneOf([...fields.keys()]) : '';
    for (const [name, suits] of fields) if (random() < 0.9) sent[name] = name === odd ? oneOf(strange) : suits();
    if (entry.action) sent.action = entry.action;

    const [method = '', path = ''] = key.split(' ');
    const [url, request] = requestFor(method, path, Object.keys(entry.files ?? {}), sent);
    let response: Response | undefined;
    while (!response || (response.status === 401 && !entry.open)) {
      if (response || !caller.token) caller.token = await signIn(caller.id);
      request.headers.authorization = `Bearer ${caller.token}`;
      response = await fetch(url, request);
    }
    for (const [, id] of (await response.text()).matchAll(/"\w*id":(\d+)/g)) caller.ids.push(Number(id));
    caller.ids.splice(0, caller.ids.length - 200);
    if (response.status >= 500 || log.mock.calls.length)
      broken.add(`${key} ${entry.action}: ${response.status} ${log.mock.calls.flat().join(' ')}`.slice(0, 300));
    log.mockClear();
  }
  expect([...broken]).toEqual([]);
}, 300_000);

test('a stranger sends no large words and few values, neither where a member is asked for nor where anybody may call', async () => {
  const send = (path: string, body: string) =>
    fetch(`${address}/api/v1${path}`, { method: 'POST', headers: { 'content-type': 'application/json' }, body });
  const large = JSON.stringify({ identifier: 'a'.repeat(70_000) });
  const order = (guests: number) => send('/tickets/public.php', JSON.stringify({ holders: Array(guests).fill({}) }));
  const answers = [
    send('/library/books.php?action=submit', large),
    send('/auth/login.php', large),
    order(100),
    order(5000),
  ];
  expect((await Promise.all(answers)).map(({ status }) => status)).toEqual([401, 413, 404, 400]);
});

test('what is no call at all is refused, too', async () => {
  const log = vi.spyOn(console, 'error').mockReturnValue();
  const token = await signIn(1);
  const send = async (type: string, body: string) => {
    const headers = { authorization: `Bearer ${token}`, ...(type && { 'content-type': type }) };
    const response = await fetch(`${address}/api/v1/profile/update.php`, { method: 'POST', headers, body });
    return `${response.status} ${typeof ((await response.json()) as Row).message}`;
  };
  for (const [type, body] of [
    ['application/json', '{"full_name":'],
    ['application/json', '"text"'],
    ['application/json', '[1]'],
    ['application/json', '{"__proto__":{"role":"admin"}}'],
    ['application/json', `{"a":${'['.repeat(400_000)}${']'.repeat(400_000)}}`],
    ['multipart/form-data', 'x'],
    ['multipart/form-data; boundary=a', '--a\r\ncontent-disposition: form-data; name="full_name"\r\n\r\nHa'],
  ] as const)
    expect([type, body.slice(0, 30), await send(type, body)]).toEqual([type, body.slice(0, 30), '400 string']);
  for (const path of [
    '/u/%00',
    '/u/%ff',
    '/u/%',
    '/j/ibo/%00',
    '/p/%00',
    '/event/%00',
    '/ticket/%00',
    '/uploads/%00',
    '/api/v1/profile/%00',
    '//',
  ])
    expect([path, (await fetch(address + path)).status]).toEqual([path, expect.toSatisfy((status) => status < 500)]);
  expect(log.mock.calls).toEqual([]);
});
