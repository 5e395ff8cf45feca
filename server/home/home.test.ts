/*
 * Tests the overviews, content access, applause, rankings, invitation pages and the way to the
 * training platform through a running test server. One server, one database and five signed-in
 * members serve all tests. The tests run in order, and what one writes stays for the next unless
 * it is put back, so several restore roles or dates at their end. Most act through the HTTP calls
 * and reach into the database only to move time or to make states that would take days to arise.
 */
import { expect, test } from 'vitest';
import { dayOf } from '../../common/clock';
import type { Row } from '../core/database';
import { startOf, today } from '../core/days';
import { addMember } from '../core/members';
import { settings } from '../core/settings';
import { sql } from '../core/sql';
import { startTestServer } from '../core/testServer';
import { ranking } from './recognition';

/**
 * Started once for all the tests below, together with its demo data; `database` is the one the
 * server answers from, so direct changes show in the next call.
 */
const { address, database, signIn } = await startTestServer();
const admin = await signIn('admin');
const leader = await signIn('leader');
const leader2 = await signIn('leader2');
const ibo = await signIn('ibo');
const trainee = await signIn('trainee');
type Member = Awaited<ReturnType<typeof signIn>>;

/**
 * An empty list gives 0, which legs without anybody need.
 */
const sum = (rows: Row[], key: string) => rows.reduce((total, row) => total + row[key], 0);

/** All the counts that one member sees of the same people. */
async function counts(member: Member) {
  // The same people are counted three ways: by the totals of the statistics, by the plain list of
  // active members, and by the legs. Each way is brought to the same shape so that the test can
  // compare them whole.
  const stats = (await member.get('/network/stats.php')).data;
  // The caller is not among these rows, which is why the caller's own prospects are added to their
  // sum further down.
  const rows: Row[] = (await member.get('/network/members.php?role=all&status=active')).data;
  // The legs hold only those who have a place in one, so this wider list is needed to find active
  // members without a leg letter.
  const all: Row[] = (await member.get('/network/members.php?role=all&status=all&include_downline=1')).data;
  // In the hub, or in none yet.
  const beside = all.filter((row) => row.status === 'active' && !row.leg_char);
  // The totals include what the caller has listed, but neither the rows nor the legs do; without
  // this both sums would fall short.
  const own = await database.row(sql`select count(*)::int as prospects from prospects where owner_id = ${member.id}`);
  const of = (role: string) => rows.filter((row) => row.role === role).length;
  // `members` is a difference and not a count: those in legs plus those beside them, less the rows
  // of the list. It is 0 when nobody is missing or counted twice.
  return {
    stats: { ibo: stats.total_ibo, trainee: stats.total_trainee, prospects: stats.total_prospect },
    rows: { ibo: of('ibo'), trainee: of('trainee'), prospects: sum(rows, 'prospects') + own?.prospects },
    legs: {
      ibo: sum(stats.legs, 'ibo') + beside.filter((row) => row.role === 'ibo').length,
      trainee: sum(stats.legs, 'trainees') + beside.filter((row) => row.role === 'trainee').length,
      prospects: sum(stats.legs, 'prospects') + sum(beside, 'prospects') + own?.prospects,
    },
    members: sum(stats.legs, 'members') + beside.length - rows.length,
  };
}

