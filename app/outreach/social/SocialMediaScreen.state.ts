/*
 * Times the member's visits to other platforms and keeps the list of posts meant for them. Opening
 * a platform begins a session, a timer compares its minutes with the daily limit each second, and
 * ending it hands the minutes to socialUsage. Only one session runs at a time, and its start is
 * also kept in the preferences while it lasts. Links, usage and posts load independently, and a
 * change to a post is followed by a fresh list.
 */
import { nameIn } from '../../../common/fileNames';
import { type Json, type JsonOf, toIntOrZero, toObject, toObjects, toText } from '../../../common/json';
import type { ListedSocialPost } from '../../../common/outreach/social';
import { socialLink, socialSites } from '../../../common/socialLinks';
import { apiGet, apiPost } from '../../core/api';
import { ask } from '../../core/ask';
import { readAgain } from '../../core/lastAnswers';
import { Loading, messageOf } from '../../core/loading';
import { navigator } from '../../core/navigator';
import type { Page } from '../../core/page';
import { onSeenAgain } from '../../core/seenAgain';
import { showFailure, showFloatingSnack } from '../../core/snack';
import { onLifeCycle } from '../../platform/lifeCycle';
import { openLink } from '../../platform/links';
import { preferences } from '../../platform/preferences';
import { copyText, shareText } from '../../platform/sharing';
import { openPostComposer } from './PostComposer';
import { choosePostAction, openDailyLimitEditor, showTimeUp } from './sheets';
import { socialText as text } from './social.texts';
import {
  keptSession,
  longest,
  minutesBetween,
  platformForName,
  type SocialPlatform,
  socialPlatforms,
  socialUsage,
} from './usage';

/**
 * Also used by the screen to find requests for posts that are still on their way, so both must
 * name the same path.
 */
export const postsPath = '/v1/social/posts.php';
const linksPath = '/v1/profile/hub.php';

export interface SocialPost {
  id: number;
  platform: SocialPlatform;
  text: string;
  status: string;
}

/**
 * A post without a status counts as pending and is therefore offered for sharing.
 */
const parseSocialPost = ({ id, platform, text, status = 'pending' }: JsonOf<ListedSocialPost>): SocialPost => ({
  id: toIntOrZero(id),
  platform: platformForName(toText(platform)),
  text: toText(text),
  status: toText(status),
});

const showSocialSnack = (message: string) => showFloatingSnack(message, { seconds: 2 });

export class SocialMediaScreenState {
  links: Json = {};
  posts: SocialPost[] = [];
  /** Of the posts that are out, only the latest are here. */
  sentTotal = 0;
  private readonly linksLoading: Loading;
  readonly postsLoading: Loading;
  /** The member is on this platform, since this moment. */
  session: { platform: SocialPlatform; start: number } | undefined = undefined;
  /**
   * The time of the last tick. The elapsed time is reckoned from this field and not from the
   * clock, so that each tick changes what the banner shows.
   */
  private now = 0;
  private timeUpShown = false;
  /**
   * Where the running session's start is kept; begin writes it, and ending the session or closing
   * the page removes it.
   */
  private readonly kept = keptSession();

  constructor(readonly page: Page) {
    this.linksLoading = new Loading(page);
    this.postsLoading = new Loading(page);
  }

  /**
   * A session left over from before is settled first, before a new one can be begun. The timer,
   * the listener and the kept entry all end with the page. Returning to the app checks at once,
   * because timers may have been held back in the background.
   */
  start() {
    const { page, kept } = this;
    socialUsage.endLeftSession();
    const timer = setInterval(this.checkSocialTimeLimit, 1000);
    page.onClose(() => clearInterval(timer));
    page.onClose(onLifeCycle((state) => state === 'resumed' && this.checkSocialTimeLimit()));
    page.onClose(() => preferences.remove(kept));
    onSeenAgain(page, this.loadSocialMedia);
    return this.loadSocialMedia();
  }

  /** Without the server the platforms are still there to be opened, and their minutes count. */
  get loading() {
    const both = [this.linksLoading, socialUsage.server.loading];
    const error = both.find((each) => each.error)?.error ?? '';
    // An error counts as done, so the platforms are shown beside it even when links or usage
    // didn't come.
    return { busy: both.some(({ busy }) => busy), done: !!error || both.every(({ done }) => done), error };
  }

  loadSocialMedia() {
    const links = readAgain(this.linksLoading, linksPath, (links) => void (this.links = links), fetchSocialLinks);
    return Promise.all([links, socialUsage.server.load(), this.reloadSocialPosts()]);
  }

  reloadSocialPosts() {
    // The total comes separately from the server, because counting the sent posts in this list
    // would give too few.
    return readAgain(this.postsLoading, `${postsPath}?action=list&status=all`, ({ posts, sent_total }) => {
      this.posts = toObjects(posts).map(parseSocialPost);
      this.sentTotal = toIntOrZero(sent_total);
    });
  }

  get pending(): SocialPost[] {
    return this.posts.filter(({ status }) => status === 'pending');
  }
  get sent(): SocialPost[] {
    return this.posts.filter(({ status }) => status === 'sent');
  }

  get usedTotal(): number {
    return socialPlatforms.reduce((sum, platform) => sum + socialUsage.minutesOn(platform), 0);
  }
  get limitTotal(): number {
    return socialPlatforms.reduce((sum, platform) => sum + socialUsage.limitOf(platform), 0);
  }

