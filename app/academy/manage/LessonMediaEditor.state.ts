/*
 * Holds what is typed and chosen for one lesson's film, sound, picture and description, and saves
 * each of them by itself. The chosen language decides where the next one goes, except for the
 * picture. Files and links go through `put`, descriptions through `edits`, and all of them share
 * one `saving`. What succeeded is marked in `saved`, and the sheet stays open for more.
 */
import { type LessonWords, lessonParts } from '../../../common/academy/course';
import { each } from '../../../common/fields';
import { mostMegabytes } from '../../../common/fileLimits';
import type { Json } from '../../../common/json';
import { type Language, languages } from '../../../common/words';
import { chooseFilm } from '../../core/chooseFilm';
import { choosePicture } from '../../core/choosePicture';
import { chooseSound } from '../../core/chooseSound';
import { Edit, fieldEdit } from '../../core/Edit';
import { keepForm } from '../../core/keepForm';
import { appLanguage } from '../../core/language';
import type { Saving } from '../../core/loading';
import type { Page } from '../../core/page';
import type { TrainingLesson } from '../journey';
import { academyText as text } from '../journey.texts';
import { saveLessonMedia, saveLessonVideoUrl } from './calls';
import { inAllLanguages } from './inAllLanguages';
import { saveHere, savingOn, sendHere } from './saving';

interface Props {
  /**
   * Its `descriptions` are written to after a save, so this must be the caller's own object and
   * not a copy.
   */
  lesson: Pick<TrainingLesson, 'id' | 'title' | 'descriptions'>;
  /** As the server has them now. */
  media?: LessonWords['media'] | undefined;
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
  readonly saving: Saving;
  /** By language, too: each description is saved by itself. */
  private readonly edits: Record<Language, Edit>;
  /** Puts a film, a sound or a picture in the place of the one that stands there. */
  private readonly put: Record<Language, Record<(typeof lessonParts)[number], (address: string) => Promise<Json>>>;

  constructor(readonly page: Page<Props>) {
    const { lesson, media, sheet } = page.props;
    sheet.isSteady = true;
    // A copy, so that typing doesn't show in the caller's lesson before it is saved.
    this.descriptions = { ...lesson.descriptions };
    this.put = each(languages, (code) =>
      each(lessonParts, (part) => {
        // A film's address has a call of its own; the other parts share one.
        const save = part === 'video_url' ? saveLessonVideoUrl : saveLessonMedia;
        // A new lesson has no `media`, so each of its parts begins as empty.
        return fieldEdit(part, media?.[code][part] ?? '', (changes) => save(lesson.id, code, changes));
      }),
    );
    // A language without a description counts as an empty one, so leaving it alone, or typing only
    // spaces, is no change.
    this.edits = each(languages, (code) => new Edit(() => ({ description: (this.descriptions[code] ?? '').trim() })));
    // A link that was typed but not sent counts as unsaved too.
    this.saving = savingOn(page, () => !!this.link.trim() || Object.values(this.edits).some((edit) => edit.isChanged));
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
    // Taken before the film is chosen, so that it goes to the language that was set when the
    // button was pressed.
    const { video_url } = this.put[this.language];
    const film = await chooseFilm(60, mostMegabytes.lesson, camera);
    if (await sendHere(this, text('v_done'), film, video_url)) this.saved.video = true;
  }

  async saveLink() {
    const { language, link } = this;
    if (!(await saveHere(this, text('v_done'), () => this.put[language].video_url(link.trim())))) return;
    // Emptied only after success, and then it no longer counts as unsaved; a link that failed
    // stays to be tried again.
    this.link = '';
    this.saved.video = true;
  }

  async addAudio() {
    const { audio_url } = this.put[this.language];
    const sound = await chooseSound();
    if (await sendHere(this, text('m_audio_done'), sound, audio_url)) this.saved.audio = true;
  }

  async addPicture() {
    const picture = await choosePicture({ width: 1600, quality: 85 });
    // Kept under 'am' whatever language is chosen, since there is one picture for all.
    if (await sendHere(this, text('m_photo_done'), picture, this.put.am.thumbnail_url)) this.saved.photo = true;
  }

  async saveDescription() {
    // These are the caller's descriptions, not the sheet's copy in `this.descriptions`.
    const { id, descriptions } = this.page.props.lesson;
    const { language } = this;
    const save = () => this.edits[language].send((changes) => saveLessonMedia(id, language, changes));
    // Read before the wait, so that what the caller's lesson gets is the text as it stood when
    // saving began.
    const description = this.descriptions[language] ?? '';
    if (!(await saveHere(this, text('m_desc_done'), save))) return;
    descriptions[language] = description; // the sheet may open again before the journey has been read
    this.saved.desc = true;
  }
}
