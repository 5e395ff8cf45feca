import { renameSync, rmSync, writeFileSync } from 'node:fs';
import { beforeEach, expect, test, vi } from 'vitest';
import type { Row } from '../core/database';
import { addMember } from '../core/members';
import { dataPath } from '../core/settings';
import { sql } from '../core/sql';
import { fieldsIn } from '../core/testForm';
import { nextMailTo } from '../core/testOutbox';
import { startTestServer } from '../core/testServer';

const { address, database, signIn, guestWith } = await startTestServer();
const [admin, leader, leader2, ibo, trainee] = await Promise.all(
  ['admin', 'leader', 'leader2', 'ibo', 'trainee'].map(signIn),
);
if (!admin || !leader || !leader2 || !ibo || !trainee) throw new Error('Nobody is there');
type Member = typeof admin;
const log = vi.fn();
beforeEach(() => {
  log.mockClear();
  vi.spyOn(console, 'log').mockImplementation(log);
});

const page = async (path: string, { token }: Member = admin) =>
  (await fetch(`${address}/admin/members${path}`, { headers: { cookie: `admin=${token}` } })).text();
const found = async (search: string) =>
  [...(await page(`?lang=en&search=${encodeURIComponent(search)}`)).matchAll(/id="row(\d+)"/g)].map(([, id]) =>
    Number(id),
  );
const memberOf = (id: number) => database.row(sql`select * from members where id = ${id}`) as Promise<Row>;

const formOf = async (id: number): Promise<Row> => fieldsIn(await page(`/${id}?lang=en`));
const send = (form: Row, by: Member = admin) => by.post('/admin/tables/members.php', form);
const change = async (id: number, fields: Row, by?: Member) => send({ ...(await formOf(id)), ...fields }, by);
const own_password = 'demo1234';

let joined = 0;
const join = (sponsor_id: number | undefined, leg?: number, role = 'ibo', full_name = 'New Member') =>
  database.transaction((db) =>
    addMember(db, { full_name, email: `joined${++joined}@example.org`, password: '', role, sponsor_id, leg }),
  );
const newest = async (member: Member, language?: string) =>
  (await member.get('/notifications/list.php?limit=1', language)).data[0];

test('a member is found by name, e-mail and phone, however it is typed', async () => {
  const { full_name, phone } = await memberOf(ibo.id);
  const digits = phone.slice(-9);
  for (const search of [
    full_name.toUpperCase(),
    'ibo@EXAMPLE.org',
    `0${digits}`,
    `+251 ${digits.slice(0, 2)}-${digits.slice(2)}`,
    '@ibo',
  ])
    expect(await found(search)).toEqual([ibo.id]);
  expect(await found('nobody at all')).toEqual([]);
  expect(await page(`/${ibo.id}`, leader)).not.toContain(phone);
  expect((await send({ action: 'save', id: ibo.id, was: '', role: 'leader' }, leader)).status).toBe(403);
  expect((await send({ action: 'save', was: '', role: 'leader' })).status).toBe(404);
  const alike = await join(leader.id, 1, 'ibo', 'ዓለም\u00a0ፀሐይ');
  expect(await found('አለም ጸሀይ')).toEqual([alike]);
});

test('a trainee becomes an IBO in a leg, an IBO a leader; they are told, and the log says who did it', async () => {
  const id = await join(leader.id, 5, 'trainee');
  const figures = async () => (await leader.get('/network/stats.php')).data;
  const before = await figures();
  expect(await change(id, { role: 'ibo' })).toMatchObject({ status: 400, errors: { leg: expect.any(String) } });
  expect(await change(id, { role: 'ibo', leg: '2' })).toMatchObject({ success: true });
  const after = await figures();
  expect([after.total_ibo, after.total_trainee]).toEqual([before.total_ibo + 1, before.total_trainee - 1]);
  expect(after.legs[1].ibo).toBe(before.legs[1].ibo + 1);
  expect(log.mock.calls.at(-1)).toEqual([`Member ${admin.id} has changed member ${id}: role trainee → ibo, leg 5 → 2`]);

  // Whom a trainee has brought stays in the hub, whatever they become.
  const below = await join(trainee.id, 5, 'trainee');
  expect((await change(below, { role: 'ibo', leg: '3' })).success).toBe(true);
  expect(await memberOf(below)).toMatchObject({ role: 'ibo', leg: 5, ibo_since: expect.any(String) });

  expect((await change(ibo.id, { role: 'leader' })).success).toBe(true);
  expect((await ibo.get('/auth/me.php')).user.role).toBe('leader');
  expect(await newest(ibo, 'om')).toMatchObject({ title: '🎉 Baga gammaddan! Gahee kee haaraa: Hogganaa' });
  expect((await change(ibo.id, { role: 'ibo' })).success).toBe(true);
});

