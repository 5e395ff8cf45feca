/*
 * Tries signing in, signing up, resetting a password and the end of sessions over HTTP, against
 * one server and one database that are started once for all tests. Nothing here resets them in
 * between, so tries that were counted and rows that were changed last into the next test;
 * different addresses and names keep most of them apart. The clock is faked, and a real interval
 * moves it on only when every call that `post` has under way is waiting for its turn. So waits of
 * many seconds can be measured without spending them.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { waitForTurn } from '../core/crowds';
import type { Row } from '../core/database';
import { hashOf } from '../core/http';
import { hashPassword, newPasswordIn } from '../core/passwords';
import { settings } from '../core/settings';
import { sql } from '../core/sql';
import { startTestServer } from '../core/testServer';

// A spy keeps the real `waitForTurn` working and records its calls. The interval below counts
// those that are unsettled, and `whileAllWait` replaces it for a while.
vi.mock('../core/crowds', { spy: true });

const { address, database } = await startTestServer();

// No time passes while a call is worked on, however slow the machine is. When all wait for their turn, the next one's comes.
beforeEach(() => void vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'Date'] }));
/**
 * Calls sent by `post` whose answer has not been read to the end.
 */
let underWay = 0;
// Runs on real time, because `setInterval` is not among the faked functions; if it were, nothing
// would move the clock.
setInterval(() => {
  const waiting = vi.mocked(waitForTurn).mock.settledResults.filter(({ type }) => type === 'incomplete').length;
  // With 4 calls under way and 3 waiting, one is still being worked on, and the clock stands
  // still. At 4 of 4 it jumps to the next timer. With none waiting nothing moves, though 0 equals
  // 0.
  if (waiting && waiting === underWay) vi.advanceTimersToNextTimer();
}, 1);

/** Calls from somewhere: a proxy on the server's own machine is believed where a call comes from. */
async function post(from: string, path: string, body: Row) {
  const before = Date.now();
  underWay++;
  const response = await fetch(`${address}/api/v1/auth/${path}`, {
    method: 'POST',
    headers: { 'content-type': 'application/json', 'x-forwarded-for': from },
    body: JSON.stringify(body),
  });
  const answer = (await response.json()) as Row;
  underWay--;
  expect(Date.now() - before).toBeLessThan(120_000); // the server cuts off who waits for longer
  return { status: response.status, answer };
}
/**
 * Sends no `phone_key`, so the limit for a single phone does not apply; the limits for the address
 * and the name do.
 */
const signIn = (from: string, password: string, query = '', identifier = 'ibo@example.org') =>
  post(from, `login.php${query}`, { identifier, password });

/**
 * One mock for all tests, so its calls add up. Tests therefore look at the last call, or search
 * among all of them.
 */
const log = vi.fn();
beforeEach(() => void vi.spyOn(console, 'warn').mockImplementation(log));

/** Does it while nobody who has to wait gets a turn: they are refused afterwards. */
async function whileAllWait(work: () => Promise<unknown>): Promise<void> {
  // The promise puts its own `resolve` here at once; the empty function only gives the variable a
  // value until then.
  let refuse = (_isNext: false) => {};
  const turn = new Promise<false>((resolve) => (refuse = resolve));
  // Every wait that begins during the work gets this same open promise, and the real function is
  // back afterwards. A call inside the work that needed a turn would hang, as `refuse` comes only
  // after it. So finishing at all proves that it did not wait.
  await vi.mocked(waitForTurn).withImplementation(() => turn, work);
  refuse(false);
}

