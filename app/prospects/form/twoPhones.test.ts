/*
 * Checks what becomes of one prospect when two phones of the same member edit it in forms that
 * were opened before anything was changed. Changes to different fields must add up, while a change
 * to the same field is refused once and goes through when saved again. The order of the saves
 * matters, since each one makes the forms still open more outdated.
 */
import { expect, test } from 'vitest';
import { startTestServer } from '../../../server/core/testServer';
import { startPhone } from '../../core/testPhone';

const { address } = await startTestServer();
const ibo = () =>
  startPhone(address, 'ibo', async () => ({
    ...(await import('../prospects')),
    ...(await import('./ProspectFormScreen.state')),
  }));

test('two phones that edit one prospect keep what the other has changed', async () => {
  const [one, other] = [await ibo(), await ibo()];
  const of = async (phone: typeof one, id?: number) => {
    const all = (await phone.fetchProspects()).map(phone.prospectFromJson);
    // Without an id, takes the first prospect with both an appointment and notes; with one, finds
    // that same prospect again.
    const found = all.find((each) => (id ? each.id === id : each.hasAppointment && each.notes));
    return found as (typeof all)[number];
  };
  const { id = 0, notes } = await of(one);
  const form = async (phone: typeof one) =>
    phone.open(phone.ProspectFormScreenState, { prospect: await of(phone, id) });
  const [here, there, late] = [await form(one), await form(other), await form(other)];

  const date = new Date(Date.now() + 3 * 86_400_000);
  // Leaves a whole minute to compare with what comes back.
  date.setSeconds(0, 0);
  // addNote puts its text on a new line below the existing notes.
  await one.updateProspect(id, { date, addNote: 'Met today' });
  here.choose({ meetingType: 'Virtual' });
  await here.saveProspectForm();
  there.type('city', 'Jimma');
  await there.saveProspectForm();
  const both = { meetingType: 'Virtual', city: 'Jimma', appointmentDate: date, notes: `${notes}\nMet today` };
  expect(await of(one, id)).toMatchObject(both);

  // What both have changed is refused with what stands there, and replaced by whoever saves again.
  late.type('city', 'Adama');
  await late.saveProspectForm();
  expect(late.errors.city).toContain('Jimma');
  expect(await of(one, id)).toMatchObject(both);
  await late.saveProspectForm();
  expect(await of(one, id)).toMatchObject({ ...both, city: 'Adama' });
});
