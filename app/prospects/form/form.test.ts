/*
 * Drives the prospect form's state object without rendering it, against a test server, and then
 * reads the prospects back through the API to see what was really stored. The sheets, the contact
 * picker and the question before leaving are stubs, so no test waits for a tap. One server and one
 * member serve the whole run: what an earlier test saved is still there for a later one, so names
 * and phone numbers have to differ between tests. Only the login and the draft are set anew each
 * time.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { wallClock } from '../../../common/clock';
import { dateText } from '../../../common/dates';
import { startTestServer } from '../../../server/core/testServer';
import { apiClient, apiPost } from '../../core/api';
import { Draft } from '../../core/Draft';
import { createState, Page } from '../../core/page';
import { login } from '../../core/session';
import { snack } from '../../core/snack';
import { pickContact } from '../../platform/contacts';
import { extractProspectFromText } from '../prefill';
import {
  fetchProspects,
  newProspect,
  type ProspectRecord,
  postProspectActivity,
  prospectFromJson,
  updateProspect,
} from '../prospects';
import { ProspectFormScreenState } from './ProspectFormScreen.state';

// The stubbed sheet answers 'manual' at once; that answer is what close receives after a new
// prospect has been saved.
vi.mock('./FormSheets', () => ({ showNextStepSheet: async () => 'manual' }));
vi.mock('../../platform/contacts', () => ({ canPickContact: () => true, pickContact: vi.fn() }));
vi.mock('../../core/askToLeave', () => ({ askToLeave: async () => true }));

/**
 * The address is known only once the server runs, so the client's base is set here, before the
 * first login.
 */
const { address } = await startTestServer();
apiClient.base = `${address}/api`;
// A draft left by the test before would otherwise fill the next new form. `draft` is declared
// further down, which works because this callback runs only after the whole module has been
// evaluated.
beforeEach(async () => {
  await login('ibo', 'demo1234');
  draft().forget();
});
/**
 * The type names just the part of the draft that the tests read. Each call makes a new Draft under
 * the same key, so a read does not depend on an object that a form holds.
 */
const draft = () => new Draft<{ entered: { fields: { full_name: string } } }>(newProspect);

/**
 * Without props the form is one for a new prospect. `close` stands in for the page's closing, so a
 * test sees whether the form ended and with which answer.
 */
function open(props: ConstructorParameters<typeof ProspectFormScreenState>[0]['props'] = {}) {
  const close = vi.fn();
  const state = createState(ProspectFormScreenState, new Page(props, close));
  state.start();
  return { state, close };
}
const inADay = new Date(Date.now() + 86_400_000);
const tomorrow = dateText(inADay);
/**
 * Sets what an empty form reports as missing (name, phone, date and time), and the gender too, so
 * that a test can then spoil or add a single thing.
 */
const fill = (state: ProspectFormScreenState, name: string, phone: string) => {
  state.type('full_name', name);
  state.type('phone', phone);
  state.choose({ gender: 'F', appointment: { date: tomorrow, time: '10:00' } });
};
/**
 * Asks the server each time, so it shows what was stored and not what the form believes. Undefined
 * means that no prospect has this name.
 */
const inList = async (name: string): Promise<ProspectRecord | undefined> =>
  (await fetchProspects()).map(prospectFromJson).find(({ fullName }) => fullName === name);

test('a pasted text fills the form, which shows what is missing, and saves', async () => {
  const pasted = 'Almaz Gebre 0955 11 22 33, nurse in Adama, tomorrow 3 pm';
  const { state, close } = open({ prefill: await extractProspectFromText(pasted) });
  expect(state.fields).toMatchObject({ full_name: 'Almaz Gebre', phone: '+251955112233', city: 'Adama' });
  expect([...state.prefilled]).toEqual(expect.arrayContaining(['full_name', 'phone', 'city', 'appointment']));
  const { appointment } = state;
  // Only the date is emptied. The time that came from the text stays, so 'date' is the one error
  // and nothing reaches the server.
  state.choose({ appointment: { ...appointment, date: '' } });
  await state.saveProspectForm();
  expect(Object.keys(state.errors)).toEqual(['date']);
  expect(await inList('Almaz Gebre')).toBeUndefined();

  // The alternative has a date but no time. It does not block saving, and it is not stored by
  // half: altDate comes back undefined.
  state.choose({ gender: 'F', meetingType: 'Virtual', appointment, alternative: { date: tomorrow, time: '' } });
  state.type('age', '35');
  await state.saveProspectForm();
  expect(close).toHaveBeenCalledExactlyOnceWith('manual');
  // "3 pm" in the text is 15:00 at +03:00. The day is taken from wallClock and the offset is
  // written out, so the expected moment does not depend on the time zone of the machine.
  expect(await inList('Almaz Gebre')).toMatchObject({
    gender: 'F',
    meetingType: 'Virtual',
    notes: '',
    altDate: undefined,
    appointmentDate: new Date(`${wallClock(inADay).slice(0, 10)}T15:00+03:00`),
  });
});

