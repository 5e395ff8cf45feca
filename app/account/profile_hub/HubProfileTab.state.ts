import { makeAutoObservable } from 'mobx';
import type { HubEditable } from '../../../common/account/publicPage';
import { apiPost } from '../../core/api';
import { chooseFilm } from '../../core/chooseFilm';
import { chooseSound } from '../../core/chooseSound';
import { EditedRecord } from '../../core/EditedRecord';
import type { FileUpload } from '../../core/FileUpload';
import { resolveMediaUrl } from '../../core/media';
import type { Page } from '../../core/page';
import { SoundPlayer } from '../../core/SoundPlayer';
import { fetchMe } from '../../core/session';
import { showFloatingSnack } from '../../core/snack';
import { staysUnsaved } from '../../core/staysUnsaved';
import { VoiceRecorder } from '../../core/VoiceRecorder';
import { hubUpload, uploadHubMedia } from './HubUpload';
import { hubTexts, type ProfileHubRecord } from './profileHub';
import { profileHubLabel } from './profileHub.texts';

const longestMinutes = 5;

const trimmed = (values: HubEditable): HubEditable => {
  const { years, trainees } = values.profile_stats;
  const texts = Object.fromEntries(hubTexts.map((field) => [field, values[field].trim()]));
  return { ...values, ...texts, profile_stats: { years: years.trim(), trainees: trainees.trim() } };
};

/** What the editor needs of the page that it belongs to, which reads the record. */
interface Hub {
  readonly page: Page;
  record: ProfileHubRecord;
  loadProfileHub(): Promise<unknown>;
}

/** Edits what the public page says of the member. It lives as long as the hub's page, whichever tab is open. */
export class ProfileHubEditor {
  readonly form = new EditedRecord(() => this.hub.record.editable, trimmed);
  readonly upload: FileUpload;
  readonly voice = new VoiceRecorder((file) => this.saveVoiceIntro(file), longestMinutes * 60);
  readonly player = new SoundPlayer();
  /** A voice that did not arrive. */
  unsent: File | undefined = undefined;

  constructor(private readonly hub: Hub) {
    this.upload = hubUpload(hub.page);
    makeAutoObservable<this, 'hub'>(this, { hub: false }, { autoBind: true });
  }

  start() {
    const { page } = this.hub;
    page.onClose(() => {
      this.voice.close();
      this.player.stop();
    });
    page.beforeBack = () => staysUnsaved(page, !!(this.voice.recording || this.unsent || this.upload.busy));
    this.form.keepOn(page, { name: 'hub_profile' });
  }

  showSection(section: string, shown: boolean) {
    const others = this.form.fields.profile_hidden.filter((each) => each !== section);
    this.form.enter({ profile_hidden: shown ? others : [...others, section] });
  }

  async saveProfileHub(): Promise<void> {
    const { hub } = this;
    const editable = trimmed(this.form.fields);
    const done = await this.form.send(
      (changes) => apiPost('/v1/profile/hub.php', { action: 'save', ...changes }),
      () => (hub.record = { ...hub.record, editable }),
    );
    if (!done) return;
    if (hub.page.shown) showFloatingSnack(profileHubLabel('saved'));
    // Name, phone and handle are the same ones everywhere in the app.
    void fetchMe().catch(() => {});
    await hub.loadProfileHub();
  }

  recordVoiceIntro() {
    this.player.stop();
    return this.voice.record();
  }

  async pickVoiceIntroFile() {
    const file = await chooseSound();
    if (file && this.hub.page.shown) await this.saveVoiceIntro(file);
  }

  /** The server keeps it as the page's voice at once, without the other changes. */
  async saveVoiceIntro(file: File) {
    this.unsent = file;
    const path = await uploadHubMedia(this.upload, file, 'audio', { as_voice_intro: '1' });
    if (!path || !this.hub.page.shown) return;
    this.unsent = undefined;
    this.player.stop();
    this.form.enter({ voice_intro_url: undefined });
    const { record } = this.hub;
    this.hub.record = { ...record, editable: { ...record.editable, voice_intro_url: path } };
    showFloatingSnack(profileHubLabel('saved'));
    await this.hub.loadProfileHub();
  }

  playVoiceIntro() {
    return this.player.toggle(resolveMediaUrl(this.form.fields.voice_intro_url));
  }

  removeVoiceIntro() {
    this.player.stop();
    this.form.enter({ voice_intro_url: '' });
    return this.saveProfileHub();
  }

  async uploadIntroVideo() {
    const film = await chooseFilm(longestMinutes);
    if (!film || !this.hub.page.shown) return;
    const path = await uploadHubMedia(this.upload, film, 'video');
    if (!path || !this.hub.page.shown) return;
    this.form.enter({ intro_video_url: path });
    await this.saveProfileHub();
  }
}
