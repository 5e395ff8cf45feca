import { existsSync, readdirSync } from 'node:fs';
import { resolve } from 'node:path';
import { putUpload } from '../core/files';

const folder = resolve('server/home/pictures');
const files = existsSync(folder) ? readdirSync(folder).filter((file) => file.endsWith('.webp')) : [];

/** Puts the demo's picture of this name ("house") among the uploads and returns its path; nothing if there is none. */
export async function demoPicture(name: string): Promise<string | null> {
  const file = files.find((each) => each.includes(name));
  return file ? putUpload(file, `${folder}/${file}`) : null;
}
