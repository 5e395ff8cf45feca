import { apiGet } from '../core/api';
import { isObject, type Json, toObjects, toText } from '../core/json';
import { Loading } from '../core/loading';
import type { Page } from '../core/page';

/** "total_members" becomes "Total Members". */
export const humaniseStatKey = (key: string): string =>
  key
    .split(/[_ ]+/)
    .filter(Boolean)
    .map((word) => word.charAt(0).toUpperCase() + word.slice(1))
    .join(' ');

export class NetworkStatsScreenState {
  static readonly replaced = ['members'] as const;
  /** Whatever figures the server has, in its order, under names made from its keys. */
  figures: { label: string; value: string | number }[] = [];
  members: { role: string; full_name: string; email: string }[] = [];
  role = '';
  readonly loading: Loading;

  constructor(readonly page: Page) {
    this.loading = new Loading(page);
  }

  start() {
    return this.loadNetworkStats();
  }

  loadNetworkStats() {
    return this.loading.run(() => apiGet('/v1/network/stats.php'), this.applyNetworkStats);
  }

  applyNetworkStats(answer: Json) {
    const stats = answer.data ?? answer.stats;
    this.figures = Object.entries(isObject(stats) ? stats : {})
      .filter(([, value]) => typeof value === 'number' || typeof value === 'string')
      .map(([key, value]) => ({ label: humaniseStatKey(key), value }));
    this.role = toText(answer.role);
    if (answer.members)
      this.members = toObjects(answer.members).map((member) => ({
        role: toText(member.role).toLowerCase(),
        full_name: toText(member.full_name),
        email: toText(member.email),
      }));
  }
}
