import { makeAutoObservable, reaction } from 'mobx';
import { dayOf } from '../../../common/clock';
import { type Json, type JsonOf, toIntOrZero, toObject, toObjects, toText } from '../../../common/json';
import type { SocialUsageToday } from '../../../common/outreach/social';
import { type SocialSite, socialSites } from '../../../common/socialLinks';
import { apiClient, apiGet, apiPost, newKey } from '../../core/api';
import { SendLater, secondsAgo } from '../../core/SendLater';
import { today } from '../../core/today';
import { preferences } from '../../platform/preferences';

const path = '/v1/social/usage.php';

export interface SocialPlatform {
  key: SocialSite;
  label: string;
  /** Minutes a day, until the member sets another limit. */
  limit: number;
  color: string;
}

const platform = (key: SocialSite, limit: number, color: string): SocialPlatform => ({
  key,
  label: socialSites[key].name,
  limit,
  color,
});
export const socialPlatforms = [
  platform('facebook', 20, '#3b82f6'),
  platform('telegram', 20, '#0ea5e9'),
  platform('tiktok', 15, '#a78bfa'),
  platform('youtube', 30, '#fb923c'),
  platform('instagram', 15, '#c084fc'),
  platform('linkedin', 20, '#6366f1'),
  platform('whatsapp', 20, '#10b981'),
] as const;

/** The platform of this name or key; Facebook where there is none. */
export const platformForName = (name: string): SocialPlatform =>
  socialPlatforms.find(({ key }) => key === name.toLowerCase()) ?? socialPlatforms[0];

const minute = 60_000;
/** No session counts for more minutes. */
export const longest = 240;
export const minutesBetween = (start: number, end: number): number =>
  Math.min(longest, Math.max(1, Math.ceil((end - start) / minute)));

/** Under which name the phone keeps the session that is running: its platform and start. */
export const keptSession = (): string => `social_session_${apiClient.currentUser?.id}`;

interface SocialSession {
  /** However often it is sent, the server counts it once. */
  key: string;
  platform: SocialSite;
  minutes: number;
  /** In milliseconds since 1970. */
  ended: number;
}

/** Today's minutes by platform, with those that the server has not heard of yet, and the daily limits. */
class SocialUsage {
  private known: Record<string, { minutes: number; limit: number; day: string }> = {};
  private readonly unsent = new SendLater<SocialSession>('social_sessions', (session) => this.post(session));

  constructor() {
    makeAutoObservable<this, 'unsent'>(this, { unsent: false }, { autoBind: true });
    reaction(
      () => apiClient.currentUser?.id,
      () => (this.known = {}),
    );
  }

  minutesOn({ key }: SocialPlatform): number {
    const here = this.unsent.waiting.filter(
      ({ platform, ended }) => platform === key && dayOf(new Date(ended)) === today(),
    );
    const known = this.known[key];
    return here.reduce((sum, { minutes }) => sum + minutes, known?.day === today() ? known.minutes : 0);
  }
  limitOf({ key, limit }: SocialPlatform): number {
    return this.known[key]?.limit || limit;
  }

  async fetchSocialUsageToday(): Promise<Json[]> {
    await this.unsent.send().catch(() => {}); // so that the answer has them
    return toObjects((await apiGet(path, { action: 'today' })).usage);
  }
  keep(usage: Json[]) {
    this.known = Object.fromEntries(usage.map(parseSocialUsage));
  }

  /** Keeps the minutes and sends them; fails when that has to wait. */
  addSocialUsage({ key }: SocialPlatform, minutes: number, ended: number): Promise<void> {
    return this.unsent.add({ key: newKey(), platform: key, minutes, ended });
  }

  /** Phones often close the app while the member is in another one: the session then lasted until it started again. */
  endLeftSession() {
    const [name = '', start] = (preferences.text(keptSession()) ?? '').split(' ');
    const back = performance.timeOrigin;
    const away = back - Number(start);
    if (!(away > 0)) return;
    preferences.remove(keptSession());
    if (away < longest * minute)
      this.addSocialUsage(platformForName(name), minutesBetween(Number(start), back), back).catch(() => {});
  }

  private async post({ key, platform, minutes, ended }: SocialSession) {
    const member = apiClient.currentUser?.id;
    const body = { action: 'add', account_id: platform, minutes, key, ended_ago: secondsAgo(ended) };
    const [name, usage] = parseSocialUsage(toObject((await apiPost(path, body, { background: true })).usage));
    if (member === apiClient.currentUser?.id) this.known[name] = usage;
  }

  async setSocialDailyLimit(platform: SocialPlatform, limit: number) {
    await apiPost(path, { action: 'set_limit', account_id: platform.key, daily_limit: limit });
    this.known[platform.key] = { minutes: 0, day: today(), ...this.known[platform.key], limit };
  }
}

const parseSocialUsage = ({ account_id, minutes_used, daily_limit = 15 }: JsonOf<SocialUsageToday>) =>
  [toText(account_id), { minutes: toIntOrZero(minutes_used), limit: toIntOrZero(daily_limit), day: today() }] as const;

export const socialUsage = new SocialUsage();
