/*
 * Holds the state of the hub page: the record that was read, the open tab, the uploads of cover
 * and photo, and the editor for the profile. Data flows one way: `loadProfileHub` replaces
 * `record` as a whole, and whatever changes something on the server calls it again instead of
 * patching the record. The coaching part is loaded separately, when its tab is first opened.
 */
import type { SocialSite } from '../../../common/socialLinks';
import { FileUpload } from '../../core/FileUpload';
import { readAgain } from '../../core/lastAnswers';
import { Loading } from '../../core/loading';
import { loadPart } from '../../core/loadPart';
import { navigator } from '../../core/navigator';
import type { Page } from '../../core/page';
import { onSeenAgain } from '../../core/seenAgain';
import { fetchMe } from '../../core/session';
import { share } from '../../core/share';
import { showFloatingSnack } from '../../core/snack';
import { copyText } from '../../platform/sharing';
import { ProfileHubEditor } from './HubProfileTab.state';
import { hubFile, hubPath } from './HubUpload';
import { fetchProfileHub, type ProfileHubRecord, readProfileHub } from './profileHub';
import { profileHubLabel } from './profileHub.texts';

const hubTabs = ['t_profile', 't_works', 't_reviews', 't_coach'] as const;
type HubTab = (typeof hubTabs)[number];

/** Where members keep what their public page shows. Only this page reads the record; its tabs are given it. */
export class ProfileHubPageState {
  static readonly replaced = ['record', 'coaching'] as const;
  /**
   * An empty record, read like a real one, so getters such as `tabs` and `link` work before the
   * first answer.
   */
  record = readProfileHub({});
  readonly loading: Loading;
  readonly upload: FileUpload<'cover' | 'photo'>;
  tab: HubTab = 't_profile';
  readonly editor: ProfileHubEditor;
  /** It comes with its first use. */
  coaching: ReturnType<typeof import('./HubCoachTab').coachingTab> | undefined = undefined;

  /** Notifications lead to the tab that they are about, other pages to a field of the profile. */
  constructor(readonly page: Page<{ tab?: HubTab; bookingId?: number | undefined; field?: SocialSite }>) {
    this.loading = new Loading(page);
    // Neither upload uses the address it is handed; both read the hub again, so the picture shown
    // is the one in the record.
    this.upload = new FileUpload(page, hubPath, {
      cover: hubFile('cover', () => this.loadProfileHub()),
      photo: hubFile('photo', () => {
        void fetchMe().catch(() => {}); // it is the same one everywhere in the app
        return this.loadProfileHub();
      }),
    });
    this.editor = new ProfileHubEditor(this);
  }

  /**
   * The editor starts before the hub is read. A tab named in the props is opened without waiting,
   * so its loading runs beside that of the record, and only the record's is returned.
   */
  start() {
    this.editor.start();
    if (this.page.props.tab) void this.openTab(this.page.props.tab);
    onSeenAgain(this.page, this.loadProfileHub);
    return this.loadProfileHub();
  }

  loadProfileHub() {
    const keep = (record: ProfileHubRecord) => void (this.record = record);
    return readAgain(this.loading, '/v1/profile/hub.php?action=me', keep, fetchProfileHub);
  }

  /**
   * Coaching is offered only to leaders. Until the record is read, `is_leader` is false and the
   * tab is missing.
   */
  get tabs(): HubTab[] {
    return hubTabs.filter((tab) => tab !== 't_coach' || this.record.is_leader);
  }

  /** Pulled down. */
  refresh() {
    if (this.tab === 't_coach') void this.coaching?.refresh();
    return this.loadProfileHub();
  }

  /**
   * The tab changes at once, and the coaching part follows. If it cannot be loaded, the earlier
   * tab comes back, but only when the member has not moved on meanwhile. Two openings in a row may
   * both wait for the part; `??=` keeps the first state and drops the second.
   */
  async openTab(tab: HubTab) {
    const before = this.tab;
    this.tab = tab;
    if (tab !== 't_coach' || this.coaching) return;
    const part = await loadPart(() => import('./HubCoachTab'));
    if (part) this.coaching ??= part.coachingTab(this.page, this.loadProfileHub, this.loading);
    else if (this.tab === tab) this.tab = before;
  }

  async uploadHubImage(kind: 'cover' | 'photo') {
    if (!this.upload.busy) await this.upload.choosePicture(kind, kind === 'cover' ? 1800 : 900);
  }

  get link(): string {
    return this.record.public_url;
  }

  /**
   * When copying fails, the link itself is shown instead of the confirmation, so the member can
   * still read it.
   */
  async copyPublicLink() {
    showFloatingSnack((await copyText(this.link)) ? profileHubLabel('copied') : this.link);
  }

  sharePublicProfile() {
    return share(`${this.record.full_name}\n${this.link}`);
  }

  async openHubPreview() {
    await navigator.push('account/HubPreviewPage', { address: this.link });
  }
}
