import type { Hold } from './client';
import { formWithout } from './formWithout';
import type { Reply } from './unchanged';
import { watchMoving } from './watchMoving';

type Send = (address: URL, request: RequestInit, hold?: Hold, progress?: (sent: number) => void) => Promise<Reply>;

/** As `fetch`, which cannot tell how much has left the phone. */
const sendWhole: Send = async (address, request, hold, progress) => {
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
};

/** Files that have left with a call, with its key, by their marks. Once that is refused, they wait for any other. */
export const sentFiles = new Map<string, { key: string; isRefused: boolean }>();
/** A file is the same when the member has not chosen another one. */
export const markOf = (path: string, field: string, { name, size, lastModified }: File): string =>
  JSON.stringify([path, field, name, size, lastModified]);

/** A form with a file. One that the server should have is only named, and travels when the server lacks it. */
export const sendFile: Send = async (address, request, hold, progress) => {
  const form = request.body as FormData;
  const found = [...form].find((entry): entry is [string, File] => typeof entry[1] !== 'string');
  // Pieces of a file have an id of their own.
  if (!found || form.has('upload_id')) return sendWhole(address, request, hold, progress);
  const [field, file] = found;
  const mark = markOf(address.href, field, file);
  const key = (request.headers as Record<string, string>)['idempotency-key'] ?? '';
  const sent = sentFiles.get(mark);
  let answer: Reply | undefined;
  if (sent?.isRefused || sent?.key === key) {
    const body = formWithout([{ field, name: file.name, key: sent.key }], form);
    answer = await sendWhole(address, { ...request, body }, hold);
  }
  if (!answer || answer.status === 410) {
    sentFiles.set(mark, { key, isRefused: false });
    answer = await sendWhole(address, request, hold, progress);
  }
  sentFiles.set(mark, { key, isRefused: answer.status >= 400 });
  return answer;
};
