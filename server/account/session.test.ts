import { expect, test, vi } from 'vitest';
import type { Row } from '../core/database';
import { hashOf } from '../core/http';
import { hashPassword, newPasswordIn } from '../core/passwords';
import { settings } from '../core/settings';
import { sql } from '../core/sql';
import { startTestServer } from '../core/testServer';

const { address, database } = await startTestServer();

/** Calls from somewhere: a proxy on the server's own machine is believed where a call comes from. */
async function post(from: string, path: string, body: Row) {
  const response = await fetch(`${address}/api/v1/auth/${path}`, {
    method: 'POST',
    headers: { 'content-type': 'application/json', 'x-forwarded-for': from },
    body: JSON.stringify(body),
  });
  return { status: response.status, answer: (await response.json()) as Row };
}
const signIn = (from: string, password: string, query = '', identifier = 'ibo@example.org') =>
  post(from, `login.php${query}`, { identifier, password });

test('on a phone that a member has used before, nobody else can shut them out', async () => {
  const log = vi.spyOn(console, 'warn').mockReturnValue();
  const from = '197.156.2.1';
  const onPhone = (password: string, phone: string) =>
    post(from, 'login.php', { identifier: 'leader', password, phone_key: phone });
  expect((await onPhone('demo1234', 'mine')).status).toBe(200);
  // Others behind the same address of a provider guess at this name, and at many.
  await Promise.all(Array.from({ length: 12 }, () => onPhone('guess', 'other')));
  await Promise.all(Array.from({ length: 100 }, (_, n) => signIn(from, 'guess', '', `member${n}`)));
  expect((await onPhone('demo1234', 'other')).status).toBe(429);
  expect((await onPhone('demo1234', 'mine')).status).toBe(200);
  // Nor who has just signed up there.
  const leader = await database.row(sql`select referral_code from members where handle = 'leader'`);
  const secret = { password: 'my shop 7', confirm_password: 'my shop 7', phone_key: 'new' };
  const newcomer = { full_name: 'Hana Bekele', username: 'hana', phone: '0911002233', email: 'hana@example.org' };
  const more = { country: 'Ethiopia', city: 'Adama', gender: 'F', referral_code: leader?.referral_code };
  expect((await post(from, 'signup_submit.php', { ...newcomer, ...more, ...secret })).status).toBe(200);
  expect((await post(from, 'login.php', { identifier: 'hana', ...secret })).status).toBe(200);
  // Who holds the phone can guess no more than elsewhere.
  for (let times = 0; times < 10; times++) expect((await onPhone('guess', 'mine')).status).toBe(400);
  expect((await onPhone('demo1234', 'mine')).status).toBe(429);
  log.mockRestore();
});

test('2,000 wrong passwords are refused after a few, whatever stands in the address, and shut out nobody else', async () => {
  const log = vi.spyOn(console, 'warn').mockReturnValue();
  const count: Row = {};
  for (let times = 0; times < 2000; times += 50) {
    const guesses = Array.from({ length: 50 }, (_, place) =>
      signIn('197.156.1.1', `guess ${times}`, ['', `?action=${times + place}`, `?action[]=${place}`][place % 3]),
    );
    for (const { status } of await Promise.all(guesses)) count[status] = (count[status] ?? 0) + 1;
  }
  expect(count).toEqual({ 400: 10, 429: 1990 });
  expect((await signIn('197.156.1.2', 'demo1234')).status).toBe(200);
  expect(log.mock.calls.flat()).toEqual(
    Array(10).fill(expect.stringMatching(/^Sign-in refused from [\d.]+, member \d+$/)),
  );

  // Nor can one place try one password on everybody. Who has a whole network of addresses is still one place.
  const everybody = Array.from({ length: 101 }, (_, n) => signIn(`2001:db8:1:2::${n}`, 'guess', '', `member${n}`));
  expect((await Promise.all(everybody)).map(({ status }) => status).sort()).toEqual([...Array(100).fill(400), 429]);
  expect((await signIn('2001:db8:1:3::1', 'demo1234')).status).toBe(200);
  log.mockRestore();
});

