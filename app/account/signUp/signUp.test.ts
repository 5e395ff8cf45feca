/*
 * Drives the sign-up's state without drawing it, against a test server with a database, and
 * compares three things: the state, the signed-in user and the stored rows. Most tests open a
 * state with an invitation code, fill it through signUp and then read the members table. Server,
 * database and API client are shared, so accounts, a changed code, a blocked member and written
 * agreements outlast the test that made them, and later tests build on earlier ones. Tests that
 * leave somebody signed in would change the next sign-up, hence the logouts.
 */
import { expect, test, vi } from 'vitest';
import { sql } from '../../../server/core/sql';
import { startTestServer } from '../../../server/core/testServer';
import { apiClient, apiGet, apiPost } from '../../core/api';
import { createState, Page } from '../../core/page';
import { logout } from '../../core/session';
import { withoutAnswers } from '../../core/testPhone';
import { preferences } from '../../platform/preferences';
import { meantEmail } from './meantEmail';
import { SignUpPageState } from './SignUpPage.state';

const { address, database, signIn } = await startTestServer();
// Has to be set before the first state is opened. One test points it elsewhere for a while and
// must put it back.
apiClient.base = `${address}/api`;
/**
 * Reads the code anew on each call, because a later test gives the leader another one. The handle
 * must exist.
 */
const codeOf = async (handle: string): Promise<string> =>
  (await database.row(sql`select referral_code from members where handle = ${handle}`))?.referral_code;

/**
 * Works like starting the app again: a new page and a new state, which knows of earlier typing
 * only through the stored draft. Once start has resolved, the lookup of the code is over too.
 */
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

/**
 * Writes straight into the state and jumps to step 3, past the checks of the earlier steps, so
 * that the last submission has to catch what is wrong. Values not named in changes return to the
 * newcomer's on each call. Both calls of next start before either has ended; the single row
 * expected later shows that they make one account.
 */
async function signUp(state: SignUpPageState, changes: object = {}, password = ' my shop 7 ') {
  Object.assign(state.typed, newcomer, changes);
  Object.assign(state, { password, confirm: password, termsAccepted: true, rulesAccepted: true, step: 3 });
  await Promise.all([state.next(), state.next()]); // tapped twice
}
/**
 * Returns a list so that no account and a doubled one can be told apart. The subqueries may yield
 * one row at most; a second notice or pending request makes PostgreSQL fail the whole query. The
 * inner join leaves out members without a sponsor.
 */
const memberOf = (email: string) =>
  database.rows(sql`
    select m.full_name, m.phone, m.role, m.leg, m.application_status, m.company_rank, s.handle as sponsor,
      (select new_rank from rank_requests where member_id = m.id and status = 'pending') as asks_for,
      (select link_type from notifications n where n.member_id = s.id and n.link_id = m.id) as told
    from members m join members s on s.id = m.sponsor_id where m.email = ${email}`);

/** Whoever has this number among their prospects, and how that prospect stands there. */
const prospectsWith = (phone: string) =>
  database.rows(sql`
    select handle, p.status, done_from is null as is_due from prospects p join members m on m.id = owner_id where p.phone = ${phone} order by handle`);

