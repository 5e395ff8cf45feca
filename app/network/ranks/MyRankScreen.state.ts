import { reaction } from 'mobx';
import { isLeader } from '../../../common/leaders';
import { apiClient, apiPost } from '../../core/api';
import { Loading, messageOf } from '../../core/loading';
import { navigator } from '../../core/navigator';
import type { Page } from '../../core/page';
import { onSeenAgain } from '../../core/seenAgain';
import { showFailure, showFloatingSnack } from '../../core/snack';
import { rankText } from './MyRankScreen.texts';
import { rankService } from './rankService';
import { type MyRank, parseMyRank, type RankRecruit } from './ranks';

interface Props {
  /** Opens at the member's recruits, some of whom are to be placed. */
  atRecruits?: boolean;
}

export class MyRankScreenState {
  rank: MyRank | undefined = undefined;
  readonly loading: Loading;
  /** By recruit, the leg that was tapped and is not stored yet. */
  readonly placing = new Map<number, string>();

  constructor(readonly page: Page<Props>) {
    this.loading = new Loading(page);
  }

  start() {
    const show = () => (this.rank = rankService.answer && parseMyRank(rankService.answer));
    this.page.onClose(reaction(() => rankService.answer, show, { fireImmediately: true }));
    onSeenAgain(this.page, this.loadMyRank);
    return this.loadMyRank();
  }

  loadMyRank() {
    return this.loading.run(
      () => rankService.fetchMyRank(),
      () => {},
    );
  }

  get isLeaderRole(): boolean {
    return isLeader(apiClient);
  }

  async openRankRequests() {
    await navigator.push('network/RankRequestsScreen');
  }

  legOf({ id, leg }: RankRecruit): string {
    return this.placing.get(id) ?? leg;
  }

  async placeRecruitInLeg(recruit: RankRecruit, leg: string) {
    const { id } = recruit;
    // The page may be read anew between two taps.
    const shown = () => this.rank?.recruits.find((each) => each.id === id) ?? recruit;
    // An earlier tap may still be on its way, and may never arrive.
    const known = { was: { leg: this.legOf(shown()) }, seen: { leg: shown().leg } };
    this.placing.set(id, leg);
    try {
      await apiPost('/v1/rank/me.php', { action: 'assign_leg', user_id: id, leg, ...known });
      shown().leg = leg;
      if (!this.page.shown) return;
      showFloatingSnack(rankText('saved'), { seconds: 2 });
      await this.loadMyRank();
    } catch (error) {
      // Also to who has left the page: they believe that it is done.
      showFailure(`${recruit.name}: ${messageOf(error)}`);
      // It may have arrived all the same.
      if (this.page.shown) void this.loadMyRank();
    } finally {
      if (this.placing.get(id) === leg) this.placing.delete(id);
    }
  }
}
