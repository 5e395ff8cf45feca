/*
 * Lets members send in books and read those that are open to them. The file and the cover are
 * uploaded first, and the form then brings their addresses, which `fileIn` and `coverIn` check
 * before anything is stored. Each form that is stored, a correction too, makes the book pending
 * under a new submission number and notifies the super admins. A book's text and its private file
 * are both opened by `isOpenTo`.
 */
import { file, group, list, namesOf } from '../../../common/fields';
import { mostMegabytes } from '../../../common/fileLimits';
import { type BookChapter, bookFields, chapterFields, type ListedBook } from '../../../common/library/book';
import { say } from '../../../common/words';
import { changesOn } from '../../core/changes';
import type { Connection, Row } from '../../core/database';
import { idIn, listIn, objectIn, recordIn, type Sent, textIn, wrongField } from '../../core/fields';
import { fileWords, uploadAs } from '../../core/files';
import { type Call, get, type Me, post, Refusal } from '../../core/http';
import { superAdmins } from '../../core/members';
import { namedFiles } from '../../core/namedFiles';
import { forgetUnless, keepPrivate, mayRead, privateFile } from '../../core/privateFiles';
import { columns, ownColumns, putInto, type Sql, selected, sql } from '../../core/sql';
import type { Takes } from '../../core/uploads';
import { type Notice, notify } from '../../notifications/notify';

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
    am: '✓ መጽሐፉ ተልኳል። ሱፐር አድሚን ሲያፀድቀው ለሁሉም ይታያል።',
    en: '✓ Sent. Everybody can read it once a super admin has approved it.',
    om: "✓ Ergameera. Bulchaan olaanaan yommuu mirkaneessu hundi dubbisuu danda'a.",
    ti: '✓ ተሰዲዱ። ላዕለዋይ ኣመሓዳሪ ምስ ኣጽደቖ ኩሉ ሰብ ከንብቦ ይኽእል።',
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

// The file follows the same rule as the text. The query selects no columns, as finding a row is
// answer enough.
mayRead(bookOwner, ({ db, me }, { path }) => db.row(sql`select from books b where file = ${path} and ${isOpenTo(me)}`));
// True while a book holds the file; no longer true once another has replaced it, and not yet for
// one that was uploaded but never sent in.
forgetUnless(bookOwner, sql`exists (select from books where file = f.path)`);

/** Members write a book's language as they call it. */
const languagePatterns = { am: 'አማር|amhar', en: 'engl|እንግሊ', om: 'orom|ኦሮም', ti: 'ትግር|tigri' };

/**
 * The fields of the form are also the columns that are read, so a field added to `bookFields`
 * needs a column of the same name in `books`.
 */
const bookNames = namesOf(bookFields);

/** Books as the app reads them, without their chapters. The reader's own and those in their language come first. */
async function booksFor({ db, me, site, language: own }: Call, which: Sql): Promise<ListedBook[]> {
  // The file is stored as a path and gets the site's address only here; `fileIn` takes it off
  // again. For a book without a member, `is not distinct from` gives false where `=` would give
  // null.
  const fields = selected<ListedBook>({
    ...ownColumns('b', ['id', ...bookNames, 'cover_url', 'review_status', 'review_note', 'is_featured']),
    chapters_count: sql`(select count(*)::int from book_chapters where book_id = b.id)`,
    has_pdf: sql`file <> ''`,
    is_mine: sql`member_id is not distinct from ${me.id}`,
    pdf_url: sql`case when file = '' then '' else ${site}::text || file end`,
  });
  // Both conditions make one sort key, so the member's own books and those in their language stand
  // mixed, the newest first. `~*` ignores case: "English" and "ENGLISH" both match `engl`.
  return db.rows<ListedBook>(sql`
    select ${fields} from books b where ${which}
    order by (member_id is not distinct from ${me.id} or language ~* ${languagePatterns[own]}) desc, b.id desc`);
}

// A super admin gets no more here than others do; what others have pending is listed on the admin
// pages.
get('/v1/library/books.php', async (call) => ({
  success: true,
  books: await booksFor(call, sql`(review_status = 'approved' or member_id = ${call.me.id})`),
  can_upload: writesBooks(call.me),
}));

const chapterNames = namesOf(chapterFields);

export const chaptersOf = (db: Connection, id: number): Promise<BookChapter[]> =>
  db.rows<BookChapter>(sql`select ${columns(chapterNames)} from book_chapters where book_id = ${id} order by place`);

get('/v1/library/books.php?action=read', async (call) => {
  const [book] = await booksFor(call, sql`b.id = ${idIn(call.query, 'id')} and ${isOpenTo(call.me)}`);
  // An unknown id and a book that is not open to this member get the same answer, as the query
  // finds no row for either.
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
    // Whatever is not called a cover is taken as a book's file. The route lets the kinds of both
    // through, and only here is each held to its own kinds and size.
    if (textIn(body, 'upload_type', 10) !== 'cover')
      return { success: true, url: await keepPrivate(call, bookOwner, uploadAs(call, 'file', takes.book)) };
    return { success: true, url: await covers.keep(db, me.id, uploadAs(call, 'file', takes.cover)) };
  },
  { may: writesBooks, files: { file: { kinds: ['pdf', 'book', 'image'], megabytes: mostMegabytes.document } } },
);

