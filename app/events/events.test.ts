/*
 * Checks how answers of the server become events, tickets and reports, and how these are then put
 * into words. Most tests feed raw values to a parser and pass the result on to the display
 * helpers, so both are tested together. The expected texts are Amharic unless a test switches to
 * English, and the clean-up after each test restores the language and the time zone for the next.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { momentInWords } from '../core/dates';
import { setAppLanguage } from '../core/language';
import { attendanceColour, attendanceLabel, formatClockTime, isOver, scanText, sessionTimes } from './display';
import { messageFor } from './event/sendTicket';
import {
  eventClock,
  formatApiDateTime,
  parseAttendance,
  parseAttendanceCounts,
  parseEventReport,
  parseEventTicket,
  parseTicketEvent,
  parseTicketOrder,
  parseTicketType,
} from './events';
import { eventNotice } from './manage/EventsListScreen.state';

afterEach(() => {
  setAppLanguage('am');
  vi.unstubAllEnvs();
});

test('what an answer leaves out or sends in another kind is read all the same', () => {
  // The id comes as text, the limit of 0 falls back to 5, and `types` within the event is ignored,
  // since ticket types are read only from what lies beside it.
  const event = parseTicketEvent({ id: '7', max_per_order: 0, types: [{ id: 1 }], sessions: [{ id: 2 }] });
  expect(event).toMatchObject({ id: 7, max_per_order: 5, status: 'published', kind: 'training', types: [] });
  expect(event.ends_at).toBeUndefined();
  // A session without times is kept; its start and end fall back to the present.
  expect(event.sessions).toHaveLength(1);
  // An empty list beside the event still wins over the event's own sessions: only a missing one
  // would let those through.
  expect(parseTicketEvent({ sessions: [{}] }, { types: [{ id: 1 }], sessions: [] })).toMatchObject({
    sessions: [],
    types: [{ id: 1, is_active: true, currency: 'ETB' }],
  });
  const isActive = (is_active: unknown) => parseTicketType({ is_active }).is_active;
  // Only `false` and the number 0 switch a type off; the text '0' does not.
  expect([true, 1, '0', undefined, false, 0].map(isActive)).toEqual([true, true, true, true, false, false]);
  expect(parseTicketOrder({ attendee_names: ['Abebe', ' ', 5] }).attendee_names).toEqual(['Abebe', '5']);
  expect(parseAttendance(['inside'])).toEqual({ status: 'not_arrived', note: '', sessions: [] });
  expect(parseAttendanceCounts({ total: '12', inside: 3 })).toEqual({ total: 12, inside: 3 });
  expect(parseEventTicket({ code: 'ABC123' }).qr).toBe('QVLT:ABC123');
  expect(parseEventReport({}).revenue).toBe(0);
  // Missing finances read as zeros, but finances of a wrong kind must fail, or an error would look
  // like an event without income.
  expect(() => parseEventReport({ finance: 'none' })).toThrow();
});

test('an event keeps its hours on a phone in another part of the world', () => {
  vi.stubEnv('TZ', 'America/New_York');
  const { starts_at } = parseTicketEvent({ starts_at: '2026-03-05 19:07:42' });
  // 19:07 is 1:07 in the evening here, as the Amharic clock counts six hours behind. The zone of
  // the phone must not shift it.
  expect(momentInWords(starts_at)).toMatch('5, 2026 · ከምሽቱ 1:07');
  // Seconds are not kept: 42 becomes 00.
  expect(formatApiDateTime(starts_at)).toBe('2026-03-05 19:07:00');
});

// Numbers are hours from now, negative ones in the past. Without an end or sessions, 11 hours
// after the start is not over yet and 13 is.
test.each([
  ['in half a day from now on', { starts_at: -11 }, false],
  ['without a word about its end', { starts_at: -13 }, true],
  ['after its own end', { starts_at: -3, ends_at: -1 }, true],
  ['between two days', { starts_at: -30, sessions: [-26, 4] }, false],
  ['after the last session', { starts_at: -30, sessions: [-26, -2] }, true],
] as const)('an event is over or not: %s', (_, { starts_at, ...ends }, expected) => {
  const at = (hours: number) => new Date(Date.now() + hours * 3_600_000).toISOString();
  const event = parseTicketEvent({
    starts_at: at(starts_at),
    ends_at: 'ends_at' in ends ? at(ends.ends_at) : null,
    sessions: 'sessions' in ends ? ends.sessions.map((end) => ({ ends_at: at(end) })) : [],
  });
  expect(isOver(event)).toBe(expected);
  // Being over is not enough for the notice: the event that began 3 hours ago and ended 1 hour ago
  // gets none.
  expect(eventNotice(event)).toBe(expected && starts_at < -12 ? 'past' : undefined);
  const endedAtTheDoor = { ...event, sessions: event.sessions.map((session) => ({ ...session, state: 'closed' })) };
  // Once every session is closed the event is over, even with the last end still 4 hours ahead.
  // Events without sessions keep their result.
  expect(isOver(endedAtTheDoor)).toBe(expected || event.sessions.length > 0);
});

test('dates and states are put into words', () => {
  const date = new Date(2026, 0, 5, 18, 7);
  expect(momentInWords(date)).toBe('ጃን 5, 2026 · ከምሽቱ 12:07');
  expect([formatClockTime(undefined), scanText('⬆ 09:05')]).toEqual(['—', '⬆ ከጠዋቱ 3:05']);
  // A state without words of its own is shown as it came.
  expect([attendanceLabel('inside'), attendanceLabel('pending')]).toEqual(['🟢 ውስጥ ነው', 'pending']);
  const inAnHour = { starts_at: eventClock(new Date(Date.now() + 3_600_000)) };
  // The same state reads as "not yet" before the start and as "did not come" after it.
  expect([inAnHour, { starts_at: date }].map((event) => attendanceLabel('not_arrived', event))).toEqual([
    '⚪ ገና ነው',
    '⚪ ያልመጣ',
  ]);
  expect(attendanceColour('pending')).toBe(attendanceColour('not_arrived'));
  setAppLanguage('en');
  expect(momentInWords(date)).toBe('Jan 5, 2026 · 6:07 PM');
  const { sessions, ...event } = parseTicketEvent({
    starts_at: '2026-01-05 09:00',
    sessions: ['2026-01-05', '2026-01-12'].map((day) => ({ starts_at: `${day} 09:00`, ends_at: `${day} 12:00` })),
  });
  // The day is named only where it differs from the day on which the event starts.
  expect(sessions.map((each) => sessionTimes(each, event))).toEqual(['9:00 AM–12:00 PM', 'Jan 12 · 9:00 AM–12:00 PM']);
});

test.each([
  [600, '🎟️ Gala\nሰላም Sara! ክፍያዎ ተረጋግጧል ✅'],
  [0, '🎟️ Sara፣ የ«Gala» ትኬትዎ ይኸው 👇\nhttps://x.example/t'],
])('who has paid %i reads with the ticket what is true', (amount, start) => {
  const order = parseTicketOrder({ buyer_name: 'Sara', ticket_url: 'https://x.example/t', amount });
  // Only the beginning is compared, so the rest of the message may change freely.
  expect(messageFor(parseTicketEvent({ title: 'Gala' }), order)).toMatch(new RegExp(`^${start}`));
});
