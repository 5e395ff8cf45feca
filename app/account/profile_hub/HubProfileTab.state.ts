import { makeAutoObservable } from 'mobx';
import type { HubEditable } from '../../../common/account/publicPage';
import { ApiException, apiPost } from '../../core/api';
import { chooseFilm } from '../../core/chooseFilm';
import { chooseSound } from '../../core/chooseSound';
import { Edit } from '../../core/Edit';
import { FileUpload } from '../../core/FileUpload';
import { keepForm } from '../../core/keepForm';
import { Saving } from '../../core/loading';
import { resolveMediaUrl } from '../../core/media';
import type { Page } from '../../core/page';
import { SoundPlayer } from '../../core/SoundPlayer';
import { fetchMe } from '../../core/session';
import { showFloatingSnack } from '../../core/snack';
import { staysUnsaved } from '../../core/staysUnsaved';
import { VoiceRecorder } from '../../core/VoiceRecorder';
import { hubFile, hubPath } from './HubUpload';
import { type HubText, hubTexts, type ProfileHubRecord } from './profileHub';
import { profileHubLabel } from './profileHub.texts';

const longestMinutes = 5;

/** What the editor needs of the page that it belongs to, which reads the record. */
interface Hub {
  readonly page: Page;
  record: ProfileHubRecord | undefined;
  readonly upload: FileUpload<'cover' | 'photo'>;
  loadProfileHub(): Promise<unknown>;
}

/** Edits what the public page says of the member. It lives as long as the hub's page, whichever tab is open. */
export class ProfileHubEditor {
  /** What the member has changed and the server doesn't have yet; reading the hub again leaves it alone. */
  changes: Partial<HubEditable> = {};
  errors: { [field in HubText]?: string } = {};
  readonly saving = new Saving();
  readonly upload: FileUpload<'voice' | 'film'>;
  readonly voice = new VoiceRecorder((file) => this.saveVoiceIntro(file), longestMinutes * 60);
  readonly player = new SoundPlayer();
  /** A voice that did not arrive. */
  unsent: File | undefined = undefined;

  /** Of the record, from when it was read first. */
  private edit: Edit | undefined = undefined;

  constructor(private readonly hub: Hub) {
    this.upload = new FileUpload(hub.page, hubPath, {
      // The server keeps it as the page's voice at once, without the other changes.
      voice: hubFile('audio', (address) => this.takeVoice(address), { as_voice_intro: '1' }),
      film: hubFile('video', (address) => {
        this.change({ intro_video_url: address });
        return this.saveProfileHub();
      }),
    });
    makeAutoObservable<this, 'hub'>(this, { hub: false }, { autoBind: true });
  }

  start() {
    const { page } = this.hub;
    page.onClose(() => {
      this.voice.close();
      this.player.stop();
    });
    page.beforeBack = () => staysUnsaved(page, !!this.voice.recording);
  }

  /** The record was read: what the member has changed stays upon it. */
  takeRecord(record: ProfileHubRecord) {
    const take = () => void (this.hub.record = record);
    if (this.edit) return this.edit.renew(take);
    take();
    this.edit = new Edit(() => this.trimmed);
    const { edit, saving } = this;
    const voice = { hold: () => [this.unsent], take: this.saveVoiceIntro };
    const files = { ...this.hub.upload.files, ...this.upload.files, voice };
    keepForm(this.hub.page, { name: 'hub_profile', edit, saving, state: this, fields: ['changes'], files });
  }

  private get record(): ProfileHubRecord {
    return this.hub.record as ProfileHubRecord;
  }
  /** What is stored, with the changes. */
  get values(): HubEditable {
    return { ...this.record.editable, ...this.changes };
  }

  change(changes: Partial<HubEditable>) {
    this.changes = { ...this.changes, ...changes };
    for (const field of Object.keys(changes)) delete this.errors[field as HubText];
  }
  showSection(section: string, shown: boolean) {
    const others = this.values.profile_hidden.filter((each) => each !== section);
    this.change({ profile_hidden: shown ? others : [...others, section] });
  }

  private get trimmed(): HubEditable {
    const { values } = this;
    const { years, trainees } = values.profile_stats;
    const texts = Object.fromEntries(hubTexts.map((field) => [field, values[field].trim()]));
    return { ...values, ...texts, profile_stats: { years: years.trim(), trainees: trainees.trim() } };
  }

  async saveProfileHub(): Promise<void> {
    const { changes, trimmed, edit } = this;
    if (this.saving.busy || !edit) return;
    const done = await this.saving.run(async () => {
      try {
        await edit.send((changed) => apiPost('/v1/profile/hub.php', { action: 'save', ...changed }));
      } catch (error) {
        if (error instanceof ApiException) this.errors = { ...error.errors };
        throw error;
      }
    });
    if (done) {
      this.hub.record = { ...this.record, editable: trimmed };
      const since = Object.entries(this.changes).filter(([field, value]) => value !== changes[field as HubText]);
      this.changes = Object.fromEntries(since);
    }
    if (!done) return;
    if (this.hub.page.shown) showFloatingSnack(profileHubLabel('saved'));
    // Name, phone and handle are the same ones everywhere in the app.
    void fetchMe().catch(() => {});
    await this.hub.loadProfileHub();
  }

  recordVoiceIntro() {
    this.player.stop();
    return this.voice.record();
  }

  async pickVoiceIntroFile() {
    const file = await chooseSound();
    if (file && this.hub.page.shown) await this.saveVoiceIntro(file);
  }

  async saveVoiceIntro(file: File) {
    this.unsent = file;
    await this.upload.send('voice', file);
  }

  private async takeVoice(address: string) {
    this.unsent = undefined;
    this.player.stop();
    const { voice_intro_url: _, ...changes } = this.changes;
    this.changes = changes;
    this.takeRecord({ ...this.record, editable: { ...this.record.editable, voice_intro_url: address } });
    showFloatingSnack(profileHubLabel('saved'));
    await this.hub.loadProfileHub();
  }

  playVoiceIntro() {
    return this.player.toggle(resolveMediaUrl(this.values.voice_intro_url));
  }

  removeVoiceIntro() {
    this.player.stop();
    this.change({ voice_intro_url: '' });
    return this.saveProfileHub();
  }

  async uploadIntroVideo() {
    await this.upload.send('film', await chooseFilm(longestMinutes));
  }
}