test('on a phone that a member has used before, nobody else can shut them out', async () => {
  const from = '197.156.2.1';
  const onPhone = (password: string, phone: string) =>
    post(from, 'login.php', { identifier: '@leader', password, phone_key: phone });
  // Signing in with the right password is what makes this phone known for the member.
  expect((await onPhone('demo1234', 'mine')).status).toBe(200);
  // Others behind the same address of a provider guess at this name, and at many, and go on with it.
  const guesses = await Promise.all(Array.from({ length: 12 }, () => onPhone('guess', 'other')));
  // One phone has 10 wrong tries at one name in 10 minutes, so 2 of 12 get 429.
  expect(guesses.filter(({ status }) => status === 429)).toHaveLength(2);
  // With the 10 guesses answered above, these 90 reach the 100 that an address has. Each uses
  // another name, so none of them comes near the 15 for a name.
  await Promise.all(Array.from({ length: 90 }, (_, n) => signIn(from, 'guess', '', `member${n}`)));
  let isOver = false;
  const guesser = async (identifier?: string) => {
    while (!isOver) await signIn(from, 'guess', '', identifier);
  };
  // Four callers keep the address, and the name `leader`, busy from here on. Each sends its next
  // guess when the last is answered, and looks at `isOver` only in between.
  const guessers = [guesser('leader'), guesser('leader'), guesser('member1'), guesser('member2')];

  await whileAllWait(async () => expect((await onPhone('demo1234', 'mine')).status).toBe(200));
  // A new phone waits for seconds, and a typing error costs no more than that.
  expect((await onPhone('demo 1234', 'new')).status).toBe(400);
  expect((await onPhone('demo1234', 'new')).status).toBe(200);
  // Nor who has just signed up there.
  const leader = await database.row(sql`select referral_code from members where handle = 'leader'`);
  // The same `phone_key` goes with the sign-up and with the sign-in after it.
  const secret = { password: 'my shop 7', confirm_password: 'my shop 7', phone_key: 'newest' };
  const newcomer = { full_name: 'Hana Bekele', username: 'hana', phone: '0911002233', email: 'hana@example.org' };
  const more = { country: 'Ethiopia', city: 'Adama', gender: 'F', referral_code: leader?.referral_code };
  expect((await post(from, 'signup_submit.php', { ...newcomer, ...more, ...secret })).status).toBe(200);
  expect((await post(from, 'login.php', { identifier: 'hana', ...secret })).status).toBe(200);
  isOver = true;

  // Who holds the phone can guess no more than elsewhere.
  for (let times = 0; times < 10; times++) expect((await onPhone('guess', 'mine')).status).toBe(400);
  // Even the right password is refused now: the ten guesses have used up the tries of this phone
  // at this name. The sign-ins that succeeded before did not count, or one of the ten would have
  // got 429.
  expect((await onPhone('demo1234', 'mine')).status).toBe(429);
  // Lets the last guesses finish, so that `underWay` is back at 0 for the next test.
  await Promise.all(guessers);
}, 150_000); // more than a hundred passwords are hashed, on busy machines too

test('guesses at one name are slowed down wherever they come from, more with each, also where nobody has that name', async () => {
  for (const identifier of ['trainee', 'nobody']) {
    let place = 0;
    const guess = async () => (await signIn(`198.51.100.${place++}`, 'guess', '', identifier)).status;
    // Fifteen addresses with one guess each: only the limit for the name can fill up, and 15 still
    // fit into it without a wait.
    expect(await Promise.all(Array.from({ length: 15 }, guess))).toEqual(Array(15).fill(400));
    const before = Date.now();
    for (let more = 0; more < 4; more++) expect(await guess()).toBe(400);
    // Measured on the faked clock, with 100 ms of room below the 6 seconds.
    expect(Date.now() - before).toBeGreaterThan(5900); // 1 + 2 + 3 seconds
  }
  // The limit for a name slows sign-ins down but does not lock anybody out: the right password
  // works after its wait.
  expect((await signIn('198.51.100.1', 'demo1234', '', 'trainee')).status).toBe(200);

  // A mailed code opens the door at once, also where somebody guesses.
  await database.rows(sql`
    insert into reset_codes (member_id, key_hash, code_hash, expires_at)
    select id, '', ${Buffer.from(await hashPassword('123456'))}, now() + interval '30 minutes'
    from members where handle = 'trainee'`);
  const secret = { password: 'my shop 27', confirm_password: 'my shop 27', phone_key: 'third phone' };
  const reset = { email: 'trainee@example.org', code: '123456', ...secret };
  expect((await signIn('198.51.100.1', 'guess', '', 'trainee')).status).toBe(400);
  // The name has had more than its 15 tries, so the sign-in can pass without a turn only if the
  // reset has made `third phone` known.
  await whileAllWait(async () => {
    expect((await post('198.51.100.1', 'reset_password.php', reset)).status).toBe(200);
    expect((await post('198.51.100.1', 'login.php', { identifier: 'trainee', ...secret })).status).toBe(200);
  });
  // The line names the member by number and leaves out what was typed.
  expect(log.mock.calls.flat()).toContainEqual(expect.stringMatching(/^Sign-in refused from [\d.]+, member \d+$/));
});