test('what cannot be right is marked before anything is sent', async () => {
  const { state, close } = open();
  await state.saveProspectForm();
  expect(Object.keys(state.errors)).toEqual(['full_name', 'phone', 'date', 'time']);
  expect(snack.message).toBe('እባክዎ በቀይ የተመለከቱትን ይሙሉ');
  // One letter is enough for a name, so full_name leaves the errors. The phone has seven digits
  // where a full local number such as 0955112233 has ten.
  fill(state, 'A', '0911 22 3');
  // The same hour yesterday is a complete appointment, yet a passed one; that is marked at 'time',
  // not at 'date'.
  state.choose({ appointment: { date: dateText(new Date(Date.now() - 86_400_000)), time: '10:00' } });
  // 9 is too low, 111 too high, "abc" no number and 30.5 not whole. The other two errors must stay
  // beside that of the age.
  for (const age of ['9', '111', 'abc', '30.5']) {
    state.type('age', age);
    expect(state.validateProspectForm()).toBe(false);
    expect(Object.keys(state.errors)).toEqual(['phone', 'time', 'age']);
  }
  expect(close).not.toHaveBeenCalled();
});

test('a second number goes into the notes, however it was written behind the first', async () => {
  // The glued text splits into +251955100002 and 0966100001. Both rows carry the same second
  // number, so the expected note is the same, while the first numbers differ in their last digit.
  for (const [name, phones] of [
    ['Two Apart', '0955 100 001 / 0966 100 001'],
    ['Two Glued', '+2519551000020966100001'],
  ] as const) {
    const { state } = open();
    fill(state, name, phones);
    await state.saveProspectForm();
    const saved = await inList(name);
    expect(saved).toMatchObject({ phone: expect.stringMatching(/^\+25195510000\d$/), notes: '📞 +251966100001' });
  }
});

test('a contact without a number does not keep that of the one before', async () => {
  const { state } = open();
  // Sets what the contact picker will answer, lets the form take it over, and returns the name and
  // phone that then stand in the fields.
  const pick = async (fullName: string, ...phoneNumbers: string[]) => {
    vi.mocked(pickContact).mockResolvedValue({ fullName, phoneNumbers });
    await state.pickContactIntoForm();
    return [state.fields.full_name, state.fields.phone];
  };
  expect(await pick('Hana', '0955 100 003')).toEqual(['Hana', '+251955100003']);
  expect(await pick('Sara')).toEqual(['Sara', '']);
  // A number typed by hand is not one that a contact brought, so the next contact without a number
  // leaves it, exactly as it was typed.
  state.type('phone', '0955 100 004');
  expect(await pick('Marta')).toEqual(['Marta', '0955 100 004']);
});

test('the verdict is always that of the number in the field', async () => {
  const [taken] = (await fetchProspects()).map(prospectFromJson);
  if (!taken) throw new Error('no demo prospects');
  const { state, close } = open();
  fill(state, 'Twin', taken.phone);
  // Typing starts the check in the background, so the verdict has to be waited for.
  await vi.waitFor(() => expect(state.duplicate.mine).toMatchObject({ id: taken.id, fullName: taken.fullName }));
  await state.saveProspectForm();
  expect(snack.message).toContain(taken.fullName);

  // A check that fails or comes late says nothing about the next number.
  state.type('phone', '0955 000 001');
  // Typing drops the old verdict in the same step, before a new check has even begun.
  expect(state).toMatchObject({ duplicate: {}, checkingPhone: false });
  state.type('phone', taken.phone);
  // This check starts with the taken number, but the field holds another by the time it ends. Its
  // answer must be dropped, or the new number would be called a duplicate.
  const late = state.runPhoneDuplicateCheck();
  state.type('phone', '0955 000 002');
  await late;
  expect(state.duplicate.mine).toBeUndefined();

  // The server looks again, whatever the form knew.
  state.type('phone', taken.phone);
  // The typing has just cleared the verdict. The save is refused all the same, the form stays open
  // with its name, and the verdict appears again.
  await state.saveProspectForm();
  expect(close).not.toHaveBeenCalled();
  expect(state.fields.full_name).toBe('Twin');
  await vi.waitFor(() => expect(state.duplicate.mine?.id).toBe(taken.id));
});

