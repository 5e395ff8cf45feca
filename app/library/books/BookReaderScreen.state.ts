import type { BookChapter } from '../../../common/library/book';
import { apiClient } from '../../core/api';
import type { Page } from '../../core/page';
import { preferences } from '../../platform/preferences';
import type { LibraryBook } from './books';

interface Props {
  book: LibraryBook;
  /** The place of a chapter; below 0 it goes on where the member stopped. */
  start: number;
}

const smallest = 13;
const largest = 28;

/** The chapter, and behind the point how far it has been read: 2.4. */
export const readerPositionKey = ({ id }: LibraryBook): string => `book_pos_${id}_${apiClient.currentUser?.id}`;

export class BookReaderScreenState {
  chapter: number;
  /** How far down its text begins to be shown, from 0 to 1. */
  readonly part: number = 0;
  fontSize = preferences.number('book_fs') || 17;
  night = preferences.flag('book_night', true);

  constructor(readonly page: Page<Props>) {
    const { book, start } = page.props;
    const position = start < 0 ? preferences.number(readerPositionKey(book)) : start;
    this.chapter = Math.floor(position);
    if (this.chapter < book.chapters.length) this.part = position - this.chapter;
    else this.chapter = 0; // the book has become shorter
  }

  get chapters(): BookChapter[] {
    return this.page.props.book.chapters;
  }

  goToChapter(place: number) {
    if (!this.chapters[place]) return;
    this.chapter = place;
    preferences.set(readerPositionKey(this.page.props.book), place);
  }

  /** For the next time that the member goes on reading. */
  rememberPart(part: number) {
    preferences.set(readerPositionKey(this.page.props.book), this.chapter + part);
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
