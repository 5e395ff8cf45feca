import { idIn, pageIn } from '../core/fields';
import { get, post } from '../core/http';
import { sql } from '../core/sql';

get('/v1/viral/list.php', async ({ db, me, query, site }) => {
  const posts = await db.rows(sql`
    select p.id, p.title, p.description, p.badge, p.created_at, coalesce(${site}::text || p.media, '') as media_full_url,
      (select count(*) from post_views where post_id = p.id) as views,
      (select count(*) from post_reactions where post_id = p.id) as likes,
      (select count(*) from post_comments where post_id = p.id) as comments,
      (select type from post_reactions where post_id = p.id and member_id = ${me.id}) as my_reaction,
      exists (select from post_views where post_id = p.id and member_id = ${me.id}) as viewed
    from posts p order by p.created_at desc, p.id desc ${pageIn(query, 20, 100)}`);
  return { success: true, data: posts };
});

/** The app says so when a post has been on the screen. Each member counts once. */
post('/v1/viral/view.php', async ({ db, me, body }) => {
  await db.rows(sql`
    insert into post_views (post_id, member_id) select id, ${me.id}::int from posts where id = ${idIn(body, 'post_id')}
    on conflict do nothing`);
  return { success: true };
});
