import { resolve } from 'node:path';
import { putUpload } from '../core/files';
import { sql } from '../core/sql';
import { addOnce } from '../core/steps';
import { firstModules } from './firstModules.texts';

const mediaPath = (name: string) => putUpload(`academy-${name}`, resolve('server/academy/media', name));

addOnce('the first trainings', async (db) => {
  const ids: Record<string, number> = {};
  for (const [place, module] of firstModules.entries()) {
    const { code, icon, color, daily, after, texts, lessons } = module;
    const row = await db.row(sql`
      insert into academy_modules (place, code, icon, color, unlock_mode, prereq_id, is_for_all)
      values (${place}, ${code}, ${icon}, ${color}, ${daily ? 'daily' : 'order'}, ${(after && ids[after]) ?? null}, true)
      returning id`);
    const moduleId = (ids[code] = row?.id);
    for (const [language, { title, subtitle, description }] of Object.entries(texts))
      await db.rows(sql`
        insert into academy_module_texts values (${moduleId}, ${language}, ${title}, ${subtitle}, ${description})`);
    for (const [place, { name, media, duration, texts }] of lessons.entries()) {
      const lesson = await db.row(sql`
        insert into academy_lessons (module_id, place, thumbnail_url)
        values (${moduleId}, ${place}, ${await mediaPath(`${name}.jpg`)}) returning id`);
      for (const [language, { title, description, content }] of Object.entries(texts))
        await db.rows(sql`
          insert into academy_lesson_texts (lesson_id, language, title, description, duration, content, video_url, audio_url)
          values (${lesson?.id}, ${language}, ${title}, ${description}, ${duration}, ${content},
            ${media === 'film' ? await mediaPath(`${name}-${language}.mp4`) : ''},
            ${media === 'sound' ? await mediaPath(`${name}.m4a`) : ''})`);
    }
  }
});