  linkOf({ key }: SocialPlatform): string {
    return toText(this.links[key]).trim();
  }

  addLink({ key }: SocialPlatform) {
    return navigator.push('account/ProfileHubPage', { field: key });
  }

  /**
   * The current time is start and first tick alike, so the elapsed time begins at 0. The flag is
   * reset so that the limit can be announced once more in this session. What is kept reads as the
   * key, a space and the milliseconds.
   */
  private begin(platform: SocialPlatform) {
    this.now = Date.now();
    this.session = { platform, start: this.now };
    this.timeUpShown = false;
    preferences.set(this.kept, `${platform.key} ${this.now}`);
  }

  /** True while the member is there. */
  isOn({ key }: SocialPlatform): boolean {
    return this.session?.platform.key === key;
  }

  /** Opened at once: browsers refuse what comes later than the tap. */
  openSocialProfile(platform: SocialPlatform) {
    // A second tap within half a second would end the new session and open the page twice. A later
    // tap does start a new session.
    const isDoubleTap = this.isOn(platform) && Date.now() - (this.session?.start ?? 0) < 500;
    if (isDoubleTap) return;
    // Not awaited, since the link must open within the tap. That is harmless to the next session,
    // because the old one is cleared before the first await inside.
    void this.endSocialSession();
    const { key } = platform;
    // Without a usable link of the member's own, the platform's front page is opened.
    const address = socialLink(key, this.linkOf(platform)) || new URL('/', socialSites[key].root).href;
    if (openLink(address)) this.begin(platform);
    else showSocialSnack(text('open_err'));
  }

  /** In seconds, from its start: clocks stand still while the phone sleeps. */
  get elapsed(): number {
    // Never negative, even if the clock was set back; 90,500 ms give 90 seconds.
    return this.session ? Math.max(0, Math.floor((this.now - this.session.start) / 1000)) : 0;
  }

  checkSocialTimeLimit() {
    if (!this.session) return;
    this.now = Date.now();
    const { platform } = this.session;
    // The recorded minutes don't include the running session, so its whole minutes are added: 25
    // recorded and 330 seconds give 25 + 5 = 30, which reaches a limit of 30.
    const minutes = socialUsage.minutesOn(platform) + Math.min(longest, Math.floor(this.elapsed / 60));
    if (this.timeUpShown || minutes < socialUsage.limitOf(platform)) return;
    // Set before the sheet opens, or the next tick would open another one over it.
    this.timeUpShown = true;
    void showTimeUp(platform, minutes).then((ends) => ends && this.endSocialSession());
  }

  async endSocialSession() {
    if (!this.session) return;
    const { platform, start } = this.session;
    const end = Date.now();
    const minutes = minutesBetween(start, end);
    // Cleared before the request, so that a second call during it returns at once and the minutes
    // aren't counted twice.
    this.session = undefined;
    preferences.remove(this.kept);
    const what = `${platform.label} ${minutes} ${text('min')}`;
    try {
      await socialUsage.addSocialUsage(platform, minutes, end);
      if (this.page.shown) showSocialSnack(`${text('ended')} · ${what}`);
    } catch {
      if (this.page.shown) showFloatingSnack(`${text('unsent')} · ${what}`);
    }
  }

  changeLimit(platform: SocialPlatform) {
    return openDailyLimitEditor(platform);
  }

  async writePost(withAi: boolean) {
    if (!(await openPostComposer(withAi))) return;
    showSocialSnack(text('saved'));
    await this.reloadSocialPosts();
  }

  private async change(action: 'send' | 'delete', { id }: SocialPost) {
    try {
      await apiPost(postsPath, { action, id });
    } catch (error) {
      showFailure(messageOf(error));
    }
    // Also after a failure, so that the list shows what the server really has.
    await this.reloadSocialPosts();
  }

  async openPostMenu(post: SocialPost) {
    const chosen = await choosePostAction(post.platform);
    if (chosen === 'copy' && (await copyText(post.text))) showSocialSnack(text('copied'));
    if (chosen === 'del') await this.change('delete', post);
  }

  async sharePostAndCheckIn(post: SocialPost) {
    await copyText(post.text); // for apps that take no text from a share sheet
    if ((await shareText(post.text)) === 'copied') showSocialSnack(text('copied'));
    // The member may have left the page while the share sheet was open, and then isn't asked.
    if (!this.page.shown) return;
    // Sharing alone doesn't prove that the post went out, so it is marked as sent only after a
    // yes.
    const posted = await ask({
      title: text('did_post'),
      no: text('not_yet'),
      yes: text('yes_posted'),
      kind: 'primary',
    });
    if (posted) await this.change('send', post);
  }
}

/** The member's own pages elsewhere, as the profile has them. */
const fetchSocialLinks = async (): Promise<Json> =>
  toObject(toObject((await apiGet(linksPath, { action: 'me' })).data).editable);

/** "@name" for a link that a member has entered in whatever form. */
export function socialHandleLabel({ key }: SocialPlatform, link: string): string {
  if (!link || (key === 'whatsapp' && !link.includes('/'))) return link;
  const address = socialLink(key, link);
  if (!URL.canParse(address)) return link;
  const name = nameIn(new URL(address).pathname.replace(/\/+$/, ''));
  return name ? `@${name.replace(/^@/, '')}` : new URL(address).host;
}
