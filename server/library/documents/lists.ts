import { fileSizeText } from '../../../app/core/fileNames';
import type { Row } from '../../core/database';
import { idIn, oneOfIn, type Sent, textIn } from '../../core/fields';
import { typeOf } from '../../core/fileKinds';
import { type Call, get, type Language, type Me } from '../../core/http';
import { nameIn, ticketFor } from '../../core/privateFiles';
import { type Sql, sql } from '../../core/sql';
import { companyRanks } from '../../network/ranks';
import { documentFor, isShownIn, managesDocuments, openFolders } from './folders';

export const documentLanguages = ['am', 'en', 'om', 'ti', 'all'] as const;

/** SQL that is true for a document `f` that is new to this member. */
const isNewTo = (me: Me) => sql`(
  f.created_at > now() - interval '14 days' and f.uploader_id is distinct from ${me.id}
  and f.id not in (select document_id from document_uses where member_id = ${me.id}))`;

/** Which documents a list is to show: all, those in one language alone, or those for a reader of it. */
function shownIn(query: Sent, otherwise: Language): { asked: string; only: boolean; shown: Sql } {
  const asked = oneOfIn(query, 'lang', documentLanguages, otherwise);
  const only = textIn(query, 'mode', 10) === 'only';
  return { asked, only, shown: asked === 'all' ? sql`true` : isShownIn(sql`${asked}::text`, only) };
}

/** Folders as the app reads them (`DocumentFolder`), those with the newest documents first. */
export async function foldersFor({ db, me }: Pick<Call, 'db' | 'me'>, shown: Sql, id?: number): Promise<Row[]> {
  return db.rows(sql`
    select d.id, d.name, d.description, d.icon, d.color, d.is_global, d.owner_id = ${me.id} as is_mine, d.audience,
      d.show_in_pres, d.min_rank, d.updated_at, files.*
    from ${openFolders(me)} d, lateral (
      select count(*)::int as file_count, (count(*) filter (where ${isNewTo(me)}))::int as new_count,
        (array_agg(f.name order by f.created_at desc, f.id desc))[1] as last_file,
        (array_agg(f.kind order by f.created_at desc, f.id desc))[1] as last_type, max(f.created_at) as last_at
      from documents f where f.folder_id = d.id and ${shown}) files
    where ${id ? sql`d.id = ${id}` : sql`true`} and (file_count > 0
      -- Or nobody could fill it.
      or (d.owner_id = ${me.id} or ${me.role === 'super_admin'}) and not exists (select from documents where folder_id = d.id))
    order by coalesce(last_at, d.updated_at) desc, d.id desc`);
}

/** Documents as the app reads them (`DocumentFile`). `where` and `order` are about a document `f` in a folder `d`. */
export async function documentsFor(
  { db, me, site }: Pick<Call, 'db' | 'me' | 'site'>,
  where: Sql,
  order = sql`f.created_at desc, f.id desc`,
): Promise<Row[]> {
  const rows = await db.rows(sql`
    select f.id, f.folder_id, d.name as folder_name, f.name, f.path, f.kind as type, f.extension as ext, f.bytes, f.lang,
      f.is_missing, f.created_at, coalesce(u.full_name, '') as uploader_name, ${isNewTo(me)} as is_new,
      coalesce((select sum(views) from document_uses where document_id = f.id and member_id <> d.owner_id), 0)::int as view_count,
      s.link_key
    from documents f join ${openFolders(me)} d on d.id = f.folder_id left join members u on u.id = f.uploader_id
      left join files s on s.name = ${nameIn(sql`f.path`)}
    where ${where} order by ${order} limit 5000`);
  return rows.map(({ is_missing, path, link_key, ...row }) => ({
    ...row,
    ...(link_key
      ? {
          url: `${site}/api/v1/documents/download.php?id=${row.id}`,
          ticket: ticketFor({ path, link_key }, me.id),
          size: fileSizeText(row.bytes),
          mime_type: typeOf(row.name),
          available: is_missing ? 'missing' : 'ok',
        }
      : { url: path, ticket: '', size: '—', mime_type: '', available: 'external' }),
  }));
}

get('/v1/documents/list.php', async (call) => {
  const { db, me, query, language } = call;
  const { asked, only, shown } = shownIn(query, language);
  const type = oneOfIn(query, 'type', ['folders', 'recent', 'files', 'one']);
  if (type === 'folders') {
    const languages = await db.rows(sql`
      select f.lang, count(distinct f.folder_id)::int as folders from (
        select folder_id, unnest(case lang when 'all' then array['am', 'en', 'om', 'ti'] else array[lang] end) as lang
        from documents) f
      join ${openFolders(me)} d on d.id = f.folder_id group by f.lang`);
    const total = (await foldersFor(call, sql`true`)).length;
    return {
      success: true,
      data: { folders: await foldersFor(call, shown) },
      coverage: { total, ...Object.fromEntries(languages.map(({ lang, folders }) => [lang, { folders }])) },
      ranks: companyRanks.map(({ id, code, name }) => ({ level: id, code, name, name_am: '' })),
      can_manage: managesDocuments(me),
    };
  }
  if (type === 'recent') {
    const opened = sql`(
      select max(last_at) from document_uses where document_id = f.id and member_id = ${me.id} and views > 0)`;
    const files = await documentsFor(call, sql`${shown} and ${opened} is not null`, sql`${opened} desc`);
    return { success: true, data: { files: files.slice(0, 12) } };
  }
  if (type === 'one') {
    const { id } = await documentFor(db, me, idIn(query, 'id'));
    return { success: true, item: (await documentsFor(call, sql`f.id = ${id}`))[0] };
  }
  const folder = idIn(query, 'folder_id');
  if (folder) {
    const files = await documentsFor(call, sql`d.id = ${folder} and ${shown}`);
    const fallback = !only && asked !== 'all' && asked !== 'am' && files.some(({ lang }) => lang === 'am');
    return { success: true, fallback, data: { files } };
  }
  const search = textIn(query, 'search', 100).toLowerCase();
  const kind = textIn(query, 'kind', 10);
  return {
    success: true,
    data: {
      files: await documentsFor(
        call,
        sql`${shown} and strpos(lower(f.name || ' ' || d.name), ${search}) > 0 and ${kind} in ('', 'all', f.kind)`,
      ),
    },
  };
});
