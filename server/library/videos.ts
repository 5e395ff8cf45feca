import type { ListedVideo, ListedVideoFolder } from '../../common/library/video';
import { get } from '../core/http';
import { ownColumns, selected, sql } from '../core/sql';
import { byLanguage, firstOf } from '../core/texts';

/** The library's films in their folders, in the reader's language where there are such. */
get('/v1/library/list.php', async ({ db, language }) => {
  const folder = selected<ListedVideoFolder>({
    ...ownColumns('f', ['id', 'icon', 'color']),
    folder_type: sql`'video'`,
    name: sql`(select ${firstOf(sql`t.name`, language)} from video_folder_texts t where t.folder_id = f.id)`,
  });
  const video = selected<ListedVideo>({
    ...ownColumns('v', ['id', 'folder_id']),
    ...ownColumns('words', ['title', 'category']),
    url: sql`coalesce(film.url, '')`,
    duration: sql`coalesce(film.duration, '')`,
  });
  return {
    success: true,
    folders: await db.rows<ListedVideoFolder>(sql`select ${folder} from video_folders f order by f.place, f.id`),
    videos: await db.rows<ListedVideo>(sql`
      select ${video} from videos v
      cross join lateral (
        select ${firstOf(sql`t.title`, language)} as title, ${firstOf(sql`t.category`, language)} as category
        from video_texts t where t.video_id = v.id) words
      left join lateral (
        select * from video_texts t where t.video_id = v.id and t.url <> '' order by ${byLanguage(language)} limit 1) film
        on true
      order by v.place, v.id`),
  };
});
