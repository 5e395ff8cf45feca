/*
 * Lets whoever may change a training edit its modules and lessons, and takes the files they show.
 * Permission sits in the SQL itself: a row that mayChange filters out is answered with 404, just
 * like one that doesn't exist. Texts, films and sounds are stored per language, while the
 * thumbnail belongs to the lesson as a whole. Creating and changing a lesson both end in
 * saveLesson, which checks the named files before it writes the texts. A file is uploaded first,
 * and the address from that answer is then sent in a field.
 */
import { courseFields, type LessonWords, lessonFields, lessonPicture } from '../../common/academy/course';
import { each, namesOf } from '../../common/fields';
import { leads } from '../../common/leaders';
import { type Language, languages } from '../../common/words';
import { changesOn } from '../core/changes';
import type { Row } from '../core/database';
import { fieldsIn, flagIn, idIn, type Sent, textIn, wholeIn, wrongField } from '../core/fields';
import { typeOf } from '../core/fileKinds';
import { fileWords, uploadOf } from '../core/files';
import { type Call, get, post, Refusal } from '../core/http';
import { namedFiles } from '../core/namedFiles';
import { assigned, sql } from '../core/sql';
import { languageIn, lessonNotFound, mayChange } from './journey';

const refusals = {
  noModule: {
    am: 'ይህ ስልጠና አልተገኘም፣ ወይም የእርስዎ አይደለም።',
    en: 'This training was not found, or is not yours.',
    om: 'Leenjiin kun hin argamne, yookaan kan kee miti.',
    ti: 'እዚ ስልጠና ኣይተረኽበን፣ ወይ ናትኩም ኣይኮነን።',
  },
  noTitle: {
    am: 'የትምህርቱ ርዕስ ያስፈልጋል',
    en: 'The lesson needs a title',
    om: 'Mata dureen barnootaa dirqama',
    ti: 'ኣርእስቲ ትምህርቲ ኣድላዪ እዩ',
  },
};

/** Films, sounds, pictures and papers for trainings; whoever sent one names it in a lesson afterwards. */
export const academyFiles = namedFiles(
  'academy_files',
  sql`
    select cover_url from academy_modules
    union all select thumbnail_url from academy_lessons
    union all select unnest(array[video_url, audio_url, attachment_url]) from academy_lesson_texts`,
);

/** Refuses the file that a field names, unless this member has sent it and it is of the right kind. */
async function nameFile({ db, me }: Pick<Call, 'db' | 'me'>, field: string, path: string | undefined): Promise<void> {
  // Only an address that begins with a slash is looked up among the uploads; a field that wasn't
  // sent, or is empty, needs no check.
  if (!path?.startsWith('/')) return;
  // A photo that was picked for a film would take the film's place, and members couldn't play it.
  const plays = field === 'video_url' || field === 'audio_url';
  // Refuses when both sides agree: a picture named for a film (true and true), or a film named for
  // a cover or thumbnail (false and false). Attachments may be of either kind.
  if (field !== 'attachment_url' && plays === typeOf(path).startsWith('image/'))
    throw wrongField(field, fileWords.wrong);
  await academyFiles.name(db, me.id, field, path);
}

/** Saves what was sent of a lesson; all the rest stays. */
async function saveLesson(call: Call, id: number, language: Language) {
  const { db } = call;
  // The row has to exist before the next query, which can lock only what is there. A language that
  // already has texts keeps them.
  await db.rows(sql`
    insert into academy_lesson_texts (lesson_id, language) values (${id}, ${language}) on conflict do nothing`);
  const before = await db.row(sql`
    select t.*, thumbnail_url from academy_lesson_texts t join academy_lessons l on l.id = lesson_id
    where l.id = ${id} and language = ${language} for update`);
  const body = changesOn(before ?? {}, call.body, { ...lessonFields, ...lessonPicture });
  const texts = fieldsIn(body, lessonFields);
  const { thumbnail_url } = fieldsIn(body, lessonPicture);
  for (const field of ['video_url', 'audio_url', 'attachment_url'] as const) await nameFile(call, field, texts[field]);
  await nameFile(call, 'thumbnail_url', thumbnail_url);
  // Another film is not as long.
  if (texts.video_url !== undefined && texts.video_url !== before?.video_url) texts.duration ??= '';
  // The update names every field of lessonFields, so the stored values are laid under the sent
  // ones to give each a value.
  await db.rows(sql`
    update academy_lesson_texts set ${assigned({ ...before, ...texts }, namesOf(lessonFields))}
    where lesson_id = ${id} and language = ${language}`);
  // One picture serves all languages, so it's written to the lesson and not to the row of texts.
  if (thumbnail_url !== undefined)
    await db.rows(sql`update academy_lessons set thumbnail_url = ${thumbnail_url} where id = ${id}`);
}

