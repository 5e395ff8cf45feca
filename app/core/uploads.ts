import { pieceSize } from '../../common/fileLimits';
import { type Json, toIntOrZero } from '../../common/json';
import { preferences } from '../platform/preferences';
import { ApiException, apiPost, call, formOf, type Hold, looksOf, mayPass, newKey, type Sending } from './api';
import { formWithout } from './formWithout';
import { textOf } from './language';
import type { Reply } from './unchanged';
import { watchMoving } from './watchMoving';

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

/** As `fetch`, which cannot tell how much has left the phone. */
function sendWhole(address: URL, request: RequestInit, hold?: Hold, progress?: Sending['progress']): Promise<Response> {
  // The time limit may have ended, or the member have cancelled, between two tries.
  request.signal?.throwIfAborted();
  if (typeof XMLHttpRequest === 'undefined') return fetch(address, request);
  return new Promise((resolve, reject) => {
    const sending = new XMLHttpRequest();
    const end = (why: unknown) => {
      reject(why);
      sending.abort();
    };
    sending.open('POST', address);
    for (const [name, value] of Object.entries(request.headers ?? {})) sending.setRequestHeader(name, value);
    const { moved, stop } = watchMoving(end, hold);
    sending.upload.onprogress = ({ loaded, total }) => {
      moved();
      progress?.(total && loaded / total);
    };
    sending.onprogress = moved;
    sending.onload = () => resolve(new Response(sending.responseText, { status: sending.status }));
    sending.onerror = () => reject(new TypeError('No connection'));
    sending.onloadend = stop;
    request.signal?.addEventListener('abort', () => end(request.signal?.reason));
    sending.send(request.body as FormData);
  });
}

/** Files that have left with a call, with its key, by their marks. Once that is refused, they wait for any other. */
const sentFiles = new Map<string, { key: string; isRefused: boolean }>();
const markOf = (path: string, field: string, file: unknown): string => JSON.stringify([path, field, looksOf(file)]);

/** A form with files. Those that the server should have are only named, and travel when it lacks them. */
export async function sendFile(
  address: URL,
  request: RequestInit,
  hold?: Hold,
  progress?: Sending['progress'],
): Promise<Reply> {
  const form = request.body as FormData;
  const key = (request.headers as Record<string, string>)['idempotency-key'] ?? '';
  const files = [...form].flatMap(([field, value]) =>
    typeof value === 'string' ? [] : [{ field, name: value.name, mark: markOf(address.href, field, value) }],
  );
  const keep = (isRefused: boolean) => {
    for (const { mark } of files) sentFiles.set(mark, { key, isRefused });
  };
  const known = files.flatMap(({ mark, ...file }) => {
    const sent = sentFiles.get(mark);
    return sent?.isRefused || sent?.key === key ? [{ ...file, key: sent.key }] : [];
  });
  let answer = known.length
    ? await sendWhole(address, { ...request, body: formWithout(known, form) }, hold)
    : undefined;
  if (!answer || answer.status === 410) {
    keep(false);
    answer = await sendWhole(address, request, hold, progress);
  }
  keep(answer.status >= 400);
  return answer;
}

/** One file, with other fields beside it. What may be larger than a photo goes through `uploadFile`. */
export const apiUploadBytes = (
  path: string,
  field: string,
  bytes: Blob,
  fileName: string,
  fields: Json = {},
  sending: Sending = {},
): Promise<Json> => apiPost(path, { ...fields, [field]: fileOf(bytes, fileName) }, { send: sendFile, ...sending });

const fileOf = (bytes: Blob, name: string): File =>
  bytes instanceof File && bytes.name === name ? bytes : new File([bytes], name, bytes);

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
  sending: Sending = {},
): Promise<Json> {
  const answer = await (file.size > 2 * pieceSize
    ? uploadPieces(path, { ...fields, field, file_name: name }, file, sending)
    : apiUploadBytes(path, field, file, name, fields, sending));
  sending.progress?.(1);
  return answer;
}

async function uploadPieces(path: string, fields: Record<string, string>, file: Blob, sending: Sending) {
  const { progress, cancel } = sending;
  const { size, lastModified } = file as File;
  const { field = '', file_name: name } = fields;
  const { id, isNew, forget } = idFor([path, fields, size, lastModified]);
  const form = { ...fields, upload_id: id, chunk_total: Math.ceil(file.size / pieceSize) };
  const mark = markOf(path, field, file);
  const earlier = sentFiles.get(mark)?.key;
  /** Which piece the server wants next, or its answer to the call when it has them all. */
  const ask = () => {
    const arrived = earlier && [{ field, name, key: earlier }];
    return call(path, { method: 'POST', body: formOf({ ...form, arrived }) }, { ...sending, send: sendWhole });
  };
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
    return apiPost(
      path,
      { ...form, chunk_index: index, chunk: new File([piece], 'chunk.bin') },
      {
        ...sending,
        passing: true,
        send: sendWhole,
        progress: (sent) => progress?.((start + sent * piece.size) / file.size),
      },
    );
  };
  running.add(id);
  try {
    let answer: Json = isNew && !earlier ? { done: false, next: 0 } : await ask();
    for (let before = -1, setbacks = 0; answer.done === false; ) {
      const next = toIntOrZero(answer.next);
      // The server may have lost what it had, but not again and again: that would use up the member's data.
      if (next <= before && ++setbacks > 3) throw new ApiException(textOf(notKept));
      before = next;
      progress?.(next / form.chunk_total);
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