test('totals, legs, members and the admin overview count the same people, and follow who joins and reports', async () => {
  // From the admin down to a trainee, so that the counts are compared at the top, in the middle
  // and where there is no team.
  for (const member of [leader, leader2, ibo, trainee, admin]) {
    const seen = await counts(member);
    expect(seen.rows).toEqual(seen.stats);
    expect(seen.legs).toEqual(seen.stats);
    expect(seen.members).toBe(0);
    // The admin overview is for leaders and refuses these two, so only the first three comparisons
    // hold for them.
    if (member === ibo || member === trainee) continue;
    const overview = await member.get('/admin/overview.php');
    const { ibos, trainees, prospects } = overview.counts;
    // These are the `counts` of the overview, which cover everybody active; those under `today`
    // leave out members who are not rated yet.
    expect({ ibo: ibos, trainee: trainees, prospects }).toEqual(seen.stats);
    expect(overview.members).toHaveLength(overview.today.members);
    // The last day of the trend is today. It counts the reports of all, while `ibo_reports` counts
    // only rated members, so the trend may be higher but not lower.
    expect(overview.trend.at(-1).ibo).toBeGreaterThanOrEqual(overview.today.ibo_reports);
  }

  const before = (await leader.get('/network/stats.php')).data;
  // Joins below `ibo`, who stands in the first leg of `leader`. The 4 is the place under the
  // sponsor; seen from `leader` the new member belongs to leg A.
  const id = await addMember(database, {
    full_name: 'አዲስ አባል',
    email: 'new@example.org',
    password: 'x',
    role: 'ibo',
    sponsor_id: ibo.id,
    leg: 4,
  });
  // Written straight into the table, with 20 dollars of sales that the statistics must show
  // converted.
  await database.rows(sql`
    insert into daily_reports (member_id, day, form, performance, sales_actual_usd) values (${id}, ${today}, 'ibo', 80, 20)`);
  const after = (await leader.get('/network/stats.php')).data;
  expect(after.total_ibo).toBe(before.total_ibo + 1);
  expect(after.legs[0].members).toBe(before.legs[0].members + 1);
  // Sales are told at 150 to the dollar: 20 * 150 = 3000, the same figure that the member's row
  // shows below.
  expect(after.total_sales).toBe(before.total_sales + 20 * 150);
  const row = (await leader.get('/network/members.php?role=all&status=active')).data.find(
    (each: Row) => each.user_id === id,
  );
  expect(row).toMatchObject({ leg_char: 'A', sponsor_id: ibo.id, performance: 80, sales: 3000, prospects: 0 });

  // In no average for the first days, however they begin; afterwards who does nothing counts.
  const averages = async () => {
    // Six averages from three different calls, in a fixed order, so that one comparison covers
    // every place that shows an average.
    const { scores, legs } = (await leader.get('/network/stats.php')).data;
    const { today } = await leader.get('/admin/overview.php');
    const { stats, performance } = (await leader.get('/network/leg_report.php?action=overview')).legs[0];
    return [scores.health, legs[0].performance, legs[0].reports, today.ibo_compliance, performance, stats.report_rate];
  };
  // The member with the report of 80 goes first, so that the settled averages are those of the old
  // team alone.
  await database.rows(sql`delete from members where id = ${id}`);
  const settled = await averages();
  const newcomer = { full_name: 'N', password: '', role: 'ibo', sponsor_id: ibo.id, leg: 4 };
  // Nine idle members are enough to move an average if they counted. Each needs an address of its
  // own, while the shared name lets one statement age them and another remove them.
  for (let n = 0; n < 9; n++) await addMember(database, { ...newcomer, email: `n${n}@example.org` });
  expect(await averages()).toEqual(settled);
  await database.rows(sql`update members set created_at = now() - interval '3 days' where full_name = 'N'`);
  // Now each of the six must fall, for nine members without a report are rated. The message is the
  // position in the list, which tells which average failed.
  for (const [place, average] of (await averages()).entries()) expect(average, `${place}`).toBeLessThan(settled[place]);
  await database.rows(sql`delete from members where full_name = 'N'`);
});

