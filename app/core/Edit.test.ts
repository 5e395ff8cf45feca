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
  await send(new ApiException('', 409, { title: 'Theirs' }));
  await send();
  form.city = 'Adama';
  await send();
  const tried = [{ title: 'Mene' }];
  expect(sent).toEqual([
    { title: 'Mene', was: { title: 'Old' } },
    { title: 'Mene', was: { title: 'Old' } },
    { title: 'Old', was: { title: 'Old' }, tried },
    { title: 'Old', was: { title: 'Old' }, tried, over: ['title'] },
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
