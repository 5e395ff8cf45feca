/*
 * Tests questions and answers through the HTTP routes of a test server: who sees a question, who
 * may answer it, and who is told. All tests share one database and the same signed-in members, so
 * questions of earlier tests remain. Each test therefore looks for its own question by id, by the
 * latest notice or by a search. Where waiting or moving matters, rows are changed directly and the
 * due jobs are run by hand.
 */
import { expect, test } from 'vitest';
import type { Row } from '../core/database';
import { runDueJobs } from '../core/jobs';
import { sql } from '../core/sql';
import { startTestServer } from '../core/testServer';

const { database, signIn } = await startTestServer();
const ibo = await signIn('ibo');
const leader = await signIn('leader');
const leader2 = await signIn('leader2');
const admin = await signIn('admin');
const office = await signIn('office');
type Member = typeof ibo;

const ask = (member: Member, question: string, is_public: boolean) =>
  member.post('/qna/ask.php', { question, category: 'general', is_public });
const answer = (member: Member, question_id: number, text = 'Yes') =>
  member.post('/qna/answer.php', { question_id, answer: text });
/** In which of a member's lists a question stands. */
async function listsWith(member: Member, id: number): Promise<string[]> {
  // Scopes are tried in a fixed order, so the result can be compared as a plain array.
  const found: string[] = [];
  for (const scope of ['my', 'incoming', 'all'])
    if ((await member.get(`/qna/list.php?scope=${scope}`)).data.some((each: Row) => each.id === id)) found.push(scope);
  return found;
}
const notice = async (member: Member) => (await member.get('/notifications/list.php?limit=1')).data[0];

test('a private question stays between the member and the leader above', async () => {
  // Without its spaces this has four characters, one too few; counted with them it would have six
  // and pass.
  expect((await ask(ibo, ' Why? ', false)).errors).toHaveProperty('question');
  const { id } = (await ask(ibo, 'May I ask you this?', false)).data;
  expect(await notice(leader)).toMatchObject({ link_type: 'qna_question', link_id: id, is_read: false });
  const see = () => Promise.all([ibo, leader, leader2, admin, office].map((member) => listsWith(member, id)));
  // Administrators and office don't see it either: a private question is listed only for its
  // writer and the leader it's addressed to.
  expect(await see()).toEqual([['my'], ['incoming'], [], [], []]);

  for (const other of [ibo, leader2, admin, office]) expect((await answer(other, id)).status).toBe(409);
  // A blank answer must leave the question pending, or the next line would fail.
  expect((await answer(leader, id, ' ')).status).toBe(400);
  expect((await answer(leader, id)).success).toBe(true);
  // Answering also marks the leader's own notice about the question as read.
  expect(await notice(leader)).toMatchObject({ link_id: id, is_read: true });
  expect(await notice(ibo)).toMatchObject({ link_type: 'qna_answer', message: 'Yes' });
  expect(await see()).toEqual([['my'], ['incoming'], [], [], []]);
  const [own] = (await ibo.get('/qna/list.php?scope=my')).data;
  expect(own).toMatchObject({ status: 'answered', answer: 'Yes', answerer_role: 'leader', user_id: ibo.id });
});

test('an answer whose arrival its writer never heard of can be changed, and the member is told the last one', async () => {
  const { id } = (await ask(ibo, 'When do we meet?', false)).data;
  // One client_id makes these the same piece of writing sent three times: the second brings other
  // words, the third repeats them and must succeed as well.
  for (const text of ['On Sunday', 'On Monday', 'On Monday'])
    expect(await leader.post('/qna/answer.php', { question_id: id, answer: text, client_id: 'q' })).toMatchObject({
      success: true,
    });
  const { data } = await ibo.get('/notifications/list.php');
  // The array must match in length too, so the notice about Sunday has to be gone.
  expect(data.filter((each: Row) => each.link_id === id)).toMatchObject([{ message: 'On Monday' }]);
});

test('any leader may answer a public question, and of two answers at once the first stands', async () => {
  const { id } = (await ask(ibo, 'Who can tell me?', true)).data;
  expect(await listsWith(leader2, id)).toEqual(['all']);
  const trainee = await signIn('trainee');
  expect((await answer(trainee, id)).status).toBe(409);
  const both = await Promise.all([answer(leader, id, 'One'), answer(leader2, id, 'Two')]);
  // Either leader may win the race, hence the sorting; the stored answer must be the winner's.
  expect(both.map(({ status }) => status).sort()).toEqual([200, 409]);
  const [own] = (await ibo.get('/qna/list.php?scope=my')).data;
  expect(own.answer).toBe(both[0]?.success ? 'One' : 'Two');
});

test('without a leader above, the super admin answers; who has nobody above asks in public', async () => {
  const { id } = (await ask(leader, 'Is this the way?', false)).data;
  expect(await listsWith(admin, id)).toEqual(['incoming']);
  expect((await ask(admin, 'Am I alone here?', false)).status).toBe(409);
  expect((await ask(admin, 'Is anybody here?', true)).success).toBe(true);
});

// Each row names the member to alter, the change, and what undoes it. The second cuts the asker's
// upline to its first entry and later appends the leader again.
test.each([
  ['was blocked', leader.id, sql`status = 'blocked'`, sql`status = 'active'`],
  ['stands above them no more', ibo.id, sql`upline = upline[:1]`, sql`upline = upline || ${leader.id}::int`],
])('what waits for a leader who %s finds the next one', async (_, member, goes, returns) => {
  const { id } = (await ask(ibo, 'Are you still there?', false)).data;
  await database.rows(sql`update members set ${goes} where id = ${member}`);
  await runDueJobs(database);
  // The job comes only every ten minutes, so it's made due at once.
  await database.rows(sql`update jobs set due_at = now() where name like '%questions%'`);
  await runDueJobs(database);
  // Undone before the checks, so that a failing one doesn't leave a shared member altered for the
  // tests that follow.
  await database.rows(sql`update members set ${returns} where id = ${member}`);
  const message = expect.stringContaining('Are you still there?');
  expect(await notice(admin)).toMatchObject({ link_type: 'qna_question', message });
  expect(await notice(leader)).toMatchObject({ link_type: 'qna_question', link_id: id, is_read: true });
  expect([await listsWith(admin, id), await listsWith(leader, id)]).toEqual([['incoming'], []]);
});

test('lists are searched as typed, and come in pages', async () => {
  // Written straight to the table, since asking is limited to 30 times an hour.
  await database.rows(sql`
    insert into questions (user_id, question, category, is_public)
    select ${ibo.id}, '50% of ' || n, 'general', true from generate_series(1, 40) n`);
  const list = (query: string) => leader2.get(`/qna/list.php?scope=all&status=all&${query}`);
  // Decoded, this is "50% OF": the percent sign must be taken literally, and capitals mustn't
  // matter.
  const first = await list('search=50%25+OF');
  const second = await list('search=50%25+OF&offset=30');
  expect([first.total, first.data.length, second.data.length]).toEqual([40, 30, 10]);
  expect([first.data[0].question, second.data[9].question]).toEqual(['50% of 40', '50% of 1']);
  expect((await list("search='%25")).data).toEqual([]);
});
