import { get } from '../core/http';
import { sql } from '../core/sql';
import { byLanguage, firstOf } from '../core/texts';

/** The library's films in their folders, in the reader's language where there are such. */
get('/v1/library/list.php', async ({ db, language }) => ({
  success: true,
  folders: await db.rows(sql`
    select f.id, 'video' as folder_type, f.icon, f.color, (
      select ${firstOf(sql`t.name`, language)} from video_folder_texts t where t.folder_id = f.id) as name
    from video_folders f order by f.place, f.id`),
  videos: await db.rows(sql`
    select v.id, v.folder_id, words.*, coalesce(film.url, '') as url, coalesce(film.duration, '') as duration
    from videos v
    cross join lateral (
      select ${firstOf(sql`t.title`, language)} as title, ${firstOf(sql`t.category`, language)} as category
      from video_texts t where t.video_id = v.id) words
    left join lateral (
      select * from video_texts t where t.video_id = v.id and t.url <> '' order by ${byLanguage(language)} limit 1) film
      on true
    order by v.place, v.id`),
}));
