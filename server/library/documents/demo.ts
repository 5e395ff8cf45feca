/*
 * Fills the document library with sample folders and files, then with views and downloads of them.
 * The list says who owns each folder, whom it is for and which project files go in. One demoData
 * callback inserts a folder, puts each of its files into private storage and inserts a row with
 * what the storage returns. The uses come last, because they are worked out in SQL from the stored
 * documents and members.
 */
import { readFile } from 'node:fs/promises';
import { resolve } from 'node:path';
import { documentKindKey } from '../../../common/fileExtensions';
import { demoData } from '../../core/demo';
import { putPrivate } from '../../core/privateFiles';
import { sql } from '../../core/sql';
import { documentOwner, isOpenTo } from './folders';

interface DemoFolder {
  /**
   * The handle of the member who owns the folder and is also stored as the uploader of its files.
   */
  by: string;
  name: string;
  description?: string;
  icon: string;
  color: string;
  audience: 'all' | 'trainee' | 'ibo' | 'leader';
  is_global?: boolean;
  /**
   * None of the folders below sets this, so all are stored with 0.
   */
  min_rank?: number;
  show_in_pres?: boolean;
  /** Name, language, how many days ago, and the file of this project. */
  files: [name: string, lang: string, ago: number, from: string][];
}

/**
 * Both folders are relative to where the process runs, because the paths built from them go
 * through resolve.
 */
const media = 'server/library/documents/media';
const pictures = 'server/home/pictures';
/**
 * One project file may appear under several names: the Amharic guide is in two folders, and each
 * entry makes its own call to putPrivate and its own row.
 */
const folders: DemoFolder[] = [
  {
    by: 'leader',
    name: 'የመጀመሪያ ቀናት · First days',
    description: 'ለአዲስ አባላት በአራት ቋንቋ',
    icon: '🚀',
    color: '#10B981',
    audience: 'all',
    files: [
      ['የመጀመሪያ 30 ቀናት.pdf', 'am', 40, `${media}/first-30-days-am.pdf`],
      ['Your first 30 days.pdf', 'en', 39, `${media}/first-30-days-en.pdf`],
      ['Guyyoota 30 jalqabaa.pdf', 'om', 39, `${media}/first-30-days-om.pdf`],
      ['ናይ መጀመርታ 30 መዓልታት.pdf', 'ti', 38, `${media}/first-30-days-ti.pdf`],
      ['Tarree torbanii.txt', 'om', 6, `${media}/checklist-om.txt`],
    ],
  },
  {
    by: 'leader',
    name: 'የIBO መሣሪያዎች',
    description: 'ለክትትልና ለዕለት ስራ',
    icon: '💼',
    color: '#3B82F6',
    audience: 'ibo',
    files: [
      ['የክትትል መመሪያ.docx', 'am', 12, `${media}/follow-up.docx`],
      ['የሳምንት ስራ መዝገብ.xlsx', 'am', 3, `${media}/week.xlsx`],
    ],
  },
  {
    by: 'leader',
    name: 'የአመራር ቀን',
    icon: '🎬',
    color: '#F97316',
    audience: 'all',
    show_in_pres: true,
    files: [
      ['የአመራር ቀን.mp4', 'all', 5, `${media}/leaders-day.mp4`],
      ['የጠዋት ዜማ.mp3', 'all', 20, `${media}/morning.mp3`],
      ['ስልጠና.webp', 'all', 5, `${pictures}/training.webp`],
      ['ቡድናችን.webp', 'all', 4, `${pictures}/team.webp`],
      ['አሸናፊዎች.webp', 'all', 2, `${pictures}/winner.webp`],
    ],
  },
  {
    by: 'admin',
    name: 'እንኳን ደህና መጡ',
    description: 'ለአዲስ አባላት በሙሉ',
    icon: '👋',
    color: '#10B981',
    audience: 'all',
    is_global: true,
    files: [
      ['የአዲስ አባል መመሪያ.pdf', 'am', 60, `${media}/first-30-days-am.pdf`],
      ['New member guide.pdf', 'en', 60, `${media}/first-30-days-en.pdf`],
      ['Qajeelfama miseensa haaraa.pdf', 'om', 60, `${media}/first-30-days-om.pdf`],
      ['መምርሒ ሓድሽ ኣባል.pdf', 'ti', 60, `${media}/first-30-days-ti.pdf`],
    ],
  },
  {
    by: 'admin',
    name: 'ዋና የስልጠና ሰነዶች',
    description: 'የድርጅቱ ቤተ መጻሕፍት',
    icon: '🎓',
    color: '#7C3AED',
    audience: 'ibo',
    is_global: true,
    files: [
      ['የሳምንቱ እቅድ.xlsx', 'am', 30, `${media}/week.xlsx`],
      ['ዝግጅቱ.webp', 'all', 30, `${pictures}/event.webp`],
    ],
  },
  {
    by: 'admin',
    name: 'ለሊደሮች ብቻ',
    icon: '👑',
    color: '#D4AF37',
    audience: 'leader',
    is_global: true,
    files: [['የቡድን መከታተያ.xlsx', 'am', 8, `${media}/week.xlsx`]],
  },
  {
    by: 'leader2',
    name: 'Garee koo',
    description: 'Qajeelfama garee keenyaa',
    icon: '📚',
    color: '#0EA5E9',
    audience: 'all',
    files: [
      ['Guyyoota 30 jalqabaa.pdf', 'om', 15, `${media}/first-30-days-om.pdf`],
      ['Tarree torbanii.txt', 'om', 1, `${media}/checklist-om.txt`],
    ],
  },
];

