import { saveFile } from './sharing';

/** Only there over HTTPS; without it files are held in memory. */
const folder = async () =>
  (await globalThis.navigator?.storage?.getDirectory?.().catch(() => undefined))?.getDirectoryHandle('qvl_files', {
    create: true,
  });
const memory = new Map<string, Blob>();
type Movable = FileSystemFileHandle & { move(name: string): Promise<void> };

/** A file from the app's own store on this phone, which no other app sees. An empty one counts as none. */
export async function keptFile(key: string): Promise<Blob | undefined> {
  const handle = await (await folder())?.getFileHandle(key).catch(() => undefined);
  const file = handle ? await handle.getFile() : memory.get(key);
  return file?.size ? file : undefined;
}

/** What has arrived of a file stays when the phone ends the app meanwhile. A running download writes all the time. */
async function dropHalves(store: FileSystemDirectoryHandle): Promise<void> {
  for await (const [name, entry] of store.entries()) {
    if (!name.includes('.part')) continue;
    const { lastModified } = await (entry as FileSystemFileHandle).getFile();
    if (lastModified < Date.now() - 120_000) await store.removeEntry(name);
  }
}

/** Keeps what arrives under this key once it is whole; of anything less nothing stays. */
export async function keepFile(
  key: string,
  body: ReadableStream<Uint8Array<ArrayBuffer>>,
  onBytes: (received: number) => void,
): Promise<Blob> {
  const store = await folder();
  if (store) await dropHalves(store).catch(() => {});
  const part = `${key}.part`;
  const handle = (await store?.getFileHandle(part, { create: true })) as Movable | undefined;
  const file = await handle?.createWritable();
  const pieces: Blob[] = [];
  let received = 0;
  const reader = readerOf(body);
  try {
    for (let buffer = new ArrayBuffer(file ? 1_048_576 : 65_536); ; ) {
      const { done, value } = await reader.read(new Uint8Array(buffer));
      if (done) break;
      if (file) await file.write(value);
      else pieces.push(new Blob([value]));
      buffer = value.buffer;
      received += value.length;
      onBytes(received);
    }
    if (!received) throw new Error('empty');
    await file?.close();
    await handle?.move(key);
  } catch (error) {
    await reader.cancel().catch(() => {});
    await file?.abort().catch(() => {});
    await store?.removeEntry(part).catch(() => {});
    throw error;
  }
  if (!handle) memory.set(key, new Blob(pieces));
  return (await keptFile(key)) as Blob;
}

export async function forgetFile(key: string): Promise<void> {
  memory.delete(key);
  await (await folder())?.removeEntry(key).catch(() => {});
}

/** Empties the store. */
export async function forgetAllFiles(): Promise<void> {
  memory.clear();
  const store = await folder();
  if (!store) return;
  for await (const key of store.keys()) await store.removeEntry(key).catch(() => {});
}

/** Fills one buffer again and again, where the engine can: a large file would otherwise pile up in memory. */
function readerOf(body: ReadableStream<Uint8Array<ArrayBuffer>>) {
  try {
    return body.getReader({ mode: 'byob' });
  } catch {
    return body.getReader() as unknown as ReadableStreamBYOBReader;
  }
}

/** What a browser shows by itself, and without running anything that stands in it. */
const shows: Record<string, string> = {
  pdf: 'application/pdf',
  jpg: 'image/jpeg',
  jpeg: 'image/jpeg',
  png: 'image/png',
  gif: 'image/gif',
  webp: 'image/webp',
  mp4: 'video/mp4',
  m4v: 'video/mp4',
  webm: 'video/webm',
  mp3: 'audio/mpeg',
  m4a: 'audio/mp4',
  wav: 'audio/wav',
  txt: 'text/plain;charset=utf-8',
};

/**
 * Opens a file outside the app. What the browser cannot show is saved among the downloads, for the phone's other apps.
 * `refused`: too long after the member's tap; another one is needed.
 */
export function openFile(content: Blob, name: string): 'opened' | 'saved' | 'refused' {
  const type = shows[name.slice(name.lastIndexOf('.') + 1).toLowerCase()];
  if (!type) {
    saveFile(new File([content], name));
    return 'saved';
  }
  const address = URL.createObjectURL(new Blob([content], { type }));
  const opened = open(address, '_blank');
  if (opened) opened.opener = null;
  // As long as it is open somewhere, it may be read again.
  else URL.revokeObjectURL(address);
  return opened ? 'opened' : 'refused';
}
