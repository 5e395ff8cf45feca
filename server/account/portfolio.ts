import type { Connection, Row } from '../core/database';
import { flagIn, idIn, linkIn, listIn, objectIn, oneOfIn, textIn, wholeIn, wrongField } from '../core/fields';
import { post, Refusal } from '../core/http';
import { bounded, sql } from '../core/sql';
import { profileFileIn, profileMediaIn } from './profileFiles';

const kinds = [
  'experience',
  'book',
  'company',
  'training',
  'product',
  'award',
  'media',
  'family',
  'photo',
  'video',
  'post',
] as const;

const refusals = {
  title: {
    am: 'ርዕስ ወይም ስም ይስጡት።',
    en: 'Give it a title or a name.',
    om: 'Mata duree yookaan maqaa kenniif.',
    ti: 'ኣርእስቲ ወይ ስም ሃብዎ።',
  },
  image: { am: 'ፎቶ ይምረጡ።', en: 'Choose a picture.', om: 'Suuraa filadhu.', ti: 'ስእሊ ምረጹ።' },
  video: {
    am: 'የቪድዮ ሊንክ ያስገቡ ወይም ቪድዮ ይጫኑ።',
    en: 'Enter the link of a video, or upload one.',
    om: "Liinkii viidiyoo galchi yookaan viidiyoo olkaa'i.",
    ti: 'ሊንክ ቪድዮ ኣእትዉ ወይ ቪድዮ ጽዓኑ።',
  },
  notFound: {
    am: 'ይህ በገጽዎ ላይ የለም።',
    en: 'This is no longer on your page.',
    om: 'Kun fuula kee irra hin jiru.',
    ti: 'እዚ ኣብ ገጽኩም የለን።',
  },
};

/** As the hub reads them. */
export const portfolioOf = (db: Connection, memberId: number): Promise<Row[]> =>
  db.rows(
    bounded(sql`
      select id, kind, subtitle, description, album, start_year, end_year, is_current, visible, links,
        case when title <> '' then title when kind = 'photo' then '📷' when kind = 'video' then '🎬' else '' end as title,
        image, image as image_raw, images as images_raw, nullif(video, '') as video, video as media_raw
      from portfolio_items where member_id = ${memberId} order by place, id`),
  );

/** What is new stands before the others of its kind. */
post('/v1/profile/hub.php?action=item_save', async ({ db, me, body }) => {
  const id = idIn(body, 'id');
  const kind = oneOfIn(body, 'kind', kinds);
  const title = textIn(body, 'title', 200);
  const image = await profileFileIn(db, me.id, body, 'image_url');
  const video = await profileMediaIn(db, me.id, body, 'media_url');
  if (!title && kind !== 'photo' && kind !== 'video') throw wrongField('title', refusals.title);
  if (!image && kind === 'photo') throw wrongField('image_url', refusals.image);
  if (!video && kind === 'video') throw wrongField('media_url', refusals.video);
  const images: string[] = [];
  for (const sent of listIn(body, 'images', 12, (each) => each))
    images.push(await profileFileIn(db, me.id, sent, 'images'));
  const links = listIn(body, 'links', 6, objectIn).map((link) => ({
    label: textIn(link, 'label', 60),
    url: linkIn(link, 'url'),
  }));
  const isCurrent = flagIn(body, 'is_current');

  const columns = sql`
    title, subtitle, description, album, start_year, end_year, is_current, visible, image, images, video, links`;
  const values = sql`
    ${title}, ${textIn(body, 'subtitle', 200)}, ${textIn(body, 'description', 10_000)}, ${textIn(body, 'album', 100)},
    ${textIn(body, 'start_year', 20)}, ${isCurrent ? '' : textIn(body, 'end_year', 20)}, ${isCurrent},
    ${!('visible' in body) || flagIn(body, 'visible')}, ${image}, ${images}, ${video},
    ${JSON.stringify(links.filter(({ url }) => url))}`;
  const saved = await db.row(
    id
      ? sql`
        update portfolio_items set (${columns}) = row (${values})
        where id = ${id} and member_id = ${me.id} and kind = ${kind} returning id`
      : sql`
        insert into portfolio_items (member_id, kind, place, ${columns})
        select ${me.id}, ${kind}, coalesce(min(place), 0) - 1, ${values}
        from portfolio_items where member_id = ${me.id} and kind = ${kind} returning id`,
  );
  if (!saved) throw new Refusal(404, refusals.notFound);
  return { success: true, id: saved.id };
});

post('/v1/profile/hub.php?action=item_delete', async ({ db, me, body }) => {
  const gone = await db.row(sql`
    delete from portfolio_items where id = ${idIn(body, 'id')} and member_id = ${me.id} returning id`);
  if (!gone) throw new Refusal(404, refusals.notFound);
  return { success: true };
});

/** Changes places with the one before it (`dir` -1) or after it (1). */
post('/v1/profile/hub.php?action=item_move', async ({ db, me, body }) => {
  const id = idIn(body, 'id');
  const items = await db.rows(sql`
    select id from portfolio_items
    where member_id = ${me.id} and kind = (select kind from portfolio_items where id = ${id})
    order by place, id for update`);
  const ids: number[] = items.map((item) => item.id);
  const from = ids.indexOf(id);
  if (from < 0) throw new Refusal(404, refusals.notFound);
  const to = Math.min(Math.max(from + (wholeIn(body, 'dir', -1, 1) ?? 0), 0), ids.length - 1);
  ids.splice(to, 0, ...ids.splice(from, 1));
  await db.rows(sql`
    update portfolio_items i set place = o.place from unnest(${ids}::int[]) with ordinality o (id, place)
    where o.id = i.id`);
  return { success: true };
});
