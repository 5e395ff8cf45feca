/*
 * Keeps a member's own social posts, those still waiting and those marked as posted. Each route
 * passes `me.id` along with the post's id, so that the id alone does not reach a post. `writePost`
 * stores platform and text, the send route only changes the status, and the list reads by that
 * status, 'pending' before 'sent'.
 */
import { type ListedSocialPost, socialPostFields } from '../../../common/outreach/social';
import * as shared from '../../../common/sharedWords';
import { idIn, recordIn, textIn, wrongField } from '../../core/fields';
import { type Call, get, post, Refusal } from '../../core/http';
import { bounded, putInto, sql } from '../../core/sql';

const refusals = {
  empty: shared.enterText,
  gone: shared.postGone,
};

/** All that waits to be posted and the latest five that were, the newest first; `sent_total` counts the others too. */
get('/v1/social/posts.php?action=list', async ({ db, me }) => {
  const of = (status: string) => sql`
    select id, platform, text, status from social_posts where member_id = ${me.id} and status = ${status} order by id desc`;
  const waiting = await db.rows<ListedSocialPost>(bounded(of('pending')));
  const sent = await db.rows<ListedSocialPost>(sql`${of('sent')} limit 5`);
  const all = await db.row(sql`
    select count(*) as total from social_posts where member_id = ${me.id} and status = 'sent'`);
  return { success: true, posts: [...waiting, ...sent], sent_total: all?.total };
});

/**
 * `id` may be missing, as it is for a new post. With one, `putInto` also gets the member as the
 * owner, and no row back means 404.
 */
async function writePost({ db, me, body }: Call) {
  const id = idIn(body, 'id');
  // The app sends the name that it shows.
  const sent = { ...body, platform: textIn(body, 'platform', 40).toLowerCase() };
  // The fields are read from `sent`, not from `body`: "Telegram" has become "telegram" there.
  const { platform, post_text } = recordIn(sent, socialPostFields);
  if (!post_text) throw wrongField('post_text', refusals.empty);
  const saved = await db.row(putInto('social_posts', id, { member_id: me.id }, { platform, text: post_text }));
  if (!saved) throw new Refusal(404, refusals.gone);
  const post: ListedSocialPost = { id: saved.id, platform, text: post_text, status: saved.status };
  return { success: true, post };
}
post('/v1/social/posts.php?action=create', writePost, { makes: { id: ({ post }) => post.id } });

/** The member says that it was posted. */
post('/v1/social/posts.php?action=send', async ({ db, me, body }) => {
  // A second send matches the row again and sets the same status, so repeating it changes nothing.
  const sent = await db.row(sql`
    update social_posts set status = 'sent' where id = ${idIn(body, 'id')} and member_id = ${me.id} returning id`);
  if (!sent) throw new Refusal(404, refusals.gone);
  return { success: true };
});

post('/v1/social/posts.php?action=delete', async ({ db, me, body }) => {
  // No row is asked back, so deleting a post that is already gone succeeds, unlike sending it.
  await db.rows(sql`delete from social_posts where id = ${idIn(body, 'id')} and member_id = ${me.id}`);
  return { success: true };
});
