import { autorun, reaction } from 'mobx';
import { isObject, toIntOrZero, toObject, toObjects, toText } from '../../common/json';
import { isLeader } from '../../common/leaders';
import { wordsOfRole } from '../../common/roles';
import type { firstStepsCard } from '../account/firstSteps/FirstStepsCard';
import { firstStepsRoom, rememberRoom } from '../account/firstSteps/firstStepsRoom';
import { ApiException, apiClient, apiGet, onSaved, serverRootUrl } from '../core/api';
import { appLanguage, textOf } from '../core/language';
import { Loading } from '../core/loading';
import { loadPart } from '../core/loadPart';
import { navigator } from '../core/navigator';
import type { Page } from '../core/page';
import { unanswered } from '../core/saves';
import { fetchMe } from '../core/session';
import { share } from '../core/share';
import { showFloatingSnack } from '../core/snack';
import { today } from '../core/today';
import { type Average, readAverage } from '../network/averages';
import { myLegs } from '../network/myLegs';
import { inbox } from '../notifications/inbox';
import type { ordersBanner } from '../outreach/orders/PresentationOrdersBanner';
import { onLifeCycle } from '../platform/lifeCycle';
import { pickPicture } from '../platform/pictures';
import { preferences } from '../platform/preferences';
import { copyText } from '../platform/sharing';
import { DreamStripState } from './DreamStrip.state';
import { inviteText } from './HeaderCard.texts';
import { homeErrorText } from './homeErrorText';
import { emptyLegs, type LegRow, readLeg } from './legs';
import { RecognitionChannelState } from './RecognitionChannel.state';
import { TraineeTodayState } from './TraineeTiles.state';
import { traineeHomeText } from './TraineeTiles.texts';
import { ViralStripState } from './ViralStrip.state';
import { openZentrova } from './zentrova';

/** After so many milliseconds others may have changed what the home shows. */
const aWhile = 60_000;
/** Nothing on the home follows from these calls. */
const inPassing = /^\/v1\/(ai|qvl_diag|notifications|recognition|deep_work|legs|viral\/view)\b/;

export class HomeScreenState {
  static readonly replaced = ['firstSteps', 'orders'] as const;
  /** Only for newcomers, and for leaders of such. */
  firstSteps: ReturnType<typeof firstStepsCard> | undefined = undefined;
  /** What is kept free for them until they have come, in pixels. */
  firstStepsRoom = firstStepsRoom();
  /** Of the member's presentation page. */
  orders: ReturnType<typeof ordersBanner> | undefined = undefined;
  /** Their place is kept where this phone has had some. */
  readonly hadOrders = preferences.flag('has_orders');
  /** Follows the session, so that a changed name, photo or handle shows at once; it stays while the session ends. */
  homeUser = apiClient.currentUser;
  bottomIndex = 0;
  avatarUploading = false;
  messengerUnread = 0;

  networkStats = {
    ibo: 0,
    trainee: 0,
    traineeInactive: 0,
    prospect: 0,
    ownProspects: 0,
    inNoLeg: 0,
    /** Some of them are the member's own recruits, who give them a leg. */
    toPlace: false,
    sales: 0,
    /** Out of 100. */
    activity: undefined as Average,
    health: undefined as Average,
    members: 0,
    /** Members who perform at all, and those at 70 % or more. */
    performing: 0,
    strong: 0,
  };
  legRows = emptyLegs();
  /** How often this phone has changed something on the server since the home opened. */
  private saves = 0;
  private lastRead = { basis: '', at: 0 };
  readonly stats: Loading;
  readonly recognition: RecognitionChannelState;
  readonly viral: ViralStripState;
  readonly dreams: DreamStripState;
  readonly today: TraineeTodayState;

  constructor(readonly page: Page<{ role: string }>) {
    this.stats = new Loading(page, homeErrorText);
    this.recognition = new RecognitionChannelState(page);
    this.viral = new ViralStripState(page);
    this.dreams = new DreamStripState(page);
    this.today = new TraineeTodayState(page);
  }

  get currentRole(): string {
    return (this.homeUser?.role || this.page.props.role).toLowerCase();
  }
  get roleLabel(): string {
    return textOf(wordsOfRole(this.currentRole));
  }
  get notificationUnread(): number {
    return inbox.unread;
  }
  get isTrainee(): boolean {
    return this.currentRole === 'trainee';
  }
  /** Leaders and super admins have one more section in the menu. */
  get isLeader(): boolean {
    return isLeader({ role: this.currentRole });
  }

