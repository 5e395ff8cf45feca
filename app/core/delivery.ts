import { reaction } from 'mobx';
import { followServerClock, phoneNow } from '../platform/clock';
import { isLeaving } from '../platform/lifeCycle';
import {
  apart,
  askBeside,
  findNetwork,
  isAway,
  longSilence,
  nextTry,
  onNetworkFound,
  pauseForNetwork,
} from '../platform/network';
import { pause } from '../platform/pause';
import { apiClient, serverRootUrl, Unreached } from './client';
import { textOf } from './language';
import { unreachable } from './networkFailures';
import type { Reply } from './unchanged';

let lastAnswerAt = 0;
/** Before the app looks for a server that is away: longer each time until a call gets through. */
let rest = 2000;
function found() {
  rest = 2000;
  apiClient.reachable = true;
}
onNetworkFound(found);

/** What failed while other calls got through was only too slow. */
function lose(sentAt: number): void {
  if (lastAnswerAt <= sentAt) apiClient.reachable = false;
}

let seeking: Promise<void> | undefined;
/** While no call gets through, the app itself looks for the server: all pages go on as soon as it is there. */
async function seekServer() {
  while (!apiClient.reachable) {
    await pauseForNetwork(rest);
    rest = Math.min(2 * rest, 60_000);
    if (!isLeaving() && (await knock())) apiClient.reachable = true;
  }
  seeking = undefined;
}
reaction(
  () => apiClient.holdsOut && !apiClient.reachable,
  (isLost) => isLost && (seeking ??= seekServer()),
);

/** Until then, all calls go over the connections that the browser keeps `apart`. */
let apartUntil = 0;

/**
 * Over HTTP/2 a browser finds a dead connection when it has something else to send, and then brings all that was under way
 * there over a new one.
 */
export async function knock(way = {}, signal = AbortSignal.timeout(longSilence)): Promise<boolean> {
  const request = { method: 'HEAD', cache: 'no-store', ...way, signal } as const;
  const answer = await fetch(`${serverRootUrl()}/favicon.svg`, request).catch(() => undefined);
  return !!answer && !isAway(answer.status);
}

/** The server may be thinking: when it answers others meanwhile, but nothing over the usual connections, those have died. */
async function isCutOff(signal: AbortSignal): Promise<boolean> {
  const usual = knock({}, signal);
  if ((await Promise.race([usual, pause(longSilence / 2)])) || signal.aborted) return false;
  // However slow the network is, what was asked before is answered before.
  return (await knock(apart, signal)) && !(await Promise.race([usual, pause(0)]));
}

/** Of the six connections that a browser keeps, all may have died. It closes those on which somebody has waited in vain. */
export async function knockOnAll(way = {}): Promise<boolean> {
  const all = Array.from({ length: 6 }, async () => {
    if (!(await knock(way, AbortSignal.timeout(longSilence / 2)))) throw new Error('Silence');
  });
  return Promise.any(all).then(
    () => true,
    () => false,
  );
}

/** Connections have died: meanwhile calls go over the others, and whoever still waits on a dead one begins anew. */
export function renewConnections(): void {
  if (Date.now() < apartUntil) return;
  apartUntil = Date.now() + longSilence;
  void knockOnAll();
  findNetwork();
}

interface Answer {
  status: number;
  body: string;
}

/** Something on its way to the server. All that is sent for it ends with `signal`. */
interface Way {
  /** Sends it once. */
  send: (request: RequestInit) => Promise<Reply>;
  signal: AbortSignal;
  /** When there is no time left for another try. */
  end: () => number;
  isRead: boolean;
  /** What is larger, or held open by the server, isn't sent twice at a time. */
  isLight: boolean;
  /** The server itself may take its time: its silence says nothing about the network. */
  thinks?: boolean | undefined;
  /** For what somebody waits for: told that it doesn't get through. It is tried as long as there is time, not three times. */
  hold?: (() => unknown) | undefined;
}

/** One try. While it is silent for long, the same goes out beside it over other connections; the first answer counts. */
async function tryOnce({ send, signal, isRead, isLight, thinks, hold }: Way): Promise<Answer> {
  const beside = askBeside(send);
  const endTry = () => beside.endAll(signal.reason);
  signal.addEventListener('abort', endTry);
  /** An answer has begun to arrive. */
  let isComing = false;
  const ask = async (way: RequestInit) => {
    const askedAt = phoneNow();
    const isBeside = asked.length > 0;
    signal.throwIfAborted();
    const response = await beside.ask(way);
    isComing = true;
    if (isBeside) renewConnections();
    followServerClock(response.headers.get('date'), askedAt);
    return { status: response.status, body: await response.text() };
  };
  const isSilent = async () => {
    await pauseForNetwork(longSilence, signal);
    return !isComing && (!thinks || signal.aborted || isCutOff(signal));
  };

  let isApart = Date.now() < apartUntil;
  const asked: Promise<Answer>[] = [];
  try {
    // Those who read don't crowd a slow server.
    for (let mayRepeat = isLight; ; mayRepeat = !isRead) {
      asked.push(ask(isApart ? apart : {}));
      const first = Promise.any(asked);
      const answer = await (mayRepeat
        ? Promise.race([first, isSilent().then((silent) => (silent ? undefined : first))])
        : first);
      if (answer) return answer;
      isApart = !isApart;
      hold?.();
    }
  } finally {
    signal.removeEventListener('abort', endTry);
  }
}

/** Brings something to the server: again and again, until there is an answer or no time. */
export async function deliver(way: Way): Promise<Answer> {
  const { signal, end, isRead, hold } = way;
  const knocking = hold && setInterval(knock, longSilence);
  try {
    for (let tries = 1; ; tries++) {
      const triedAt = Date.now();
      const answer = await tryOnce(way).catch((error) => {
        const failure = error instanceof AggregateError ? (signal.reason ?? error.errors.at(-1)) : error;
        // A browser reports every failure of the connection as a TypeError.
        if (failure instanceof TypeError) return undefined;
        if (!failure.statusCode) lose(triedAt);
        throw failure;
      });
      /** Said in the server's place: a save that finds it away, as while it starts anew, is as good as lost. */
      const away = answer && isAway(answer.status);
      if (answer && !away) {
        lastAnswerAt = Date.now();
        found();
        return answer;
      }
      if (tries >= 3 && hold) {
        lose(triedAt);
        hold();
      }
      const goesOn = async () => !(away && isRead) && (tries < 3 || hold) && nextTry(tries, end(), signal);
      if (await goesOn()) continue;
      lose(triedAt);
      if (await goesOn()) continue; // some have time again while nothing gets through at all
      if (answer) return answer;
      throw signal.reason ?? new Unreached(textOf(unreachable.said));
    }
  } finally {
    clearInterval(knocking);
  }
}
