import { type FieldsOf, namesOf } from '../../../common/fields';
import { type Json, toText } from '../../../common/json';
import { type BookChapter, bookFields } from '../../../common/library/book';
import { apiPost } from '../../core/api';
import { Edit } from '../../core/Edit';
import { FileUpload } from '../../core/FileUpload';
import { keepForm } from '../../core/keepForm';
import { Loading, Saving } from '../../core/loading';
import type { Page } from '../../core/page';
import { showFloatingSnack } from '../../core/snack';
import { pickFile } from '../../platform/pictures';
import { fetchBook } from './books';
import { libraryText as text } from './books.texts';

/** Always in Amharic, whatever the app's language. */
const newChapter = (number: number): BookChapter => ({ title: `ምዕራፍ ${number}`, content: '' });

type BookFields = FieldsOf<typeof bookFields>;
const bookNames = namesOf(bookFields);
const newBook: BookFields = { title: '', author: '', category: '', language: 'Amharic', description: '' };

const uploadPath = '/v1/library/upload.php';

interface Props {
  /** Of the book to edit; a new one is sent in without it. */
  id?: number;
}

/** Sends in a new book, or a changed one. It closes with true once the server has it. */
export class BookUploadFormState {
  fields = { ...newBook };
  cover = '';
  /** Sent since the form opened; an earlier one stays unless there is a new one. */
  file = '';
  chapters = [newChapter(1)];
  /** An edited book must be here before anything can be changed. */
  readonly loading: Loading;
  readonly saving = new Saving();
  readonly coverUpload: FileUpload<'cover'>;
  readonly fileUpload: FileUpload<'book'>;
  private edit = new Edit();

  constructor(readonly page: Page<Props, true>) {
    this.loading = new Loading(page);
    this.coverUpload = new FileUpload(page, uploadPath, {
      cover: { fields: { upload_type: 'cover' }, put: (address) => (this.cover = address) },
    });
    this.fileUpload = new FileUpload(page, uploadPath, {
      book: { fields: { upload_type: 'book' }, put: (address) => (this.file = address) },
    });
  }

  start() {
    if (!this.isNew) return this.load();
    this.loading.done = true;
    this.begin();
  }

  /** The form holds what it is about to change. */
  private begin() {
    const { id } = this.page.props;
    this.edit = new Edit(() => this.book);
    keepForm(this.page, {
      name: id ? `book_${id}` : 'book',
      edit: this.edit,
      saving: this.saving,
      state: this,
      fields: ['fields', 'cover', 'file', 'chapters'],
      files: { ...this.coverUpload.files, ...this.fileUpload.files },
    });
  }

  get isNew(): boolean {
    return !this.page.props.id;
  }
  get isUploading(): boolean {
    return this.coverUpload.busy || this.fileUpload.busy;
  }
  /** Without its title and cover no book is sent in. */
  get lacksFirst(): boolean {
    return !this.fields.title.trim() || !this.cover;
  }

  load() {
    return this.loading.run(
      () => fetchBook(this.page.props.id ?? 0),
      (book) => {
        this.fields = Object.fromEntries(bookNames.map((name) => [name, book[name]])) as BookFields;
        this.cover = book.cover_url;
        if (book.chapters.length) this.chapters = book.chapters;
        this.begin();
      },
    );
  }

  /** As it is sent in, by the server's names. */
  private get book(): Json {
    const { fields, chapters, cover, file } = this;
    return {
      ...Object.fromEntries(bookNames.map((name) => [name, fields[name].trim()])),
      cover_url: cover,
      book_url: file,
      chapters: chapters.map(({ title, content }) => ({ title: title.trim(), content: content.trim() })),
    };
  }

  type(field: keyof BookFields, typed: string) {
    this.fields[field] = typed;
  }

  async pickBookCover() {
    if (!this.saving.busy && !this.coverUpload.busy) await this.coverUpload.choosePicture('cover', 1200);
  }

  async pickBookFile() {
    if (!this.fileUpload.busy) await this.fileUpload.send('book', await pickFile('.pdf,.epub'));
  }

  addChapter() {
    this.chapters.push(newChapter(this.chapters.length + 1));
  }

  removeChapter(place: number) {
    const [removed] = this.chapters.splice(place, 1);
    const undo = () => removed && this.chapters.splice(place, 0, removed);
    if (removed?.content) showFloatingSnack(text('removed_ch'), { action: { label: text('undo'), run: undo } });
  }

  async submitBook() {
    const { page, edit } = this;
    if (this.lacksFirst) return showFloatingSnack(`${text('f_title')} · ${text('f_cover')}`);
    const post = (book: Json) =>
      apiPost('/v1/library/books.php', { action: 'submit', id: page.props.id ?? 0, ...book });
    let message = '';
    const saved = await this.saving.run(async () => {
      const answer = await (this.isNew ? edit.add(post) : edit.send(post));
      message = toText(answer.message) || '✓';
    });
    if (!page.shown || !saved) return;
    showFloatingSnack(message);
    page.close(true);
  }
}
