import { chooseFilm } from '../../core/chooseFilm';
import { choosePicture } from '../../core/choosePicture';
import { chooseSound } from '../../core/chooseSound';
import { mostMegabytes } from '../../core/fileLimits';
import { appLanguage } from '../../core/language';
import type { Page } from '../../core/page';
import type { TrainingLesson } from '../journey';
import { academyText as text } from '../journey.texts';
import { saveLessonMedia, saveLessonVideoUrl } from './calls';
import { MediaSaving } from './MediaSaving';

interface Props {
  lesson: Pick<TrainingLesson, 'id' | 'title' | 'description'>;
  sheet: Page;
}

export class LessonMediaEditorState {
  /** Of what is saved next; the picture is the same in all of them. */
  language = appLanguage.code;
  link = '';
  description: string;
  /** What was saved since the sheet opened. */
  readonly saved = { video: false, audio: false, photo: false, desc: false };
  readonly saving: MediaSaving;
  private savedDescription: string;

  constructor(readonly page: Page<Props>) {
    this.description = this.savedDescription = page.props.lesson.description;
    page.props.sheet.isSteady = true;
    this.saving = new MediaSaving(page, () => !!this.link.trim() || this.description !== this.savedDescription);
  }

  get hasLink(): boolean {
    return /^https?:\/\/\S+$/i.test(this.link.trim());
  }

  async addFilm(camera: boolean) {
    const { id } = this.page.props.lesson;
    const { language } = this;
    const film = await chooseFilm(60, mostMegabytes.lesson, camera);
    if (await this.saving.send(text('v_done'), film, (address) => saveLessonVideoUrl(id, language, address)))
      this.saved.video = true;
  }

  async saveLink() {
    const { id } = this.page.props.lesson;
    const { language, link } = this;
    if (!(await this.saving.save(text('v_done'), () => saveLessonVideoUrl(id, language, link.trim())))) return;
    this.link = '';
    this.saved.video = true;
  }

  async addAudio() {
    const { id } = this.page.props.lesson;
    const { language } = this;
    const sound = await chooseSound();
    if (
      await this.saving.send(text('m_audio_done'), sound, (audio_url) => saveLessonMedia(id, language, { audio_url }))
    )
      this.saved.audio = true;
  }

  async addPicture() {
    const { id } = this.page.props.lesson;
    const picture = await choosePicture({ width: 1600, quality: 85 });
    const save = (thumbnail_url: string) => saveLessonMedia(id, 'am', { thumbnail_url });
    if (await this.saving.send(text('m_photo_done'), picture, save)) this.saved.photo = true;
  }

  async saveDescription() {
    const { id } = this.page.props.lesson;
    const { language, description } = this;
    const save = () => saveLessonMedia(id, language, { description: description.trim() });
    if (!(await this.saving.save(text('m_desc_done'), save))) return;
    this.savedDescription = description;
    this.saved.desc = true;
  }
}
