/*
 * Sets up two tables of the admin pages, one for academy modules and one for their lessons. The
 * first lists modules without an owner; the second also reaches modules owned by members, as far
 * as mayChange lets the reader. Each table takes its list and its module choices from a shared
 * query, so what can be picked and what is shown follow the same condition. Titles are read from
 * separate text tables, where firstOf picks one for the reader's language.
 */
import { courseFields, lessonFields } from '../../common/academy/course';
import { isLeader } from '../../common/leaders';
import { companyRanks } from '../../common/network/companyRanks';
import * as shared from '../../common/sharedWords';
import { say } from '../../common/words';
import { adminTable } from '../admin/tables';
import { words as common } from '../admin/words';
import type { Upload } from '../core/call';
import { wrongField } from '../core/fields';
import type { Call, Me } from '../core/http';
import { html } from '../core/sitePage';
import { sql } from '../core/sql';
import { firstOf } from '../core/texts';
import { beginOwn, mayChange } from './journey';
import { academyFiles, learnersOf } from './manage';

/**
 * common is spread first, so a key given again below wins over the general word. The {n} in
 * learners is filled in by details of the lessons table.
 */
const words = {
  ...common,
  modules: { am: 'ሞጁሎች', en: 'Modules', om: 'Moojuloota', ti: 'ሞጁላት' },
  module: { am: 'ሞጁል', en: 'Module', om: 'Moojulii', ti: 'ሞጁል' },
  lessons: { am: 'ትምህርቶች', en: 'Lessons', om: 'Barnootawwan', ti: 'ትምህርትታት' },
  subtitle: { am: 'ንዑስ ርዕስ', en: 'Second line', om: 'Mata duree xiqqaa', ti: 'ንኡስ ኣርእስቲ' },
  picture: { am: 'ፎቶ', en: 'Picture', om: 'Suuraa', ti: 'ስእሊ' },
  pace: { am: 'ትምህርቶቹ የሚከፈቱት', en: 'Lessons open', om: 'Barnoonni kan banamu', ti: 'ትምህርትታት ዝኽፈቱ' },
  inOrder: { am: 'በቅደም ተከተል', en: 'One after the other', om: 'Tartiibaan', ti: 'ብቕደም ሰዓብ' },
  daily: { am: 'በቀን አንድ', en: 'One a day', om: 'Guyyaatti tokko', ti: 'ኣብ መዓልቲ ሓደ' },
  first: { am: 'አስቀድሞ መጠናቀቅ ያለበት', en: 'To be finished first', om: 'Dura kan xumuramu', ti: 'ቅድሚኡ ክውዳእ ዘለዎ' },
  circle: {
    am: 'እነዚህ ሞጁሎች እርስ በርስ ይጠባበቃሉ፤ ሁለቱም አይከፈቱም።',
    en: 'These modules would wait for each other, and never open.',
    om: 'Moojuloonni kun wal eegu; lamaanuu hin banaman.',
    ti: 'እዞም ሞጁላት ንሓድሕዶም ይጽበዩ፤ ክልቲኦም ኣይክፈቱን።',
  },
  forAll: {
    am: 'ለሁሉም ክፍት፣ የአካዳሚ ፈቃድ ለሌላቸው ቡድኖችም',
    en: 'Open to everybody, also to teams without access to the academy',
    om: 'Hundaaf banaa, gareewwan hayyama akkaadaamii hin qabneefis',
    ti: 'ንኹሉ ክፉት፣ ነተን ፍቓድ ኣካዳሚ ዘይብለን ጉጅለታት እውን',
  },
  toTheEnd: {
    am: 'እስከ መጨረሻው መታየት አለበት',
    en: 'Has to be watched to the end',
    om: 'Hanga dhumaatti ilaalamuu qaba',
    ti: 'ክሳብ መወዳእታ ክርአ ኣለዎ',
  },
  learners: {
    am: '{n} ሰው ጀምሮታል። ትምህርቱ ከጠፋ እዚህ የሰሩትም ይጠፋል።',
    en: '{n} have begun it. If you delete it, what they have done here is lost too.',
    om: 'Namoota {n}tu jalqabe. Yoo haqxe, wanti asitti hojjetanis ni bada.',
    ti: '{n} ሰብ ጀሚሮምዎ። እንተ ደምሲስኩምዎ፣ ኣብዚ ዝሰርሕዎ እውን ይጠፍእ።',
  },
  audio: shared.audio,
  notes: shared.lessonNotes,
  attachment: shared.attachment,
};