test('after some tries it is told slowly who is a member; others at the same address sign up at once', async () => {
  const leader = await database.row(sql`select referral_code from members where handle = 'leader'`);
  const signUp = async (username: string, phone: string) => {
    const secret = { password: 'my shop 7', confirm_password: 'my shop 7', referral_code: leader?.referral_code };
    const known = { full_name: 'Saba Bekele', username, phone, email: `${phone}@example.org` };
    const more = { country: 'Ethiopia', city: 'Adama', gender: 'F' };
    return (await post('197.156.5.1', 'signup_submit.php', { ...known, ...more, ...secret })).status;
  };
  // The name is taken, so each try gives that away with a 409. The next line shows that a free
  // name at the same address needs no turn.
  for (let times = 0; times < 20; times++) expect(await signUp('leader', '0911005500')).toBe(409);
  await whileAllWait(async () => expect(await signUp('saba', '0911005501')).toBe(200));
  expect(await signUp('leader', '0911005500')).toBe(409);
  const before = Date.now();
  expect(await signUp('leader', '0911005500')).toBe(409);
  expect(Date.now() - before).toBeGreaterThan(4900);
});

test('callers are known by where they are, and invent no address, however many web servers stand in front', async () => {
  // The caller is counted from the right, as each proxy adds the address it sees at the end: with
  // 1 it is the last entry, with 2 the one before. With 0 the header is ignored and the connection
  // itself counts. Ports are dropped, and IPv6 is cut to its first three groups, so
  // `2001:db8:1:2::7` and `2001:db8:1:3::8` are one caller.
  for (const [proxies, written, from] of [
    [0, '197.156.4.1', '127.0.0.1'],
    [1, '197.156.4.1, 10.0.0.7', '10.0.0.7'],
    [1, '8.8.4.4:5001', '8.8.4.4'],
    [1, '::ffff:8.8.4.4', '8.8.4.4'],
    [1, '2001:db8:1:2::7', '2001:db8:1'],
    [1, '[2001:db8:1:3::8]:5001', '2001:db8:1'],
    [2, '197.156.4.1, 197.156.3.1, 203.0.113.9', '197.156.3.1'],
  ] as const) {
    // The running server reads this same object, so the change holds for the next call without a
    // new start.
    settings.proxies = proxies;
    await signIn(written, 'guess', '', 'somebody');
    expect(log).toHaveBeenLastCalledWith(`Sign-in refused from ${from}`);
  }
  // `post` names its caller by a header with one entry, which is believed as written only with one
  // proxy.
  settings.proxies = 1;
});

test('a session ends after 90 days without use', async () => {
  const { token } = (await signIn('127.0.0.1', 'demo1234')).answer;
  const me = async () =>
    (await fetch(`${address}/api/v1/auth/me.php`, { headers: { authorization: `Bearer ${token}` } })).status;
  // Changes the row and not the clock, because `now()` in the database does not follow the faked
  // time. The row is found by hash, since the token itself is not stored.
  const unusedFor = (days: number) =>
    database.rows(sql`
      update sessions set last_seen_at = now() - ${days}::int * interval '1 day' where token_hash = ${hashOf(token)}`);
  await unusedFor(89);
  expect(await me()).toBe(200);
  await unusedFor(91);
  expect(await me()).toBe(401);
});

// Length alone does not decide: 'ኢትዮጵያ2016' and 'የኔ ቁልፍ 27' both have nine characters, and only
// the second is accepted.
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
  // Wrapped in a function because `toThrow` has to make the call itself. An accepted password must
  // come back unchanged, with its spaces.
  const read = () => newPasswordIn({ password }, 'password');
  if (accepted) expect(read()).toBe(password);
  else expect(read).toThrow();
});
