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
  /** Whatever contains this, by its keys. */
  allWith: (part: string): [key: string, text: string][] =>
    [...new Set([...memory.keys(), ...Object.keys(stored ?? {})])]
      .map((key): [string, string] => [key, store.getItem(key) ?? ''])
      .filter(([, text]) => text.includes(part)),
  /** For what another window of the app stores, or removes: then there is no value. */
  onOtherWindow: (run: (key: string, value?: string) => unknown): void =>
    globalThis.addEventListener?.('storage', (event: Event) => {
      const { key, newValue } = event as StorageEvent;
      if (key) run(key, newValue ?? undefined);
    }),
};

/** What the phone doesn't store of the values below. */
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

/** False when nothing is stored. A phone without room takes what is written, and says so only at the end. */
async function write(change: (values: IDBObjectStore) => unknown, isAll = true): Promise<boolean> {
  const database = await open();
  try {
    const transaction = database?.transaction('values', 'readwrite');
    if (!transaction) return false;
    change(transaction.objectStore('values'));
    if (isAll) transaction.commit(); // a page that is closing has no time to see it end
    return await new Promise((resolve) => {
      transaction.oncomplete = () => resolve(true);
      transaction.onabort = () => resolve(false);
    });
  } catch {
    return false; // the browser has closed its store
  }
}

function keepUnstored(key: string, value: unknown, isStored: boolean): void {
  if (isStored) sharedMemory.delete(key);
  else sharedMemory.set(key, value);
}

/**
 * The values that the service worker reads or writes as well, also while the app is closed. It cannot see the others,
 * and these take a moment to read.
 */
export const sharedPreferences = {
  async get<Value>(key: string): Promise<Value | undefined> {
    const database = await open();
    if (!database || sharedMemory.has(key)) return sharedMemory.get(key) as Value | undefined;
    const request = database.transaction('values').objectStore('values').get(key);
    return new Promise((resolve, reject) => {
      request.onsuccess = () => resolve(request.result);
      request.onerror = () => reject(request.error);
    });
  },
  async set(key: string, value: unknown): Promise<void> {
    sharedMemory.set(key, value); // whoever asks before it is stored has it, too
    keepUnstored(key, value, await write((values) => values.put(value, key)));
  },
  async remove(key: string): Promise<void> {
    await write((values) => values.delete(key));
    sharedMemory.delete(key);
  },
  /** All whose keys begin with this. */
  async removeAll(start: string): Promise<void> {
    await write((values) => values.delete(IDBKeyRange.bound(start, `${start}\uffff`)));
    for (const key of sharedMemory.keys()) if (key.startsWith(start)) sharedMemory.delete(key);
  },
  /** Replaces a value by what `next` makes of it, in one step: so page and worker don't undo each other's change. */
  async change<Value>(key: string, next: (value: Value | undefined) => Value): Promise<void> {
    let changed: Value | undefined;
    const isStored = await write((values) => {
      const read = values.get(key);
      read.onsuccess = () => {
        changed = next((sharedMemory.get(key) as Value | undefined) ?? read.result);
        values.put(changed, key);
      };
    }, false);
    keepUnstored(key, changed ?? next(sharedMemory.get(key) as Value | undefined), isStored);
  },
};
