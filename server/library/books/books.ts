import { mostMegabytes } from '../../../common/fileLimits';
import { say } from '../../../common/words';
import type { Connection, Row } from '../../core/database';
import { idIn, listIn, objectIn, type Sent, textIn, wrongField } from '../../core/fields';
import { fileWords, uploadAs } from '../../core/files';
import { type Call, get, type Me, post, Refusal } from '../../core/http';
import { superAdmins } from '../../core/members';
import { namedFiles } from '../../core/namedFiles';
import { forgetUnless, keepPrivate, mayRead, privateFile } from '../../core/privateFiles';
import { type Sql, sql } from '../../core/sql';
import type { Takes } from '../../core/uploads';
import { notify } from '../../notifications/notify';

const refusals = {
  notFound: {
    am: 'ይህ መጽሐፍ አልተገኘም።',
    en: 'This book was not found.',
    om: 'Kitaabni kun hin argamne.',
    ti: 'እዚ መጽሓፍ ኣይተረኽበን።',
  },
  noTitle: {
    am: 'የመጽሐፉ ርዕስ ያስፈልጋል',
    en: 'The book needs a title',
    om: 'Mata dureen kitaabichaa dirqama',
    ti: 'ኣርእስቲ መጽሓፍ ኣድላዪ እዩ',
  },
  noCover: {
    am: 'የሽፋን ምስል ያስፈልጋል',
    en: 'The book needs a cover image',
    om: 'Suuraan qola kitaabichaa dirqama',
    ti: 'ስእሊ ገበር መጽሓፍ ኣድላዪ እዩ',
  },
};
const told = {
  sent: {
    am: '✓ መጽሐፉ ተልኳል። ሱፐር ሊደር ሲያፀድቀው ለሁሉም ይታያል።',
    en: '✓ Sent. Everybody can read it once a super admin has approved it.',
    om: "✓ Ergameera. Hogganaan olaanaan yommuu mirkaneessu hundi dubbisuu danda'a.",
    ti: '✓ ተሰዲዱ። ላዕለዋይ መራሒ ምስ ኣጽደቖ ኩሉ ሰብ ከንብቦ ይኽእል።',
  },
  waits: {
    am: '📚 {name} መጽሐፍ ልከዋል',
    en: '📚 {name} has sent in a book',
    om: '📚 {name} kitaaba erganiiru',
    ti: '📚 {name} መጽሓፍ ሰዲዶም',
  },
  where: {
    am: '«{title}» ውሳኔዎን ይጠብቃል፤ በዌብ አስተዳደር ገጽ ላይ ያፅድቁት።',
    en: '“{title}” is waiting for your decision in the web admin.',
    om: '“{title}” murtii kee eegaa jira; bulchiinsa weebii irratti mirkaneessi.',
    ti: '«{title}» ውሳነኹም ይጽበ ኣሎ፤ ኣብ ምሕደራ ወብ ኣጽድቕዎ።',
  },
};

/** Whose the files of books are among the private ones. */
export const bookOwner = 'book';

/** Who may send in books. */
const writesBooks = (me: Me): boolean => me.role !== 'trainee';

/** SQL that is true for a book `b` that this member may read. Those who decide about books read all. */
const isOpenTo = (me: Me): Sql =>
  sql`(b.review_status = 'approved' or b.member_id = ${me.id} or ${me.role === 'super_admin'})`;

mayRead(bookOwner, ({ db, me }, { path }) => db.row(sql`select from books b where file = ${path} and ${isOpenTo(me)}`));
forgetUnless(bookOwner, sql`exists (select from books where file = f.path)`);

/** Members write a book's language as they call it. */
const languagePatterns = { am: 'አማር|amhar', en: 'engl|እንግሊ', om: 'orom|ኦሮም', ti: 'ትግር|tigri' };

/**
 * Books as the app reads them (`LibraryBook`), without their chapters. The reader's own and those in their language
 * come first.
 */
async function booksFor({ db, me, site, language: own }: Call, which: Sql): Promise<Row[]> {
  const books = await db.rows(sql`
    select b.id, (select count(*)::int from book_chapters where book_id = b.id) as chapters_count, title, author, description,
      category, language, cover_url, review_status, review_note, is_featured, file <> '' as has_pdf,
      member_id is not distinct from ${me.id} as is_mine, file
    from books b where ${which}
    order by (member_id is not distinct from ${me.id} or language ~* ${languagePatterns[own]}) desc, b.id desc`);
  return books.map(({ file, ...book }) => ({ ...book, pdf_url: file && site + file }));
}

get('/v1/library/books.php', async (call) => ({
  success: true,
  books: await booksFor(call, sql`(review_status = 'approved' or member_id = ${call.me.id})`),
  can_upload: writesBooks(call.me),
}));

