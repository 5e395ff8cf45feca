/*
 * Checks how a form's changes are joined with those made elsewhere since it was opened. The cases
 * start from one record, `was`: `after` gives what is stored when the record has become `now` and
 * the form sends `sent`, and `refused` gives the refusal instead. What a refusal says `stands`
 * there is sent back as `seen`, which lets the same form through. The later tests look at the
 * quoted words, at list items that got their id meanwhile, and at apps that send no `was`.
 */
import { expect, test } from 'vitest';
import { count, day, file, group, id, list, moment, text } from '../../common/fields';
import type { Words } from '../../common/words';
import { changesOn } from './changes';
import type { Row } from './database';
import type { Refusal } from './refusal';

/**
 * The lists differ on purpose: items of `types` and `sessions` are known by their id, those of
 * `tags` and `accounts` only by their words or their place.
 */
const fields = {
  title: text(1000),
  at: moment(),
  on: day(),
  photo: file(),
  tags: list(20, text(20)),
  types: list(20, group({ id: id(), name: text(20), price: count() })),
  sessions: list(20, group({ id: id(), at: moment() })),
  accounts: list(20, group({ bank: text(20), number: text(20) })),
  work: group({ calls: count(), visits: count() }),
};
const vip = { id: 1, name: 'VIP', price: 500 };
const plain = { id: 2, name: 'Plain', price: 100 };
const was = {
  title: 'Old',
  at: '2031-03-05T19:00:00',
  on: '2031-03-05',
  photo: '/api/v1/files/1.png',
  tags: ['a', 'b'],
  types: [vip, plain],
  sessions: [{ id: 1, at: '2031-03-05T19:00:00' }],
  accounts: [{ bank: 'Awash', number: '1' }],
  work: { calls: 1, visits: 1 },
};

/** What the record holds after somebody who had read `was` sends `sent`, though it has become `now`. */
const after = (now: Row, sent: Row, more: Row = {}): Row => {
  // A form tells the old state of just the fields that it sends. `more` comes last below, so a
  // test can put another `was` in its place or add `seen`.
  const before = Object.fromEntries(Object.keys(sent).map((name) => [name, (was as Row)[name]]));
  const { was: _, seen, ...changes } = changesOn({ ...was, ...now }, { ...sent, was: before, ...more }, fields);
  return changes;
};

// Each row has the record as it is now, what the form sends, and what is to be stored. In “each
// another item of a list”, `a, b` has become `a, x` and the form sends `y, b`: `y` is taken for
// the changed first item and `x` for the changed second, which gives `y, x`. The moment written
// otherwise is 16:00 UTC, the same as 19:00 in local time, so it counts as unchanged and may be
// emptied.
test.each<[string, Row, Row, Row]>([
  ['only the form', {}, { title: 'New' }, { title: 'New' }],
  ['both, to the same', { title: 'New' }, { title: 'New' }, { title: 'New' }],
  ['another field elsewhere', { title: 'Theirs' }, { tags: ['a'] }, { tags: ['a'] }],
  ['a sign that nobody sees, of an older record', { title: 'O\u200bld' }, { title: 'New' }, { title: 'New' }],
  ['a moment that is written otherwise', { at: '2031-03-05T16:00:00Z' }, { at: null }, { at: null }],
  [
    'each another figure',
    { work: { calls: 5, visits: 1 } },
    { work: { calls: 1, visits: 7 } },
    { work: { calls: 5, visits: 7 } },
  ],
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
  // Outside the `try`, or it would be caught and returned as if it were the refusal.
  throw new Error('It was accepted');
};
const quoted = (refusal: Refusal): string => (refusal.words as Words).en;

// After `now` and `sent` come what is stored once the member has seen the conflict, by default
// just what was sent, and what the refusal quotes. For a removed item there is nothing to quote.
// An account has no id, so when both sides have changed it, its fields are compared without the
// old ones: in the last row `Awash` is quoted although only its number changed there, lest one
// account's bank end up beside another's number.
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
  [
    'an item without an id, where both have added others',
    { tags: ['x', 'b', 'c'] },
    { tags: ['y', 'b', 'd'] },
    { tags: ['y', 'b', 'c', 'd'] },
    'x',
  ],
  [
    'the number of an account, where another was added',
    {
      accounts: [
        { bank: 'Awash', number: '12' },
        { bank: 'CBE', number: '7' },
      ],
    },
    { accounts: [{ bank: 'Awash', number: '13' }] },
    {
      accounts: [
        { bank: 'Awash', number: '13' },
        { bank: 'CBE', number: '7' },
      ],
    },
    '“12”',
  ],
  [
    'an account that both have made another one',
    { accounts: [{ bank: 'Awash', number: '12' }] },
    { accounts: [{ bank: 'CBE', number: '1' }] },
    undefined,
    '“Awash”, “12”',
  ],
])('refuses what both have changed, until it is sent knowingly: %s', (_, now, sent, expected = sent, quoted = '') => {
  const [name = ''] = Object.keys(sent);
  const refusal = refused(now, sent);
  expect(refusal).toMatchObject({ status: 409, errors: { [name]: { en: expect.stringContaining(quoted) } } });
  // The way through JSON is what `stands` goes through between server and app, and it must still
  // count as the same value afterwards.
  expect(after(now, sent, { seen: JSON.parse(JSON.stringify(refusal.stands)) })).toEqual(expected);
});

