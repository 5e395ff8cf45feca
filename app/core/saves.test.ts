import { expect, test, vi } from 'vitest';
import type { Json } from '../../common/json';
import { sql } from '../../server/core/sql';
import { startTestServer } from '../../server/core/testServer';
import { startPhone, withoutAnswers } from './testPhone';

const ask = vi.hoisted(() => vi.fn(async (): Promise<undefined> => undefined));
vi.mock('./ask', () => ({ ask }));

const { address, database, signIn } = await startTestServer();
const phoneOf = (name: string, store?: object) =>
  startPhone(
    address,
    name,
    async () => ({
      ...(await import('../growth/dreams/DreamForm.state')),
      ...(await import('./api')),
      ...(await import('./leftSaves')),
      ...(await import('./loading')),
      ...(await import('./saves')),
      ...(await import('./session')),
    }),
    store,
  );
type Phone = Awaited<ReturnType<typeof phoneOf>>;
const sheet = { close() {} } as never;
const openDream = async ({ open, DreamFormState }: Phone, data: Json) => {
  const { parseDream } = await import('../growth/dreams/dreams');
  return open(DreamFormState, { sheet, dream: parseDream(data) });
};
const titles = async () => (await database.rows(sql`select title from dreams order by id`)).map(({ title }) => title);

/** Does something on a phone that has no network, and ends the app over it. */
async function endOver(phone: Phone, work: () => unknown) {
  const network = vi.spyOn(globalThis, 'fetch').mockReturnValue(new Promise(() => {}));
  void work();
  await vi.waitFor(() => expect(phone.unanswered.kept).not.toEqual([]));
  await new Promise((resolve) => setTimeout(resolve, 300)); // drafts follow
  network.mockRestore();
}

test('what the server refuses after a new start comes back, with its reason, its words and its draft', async () => {
  const other = await signIn('ibo');
  const { data } = await other.post('/dream/create.php', { title: 'A house' });
  const before = await phoneOf('ibo');
  const form = await openDream(before, data);
  form.title = 'A house in Adama';
  await endOver(before, form.save);
  await other.post('/dream/update.php', { id: data.id, title: 'A farm', was: { title: 'A house' } });

  const after = await phoneOf('ibo', before.store);
  // The network goes and comes back while they read it.
  ask.mockImplementationOnce(
    () => new Promise((read) => setTimeout(() => after.sendLeft().then(read as () => void), 50)),
  );
  await after.sendLeft();
  const asked = { title: expect.stringContaining('A farm'), text: 'A house in Adama' };
  await vi.waitFor(() => expect(ask).toHaveBeenCalledExactlyOnceWith(expect.objectContaining(asked)));
  await vi.waitFor(() => expect(after.unanswered.kept).toEqual([]));
  const again = await openDream(after, data);
  expect([again.title, await titles()]).toEqual(['A house in Adama', expect.arrayContaining(['A farm'])]);
  await again.save(); // they have read what stands there
  expect(await titles()).toContain('A house in Adama');
});

test.each([{ title: 'A blue car' }, { description: 'Theirs' }])(
  'of what was changed before and after a failure only what is refused comes back: %j',
  async (theirs) => {
    ask.mockClear();
    const other = await signIn('ibo');
    const first = { title: 'A car', description: 'Old' };
    const { data } = await other.post('/dream/create.php', first);
    const before = await phoneOf('ibo');
    const form = await openDream(before, data);
    const away = vi.spyOn(globalThis, 'fetch').mockRejectedValue(new TypeError('away'));
    form.title = 'A red car';
    await form.save();
    away.mockRestore();
    form.description = 'Mine';
    await endOver(before, form.save);
    await other.post('/dream/update.php', { id: data.id, ...theirs, was: first });
    const after = await phoneOf('ibo', before.store);
    await after.sendLeft();
    await vi.waitFor(() => expect(after.unanswered.kept).toEqual([]));
    const stored = await database.row(sql`select title, description from dreams where id = ${data.id}`);
    expect([ask.mock.calls.length, stored]).toEqual([1, { title: 'A red car', description: 'Mine', ...theirs }]);
    expect(await openDream(after, data)).toMatchObject({ title: 'A red car', description: 'Mine' });
  },
);

test('what failed and was put right without a network counts with its last words; a tap that failed is not done later', async () => {
  const other = await signIn('ibo');
  const { data } = await other.post('/dream/create.php', { title: 'A shop' });
  const phone = await phoneOf('ibo');
  const away = vi.spyOn(globalThis, 'fetch').mockRejectedValue(new TypeError('away'));
  const form = await openDream(phone, data);
  for (const title of ['A shop in Adama', 'A shop in Jimma']) {
    form.title = title;
    await form.save();
  }
  await expect(phone.apiPost('/v1/dream/delete.php', { id: data.id })).rejects.toThrow();
  away.mockRestore();
  const after = await phoneOf('ibo', phone.store);
  await after.sendLeft();
  expect((await titles()).filter((title) => title.startsWith('A shop'))).toEqual(['A shop in Jimma']);
});

