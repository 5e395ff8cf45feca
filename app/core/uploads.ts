import { pieceSize } from '../../common/fileLimits';
import { type Json, toIntOrZero, toText } from '../../common/json';
import { apart, longSilence } from '../platform/network';
import { preferences } from '../platform/preferences';
import { ApiException, apiPost, callOnce, formOf, type Hold, mayPass, newKey, type Sending } from './api';
import { knockOnAll, renewConnections } from './delivery';
import { formWithout } from './formWithout';
import { textOf } from './language';
import type { Reply } from './unchanged';

/** `passing` are files of which only a later save needs the address. */
interface Watching extends Sending {
  /** From 0 to 1. */
  progress?: ((sent: number) => void) | undefined;
}

export const unreadable = {
  am: 'ፋይሉን አሁን ማንበብ አልተቻለም። እባክዎ እንደገና ይምረጡት።',
  en: 'The file can no longer be read. Please choose it again.',
  om: "Faayilichi dubbifamuu hin dandeenye. Maaloo irra deebi'ii filadhu.",
  ti: 'እቲ ፋይል ሕጂ ክንበብ ኣይከኣለን። በጃኹም እንደገና ምረጽዎ።',
};

export const notKept = {
  am: 'ፋይሉ አልተቀመጠም። እንደገና ይሞክሩ።',
  en: 'The file was not kept. Please try again.',
  om: "Faayilichi hin olkaa'amne. Irra deebi'ii yaali.",
  ti: 'እቲ ፋይል ኣይተዓቀበን። እንደገና ፈትኑ።',
};

/**
 * As `fetch`, which cannot tell how much has left the phone. When nothing moves any more though the server answers others,
 * the connection has died without a word. Slow networks move in steps: after a long one the next may take longer still.
 */
function sendFile(address: URL, request: RequestInit, hold?: Hold, progress?: Watching['progress']): Promise<Response> {
  // The time limit may have ended, or the member have cancelled, between two tries.
  request.signal?.throwIfAborted();
  if (typeof XMLHttpRequest === 'undefined') return fetch(address, request);
  return new Promise((resolve, reject) => {
    const sending = new XMLHttpRequest();
    const end = (why: unknown) => {
      reject(why);
      sending.abort();
    };
    let movedAt = Date.now();
    let patience = longSilence;
    let next: ReturnType<typeof setTimeout>;
    const watch = (time = patience) => {
      clearTimeout(next);
      next = setTimeout(look, time);
    };
    const look = async () => {
      const before = movedAt;
      // However slow the network is, what left the phone before arrives before.
      const isThere = await knockOnAll(apart);
      if (before !== movedAt || sending.readyState !== XMLHttpRequest.OPENED) return;
      if (isThere) {
        renewConnections();
        return end(new TypeError('The connection has died'));
      }
      hold?.();
      watch(longSilence / 2);
    };
    sending.open('POST', address);
    for (const [name, value] of Object.entries(request.headers ?? {})) sending.setRequestHeader(name, value);
    sending.upload.onprogress = ({ loaded, total }) => {
      patience = Math.max(patience, 2 * (Date.now() - movedAt));
      movedAt = Date.now();
      hold?.(false);
      watch();
      progress?.(total && loaded / total);
    };
    sending.onload = () => resolve(new Response(sending.responseText, { status: sending.status }));
    sending.onerror = () => reject(new TypeError('No connection'));
    sending.onloadend = () => clearTimeout(next);
    request.signal?.addEventListener('abort', () => end(request.signal?.reason));
    sending.send(request.body as FormData);
    watch();
  });
}

/** A file is the same when the member has not chosen another one. */
export const looksOf = (value: FormDataEntryValue) =>
  typeof value === 'string' ? value : [value.name, value.size, value.lastModified];

/** Files that came with a call that was not accepted, by their marks, with its key. Once refused, they wait for any other. */
const sentFiles = new Map<string, { key: string; isRefused: boolean }>();
const markOf = (path: string, field: string, file: File): string => JSON.stringify([path, field, looksOf(file)]);

function postForm(path: string, form: FormData, { progress, ...sending }: Watching): Promise<Json> {
  const send = (address: URL, request: RequestInit, hold?: Hold) => sendFile(address, request, hold, progress);
  const text = JSON.stringify(Object.fromEntries([...form].map(([name, value]) => [name, looksOf(value)])));
  return callOnce(path, Object.fromEntries(form), text, { body: form }, { send, ...sending });
}

