/*
 * Keeps the drafts, switches and running requests of the settings page. The member's data is read
 * from `apiClient.currentUser`, and a changed name or handle goes out through `updateProfile`.
 * `start` loads the profile and hands the same load to `onSeenAgain`. A changed password ends the
 * session: the success stands for two seconds, then come the logout and the login page.
 */
import { newPasswordProblem } from '../../common/account/accountRules';
import { profileFields } from '../../common/account/profile';
import { longestOf } from '../../common/fields';
import { phoneMatchKey } from '../../common/phones';
import type { Language } from '../../common/words';
import { apiClient, apiPost } from '../core/api';
import { EditedRecord } from '../core/EditedRecord';
import { Form } from '../core/Form';
import { appLanguage, setAppLanguage, textOf } from '../core/language';
import { Loading, Saving } from '../core/loading';
import type { Page } from '../core/page';
import { resetToLogin } from '../core/resetToLogin';
import { onSeenAgain } from '../core/seenAgain';
import { fetchProfile, logout, updateProfile } from '../core/session';
import { showFloatingSnack } from '../core/snack';
import { staysWhileSaving } from '../core/staysWhileSaving';
import { isAway } from '../platform/network';
import { pause } from '../platform/pause';
import { preferences } from '../platform/preferences';
import { registerPushDevice } from '../services/pushService';
import { showTextSheet } from '../ui/TextSheet';
import { changePhoto } from './ProfilePhoto';
import { languageNames, settingsText } from './SettingsPage.texts';

const showGoldSnackBar = (message: string) => showFloatingSnack(message, { gold: true, seconds: 2 });

/** What it shows of the member is the session's user, so every screen changes with it. */
export class SettingsPageState {
  readonly profile: Loading;
  readonly photoUploading = new Saving();

  editingHandle = false;
  /**
   * A draft may hold capitals, which are lowered on the way out: `My_Link` goes as `my_link`.
   */
  private readonly handle = new EditedRecord(
    () => ({ handle: this.savedHandle }),
    ({ handle }) => ({ handle: handle.toLowerCase() }),
  );
  readonly handleSaving = this.handle.saving;

  currentPassword = '';
  newPassword = '';
  confirmPassword = '';
  /** A new password that was sent without an answer: it may be the current one by now. */
  private sentPassword = '';
  passwordChanged = false;
  readonly passwordSaving = new Saving();

  voiceEnabled = preferences.flag('voice_enabled');
  liveAlertsDisabled = preferences.flag('live_alerts_disabled');

  constructor(readonly page: Page) {
    this.profile = new Loading(page);
    // With a user already in the session there is something to show, so the page need not wait for
    // the first load.
    this.profile.done = apiClient.currentUser !== undefined;
    // Asks about the handle, then the password, and stops at the first that answers true. A photo
    // upload has no say in going back.
    page.beforeBack = () => [this.handleSaving, this.passwordSaving].some(staysWhileSaving);
  }

  start() {
    onSeenAgain(this.page, this.loadSettingsProfile);
    return this.loadSettingsProfile();
  }

  loadSettingsProfile() {
    // The loaded value is dropped here, since the getters below read the session's user.
    return this.profile.run(fetchProfile, () => {});
  }

  get displayName() {
    return apiClient.currentUser?.full_name || 'Quorvella User';
  }
  get email() {
    return apiClient.currentUser?.email ?? '';
  }
  /** The member's name in the own links. */
  get savedHandle() {
    // The stored handle steps in when the session's user has none or an empty one; `changeHandle`
    // writes it.
    return apiClient.currentUser?.handle || preferences.text('profile_handle') || '';
  }

  uploadSettingsPhoto() {
    return changePhoto(this.page, this.photoUploading);
  }

  async editName() {
    const form = new Form('full_name', { text: this.displayName }, ({ text }) => ({ full_name: text.trim() }));
    const words = {
      title: settingsText('nameTitle'),
      isSmall: true,
      label: settingsText('nameHint'),
      send: settingsText('save'),
      longest: longestOf(profileFields.full_name),
      lines: 1,
    };
    // An unchanged name sends nothing and gives false, so no success is announced.
    const isChanged = await showTextSheet(words, form, async () => form.isChanged && form.send(updateProfile));
    if (isChanged && this.page.shown) showGoldSnackBar(settingsText('nameDone'));
  }

