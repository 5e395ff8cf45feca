import { expect, test, vi } from 'vitest';
import { sql } from '../../../server/core/sql';
import { startTestServer } from '../../../server/core/testServer';
import { apiClient, apiGet } from '../../core/api';
import { createState, Page } from '../../core/page';
import { logout } from '../../core/session';
import { withoutAnswers } from '../../core/testPhone';
import { preferences } from '../../platform/preferences';
import { SignUpPageState } from './SignUpPage.state';

const { address, database, signIn } = await startTestServer();
apiClient.base = `${address}/api`;
const codeOf = async (handle: string): Promise<string> =>
  (await database.row(sql`select referral_code from members where handle = ${handle}`))?.referral_code;

const open = async (referralCode?: string) => {
  const state = createState(SignUpPageState, new Page({ referralCode }));
  await state.start();
  return state;
};
const newcomer = {
  firstName: ' Liya ',
  lastName: 'Tesfaye',
  username: 'liya_t',
  phone: '922 33 44 55',
  gender: 'F',
  email: ' Liya@Example.org ',
  city: 'Adama',
} as const;

async function signUp(state: SignUpPageState, changes: object = {}, password = ' my shop 7 ') {
  Object.assign(state.typed, newcomer, changes);
  Object.assign(state, { password, confirm: password, termsAccepted: true, rulesAccepted: true, step: 3 });
  await Promise.all([state.next(), state.next()]); // tapped twice
}
const memberOf = (email: string) =>
  database.rows(sql`
    select m.full_name, m.phone, m.role, m.leg, m.application_status, s.handle as sponsor,
      (select link_type from notifications n where n.member_id = s.id and n.link_id = m.id) as told
    from members m join members s on s.id = m.sponsor_id where m.email = ${email}`);

test('a code with a leg’s letter makes one IBO in that leg, who is signed in; the sponsor is told', async () => {
  const state = await open(`${(await codeOf('leader')).toLowerCase()}-b`);
  expect(state).toMatchObject({ step: 1, searching: false, sponsor: { role: 'leader', asTrainee: false } });
  await signUp(state);
  expect([state.step, state.sending.error, state.password]).toEqual([4, '', '']);
  expect(apiClient.currentUser).toMatchObject({ full_name: 'Liya Tesfaye', role: 'ibo', handle: 'liya_t' });
  expect(await memberOf('liya@example.org')).toEqual([
    {
      full_name: 'Liya Tesfaye',
      phone: '+251922334455',
      role: 'ibo',
      leg: 2,
      application_status: 'approved',
      sponsor: 'leader',
      told: 'new_member',
    },
  ]);
  expect(preferences.text('sign_up')).toBeUndefined();

  const helping = await open(await codeOf('leader'));
  await signUp(helping, { username: 'hana', phone: '0944556677', email: 'hana@example.org' });
  expect(helping).toMatchObject({ step: 4, isOthersPhone: true });
  expect(apiClient.currentUser).toMatchObject({ handle: 'liya_t' });
  await logout();
});

test('without a letter, and from a trainee, it makes a trainee; what is sent beside the code grants nothing', async () => {
  const caller = await signIn('ibo');
  for (const [email, code] of [
    ['a@example.org', await codeOf('ibo')],
    ['b@example.org', `${await codeOf('trainee')}-C`],
  ] as const) {
    const answer = await caller.post('/auth/signup_submit.php', {
      referral_code: code,
      full_name: 'Abel Girma',
      username: `abel-${email[0]}`,
      phone: `09110000${email.charCodeAt(0)}`,
      gender: 'M',
      email,
      country: 'Ethiopia',
      city: 'Jimma',
      password: 'my shop 7',
      confirm_password: 'my shop 7',
      role: 'leader',
      rank: 'AL',
      leg: 'a',
      sponsor_user_id: 1,
    });
    expect(answer).toEqual({ status: 200, success: true, signed_in: true });
    expect(await memberOf(email)).toMatchObject([{ role: 'trainee', leg: 5, told: 'trainee' }]);
  }
});

test('a sign-up whose answer was lost is the same account with the later words, for whoever knows its password', async () => {
  const code = await codeOf('leader');
  const state = await open(`${code}-A`);
  const typed = { username: 'sara_m', phone: '0955667788', email: 'sara@example.org' };
  await withoutAnswers(() => signUp(state, typed));
  expect(state).toMatchObject({ step: 3, sending: { error: expect.stringMatching(/./) } });
  const again = await open(`${code}-C`); // the app was ended meanwhile
  await signUp(again, { ...typed, firstName: 'Sara', city: 'Hawassa' }, 'other shop 8');
  expect(again).toMatchObject({ wrong: { field: expect.stringMatching(/email|phone|username/) } });
  await signUp(again, { ...typed, firstName: 'Sara', city: 'Hawassa' });
  expect([again.step, again.sending.error]).toEqual([4, '']);
  expect(apiClient.currentUser).toMatchObject({ full_name: 'Sara Tesfaye', handle: 'sara_m' });
  expect(await memberOf('sara@example.org')).toMatchObject([{ leg: 3, role: 'ibo', told: 'new_member' }]);
  await logout();
});

