/*
 * Fills the library with sample books in one demoData callback. The `name` of an entry leads to
 * its cover, its text and, where hasFile is set, its PDF in the media folder. For each entry in
 * turn the callback looks up the member by handle, puts the cover and PDF in place and inserts the
 * book with what came back. The chapters come last because storeChapters takes the id of the new
 * row.
 */
import { readFile } from 'node:fs/promises';
import { resolve } from 'node:path';
import { demoData } from '../../core/demo';
import { putUpload } from '../../core/files';
import { putPrivate } from '../../core/privateFiles';
import { sql } from '../../core/sql';
import { bookOwner, storeChapters } from './books';

/**
 * Relative to the folder the process runs in, since resolve starts from there.
 */
const media = 'server/library/books/media';

/** The newest last. `name` is that of the files with its cover and chapters. */
const books = [
  {
    name: 'first-customer-am',
    by: 'ibo',
    title: 'የመጀመሪያ ደንበኛዬ',
    author: '',
    category: 'ታሪክ',
    language: 'አማርኛ',
    description: 'ስድስት ጊዜ «አይ» ከተባልኩ በኋላ የሆነው።',
    status: 'pending',
  },
  {
    name: 'together-ti',
    by: 'leader2',
    title: 'ብሓባር — ጉጅለ ምህናጽ',
    author: 'ጉጅለ ስልጠና',
    category: 'መሪሕነት',
    language: 'ትግርኛ',
    description: 'ሓያል ጉጅለ ንምህናጽ ዝሕግዙ ሰለስተ ሓጸርቲ ምዕራፋት።',
  },
  {
    name: 'one-goal-om',
    by: 'leader2',
    title: 'Kaayyoo tokko — tarkaanfii xixiqqaa',
    author: 'Garee leenjii',
    category: 'Kaayyoo',
    language: 'Afaan Oromoo',
    description: "Kaayyoo kee barreessuu, guyyaa guyyaan itti dhiyaachuu fi deebi'anii ilaaluu.",
  },
  {
    name: 'ten-minutes-en',
    by: 'leader',
    title: 'Ten minutes a day — small steps that stay',
    author: 'The training team',
    category: 'Habits',
    language: 'English',
    description: 'Why small steps last longer than big plans, and what to do after a day that went wrong.',
    featured: true,
  },
  {
    name: 'listening-am',
    by: 'leader',
    title: 'ጥሩ አድማጭ — የመጀመሪያው ውይይት',
    author: 'የስልጠና ቡድን',
    category: 'ግንኙነት',
    language: 'አማርኛ',
    description: 'ከአዲስ ሰው ጋር የሚደረግ የመጀመሪያ ውይይት፦ እንዴት እንደሚጠይቁ፣ እንዴት እንደሚያዳምጡ እና ከዚያ በኋላ ምን እንደሚያደርጉ።',
    featured: true,
    hasFile: true,
  },
];

/** Each chapter begins with a line "# Its title". */
const chaptersIn = (text: string) =>
  text
    .split(/^# /m)
    .slice(1)
    .map((chapter, place) => {
      // A text with "# One", "Hello" and "# Two" on three lines splits into an empty piece, "One"
      // with "Hello", and "Two". The slice drops whatever stands before the first heading, so the
      // result is place 0 with content "Hello" and place 1 with empty content.
      const [title = '', ...content] = chapter.split('\n');
      return { place, title, content: content.join('\n').trim() };
    });

demoData(31, async (db) => {
  for (const { name, by, title, author, category, language, description, ...more } of books) {
    // `more` holds just the optional keys: an entry without them is stored as approved, not
    // featured and with no file path.
    const { status = 'approved', featured = false, hasFile } = more;
    const member = await db.row(sql`select id from members where handle = ${by}`);
    const cover = await putUpload(`book-${name}.webp`, resolve(media, `${name}.webp`));
    const file =
      hasFile &&
      (await putPrivate(db, bookOwner, member?.id, `${title}.pdf`, await readFile(resolve(media, `${name}.pdf`))));
    const book = await db.row(sql`
      insert into books (member_id, title, author, category, language, description, cover_url, file, is_featured, review_status)
      values (${member?.id}, ${title}, ${author}, ${category}, ${language}, ${description}, ${cover},
        ${file ? file.path : ''}, ${featured}, ${status}) returning id`);
    await storeChapters(db, book?.id, chaptersIn(await readFile(resolve(media, `${name}.txt`), 'utf8')));
  }
});
