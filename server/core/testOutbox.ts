import { readdir, readFile } from 'node:fs/promises';
import { vi } from 'vitest';
import { dataPath } from './settings';

const read = new Set<string>();

/** The next mail to somebody that no test has read yet. Mails go out after the answer, so it waits. */
export const nextMailTo = (address: string): Promise<string> =>
  vi.waitFor(async () => {
    const names = await readdir(dataPath('outbox'));
    const name = names.sort().findLast((each) => each.endsWith(` ${address}.txt`) && !read.has(each));
    const text = name && (await readFile(dataPath('outbox', name), 'utf8'));
    if (!text) throw new Error(`No new mail to ${address}`); // or it is only being written
    read.add(name);
    return text;
  });
