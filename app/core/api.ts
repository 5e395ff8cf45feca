import { configure, makeAutoObservable, observableRef, reaction } from 'mobx';
import type { UserProfile } from '../../common/account/userProfile';
import { isObject, type Json, toObject } from '../../common/json';
import * as shared from '../../common/sharedWords';
import type { Language } from '../../common/words';
import { followServerClock, phoneNow } from '../platform/clock';
import { isLeaving } from '../platform/lifeCycle';
import { findNetwork, isAway, isOffline, nextTry, onNetworkFound, pauseForNetwork } from '../platform/network';
import { pause } from '../platform/pause';
import { preferences } from '../platform/preferences';
import { formWithout } from './formWithout';
import { appLanguage, textOf, textTable } from './language';
import { tooSlow, unreachable } from './networkFailures';
import { fetchChanged, forgetAnswers, type Reply } from './unchanged';

// MobX would warn of every observed field that is changed after an `await`, as all states do.
configure({ enforceActions: 'never' });

/** The one error of every call: its message is shown to the member as it stands. */
export class ApiException extends Error {
  constructor(
    message: string,
    readonly statusCode?: number,
    readonly errors?: Json,
    /** By field, what somebody else has made of it meanwhile. */
    readonly stands?: Json,
  ) {
    super(message);
  }
  override toString() {
    return `ApiException(${this.statusCode ?? null}): ${this.message}`;
  }
}

/** No answer came: the network is away or too slow. */
export class Unreached extends ApiException {}
/** The member waits no longer for an answer. */
export class Stopped extends Unreached {}

/** True when the same may be accepted later. */
export const mayPass = ({ statusCode = 500 }: ApiException): boolean =>
  statusCode >= 500 || statusCode === 401 || statusCode === 429;

/** It has a status, so that nobody takes it for a broken network. */
const cancelled = () => new ApiException('cancelled', 499);

/** What is being saved while somebody waits for it. */
interface Save {
  since: number;
  /** Gives up: as if the network had ended it, for it may have arrived. */
  stop: () => void;
}

/** Holds the session: the token, and the member as last read from the server. */
class ApiClient {
  token = '';
  /** Lets somebody without an account into one room. */
  guestToken = '';
  currentUser: UserProfile | undefined = undefined;
  /** False from when no call gets through until one does, or the phone finds a network. */
  reachable = true;
  /** How many saves are under way that don't get through: the app says so. */
  held = 0;
  /** The newest is the last. */
  saves: Save[] = [];
  /** Without a page that says so, nobody waits longer than for what is read. */
  holdsOut = typeof location !== 'undefined';
  /** The address of the API; relative to the page in a browser. */
  base = typeof location === 'undefined' ? '' : `${location.origin}/api`;

  constructor() {
    makeAutoObservable(this, { saves: observableRef });
  }
  get isLoggedIn() {
    return this.token !== '';
  }
  /** The member's; empty while nobody is signed in. */
  get role() {
    return this.currentUser?.role.toLowerCase() ?? '';
  }
}
export const apiClient = new ApiClient();

let lastAnswerAt = 0;
/** Before the app looks for a server that is away: longer each time until a call gets through. */
let rest = 2000;
function answered() {
  lastAnswerAt = Date.now();
  rest = 2000;
  apiClient.reachable = true;
}
onNetworkFound(() => {
  rest = 2000;
  apiClient.reachable = true;
});

let isSeeking = false;
/** While no call gets through, the app itself looks for the server: all pages go on as soon as it is there. */
async function seekServer() {
  if (isSeeking) return;
  isSeeking = true;
  while (!apiClient.reachable) {
    await pauseForNetwork(rest);
    rest = Math.min(2 * rest, 60_000);
    if (!apiClient.reachable && !isOffline() && !isLeaving() && (await knock())) apiClient.reachable = true;
  }
  isSeeking = false;
}
reaction(
  () => apiClient.holdsOut && !apiClient.reachable,
  (isLost) => isLost && void seekServer(),
);

