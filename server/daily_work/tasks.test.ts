import { expect, test } from 'vitest';
import { sql } from '../core/sql';
import { startTestServer } from '../core/testServer';

const { database, signIn } = await startTestServer();
const ibo = await signIn('ibo');
const trainee = await signIn('trainee');

test('a task is the same under the paths of both roles, and nobody else can touch it', async () => {
  await database.rows(sql`delete from tasks where member_id = ${ibo.id}`);
  const { data: made } = await ibo.post('/ibo/todo_create.php', {
    title: ' ለ3 ሰዎች ደውል ',
    description: '',
    priority: 'high',
    due_date: '2026-03-05 14:00:00',
  });
  const open = { title: 'ለ3 ሰዎች ደውል', priority: 'high', due_date: '2026-03-05 14:00:00' };
  expect(made).toMatchObject({ ...open, status: 'pending', is_completed: false, completed: false });
  const list = async () => (await ibo.get('/trainee/todo_list.php?status=all')).data;
  expect(await list()).toEqual([made]);

  const { id } = made;
  for (const [call, body] of [
    ['update', { title: 'Mine now' }],
    ['toggle', { status: 'done' }],
    ['delete', {}],
  ] as const)
    expect((await trainee.post(`/ibo/todo_${call}.php`, { id, ...body })).status).toBe(404);
  expect(await list()).toEqual([made]);

  // The moment of completion stays, whatever is changed afterwards.
  await ibo.post('/trainee/todo_toggle.php', { id, status: 'done', is_completed: true, completed: true });
  await database.rows(sql`update tasks set completed_at = '2026-03-05T12:00:00Z' where id = ${id}`);
  await ibo.post('/ibo/todo_toggle.php', { id, status: 'done' });
  await ibo.post('/ibo/todo_update.php', { id, description: 'After work' });
  const done = { ...open, status: 'done', is_completed: true, completed: true, updated_at: '2026-03-05 15:00:00' };
  expect(await list()).toMatchObject([{ ...done, description: 'After work' }]);
  expect((await ibo.post('/ibo/todo_toggle.php', { id, status: 'pending' })).data).toMatchObject({ completed: false });

  expect((await ibo.post('/ibo/todo_update.php', { id, title: ' ' })).status).toBe(400);
  await ibo.post('/trainee/todo_delete.php', { id });
  expect(await list()).toEqual([]);
});

test('of more tasks and appointments than a phone takes, the nearest are listed and the others counted', async () => {
  await database.rows(sql`delete from tasks where member_id = ${ibo.id}`);
  await database.rows(sql`
    insert into tasks (member_id, title, due_at)
    select ${ibo.id}, 'Old', now() - n * interval '1 day' from generate_series(1, 1100) n`);
  const { data } = await ibo.post('/ibo/todo_create.php', { title: 'Call', due_date: new Date().toISOString() });
  await database.rows(sql`delete from prospects where owner_id = ${ibo.id}`);
  await database.rows(sql`
    insert into prospects (owner_id, full_name, next_at)
    select ${ibo.id}, 'Many', now() + (n - 400.5) * interval '30 days' from generate_series(1, 600) n`);
  const answer = await ibo.get('/ibo/todo_list.php?status=all');
  expect(answer.data).toContainEqual(data);
  expect(answer.beyond).toEqual({ late: 101 + 100, ahead: 0 });
});

test('beside the tasks stand the appointments that are to be kept or were of late, and what the calendar holds', async () => {
  await database.rows(sql`delete from prospects where owner_id = ${ibo.id}`);
  await database.rows(sql`
    insert into prospects (owner_id, full_name, status, done_from, next_at, notes)
    select ${ibo.id}, name, status, done_from, now() + due * interval '1 day', repeat('ሰ', 3000)
    from (values ('Late', 'called', null, -90), ('Ahead', 'new', null, 20), ('Held', 'hold', null, 1),
      ('Kept', 'contacted', 'new', -3), ('Long kept', 'contacted', 'new', -90), ('Joined', 'joined', 'nbo', 2),
      ('Ticked early', 'contacted', 'new', 5), ('None', 'new', null, null)) p (name, status, done_from, due)`);
  await ibo.post('/calendar/create.php', { title: 'Training', date: '2090-01-05', time: '19:00', is_event: true });
  const { appointments, events } = await ibo.get('/ibo/todo_list.php?status=all');
  const names = appointments.map(({ full_name }: { full_name: string }) => full_name);
  expect(names).toEqual(['Kept', 'Ticked early', 'Ahead', 'Late']);
  expect(JSON.stringify(appointments).length).toBeLessThan(3000);
  expect(events.at(-1)).toMatchObject({ title: 'Training', date: '2090-01-05', time: '19:00', completed: false });
});
