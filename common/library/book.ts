import { type FieldsOf, text } from '../fields';

/** What a member writes of a book that is sent in. */
export const bookFields = {
  title: text(300),
  author: text(200),
  category: text(100),
  /** As its uploader calls it: "Amharic". */
  language: text(100),
  description: text(5000),
};

export const chapterFields = {
  title: text(300),
  content: text(1_000_000),
};
export type BookChapter = FieldsOf<typeof chapterFields>;

export interface ListedBook extends FieldsOf<typeof bookFields> {
  id: number;
  chapters_count: number;
  /** As the server stores it. */
  cover_url: string;
  review_status: 'pending' | 'approved' | 'rejected';
  /** Why it was rejected. */
  review_note: string;
  is_featured: boolean;
  has_pdf: boolean;
  is_mine: boolean;
  /** Of the whole book as a file; empty without one. */
  pdf_url: string;
}
