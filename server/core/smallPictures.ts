import { existsSync } from 'node:fs';
import { mkdir, readFile, rename, rm, writeFile } from 'node:fs/promises';
import { dirname } from 'node:path';
import type { FastifyInstance } from 'fastify';
import { type PictureWidth, pictureWidths } from '../../common/smallPicture';
import { typeOf } from './fileKinds';
import { madeSmall } from './pictures';
import { dataPath } from './settings';

const uploads = '/uploads/';
const fileOf = (width: PictureWidth, name: string) => dataPath('small', String(width), `${name}.webp`);

/** For a picture that is being removed, by its folder and name. */
export const dropSmallPictures = (name: string): Promise<unknown> =>
  Promise.all(pictureWidths.map((width) => rm(fileOf(width, name), { force: true })));

async function make(whole: string, file: string, width: number): Promise<void> {
  const small = await madeSmall(whole, { width });
  await mkdir(dirname(file), { recursive: true });
  await writeFile(`${file}.new`, small);
  await rename(`${file}.new`, file);
}

let last: Promise<unknown> = Promise.resolve();
// A picture that fails is left alone for a while: asked for again and again, it would hold up all others.
const broken = new Set<string>();
function leaveAlone(whole: string) {
  broken.add(whole);
  setTimeout(() => broken.delete(whole), 600_000).unref();
}

/**
 * The file with a picture at most this wide, made when somebody first looks; one after the other, because a large picture
 * takes much memory. Nothing where it cannot be made.
 */
export async function smallPictureOf(whole: string, name: string, width: PictureWidth): Promise<string | undefined> {
  // A drawing can pose as a text, and take very long.
  if (!typeOf(whole).startsWith('image/')) return undefined;
  const file = fileOf(width, name);
  const isMissing = () => !existsSync(file) && !broken.has(whole);
  if (isMissing()) {
    last = last
      .then(() => (isMissing() ? make(whole, file, width) : undefined))
      // Where only the disk was full, the next one who looks may have it.
      .catch((error) => error.code || leaveAlone(whole));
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
