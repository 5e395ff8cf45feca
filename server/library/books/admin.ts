/*
 * Puts the books that members send in on the admin pages, where they are read, approved, rejected
 * and featured. The id of a row here is the number of the submission, not that of the book, and
 * `decide` writes only while the book still has that number. So a decision holds for the text it
 * was made about. After it the notice to the super admins is settled and the writer is told, while
 * featuring goes by the book's own id and tells nobody.
 */
import * as shared from '../../../common/sharedWords';
import { smallPicture } from '../../../common/smallPicture';
import { adminTable } from '../../admin/tables';
import { words as common } from '../../admin/words';
import { lookAgain } from '../../core/changes';
import type { Row } from '../../core/database';
import { textIn } from '../../core/fields';
import { type Call, Refusal } from '../../core/http';
import { superAdmins } from '../../core/members';
import { linkFor } from '../../core/privateFiles';
import { html } from '../../core/sitePage';
import { sql } from '../../core/sql';
import { noticeIsDone, notify } from '../../notifications/notify';
import { chaptersOf } from './books';

const words = {
  ...common,
  books: shared.books,
  cover: { am: 'ሽፋን', en: 'Cover', om: 'Qola', ti: 'ገበር' },
  sentBy: { am: 'የላከው', en: 'Sent in by', om: 'Kan erge', ti: 'ዝሰደዶ' },
  state: { am: 'ሁኔታ', en: 'State', om: 'Haala', ti: 'ኩነታት' },
  pending: shared.signedWaiting,
  approved: shared.signedApproved,
  rejected: shared.signedRejected,
  featured: { am: '⭐ ተመራጭ', en: '⭐ Featured', om: '⭐ Filatamaa', ti: '⭐ ብሉጽ' },
  approve: shared.approve,
  reject: shared.reject,
  reason: {
    am: 'ውድቅ ከሆነ፣ ምክንያቱ (አባሉ ያነበዋል)',
    en: 'If you reject it, the reason (the member reads it)',
    om: 'Yoo didde, sababa isaa (miseensichi ni dubbisa)',
    ti: 'እንተነጺግኩምዎ፣ ምኽንያቱ (እቲ ኣባል የንብቦ)',
  },
  feature: { am: 'ከላይ አሳይ', en: 'Feature it', om: 'Gubbaatti agarsiisi', ti: 'ኣብ ላዕሊ ኣርኢ' },
  unfeature: { am: 'ከላይ አውርድ', en: 'No longer feature it', om: 'Gubbaa irraa buusi', ti: 'ካብ ላዕሊ ኣውርድ' },
  file: { am: '📄 ሙሉውን መጽሐፍ ክፈት', en: '📄 Open the full book', om: '📄 Kitaaba guutuu bani', ti: '📄 ምሉእ መጽሓፍ ክፈት' },
};
/**
 * `approved` and `rejected` must be called like the statuses, because `decide` picks the title
 * with `told[status]`. The other two are messages below it; `change` is used only when a rejection
 * gives no reason.
 */
const told = {
  approved: {
    am: '🎉 «{title}» ፀድቋል',
    en: '🎉 “{title}” is approved',
    om: "🎉 “{title}” mirkanaa'eera",
    ti: '🎉 «{title}» ጸዲቑ',
  },
  everybody: {
    am: 'መጽሐፍዎን አሁን ሁሉም ማንበብ ይችላል።',
    en: 'Everybody can read your book now.',
    om: "Amma hundi kitaaba kee dubbisuu danda'a.",
    ti: 'ሕጂ ኩሉ ሰብ መጽሓፍኩም ከንብብ ይኽእል።',
  },
  rejected: {
    am: '❌ «{title}» አልፀደቀም',
    en: '❌ “{title}” was not approved',
    om: '❌ “{title}” hin mirkanoofne',
    ti: '❌ «{title}» ኣይጸደቐን',
  },
  change: {
    am: 'አስተካክለው እንደገና መላክ ይችላሉ።',
    en: 'You can change it and send it again.',
    om: 'Sirreessitee irra deebitee erguu dandeessa.',
    ti: 'ኣዐሪኹም እንደገና ክትሰድዎ ትኽእሉ።',
  },
};