test('a team of newcomers alone has no average yet, which is not 0', async () => {
  // `upline` holds the ids of those above a member, so this reaches everybody below `leader2` at
  // any depth and makes them all newcomers.
  await database.rows(sql`update members set created_at = now() where upline @> array[${leader2.id}::int]`);
  const { scores, legs } = (await leader2.get('/network/stats.php')).data;
  // The members are still counted; only the averages are null. A 0 here would read as a team that
  // does nothing.
  expect(scores).toMatchObject({ activity: null, health: null, members: 5 });
  expect(legs[0]).toMatchObject({ members: 1, performance: null, progress: null });
  // With no leg that has an average there is none to name, and 0 stands for that.
  expect(await leader2.get('/network/leg_report.php?action=overview')).toMatchObject({ strongest: 0, weakest: 0 });
  expect((await leader2.get('/trainee/my_trainees.php')).summary).toMatchObject({ total: 1, avg_30: null });
  // Puts the team back among the rated for the tests that follow.
  await database.rows(sql`
    update members set created_at = now() - interval '40 days' where upline @> array[${leader2.id}::int]`);
});

test('members read the figures of their own team and nobody else’s', async () => {
  const ids = async (member: Member) =>
    (await member.get('/network/members.php')).data.map((row: Row) => row.user_id as number);
  const theirs = await ids(leader2);
  // The two leaders stand in separate branches, so no id may appear in both lists.
  expect((await ids(leader)).filter((id: number) => theirs.includes(id))).toEqual([]);
  expect(await ids(trainee)).toEqual([]);

  // The same address is asked by the leader above the trainee and by one from another branch; only
  // who asks differs.
  const reports = `/trainee/daily_report.php?period=month&trainee_id=${trainee.id}`;
  expect((await leader.get(reports)).data.length).toBeGreaterThan(20);
  expect((await leader2.get(reports)).status).toBe(403);
  expect((await ibo.get('/admin/overview.php')).status).toBe(403);
  // Reports are checked by their owners: each must be among the members that `leader2` may list.
  const owners = new Set(
    (await leader2.get('/network/member_reports.php?days=30')).data.map((row: Row) => row.user_id),
  );
  expect([...owners].every((id) => theirs.includes(id as number))).toBe(true);
});

test('a leader asks for an area, the super admin decides and can take it back', async () => {
  const path = '/content_access/index.php';
  const ask = (member: Member, note = '') => member.post(path, { action: 'request', area: 'docs', note });
  // The request decided on is always that of `leader`, whoever decides, so the same helper serves
  // for the refusals below.
  const decide = (member: Member, approve: boolean) =>
    member.post(path, { action: 'decide', area: 'docs', leader_id: leader.id, approve });
  const card = async () => (await leader.get(path)).areas.docs;
  // Undefined when the request is not in the queue, which the test uses to see that it left.
  const waiting = async () =>
    (await admin.get(`${path}?action=pending`)).items.find(
      (item: Row) => item.leader_id === leader.id && item.area === 'docs',
    );
  // The number on the admin's overview. It has to follow the queue, since both use the same
  // condition.
  const pending = async () => (await admin.get('/admin/overview.php')).pending.access;

  // The demo data already has open requests, so the number is compared with this and not with 0.
  const before = await pending();
  expect(await card()).toBe('none');
  // Without a request there is nothing to approve: the super admin cannot open an area that nobody
  // asked for.
  expect((await decide(admin, true)).status).toBe(404);
  // The first answer was lost, and the note was put right; asked once more from a place without one, it stays.
  for (const note of ['ለቡድን', 'ለቡድኔ', '']) expect((await ask(leader, note)).status).toBe('requested');
  expect(await waiting()).toMatchObject({ leader_name: 'ሰላማዊት ተስፋዬ', note: 'ለቡድኔ', status: 'requested' });
  // Three calls made one request, because a leader has one row for each area.
  expect(await pending()).toBe(before + 1);
  // Who leads no more waits for nothing.
  await database.rows(sql`update members set role = 'ibo' where id = ${leader.id}`);
  // The row is still 'requested' in the table, but neither the number nor the queue shows it while
  // its owner is no leader.
  expect([await pending(), await waiting()]).toEqual([before, undefined]);
  // The role comes back and with it the waiting request, which the next steps need.
  await database.rows(sql`update members set role = 'leader' where id = ${leader.id}`);

  // `leader` is among them: who asks cannot approve the own request.
  for (const other of [leader, leader2, ibo]) expect((await decide(other, true)).status).toBe(403);
  expect((await leader.get(`${path}?action=all`)).status).toBe(403);
  expect((await ask(ibo)).status).toBe(403);
  // None of the refused calls above has changed the state.
  expect(await card()).toBe('requested');

  await decide(admin, true);
  expect([await card(), await waiting()]).toEqual(['approved', undefined]);
  // Asking again does not put an approved area back into the queue; only a rejected or revoked one
  // is opened anew.
  expect((await ask(leader)).status).toBe('approved');
  // Who leads below has it with the whole team, and needs not ask.
  const below = async () => (await ibo.get(path)).areas.docs;
  // `ibo` stands below `leader` and becomes a leader without a request of their own.
  await database.rows(sql`update members set role = 'leader' where id = ${ibo.id}`);
  expect(await below()).toBe('approved');
  // A no to an approved area revokes it; the same no to an open request, four lines on, rejects
  // it.
  await decide(admin, false);
  // The leader's row remains and says 'revoked', while the one below never had a row and falls
  // back to 'none'.
  expect([await card(), await below()]).toEqual(['revoked', 'none']);
  await database.rows(sql`update members set role = 'ibo' where id = ${ibo.id}`);
  // From 'revoked' this makes an open request again, without which the next decision would have
  // nothing to reject.
  await ask(leader);
  await decide(admin, false);
  expect(await card()).toBe('rejected');

  // The newest stands first, so the three decisions read backwards.
  const told = (await leader.get('/notifications/list.php?limit=3')).data.map((notice: Row) => notice.title);
  expect(told).toEqual([
    '❌ Your request was not approved: Documents',
    '⚠️ Access was withdrawn: Documents',
    '✅ Your request was approved: Documents',
  ]);
});

