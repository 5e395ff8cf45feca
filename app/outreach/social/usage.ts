import { dayOf } from '../../../common/clock';
import { type Json, type JsonOf, toIntOrZero, toObjects, toText } from '../../../common/json';
import type { SocialUsageToday } from '../../../common/outreach/social';
import { type SocialSite, socialSites } from '../../../common/socialLinks';
import { apiClient, apiPost, newKey, secondsAgo } from '../../core/api';
import { Followed } from '../../core/Followed';
import { today } from '../../core/today';
import { unsentTo } from '../../core/unsent';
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

/** Minutes of that day, and the daily limit, by platform. */
type Usage = Record<string, { minutes: number; limit: number; day: string }>;
const parseSocialUsage = ({ account_id, minutes_used, daily_limit }: JsonOf<SocialUsageToday>) => [
  toText(account_id),
  { minutes: toIntOrZero(minutes_used), limit: toIntOrZero(daily_limit), day: today() },
];

/** Today's minutes by platform, with those that the server has not heard of yet, and the daily limits. */
export const socialUsage = {
  /** A save is answered with its platform alone. */
  server: new Followed<Usage>(path, {}, ({ usage }, known) =>
    Array.isArray(usage)
      ? Object.fromEntries(toObjects(usage).map(parseSocialUsage))
      : { ...known, ...(usage && Object.fromEntries([parseSocialUsage(usage)])) },
  ),

  minutesOn({ key }: SocialPlatform): number {
    const here = unsentTo(path, { action: 'add', account_id: key }).filter(
      ({ at, ended_ago = 0 }) => dayOf(new Date(at - 1000 * ended_ago)) === today(),
    );
    const known = socialUsage.server.known[key];
    return here.reduce((sum, { minutes }) => sum + minutes, known?.day === today() ? known.minutes : 0);
  },
  limitOf: ({ key, limit }: SocialPlatform): number => socialUsage.server.known[key]?.limit || limit,

  /** Fails when it has to wait. However often it is sent, the server counts it once. */
  addSocialUsage({ key: account_id }: SocialPlatform, minutes: number, ended: number): Promise<Json> {
    const session = { action: 'add', account_id, minutes, key: newKey(), ended_ago: secondsAgo(ended) };
    return apiPost(path, session, { later: true });
  },

  /** Phones often close the app while the member is in another one: the session then lasted until it started again. */
  endLeftSession() {
    const [name = '', start] = (preferences.text(keptSession()) ?? '').split(' ');
    const back = performance.timeOrigin;
    const away = back - Number(start);
    if (!(away > 0)) return;
    preferences.remove(keptSession());
    if (away < longest * minute)
      socialUsage.addSocialUsage(platformForName(name), minutesBetween(Number(start), back), back).catch(() => {});
  },

  setSocialDailyLimit: ({ key: account_id }: SocialPlatform, daily_limit: number): Promise<Json> =>
    apiPost(path, { action: 'set_limit', account_id, daily_limit }),
};
