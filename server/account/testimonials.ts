import { profileRules } from '../../common/account/accountRules';
import type { Connection, Row } from '../core/database';
import { idIn, oneOfIn, textIn, wholeIn, wrongField } from '../core/fields';
import { post, Refusal } from '../core/http';
import { bounded, sql } from '../core/sql';
import { profileFileIn } from './profileFiles';

const notFound = {
  am: 'ይህ ምስክርነት ከእንግዲህ የለም።',
  en: 'This testimonial is no longer there.',
  om: 'Ragaan kun kana booda hin jiru.',
  ti: 'እዚ ምስክርነት ድሕሪ ሕጂ የለን።',
};

/** What waits for the member, and what their page shows. */
export const testimonialsOf = (db: Connection, memberId: number): Promise<Row[]> =>
  db.rows(
    bounded(sql`
      select id, kind, status, author_name, author_title, author_phone, author_photo, rating, body, media
      from testimonials where member_id = ${memberId} and status in ('pending', 'approved') order by created_at desc, id desc`),
  );

post('/v1/profile/hub.php?action=testimonial', async ({ db, me, body }) => {
  const status = oneOfIn(body, 'status', ['approved', 'rejected', 'pending', 'deleted']);
  const own = sql`id = ${idIn(body, 'id')} and member_id = ${me.id}`;
  const changed = await db.row(
    status === 'deleted'
      ? sql`delete from testimonials where ${own} returning id`
      : sql`update testimonials set status = ${status} where ${own} returning id`,
  );
  if (!changed) throw new Refusal(404, notFound);
  return { success: true };
});

/** What the member enters for somebody else needs no approval. */
post('/v1/profile/hub.php?action=testimonial_add', async ({ db, me, body }) => {
  const name = textIn(body, 'author_name', 100);
  if (name.length < 2) throw wrongField('author_name', profileRules.full_name.wrong);
  const kind = oneOfIn(body, 'kind', ['text', 'audio', 'video'], 'text');
  const media = kind === 'text' ? '' : await profileFileIn(db, me.id, body, 'media_url');
  const photo = await profileFileIn(db, me.id, body, 'author_photo');
  await db.rows(sql`
    insert into testimonials (member_id, kind, status, author_name, author_title, author_photo, rating, body, media)
    values (${me.id}, ${media ? kind : 'text'}, 'approved', ${name}, ${textIn(body, 'author_title', 100)}, ${photo},
      ${wholeIn(body, 'rating', 1, 5) ?? 5}, ${textIn(body, 'body', 5000)}, ${media})`);
  return { success: true };
});
