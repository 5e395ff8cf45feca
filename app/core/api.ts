import { isObject, type Json, toObject, toText } from '../../common/json';
import * as shared from '../../common/sharedWords';
import type { Language } from '../../common/words';
import { isLeaving } from '../platform/lifeCycle';
import { isAway } from '../platform/network';
import { preferences } from '../platform/preferences';
import { ApiException, apiClient, mayPass, newHold, Unreached } from './client';
import { deliver } from './delivery';
import { appLanguage, textOf, textTable } from './language';
import { tooSlow, unreachable } from './networkFailures';
import { type Save, thingOf, unanswered } from './saves';
import { fetchChanged, forgetAnswers, type Reply } from './unchanged';

export { ApiException, apiClient, mayPass, serverRootUrl, Unreached } from './client';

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
});

type SaveHook = (path: string, background: boolean, answer: Json) => void;
const saveHooks = new Set<SaveHook>();
/**
 * Told the path of every call with which this phone has changed something on the server, whether nobody waited for it, and
 * what was answered; returns how to stop.
 */
export function onSaved(hook: SaveHook): () => void {
  saveHooks.add(hook);
  return () => saveHooks.delete(hook);
}

/** What is saved has not failed because a page can't read the answer: it would be sent again and again. */
const tellSaved: SaveHook = (...saved) => {
  for (const hook of saveHooks)
    try {
      hook(...saved);
    } catch (error) {
      console.error(error);
    }
};

/** How a call is sent, where the usual way does not fit. */
export interface Sending {
  send?: (address: URL, request: RequestInit) => Promise<Reply>;
  /** Of files: told how much has left the phone, from 0 to 1. */
  progress?: ((sent: number) => void) | undefined;
  /** What it builds on: it lies on the phone at once, and leaves when that was accepted. */
  after?: Promise<unknown> | undefined;
  seconds?: number;
  /** By this the server does it only once. Given where the same words are another call, also after a lost answer. */
  key?: string | undefined;
  /** Nobody waits for it, and nobody will miss it: it soon gives up, as reading does. */
  background?: boolean;
  /** Nobody waits for it either, but it is done: it lies on the phone until the server has it, however long that takes. */
  later?: boolean;
  /**
   * It means something for this moment alone, as a file of which only a later save needs the address, or holds a secret:
   * nothing of it lies on the phone.
   */
  passing?: boolean;
  /** Whom or what it is about: the member reads it when the next start has to say that it was refused. */
  about?: string | undefined;
  /** Ends it with "cancelled", wherever it is. */
  cancel?: AbortSignal | undefined;
  /** The server itself may take its time, as for an AI's text: when it is silent, that says nothing about the network. */
  thinks?: boolean;
  /** For pages that keep their own; the rest is answered in the app's. */
  language?: Language;
}

const headersFor = (token: string, language = appLanguage.code) => ({
  accept: 'application/json',
  'accept-language': language,
  ...(token && { authorization: `Bearer ${token}` }),
});

/** Slow networks get their time: 50 kbit/s is enough. */
function secondsFor(body: unknown): number {
  if (!(body instanceof FormData)) return 30;
  const bytes = [...body.values()].reduce((sum, value) => sum + (typeof value === 'string' ? 0 : value.size), 0);
  return 60 + Math.round(bytes / 6000);
}

/**
 * Brings a call to the server, and reads the answer; without a `body` it changes nothing there. One time limit holds for all
 * of it. Only a file that can be called off waits for the network however long that is away.
 */
