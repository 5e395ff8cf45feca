/*
 * Keeps what is said about members and lets a member decide what stands on their page. Content is
 * written through `saveTestimonial`, which takes the status from its caller: the member's own form
 * here passes `approved`, so such a row skips the decision. The status call then moves a row
 * between states or deletes it, and both ways of writing are tied to the member's id.
 */
import { profileRules } from '../../common/account/accountRules';
import { type PageTestimonial, saidFields, testimonialFields } from '../../common/account/testimonial';
import { namesOf } from '../../common/fields';
import { refuseUnseen } from '../core/changes';
import type { Connection } from '../core/database';
import { idIn, oneOfIn, recordIn, wrongField } from '../core/fields';
import { waitsForAnswer } from '../core/fullDisk';
import { type Call, post, Refusal } from '../core/http';
import { bounded, columns, putInto, sql } from '../core/sql';
import { nameProfileFile } from './profileFiles';

export const notFound = {
  am: 'ይህ ምስክርነት አሁን የለም።',
  en: 'This testimonial is no longer there.',
  om: 'Ragaan kun kana booda hin jiru.',
  ti: 'እዚ ምስክርነት ሕጂ የለን።',
};

const stored = [...namesOf(saidFields), 'status', 'author_phone', 'author_photo', 'media'];

// A pending row gives two paths, photo and recording, and either may be empty. Once the member has
// decided, the row drops out of this query.
waitsForAnswer(sql`select unnest(array[author_photo, media]) as path from testimonials where status = 'pending'`);

/** What waits for the member, and what their page shows. */
export const testimonialsOf = (db: Connection, memberId: number): Promise<PageTestimonial[]> =>
  db.rows(
    bounded(sql`
      select id, ${columns(stored)} from testimonials
      where member_id = ${memberId} and status in ('pending', 'approved') order by created_at desc, id desc`),
  );

/** Adds one, or with an `id` changes the member's own. Without a recording it is a text. */
export async function saveTestimonial(
  db: Connection,
  memberId: number,
  { kind, ...said }: Omit<PageTestimonial, 'id'>,
  id = 0,
): Promise<number> {
  // A `video` whose `media` is empty is stored as `text`, so a row without a recording does not
  // claim to have one.
  const row = { ...said, kind: said.media ? kind : 'text' };
  const saved = await db.row(putInto('testimonials', id, { member_id: memberId }, row));
  if (!saved) throw new Refusal(404, notFound);
  return saved.id;
}

post('/v1/profile/hub.php?action=testimonial', async ({ db, me, body }) => {
  const status = oneOfIn(body, 'status', ['approved', 'rejected', 'pending', 'deleted']);
  // The lock, the update and the delete share this condition, so the id of another member's
  // testimonial ends in the 404 below.
  const own = sql`id = ${idIn(body, 'id')} and member_id = ${me.id}`;
  const before = await db.row(sql`select status from testimonials where ${own} for update`);
  if (!before) throw new Refusal(404, notFound);
  // Asking for the status that already stands skips this check, so a second tap on approve
  // succeeds.
  if (status !== before.status) refuseUnseen(before, body);
  await db.rows(
    status === 'deleted'
      ? sql`delete from testimonials where ${own}`
      : sql`update testimonials set status = ${status} where ${own}`,
  );
  return { success: true };
});

/** What the member enters for somebody else needs no approval. */
async function writeTestimonial({ db, me, body }: Call) {
  const { media_url, ...said } = recordIn(body, testimonialFields);
  if (said.author_name.length < 2) throw wrongField('author_name', profileRules.full_name.wrong);
  // A recording sent along with kind `text` is dropped here, before its file is named for this
  // member.
  const media = said.kind === 'text' ? '' : media_url;
  await nameProfileFile(db, me.id, 'media_url', media);
  await nameProfileFile(db, me.id, 'author_photo', said.author_photo);
  const testimonial = { ...said, status: 'approved', author_phone: '', media } as const;
  return { success: true, id: await saveTestimonial(db, me.id, testimonial, idIn(body, 'id')) };
}
post('/v1/profile/hub.php?action=testimonial_add', writeTestimonial, { makes: { id: ({ id }) => id } });
