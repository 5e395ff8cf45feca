import { expect, test } from 'vitest';
import { count, file, group, id, list, moment, text } from '../../common/fields';
import type { Words } from '../../common/words';
import { changesOn } from './changes';
import type { Row } from './database';
import type { Refusal } from './refusal';

const fields = {
  title: text(1000),
  at: moment(),
  photo: file(),
  tags: list(20, text(20)),
  types: list(20, group({ id: id(), name: text(20), price: count() })),
  sessions: list(20, group({ id: id(), at: moment() })),
};
const vip = { id: 1, name: 'VIP', price: 500 };
const plain = { id: 2, name: 'Plain', price: 100 };
const was = {
  title: 'Old',
  at: '2031-03-05T19:00:00',
  photo: '/api/v1/files/1.png',
  tags: ['a', 'b'],
  types: [vip, plain],
  sessions: [{ id: 1, at: '2031-03-05T19:00:00' }],
};

/** What the record holds after somebody who had read `was` sends `sent`, though it has become `now`. */
const after = (now: Row, sent: Row, more: Row = {}): Row => {
  const before = Object.fromEntries(Object.keys(sent).map((name) => [name, (was as Row)[name]]));
  const {
    was: _,
    tried,
    over,
    seen,
    ...changes
  } = changesOn({ ...was, ...now }, { ...sent, was: before, ...more }, fields);
  return changes;
};

test.each<[string, Row, Row, Row]>([
  ['only the form', {}, { title: 'New' }, { title: 'New' }],
  ['both, to the same', { title: 'New' }, { title: 'New' }, { title: 'New' }],
  ['another field elsewhere', { title: 'Theirs' }, { tags: ['a'] }, { tags: ['a'] }],
  ['a sign that nobody sees, of an older record', { title: 'O\u200bld' }, { title: 'New' }, { title: 'New' }],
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

/** How the same is refused. */
const refused = (...call: Parameters<typeof after>): Refusal => {
  try {
    after(...call);
  } catch (error) {
    return error as Refusal;
  }
  throw new Error('It was accepted');
};
const quoted = (refusal: Refusal): string => (refusal.words as Words).en;

test.each<[string, Row, Row, Row?, string?]>([
  ['a text', { title: 'Theirs' }, { title: 'Mine' }, undefined, 'Theirs'],
  [
    'two fields of an item',
    { types: [{ ...vip, name: 'Gold', price: 900 }, plain] },
    { types: [{ ...vip, name: 'Best', price: 700 }, plain] },
    undefined,
    '“Gold”, “900”',
  ],
  ['an item', { types: [{ ...vip, price: 900 }, plain] }, { types: [{ ...vip, price: 700 }, plain] }, undefined, '900'],
  ['an item that is removed elsewhere', { types: [plain] }, { types: [{ ...vip, price: 700 }, plain] }],
  ['an item that is removed here', { types: [{ ...vip, price: 900 }, plain] }, { types: [plain] }],
  ['an item without an id', { tags: ['x', 'b', 'c'] }, { tags: ['y', 'b', 'd'] }, { tags: ['x', 'y', 'b', 'c', 'd'] }],
])('refuses what both have changed, until it is sent knowingly: %s', (_, now, sent, expected = sent, quoted = '') => {
  const [name = ''] = Object.keys(sent);
  const refusal = refused(now, sent);
  expect(refusal).toMatchObject({ status: 409, errors: { [name]: { en: expect.stringContaining(quoted) } } });
  expect(after(now, sent, { seen: JSON.parse(JSON.stringify(refusal.stands)) })).toEqual(expected);
  expect(after(now, sent, { over: [name] })).toEqual(expected); // older apps
});

test('only what the member has read is replaced; of a long text they read what is new in it', () => {
  const before = 'Call three people today. '.repeat(20);
  const change = (title: string, more?: Row) =>
    refused({ title }, { title: `${before}Mine.` }, { was: { title: before }, ...more });
  const first = change(`${before}Theirs.`);
  expect(quoted(first)).toMatch(/: “… .{0,20} Theirs\.”/);
  const second = change(`${before}Theirs. And more.`, { seen: first.stands });
  expect(quoted(second)).toMatch(/Theirs\. And more\.”/);
  const long = change(`Now. ${before}The end.`);
  expect(quoted(long)).toMatch(/“Now\. .* … .*The end\.”/);
});

test('what an earlier try has stored is no one else’s change', () => {
  const tried = [{ title: 'Mene', tags: ['a', 'b', 'c'] }];
  expect(after({ title: 'Mene' }, { title: 'Mine' }, { tried })).toEqual({ title: 'Mine' });
  const tags = { tags: ['a', 'b', 'c', 'theirs'] };
  expect(after(tags, { tags: ['a', 'b', 'C'] }, { tried })).toEqual({ tags: ['a', 'b', 'theirs', 'C'] });
  expect(() => after({ title: 'Theirs' }, { title: 'Mine' }, { tried })).toThrow();
});

test('a refusal quotes what stands there as people read it', () => {
  const at = refused({ at: '2031-03-06T06:30:00Z' }, { at: '2031-03-07T09:00:00' });
  expect(quoted(at)).toContain('“2031-03-06 09:30”');
  const session = (at: string) => ({ at, sessions: [{ id: 1, at }] });
  const both = refused(session('2031-03-06T06:30:00Z'), session('2031-03-07T09:00:00'));
  expect(quoted(both)).toContain(': “2031-03-06 09:30”.');
  expect(quoted(refused({ photo: '/api/v1/files/9.png' }, { photo: '/api/v1/files/8.png' }))).not.toContain('“');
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
