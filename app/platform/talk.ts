/**
 * While this phone is in a call, a live or a voice chat, its page holds a lock: the worker sees it too, and it ends with the
 * page.
 */
const name = 'talk';

export const talkUntil = (isOver: () => PromiseLike<void>): void =>
  void globalThis.navigator?.locks?.request(name, { mode: 'shared' }, isOver);

export const isTalking = async (): Promise<boolean> =>
  !!(await globalThis.navigator?.locks?.query())?.held?.some((lock) => lock.name === name);
