import { saveFile } from './sharing';

/**
 * A file comes in pieces, numbered files in a folder of its key: so what has arrived is still there after a break, and when
 * the phone ends the app meanwhile. An empty file beside them says that it is whole.
 */
const wholeMark = 'whole';

/** Only there over HTTPS; without it files are held in memory. */
const store = async () =>
  (await globalThis.navigator?.storage?.getDirectory?.().catch(() => undefined))?.getDirectoryHandle('qvl_files', {
    create: true,
  });
const memory = new Map<string, { pieces: Blob[]; isWhole: boolean }>();

async function arrived(key: string): Promise<{ pieces: Blob[]; isWhole: boolean }> {
  const files = await store();
  if (!files) return memory.get(key) ?? { pieces: [], isWhole: false };
  const folder = await files.getDirectoryHandle(key).catch(() => undefined);
  const handleOf = (name: string) => folder?.getFileHandle(name).catch(() => undefined);
  const pieces: Blob[] = [];
  for (let handle = await handleOf('0'); handle; handle = await handleOf(String(pieces.length)))
    pieces.push(await handle.getFile());
  return { pieces, isWhole: pieces.length > 0 && !!(await handleOf(wholeMark)) };
}

/** A file from the app's own store on this phone, which no other app sees. */
export async function keptFile(key: string): Promise<Blob | undefined> {
  const { pieces, isWhole } = await arrived(key);
  return isWhole ? new Blob(pieces) : undefined;
}

/** How many bytes are here of a file that broke off. */
export const keptPart = async (key: string): Promise<number> => new Blob((await arrived(key)).pieces).size;

/** Removes other files that were begun more than three days ago and never became whole. */
async function dropHalves(files: FileSystemDirectoryHandle, current: string): Promise<void> {
  for await (const [key, folder] of files.entries()) {
    if (key === current || folder.kind !== 'directory') continue;
    if (await folder.getFileHandle(wholeMark).catch(() => undefined)) continue;
    const begun = await (await folder.getFileHandle('0').catch(() => undefined))?.getFile();
    if (begun && begun.lastModified < Date.now() - 3 * 86_400_000) await files.removeEntry(key, { recursive: true });
  }
}

/**
 * Keeps what arrives under this key: the whole file, or the `rest` of what is here. When it breaks off, what has come so
 * far stays for the next try.
 */
export async function keepFile(
  key: string,
  body: ReadableStream<Uint8Array<ArrayBuffer>>,
  rest: boolean,
  onBytes: (received: number) => void,
): Promise<Blob> {
  const files = await store();
  if (files) await dropHalves(files, key).catch(() => {});
  if (!rest) await forgetFile(key);
  const { pieces } = await arrived(key);
  let received = new Blob(pieces).size;
  const folder = await files?.getDirectoryHandle(key, { create: true });
  const create = async (name: string) => (await folder?.getFileHandle(name, { create: true }))?.createWritable();
  let piece: FileSystemWritableFileStream | undefined;
  let place = pieces.length;
  let room = 0;
  const reader = readerOf(body);
  try {
    for (let buffer = new ArrayBuffer(folder ? 1_048_576 : 65_536); ; ) {
      const { done, value } = await reader.read(new Uint8Array(buffer));
      if (done) break;
      if (room <= 0) {
        await piece?.close();
        piece = await create(String(place++));
        room = Math.max(262_144, received / 8); // no more than this is lost when the phone ends the app
      }
      if (piece) await piece.write(value);
      else pieces.push(new Blob([value]));
      buffer = value.buffer;
      received += value.length;
      room -= value.length;
      onBytes(received);
    }
    if (!received) throw new Error('empty');
    await piece?.close();
  } catch (error) {
    await reader.cancel().catch(() => {});
    await piece?.close().catch(() => {});
    // A full phone needs the room for something else.
    if ((error as Error).name === 'QuotaExceededError') await forgetFile(key);
    else if (!folder) memory.set(key, { pieces, isWhole: false });
    throw error;
  }
  if (folder) await (await create(wholeMark))?.close();
  else memory.set(key, { pieces, isWhole: true });
  const file = await keptFile(key);
  if (file?.size === received) return file;
  await forgetFile(key);
  throw new Error(`${file?.size} bytes in place of ${received}`);
}

export async function forgetFile(key: string): Promise<void> {
  memory.delete(key);
  await (await store())?.removeEntry(key, { recursive: true }).catch(() => {});
}

/** Empties the store. */
export async function forgetAllFiles(): Promise<void> {
  memory.clear();
  const files = await store();
  if (!files) return;
  for await (const key of files.keys()) await files.removeEntry(key, { recursive: true }).catch(() => {});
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