// The newcomer joins under ibo, whose line goes up to leader; leader2 stands outside it and must
// see no change.
test('who signs up has joined in the lists of those above them alone, by the number that counts in the end', async () => {
  // The number abroad ends in the same nine digits as the mistyped one, 966000002, so a comparison
  // of endings alone would wrongly count it as joined.
  const [meant, mistyped, abroad] = ['+251966000001', '+251966000002', '+447966000002'];
  // Three owners times three numbers gives nine prospects, all invited and due since yesterday.
  await database.rows(sql`
    insert into prospects (owner_id, full_name, phone, status, next_at)
    select id, 'Liya', number, 'invited', now() - interval '1 day'
    from members, unnest(${[meant, mistyped, abroad]}::text[]) number
    where handle in ('leader', 'leader2', 'ibo')`);
  const state = await open(await codeOf('ibo'));
  const typed = { username: 'joining', email: 'joining@example.org' };
  // The server does its work but the answer gets lost, so the next attempt meets an account that
  // exists already.
  await withoutAnswers(() => signUp(state, { ...typed, phone: mistyped }));
  // Both lists are in the order of the handles, as the query returns them; invited[2] is therefore
  // leader2.
  const joined = ['ibo', 'leader'].map((handle) => ({ handle, status: 'joined', is_due: false }));
  const invited = ['ibo', 'leader', 'leader2'].map((handle) => ({ handle, status: 'invited', is_due: true }));
  expect(await prospectsWith(mistyped)).toEqual([...joined, invited[2]]);
  // Same e-mail, username and password, so this corrects the first account. The old number's
  // prospects must fall back to invited and due.
  await signUp(state, { ...typed, phone: meant });
  expect(await prospectsWith(meant)).toEqual([...joined, invited[2]]);
  expect(await prospectsWith(mistyped)).toEqual(invited);
  // Put right in the profile, too. The sponsor hears of their newcomer anyway.
  await apiPost('/v1/profile/update.php', { phone: mistyped });
  expect(await prospectsWith(mistyped)).toEqual([...joined, invited[2]]);
  for (const other of [meant, abroad]) expect(await prospectsWith(other)).toEqual(invited);
  const told = await database.rows(sql`
    select m.handle, p.phone from notifications n join members m on m.id = n.member_id join prospects p on p.id = n.link_id
    where n.type = 'new_member' and n.link_type = 'prospect'`);
  // One notice, although the number changed twice: it goes to the leader, not to leader2, and
  // points at the prospect with the final number.
  expect(told).toEqual([{ handle: 'leader', phone: mistyped }]);
  await logout();
});

// The letter b becomes leg 2 in the table. The code is typed in lower case and must be found all
// the same.
test('a code with a leg’s letter makes one IBO in that leg, who is signed in; the sponsor is told', async () => {
  const state = await open(`${(await codeOf('leader')).toLowerCase()}-b`);
  // A code that is found at the start skips step 0.
  expect(state).toMatchObject({ step: 1, searching: false, sponsor: { role: 'leader', asTrainee: false } });
  await signUp(state);
  // The password is wiped from the state once the account exists.
  expect([state.step, state.sending.error, state.password]).toEqual([4, '', '']);
  expect(apiClient.currentUser).toMatchObject({ full_name: 'Liya Tesfaye', role: 'ibo', handle: 'liya_t' });
  expect(await memberOf('liya@example.org')).toEqual([
    {
      full_name: 'Liya Tesfaye',
      phone: '+251922334455',
      role: 'ibo',
      leg: 2,
      application_status: 'approved',
      company_rank: 'CT',
      asks_for: null,
      sponsor: 'leader',
      told: 'new_member',
    },
  ]);
  // Success removes the stored draft, or the next person would find these details filled in.
  expect(preferences.text('sign_up')).toBeUndefined();

  // Liya is still signed in and helps somebody else: the account is made, but the session remains
  // hers.
  const helping = await open(await codeOf('leader'));
  await signUp(helping, { username: 'hana', phone: '0944556677', email: 'hana@example.org' });
  expect(helping).toMatchObject({ step: 4, isOthersPhone: true });
  expect(apiClient.currentUser).toMatchObject({ handle: 'liya_t' });
  await logout();
});

// Posts to the endpoint directly, since the form has no way to send a role, a leg or a sponsor's
// id.
test('without a letter, and from a trainee, it makes a trainee; what is sent beside the code grants nothing', async () => {
  const caller = await signIn('ibo');
  // Two ways to become a trainee: an IBO's code without a letter, and a trainee's code, whose
  // letter C then gives no leg.
  for (const [email, code] of [
    ['a@example.org', await codeOf('ibo')],
    ['b@example.org', `${await codeOf('trainee')}-C`],
  ] as const) {
    // The character code keeps the phones apart: a is 97 and gives 0911000097, b gives 0911000098.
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
    // The role and leg sent along have no effect. The rank AL is merely recorded as a pending
    // request, while the member starts with CT.
    expect(await memberOf(email)).toMatchObject([
      { role: 'trainee', leg: 5, told: 'trainee', company_rank: 'CT', asks_for: 'AL' },
    ]);
  }
});

