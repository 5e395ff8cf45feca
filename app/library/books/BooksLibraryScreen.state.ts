/*
 * Holds the library's books and the chosen filter. Every fetch ends in keep, which replaces the
 * whole list, and the shelf, the count and the rows are worked out from it whenever they are read.
 */
import { type Json, toObjects } from '../../../common/json';
import { readAgain } from '../../core/lastAnswers';
import { Loading } from '../../core/loading';
import { navigator } from '../../core/navigator';
import type { Page } from '../../core/page';
import { onSeenLater } from '../../core/seenAgain';
import { type BookFilter, filterBooks, isApproved, type LibraryBook, parseLibraryBook } from './books';

export const booksInRow = 3;

export class BooksLibraryScreenState {
  static readonly replaced = ['books'] as const;
  books: LibraryBook[] = [];
  mayUpload = false;
  filter: BookFilter = 'all';
  readonly loading: Loading;

  constructor(readonly page: Page) {
    this.loading = new Loading(page);
  }

  start() {
    onSeenLater(this.page, this.fetchBooks);
    return this.fetchBooks();
  }

  fetchBooks() {
    return readAgain(this.loading, '/v1/library/books.php', this.keep);
  }

  /**
   * Only a real true lets the member upload; a 1 or a missing value does not.
   */
  private keep({ books, can_upload }: Json) {
    this.books = toObjects(books).map(parseLibraryBook);
    this.mayUpload = can_upload === true;
  }

  /**
   * Empty under the member's own books, which hides the shelf there.
   */
  get featured(): LibraryBook[] {
    return this.filter === 'all' ? this.books.filter((book) => book.is_featured && isApproved(book)) : [];
  }
  get approvedCount(): number {
    return this.books.filter(isApproved).length;
  }
  get hasOwn(): boolean {
    return this.books.some(({ is_mine }) => is_mine);
  }
  /** The shown books as they stand side by side. */
  get rows(): LibraryBook[][] {
    const shown = filterBooks(this.books, this.filter);
    // Seven books make three rows, the last with a single book; no books make no rows.
    return Array.from({ length: Math.ceil(shown.length / booksInRow) }, (_, row) =>
      shown.slice(row * booksInRow, (row + 1) * booksInRow),
    );
  }

  choose(filter: BookFilter) {
    this.filter = filter;
  }

  async openBook(book: LibraryBook) {
    // The book may be edited while it is open, so the list is fetched again afterwards.
    await navigator.push('library/BookDetailScreen', { id: book.id, book });
    await this.fetchBooks();
  }

  async uploadBook() {
    // A form closed without sending leaves the filter and the list alone.
    if (!(await navigator.push('library/BookUploadForm'))) return;
    this.filter = 'mine';
    await this.fetchBooks();
  }
}
