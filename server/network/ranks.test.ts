import { expect, test } from 'vitest';
import type { Row } from '../core/database';
import { today } from '../core/days';
import { runDueJobs } from '../core/jobs';
import { addMember } from '../core/members';
import { sql } from '../core/sql';
import { startTestServer } from '../core/testServer';

const { address, database, signIn } = await startTestServer();
const [admin, leader, leader2, ibo] = await Promise.all(['admin', 'leader', 'leader2', 'ibo'].map(signIn));
type Member = Awaited<ReturnType<typeof signIn>>;
if (!admin || !leader || !leader2 || !ibo) throw new Error('Nobody is there');

const rankOf = (member: Member): Promise<Row> => member.get('/rank/me.php');
const newest = async (member: Member) => (await member.get('/notifications/list.php?limit=1')).data[0];
const place = (member: Member, user_id: number, leg: string) =>
  member.post('/rank/me.php', { action: 'assign_leg', user_id, leg });
let joined = 0;
const join = (sponsor_id: number, leg?: number, role = 'ibo') =>
  database.transaction((db) =>
    addMember(db, { full_name: 'New', email: `joined${++joined}@example.org`, password: '', role, sponsor_id, leg }),
  );
/** They send the reports of so many days, each on its day. */
const report = (ids: number[], days = 3) =>
  database.rows(sql`
    insert into daily_reports (member_id, day, form, created_at)
    select id, ${today} - n, 'ibo', now() - n * interval '1 day' from unnest(${ids}::int[]) id, generate_series(0, ${days - 1}::int) n
    on conflict do nothing`);

test('a recruit moves with the whole branch; the leg, the ladder and the leader’s home follow at once, and the IBO is told', async () => {
  const homeLeg = async (member: Member, leg: number) => (await member.get('/network/stats.php')).data.legs[leg - 1];
  const before = await rankOf(ibo);
  expect(before).toMatchObject({ rank: { level: 1 }, next: { level: 2, need_level: 1, legs_done: 3 } });
  expect(before.legs[3]).toMatchObject({ leg: 'D', count: 0, best: 0, best_rank: null });
  const recruit = before.recruits.find((each: Row) => !each.leg);
  const below = await join(recruit.id, 2);
  await report([recruit.id]);

  expect((await place(ibo, recruit.id, 'D')).success).toBe(true);
  const after = await rankOf(ibo);
  expect(after).toMatchObject({ rank: { level: 2, name: 'Builder' }, next: { level: 3, need_level: 2, legs_done: 0 } });
  expect(after.legs[3]).toMatchObject({ count: 2, best: 1 });
  expect(after.recruits.find((each: Row) => each.id === recruit.id)).toMatchObject({ leg: 'D', team_size: 1 });
  expect(await newest(ibo)).toMatchObject({
    notification_type: 'rank',
    title: '🏆 Congratulations! You are now 🧱 Builder.',
  });
  expect(await homeLeg(ibo, 4)).toMatchObject({ ibo: 2 });
  expect((await homeLeg(leader, 1)).rank).toBe('🧱 Builder');
  expect((await rankOf(leader)).legs[0]).toMatchObject({ best: 2, count: (await homeLeg(leader, 1)).ibo });

  // Moved again, the leg is empty and the rank stays.
  await place(ibo, recruit.id, 'A');
  const moved = await rankOf(ibo);
  expect(moved).toMatchObject({
    rank: { level: 2 },
    legs: [{ count: before.legs[0].count + 2 }, {}, {}, { count: 0 }],
  });
  expect((await database.row(sql`select legs from members where id = ${below}`))?.legs).toEqual([1, 1, 1, 2]);
});