test('only what the member has read is replaced; of a long text they read what is new in it', () => {
  // 500 letters, far more than the 100 that a refusal quotes whole, so only the part that differs
  // is shown.
  const before = 'Call three people today. '.repeat(20);
  const change = (title: string, more?: Row) =>
    refused({ title }, { title: `${before}Mine.` }, { was: { title: before }, ...more });
  const first = change(`${before}Theirs.`);
  // Up to twenty letters before the change are quoted with it, to show where it is.
  expect(quoted(first)).toMatch(/: “… .{0,20} Theirs\.”/);
  // What was seen is no longer what stands there, so it is refused again, and now quotes what came
  // after `first`.
  const second = change(`${before}Theirs. And more.`, { seen: first.stands });
  expect(quoted(second)).toMatch(/Theirs\. And more\.”/);
  // Changed at both ends, the differing part is nearly the whole text: its first and last fifty
  // letters are quoted.
  const long = change(`Now. ${before}The end.`);
  expect(quoted(long)).toMatch(/“Now\. .* … .*The end\.”/);
});

test('a refusal quotes what stands there as people read it', () => {
  // Stored in UTC, quoted in local time, three hours later.
  const at = refused({ at: '2031-03-06T06:30:00Z' }, { at: '2031-03-07T09:00:00' });
  expect(quoted(at)).toContain('“Mar 6, 2031, 9:30 AM”');
  expect(quoted(refused({ on: '2031-03-06' }, { on: '2031-03-07' }))).toContain('“Mar 6, 2031”');
  // An event and its first session hold the same moment. Both fields conflict, but the sentence
  // names the time once.
  const session = (at: string) => ({ at, sessions: [{ id: 1, at }] });
  const both = refused(session('2031-03-06T06:30:00Z'), session('2031-03-07T09:00:00'));
  expect(quoted(both)).toContain(': “Mar 6, 2031, 9:30 AM”.');
  // A file's path says nothing to a reader, so the sentence comes without a quotation.
  expect(quoted(refused({ photo: '/api/v1/files/9.png' }, { photo: '/api/v1/files/8.png' }))).not.toContain('“');
});

test('what was added to a list, and has been given an id since, is not added again', () => {
  const late = { id: null, name: 'Late', price: 50 };
  const stored = { types: [vip, plain, { ...late, id: 3 }] };
  const added = { types: [vip, plain, late] };
  // The new item has no id in the form and 3 in the record; it is recognised by its words, and the
  // stored one with its id is kept.
  expect(after(stored, added)).toEqual(stored); // the answer was lost
  const changed = { types: [vip, plain, { ...late, price: 60 }] };
  // Here the form began with the item but doesn't know its id. With the price changed its words
  // don't match either, so it is known by standing behind `plain`, and keeps id 3.
  expect(after(stored, changed, { was: added })).toEqual({ types: [vip, plain, { ...late, id: 3, price: 60 }] });
  // Taking it out again is no conflict, since apart from its id nobody has changed it.
  expect(after(stored, { types: [vip, plain] }, { was: added })).toEqual({ types: [vip, plain] });
  // Two equal items from one form are both meant; only what the record already holds is matched.
  expect(after({}, { types: [vip, plain, late, late] })).toEqual({ types: [vip, plain, late, late] });
});

test('apps that say nothing of before replace what they send', () => {
  // Without `was` nothing is compared, so `Theirs` is overwritten with no refusal.
  expect(changesOn({ ...was, title: 'Theirs' }, { title: 'Mine' }, fields)).toEqual({ title: 'Mine' });
});
