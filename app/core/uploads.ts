import { pieceSize } from '../../common/fileLimits';
import { type Json, toIntOrZero } from '../../common/json';
import { preferences } from '../platform/preferences';
import {
  ApiException,
  apiForm,
  apiUploadBytes,
  formOf,
  markOf,
  mayPass,
  newKey,
  type Sending,
  secondsFor,
  sentFiles,
} from './api';
import { textOf } from './language';

/** `passing` are files of which only a later save needs the address. */
interface Watching extends Pick<Sending, 'cancel' | 'background' | 'passing'> {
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

/** As `fetch`, which cannot tell how much has left the phone. */
function sendWatched(address: URL, request: RequestInit, progress: Watching['progress']): Promise<Response> {
  // The time limit may have ended, or the member have cancelled, between two tries.
  request.signal?.throwIfAborted();
  if (typeof XMLHttpRequest === 'undefined') return fetch(address, request);
  return new Promise((resolve, reject) => {
    const sending = new XMLHttpRequest();
    sending.open('POST', address);
    for (const [name, value] of Object.entries(request.headers ?? {})) sending.setRequestHeader(name, value);
    sending.upload.onprogress = ({ loaded, total }) => progress?.(total && loaded / total);
    sending.onload = () => resolve(new Response(sending.responseText, { status: sending.status }));
    sending.onerror = () => reject(new TypeError('No connection'));
    sending.ontimeout = sending.onerror; // the connection may have died without a word
    sending.timeout = 1000 * secondsFor(request.body);
    request.signal?.addEventListener('abort', () => {
      reject(request.signal?.reason);
      sending.abort();
    });
    sending.send(request.body as FormData);
  });
}

const sendingOf = ({ progress, ...sending }: Watching): Sending => ({
  ...sending,
  send: (address, request) => sendWatched(address, request, progress),
});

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
    : apiUploadBytes(path, field, file, name, fields, sendingOf(watching)));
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
    return apiUploadBytes(path, 'chunk', piece, 'chunk.bin', which, sendingOf({ ...watching, progress: part }));
  };
  running.add(id);
  try {
    const arrived = earlier && { arrived: JSON.stringify([{ field, name, key: earlier }]) };
    let answer: Json =
      isNew && !earlier ? { done: false, next: 0 } : await apiForm(path, formOf({ ...form, ...arrived }), watching);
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
