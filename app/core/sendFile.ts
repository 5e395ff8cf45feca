import type { Hold } from './client';
import { formWithout } from './formWithout';
import type { Reply } from './unchanged';
import { watchMoving } from './watchMoving';

/** A file is the same when the member has not chosen another one. */
const looksOf = ({ name, size, lastModified }: File) => [name, size, lastModified];

/** As `fetch`, which cannot tell how much has left the phone. */
function sendWhole(
  address: URL,
  request: RequestInit,
  hold?: Hold,
  progress?: (sent: number) => void,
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
export const sentFiles = new Map<string, { key: string; isRefused: boolean }>();
export const markOf = (path: string, field: string, file: File): string => JSON.stringify([path, field, looksOf(file)]);

/** A form with files. Those that the server should have are only named, and travel when it lacks them. */
export async function sendFile(
  address: URL,
  request: RequestInit,
  hold?: Hold,
  progress?: (sent: number) => void,
): Promise<Reply> {
  const form = request.body as FormData;
  if (form.has('upload_id')) return sendWhole(address, request, hold, progress); // a piece of one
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
