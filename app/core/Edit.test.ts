/*
 * Drives an `Edit` through lost answers, refusals, restarts and drafts held by several windows,
 * and compares what it hands to its `post` callback. The callback stands in for the server: it
 * notes the fields, then succeeds or fails as the test asks. What one call leaves unanswered
 * shapes the next, so the order of calls within a test matters.
 */
import { expect, test, vi } from 'vitest';
import type { Json } from '../../common/json';
import { ApiException, apiClient, Unreached } from './api';
import { askWhetherAnother } from './askWhetherAnother';
import { Edit } from './Edit';

// `Edit` imports this module only at the moment it has to ask, so the mock lets a test give the
// member's answer.
vi.mock('./askWhetherAnother', () => ({ askWhetherAnother: vi.fn() }));

apiClient.base = 'http://phone.test/api';
const lost = new Unreached('');

/** A form, and what it has sent. */
function open<Form extends object>(form: Form) {
  const edit = new Edit(() => form);
  const sent: Json[] = [];
  // The fields are noted before the failure is thrown, so `sent` also holds attempts that went
  // wrong; the rejection itself is swallowed.
  const by = (way: 'send' | 'add') => (failure?: Error) =>
    edit[way](async (fields) => {
      sent.push(fields);
      if (failure) throw failure;
    }).catch(() => {});
  return { edit, form, sent, send: by('send'), add: by('add') };
}

test('a form says what it changes and what that was; what went unanswered goes again before the next', async () => {
  const { edit, form, sent, send } = open({ title: 'Old', city: 'Jimma' });
  const client_id = edit.clientId;
  form.title = 'Mene';
  await send(lost);
  form.title = 'Old'; // put back, though the first may have arrived
  // No field differs from the start any more; the unanswered try alone keeps this true.
  expect(edit.isChanged).toBe(true);
  await send();
  form.city = 'Adama';
  // What stands at the server, the last argument, is remembered as `seen` and goes along with the
  // next try.
  await send(new ApiException('', 409, { city: 'It says “Theirs”' }, { city: 'Theirs' }));
  await send();
  expect(sent).toEqual([
    { title: 'Mene', was: { title: 'Old' }, client_id },
    { title: 'Mene', was: { title: 'Old' }, client_id },
    { title: 'Old', was: { title: 'Mene' }, client_id },
    { city: 'Adama', was: { city: 'Jimma' }, client_id },
    { city: 'Adama', was: { city: 'Jimma' }, seen: { city: 'Theirs' }, client_id },
  ]);
  expect(edit.isChanged).toBe(false);
});

test('what was typed after a save that has not arrived is more than that, also after two new starts', async () => {
  const { edit, form, send } = open({ title: 'Old' });
  form.title = 'Mene';
  await send(lost);
  expect(edit.kept.hasMore).toBe(false);
  form.title = 'Mine';
  let { kept } = edit;
  for (let start = 0; start < 2; start++) {
    const again = open({ title: 'Mine' }).edit;
    // With `hasMore` set, `resume` holds a text that no form's JSON can equal, so the second start
    // still reports more. Holding the present content instead would lose that after one start.
    again.resume(kept);
    kept = again.kept;
  }
  expect(kept.hasMore).toBe(true);
});

test.each<[string, { made: boolean; asked?: boolean; sends: (first: string) => Json[] }]>([
  ['never arrived', { made: false, sends: (client_id) => [{ title: 'Buy milk', client_id }] }],
  [
    'has arrived, and is put right',
    {
      made: true,
      asked: false,
      sends: (client_id) => [
        { title: 'Buy mlik', client_id },
        { title: 'Buy milk', client_id, was: { title: 'Buy mlik' } },
      ],
    },
  ],
  [
    'has arrived, and this is another',
    {
      made: true,
      asked: true,
      // Forgetting the first try also draws a new id, so only the new words go out.
      sends: (client_id) => [{ title: 'Buy milk', client_id: expect.not.stringMatching(client_id) }],
    },
  ],
])('other words after a lost answer, when the first %s', async (_, { made, asked = false, sends }) => {
  vi.spyOn(globalThis, 'fetch').mockImplementation(async () => Response.json({ success: true, made }));
  vi.mocked(askWhetherAnother).mockReset().mockResolvedValue(asked);
  const { form, sent, add } = open({ title: 'Buy mlik' });
  await add(lost);
  await add(lost); // the same again is the same
  form.title = 'Buy milk';
  await add();
  const first = String(sent[0]?.client_id);
  expect(sent).toEqual([
    { title: 'Buy mlik', client_id: first },
    { title: 'Buy mlik', client_id: first },
    ...sends(first),
  ]);
  expect(vi.mocked(askWhetherAnother)).toHaveBeenCalledTimes(made ? 1 : 0);
  await add();
  expect(sent.at(-1)).toEqual({ title: 'Buy milk', client_id: expect.not.stringMatching(first) });
});

test('of two windows that hold one draft both count; the same words are one', async () => {
  const first = open({ title: 'Buy m' });
  const others = ['Buy m', 'Buy milk'].map((title) => {
    const other = open({ title: 'Buy m' });
    other.edit.resume(first.edit.kept);
    // Typed only after `resume`, which noted `Buy m`: `add` compares with that, keeps the shared
    // id for equal words and draws a new one for `Buy milk`.
    other.form.title = title;
    return other;
  });
  first.form.title = 'Buy meat';
  for (const each of [first, ...others]) await each.add();
  const [draft, same, another] = [first, ...others].map(({ sent }) => sent[0]?.client_id);
  expect([same === draft, another === draft]).toEqual([true, false]);
});
