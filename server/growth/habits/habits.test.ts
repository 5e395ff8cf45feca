import { expect, test } from 'vitest';
import type { Row } from '../../core/database';
import { sql } from '../../core/sql';
import { startTestServer } from '../../core/testServer';
import { tellNextMentors } from './habits';

const { database, signIn } = await startTestServer();
const plan = {
  oldHabit: ' Late nights ',
  oldHabitActions: ['Phone away', ' ', ''],
  newHabit: 'Read',
  newHabitActions: [],
};
type Member = Awaited<ReturnType<typeof signIn>>;

/** As if the member had begun so many days earlier, with these answers since: "y", "n", or "." for none. */
async function live(member: Member, answers: string) {
  await member.post('/habits/create.php', plan);
  await database.rows(sql`
    with habit as (
      update habit_challenges set started_on = started_on - ${answers.length}::int
      where id = (select max(id) from habit_challenges where member_id = ${member.id}) returning id, started_on)
    insert into habit_days (challenge_id, day, done)
    select id, started_on + n::int - 1, answer = 'y'
    from habit, string_to_table(${answers}, null) with ordinality a (answer, n) where answer <> '.'`);
}
const figures = async (member: Member) => {
  const { data } = await member.get('/habits/get.php');
  return [data.dayIndex, data.currentStreak, data.bestStreak, data.totalYes, data.totalNo, data.missed];
};

test('a plan begins today, and only today and yesterday can be answered, each once', async () => {
  const ibo = await signIn('ibo');
  expect((await ibo.post('/habits/create.php', { ...plan, newHabit: ' ' })).errors).toHaveProperty('newHabit');
  const { data } = await ibo.post('/habits/create.php', plan);
  expect(data).toMatchObject({
    oldHabit: 'Late nights',
    oldHabitActions: ['Phone away'],
    dayIndex: 1,
    totalDays: 90,
    checkHistory: {},
    lastEncouragement: null,
    leaderReply: null,
  });
  const check = (dayIndex: number, status: string) => ibo.post('/habits/check.php', { dayIndex, status });
  for (const day of [0, 2]) expect((await check(day, 'yes')).status).toBe(409);

  await live(ibo, 'yy..');
  for (const day of [3, 6]) expect((await check(day, 'yes')).status).toBe(409);
  expect((await check(4, 'maybe')).status).toBe(400);
  await check(4, 'no');
  await check(4, 'yes');
  expect((await check(5, 'no')).data).toMatchObject({ currentStreak: 0, bestStreak: 2 });
  expect((await check(5, 'open')).data).toMatchObject({ currentStreak: 1, checkHistory: { 4: 'yes' }, totalNo: 0 });
  expect((await check(5, 'yes')).data).toMatchObject({ checkHistory: { 1: 'yes', 2: 'yes', 4: 'yes', 5: 'yes' } });
  expect(await figures(ibo)).toEqual([5, 2, 2, 4, 0, 1]);

  // Another phone still shows the habit before.
  const next = (await ibo.post('/habits/create.php', plan)).data;
  const late = { habit_id: data.id, dayIndex: 1, status: 'yes' };
  expect(await ibo.post('/habits/check.php', late)).toMatchObject({
    status: 409,
    message: expect.stringMatching('another habit'),
  });
  expect((await ibo.post('/habits/check.php', { ...late, habit_id: next.id })).data.totalYes).toBe(1);
});

test.each([
  // Answers until yesterday; day, streak, best, done, not done, missed.
  ['yyy', [4, 3, 3, 3, 0, 0]],
  ['yyy.', [5, 0, 3, 3, 0, 0]],
  ['yyy..', [6, 0, 3, 3, 0, 1]],
  ['yynyyyy', [8, 4, 4, 6, 1, 0]],
  ['y'.repeat(90), [91, 90, 90, 90, 0, 0]],
  [`${'y'.repeat(89)}....`, [94, 89, 89, 89, 0, 1]],
])('days, streaks and totals are worked out from the answers (%#)', async (answers, expected) => {
  const trainee = await signIn('trainee');
  await live(trainee, answers);
  expect(await figures(trainee)).toEqual(expected);
});

test('a struggle reaches the nearest above who is no trainee, and only they can answer it, once', async () => {
  const [leader, ibo, admin, leader2] = [
    await signIn('leader'),
    await signIn('ibo'),
    await signIn('admin'),
    await signIn('leader2'),
  ];
  await live(ibo, 'yy');
  const text = 'Too tired {name}';
  const sent = await ibo.post('/habits/challenge.php', { challengeText: ` ${text} ` });
  expect(sent).toMatchObject({ mentor_notified: true, data: { dayIndex: 3, leaderReply: null } });
  expect(sent.data.lastEncouragement).toMatch('2 of 3 days');

  const { members, pending } = await leader.get('/habits/team.php');
  const struggle = pending.at(-1);
  expect(struggle).toMatchObject({ name: 'ዳዊት አለሙ', day: 3, habit: 'Read', text });
  const own = { newHabit: 'Read', dayIndex: 3, currentStreak: 2, today: null };
  expect(members.find(({ name }: Row) => name === 'ዳዊት አለሙ')).toMatchObject(own);
  const [notice] = (await leader.get('/notifications/list.php?limit=1')).data;
  expect(notice).toMatchObject({ link_type: 'habit_struggle', message: text, is_read: false });

  // Who stands above the mentor takes over as long as that one is blocked.
  for (const [status, next] of [
    ['blocked', admin],
    ['active', leader],
  ] as const) {
    await database.rows(sql`update members set status = ${status} where id = ${leader.id}`);
    await tellNextMentors(database);
    expect((await next.get('/notifications/list.php?limit=1')).data).toMatchObject([{ message: text, is_read: false }]);
  }

  // Those further up see how the habit goes, and leave the answer to the mentor; other teams see nothing.
  const namesFor = async (member: Member) =>
    (await member.get('/habits/team.php')).members.map(({ name }: Row) => name);
  expect(await namesFor(admin)).toContain('ዳዊት አለሙ');
  expect(await namesFor(leader2)).not.toContain('ዳዊት አለሙ');
  const reply = (member: Member, answer: string) =>
    member.post('/habits/team.php', { action: 'reply', challenge_id: struggle.id, text: answer });
  for (const other of [admin, leader2, ibo]) expect((await reply(other, 'No')).status).toBe(409);
  expect((await reply(leader, ' ')).status).toBe(400);
  await ibo.post('/habits/create.php', plan); // the reply comes when the next habit has begun
  const after = await reply(leader, 'One page');
  expect(after.pending).toHaveLength(pending.length - 1);
  expect((await reply(leader, 'Again')).status).toBe(409);

  expect((await leader.get('/notifications/list.php?limit=1')).data[0].is_read).toBe(true);
  expect((await ibo.get('/notifications/list.php?limit=1')).data).toMatchObject([{ message: 'One page' }]);
  expect((await ibo.get('/habits/get.php')).data.leaderReply).toEqual({
    from: 'ሰላማዊት ተስፋዬ',
    challenge: text,
    text: 'One page',
  });

  expect((await admin.post('/habits/create.php', plan)).status).toBe(200);
  expect(await admin.post('/habits/challenge.php', { challengeText: text })).toMatchObject({ mentor_notified: false });
  expect((await (await signIn('trainee')).get('/habits/team.php')).status).toBe(403);
});