export async function call(path: string, body: string | FormData | undefined, sending: Sending = {}): Promise<Json> {
  const { token, guestToken, holdsOut } = apiClient;
  const isRead = body === undefined;
  const length = typeof body === 'string' ? body.length : Number.POSITIVE_INFINITY;
  const isAwaited = !(isRead || sending.later || sending.background);
  const { seconds = secondsFor(body), cancel, thinks, progress, after, key, language } = sending;
  const ending = new AbortController();
  const end = (why?: unknown) => ending.abort(why);
  /** It has a status, so that nobody takes it for a broken network. */
  const endCancelled = () => end(new ApiException('cancelled', 499));
  if (cancel?.aborted) endCancelled();
  cancel?.addEventListener('abort', endCancelled, { signal: ending.signal });
  const save = { since: Date.now(), stop: () => end(new Unreached(textOf(unreachable.said))) };
  if (isAwaited) apiClient.saves = [...apiClient.saves, save];
  const hold = isAwaited && holdsOut ? newHold() : undefined;
  const isPatient = hold && cancel && body instanceof FormData;
  const usual = async (address: URL, request: RequestInit) =>
    isRead
      ? read(path, address, request)
      : body instanceof FormData
        ? (await import('./sendFile')).sendFile(address, request, hold, progress)
        : fetch(address, request);
  const { send = usual } = sending;
  const endSlow = () => end(new Unreached(textOf(tooSlow.said)));
  if (!isPatient) AbortSignal.timeout(seconds * 1000).addEventListener('abort', endSlow);
  try {
    const address = new URL(apiClient.base + path);
    const headers = {
      ...headersFor(token || guestToken, language),
      ...(typeof body === 'string' && { 'content-type': 'application/json' }),
      ...(key && { 'idempotency-key': key }),
    };
    // What is sent while the app closes or goes into the background still leaves; browsers allow that for 64 kB.
    const keepalive = isLeaving() && length < 20_000;
    const request = isRead ? { headers } : { method: 'POST', body, headers, keepalive };
    const { status, body: answer } = await deliver({
      send(way) {
        const sendNow = () => send(address, { ...request, ...way });
        return after ? after.then(sendNow) : sendNow();
      },
      signal: ending.signal,
      end: () => (isPatient && !apiClient.reachable ? Number.POSITIVE_INFINITY : save.since + seconds * 1000),
      isRead,
      isLight: holdsOut && (isRead ? !sending.send : typeof body === 'string'),
      thinks: thinks || (!isRead && length > 10_000),
      hold,
    });
    const decoded = decodeApiResponse(status, answer, token);
    // Another member may have signed in meanwhile.
    if (!isRead && token === apiClient.token) tellSaved(path, !!sending.background, decoded);
    return decoded;
  } catch (error) {
    throw error instanceof ApiException ? error : new ApiException(`${text('failed')}: ${error}`);
  } finally {
    end(); // the other tries
    hold?.(false);
    apiClient.saves = apiClient.saves.filter((each) => each !== save);
  }
}

/**
 * Some things are asked for before whoever needs them has arrived: by the page itself, and by a screen's table. The first
 * call for one finds its answer under way.
 */
function read(path: string, address: URL, request: RequestInit): Promise<Reply> {
  const { early = {} } = globalThis.appStart ?? {};
  const asked = early[path];
  delete early[path];
  const ask = () => fetchChanged(address, request);
  return asked ? asked.then((answer) => answer ?? ask()) : ask();
}

/** `path` with its whole query, as the call will have it. What nobody takes is soon forgotten. */
export function askEarly(path: string): void {
  const { early } = globalThis.appStart ?? {};
  const { base, token } = apiClient;
  if (!early || !token) return;
  const request = { headers: headersFor(token), signal: AbortSignal.timeout(30_000) };
  const asked = fetchChanged(new URL(base + path), request).catch(() => undefined);
  early[path] = asked;
  setTimeout(() => early[path] === asked && delete early[path], 30_000);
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
  const [message, error] = [toText(answer.message), toText(answer.error)];
  if (status >= 200 && status < 300) {
    if (answer.success === false) throw new ApiException(message || error || text('failed'), status);
    return answer;
  }
  if (status === 401) {
    const refused = new ApiException(message || text('ended'), status);
    endSession(token, refused.message);
    throw refused;
  }
  if (status === 403) throw new ApiException(message || text('forbidden'), status);
  if (isObject(answer.errors)) {
    const first = toText(Object.values(answer.errors)[0]);
    // What was changed elsewhere meanwhile is told in one sentence, all of it.
    const why = (status === 409 && message) || first || text('wrong');
    throw new ApiException(why, status, answer.errors, toObject(answer.stands));
  }
  throw new ApiException(message || error || `${text('failed')} (${status})`, status);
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
  if (globalThis.appStart) appStart.early = {};
  apiClient.token = '';
  apiClient.currentUser = undefined;
}