/** The server may have the file from before: then it is only named, and travels when the server lacks it. */
async function postWhole(path: string, fields: Json, field: string, watching: Watching): Promise<Json> {
  const { [field]: file, ...others } = fields;
  const form = formOf({ ...others, [field]: file });
  const mark = markOf(path, field, file);
  const send = async (address: URL, request: RequestInit, hold?: Hold) => {
    const key = (request.headers as Json)['idempotency-key'];
    const keep = (isRefused: boolean) => sentFiles.set(mark, { key, isRefused });
    const known = sentFiles.get(mark);
    let answer: Reply | undefined;
    if (known?.isRefused || known?.key === key) {
      const body = formWithout([{ field, name: file.name, key: known?.key as string }], form);
      answer = await sendFile(address, { ...request, body }, hold);
    }
    if (!answer || answer.status === 410) {
      keep(false);
      answer = await sendFile(address, request, hold, watching.progress);
    }
    keep(answer.status >= 400);
    return answer;
  };
  const answer = await postForm(path, form, { ...watching, send });
  sentFiles.delete(mark);
  return answer;
}

/**
 * As `apiPost`, where one of the fields may be a file, as large as the call takes. While the network is away it waits, if
 * there is a way to end it. Above 4 MB it goes in pieces that are read one by one. After a break it goes on where it was,
 * also after a new start of the app: when the same file is sent with the same call again.
 */
export async function apiPostFile(path: string, fields: Json, watching: Watching = {}): Promise<Json> {
  const [field, file] = Object.entries(fields).find(([, value]) => value instanceof File) ?? [];
  if (!field) return apiPost(path, fields, watching);
  watching.progress?.(0);
  const post = file.size > 2 * pieceSize ? postPieces : postWhole;
  const answer = await post(path, fields, field, watching);
  watching.progress?.(1);
  return answer;
}

/** The same where the answer only says under which address the file is stored. */
export async function storeFile(path: string, fields: Json, watching?: Watching): Promise<string> {
  const answer = await apiPostFile(path, fields, { ...watching, passing: true });
  const address = toText(answer.path ?? answer.url);
  if (!address) throw new ApiException(textOf(notKept), 500);
  return address;
}

async function postPieces(path: string, fields: Json, field: string, { progress, ...watching }: Watching) {
  const { [field]: file, ...others } = fields;
  const sending = { ...watching, passing: true };
  const total = Math.ceil(file.size / pieceSize);
  const whole = { ...others, field, file_name: file.name };
  const { id, isNew, forget } = idFor([path, whole, file.size, file.lastModified]);
  const form = { ...whole, upload_id: id, chunk_total: total };
  const mark = markOf(path, field, file);
  const earlier = sentFiles.get(mark)?.key;
  const sendPiece = async (index: number) => {
    const start = index * pieceSize;
    const piece = file.slice(start, start + pieceSize);
    // Reads one byte first: sending a file that was deleted meanwhile fails just like a broken connection.
    await piece
      .slice(0, 1)
      .arrayBuffer()
      .catch(() => {
        throw new ApiException(textOf(unreadable));
      });
    const part = (sent: number) => progress?.((start + sent * piece.size) / file.size);
    const chunk = new File([piece], 'chunk.bin');
    return postForm(path, formOf({ ...form, chunk_index: index, chunk }), { ...sending, progress: part });
  };
  running.add(id);
  try {
    const arrived = earlier && { arrived: JSON.stringify([{ field, name: file.name, key: earlier }]) };
    let answer: Json =
      isNew && !earlier ? { done: false, next: 0 } : await postForm(path, formOf({ ...form, ...arrived }), sending);
    for (let before = -1, setbacks = 0; answer.done === false; ) {
      const next = toIntOrZero(answer.next);
      // The server may have lost what it had, but not again and again: that would use up the member's data.
      if (next <= before && ++setbacks > 3) throw new ApiException(textOf(notKept));
      before = next;
      if (next) progress?.(next / total);
      answer = await sendPiece(next);
    }
    forget();
    sentFiles.delete(mark);
    return answer;
  } catch (error) {
    if (!mayPass(error as ApiException) && !watching.cancel?.aborted) {
      forget();
      sentFiles.set(mark, { key: id, isRefused: true });
    }
    throw error;
  } finally {
    running.delete(id);
  }
}

/** The uploads that are running on this page: the same file, sent twice at the same time, counts as two. */
const running = new Set<string>();

/** Each upload has an id, which this phone remembers until the upload ends: sent again after a break, it goes on. */
function idFor(what: unknown[]) {
  const mark = JSON.stringify(what);
  const stored = (): [mark: string, id: string][] => JSON.parse(preferences.text('unfinished_uploads') ?? '[]');
  const store = (all: [string, string][]) => preferences.set('unfinished_uploads', JSON.stringify(all.slice(0, 20)));
  const known = stored().find(([other, id]) => other === mark && !running.has(id))?.[1];
  const id = known ?? newKey();
  if (!known) store([[mark, id], ...stored()]);
  return { id, isNew: !known, forget: () => store(stored().filter(([, other]) => other !== id)) };
}
