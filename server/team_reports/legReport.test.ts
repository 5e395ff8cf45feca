import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { expect, test } from 'vitest';
import { prospectBuckets } from '../../common/prospects/buckets';
import { statusWords } from '../../common/prospects/words';
import type { Row } from '../core/database';
import { startOf, today } from '../core/days';
import { settings } from '../core/settings';
import { sql } from '../core/sql';
import { startTestServer } from '../core/testServer';

const { database, signIn } = await startTestServer();
const leader = await signIn('leader');
const ask = (query: string, who = leader): Promise<Row> => who.get(`/network/leg_report.php?${query}`);
const idOf = async (name: string) => (await database.row(sql`select id from members where handle = ${name}`))?.id;

const counted = [
  'members',
  'ibo',
  'trainee',
  'prospects',
  'called_total',
  'joined',
  'reporters_7d',
  'appointments_today',
  'uncalled_over_3d',
  'overdue_followups',
];
const sumOf = (all: Row[], figures: readonly string[] = counted) =>
  Object.fromEntries(figures.map((key) => [key, all.reduce((sum, each) => sum + each[key], 0)]));

test('the figures add up from the members to their leg and to the overview, and are those of the home', async () => {
  const overview = await ask('action=overview');
  expect(overview.totals).toMatchObject(sumOf(overview.legs.map((leg: Row) => leg.stats)));
  const home = (await leader.get('/network/stats.php')).data;
  expect(overview.elsewhere).toBe(home.in_no_leg);
  for (const [place, { leg, name, score, stats, sales, performance }] of overview.legs.entries()) {
    const { members, ibo, trainees, prospects, leg_name } = home.legs[place];
    expect(home.legs[place]).toMatchObject({ sales, performance });
    expect(stats).toMatchObject({ members, ibo, trainee: trainees, prospects });
    expect([name, score > 0]).toEqual([leg_name, true]);
    const report = await ask(`action=leg&leg=${leg}`);
    expect(report.stats).toEqual(stats);
    expect(stats).toMatchObject(sumOf(report.members.map((member: Row) => member.stats)));
    expect(report.prospects).toHaveLength(Math.min(300, stats.prospects));
  }
  // Who let a call slip stands before who lets prospects wait.
  const begun = overview.legs.map((leg: Row) =>
    leg.look_after.map((member: Row) => (member.call_for ? 'call' : 'help')),
  );
  expect(begun).toEqual(begun.map((reasons: string[]) => reasons.toSorted()));
  expect(begun.flat()).toContain('call');
  expect(begun.flat()).toContain('help');
  const scores = overview.legs.map((leg: Row) => leg.score);
  expect(overview.legs[overview.strongest - 1].score).toBe(Math.max(...scores));
  expect(overview.legs[overview.weakest - 1].score).toBe(Math.min(...scores));
});

test('the lists of a leg and of a team come a page at a time, each member below the sponsor', async () => {
  const { id } = (await database.row(sql`select id from members where handle = 'ibo'`)) as Row;
  for (const [whose, long, members, top] of [
    ['leg=1', 'action=leg&leg=1', 'members', 1],
    [`user_id=${id}`, `action=member&user_id=${id}`, 'team', 2],
  ] as const) {
    const whole = await ask(long);
    const brief = await ask(`${long}&brief=1`);
    expect([brief.members, brief.team, brief.prospects]).toEqual([undefined, undefined, undefined]);
    expect(whole).toMatchObject(brief);

    const listed: Row[] = [];
    for (let total = 1; listed.length < total; ) {
      const page = await ask(`action=members&${whose}&limit=2&offset=${listed.length}`);
      listed.push(...page.data);
      total = page.total;
    }
    expect(listed.map((each) => each.user_id).sort()).toEqual(whole[members].map((each: Row) => each.user_id).sort());
    for (const [row, { place, ...member }] of listed.entries()) {
      expect(whole[members]).toContainEqual(member);
      expect(place).toBe(member.depth - top);
      const above = listed.slice(0, row).findLast((each) => each.place < place);
      if (place) expect(above?.user_id).toBe(member.sponsor_user_id);
    }
    const due = await ask(`action=members&${whose}&call=1`);
    expect(due.total).toBe(whole.to_call_total);
    if (due.total)
      expect(due.data.slice(0, 3).map((each: Row) => each.user_id)).toEqual(
        whole.to_call.map((each: Row) => each.user_id),
      );

    const { by_status, owners } = await ask(`action=prospects&${whose}&team=1&choices=1`);
    const sum = sumOf(
      whole[members].map((each: Row) => each.stats.by_status),
      prospectBuckets,
    );
    expect(by_status).toEqual(sum);
    expect(owners).toHaveLength(whole[members].filter((each: Row) => each.stats.prospects).length);
  }
});

