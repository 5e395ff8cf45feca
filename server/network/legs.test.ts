import { existsSync } from 'node:fs';
import { expect, test } from 'vitest';
import type { Row } from '../core/database';
import { dataPath } from '../core/settings';
import { startTestServer } from '../core/testServer';

const { address, signIn } = await startTestServer();
const picture = Buffer.from('ffd8ffe000104a46494600010100', 'hex');

const upload = async (token: string, leg: number): Promise<string> => {
  const body = new FormData();
  body.set('leg_number', String(leg));
  body.set('photo', new File([picture], 'leg.jpg'));
  const headers = { authorization: `Bearer ${token}` };
  const answer = await fetch(`${address}/api/v1/legs/upload_photo.php`, { method: 'POST', headers, body });
  return ((await answer.json()) as Row).data.photo_url;
};
const isKept = (photo: string) => existsSync(dataPath(new URL(photo).pathname));

test('a leg takes what is sent and keeps the rest; its photo is the owner’s own upload, and goes when it is replaced or removed', async () => {
  const [ibo, leader] = [await signIn('ibo'), await signIn('leader')];
  const save = (body: Row) => ibo.post('/legs/save.php', { leg_number: 3, ...body });
  const saved = async () => (await ibo.get('/legs/get.php')).data.find((leg: Row) => leg.leg_number === 3);

  const first = await upload(ibo.token, 3);
  expect((await saved()).photo_url).toBe('');
  await save({ photo_url: first, color: '#a1b2c3' });
  await save({ team_name: ' Urjii ' });
  expect(await saved()).toEqual({ leg_number: 3, team_name: 'Urjii', color: '#A1B2C3', photo_url: first });

  const others = await upload(leader.token, 3);
  for (const wrong of [{ photo_url: others }, { photo_url: 'https://example.org/a.jpg' }, { color: 'red' }])
    expect((await save(wrong)).status).toBe(400);
  expect((await save({ leg_number: 6 })).status).toBe(400);
  expect((await saved()).photo_url).toBe(first);

  const forgotten = await upload(ibo.token, 3);
  const second = await upload(ibo.token, 3);
  await save({ photo_url: second });
  await expect.poll(() => [first, forgotten, second, others].map(isKept)).toEqual([false, false, true, true]);
  await save({ photo_url: '' });
  await expect.poll(() => isKept(second)).toBe(false);
  expect(await saved()).toEqual({ leg_number: 3, team_name: 'Urjii', color: '#A1B2C3', photo_url: '' });
});