test('what is taken or too simple is said at its field, and nothing typed is lost', async () => {
  const code = `${await codeOf('leader')}-A`;
  const state = await open(code);
  for (const [changes, password, step, field] of [
    [{ firstName: '\u200b\u202e', lastName: '🎉' }, 'my shop 7', 1, 'firstName'],
    [{ email: 'ibo@example.org' }, 'my shop 7', 2, 'email'],
    [{ phone: '+251 92 233 4455' }, 'my shop 7', 1, 'phone'],
    [{ phone: '09334455667' }, 'my shop 7', 1, 'phone'],
    [{ username: 'leader' }, 'my shop 7', 1, 'username'],
    [{}, 'password1', 1, 'password'],
    [{}, 'Liya 2027', 1, 'password'],
    [{ username: 'liya_k' }, 'liya_k12', 1, 'password'],
  ] as const) {
    await signUp(state, { email: 'new@example.org', phone: '0933445566', username: 'new', ...changes }, password);
    expect(state).toMatchObject({ step, wrong: { field } });
  }
  expect(await memberOf('new@example.org')).toEqual([]);

  Object.assign(state, { step: 2, password: 'betty 2027', confirm: 'betty 2027' });
  state.type('email', 'betty@example.org');
  await state.next();
  expect(state).toMatchObject({ step: 1, wrong: { field: 'password' } });
  state.password = state.confirm = 'my shop 7';
  await state.next();
  expect(state).toMatchObject({ step: 2, wrong: undefined, sending: { error: '' } });

  state.type('city', 'Mekelle');
  const again = await open();
  expect(again).toMatchObject({ step: 1, password: '', typed: { code, city: 'Mekelle', firstName: ' Liya ' } });
  vi.setSystemTime(Date.now() + 2 * 3_600_000);
  expect((await open()).typed).toMatchObject({ code: '', city: '', firstName: '' });
  vi.useRealTimers();
});

test('a code that was not found is asked for; one that could not be looked up is looked up again', async () => {
  const unknown = await open('ABCD1234-B');
  expect(unknown).toMatchObject({ step: 0, wrong: { field: 'code' } });

  apiClient.base = 'http://127.0.0.1:1/api';
  const state = await open(`${await codeOf('leader')}-D`);
  expect(state).toMatchObject({ step: 1, wrong: undefined, sponsor: undefined });
  apiClient.base = `${address}/api`;
  state.step = 3;
  await state.next();
  expect(state).toMatchObject({ step: 3, searchError: '', sponsor: { role: 'leader' } });

  // Typed fast: the answer to the last text counts.
  for (const text of ['ABCD1234', 'ABCD1234-', await codeOf('ibo')]) state.typeCode(text);
  await expect.poll(() => state).toMatchObject({ searching: false, wrong: undefined, sponsor: { asTrainee: true } });

  // Blocked while the newcomer typed.
  await database.rows(sql`update members set status = 'blocked' where handle = 'ibo'`);
  await signUp(state, { username: 'late', phone: '0955667788', email: 'late@example.org' });
  expect(state).toMatchObject({ step: 0, wrong: { field: 'code' } });
  expect(await memberOf('late@example.org')).toEqual([]);
});

test('what the organisation has written is agreed to, each by its role; what it has not is not asked for', async () => {
  /** What the last step still needs; with nothing typed the server refuses the rest. */
  const askedOf = async (code: string) => {
    const state = await open(code);
    state.step = 3;
    await state.next();
    return state.step === 3 ? state.wrong?.field : undefined;
  };
  const codes = [`${await codeOf('leader')}-A`, await codeOf('leader')];
  const isAsked = () => Promise.all(codes.map(askedOf));
  const write = (kind: string) =>
    database.rows(sql`
      with written as (insert into agreements (kind) values (${kind}) returning id)
      insert into agreement_texts (agreement_id, language, content) select id, 'en', 'Be kind.' from written`);
  expect(await isAsked()).toEqual([undefined, undefined]);
  await write('trainee');
  expect(await isAsked()).toEqual([undefined, 'rules']);
  await write('terms');
  expect(await isAsked()).toEqual(['terms', 'terms']);
  // In the reader's language there is none.
  expect(await apiGet('/v1/auth/agreements.php', { kind: 'terms', lang: 'om' })).toMatchObject({
    agreements: [{ kind: 'terms', content: 'Be kind.' }],
  });
});