/** Ends the session that the refused call belonged to, and never a newer one. */
function endSession(token: string, message: string) {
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
  return call(search ? `${path}${path.includes('?') ? '&' : '?'}${search}` : path, undefined, sending);
}

/** The last save about each thing, until it is answered or has failed. */
const underWay = new Map<string, Promise<unknown>>();

/** A file is the same when the member has not chosen another one. */
export const looksOf = ({ name, size, lastModified }: File) => [name, size, lastModified];
/** All of it as one text; of files only which they are. */
const textFor = (fields: Json) =>
  JSON.stringify(fields, (_, value) => (value instanceof File ? looksOf(value) : value));

/**
 * Sends what somebody has saved; files are fields like others. Every retry carries the same key, so the server does the work
 * once, also when the member is told that it failed and sends the same again. What is about the same thing is sent one after
 * the other: who taps "on" and "off" ends with "off". So is what nobody waits for, by its path.
 */
export async function apiPost(path: string, fields: Json = {}, sending: Sending = {}): Promise<Json> {
  const form = Object.values(fields).some((value) => value instanceof Blob) && formOf(fields);
  const sent = form ? Object.fromEntries(form) : fields;
  const text = textFor(sent);
  const body = form || text;
  const { key, later = false, background, thinks, passing, about, seconds = secondsFor(body) } = sending;
  const save: Save = {
    key: key ?? newKey(),
    path,
    text,
    isForm: !!form,
    at: Date.now(),
    thing: thingOf(path, sent),
    page: about,
  };
  const isKept = later || !(background || thinks || passing);
  // Of what must be quick the same soon means another: at a door, somebody with a copy of a ticket.
  const sameFor = key ? 0 : 15_000 * seconds;
  unanswered.begin(save, { sameFor, isKept, isAwaited: !(later || background) }, sent);
  const record = later ? path : thingOf(path, sent, false);
  const before = underWay.get(record);
  const begin = () => call(path, body, { ...sending, after: before, key: save.key });
  const answered = sending.after ? sending.after.then(begin) : begin();
  const over = answered.catch(() => {});
  if (isKept) underWay.set(record, over);
  try {
    const answer = await answered;
    unanswered.end(save);
    return answer;
  } catch (error) {
    if (mayPass(error as ApiException) && !sending.cancel?.aborted) unanswered.lose(save, later);
    else unanswered.end(save);
    throw error;
  } finally {
    if (underWay.get(record) === over) underWay.delete(record);
  }
}

/** Phones' clocks differ, so the server is told how many seconds ago something was. */
export const secondsAgo = (moment: number): number => Math.max(0, Math.round((Date.now() - moment) / 1000));

/** Beside files, all travels as text. */
export function formOf(fields: Json): FormData {
  const form = new FormData();
  for (const [name, value] of Object.entries(fields))
    if (value !== undefined)
      form.append(name, typeof value === 'string' || value instanceof Blob ? value : JSON.stringify(value));
  return form;
}

/** `crypto.randomUUID` exists on HTTPS only, and a server in the same house may speak HTTP. */
export const newKey = () =>
  Array.from(crypto.getRandomValues(new Uint8Array(16)), (byte) => byte.toString(16).padStart(2, '0')).join('');