test('one applaud a day counts from each member', async () => {
  const applaud = (member: Member) => member.post('/recognition/applaud.php', { recipient_id: trainee.id });
  const first = await applaud(leader);
  expect(first).toMatchObject({ success: true, is_new: true });
  // A second applaud on the same day succeeds without counting: the total stays as it was.
  expect(await applaud(leader)).toMatchObject({ is_new: false, total_applauds: first.total_applauds });
  expect(await applaud(ibo)).toMatchObject({ is_new: true, total_applauds: first.total_applauds + 1 });
  const told = (await trainee.get('/notifications/list.php')).data.filter(
    ({ link_type }: Row) => link_type === 'recognition',
  );
  // Three calls, but two notices: the repeated applaud told the trainee nothing.
  expect(told).toHaveLength(2);
  // Moves the applauds of `leader` back so that today is free again. Those of the demo data reach
  // 9 days back, so a shift of 20 cannot land one on the day of another.
  await database.rows(sql`update applauds set day = day - 20 where sender_id = ${leader.id}`);
  expect(await applaud(leader)).toMatchObject({ is_new: true, total_applauds: first.total_applauds + 2 });
});

test('points come from active members, and from no more than a day can hold', async () => {
  // The place of `leader2` in the ranking of thirty days, today included.
  const standing = async () => {
    const wall = await ranking(database, 'en', sql`${today} - 29`, today);
    return wall.find((entry) => entry.user_id === leader2.id) as Row;
  };
  const list = (count: number) =>
    database.rows(sql`
      insert into prospects (owner_id, full_name)
      select ${leader2.id}, 'Name ' || n from generate_series(1, ${count}::int) n`);
  // Else new prospects also make good for reported ones that stood in no list.
  await database.rows(sql`update daily_reports set prospects = 0 where member_id = ${leader2.id}`);
  const before = await standing();
  // Far more than one day can earn: a hundred prospects, and a hundred finished tasks after them.
  await list(100);
  await database.rows(sql`
    insert into tasks (member_id, title, completed_at) select ${leader2.id}, 'Task', now() from generate_series(1, 100) n`);
  const email = 'pending@example.org';
  const joining = { full_name: 'P', email, password: 'x', role: 'ibo', sponsor_id: leader2.id, leg: 1 };
  await addMember(database, joining);
  // Pending only after joining, so that the member has a sponsor and a leg but is not active.
  await database.rows(sql`update members set status = 'pending' where email = ${email}`);
  const after = await standing();
  // The two hundred entries together may bring at most 20 * 5 + 20 = 120 points.
  expect(after.score - before.score).toBeLessThanOrEqual(20 * 5 + 20);
  expect(after.breakdown.new_ibos).toBe(before.breakdown.new_ibos);
  // Active now, but an IBO since 40 days ago, before the thirty days of the ranking, so the score
  // must not move.
  await database.rows(
    sql`update members set status = 'active', ibo_since = now() - interval '40 days' where email = ${email}`,
  );
  expect((await standing()).score).toBe(after.score);
  // Signing up wins nothing yet; the day on which a recruit begins does.
  await database.rows(sql`update members set begun_at = now() where email = ${email}`);
  // The day of beginning lies within the period, which brings the sponsor 50 points.
  expect((await standing()).score).toBe(after.score + 50);
  // A month that is made up in one evening, with reports that are new and such as came in time.
  await database.rows(sql`delete from daily_reports where member_id = ${leader2.id}`);
  await database.rows(sql`
    insert into daily_reports (member_id, day, form, figures_at)
    select ${leader2.id}, ${today} - n, 'ibo', now() - n * interval '1 day' from generate_series(4, 9) n`);
  // Taken after the reports of 4 to 9 days ago are in, so what these earn is not part of the
  // difference below.
  const { score } = await standing();
  const made = { presentation: 20, events: 20 };
  // Of these four days only the one 4 days ago has a report already; the posts for 1, 2 and 20
  // days ago make new ones.
  for (const ago of [1, 2, 4, 20])
    await leader2.post('/ibo/daily_report.php', {
      report_date: dayOf(new Date(Date.now() - ago * 86_400_000)),
      actual_data: made,
    });
  // Four reports of 20 presentations and 20 events, all sent now, gain no more than 200 + 15 = 215
  // points.
  expect((await standing()).score - score).toBe(20 * 10 + 3 * 5);
});