// The password decides whether a repeated sign-up continues the account or collides with it.
test('a sign-up whose answer was lost is the same account with the later words, for whoever knows its password', async () => {
  const code = await codeOf('leader');
  const state = await open(`${code}-A`);
  const typed = { username: 'sara_m', phone: '0955667788', email: 'sara@example.org' };
  // The account now exists, but the state still stands at step 3 with an error.
  await withoutAnswers(() => signUp(state, typed));
  expect(state).toMatchObject({ step: 3, sending: { error: expect.stringMatching(/./) } });
  const again = await open(`${code}-C`); // the app was ended meanwhile
  // With another password the same details count as somebody else's, so all three unique ones are
  // marked as taken.
  await signUp(again, { ...typed, firstName: 'Sara', city: 'Hawassa' }, 'other shop 8');
  expect(Object.keys(again.wrong)).toEqual(['email', 'phone', 'username']);
  await signUp(again, { ...typed, firstName: 'Sara', city: 'Hawassa' });
  expect([again.step, again.sending.error]).toEqual([4, '']);
  expect(apiClient.currentUser).toMatchObject({ full_name: 'Sara Tesfaye', handle: 'sara_m' });
  // One row with leg 3: the second code, ending in C, replaced the leg from A, and the sponsor
  // still has a single notice.
  expect(await memberOf('sara@example.org')).toMatchObject([{ leg: 3, role: 'ibo', told: 'new_member' }]);
  await logout();
});

// No answer arrives for any of the three, so the phone never learns that the account before was
// made.
test('the next newcomer on the same phone has an account of their own, whatever became of the one before', async () => {
  const code = `${await codeOf('leader')}-A`;
  const people = ['abel', 'hanna', 'saba'].map((name, n) => ({
    firstName: name,
    username: `${name}_q`,
    phone: `093300110${n}`,
    email: `${name}@example.org`,
  }));
  for (const person of people) {
    const state = await open(code);
    await withoutAnswers(() => signUp(state, person));
    // Hanna counts as having logged in before Saba signs up, Abel as never having done so before
    // Hanna does. Both cases must leave the earlier account alone.
    if (person === people[1])
      await database.rows(sql`update members set last_login_at = now() where handle = 'hanna_q'`);
  }
  const accounts = await Promise.all(people.map(({ email }) => memberOf(email)));
  // Had a later sign-up taken over an earlier account, a name here would be missing or changed.
  expect(accounts.map(([member]) => member?.full_name)).toEqual(['abel Tesfaye', 'hanna Tesfaye', 'saba Tesfaye']);
});

test('what is taken or too simple is said at its field, and nothing typed is lost', async () => {
  const code = `${await codeOf('leader')}-A`;
  const state = await open(code);
  // Each row gives the changes, the password, the step the state must return to and the one field
  // marked there. Invisible characters and an emoji make no name. +251 92 233 4455 is the number
  // Liya took in an earlier test, written differently, and 09334455667 has a digit too many. The
  // last two passwords contain the first name and the username.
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
    // The base values are free and valid, so the one change in the row is the only thing to
    // refuse.
    await signUp(state, { email: 'new@example.org', phone: '0933445566', username: 'new', ...changes }, password);
    expect([state.step, Object.keys(state.wrong)]).toEqual([step, [field]]);
    state.wrong = {};
  }
  expect(await memberOf('new@example.org')).toEqual([]);

  // The password was typed on step 1, but the e-mail that makes it too simple comes on step 2:
  // betty stands in both. Going on must therefore lead back to step 1.
  Object.assign(state, { step: 2, password: 'betty 2027', confirm: 'betty 2027' });
  state.type('email', 'betty@example.org');
  await state.next();
  expect(state).toMatchObject({ step: 1, wrong: { password: expect.any(String) } });
  state.password = state.confirm = 'my shop 7';
  await state.next();
  expect(state).toMatchObject({ step: 2, wrong: {}, sending: { error: '' } });

  // Once, and whoever goes on has answered.
  state.type('email', 'betty@gmial.com');
  await state.next();
  expect(state).toMatchObject({ step: 2, wrong: { email: state.emailQuestion } });
  await state.next();
  expect(state).toMatchObject({ step: 3, wrong: {} });

  // Typing stores the draft, including the names put in before, with their spaces. Reopening
  // without a code restores it at step 1, not at step 3, and without the password.
  state.type('city', 'Mekelle');
  const again = await open();
  expect(again).toMatchObject({ step: 1, password: '', typed: { code, city: 'Mekelle', firstName: ' Liya ' } });
  // Two hours later the draft has expired. The real clock must return afterwards, or the following
  // tests would run with the shifted time.
  vi.setSystemTime(Date.now() + 2 * 3_600_000);
  expect((await open()).typed).toMatchObject({ code: '', city: '', firstName: '' });
  vi.useRealTimers();
});

