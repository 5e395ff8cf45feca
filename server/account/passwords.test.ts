import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { Row } from '../core/database';
import { hashPassword } from '../core/passwords';
import { sql } from '../core/sql';
import { nextMailTo } from '../core/testOutbox';
import { type Caller, startTestServer } from '../core/testServer';

const { database, signIn, guestWith } = await startTestServer();

const passwords = (old: string, password: string) => ({
  current_password: old,
  new_password: password,
  confirm_password: password,
});
const keepCode = async (email: string) =>
  database.rows(sql`
    insert into reset_codes (member_id, key_hash, code_hash, expires_at)
    select id, '', ${Buffer.from(await hashPassword('123456'))}, now() + interval '30 minutes'
    from members where email = ${email}`);
const reset = (email: string, password: string) =>
  guestWith().post('/auth/reset_password.php', { email, code: '123456', password, confirm_password: password });

beforeEach(() => void vi.spyOn(console, 'warn').mockReturnValue());
afterEach(() => void vi.restoreAllMocks());

test('whoever signs in all the time with the old password is out once there is a new one', async () => {
  const change = async (name: string, setNew: (member: Caller) => Promise<Row>) => {
    const member = await signIn(name);
    let [isNew, entered] = [false, 0];
    const thief = async () => {
      while (!isNew) {
        const { token } = await guestWith().post('/auth/login.php', { identifier: name, password: 'demo1234' });
        if (token) entered++;
      }
    };
    const thieves = [thief(), thief(), thief(), thief()];
    const { status } = await setNew(member);
    isNew = true;
    await Promise.all(thieves);
    expect([status, entered > 0]).toEqual([200, true]);
    return (await database.rows(sql`select from sessions where member_id = ${member.id}`)).length;
  };
  const own = passwords('demo1234', 'my shop 27');
  expect(await change('ibo', (member) => member.post('/auth/change_password.php', own))).toBe(1);
  await keepCode('leader@example.org');
  expect(await change('leader', () => reset('leader@example.org', 'my shop 27'))).toBe(0);
});

test('of two who change one password at once, only one does; a code that was mailed before still works once', async () => {
  const [member, thief] = [await signIn('trainee'), await signIn('trainee')];
  await keepCode('trainee@example.org');
  // However often it is tried on a phone that was left open.
  const guesser = await signIn('trainee');
  const guesses = Array.from({ length: 11 }, () =>
    guesser.post('/auth/change_password.php', passwords('guess', 'his shop 27')),
  );
  expect((await Promise.all(guesses)).filter(({ status }) => status === 429)).toHaveLength(1);
  const answers: Row[] = await Promise.all([
    member.post('/auth/change_password.php', passwords('demo1234', 'my shop 27')),
    thief.post('/auth/change_password.php', passwords('demo1234', 'his shop 27')),
  ]);
  expect(answers.map(({ status }) => status).sort()).toEqual([200, 400]);
  expect(await nextMailTo('trainee@example.org')).toContain('Your password has been changed');
  expect((await reset('trainee@example.org', 'my shop 28')).status).toBe(200);
  expect((await thief.get('/auth/me.php')).status).toBe(401);
  expect((await reset('trainee@example.org', 'my shop 29')).status).toBe(400);
});
