import { expect, test, vi } from 'vitest';
import { sql } from '../../server/core/sql';
import { startTestServer } from '../../server/core/testServer';
import type { TodoItem } from '../daily_work/agenda/items';
import { startPhone } from './testPhone';

const { address, database, signIn } = await startTestServer();
const start = () =>
  startPhone(address, 'ibo', async () => ({
    ...(await import('../daily_work/agenda/TodoAgendaScreen.state')),
    ...(await import('../platform/preferences')),
    ...(await import('./ticks')),
  }));

test('what was ticked before the phone ended the app is sent at the next start, and changes nothing newer', async () => {
  const other = await signIn('ibo');
  await database.rows(sql`delete from tasks where member_id = ${other.id}`);
  await database.rows(sql`
    insert into tasks (member_id, title, updated_at)
    select ${other.id}, title, now() - interval '1 hour' from unnest(array['Call', 'Write', 'Read']) title`);
  await database.rows(sql`delete from prospects where owner_id = ${other.id}`);
  await database.rows(sql`
    insert into prospects (owner_id, full_name, next_at, updated_at)
    select ${other.id}, name, now(), now() - interval '1 hour' from unnest(array['Hawi', 'Sara']) name`);

  const before = await start();
  const agenda = await before.open(before.TodoAgendaScreenState, {});
  const item = (title: string) => agenda.items.find((each) => each.title === title) as TodoItem;
  const [read, sara] = [item('Read').id, item('Sara').id];
  const network = vi.spyOn(globalThis, 'fetch').mockReturnValue(new Promise(() => {}));
  for (const title of ['Call', 'Write', 'Write', 'Read', 'Hawi', 'Sara']) void agenda.toggleTodoItem(item(title));
  network.mockRestore();
  const name = `ticks_${other.id}`;
  const left = before.preferences.text(name) as string;

  for (const status of ['done', 'pending']) await other.post('/ibo/todo_toggle.php', { id: read, status });
  for (const status of ['contacted', 'new']) await other.post('/prospect/update.php', { id: sara, status });
  const after = await start();
  after.preferences.set(
    name,
    left.replace(/"at":(\d+)/g, (_, at) => `"at":${at - 600_000}`),
  );
  await after.sendLeftTicks();
  expect(
    await database.rows(sql`
      select title, completed_at < now() - interval '9 minutes' as done from tasks where member_id = ${other.id} order by title`),
  ).toEqual([
    { title: 'Call', done: true },
    { title: 'Read', done: null },
    { title: 'Write', done: null },
  ]);
  expect(
    await database.rows(sql`select full_name from prospects where owner_id = ${other.id} and done_from is not null`),
  ).toEqual([{ full_name: 'Hawi' }]);
  expect(after.preferences.text(name)).toBeUndefined();

  // What became of the first tap says nothing about the last one.
  const taps = [true, false].map((value) => after.keepTick('a chat', '/v1/messenger/rooms.php', { value }));
  taps[0]?.();
  expect(after.preferences.text(name)).toContain('"value":false');
  taps[1]?.();
  expect(after.preferences.text(name)).toBeUndefined();
});
