/*
 * Tests the coach through its web calls on a test server with a database, and topicOf directly.
 * The tests share the server and the signed-in members, so each one that depends on stored rows
 * first clears or replaces them, mostly through meet. Settings are changed in place and set back
 * within the test, because the server reads the same object. Without a model set, replies come
 * from the rules, which is why their wording can be matched exactly.
 */
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { json } from 'node:stream/consumers';
import { expect, test } from 'vitest';
import { suggestionTopics } from '../../app/academy/coach/AICoachPage.texts';
import { languages } from '../../common/words';
import type { Row } from '../core/database';
import { settings } from '../core/settings';
import { sql } from '../core/sql';
import { startTestServer } from '../core/testServer';
import { topicOf } from './coachAnswers';

const { address, database, signIn } = await startTestServer();
const ibo = await signIn('ibo');
const leader = await signIn('leader');
const ask = async (message: string, language = 'en') =>
  (await ibo.post('/ai/coach.php', { action: 'chat', message }, language)).reply as string;

/**
 * Replaces the member's prospects, so that none from an earlier call shows up in an answer. due
 * counts days from now: -1 is an appointment missed since yesterday, and null makes next_at null,
 * no appointment at all.
 */
async function meet(
  ...prospects: { name: string; due?: number; status?: string; contacts?: number; challenge?: string }[]
) {
  await database.rows(sql`delete from prospects where owner_id = ${ibo.id}`);
  for (const { name, due = null, status = 'new', contacts = 0, challenge = '' } of prospects)
    await database.rows(sql`
      insert into prospects (owner_id, full_name, phone, status, contact_count, challenge, next_at)
      values (${ibo.id}, ${name}, '0911000000', ${status}, ${contacts}, ${challenge}, now() + ${due}::int * interval '1 day')`);
}

test('questions are understood in four languages', () => {
  // Each suggestion offered on the page must lead to its own topic in each language. The text is
  // compared along with the topic so that a failure shows which question went wrong.
  for (const { key, label } of suggestionTopics)
    for (const language of languages)
      expect([label[language], topicOf(label[language])]).toEqual([label[language], key]);
  // Some of these are near misses: "plan my week" is about time while "compensation plan" is not,
  // and the name ተፈራ must not be taken for fear.
  for (const [question, topic] of [
    ['What shall I do today?', 'today'],
    ['ዛሬ ምን ልሥራ?', 'today'],
    ['Har’a maal hojjechuu qaba?', 'today'],
    ['ሎሚ እንታይ ክገብር?', 'today'],
    ['How can I reach my goal?', 'goals'],
    ['ተስፋ ቆርጫለሁ', 'courage'],
    ['ሰዎች እምቢ ሲሉኝ ምን ላድርግ?', 'courage'],
    ['Kaleessa namni sadii lakki jedhan', 'courage'],
    ['ንዓርከይ ከመይ ክነግሮ?', 'scripts'],
    ['ለተፈራ ምን ልበል?', 'scripts'],
    ['Dhaabuu nan barbaada', 'courage'],
    ['ከመይ ገይረ ገንዘብ ክረክብ?', 'goals'],
    ['ቀጠሮዬ መቼ ነው?', 'prospects'],
    ['How do I plan my week?', 'time'],
    ['What is the compensation plan?', undefined],
    ['What is the capital of France?', undefined],
  ])
    expect([question, topicOf(question as string)]).toEqual([question, topic]);
});

