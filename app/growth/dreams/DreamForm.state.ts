import { mostMegabytes } from '../../../common/fileLimits';
import { type DreamCategory, type DreamFields, mostPhotos } from '../../../common/growth/dream';
import { type Json, toText } from '../../../common/json';
import { ApiException, apiPost } from '../../core/api';
import { ask } from '../../core/ask';
import { chooseFilm } from '../../core/chooseFilm';
import { choosePictures } from '../../core/choosePicture';
import { Edit } from '../../core/Edit';
import { keepForm } from '../../core/keepForm';
import { Saving } from '../../core/loading';
import { smallPictureUrl } from '../../core/media';
import type { Page } from '../../core/page';
import { unanswered } from '../../core/saves';
import { showFloatingSnack } from '../../core/snack';
import { staysUnsaved } from '../../core/staysUnsaved';
import { apiPostFile } from '../../core/uploads';
import { type DreamRecord, ethiopianYearAhead, parseDream, targetDateOf } from './dreams';
import { dreamText as text } from './dreams.texts';

export const longestFilm = 5;

interface Medium {
  /** Where it is stored; empty until it has been sent. */
  path: string;
  /** There until then. */
  file?: File | undefined;
}
interface Photo extends Medium {
  /** Under which the sheet shows it. */
  address: string;
}

/** By this the server knows a file, also one whose arrival no answer has told. */
const markOf = ({ path, file }: Medium) =>
  path || `${file?.size}-${file?.lastModified}-${encodeURIComponent(file?.name ?? '')}`;

const uploadPath = '/v1/dream/upload.php';

/** As what a photo lies on the phone, from the tap that saves it. */
const savesOf = (photo: Medium) =>
  unanswered.kept.filter(({ path, text }) => path === uploadPath && text.includes(markOf(photo)));

interface Props {
  /** The dream to edit; a new one is made without it. */
  dream: DreamRecord | undefined;
  /** Closes with the dream as it is stored then, also when it is left before all files have arrived. */
  sheet: Page<object, DreamRecord>;
}

/** Makes a dream or edits one. */
export class DreamFormState {
  static readonly replaced = ['dream'] as const;
  /** As the server has it; nothing until it has one. */
  dream: DreamRecord | undefined;
  title = '';
  year = '';
  description = '';
  category: DreamCategory = 'others';
  photos: Photo[] = [];
  film: Medium | undefined = undefined;
  /** Chosen photos are being scaled down. */
  preparing = false;
  readonly saving = new Saving();
  /** What the next save takes out: other files of the dream are not this sheet's business. */
  removed: string[] = [];
  private readonly edit: Edit;
  private kept: ReturnType<typeof keepForm> | undefined = undefined;

  constructor(readonly page: Page<Props>) {
    this.dream = page.props.dream;
    if (this.dream) {
      const { title, targetYear, description, imagePaths, videoUrl } = this.dream;
      Object.assign(this, { title, year: targetYear, description });
      this.photos = imagePaths.map((path) => ({ path, address: smallPictureUrl(path, 160) }));
      if (videoUrl) this.film = { path: videoUrl };
    }
    this.edit = new Edit(() => this.record);
  }

  start() {
    const { page } = this;
    page.props.sheet.beforeBack = this.stays;
    page.onClose(() => {
      this.saving.cancel();
      this.kept?.end();
      for (const { address } of this.photos) URL.revokeObjectURL(address);
    });
    this.keepDraft();
    const stays = (medium: Medium) => !this.removed.includes(markOf(medium));
    this.photos = this.photos.filter(stays);
    if (this.film && !stays(this.film)) this.film = undefined;
  }

  /** Begins anew once the server has the words: only what is still missing is kept then, and for that dream. */
  private keepDraft() {
    const { dream } = this;
    this.kept?.end();
    this.kept = keepForm(this.page, {
      name: dream ? `dream_${dream.id}` : 'dream',
      edit: this.edit,
      state: this,
      fields: ['title', 'year', 'description', 'removed', ...(dream ? [] : (['category'] as const))],
      files: {
        photos: {
          hold: () => this.photos.map((photo) => (savesOf(photo).length ? undefined : photo.file)),
          take: this.takePhoto,
        },
        film: { hold: () => [this.film?.file], take: (file) => (this.film = { path: '', file }) },
      },
    });
  }

  /** What is written, by the server's names. Without a year the stored one stays, and a dream keeps its category. */
  private get record(): Partial<DreamFields> {
    const { title, description, year, category, dream } = this;
    const target_date = targetDateOf(year);
    const texts = { title: title.trim(), description: description.trim() };
    return { ...texts, ...(target_date && { target_date }), ...(!dream && { category }) };
  }

  private stays(): boolean {
    const { sheet } = this.page.props;
    const isChanged = this.edit.isChanged || this.removed.length > 0 || this.hasUnsent;
    return staysUnsaved({ close: () => sheet.close(sheet.answer) }, isChanged, this.saving);
  }

