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
import { apiClient, type Hold, serverRootUrl, Unreached } from './client';
import { textOf } from './language';
import { unreachable } from './networkFailures';
import type { Reply } from './unchanged';

let lastAnswerAt = 0;
/** Before the app looks for a server that is away: longer each time until a call gets through. */
let rest = 2000;
let seeking: ReturnType<typeof setTimeout> | undefined;
function found() {
  rest = 2000;
  apiClient.reachable = true;
}
onNetworkFound(found);

/** What failed while other calls got through was only too slow. */
function lose(sentAt: number): void {
  if (lastAnswerAt > sentAt || !apiClient.reachable) return;
  apiClient.reachable = false;
  if (apiClient.holdsOut) seekServer();
}

globalThis.addEventListener?.('offline', () => lose(Date.now()));

/** While no call gets through, the app itself looks for the server: all pages go on as soon as it is there. */
function seekServer(): void {
  clearTimeout(seeking);
  seeking = setTimeout(async () => {
    if (!isLeaving() && (await knock())) apiClient.reachable = true;
    if (!apiClient.reachable) seekServer();
  }, rest);
  rest = Math.min(2 * rest, 60_000);
}

/**
 * Whether the server answers, over so many connections at once. Over HTTP/2 a browser finds a dead one when it has something
 * else to send, and then brings all that was under way there over a new one.
 */
export function knock(way = {}, connections = 1, time = longSilence): Promise<boolean> {
  const ask = async () => {
    const request = { method: 'HEAD', cache: 'no-store', ...way, signal: AbortSignal.timeout(time) } as const;
    const { status } = await fetch(`${serverRootUrl()}/favicon.svg`, request);
    if (isAway(status)) throw new Error('Away');
  };
  return Promise.any(Array.from({ length: connections }, ask)).then(
    () => true,
    () => false,
  );
}
/** Of those that a browser keeps, all may have died. It closes each on which somebody has waited in vain. */
export const knockOnAll = (way = {}): Promise<boolean> => knock(way, 6, longSilence / 2);

/** The server may be thinking: when it answers others meanwhile, but nothing over the usual connections, those have died. */
const isCutOff = async (): Promise<boolean> =>
  (await knock(apart)) && !(await Promise.race([knock(), pause(longSilence / 2)]));

/** Until then, all calls go over the connections that the browser keeps `apart`. */
let apartUntil = 0;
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
  /** Files, and what the server holds open, aren't sent twice at a time. */
  isLight: boolean;
  /** The server itself may take its time, or what is sent to it: the silence says nothing about the network. */
  thinks?: boolean | undefined;
  /** For what somebody waits for. It is tried as long as there is time, not three times. */
  hold?: Hold | undefined;
}

/** One try. While it is silent for long, the same goes out beside it. */
async function tryOnce({ send, signal, isRead, isLight, thinks, hold }: Way): Promise<Answer> {
  const askedAt = phoneNow();
  let asked = 0;
  const ask = async (way: RequestInit) => {
    const isBeside = ++asked > 1;
    if (isBeside) hold?.();
    const reply = await send(way);
    if (isBeside) renewConnections();
    return reply;
  };
  const isSilent = async () => {
    if (!isLight || (isRead && asked > 1)) return false; // those who read don't crowd a slow server
    await pauseForNetwork(longSilence, signal);
    return !thinks || signal.aborted || isCutOff();
  };
  const reply = await askBeside(ask, isSilent, signal, Date.now() < apartUntil ? apart : {});
  followServerClock(reply.headers.get('date'), askedAt);
  return { status: reply.status, body: await reply.text() };
}

/** Brings something to the server: again and again, until there is an answer or no time. */
export async function deliver(way: Way): Promise<Answer> {
  const { signal, end, isRead, hold } = way;
  for (let tries = 1; ; tries++) {
    const triedAt = Date.now();
    const answer = await tryOnce(way).catch((error) => {
      const failure = signal.reason ?? (error instanceof AggregateError ? error.errors[0] : error);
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
    const goesOn = async () => !(away && isRead) && (tries < 3 || hold) && nextTry(tries, end(), signal);
    if (tries < 3 && (await goesOn())) continue;
    lose(triedAt);
    hold?.();
    if (await goesOn()) continue; // some have time again while nothing gets through at all
    if (answer) return answer;
    throw signal.reason ?? new Unreached(textOf(unreachable.said));
  }
}
