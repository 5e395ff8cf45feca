/*
 * Keeps the items a member shows on their page, such as books, photos and films. Saving locks the
 * stored row, reads it and the sent fields into one item, checks that item by its kind, claims the
 * files it names, and writes it under the column names of the table. The order lives in `place`,
 * counted per member and kind: saving works out a place before the first one, and moving renumbers
 * the whole kind. Every query is tied to the member who calls, so the id of somebody else's item
 * ends in the same 404 as one that is gone.
 */
import { type PortfolioItem, portfolioFields, portfolioKinds } from '../../common/account/portfolio';
import { namesOf } from '../../common/fields';
import { changesOn } from '../core/changes';
import type { Connection } from '../core/database';
import { idIn, oneOfIn, recordIn, wholeIn, wrongField } from '../core/fields';
import { type Call, post, Refusal } from '../core/http';
import { bounded, columns, putInto, sql } from '../core/sql';
import { nameProfileFile, nameProfileMedia } from './profileFiles';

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

/** Two columns are called otherwise than what travels. */
const columnOf = (field: string) => ({ image_url: 'image', media_url: 'video' })[field] ?? field;
/**
 * `portfolioOf` writes these columns out by hand, because they get a fallback or another name.
 * Every other field of `portfolioFields` is selected by its own name, so a new field needs a
 * column of that name or a place in this list.
 */
const otherwiseRead = ['title', 'image_url', 'images', 'media_url'];
const plainNames = namesOf(portfolioFields).filter((name) => !otherwiseRead.includes(name));

/** As the hub reads them. */
export const portfolioOf = (db: Connection, memberId: number): Promise<PortfolioItem[]> =>
  db.rows(
    bounded(sql`
      select id, kind, ${columns(plainNames)},
        case when title <> '' then title when kind = 'photo' then '📷' when kind = 'video' then '🎬' else '' end as title,
        image, image as image_raw, images as images_raw, nullif(video, '') as video, video as media_raw
      from portfolio_items where member_id = ${memberId} order by place, id`),
  );

/** What is new stands before the others of its kind. */
async function saveItem({ db, me, body }: Call) {
  const id = idIn(body, 'id');
  const kind = oneOfIn(body, 'kind', portfolioKinds);
  // The kind is part of the match, so an item can't change its kind: the id of a book sent with
  // kind `photo` finds no row and gives 404.
  const isThis = sql`id = ${id} and member_id = ${me.id} and kind = ${kind}`;
  // The aliases give the row the field names that travel, so that it can be compared with the
  // body. The lock makes a second save of the same item wait for this one.
  const before = await db.row(sql`
    select *, image as image_url, video as media_url from portfolio_items where ${isThis} for update`);
  if (id && !before) throw new Refusal(404, refusals.notFound);
  // A new item starts out visible; since the body is spread last, a sent `visible: false` wins.
  const item = recordIn(
    before ? changesOn(before, body, portfolioFields) : { visible: true, ...body },
    portfolioFields,
    before,
  );
  // A photo or film may go without a title, as `portfolioOf` then shows 📷 or 🎬 in its place.
  if (!item.title && kind !== 'photo' && kind !== 'video') throw wrongField('title', refusals.title);
  if (!item.image_url && kind === 'photo') throw wrongField('image_url', refusals.image);
  if (!item.media_url && kind === 'video') throw wrongField('media_url', refusals.video);
  // Files are claimed before the row is written, so a refused path stops the save. Empty paths
  // pass, and so does a film whose address doesn't start with a slash.
  await nameProfileFile(db, me.id, 'image_url', item.image_url);
  await nameProfileMedia(db, me.id, 'media_url', item.media_url);
  for (const path of item.images) await nameProfileFile(db, me.id, 'images', path);
  // What still goes on has no end: an item sent with `is_current` and end year 2018 is stored with
  // an empty end year.
  if (item.is_current) item.end_year = '';

  const links = JSON.stringify(item.links.filter(({ url }) => url));
  const row = Object.fromEntries(Object.entries({ ...item, links }).map(([field, value]) => [columnOf(field), value]));
  // One less than the smallest place of the kind: with places 1, 2 and 3 it is 0, then -1. A kind
  // without items starts at -1, so places may be negative.
  const place = sql`(
    select coalesce(min(place), 0) - 1 from portfolio_items where member_id = ${me.id} and kind = ${kind})`;
  const saved = await db.row(putInto('portfolio_items', before?.id, { member_id: me.id, kind }, row, { place }));
  return { success: true, id: saved?.id };
}
post('/v1/profile/hub.php?action=item_save', saveItem, { makes: { id: ({ id }) => id } });

post('/v1/profile/hub.php?action=item_delete', async ({ db, me, body }) => {
  const gone = await db.row(sql`
    delete from portfolio_items where id = ${idIn(body, 'id')} and member_id = ${me.id} returning id`);
  if (!gone) throw new Refusal(404, refusals.notFound);
  return { success: true };
});

/** Changes places with the one before it (`dir` -1) or after it (1). */
post('/v1/profile/hub.php?action=item_move', async ({ db, me, body }) => {
  const id = idIn(body, 'id');
  // The kind comes from whichever item has this id, but the rows are the caller's own. For
  // somebody else's item the id is therefore not in the list, and the move ends in 404.
  const items = await db.rows(sql`
    select id from portfolio_items
    where member_id = ${me.id} and kind = (select kind from portfolio_items where id = ${id})
    order by place, id for update`);
  const ids: number[] = items.map((item) => item.id);
  const from = ids.indexOf(id);
  if (from < 0) throw new Refusal(404, refusals.notFound);
  // Kept within the list, so moving the first item up or the last one down leaves the order as it
  // was.
  const to = Math.min(Math.max(from + (wholeIn(body, 'dir', -1, 1) ?? 0), 0), ids.length - 1);
  // The inner splice runs first, so `to` counts in the list without the item. Moving 8 down in [7,
  // 8, 9] takes it out, leaving [7, 9], and puts it in at 2: [7, 9, 8].
  ids.splice(to, 0, ...ids.splice(from, 1));
  // Ordinality counts from 1, so the kind gets places 1, 2, 3 and so on, which also clears away
  // equal and negative ones.
  await db.rows(sql`
    update portfolio_items i set place = o.place from unnest(${ids}::int[]) with ordinality o (id, place)
    where o.id = i.id`);
  return { success: true };
});