/** An upload that went wrong has no address: it must not take the place of what is there. */
function refuseEmpty(body: Sent, fields: string[]) {
  // Only a field that is present can be refused: an empty video_url is, a body without video_url
  // is not.
  const empty = fields.find((field) => field in body && !textIn(body, field, 1000));
  if (empty) throw wrongField(empty, fileWords.missing);
}

post('/v1/academy/manage.php?action=module_media', async (call) => {
  const { db, me, body, language } = call;
  refuseEmpty(body, ['cover_url']);
  // The lock holds the cover still between this read and the update below. mayChange speaks of a
  // table m, so the alias must stay.
  const module = await db.row(sql`
    select id, cover_url from academy_modules m where id = ${idIn(body, 'id')} and ${mayChange(me)} for update`);
  if (!module) throw new Refusal(404, refusals.noModule);
  const texts = await db.row(sql`
    select description from academy_module_texts where module_id = ${module.id} and language = ${language}`);
  // A language without a row yet counts as having an empty description, since spreading undefined
  // adds nothing.
  const before = { description: '', ...texts, cover_url: module.cover_url };
  const { cover_url, description } = fieldsIn(changesOn(before, body, courseFields), courseFields);
  await nameFile(call, 'cover_url', cover_url);
  if (cover_url !== undefined)
    await db.rows(sql`update academy_modules set cover_url = ${cover_url} where id = ${module.id}`);
  // Creates the row for this language if there is none; otherwise only the description is
  // replaced, and title and subtitle stay.
  if (description !== undefined)
    await db.rows(sql`
      insert into academy_module_texts (module_id, language, description)
      values (${module.id}, ${language}, ${description})
      on conflict (module_id, language) do update set description = excluded.description`);
  return { success: true };
});

async function createLesson(call: Call) {
  const { db, me, body, language } = call;
  // Checked before the insert, so that no lesson is made without a title.
  if (!fieldsIn(body, lessonFields).title) throw wrongField('title', refusals.noTitle);
  // Selecting from the module makes the insert its own permission check: no permitted module, no
  // row. The lesson goes last, so after places 1, 2 and 3 it gets 4, and the first of a training
  // gets 0. Skipping is barred unless the body says otherwise.
  const lesson = await db.row(sql`
    insert into academy_lessons (module_id, place, no_skip)
    select id, coalesce((select max(place) + 1 from academy_lessons where module_id = m.id), 0),
      ${!('no_skip' in body) || flagIn(body, 'no_skip')}
    from academy_modules m where id = ${idIn(body, 'module_id')} and ${mayChange(me)} returning id`);
  if (!lesson) throw new Refusal(404, refusals.noModule);
  await saveLesson(call, lesson.id, languageIn(body, language));
  return { success: true, id: lesson.id };
}

/** A lesson that the caller may change; refuses otherwise. */
async function ownLesson({ db, me }: Pick<Call, 'db' | 'me'>, id: number): Promise<Row> {
  const lesson = await db.row(sql`
    select l.id, l.module_id from academy_lessons l join academy_modules m on m.id = module_id
    where l.id = ${id} and ${mayChange(me)}`);
  if (!lesson) throw new Refusal(404, lessonNotFound);
  return lesson;
}

/**
 * The language counts only when the body names none: lesson_media and lesson_video then write the
 * Amharic texts, lesson_save those of the caller's language.
 */