test('only an own IBO is placed, and a leader’s legs come from the links', async () => {
  const someone = (await rankOf(leader)).recruits.find((each: Row) => each.id !== ibo.id);
  const grandchild = await join((await rankOf(ibo)).recruits[0].id, 1);
  const trainee = await join(ibo.id, 5, 'trainee');
  for (const id of [someone.id, grandchild, trainee, ibo.id, 0]) expect((await place(ibo, id, 'B')).status).toBe(403);
  expect((await place(ibo, grandchild, 'E')).status).toBe(400);
  expect((await rankOf(leader)).recruits_locked).toBe(true);
  expect((await place(leader, someone.id, 'A')).status).toBe(403);

  // Whoever has become an IBO in the hub is placed by hand; until then every list says that they stand in no leg.
  const places = async (id: number) => {
    const { in_no_leg, to_place } = (await leader.get('/network/stats.php')).data;
    const [{ leg_number }] = (await leader.get(`/network/members.php?user_id=${id}`)).data;
    return { in_no_leg, to_place, leg_number };
  };
  expect(await places(someone.id)).toMatchObject({ in_no_leg: 0, to_place: false });
  const newcomer = await join(leader.id, 5);
  expect(await places(newcomer)).toEqual({ in_no_leg: 1, to_place: true, leg_number: 0 });
  const { recruits, recruits_locked } = await rankOf(leader);
  expect([recruits_locked, recruits[0]]).toMatchObject([false, { id: newcomer, leg: '', locked: false }]);
  expect(recruits.find((each: Row) => each.id === someone.id)).toMatchObject({ locked: true });
  expect((await place(leader, newcomer, 'A')).status).toBe(200);
  expect(await places(newcomer)).toEqual({ in_no_leg: 0, to_place: false, leg_number: 1 });
  expect((await rankOf(leader)).recruits_locked).toBe(true);
});

test('whoever begins or becomes active lifts all those above who have earned it; nobody rises on sign-ups alone', async () => {
  const top = await join(leader2.id, 1);
  const heads = await Promise.all([1, 2, 3, 4].map((leg) => join(top, leg)));
  const people = [top, ...heads];
  const levels = async () =>
    (
      await database.row(sql`
        select array_agg(rank_level order by array_position(${people}::int[], id)) as levels
        from members where id = any (${people}::int[])`)
    )?.levels;
  await report(heads, 2);
  // A month that is written in one evening is no beginning.
  await database.rows(sql`
    insert into daily_reports (member_id, day, form) select id, ${today} - n, 'ibo' from unnest(${heads}::int[]) id, generate_series(2, 30) n`);
  expect(await levels()).toEqual([1, 1, 1, 1, 1]);
  await database.rows(sql`delete from daily_reports where member_id = any (${heads}::int[])`);
  await report(heads);
  expect(await levels()).toEqual([2, 1, 1, 1, 1]);
  const others: number[] = [];
  for (const head of heads)
    for (const leg of [1, 2, 3, 4]) if (head !== heads[3] || leg < 4) others.push(await join(head, leg));
  expect(await levels()).toEqual([2, 1, 1, 1, 1]);
  await report(others);
  expect(await levels()).toEqual([2, 2, 2, 2, 1]);
  const late = await join(heads[3] as number, undefined);
  await report([late]);
  await database.rows(sql`update members set status = 'pending' where id = ${late}`);
  await database.rows(sql`update members set leg = 4, legs = legs[:3] || 4 where id = ${late}`);
  expect(await levels()).toEqual([2, 2, 2, 2, 1]);
  await database.rows(sql`update members set status = 'active' where id = ${late}`);
  expect(await levels()).toEqual([3, 2, 2, 2, 2]);

  await runDueJobs(database);
  await database.rows(sql`update jobs set due_at = now() where name = 'tell who has risen'`);
  await runDueJobs(database);
  const told = await database.rows(sql`select title ->> 'en' as title from notifications where member_id = ${top}`);
  expect(told).toEqual([{ title: '🏆 Congratulations! You are now ⭐ Star.' }]);
});

async function ask(member: Member, rank_id: number, ago = 0): Promise<Row> {
  const body = new FormData();
  body.set('ago', String(ago));
  body.set('rank_id', String(rank_id));
  body.set('proof', new File([Buffer.from('ffd8ffe000104a46494600010100', 'hex')], 'proof.jpg'));
  const headers = { authorization: `Bearer ${member.token}` };
  return (await fetch(`${address}/api/v1/rank/company.php`, { method: 'POST', headers, body })).json() as Promise<Row>;
}
const waiting = async (member: Member): Promise<Row> => {
  const { items, pending_count } = await member.get('/rank/requests.php');
  expect(items).toHaveLength(pending_count);
  expect((await rankOf(member)).review_count).toBe(pending_count);
  return { items, pending_count, of: (id: string) => items.find((item: Row) => item.new.code === id) };
};
const decide = (member: Member, id: number, decision: string, note = '') =>
  member.post('/rank/requests.php', { id, decision, note });
const mayOpen = async (member: Member, image: string) =>
  (await fetch(address + image, { headers: { authorization: `Bearer ${member.token}` } })).ok;

