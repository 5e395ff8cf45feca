/*
 * Holds a new post while it is written and uploads it with its photo or film. Picked files and
 * those of a kept form both go through `take`, which looks after their object URL. `submitNewPost`
 * checks the post, sends it through `edit` inside `saving`, and closes the sheet with true only on
 * success; `cancel` aborts the running upload through `stop`.
 */
import { mostMegabytes } from '../../../common/fileLimits';
import type { postFields } from '../../../common/outreach/post';
import { ApiException } from '../../core/api';
import { chooseFilm } from '../../core/chooseFilm';
import { choosePicture } from '../../core/choosePicture';
import { Edit } from '../../core/Edit';
import { keepForm } from '../../core/keepForm';
import { Saving } from '../../core/loading';
import type { Page } from '../../core/page';
import { uploadFile } from '../../core/uploads';
import { viralText as text } from './viral.texts';

interface Props {
  sheet: Page<object, true>;
}

/** What a leader is about to publish. It stays here until the server has all of it. */
export class NewPostState {
  title = '';
  description = '';
  badge = 'ANNOUNCEMENT';
  /** The photo or film, and under which address the sheet shows it. */
  medium: { file: File; isFilm: boolean; address: string } | undefined = undefined;
  /** How much of it has left the phone, from 0 to 1. */
  part = 0;
  private readonly saving = new Saving();
  private stop = new AbortController();
  private readonly edit = new Edit(() => this.post);

  constructor(readonly page: Page<Props>) {}

  start() {
    this.page.onClose(() => this.take(undefined));
    keepForm(this.page.props.sheet, {
      name: 'viral_post',
      edit: this.edit,
      saving: this.saving,
      state: this,
      fields: ['title', 'description', 'badge'],
      files: { medium: { hold: () => [this.medium?.file], take: this.take } },
    });
  }

  private get post(): Record<keyof typeof postFields, string> {
    return { title: this.title.trim(), description: this.description.trim(), badge: this.badge };
  }

  get busy(): boolean {
    return this.saving.busy;
  }
  get problem(): string {
    // An aborted upload fails as well. `stop` stays aborted until the next submit, so the member's
    // own cancel is not reported as a problem.
    return this.busy || this.stop.signal.aborted ? '' : this.saving.error;
  }

  async pickViralPhoto() {
    const photo = await choosePicture({ width: 1080, quality: 85 });
    if (photo) this.take(photo);
  }
  async pickFilm() {
    const film = await chooseFilm(undefined, mostMegabytes.video);
    if (film) this.take(film);
  }
  private take(file: File | undefined) {
    // An object URL keeps its file in memory until it is revoked, so the old one is released
    // before it is replaced, and on closing through `take(undefined)`.
    if (this.medium) URL.revokeObjectURL(this.medium.address);
    // Whatever is not `image/` counts as a film, even a file whose type is unknown.
    const isFilm = !file?.type.startsWith('image/');
    this.medium = file && { file, isFilm, address: URL.createObjectURL(file) };
  }

  async submitNewPost() {
    // An aborted controller cannot be reset, so each try needs its own.
    this.stop = new AbortController();
    this.part = 0;
    const done = await this.saving.run(async () => {
      const { medium } = this;
      // `post` is trimmed, so a title of spaces counts as missing.
      if (!this.post.title) throw new ApiException(text('untitled'));
      if (!medium) throw new ApiException(text('noMedium'));
      const watching = { cancel: this.stop.signal, progress: (part: number) => void (this.part = part) };
      await this.edit.add((post) => {
        // The server knows a post by its `draft` when the answer was lost.
        const sent = { ...post, draft: post.client_id };
        return uploadFile('/v1/viral/create.php', 'media', medium.file, sent, watching);
      });
    });
    if (done) this.page.props.sheet.close(true);
  }

  cancel() {
    this.stop.abort();
  }
}