export const chaptersOf = (db: Connection, id: number): Promise<Row[]> =>
  db.rows(sql`select title, content from book_chapters where book_id = ${id} order by place`);

get('/v1/library/books.php?action=read', async (call) => {
  const [book] = await booksFor(call, sql`b.id = ${idIn(call.query, 'id')} and ${isOpenTo(call.me)}`);
  if (!book) throw new Refusal(404, refusals.notFound);
  return { success: true, book: { ...book, chapters: await chaptersOf(call.db, book.id) } };
});

const covers = namedFiles('book_covers', sql`select cover_url from books`);

const takes = {
  book: { kinds: ['pdf', 'book'], megabytes: mostMegabytes.document },
  cover: { kinds: ['image'], megabytes: mostMegabytes.image },
} satisfies Record<string, Takes[string]>;

/** Takes the file or the cover of a book, which is sent in afterwards with the address that this answers. */
post(
  '/v1/library/upload.php',
  async (call) => {
    const { db, me, body } = call;
    if (textIn(body, 'upload_type', 10) !== 'cover')
      return { success: true, url: await keepPrivate(call, bookOwner, uploadAs(call, 'file', takes.book)) };
    return { success: true, url: await covers.keep(db, me.id, uploadAs(call, 'file', takes.cover)) };
  },
  { may: writesBooks, files: { file: { kinds: ['pdf', 'book', 'image'], megabytes: mostMegabytes.document } } },
);

/** Of a picture that this member has sent, or the one that the book has. */
async function coverIn({ db, me, body, site }: Call, before: Row | undefined): Promise<string> {
  const path = textIn(body, 'cover_url', 1000).replace(site, '');
  if (!path) throw wrongField('cover_url', refusals.noCover);
  return path === before?.cover_url ? path : covers.name(db, me.id, 'cover_url', path);
}

/** Without a new one, the book keeps the file that it has. */
async function fileIn({ db, me, body, site }: Call, before: Row | undefined): Promise<string> {
  const path = textIn(body, 'book_url', 1000).replace(site, '');
  if (!path) return before?.file ?? '';
  const sent = await privateFile(db, path);
  if (sent?.owner !== bookOwner || sent.member_id !== me.id) throw wrongField('book_url', fileWords.notFound);
  return path;
}

function chaptersIn(body: Sent) {
  const chapters = listIn(body, 'chapters', 500, objectIn).map((chapter, place) => ({
    place,
    title: textIn(chapter, 'title', 300),
    content: textIn(chapter, 'content', 1_000_000),
  }));
  // Who sends only a file leaves the form's first chapter empty.
  return chapters.some(({ content }) => content) ? chapters : [];
}

post(
  '/v1/library/books.php?action=submit',
  async (call) => {
    const { db, me, body } = call;
    const before = await db.row(
      sql`select * from books where id = ${idIn(body, 'id')} and member_id = ${me.id} for update`,
    );
    if (idIn(body, 'id') && !before) throw new Refusal(404, refusals.notFound);
    const title = textIn(body, 'title', 300);
    if (!title) throw wrongField('title', refusals.noTitle);
    const chapters = chaptersIn(body);
    const fields = sql`
      ${title}, ${textIn(body, 'author', 200)}, ${textIn(body, 'category', 100)}, ${textIn(body, 'language', 100)},
      ${textIn(body, 'description', 5000)}, ${await coverIn(call, before)}, ${await fileIn(call, before)}`;
    const columns = sql`title, author, category, language, description, cover_url, file`;
    const book = await db.row(
      before
        ? sql`
          update books set (${columns}) = row(${fields}), review_status = 'pending', review_note = '', submission = default
          where id = ${before.id} returning id`
        : sql`insert into books (member_id, ${columns}) values (${me.id}, ${fields}) returning id`,
    );
    await storeChapters(db, book?.id, chapters);
    await notify(call, await superAdmins(db), {
      type: 'book',
      title: told.waits,
      message: told.where,
      values: { name: me.full_name, title },
      link_type: 'book',
      link_id: book?.id,
    });
    return { success: true, message: say(told.sent, call.language) };
  },
  { may: writesBooks, megabytes: 4, limit: { times: 30, minutes: 60 } },
);

export async function storeChapters(db: Connection, id: number, chapters: Row[]): Promise<void> {
  await db.rows(sql`delete from book_chapters where book_id = ${id}`);
  await db.rows(sql`
    insert into book_chapters (book_id, place, title, content)
    select ${id}, place, title, content from jsonb_populate_recordset(null::book_chapters, ${JSON.stringify(chapters)}::jsonb)`);
}
