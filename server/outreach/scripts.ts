/*
 * Serves the library of sales scripts: it lists what a member may see, and lets them save, delete
 * and count the use of scripts. Reading and counting share the condition isFor, while saving and
 * deleting ask for the owner alone, so a shared script can be used by others but changed only by
 * its writer. isFor refers to the alias s, so a query that uses it must name sales_scripts that
 * way. Texts lie in a table of their own, one row for each language, and a script without a titled
 * text does not appear in the list.
 */
import { isLeader } from '../../common/leaders';
import { type SalesScript, type SalesScriptFolder, scriptFields } from '../../common/outreach/script';
import * as shared from '../../common/sharedWords';
import { changesOn } from '../core/changes';
import { idIn, recordIn, wrongField } from '../core/fields';
import { type Call, get, type Me, post, Refusal } from '../core/http';
import { notYours } from '../core/members';
import { bounded, putInto, type Sql, sql } from '../core/sql';
import { byLanguage, firstOf } from '../core/texts';

/**
 * The text for gone covers both a missing script and somebody else's, so the answer does not tell
 * which it is.
 */
const refusals = {
  noTitle: shared.enterTitle,
  noContent: { am: 'ጽሑፉን ያስገቡ', en: 'Enter the text', om: 'Barreeffama galchi', ti: 'ነቲ ጽሑፍ ኣእትዉ' },
  gone: {
    am: 'ይህ ስክሪፕት የለም፣ ወይም የእርስዎ አይደለም።',
    en: 'This script is no longer there, or it is not yours.',
    om: 'Iskiriiptiin kun hin jiru, yookaan kan kee miti.',
    ti: 'እዚ ስክሪፕት የለን፣ ወይ ናትኩም ኣይኮነን።',
  },
};

/** SQL that is true for the scripts that this member has: the organisation's, their own, and what active leaders above share. */
const isFor = (me: Me): Sql => sql`(
  s.owner_id is null or s.owner_id = ${me.id} or s.is_global and exists (
    select from members o where o.id = s.owner_id
      and (o.role = 'super_admin'
        or o.status <> 'blocked' and o.id = any((select upline from members where id = ${me.id})::int[]))))`;

get('/v1/library/scripts.php', async ({ db, me, language }) => {
  // The lateral part picks one text for each script, the first in the order for this language that
  // has a title. The left join keeps scripts without a folder, and their empty place sorts them
  // last. "is not distinct from" gives false, not null, for the organisation's scripts, which have
  // no owner.
  const scripts = await db.rows<SalesScript>(
    bounded(sql`
      select s.id, s.folder_id, s.use_count, words.*, s.owner_id is not distinct from ${me.id} as is_mine,
        s.owner_id is null or s.is_global as is_global
      from sales_scripts s left join sales_script_folders f on f.id = s.folder_id, lateral (
        select t.title, t.content from sales_script_texts t
        where t.script_id = s.id and t.title <> '' order by ${byLanguage(language)} limit 1) words
      where ${isFor(me)} order by f.place, f.id, s.id`),
  );
  const folders = await db.rows<Omit<SalesScriptFolder, 'count'>>(sql`
    select f.id, f.icon, f.color, words.* from sales_script_folders f, lateral (
      select ${firstOf(sql`t.name`, language)} as name, ${firstOf(sql`t.description`, language)} as description
      from sales_script_folder_texts t where t.folder_id = f.id) words
    order by f.place, f.id`);
  // Counts come from the scripts that this member got, not from the whole table. With two visible
  // scripts in folder 3 and one in no folder, folder 3 shows 2 although the list holds three. A
  // folder without visible scripts stays, with 0.
  return {
    success: true,
    scripts,
    folders: folders.map(
      (folder): SalesScriptFolder => ({
        ...folder,
        count: scripts.filter((script) => script.folder_id === folder.id).length,
      }),
    ),
    can_global: isLeader(me),
  };
});

/**
 * Makes a script when the id is 0 and otherwise changes the member's own. The lookup also locks
 * the script's row, so that two saves of it in open transactions wait for each other.
 */
async function saveScript({ db, me, body, language }: Call) {
  const id = idIn(body, 'id');
  // As the member reads it: under /admin/ leaders write theirs in other languages, too.
  const before = await db.row<SalesScript & { language: string }>(sql`
    select s.*, words.* from sales_scripts s, lateral (
      select t.language, t.title, t.content from sales_script_texts t
      where t.script_id = s.id and t.title <> '' order by ${byLanguage(language)} limit 1) words
    where s.id = ${id} and owner_id = ${me.id} for update of s`);
  // An id of 0 finds no row either, but means a new script, so only a real id is refused.
  if (id && !before) throw new Refusal(404, refusals.gone);
  // changesOn gets a copy, because before is still needed below as it was: for the sharing that
  // was already there and for the language to update.
  const { title, content, folder_id, is_global } = recordIn(
    before ? changesOn({ ...before }, body, scriptFields) : body,
    scriptFields,
    before,
  );
  // An empty title must not be stored: the queries here skip such texts, so the script would
  // vanish from its writer's own list.
  if (!title) throw wrongField('title', refusals.noTitle);
  if (!content) throw wrongField('content', refusals.noContent);
  // Only turning the sharing on needs a leader. A script that is already shared can still be saved
  // by a writer who is no longer one; a new one sent with is_global true by a trainee gets 403.
  if (is_global && !before?.is_global && !isLeader(me)) throw new Refusal(403, notYours);
  // A folder may have been removed meanwhile: the script is then in none.
  const folder = sql`(select id from sales_script_folders where id = ${folder_id})`;
  // Folder 0 matches no folder, so the subquery gives null. This has to run before the text is
  // written, because a new text needs the id that comes back.
  const script = await db.row(putInto('sales_scripts', id, { owner_id: me.id }, { folder_id: folder, is_global }));
  // Updates the language that was read, not the one asked for: a script with only an Oromo text,
  // opened in Tigrinya, keeps its single Oromo row. The insert names no columns, so its values
  // must follow the order of the table's columns.
  await db.rows(
    before
      ? sql`update sales_script_texts set title = ${title}, content = ${content}
          where script_id = ${id} and language = ${before.language}`
      : sql`insert into sales_script_texts values (${script?.id}, ${language}, ${title}, ${content})`,
  );
  return { success: true, id: script?.id };
}
post('/v1/library/scripts.php?action=save', saveScript, { makes: { id: ({ id }) => id } });

post('/v1/library/scripts.php?action=delete', async ({ db, me, body }) => {
  // Checks the owner and deletes in one statement; no row comes back if nothing matched. The
  // organisation's scripts have a null owner, which equals nobody's id, so they cannot be deleted
  // here.
  const gone = await db.row(sql`
    delete from sales_scripts where id = ${idIn(body, 'id')} and owner_id = ${me.id} returning id`);
  if (!gone) throw new Refusal(404, refusals.gone);
  return { success: true };
});

/** The app says so when a script was copied or sent. */
post('/v1/library/scripts.php?action=use', async ({ db, me, body }) => {
  // Adding in the database itself keeps both counts when two members use a script at once. A
  // script that the member cannot see matches no row, and the answer is still a success.
  await db.rows(sql`
    update sales_scripts s set use_count = use_count + 1 where id = ${idIn(body, 'id')} and ${isFor(me)}`);
  return { success: true };
});
