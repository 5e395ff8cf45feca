import { existsSync } from 'node:fs';
import { resolve } from 'node:path';
import { putUpload } from '../core/files';

/** Puts the demo's picture of this name ("house") among the uploads and returns its path; nothing if there is none. */
export async function demoPicture(name: string): Promise<string | null> {
  const path = resolve('server/home/pictures', `${name}.webp`);
  return existsSync(path) ? putUpload(`${name}.webp`, path) : null;
}