test('an edited prospect keeps its own number, its passed appointment and what the form does not show', async () => {
  const all = (await fetchProspects()).map(prospectFromJson);
  // A passed appointment is refused for a new prospect, but an edited one that already has it must
  // still be savable.
  const prospect = all.find(({ isAppointmentOverdue }) => isAppointmentOverdue);
  if (!prospect) throw new Error('no overdue prospect');
  const { state, close } = open({ prospect });
  // The number is in the list, though only as that of this very prospect, so it is no duplicate.
  await state.runPhoneDuplicateCheck();
  expect(state.duplicate.mine).toBeUndefined();
  state.type('city', 'Gondar');
  state.type('notes', 'Prefers evenings');
  await state.saveProspectForm();
  expect(close).toHaveBeenCalledExactlyOnceWith(true);
  const { appointmentDate, education, want, status } = prospect;
  const kept = { appointmentDate, education, want, status };
  expect(await inList(prospect.fullName)).toMatchObject({ ...kept, city: 'Gondar', notes: 'Prefers evenings' });

  // Whose appointment was cleared needs none for another phone number.
  await postProspectActivity({ action: 'followup', id: prospect.id, next_at: '' });
  const { state: without } = open({ prospect: (await inList(prospect.fullName)) as ProspectRecord });
  without.type('phone', '0955 000 010');
  await without.saveProspectForm();
  expect(await inList(prospect.fullName)).toMatchObject({ phone: '+251955000010', appointmentDate: undefined });

  // What another phone has changed while the form was open stays.
  const edited = (await inList(prospect.fullName)) as ProspectRecord;
  // Both forms open before the update below and so hold the same outdated copy.
  const [one, other] = [open({ prospect: edited }).state, open({ prospect: edited }).state];
  const date = new Date(`${tomorrow}T15:00`);
  await updateProspect(edited.id as number, { date, notes: 'Met today' });
  one.type('city', 'Jimma');
  await one.saveProspectForm();
  expect(await inList(prospect.fullName)).toMatchObject({ city: 'Jimma', notes: 'Met today', appointmentDate: date });
  // This form still knows the old city, notes and date. Since only the meeting type was touched,
  // Jimma and the new date must survive its save.
  other.choose({ meetingType: 'Virtual' });
  await other.saveProspectForm();
  expect(await inList(prospect.fullName)).toMatchObject({
    city: 'Jimma',
    meetingType: 'Virtual',
    appointmentDate: date,
  });
});

test('what nobody knows of a prospect is open in the form, and stays so when something else is saved', async () => {
  const visitor = {
    sponsor_user_id: 'ibo',
    full_name: 'Sara Tadesse',
    phone: '0955 000 009',
    dream: 'A shop of her own',
  };
  const appointment_date = `${tomorrow}T10:00`;
  // Comes in as a visitor's own entry, without gender, meeting type or country. The form must not
  // put a default in their place, or saving the city would store a guess.
  await apiPost('/v1/public/prospect_create.php', { ...visitor, challenge: 'No time', appointment_date });
  const { state } = open({ prospect: (await inList('Sara Tadesse')) as ProspectRecord });
  const unknown = { gender: '', meetingType: '' };
  expect(state).toMatchObject({ ...unknown, fields: { country: '' } });
  state.type('city', 'Gondar');
  await state.saveProspectForm();
  expect(await inList('Sara Tadesse')).toMatchObject({ ...unknown, city: 'Gondar', country: '' });
});

test('nothing that was typed goes with a failure or one touch of the back button', async () => {
  const { state, close } = open();
  // False lets the back button close the page: nothing has been entered yet. True means that the
  // form keeps the page for now.
  expect(state.page.beforeBack?.()).toBe(false);
  fill(state, 'Lensa Abdi', '0955 000 003');
  // Nothing is expected to answer on this port, so the request fails as it would without a
  // connection.
  apiClient.base = 'http://127.0.0.1:1/api';
  const saving = state.saveProspectForm();
  expect(state.page.beforeBack?.()).toBe(true); // stays, without asking, until the server has answered
  await saving;
  // The base is shared by all tests here; left as it was, the next login would fail too.
  apiClient.base = `${address}/api`;
  expect(state.saving.error).toMatch(/^ግንኙነት የለም/);
  expect(state.fields.full_name).toBe('Lensa Abdi');
  expect(close).not.toHaveBeenCalled();
  expect(state.page.beforeBack?.()).toBe(true);
  // The stubbed question says yes, but only after a promise, so the page closes a moment later and
  // without an answer.
  await vi.waitFor(() => expect(close).toHaveBeenCalledExactlyOnceWith());
});

test('what was entered of a new prospect is there again after the app was ended, also when another was saved, and goes with the form', async () => {
  const { state } = open();
  expect(draft().read()).toBeUndefined();
  fill(state, 'Half Entered', '0955443322');
  // The draft is written some time after the typing, so its arrival is waited for.
  const isKept = (name: string) => vi.waitFor(() => expect(draft().read()?.entered.fields.full_name).toBe(name));
  await isKept('Half Entered');
  await new Promise((resolve) => setTimeout(resolve, 300)); // the phone ends the app: this form writes no more
  const [prospect] = (await fetchProspects()).map(prospectFromJson);
  // Saving an existing prospect must leave the draft of the new one alone.
  const { state: other } = open({ prospect });
  other.type('city', 'Gondar');
  await other.saveProspectForm();
  const { state: again } = open();
  expect(again).toMatchObject({ gender: 'F', fields: { full_name: 'Half Entered' } });
  // Closing the page drops the draft, so the form opened next starts empty.
  again.page.closed();
  expect(open().state.fields.full_name).toBe('');

  // While the sheet asks who comes next, this one is no longer offered.
  const { state: saved } = open();
  fill(saved, 'Wholly Entered', '0955443323');
  await isKept('Wholly Entered');
  await saved.saveProspectForm();
  // Leaves time for a delayed write, which could bring the draft back after the save had removed
  // it.
  await new Promise((resolve) => setTimeout(resolve, 300));
  expect(draft().read()).toBeUndefined();
});
