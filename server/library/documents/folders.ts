import { adminRoles, isLeader } from '../../../common/leaders';
import { companyRanks } from '../../../common/network/companyRanks';
import type { Connection, Row } from '../../core/database';
import { type Me, Refusal } from '../../core/http';
import { type Sql, sql } from '../../core/sql';
import { mainContentIsOpenTo } from '../../home/contentAccess';

const refusals = {
  noFolder: {
    am: 'ይህ ፎልደር አልተገኘም።',
    en: 'This folder was not found.',
    om: 'Foolderiin kun hin argamne.',
    ti: 'እዚ ፎልደር ኣይተረኽበን።',
  },
  noDocument: {
    am: 'ይህ ዶኩመንት አልተገኘም።',
    en: 'This document was not found.',
    om: 'Sanadni kun hin argamne.',
    ti: 'እዚ ሰነድ ኣይተረኽበን።',
  },
  notYours: {
    am: 'ይህን መቀየር የሚችለው የፎልደሩ ባለቤት ብቻ ነው።',
    en: "Only the folder's owner can change this.",
    om: "Kana jijjiiruu kan danda'u abbaa foolderichaa qofa.",
    ti: 'ነዚ ክቕይር ዝኽእል ዋና እቲ ፎልደር ጥራይ እዩ።',
  },
  onlyLeaders: {
    am: 'ዶኩመንት መጫን የሚችለው ሊደር ብቻ ነው።',
    en: 'Only leaders can upload documents.',
    om: "Sanada olkaa'uu kan danda'u hoggantoota qofa.",
    ti: 'ሰነድ ክጽዕን ዝኽእል መራሒ ጥራይ እዩ።',
  },
};

/** Whose the files of documents are among the private ones. */
export const documentOwner = 'document';

/** SQL that is true for a folder `d` of the organisation's own library, and not of a leader's. */
const isMain = sql`exists (select from members o where o.id = d.owner_id and o.role = 'super_admin')`;

/** SQL that is true for those of them that a leader asks for. What is for all users and everyone is, from the first day. */
export const isAskedFor = sql`(${isMain} and not (d.is_global and d.audience = 'all'))`;

/** SQL that is true when a folder `d` is meant for a member `m`. A blocked leader's are for nobody. */
export const isMeantFor = sql`(
  case d.audience when 'all' then true when 'ibo' then m.role <> 'trainee' else m.role = d.audience end
  and d.min_rank <= coalesce(array_position(${companyRanks.map(({ code }) => code)}::text[], m.company_rank), 1)
  and (d.is_global or d.owner_id = any(m.upline))
  and not exists (select from members o where o.id = d.owner_id and o.status = 'blocked' and o.role <> 'super_admin'))`;

/**
 * SQL that is true when a member `m` may see a folder `d` and what is in it. Everything asks this: lists, search, single
 * files, downloads, small pictures, links, statistics, reminders.
 */
export const isOpenTo = sql`(
  d.owner_id = m.id or m.role = any(${adminRoles}::text[])
  or (${isMeantFor} and (not ${isAskedFor} or ${mainContentIsOpenTo('docs')})))`;

/** Folders, as a subquery, that this member may see. */
export const openFolders = (me: Me): Sql =>
  sql`(select d.* from document_folders d join members m on m.id = ${me.id} where ${isOpenTo})`;

/**
 * SQL that is true when a document `f` is shown to somebody who reads this language: where a folder has nothing in it, the
 * Amharic ones are, unless they want that language `only`.
 */
export const isShownIn = (language: Sql, only = false): Sql => sql`(
  f.lang in ('all', ${language})
  ${
    only
      ? sql``
      : sql`or f.lang = 'am' and not exists (
    select from documents same where same.folder_id = f.folder_id and same.lang = ${language})`
  })`;

/** True, or it refuses. */
export function onlyManagers(me: Me): true {
  if (!isLeader(me)) throw new Refusal(403, refusals.onlyLeaders);
  return true;
}

/** SQL that is true for the folders `d` that this member keeps; the same as `mayChange`. */
export const isKeptBy = (me: Me): Sql => (me.role === 'super_admin' ? sql`true` : sql`d.owner_id = ${me.id}`);
const mayChange = (me: Me, folder: Row) => me.role === 'super_admin' || (isLeader(me) && folder.owner_id === me.id);

/** A folder that the caller may change, which stays as it is until the call has ended; refuses otherwise. */
export async function ownFolder(db: Connection, me: Me, id: number): Promise<Row> {
  await db.rows(sql`select from document_folders where id = ${id} for update`);
  const folder = await db.row(sql`select * from ${openFolders(me)} d where id = ${id}`);
  if (!folder) throw new Refusal(404, refusals.noFolder);
  if (!mayChange(me, folder)) throw new Refusal(403, refusals.notYours);
  return folder;
}

/** A document that the caller may see; refuses otherwise. */
export async function documentFor(db: Connection, me: Me, id: number): Promise<Row> {
  const document = await db.row(sql`
    select f.*, d.owner_id from documents f join ${openFolders(me)} d on d.id = f.folder_id where f.id = ${id}`);
  if (!document) throw new Refusal(404, refusals.noDocument);
  return document;
}

/** A document that the caller may change; refuses otherwise. */
export async function ownDocument(db: Connection, me: Me, id: number): Promise<Row> {
  const document = await documentFor(db, me, id);
  if (!mayChange(me, document)) throw new Refusal(403, refusals.notYours);
  return document;
}

/** A page of another site, and no stored file. */
export const isExternal = ({ path }: Row): boolean => !path.startsWith('/');

/** SQL that is true for the team of whom a folder `d` belongs to: for the organisation's own library that is everybody. */
export const isInTeam = sql`(m.id <> d.owner_id and m.status <> 'blocked' and (d.owner_id = any(m.upline) or ${isMain}))`;
