import { expect, test } from 'vitest';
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
