import { existsSync, mkdirSync, truncateSync, writeFileSync } from 'node:fs';
import { expect, test, vi } from 'vitest';
import { dropLargest } from './fullDisk';
import { dataPath } from './settings';
import { sql } from './sql';
import { startTestServer } from './testServer';

const free = vi.hoisted(() => ({ megabytes: 5000 }));
vi.mock('node:fs/promises', async (original) => ({
  ...(await original<typeof import('node:fs/promises')>()),
  statfs: async () => ({ bavail: free.megabytes, bsize: 2 ** 20 }),
}));
const { database } = await startTestServer();

test('where the disk gets full, the largest files go that nobody has answered yet', async () => {
  mkdirSync(dataPath('uploads/aa'), { recursive: true });
  const files: string[] = [];
  for (const [status, megabytes] of [
    ['pending', 1],
    ['pending', 600],
    ['pending', 500],
    ['approved', 900],
  ] as const) {
    const path = `/uploads/aa/${String(files.length).repeat(32)}.mp4`;
    writeFileSync(dataPath(path), '');
    truncateSync(dataPath(path), megabytes * 2 ** 20); // takes no place
    await database.rows(sql`
      insert into testimonials (member_id, author_name, kind, status, media)
      select min(id), 'Abebe', 'video', ${status}, ${path} from members`);
    files.push(path);
  }
  const left = () => files.map((path) => existsSync(dataPath(path)));
  await dropLargest(database);
  expect(left()).toEqual([true, true, true, true]);
  free.megabytes = 3900;
  const log = vi.spyOn(console, 'error').mockImplementation(() => {});
  await dropLargest(database);
  expect(left()).toEqual([true, false, true, true]);
  expect(log).toHaveBeenCalledOnce();
  log.mockRestore();
});
