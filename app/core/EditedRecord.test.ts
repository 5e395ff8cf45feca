/*
 * Checks how an `EditedRecord` lays what was entered over a stored record that changes underneath
 * it, and when an entered field is let go. The stored record is an observable that the tests
 * replace to play a new reading; answers come from callbacks. The last test starts from drafts
 * already lying in the preferences and follows them until the page closes.
 */
import { observable } from 'mobx';
import { expect, test, vi } from 'vitest';
import { parseUserProfile } from '../../common/account/userProfile';
import type { Json } from '../../common/json';
import { preferences } from '../platform/preferences';
import { apiClient, Unreached } from './api';
import { EditedRecord } from './EditedRecord';
import { Page } from './page';

apiClient.currentUser = parseUserProfile({ id: 7 });

/** A record that is open, and its latest reading. */
function open() {
  const read = observable({ now: { title: 'Old', city: 'Jimma', bio: '' } });
  return { read, record: new EditedRecord(() => read.now) };
}

test('what was entered stays over whatever is read meanwhile, and goes when the server has taken it', async () => {
  const { read, record } = open();
  const sent: Json[] = [];
  record.enter({ title: 'Mine', bio: 'Hi' });
  record.enter({ bio: '' }); // as it was
  // `began` still holds `Old` for the title, so that is sent as `was` and not `Theirs`; the city
  // was never entered and follows the reading.
  read.now = { ...read.now, title: 'Theirs', city: 'Adama' };
  expect(record).toMatchObject({ entered: { title: 'Mine' }, fields: { title: 'Mine', city: 'Adama' } });
  const sending = record.send(
    async (changes) => {
      sent.push(changes);
      return { ...read.now, title: 'Mine' };
    },
    (answer) => (read.now = answer),
  );
  // This isn't among the fields that `post` noted when it began, so the answer clears the title
  // and leaves the city.
  record.enter({ city: 'Ziway' });
  expect(await sending).toBe(true);
  expect(sent).toMatchObject([{ title: 'Mine', was: { title: 'Old' } }]);
  expect(record).toMatchObject({ entered: { city: 'Ziway' }, fields: { title: 'Mine' } });
});

test('what was sent without an answer is entered no longer once it is read, also with a space behind it', async () => {
  const { read, record } = open();
  record.enter({ title: 'Mine ', bio: 'Hi' });
  const unreached = new Unreached('No network');
  expect(await record.send(() => Promise.reject(unreached))).toBe(false);
  record.renew(); // it was read before that arrived
  expect(record.entered).toEqual({ title: 'Mine ', bio: 'Hi' });
  // While a try is unanswered, `renew` compares the trimmed records: the title with its space and
  // the one without are equal there, so it is dropped.
  read.now = { ...read.now, title: 'Mine' };
  record.renew();
  expect(record.entered).toEqual({ bio: 'Hi' });
  read.now = { ...read.now, bio: 'Hi' };
  // With nothing entered left, `renew` begins the edit anew, which also clears the unanswered try.
  record.renew();
  expect(record).toMatchObject({ isChanged: false, edit: { isUnanswered: false } });
});

test.each<[string, Json]>([
  ['a page’s changes', { entered: { changes: { bio: 'Hi' } }, began: { changes: {} } }],
  ['a covenant', { entered: { rewritten: { bio: 'Hi' } }, began: {} }],
  ['a journey', { entered: { written: { bio: 'Hi' } }, began: { written: {} } }],
  ['a goal', { entered: { entered: { bio: 'Hi' } }, began: {} }],
  // What its form has noted may be wrong.
  ['a report', { entered: { bio: 'Hi' }, began: { bio: '' }, was: { bio: 'Ho' } }],
])('%s that an app from before has kept is entered again, and sent as it began', async (_, { was, ...draft }) => {
  const edit = { was: was ?? { bio: '' }, lost: [], seen: {}, clientId: 'form', hasMore: false };
  preferences.set('record_7', JSON.stringify({ ...draft, edit }));
  const { record } = open();
  const page = new Page({});
  // The second record opens the draft after the first has converted it: `began` now lies inside
  // `entered`, so it isn't wrapped again.
  for (const each of [record, open().record]) {
    each.keepOn(page, { name: 'record' });
    expect(each).toMatchObject({ entered: { bio: 'Hi' }, edit: { clientId: 'form' } });
  }
  const sent = vi.fn(async () => ({}));
  await record.send(sent);
  expect(sent).toHaveBeenCalledWith(expect.objectContaining({ bio: 'Hi', was: { bio: '' } }));
  page.closed();
  expect(preferences.text('record_7')).toBeUndefined();
});
