/*
 * Checks that a value just set can be read back though the storage refuses it. One localStorage
 * throws on writing; one IndexedDB transaction takes the value, then aborts. Both stubs stand
 * before the first use.
 */
import { expect, test, vi } from 'vitest';

test('what a phone without room does not store lasts as long as the app', async () => {
  // A read that fell back to the storage would give the old 'am'.
  const stored = new Map([['app_language', 'am']]);
  vi.stubGlobal('localStorage', {
    getItem: (key: string) => stored.get(key) ?? null,
    setItem() {
      throw new DOMException('No room', 'QuotaExceededError');
    },
    removeItem: (key: string) => stored.delete(key),
  });
  const { preferences } = await import('./preferences');
  preferences.set('app_language', 'en');
  expect(preferences.text('app_language')).toBe('en');
  preferences.remove('app_language');
  expect(preferences.text('app_language')).toBeUndefined();
});

test('nor do values disappear that such a phone takes, and gives up at the end', async () => {
  const transaction = {
    objectStore: () => ({ put() {} }),
    commit: () => setTimeout(() => transaction.onabort()),
    onabort() {},
  };
  const opening = { result: { transaction: () => transaction }, onsuccess() {} };
  // What setTimeout returns is truthy, so the caller gets the request first and can set its
  // handler before it succeeds.
  vi.stubGlobal('indexedDB', { open: () => setTimeout(() => opening.onsuccess()) && opening });
  const { sharedPreferences } = await import('./preferences');
  await sharedPreferences.set('last_notified_id_5', 12);
  expect(await sharedPreferences.get('last_notified_id_5')).toBe(12);
});