/** The server's root: the API's address without its final "/api". */
export const serverRootUrl = (): string => apiClient.base.replace(/\/+$/, '').replace(/\/api$/, '');

type Kind = 'get' | 'post' | 'upload';
/** What is said where the server gives no reason. */
const text = textTable({
  failed: { am: 'ማከናወን አልተቻለም', en: 'Request failed', om: "Raawwachuun hin danda'amne", ti: 'ምፍጻም ኣይተኻእለን' },
  unreadable: {
    am: 'የሰርቨሩ መልስ ሊነበብ አልቻለም',
    en: 'Invalid server response',
    om: 'Deebiin sarvaraa dubbifamuu hin dandeenye',
    ti: 'መልሲ ሰርቨር ክንበብ ኣይከኣለን',
  },
  ended: {
    am: 'እባክዎ እንደገና ይግቡ።',
    en: 'Session expired. Please log in again.',
    om: "Maaloo irra deebi'ii seeni.",
    ti: 'በጃኹም እንደገና እተዉ።',
  },
  forbidden: {
    am: 'ይህን ለማድረግ ፈቃድ የለዎትም።',
    en: 'You do not have permission to perform this action.',
    om: 'Kana gochuuf hayyama hin qabdu.',
    ti: 'እዚ ንምግባር ፍቓድ የብልኩምን።',
  },
  wrong: {
    am: 'ያስገቡት ትክክል አይደለም።',
    en: 'Validation failed.',
    om: 'Wanti galchite sirrii miti.',
    ti: 'ዘእተኹምዎ ቅኑዕ ኣይኮነን።',
  },
  unexpected: { am: 'ያልተጠበቀ ስህተት', en: 'Unexpected error', om: 'Dogoggora hin eegamne', ti: 'ዘይተጸበናዮ ጌጋ' },
  notSent: { am: 'መላክ አልተቻለም', en: 'Upload error', om: 'Erguu hin dandeenye', ti: 'ምስዳድ ኣይተኻእለን' },
});

type SaveHook = (path: string, background: boolean) => void;
const saveHooks = new Set<SaveHook>();
/**
 * Told the path of every call with which this phone has changed something on the server, and whether nobody waited for it;
 * returns how to stop.
 */
export function onSaved(hook: SaveHook): () => void {
  saveHooks.add(hook);
  return () => saveHooks.delete(hook);
}

/** How a call is sent, where the usual way does not fit. */
export interface Sending {
  send?: (address: URL, request: RequestInit) => Promise<Reply>;
  seconds?: number;
  /** The key by which the server does it only once; given by callers that try again after the app was closed. */
  key?: string | undefined;
  /** For so many milliseconds after a lost answer, the same words are the same call. */
  sameFor?: number;
  /** Nobody waits for it, or it is kept and sent again anyway: it soon gives up, as reading does. */
  background?: boolean;
  /** Ends it with "cancelled", wherever it is. */
  cancel?: AbortSignal | undefined;
  /** The server itself may take its time, as for an AI's text: when it is silent, that says nothing about the network. */
  thinks?: boolean;
}

const headersFor = (token: string) => ({
  accept: 'application/json',
  'accept-language': appLanguage.code,
  ...(token && { authorization: `Bearer ${token}` }),
});

/** A connection may die without a word. Without an answer for so long, the same is sent again over another one. */
const longSilence = 8000;
/** What is larger would slow itself down. */
const isShort = (body: unknown) => typeof body === 'string' && body.length < 10_000;
/**
 * Browsers keep the connections of calls without cookies apart. Their cache would hold back for 20 seconds what is asked for
 * once more.
 */
const apart = { credentials: 'omit', cache: 'no-store' } as const;
/** Until then, all calls go there. */
let apartUntil = 0;

/**
 * Over HTTP/2 a browser finds a dead connection when it has something else to send, and then brings all that was under way
 * there over a new one.
 */
