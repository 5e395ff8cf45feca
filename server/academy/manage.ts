import { leads } from '../../common/leaders';
import type { Language } from '../../common/words';
import { flagIn, idIn, linkIn, type Sent, textIn, wrongField } from '../core/fields';
import { typeOf } from '../core/fileKinds';
import { fileWords, uploadOf } from '../core/files';
import { type Call, post, Refusal } from '../core/http';
import { namedFiles } from '../core/namedFiles';
import { sql } from '../core/sql';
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

/** An address on the web, or of a file that this member has sent; null where the field was not sent. */
async function mediaIn({ db, me }: Pick<Call, 'db' | 'me'>, sent: Sent, field: string): Promise<string | null> {
  if (!(field in sent)) return null;
  const path = textIn(sent, field, 1000);
  if (!path.startsWith('/')) return linkIn(sent, field);
  // A photo that was picked for a film would take the film's place, and members couldn't play it.
  const plays = field === 'video_url' || field === 'audio_url';
  if (field !== 'attachment_url' && plays === typeOf(path).startsWith('image/'))
    throw wrongField(field, fileWords.wrong);
  return academyFiles.name(db, me.id, field, path);
}

/** Saves what was sent of a lesson; all the rest stays. */
async function saveLesson(call: Call, id: number, language: Language) {
  const { db, body } = call;
  const text = (field: string, longest: number) => (field in body ? textIn(body, field, longest) : null);
  const video = await mediaIn(call, body, 'video_url');
  await db.rows(sql`
    insert into academy_lesson_texts (lesson_id, language) values (${id}, ${language}) on conflict do nothing`);
  await db.rows(sql`
    update academy_lesson_texts set
      title = coalesce(${text('title', 200)}, title),
      description = coalesce(${text('description', 3000)}, description),
      -- Another film is not as long.
      duration = coalesce(${text('duration', 20)}, case when ${video}::text <> video_url then '' end, duration),
      video_url = coalesce(${video}, video_url),
      audio_url = coalesce(${await mediaIn(call, body, 'audio_url')}, audio_url),
      content = coalesce(${text('content', 20_000)}, content),
      attachment_url = coalesce(${await mediaIn(call, body, 'attachment_url')}, attachment_url),
      attachment_name = coalesce(${text('attachment_name', 200)}, attachment_name)
    where lesson_id = ${id} and language = ${language}`);
  await db.rows(sql`
    update academy_lessons set thumbnail_url = coalesce(${await mediaIn(call, body, 'thumbnail_url')}, thumbnail_url)
    where id = ${id}`);
}

/** An upload that went wrong has no address: it must not take the place of what is there. */
function refuseEmpty(body: Sent, fields: string[]) {
  const empty = fields.find((field) => field in body && !textIn(body, field, 1000));
  if (empty) throw wrongField(empty, fileWords.missing);
}

post('/v1/academy/manage.php?action=module_media', async (call) => {
  const { db, me, body, language } = call;
  refuseEmpty(body, ['cover_url']);
  const module = await db.row(sql`
    update academy_modules m set cover_url = coalesce(${await mediaIn(call, body, 'cover_url')}, cover_url)
    where id = ${idIn(body, 'id')} and ${mayChange(me)} returning id`);
  if (!module) throw new Refusal(404, refusals.noModule);
  if ('description' in body)
    await db.rows(sql`
      insert into academy_module_texts (module_id, language, description)
      values (${module.id}, ${language}, ${textIn(body, 'description', 3000)})
      on conflict (module_id, language) do update set description = excluded.description`);
  return { success: true };
});

post('/v1/academy/manage.php?action=lesson_save', async (call) => {
  const { db, me, body, language } = call;
  if (!textIn(body, 'title', 200)) throw wrongField('title', refusals.noTitle);
  const lesson = await db.row(sql`
    insert into academy_lessons (module_id, place, no_skip)
    select id, coalesce((select max(place) + 1 from academy_lessons where module_id = m.id), 0),
      ${!('no_skip' in body) || flagIn(body, 'no_skip')}
    from academy_modules m where id = ${idIn(body, 'module_id')} and ${mayChange(me)} returning id`);
  if (!lesson) throw new Refusal(404, refusals.noModule);
  await saveLesson(call, lesson.id, languageIn(body, language));
  return { success: true, id: lesson.id };
});

async function changeLesson(call: Call) {
  const { db, me, body } = call;
  refuseEmpty(body, ['video_url', 'audio_url', 'thumbnail_url']);
  const lesson = await db.row(sql`
    select l.id from academy_lessons l join academy_modules m on m.id = module_id
    where l.id = ${idIn(body, 'id')} and ${mayChange(me)}`);
  if (!lesson) throw new Refusal(404, lessonNotFound);
  await saveLesson(call, lesson.id, languageIn(body, 'am'));
  return { success: true };
}
post('/v1/academy/manage.php?action=lesson_media', changeLesson);
post('/v1/academy/manage.php?action=lesson_video', changeLesson);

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