const keep = ({ db, me }: Call, upload: Upload) => academyFiles.keep(db, me.id, upload);

/** The organisation's own academy, with its titles in the reader's language. */
const mainModules = (language: Call['language']) => sql`
  select m.*, concat_ws(' ', m.icon, (
    select ${firstOf(sql`t.title`, language)} from academy_module_texts t where t.module_id = m.id)) as title
  from academy_modules m where m.owner_id is null`;

/**
 * Offered as what has to be finished first. Since it draws on mainModules, a module owned by a
 * member is not among the choices.
 */
const modules = (language: Call['language']) => sql`
  select id as value, title as label from (${mainModules(language)}) m order by place, id`;

/** All whose lessons this member keeps: a leader their own, super admins those of each leader too, under the leader's name. */
const modulesToFill = (language: Call['language'], me: Me) => sql`
  select m.id, m.place, m.owner_id, concat_ws(' ', m.icon, (
    select ${firstOf(sql`t.title`, language)} from academy_module_texts t where t.module_id = m.id
  ), '· ' || (select full_name from members where id = m.owner_id)) as title
  from academy_modules m where ${mayChange(me)}`;
/**
 * False sorts before true, so modules without an owner come first, then those of each owner
 * together. A member's module is labelled like "🎓 Selling · Full Name"; without an owner, '· '
 * joined to null is null, and concat_ws leaves it out.
 */
const modulesToChoose = (language: Call['language'], me: Me) => sql`
  select id as value, title as label from (${modulesToFill(language, me)}) m order by owner_id is not null, owner_id, place, id`;

// Fields marked eachLanguage belong to the table named under texts, whose module_id points back to
// the module. min_rank and prereq_id are not required, so both may stay empty.
adminTable('academy_modules', {
  title: words.modules,
  fields: {
    icon: { label: words.icon, type: 'text', longest: 16, required: true, initial: '🎓' },
    color: { label: words.color, type: 'color', required: true, initial: '#D4AF37' },
    unlock_mode: {
      label: words.pace,
      type: 'choice',
      choices: { order: words.inOrder, daily: words.daily },
      required: true,
      initial: 'order',
    },
    min_rank: {
      label: words.rank,
      type: 'choice',
      choices: Object.fromEntries(companyRanks.map(({ code, name }) => [code, `${code} · ${name}`])),
    },
    prereq_id: { label: words.first, type: 'choice', choices: modules },
    is_for_all: { label: words.forAll, type: 'flag' },
    cover_url: { label: words.picture, type: 'file', kinds: ['image'], megabytes: 20 },
    title: { label: words.title, type: 'text', required: true, eachLanguage: true },
    subtitle: { label: words.subtitle, type: 'text', eachLanguage: true },
    description: { ...courseFields.description, label: words.description, type: 'long', eachLanguage: true },
  },
  texts: { table: 'academy_module_texts', of: 'module_id' },
  columns: { title: words.title, lessons: words.lessons, unlock_mode: true, min_rank: true },
  // The lessons are counted in a subquery and not by a join, so a module without lessons stays in
  // the list, with 0.
  rows: (language) => sql`
    select m.*, (select count(*) from academy_lessons where module_id = m.id) as lessons
    from (${mainModules(language)}) m order by place, id`,
  ordered: 'owner_id',
  keep,
  // Refuses a prerequisite that would close a loop. Say 3 waits for 2 and 2 waits for 1: saving 1
  // with prereq_id 3 walks 3, 2, 1, meets the module being saved and fails. A module that names
  // itself is met at the first step. Without a prerequisite the walk has no row to start from, and
  // nothing is refused.
  async check({ db }, id, { prereq_id }) {
    // union drops rows already seen, so the walk ends even if stored modules form a loop; union
    // all would go round forever. The last select names no columns, because a row being there is
    // the whole answer.
    const circle = await db.row(sql`
      with recursive before as (
        select id, prereq_id from academy_modules where id = ${prereq_id}::int
        union select m.id, m.prereq_id from academy_modules m join before on m.id = before.prereq_id
      ) select from before where id = ${id}`);
    if (circle) throw wrongField('prereq_id', words.circle);
  },
});

