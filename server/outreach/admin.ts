/*
 * Sets up two editing tables for the admin pages: script folders, and the scripts filed in them.
 * Names, descriptions, titles and contents are kept per language in side tables, so each query
 * picks one text for the language of the viewer. The folder query is shared: it lists the folders,
 * fills the category choice and names the folder beside each script, so a change to it shows in
 * all three.
 */
import { isLeader } from '../../common/leaders';
import { scriptFields } from '../../common/outreach/script';
import * as shared from '../../common/sharedWords';
import type { Language } from '../../common/words';
import { adminTable } from '../admin/tables';
import { words as common } from '../admin/words';
import { sql } from '../core/sql';
import { firstOf } from '../core/texts';

const words = {
  ...common,
  scriptFolders: { am: 'የስክሪፕት ምድቦች', en: 'Script categories', om: 'Ramaddii iskiriiptii', ti: 'ምድባት ስክሪፕት' },
  scripts: shared.scripts,
  content: {
    am: 'ጽሑፍ ({ስም} የተቀባዩ፣ {ስሜ} የላኪው ስም)',
    en: "Text ({name}: the recipient's name, {my name}: the sender's)",
    om: 'Barreeffama ({maqaa}: maqaa fudhataa, {maqaa koo}: maqaa nama ergu)',
    ti: 'ጽሑፍ ({ስም} ስም ተቐባሊ፣ {ስሜ} ስም ለኣኺ)',
  },
  uses: { am: 'ጥቅም ላይ የዋለው', en: 'Uses', om: 'Itti fayyadama', ti: 'ኣጠቓቕማ' },
};

/**
 * Gives every folder column plus a display name of icon and text. concat_ws skips nulls, so a
 * folder without texts still shows its icon. It has no order of its own: callers sort it, using
 * the place column that f.* carries along.
 */
const folders = (language: Language) => sql`
  select f.*, concat_ws(' ', f.icon, (
    select ${firstOf(sql`t.name`, language)} from sales_script_folder_texts t where t.folder_id = f.id)) as name
  from sales_script_folders f`;

adminTable('sales_script_folders', {
  title: words.scriptFolders,
  fields: {
    icon: { label: words.icon, type: 'text', longest: 16, required: true, initial: '💬' },
    color: { label: words.color, type: 'color', required: true, initial: '#D4AF37' },
    name: { label: words.name, type: 'text', required: true, eachLanguage: true },
    description: { label: words.description, type: 'long', longest: 1000, eachLanguage: true },
  },
  texts: { table: 'sales_script_folder_texts', of: 'folder_id' },
  columns: { name: true },
  rows: (language) => sql`${folders(language)} order by f.place, f.id`,
  ordered: true,
});

/** Super admins keep the organisation's, leaders their own: the same as in the app, where they share them with their team. */
adminTable('sales_scripts', {
  title: words.scripts,
  may: isLeader,
  owner: 'owner_id',
  fields: {
    folder_id: {
      label: words.category,
      type: 'choice',
      choices: (language) => sql`select id as value, name as label from (${folders(language)}) f order by place, id`,
    },
    title: { ...scriptFields.title, label: words.title, type: 'text', required: true, eachLanguage: true },
    content: { ...scriptFields.content, label: words.content, type: 'long', required: true, eachLanguage: true },
  },
  texts: { table: 'sales_script_texts', of: 'script_id' },
  columns: { title: true, folder: words.category, langs: words.languages, use_count: words.uses },
  // The left join keeps scripts that have no folder. The lateral query aggregates without
  // grouping, so it yields one row even for a script without texts, which stays listed. Languages
  // with empty content are left out: am and en filled but om empty gives "am · en". A super admin
  // is matched as null, and "is not distinct from" lets null equal null where "=" would find
  // nothing.
  rows: (language, me) => sql`
    select s.id, s.use_count, f.name as folder, words.*
    from sales_scripts s left join (${folders(language)}) f on f.id = s.folder_id, lateral (
      select ${firstOf(sql`t.title`, language)} as title,
        string_agg(t.language, ' · ' order by t.language) filter (where t.content <> '') as langs
      from sales_script_texts t where t.script_id = s.id) words
    where s.owner_id is not distinct from ${me.role === 'super_admin' ? null : me.id}::int order by f.place, f.id, s.id`,
});
