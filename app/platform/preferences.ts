/** Small values kept on the phone, by key. Without a store (tests, a locked-down browser) they last as long as the app. */
const memory = new Map<string, string>();
const store: Pick<Storage, 'getItem' | 'setItem' | 'removeItem'> = (() => {
  try {
    localStorage.getItem('');
    return localStorage;
  } catch {
    return {
      getItem: (key) => memory.get(key) ?? null,
      setItem: (key, value) => void memory.set(key, value),
      removeItem: (key) => void memory.delete(key),
    };
  }
})();

export const preferences = {
  text: (key: string): string | undefined => store.getItem(key) ?? undefined,
  number: (key: string): number => Number(store.getItem(key)) || 0,
  /** True or false, or `otherwise` when nothing is stored. */
  flag: (key: string, otherwise = false): boolean => {
    const value = store.getItem(key);
    return value === null ? otherwise : value === 'true';
  },
  set: (key: string, value: string | number | boolean): void => store.setItem(key, String(value)),
  remove: (key: string): void => store.removeItem(key),
};
