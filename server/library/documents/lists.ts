/*
 * Answers the app's requests for folders and documents, in the form that the `type` of the request
 * picks. The handlers turn the query into SQL conditions and pass them to `foldersFor` or
 * `documentsFor`, which do the reading. Both read through `openFolders`, so a condition can narrow
 * what a member sees but not widen it. `documentsFor` also replaces the stored path of a private
 * file by an address and a ticket made for the caller.
 */
import { namesOf } from '../../../common/fields';
import { fileSizeText } from '../../../common/fileNames';
import { isLeader } from '../../../common/leaders';
import {
  documentFields,
  documentLanguages,
  folderFields,
  type ListedDocument,
  type ListedFolder,
} from '../../../common/library/document';
import { companyRanks } from '../../../common/network/companyRanks';
import type { Language } from '../../../common/words';
import { idIn, oneOfIn, pageIn, type Sent, textIn } from '../../core/fields';
import { typeOf } from '../../core/fileKinds';
import { type Call, get, type Me } from '../../core/http';
import { nameIn, ticketFor } from '../../core/privateFiles';
import { hasText } from '../../core/search';
import { ownColumns, type Sql, selected, sql } from '../../core/sql';
import { documentFor, isShownIn, openFolders } from './folders';

/** SQL that is true for a document `f` that is new to this member. */
const isNewTo = (me: Me) => sql`(
  f.created_at > now() - interval '14 days' and f.uploader_id is distinct from ${me.id}
  and f.id not in (select document_id from document_uses where member_id = ${me.id}))`;

/** Which documents a list is to show: all, those in one language alone, or those for a reader of it. */
function shownIn(query: Sent, otherwise: Language): { asked: string; only: boolean; shown: Sql } {
  // Without `lang` the caller's own language counts. With `all` there is no condition, and `mode`
  // makes no difference to what is shown.
  const asked = oneOfIn(query, 'lang', documentLanguages, otherwise);
  const only = textIn(query, 'mode', 10) === 'only';
  // For `en`, a folder without English documents shows its Amharic ones; with `mode=only` it shows
  // just those marked `en` or `all`.
  return { asked, only, shown: asked === 'all' ? sql`true` : isShownIn(sql`${asked}::text`, only) };
}

