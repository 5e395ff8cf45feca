import { toDate } from '../../../common/clock';
import { toObjects } from '../../../common/json';
import { leads } from '../../../common/leaders';
import { apiClient, apiGet } from '../../core/api';
import { clockInWords, isToday, shortMonthDay } from '../../core/dates';
import { Loading, messageOf } from '../../core/loading';
import { navigator } from '../../core/navigator';
import type { Page } from '../../core/page';
import { share } from '../../core/share';
import { showFailure, showFloatingSnack } from '../../core/snack';
import { copyText } from '../../platform/sharing';
import { liveText } from './live.texts';
import {
  fetchLiveConfig,
  type LiveConfig,
  type LiveSessionRecord,
  postSessionCancel,
  postSessionEnd,
  readLiveSession,
} from './liveSessions';

/** "6:05 PM" today, "Mar 14 · 6:05 PM" on any other day; empty when it is no date. */
export function liveDateText(text: string): string {
  const date = toDate(text);
  if (!date) return '';
  return isToday(date) ? clockInWords(date) : `${shortMonthDay(date)} · ${clockInWords(date)}`;
}

export const liveSessionTypeLabel = (type: string): string =>
  liveText(type === '1-on-1' ? 't_1on1' : type === 'Leg Call' ? 't_leg' : 't_bc');

const sessionsIn = async (query: object): Promise<LiveSessionRecord[]> =>
  toObjects((await apiGet('/v1/live/sessions.php', { ...query })).sessions).map(readLiveSession);

interface Props {
  /** A leg whose meeting the form proposes, "Leg_3". */
  leg?: string | undefined;
  /** Only asks for a session's code. */
  guestMode?: boolean;
}

export class LiveSessionsScreenState {
  static readonly replaced = ['feed', 'mine'] as const;
  feed: LiveSessionRecord[] = [];
  mine: LiveSessionRecord[] = [];
  config: LiveConfig | undefined = undefined;
  /** The member has asked for the lists; those that come by themselves show no sign of it. */
  refreshing = false;
  code = '';
  readonly loading: Loading;

  constructor(readonly page: Page<Props>) {
    this.loading = new Loading(page);
  }

  start(): void {
    if (this.page.props.guestMode) return;
    void this.loadLiveSessions();
    const timer = setInterval(this.reloadLiveSessionsTick, 20_000);
    this.page.onClose(() => clearInterval(timer));
  }

  reloadLiveSessionsTick(): void {
    if (!this.page.covered && !globalThis.document?.hidden) void this.loadLiveSessions(true);
  }

  async loadLiveSessions(silent = false): Promise<void> {
    this.refreshing = !silent;
    const ask = () =>
      Promise.all([
        sessionsIn({ action: 'feed' }),
        sessionsIn({ action: 'list', status: 'all', limit: 30 }),
        fetchLiveConfig().catch(() => undefined),
      ]);
    await this.loading.run(ask, ([feed, own, config]) => {
      this.feed = feed;
      this.mine = own.filter(({ status }) => status === 'live' || status === 'scheduled');
      this.config = config;
    });
    this.refreshing = false;
  }

  /** Whoever brings members together may start a live. */
  get isLiveLeader(): boolean {
    return leads(apiClient);
  }
  get liveNow(): LiveSessionRecord[] {
    return this.feed.filter(({ status, isMine }) => status === 'live' && !isMine);
  }
  get upcoming(): LiveSessionRecord[] {
    return this.feed.filter(({ status, isMine }) => status === 'scheduled' && !isMine);
  }

  async openLiveRoom({ id }: Pick<LiveSessionRecord, 'id'>): Promise<void> {
    await navigator.push('calls/LiveRoomScreen', { sessionId: id });
    if (this.page.shown) await this.loadLiveSessions(true);
  }

  async openLiveCreateForm(): Promise<void> {
    const livekitAvailable = this.config?.hasMedia ?? true; // the server hasn't said that it has none
    const id = await navigator.push('calls/LiveSessionForm', { livekitAvailable, leg: this.page.props.leg });
    if (!this.page.shown) return;
    await this.loadLiveSessions(true);
    if (id && this.page.shown) await this.openLiveRoom({ id });
  }

  cancelOwnSession({ id, topic }: LiveSessionRecord): Promise<void> {
    return this.change(topic, postSessionCancel(id));
  }
  endOwnSession({ id, topic }: LiveSessionRecord): Promise<void> {
    return this.change(topic, postSessionEnd(id));
  }
  private async change(topic: string, call: Promise<unknown>): Promise<void> {
    try {
      await call;
      void this.loadLiveSessions(true);
    } catch (error) {
      showFailure(`${topic}: ${messageOf(error)}`);
    }
  }

  async copyGuestLink({ guestLink }: LiveSessionRecord): Promise<void> {
    showFloatingSnack((await copyText(guestLink)) ? liveText('copied') : guestLink);
  }
  shareGuestLink({ topic, guestLink }: LiveSessionRecord): Promise<void> {
    return share(`🔴 ${topic}\n${guestLink}`);
  }

  joinLiveByCode(): void {
    const code = this.code.toUpperCase().replace(/[^A-Z0-9]/g, '');
    if (code) void navigator.push('calls/LiveWebPage', { code });
  }
}
