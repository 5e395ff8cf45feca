/*
 * Runs the channel in which leaders publish pictures and films and members look, react and
 * comment. Views, likes and comments are rows of their own that are counted on reading, so there
 * is no stored figure to keep in step. Reactions and comments first go through postOf, which holds
 * the post against deletion until the call is done. Files that are no longer needed are dropped
 * through `later`, after the statement that let go of them.
 */
import { toDate } from '../../common/clock';
import { namesOf } from '../../common/fields';
import { mostMegabytes } from '../../common/fileLimits';
import { isLeader } from '../../common/leaders';
import { commentFields, type ListedComment, type ListedPost, postFields } from '../../common/outreach/post';
import * as shared from '../../common/sharedWords';
import { smallPicture } from '../../common/smallPicture';
import { type Language, say } from '../../common/words';
import type { Connection } from '../core/database';
import { momentInWords } from '../core/days';
import { cutTextIn, idIn, oneOfIn, pageIn, recordIn, wrongField } from '../core/fields';
import { dropUpload, fileWords, keepUpload, uploadOf } from '../core/files';
import { type Call, get, post, Refusal } from '../core/http';
import { postSwitch } from '../core/late';
import { stillLeads } from '../core/members';
import { assigned, columns, putInto, sql, valuesOf } from '../core/sql';
import { notify } from '../notifications/notify';

/** Phones know a film by its address. */
const isFilm = (path: string) => /\.(mp4|mov|webm)$/.test(path);

const words = {
  untitled: shared.titleNeeded,
  silent: { am: 'አስተያየት ይጻፉ', en: 'Write a comment', om: 'Yaada barreessi', ti: 'ርእይቶ ጽሓፉ' },
  gone: shared.postGone,
  newPost: shared.newPost,
};

/**
 * These names serve as columns in the list, the insert and the update alike, so a field added to
 * postFields needs a column of that name in posts.
 */
const names = namesOf(postFields);

/** "[[AT:2026-03-05T06:00:00Z]]" is that moment, by the clock that the reader's other messages have. */
const withTimes = (text: string, language: Language): string =>
  text.replace(/\[\[AT:([^\]]+)\]\]/g, (_, at) => (toDate(at) ? say(momentInWords(at), language) : ''));

/** The channel without the events whose tickets nobody can buy any more, nor read about. */
const shownPosts = sql`
  (select * from posts where id not in (
    select post_id from events e join members l on l.id = e.leader_id
    where post_id is not null and (e.status in ('draft', 'cancelled') or not ${stillLeads})))`;

// The id breaks ties between posts of the same moment; without it, a post could show up on two
// pages or on none. my_reaction is null for a member who has not reacted.
get('/v1/viral/list.php', async ({ db, me, query, site, language }) => {
  const posts = await db.rows<Omit<ListedPost, 'media_full_url'> & { media: string }>(sql`
    select p.id, ${columns(names, 'p')}, p.created_at, p.media,
      (select count(*) from post_views where post_id = p.id) as views,
      (select count(*) from post_reactions where post_id = p.id) as likes,
      (select count(*) from post_comments where post_id = p.id) as comments,
      (select type from post_reactions where post_id = p.id and member_id = ${me.id}) as my_reaction,
      exists (select from post_views where post_id = p.id and member_id = ${me.id}) as viewed
    from ${shownPosts} p order by p.created_at desc, p.id desc ${pageIn(query, 20, 100)}`);
  // Counts through the same shownPosts as the page above. With the bare table, the total would
  // promise posts that never arrive.
  const all = await db.row(sql`select count(*) as total from ${shownPosts} p`);
  // Phones need no picture larger than this.
  const nearest = (media: string) => (isFilm(media) ? media : smallPicture(media, 960));
  // Takes the stored path out of each post and gives the full address instead: films unchanged,
  // pictures as the version for 960, and an empty text where there is no file. Times inside the
  // description are written out here because they depend on the reader's language.
  const data = posts.map(
    ({ media, ...each }): ListedPost => ({
      ...each,
      description: withTimes(each.description, language),
      media_full_url: media ? site + nearest(media) : '',
    }),
  );
  return { success: true, data, total: all?.total };
});

/** The app says so when a post has been on the screen. Each member counts once. */
post('/v1/viral/view.php', async ({ db, me, body }) => {
  // Selecting from posts makes an unknown id insert nothing, where plain values could leave a view
  // without its post. The call answers with success either way.
  await db.rows(sql`
    insert into post_views (post_id, member_id) select id, ${me.id}::int from posts where id = ${idIn(body, 'post_id')}
    on conflict do nothing`);
  return { success: true };
});

