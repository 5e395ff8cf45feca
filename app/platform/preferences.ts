/** Small values kept on the phone, by key. What it doesn't store lasts as long as the app. */
const memory = new Map<string, string>();
const stored = (() => {
  try {
    localStorage.getItem('');
    return localStorage;
  } catch {} // tests, a locked-down browser
})();
const store: Pick<Storage, 'getItem' | 'setItem' | 'removeItem'> = {
  getItem: (key) => memory.get(key) ?? stored?.getItem(key) ?? null,
  setItem(key, value) {
    memory.delete(key);
    try {
      if (stored) return stored.setItem(key, value);
    } catch {} // a phone without room
    memory.set(key, value);
  },
  removeItem(key) {
    memory.delete(key);
    stored?.removeItem(key);
  },
};

/** What the service worker follows too: kept a second time where it can read it. */
const alsoShared = ['live_alerts_disabled'];

export const preferences = {
  text: (key: string): string | undefined => store.getItem(key) ?? undefined,
  number: (key: string): number => Number(store.getItem(key)) || 0,
  /** True or false, or `otherwise` when nothing is stored. */
  flag: (key: string, otherwise = false): boolean => {
    const value = store.getItem(key);
    return value === null ? otherwise : value === 'true';
  },
  set: (key: string, value: string | number | boolean): void => {
    store.setItem(key, String(value));
    if (alsoShared.includes(key)) void sharedPreferences.set(key, value);
  },
  remove: (key: string): void => store.removeItem(key),
  /** For what another window of the app stores, or removes: then there is no value. */
  onOtherWindow: (run: (key: string, value?: string) => unknown): void =>
    globalThis.addEventListener?.('storage', (event: Event) => {
      const { key, newValue } = event as StorageEvent;
      if (key) run(key, newValue ?? undefined);
    }),
};

const sharedMemory = new Map<string, unknown>();
let opened: Promise<IDBDatabase | undefined> | undefined;
const open = () =>
  (opened ??= new Promise((resolve) => {
    if (typeof indexedDB === 'undefined') return resolve(undefined);
    const request = indexedDB.open('preferences', 1);
    request.onupgradeneeded = () => request.result.createObjectStore('values');
    request.onsuccess = () => resolve(request.result);
    request.onerror = () => resolve(undefined);
  }));

async function ask<Answer>(
  mode: IDBTransactionMode,
  stored: (values: IDBObjectStore) => IDBRequest<Answer>,
  inMemory: () => unknown,
): Promise<Answer> {
  const database = await open();
  if (!database) return inMemory() as Answer;
  const transaction = database.transaction('values', mode);
  const request = stored(transaction.objectStore('values'));
  transaction.commit(); // a page that is closing has no time to see it end
  return new Promise((resolve, reject) => {
    request.onsuccess = () => resolve(request.result);
    request.onerror = () => reject(request.error);
  });
}

/**
 * The values that the service worker reads or writes as well, also while the app is closed. It cannot see the others,
 * and these take a moment to read.
 */
export const sharedPreferences = {
  get: <Value>(key: string): Promise<Value | undefined> =>
    ask(
      'readonly',
      (values) => values.get(key),
      () => sharedMemory.get(key),
    ),
  set: (key: string, value: unknown) =>
    ask(
      'readwrite',
      (values) => values.put(value, key),
      () => sharedMemory.set(key, value),
    ),
  remove: (key: string) =>
    ask(
      'readwrite',
      (values) => values.delete(key),
      () => sharedMemory.delete(key),
    ),
  /** All whose keys begin with this. */
  removeAll: (start: string) =>
    ask(
      'readwrite',
      (values) => values.delete(IDBKeyRange.bound(start, `${start}\uffff`)),
      () => [...sharedMemory.keys()].filter((key) => key.startsWith(start)).map((key) => sharedMemory.delete(key)),
    ),
  /** Replaces a value by what `next` makes of it, in one step: so page and worker don't undo each other's change. */
  change: async <Value>(key: string, next: (value: Value | undefined) => Value): Promise<void> => {
    const database = await open();
    if (!database) return void sharedMemory.set(key, next(sharedMemory.get(key) as Value | undefined));
    const values = database.transaction('values', 'readwrite').objectStore('values');
    const read = values.get(key);
    await new Promise<void>((resolve, reject) => {
      read.onsuccess = () => {
        values.put(next(read.result), key);
        resolve();
      };
      read.onerror = () => reject(read.error);
    });
  },
};