/** Of a picture that this member has sent, or the one that the book has. */
async function coverIn({ db, me, site }: Call, body: Sent, before: Row | undefined): Promise<string> {
  // A form that leaves the cover out keeps the old one, but one that sends it empty is refused,
  // even if the book has a cover.
  if (before && !('cover_url' in body)) return before.cover_url;
  // The address may come with the site in front or without it; the path alone is compared and
  // stored.
  const path = textIn(body, 'cover_url', 1000).replace(site, '');
  if (!path) throw wrongField('cover_url', refusals.noCover);
  // The cover that the book already has passes as it is; any other is looked up among the pictures
  // of this member.
  return path === before?.cover_url ? path : covers.name(db, me.id, 'cover_url', path);
}

/** Without a new one, the book keeps the file that it has. */
async function fileIn({ db, me, body, site }: Call, before: Row | undefined): Promise<string> {
  const path = textIn(body, 'book_url', 1000).replace(site, '');
  // So a form can replace the file but not take it away.
  if (!path) return before?.file ?? '';
  const sent = await privateFile(db, path);
  // The file must have been uploaded as a book's and by this member. Otherwise a member could put
  // somebody else's private file into a book of their own and read it there.
  if (sent?.owner !== bookOwner || sent.member_id !== me.id) throw wrongField('book_url', fileWords.notFound);
  return path;
}

/** What a form changes of a book, beside its file. */
const editedFields = { ...bookFields, cover_url: file(), chapters: list(500, group(chapterFields)) };

/**
 * One chapter with content is enough to keep them all, also those with a title alone: "One" with
 * text and "Two" without are both stored. If none has content, the result is an empty list.
 */
function chaptersIn(body: Sent): BookChapter[] {
  const chapters = listIn(body, 'chapters', 500, objectIn).map((chapter) => recordIn(chapter, chapterFields));
  // Who sends only a file leaves the form's first chapter empty.
  return chapters.some(({ content }) => content) ? chapters : [];
}

post(
  '/v1/library/books.php?action=submit',
  async (call) => {
    const { db, me, body: sent } = call;
    const id = idIn(sent, 'id');
    // The member is part of the condition, so another's book is not found. `for update` locks the
    // row until the transaction ends, so that two forms cannot both start from the same old state.
    const before = await db.row(sql`select * from books where id = ${id} and member_id = ${me.id} for update`);
    // Id 0 stands for a new book, where finding nothing is right.
    if (id && !before) throw new Refusal(404, refusals.notFound);
    const answer = (book: number) => ({ success: true, id: book, message: say(told.sent, call.language) });
    // Somebody may have decided since it came for the first time.
    if (call.isRepeated) return answer(id);
    // The chapters have a table of their own and are put beside the row, so that the form can be
    // compared with the whole book. The file is not among `editedFields`; `fileIn` reads it from
    // the form as it was sent.
    const body = before ? changesOn({ ...before, chapters: await chaptersOf(db, id) }, sent, editedFields) : sent;
    const fields = recordIn(body, bookFields, before);
    if (!fields.title) throw wrongField('title', refusals.noTitle);
    // Undefined leaves the stored chapters alone, while an empty list deletes them.
    const chapters = before && !('chapters' in body) ? undefined : chaptersIn(body);
    const stored = { ...fields, cover_url: await coverIn(call, body, before), file: await fileIn(call, before) };
    // Even an approved book becomes pending again and is closed to other members until it is
    // decided. The new number from the column's default makes a decision about the earlier text
    // fail.
    const waiting = { review_status: 'pending', review_note: '', submission: sql`default` };
    const book = await db.row(putInto('books', before?.id, { member_id: me.id }, { ...stored, ...waiting }));
    // Has to follow the book, since a new one has no id before that.
    if (chapters) await storeChapters(db, book?.id, chapters);
    const noticeOf = (title: string): Notice => ({
      type: 'book',
      title: told.waits,
      message: told.where,
      values: { name: me.full_name, title },
      link_type: 'book',
      link_id: book?.id,
    });
    // Only what this form has sent itself comes with that mark.
    const isCorrected = before && call.isRepeated === false;
    // The notice as it would have read before the correction, with the old title; a new book has
    // none.
    const earlier = isCorrected ? noticeOf(before.title) : undefined;
    await notify(call, await superAdmins(db), noticeOf(fields.title), earlier);
    return answer(book?.id);
  },
  { may: writesBooks, megabytes: 8, limit: { times: 30, minutes: 60 }, makes: { id: ({ id }) => id } },
);

/**
 * Replaces all chapters of the book. Their place is the position in the list, from 0, and
 * `chaptersOf` sorts by it.
 */
export async function storeChapters(db: Connection, id: number, chapters: BookChapter[]): Promise<void> {
  const rows = JSON.stringify(chapters.map((chapter, place) => ({ ...chapter, place })));
  const names = columns([...chapterNames, 'place']);
  // Without this the old chapters would stay beside the new ones. With an empty list the book ends
  // up with none.
  await db.rows(sql`delete from book_chapters where book_id = ${id}`);
  // One statement for any number of chapters: Postgres makes a row of each object in the JSON and
  // matches its keys to the columns by name.
  await db.rows(sql`
    insert into book_chapters (book_id, ${names})
    select ${id}, ${names} from jsonb_populate_recordset(null::book_chapters, ${rows}::jsonb)`);
}