test('a branch moves whole, below whoever is meant, and never in a circle', async () => {
  const top = await join(leader.id, 1);
  const middle = await join(top, 2);
  const last = await join(middle, 4);
  const places = async () =>
    (
      await database.rows(
        sql`select sponsor_id, leg, upline, legs from members where id = any(${[top, middle, last]}::int[]) order by id`,
      )
    ).map(({ sponsor_id, leg, upline, legs }) => [sponsor_id, leg, upline.join(), legs.join()]);
  const above = (await memberOf(leader2.id)) as Row;
  const members = async (member: Member) => (await member.get('/network/stats.php')).data.total_ibo;
  const before = [await members(leader), await members(leader2)] as const;

  const { phone, referral_code } = above;
  for (const sponsor of [phone, referral_code.toLowerCase(), '@leader2', 'leader2@example.org', above.full_name]) {
    expect(await change(top, { sponsor, leg: '3' })).toMatchObject({ success: true });
    const up = [...above.upline, leader2.id];
    const legs = [...above.legs, 3];
    expect(await places()).toEqual([
      [leader2.id, 3, up.join(), legs.join()],
      [top, 2, [...up, top].join(), [...legs, 2].join()],
      [middle, 4, [...up, top, middle].join(), [...legs, 2, 4].join()],
    ]);
    expect([await members(leader), await members(leader2)]).toEqual([before[0] - 3, before[1] + 3]);
    await change(top, { sponsor: 'leader', leg: '1' });
  }

  const refused = async (sponsor: string) => (await change(top, { sponsor })).message;
  expect(await refused(`joined${joined - 2}@example.org`)).toBe(await refused(`joined${joined}@example.org`));
  expect(await refused(`joined${joined}@example.org`)).toBe('This sponsor stands below the member.');
  expect(await refused('Nobody At All')).toBe('No member was found by this name, phone, email or code.');
  const names = await refused('new member');
  expect(names).toMatch(/^Who is meant\? Enter the username: New Member · joined/);
  const [copied = ''] = /New Member · [^;]+/.exec(names) ?? [];
  expect((await change(middle, { sponsor: copied, leg: '1' })).message).toBeUndefined();
  expect((await memberOf((await memberOf(middle)).sponsor_id)).handle).toBe(copied.split('@').at(-1));
  await change(middle, { sponsor: `@${(await memberOf(top)).handle}`, leg: '2' });

  expect((await change(top, { sponsor: '' })).success).toBe(true);
  expect(await places()).toEqual([
    [null, null, '', ''],
    [top, 2, `${top}`, '2'],
    [middle, 4, `${top},${middle}`, '2,4'],
  ]);
});

test.each([
  [1, 'Hana has an appointment with ሰላማዊት ተስፋዬ'],
  [8, '8 people have an appointment with ሰላማዊት ተስፋዬ'],
])('of whoever expects a leader who leads no more, the one above reads in one notice (%i)', async (count, title) => {
  await database.rows(sql`delete from notifications where member_id = ${admin.id}`);
  await database.rows(sql`delete from coaching_bookings where leader_id = ${leader.id}`);
  await database.rows(sql`
    insert into coaching_bookings (leader_id, key_hash, full_name, phone, message, service, mode, starts_at, ends_at, price,
      platform_fee, pay_status)
    select ${leader.id}, decode(md5(n::text), 'hex'), 'Hana', '+25191100000' || n, '', '', 'online',
      now() + n * interval '1 hour', now() + (n + 1) * interval '1 hour', 500, 0, 'pending'
    from generate_series(1, ${count}::int) n`);
  await change(leader.id, { role: 'ibo', leg: '1' });
  const { data } = await admin.get('/notifications/list.php');
  await change(leader.id, { role: 'leader' });
  expect(data).toMatchObject([{ title: `📅 ${title}`, link_id: leader.id }]);
  const phones = Array.from({ length: count }, (_, n) => `+25191100000${n + 1}`);
  expect(data[0].message.match(/\+\d+/g)).toEqual(phones);
  expect(data[0].title + data[0].message).toContain('Hana');
  expect(data[0].message).toContain('💳 500 ETB sent');
});

