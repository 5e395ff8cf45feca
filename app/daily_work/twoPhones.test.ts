/*
 * Plays one member on two phones against the same server, to show what happens when both change
 * the same thing. Pages are opened on both before either saves, so the later save starts from an
 * outdated copy. Changes to different fields are joined. Where both changed the same one, the
 * first try is refused with what stands there now, and a repeated try may replace it. The tests
 * share one database, so the report tests clear the recent days first.
 */
import { expect, test, vi } from 'vitest';
import { wallClock } from '../../common/clock';
import { timeInWords } from '../../common/dates';
import type { Json } from '../../common/json';
import { sql } from '../../server/core/sql';
import { startTestServer } from '../../server/core/testServer';
import { startPhone } from '../core/testPhone';
import type { TodoItem } from './agenda/items';

const { address, database } = await startTestServer();
const phone = (name: string) =>
  startPhone(address, name, async () => ({
    ...(await import('./reports/IboDailyReportScreen.state')),
    ...(await import('./reports/TraineeDailyReportScreen.state')),
    ...(await import('./agenda/TodoAgendaScreen.state')),
    ...(await import('./agenda/items')),
    ...(await import('../prospects/prospects')),
    ...(await import('../core/Edit')),
    ...(await import('../core/api')),
  }));

test('an IBO’s report keeps what the other phone has sent, also under a draft from before', async () => {
  const [one, other] = [await phone('ibo'), await phone('ibo')];
  await database.rows(sql`delete from daily_reports where day > now() - interval '2 days'`);
  const open = (on: typeof one) => on.open(on.IboDailyReportScreenState, {});
  const first = await open(one);
  first.chooseLevel('Green');
  first.form.enter({ actual_prospect: '2', plan_prospect: '9' });
  await first.saveIboDailyReport();

  // Both pages start from the same sent report, with 2 prospects and 9 planned.
  const [here, there] = [await open(one), await open(other)];
  here.form.enter({ sport: true, actual_invitation: '4', actual_prospect: '3' });
  there.form.enter({ actual_prospect: '9', challenges: 'Rain', prayer: true });
  there.toggleEventCode('HP');
  await there.saveIboDailyReport();

  // The page that was left open, and the same draft once the app has begun anew.
  const stored = async (): Promise<Json> =>
    (await one.apiGet('/v1/ibo/daily_report.php', { period: here.form.day })).data[0];
  // Both phones changed the prospects, to 3 here and to 9 there, so this save is refused as a
  // whole: the invitations stay 0 although nobody else touched them.
  await here.saveIboDailyReport();
  expect(here).toMatchObject({ saved: false, form: { saving: { status: 409 } } });
  expect((await stored()).actual_data).toMatchObject({ prospect: 9, invitation: 0 });
  // The reopened draft keeps its own 3 and takes over what only the other phone changed. The other
  // value is shown just for the field that both changed.
  const draft = await open(one);
  expect(draft.form.fields).toMatchObject({ actual_prospect: '3', challenges: 'Rain', prayer: true, sport: true });
  expect(draft.form.elsewhere('actual_prospect')).toContain('9');
  expect(draft.form.elsewhere('actual_invitation')).toBeUndefined();
  // Now the same as on the server, so it is no longer a change of this draft. The 10 sent
  // afterwards must therefore survive its save, and 10 + 4 gives the total of 14.
  draft.form.enter({ actual_prospect: '9' });
  const late = await open(other);
  late.form.enter({ actual_prospect: '10' });
  await late.saveIboDailyReport();
  await draft.saveIboDailyReport();
  expect(await stored()).toMatchObject({
    ...{ actual_data: { prospect: 10, invitation: 4 }, plan_data: { prospect: 9 }, training_level: 'Green' },
    ...{ rituals_data: { sport: true, prayer: true }, challenges: 'Rain', categories: ['HP'], actual_total: 14 },
  });
});

