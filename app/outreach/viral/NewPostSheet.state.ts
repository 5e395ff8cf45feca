import { mostMegabytes } from '../../../common/fileLimits';
import type { postFields } from '../../../common/outreach/post';
import { ApiException } from '../../core/api';
import { chooseFilm } from '../../core/chooseFilm';
import { choosePicture } from '../../core/choosePicture';
import { Edit } from '../../core/Edit';
import { KeptPicture } from '../../core/KeptPicture';
import { keepForm } from '../../core/keepForm';
import { Saving } from '../../core/loading';
import type { Page } from '../../core/page';
import { apiPostFile } from '../../core/uploads';
import { viralText as text } from './viral.texts';

interface Props {
  sheet: Page<object, true>;
}

/** What a leader is about to publish. It stays here until the server has all of it. */
export class NewPostState {
  title = '';
  description = '';
  badge = 'ANNOUNCEMENT';
  /** The photo or film. */
  readonly medium: KeptPicture;
  readonly saving = new Saving();
  private readonly edit = new Edit(() => this.post);

  constructor(readonly page: Page<Props>) {
    this.medium = new KeptPicture(page);
  }

  start() {
    const { medium } = this;
    keepForm(this.page.props.sheet, {
      name: 'viral_post',
      edit: this.edit,
      saving: this.saving,
      state: this,
      fields: ['title', 'description', 'badge'],
      files: { medium: { hold: () => [medium.file], take: medium.show } },
    });
  }

  private get post(): Record<keyof typeof postFields, string> {
    return { title: this.title.trim(), description: this.description.trim(), badge: this.badge };
  }

  async pickViralPhoto() {
    const photo = await choosePicture({ width: 1080, quality: 85 });
    if (photo) this.medium.show(photo);
  }
  async pickFilm() {
    const film = await chooseFilm(undefined, mostMegabytes.video);
    if (film) this.medium.show(film);
  }

  async submitNewPost() {
    const done = await this.saving.run(async () => {
      const { file: media } = this.medium;
      if (!this.post.title) throw new ApiException(text('untitled'));
      if (!media) throw new ApiException(text('noMedium'));
      // The server knows a post by its `draft` when the answer was lost.
      await this.edit.add((post) =>
        apiPostFile('/v1/viral/create.php', { ...post, draft: post.client_id, media }, this.saving.way),
      );
    });
    if (done) this.page.props.sheet.close(true);
  }
}
