/*
 * Keeps what is typed, rated and uploaded for a new testimonial and gives it to a HubForm, which
 * posts it and closes the page. Files travel first: each upload leaves its address in the state,
 * and `entered` later collects the addresses with the trimmed texts.
 */
import type { testimonialFields } from '../../../common/account/testimonial';
import type { FieldsOf } from '../../../common/fields';
import type { Json } from '../../../common/json';
import { chooseFilm } from '../../core/chooseFilm';
import { chooseSound } from '../../core/chooseSound';
import type { Page } from '../../core/page';
import { HubForm } from './HubForm';
import { hubFile } from './HubUpload';
import { hubItemLabel } from './hubItems.texts';

/** Writes down for others what they have said of the member. */
export class AddTestimonialPageState {
  authorName = '';
  authorTitle = '';
  text = '';
  kind: FieldsOf<typeof testimonialFields>['kind'] = 'text';
  rating = 5;
  /** Where the files are stored: each kind keeps its own while the other is looked at. */
  authorPhoto = '';
  /**
   * `text` stays empty, so a written testimonial sends no address even when a sound was uploaded
   * before.
   */
  media = { text: '', audio: '', video: '' };
  readonly form: HubForm<'photo' | 'audio' | 'video'>;

  constructor(readonly page: Page<object, true>) {
    // The form gets a function, so it reads the fields as they are when it asks. No id is given,
    // so saving adds a new entry.
    this.form = new HubForm(page, { action: 'testimonial_add' }, () => this.entered, {
      photo: hubFile('image', (address) => (this.authorPhoto = address)),
      audio: hubFile('audio', (address) => (this.media.audio = address)),
      video: hubFile('video', (address) => (this.media.video = address)),
    });
  }

  start() {
    // A new field has to be named here, too, or it is lost when the phone ends the app.
    const fields = ['authorName', 'authorTitle', 'text', 'kind', 'rating', 'authorPhoto', 'media'] as const;
    this.form.keep('hub_testimonial', this, fields);
  }

  private get entered(): Json {
    return {
      author_name: this.authorName.trim(),
      author_title: this.authorTitle.trim(),
      body: this.text.trim(),
      kind: this.kind,
      rating: this.rating,
      author_photo: this.authorPhoto,
      media_url: this.media[this.kind],
    } satisfies Record<keyof typeof testimonialFields, unknown>;
  }

  pickAuthorPhoto() {
    return this.form.upload.choosePicture('photo', 600);
  }

  async pickTestimonialMedia() {
    // Held before the chooser opens, so the file goes to the kind it was chosen for.
    const { kind } = this;
    if (kind !== 'text') await this.form.upload.send(kind, await (kind === 'video' ? chooseFilm() : chooseSound()));
  }

  async addTestimonial() {
    // Spaces don't count: 'A ' has one letter and is refused before anything is sent.
    if (this.authorName.trim().length < 2) this.form.askFor('author_name', hubItemLabel('r_name'));
    else await this.form.save();
  }
}
