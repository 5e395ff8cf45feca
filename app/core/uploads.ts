import { pieceSize } from '../../common/fileLimits';
import { type Json, toIntOrZero } from '../../common/json';
import { apart, longSilence } from '../platform/network';
import { preferences } from '../platform/preferences';
import { ApiException, callOnce, formOf, type Hold, mayPass, newKey, type Sending } from './api';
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
export function sendFile(
  address: URL,
  request: RequestInit,
  hold?: Hold,
  progress?: Watching['progress'],
): Promise<Response> {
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

/** One file, with other fields beside it. What may be larger than a photo goes through `uploadFile`. */
export function apiUploadBytes(
  path: string,
  field: string,
  bytes: Blob,
  fileName: string,
  fields: Json = {},
  watching?: Watching,
): Promise<Json> {
  const form = formOf(fields);
  form.append(field, bytes, fileName);
  return apiForm(path, form, watching);
}

/** A file is the same when the member has not chosen another one. */
export const looksOf = (value: FormDataEntryValue) =>
  typeof value === 'string' ? value : [value.name, value.size, value.lastModified];

/** Files that came with a call that was not accepted, by their marks, with its key. Once refused, they wait for any other. */
const sentFiles = new Map<string, { key: string; isRefused: boolean }>();
const markOf = (path: string, field: string, file: File): string => JSON.stringify([path, field, looksOf(file)]);

/** The server may have its files from before: then they are only named, and travel when it lacks them. */
export async function apiForm(path: string, form: FormData, watching: Watching = {}): Promise<Json> {
  const { progress, send: sendWhole = sendFile, ...sending } = watching;
  const files = [...form].flatMap(([field, value]) =>
    typeof value === 'string' ? [] : [{ field, name: value.name, mark: markOf(path, field, value) }],
  );
  const send = async (address: URL, request: RequestInit, hold?: Hold) => {
    const key = (request.headers as Json)['idempotency-key'];
    const keep = (isRefused: boolean) => {
      for (const { mark } of files) sentFiles.set(mark, { key, isRefused });
    };
    const known = files.flatMap(({ mark, ...file }) => {
      const sent = sentFiles.get(mark);
      return sent?.isRefused || sent?.key === key ? [{ ...file, key: sent?.key as string }] : [];
    });
    // Of a large file that comes in pieces, one may come twice.
    const isKnown = known.length > 0 && !form.has('upload_id');
    let answer: Reply | undefined;
    if (isKnown) answer = await sendFile(address, { ...request, body: formWithout(known, form) }, hold);
    if (!answer || answer.status === 410) {
      keep(false);
      answer = await sendWhole(address, request, hold, progress);
    }
    keep(answer.status >= 400);
    return answer;
  };
  const text = JSON.stringify(Object.fromEntries([...form].map(([name, value]) => [name, looksOf(value)])));
  const answer = await callOnce(path, Object.fromEntries(form), text, { body: form }, { ...sending, send });
  for (const { mark } of files) sentFiles.delete(mark);
  return answer;
}

/**
 * Sends a file with a call, as large as the call takes. While the network is away it waits, if there is a way to end it.
 * Above 4 MB it goes in pieces that are read one by one. After a break it goes on where it was, also after a new start
 * of the app: when the same file is sent with the same call again.
 */
export async function uploadFile(
  path: string,
  field: string,
  file: Blob,
  name: string,
  fields: Record<string, string> = {},
  watching: Watching = {},
): Promise<Json> {
  const answer = await (file.size > 2 * pieceSize
    ? uploadPieces(path, { ...fields, field, file_name: name }, file, { ...watching, passing: true })
    : apiUploadBytes(path, field, file, name, fields, watching));
  watching.progress?.(1);
  return answer;
}

async function uploadPieces(path: string, fields: Record<string, string>, file: Blob, watching: Watching) {
  const { progress, cancel } = watching;
  const total = Math.ceil(file.size / pieceSize);
  const { size, lastModified } = file as File;
  const { field = '', file_name: name } = fields;
  const { id, isNew, forget } = idFor([path, fields, size, lastModified]);
  const form = { ...fields, upload_id: id, chunk_total: String(total) };
  const mark = markOf(path, field, file as File);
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
    const which = { ...form, chunk_index: String(index) };
    const part = (sent: number) => progress?.((start + sent * piece.size) / file.size);
    return apiUploadBytes(path, 'chunk', piece, 'chunk.bin', which, { ...watching, progress: part });
  };
  running.add(id);
  try {
    const arrived = earlier && { arrived: JSON.stringify([{ field, name, key: earlier }]) };
    let answer: Json =
      isNew && !earlier
        ? { done: false, next: 0 }
        : await apiForm(path, formOf({ ...form, ...arrived }), { ...watching, progress: undefined });
    for (let before = -1, setbacks = 0; answer.done === false; ) {
      const next = toIntOrZero(answer.next);
      // The server may have lost what it had, but not again and again: that would use up the member's data.
      if (next <= before && ++setbacks > 3) throw new ApiException(textOf(notKept));
      before = next;
      progress?.(next / total);
      answer = await sendPiece(next);
    }
    forget();
    sentFiles.delete(mark);
    return answer;
  } catch (error) {
    if (!mayPass(error as ApiException) && !cancel?.aborted) {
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
