import { randomBytes } from 'node:crypto';
import { mkdirSync } from 'node:fs';
import { copyFile, mkdir, open, rename, rm } from 'node:fs/promises';
import { dirname, resolve } from 'node:path';
import fastifyStatic from '@fastify/static';
import type { FastifyInstance } from 'fastify';
import { type Call, Refusal, type Upload } from './http';
import { dataPath } from './settings';

type Kind = 'image' | 'video' | 'audio' | 'document';

/** What a file is, told by its first bytes and never by its name. */
const signatures: { kind: Kind; extension: string; is: (start: Buffer) => boolean }[] = [
  { kind: 'image', extension: 'jpg', is: (start) => start.subarray(0, 3).equals(Buffer.from([0xff, 0xd8, 0xff])) },
  { kind: 'image', extension: 'png', is: (start) => start.subarray(1, 4).toString('latin1') === 'PNG' },
  { kind: 'image', extension: 'gif', is: (start) => start.subarray(0, 4).toString('latin1') === 'GIF8' },
  { kind: 'image', extension: 'webp', is: (start) => start.subarray(8, 12).toString('latin1') === 'WEBP' },
  { kind: 'audio', extension: 'm4a', is: (start) => start.subarray(4, 11).toString('latin1') === 'ftypM4A' },
  { kind: 'video', extension: 'mp4', is: (start) => start.subarray(4, 8).toString('latin1') === 'ftyp' },
  { kind: 'video', extension: 'webm', is: (start) => start.readUInt32BE(0) === 0x1a45dfa3 },
  { kind: 'audio', extension: 'mp3', is: (start) => start.subarray(0, 3).toString('latin1') === 'ID3' },
  { kind: 'audio', extension: 'mp3', is: (start) => start[0] === 0xff && ((start[1] ?? 0) & 0xe6) === 0xe2 },
  { kind: 'audio', extension: 'wav', is: (start) => start.subarray(8, 12).toString('latin1') === 'WAVE' },
  { kind: 'audio', extension: 'ogg', is: (start) => start.subarray(0, 4).toString('latin1') === 'OggS' },
  { kind: 'document', extension: 'pdf', is: (start) => start.subarray(0, 5).toString('latin1') === '%PDF-' },
];

const notTaken = {
  am: 'ይህ የፋይል ዓይነት አይቻልም።',
  en: 'This kind of file cannot be used here.',
  om: "Gosti faayilii kanaa as hin danda'amu.",
  ti: 'እዚ ዓይነት ፋይል ኣብዚ ኣይከኣልን እዩ።',
};
const missing = { am: 'ፋይሉ አልደረሰም።', en: 'No file arrived.', om: 'Faayiliin hin geenye.', ti: 'ፋይል ኣይበጽሐን።' };

/** Keeps an uploaded file for good, under a name made here, and returns its path on this server ("/uploads/…"). */
export async function keepUpload(upload: Upload | undefined, kinds: Kind[]): Promise<string> {
  if (!upload) throw new Refusal(400, missing);
  const file = await open(upload.path);
  const start = Buffer.alloc(16);
  await file.read(start, 0, 16, 0).finally(() => file.close());
  const found = signatures.find((signature) => signature.is(start));
  if (!found || !kinds.includes(found.kind)) throw new Refusal(400, notTaken);
  const name = randomBytes(16).toString('hex');
  const path = `/uploads/${name.slice(0, 2)}/${name}.${found.extension}`;
  await mkdir(dataPath('uploads', name.slice(0, 2)), { recursive: true });
  await rename(upload.path, dataPath(path)).catch(() => copyFile(upload.path, dataPath(path)));
  return path;
}

/** The first uploaded file of a form field, or of any. */
export const uploadOf = (call: Pick<Call, 'files'>, field?: string): Upload | undefined =>
  call.files.find((file) => !field || file.field === field);

/** Removes a kept file; anything that is not one is left alone. */
export async function dropUpload(path: string | null | undefined): Promise<void> {
  if (path && /^\/uploads\/[0-9a-f]{2}\/[0-9a-f]{32}\.\w+$/.test(path)) await rm(dataPath(path), { force: true });
}

/** Puts a file that this server made among the uploads (the demo's pictures). */
export async function putUpload(name: string, from: string): Promise<string> {
  const path = `/uploads/made/${name}`;
  await mkdir(dirname(dataPath(path)), { recursive: true });
  await copyFile(from, dataPath(path));
  return path;
}

export function serveUploads(server: FastifyInstance): void {
  mkdirSync(dataPath('uploads'), { recursive: true });
  void server.register(fastifyStatic, {
    root: resolve(dataPath('uploads')),
    prefix: '/uploads/',
    decorateReply: false,
    cacheControl: false,
    index: false,
    setHeaders(reply) {
      // Never anything but a picture, a film or a sound, whatever a member managed to upload.
      reply.setHeader('x-content-type-options', 'nosniff');
      reply.setHeader('content-security-policy', "default-src 'none'; sandbox");
      reply.setHeader('cache-control', 'public, max-age=31536000, immutable');
    },
  });
}
