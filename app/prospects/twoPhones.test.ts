import { expect, test, vi } from 'vitest';
import { startTestServer } from '../../server/core/testServer';
import { startPhone } from '../core/testPhone';

const { address } = await startTestServer();
const ibo = () =>
  startPhone(address, 'ibo', async () => ({
    ...(await import('./prospects')),
    ...(await import('./form/ProspectFormScreen.state')),
    ...(await import('./list/ProspectsScreen.state')),
    ...(await import('./list/ProspectSheet.state')),
    ...(await import('./detail/ProspectDetailScreen.state')),
  }));

test('two phones that edit one prospect keep what the other has changed', async () => {
  const [one, other] = [await ibo(), await ibo()];
  const of = async (phone: typeof one, id?: number) => {
    const all = (await phone.fetchProspects()).map(phone.prospectFromJson);
    const found = all.find((each) => (id ? each.id === id : each.hasAppointment && each.notes));
    return found as (typeof all)[number];
  };
  const { id = 0, notes } = await of(one);
  const form = async (phone: typeof one) =>
    phone.open(phone.ProspectFormScreenState, { prospect: await of(phone, id) });
  const [here, there, late] = [await form(one), await form(other), await form(other)];

  const date = new Date(Date.now() + 3 * 86_400_000);
  date.setSeconds(0, 0);
  await one.updateProspect(id, { date, addNote: 'Met today' });
  here.choose({ meetingType: 'Virtual' });
  await here.saveProspectForm();
  there.type('city', 'Ziway');
  await there.saveProspectForm();
  const both = { meetingType: 'Virtual', city: 'Ziway', appointmentDate: date, notes: `${notes}\nMet today` };
  expect(await of(one, id)).toMatchObject(both);

  // What both have changed is refused with what stands there, and replaced by whoever saves again.
  late.type('city', 'Woliso');
  await late.saveProspectForm();
  expect([late.errors.city, late.saving.error]).toEqual([expect.stringContaining('Ziway'), '']);
  expect(await of(one, id)).toMatchObject(both);
  await late.saveProspectForm();
  expect(await of(one, id)).toMatchObject({ ...both, city: 'Woliso' });
});

test('notes, status, heat and appointment of a prospect are changed as they were seen', async () => {
  const [one, other] = [await ibo(), await ibo()];
  const list = await one.open(one.ProspectsScreenState, {});
  const record = list.records.find(({ isAppointmentOpen, status }) => isAppointmentOpen && status !== 'hold');
  const { id = 0 } = record ?? {};
  const inList = () => list.recordOf(id) as NonNullable<typeof record>;
  const detail = await one.open(one.ProspectDetailScreenState, { id });
  await vi.waitFor(() => expect(detail.loading.done).toBe(true));

  // The sheet shows what has just arrived, and what is typed into it goes over nothing unseen.
  await other.updateProspect(id, { notes: 'Has a shop' });
  const sheet = await one.open(one.ProspectSheetState, { list, opened: inList(), close: () => {} });
  expect([sheet.notes.text, inList().notes]).toEqual(['Has a shop', 'Has a shop']);
  sheet.notes.text = 'Has a shop and a car';
  await other.updateProspect(id, { notes: 'Has two shops' });
  expect([await sheet.saveSheetNotes(), sheet.savingNote.error]).toEqual([false, expect.stringContaining('two shops')]);
  expect(sheet.notes.text).toBe('Has a shop and a car');
  expect(await sheet.saveSheetNotes()).toBe(true);

  // One tap decides about what is shown; refused, it shows what stands there.
  const seen = inList();
  const date = new Date(Math.ceil(Date.now() / 60_000) * 60_000 + 86_400_000);
  await other.updateProspect(id, { status: 'joined', date });
  await expect(one.changeStatus(seen, 'hold')).rejects.toMatchObject({ statusCode: 409 });
  await detail.clearFollowUp();
  await vi.waitFor(() => expect(detail.next).toEqual(date));
  await vi.waitFor(() => expect(inList()).toMatchObject({ status: 'converted', appointmentDate: date }));
  await other.postProspectActivity({ action: 'heat', id, heat: 'cold' });
  await detail.setProspectHeat('hot', 'Hot');
  await vi.waitFor(() => expect(detail.prospect.heat).toBe('cold'));
  await detail.setProspectHeat('hot', 'Hot');
  await detail.clearFollowUp();
  expect(detail).toMatchObject({ next: undefined, prospect: { heat: 'hot' } });
});