test("answers speak of the member's own prospects, and of what was asked", async () => {
  // Two appointments have passed. Tola's lies five days ahead, but with no contact yet the
  // prospect is listed among those not called.
  await meet(
    { name: 'Abebe Kebede', due: -1, status: 'called', contacts: 2 },
    { name: 'ሣራ ተስፋዬ', due: -3, status: 'progress', contacts: 3, challenge: 'የቤት ኪራይ' },
    { name: 'Tola Gemechu', due: 5 },
  );
  const today = await ask('ዛሬ ምን ላድርግ?', 'am');
  expect(today).toMatch(/ቀጠሯቸው ያለፈ፦ Abebe Kebede, ሣራ ተስፋዬ/);
  expect(today).toMatch(/ያልተደወለላቸው፦ Tola Gemechu/);
  // A dot does not match a line break, so the pattern fixes the layout: summary, next step after
  // the arrow, a blank line, then the message that greets by first name.
  expect(await ask('What should I write to Abebe?')).toMatch(
    /^👤 Abebe Kebede: .*\n→ .*Call today.*\n\n.*\n“Hello Abebe!/,
  );
  expect(await ask('ሰላም! ለሣራ ምን ልበላት?', 'am')).toMatch(/^👤 ሣራ ተስፋዬ፦/);
  // Tola is out because closestOf wants at least one contact; of the other two, the higher lead
  // score wins.
  expect(await ask('Closing')).toMatch(/^🔥 Closest to a decision: ሣራ ተስፋዬ/);
  expect(await ask('Objections')).toMatch(/ሣራ ተስፋዬ told you: “የቤት ኪራይ”/);
  // Lack of time is an objection when others are said to say it. In the next question it is the
  // member's own trouble, and the advice on time answers.
  expect(await ask('They say that they have no time')).toMatch(/^“I have no time”/);
  expect(await ask('I have no time')).toMatch(/45 minutes/);
  expect(await ask('ገንዘብ የለኝም ይላሉ', 'am')).toMatch(/^«ገንዘብ የለኝም»/);
  expect(await ask('What is the capital of France?')).toMatch(/^I have no good answer/);
  // No word for saying is needed here: "did not agree", like "forbade" in the next question, also
  // counts as somebody speaking against it.
  expect(await ask('ቤተሰቤ አልተስማማም', 'am')).toMatch(/^«ቤተሰቤ አይስማሙም»/);
  expect(await ask('Abbaan manaa koo na dhorke', 'om')).toMatch(/^“Maatiin koo hin deeggaru”/);
  // Nobody else's prospects are known.
  expect((await leader.post('/ai/coach.php', { action: 'chat', message: 'Tola Gemechu?' })).reply).not.toMatch(
    '👤 Tola',
  );
  // Titles are no names.
  await meet({ name: 'Ato Abebe Kebede' }, { name: 'ወ/ሮ ሣራ ተስፋዬ' }, { name: 'Dr.' });
  // The title is skipped when names are compared, yet the answer shows the name as stored. The
  // prospect called just "Dr." must not be picked.
  expect(await ask('What should I write to Abebe?')).toMatch(/^👤 Ato Abebe Kebede/);
  expect(await ask('ለሣራ ምን ልበላት?', 'am')).toMatch(/^👤 ወ\/ሮ ሣራ ተስፋዬ/);
});

test('a day has so many questions, however they arrive, and a repeat is none', async () => {
  await database.rows(sql`delete from coach_days`);
  await database.rows(sql`delete from coach_messages`);
  settings.coachQuestions = 3;
  // Sent with fetch, because the test sets the idempotency key itself and needs the status beside
  // the body.
  const send = (message: string, key: string) =>
    fetch(`${address}/api/v1/ai/coach.php`, {
      method: 'POST',
      headers: { authorization: `Bearer ${ibo.token}`, 'content-type': 'application/json', 'idempotency-key': key },
      body: JSON.stringify({ action: 'chat', message }),
    }).then(async (response) => ({ status: response.status, ...((await response.json()) as object) }));
  // Two requests with one key at the same moment get one answer and count once.
  const [first, again] = await Promise.all([send('Goals', 'one'), send('Goals', 'one')]);
  expect(again).toEqual(first);
  expect(first).toMatchObject({ sent_today: 1, is_ai: false });
  // One of three questions is used, so of four at once two are answered and two refused, whichever
  // come first.
  const all = await Promise.all(['a', 'b', 'c', 'd'].map((key) => send(`Question ${key}`, key)));
  expect(all.map(({ status }) => status).toSorted()).toEqual([200, 200, 429, 429]);
  expect(all.find(({ status }) => status === 429)).toMatchObject({ message: expect.stringMatching(/^Daily limit/) });
  // The day is used up by now, but a repeated key gets its first answer again, still with
  // sent_today 1, and no refusal.
  expect(await send('Goals', 'one')).toEqual(first);
  expect(await ibo.get('/ai/coach.php?action=credits')).toMatchObject({ daily_limit: 3, sent_today: 3 });
  settings.coachQuestions = 20;

  const history = async () => (await ibo.get('/ai/coach.php?action=history&limit=30')).messages;
  // Three answered questions left six messages, oldest first: this pair and four others.
  const [question, answer, ...others] = await history();
  expect([question, answer, others.length]).toMatchObject([
    { role: 'user', content: 'Goals' },
    { role: 'assistant' },
    4,
  ]);
  const judge = (member: typeof ibo, id: number) => member.post('/ai/coach.php', { action: 'thumb', id, thumb: 'up' });
  // Both give 404: the leader does not own the answer, and a question is not an answer, even for
  // its owner.
  expect([(await judge(leader, answer.id)).status, (await judge(ibo, question.id)).status]).toEqual([404, 404]);
  await judge(ibo, answer.id);
  expect((await history())[1].thumb).toBe('up');
});

