/*
 * Keeps what the member types into the profile form, checks it and sends it. The form takes its
 * first values from the session's user, and loading refreshes that user rather than a copy here.
 * Saving waits until a profile is known, and the photo goes its own way with its own progress.
 */
import { profileRules } from '../../common/account/accountRules';
import { each } from '../../common/fields';
import { apiClient } from '../core/api';
import { showChoices } from '../core/choices';
import { EditedRecord } from '../core/EditedRecord';
import { textOf } from '../core/language';
import { Loading, Saving } from '../core/loading';
import type { Page } from '../core/page';
import { onSeenAgain } from '../core/seenAgain';
import { fetchProfile, updateProfile } from '../core/session';
import { showFloatingSnack } from '../core/snack';
import { editProfileText } from './EditProfileScreen.texts';
import { changePhoto, photoText } from './ProfilePhoto';

/**
 * The order is that of the checks, and the names serve as keys of the user, the rules and the
 * texts alike.
 */
const fields = ['full_name', 'phone', 'country'] as const;
export type ProfileField = (typeof fields)[number];
type Texts = Record<ProfileField, string>;
/**
 * The rules and the record both use this form of the texts, so ' 0911 ' is judged as '0911'.
 */
const trimmed = (texts: Texts): Texts => each(fields, (field) => texts[field].trim());

/** What it shows of the member is the session's user, so every screen changes with it. */
export class EditProfileScreenState {
  readonly profile: Loading;
  readonly form = new EditedRecord<Texts>(
    () => each(fields, (field) => apiClient.currentUser?.[field] ?? (field === 'country' ? 'Ethiopia' : '')),
    trimmed,
  );
  readonly photoUploading = new Saving();

  /**
   * With a user in the session the profile counts as loaded at once, and the form can be used
   * while the fresh one is fetched.
   */
  constructor(readonly page: Page) {
    this.profile = new Loading(page);
    this.profile.done = apiClient.currentUser !== undefined;
  }

  start() {
    this.form.keepOn(this.page, { name: 'profile' });
    onSeenAgain(this.page, this.loadEditProfile);
    return this.loadEditProfile();
  }

  /**
   * The answer needs no handling here, since the form reads the session's user.
   */
  loadEditProfile() {
    return this.profile.run(fetchProfile, () => {});
  }

  /**
   * Does nothing before the profile is known or while a save is running, so a double tap sends
   * once. The errors are replaced at each attempt, which clears those of fields that have been put
   * right. The notice comes only if the page is still shown.
   */
  async saveEditedProfile() {
    const { saving, fields: texts, send } = this.form;
    if (!this.profile.done || saving.busy) return;
    const wrong = fields.filter((field) => !profileRules[field].is(trimmed(texts)[field]));
    saving.errors = each(wrong, (field) => textOf(profileRules[field].wrong));
    if (wrong.length) return;
    if ((await send(updateProfile)) && this.page.shown) showFloatingSnack(editProfileText('saved'), { gold: true });
  }

  /**
   * Closing the choices without picking changes nothing.
   */
  async pickProfilePhoto() {
    const source = await showChoices(photoText('change'), [
      { key: 'camera', label: editProfileText('camera') },
      { key: 'gallery', label: editProfileText('gallery') },
    ]);
    if (source) await changePhoto(this.page, this.photoUploading, source === 'camera');
  }
}
