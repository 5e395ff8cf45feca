/*
 * Draws the library as rows of covers below a top with the title, the count, the featured books
 * and the filter. The state cuts the rows and this code only lays them out, so choosing a filter
 * changes the rows and the shelf together. A tap on any book goes through openBook, which fetches
 * the list again afterwards.
 */
import MenuBook from '~icons/ic/round-menu-book';
import UploadFile from '~icons/ic/round-upload-file';
import { formatThousands } from '../../../common/money';
import { observer } from '../../core/observer';
import { block } from '../../core/page';
import { Fab } from '../../ui/Fab';
import { Empty } from '../../ui/Loaded';
import { LongList } from '../../ui/LongList';
import look from '../../ui/look.module.css';
import { Pills } from '../../ui/Pills';
import { PullToRefresh } from '../../ui/PullToRefresh';
import { BookCover } from './BookCover';
import css from './BooksLibraryScreen.module.css';
import { BooksLibraryScreenState } from './BooksLibraryScreen.state';
import { isApproved, type LibraryBook } from './books';
import { libraryText as text } from './books.texts';

interface Props {
  state: BooksLibraryScreenState;
}
interface BookProps extends Props {
  book: LibraryBook;
}

/**
 * A book that is not approved bears a mark: a cross when rejected, an hourglass for any other
 * status.
 */
const BookGridCard = ({ state, book }: BookProps) => (
  <button type="button" class={css.card} onClick={() => void state.openBook(book)}>
    <BookCover cover={book.cover_url} title={book.title} width="100%" height={160} />
    {!isApproved(book) && (
      <span class={book.review_status === 'rejected' ? css.rejected : css.pending}>
        {book.review_status === 'rejected' ? '❌' : '⏳'}
      </span>
    )}
    <b class={look.lines}>{book.title}</b>
  </button>
);

/**
 * Needs no mark for the review, as the state lets only approved books be featured.
 */
const FeaturedBookCard = ({ state, book }: BookProps) => (
  <button type="button" class={css.featured} onClick={() => void state.openBook(book)}>
    <BookCover cover={book.cover_url} title={book.title} width="120px" height={196} />
    <span class={css.about}>
      <small>{text('featured')}</small>
      <b class={look.lines} style={{ '--lines': 3 }}>
        {book.title}
      </b>
      <span class={look.oneLine}>{book.author}</span>
    </span>
  </button>
);

/**
 * The count is of all approved books, whatever the filter shows. The pill for the member's own
 * books appears only once there is one among those fetched.
 */
const Top = observer(({ state }: Props) => {
  const { featured, filter, hasOwn } = state;
  return (
    <div class={css.top}>
      <header class={look.row}>
        <div class={look.grow}>
          <h2>📚 {text('title')}</h2>
          <small class={look.soft}>{text('sub')}</small>
        </div>
        <b class={css.count}>{formatThousands(state.approvedCount)}</b>
      </header>
      {featured.length > 0 && (
        <div class={css.shelf}>
          {featured.map((book) => (
            <FeaturedBookCard key={book.id} state={state} book={book} />
          ))}
        </div>
      )}
      <Pills
        options={[['all', text('all')] as const, ...(hasOwn ? [['mine', `📤 ${text('my_uploads')}`] as const] : [])]}
        value={filter}
        onValue={state.choose}
      />
    </div>
  );
});

/** The library's books: the body of its fourth tab. */
export const BooksLibraryScreen = block(BooksLibraryScreenState, ({ state }) => {
  // The button for uploading is missing until an answer allows it, since mayUpload starts as
  // false. A row has its first book's id as key, which is there because the state makes no empty
  // rows. The path, action and id 0 given as added are those with which the upload form sends a
  // new book, while an edited one goes with its own id; a change there has to be made here too.
  const { loading, rows, mayUpload, fetchBooks } = state;
  return (
    <PullToRefresh refresh={fetchBooks}>
      <div class={css.body}>
        <LongList
          of={loading}
          retry={fetchBooks}
          items={rows}
          row={(books) => (
            <div key={books[0]?.id} class={css.row}>
              {books.map((book) => (
                <BookGridCard key={book.id} state={state} book={book} />
              ))}
            </div>
          )}
          top={<Top state={state} />}
          added={{ path: '/v1/library/books.php', about: { action: 'submit', id: 0 } }}
          empty={<Empty icon={<MenuBook />} title={text('empty')} />}
          isWhole
          chosenBy={state.filter}
        />
      </div>
      {mayUpload && (
        <Fab>
          <button type="button" onClick={() => void state.uploadBook()}>
            <UploadFile />
            <span>{text('upload')}</span>
          </button>
        </Fab>
      )}
    </PullToRefresh>
  );
});
