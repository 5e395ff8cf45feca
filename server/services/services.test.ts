import { mkdirSync, writeFileSync } from 'node:fs';
import { expect, test } from 'vitest';
import { dataPath } from '../core/settings';
import { sql } from '../core/sql';
import { startTestServer } from '../core/testServer';

const { address, database, signIn } = await startTestServer();

test('of an error report little is kept and no token, and of many from one place few', async () => {
  const report = {
    message: 'x\0'.repeat(1000),
    stack: 'at /a.jpg?t=secret\n'.repeat(100),
    screen: 'goals',
    user_id: 'me',
  };
  const send = () =>
    fetch(`${address}/api/v1/qvl_diag/client_error.php`, {
      method: 'POST',
      headers: { 'content-type': 'application/json' },
      body: JSON.stringify(report),
    });
  const answers = await Promise.all(Array.from({ length: 25 }, send));
  expect(answers.filter(({ status }) => status === 429)).toHaveLength(5);
  const kept = await database.rows(sql`select * from client_errors`);
  expect(kept).toHaveLength(20);
  expect(kept[0]).toMatchObject({ message: 'x'.repeat(500), screen: 'goals', version: '', user_id: 0 });
  expect(kept[0]?.stack.split('\n')).toEqual(Array(40).fill('at /a.jpg?t=…'));
});

test('screen views of a day add up; nothing else is taken for them', async () => {
  const ibo = await signIn('ibo@example.org');
  const screens = { goals: 2, '': 1, ['long'.repeat(30)]: 1 };
  for (const sent of [{ screens }, { screens }, {}, { screens: null }])
    expect((await ibo.post('/qvl_diag/usage.php', sent)).status).toBe(200);
  for (const wrong of ['x'.repeat(900_000), { todo: -1 }, { todo: 'many' }, Array(501).fill(1)])
    expect((await ibo.post('/qvl_diag/usage.php', { screens: wrong })).status).toBe(400);
  expect(await database.rows(sql`select screen, views from screen_views`)).toEqual([{ screen: 'goals', views: 4 }]);
});

test('offers the package that an administrator has put there, and nothing else of that folder', async () => {
  const version = async () => (await fetch(`${address}/app/version.php`)).json();
  expect(await version()).toMatchObject({ success: true, url: '', size: 0 });
  mkdirSync(dataPath('package'), { recursive: true });
  writeFileSync(dataPath('package', 'new app.apk'), 'package');
  writeFileSync(dataPath('package', 'version.json'), '{"version":"2.0","build":42,"file":"../package/new app.apk"}');
  const offer = await version();
  expect(offer).toMatchObject({ version: '2.0', build: 42, min_build: 0, notes: '', size: 7 });
  expect(await (await fetch(offer.url)).text()).toBe('package');
  expect((await fetch(`${address}/app/package/version.json`)).status).toBe(404);
  writeFileSync(dataPath('package', 'version.json'), '{"version":');
  expect(await version()).toMatchObject({ success: true, url: '' });
});
