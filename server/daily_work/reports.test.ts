import { expect, test } from 'vitest';
import { wallClock } from '../../common/clock';
import type { Row } from '../core/database';
import { runDueJobs } from '../core/jobs';
import { sql } from '../core/sql';
import { startTestServer } from '../core/testServer';

const { address, database, signIn } = await startTestServer();
const [ibo, leader, trainee] = await Promise.all(['ibo', 'leader', 'trainee'].map((name) => signIn(name)));
if (!ibo || !leader || !trainee) throw new Error('no demo members');
const dayAgo = (days: number) => wallClock(new Date(Date.now() - days * 86_400_000)).slice(0, 10);
const yesterday = dayAgo(1);
const path = '/ibo/daily_report.php';
const reportOf = async (day: string): Promise<Row | undefined> => (await ibo.get(`${path}?period=${day}`)).data[0];
const report = {
  report_date: yesterday,
  plan_data: { prospect: 4, followUp: 3 },
  actual_data: { prospect: 3, followUp: 2 },
  rituals_data: { sport: true, prayer: true, reading: true },
  social_data: { telegram: true },
  categories: ['HP', 'NBO', 'HP'],
  training_level: 'Green',
  challenges: ' ዝናብ ',
  sales_actual_usd: 12.5,
  points: 7,
};

test('a day has one report, whose score the server works out by itself', async () => {
  await ibo.post(path, { ...report, performance: 100, plan_total: 1, actual_total: 99 });
  expect(await reportOf(yesterday)).toMatchObject({
    ...{ performance: 57, plan_total: 7, actual_total: 5, sales_actual_usd: 12.5, points: 7, challenges: 'ዝናብ' },
    ...{ categories: ['HP', 'NBO'], training_level: 'Green' },
    actual_data: { prospect: 3, invitation: 0, presentation: 0, followUp: 2, enabling: 0, events: 0 },
    rituals_data: { sport: true, prayer: true, mentalBank: false, reading: true, affirmation: false },
  });
  await ibo.post(path, { report_date: yesterday, actual_data: { followUp: 1 } });
  expect(await reportOf(yesterday)).toMatchObject({ performance: 0, actual_total: 1, points: 0, challenges: '' });

  const week: Row[] = (await ibo.get(`${path}?period=week`)).data;
  expect(week.filter((row) => row.report_date === yesterday)).toHaveLength(1);
  expect(week.every((row) => row.report_date > dayAgo(7))).toBe(true);
  expect((await ibo.get(`${path}?month=${yesterday.slice(0, 7)}`)).data).toContain(yesterday);
});

test('reports begin with the day on which a member joined', async () => {
  const newcomer = await signIn('trainee');
  const { joined } = (await database.row(sql`select created_at as joined from members where id = ${ibo.id}`)) as Row;
  const join = (at: string) =>
    database.rows(sql`
    update members set created_at = ${at} where id in (${ibo.id}, ${newcomer.id})`);
  await join(`${yesterday} 00:00+03`);
  expect((await ibo.post(path, report)).status).toBe(200);
  expect(await ibo.post(path, { ...report, report_date: dayAgo(2) })).toMatchObject({
    status: 400,
    message: expect.stringMatching('You joined after this day'),
  });
  await join(`${dayAgo(0)} 00:00+03`);
  expect((await newcomer.post('/trainee/daily_report.php', { report_date: yesterday })).status).toBe(400);
  await join(joined);
});

test.each([
  ['a day to come', { report_date: dayAgo(-1) }, 400],
  ['a day long ago', { report_date: dayAgo(400) }, 400],
  ['fewer than none', { plan_data: { prospect: -4 } }, 400],
  ["a stranger's file", { receipt_url: `/api/v1/files/${'0'.repeat(32)}.png` }, 400],
])('%s is refused', async (_, wrong, status) => {
  expect((await ibo.post(path, { ...report, ...wrong })).status).toBe(status);
});

test('each role has its own form', async () => {
  expect((await trainee.post(path, report)).status).toBe(403);
  expect((await ibo.post('/trainee/daily_report.php', { sport: true })).status).toBe(403);
});

