import { expect, test } from 'vitest';
import { count, file, group, id, list, moment, text } from '../../common/fields';
import { changesOn } from './changes';
import type { Row } from './database';
import type { Refusal } from './refusal';

const fields = {
  title: text(100),
  at: moment(),
  photo: file(),
  tags: list(20, text(20)),
  types: list(20, group({ id: id(), name: text(20), price: count() })),
};
const vip = { id: 1, name: 'VIP', price: 500 };
const plain = { id: 2, name: 'Plain', price: 100 };
const was = {
  title: 'Old',
  at: '2031-03-05T19:00:00',
  photo: '/api/v1/files/1.png',
  tags: ['a', 'b'],
  types: [vip, plain],
};

/** What the record holds after somebody who had read `was` sends `sent`, though it has become `now`. */
const after = (now: Row, sent: Row, more: Row = {}): Row => {
  const before = Object.fromEntries(Object.keys(sent).map((name) => [name, (was as Row)[name]]));
  const { was: _, tried, over, ...changes } = changesOn({ ...was, ...now }, { ...sent, was: before, ...more }, fields);
  return changes;
};

test.each<[string, Row, Row, Row]>([
  ['only the form', {}, { title: 'New' }, { title: 'New' }],
  ['both, to the same', { title: 'New' }, { title: 'New' }, { title: 'New' }],
  ['another field elsewhere', { title: 'Theirs' }, { tags: ['a'] }, { tags: ['a'] }],
  ['a moment that is written otherwise', { at: '2031-03-05T16:00:00Z' }, { at: null }, { at: null }],
  ['each adds an item', { tags: ['a', 'b', 'c'] }, { tags: ['a', 'b', 'd'] }, { tags: ['a', 'b', 'c', 'd'] }],
  ['one adds, one removes', { tags: ['b'] }, { tags: ['a', 'b', 'd'] }, { tags: ['b', 'd'] }],
  ['each another item of a list', { tags: ['a', 'x'] }, { tags: ['y', 'b'] }, { tags: ['y', 'x'] }],
  [
    'one changes an item, one takes out the first and adds another',
    { tags: ['a', 'x'] },
    { tags: ['b', 'c'] },
    { tags: ['x', 'c'] },
  ],
  ['an item moves up there, and goes here', { tags: ['b', 'x'] }, { tags: ['a', 'x'] }, { tags: ['x'] }],
  [
    'each another field of an item, and a new one elsewhere',
    { types: [{ ...vip, price: 900 }, plain, { id: 3, name: 'Late', price: 50 }] },
    { types: [{ ...vip, name: 'Gold' }] },
    {
      types: [
        { id: 1, name: 'Gold', price: 900 },
        { id: 3, name: 'Late', price: 50 },
      ],
    },
  ],
])('keeps what both have done: %s', (_, now, sent, expected) => {
  expect(after(now, sent)).toEqual(expected);
});

test.each<[string, Row, Row, Row?, string?]>([
  ['a text', { title: 'Theirs' }, { title: 'Mine' }, undefined, 'Theirs'],
  ['an item', { types: [{ ...vip, price: 900 }, plain] }, { types: [{ ...vip, price: 700 }, plain] }, undefined, '900'],
  ['an item that is removed elsewhere', { types: [plain] }, { types: [{ ...vip, price: 700 }, plain] }],
  ['an item that is removed here', { types: [{ ...vip, price: 900 }, plain] }, { types: [plain] }],
  ['an item without an id', { tags: ['x', 'b', 'c'] }, { tags: ['y', 'b', 'd'] }, { tags: ['x', 'y', 'b', 'c', 'd'] }],
])('refuses what both have changed, until it is sent knowingly: %s', (_, now, sent, expected = sent, quoted = '') => {
  const [name = ''] = Object.keys(sent);
  let refusal: Refusal | undefined;
  try {
    after(now, sent);
  } catch (error) {
    refusal = error as Refusal;
  }
  expect(refusal).toMatchObject({ status: 409, errors: { [name]: { en: expect.stringContaining(quoted) } } });
  expect(after(now, sent, { over: [name] })).toEqual(expected);
});

test('what an earlier try has stored is no one else’s change', () => {
  const tried = [{ title: 'Mene', tags: ['a', 'b', 'c'] }];
  expect(after({ title: 'Mene' }, { title: 'Mine' }, { tried })).toEqual({ title: 'Mine' });
  const tags = { tags: ['a', 'b', 'c', 'theirs'] };
  expect(after(tags, { tags: ['a', 'b', 'C'] }, { tried })).toEqual({ tags: ['a', 'b', 'theirs', 'C'] });
  expect(() => after({ title: 'Theirs' }, { title: 'Mine' }, { tried })).toThrow();
});

test('a refusal quotes what stands there as people read it', () => {
  const quoted = (name: string, now: Row, sent: Row) => {
    try {
      after(now, sent);
    } catch (error) {
      return (error as any).errors[name].en;
    }
  };
  const at = quoted('at', { at: '2031-03-06T06:30:00Z' }, { at: '2031-03-07T09:00:00' });
  expect(at).toContain('“2031-03-06 09:30”');
  expect(quoted('photo', { photo: '/api/v1/files/9.png' }, { photo: '/api/v1/files/8.png' })).not.toContain('“');
});

test('a list that was sent without an answer', () => {
  const gone = { tags: ['b'] };
  expect(after({}, gone, { tried: [gone] })).toEqual(gone); // it never arrived
  const added = { types: [vip, plain, { id: null, name: 'Lte', price: 50 }] };
  const mended = { types: [vip, plain, { id: null, name: 'Late', price: 50 }] };
  const stored = { types: [vip, plain, { id: 3, name: 'Lte', price: 50 }] };
  expect(after(stored, mended, { tried: [added] })).toEqual({
    types: [vip, plain, { id: 3, name: 'Late', price: 50 }],
  });
  expect(after({}, mended, { tried: [added] })).toEqual(mended);
});

test('apps that say nothing of before replace what they send', () => {
  expect(changesOn({ ...was, title: 'Theirs' }, { title: 'Mine' }, fields)).toEqual({ title: 'Mine' });
});
