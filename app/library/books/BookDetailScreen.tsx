/*
 * Draws one book: its head, a note on its review, the buttons, the description and the chapters.
 * Opened with a book from a list, the page shows nearly all of it at once while the state fetches
 * the chapters; opened with an id alone, it holds only the loading until the book is there. Taps
 * go to the state, which decides what opens, and whatever it fetches comes back here as a new book
 * to draw.
 */
import ChevronRight from '~icons/ic/round-chevron-right';
import Edit from '~icons/ic/round-edit';
import MenuBook from '~icons/ic/round-menu-book';
import { observer } from '../../core/observer';
import { screen } from '../../core/page';
import { Button } from '../../ui/Button';
import { Loaded } from '../../ui/Loaded';
import look from '../../ui/look.module.css';
import { PageFrame } from '../../ui/PageFrame';
import { BookCover } from './BookCover';
import css from './BookDetailScreen.module.css';
import { BookDetailScreenState } from './BookDetailScreen.state';
import { isApproved, type LibraryBook } from './books';
import { libraryText as text } from './books.texts';

// Whoever has looked at a book can also read it without a network.
import('./BookReaderScreen').catch(() => {});

interface Props {
  state: BookDetailScreenState;
  book: LibraryBook;
}

/**
 * The number of chapters comes from chapters_count, as a list's book has no chapters to count yet.
 * An empty category or language is dropped before joining, so no dot stands alone.
 */
const Header = ({ book }: Pick<Props, 'book'>) => (
  <section class={`${look.card} ${css.header}`}>
    <BookCover cover={book.cover_url} title={book.title} width="120px" height={180} />
    <div class={look.grow}>
      <h2>{book.title}</h2>
      {book.author && <p class={css.author}>✍ {book.author}</p>}
      <p class={look.soft}>{[book.category, book.language].filter(Boolean).join(' · ')}</p>
      <p class={look.soft}>
        📖 {text('n_chapters', { n: book.chapters_count })}
        {book.has_pdf && ' · 📄 PDF'}
      </p>
    </div>
  </section>
);

/**
 * To be asked only about a book that is not approved: any status but rejected is worded as
 * pending.
 */
function reviewOf({ review_status, review_note }: LibraryBook): string {
  const isRejected = review_status === 'rejected';
  // Only a rejected book shows the note it carries; a pending one gets the app's own fixed
  // sentence.
  const note = isRejected ? review_note : text('review_note');
  // With an empty note only the first text is left, without a dash behind it.
  return [text(isRejected ? 'review_rejected' : 'review_pending'), note].filter(Boolean).join(' — ');
}

/**
 * The place counts from 0 for openBookReader and from 1 for the eye: the row numbered 3 opens
 * chapter 2.
 */
const Chapters = observer(({ state, book }: Props) => (
  <section class={css.chapters}>
    <h2>📖 {text('chapters')}</h2>
    <Loaded of={state.loading} retry={state.fetchBookForReading}>
      <ol>
        {book.chapters.map(({ title }, place) => (
          <li key={place}>
            <button type="button" onClick={() => void state.openBookReader(place)}>
              <span class={css.number}>{place + 1}</span>
              <span class={`${look.grow} ${look.lines}`}>{title}</span>
              <ChevronRight />
            </button>
          </li>
        ))}
      </ol>
    </Loaded>
  </section>
));

/** A book with all that can be done with it. */
export default screen(BookDetailScreenState, ({ state }) => {
  // Reading looks busy only until the first answer; a later refresh leaves the button as it is.
  // The chapters' section also stands while they are not loaded, so that waiting, failure and
  // retry have a place, and goes once a loaded book turns out to have none. fetchBookForReading is
  // handed on without its state, so it must be bound to it.
  const { book, loading, fetchBookForReading } = state;
  return (
    <PageFrame title={text('title')} refresh={fetchBookForReading}>
      {book ? (
        <>
          <Header book={book} />
          {!isApproved(book) && (
            <p class={book.review_status === 'rejected' ? css.rejected : css.pending}>{reviewOf(book)}</p>
          )}
          <div class={css.ways}>
            <Button
              kind="primary"
              icon={<MenuBook />}
              busy={loading.busy && !loading.done}
              onClick={() => void state.openBookReader()}
            >
              {text('read')}
            </Button>
            {book.has_pdf && (
              <Button kind="outline" onClick={() => void state.openBookPdf()}>
                {text('full_pdf')}
              </Button>
            )}
            {book.is_mine && (
              <Button icon={<Edit />} onClick={() => void state.editBook()}>
                {text('edit')}
              </Button>
            )}
          </div>
          {book.description && <p class={css.description}>{book.description}</p>}
          {(book.chapters.length > 0 || !loading.done) && <Chapters state={state} book={book} />}
        </>
      ) : (
        <Loaded of={loading} retry={fetchBookForReading}>
          {null}
        </Loaded>
      )}
    </PageFrame>
  );
});