test('the leader above hears of a member who was blocked; who gets another sponsor does, and so do both sponsors', async () => {
  for (const message of ['', 'See who has an appointment with them.']) {
    const gone = await join(leader.id, 1);
    if (message)
      await database.rows(sql`
        insert into prospects (owner_id, full_name, next_at) values (${gone}, 'Hana', now() + interval '1 day')`);
    await change(gone, { blocked: true });
    expect(await newest(leader)).toMatchObject({ title: expect.stringContaining('is closed'), message, link_id: gone });
  }

  await change(trainee.id, { sponsor: 'leader2' });
  const told = await Promise.all([trainee, leader, leader2].map((member) => newest(member)));
  expect(told.map(({ title }) => title)).toEqual([
    '👤 You have a new sponsor: Abdi Gemechu',
    '👤 Chaltu Bekele now has another sponsor',
    '🎉 New in your team: Chaltu Bekele',
  ]);
  await change(trainee.id, { sponsor: 'leader' });
});

test('two administrators don’t undo each other', async () => {
  const id = await join(leader.id, 1);
  const [one, other, third] = [await formOf(id), await formOf(id), await formOf(id)];
  expect((await send({ ...one, role: 'leader' })).success).toBe(true);
  expect((await send({ ...other, leg: '2' })).success).toBe(true);
  expect(await memberOf(id)).toMatchObject({ role: 'leader', leg: 2 });
  expect(await send({ ...third, role: 'trainee' }, admin)).toMatchObject({
    status: 409,
    errors: { role: expect.stringContaining('“Leader”') },
  });

  // The same form again, because its answer was lost: what was typed is what the list now shows in its own words.
  const typed = { ...(await formOf(id)), sponsor: 'leader2', phone: '0966 77 88 99' };
  expect((await send(typed)).success).toBe(true);
  for (const leg of ['3', '4', '3']) expect((await send({ ...typed, leg })).success).toBe(true);
  expect(await memberOf(id)).toMatchObject({ sponsor_id: leader2.id, leg: 3, phone: '+251966778899' });

  // A leg is one of its sponsor's: who has chosen one without the other is asked.
  const { message, stands } = await send({ ...third, leg: '4' });
  expect(message).toMatch(/^Sponsor .*, Leg: This was changed elsewhere meanwhile: “.* · @leader2”, “Leg C”\. Save/);
  expect(await memberOf(id)).toMatchObject({ sponsor_id: leader2.id, leg: 3 });
  expect((await send({ ...third, leg: '4', seen: stands })).success).toBe(true);
  expect(await memberOf(id)).toMatchObject({ sponsor_id: leader.id, leg: 4, role: 'leader' });
  const last = await formOf(id);
  await change(id, { sponsor: '' });
  expect((await send({ ...last, leg: '1' })).errors).toEqual({ sponsor: expect.any(String), leg: expect.any(String) });
});

test('a role that was changed by mistake leaves no trace', async () => {
  const id = await join(leader.id, 1);
  await database.rows(sql`
    update members set ibo_since = '2025-03-01', status = 'pending', role = 'ibo' where id = ${id}`);
  const { ibo_since } = await memberOf(id);
  for (const role of ['trainee', 'ibo']) expect((await change(id, { role, leg: '1' })).success).toBe(true);
  expect(await memberOf(id)).toMatchObject({ ibo_since, status: 'pending' });

  const newcomer = await join(leader.id, 5, 'trainee');
  for (const role of ['ibo', 'trainee']) expect((await change(newcomer, { role, leg: '1' })).success).toBe(true);
  expect(await memberOf(newcomer)).toMatchObject({ ibo_since: null, former_ibo_since: null });
});

test('a phone number that somebody took is given back, also to an IBO in no leg', async () => {
  const id = await join(leader.id, 5);
  const { phone } = await memberOf(ibo.id);
  expect(await change(id, { phone })).toMatchObject({ status: 409, errors: { phone: expect.any(String) } });
  expect((await change(ibo.id, { phone: '' })).success).toBe(true);
  expect((await change(id, { phone })).success).toBe(true);
  expect((await memberOf(id)).phone).toBe(phone);
  await change(id, { phone: '' });
  await change(ibo.id, { phone });
});

