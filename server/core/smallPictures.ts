import { existsSync } from 'node:fs';
import { mkdir, readFile, rename, rm } from 'node:fs/promises';
import { dirname } from 'node:path';
import type { FastifyInstance } from 'fastify';
import { pictureWidths } from '../../app/core/smallPicture';
import { dataPath } from './settings';

const uploads = '/uploads/';
const fileOf = (width: number, name: string) => dataPath('small', String(width), `${name}.webp`);

/** For a picture that is being removed. */
export const dropSmallPictures = (path: string): Promise<unknown> =>
  Promise.all(pictureWidths.map((width) => rm(fileOf(width, path.slice(uploads.length)), { force: true })));

async function make(whole: string, file: string, width: number): Promise<void> {
  const { default: sharp } = await import('sharp');
  await mkdir(dirname(file), { recursive: true });
  await sharp(whole)
    .rotate() // as the camera was held
    .resize({ width, withoutEnlargement: true })
    .webp({ quality: 75 })
    .toFile(`${file}.new`);
  await rename(`${file}.new`, file);
}

/** Made when somebody first looks; one after the other, because a large picture takes much memory. */
export function serveSmallPictures(server: FastifyInstance): void {
  let last: Promise<unknown> = Promise.resolve();
  // A broken picture is tried once: asked for again and again, it would hold up all others.
  const broken = new Set<string>();
  server.get<{ Params: { width: string; folder: string; name: string } }>(
    `${uploads}small/:width/:folder/:name`,
    async ({ params }, reply) => {
      const width = pictureWidths.find((each) => String(each) === params.width);
      const name = `${params.folder}/${params.name}`;
      const whole = dataPath('uploads', name);
      if (!width || !/^\w+\/[\w-]+\.\w+$/.test(name) || !existsSync(whole)) return reply.callNotFound();
      const file = fileOf(width, name);
      const isMissing = () => !existsSync(file) && !broken.has(whole);
      if (isMissing()) {
        last = last.then(() => (isMissing() ? make(whole, file, width) : undefined)).catch(() => broken.add(whole));
        await last;
      }
      // What cannot be made smaller is shown as it is.
      if (!existsSync(file)) return reply.redirect(uploads + name);
      return reply
        .type('image/webp')
        .headers({ 'cache-control': 'public, max-age=31536000, immutable' })
        .send(await readFile(file));
    },
  );
}
