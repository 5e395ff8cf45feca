/** When the phone last knew of a network. */
let seenAt = 0;
globalThis.addEventListener?.('offline', () => {
  seenAt = Date.now();
});
/** False when it has known all the time that it has none: nothing that was sent since then has left it. */
export const hadNetworkSince = (moment: number): boolean => !isOffline() || seenAt > moment;

/** True when the phone knows that it has no network. When it thinks it has one, the server may still be out of reach. */
export const isOffline = (): boolean => globalThis.navigator?.onLine === false;

/** Something else answers in the server's place, or its database is gone for the moment. */
export const isAway = (status = 0): boolean => [502, 503, 504].includes(status);

/** Told when the phone finds a network; returns how to stop. */
export function onNetworkFound(listener: () => void): () => void {
  globalThis.addEventListener?.('online', listener);
  return () => globalThis.removeEventListener?.('online', listener);
}

/** As if the phone had found one: something got through, though what was sent before had died without a word. */
export const findNetwork = (): void => void globalThis.dispatchEvent?.(new Event('online'));

/** Waits for so many milliseconds, but no longer than until the phone finds a network, or the member gives up. */
export const pauseForNetwork = (milliseconds: number, cancel?: AbortSignal): Promise<void> =>
  new Promise((resolve) => {
    const go = () => {
      stop();
      clearTimeout(timer);
      cancel?.removeEventListener('abort', go);
      resolve();
    };
    const stop = onNetworkFound(go);
    const timer = setTimeout(go, milliseconds);
    cancel?.addEventListener('abort', go);
  });

/** Waits before that is tried again which found no network, longer each time. False when it would be later than `end`. */
export async function nextTry(attempt: number, end: number, cancel?: AbortSignal): Promise<boolean> {
  const time = Math.min(200 * 2 ** attempt, 5000);
  if (Date.now() + time > end) return false;
  await pauseForNetwork(time, cancel);
  return true;
}

/** A connection may die without a word. Without an answer for so long, the same is sent again over another one. */
export const longSilence = 8000;
/**
 * Browsers keep the connections of calls without cookies apart. Their cache would hold back for 20 seconds what is asked for
 * once more.
 */
export const apart = { credentials: 'omit', cache: 'no-store' } as const;

/**
 * Asks, and after a silence asks for the same beside it, over the other connections, and so on. The first that is answered
 * ends the others.
 */
export async function askBeside<Reply>(
  send: (way: RequestInit) => Promise<Reply>,
  isSilent: () => Promise<boolean>,
  signal: AbortSignal,
  way: RequestInit = {},
): Promise<Reply> {
  signal.throwIfAborted();
  const [own, others] = [new AbortController(), new AbortController()];
  const end = () => {
    for (const each of [own, others]) each.abort(signal.reason);
  };
  signal.addEventListener('abort', end);
  const late = new TypeError('The other one is on its way');
  const first = send({ ...way, signal: own.signal }).then((reply) => {
    own.signal.throwIfAborted();
    others.abort(late);
    return reply;
  });
  const beside = async (): Promise<Reply> => {
    if (!(await Promise.race([first.then(() => false), isSilent()]))) return first;
    const reply = await askBeside(send, isSilent, others.signal, way === apart ? {} : apart).catch(() => undefined);
    if (!reply) return beside(); // the first may be silent for good
    own.abort(late);
    return reply;
  };
  return Promise.any([first, beside()]).catch((error) => {
    signal.removeEventListener('abort', end);
    throw error;
  });
}
