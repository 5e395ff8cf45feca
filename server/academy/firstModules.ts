import { existsSync } from 'node:fs';
import { resolve } from 'node:path';
import { putUpload } from '../core/files';
import { sql } from '../core/sql';
import { addOnce } from '../core/steps';
import type { Language } from '../core/words';
import { firstModules } from './firstModules.texts';

/** A training that every organisation begins with. Files lie in `server/academy/media`, and are named as they are there. */
export interface FirstModule {
  /** In English, for addresses and locks: "first-steps". */
  code: string;
  icon: string;
  color: string;
  cover?: string;
  /** One lesson a day. */
  daily?: boolean;
  /** The `code` of the module that comes first. */
  after?: string;
  texts: Record<Language, { title: string; subtitle: string; description: string }>;
  lessons: FirstLesson[];
}

export interface FirstLesson {
  thumbnail?: string;
  /** It need not be watched to the end. */
  skip?: boolean;
  texts: Record<Language, FirstLessonTexts>;
}

export interface FirstLessonTexts {
  title: string;
  description: string;
  /** Of the film or sound, or the time that reading takes: "0:25", "3 MIN". */
  duration: string;
  /** The notes: lines, those that begin with "•" or an emoji stand out. */
  content: string;
  video?: string;
  audio?: string;
}

async function mediaPath(name: string | undefined): Promise<string> {
  const path = resolve('server/academy/media', name ?? '');
  return name && existsSync(path) ? putUpload(`academy-${name}`, path) : '';
}

addOnce('the first trainings', async (db) => {
  const ids: Record<string, number> = {};
  for (const [place, module] of firstModules.entries()) {
    const { code, icon, color, cover, daily, after, texts, lessons } = module;
    const row = await db.row(sql`
      insert into academy_modules (place, code, icon, color, cover_url, unlock_mode, prereq_id)
      values (${place}, ${code}, ${icon}, ${color}, ${await mediaPath(cover)}, ${daily ? 'daily' : 'order'},
        ${(after && ids[after]) ?? null}) returning id`);
    const moduleId = (ids[code] = row?.id);
    for (const [language, { title, subtitle, description }] of Object.entries(texts))
      await db.rows(sql`
        insert into academy_module_texts values (${moduleId}, ${language}, ${title}, ${subtitle}, ${description})`);
    for (const [place, { thumbnail, skip, texts }] of lessons.entries()) {
      const lesson = await db.row(sql`
        insert into academy_lessons (module_id, place, no_skip, thumbnail_url)
        values (${moduleId}, ${place}, ${!skip}, ${await mediaPath(thumbnail)}) returning id`);
      for (const [language, { title, description, duration, content, video, audio }] of Object.entries(texts))
        await db.rows(sql`
          insert into academy_lesson_texts (lesson_id, language, title, description, duration, content, video_url, audio_url)
          values (${lesson?.id}, ${language}, ${title}, ${description}, ${duration}, ${content},
            ${await mediaPath(video)}, ${await mediaPath(audio)})`);
    }
  }
});