test('guesses from many places at one name slow down every phone that is new to it, and keep nobody out', async () => {
  const log = vi.spyOn(console, 'warn').mockReturnValue();
  const enter = (from: string, password: string, phone_key = '') =>
    post(from, 'login.php', { identifier: 'trainee', password, phone_key });
  const minutesPass = (minutes: number) =>
    database.rows(sql`
      update tries set since = since - ${minutes}::int * interval '1 minute' where key like 'turn of %'`);
  expect((await enter('197.156.5.1', 'demo1234', 'old phone')).status).toBe(200);
  const guesses = await Promise.all(Array.from({ length: 100 }, (_, n) => enter(`198.51.100.${n}`, 'guess')));
  expect(guesses.filter(({ status }) => status === 400).length).toBe(30);

  expect((await enter('197.156.5.2', 'demo1234', 'old phone')).status).toBe(200);
  expect(await enter('197.156.5.3', 'demo1234', 'new phone')).toMatchObject({
    status: 429,
    answer: { message: 'Many wrong passwords have been tried for this account. Please try again in 5 min.' },
  });
  const guesser = '198.51.100.99';
  expect((await enter(guesser, 'guess')).status).toBe(429);
  await minutesPass(5);
  expect([(await enter(guesser, 'guess')).status, (await enter(guesser, 'guess')).status]).toEqual([400, 429]);
  await minutesPass(6);
  expect((await enter(guesser, 'guess')).answer.message).toMatch('in 4 min.');
  expect((await enter('197.156.5.3', 'demo1234', 'new phone')).status).toBe(200);
  expect((await enter('197.156.5.4', 'demo1234', 'new phone')).status).toBe(200);

  // At the guesser's own address, which thousands of phones may share, a code by mail opens the door.
  await database.rows(sql`
    insert into reset_codes (member_id, key_hash, code_hash, expires_at)
    select id, '', ${Buffer.from(await hashPassword('123456'))}, now() + interval '30 minutes'
    from members where handle = 'trainee'`);
  const password = 'my shop 27';
  const phone_key = 'third phone';
  const reset = { email: 'trainee@example.org', code: '123456', password, confirm_password: password, phone_key };
  expect((await post(guesser, 'reset_password.php', reset)).status).toBe(200);
  expect((await enter(guesser, password, phone_key)).status).toBe(200);
  log.mockRestore();
});

test('nobody gets more tries by inventing addresses, however many web servers stand in front', async () => {
  const log = vi.spyOn(console, 'warn').mockReturnValue();
  for (const [proxies, written, other] of [
    [0, '', ''],
    [1, ', 10.0.0.7', ', 10.0.0.8'],
    [2, ', 197.156.3.1, 203.0.113.9', ', 197.156.3.2, 203.0.113.9'],
  ] as const) {
    settings.proxies = proxies;
    const guess = async (by: string) => (await signIn(by, 'guess', '', `behind ${proxies}`)).status;
    const guesses = await Promise.all(Array.from({ length: 12 }, (_, n) => guess(`197.156.4.${n}${written}`)));
    expect([proxies, guesses.filter((status) => status === 429).length]).toEqual([proxies, 2]);
    if (other) expect(await guess(`197.156.4.1${other}`)).toBe(400);
  }
  settings.proxies = 1;
  log.mockRestore();
});

test('who asks for codes in a member’s name does not keep the member from getting one', async () => {
  const ask = (from: string) => post(from, 'forgot_password.php', { email: 'ibo@example.org' });
  for (let times = 0; times < 10; times++) expect((await ask('197.156.1.1')).status).toBe(200);
  expect((await ask('197.156.1.1')).status).toBe(429);
  expect((await ask('197.156.1.2')).status).toBe(200);
});

test('a session ends after 90 days without use', async () => {
  const { token } = (await signIn('127.0.0.1', 'demo1234')).answer;
  const me = async () =>
    (await fetch(`${address}/api/v1/auth/me.php`, { headers: { authorization: `Bearer ${token}` } })).status;
  const unusedFor = (days: number) =>
    database.rows(sql`
      update sessions set last_seen_at = now() - ${days}::int * interval '1 day' where token_hash = ${hashOf(token)}`);
  await unusedFor(89);
  expect(await me()).toBe(200);
  await unusedFor(91);
  expect(await me()).toBe(401);
});

test.each([
  ['short 1', false],
  ['only letters', false],
  ['Password123!', false],
  ['abc12345678', false],
  ['1q2w3e4r', false],
  ['ኢትዮጵያ2016', false],
  ['a987654321', false],
  ['11111111a', false],
  ['የኔ ቁልፍ 27', true],
  ['qwerty and 8 more', true],
])('%s as a new password: %s', (password, accepted) => {
  const read = () => newPasswordIn({ password }, 'password');
  if (accepted) expect(read()).toBe(password);
  else expect(read).toThrow();
});