test('a model is given the records and the answer by rules, and is named as the writer', async () => {
  await meet({ name: 'Abebe Kebede', due: -1, status: 'called', contacts: 1 });
  const asked: Row[] = [];
  const model = createServer(async (request, response) => {
    asked.push((await json(request)) as Row);
    // The reply comes as JSON within JSON, with spaces around it and a NUL character, which
    // PostgreSQL cannot keep in text. Both must be gone from the answer.
    response.end(JSON.stringify({ choices: [{ message: { content: '{"reply": " Call \\u0000Abebe first. "}' } }] }));
  });
  // Port 0 lets the system choose a free port, which is read back for aiUrl.
  await new Promise<void>((done) => model.listen(0, '127.0.0.1', done));
  Object.assign(settings, { aiUrl: `http://127.0.0.1:${(model.address() as AddressInfo).port}`, aiKey: 'key' });
  const answer = await ibo.post('/ai/coach.php', { action: 'chat', message: 'What shall I do today?' });
  Object.assign(settings, { aiUrl: '', aiKey: '' });
  model.close();
  expect(answer).toMatchObject({ reply: 'Call Abebe first.', is_ai: true });
  const facts = asked[0]?.messages[1].content;
  // This is the phone number that meet gives to each prospect; it must not reach the model.
  expect(facts).not.toContain('0911000000');
  expect(JSON.parse(facts)).toMatchObject({
    question: 'What shall I do today?',
    waiting: { overdue: { total: 1, first: [{ full_name: 'Abebe Kebede' }] } },
    by_rules: expect.stringContaining('Abebe Kebede'),
  });
});

test('a plan puts the next steps into the to-do list, each once', async () => {
  await meet({ name: 'Abebe Kebede', due: -1, status: 'called', contacts: 1 }, { name: 'Hana Bekele' });
  await database.rows(sql`delete from tasks where member_id = ${ibo.id}`);
  const plan = async () => (await ibo.post('/ai/coach.php', { action: 'generate_plan' })).plan;
  const tasks = async () => (await ibo.get('/ibo/todo_list.php')).data;
  // Either call may create a given task, so the two results are joined before checking that
  // nothing is missing or doubled.
  const [first, second] = await Promise.all([plan(), plan()]);
  const made = first.concat(second);
  expect(made).toEqual(
    expect.arrayContaining([
      expect.objectContaining({
        title: 'Call Abebe Kebede',
        detail: expect.stringMatching(/Call today.*\n0911000000/),
      }),
      expect.objectContaining({ title: 'Call Hana Bekele' }),
    ]),
  );
  const titles = (list: { title: string }[]) => list.map(({ title }) => title).toSorted();
  expect(titles(await tasks())).toEqual(titles(made));

  // Done or removed, it does not come back; another appointment that has passed is another reason.
  const call = made.find(({ title }: { title: string }) => title === 'Call Abebe Kebede');
  await ibo.post('/ibo/todo_delete.php', { id: call.id });
  expect(await plan()).toEqual([]);
  // A new date in the past makes the call due again for Abebe alone; Hana's task is not repeated.
  await database.rows(sql`update prospects set next_at = now() - interval '1 hour' where full_name = 'Abebe Kebede'`);
  expect(titles(await plan())).toEqual(['Call Abebe Kebede']);
});

test('trainees, who have no page for prospects, are not sent to add some', async () => {
  const trainee = await signIn('trainee');
  await database.rows(sql`delete from prospects where owner_id = ${trainee.id}`);
  const { reply } = await trainee.post('/ai/coach.php', { action: 'chat', message: 'What shall I do today?' }, 'en');
  const { plan } = await trainee.post('/ai/coach.php', { action: 'generate_plan' }, 'en');
  expect(`${reply} ${JSON.stringify(plan)}`).not.toMatch(/prospect/i);
  // Even with nobody waiting, the plan still holds one step.
  expect(plan).toHaveLength(1);
});