  chooseLanguage(code: Language) {
    // Choosing the current language again switches nothing but is still confirmed.
    if (code !== appLanguage.code) setAppLanguage(code);
    showGoldSnackBar(settingsText('languageDone', { language: languageNames[code] }));
  }

  /** Who has no handle yet finds the e-mail's first part proposed. */
  editHandle() {
    this.handle.forget();
    this.typeHandle(this.savedHandle || (this.email.split('@')[0] ?? ''));
    this.editingHandle = true;
  }

  get handleDraft(): string {
    return this.handle.fields.handle;
  }
  typeHandle(text: string) {
    // Drops everything but Latin letters, digits, underscore, dot and hyphen, so `my link!`
    // becomes `mylink`.
    this.handle.enter({ handle: text.replace(/[^A-Za-z0-9_.-]/g, '') });
    this.handleSaving.error = '';
  }

  async changeHandle() {
    const handle = this.handleDraft.toLowerCase();
    // Counts what the filter has left: `ab` is refused without a request, `abc` is sent.
    if (handle.length < 3) {
      this.handleSaving.error = settingsText('handleShort');
      return;
    }
    const done = await this.handle.send(updateProfile);
    // Stored even if the page has been left meanwhile; only the messages below need it open.
    if (done) preferences.set('profile_handle', handle);
    if (!this.page.shown) return;
    // After a failure the editor stays open with the draft.
    if (done) this.editingHandle = false;
    showGoldSnackBar(settingsText(done ? 'handleDone' : 'handleFailed'));
  }

  /**
   * Gives the first problem found, in the order empty field, password rules, differing
   * confirmation, or an empty string if there is none.
   */
  private passwordProblem() {
    const { currentPassword, newPassword, confirmPassword } = this;
    if (!currentPassword || !newPassword || !confirmPassword) return settingsText('passwordMissing');
    const { full_name, handle, email, phone = '' } = apiClient.currentUser ?? {};
    const problem = newPasswordProblem(newPassword, `${full_name} ${handle} ${email} ${phoneMatchKey(phone)}`);
    if (problem) return textOf(problem);
    return newPassword === confirmPassword ? '' : settingsText('passwordsDiffer');
  }

  /** The server has then signed out the member's other phones; this one follows. */
  async changePassword() {
    // Also wipes the error of the attempt before when nothing is wrong now.
    this.passwordSaving.error = this.passwordProblem();
    if (this.passwordSaving.error) return;
    // Taken before the first wait, so typing during the request changes neither the second try nor
    // what is remembered.
    const { currentPassword, newPassword, confirmPassword, sentPassword } = this;
    const change = (current_password: string) =>
      apiPost(
        '/v1/auth/change_password.php',
        {
          current_password,
          new_password: newPassword,
          confirm_password: confirmPassword,
        },
        { passing: true },
      );
    const done = await this.passwordSaving.run(() =>
      change(currentPassword).catch((error) => {
        // An unanswered attempt may have gone through. Say `old` was to become `new` and no answer
        // came: on the next try the server refuses `old` with 400, and `new` is tried as the
        // current password. With nothing remembered, or with another status, the error goes on as
        // it is.
        if (!sentPassword || error.statusCode !== 400) throw error;
        return change(sentPassword);
      }),
    );
    if (!done) {
      const { status } = this.passwordSaving;
      // Without a status, or with one that means being away, nobody knows whether the server made
      // the change. A clear refusal remembers nothing new.
      if (!status || isAway(status)) this.sentPassword = newPassword;
      return;
    }
    this.currentPassword = this.newPassword = this.confirmPassword = '';
    this.passwordChanged = true;
    await pause(2000);
    // Whoever leaves within the two seconds isn't logged out from here. The page is checked again
    // below because the logout takes time too.
    if (!this.page.shown) return;
    await logout();
    if (this.page.shown) await resetToLogin();
  }

  switchVoice() {
    this.voiceEnabled = !this.voiceEnabled;
    preferences.set('voice_enabled', this.voiceEnabled);
  }

  switchLiveAlerts() {
    this.liveAlertsDisabled = !this.liveAlertsDisabled;
    preferences.set('live_alerts_disabled', this.liveAlertsDisabled);
    // Comes after the preference is stored, so a registration that reads it finds the new value.
    void registerPushDevice();
  }
}