async function changeLesson(call: Call, language: Language = 'am') {
  const { db, body } = call;
  refuseEmpty(body, ['video_url', 'audio_url', 'thumbnail_url']);
  const { id } = await ownLesson(call, idIn(body, 'id'));
  await saveLesson(call, id, languageIn(body, language));
  // Looks at all languages after saving, because a lesson may have its title in another one than
  // was just changed.
  if (!(await db.row(sql`select from academy_lesson_texts where lesson_id = ${id} and title <> '' limit 1`)))
    throw wrongField('title', refusals.noTitle);
  return { success: true, id };
}
post('/v1/academy/manage.php?action=lesson_media', (call) => changeLesson(call));
post('/v1/academy/manage.php?action=lesson_video', (call) => changeLesson(call));
// A change falls back to the same language as createLesson does, so it reaches the texts that were
// first saved.
post('/v1/academy/manage.php?action=lesson_save', createLesson, {
  makes: { id: ({ id }) => id, change: (call) => changeLesson(call, call.language) },
});

/** How many members have begun it: what they have done there goes with it. */
export const learnersOf = async (db: Call['db'], id: number): Promise<number> =>
  (await db.row(sql`select count(*)::int as learners from lesson_progress where lesson_id = ${id}`))?.learners;

get('/v1/academy/manage.php?action=lesson', async (call) => {
  const { id } = await ownLesson(call, idIn(call.query, 'id'));
  // The left join keeps the thumbnail of a lesson that has no texts: its one row has a null
  // language, which matches no reader, and all words come out empty.
  const texts = await call.db.rows(sql`
    select t.*, thumbnail_url from academy_lessons l left join academy_lesson_texts t on lesson_id = l.id
    where l.id = ${id}`);
  const of = (reader: Language): Row => texts.find(({ language }) => language === reader) ?? {};
  const words = each(languages, (reader) => {
    const { title = '', content = '' } = of(reader);
    return { title, content };
  });
  const media = each(languages, (reader) => {
    const { video_url = '', audio_url = '' } = of(reader);
    return { video_url, audio_url, thumbnail_url: texts[0]?.thumbnail_url };
  });
  const learners = await learnersOf(call.db, id);
  return { success: true, words, media, learners } satisfies LessonWords & { success: true };
});

/** One place up or down in its training. */
post('/v1/academy/manage.php?action=lesson_move', async (call) => {
  const { db, body } = call;
  const { id, module_id } = await ownLesson(call, idIn(body, 'id'));
  // Moves within one training wait for each other here; the order is read only afterwards, so that
  // none works from an outdated list.
  await db.rows(sql`select from academy_modules where id = ${module_id} for update`);
  const rows = await db.rows(sql`select id from academy_lessons where module_id = ${module_id} order by place, id`);
  const ids: number[] = rows.map((lesson) => lesson.id);
  const at = ids.indexOf(id);
  const to = at + (wholeIn(body, 'by', -1, 1) ?? 0);
  // Beyond either end there is no id, so the first lesson can't go up nor the last one down.
  if (ids[to] !== undefined) {
    // The inner splice runs first and takes the id out. With [7, 8, 9], moving 8 up leaves [7, 9]
    // and then gives [8, 7, 9]; moving it down gives [7, 9, 8].
    ids.splice(to, 0, ...ids.splice(at, 1));
    // Every lesson is numbered anew from 1, which also removes gaps and equal places.
    await db.rows(sql`
      update academy_lessons set place = array_position(${ids}::int[], id) where module_id = ${module_id}`);
  }
  return { success: true };
});

post('/v1/academy/manage.php?action=lesson_delete', async (call) => {
  const { id } = await ownLesson(call, idIn(call.body, 'id'));
  // The delete checks nothing itself and relies on ownLesson having refused before it.
  await call.db.rows(sql`delete from academy_lessons where id = ${id}`);
  return { success: true };
});

/** Takes a file, in pieces where it is large; the answer to the last one has its address. */
post(
  '/v1/academy/manage.php?action=upload_chunk',
  async ({ db, me, files }) => ({
    success: true,
    done: true,
    url: await academyFiles.keep(db, me.id, uploadOf({ files })),
  }),
  { may: leads, files: { file: { kinds: ['video', 'audio', 'image'], megabytes: 1024 } } },
);