// The closing statement picks a member and document when (m.id * 3 + f.id * 7) % 5 is below 2.
// Member 5 and document 3 give 36 % 5 = 1, so they are in, with 1 + 8 % 3 = 3 views, 15 % 2 = 1
// download and a time 8 hours after the document was added. Times still to come are left out: 30
// hours after a file added yesterday is not stored. The day is that of Addis Ababa, so 22:00 UTC
// counts for the next day.
demoData(31, async (db) => {
  // `files` is taken out because it goes into another table; `folder` keeps the columns of the
  // folder itself.
  for (const { by, files, ...folder } of folders) {
    const owner = await db.row(sql`select id from members where handle = ${by}`);
    const { description = '', is_global = false, min_rank = 0, show_in_pres = false } = folder;
    // The date of change is set 60 days back, as old as the oldest files in the list, so the
    // folders don't all look changed today.
    const stored = await db.row(sql`
      insert into document_folders (owner_id, name, description, icon, color, is_global, audience, show_in_pres, min_rank,
        updated_at)
      values (${owner?.id}, ${folder.name}, ${description}, ${folder.icon}, ${folder.color}, ${is_global}, ${folder.audience},
        ${show_in_pres}, ${min_rank}, now() - interval '60 days') returning id`);
    // Runs after the folder's insert, whose id the document rows need.
    for (const [name, lang, ago, from] of files) {
      // Read and stored one after another; a project file that is missing makes readFile throw and
      // ends the filling there.
      const file = await putPrivate(db, documentOwner, owner?.id, name, await readFile(resolve(from)));
      // Path, extension and size come from the stored file, not from the list, and the kind
      // follows from the extension. An `ago` of 40 puts created_at 40 days back, which the times
      // of use below build on.
      await db.rows(sql`
        insert into documents (folder_id, uploader_id, name, path, extension, kind, bytes, lang, created_at)
        values (${stored?.id}, ${owner?.id}, ${name}, ${file.path}, ${file.extension}, ${documentKindKey(file.extension)},
          ${file.size}, ${lang}, now() - ${ago}::int * interval '1 day')`);
    }
  }
  // Some have looked already: the members of each team, by chance but always the same.
  await db.rows(sql`
    insert into document_uses (member_id, document_id, day, views, downloads, last_at)
    select m.id, f.id, (at at time zone 'Africa/Addis_Ababa')::date, 1 + (m.id + f.id) % 3, (m.id * f.id) % 2, at
    from documents f join document_folders d on d.id = f.folder_id join members m on d.owner_id = any(m.upline),
      lateral (select f.created_at + (m.id + f.id) % 40 * interval '1 hour' as at) seen
    where (m.id * 3 + f.id * 7) % 5 < 2 and at < now() and ${isOpenTo}`);
});