test('who becomes an IBO keeps the days that were sent as a trainee: they are read, and not replaced', async () => {
  const become = (role: string) => database.rows(sql`update members set role = ${role} where id = ${trainee.id}`);
  const stored = () =>
    database.row(
      sql`select form, performance from daily_reports where member_id = ${trainee.id} and day = ${yesterday}`,
    );
  await database.rows(sql`delete from daily_reports where member_id = ${trainee.id}`);
  await trainee.post('/trainee/daily_report.php', { report_date: yesterday, sport: true, prayer: true, reading: true });
  await become('ibo');
  expect((await trainee.get(`${path}?month=${yesterday.slice(0, 7)}`)).data).toEqual([yesterday]);
  expect((await trainee.get(`${path}?period=week`)).data).toMatchObject([
    { form: 'trainee', sport: true, training: false },
  ]);
  expect(await trainee.post(path, report)).toMatchObject({
    status: 409,
    message: expect.stringMatching('former role'),
  });
  expect(await stored()).toEqual({ form: 'trainee', performance: 50 });
  expect((await trainee.post(path, { ...report, report_date: dayAgo(0) })).status).toBe(200);
  await become('trainee');
  expect((await trainee.post('/trainee/daily_report.php', { sport: true })).status).toBe(409);
  await database.rows(sql`delete from daily_reports where member_id = ${trainee.id}`);
  await database.rows(sql`delete from notifications where type = 'trainee_report'`);
});

test('who becomes an IBO in the middle of the day’s report still sends it, but none for the days after', async () => {
  const become = (role: string, since: string) =>
    database.rows(sql`update members set role = ${role}, ibo_since = ${since}::timestamptz where id = ${trainee.id}`);
  const send = () => trainee.post('/trainee/daily_report.php', { sport: true, question: 'How?' });
  await database.rows(sql`delete from daily_reports where member_id = ${trainee.id}`);
  await become('ibo', 'yesterday');
  expect((await send()).status).toBe(403);
  await become('ibo', 'now');
  expect(await send()).toMatchObject({ status: 200, data: { sport: true, question: 'How?' } });
  await become('trainee', 'now');
  await database.rows(sql`delete from daily_reports where member_id = ${trainee.id}`);
  await database.rows(sql`delete from notifications where type = 'trainee_report'`);
});

test('a leader finds a day’s sales and receipt with its report; who is no leader gets no receipt', async () => {
  const stored = '/api/v1/files/x.png';
  await database.rows(sql`
    update daily_reports set receipt_url = ${stored}, sales_actual_usd = 10 where member_id = ${ibo.id} and day = ${yesterday}`);
  const seenBy = async (member: typeof ibo) =>
    (await member.get(`/network/member_reports.php?days=2&user_id=${ibo.id}`)).data.at(-1);
  expect(await seenBy(leader)).toMatchObject({ date: yesterday, sales: 1500, receipt_url: stored });
  expect((await seenBy(ibo)).receipt_url).toBe('');
  await database.rows(sql`update daily_reports set receipt_url = '' where member_id = ${ibo.id}`);
});

test('a receipt stays with its report until it is replaced or removed, and only leaders above read it, too', async () => {
  const upload = async () => {
    const form = new FormData();
    form.append('receipt', new Blob([Buffer.from('89504e470d0a1a0a0000000d49484452', 'hex')]), 'receipt.png');
    const headers = { authorization: `Bearer ${ibo.token}` };
    const answer = await fetch(`${address}/api/v1/ibo/upload_receipt.php`, { method: 'POST', body: form, headers });
    return ((await answer.json()) as Row).url as string;
  };
  const read = async (url: string, { token }: { token: string }) => (await fetch(`${address}${url}?t=${token}`)).status;
  const stored = async (changes: Row) => (await ibo.post(path, { ...report, ...changes })).data.receipt_url;

  const first = await upload();
  expect(await stored({ receipt_url: first })).toBe(first);
  expect(await stored({ receipt_url: '' })).toBe(first);
  const sponsored = await signIn('leader2');
  expect(await Promise.all([ibo, leader, sponsored, trainee].map((who) => read(first, who)))).toEqual([
    200, 200, 404, 404,
  ]);
  const second = await upload();
  expect(await stored({ receipt_url: second })).toBe(second);
  expect(await read(first, ibo)).toBe(404);

  const forgotten = await upload();
  await database.rows(sql`update files set created_at = now() - interval '3 days'`);
  await runDueJobs(database);
  await database.rows(sql`update jobs set due_at = now()`);
  await runDueJobs(database);
  expect([await read(forgotten, ibo), await read(second, ibo)]).toEqual([404, 200]);
  expect(await stored({ receipt_url: '', was: { receipt_url: second } })).toBe('');
  expect(await read(second, ibo)).toBe(404);
});