/** Folders as the app reads them, those with the newest documents first. */
export async function foldersFor(
  { db, me }: Pick<Call, 'db' | 'me'>,
  shown: Sql,
  id?: number,
): Promise<ListedFolder[]> {
  // The figures of a folder cover only the documents that pass `shown`. A folder with two Amharic
  // documents, asked for in English only, counts 0 and is left out even for its owner, since it
  // isn't really empty. The name and the kind of the last document are sorted alike, by time and
  // then id, so that both are of the same one. A folder without any takes its place by its own
  // last change.
  return db.rows<ListedFolder>(sql`
    select ${selected<ListedFolder>({
      ...ownColumns('d', ['id', ...namesOf(folderFields), 'updated_at']),
      ...ownColumns('files', ['file_count', 'new_count', 'last_file', 'last_type', 'last_at']),
      is_mine: sql`d.owner_id = ${me.id}`,
    })}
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

/**
 * The three fields here serve `documentsFor` alone and are taken out before the answer. Those
 * omitted are worked out there from the row.
 */
interface StoredDocument extends Omit<ListedDocument, 'url' | 'ticket' | 'size' | 'mime_type' | 'available'> {
  path: string;
  is_missing: boolean;
  link_key: string | null;
}

/** Documents as the app reads them. `where` and `order` are about a document `f` in a folder `d`. */
export async function documentsFor(
  { db, me, site }: Pick<Call, 'db' | 'me' | 'site'>,
  where: Sql,
  { order = sql`f.created_at desc, f.id desc`, page = sql`` } = {},
): Promise<ListedDocument[]> {
  // The owner's own views are not counted. `link_key` is null if no stored file belongs to the
  // path, and this is how pages of other sites are told apart below.
  const fields = selected<StoredDocument>({
    ...ownColumns('f', ['id', ...namesOf(documentFields), 'bytes', 'created_at', 'path', 'is_missing']),
    folder_name: sql`d.name`,
    type: sql`f.kind`,
    ext: sql`f.extension`,
    is_new: isNewTo(me),
    uploader_name: sql`coalesce((select full_name from members where id = f.uploader_id), '')`,
    view_count: sql`
      coalesce((select sum(views) from document_uses where document_id = f.id and member_id <> d.owner_id), 0)::int`,
    link_key: sql`(select link_key from files where name = ${nameIn(sql`f.path`)})`,
  });
  // The join drops whatever lies in a folder closed to this member, so callers need not check
  // access in `where`.
  const rows = await db.rows<StoredDocument>(sql`
    select ${fields} from documents f join ${openFolders(me)} d on d.id = f.folder_id
    where ${where} order by ${order} ${page}`);
  // The ticket is made for this member, so these rows must not be handed to another one. Without a
  // link key the path itself is the address, and there is neither ticket nor size.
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

/** The folders, with how many there are in each language. */
async function listFolders(call: Call) {
  const { db, me, query, language } = call;
  // A document for all languages counts for each of the four, but a folder just once per language:
  // one `all` and two `am` documents add one folder to am, en, om and ti. A language without
  // documents is missing from the result.
  const languages = await db.rows(sql`
    select f.lang, count(distinct f.folder_id)::int as folders from (
      select folder_id, unnest(case lang when 'all' then array['am', 'en', 'om', 'ti'] else array[lang] end) as lang
      from documents) f
    join ${openFolders(me)} d on d.id = f.folder_id group by f.lang`);
  // Counted without regard to language. It takes in the caller's own empty folders, so it can be
  // higher than the figure of any language.
  const { length: total } = await foldersFor(call, sql`true`);
  return {
    success: true,
    data: { folders: await foldersFor(call, shownIn(query, language).shown) },
    coverage: { total, ...Object.fromEntries(languages.map(({ lang, folders }) => [lang, { folders }])) },
    ranks: companyRanks.map(({ id, code, name }) => ({ level: id, code, name, name_am: '' })),
    can_manage: isLeader(me),
  };
}

/** What the caller has opened last. */
async function listRecent(call: Call) {
  const { me, query, language } = call;
  // Null for a document never opened, which the condition leaves out; the same expression sorts
  // the list. Downloads alone don't count as opening, but one on a day with a view renews the
  // time, as both share that day's row.
  const opened = sql`(
    select max(last_at) from document_uses where document_id = f.id and member_id = ${me.id} and views > 0)`;
  const where = sql`${shownIn(query, language).shown} and ${opened} is not null`;
  const files = await documentsFor(call, where, { order: sql`${opened} desc`, page: sql`limit 12` });
  return { success: true, data: { files } };
}

/** The documents of a folder, or what is found in all of them; in parts, if there are many. */
async function listFiles(call: Call) {
  const { db, me, query, language } = call;
  const { asked, only, shown } = shownIn(query, language);
  const search = textIn(query, 'search', 100);
  const kind = textIn(query, 'kind', 10);
  // The search looks at the folder's name too, so the name of a folder finds everything in it. The
  // order ends with the id, which keeps pages apart when documents have the same time.
  const where = sql`
    ${shown} and ${'folder_id' in query ? sql`d.id = ${idIn(query, 'folder_id')}` : sql`true`}
    and ${kind} in ('', 'all', f.kind) and ${hasText(sql`f.name || ' ' || d.name`, search)}`;
  const files = await documentsFor(call, where, { page: pageIn(query, 5000, 5000) });
  // Of the whole list, whatever this part of it holds.
  const amharic = sql`
    select from documents f join ${openFolders(me)} d on d.id = f.folder_id where ${where} and f.lang = 'am' limit 1`;
  // Amharic documents can only stand in for others inside one folder, and if the reader asked for
  // another language and allows it. Otherwise the extra query is spared.
  const mayLack = 'folder_id' in query && !only && !['all', 'am'].includes(asked);
  // An Amharic document passes `where` here only if the folder has none in the language asked for,
  // so finding one is proof of the fallback.
  const fallback = mayLack && !!(await db.row(amharic));
  return { success: true, fallback, data: { files } };
}

async function listOne(call: Call) {
  // Refuses with 404 first, so the list after it has its one row. Language plays no part: a link
  // leads to the document in any case.
  const { id } = await documentFor(call.db, call.me, idIn(call.query, 'id'));
  return { success: true, item: (await documentsFor(call, sql`f.id = ${id}`))[0] };
}

/** With all its documents, whatever their language. */
async function listFolder(call: Call) {
  // For a folder that the caller can't see there is no refusal, just an answer without `item`.
  return { success: true, item: (await foldersFor(call, sql`true`, idIn(call.query, 'id')))[0] };
}

const lists = { folder: listFolder, folders: listFolders, recent: listRecent, files: listFiles, one: listOne };
// The keys of `lists` are also the values allowed for `type`, so a new list needs an entry there
// and nothing here.
get('/v1/documents/list.php', (call) => lists[oneOfIn(call.query, 'type', lists)](call));
