/*
 * Describes three tables of the admin pages to `adminTable`: the folders of videos, the videos
 * themselves and the items of the info center. Each description gives the fields of the form, the
 * table that holds the texts of each language and the query behind the list. The SQL of `folders`
 * is used for the list of folders, the choice of a folder in a video's form and the list of
 * videos, so a folder has the same name in all three.
 */
import { type InfoKind, infoFields } from '../../common/library/infoCenter';
import * as shared from '../../common/sharedWords';
import type { Language, Words } from '../../common/words';
import { adminTable } from '../admin/tables';
import { words as common } from '../admin/words';
import { sql } from '../core/sql';
import { byLanguage, firstOf } from '../core/texts';

const words = {
  ...common,
  videoFolders: { am: 'የቪድዮ ፎልደሮች', en: 'Video folders', om: 'Foolderii viidiyoo', ti: 'ፎልደራት ቪድዮ' },
  videos: shared.videos,
  infoCenter: { am: 'የመረጃ ማዕከል', en: 'Info center', om: 'Giddugala odeeffannoo', ti: 'ማእከል ሓበሬታ' },
  kind: shared.type,
  branch: { am: 'ቅርንጫፍ', en: 'Branch', om: 'Damee', ti: 'ጨንፈር' },
  support: shared.support,
  link: { am: 'ጠቃሚ ሊንክ', en: 'Useful link', om: 'Liinkii barbaachisaa', ti: 'ጠቓሚ ሊንክ' },
  phone: shared.phoneNumber,
  email: shared.email,
  url: shared.link,
  map: { am: 'የካርታ ሊንክ', en: 'Map link', om: 'Liinkii kaartaa', ti: 'ሊንክ ካርታ' },
  address: {
    am: 'አድራሻ ወይም መግለጫ',
    en: 'Address or description',
    om: 'Teessoo yookaan ibsa',
    ti: 'ኣድራሻ ወይ መግለጺ',
  },
  hours: shared.workingHours,
};

/**
 * `concat_ws` skips null, so a folder without any text still shows its icon. There is no order in
 * here, as each query around it sorts for itself.
 */
const folders = (language: Language) => sql`
  select f.*, concat_ws(' ', f.icon, (
    select ${firstOf(sql`t.name`, language)} from video_folder_texts t where t.folder_id = f.id)) as name
  from video_folders f`;

adminTable('video_folders', {
  title: words.videoFolders,
  fields: {
    icon: { label: words.icon, type: 'text', longest: 16, required: true, initial: '🎬' },
    color: { label: words.color, type: 'color', required: true, initial: '#D4AF37' },
    name: { label: words.name, type: 'text', required: true, eachLanguage: true },
  },
  texts: { table: 'video_folder_texts', of: 'folder_id' },
  columns: { name: true, videos: words.videos },
  rows: (language) => sql`
    select f.*, (select count(*) from videos where folder_id = f.id) as videos
    from (${folders(language)}) f order by place, id`,
  ordered: true,
});

adminTable('videos', {
  title: words.videos,
  fields: {
    folder_id: {
      label: words.folder,
      type: 'choice',
      // Sorted as the list of folders is, so the choice follows the order set there.
      choices: (language) => sql`select id as value, name as label from (${folders(language)}) f order by place, id`,
    },
    title: { label: words.title, type: 'text', required: true, eachLanguage: true },
    category: { label: words.category, type: 'text', eachLanguage: true },
    url: {
      label: words.video,
      type: 'file',
      kinds: ['video'],
      megabytes: 1024,
      orLink: true,
      required: true,
      eachLanguage: true,
    },
    duration: { label: words.duration, type: 'text', longest: 20, eachLanguage: true },
  },
  texts: { table: 'video_texts', of: 'video_id' },
  columns: { title: true, folder: words.folder, films: words.languages },
  // The lateral query aggregates without grouping and so gives one row even for a video without
  // texts, which therefore stays in the list. `films` names the languages with an address: filled
  // in for `en` and `am` but empty for `om`, it reads "am · en". False sorts before true, so
  // videos without a folder come first.
  rows: (language) => sql`
    select v.id, f.name as folder, words.*
    from videos v left join (${folders(language)}) f on f.id = v.folder_id, lateral (
      select ${firstOf(sql`t.title`, language)} as title,
        string_agg(t.language, ' · ' order by t.language) filter (where t.url <> '') as films
      from video_texts t where t.video_id = v.id) words
    order by v.folder_id is not null, f.place, f.id, v.place, v.id`,
  ordered: 'folder_id',
});

/**
 * The type asks for a word for every `InfoKind`, so a kind added there does not compile until it
 * has one here.
 */
const kinds: Record<InfoKind, Words> = { branch: words.branch, support: words.support, link: words.link };

/** What is for everybody; leaders see to their team's in the app. */
adminTable('info_items', {
  title: words.infoCenter,
  fields: {
    kind: { label: words.kind, type: 'choice', choices: kinds, required: true },
    phone: { ...infoFields.phone, label: words.phone, type: 'text' },
    email: { ...infoFields.email, label: words.email, type: 'text' },
    url: { label: words.url, type: 'link' },
    map_url: { label: words.map, type: 'link' },
    title: { ...infoFields.title, label: words.title, type: 'text', required: true, eachLanguage: true },
    subtitle: { ...infoFields.subtitle, label: words.address, type: 'long', eachLanguage: true },
    hours: { ...infoFields.hours, label: words.hours, type: 'text', eachLanguage: true },
  },
  texts: { table: 'info_item_texts', of: 'item_id' },
  columns: { kind: true, title: true, phone: true },
  // Items with an owner stay out. The title is the first that is not empty in the order of
  // `byLanguage`. Branches come first, then support, then links; a kind that is not in the array
  // would get null and sort last.
  rows: (language) => sql`
    select i.*, (
      select t.title from info_item_texts t where t.item_id = i.id and t.title <> '' order by ${byLanguage(language)} limit 1)
      as title
    from info_items i where i.owner_id is null order by array_position(array['branch', 'support', 'link'], i.kind), i.id`,
});
