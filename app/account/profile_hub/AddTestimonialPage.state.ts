import type { testimonialFields } from '../../../common/account/testimonial';
import type { FieldsOf } from '../../../common/fields';
import type { Json } from '../../../common/json';
import { chooseFilm } from '../../core/chooseFilm';
import { chooseSound } from '../../core/chooseSound';
import { keepForm } from '../../core/keepForm';
import type { Page } from '../../core/page';
import { showFailure } from '../../core/snack';
import { HubForm } from './HubForm';
import { chooseHubPicture, uploadHubMedia } from './HubUpload';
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
  media = { text: '', audio: '', video: '' };
  readonly form: HubForm;

  constructor(readonly page: Page<object, true>) {
    this.form = new HubForm(page, { action: 'testimonial_add' }, () => this.entered);
  }

  start() {
    keepForm(this.page, {
      name: 'hub_testimonial',
      edit: this.form.edit,
      saving: this.form.saving,
      state: this,
      fields: ['authorName', 'authorTitle', 'text', 'kind', 'rating', 'authorPhoto', 'media'],
    });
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

  async pickAuthorPhoto() {
    this.authorPhoto = (await chooseHubPicture(this.form.upload, 'image', 600)) ?? this.authorPhoto;
  }

  async pickTestimonialMedia() {
    const { kind } = this;
    if (kind === 'text') return;
    const file = await (kind === 'video' ? chooseFilm() : chooseSound());
    if (!file || !this.page.shown) return;
    this.media[kind] = (await uploadHubMedia(this.form.upload, file, kind)) ?? this.media[kind];
  }

  async addTestimonial() {
    if (this.authorName.trim().length < 2) showFailure(hubItemLabel('r_name'));
    else await this.form.save();
  }
}
