import { expect, test } from 'vitest';
import { choice, text, whole } from '../../common/fields';
import {
  cut,
  dayIn,
  decimalIn,
  flagIn,
  idIn,
  listIn,
  momentIn,
  objectIn,
  oneOfIn,
  recordIn,
  type Sent,
  textIn,
  wholeIn,
} from './fields';
import { Refusal } from './http';

const readers: Record<string, (sent: Sent, field: string) => unknown> = {
  text: (sent, field) => textIn(sent, field, 5),
  whole: wholeIn,
  decimal: decimalIn,
  id: idIn,
  flag: flagIn,
  moment: momentIn,
  day: dayIn,
  choice: (sent, field) => oneOfIn(sent, field, ['week', 'month'], null),
  ids: (sent, field) => listIn(sent, field, 3, idIn),
  names: (sent, field) => listIn(sent, field, 3, objectIn).map((each) => textIn(each, 'name', 5)),
};

const refused = 'refused';
test.each<[reader: string, sent: unknown, read: unknown]>([
  ['text', ' ሰላም ', 'ሰላም'],
  ['text', 12, '12'],
  ['text', 'longer', refused],
  ['text', { toString: 1 }, refused],
  ['whole', '12', 12],
  ['whole', 1.5, refused],
  ['whole', 1e300, refused],
  ['whole', '1,000', 1000],
  ['whole', '1,5', refused],
  ['decimal', '1.5', 1.5],
  ['decimal', Number.NaN, refused],
  ['id', 'user_7', 7],
  ['id', 2 ** 31, 0],
  ['id', [7], 0],
  ['flag', '1', true],
  ['flag', false, false],
  ['flag', [], refused],
  ['moment', '2026-03-05 10:00', '2026-03-05T07:00:00.000Z'],
  ['moment', '2026-02-30', refused],
  ['moment', '0000-01-01', refused],
  ['moment', '99999999999999999', refused],
  ['day', '2026-03-05', '2026-03-05'],
  ['day', '2026-03-04T22:00:00Z', '2026-03-05'],
  ['choice', 'week', 'week'],
  ['choice', 'constructor', refused],
  ['ids', '[1, 2]', [1, 2]],
  ['ids', [1, 2, 3, 4], refused],
  ['ids', '[1', refused],
  ['names', [{ name: 'Abebe' }, {}], ['Abebe', '']],
  ['names', ['Abebe'], refused],
])('%s of %j is %j', (reader, value, expected) => {
  const read = () => readers[reader]?.({ field: value }, 'field');
  if (expected !== refused) return expect(read()).toEqual(expected);
  expect(read).toThrow(Refusal);
});

test('what was not sent is empty', () => {
  const empty = Object.values(readers).map((read) => read({}, 'field'));
  expect(empty).toEqual(['', null, null, 0, false, null, null, null, [], []]);
  expect(Object.values(readers).map((read) => read({ field: '' }, 'field'))).toEqual(empty);
  expect(Object.values(readers).map((read) => read({ field: null }, 'field'))).toEqual(empty);
});

test('a text is never cut within a character', () => {
  expect(cut('ab😀', 3)).toBe('ab');
  expect(cut('ab😀', 4)).toBe('ab😀');
  expect(cut('👩‍🌾', 3)).toBe('👩');
});

test('of a record, an empty choice leaves what was chosen; other fields can be emptied', () => {
  const fields = { status: choice(['published', 'draft'], 'published'), title: text(5), age: whole() };
  const before = { status: 'draft', title: 'Old', age: 40 };
  expect(recordIn({ status: '', title: '', age: null }, fields, before)).toEqual({
    status: 'draft',
    title: '',
    age: null,
  });
  expect(recordIn({ status: null }, fields)).toEqual({ status: 'published', title: '', age: null });
});
