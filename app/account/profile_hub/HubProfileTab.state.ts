/*
 * Keeps the member's edits to the public page and sends them, together with the voice intro and
 * the film. EditedRecord holds the changes against the hub's record; a save posts them, puts the
 * sent values into that record and has the hub read again. A voice takes another way: the server
 * stores it during the upload, so its address goes into the record directly. The start method ties
 * recorder, player and unsaved work to the life of the page.
 */
import { makeAutoObservable } from 'mobx';
import type { HubEditable } from '../../../common/account/publicPage';
import { apiPost } from '../../core/api';
import { chooseFilm } from '../../core/chooseFilm';
import { chooseSound } from '../../core/chooseSound';
import { EditedRecord } from '../../core/EditedRecord';
import { FileUpload } from '../../core/FileUpload';
import { resolveMediaUrl } from '../../core/media';
import type { Page } from '../../core/page';
import { SoundPlayer } from '../../core/SoundPlayer';
import { fetchMe } from '../../core/session';
import { showFloatingSnack } from '../../core/snack';
import { staysUnsaved } from '../../core/staysUnsaved';
import { VoiceRecorder } from '../../core/VoiceRecorder';
import { hubFile, hubPath } from './HubUpload';
import { hubTexts, type ProfileHubRecord } from './profileHub';
import { profileHubLabel } from './profileHub.texts';

/**
 * Counted in minutes: it limits a recording to 5 * 60 = 300 seconds and is also handed to the film
 * chooser.
 */
const longestMinutes = 5;

/**
 * Trims the texts named in hubTexts and the two figures, and leaves switches and lists as they
 * are. The trimmed texts are spread after the values so that they win.
 */
const trimmed = (values: HubEditable): HubEditable => {
  const { years, trainees } = values.profile_stats;
  const texts = Object.fromEntries(hubTexts.map((field) => [field, values[field].trim()]));
  return { ...values, ...texts, profile_stats: { years: years.trim(), trainees: trainees.trim() } };
};

/** What the editor needs of the page that it belongs to, which reads the record. */
interface Hub {
  readonly page: Page;
  record: ProfileHubRecord;
  readonly upload: FileUpload<'cover' | 'photo'>;
  loadProfileHub(): Promise<unknown>;
}

/** Edits what the public page says of the member. It lives as long as the hub's page, whichever tab is open. */
export class ProfileHubEditor {
  /**
   * The record is reached through a function because a save replaces hub.record with a new object,
   * and one taken here would go stale.
   */
  readonly form = new EditedRecord(() => this.hub.record.editable, trimmed);
  readonly upload: FileUpload<'voice' | 'film'>;
  readonly voice = new VoiceRecorder((file) => this.saveVoiceIntro(file), longestMinutes * 60);
  readonly player = new SoundPlayer();
  /** A voice that did not arrive. */
  unsent: File | undefined = undefined;

  constructor(private readonly hub: Hub) {
    this.upload = new FileUpload(hub.page, hubPath, {
      // The server keeps it as the page's voice at once, without the other changes.
      voice: hubFile('audio', (address) => this.takeVoice(address), { as_voice_intro: '1' }),
      film: hubFile('video', (address) => {
        // The address is entered before the save, which sends what the form holds. Other unsaved
        // changes therefore go out with the film.
        this.form.enter({ intro_video_url: address });
        return this.saveProfileHub();
      }),
    });
    // Binding lets the methods be handed over bare, as start does with saveVoiceIntro. The hub is
    // left out because it belongs to the page.
    makeAutoObservable<this, 'hub'>(this, { hub: false }, { autoBind: true });
  }

  start() {
    const { page } = this.hub;
    page.onClose(() => {
      this.voice.close();
      this.player.stop();
    });
    page.beforeBack = () => staysUnsaved(page, !!this.voice.recording);
    // Offers the voice that didn't arrive for keeping, and sends a file that is handed back like a
    // fresh one.
    const voice = { hold: () => [this.unsent], take: this.saveVoiceIntro };
    this.form.keepOn(page, { name: 'hub_profile', files: { ...this.hub.upload.files, ...this.upload.files, voice } });
  }

  showSection(section: string, shown: boolean) {
    // The section is taken out first in both cases, so hiding one twice doesn't list it twice.
    const others = this.form.fields.profile_hidden.filter((each) => each !== section);
    this.form.enter({ profile_hidden: shown ? others : [...others, section] });
  }

  async saveProfileHub(): Promise<void> {
    const { hub } = this;
    // Taken before the request, so that letters typed while it runs aren't put into the record as
    // saved.
    const editable = trimmed(this.form.fields);
    const done = await this.form.send(
      (changes) => apiPost('/v1/profile/hub.php', { action: 'save', ...changes }),
      () => (hub.record = { ...hub.record, editable }),
    );
    if (!done) return;
    if (hub.page.shown) showFloatingSnack(profileHubLabel('saved'));
    // Name, phone and handle are the same ones everywhere in the app.
    void fetchMe().catch(() => {});
    // Runs even when the page is no longer shown; only the note depends on that.
    await hub.loadProfileHub();
  }

  recordVoiceIntro() {
    this.player.stop();
    return this.voice.record();
  }

  async pickVoiceIntroFile() {
    const file = await chooseSound();
    // Choosing can take a while, and a file picked after the page has gone from view isn't sent.
    if (file && this.hub.page.shown) await this.saveVoiceIntro(file);
  }

  async saveVoiceIntro(file: File) {
    // Set before sending and cleared by takeVoice, so a failed upload leaves the file there for
    // another try.
    this.unsent = file;
    await this.upload.send('voice', file);
  }

  private async takeVoice(address: string) {
    this.unsent = undefined;
    this.player.stop();
    this.form.enter({ voice_intro_url: undefined });
    const { record } = this.hub;
    // The server has this voice already, so the address belongs in the record and not among the
    // changes still to be saved.
    this.hub.record = { ...record, editable: { ...record.editable, voice_intro_url: address } };
    showFloatingSnack(profileHubLabel('saved'));
    await this.hub.loadProfileHub();
  }

  playVoiceIntro() {
    return this.player.toggle(resolveMediaUrl(this.form.fields.voice_intro_url));
  }

  removeVoiceIntro() {
    this.player.stop();
    // An empty address removes the voice, and the save follows at once without waiting for the
    // save button.
    this.form.enter({ voice_intro_url: '' });
    return this.saveProfileHub();
  }

  async uploadIntroVideo() {
    await this.upload.send('film', await chooseFilm(longestMinutes));
  }
}
