import { isObject, type JsonOf, toIntOrZero, toObjects, toText } from '../../../common/json';
import type { BookChapter, ListedBook } from '../../../common/library/book';
import { apiGet } from '../../core/api';

export interface LibraryBook extends Omit<ListedBook, 'review_status'> {
  /** Anything but `approved` and `rejected` is in review. */
  review_status: string;
  /** Only in what `fetchBook` reads. */
  chapters: BookChapter[];
}

export const parseLibraryBook = (json: JsonOf<LibraryBook>): LibraryBook => ({
  id: toIntOrZero(json.id),
  chapters_count: toIntOrZero(json.chapters_count),
  title: toText(json.title),
  author: toText(json.author),
  description: toText(json.description),
  category: toText(json.category),
  language: toText(json.language),
  cover_url: toText(json.cover_url),
  review_status: toText(json.review_status ?? 'approved'),
  review_note: toText(json.review_note),
  is_featured: json.is_featured === true,
  has_pdf: json.has_pdf === true,
  is_mine: json.is_mine === true,
  chapters: toObjects(json.chapters).map(({ title, content }) => ({ title: toText(title), content: toText(content) })),
  pdf_url: toText(json.pdf_url),
});

export const isApproved = ({ review_status }: LibraryBook): boolean => review_status === 'approved';

export type BookFilter = 'all' | 'mine';

/** Members see what is approved, and their own books in every state. */
export const filterBooks = (books: LibraryBook[], filter: BookFilter): LibraryBook[] =>
  books.filter((book) => book.is_mine || (filter === 'all' && isApproved(book)));

/** The address under which a book is read with its chapters. */
export const bookPath = (id: number): string => `/v1/library/books.php?action=read&id=${id}`;

export async function fetchBook(id: number): Promise<LibraryBook> {
  const { book } = await apiGet(bookPath(id));
  if (!isObject(book)) throw new TypeError('No book in the answer');
  return parseLibraryBook(book);
}