  get isNew(): boolean {
    return !this.page.props.dream;
  }
  private get hasUnsent(): boolean {
    return [...this.photos, this.film].some((medium) => medium?.file);
  }

  async addPhotos() {
    const room = mostPhotos - this.photos.length;
    const limits = this.isNew ? { width: 1200, height: 900, quality: 70 } : { width: 1600, quality: 75 };
    const chosen = await choosePictures({ ...limits, chosen: () => (this.preparing = true) }, room, this.takePhoto);
    this.preparing = false;
    if (chosen > room) showFloatingSnack(text('most_photos', { most: mostPhotos }));
  }

  private takePhoto(file: File) {
    if (this.page.shown) this.photos.push({ path: '', file, address: URL.createObjectURL(file) });
  }

  removePhoto(place: number) {
    const [photo] = this.photos.splice(place, 1);
    if (!photo) return;
    for (const save of savesOf(photo)) unanswered.end(save);
    this.removed.push(markOf(photo));
    URL.revokeObjectURL(photo.address);
  }

  async chooseFilm() {
    const file = await chooseFilm(longestFilm, mostMegabytes.video);
    if (file) this.film = { path: '', file };
  }

  removeFilm() {
    if (this.film) this.removed.push(markOf(this.film));
    this.film = undefined;
  }

  /** What went wrong with the last save, and that another one goes on where it broke off. */
  get problem(): string {
    if (this.saving.busy) return '';
    const isHalfSent = this.hasUnsent && this.dream !== this.page.props.dream;
    const { error: last } = this.saving;
    const isSettled =
      (last === text('untitled') && this.title.trim()) ||
      (last === text('no_year') && (!this.year.trim() || targetDateOf(this.year)));
    const error = isSettled ? '' : last;
    return [error, isHalfSent && text('unsent')].filter(Boolean).join(' ');
  }

  /** Members count their years by either calendar. */
  private async askAboutYear() {
    const year = this.year.trim();
    const meant = targetDateOf(year) && year !== this.dream?.targetYear && ethiopianYearAhead(year);
    if (!meant) return;
    const isMeant = await ask({
      title: text('year_passed', { year }),
      text: text('which_year', { year, meant }),
      no: text('year_stays', { year }),
      yes: text('year_meant', { year: meant }),
      kind: 'primary',
      stays: true, // who goes back has not said so
    });
    if (isMeant) this.year = meant;
  }

  /** The sheet closes once the server has everything; until then each save sends what is missing. */
  async save() {
    const done = await this.saving.run(async () => {
      if (!this.title.trim()) throw new ApiException(text('untitled'));
      if (this.year.trim() && !targetDateOf(this.year)) throw new ApiException(text('no_year'));
      await this.askAboutYear();
      await this.send();
    });
    if (!done || !this.page.shown) return;
    this.page.props.sheet.close(this.dream);
    if (this.isNew) showFloatingSnack(text('saved'), { gold: true });
  }

  private keep(answer: Json) {
    this.dream = parseDream(answer.data);
    this.page.props.sheet.answer = this.dream;
  }

  /**
   * The photos lie on the phone with the words, and leave after them, one by one. A film is too large for that: the dream
   * itself says when it is missing.
   */
  private async send() {
    const { dream, edit, removed } = this;
    const photos = this.photos.filter(({ file }) => file);
    const film = this.film?.file && this.film;
    const sendFile = async (medium: Medium, fields: Json, after?: Promise<unknown>) => {
      const sent = { ...fields, file_key: markOf(medium) };
      const answer = await apiPostFile(uploadPath, sent, { ...this.saving.way, after });
      Object.assign(medium, { path: toText(answer.path), file: undefined });
      this.keep(answer);
    };

    let last: Promise<unknown> | undefined;
    /** `owner` tells the server whose the photos are: a new dream has no number yet. */
    const post = (path: string, fields: Json, owner: Json) => {
      // Under another id than the form's, for its draft stays here: it has the film.
      const client_id = film && dream ? `${fields.client_id} film` : fields.client_id;
      const answer = apiPost(path, { ...fields, film: !!film, client_id });
      if (last) return answer; // an earlier try goes out once more, before this one
      last = Promise.resolve().then(() => words);
      for (const photo of photos) {
        // With an id of its own, it stays on the phone as long as the form is open, as the words do.
        const own = { ...owner, client_id: `${Object.values(owner)} ${markOf(photo)}`, photo: photo.file };
        last = sendFile(photo, own, last);
      }
      last.catch(() => {}); // told below, unless the words have failed
      return answer;
    };
    const words: Promise<Json> = dream
      ? edit.send((changes) => {
          const owner = { dream_id: String(dream.id) };
          return post('/v1/dream/update.php', { id: dream.id, ...changes, removed }, owner);
        })
      : edit.add((fields) => post('/v1/dream/create.php', fields, { dream_key: fields.client_id }));
    this.keep(await words);
    this.removed = [];
    this.keepDraft();
    await last;
    if (film) await sendFile(film, { dream_id: String(this.dream?.id), video: film.file });
  }
}
