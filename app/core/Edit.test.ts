import { observable } from 'mobx';
import { expect, test } from 'vitest';
import type { Json } from '../../common/json';
import { ApiException, Unreached } from './api';
import { Edit } from './Edit';

test('a form says what it changes, what that was, and what may have arrived before', async () => {
  const form = { title: 'Old', city: 'Jimma' };
  const edit = new Edit(() => form);
  const sent: object[] = [];
  const send = (failure?: Error) =>
    edit
      .send(async (changes) => {
        sent.push(changes);
        if (failure) throw failure;
      })
      .catch(() => {});

  form.title = 'Mene';
  await send(new Unreached(''));
  await send(new Unreached(''));
  form.title = 'Old'; // put back, though the first may have arrived
  await send(new ApiException('', 409, { title: 'It says “Theirs”' }, { title: 'Theirs' }));
  await send();
  form.city = 'Adama';
  await send();
  const tried = [{ title: 'Mene' }];
  expect(sent).toEqual([
    { title: 'Mene', was: { title: 'Old' } },
    { title: 'Mene', was: { title: 'Old' } },
    { title: 'Old', was: { title: 'Old' }, tried },
    { title: 'Old', was: { title: 'Old' }, tried, seen: { title: 'Theirs' } },
    { city: 'Adama', was: { city: 'Jimma' } },
  ]);
  expect(edit.isChanged).toBe(false);
});

test('something new has one id until it is answered, however its words change and though the app is ended', async () => {
  const form = { title: 'Mene' };
  const sent: Json[] = [];
  const add = (edit: Edit, failure?: Error) =>
    edit
      .add(async (fields) => {
        sent.push(fields);
        if (failure) throw failure;
      })
      .catch(() => {});

  const begun = new Edit(() => form);
  await add(begun, new Unreached(''));
  await add(begun, new Unreached(''));
  const again = new Edit(() => form);
  again.resume(JSON.parse(JSON.stringify(begun.kept)));
  form.title = 'Mine';
  await add(again);
  await add(again);
  const client_id = sent[0]?.client_id;
  expect(sent).toEqual([
    { title: 'Mene', client_id },
    { title: 'Mene', client_id },
    { title: 'Mine', client_id, was: { title: 'Mene' }, tried: [{ title: 'Mene' }], over: ['title'] },
    { title: 'Mine', client_id: expect.not.stringMatching(client_id) },
  ]);
});

type Form = { title: string };
const lost = new Unreached('');
const has = (title: string) => (form: Form) => void Object.assign(form, { title });
test.each<[string, { next: (form: Form, edit: Edit) => unknown; failure?: Error; isAnother: boolean }]>([
  ['a letter is corrected', { next: has('Buy milk'), isAnother: false }],
  ['it is written over', { next: has('Call Abebe'), isAnother: true }],
  [
    'it is emptied, and nearly the same written',
    { next: (form) => [has('')(form), has('Buy milk')(form)], isAnother: true },
  ],
  [
    'it can no longer be changed',
    { failure: new ApiException('', 409, { client_id: 'Arrived' }), next: has('Buy milk'), isAnother: true },
  ],
  [
    'something in it was wrong',
    { failure: new ApiException('', 422, { title: '' }), next: has('Buy milk'), isAnother: false },
  ],
  [
    'another tab with the same draft is answered',
    {
      async next(form, edit) {
        const tab = new Edit(() => form);
        tab.resume(JSON.parse(JSON.stringify(edit.kept)));
        await tab.add(async () => {});
        form.title = 'Buy milk';
      },
      isAnother: true,
    },
  ],
])(
  'what was sent without an answer, and %s: whether the next is another thing',
  async (_, { next, failure = lost, isAnother }) => {
    const form = observable({ title: 'Buy mlik' });
    const edit = new Edit(() => ({ ...form }));
    const ids: unknown[] = [];
    const add = (error?: Error) =>
      edit
        .add(async ({ client_id }) => {
          ids.push(client_id);
          if (error) throw error;
        })
        .catch(() => {});
    await add(lost);
    if (failure !== lost) await add(failure);
    await next(form, edit);
    await add();
    expect(ids.at(-1) !== ids[0]).toBe(isAnother);
  },
);
