/*
 * Runs the list's states against a real test server and database, with no components drawn. Each
 * test logs in as a member, replaces that member's prospects with its own rows and then works
 * through the same state objects and actions that the screens use. Server, database and API
 * address are shared by the whole file, so the tests rely on listOf to start afresh and on offline
 * to put the address back. Results are often checked twice, in the local list and after a reload.
 */
import { reaction } from 'mobx';
import { expect, test, vi } from 'vitest';
import { buildAppointmentTag } from '../../../common/prospects/appointmentMarker';
import type { Row } from '../../../server/core/database';
import { sql } from '../../../server/core/sql';
import { startTestServer } from '../../../server/core/testServer';
import { apiClient } from '../../core/api';
import { createState, Page } from '../../core/page';
import { login } from '../../core/session';
import { loadNotifications } from '../../notifications/notificationList';
import { preferences } from '../../platform/preferences';
import { ProspectFormScreenState } from '../form/ProspectFormScreen.state';
import {
  fetchProspectActivity,
  fetchWholeProspect,
  lastOwnProspects,
  type ProspectRecord,
  updateProspect,
} from '../prospects';
import { holdProspect } from './actions';
import type { FilterKey } from './filters';
import { MergeSheetState } from './MergeSheet.state';
import { ProspectSheetState } from './ProspectSheet.state';
import { ProspectsScreenState } from './ProspectsScreen.state';

const { address, database } = await startTestServer();
apiClient.base = `${address}/api`;

/** A member whose list holds these prospects and nothing else. */
async function listOf(handle: string, prospects: Row[]): Promise<ProspectsScreenState> {
  // Comes first, as the id below is that of whoever is logged in.
  await login(handle, 'demo1234');
  const id = apiClient.currentUser?.id;
  // Several tests use the same member, so the rows of the one before have to go.
  await database.rows(sql`delete from prospects where owner_id = ${id}`);
  // Rows name only what matters to a test: without a status they are new, and without an age they
  // are a day old. due counts hours from now and age counts days back. A missing due stays null
  // through the addition, which means no appointment.
  await database.rows(sql`
    insert into prospects (owner_id, full_name, phone, city, status, done_from, notes, meeting_type, next_at, created_at)
    select ${id}, name, coalesce(phone, ''), coalesce(city, ''), coalesce(status, 'new'), done_from, coalesce(notes, ''),
      coalesce(type, 'Physical'), now() + due * interval '1 hour', now() - coalesce(age, 1) * interval '1 day'
    from jsonb_to_recordset(${JSON.stringify(prospects)}::jsonb) as p
      (name text, phone text, city text, status text, done_from text, notes text, type text, due numeric, age numeric)`);
  const list = createState(ProspectsScreenState, new Page({}));
  await list.reloadProspects();
  return list;
}
const names = (list: ProspectsScreenState) => list.shownRecords.map(({ fullName }) => fullName);
/**
 * Sends requests to a local port where no server is expected, so that they fail at once. The work
 * must resolve in spite of that, because the address is put back only after it.
 */
async function offline(work: () => Promise<unknown>) {
  apiClient.base = 'http://127.0.0.1:1/api';
  await work();
  apiClient.base = `${address}/api`;
}

test('new ones stand first, then who is late, then the newest; filters and search leave the right ones', async () => {
  const list = await listOf('ibo', [
    { name: 'Abdi', status: 'called', due: -30, phone: '+251911223344' },
    { name: 'ሰላም ፀሐይ', due: 300, age: 7, city: 'Adama \u00a02' },
    { name: 'Chaltu', status: 'joined', done_from: 'progress', due: -30, age: 3 },
    { name: 'Dawit', status: 'contacted', done_from: 'new', due: -30, age: 2 },
    { name: 'Hawi', status: 'hold', due: -30, age: 4 },
    { name: 'Eden', status: 'called', due: 0 },
    { name: 'Fayo', status: 'joined', done_from: 'progress', due: 0 },
  ]);
  // Follows the places of inListOrder: the new one gets 0+2+1 = 3 although it is the oldest, Eden
  // 4+0+0 = 4, Abdi 4+0+1 = 5 and Fayo 4+2+0 = 6. The last three share 7 and stand by age: 2, 3
  // and 4 days.
  expect(names(list)).toEqual(['ሰላም ፀሐይ', 'Eden', 'Abdi', 'Fayo', 'Dawit', 'Chaltu', 'Hawi']);
  // Eden is both due today and overdue, so the filters may overlap. Fayo is due at the same hour
  // but missing under today, which also asks for an open appointment.
  const filtered: Partial<Record<FilterKey, string[]>> = {
    today: ['Eden'],
    overdue: ['Eden', 'Abdi'],
    upcoming: ['ሰላም ፀሐይ'],
    done: ['Eden', 'Abdi', 'Fayo', 'Dawit', 'Chaltu'],
  };
  for (const [key, expected] of Object.entries(filtered)) {
    list.filterKey = key as FilterKey;
    expect(names(list)).toEqual(expected);
    // The number on the pill has to agree with the rows that the filter leaves.
    expect(list.counts[list.filterKey]).toBe(expected.length);
  }
  list.clearProspectFilters();
  // Covers what people really type or paste: other letter case, a no-break space in the city, a
  // local number against one stored with +251, dashes, invisible direction marks around a number,
  // Ethiopic letters that sound alike, and a space at the end.
  for (const [text, expected] of [
    ['ADAMA 2', ['ሰላም ፀሐይ']],
    ['0911 22 33', ['Abdi']],
    ['+251-911', ['Abdi']],
    ['\u202a+251 911\u202c', ['Abdi']],
    ['ሠላም ጸሀይ', ['ሰላም ፀሐይ']],
    ['abdi ', ['Abdi']],
  ] as const) {
    list.searchText = text;
    expect(names(list)).toEqual(expected);
  }
});

