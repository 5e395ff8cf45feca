/*
 * Holds the editable copy of one portfolio work and turns it back into a record when it is saved.
 * The constructor copies the item into plain fields, then builds a form around the entered getter
 * and three upload slots whose callbacks write stored addresses into those same fields. The start
 * method gives the form the names of the fields to keep. Saving first looks for the one value that
 * the item's kind can't do without, and asks for it instead of sending.
 */
import type { portfolioFields } from '../../../common/account/portfolio';
import type { FieldsOf } from '../../../common/fields';
import type { Json } from '../../../common/json';
import { chooseFilm } from '../../core/chooseFilm';
import type { Page } from '../../core/page';
import { showFloatingSnack } from '../../core/snack';
import { confirmHubDelete } from './confirmHubDelete';
import { HubForm } from './HubForm';
import { hubFile } from './HubUpload';
import { hubItemLabel } from './hubItems.texts';
import type { HubItem } from './profileHub';

/** Lists show these where a picture or a film has no title. */
const placeholders: Record<string, string> = { photo: '📷', video: '🎬' };

/** Writes one work of the portfolio. */
export class HubItemEditorState {
  readonly item: HubItem;
  title = '';
  subtitle = '';
  description = '';
  fromYear = '';
  toYear = '';
  /** An address on the web, or where an uploaded film is stored. */
  videoLink = '';
  album = '';
  /** Where the pictures are stored. */
  mainImage = '';
  images: string[] = [];
  links: { label: string; url: string }[] = [];
  isCurrent = false;
  visible = true;
  readonly form: HubForm<'main' | 'more' | 'film'>;

  constructor(readonly page: Page<{ item: HubItem }, true>) {
    this.item = page.props.item;
    this.fillItemEditor();
    const { id, kind } = this.item;
    // The values go in as a function, so the form reads them when it calls it and not as they were
    // at construction. An item without an id spreads nothing here, so the request then has no id
    // key.
    this.form = new HubForm(page, { action: 'item_save', ...(id && { id }), kind }, () => this.entered, {
      main: hubFile('image', (address) => (this.mainImage = address)),
      more: hubFile('image', (address) => this.images.push(address)),
      film: hubFile('video', (address) => (this.videoLink = address)),
    });
  }

  start() {
    const { item } = this;
    // A stored work is kept under its id, such as hub_12, and a new one under its kind, such as
    // hub_book, so new works of two kinds don't mix.
    this.form.keep(`hub_${item.id ?? item.kind}`, this, [
      'title',
      'subtitle',
      'description',
      'fromYear',
      'toYear',
      'videoLink',
      'album',
      'mainImage',
      'images',
      'links',
      'isCurrent',
      'visible',
    ]);
  }

  private fillItemEditor() {
    const { item } = this;
    // A photo titled 📷 opens with an empty title, so the placeholder isn't edited as if someone
    // had typed it.
    this.title = item.title === placeholders[item.kind] ? '' : item.title;
    this.subtitle = item.subtitle;
    this.description = item.description;
    this.fromYear = item.start_year;
    this.toYear = item.end_year;
    this.videoLink = item.media_raw;
    this.album = item.album;
    this.mainImage = item.image_raw;
    // Pictures and links are copied because the editor changes them in place; without the copies
    // the item handed to the page would change before any save.
    this.images = [...item.images_raw];
    this.links = item.links.map((link) => ({ ...link }));
    this.isCurrent = item.is_current;
    this.visible = item.visible;
    // A book without links gets one labelled row to fill in. If its address stays blank, the
    // entered getter leaves the row out.
    if (!this.links.length && item.kind === 'book') this.links.push({ label: 'Amazon', url: '' });
  }

  private get entered(): Json {
    // Trimming comes before the filter below, so a row whose address is only spaces is dropped
    // even if it has a label. A row with an address but no label is sent.
    const links = this.links.map(({ label, url }) => ({ label: label.trim(), url: url.trim() }));
    // For a current work the end year goes out empty, while toYear keeps what was typed and is
    // back when the switch is turned off.
    return {
      title: this.title.trim(),
      subtitle: this.subtitle.trim(),
      description: this.description.trim(),
      start_year: this.fromYear.trim(),
      end_year: this.isCurrent ? '' : this.toYear.trim(),
      is_current: this.isCurrent,
      image_url: this.mainImage,
      images: this.images,
      media_url: this.videoLink.trim(),
      album: this.album.trim(),
      visible: this.visible,
      links: links.filter(({ url }) => url),
    } satisfies FieldsOf<typeof portfolioFields>;
  }

  chooseMainImage() {
    return this.form.upload.choosePicture('main', 1600);
  }
  addImage() {
    return this.form.upload.choosePicture('more', 1600);
  }
  async uploadItemVideo() {
    await this.form.upload.send('film', await chooseFilm(10));
  }

  /** What has to be there and is not, with its caption. */
  private get missing() {
    // A photo needs its main picture, a video its address, every other kind a title. The pair
    // holds the name of the record's field and the key of its caption.
    const { kind } = this.item;
    if (kind === 'photo') return this.mainImage ? undefined : (['image_url', 'main_img'] as const);
    if (kind === 'video') return this.videoLink.trim() ? undefined : (['media_url', 'video_link'] as const);
    return this.title.trim() ? undefined : (['title', 'title'] as const);
  }

  async saveHubItem() {
    // With nothing missing both names are undefined and the save goes ahead. The note appears only
    // when the save reports success.
    const [field, caption] = this.missing ?? [];
    if (field) this.form.askFor(field, hubItemLabel(caption));
    else if (await this.form.save()) showFloatingSnack(hubItemLabel('saved'));
  }

  async deleteHubItem() {
    if (await confirmHubDelete(hubItemLabel('del_q'))) await this.form.delete();
  }
}
