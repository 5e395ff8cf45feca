import { isObject, type Json, toIntOrZero, toObjects, toText } from '../../../common/json';
import { apiGet } from '../../core/api';

export interface BookChapter {
  title: string;
  content: string;
}

export interface LibraryBook {
  id: number;
  chapters_count: number;
  title: string;
  author: string;
  description: string;
  category: string;
  /** As its uploader wrote it: "Amharic". */
  language: string;
  /** As the server stores it. */
  cover_url: string;
  /** Anything but `approved` and `rejected` is in review. */
  review_status: string;
  /** Why it was rejected. */
  review_note: string;
  is_featured: boolean;
  has_pdf: boolean;
  is_mine: boolean;
  /** Only in what `fetchBook` reads. */
  chapters: BookChapter[];
  /** Of the whole book as a file. */
  pdf_url: string;
}

export const parseLibraryBook = (json: Json): LibraryBook => ({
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