test('the ranking is yesterday’s until somebody has earned points today', async () => {
  const list = async (period: string) => (await ibo.get(`/recognition/list.php?period=${period}`)) as Row;
  const day = await list('day');
  expect(day.shown_day).toBe('today');
  // Ranks run 1, 2, 3 without gaps or shared places, in the order of the list.
  expect(day.data.map((entry: Row) => entry.rank)).toEqual(day.data.map((_: Row, place: number) => place + 1));
  expect(day.data.map((entry: Row) => entry.score)).toEqual(
    day.data.map((entry: Row) => entry.score).sort((one: number, other: number) => other - one),
  );
  // What was only reported costs points until it stands among the prospects.
  const points = async () => (await list('week')).data.find((entry: Row) => entry.user_id === leader.id);
  // Measured before the report is changed, so that only the three added prospects make the
  // difference.
  const honest = await points();
  await database.rows(
    sql`update daily_reports set prospects = prospects + 3 where member_id = ${leader.id} and day = ${today}`,
  );
  const boasting = await points();
  expect(boasting.breakdown.unverified - honest.breakdown.unverified).toBe(3);
  // Each prospect that was reported but not listed costs two points: 3 * 2 = 6.
  expect(boasting.score).toBe(honest.score - 6);

  // From here on today is emptied: its reports go, and prospects, tasks and the beginnings of
  // members move back one day, so that yesterday holds them.
  await database.rows(sql`delete from daily_reports where day = ${today}`);
  await database.rows(sql`update prospects set created_at = created_at - interval '1 day'`);
  await database.rows(sql`
    update members set created_at = created_at - interval '1 day', ibo_since = ibo_since - interval '1 day',
      begun_at = begun_at - interval '1 day'`);
  await database.rows(sql`update tasks set completed_at = completed_at - interval '1 day'`);
  const after = await list('day');
  // The list says which day it shows, and yesterday's first still gets the medal.
  expect([after.shown_day, after.data[0].medal]).toEqual(['yesterday', 'gold']);
});