  start() {
    this.page.onClose(
      autorun(() => {
        if (apiClient.currentUser) this.homeUser = apiClient.currentUser;
      }),
    );
    void this.loadDashboardStats();
    this.every(6, this.recognition.strip.next);
    this.every(5, this.dreams.strip.next);
    this.every(5, this.viral.strip.next);
    void this.refreshMessengerUnread();
    this.every(30, this.refreshMessengerUnread);
    this.page.onClose(
      reaction(
        () => inbox.newMessage,
        () => this.page.covered || void this.refreshMessengerUnread(),
      ),
    );
    this.page.onClose(
      reaction(
        () => inbox.newest.pres_order,
        () => void this.orders?.load(),
      ),
    );
    this.after(1, this.keepRemindersFresh);
    this.after(2.5, async () => (await import('./fetchAhead')).fetchAhead(this.page, this.isTrainee));
    if (preferences.text('contact_under_way'))
      this.after(1, async () => (await import('../prospects/contacting')).askWhatCame());
    this.after(5, this.recognition.loadAchievementText);
    // Later than news and updates, which go first.
    this.after(8, async () => (await import('./nudges')).showNudge(this.page, this.isTrainee));
    this.page.onClose(onSaved((path) => !inPassing.test(path) && this.saves++));
    this.page.onClose(reaction(() => `${this.page.covered} ${this.basis}`, this.lookAgain));
    this.page.onClose(onLifeCycle(this.lookAgain));
  }

  /** What the answers of the server depend on, as far as this phone knows. */
  private get basis(): string {
    return `${apiClient.token} ${this.isTrainee} ${appLanguage.code} ${today()} ${this.saves} ${unanswered.late}`;
  }

  /** Whoever comes back to the home finds what has changed meanwhile; what stands there stays until it has come. */
  private lookAgain() {
    if (this.page.covered || globalThis.document?.hidden || !apiClient.isLoggedIn) return;
    const { basis, at } = this.lastRead;
    if (basis !== this.basis || Date.now() - at > aWhile) void this.loadDashboardStats();
    void this.refreshMessengerUnread();
  }

  /** For what nobody misses when it fails. */
  after(seconds: number, work: () => Promise<unknown>) {
    const timer = setTimeout(() => void work().catch(() => {}), seconds * 1000);
    this.page.onClose(() => clearTimeout(timer));
  }

  /** Repeats while the home can be seen. */
  private every(seconds: number, work: () => unknown) {
    const timer = setInterval(() => {
      if (!this.page.covered && !globalThis.document?.hidden) void work();
    }, seconds * 1000);
    this.page.onClose(() => clearInterval(timer));
  }

  private async keepRemindersFresh() {
    const { startAlarmRefresh, stopAlarmRefresh } = await import('../services/reminderRinger');
    if (!this.page.shown) return;
    this.page.onClose(stopAlarmRefresh);
    await startAlarmRefresh();
  }

  /** All at once, what stands first first: on a slow network each round trip counts. */
  async loadDashboardStats(): Promise<void> {
    const isFirst = !this.lastRead.at; // the start or the login has just read the member
    this.lastRead = { basis: this.basis, at: Date.now() };
    await Promise.all([
      ...(this.isTrainee ? [this.today.load()] : [this.loadStats(), myLegs.server.load()]),
      this.recognition.strip.load(),
      this.viral.strip.load(),
      this.dreams.strip.load(),
      isFirst || fetchMe().catch(() => {}),
    ]);
  }

  private async loadStats() {
    await this.stats.run(
      async () => {
        const { data } = await apiGet('/v1/network/stats.php');
        if (!isObject(data)) throw new ApiException('Invalid stats response');
        return data;
      },
      (data) => {
        const scores = toObject(data.scores);
        this.networkStats = {
          ibo: toIntOrZero(data.total_ibo),
          trainee: toIntOrZero(data.total_trainee),
          traineeInactive: toIntOrZero(data.total_trainee_inactive),
          prospect: toIntOrZero(data.total_prospect),
          ownProspects: toIntOrZero(data.own_prospects),
          inNoLeg: toIntOrZero(data.in_no_leg),
          toPlace: data.to_place === true,
          sales: toIntOrZero(data.total_sales),
          activity: readAverage(scores.activity),
          health: readAverage(scores.health),
          members: toIntOrZero(scores.members),
          performing: toIntOrZero(scores.performing),
          strong: toIntOrZero(scores.strong),
        };
        const legs = toObjects(data.legs);
        this.legRows = this.legRows.map((leg) => {
          const sent = legs.find((each) => toIntOrZero(each.leg_number) === leg.id);
          return sent ? readLeg(leg, sent) : leg;
        });
        void this.loadFirstSteps(data.first_steps === true).catch(() => {});
        void this.loadOrders().catch(() => {});
      },
    );
  }