test('all that a step needs is marked at once, and what is put right is marked no more', async () => {
  const state = await open(`${await codeOf('leader')}-A`);
  const marked = async () => {
    await state.next();
    return [state.step, Object.keys(state.wrong).join()];
  };
  // Only the repetition is filled in, so it differs from the empty password and both get marked.
  state.confirm = 'my shop 7';
  expect(await marked()).toEqual([1, 'firstName,lastName,username,phone,gender,password,confirm']);
  state.type('firstName', 'Liya');
  // Now the two agree, so typing one clears the marks of both.
  state.typePassword('password', 'my shop 7');
  expect(Object.keys(state.wrong).join()).toBe('lastName,username,phone,gender');
  // What others have already, the server tells at once, too: of the second step's when that is reached.
  state.wrong = {};
  await signUp(state, { username: 'leader', phone: '0944000111', email: 'ibo@example.org' });
  // The server refuses a field of step 1 and one of step 2 together. The state goes to the earlier
  // step and keeps the other mark, which the next call then shows on step 2.
  expect([state.step, Object.keys(state.wrong).sort()]).toEqual([1, ['email', 'username']]);
  state.type('username', 'liya_new');
  expect(await marked()).toEqual([2, 'email']);
});

// The rule counts letters, not their order: gimal has all of gmail's and differs by 0. For
// gmail.con, gmail.com differs by 1 and ymail.com by 2, so the nearer wins. The ending com.et is 3
// letters too long, yet is corrected because the host is exact and gmail has one ending only.
// Yahoo has several, and ca lacks two letters of com, so yahoo.ca is left alone.
test.each([
  ['abebe@gmial.com', 'abebe@gmail.com'],
  [' Abebe@gmail.con', 'abebe@gmail.com'],
  ['abebe@gmai.co', 'abebe@gmail.com'],
  ['abebe@gmaill.com', 'abebe@gmail.com'],
  ['abebe@yaho.com', 'abebe@yahoo.com'],
  ['abebe@gimal.com', 'abebe@gmail.com'],
  ['abebe@gmile.com', 'abebe@gmail.com'],
  ['abebe@gmail.com.et', 'abebe@gmail.com'],
  ['abebe@gmail.net', 'abebe@gmail.com'],
  ['abebe@ymail.con', 'abebe@ymail.com'],
  ['abebe@gmail.com', undefined],
  ['abebe@ymail.com', undefined],
  ['abebe@yahoo.ca', undefined],
  ['abebe@example.org', undefined],
  ['abebe', undefined],
])('of "%s" sign-up asks whether %s was meant', (typed, meant) => expect(meantEmail(typed)).toBe(meant));

test('an invitation is found however its code is typed, and by its whole link', async () => {
  await database.rows(sql`update members set referral_code = '4AF51039' where handle = 'leader'`);
  for (const [text, leg] of [
    ['4AF51039B', 'B'],
    [' 4af5 1039 – b ', 'B'],
    ['4AF5lO39—B', 'B'],
    ['4AF51O39', ''],
    [`Join our team 👇\n${address}/j/Leader/b`, 'B'],
    [`${address}/j/leader/trainee`, ''],
    [`${address}/j/leader`, ''],
    [`See ${address}/u/leader.`, ''],
    ['My code: 4AF51039-B', 'B'],
    ['4AF51039 leg B', 'B'],
    ['4AF51039. I wait for you', ''],
    [`${address}/signup-ref?referralCode=4AF51039-B&language=am`, 'B'],
  ] as const) {
    const { data } = await apiPost('/v1/auth/referral_check.php', { referral_code: text });
    expect(data).toMatchObject({ sponsor_role: 'leader', sponsor_leg: leg, role: leg ? 'ibo' : 'trainee' });
  }
  // A letter that is no leg, a code one character short, an unknown handle and a text without a
  // code are all refused rather than guessed at.
  for (const text of ['4AF51039X', '4AF5103', `${address}/j/nobody/A`, '-'])
    await expect(apiPost('/v1/auth/referral_check.php', { referral_code: text })).rejects.toMatchObject({
      statusCode: 404,
    });
});

