/*
 * Opens the same page again and again and compares the list of what it shows: first the answer
 * kept from last time, if that still holds, then the new one. The steps build on each other, since
 * the kept answers and the counts of saves last through the whole test.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { apiClient, apiPost } from './api';
import { readAgain } from './lastAnswers';
import { Loading } from './loading';
import { Page } from './page';

apiClient.base = 'http://phone.test/api';
beforeEach(() => void vi.stubGlobal('fetch', async () => Response.json({ success: true })));

/** What a page that opens shows, one after the other. */
async function open(answer: string, path = '/v1/goals/list.php', meanwhile = async () => {}) {
  const shown: string[] = [];
  const ask = vi.fn(async () => {
    const { length } = ask.mock.calls;
    if (length === 1) await meanwhile();
    return length === 1 ? answer : `${answer} ${length}`;
  });
  await readAgain(new Loading(new Page({})), path, (text: string) => shown.push(text), ask);
  return shown;
}

test('a page begins with what it showed last, unless this phone has changed something there since', async () => {
  const save = (path: string, background = false) => apiPost(path, {}, { background });
  expect(await open('a')).toEqual(['a']);
  // Another area and a save in the background: neither raises the count for `/v1/goals`, so "a" is
  // still found.
  await save('/v1/habits/check.php');
  await save('/v1/goals/seen.php', true);
  expect(await open('b')).toEqual(['a', 'b']);
  await save('/v1/goals/save.php');
  expect(await open('c')).toEqual(['c']);
  // What was asked for before the save doesn't know of it.
  expect(await open('d', undefined, async () => void (await save('/v1/goals/save.php')))).toEqual(['c', 'd 2']);
  expect(await open('e')).toEqual(['d 2', 'e']);

  // One day later `today()` gives another key, so "e" is not found.
  vi.useFakeTimers({ now: Date.now() + 86_400_000, toFake: ['Date'] });
  expect(await open('f')).toEqual(['f']);
  vi.useRealTimers();
});
