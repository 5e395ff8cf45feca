import { existsSync } from 'node:fs';
import { mkdir, readFile, rename, rm, writeFile } from 'node:fs/promises';
import { dirname } from 'node:path';
import type { FastifyInstance } from 'fastify';
import { pictureWidths } from '../../common/smallPicture';
import { lookAt, typeOf } from './fileKinds';
import { dataPath } from './settings';

const uploads = '/uploads/';
type Width = (typeof pictureWidths)[number];
const fileOf = (width: Width, name: string) => dataPath('small', String(width), `${name}.webp`);

/** For a picture that is being removed, by its folder and name. */
export const dropSmallPictures = (name: string): Promise<unknown> =>
  Promise.all(pictureWidths.map((width) => rm(fileOf(width, name), { force: true })));

let sharp: Promise<typeof import('sharp').default> | undefined;
/**
 * The picture library, set to read only the formats that phones show, whatever a file calls itself: in others a file of
 * 2 kB can take minutes and all memory. Set once, for everything, because nothing can be read between the two steps.
 */
const reader = () =>
  (sharp ??= import('sharp').then(({ default: sharp }) => {
    sharp.block({ operation: ['VipsForeignLoad'] });
    const formats = ['Jpeg', 'Png', 'Webp', 'Nsgif'].map((format) => `VipsForeignLoad${format}`);
    sharp.unblock({ operation: formats.flatMap((format) => [`${format}File`, `${format}Buffer`]) });
    return sharp;
  }));

/** Cameras take less, and a cheap phone has no memory for more. */
const mostPixels = 40_000_000;
/** Of memory, for a picture that cannot be read line by line. */
const mostBytes = 160 * 1024 * 1024;

/** Whether a picture, however small its file is, would take too much memory: told by its first lines. */
export async function isHuge(path: string): Promise<boolean> {
  const sharp = await reader();
  const picture = await sharp(path, { limitInputPixels: false })
    .metadata()
    .catch(() => undefined);
  if (!picture)
    return lookAt(path, async (_, start) => {
      const isBitmap = start.toString('latin1', 0, 2) === 'BM';
      return isBitmap && Math.abs(start.readInt32LE(18) * start.readInt32LE(22)) > mostPixels;
    });
  const { width, height, channels, depth, format, isProgressive } = picture;
  const bytes = channels * (depth === 'ushort' || format === 'jpeg' ? 2 : 1);
  const isReadWhole = isProgressive || format === 'gif';
  return width * height > mostPixels || (isReadWhole && width * height * bytes > mostBytes);
}

async function make(whole: string, file: string, width: number): Promise<void> {
  // Files that were uploaded long ago were not checked for this.
  if (await isHuge(whole)) throw new Error(`${whole} is too large to be made smaller`);
  const small = await (await reader())(whole)
    .rotate() // as the camera was held
    .resize({ width, withoutEnlargement: true })
    .webp({ quality: 75 })
    .toBuffer();
  await mkdir(dirname(file), { recursive: true });
  await writeFile(`${file}.new`, small);
  await rename(`${file}.new`, file);
}

let last: Promise<unknown> = Promise.resolve();
// A broken picture is tried once: asked for again and again, it would hold up all others.
const broken = new Set<string>();

/**
 * The file with a picture at most this wide, made when somebody first looks; one after the other, because a large picture
 * takes much memory. Nothing where it cannot be made.
 */
export async function smallPictureOf(whole: string, name: string, width: Width): Promise<string | undefined> {
  // A drawing can pose as a text, and take very long.
  if (!typeOf(whole).startsWith('image/')) return undefined;
  const file = fileOf(width, name);
  const isMissing = () => !existsSync(file) && !broken.has(whole);
  if (isMissing()) {
    last = last
      .then(() => (isMissing() ? make(whole, file, width) : undefined))
      // Where only the disk was full, the next one who looks may have it.
      .catch((error) => error.code || broken.add(whole));
    await last;
  }
  return existsSync(file) ? file : undefined;
}

export function serveSmallPictures(server: FastifyInstance): void {
  server.get<{ Params: { width: string; folder: string; name: string } }>(
    `${uploads}small/:width/:folder/:name`,
    async ({ params }, reply) => {
      const width = pictureWidths.find((each) => String(each) === params.width);
      const name = `${params.folder}/${params.name}`;
      const whole = dataPath('uploads', name);
      if (!width || !/^\w+\/[\w-]+\.\w+$/.test(name) || !existsSync(whole)) return reply.callNotFound();
      const small = await smallPictureOf(whole, name, width);
      // What cannot be made smaller is shown as it is.
      if (!small) return reply.redirect(uploads + name);
      return reply
        .type('image/webp')
        .headers({ 'cache-control': 'public, max-age=31536000, immutable' })
        .send(await readFile(small));
    },
  );
}
