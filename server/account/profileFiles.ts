import type { Connection } from '../core/database';
import { linkIn, type Sent, textIn } from '../core/fields';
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

/** The path of a file that was kept for this member's page; '' when none was sent. */
export async function profileFileIn(db: Connection, memberId: number, sent: Sent, field: string): Promise<string> {
  const path = textIn(sent, field, 200);
  return path && files.name(db, memberId, field, path);
}

/** The same for films and recordings, which may also be on the web. */
export const profileMediaIn = async (db: Connection, memberId: number, sent: Sent, field: string): Promise<string> =>
  textIn(sent, field, 1000).startsWith('/') ? profileFileIn(db, memberId, sent, field) : linkIn(sent, field);