test('a trainee’s new question stays when the other phone sends its ticks, and is replaced knowingly', async () => {
  const [one, other] = [await phone('trainee'), await phone('trainee')];
  await database.rows(sql`delete from daily_reports where day > now() - interval '2 days'`);
  const open = (on: typeof one) => on.open(on.TraineeDailyReportScreenState, {});
  // All three are opened before anything is sent, so none of them knows the question that follows.
  const [here, there, late] = [await open(one), await open(other), await open(other)];
  there.form.enter({ question: 'Why?', sport: true });
  await there.saveTraineeDailyReport();
  // Only a tick is entered here; the empty question on this page must not wipe out the sent one.
  here.form.enter({ reading: true });
  await here.saveTraineeDailyReport();
  const stored = async () => (await open(one)).form.fields;
  expect(await stored()).toMatchObject({ question: 'Why?', sport: true, reading: true, prayer: false });

  late.form.enter({ question: 'How?' });
  // Refused, because another question has been sent meanwhile. The error quotes it, and so the
  // same save goes through the second time.
  await late.saveTraineeDailyReport();
  expect(late.form).toMatchObject({ saving: { status: 409, error: expect.stringContaining('Why?') } });
  expect(await stored()).toMatchObject({ question: 'Why?' });
  await late.saveTraineeDailyReport();
  expect(await stored()).toMatchObject({ question: 'How?', sport: true, reading: true });
});

test('a task keeps the note that was written on the other phone, and has one time', async () => {
  const [one, other] = [await phone('ibo'), await phone('ibo')];
  // The next full minute plus an hour: at 10:07:20 it is 11:08.
  const due = new Date(Math.ceil(Date.now() / 60_000) * 60_000 + 3_600_000);
  const { id } = await one.createTask(one.sentTask({ title: 'Call', due }));
  const open = async (on: typeof one) => {
    const state = await on.open(on.TodoAgendaScreenState, {});
    // Looked up anew on each call, so it shows the list as it is after a change.
    const item = () =>
      state.items.find((each) => each.source === 'own' && each.id === id) as (typeof state.items)[number];
    const fields: Json = { description: '', priority: 'normal' };
    // The edit and the move are made as the page opens, before the other phone changes anything,
    // and so they start from the old task.
    return { state, item, fields, edit: new on.Edit(() => fields), move: state.reschedule(item()) };
  };
  const [here, there] = [await open(one), await open(other)];
  here.fields.description = 'About Saturday';
  there.fields.priority = 'high';
  await here.state.editTask(here.item(), here.edit);
  // Sends the new priority from a page that still has an empty description, which must not erase
  // the one just written.
  await there.state.editTask(there.item(), there.edit);
  expect(there.item()).toMatchObject({ description: 'About Saturday', priority: 'high' });

  const clock = (at: Date) => timeInWords(wallClock(at).slice(11, 16)).am;
  const later = (hours: number) => new Date(due.getTime() + hours * 3_600_000);
  await here.move(later(1));
  // This move still starts from the first time, so it is refused with the time that the other
  // phone has set. Calling it again goes through.
  await expect(there.move(later(2))).rejects.toThrow(clock(later(1)));
  await there.move(later(2));
  expect(there.item().due).toEqual(later(2));

  // A sheet's "tomorrow" was refused once: its second tap knows what stands there.
  await there.state.reschedule(there.item())(later(72));
  const { state, item } = await open(one);
  await there.state.reschedule(there.item())(later(73));
  // Made while this page still shows 72 hours, though the task is at 73. Both lie beyond the 48
  // hours checked at the end, so that check passes only if the task was really postponed.
  const postpone = state.postponeToTomorrow(item());
  await expect(postpone()).rejects.toThrow(clock(later(73)));
  await postpone();
  expect(item().due?.getTime()).toBeLessThan(later(48).getTime());
});

test('what is done is for the appointment that is seen, and not for a new one that the other phone has made', async () => {
  const [one, other] = [await phone('ibo'), await phone('ibo')];
  const state = await one.open(one.TodoAgendaScreenState, {});
  // Kept as it was first seen, while item() finds the current one by the same key. The test needs
  // a prospect with an open appointment in the test data.
  const seen = state.items.find(({ source, completed }) => source === 'prospect' && !completed) as TodoItem;
  const item = () => state.items.find(({ key }) => key === seen.key);
  const date = new Date(Math.ceil(Date.now() / 60_000) * 60_000 + 5 * 86_400_000);
  await other.updateProspect(seen.id, { date });
  await expect(state.removeTodoItem(seen)()).rejects.toThrow();
  await vi.waitFor(() => expect(item()?.due).toEqual(date)); // told to look again, the member sees it
  // The tap was meant for the old appointment, so the new one must stay open. Only a tap on the
  // item as it is now completes it.
  await state.toggleTodoItem(seen);
  await vi.waitFor(() => expect(item()).toMatchObject({ due: date, completed: false }));
  await state.toggleTodoItem(item() as TodoItem);
  expect(item()).toMatchObject({ due: date, completed: true });
});
