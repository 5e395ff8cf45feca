/*
 * Runs the page for forgotten passwords against a real test server, from asking for a code to
 * signing in with the new password. open makes a page as a fresh start of the app would, and
 * askForCode drives it to the step where the code is typed, which it reads from the mail. The
 * tests share one server, one database and the preferences of one phone, so passwords and an asked
 * code last from one test into the next. That is why they use different members, and why one of
 * them first forgets the code.
 */
import { readdir } from 'node:fs/promises';
import { expect, test, vi } from 'vitest';
import { dataPath } from '../../server/core/settings';
import { nextMailTo } from '../../server/core/testOutbox';
import { startTestServer } from '../../server/core/testServer';
import { apiClient, apiPost } from '../core/api';
import { createState, Page } from '../core/page';
import { fetchMe, login } from '../core/session';
import { ForgotPasswordPageState, passwordStrength } from './ForgotPasswordPage.state';
import { forgetAskedCode } from './recovery';

const { address, database } = await startTestServer();
apiClient.base = `${address}/api`;

const open = () => {
  const page = new Page({});
  return { page, state: createState(ForgotPasswordPageState, page) };
};

/**
 * The space before the address keeps out a longer address that merely ends in this one.
 */
const mailsTo = async (email: string) =>
  (await readdir(dataPath('outbox'))).filter((name) => name.endsWith(` ${email}.txt`)).length;

/** Asks for a code and reads it from the mail. */
async function askForCode(email: string) {
  // The mail is looked up under recoveryEmail, not under what was typed, which may have spaces and
  // capitals around it as in the first test.
  const { state, page } = open();
  state.email = email;
  await state.sendResetCode();
  expect(state).toMatchObject({ step: 1, resendSeconds: 60, request: { error: '' } });
  const code = /ኮድዎ፦ (\d{6})/.exec(await nextMailTo(state.recoveryEmail))?.[1] as string;
  return { state, page, code };
}

test('a mailed code sets a new password once, as typed, and signs out every phone', async () => {
  // The string is copied now, as later sign-ins replace the token in apiClient; it stands for
  // another phone that is still signed in.
  const { token } = await login('trainee', 'demo1234').then(() => apiClient);
  const { state, page, code } = await askForCode(' Trainee@Example.org ');
  // Sure to differ from the mailed code, even if that happens to be 111111.
  const other = code === '111111' ? '222222' : '111111';
  state.typeCode(other);
  await expect
    .poll(() => state.request)
    .toMatchObject({ busy: false, error: 'ኮዱ ትክክል አይደለም ወይም ጊዜው አልፏል። አዲስ ኮድ ይጠይቁ።' });
  expect(state).toMatchObject({ step: 1, code: '' });
  // Typed as "123 456", the way people copy it. Nothing else is called: a whole code is tried as
  // soon as it is typed, hence the polling.
  state.typeCode(`${code.slice(0, 3)} ${code.slice(3)}`);
  await expect.poll(() => state.step).toBe(2);
  // The first lacks a digit; the second differs from its confirmation only by the spaces around
  // it, which therefore count.
  for (const [password, confirm, error] of [
    ['only letters', 'only letters', 'የይለፍ ቃሉ ቢያንስ 8 ፊደል፣ ፊደልና ቁጥር የተቀላቀለ ይሁን።'],
    [' new secret 1 ', 'new secret 1', 'የይለፍ ቃሎቹ አይመሳሰሉም።'],
  ] as const) {
    Object.assign(state, { password, confirm });
    await state.saveNewPassword();
    expect(state.request.error).toBe(error);
  }
  // The password is still the one from the loop's last row, so only the confirmation needs its
  // spaces.
  state.confirm = ' new secret 1 ';
  await state.saveNewPassword();
  expect(state).toMatchObject({ step: 3, request: { error: '' } });
  expect(await nextMailTo('trainee@example.org')).toContain('የይለፍ ቃልዎ ተቀይሯል');
  page.closed();

  // Forces the page back to the password step with a code that is already spent: the server
  // refuses it, and the member lands at the code step with an empty field.
  Object.assign(state, { step: 2, password: 'another 22', confirm: 'another 22' });
  await state.saveNewPassword();
  expect(state).toMatchObject({ step: 1, code: '', request: { error: 'ኮዱ ትክክል አይደለም ወይም ጊዜው አልፏል። አዲስ ኮድ ይጠይቁ።' } });
  apiClient.token = token;
  await expect(fetchMe()).rejects.toMatchObject({ statusCode: 401 });
  await expect(login('trainee', 'new secret 1')).rejects.toMatchObject({ statusCode: 400 });
  await login('trainee', ' new secret 1 ');
});

