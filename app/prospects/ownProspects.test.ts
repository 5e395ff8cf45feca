/*
 * Checks how raw server rows, typed phone numbers, moments and a printed list come out in the form
 * the app shows. Rows go through `prospectFromJson`, which settles the appointment, status and
 * intake answers once, while lateness is worked out from the clock at each reading. The phone,
 * time and PDF tests call their helpers directly and share no state, so the order of the tests
 * does not matter.
 */
import { readFile } from 'node:fs/promises';
import { expect, test } from 'vitest';
import { normalizePhone, phoneMatchKey, smsLink, toInternationalDigits, whatsAppLink } from '../../common/phones';
import { buildAppointmentTag } from '../../common/prospects/appointmentMarker';
import { detailRelativeTime, relativeTimeText } from '../core/relativeTimes';
import { prospectFromJson } from './prospects';
import { buildProspectsPdf, type PrintedProspect } from './prospectsPdf';
import { amharicRelativeTime } from './relativeTimes';

/**
 * Takes a wall-clock text without a zone and pins it to +03:00, so the expected moments hold in
 * whatever zone the tests run.
 */
const addis = (text: string) => new Date(`${text}+03:00`);

test('reads the appointment from its fields, then from the marker, and takes the marker off the notes', () => {
  const notes = '[[APPT:2025-03-01T10:00:00.000|ALT:|TYPE:Virtual]] Call after work';
  const marked = { meetingType: 'Virtual', notes: 'Call after work', altDate: undefined };
  expect(prospectFromJson({ notes })).toMatchObject({ ...marked, appointmentDate: addis('2025-03-01T10:00') });
  // The field wins over the marker's date, but type and notes still come from the marker.
  expect(prospectFromJson({ notes, appointment_date: '2025-03-05 09:30:00' })).toMatchObject({
    ...marked,
    appointmentDate: addis('2025-03-05T09:30'),
  });
  // A marker may carry a zone: 07:00Z is the same moment as 10:00 at +03:00.
  const utc = '[[APPT:2025-03-01T07:00:00.000Z|ALT:2025-03-02T07:00:00.000Z|TYPE:]] ';
  expect(prospectFromJson({ notes: utc })).toMatchObject({
    appointmentDate: addis('2025-03-01T10:00'),
    altDate: addis('2025-03-02T10:00'),
    meetingType: '',
  });
  // "soon" is no date, so the search goes on to the older keys, where `meeting_at` counts seconds
  // and not milliseconds.
  const broken = { notes: '[[APPT:soon|ALT:|TYPE:Physical]] ', meeting_at: 1_740_000_000 };
  expect(prospectFromJson(broken).appointmentDate).toEqual(new Date(1_740_000_000_000));
  const appointment = { appointmentDate: addis('2025-03-01T10:00'), meetingType: 'Virtual' };
  expect(buildAppointmentTag(appointment, 'x')).toBe('[[APPT:2025-03-01T10:00:00|ALT:|TYPE:Virtual]] x');
});

test('keeps working when fields are missing or odd', () => {
  // An id that is no whole number survives only in `idText`, and the word "null" counts as an
  // empty text.
  const empty = prospectFromJson({
    id: 'abc',
    full_name: null,
    appointment_date: '0000-00-00 00:00:00',
    notes: 'null',
  });
  expect(empty).toMatchObject({
    id: undefined,
    idText: 'abc',
    fullName: '',
    country: '',
    gender: '',
    status: 'new',
    hasAppointment: false,
    isAppointmentToday: false,
    isAppointmentOverdue: false,
    isAppointmentUpcoming: false,
    intakeAnswers: [],
  });
  // The occupation steps in because the row has no profession of its own; the 7 is no object and
  // is dropped.
  const intake_answers = '{"occupation":"Student","answers":[{"q":"A?","a":"Yes"},7]}';
  expect(prospectFromJson({ intake_answers })).toMatchObject({
    profession: 'Student',
    intakeAnswers: [{ q: 'A?', a: 'Yes' }],
  });
  // The lookup ignores case, and a word that is not among its keys, such as "converted", becomes
  // "new".
  const statuses = ['Contacted', 'JOINED', 'not_joined', 'converted', 'whatever'];
  expect(statuses.map((status) => prospectFromJson({ status }).status)).toEqual([
    'called',
    'converted',
    'rejected',
    'new',
    'new',
  ]);
});

