import { toText } from '../../../common/json';
import { apiGet } from '../../core/api';
import { Loading } from '../../core/loading';
import type { Page } from '../../core/page';

export interface About {
  scope: 'all' | 'leg' | 'member';
  leg?: number;
  userId?: number;
  /** What the report brought along; empty where a model is asked. */
  atHand: string;
}

export class TeamAdviceState {
  advice: string;
  isAi = false;
  readonly loading: Loading;

  constructor(readonly page: Page<About>) {
    this.loading = new Loading(page);
    this.advice = page.props.atHand;
    this.loading.done = this.advice !== '';
  }

  start() {
    return this.loading.done || this.loadLegAiAdvice();
  }

  /** The server keeps a text while the figures stay the same, unless another one is wanted. */
  loadLegAiAdvice(anew = false) {
    const { scope, leg, userId } = this.page.props;
    return this.loading.run(
      () =>
        apiGet('/v1/network/leg_report.php?action=ai', { scope, leg, user_id: userId, refresh: anew ? 1 : undefined }),
      ({ advice, is_ai }) => {
        this.advice = toText(advice).trim();
        this.isAi = is_ai === true;
      },
    );
  }
}