test('a code dies after five wrong tries and after 30 minutes; strangers get the same answers', async () => {
  const { state, page, code } = await askForCode('ibo@example.org');
  page.closed();
  // Gives a refusal as its message, so that two refusals can be compared word for word.
  const verify = (email: string, tried: string) =>
    apiPost('/v1/auth/reset_password.php', { email, code: tried, verify_only: true }).then(
      () => 'right',
      (error) => error.message,
    );
  const wrong = await verify('ibo@example.org', 'wrong!');
  // One wrong try before the loop and four in it make five. After them even the right code gets
  // the same message as a wrong one.
  for (let tries = 1; tries < 5; tries++) await verify('ibo@example.org', 'wrong!');
  expect(await verify('ibo@example.org', code)).toBe(wrong);
  // Those tries came from elsewhere, and so did another request: the phone that asked first goes on.
  (await askForCode('ibo@example.org')).page.closed();
  // verify sends none of the keys that the asking phone holds, so its five tries do not count
  // against this page.
  state.typeCode(code);
  await expect.poll(() => state.step).toBe(2);

  const next = await askForCode('ibo@example.org');
  next.page.closed();
  // Shown to be right first, so that the refusal below can come from its age alone.
  expect(await verify('ibo@example.org', next.code)).toBe('right');
  // Moves the end of the codes' life into the past instead of waiting half an hour.
  await database.script(`update reset_codes set expires_at = expires_at - interval '30 minutes'`);
  expect(await verify('ibo@example.org', next.code)).toBe(wrong);

  const stranger = open();
  stranger.state.email = 'nobody@example.org';
  await stranger.state.sendResetCode();
  expect(stranger.state.step).toBe(1);
  stranger.page.closed();
  expect(await verify('nobody@example.org', '123456')).toBe(wrong);
});

test('the phone ends the app while the member reads the mail: it goes on there, also with the mail before the last', async () => {
  const email = 'admin@example.org';
  const first = await askForCode(email);
  await first.state.sendResetCode();
  // Takes the second mail out of the way; the code typed below is still that of the first.
  await nextMailTo(email);
  first.page.closed();
  const { state, page } = open();
  // The new page knows the address and the step from what the phone has kept, without any props.
  expect(state).toMatchObject({ step: 1, email, code: '' });
  state.typeCode(first.code);
  await expect.poll(() => state.step).toBe(2);
  Object.assign(state, { password: 'my shop 27', confirm: 'my shop 27' });
  await state.saveNewPassword();
  page.closed();
  // Once the password is set the kept code is gone: the next page begins at step 0 again.
  expect([state.step, open().state.step]).toEqual([3, 0]);
});

test('however many codes others ask for, the member gets in with the one that was mailed last', async () => {
  const email = 'leader@example.org';
  for (let times = 0; times < 45; times++) await apiPost('/v1/auth/forgot_password.php', { email });
  // Of 45 requests 11 lead to a mail. The count is repeated, as the mails may arrive after the
  // answers.
  await vi.waitFor(async () => expect(await mailsTo(email)).toBe(11));
  const { state, page } = open();
  state.email = email;
  await state.sendResetCode();
  expect(state).toMatchObject({ step: 1, digits: 10, request: { error: '' } });
  // The page's own request sent no further mail, yet the ten digits of the last one still let the
  // member in.
  state.typeCode(/ኮድዎ፦ (\d{10})/.exec(await nextMailTo(email))?.[1] as string);
  await expect.poll(() => state.step).toBe(2);
  expect(await mailsTo(email)).toBe(11);
  // Nor does anybody learn by it who is a member.
  const answers = [];
  for (let times = 0; times < 11; times++)
    answers.push(await apiPost('/v1/auth/forgot_password.php', { email: 'no@example.org' }));
  // An unknown address gets the same run of answers as a member: ten times 6 digits, then 10.
  expect(answers.map(({ digits }) => digits)).toEqual([...Array(10).fill(6), 10]);
  page.closed();
});

test('an address must look like one; a code stays when the server was not reached; back leads through the steps', async () => {
  // The test before has left a code unused, with which the page would open at step 1.
  forgetAskedCode();
  const { state, page } = open();
  for (const [email, error] of [
    [' ', 'እባክዎ ኢሜይልዎን ያስገቡ!'],
    ['a@b', 'ትክክለኛ ኢሜይል ያስገቡ!'],
  ] as const) {
    state.email = email;
    await state.sendResetCode();
    expect(state).toMatchObject({ step: 0, request: { error } });
  }
  state.step = 1;
  // Nothing answers there, so the request fails without a verdict on the code. The right base must
  // be back before the next request.
  apiClient.base = 'http://127.0.0.1:1/api';
  state.typeCode('123456');
  await expect.poll(() => state.request.error).toContain('ግንኙነት የለም');
  apiClient.base = `${address}/api`;
  expect(state).toMatchObject({ step: 1, code: '123456' });
  state.step = 2;
  // The entries are evaluated from left to right, so each step is read just after the call that
  // led to it; the last false lets the page close.
  expect([page.beforeBack?.(), state.step, page.beforeBack?.(), state.step, page.beforeBack?.()]).toEqual([
    true,
    1,
    true,
    0,
    false,
  ]);
});

// A sign or more length both lead to 3: nine characters with "!" do, and so do twelve of letters
// and digits.
test.each([
  ['', 0],
  ['12345678', 1],
  ['abcdefg1', 2],
  ['abcdefg1!', 3],
  ['abcdefghijk1', 3],
])('the strength of "%s" is %i', (password, strength) => expect(passwordStrength(password)).toBe(strength));
