import { each } from '../../../common/fields';
import { mostMegabytes } from '../../../common/fileLimits';
import { type Language, languages } from '../../../common/words';
import { chooseFilm } from '../../core/chooseFilm';
import { choosePicture } from '../../core/choosePicture';
import { chooseSound } from '../../core/chooseSound';
import { Edit } from '../../core/Edit';
import { keepForm } from '../../core/keepForm';
import { appLanguage } from '../../core/language';
import type { Page } from '../../core/page';
import type { TrainingLesson } from '../journey';
import { academyText as text } from '../journey.texts';
import { saveLessonMedia, saveLessonVideoUrl } from './calls';
import { inAllLanguages } from './inAllLanguages';
import { MediaSaving } from './MediaSaving';

interface Props {
  lesson: Pick<TrainingLesson, 'id' | 'title' | 'descriptions'>;
  sheet: Page;
}

export class LessonMediaEditorState {
  /** Of what is saved next; the picture is the same in all of them. */
  language = appLanguage.code;
  link = '';
  /** By language, as they stand in the sheet. */
  descriptions: TrainingLesson['descriptions'];
  /** What was saved since the sheet opened. */
  readonly saved = { video: false, audio: false, photo: false, desc: false };
  readonly saving: MediaSaving;
  /** By language, too: each description is saved by itself. */
  private readonly edits: Record<Language, Edit>;

  constructor(readonly page: Page<Props>) {
    page.props.sheet.isSteady = true;
    this.descriptions = { ...page.props.lesson.descriptions };
    this.edits = each(languages, (code) => new Edit(() => ({ description: (this.descriptions[code] ?? '').trim() })));
    this.saving = new MediaSaving(
      page,
      () => !!this.link.trim() || Object.values(this.edits).some((edit) => edit.isChanged),
    );
  }

  start() {
    keepForm(this.page, {
      edit: inAllLanguages(this.edits),
      name: `lesson_${this.page.props.lesson.id}`,
      state: this,
      fields: ['descriptions', 'link'],
    });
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
    const { id, descriptions } = this.page.props.lesson;
    const { language } = this;
    const save = () => this.edits[language].send((changes) => saveLessonMedia(id, language, changes));
    const description = this.descriptions[language] ?? '';
    if (!(await this.saving.save(text('m_desc_done'), save))) return;
    descriptions[language] = description; // the sheet may open again before the journey has been read
    this.saved.desc = true;
  }
}