test('a company rank is decided once, by the nearest leader above; another request takes the waiting one’s place', async () => {
  const before = (await waiting(leader)).pending_count;
  expect(await ask(ibo, 7)).toMatchObject({ success: true, pending: true });
  const first = (await waiting(leader)).of('CA');
  expect(await newest(leader)).toMatchObject({ title: '🏢 ዳዊት አለሙ asks for the rank CA', link_type: 'rank_request' });
  await Promise.all([ask(ibo, 8), ask(ibo, 8)]);
  expect(await ask(ibo, 6, 3600)).toMatchObject({ success: true }); // an older one, which comes late
  const { pending_count, of } = await waiting(leader);
  expect([pending_count, of('CA'), of('GEB')]).toEqual([before + 1, undefined, undefined]);
  const { id, image } = of('AL');
  expect(await Promise.all([leader, ibo, leader2, admin].map((member) => mayOpen(member, image)))).toEqual([
    true,
    true,
    false,
    false,
  ]);
  expect(await mayOpen(ibo, first.image)).toBe(false);

  for (const [member, request] of [
    [leader, first.id],
    [leader2, id],
    [admin, id],
    [ibo, id],
  ] as const)
    expect((await decide(member, request, 'approve')).status).toBe(409);
  const answers = await Promise.all([decide(leader, id, 'approve'), decide(leader, id, 'reject', 'No')]);
  expect(answers.map((answer) => answer.status).sort()).toEqual([200, 409]);
  const approved = answers[0]?.status === 200;
  expect((await rankOf(ibo)).company.code).toBe(approved ? 'AL' : 'NTB');
  expect((await newest(ibo)).title).toContain(approved ? 'was approved: AL' : 'not approved: AL');
  expect((await waiting(leader)).pending_count).toBe(before);
  // Nothing is left to look at for what was decided or replaced.
  const unread: Row[] = (await leader.get('/notifications/list.php?unread_only=1')).data;
  expect(unread.filter((notice) => notice.title.includes('ዳዊት አለሙ asks'))).toEqual([]);
  const [last] = (await leader.get('/rank/requests.php?tab=done')).items;
  expect(last).toMatchObject({ id, status: approved ? 'approved' : 'rejected', reviewer: 'ሰላማዊት ተስፋዬ' });

  await ask(ibo, 6);
  const dark = (await waiting(leader)).of('GEB');
  // The first answer was lost, and the reason put right: it is told once, in the last words.
  for (const note of ['Too drak', 'Too dark', 'Too dark'])
    expect(await decide(leader, dark.id, 'reject', note)).toMatchObject({ success: true });
  const told: Row[] = (await ibo.get('/notifications/list.php')).data;
  const refusals = told.filter(({ title }) => title.includes('not approved: GEB'));
  expect(refusals).toMatchObject([{ message: 'Too dark' }]);
  // Who no longer leads has no more to say about it.
  await database.rows(sql`update members set role = 'ibo' where id = ${leader.id}`);
  expect((await decide(leader, dark.id, 'reject', 'Still mine')).status).toBe(409);
  await database.rows(sql`update members set role = 'leader' where id = ${leader.id}`);
  expect(await rankOf(ibo)).toMatchObject({
    company_pending: null,
    company_rejected: { rank: { code: 'GEB' }, note: 'Too dark' },
  });
  await ask(ibo, 6);
  const again = (await waiting(leader)).of('GEB');
  await decide(leader, again.id, 'approve');
  expect(await rankOf(ibo)).toMatchObject({
    company: { code: 'GEB' },
    company_proof: { image: again.image },
    company_rejected: null,
  });
});

test('without an active leader above, the super admin decides; the own rank at once', async () => {
  await ask(ibo, 5);
  await database.rows(sql`update members set status = 'blocked' where id = ${leader.id}`);
  await runDueJobs(database);
  await database.rows(sql`update jobs set due_at = now() where name = 'tell who decides on ranks now'`);
  await runDueJobs(database);
  expect((await newest(admin)).title).toMatch('asks for the rank');
  const request = (await waiting(admin)).of('IBB');
  const isRead = sql`
    select is_read from notifications
    where member_id = ${leader.id} and type = 'rank_request' and link_id = ${request.id}`;
  expect(await database.row(isRead)).toEqual({ is_read: true });
  expect((await decide(admin, request.id, 'approve')).success).toBe(true);
  expect(await ask(admin, 8)).toMatchObject({ success: true, pending: false });
  expect((await rankOf(admin)).company.code).toBe('AL');
});