test('advice speaks of the figures, stays with the day, and goes when they change', async () => {
  const day = dayAgo(40);
  const ask = async (figures: Row, language = 'en') =>
    (await ibo.post('/ibo/ai_advice.php', { report_date: day, ...figures }, language)) as Row;
  const figures = { performance: 57, plan_total: 7, actual_total: 5, sales_target: 50, sales_actual: 12.5 };
  const work = { plan_data: report.plan_data, actual_data: { prospect: 4, followUp: 1 } };
  const { advice, is_ai } = await ask({ ...figures, ...work, challenges: 'ዝናብ', points: 7 });
  expect(is_ai).toBe(false);
  for (const part of ['57%', '5 of the 7', 'Follow-up (1/3)', '$37.5', 'challenge']) expect(advice).toContain(part);
  expect((await ask({})).advice).toContain('Nothing is filled in');
  expect((await ask(figures, 'am')).advice).toContain('ካቀዱት 7 ውስጥ 5');

  await ask({ ...figures, challenges: 'ዝናብ', points: 7 });
  const sent = { ...report, report_date: day, sales_target_usd: 50 };
  expect((await ibo.post(path, sent)).data.ai_advice).toContain('57%');
  expect((await reportOf(day))?.ai_advice).toContain('57%');
  await ask({ ...figures, challenges: 'ዝናብ', points: 7 }, 'om');
  expect((await reportOf(day))?.ai_advice).toBe(''); // not in a language that nobody asked for
  expect((await ibo.post(path, { ...sent, points: 8 })).data.ai_advice).toBe('');
});

test.each([
  [50, { prospect: 3 }, { prospect: 5 }, {}, 'a fair day. You did all that you planned (3). Beyond your plan: 2.'],
  [50, { prospect: 1 }, { prospect: 1 }, {}, 'a fair day. You did all that you planned (1). Rituals'],
  [50, { prospect: 3 }, { events: 4 }, {}, 'a fair day. You did other things than you planned (4). The biggest gap'],
  [
    33,
    { prospect: 3 },
    { prospect: 1, events: 1 },
    {},
    'You did 1 of the 3 things that you planned. Beyond your plan: 1.',
  ],
  [0, { prospect: 1 }, {}, {}, 'Nothing of what you planned is done. The biggest gap: Prospect (0/1).'],
  [0, {}, { prospect: 1 }, {}, 'You worked without a plan (1 done). Begin'],
  [25, {}, {}, {}, 'The score of the day is 25%. What you planned and did is not filled in'],
  [0, {}, {}, { sales_actual: 500 }, 'is not filled in: half of the score comes from it. Sales of the day: $500.'],
  [0, {}, {}, {}, 'Nothing is filled in for this day yet.'],
])('advice is true of a day of %i%% with %j planned and %j done', async (performance, plan, done, more, text) => {
  const sum = (counts: object) => Object.values(counts).reduce((all, count) => all + count, 0);
  const { advice } = await ibo.post(
    '/ibo/ai_advice.php',
    {
      ...{ report_date: dayAgo(41), performance, plan_total: sum(plan), actual_total: sum(done) },
      ...{ plan_data: plan, actual_data: done, ...more },
    },
    'en',
  );
  expect(advice).toContain(text);
  expect(advice).not.toContain('undefined');
});

test("a trainee's report tells the inviter once, and a question reaches the leader, too", async () => {
  await database.rows(sql`delete from daily_reports where member_id = ${trainee.id}`);
  await database.rows(sql`update members set sponsor_id = ${ibo.id} where id = ${trainee.id}`);
  const send = (body: Row) => trainee.post('/trainee/daily_report.php', body);
  const told = async () =>
    database.rows(sql`
      delete from notifications where type = 'trainee_report' returning member_id as to, coalesce(message ->> 'en', message #>> '{}') as text`);
  await send({ report_date: yesterday, sport: true, prayer: true });
  expect(await told()).toEqual([{ to: ibo.id, text: '2 of 6 tasks done.' }]);
  await send({ report_date: yesterday, sport: true, prayer: true, reading: true });
  expect(await told()).toEqual([]);

  const question = 'እንዴት {name}?';
  const { data } = await send({ sport: true, workbook_note: ' ', question });
  expect(data).toMatchObject({ report_date: dayAgo(0), done_count: 1, workbook_note: '', question });
  expect(new Set(await told())).toEqual(new Set([ibo, leader].map(({ id }) => ({ to: id, text: question }))));
  await send({ sport: true, training: true, question });
  expect(await told()).toEqual([]);
  const days: Row[] = (await trainee.get('/trainee/daily_report.php?period=8days')).data;
  expect(days.map((row) => [row.report_date, row.done_count])).toEqual([
    [dayAgo(0), 2],
    [yesterday, 3],
  ]);
  expect((await send({ report_date: dayAgo(2) })).status).toBe(400);
});