/**
 * Here `id` is the submission and `book_id` the book. A book without a member is decided in the
 * same way, but nobody is told.
 */
async function decide(
  { db, later, body }: Call,
  { id, book_id, member_id, title, review_status, review_note }: Row,
  status: 'approved' | 'rejected',
) {
  // An approval stores an empty note, which also clears the reason of an earlier rejection.
  const note = status === 'rejected' ? textIn(body, 'note', 1000) : '';
  // Pressing twice sends no second notice, but a rejection with another reason goes through and is
  // told again.
  if (status === review_status && note === review_note) return; // everybody knows it
  // The member may be sending in another text at this moment.
  const decided = await db.row(sql`
    update books set review_status = ${status}, review_note = ${note} where submission = ${id} returning id`);
  // If submission 7 was read and the member's new text has made it 8, the update finds no row and
  // nobody is told anything.
  if (!decided) throw new Refusal(409, lookAgain);
  // The notice went out with the book's own id, so it is settled by that and not by the
  // submission.
  await noticeIsDone(db, await superAdmins(db), { type: 'book', link_id: book_id });
  if (member_id)
    await notify({ db, later }, member_id, {
      type: 'book',
      title: told[status],
      message: note || (status === 'approved' ? told.everybody : told.change),
      values: { title },
      link_type: 'book',
      link_id: book_id,
    });
}

/**
 * Unlike a decision, this is not refused when a new text has come in meanwhile, since the book's
 * id stays the same.
 */
const feature = ({ db }: Call, { book_id }: Row, featured: boolean) =>
  db.rows(sql`update books set is_featured = ${featured} where id = ${book_id}`);

/**
 * These names are also the values stored in `review_status`.
 */
const { pending, approved, rejected } = words;

adminTable('books', {
  title: words.books,
  // Descending, true comes before false, so pending books lead and the latest submission stands
  // first. The left join keeps books that have no member.
  rows: () => sql`
    select submission as id, b.id as book_id, title, author, category, b.language, description, cover_url, file, is_featured,
      review_status, review_note, member_id, full_name
    from books b left join members m on m.id = member_id order by review_status = 'pending' desc, submission desc`,
  columns: {
    title: words.title,
    cover_url: words.cover,
    full_name: words.sentBy,
    review_status: { label: words.state, choices: { pending, approved, rejected } },
    is_featured: words.featured,
  },
  // Author, category and language are left out where empty, and so is the button when there is no
  // file. The link is made for this reader. Chapters count from 1 on the page, from 0 in the list.
  details: async (reader, { book_id, title, author, category, language, description, cover_url, file }) => html`
<h1>${title}</h1>
<p class="soft">${[author, category, language].filter(Boolean).join(' · ')}</p>
<img src="${smallPicture(cover_url, 320)}" alt="">
<p>${description}</p>
${file && html`<a class="button" href="${await linkFor(reader, file)}" target="_blank" rel="noopener">${words.file[reader.language]}</a>`}
${(await chaptersOf(reader.db, book_id)).map(
  (chapter, place) =>
    html`<details><summary>${place + 1}. ${chapter.title}</summary><p>${chapter.content}</p></details>`,
)}`,
  actions: {
    approve: {
      label: words.approve,
      // True for rejected books as well as pending ones, so a rejection can be turned round.
      of: ({ review_status }) => review_status !== 'approved',
      run: (call, book) => decide(call, book, 'approved'),
    },
    reject: {
      label: words.reject,
      note: words.reason,
      // There is no condition as there is for approving: an approved book can be withdrawn, and a
      // rejected one rejected again with a better reason.
      run: (call, book) => decide(call, book, 'rejected'),
    },
    feature: {
      label: words.feature,
      of: ({ review_status, is_featured }) => review_status === 'approved' && !is_featured,
      run: (call, book) => feature(call, book, true),
    },
    unfeature: {
      label: words.unfeature,
      // The status is not asked for, because rejecting a featured book leaves its mark in place
      // and it must still be possible to take that away.
      of: ({ is_featured }) => is_featured,
      run: (call, book) => feature(call, book, false),
    },
  },
});
