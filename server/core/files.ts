import { randomBytes } from 'node:crypto';
import { mkdirSync } from 'node:fs';
import { copyFile, mkdir, rename, rm } from 'node:fs/promises';
import { basename, dirname, resolve } from 'node:path';
import { promisify } from 'node:util';
import { gzip } from 'node:zlib';
import { send } from '@fastify/send';
import fastifyStatic from '@fastify/static';
import type { FastifyInstance, FastifyReply, FastifyRequest } from 'fastify';
import type { Call, Upload } from './call';
import { typeOf } from './fileKinds';
import { Refusal } from './refusal';
import { dataPath } from './settings';
import { dropSmallPictures, serveSmallPictures } from './smallPictures';
import type { Takes } from './uploads';

export const fileWords = {
  missing: { am: 'ፋይሉ አልደረሰም።', en: 'No file arrived.', om: 'Faayiliin hin geenye.', ti: 'ፋይል ኣይበጽሐን።' },
  wrong: {
    am: 'ይህ ፋይል እንዲህ ሊላክ አይችልም።',
    en: 'This file cannot be sent like this.',
    om: "Faayiliin kun akkasitti ergamuu hin danda'u.",
    ti: 'እዚ ፋይል ከምዚ ክስደድ ኣይክእልን እዩ።',
  },
  notFound: { am: 'ፋይሉ አልተገኘም።', en: 'The file was not found.', om: 'Faayilichi hin argamne.', ti: 'እቲ ፋይል ኣይተረኽበን።' },
};

/** Runs nothing that stands in a file, and lets a film or sound that is opened by itself load its own address. */
const filePolicy = "default-src 'none'; media-src 'self'; sandbox allow-same-origin";

/** Moves an uploaded file to where it stays. Should the call fail after all, it is removed from there. */
export async function moveUpload(upload: Upload, path: string): Promise<void> {
  await mkdir(dirname(path), { recursive: true });
  await rename(upload.path, path);
  upload.path = path;
  upload.kept = true;
}

/**
 * Keeps an uploaded file for everybody who has its address: its path on this server ("/uploads/…"), which is returned.
 * Its name, 32 digits, is chosen here unless it is given.
 */
export async function keepUpload(upload: Upload | undefined, name = randomBytes(16).toString('hex')): Promise<string> {
  if (!upload) throw new Refusal(400, fileWords.missing);
  const path = `/uploads/${name.slice(0, 2)}/${name}.${upload.extension}`;
  await moveUpload(upload, dataPath(path));
  return path;
}

/** The first uploaded file of a form field, or of any. */
export const uploadOf = (call: Pick<Call, 'files'>, field?: string): Upload | undefined =>
  call.files.find((file) => !field || file.field === field);

/** The same for calls that take several kinds of files and are told which this is: any other is refused. */
export function uploadAs(call: Pick<Call, 'files'>, field: string, takes: Takes[string]): Upload | undefined {
  const upload = uploadOf(call, field);
  if (upload && (!takes.kinds.includes(upload.kind) || upload.size > takes.megabytes * 1024 * 1024))
    throw new Refusal(415, fileWords.wrong);
  return upload;
}

/** Removes a kept file; anything that is not one is left alone. */
export async function dropUpload(path: string | null | undefined): Promise<void> {
  if (!path || !/^\/uploads\/[0-9a-f]{2}\/[0-9a-f]{32}\.\w+$/.test(path)) return;
  await rm(dataPath(path), { force: true });
  await dropSmallPictures(path.slice('/uploads/'.length));
}

/** Puts a file that this server made among the uploads (the demo's pictures). */
export async function putUpload(name: string, from: string): Promise<string> {
  const path = `/uploads/made/${name}`;
  await mkdir(dirname(dataPath(path)), { recursive: true });
  await copyFile(from, dataPath(path));
  return path;
}

export function serveUploads(server: FastifyInstance): void {
  serveSmallPictures(server);
  mkdirSync(dataPath('uploads'), { recursive: true });
  void server.register(fastifyStatic, {
    root: resolve(dataPath('uploads')),
    prefix: '/uploads/',
    decorateReply: false,
    cacheControl: false,
    index: false,
    setHeaders(reply) {
      // Never anything but a picture, a film or a sound, whatever a member managed to upload.
      reply.setHeader('content-security-policy', filePolicy);
      reply.setHeader('cache-control', 'public, max-age=31536000, immutable');
    },
  });
}

/** What a call answers with in place of JSON: bytes, or a file on this disk by its path. For `get` only. */
export class FileAnswer {
  constructor(
    readonly content: Buffer | string,
    /** What the phone saves it as; its ending tells what it is. */
    readonly name: string,
    readonly cacheFor = 0,
  ) {}
}

const compress = promisify(gzip);

/** What is shorter fits into one packet of the network anyway. */
export const longAnswer = 1400;

/** Packs a text, unless it is so short that nothing is gained. */
export async function sendText(request: FastifyRequest, reply: FastifyReply, text: string) {
  if (text.length < longAnswer || !request.headers['accept-encoding']?.includes('gzip')) return reply.send(text);
  return reply.header('content-encoding', 'gzip').send(await compress(text, { level: 4 }));
}

export async function sendFile(request: FastifyRequest, reply: FastifyReply, answer: FileAnswer) {
  const { content, name, cacheFor } = answer;
  const type = typeOf(name);
  // Only what a browser shows without running anything in it opens by itself.
  const opens = /^(image|video|audio)\/|pdf$/.test(type);
  reply.headers({
    'content-type': type,
    'content-disposition': `${opens ? 'inline' : 'attachment'}; filename*=UTF-8''${encodeURIComponent(name).replace(/['()*]/g, (sign) => `%${sign.charCodeAt(0).toString(16)}`)}`,
    'cache-control': cacheFor ? `private, max-age=${cacheFor}, immutable` : 'no-store',
    // What one member has read is not kept for the next on the same phone.
    vary: 'authorization',
    'content-security-policy': filePolicy,
  });
  if (typeof content !== 'string') return reply.send(content);
  const found = await send(request.raw, encodeURI(basename(content)), {
    root: resolve(dirname(content)),
    cacheControl: false,
    contentType: false,
  });
  if (found.type === 'error' && found.statusCode === 404) throw new Refusal(404, fileWords.notFound);
  if (found.type === 'error') reply.header('cache-control', 'no-store');
  return reply.code(found.statusCode).headers(found.headers).send(found.stream);
}
