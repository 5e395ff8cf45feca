import { vi } from 'vitest';

/** What a browser keeps on the phone: its own fields are the keys. */
class Store {
  [key: string]: unknown;
  getItem(key: string) {
    return Object.hasOwn(this, key) ? this[key] : null;
  }
  setItem(key: string, value: string) {
    this[key] = value;
  }
  removeItem(key: string) {
    delete this[key];
  }
}

/** What else lies on each phone: its files. */
const filesOn = new WeakMap<object, Map<string, unknown>>();

/**
 * A phone of its own: a copy of all modules of the app, so of all that it keeps, signed in. `load` imports what the test
 * uses, from within, so that it comes from this phone's copy. With the store of an `ended` one it is that phone, on which
 * the app was opened again.
 */
export async function startPhone<Parts>(address: string, name: string, load: () => Promise<Parts>, ended: object = {}) {
  // What the ended app still does reaches this one no more.
  const store = Object.assign(new Store(), ended);
  vi.resetModules();
  Object.assign(globalThis, { localStorage: store });
  const [{ apiClient }, { login }, { createState, Page }, { sharedPreferences }] = await Promise.all([
    import('./api'),
    import('./session'),
    import('./page'),
    import('../platform/preferences'),
  ]);
  const files = new Map(filesOn.get(ended));
  filesOn.set(store, files);
  Object.assign(sharedPreferences, {
    get: async (key: string) => files.get(key),
    set: async (key: string, value: unknown) => void files.set(key, value),
    remove: async (key: string) => void files.delete(key),
  });
  const parts = await load();
  apiClient.base = `${address}/api`;
  await login(`${name}@example.org`, 'demo1234');
  /** A page's state, as if the page had been opened. */
  const open = async <Props, Answer, State>(
    Screen: new (page: InstanceType<typeof Page<Props, Answer>>) => State,
    props: Props,
  ): Promise<State> => {
    const page: InstanceType<typeof Page<any, any>> = new Page(props, () => page.closed());
    const state = createState(Screen as any, page) as unknown as State & { start?(): unknown };
    await state.start?.();
    return state;
  };
  return { ...parts, apiClient, open, store };
}

/** The phone ends the app: what it has kept by now is all that remains. Its drafts follow what is typed. */
export async function storeAfterEnd({ store }: { store: object }): Promise<object> {
  await new Promise((resolve) => setTimeout(resolve, 250));
  return Object.assign(new Store(), store);
}

/** What the phones save meanwhile (at this path) arrives, but no answer comes back. */
export async function withoutAnswers<Result>(work: () => Promise<Result>, path = ''): Promise<Result> {
  const { fetch } = globalThis;
  const lost = vi.spyOn(globalThis, 'fetch').mockImplementation(async (address, request) => {
    const answer = await fetch(address, request);
    if (request?.method === 'POST' && String(address).includes(path)) throw new TypeError('lost');
    return answer;
  });
  return work().finally(() => lost.mockRestore());
}
