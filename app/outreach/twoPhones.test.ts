/*
 * Lets two phones of the same leader edit the same record on one test server, to show that a save
 * does not undo what the other phone saved. The competing forms are opened before any of them
 * saves, so the later ones work from values that have become old. Classes and calls are taken from
 * the phone object, so that each form acts for its own phone.
 */
import { expect, test } from 'vitest';
import { type Json, toObjects } from '../../common/json';
import { startTestServer } from '../../server/core/testServer';
import { startPhone } from '../core/testPhone';

const { address } = await startTestServer();
const phone = () =>
  startPhone(address, 'leader', async () => ({
    ...(await import('../core/api')),
    ...(await import('../core/Edit')),
    ...(await import('./gate/PresentationGateScreen.state')),
    ...(await import('./gate/VisitorSheet.state')),
  }));
const [one, other] = [await phone(), await phone()];

test('a script that was unshared on the other phone is not shared again', async () => {
  const path = '/v1/library/scripts.php';
  const script = { title: 'Hello', content: 'Hi {name}', folder_id: null, is_global: true };
  const { id } = await one.apiPost(path, { action: 'save', ...script });
  const form = ({ Edit, apiPost }: typeof one) => {
    const draft: Json = { ...script };
    const edit = new Edit(() => draft);
    // `changes` leaves out what this phone did not touch: the first phone sends its new title
    // without the outdated `is_global: true` in its draft.
    return { draft, save: () => edit.send((changes) => apiPost(path, { action: 'save', ...changes, id })) };
  };
  const [here, there] = [form(one), form(other)];
  there.draft.is_global = false;
  await there.save();
  here.draft.title = 'Good morning';
  await here.save();
  const { scripts } = await one.apiGet(path);
  expect(toObjects(scripts).find((each) => each.id === id)).toMatchObject({ title: 'Good morning', is_global: false });
});

test('a visitor keeps the notes and the appointment of both phones', async () => {
  const sheet = async (of: typeof one) => {
    const list = await of.open(of.PresentationGateScreenState, {});
    const opened = list.visitors.find(({ is_mine }) => is_mine) as (typeof list.visitors)[0];
    return of.open(of.VisitorSheetState, { list, opened, close: () => {} });
  };
  // `late` has to be opened here as well; opened after the first save, it would already know the
  // new notes and meet no conflict.
  const [here, there, late] = [await sheet(one), await sheet(other), await sheet(other)];
  there.form.fields.followup = { date: '2031-03-05', time: '19:00' };
  there.form.fields.notes = 'Asks her husband';
  await there.saveVisitorFollowup();
  here.form.fields.status = 'thinking';
  await here.saveVisitorFollowup();
  late.form.fields.notes = 'Calls back';
  // Both changed the notes, so the first try is refused with the text that it would replace. The
  // member has then seen it, and the same save goes through below.
  await expect(late.saveVisitorFollowup()).rejects.toThrow('Asks her husband');
  const stands = async () => (await sheet(one)).form.fields;
  const followup = { date: '2031-03-05', time: '19:00' };
  expect(await stands()).toEqual({ status: 'thinking', notes: 'Asks her husband', followup });
  await late.saveVisitorFollowup();
  expect(await stands()).toEqual({ status: 'thinking', notes: 'Calls back', followup });
});
