/*
 * Drives the calendar's state, service and time proposal against a real test server and database,
 * without drawing the screen. Most server tests begin with openCalendar, act on the state it
 * returns and compare what the selected day would list. The tests share the process time zone, the
 * API base, the login, the last snack message and the database, so they have to run one after
 * another, and one that breaks the API base must set it back.
 */
import { afterAll, expect, test, vi } from 'vitest';
import { dateText } from '../../../common/dates';
import type { Row } from '../../../server/core/database';
import { sql } from '../../../server/core/sql';
import { startTestServer } from '../../../server/core/testServer';
import { apiClient } from '../../core/api';
import { createState, Page } from '../../core/page';
import { login } from '../../core/session';
import { snack } from '../../core/snack';
import { proposedTime } from './CalendarEditorSheet';
import { calendarService, canEditCalendar, parseCalendarEvent } from './calendarService';
import { monthGridDays, StrategicCalendarScreenState } from './StrategicCalendarScreen.state';

const { address, database } = await startTestServer();
apiClient.base = `${address}/api`;
const { TZ } = process.env;
afterAll(() => void (process.env.TZ = TZ));

/**
 * The reminder is on so that entries made from this count towards activeReminders.
 */
const entry = { description: '', time: '09:00', isEvent: false, reminder: true, isGlobal: false };
/**
 * Logging in comes first because the prospect clean-up needs the current user's id and creating
 * entries goes through the API. Calendar entries are deleted for all users. Month and day are set
 * by hand before loading, as start() is not called here.
 */
async function openCalendar(day: string, titles: string[]): Promise<StrategicCalendarScreenState> {
  await login('ibo', 'demo1234');
  await database.rows(sql`delete from calendar_entries`);
  await database.rows(sql`delete from prospects where owner_id = ${apiClient.currentUser?.id}`);
  for (const title of titles) await calendarService.createCalendarEvent({ ...entry, title, date: day });
  const state = createState(StrategicCalendarScreenState, new Page({}));
  state.focusedMonth = day.slice(0, 7);
  state.selectedDay = day;
  await state.loadCalendarMonth();
  return state;
}
const shown = (state: StrategicCalendarScreenState) =>
  state.eventsOfDay(state.selectedDay).map((event) => `${event.title}${state.isDone(event) ? ' ✓' : ''}`);

test.each(['America/Los_Angeles', 'Pacific/Kiritimati'])('a month is drawn in whole weeks in %s', (zone) => {
  process.env.TZ = zone;
  // January 2026 begins on a Thursday, so four December days precede its 31: 35 cells. February
  // fills Sunday to Saturday exactly, 28. August begins on a Saturday: 6 + 31 + 5 makes 42.
  for (const [month, first, last, cells] of [
    ['2026-01', '2025-12-28', '2026-01-31', 35],
    ['2026-02', '2026-02-01', '2026-02-28', 28],
    ['2026-08', '2026-07-26', '2026-09-05', 42],
  ] as const) {
    const days = monthGridDays(month);
    // Counting distinct days catches one that is skipped by a time zone shift, which the first and
    // last day alone would not reveal.
    expect([days[0], days.at(-1), new Set(days).size]).toEqual([first, last, cells]);
  }
  const state = createState(StrategicCalendarScreenState, new Page({}));
  state.focusedMonth = '2025-12';
  state.showNextCalendarMonth();
  expect(state.focusedMonth).toBe('2026-01');
  state.mode = 'Ethiopian';
  // January 2026 touches two Ethiopian months of one year, so the year stands once. September 2026
  // crosses the new year and needs both years; the short month in between is not named.
  expect(state.monthTitle).toBe('ታኅሣሥ – ጥር 2018');
  state.focusedMonth = '2026-09';
  expect(state.monthTitle).toBe('ነሐሴ 2018 – መስከረም 2019');
  state.focusedMonth = '2026-01';
  state.showPreviousCalendarMonth();
  expect(state.focusedMonth).toBe('2025-12');
});

test('a month that cannot be read says so, and takes nothing away; each entry stays in its own month', async () => {
  const state = await openCalendar('2031-05-31', ['Call Hawi']);
  // Nothing is expected to answer there, so the request fails while the month loaded earlier is
  // still held.
  apiClient.base = 'http://127.0.0.1:1/api';
  await state.loadCalendarMonth();
  expect(state.focused?.loading.error).toMatch(/^ሜይ 2031፦ መጫን አልተቻለም።/);
  expect(shown(state)).toEqual(['Call Hawi']);
  apiClient.base = `${address}/api`;
  // Tapped through faster than the server answers.
  state.showNextCalendarMonth();
  // May goes to June, July and back to June, without waiting for any load. The selected day stays
  // in May, which is why its entry is still listed while June is empty.
  state.showNextCalendarMonth();
  state.showPreviousCalendarMonth();
  await state.loadCalendarMonth();
  expect(state.focusedMonth).toBe('2031-06');
  expect(state.focused?.events).toEqual([]);
  expect(shown(state)).toEqual(['Call Hawi']);
});

