import type { Language } from '../../../common/words';
import type { Connection, Row } from '../../core/database';
import { type Sent, textIn } from '../../core/fields';
import { hashOf, Refusal } from '../../core/http';
import { linkKeyOf } from '../../core/privateFiles';
import { sql } from '../../core/sql';
import { byLanguage, firstOf } from '../../core/texts';
import { mainContentIsOpenTo } from '../../home/contentAccess';
import { texts } from './page.texts';

export type Path = 'personal' | 'business' | 'both';
export const paths: Path[] = ['personal', 'business', 'both'];

/** Where the browser with this key is on a member's page, and whose visitor that is. */
export const placeOf = (db: Connection, key: string): Promise<Row | undefined> =>
  db.row(sql`
    select p.*, v.member_id, v.lang from presentation_places p join presentation_visitors v on v.id = p.visitor_id
    where key_hash = ${hashOf(key)}`);

/** The same for a form of the page, with the visitor, who is held until the call is done. */
export async function placeIn(db: Connection, body: Sent): Promise<{ place: Row; visitor: Row; member: Row }> {
  const key = textIn(body, 'key', 40);
  const held = () =>
    db.row(sql`
      select v.* from presentation_visitors v join presentation_places p on p.visitor_id = v.id
      where key_hash = ${hashOf(key)} for update of v`);
  let visitor = await held();
  const place = await placeOf(db, key);
  // While this waited, the number was put right: the place is another visitor's now.
  if (place && place.visitor_id !== visitor?.id) visitor = await held();
  const member = await db.row(sql`select * from members where id = ${visitor?.member_id ?? 0} and status = 'active'`);
  if (!visitor || !member || !place) throw new Refusal(409, texts.lost);
  return { place, visitor, member };
}

/** SQL for the nearest leader of a member `m` who has written a presentation of their own. A blocked one's is gone. */
const presenterOf = sql`(
  select l.id from members l where l.id = any(m.upline || m.id) and l.role = 'leader' and l.status <> 'blocked'
    and exists (select from presentation_steps where owner_id = l.id)
  order by cardinality(l.upline) desc limit 1)`;

/** SQL that is true when a step `s` of the organisation is for the team of a member `m`. */
export const isGiven = sql`(s.is_for_all or ${mainContentIsOpenTo('presentation')})`;

/** The steps that a member's page has for somebody who chose this path. */
export const stepsFor = (db: Connection, memberId: number, path: string, language: Language): Promise<Row[]> =>
  db.rows(sql`
    select s.id, words.*, coalesce(film.film, '') as film, coalesce(film.duration, '') as duration
    from presentation_steps s join members m on m.id = ${memberId}
    cross join lateral (
      select ${firstOf(sql`t.title`, language)} as title, ${firstOf(sql`t.content`, language)} as content
      from presentation_step_texts t where t.step_id = s.id) words
    left join lateral (
      select * from presentation_step_texts t where t.step_id = s.id and t.film <> '' order by ${byLanguage(language)} limit 1
    ) film on true
    where (s.path is null or ${path} in (s.path, 'both')) and s.owner_id is not distinct from ${presenterOf}
      and (s.owner_id is not null or ${isGiven})
    order by s.place, s.id`);

/** What is sold, in the order of the list; one of them by its id. */
export const offersFor = (db: Connection, language: Language, id?: number): Promise<Row[]> =>
  db.rows(sql`
    select o.id, o.kind, o.price, words.* from presentation_offers o, lateral (
      select ${firstOf(sql`t.title`, language)} as title, ${firstOf(sql`t.description`, language)} as description
      from presentation_offer_texts t where t.offer_id = o.id) words
    where on_sale and ${id ? sql`o.id = ${id}` : sql`true`} order by o.place, o.id`);

/** What was ordered from a place and waits; else the last order, whatever became of it, unless the buyer has withdrawn it. */
export async function ordersOf(db: Connection, place: Row): Promise<Row[]> {
  const all = await db.rows(sql`
    select *, ${linkKeyOf(sql`receipt`)} as link_key from presentation_orders
    where key_hash = ${place.key_hash} and (status <> 'rejected' or decided_by is not null) order by id desc`);
  const waiting = all.filter((order) => !isDecided(order));
  return waiting.length ? waiting : all.slice(0, 1);
}

export const isDecided = ({ status }: Row): boolean => status === 'approved' || status === 'rejected';

/** "/g/leader/prices?lang=am" */
export const addressOf = ({ handle }: Row, language: Language, page: string | number = ''): string =>
  `/g/${handle}${page && `/${page}`}?lang=${language}`;
