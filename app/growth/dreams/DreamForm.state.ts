import { mostMegabytes } from '../../../common/fileLimits';
import { type DreamCategory, type DreamFields, mostPhotos } from '../../../common/growth/dream';
import { type Json, toText } from '../../../common/json';
import { ApiException, apiPost, mayPass, newKey } from '../../core/api';
import { ask } from '../../core/ask';
import { chooseFilm } from '../../core/chooseFilm';
import { choosePictures } from '../../core/choosePicture';
import { Edit } from '../../core/Edit';
import { keepForm } from '../../core/keepForm';
import { Saving } from '../../core/loading';
import { smallPictureUrl } from '../../core/media';
import type { Page } from '../../core/page';
import { thingOf, unanswered } from '../../core/saves';
import { showFloatingSnack } from '../../core/snack';
import { staysUnsaved } from '../../core/staysUnsaved';
import { uploadFile } from '../../core/uploads';
import { type DreamRecord, ethiopianYearAhead, parseDream, targetDateOf } from './dreams';
import { dreamText as text } from './dreams.texts';

export const longestFilm = 5;

interface Medium {
  /** Where it is stored; empty until it has been sent. */
  path: string;
  file?: File;
}
interface Photo extends Medium {
  /** Under which the sheet shows it. */
  address: string;
}

/** By this the server knows a file, also one whose arrival no answer has told. */
const markOf = ({ path, file }: Medium) =>
  path || `${file?.size}-${file?.lastModified}-${encodeURIComponent(file?.name ?? '')}`;

const unsent = (medium?: Medium) => (medium?.path ? undefined : medium?.file);

const uploadPath = '/v1/dream/upload.php';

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
  /** How much of the files has left the phone, from 0 to 1. */
  part = 0;
  private readonly saving = new Saving();
  private stop = new AbortController();
  /** What the next save takes out: other files of the dream are not this sheet's business. */
  removed: string[] = [];
  private readonly edit: Edit;
  /** By this the server knows whose the photos are: a new dream by its form. */
  private owner: Record<string, string>;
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
    this.owner = { dream_id: String(this.dream?.id) };
  }

  start() {
    const { page } = this;
    page.props.sheet.beforeBack = this.stays;
    page.onClose(() => {
      this.stop.abort();
      this.kept?.end();
      this.takeBack();
      for (const { file, address } of this.photos) if (file) URL.revokeObjectURL(address);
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
          hold: () => this.photos.map((photo) => (this.savesOf(photo).length ? undefined : unsent(photo))),
          take: this.takePhoto,
        },
        film: { hold: () => [unsent(this.film)], take: (file) => (this.film = { path: '', file }) },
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
  get busy(): boolean {
    return this.saving.busy;
  }
  private get unsent(): Medium[] {
    return [...this.photos, this.film].filter((medium) => medium !== undefined).filter(({ path }) => !path);
  }
  get hasUnsent(): boolean {
    return this.unsent.length > 0;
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
    if (photo) this.takeBack([photo]);
    if (photo) this.removed.push(markOf(photo));
    if (photo?.file) URL.revokeObjectURL(photo.address);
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
    if (this.busy) return '';
    const isHalfSent = this.hasUnsent && this.dream !== this.page.props.dream;
    const { error: last } = this.saving;
    const isSettled =
      this.stop.signal.aborted ||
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
    if (this.busy) return;
    this.stop = new AbortController();
    this.part = 0;
    const done = await this.saving.run(async () => {
      if (!this.title.trim()) throw new ApiException(text('untitled'));
      if (this.year.trim() && !targetDateOf(this.year)) throw new ApiException(text('no_year'));
      await this.askAboutYear();
      try {
        await this.saveTexts();
        await this.sendFiles();
      } catch (error) {
        if (this.stop.signal.aborted || !mayPass(error as ApiException)) this.takeBack();
        throw error;
      }
    });
    if (!done || !this.page.shown) return;
    this.page.props.sheet.close(this.dream);
    if (this.isNew) showFloatingSnack(text('saved'), { gold: true });
  }

  cancel() {
    this.stop.abort();
  }

  private keep(answer: Json): DreamRecord {
    this.dream = parseDream(answer.data);
    this.page.props.sheet.answer = this.dream;
    return this.dream;
  }

  private async saveTexts() {
    const { dream, removed } = this;
    this.keep(
      await (dream
        ? this.edit.send((changes) => this.post('/v1/dream/update.php', { id: dream.id, ...changes, removed }))
        : this.edit.add((fields) => {
            this.owner = { dream_key: fields.client_id };
            return this.post('/v1/dream/create.php', fields);
          })),
    );
    this.removed = [];
    this.keepDraft();
  }

  /**
   * The photos lie on the phone with the words, and leave after them. A film is too large for that: the dream itself says
   * when it is missing.
   */
  private post(path: string, fields: Json): Promise<Json> {
    const film = !!this.film && !this.film.path;
    // Under another id than the form's, for its draft stays here: it has the film.
    const client_id = film && this.dream ? `${fields.client_id} film` : fields.client_id;
    const answer = apiPost(path, { ...fields, film, client_id });
    for (const photo of this.photos.filter(({ path }) => !path)) {
      const form = { ...this.fieldsOf(photo), photo: photo.file };
      const thing = thingOf(uploadPath, form);
      const save = { key: newKey(), path: uploadPath, text: JSON.stringify(form), isForm: true, at: Date.now(), thing };
      unanswered.begin(save, { sameFor: 0, isKept: true, isAwaited: true }, form);
    }
    return answer;
  }

  private fieldsOf(medium: Medium): Record<string, string> {
    const owner = medium === this.film ? { dream_id: String(this.dream?.id) } : this.owner;
    return { ...owner, file_key: markOf(medium) };
  }

  /** As what a photo lies on the phone, from the tap that saves it. */
  private savesOf(photo: Medium) {
    const thing = thingOf(uploadPath, { ...this.fieldsOf(photo), photo: photo.file });
    return unanswered.kept.filter((save) => save.thing === thing);
  }
  /** They are the form's alone again. */
  private takeBack(photos = this.photos) {
    for (const save of photos.flatMap(this.savesOf)) unanswered.end(save);
  }

  private async sendFiles() {
    const { unsent } = this;
    const all = unsent.reduce((sum, { file }) => sum + (file?.size ?? 0), 0);
    let gone = 0;
    for (const medium of unsent) {
      const file = medium.file as File;
      const watching = {
        cancel: this.stop.signal,
        progress: (part: number) => void (this.part = (gone + part * file.size) / all),
      };
      const field = medium === this.film ? 'video' : 'photo';
      const answer = await uploadFile(uploadPath, field, file, this.fieldsOf(medium), watching);
      gone += file.size;
      this.keep(answer);
      medium.path = toText(answer.path);
    }
  }
}
