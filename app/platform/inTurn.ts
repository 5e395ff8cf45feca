/** Of all windows of the app, and its worker, one does this at a time. */
export const inTurn = <Result>(
  what: string,
  work: () => Promise<Result>,
  signal: AbortSignal | undefined = undefined,
): Promise<Result> =>
  globalThis.navigator?.locks ? navigator.locks.request(what, signal ? { signal } : {}, work) : work();
