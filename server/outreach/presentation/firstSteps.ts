/*
 * Stores the default steps with their texts and uploads their films, one per language. A single
 * stored step is enough to leave everything alone, so defaults are never mixed with an
 * organisation's own.
 */
import { resolve } from 'node:path';
import { putUpload } from '../../core/files';
import { sql } from '../../core/sql';
import { addOnce } from '../../core/steps';
import { firstSteps } from './firstSteps.texts';

/** An organisation that has written its own keeps them as they are. */
addOnce('the first presentation', async (db) => {
  if (await db.row(sql`select from presentation_steps limit 1`)) return;
  for (const [place, { path = null, film, texts }] of firstSteps.entries()) {
    const step = await db.row(sql`
      insert into presentation_steps (place, path) values (${place}, ${path}) returning id`);
    for (const [language, [title, content]] of Object.entries(texts)) {
      const file = `${film}-${language}.mp4`;
      // Without a film, `file` is a meaningless 'undefined-am.mp4', so it must not be uploaded;
      // address and length stay empty.
      const url = film
        ? await putUpload(`presentation-${file}`, resolve('server/outreach/presentation/media', file))
        : '';
      await db.rows(sql`
        insert into presentation_step_texts values (${step?.id}, ${language}, ${title}, ${content}, ${url}, ${film ? '0:14' : ''})`);
    }
  }
});