test('a code that was not found is asked for; one that could not be looked up is looked up again', async () => {
  const unknown = await open('ABCD1234-B');
  expect(unknown).toMatchObject({ step: 0, wrong: { code: expect.any(String) } });

  // Nothing answers at this address, so the lookup fails without a verdict on the code. The
  // newcomer may go on, unmarked and with no sponsor yet; codeOf still works because it asks the
  // database directly.
  apiClient.base = 'http://127.0.0.1:1/api';
  const state = await open(`${await codeOf('leader')}-D`);
  expect(state).toMatchObject({ step: 1, wrong: {}, sponsor: undefined });
  apiClient.base = `${address}/api`;
  state.step = 3;
  // The last step needs the sponsor, so going on from there repeats the lookup.
  await state.next();
  expect(state).toMatchObject({ searchError: '', sponsor: { role: 'leader' } });

  // Typed fast: the answer to the last text counts.
  for (const text of ['ABCD1234', 'ABCD1234-', await codeOf('ibo')]) state.typeCode(text);
  await expect.poll(() => state).toMatchObject({ searching: false, wrong: {}, sponsor: { asTrainee: true } });

  // Blocked while the newcomer typed.
  await database.rows(sql`update members set status = 'blocked' where handle = 'ibo'`);
  // The sponsor was found before the block, so it is the submission that has to notice and lead
  // back to the code.
  await signUp(state, { username: 'late', phone: '0955667788', email: 'late@example.org' });
  expect(state).toMatchObject({ step: 0, wrong: { code: expect.any(String) } });
  expect(await memberOf('late@example.org')).toEqual([]);
});

// Runs last with its agreements, which stay in the database once written.
test('what the organisation has written is agreed to, each by its role; what it has not is not asked for', async () => {
  /** What the last step still needs; with nothing typed the server refuses the rest. */
  const askedOf = async (code: string) => {
    const state = await open(code);
    state.step = 3;
    await state.next();
    // An empty result means that no agreement held the state back: the request went out and the
    // server's refusal of the empty fields led to an earlier step.
    return state.step === 3 ? Object.keys(state.wrong).join() : '';
  };
  // The first code makes an IBO, the second a trainee; the expected pairs below follow this order.
  const codes = [`${await codeOf('leader')}-A`, await codeOf('leader')];
  const isAsked = () => Promise.all(codes.map(askedOf));
  // Writes the agreement and its English text in one statement, so neither exists without the
  // other.
  const write = (kind: string) =>
    database.rows(sql`
      with written as (insert into agreements (kind) values (${kind}) returning id)
      insert into agreement_texts (agreement_id, language, content) select id, 'en', 'Be kind.' from written`);
  expect(await isAsked()).toEqual(['', '']);
  await write('trainee');
  // The trainee's text concerns the second code alone, while the terms that follow are asked of
  // both.
  expect(await isAsked()).toEqual(['', 'rules']);
  await write('terms');
  expect(await isAsked()).toEqual(['terms', 'terms,rules']);
  // Who becomes an IBO later agrees to what IBOs keep to, once.
  await write('ibo');
  const trainee = await signIn('trainee');
  const hasToAgree = async () => (await trainee.get('/auth/me.php')).user.has_to_agree;
  expect(await hasToAgree()).toBe(false);
  // The change of role alone brings the duty to agree to the IBO text; one post without naming any
  // kind settles it.
  await database.rows(sql`update members set role = 'ibo' where id = ${trainee.id}`);
  expect(await hasToAgree()).toBe(true);
  await trainee.post('/auth/agreements.php', {});
  expect(await hasToAgree()).toBe(false);
  // In the reader's language there is none.
  expect(await apiGet('/v1/auth/agreements.php', { kind: 'terms', lang: 'om' })).toMatchObject({
    agreements: [{ kind: 'terms', content: 'Be kind.' }],
  });
});
