/*
 * Fills the sales script tables, as a step registered with addOnce, from the texts in
 * firstScripts. Each folder row goes in first because its texts and scripts need the returned id,
 * and each script's texts need that script's id in turn.
 */
import { sql } from '../core/sql';
import { addOnce } from '../core/steps';
import { firstScripts } from './firstScripts.texts';

addOnce('the first sales scripts', async (db) => {
  // The position in the list becomes the folder's place, starting at 0.
  for (const [place, { icon, color, texts, scripts }] of firstScripts.entries()) {
    const folder = await db.row(sql`
      insert into sales_script_folders (place, icon, color) values (${place}, ${icon}, ${color}) returning id`);
    for (const [language, { name, description }] of Object.entries(texts))
      await db.rows(sql`
        insert into sales_script_folder_texts values (${folder?.id}, ${language}, ${name}, ${description})`);
    for (const script of scripts) {
      const row = await db.row(sql`insert into sales_scripts (folder_id) values (${folder?.id}) returning id`);
      for (const [language, { title, content }] of Object.entries(script))
        await db.rows(sql`insert into sales_script_texts values (${row?.id}, ${language}, ${title}, ${content})`);
    }
  }
});