test('a save waits for its own member, and goes when they have left the page that says that it failed', async () => {
  const before = await phoneOf('ibo');
  const add = (phone: Phone, title: string) => phone.apiPost('/v1/dream/create.php', { title, client_id: title });
  await endOver(before, () => add(before, 'Of the IBO'));
  const others = await phoneOf('leader', before.store);
  await others.sendLeft();
  expect(await titles()).not.toContain('Of the IBO');
  const after = await phoneOf('ibo', before.store);
  await after.sendLeft();
  expect(await titles()).toContain('Of the IBO');

  const page = new (await import('./page')).Page({});
  after.stage.layers = [{ name: '', kind: 'page', page }];
  vi.spyOn(globalThis, 'fetch').mockRejectedValue(new TypeError('away'));
  expect(await new after.Saving().run(() => add(after, 'Given up'))).toBe(false);
  expect(after.unanswered.kept).toHaveLength(1);
  expect(after.unanswered.mayHaveArrived).toBe(true);
  vi.stubGlobal('navigator', { onLine: false }); // since before it was sent
  expect(after.unanswered.mayHaveArrived).toBe(false);
  vi.unstubAllGlobals();
  page.closed();
  expect(after.unanswered.kept).toEqual([]);
});

test('where a phone without room has kept no files, nothing is saved without them, and what had arrived is done', async () => {
  ask.mockClear();
  const events = async () =>
    (await database.rows(sql`select title, cover <> '' as whole from events where title like 'Poster %'`)).map(
      ({ title, whole }) => [title, whole],
    );
  const cover = new File([Buffer.from('89504e470d0a1a0a0000000d49484452', 'hex')], 'poster.png');
  for (const title of ['Poster 1', 'Poster 2']) {
    const before = await phoneOf('leader');
    (await import('../platform/preferences')).sharedPreferences.set = async () => {};
    const event = {
      action: 'save',
      title,
      starts_at: '2031-03-05T19:00',
      client_id: title,
      types: [{ name: 'All' }],
      cover,
    };
    const save = () => before.apiPost('/v1/tickets/events.php', event).catch(() => {});
    await (title === 'Poster 1' ? withoutAnswers(save) : endOver(before, save));
    const after = await phoneOf('leader', before.store);
    await after.sendLeft();
    await vi.waitFor(() => expect(after.unanswered.kept).toEqual([]));
    expect(await events()).toEqual([['Poster 1', true]]);
  }
  expect(ask).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ text: 'Poster 2' }));
});

test('what older apps have kept on the phone in stores of their own is sent once', async () => {
  const { id } = await signIn('ibo');
  const [task] = await database.rows(sql`
    insert into tasks (member_id, title, updated_at) values (${id}, 'Old', now() - interval '1 day') returning id`);
  const at = Date.now() - 60_000;
  const body = { id: task?.id, status: 'done', is_completed: true, completed: true };
  const left = {
    ticks: { [`task ${task?.id}`]: { path: '/v1/ibo/todo_toggle.php', body, at } },
    focus_sessions: [{ key: 'a', task: 'Calls', planned_min: 25, actual_min: 25, began: at - 1_500_000, ended: at }],
    social_sessions: [{ key: 'b', platform: 'tiktok', minutes: 7, ended: at }],
  };
  const phone = await phoneOf('trainee');
  for (const [name, kept] of Object.entries(left))
    Object.assign(phone.store, { [`${name}_${id}`]: JSON.stringify(kept) });
  const dream = { key: 'c', path: '/v1/dream/create.php', text: '{"title":"In one list"}', thing: 'c', at, member: id };
  Object.assign(phone.store, { saves: JSON.stringify([dream]) });
  const after = await phoneOf('ibo', phone.store);
  await after.sendLeft();
  await after.sendLeft();
  const [now] = await database.rows(sql`
    select (select completed_at is not null from tasks where id = ${task?.id}) as done,
      (select sum(actual_min)::int from focus_sessions where member_id = ${id} and task = 'Calls') as focus,
      (select sum(minutes)::int from social_sessions where member_id = ${id} and key = 'b') as social`);
  expect(now).toEqual({ done: true, focus: 25, social: 7 });
  expect((await titles()).filter((title) => title === 'In one list')).toHaveLength(1);
});
