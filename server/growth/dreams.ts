import type { Row } from '../core/database';
import { textIn } from '../core/fields';
import { get } from '../core/http';
import { sql } from '../core/sql';

/** A dream as it travels. */
export function dreamAnswer(dream: Row, site: string) {
  const images = dream.images as string[];
  const media = images[0] ?? dream.video;
  return {
    id: dream.id,
    title: dream.title,
    description: dream.description,
    category: dream.category,
    target_date: dream.target_date,
    completed: dream.completed_at !== null,
    image_list: images.map((url) => ({ url, full_url: site + url })),
    image_full_url: media ? site + media : '',
    video_full_url: dream.video ? site + dream.video : '',
    created_at: dream.created_at,
  };
}

get('/v1/dream/list.php', async ({ db, me, query, site }) => {
  const dreams = await db.rows(sql`
    select * from dreams where member_id = ${me.id} and ${textIn(query, 'category', 60) || 'all'} in ('all', category)
    order by completed_at is not null, created_at desc, id desc`);
  return { success: true, data: dreams.map((dream) => dreamAnswer(dream, site)) };
});
