/*
 * Holds the member's dreams for the board and loads them at the start, when the page is seen again
 * and after one was made. What the server sends is parsed before it is kept.
 */
import { readAgain } from '../../core/lastAnswers';
import { Loading } from '../../core/loading';
import { navigator } from '../../core/navigator';
import type { Page } from '../../core/page';
import { onSeenAgain } from '../../core/seenAgain';
import { fetchDreams } from '../../home/dreams';
import { openDreamForm } from './DreamForm';
import { type DreamRecord, parseDream } from './dreams';

export class DreamBoardScreenState {
  static readonly replaced = ['dreams'] as const;
  dreams: DreamRecord[] = [];
  /** The id of the one that was made last, which comes into view. */
  newest = 0;
  readonly loading: Loading;

  constructor(readonly page: Page) {
    this.loading = new Loading(page);
  }

  start() {
    onSeenAgain(this.page, this.loadDreamBoard);
    return this.loadDreamBoard();
  }

  loadDreamBoard() {
    const keep = (dreams: Awaited<ReturnType<typeof fetchDreams>>) => void (this.dreams = dreams.map(parseDream));
    return readAgain(this.loading, '/v1/dream/list.php', keep, fetchDreams);
  }

  async createDream() {
    const dream = await openDreamForm();
    if (!dream) return;
    // Set before the list is loaded, so that the new card is already known as the newest when it
    // is first drawn and scrolls into view.
    this.newest = dream.id;
    await this.loadDreamBoard();
  }

  openDream(dream: DreamRecord) {
    return navigator.push('growth/DreamDetailScreen', { dream });
  }
}
