import { expect, test, vi } from 'vitest';
import { sql } from '../../server/core/sql';
import { startTestServer } from '../../server/core/testServer';
import { startPhone } from './testPhone';

const { address, database, signIn } = await startTestServer();
const start = () =>
  startPhone(address, 'ibo', async () => ({
    ...(await import('../growth/habits/HabitsScreen.state')),
    ...(await import('../growth/journey/Journey90Screen.state')),
    ...(await import('../network/legEdits')),
    ...(await import('../platform/preferences')),
    ...(await import('./ticks')),
  }));

test('what was ticked before the phone ended the app is sent at the next start, and changes nothing newer', async () => {
  const other = await signIn('ibo');
  await other.post('/habits/create.php', { oldHabit: 'Scroll', newHabit: 'Read' });

  const before = await start();
  const habits = await before.open(before.HabitsScreenState, {});
  const network = vi.spyOn(globalThis, 'fetch').mockReturnValue(new Promise(() => {}));
  void habits.checkInHabit(1, 'yes');
  network.mockRestore();
  const name = `ticks_${other.id}`;
  const left = before.preferences.text(name) as string;

  const after = await start();
  after.preferences.set(
    name,
    left.replace(/"at":(\d+)/g, (_, at) => `"at":${at - 600_000}`),
  );
  await after.sendLeftTicks();
  expect((await other.get('/habits/get.php')).data.checkHistory).toEqual({ 1: 'yes' });
  expect(after.preferences.text(name)).toBeUndefined();

  // What became of the first tap says nothing about the last one.
  const taps = [true, false].map((value) => after.keepTick('a chat', '/v1/messenger/rooms.php', { value }));
  taps[0]?.();
  expect(after.preferences.text(name)).toContain('"value":false');
  taps[1]?.();
  expect(after.preferences.text(name)).toBeUndefined();
});

test('days and routines of the journey, and a leg’s name, arrive once after the phone has ended the app', async () => {
  const other = await signIn('ibo');
  await database.rows(sql`
    insert into journeys (member_id, started_on) values (${other.id}, current_date - 5)
    on conflict (member_id) do update set started_on = excluded.started_on, completed_days = '{}'`);
  const before = await start();
  const journey = await before.open(before.Journey90ScreenState, {});
  if (!journey.blueprintLocked) await journey.lockRoutineBlueprint();
  const [routine] = journey.routines as [(typeof journey.routines)[number]];
  const { currentDay: day } = journey.journey;
  // One step arrives without an answer, the next ones never leave; nor does a second day.
  const { fetch } = globalThis;
  const network = vi.spyOn(globalThis, 'fetch').mockImplementation(async (address, request) => {
    if (String(request?.body).includes('"log"')) await fetch(address, request);
    return new Promise(() => {});
  });
  for (let step = 0; step < 2; step++) void journey.raiseRoutineCount(routine);
  for (const done of [2, 3]) journey.completeJourneyDay(done);
  before.legEdits().edit(2, { name: 'North' });
  const countOf = () =>
    database.row(sql`select count from journey_counts where routine_id = ${routine.id} and day = ${day}`);
  await vi.waitFor(async () => expect(await countOf()).toEqual({ count: 1 }));
  network.mockRestore();
  const left = before.preferences.text(`ticks_${other.id}`) as string;

  // Another phone goes on meanwhile.
  await database.rows(sql`update journeys set completed_days = '{1,4}' where member_id = ${other.id}`);
  await database.rows(sql`delete from answers`); // as after some days
  const after = await start();
  after.preferences.set(`ticks_${other.id}`, left);
  await after.sendLeftTicks();
  expect(await countOf()).toEqual({ count: 2 });
  expect(await database.row(sql`select completed_days from journeys where member_id = ${other.id}`)).toEqual({
    completed_days: [2, 3, 1, 4],
  });
  expect((await other.get('/legs/get.php')).data).toContainEqual(expect.objectContaining({ team_name: 'North' }));
  expect(after.preferences.text(`ticks_${other.id}`)).toBeUndefined();
});
