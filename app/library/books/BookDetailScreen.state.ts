import { fileExtensionOf } from '../../../common/fileNames';
import type { Json } from '../../../common/json';
import { readAgain } from '../../core/lastAnswers';
import { Loading } from '../../core/loading';
import { navigator } from '../../core/navigator';
import { openFileOrUrl } from '../../core/openFileOrUrl';
import type { Page } from '../../core/page';
import { showFailure } from '../../core/snack';
import { bookPath, fetchBook, type LibraryBook } from './books';

interface Props {
  id: number;
  /** As the list has it, without its chapters. */
  book?: LibraryBook;
}

export class BookDetailScreenState {
  static readonly replaced = ['book'] as const;
  book: LibraryBook | undefined;
  readonly loading: Loading;

  constructor(readonly page: Page<Props>) {
    this.book = page.props.book;
    this.loading = new Loading(page);
  }

  start() {
    return this.fetchBookForReading();
  }

  fetchBookForReading() {
    const { id } = this.page.props;
    const keep = (book: Json) => void (this.book = book as LibraryBook);
    return readAgain(this.loading, bookPath(id), keep, () => fetchBook(id));
  }

  /** At a chapter, or where the member stopped. What has been read from the server already opens at once. */
  async openBookReader(start = -1) {
    const { loading } = this;
    if (!loading.done) await this.fetchBookForReading();
    const { book } = this;
    if (!book || !this.page.shown) return;
    if (!loading.done) return showFailure(loading.error);
    if (book.chapters.length || !book.pdf_url) await navigator.push('library/BookReaderScreen', { book, start });
    else await this.openBookPdf();
  }

  /** In the phone's own reader; the file stays on this phone. */
  async openBookPdf() {
    const { title = '', pdf_url = '' } = this.book ?? {};
    await openFileOrUrl(pdf_url, `${title.split('—')[0]?.trim()}.${fileExtensionOf(pdf_url) || 'pdf'}`);
  }

  async editBook() {
    if (await navigator.push('library/BookUploadForm', { id: this.page.props.id })) await this.fetchBookForReading();
  }
}