test('a call that a member makes moves the same figure wherever somebody above looks', async () => {
  const ibo = await signIn('ibo');
  const [iboId, leaderId] = [await idOf('ibo'), await idOf('leader')];
  const created = await ibo.post('/prospect/create.php', {
    full_name: 'Wubit Just Met',
    phone: '0911 77 66 55',
    appointment_date: new Date(Date.now() + 86_400_000).toISOString(),
  });
  await database.rows(sql`update prospects set created_at = now() - interval '4 days' where id = ${created.data.id}`);
  const admin = await signIn('admin');
  const figures = async () => {
    const stats = [
      (await ask('action=overview')).totals,
      (await ask('action=overview')).legs[0].stats,
      (await ask('action=leg&leg=1')).stats,
      (await ask(`action=member&user_id=${iboId}`)).member.stats,
      (await ask(`action=member&user_id=${leaderId}`, admin)).team_stats,
    ];
    return stats.map((each) => [each.by_status.new, each.uncalled_over_3d, each.called_total]);
  };
  const before = await figures();
  const listed = async () => (await ask('action=prospects&leg=1&search=wubit')).prospects[0];
  expect(await listed()).toMatchObject({ bucket: 'new', called: false, owner_id: iboId, appt_upcoming: true });
  await ibo.post('/prospect/activity.php', { action: 'contact', id: created.data.id, channel: 'call' });
  expect(await figures()).toEqual(before.map(([fresh, late, called]) => [fresh - 1, late - 1, called + 1]));
  expect(await listed()).toMatchObject({ bucket: 'called', called: true });
});

test('for leaders an appointment is one of today until midnight; the member’s own list goes by the minute', async () => {
  const leader2 = await signIn('leader2');
  const begun = sql`(select ${startOf(today)})`;
  await database.rows(sql`delete from prospects where owner_id = ${leader2.id}`);
  await database.rows(sql`
    insert into prospects (owner_id, full_name, next_at) values
      (${leader2.id}, 'Today', ${begun}), (${leader2.id}, 'Yesterday', ${begun} - interval '1 minute')`);
  const { member, prospects } = await ask(`action=member&user_id=${leader2.id}`, leader2);
  expect(member.stats).toMatchObject({ appointments_today: 1, overdue_followups: 1 });
  expect(prospects.map((each: Row) => [each.full_name, each.appt_upcoming])).toEqual([
    ['Today', true],
    ['Yesterday', false],
  ]);
  expect((await leader2.get('/prospect/activity.php?action=today')).overdue).toHaveLength(2);
});

test('nobody reads the report of a stranger, a leader above or a leg that is none', async () => {
  const leader2 = await signIn('leader2');
  const [iboId, leaderId] = [await idOf('ibo'), await idOf('leader')];
  for (const action of ['member', 'members', 'prospects', 'ai&scope=member']) {
    expect([action, (await ask(`action=${action}&user_id=${iboId}`, leader2)).status]).toEqual([action, 403]);
    expect((await ask(`action=${action}&user_id=${leaderId}`, await signIn('ibo'))).status).toBe(403);
  }
  for (const leg of ['', '0', '6', 'x']) expect((await ask(`action=leg&leg=${leg}`)).status).toBe(400);
  // An owner only chooses among what may be read anyway.
  expect((await ask(`action=prospects&leg=1&owner_id=${iboId}`, leader2)).prospects).toEqual([]);
});