test('a mistyped e-mail is put right: both addresses hear of it, and what the old one opened is closed', async () => {
  const id = await join(leader.id, 1);
  const old = (await memberOf(id)).email;
  await database.rows(sql`
    insert into sessions (token_hash, member_id, device_name) values ('\\x01', ${id}, '')`);
  await guestWith().post('/auth/forgot_password.php', { email: old });
  await nextMailTo(old);
  expect(await change(id, { email: 'abebe@gmail', own_password })).toMatchObject({
    status: 400,
    errors: { email: expect.any(String) },
  });
  expect(await change(id, { email: 'ibo@example.org', own_password })).toMatchObject({ status: 409 });
  expect((await change(id, { email: 'new@example.org' }, leader)).status).toBe(403);
  expect((await change(id, { email: ' Abebe@Gmail.com', search: old, own_password })).success).toBe(true);
  expect((await memberOf(id)).email).toBe('abebe@gmail.com');
  for (const address of [old, 'abebe@gmail.com']) expect(await nextMailTo(address)).toContain('አስተዳዳሪ');
  expect(
    await database.rows(sql`select member_id from reset_codes where member_id = ${id}
    union all select member_id from sessions where member_id = ${id}`),
  ).toEqual([]);
  expect(log.mock.calls.at(-1)).toEqual([
    `Member ${admin.id} has changed member ${id}: email ${old} → abebe@gmail.com`,
  ]);
  // The list shows whom it has just saved, though the search no longer finds them.
  const { page: list } = await change(id, { phone: '0966000111', search: old });
  expect(list).toContain(`saved=${id}#row${id}`);
  expect(await page(list.replace('/admin/members', ''))).toContain(`id="row${id}"`);
  // Nobody gets a super admin's account by their open phone.
  expect((await change(admin.id, { email: 'thief@example.org' })).status).toBe(400);
});

test('an open browser gives nobody a super admin’s rights or account; the other super admins hear of each', async () => {
  const other = await join(undefined, undefined, 'super_admin');
  const id = await join(leader.id, 1, 'ibo', 'Hana');
  const titles = async () =>
    (
      await database.rows(sql`select title->>'en' as title from notifications where member_id = ${other} order by id`)
    ).map(({ title }) => title);
  const cases = [{ role: 'super_admin' }, { email: 'hana@example.org' }];
  for (const fields of cases) {
    for (const wrong of ['', 'guessed'])
      expect(await change(id, { ...fields, own_password: wrong })).toMatchObject({
        status: 400,
        errors: { own_password: expect.any(String) },
      });
    expect((await change(id, { ...fields, own_password })).success).toBe(true);
  }
  const { full_name } = await memberOf(admin.id);
  const told = [`🔑 ${full_name} has made Hana a super admin`, `🔑 ${full_name} has changed the email of Hana`];
  expect(await titles()).toEqual(told);
  // Nor by way of an account that was blocked.
  expect((await change(id, { blocked: true })).success).toBe(true);
  expect((await change(id, { blocked: '' })).status).toBe(400);

  // All passwords that are tried for one member count together.
  for (let guess = 0; guess < 9; guess++) await change(id, { own_password: 'guessed' });
  const passwords = { current_password: 'guessed', new_password: 'my shop 27', confirm_password: 'my shop 27' };
  expect((await admin.post('/auth/change_password.php', passwords)).status).toBe(400);
  expect((await admin.post('/auth/change_password.php', passwords)).status).toBe(429);
  expect((await change(id, { own_password })).status).toBe(429);
  expect((await change(id, { leg: '2' })).success).toBe(true);
  await database.rows(sql`delete from tries`);
  await database.rows(sql`update members set role = 'ibo' where id = any(${[id, other]}::int[])`);
});

test('who has given a member an address that takes no mail reads it, and the log has one line', async () => {
  const error = vi.spyOn(console, 'error').mockReturnValue();
  const id = await join(leader.id, 1);
  renameSync(dataPath('outbox'), dataPath('outbox.away'));
  writeFileSync(dataPath('outbox'), '');
  expect((await change(id, { email: 'nobody@example.org', own_password })).success).toBe(true);
  await vi.waitFor(async () =>
    expect((await newest(admin)).title).toBe('✉️ No mail could be sent to nobody@example.org. Is the address right?'),
  );
  expect(error.mock.calls).toContainEqual([expect.stringMatching(/^A mail to nobody@example.org was not sent: .+$/)]);
  rmSync(dataPath('outbox'));
  renameSync(dataPath('outbox.away'), dataPath('outbox'));
});

// The last one: whoever loses is signed out.
test('nobody takes their own rights away, and of two who take them from each other one stays', async () => {
  for (const fields of [{ role: 'leader' }, { blocked: true }])
    expect((await change(admin.id, fields)).errors).toEqual({ role: expect.stringMatching(/^You cannot/) });
  expect((await change(leader2.id, { role: 'super_admin', own_password })).success).toBe(true);
  const [one, other] = [await formOf(leader2.id), await formOf(admin.id)];
  const answers = await Promise.all([
    send({ ...one, role: 'leader' }, admin),
    send({ ...other, blocked: true }, leader2),
  ]);
  expect(answers.filter(({ success }) => success)).toHaveLength(1);
  const left = await database.rows(sql`select id from members where role = 'super_admin' and status = 'active'`);
  expect(left).toHaveLength(1);
  await database.rows(sql`update members set role = 'super_admin', status = 'active' where id = ${admin.id}`);
});
