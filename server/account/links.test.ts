import { expect, test, vi } from 'vitest';
import { waitForTurn } from '../core/crowds';
import { sql } from '../core/sql';
import { startTestServer } from '../core/testServer';

vi.mock('../core/crowds', { spy: true });

const { address, database, signIn } = await startTestServer();
const statusOf = async (path: string, from = '197.156.2.1') =>
  (await fetch(address + path, { redirect: 'manual', headers: { 'x-forwarded-for': from } })).status;

const join = async (...names: string[]) =>
  (
    await database.rows(sql`
      insert into members (full_name, email, password, role, referral_code)
      select name, md5(random()::text), '', 'ibo', md5(random()::text)
      from unnest(${names}::text[]) name returning handle`)
  ).map(({ handle }) => handle);

test('who has chosen no handle gets one of their name, which nobody has or had', async () => {
  expect(await join('ገብረ ክብሮም', 'ብርሃኑ እሸቱ', "Lälisée Ta'a", 'Li', 'Иван')).toEqual([
    'gebre-kibrom',
    'birhanu-eshetu',
    'lalisee-taa',
    'member',
    expect.stringMatching(/^member-\d+$/),
  ]);
  await database.rows(sql`update members set handle = 'other' where handle = 'gebre-kibrom'`);
  for (const handle of await join('Gebre Kibrom', 'Gebre Kibrom')) expect(handle).toMatch(/^gebre-kibrom-\d+$/);
});

test('numbers open nobody’s pages; who guesses waits for each answer, and every real link opens', async () => {
  const leader = await signIn('leader');
  const service = await database.row(
    sql`select id from coaching_services where member_id = ${leader.id} and active limit 1`,
  );
  const coaching = `/u/leader/coaching/${service?.id}`;
  const pages = (name: string | number) => [`/u/${name}`, `/j/${name}/A`, `/p/${name}`, `/g/${name}`];
  for (const path of pages(leader.id)) expect([path, await statusOf(path)]).toEqual([path, 404]);
  expect(await Promise.all([...pages('leader'), coaching].map((path) => statusOf(path)))).toEqual([
    200, 200, 302, 200, 200,
  ]);
  expect(await statusOf(coaching.replace('leader', 'ibo'))).toBe(404);

  const answered: string[] = [];
  const open = (path: string, from?: string) => statusOf(path, from).then((status) => answered.push(path) && status);
  await Promise.all(Array.from({ length: 100 }, (_, n) => open(`/u/abebe${n}`)));
  answered.length = 0;
  void Promise.allSettled(Array.from({ length: 15 }, (_, n) => open(`/u/kebede${n}`)));
  await vi.waitFor(() => expect(waitForTurn).toHaveBeenCalledTimes(15));
  // Somebody's first opening of their invitation is not behind all those guesses, and elsewhere nobody waits.
  const here = Promise.all([open('/u/leader2'), open('/u/leader')]);
  expect(await open('/u/ibo', '197.156.2.2')).toBe(200);
  expect(answered).not.toContain('/u/leader');
  expect(await here).toEqual([200, 200]);
  expect(answered.length).toBeLessThan(18);
});

test('nobody takes a number that another member has, also when two try at once', async () => {
  const [ibo, leader] = [await signIn('ibo'), await signIn('leader')];
  const own = (await ibo.get('/profile/get.php')).data.phone;
  const refused = await leader.post('/profile/update.php', { phone: own.replace('+251', '0') });
  expect([refused.status, Object.keys(refused.errors)]).toEqual([409, ['phone']]);
  expect(await ibo.post('/profile/update.php', { phone: own, city: 'Jimma' })).toMatchObject({ status: 200 });
  const both = await Promise.all(
    [ibo, leader].map((each) => each.post('/profile/update.php', { phone: '0977889900' })),
  );
  expect(both.map(({ status }) => status).sort()).toEqual([200, 409]);
});

test('sign-up answers under the site’s root, with the reason of a refusal in `error`', async () => {
  const { referral_code } = (await (await signIn('leader')).get('/auth/me.php')).user;
  const send = async (changes: object) => {
    const response = await fetch(`${address}/signup_submit.php`, {
      method: 'POST',
      headers: { 'content-type': 'application/json' },
      body: JSON.stringify({
        referral_code: `${referral_code}-C`,
        sponsor_handle: '',
        sponsor_user_id: 0,
        leg: 'c',
        role: 'ibo',
        full_name: 'Hana Bekele',
        phone: '911002233',
        email: 'hana@example.org',
        gender: 'F',
        country: 'Ethiopia',
        city: 'Adama',
        rank: 'CT',
        username: 'hana.b',
        password: 'my shop 7',
        confirm_password: 'my shop 7',
        telegram: '',
        source: 'app',
        ...changes,
      }),
    });
    return [response.status, await response.json()];
  };
  const reason = 'Somebody already has this name. Choose another one.';
  expect(await send({ username: 'leader' })).toEqual([
    409,
    { success: false, message: reason, error: reason, errors: { handle: reason } },
  ]);
  // What is refused takes nobody's place, however often it comes.
  for (let times = 0; times < 65; times++) expect((await send({ full_name: '' }))[0]).toBe(400);
  expect(await send({})).toMatchObject([200, { success: true }]);
  expect(await database.row(sql`select role, leg from members where handle = 'hana.b'`)).toEqual({
    role: 'ibo',
    leg: 3,
  });
});
