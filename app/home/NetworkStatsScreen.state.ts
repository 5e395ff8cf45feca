/*
 * Loads the network figures and keeps them for the screen. `start` registers the loader to run
 * when the page is seen again and then runs it; `loadNetworkStats` reads through `readAgain`,
 * which is given `applyNetworkStats` to turn an answer into the fields. Each answer replaces all
 * of them.
 */
import { type Json, toIntOrZero, toObject, toObjects, toText } from '../../common/json';
import { readAgain } from '../core/lastAnswers';
import { Loading } from '../core/loading';
import type { Page } from '../core/page';
import { onSeenAgain } from '../core/seenAgain';
import { emptyLegs, readLeg } from './legs';

/** What is shown of the whole network, in this order. */
export const statKeys = [
  'total_ibo',
  'total_leader',
  'total_trainee',
  'total_trainee_inactive',
  'total_prospect',
  'total_sales',
] as const;

const readNewMember = (json: Json) => ({
  user_id: toText(json.user_id),
  full_name: toText(json.full_name),
  email: toText(json.email),
  phone: toText(json.phone),
  photo: toText(json.profile_photo),
  role: toText(json.role).toLowerCase(),
});

export class NetworkStatsScreenState {
  static readonly replaced = ['members'] as const;
  figures: Partial<Record<(typeof statKeys)[number], number>> = {};
  legs = emptyLegs();
  /** The newest ones. */
  members: ReturnType<typeof readNewMember>[] = [];
  role = '';
  readonly loading: Loading;

  constructor(readonly page: Page) {
    this.loading = new Loading(page);
  }

  start() {
    onSeenAgain(this.page, this.loadNetworkStats);
    return this.loadNetworkStats();
  }

  loadNetworkStats() {
    return readAgain(this.loading, '/v1/network/stats.php', this.applyNetworkStats);
  }

  applyNetworkStats(answer: Json) {
    const stats = toObject(answer.data);
    this.figures = Object.fromEntries(statKeys.map((key) => [key, toIntOrZero(stats[key])]));
    const legs = toObjects(stats.legs);
    // `emptyLegs` sets which legs there are and their order, not the answer. The match is strict,
    // so `leg_number` must be a number; a leg the answer lacks is read from an empty object and
    // keeps its row.
    this.legs = emptyLegs().map((leg) => readLeg(leg, legs.find((each) => each.leg_number === leg.id) ?? {}));
    this.role = toText(answer.role);
    this.members = toObjects(answer.members).map(readNewMember);
  }
}