test('an appointment is late until somebody dealt with it', () => {
  // Half a day beyond three keeps the truncated result at 3, however slowly the test runs.
  const appointment_date = new Date(Date.now() - 3.5 * 86_400_000).toISOString();
  // A call alone leaves the appointment open; a hold or the tick closes it, and then no days are
  // counted.
  const late = [{ status: 'called' }, { status: 'hold' }, { status: 'called', appointment_done: true }].map((row) =>
    prospectFromJson({ ...row, appointment_date }),
  );
  expect(late.map((record) => record.daysOverdue)).toEqual([3, 0, 0]);
  expect(late.some((record) => record.isAppointmentUpcoming)).toBe(false);
});

test.each([
  ['0911 22 33 44', '+251911223344'],
  ['+251 911-223-344', '+251911223344'],
  ['00251911223344', '+251911223344'],
  ['911223344', '+251911223344'],
  ['+2510711223344', '+251711223344'],
  ['081 122 33 44', '0811223344'],
  ['1 202 555 01 00', '+12025550100'],
  ['00 44 20 79 46 00 00', '+442079460000'],
  ['12345', '12345'],
  ['no digits', ''],
])('the number %s is kept as %s', (typed, kept) => expect(normalizePhone(typed)).toBe(kept));

test('links to other apps carry digits only', () => {
  expect(phoneMatchKey('+251 911 22 33 44')).toBe(phoneMatchKey('0911223344'));
  expect(['0911223344', '011 551 2345', '+12025550100'].map(toInternationalDigits)).toEqual([
    '251911223344',
    '251115512345',
    '12025550100',
  ]);
  expect(whatsAppLink('0911 22 33 44', 'ሰላም & 1')).toBe(
    `https://wa.me/251911223344?text=${encodeURIComponent('ሰላም & 1')}`,
  );
  // Characters that are no digits drop out, so 25191 and 1 join into 251911.
  expect(smsLink('+251 91<b>1')).toBe('sms:+251911');
  expect(smsLink('911 22 33 44')).toBe('sms:+251911223344');
  // Of two numbers in one field, the link takes the first.
  expect(smsLink('0911 22 33 44 / 0922 33 44 55')).toBe('sms:+251911223344');
});

test('tells how long ago and how soon', () => {
  const now = new Date('2026-03-05T12:00:00Z');
  const hours = (count: number) => new Date(now.getTime() + count * 3_600_000);
  // Parts of a unit are cut off, not rounded: 0.09 hours are 5.4 minutes and read as 5, and 50
  // hours read as 2 days.
  expect([-0.005, -0.09, -1.5, -25, 3.2, 50].map((count) => relativeTimeText(hours(count), now))).toEqual([
    'አሁን',
    'ከ5 ደቂቃ በፊት',
    'ከ1 ሰዓት በፊት',
    'ከ1 ቀን በፊት',
    'በ3 ሰዓት ውስጥ',
    'በ2 ቀን ውስጥ',
  ]);
  expect(detailRelativeTime(hours(-24 * 45), now)).toMatch(/^ጃን 19 · /);
  expect(
    ['', 'soon', hours(-0.3), hours(0.3), hours(5.5)].map((at) =>
      amharicRelativeTime(at instanceof Date ? at.toISOString() : at, now),
    ),
  ).toEqual(['—', 'soon', 'አሁን', 'በቅርቡ', 'በ5 ሰዓት']);
});

test('prints every prospect on numbered pages, with both scripts in its own fonts', async () => {
  // Copying gives an `ArrayBuffer` of exactly the font's bytes; the buffer behind a Node `Buffer`
  // can be a larger, shared one.
  const font = async (name: string) =>
    new Uint8Array(await readFile(`node_modules/@expo-google-fonts/noto-sans-ethiopic/${name}.ttf`)).buffer;
  const fonts = {
    regular: await font('400Regular/NotoSansEthiopic_400Regular'),
    bold: await font('700Bold/NotoSansEthiopic_700Bold'),
  };
  const bare: PrintedProspect = {
    fullName: '',
    phone: '',
    city: '',
    dream: '',
    status: 'new',
    overdue: false,
    appointment: '',
  };
  const long = { ...bare, fullName: 'ሰላማዊት Bekele 🎉', dream: 'የራሴ ቤት\n'.repeat(600) };
  // Latin-1 turns each byte into one character, so patterns can search the binary file.
  const pdf = Buffer.from(await buildProspectsPdf(fonts, [...Array(20).fill(bare), long], 'now')).toString('latin1');
  expect(pdf.startsWith('%PDF')).toBe(true);
  // The `\b` keeps the `/Pages` tree node out of the count.
  expect(pdf.match(/\/Type \/Page\b/g)).toHaveLength(4);
  expect(pdf.match(/\/FontName \/\w+\+NotoSansEthiopic-(Regular|Bold)/g)).toHaveLength(2);
});