test('a tick shows at once and goes back when the server refuses; what was deleted can be brought back', async () => {
  const state = await openCalendar('2031-05-31', ['Call Hawi', 'Call Abdi']);
  const find = (title: string) => {
    const event = state.eventsOfDay('2031-05-31').find((each) => each.title === title);
    if (!event) throw new Error(`${title} is not there`);
    return event;
  };
  // The promise is kept and not awaited, so the next check sees the state before the server has
  // answered.
  const ticking = state.toggleCalendarEntryDone(find('Call Hawi'));
  expect(shown(state)).toEqual(['Call Hawi ✓', 'Call Abdi']);
  await ticking;
  expect(shown(state)).toEqual(['Call Hawi ✓', 'Call Abdi']);
  // Both entries have a reminder; ticking one leaves 1.
  expect(state.activeReminders).toBe(1);

  apiClient.base = 'http://127.0.0.1:1/api';
  const refused = state.toggleCalendarEntryDone(find('Call Abdi'));
  expect(shown(state)).toEqual(['Call Hawi ✓', 'Call Abdi ✓']);
  // Awaiting this without a catch also proves that a refused tick is reported by the snack and
  // does not throw.
  await refused;
  expect(snack.message).toMatch(/^⚠️ መቀየር አልተቻለም።/);
  expect(shown(state)).toEqual(['Call Hawi ✓', 'Call Abdi']);

  apiClient.base = `${address}/api`;
  await state.removeCalendarEntry(find('Call Hawi'));
  expect(shown(state)).toEqual(['Call Abdi']);
  await snack.options.action?.run();
  await state.loadCalendarMonth();
  // Sorted, because the position of the restored entry is not what matters here; that it comes
  // back still ticked is.
  expect(shown(state).sort()).toEqual(['Call Abdi', 'Call Hawi ✓']);

  // What another phone has deleted goes, whatever is tapped of it.
  await database.rows(sql`delete from calendar_entries`);
  // The state still holds both entries. Ticking the first may drop only that one, or find would
  // throw for the second.
  await state.toggleCalendarEntryDone(find('Call Abdi'));
  await state.removeCalendarEntry(find('Call Hawi'));
  expect(shown(state)).toEqual([]);
  expect(snack.message).toMatch('Call Hawi'); // deleted, as it was meant to be
});

test('an entry stands at the hour of the phone’s own clock, also where Addis Ababa has the next month already', async () => {
  // New York is four hours behind UTC in May, so 20:00 on the 31st is midnight UTC on 1 June and
  // already 03:00 in Addis Ababa. The entry must still be listed under 31 May.
  process.env.TZ = 'America/New_York';
  const state = await openCalendar('2031-05-31', []);
  await calendarService.createCalendarEvent({ ...entry, title: 'Call Hawi', date: '2031-05-31', time: '20:00' });
  await state.loadCalendarMonth();
  expect(state.eventsOfDay('2031-05-31')).toMatchObject([{ title: 'Call Hawi', time: '20:00' }]);
  expect(await database.rows(sql`select at from calendar_entries`)).toMatchObject([
    { at: expect.stringMatching(/^2031-06-01.00:00/) },
  ]);
});

test.each([
  ['2026-03-05T08:00', '2026-03-05', '12:00'],
  ['2026-03-05T11:45', '2026-03-05', '13:00'],
  ['2026-03-05T14:40', '2026-03-05', '16:00'],
  ['2026-03-05T23:10', '2026-03-05', '23:59'],
  ['2026-03-05T14:40', '2026-03-06', '12:00'],
])('no entry is overdue when it is born: at %s one for %s is proposed for %s', (now, day, time) => {
  // Only Date is faked; real timers keep running. The given time has no zone and is read as local,
  // so the zone left by an earlier test does not matter.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(now) });
  expect(proposedTime(day)).toBe(time);
  vi.useRealTimers();
});

test('an entry is read leniently, and only leaders are offered a broadcast', async () => {
  process.env.TZ = 'Africa/Addis_Ababa';
  // The number 1 counts as true but the string '1' does not; a missing time becomes 12:00 and a
  // numeric id becomes text.
  const read = parseCalendarEvent({ id: 7, title: 'Call', completed: 1, is_event: '1', date: '2026-01-05' } as Row);
  expect(read).toMatchObject({
    id: '7',
    completed: true,
    isEvent: false,
    time: '12:00',
    date: '2026-01-05',
    source: '',
  });
  const may = async (name: string) => {
    await login(name, 'demo1234');
    return canEditCalendar();
  };
  // The awaits in the array run from left to right, so no login replaces another before its answer
  // is read. Promise.all would mix the sessions.
  expect([await may('trainee'), await may('ibo'), await may('leader'), await may('admin')]).toEqual([
    false,
    false,
    true,
    true,
  ]);
});

test('an entry that was begun is there again when the phone has ended the app', async () => {
  await login('ibo', 'demo1234');
  const open = async () => {
    const state = createState(StrategicCalendarScreenState, new Page({}));
    await state.start();
    return state;
  };
  // No month is longer than 31 days, so 40 days ahead is sure to lie in a later month than today.
  const later = dateText(new Date(Date.now() + 40 * 86_400_000));
  const begun = await open();
  begun.selectDay(later);
  // Choosing a day alone is not kept for the next start; once the draft has a title, the day comes
  // back along with it.
  expect((await open()).selectedDay).not.toBe(later);
  begun.draft.title = 'Visit Hawi';
  // Repeated until it passes, with a fresh state each time, since the draft need not be stored at
  // the moment it changes.
  await vi.waitFor(async () => expect(await open()).toMatchObject({ draft: begun.draft, selectedDay: later }));
});
