import { expect, test } from 'vitest';
import type { Row } from './database';
import { post, Refusal } from './http';
import { sql } from './sql';
import { startTestServer } from './testServer';

post(
  '/v1/test/guest_order.php',
  async ({ db, body }) => {
    if (!body.name) throw new Refusal(422, 'Name?');
    return {
      success: true,
      order: await db.row(sql`insert into tries (key) values (${`order ${body.name}`}) returning 7 as id`),
    };
  },
  { open: true, makes: { id: ({ order }) => order.id, change: async ({ body }) => ({ success: true, order: body }) } },
);
const { database, signIn, guestWith } = await startTestServer();
const ibo = await signIn('ibo');

const titles = async (which: string) =>
  (await database.rows(sql`select title from tasks where title like ${`${which}%`} order by id`)).map(
    ({ title }) => title,
  );

test('a form makes one thing, with its last words, also when all its tries arrive at once', async () => {
  const client_id = 'form 1';
  const add = (title: string, more: Row = {}) => ibo.post('/ibo/todo_create.php', { client_id, title, ...more });
  const answers = await Promise.all(Array.from({ length: 20 }, (_, time) => add(`One ${time}`)));
  expect(new Set(answers.map(({ status, data }) => `${status} ${data.id}`)).size).toBe(1);
  expect(await titles('One')).toHaveLength(1);

  // What another phone has changed meanwhile stays, where the form has not.
  const [{ data }] = answers as [Row];
  const first = { title: 'One', description: 'Mene' };
  await ibo.post('/ibo/todo_update.php', { id: data.id, ...first });
  await ibo.post('/ibo/todo_update.php', { id: data.id, title: 'One, theirs' });
  const after = await add('One', { description: 'Mine', was: first, tried: [], over: ['title', 'description'] });
  expect(after.data).toMatchObject({ id: data.id, title: 'One, theirs', description: 'Mine' });

  await (await signIn('leader')).post('/ibo/todo_create.php', { client_id, title: 'One more' });
  await ibo.post('/ibo/todo_create.php', { client_id: 'form 2', title: 'One more' });
  expect(await titles('One')).toHaveLength(3);

  await ibo.post('/ibo/todo_delete.php', { id: data.id });
  expect(await add('One again')).toMatchObject({ status: 404, message: 'This task was not found.' });
});

test('a refused try is none, and a stranger’s id counts only when nobody else can have it', async () => {
  const order = (client_id: string, name: string) => guestWith().post('/test/guest_order.php', { client_id, name });
  const id = 'a'.repeat(32);
  expect(await order(id, '')).toMatchObject({ status: 422 });
  expect(await order(id, 'Abebe')).toMatchObject({ order: { id: 7 } });
  expect(await order(id, 'Abeba')).toMatchObject({ order: { id: 7, name: 'Abeba' } });
  await order('1', 'Chala');
  expect((await order('1', 'Chaltu')).order).toEqual({ id: 7 });
});
