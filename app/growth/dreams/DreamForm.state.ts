import { ApiException, apiPost } from '../../core/api';
import { askToLeave } from '../../core/askToLeave';
import { chooseFilm } from '../../core/chooseFilm';
import { choosePictures } from '../../core/choosePicture';
import { mostMegabytes } from '../../core/fileLimits';
import { type Json, toText } from '../../core/json';
import { Saving } from '../../core/loading';
import { resolveMediaUrl } from '../../core/media';
import type { Page } from '../../core/page';
import { smallPicture } from '../../core/smallPicture';
import { showFloatingSnack } from '../../core/snack';
import { staysWhileSaving } from '../../core/staysWhileSaving';
import { uploadFile } from '../../core/uploads';
import { dreamText as text } from './dreams.texts';
import { type DreamCategory, type DreamRecord, parseDream, targetDateOf } from './records';

export const mostPhotos = 10;
export const longestFilm = 5;

interface Photo {
  /** Where it is stored; empty until it has been sent. */
  path: string;
  file?: File;
  /** Under which the sheet shows it. */
  address: string;
}

interface Props {
  /** The dream to edit; a new one is made without it. */
  dream: DreamRecord | undefined;
  /** Closes with the dream as it is stored then, also when it is left before all files have arrived. */
  sheet: Page<object, DreamRecord>;
}

/** Makes a dream or edits one. */
export class DreamFormState {
  static readonly replaced = ['dream', 'film'] as const;
  /** As the server has it; nothing until it has one. */
  dream: DreamRecord | undefined;
  title = '';
  year = '';
  description = '';
  category: DreamCategory = 'others';
  photos: Photo[] = [];
  film: File | undefined = undefined;
  /** Chosen photos are being scaled down. */
  preparing = false;
  /** How much of the files has left the phone, from 0 to 1. */
  part = 0;
  private readonly saving = new Saving();
  private stop = new AbortController();
  private hasRemoved = false;
  private readonly opened: string;

  constructor(readonly page: Page<Props>) {
    this.dream = page.props.dream;
    if (this.dream) {
      const { title, targetYear, description, imagePaths } = this.dream;
      Object.assign(this, { title, year: targetYear, description });
      this.photos = imagePaths.map((path) => ({ path, address: resolveMediaUrl(smallPicture(path, 320)) }));
    }
    this.opened = this.entered;
  }

  start() {
    const { page } = this;
    page.props.sheet.beforeBack = this.stays;
    page.onClose(() => {
      this.stop.abort();
      for (const { file, address } of this.photos) if (file) URL.revokeObjectURL(address);
    });
  }

  private get entered(): string {
    const { title, year, description, category, photos, film } = this;
    return JSON.stringify([title, year, description, category, photos.map(({ address }) => address), film?.name]);
  }

  private stays(): boolean {
    if (staysWhileSaving(this.saving)) return true;
    if (this.entered === this.opened) return false;
    const { sheet } = this.page.props;
    void askToLeave().then((leave) => leave && sheet.close(sheet.answer));
    return true;
  }

  get isNew(): boolean {
    return !this.page.props.dream;
  }
  /** One that did not arrive with the new dream can still be added. */
  get takesFilm(): boolean {
    return !this.dream?.videoUrl;
  }
  get busy(): boolean {
    return this.saving.busy;
  }
  get hasUnsent(): boolean {
    return !!this.film || this.photos.some(({ path }) => !path);
  }

  async addPhotos() {
    const room = mostPhotos - this.photos.length;
    const limits = this.isNew ? { width: 1200, height: 900, quality: 70 } : { width: 1600, quality: 75 };
    const take = (file: File) => {
      if (this.page.shown) this.photos.push({ path: '', file, address: URL.createObjectURL(file) });
    };
    const chosen = await choosePictures({ ...limits, chosen: () => (this.preparing = true) }, room, take);
    this.preparing = false;
    if (chosen > room) showFloatingSnack(text('most_photos', { most: mostPhotos }));
  }

  removePhoto(place: number) {
    const [photo] = this.photos.splice(place, 1);
    // Also one that was never seen to arrive: the server may have it.
    this.hasRemoved = true;
    if (photo?.file) URL.revokeObjectURL(photo.address);
  }

  async chooseFilm() {
    this.film = (await chooseFilm(longestFilm, mostMegabytes.video)) ?? this.film;
  }

  /** What went wrong with the last save, and that another one goes on where it broke off. */
  get problem(): string {
    if (this.busy) return '';
    const isHalfSent = this.hasUnsent && this.dream !== this.page.props.dream;
    const { error: last } = this.saving;
    const isSettled = this.stop.signal.aborted || (last === text('untitled') && this.title.trim());
    const error = isSettled ? '' : last;
    return [error, isHalfSent && text('unsent')].filter(Boolean).join(' ');
  }

  /** The sheet closes once the server has everything; until then each save sends what is missing. */
  async save() {
    if (this.busy) return;
    this.stop = new AbortController();
    this.part = 0;
    const done = await this.saving.run(async () => {
      if (!this.title.trim()) throw new ApiException(text('untitled'));
      const id = await this.saveTexts();
      await this.sendFiles(id);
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

  private async saveTexts(): Promise<number> {
    const { dream, title, description, category, year } = this;
    const target_date = targetDateOf(year);
    const body = {
      title: title.trim(),
      description: description.trim(),
      ...(this.isNew && { category }),
      ...(target_date && { target_date }),
    };
    if (!dream) return this.keep(await apiPost('/v1/dream/create.php', body)).id;
    const image_urls = this.photos.flatMap(({ path }) => path || []);
    const changes = { id: dream.id, ...body, ...(this.hasRemoved && { image_urls }) };
    this.keep(await apiPost('/v1/dream/update.php', changes));
    this.hasRemoved = false;
    return dream.id;
  }

  private async sendFiles(dreamId: number) {
    const unsent = this.photos.filter(({ path }) => !path);
    const all = [...unsent.map(({ file }) => file), this.film].reduce((sum, file) => sum + (file?.size ?? 0), 0);
    let gone = 0;
    const send = async (field: 'photo' | 'video', file: File) => {
      const watching = {
        cancel: this.stop.signal,
        progress: (part: number) => void (this.part = (gone + part * file.size) / all),
      };
      const fields = { dream_id: String(dreamId) };
      const answer = await uploadFile('/v1/dream/upload.php', field, file, file.name, fields, watching);
      gone += file.size;
      this.keep(answer);
      return toText(answer.path);
    };
    for (const photo of unsent) photo.path = await send('photo', photo.file as File);
    if (this.film) await send('video', this.film);
    this.film = undefined;
  }
}