async function knock(way = {}, signal = AbortSignal.timeout(longSilence)): Promise<boolean> {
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

/**
 * The connections that the browser keeps have died, perhaps all six. It closes those on which somebody has waited in vain;
 * meanwhile calls go over the others, and whoever still waits on a dead one begins anew.
 */
function renewConnections(): void {
  if (Date.now() < apartUntil) return;
  apartUntil = Date.now() + longSilence;
  for (let each = 0; each < 6; each++) void knock({}, AbortSignal.timeout(longSilence / 2));
  findNetwork();
}

/**
 * Sends up to three times while no answer arrives; what a member saves is sent again as long as there is time for it,
 * and the app says that it waits. One time limit holds for all of it. A save that finds the server away, as while it starts
 * anew, is as good as lost.
 */
async function call(
  kind: Kind,
  path: string,
  build: () => RequestInit,
  {
    send = kind === 'get' ? fetchChanged : fetch,
    seconds = kind === 'upload' ? 120 : 30,
    background = kind === 'get',
    cancel,
    thinks,
  }: Sending = {},
): Promise<Json> {
  const { token, guestToken } = apiClient;
  const startedAt = Date.now();
  const ending = new AbortController();
  const { signal } = ending;
  const limit = AbortSignal.timeout(seconds * 1000);
  limit.addEventListener('abort', () => ending.abort(limit.reason));
  const endCancelled = () => ending.abort(cancelled());
  if (cancel?.aborted) endCancelled();
  cancel?.addEventListener('abort', endCancelled);
  const save: Save = { since: startedAt, stop: () => ending.abort(new Stopped(textOf(unreachable.said))) };
  if (!background) apiClient.saves = [...apiClient.saves, save];
  let sentAt = startedAt;
  const lost = () => {
    // What failed while other calls got through was only too slow.
    if (lastAnswerAt <= sentAt) apiClient.reachable = false;
  };
  let isHeld = false;
  const hold = () => {
    if (isHeld || background) return;
    isHeld = true;
    apiClient.held++;
  };
  try {
    const address = new URL(apiClient.base + path);
    const { headers, ...rest } = build();
    const request = {
      ...rest,
      headers: { ...headersFor(token || guestToken), ...headers },
    };
    const isRead = kind === 'get';
    let isApart = Date.now() < apartUntil;
    /** An answer has begun to arrive. */
    let isComing = false;
    /** What was sent later was answered first. */
    let hasDied = false;
    /** Each ends what was sent once. */
    const ends: AbortController[] = [];
    const endAll = () => {
      for (const end of ends) end.abort(signal.reason);
    };
    signal.addEventListener('abort', endAll);
    const ask = async (isBeside: boolean) => {
      const askedAt = phoneNow();
      const own = new AbortController();
      ends.push(own);
      if (signal.aborted) endAll();
      const sent = { ...request, ...(isApart && apart), signal: own.signal };
      const response = await (takeEarlyAnswer(path, token) ?? send(address, sent));
      // A long list comes once, and has the network to itself.
      const other = new TypeError('The other one is on its way');
      if (isRead && isComing) throw other;
      if (isRead) for (const end of ends) if (end !== own) end.abort(other);
      hasDied ||= isBeside && !isComing;
      isComing = true;
      followServerClock(response.headers.get('date'), askedAt);
      return { status: response.status, body: await response.text() };
    };
    const goesOn = !background && apiClient.holdsOut;
    let isRepeated = apiClient.holdsOut && (isRead ? send === fetchChanged : isShort(rest.body));
    const knocking = goesOn && !isRepeated ? setTimeout(knock, longSilence) : undefined;
    signal.addEventListener('abort', () => clearTimeout(knocking)); // also when it is answered
    /** Those that may still be answered: the first answer counts. */
    let tries: ReturnType<typeof ask>[] = [];
    for (let attempt = 1; ; attempt++) {
      const triedAt = Date.now();
      tries.push(ask(tries.length > 0));
      try {
        const first = Promise.any(tries);
        const silence = async () => {
          await pauseForNetwork(longSilence, signal);
          const mayCome = isRead ? isComing : thinks && !signal.aborted && !(await isCutOff(signal));
          return mayCome ? first : undefined;
        };
        const answer = await (isRepeated ? Promise.race([first, silence()]) : first);
        if (!answer) {
          isRepeated = !isRead; // those who read don't crowd a slow server
          isApart = !isApart;
          hold();
          continue;
        }
        if (hasDied) renewConnections();
        if (!isAway(answer.status)) answered();
        const decoded = decodeApiResponse(answer.status, answer.body, token);
        if (kind !== 'get') for (const hook of saveHooks) hook(path, background);
        return decoded;
      } catch (error) {
        const failure = error instanceof AggregateError ? (signal.reason ?? error.errors.at(-1)) : error;
        // A browser reports every failure of the connection as a TypeError.
        if (!(failure instanceof TypeError || (kind !== 'get' && isAway(failure.statusCode)))) throw failure;
        sentAt = triedAt; // a connection that breaks does so now, whatever got through before
        tries = [];
        isComing = false;
        const givesUp = attempt >= 3 && !goesOn;
        if (attempt >= 3 && goesOn) {
          lost();
          hold();
        }
        if (givesUp || !(await nextTry(attempt, startedAt + seconds * 1000, signal)))
          throw signal.reason ?? (failure.statusCode ? failure : new Unreached(textOf(unreachable.said)));
      }
    }
  } catch (error) {
    if (error instanceof ApiException && error.statusCode && !isAway(error.statusCode)) throw error;
    lost();
    if (error instanceof ApiException) throw error;
    if ((error as Error).name === 'TimeoutError') throw new Unreached(textOf(tooSlow.said));
    throw new ApiException(`${text(kind === 'upload' ? 'notSent' : 'unexpected')}: ${error}`);
  } finally {
    ending.abort(); // the other tries
    cancel?.removeEventListener('abort', endCancelled);
    apiClient.saves = apiClient.saves.filter((each) => each !== save);
    if (isHeld) apiClient.held--;
  }
}

/**
 * Some things are asked for before whoever needs them has arrived: by the page itself, and by a screen's table. The first
 * call for one finds its answer under way.
 */
function takeEarlyAnswer(path: string, token: string): Promise<Reply> | undefined {
  const start = globalThis.appStart;
  if (!start || start.token !== token) return undefined;
  const answer = start.early[path];
  delete start.early[path];
  return answer;
}

/** `path` with its whole query, as the call will have it. What nobody takes is soon forgotten. */
export function askEarly(path: string): void {
  const { token } = apiClient;
  const start = globalThis.appStart;
  if (!start || !token) return;
  if (start.token !== token) Object.assign(start, { token, early: {} });
  const address = new URL(apiClient.base + path);
  const asked = fetchChanged(address, { headers: headersFor(token), signal: AbortSignal.timeout(30_000) });
  start.early[path] = asked;
  asked.catch(() => {});
  setTimeout(() => start.early[path] === asked && delete start.early[path], 30_000);
}
// What was asked for before a save may not know of it; what is sent in passing changes only what stands beside it.
onSaved((saved, background) => {
  const { early = {} } = globalThis.appStart ?? {};
  for (const path in early) if (!background || path.startsWith(saved.split('/', 3).join('/'))) delete early[path];
});

export function decodeApiResponse(status: number, body: string, token = apiClient.token): Json {
  let answer: unknown;
  try {
    answer = JSON.parse(body);
  } catch {}
  if (!isObject(answer))
    throw new ApiException(isAway(status) ? textOf(shared.serverAway) : `${text('unreadable')} (${status})`, status);
  const given = (value: unknown) =>
    value === undefined || value === null ? undefined : typeof value === 'string' ? value : JSON.stringify(value);
  const message = given(answer.message);
  if (status >= 200 && status < 300) {
    if (answer.success === false) throw new ApiException(message ?? given(answer.error) ?? text('failed'), status);
    return answer;
  }
  if (status === 401) {
    const refused = new ApiException(message ?? text('ended'), status);
    clearSessionOnUnauthorized(token, refused.message);
    throw refused;
  }
  if (status === 403) throw new ApiException(message ?? text('forbidden'), status);
  if (isObject(answer.errors)) {
    const first = given(Object.values(answer.errors)[0]);
    // What was changed elsewhere meanwhile is told in one sentence, all of it.
    throw new ApiException(
      (status === 409 && message) || (first ?? text('wrong')),
      status,
      answer.errors,
      toObject(answer.stands),
    );
  }
  throw new ApiException(message ?? given(answer.error) ?? `${text('failed')} (${status})`, status);
}

let sessionEnded = (_member: number | undefined, _message: string) => {};

/** Told when the server has ended a session: whose it was, and what the server said. */
export const onSessionEnded = (hook: typeof sessionEnded) => void (sessionEnded = hook);

/** Pictures and players send no headers: the addresses of files, and no others, are sent the token as a cookie. */
export function tellFiles(token: string): void {
  if (!globalThis.document || !globalThis.location) return;
  const rest = `samesite=strict${location.protocol === 'https:' ? ';secure' : ''}${token ? '' : ';max-age=0'}`;
  // biome-ignore lint/suspicious/noDocumentCookie: the other way needs HTTPS, and is too late for the first picture
  for (const path of ['files/', 'messenger/media.php']) document.cookie = `files=${token};path=/api/v1/${path};${rest}`;
}

/** Forgets the session; one that another window has begun meanwhile stays stored. */
export function clearSession(): void {
  if (preferences.text('auth_token') === apiClient.token) {
    preferences.remove('auth_token');
    tellFiles('');
    // The next member on this phone must not see it as the own one.
    preferences.remove('profile_handle');
    preferences.remove('my_tickets');
  }
  forgetAnswers();
  apiClient.token = '';
  apiClient.currentUser = undefined;
}

/** Ends the session that the refused call belonged to, and never a newer one. */
function clearSessionOnUnauthorized(token: string, message: string) {
  if (!token || token !== apiClient.token) return;
  const member = apiClient.currentUser?.id;
  clearSession();
  sessionEnded(member, message);
}

type Query = Record<string, string | number | boolean | undefined>;

/** `apiGet('/v1/area/script.php', { id: 5 })`; values that are undefined are left out. */
export function apiGet(path: string, query: Query = {}, sending?: Sending): Promise<Json> {
  const known = Object.entries(query).filter(([, value]) => value !== undefined);
  const search = new URLSearchParams(known.map(([name, value]) => [name, String(value)])).toString();
  return call('get', search ? `${path}${path.includes('?') ? '&' : '?'}${search}` : path, () => ({}), sending);
}

interface Sent {
  /** All that travels, as one text. */
  text: string;
  key: string;
  at: number;
  /** It was sent before, and may have arrived. */
  isAgain: boolean;
}
/**
 * The saves that went unanswered: they may have arrived all the same. By path and by what they are about there is the
 * last one: after "on" and "off", another "on" is a new call.
 */
const unanswered = new Map<string, Sent>();
/** A record's number, a ticket's code, a form's own id. */
const thingOf = (path: string, fields: Iterable<[string, unknown]>) =>
  JSON.stringify([path, ...[...fields].filter(([name]) => /(^|_)(id|code)$/.test(name))]);

/**
 * Every retry carries the same key, so the server does the work once, also when the member is told that it failed and
 * sends the same again within some minutes. `write` puts into `sent` what is sent, and returns the request for it.
 */
async function callOnce(
  kind: Kind,
  path: string,
  fields: Iterable<[string, unknown]>,
  write: (sent: Sent) => RequestInit,
  sending?: Sending,
): Promise<Json> {
  const thing = thingOf(path, fields);
  const sent: Sent = { text: '', key: sending?.key ?? newKey(), at: Date.now(), isAgain: false };
  try {
    const answer = await call(
      kind,
      path,
      () => {
        const request = write(sent);
        const before = unanswered.get(thing);
        if (before?.text === sent.text && sent.at - before.at < (sending?.sameFor ?? 600_000))
          Object.assign(sent, { key: before.key, isAgain: true });
        return { ...request, method: 'POST', headers: { ...request.headers, 'idempotency-key': sent.key } };
      },
      sending,
    );
    unanswered.delete(thing);
    return answer;
  } catch (error) {
    if (error instanceof ApiException && (!error.statusCode || isAway(error.statusCode))) unanswered.set(thing, sent);
    throw error;
  }
}

/** `language` is for pages that keep their own; the rest is answered in the app's. */
export const apiPost = (
  path: string,
  body: Json = {},
  { language = appLanguage.code, ...sending }: Sending & { language?: Language } = {},
): Promise<Json> =>
  callOnce(
    'post',
    path,
    Object.entries(body),
    (sent) => {
      sent.text = JSON.stringify(body);
      return {
        body: sent.text,
        headers: { 'content-type': 'application/json', 'accept-language': language },
        // What is sent while the app closes or goes into the background still leaves; browsers allow that for 64 kB.
        keepalive: isLeaving() && sent.text.length < 20_000,
      };
    },
    sending,
  );

/** One file, with text fields beside it. What may be larger than a photo goes through `uploadFile`. */
export function apiUploadBytes(
  path: string,
  field: string,
  bytes: Blob,
  fileName: string,
  fields: Record<string, string> = {},
  sending?: Sending,
): Promise<Json> {
  const form = formOf(fields);
  form.append(field, bytes, fileName);
  return apiForm(path, form, sending);
}

export function formOf(fields: Record<string, string>): FormData {
  const form = new FormData();
  for (const [name, value] of Object.entries(fields)) form.append(name, value);
  return form;
}

/** A file is the same when the member has not chosen another one. */
const markOf = (value: FormDataEntryValue) =>
  typeof value === 'string' ? value : [value.name, value.size, value.lastModified];

/** Files that came with a call that was refused, by what they are, with that call's key: the server still has them. */
const arrived = new Map<string, string>();
/** Refused for what was written, not for the file. */
export const isAboutWords = (status = 0): boolean => [200, 400, 409, 422].includes(status);

export async function apiForm(path: string, form: FormData, sending?: Sending): Promise<Json> {
  const files = [...form].flatMap(([field, value]) =>
    typeof value === 'string' ? [] : [{ field, name: value.name, mark: JSON.stringify([path, field, markOf(value)]) }],
  );
  const known = files.flatMap(({ field, name, mark }) => {
    const key = arrived.get(mark);
    return key ? [{ field, name, key }] : [];
  });
  const body = formWithout(known, form);
  let call: Sent | undefined;
  // Of a large file that comes in pieces, one may come twice.
  const isHeavy = files.length > known.length && !form.has('upload_id');
  /** When only the answer was lost, the server needs no files to give it again; it says so when it lacks them. */
  const send = async (address: URL, request: RequestInit) => {
    const sent = call as Sent;
    if (isHeavy && sent.isAgain) {
      const named = files.map(({ field, name }) => ({ field, name, key: sent.key }));
      const answer = await fetch(address, { ...request, body: formWithout(named, form) });
      if (answer.status !== 410) return answer;
    }
    sent.isAgain = true;
    return (sending?.send ?? fetch)(address, request);
  };
  const write = (sent: Sent) => {
    call = sent;
    sent.text = JSON.stringify([...form].map(([name, value]) => [name, markOf(value)]));
    return { body };
  };
  try {
    const answer = await callOnce('upload', path, form, write, { ...sending, send });
    for (const { mark } of files) arrived.delete(mark);
    return answer;
  } catch (error) {
    const status = (error as ApiException).statusCode;
    for (const { mark } of files) if (call && isAboutWords(status)) arrived.set(mark, call.key);
    if (status !== 410 || !known.length) throw error;
    // The server has them no longer: all of it is sent, still as the same call.
    for (const { mark } of files) arrived.delete(mark);
    return apiForm(path, form, { ...sending, key: call?.key });
  }
}

/** `crypto.randomUUID` exists on HTTPS only, and a server in the same house may speak HTTP. */
export const newKey = () =>
  Array.from(crypto.getRandomValues(new Uint8Array(16)), (byte) => byte.toString(16).padStart(2, '0')).join('');