test('this week, month and year begin when the calendar’s do', async () => {
  // Puts all prospects of `leader` at one moment, `ago` before the period begins, and returns how
  // many the ranking counts as new. A leader who is not in the list counts as 0.
  const names = async (period: string, ago: string) => {
    const first = startOf(sql`date_trunc(${period}, ${today}::timestamp)`);
    await database.rows(sql`
      update prospects set created_at = ${first} - ${ago}::interval where owner_id = ${leader.id}`);
    const { data } = await ibo.get(`/recognition/list.php?period=${period}`);
    return data.find((entry: Row) => entry.user_id === leader.id)?.breakdown.new_prospects ?? 0;
  };
  // One second before the start counts nothing, the start itself counts all 20: the first moment
  // belongs to the period.
  for (const period of ['week', 'month', 'year'])
    expect([await names(period, '1 second'), await names(period, '0')]).toEqual([0, 20]);
});

test('an invitation shows strangers who invites them and where to, and no more', async () => {
  // Fetched without signing in, as a stranger's browser would. French is not among the app's
  // languages, so Oromo with 0.8 must win over English with 0.5.
  const page = async (path: string) => {
    const response = await fetch(address + path, { headers: { 'accept-language': 'fr, om;q=0.8, en;q=0.5' } });
    return { status: response.status, text: await response.text() };
  };
  // A name with markup in it shows whether the page escapes what members type.
  await database.rows(sql`
    update members set full_name = '<b>Sol</b>', handle = 'sol-1' where id = ${leader2.id}`);
  // Leg 2 is B in the address; its name has quotation marks, which must be escaped as well.
  await database.rows(sql`insert into leg_settings values (${leader2.id}, 2, 'Urjii "A"', '#10B981')`);
  // The handle is stored in small letters and asked for with a capital, and must still be found.
  const invitation = await page('/j/Sol-1/B');
  expect(invitation.status).toBe(200);
  expect(invitation.text).toContain('<html lang="om">');
  expect(invitation.text).toContain('&#60;b&#62;Sol');
  expect(invitation.text).toContain('Leg B · Urjii &#34;A&#34;');
  // The link to sign up carries a code of eight characters and the letter of the leg, so the
  // newcomer lands where the invitation says.
  expect(invitation.text).toMatch(/signup-ref\?referralCode=\w{8}-B&/);
  // Neither raw markup nor the leader's email address or phone number may reach a stranger.
  expect(invitation.text).not.toMatch(/<b>Sol|leader2@|\+251/);
  // A language in the address goes before the one the browser prefers.
  expect((await page('/j/sol-1/trainee?lang=en')).text).toContain('As a trainee');
  expect((await page('/j/nobody/B')).status).toBe(404);

  const views = async () => (await leader2.get('/profile/hub.php?action=me')).data.insights.views_7d;
  const before = await views();
  // Opening the public profile counts as one view, also from somebody unknown.
  expect((await page('/u/sol-1')).status).toBe(200);
  expect(await views()).toBe(before + 1);
});

test('the way to the training platform leads where the settings say, and the app offers it only then', async () => {
  // The redirect is not followed, so the test can read where it leads without calling that
  // address.
  const open = () => fetch(`${address}/zentrova?lang=en`, { redirect: 'manual' });
  const isOffered = async () => (await leader2.get('/auth/me.php')).user.has_zentrova;
  expect(await isOffered()).toBe(false);
  expect(await (await open()).text()).toContain('not connected yet');
  // The server runs in the same process and reads this object on each call, so the change holds at
  // once.
  settings.zentrovaUrl = 'https://training.example.org/start';
  expect((await open()).headers.get('location')).toBe('https://training.example.org/start');
  expect(await isOffered()).toBe(true);
});
