import { pieceSize } from '../../common/fileLimits';
import { type Json, toIntOrZero } from '../../common/json';
import { nextTry } from '../platform/network';
import { preferences } from '../platform/preferences';
import {
  ApiException,
  apiClient,
  apiForm,
  apiUploadBytes,
  formOf,
  mayPass,
  newKey,
  type Sending,
  Stopped,
} from './api';
import { textOf } from './language';

interface Watching {
  /** From 0 to 1. */
  progress?: ((sent: number) => void) | undefined;
  /** Ends it with "cancelled". */
  cancel?: AbortSignal | undefined;
  /** As any call in the background. */
  background?: boolean;
  /** As any call: so go files of which only a later save needs the address. */
  passing?: boolean;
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
function sendWatched(address: URL, request: RequestInit, { progress }: Watching): Promise<Response> {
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
    request.signal?.addEventListener('abort', () => {
      reject(request.signal?.reason);
      sending.abort();
    });
    sending.send(request.body as FormData);
  });
}

/** Slow networks get their time: 50 kbit/s is enough. */
const sendingOf = (bytes: number, watching: Watching): Sending => ({
  seconds: 60 + Math.round(bytes / 6000),
  cancel: watching.cancel,
  background: watching.background,
  passing: watching.passing,
  send: (address, request) => sendWatched(address, request, watching),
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
  const { progress, cancel } = watching;
  try {
    cancel?.throwIfAborted();
    const sendWhole = () => apiUploadBytes(path, field, file, name, fields, sendingOf(file.size, watching));
    const isPatient = !watching.background && apiClient.holdsOut;
    const answer = await (file.size > 2 * pieceSize
      ? uploadPieces(path, { ...fields, field, file_name: name }, file, { ...watching, passing: true })
      : isPatient
        ? patiently(sendWhole, watching)
        : sendWhole());
    progress?.(1);
    return answer;
  } catch (error) {
    throw cancel?.aborted ? new ApiException('cancelled') : error;
  }
}

/** Refused for what was written, not for the file. */
const isAboutWords = (status = 0): boolean => [200, 400, 409, 422].includes(status);
/** Large files whose call was refused for its words, by what they are, with that upload's id: the server still has them. */
const refused = new Map<string, string>();

async function uploadPieces(path: string, fields: Record<string, string>, file: Blob, watching: Watching) {
  const { progress, cancel } = watching;
  const total = Math.ceil(file.size / pieceSize);
  const { size, lastModified } = file as File;
  const { field, file_name: name } = fields;
  const { id, isNew, forget } = idFor([path, fields, size, lastModified]);
  const form = { ...fields, upload_id: id, chunk_total: String(total) };
  const mark = JSON.stringify([path, field, name, size, lastModified]);
  const earlier = refused.get(mark);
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
    const sending = sendingOf(piece.size, {
      ...watching,
      progress: (sent) => progress?.((start + sent * piece.size) / file.size),
    });
    return apiUploadBytes(path, 'chunk', piece, 'chunk.bin', which, sending);
  };
  running.add(id);
  try {
    const arrived = earlier && { arrived: JSON.stringify([{ field, name, key: earlier }]) };
    const askForNext = () =>
      apiForm(path, formOf({ ...form, ...arrived }), sendingOf(0, { ...watching, progress: undefined }));
    let answer: Json = isNew && !earlier ? { done: false, next: 0 } : await patiently(askForNext, watching);
    for (let before = -1, setbacks = 0; answer.done === false; ) {
      const next = toIntOrZero(answer.next);
      // The server may have lost what it had, but not again and again: that would use up the member's data.
      if (next <= before && ++setbacks > 3) throw new ApiException(textOf(notKept));
      before = next;
      progress?.(next / total);
      answer = await patiently(() => sendPiece(next), watching);
    }
    forget();
    refused.delete(mark);
    return answer;
  } catch (error) {
    if (error instanceof ApiException && isAboutWords(error.statusCode)) refused.set(mark, id);
    if (error instanceof ApiException && !mayPass(error) && !cancel?.aborted) forget();
    throw error;
  } finally {
    running.delete(id);
  }
}

/**
 * Tries up to three times where that may help. While nothing gets through at all it goes on, and the app says so, until
 * the member ends it.
 */
export async function patiently<Answer>(
  send: () => Promise<Answer>,
  { cancel, background }: Pick<Watching, 'cancel' | 'background'> = {},
): Promise<Answer> {
  for (let attempt = 1; ; attempt++) {
    try {
      cancel?.throwIfAborted();
      return await send();
    } catch (error) {
      const isOver = error instanceof Stopped || !(error instanceof ApiException);
      const isHopeless = isOver || error.statusCode === 401 || !mayPass(error);
      const waits = !apiClient.reachable && !!cancel && !background && apiClient.holdsOut;
      if (isHopeless || cancel?.aborted || (attempt >= 3 && !waits)) throw error;
      if (waits) apiClient.held++;
      await nextTry(3 + attempt, Number.POSITIVE_INFINITY, cancel);
      if (waits) apiClient.held--;
    }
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