// lessonFields is spread before label and type, so that those given here win. Video, audio and
// attachment take an upload or a link, separately for each language.
adminTable('academy_lessons', {
  title: words.lessons,
  may: isLeader,
  begin: beginOwn,
  fields: {
    module_id: { label: words.module, type: 'choice', choices: modulesToChoose, required: true },
    readers: {
      label: words.readers,
      type: 'choice',
      choices: { all: shared.everyone, trainee: shared.trainees, ibo: 'IBO' },
      required: true,
      initial: 'all',
    },
    no_skip: { label: words.toTheEnd, type: 'flag', initial: true },
    thumbnail_url: { label: words.picture, type: 'file', kinds: ['image'], megabytes: 20 },
    title: { ...lessonFields.title, label: words.title, type: 'text', required: true, eachLanguage: true },
    duration: { ...lessonFields.duration, label: words.duration, type: 'text', eachLanguage: true },
    description: { ...lessonFields.description, label: words.description, type: 'long', eachLanguage: true },
    video_url: {
      label: words.video,
      type: 'file',
      kinds: ['video'],
      megabytes: 1024,
      orLink: true,
      eachLanguage: true,
    },
    audio_url: {
      label: words.audio,
      type: 'file',
      kinds: ['audio'],
      megabytes: 1024,
      orLink: true,
      eachLanguage: true,
    },
    content: { ...lessonFields.content, label: words.notes, type: 'long', eachLanguage: true },
    attachment_url: {
      label: words.attachment,
      type: 'file',
      kinds: ['image', 'pdf', 'office', 'text', 'archive', 'book'],
      megabytes: 100,
      orLink: true,
      nameIn: 'attachment_name',
      eachLanguage: true,
    },
  },
  texts: { table: 'academy_lesson_texts', of: 'lesson_id' },
  columns: { title: words.title, module: words.module, readers: true, media: '', langs: words.languages },
  // The join to modulesToFill keeps out lessons whose module the member may not change. The
  // lateral part aggregates without group by, so it gives one row even for a lesson that has no
  // texts, and the lesson stays listed. A symbol shows if at least one language has that medium: a
  // video in Amharic and notes in English give "🎬 📝". langs names just the languages with a title,
  // such as "am · en".
  rows: (language, me) => sql`
    select l.id, l.readers, m.title as module, words.*
    from academy_lessons l join (${modulesToFill(language, me)}) m on m.id = l.module_id, lateral (
      select ${firstOf(sql`t.title`, language)} as title,
        concat_ws(' ', case when bool_or(t.video_url <> '') then '🎬' end, case when bool_or(t.audio_url <> '') then '🎧' end,
          case when bool_or(t.content <> '') then '📝' end, case when bool_or(t.attachment_url <> '') then '📎' end) as media,
        string_agg(t.language, ' · ' order by t.language) filter (where t.title <> '') as langs
      from academy_lesson_texts t where t.lesson_id = l.id) words
    order by m.owner_id is not null, m.owner_id, m.place, m.id, l.place, l.id`,
  // The count stands beside the warning that deleting the lesson also deletes what these people
  // have done in it.
  details: async ({ db, language }, { id }) =>
    html`<p>👥 ${say(words.learners, language, { n: await learnersOf(db, id) })}</p>`,
  ordered: 'module_id',
  keep,
});
