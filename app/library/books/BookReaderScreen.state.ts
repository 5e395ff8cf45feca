import type { Page } from '../../core/page';
import { preferences } from '../../platform/preferences';
import type { BookChapter, LibraryBook } from './records';

interface Props {
  book: LibraryBook;
  /** The place of a chapter; below 0 it goes on where the member stopped. */
  start: number;
}

const smallest = 13;
const largest = 28;

export const readerPositionKey = ({ id }: LibraryBook): string => `book_pos_${id}`;

export class BookReaderScreenState {
  chapter: number;
  fontSize = preferences.number('book_fs') || 17;
  night = preferences.flag('book_night', true);

  constructor(readonly page: Page<Props>) {
    const { book, start } = page.props;
    const chapter = start < 0 ? preferences.number(readerPositionKey(book)) : start;
    this.chapter = chapter < book.chapters.length ? chapter : 0; // the book may have become shorter
  }

  get chapters(): BookChapter[] {
    return this.page.props.book.chapters;
  }

  goToChapter(place: number) {
    if (!this.chapters[place]) return;
    this.chapter = place;
    preferences.set(readerPositionKey(this.page.props.book), place);
  }

  resize(by: 1 | -1) {
    this.fontSize = Math.min(largest, Math.max(smallest, this.fontSize + by));
    this.saveReaderSettings();
  }

  switchNight() {
    this.night = !this.night;
    this.saveReaderSettings();
  }

  private saveReaderSettings() {
    preferences.set('book_fs', this.fontSize);
    preferences.set('book_night', this.night);
  }
}
