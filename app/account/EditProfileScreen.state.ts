import { profileRules } from '../../common/account/accountRules';
import { apiClient } from '../core/api';
import { showChoices } from '../core/choices';
import { textOf } from '../core/language';
import { Loading, Saving } from '../core/loading';
import type { Page } from '../core/page';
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
  readonly saving = new Saving();
  readonly photoUploading = new Saving();

  constructor(readonly page: Page) {
    this.profile = new Loading(page);
  }

  start() {
    this.page.beforeBack = () => staysWhileSaving(this.saving);
    return this.loadEditProfile();
  }

  loadEditProfile() {
    return this.profile.run(fetchProfile, () => {});
  }

  textOf(field: ProfileField): string {
    return this.typed[field] ?? apiClient.currentUser?.[field] ?? (field === 'country' ? 'Ethiopia' : '');
  }

  type(field: ProfileField, text: string) {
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
    // Another phone may have changed the rest meanwhile.
    const changes = texts.filter(([field, text]) => text !== (apiClient.currentUser?.[field] ?? ''));
    const done = await this.saving.run(() => updateProfile(Object.fromEntries(changes)));
    if (done && typed === this.typed) this.typed = {};
    if (this.page.shown) showFloatingSnack(done ? editProfileText('saved') : `⚠️ ${this.saving.error}`, { gold: true });
  }

  async pickProfilePhoto() {
    const source = await showChoices(photoText('change'), [
      { key: 'camera', label: editProfileText('camera') },
      { key: 'gallery', label: editProfileText('gallery') },
    ]);
    if (source) await changePhoto(this.page, this.photoUploading, source === 'camera');
  }
}
