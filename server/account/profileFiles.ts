import type { Connection } from '../core/database';
import { namedFiles } from '../core/namedFiles';
import { sql } from '../core/sql';

const files = namedFiles(
  'profile_files',
  sql`
    select unnest(array[cover, voice_intro_url, intro_video_url]) from public_profiles
    union all select unnest(images || image || video) from portfolio_items
    union all select unnest(array[author_photo, media]) from testimonials where status <> 'rejected'`,
);

/** Keeps a file for a member's public page. Only that page can name it. */
export const keepProfileFile = files.keep;

/** Refuses a path in this field that was not kept for this member's page. There may be none. */
export async function nameProfileFile(db: Connection, memberId: number, field: string, path: string): Promise<void> {
  if (path) await files.name(db, memberId, field, path);
}

/** The same for films and recordings, which may also be on the web. */
export async function nameProfileMedia(db: Connection, memberId: number, field: string, path: string): Promise<void> {
  if (path.startsWith('/')) await files.name(db, memberId, field, path);
}
