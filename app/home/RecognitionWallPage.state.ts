/*
 * Keeps the recognition wall's ranking for the chosen period and loads it. Choosing another period
 * replaces the whole Ranking object, so an answer still on its way to the old one fills a list
 * that the page no longer holds.
 */
import { makeAutoObservable } from 'mobx';
import { readAgain } from '../core/lastAnswers';
import { Loading } from '../core/loading';
import type { Page } from '../core/page';
import { onSeenLater } from '../core/seenAgain';
import { today } from '../core/today';
import { fetchRecognition, type RecognitionEntry, type RecognitionPeriod } from './recognition';

/** One period's ranking, kept apart from the others': no list ever stands under another period's name. */
class Ranking {
  entries: RecognitionEntry[] = [];
  /** The last day that it counts. */
  day = today();
  readonly loading: Loading;

  constructor(
    page: Page,
    readonly period: RecognitionPeriod,
  ) {
    this.loading = new Loading(page);
    makeAutoObservable(this, {}, { autoBind: true });
  }

  /**
   * Entries and day are assigned together, so the day named on the page belongs to the list beside
   * it.
   */
  load() {
    return readAgain(
      this.loading,
      `/v1/recognition/list.php?period=${this.period}`,
      ({ entries, day }) => Object.assign(this, { entries, day }),
      () => fetchRecognition(this.period),
    );
  }
}

export class RecognitionWallPageState {
  ranking: Ranking;

  constructor(readonly page: Page) {
    this.ranking = new Ranking(page, 'day');
  }

  async start() {
    // The closure looks up the ranking when it runs, so a later reload concerns the period chosen
    // by then and not the first one.
    onSeenLater(this.page, () => this.ranking.load());
    await this.ranking.load();
  }

  async select(period: RecognitionPeriod) {
    // Choosing the current period again keeps its list and sends no request.
    if (period === this.ranking.period) return;
    // Replaced before the wait, so the new period starts with its own empty list while its answer
    // is fetched.
    this.ranking = new Ranking(this.page, period);
    await this.ranking.load();
  }
}