  /** Their code and their figures come after everything else, and not at all to those who have long begun. */
  private async loadFirstSteps(has: boolean) {
    try {
      if (has) {
        const { firstStepsCard } = await import('../account/firstSteps/FirstStepsCard');
        this.firstSteps ??= firstStepsCard(this.page);
        await this.firstSteps.load();
      } else {
        this.firstSteps = undefined;
        rememberRoom(0);
      }
    } finally {
      this.firstStepsRoom = 0;
    }
  }

  private async loadOrders() {
    const { ordersBanner } = await import('../outreach/orders/PresentationOrdersBanner');
    const orders = this.orders ?? ordersBanner(this.page);
    await orders.load();
    this.orders = orders;
  }

  /** What the bell counts is asked for by the poller, which runs on every page. */
  async refreshMessengerUnread(): Promise<void> {
    const answer = await apiGet('/v1/messenger/rooms.php?action=unread_total').catch(() => undefined);
    if (answer) this.messengerUnread = toIntOrZero(answer.unread_total);
  }

  showHomeSnack(message: string) {
    if (this.page.shown) showFloatingSnack(message);
  }

  /** The item stays marked while what it opened is there. */
  async onBottomNavTap(position: number, open?: () => unknown) {
    this.bottomIndex = position;
    try {
      await open?.();
    } finally {
      this.bottomIndex = 0;
    }
  }

  async uploadHomeAvatar(): Promise<void> {
    if (this.avatarUploading) return;
    try {
      const photo = await pickPicture({ width: 512, quality: 85 });
      if (!photo || !this.page.shown) return;
      this.avatarUploading = true;
      this.showHomeSnack(traineeHomeText('photo_up'));
      const part = await loadPart(() => import('../account/ProfilePhoto'));
      if (!part) return;
      await part.uploadProfilePhoto(photo, photo.name);
      this.showHomeSnack(traineeHomeText('photo_ok'));
    } catch (error) {
      this.showHomeSnack(`❌ ${error instanceof ApiException ? error.message : traineeHomeText('photo_err')}`);
    } finally {
      this.avatarUploading = false;
    }
  }

  /** Own recruits get their leg there; others are to be found. */
  openInNoLeg() {
    return this.networkStats.toPlace
      ? navigator.push('network/MyRankScreen', { atRecruits: true })
      : navigator.push('network/NetworkMembersScreen');
  }

  openLegReport(row: LegRow) {
    return navigator.push('team_reports/LegDetailScreen', { legNumber: row.id });
  }

  openZentrovaSite() {
    if (!openZentrova()) this.showHomeSnack(traineeHomeText('link_err'));
  }

  async loadPublicProfileLink(): Promise<void> {
    // Browsers copy only within some seconds of the tap; the handle makes the link without the server, too.
    const enough = new Promise<undefined>((resolve) => setTimeout(resolve, 3000));
    const hub = await Promise.race([apiGet('/v1/profile/hub.php?action=me').catch(() => undefined), enough]);
    const handle = encodeURIComponent(this.homeUser?.handle?.trim() ?? '');
    // Who has closed their page still invites people to sign up.
    const isClosed = hub?.data?.editable?.profile_public === false;
    const page = handle && `${serverRootUrl()}/${isClosed ? `j/${handle}/trainee` : `u/${handle}`}`;
    const link = (!isClosed && toText(hub?.data?.public_url).trim()) || page;
    if (!link) return this.showHomeSnack(`⚠️ ${inviteText('none')}`);
    const copied = await copyText(link);
    if (!this.page.shown) return;
    showFloatingSnack(copied ? `✅ ${inviteText(isClosed ? 'copiedSignUp' : 'copied')}\n${link}` : link, {
      action: { label: inviteText('share'), run: () => share(link) },
    });
  }
}