/** A post arrives together with its photo or film, so there is none without. */
post(
  '/v1/viral/create.php',
  async (call) => {
    const { db, me, body, later } = call;
    const post = recordIn(body, postFields);
    const { title } = post;
    // Comes before keepUpload, so a post without a title is refused before its file is stored.
    if (!title) throw wrongField('title', words.untitled);
    // An empty draft becomes null, and in SQL "draft = null" matches no row. A post sent without a
    // draft is therefore always a new one.
    const draft = cutTextIn(body, 'draft', 100) || null;
    const upload = uploadOf(call);
    // The rest of the code knows a film by its ending. A video with another one, such as .avi,
    // would later be handed to smallPicture as if it were a picture.
    if (upload?.kind === 'video' && !isFilm(`.${upload.extension}`)) throw new Refusal(415, fileWords.wrong);
    const media = await keepUpload(upload);
    // The answer to a first try was lost: what was written since counts.
    const before = await db.row(
      sql`select id, media from posts where author_id = ${me.id} and draft = ${draft} for update`,
    );
    // The same author and draft mean the same post, so it is overwritten and keeps its id.
    // Returning here also skips the notice below: a post that was sent twice is announced once.
    if (before) {
      await db.rows(sql`update posts set ${assigned(post, names)}, media = ${media} where id = ${before.id}`);
      later(() => dropUpload(before.media));
      return { success: true, data: { id: before.id } };
    }
    const added = await db.row(sql`
      insert into posts (author_id, ${columns(names)}, media, draft)
      values (${me.id}, ${valuesOf(post, names)}, ${media}, ${draft}) returning id`);
    // Whoever has not looked at today's last notice yet finds this post in the same place.
    const others = await db.rows(sql`
      select id from members m where id <> ${me.id} and not exists (
        select from notifications
        where member_id = m.id and type = 'viral' and not is_read and created_at > now() - interval '1 day')`);
    // The author is not among the others. The title goes in through values, so the message itself
    // needs no translation.
    await notify(
      call,
      others.map(({ id }) => id),
      { type: 'viral', title: words.newPost, message: '{title}', values: { title }, link_type: 'viral', openly: true },
    );
    return { success: true, data: { id: added?.id } };
  },
  {
    may: isLeader,
    files: { media: { kinds: ['image', 'video'], megabytes: mostMegabytes.video } },
    limit: { times: 60, minutes: 60 },
  },
);

post(
  '/v1/viral/delete.php',
  async ({ db, body, later }) => {
    // An event's post shows the event's own picture, which stays.
    const gone = await db.row(sql`
      delete from posts p where id = ${idIn(body, 'id')}
      returning case when not exists (select from events where cover = p.media) then media end as media`);
    // A second delete finds no row, drops no file and still succeeds.
    if (gone) later(() => dropUpload(gone.media));
    return { success: true };
  },
  { may: isLeader },
);

/** The post that somebody reacts to, which is not deleted meanwhile. */
async function postOf(db: Connection, id: number): Promise<number> {
  // "for key share" makes a deletion wait until this call is done, yet lets other members react
  // and comment at the same time. Without it the post could vanish between this check and the
  // insert that refers to it.
  const found = await db.row(sql`select id from posts where id = ${id} for key share`);
  if (!found) throw new Refusal(404, words.gone);
  return found.id;
}

/** Sets the member's reaction: "like", or none. However often it comes, it counts once. */
postSwitch('/v1/viral/react.php', async ({ db, me, body }) => {
  const id = await postOf(db, idIn(body, 'post_id'));
  // Null stands for no reaction and leads to the delete below, which is harmless when there is
  // nothing to remove.
  const type = oneOfIn(body, 'type', ['like'], null);
  await db.rows(
    type
      ? sql`insert into post_reactions (post_id, member_id, type) values (${id}, ${me.id}, ${type}) on conflict do nothing`
      : sql`delete from post_reactions where post_id = ${id} and member_id = ${me.id}`,
  );
  // Counted after the change, so the number already includes what this member just did.
  const likes = await db.row(sql`select count(*) as total from post_reactions where post_id = ${id}`);
  return { success: true, total_likes: likes?.total, my_reaction: type };
});

/** The newest first. */
get('/v1/viral/comments.php', async ({ db, query }) => {
  const id = idIn(query, 'post_id');
  const comments = await db.rows<ListedComment>(sql`
    select c.id, m.full_name, m.profile_photo as user_photo, c.content
    from post_comments c join members m on m.id = c.author_id
    where c.post_id = ${id} order by c.id desc ${pageIn(query, 30, 100)}`);
  const all = await db.row(sql`select count(*) as total from post_comments where post_id = ${id}`);
  return { success: true, data: comments, total: all?.total };
});

async function writeComment({ db, me, body }: Call) {
  const id = await postOf(db, idIn(body, 'post_id'));
  const { content } = recordIn(body, commentFields);
  if (!content) throw wrongField('content', words.silent);
  // The author is the caller and the post is the one just locked; only the content is taken from
  // what the member wrote.
  const own = { post_id: id, author_id: me.id };
  // The id comes with the request and is not made here. When putInto gives back no row, the
  // comment was not saved, and the member is told that it is gone.
  const saved = await db.row(putInto('post_comments', idIn(body, 'id'), own, { content }));
  if (!saved) throw new Refusal(404, words.gone);
  return { success: true, id: saved.id };
}
post('/v1/viral/comment.php', writeComment, { makes: { id: ({ id }) => id } });
