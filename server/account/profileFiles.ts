import type { Connection } from '../core/database';
import { linkIn, type Sent, textIn, wrongField } from '../core/fields';
import { dropUpload, fileWords, keepUpload } from '../core/files';
import { everyMinutes } from '../core/jobs';
import { sql } from '../core/sql';
import type { Upload } from '../core/uploads';

/** Keeps a file for a member's public page. Only that page can name it. */
export async function keepProfileFile(db: Connection, memberId: number, upload: Upload | undefined): Promise<string> {
  const path = await keepUpload(upload);
  await db.rows(sql`insert into profile_files (path, member_id) values (${path}, ${memberId})`);
  return path;
}

/** The path of a file that was kept for this member's page; '' when none was sent. */
export async function profileFileIn(db: Connection, memberId: number, sent: Sent, field: string): Promise<string> {
  const path = textIn(sent, field, 200);
  const known = await db.row(sql`
    update profile_files set named_at = now() where path = ${path} and member_id = ${memberId} returning path`);
  if (path && !known) throw wrongField(field, fileWords.notFound);
  return path;
}

/** The same for films and recordings, which may also be on the web. */
export const profileMediaIn = async (db: Connection, memberId: number, sent: Sent, field: string): Promise<string> =>
  textIn(sent, field, 1000).startsWith('/') ? profileFileIn(db, memberId, sent, field) : linkIn(sent, field);

everyMinutes(60, 'forget files that no public page names', async (database) => {
  // What is being named just now has a new date when this comes to it, and stays.
  const gone = await database.rows(sql`
    with named as (
      select unnest(array[cover, voice_intro_url, intro_video_url]) as path from public_profiles
      union all select unnest(images || image || video) from portfolio_items
      union all select unnest(array[author_photo, media]) from testimonials where status <> 'rejected'
    )
    delete from profile_files f
    where named_at < now() - interval '2 days' and not exists (select from named where named.path = f.path)
    returning path`);
  for (const { path } of gone) await dropUpload(path);
});