test('a long list shows its top while the rest is on its way, and stays as it is without a network', async () => {
  // Every third one is new, starting with P0, which is also the youngest. The appointments lie
  // from 21 days back to 77 days ahead, the nearest being 24 hours away on either side.
  const many = Array.from({ length: 5200 }, (_, n) => ({
    name: `P${n}`,
    phone: `+2519${20_000_000 + n}`,
    status: n % 3 ? 'called' : 'new',
    due: ((n % 50) - 10.5) * 48, // none today, which may be another day here than in Addis Ababa
    age: 1 + n / 100,
  }));
  const seen: { top: unknown[]; whole: boolean }[] = [];
  // Loads nothing itself before the network is cut: it watches what the list inside listOf brings
  // in, as both show the same records.
  const list = createState(ProspectsScreenState, new Page({}));
  // Notes the first 100 names each time the records or the whole flag change, so the steps in
  // between can be looked at afterwards.
  const stop = reaction(
    () => [list.records, lastOwnProspects().whole] as const,
    ([records, whole]) => seen.push({ top: records.slice(0, 100).map(({ fullName }) => fullName), whole }),
  );
  await listOf('leader', many);
  stop();
  expect(list.records).toHaveLength(5200);
  // The first sight of an unfinished list must already have its final top, or rows would jump
  // under the reader. If no such moment was seen, the left side is undefined and the test fails as
  // well.
  expect(seen.find(({ top, whole }) => top.length && !whole)?.top).toEqual(seen.at(-1)?.top);

  // The failed reload is reported in loading.error, here with the Amharic words for no connection,
  // and the records loaded before stay.
  await offline(list.reloadProspects);
  expect(list.loading.error).toMatch(/^ግንኙነት የለም/);
  expect(list.records).toHaveLength(5200);
});

test('notes and a hold leave the appointment alone, and what was typed outlives a failure', async () => {
  const list = await listOf('ibo', [
    { name: 'Abdi', notes: 'Met at church' },
    { name: 'Hawi', notes: 'Met at church', type: 'Virtual', due: 48 },
  ]);
  const [abdi, hawi] = ['Abdi', 'Hawi'].map((name) => list.records.find(({ fullName }) => fullName === name));
  if (!abdi || !hawi) throw new Error('not listed');
  // Each call makes a fresh sheet for the same abdi object, which was taken before any change.
  // Text that shows up in a later sheet must therefore come from a kept draft.
  const open = (over = list) =>
    createState(ProspectSheetState, new Page({ list: over, opened: abdi, close: () => {} }));
  const sheet = open();
  sheet.notes.text = 'Met at churc';
  sheet.notes.text = 'Met at church'; // as it was: that hides no later notes
  expect(preferences.allWith('Met at')).toEqual([]);
  sheet.notes.text = ' Call after work ';
  await offline(sheet.saveSheetNotes);
  const later = createState(ProspectsScreenState, new Page({})); // the list was left meanwhile
  // The draft comes back exactly as typed, spaces included. Only the successful save below trims
  // it.
  expect(open(later).notes.text).toBe(' Call after work ');
  expect(await sheet.saveSheetNotes()).toBe(true);
  expect(sheet.record).toMatchObject({ notes: 'Call after work', appointmentDate: undefined });

  // The hold adds its line to the notes and must leave the meeting type and date as they were.
  // This is checked on the local record first, then on what the server returns.
  await holdProspect(hawi);
  const notes = 'Met at church\n⏸️ ለጊዜው ቆሟል።';
  const kept = { status: 'hold', notes, meetingType: 'Virtual', appointmentDate: hawi.appointmentDate };
  expect(list.recordOf(hawi.id)).toMatchObject(kept);
  await list.reloadProspects();
  expect(list.recordOf(hawi.id)).toMatchObject(kept);
});