test('every status is counted in one group, and each group lists what it counts', async () => {
  const id = await idOf('leader2');
  const leader2 = await signIn('leader2');
  await database.rows(sql`delete from prospects where owner_id = ${id}`);
  await database.rows(sql`
    insert into prospects (owner_id, full_name, status, contact_count, reached)
    select ${id}, status, status, count, reached from unnest(${Object.keys(statusWords)}::text[]) status,
      generate_series(0, 1) count, unnest(array['', status]) reached`);
  const { member, prospects } = await ask(`action=member&user_id=${id}`, leader2);
  expect(prospects).toHaveLength(4 * Object.keys(statusWords).length);
  expect(sumOf([member.stats], ['prospects'])).toEqual({ prospects: prospects.length });
  for (const bucket of prospectBuckets) {
    const inBucket = prospects.filter((each: Row) => each.bucket === bucket);
    expect([bucket, member.stats.by_status[bucket]]).toEqual([bucket, inBucket.length]);
    const { total } = await ask(`action=prospects&user_id=${id}&bucket=${bucket}`, leader2);
    expect([bucket, total]).toEqual([bucket, inBucket.length]);
  }
});

test('advice speaks of the figures beside it, and says truthfully who wrote it', async () => {
  const { totals, to_call, to_call_total, advice: atHand } = await ask('action=overview');
  const { advice, is_ai } = await ask('action=ai&scope=all');
  expect(atHand).toBe(advice);
  expect(is_ai).toBe(false);
  expect(advice).toContain(`${totals.reporters_7d} of ${totals.rated}`);
  expect(advice).toContain(`Late follow-ups: ${totals.overdue_followups}`);
  expect(advice).toContain(`${to_call[0].full_name}, `);
  expect(to_call_total).toBeGreaterThanOrEqual(to_call.length);
  // Whoever is named for the most has more than anybody else.
  for (const leg of [1, 2, 3, 4]) {
    const report = await ask(`action=leg&leg=${leg}`);
    const late = report.members.map((member: Row) => member.stats.overdue_followups);
    const most = Math.max(...late);
    const [, named] = /Late follow-ups: \d+, most with .* \((\d+)\)/.exec(report.advice) ?? [];
    expect(named).toBe(late.filter((count: number) => count === most).length > 1 ? undefined : String(most));
    expect(report.to_call.length).toBeGreaterThan(0);
  }

  const told: string[] = [];
  const model = createServer(async (request, response) => {
    let asked = '';
    for await (const part of request) asked += part;
    told.push(asked);
    response.end(JSON.stringify({ choices: [{ message: { content: `{"advice": "Call ${told.length}"}` } }] }));
  });
  await new Promise<void>((done) => void model.listen(0, '127.0.0.1', done));
  Object.assign(settings, { aiUrl: `http://127.0.0.1:${(model.address() as AddressInfo).port}`, aiKey: 'key' });
  const written = async (query: string) => {
    const { advice, is_ai } = await ask(`action=ai&scope=leg&leg=2${query}`);
    return [advice, is_ai];
  };
  expect(await written('')).toEqual(['Call 1', true]);
  expect(await written('')).toEqual(['Call 1', true]);
  expect(await written('&refresh=1')).toEqual(['Call 2', true]);
  await database.rows(sql`
    update prospects set contact_count = 1, next_at = null where owner_id in (
      select id from members where upline @> array[${await idOf('leader')}::int])`);
  expect(await written('')).toEqual(['Call 3', true]);
  Object.assign(settings, { aiUrl: '', aiKey: '' });
  model.close();
});
