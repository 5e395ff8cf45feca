/*
 * Fills the academy tables with the modules and lessons listed in firstModules, and swaps outdated
 * lessons in an existing database for their successors. Two steps are handed to addOnce: one
 * inserts everything, the other recognises old rows by an md5 of their content and rewrites them
 * under the same id. Both go through fillModule and fillLesson, so a new lesson and a replaced one
 * get their rows in the same way. These two insert plain text rows, so old ones have to be deleted
 * first.
 */
import { resolve } from 'node:path';
import type { Connection } from '../core/database';
import { putUpload } from '../core/files';
import { sql } from '../core/sql';
import { addOnce } from '../core/steps';
import { type FirstLesson, type FirstModule, firstModules } from './firstModules.texts';

const mediaPath = (name: string) => putUpload(`academy-${name}`, resolve('server/academy/media', name));

async function fillModule(db: Connection, id: number, texts: FirstModule['texts']) {
  // The values go in by position, so they follow the column order of the table.
  for (const [language, { title, subtitle, description }] of Object.entries(texts))
    await db.rows(sql`
      insert into academy_module_texts values (${id}, ${language}, ${title}, ${subtitle}, ${description})`);
}

async function fillLesson(db: Connection, id: number, lesson: FirstLesson) {
  const { name, media, readers, duration, texts } = lesson;
  // The row must exist already, as this is an update. A lesson without readers is for 'all', the
  // value by which divideFirstTrainings selects its candidates.
  await db.rows(sql`
    update academy_lessons set readers = ${readers ?? 'all'}, thumbnail_url = ${await mediaPath(`${name}.jpg`)} where id = ${id}`);
  // A film has one file per language, such as x-en.mp4 for a lesson x in 'en', while a sound file
  // x.m4a is shared by all its languages. Other media leave both columns empty.
  for (const [language, { title, description, content }] of Object.entries(texts))
    await db.rows(sql`
      insert into academy_lesson_texts (lesson_id, language, title, description, duration, content, video_url, audio_url)
      values (${id}, ${language}, ${title}, ${description}, ${duration}, ${content},
        ${media === 'film' ? await mediaPath(`${name}-${language}.mp4`) : ''},
        ${media === 'sound' ? await mediaPath(`${name}.m4a`) : ''})`);
}

async function addLesson(db: Connection, module: number, place: number, lesson: FirstLesson): Promise<number> {
  const added = await db.row(sql`
    insert into academy_lessons (module_id, place) values (${module}, ${place}) returning id`);
  await fillLesson(db, added?.id, lesson);
  return added?.id;
}

addOnce('the first trainings', async (db) => {
  // Module ids by code, for the prerequisites. A module named in `after` has to stand earlier in
  // the list, since an id not yet known becomes null and so no prerequisite.
  const ids: Record<string, number> = {};
  for (const [place, module] of firstModules.entries()) {
    const { code, icon, color, daily, after, texts, lessons } = module;
    const row = await db.row(sql`
      insert into academy_modules (place, code, icon, color, unlock_mode, prereq_id, is_for_all)
      values (${place}, ${code}, ${icon}, ${color}, ${daily ? 'daily' : 'order'}, ${(after && ids[after]) ?? null}, true)
      returning id`);
    const id = (ids[code] = row?.id);
    await fillModule(db, id, texts);
    for (const [place, lesson] of lessons.entries()) await addLesson(db, id, place, lesson);
  }
});

/** The lessons that were once the same for everybody, as they were: what has taken the place of each. */
const successors: Record<string, [name: string, forTrainees?: string]> = {
  '971d5ab43a853fa5cfa719d9226f1014': ['home', 'trainee-home'],
  '7bd2d465819dde0ac90c1497ac568eea': ['ask'],
  c189059b0f0084c5ebf39d9cb99806a3: ['prospect'],
  '4a4d762aeb0afc2303712092d493a527': ['breath'],
  d39ab59d7702b01e9fda185554354ac6: ['outcome'],
  '1789cf1fcb3d471155e965288299bcee': ['words'],
  c057bbeae61145dc6e889b6e07c71d82: ['report', 'trainee-report'],
  cc04efe9ba9460c49718bb64d1a9a08c: ['todo'],
  a7e6ee484149ddb2b9c2e7de172f37bc: ['team', 'meet'],
};
const prospectsAsTheyWere = '2e1ef33f897ac644237fc48ed19e8db6';

/** For organisations that began before. A lesson that they have changed is theirs and stays. */
export async function divideFirstTrainings(db: Connection): Promise<void> {
  const lessons = firstModules.flatMap((module) => module.lessons);
  const lessonOf = (name: string) => lessons.find((lesson) => lesson.name === name) as FirstLesson;
  // The hash covers the thumbnail and the texts of all languages in a fixed order, so one edited
  // word or an added language gives another hash. Without any texts it is null and matches
  // nothing.
  const stored = await db.rows(sql`
    select l.id, l.module_id, md5(l.thumbnail_url || (
      select string_agg(concat_ws('|', language, title, description, duration, content, video_url, audio_url, attachment_url),
        '' order by language) from academy_lesson_texts where lesson_id = l.id)) as hash
    from academy_lessons l where l.readers = 'all' order by l.id`);
  for (const { id, module_id, hash } of stored) {
    const [name, forTrainees] = successors[hash] ?? [];
    if (!name) continue;
    // Only the texts go. The lesson keeps its id, and with it the progress that members have made.
    await db.rows(sql`delete from academy_lesson_texts where lesson_id = ${id}`);
    await fillLesson(db, id, lessonOf(name));
    if (!forTrainees) continue;
    // Read afresh for each lesson, because an earlier pass may have moved this one.
    const before = await db.row(sql`select place from academy_lessons where id = ${id}`);
    // Makes room right behind the lesson: with it at place 2, those at 3 and 4 move to 4 and 5,
    // and the trainees' lesson takes 3.
    await db.rows(sql`
      update academy_lessons set place = place + 1 where module_id = ${module_id} and place > ${before?.place}`);
    const added = await addLesson(db, module_id, before?.place + 1, lessonOf(forTrainees));
    // Trainees who have had the lesson need not begin again.
    await db.rows(sql`
      insert into lesson_progress select member_id, ${added}::int, position, duration, completed_at
      from lesson_progress join members m on m.id = member_id where lesson_id = ${id} and m.role = 'trainee'`);
  }
  // The module too is found by its texts alone; if they were changed, none matches and it stays as
  // it is.
  const prospects = await db.row(sql`
    select id from academy_modules m where ${prospectsAsTheyWere} = md5((
      select string_agg(concat_ws('|', language, title, subtitle, description), '' order by language)
      from academy_module_texts where module_id = m.id))`);
  if (!prospects) return;
  await db.rows(sql`delete from academy_module_texts where module_id = ${prospects.id}`);
  const { texts } = firstModules.find(({ code }) => code === 'prospects') as FirstModule;
  await fillModule(db, prospects.id, texts);
}
addOnce('first trainings for trainees and for IBOs', divideFirstTrainings);