test('a list has the beginnings of long texts, and nothing of them is lost', async () => {
  // The last word stands behind a thousand repeats, so its presence shows that a text is whole and
  // not just its beginning.
  const notes = `${'ሰርግ ላይ ተገናኘን። '.repeat(1000)}Football`;
  const list = await listOf('ibo', [{ name: 'Abdi', notes, due: 48 }]);
  await database.rows(sql`update prospects set dream = ${`${'የራሴ ቤት '.repeat(120)}Garden`} where full_name = 'Abdi'`);
  await list.reloadProspects();
  const [listed] = list.records as [ProspectRecord];
  // Far less than the notes alone would take, so the list can hold only a part of them.
  expect(JSON.stringify(lastOwnProspects().rows).length).toBeLessThan(2000);
  list.searchText = 'garden';
  expect(names(list)).toEqual(['Abdi']);

  const whole = async () => (await fetchWholeProspect(listed.id as number)).notes;
  // Saves an appointment with notes built from the shortened text. The server must still have the
  // full notes afterwards, not the beginning that was sent. The date lies far ahead, in 2096.
  await updateProspect(listed.id as number, { notes: buildAppointmentTag(listed, listed.notes), date: new Date(4e12) });
  expect(await whole()).toBe(notes);
  await holdProspect(listed);
  expect(await whole()).toBe(`${notes}\n⏸️ ለጊዜው ቆሟል።`);
  // Marks the row as changed without touching its texts, so that the sheet below begins with a
  // record that is not whole.
  await database.rows(sql`update prospects set updated_at = now() where full_name = 'Abdi'`);
  await list.reloadProspects();

  const sheet = createState(ProspectSheetState, new Page({ list, opened: listed, close: () => {} }));
  expect(sheet.record.isWhole).toBe(false);
  await sheet.start();
  expect(sheet.notes.text).toContain('Football');
  const form = createState(ProspectFormScreenState, new Page({ prospect: listed }));
  // Not awaited, so that the form can be seen before the full notes arrive. It must not be ready
  // until then, or the shortened text could be edited and saved.
  form.start();
  expect(form.isReady).toBe(false);
  await vi.waitFor(() => expect(form.fields.notes).toContain('Football'));
});

test('twins written as 09… and +251… become one, with the notes and the history of both', async () => {
  const list = await listOf('ibo', [
    { name: 'ሄኖክ', phone: '0911223344', notes: 'ከድሮ ስልኬ' },
    { name: 'ሄኖክ በቀለ', phone: '+251911223344', notes: 'ከስራ በኋላ', due: 48 },
    { name: 'Abdi', phone: '0911223355' },
  ]);
  // Gives each twin a history entry with its own name as the body, which later shows whose history
  // survived. The pattern fits both spellings of the number.
  await database.rows(sql`
    insert into prospect_entries (prospect_id, type, body) select id, 'note', full_name from prospects
    where phone like '%911223344'`);
  // One number is shared, and one record is more than needed.
  expect(list.duplicates).toEqual({ numbers: 1, extra: 1 });
  const close = vi.fn();
  const sheet = createState(MergeSheetState, new Page({ close }));
  // Stands for the same sheet open in a second place. Both load their groups before either merges.
  const elsewhere = createState(MergeSheetState, new Page({ close }));
  await Promise.all([sheet.start(), elsewhere.start()]);
  const [group] = sheet.groups;
  if (!group) throw new Error('no group');
  const kept = group.items[1]?.id;
  sheet.keepChoice[group.key] = kept;
  // A merge that fails must leave an error and keep the sheet open, so that it can be tried again.
  await offline(() => sheet.mergeDuplicates(group));
  expect(sheet.merging.error).not.toBe('');
  expect(close).not.toHaveBeenCalled();
  expect(await sheet.mergeDuplicates(group)).toBe(true);
  expect(close).toHaveBeenCalled();
  // The twins are already one by now. Asking again counts as success and simply clears the group
  // from this sheet.
  expect(await elsewhere.mergeDuplicates(group)).toBe(true);
  expect(elsewhere).toMatchObject({ groups: [], merging: { error: '' } });

  // The first round checks what the merge did to the local list, the second what the server holds.
  // The lines of the notes are sorted because their order does not matter.
  for (const reload of [false, true]) {
    if (reload) await list.reloadProspects();
    expect(list.records).toHaveLength(2);
    expect(list.duplicates.extra).toBe(0);
    expect(list.recordOf(kept)?.notes.split('\n').sort()).toEqual(['ከስራ በኋላ', 'ከድሮ ስልኬ']);
    expect(list.recordOf(kept)?.hasAppointment).toBe(true);
  }
  const { timeline } = await fetchProspectActivity(kept);
  expect(timeline.map((entry: Row) => entry.body)).toEqual(expect.arrayContaining(['ሄኖክ', 'ሄኖክ በቀለ']));
});

test('whom a notice tells of stands in the open list, too', async () => {
  const list = await listOf('ibo', []);
  await list.start();
  // Loaded once before the visitor registers, so that the second load is the one that brings the
  // new notice.
  await loadNotifications();
  const visitor = { key: 'a'.repeat(32), member: 'ibo', full_name: 'ሰላም', phone: '0911223300', country: 'Ethiopia' };
  // A plain fetch instead of apiClient, as the visitor is not the member who is logged in.
  await fetch(`${address}/api/v1/public/gate_register.php`, {
    method: 'POST',
    headers: { 'content-type': 'application/json' },
    body: JSON.stringify(visitor),
  });
  await loadNotifications();
  await vi.waitFor(() => expect(names(list)).toEqual(['ሰላም']));
  list.page.closed();
});
