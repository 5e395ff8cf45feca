import { profileRules } from '../../common/account/accountRules';
import { ApiException, apiClient } from '../core/api';
import { showChoices } from '../core/choices';
import { Edit } from '../core/Edit';
import { textOf } from '../core/language';
import { Loading, Saving } from '../core/loading';
import type { Page } from '../core/page';
import { onSeenAgain } from '../core/seenAgain';
import { fetchProfile, updateProfile } from '../core/session';
import { showFloatingSnack } from '../core/snack';
import { staysWhileSaving } from '../core/staysWhileSaving';
import { editProfileText } from './EditProfileScreen.texts';
import { changePhoto, photoText } from './ProfilePhoto';

const fields = ['full_name', 'phone', 'country'] as const;
export type ProfileField = (typeof fields)[number];
type Texts = { [field in ProfileField]?: string };

/** What it shows of the member is the session's user, so every screen changes with it. */
export class EditProfileScreenState {
  readonly profile: Loading;
  /** What the member has typed and the server has not accepted yet; reading the profile again leaves it alone. */
  typed: Texts = {};
  errors: Texts = {};
  /** From the first letter until the server has accepted. */
  private edit: Edit | undefined = undefined;
  readonly saving = new Saving();
  readonly photoUploading = new Saving();

  constructor(readonly page: Page) {
    this.profile = new Loading(page);
    this.profile.done = apiClient.currentUser !== undefined;
  }

  start() {
    this.page.beforeBack = () => staysWhileSaving(this.saving);
    onSeenAgain(this.page, this.loadEditProfile);
    return this.loadEditProfile();
  }

  loadEditProfile() {
    return this.profile.run(fetchProfile, () => {});
  }

  textOf(field: ProfileField): string {
    return this.typed[field] ?? apiClient.currentUser?.[field] ?? (field === 'country' ? 'Ethiopia' : '');
  }

  /** What nobody has typed stays as it is shown now, whatever is read meanwhile. */
  private begin(): Edit {
    const texts = (textOf: (field: ProfileField) => string) =>
      Object.fromEntries(fields.map((field) => [field, textOf(field).trim()]));
    const shown = texts(this.textOf);
    return new Edit(
      () => texts((field) => this.typed[field] ?? shown[field] ?? ''),
      texts((field) => apiClient.currentUser?.[field] ?? ''),
    );
  }

  type(field: ProfileField, text: string) {
    this.edit ??= this.begin();
    this.typed = { ...this.typed, [field]: text };
    this.errors[field] = '';
  }

  async saveEditedProfile() {
    if (!this.profile.done || this.saving.busy) return;
    const { typed } = this;
    const texts = fields.map((field) => [field, this.textOf(field).trim()] as const);
    const wrong = texts.filter(([field, text]) => !profileRules[field].is(text));
    this.errors = Object.fromEntries(wrong.map(([field]) => [field, textOf(profileRules[field].wrong)]));
    if (wrong.length) return;
    this.edit ??= this.begin();
    const { edit } = this;
    const done = await this.saving.run(() =>
      edit.send(updateProfile).catch((error) => {
        if (error instanceof ApiException) this.errors = { ...error.errors };
        throw error;
      }),
    );
    if (done && typed === this.typed) [this.typed, this.edit] = [{}, undefined];
    if (done && this.page.shown) showFloatingSnack(editProfileText('saved'), { gold: true });
  }

  async pickProfilePhoto() {
    const source = await showChoices(photoText('change'), [
      { key: 'camera', label: editProfileText('camera') },
      { key: 'gallery', label: editProfileText('gallery') },
    ]);
    if (source) await changePhoto(this.page, this.photoUploading, source === 'camera');
  }
}
