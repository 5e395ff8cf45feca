/*
 * Holds what the home's recognition strip shows: the entries, the day they belong to and the
 * applause requests under way. The strip gets its entries from the read function made in the
 * constructor, which also keeps the day of the same answer. The view hands an entry back to
 * applaud or share it, and the outcome of an applause comes up as a snack.
 */
import { makeAutoObservable, observableRef } from 'mobx';
import { toIntOrZero } from '../../common/json';
import { ApiException, apiClient, apiPost } from '../core/api';
import { navigator } from '../core/navigator';
import type { Page } from '../core/page';
import { share } from '../core/share';
import { showFloatingSnack } from '../core/snack';
import { homeText } from './home.texts';
import { dayText, fetchRecognition, type RecognitionEntry, recognitionEntryPhotoUrl } from './recognition';
import { Strip } from './strip';
import { stripText } from './strips.texts';

/**
 * Taken from the head of the ranking; a shorter ranking passes whole and an empty one stays empty.
 */
const shownAtMost = 5;

export class RecognitionChannelState {
  readonly strip: Strip<RecognitionEntry>;
  /** The day that was won: yesterday's while nobody has earned points today. */
  private day = '';
  /** Whose applause is on its way. */
  readonly applauding = new Set<number>();
  /** For screen readers; it comes later than what is seen. */
  achievementText: typeof import('./achievements.texts').achievementText | undefined = undefined;

  constructor(private readonly page: Page<any, any>) {
    // The day is stored before the entries are handed over, so the list and the day that labels it
    // come from one answer.
    const read = async () => {
      const { entries, day } = await fetchRecognition('day');
      this.day = day;
      return entries.slice(0, shownAtMost);
    };
    this.strip = new Strip(page, read, (entry) => entry.user_id);
    // The text function is kept by reference because MobX would otherwise wrap a function value as
    // an action. With autoBind the view can pass on a method such as openDailyReport without its
    // object.
    makeAutoObservable<this, 'page'>(this, { page: false, achievementText: observableRef }, { autoBind: true });
  }

  /**
   * Until the import settles the field is undefined, and the view must cope with that.
   */
  async loadAchievementText(): Promise<void> {
    this.achievementText = (await import('./achievements.texts')).achievementText;
  }

  /** "Today", "Yesterday" or a date: a ranking that has stood there overnight is not today's. */
  get dayText(): string {
    return dayText(this.day);
  }

  /** The member stands among those shown, without a face. */
  get wantsMyPhoto(): boolean {
    // With no current user the id compared is undefined, which matches no entry, so no hint
    // appears.
    return this.strip.items.some(
      (entry) => entry.user_id === apiClient.currentUser?.id && !recognitionEntryPhotoUrl(entry),
    );
  }

  /**
   * The guard is per member: a second tap for the same one is dropped while the first request
   * runs, but another member can be applauded meanwhile. A failure is turned into a message, so
   * the lines that release the button run either way.
   */
  async applaud({ user_id, full_name }: RecognitionEntry) {
    if (this.applauding.has(user_id)) return;
    this.applauding.add(user_id);
    const message = await sendApplaud(user_id, full_name).catch((error: unknown) =>
      error instanceof ApiException ? `❌ ${error.message}` : `❌ Error: ${error}`,
    );
    this.applauding.delete(user_id);
    // The answer may come after the page has gone, and then it is dropped silently.
    if (this.page.shown) showFloatingSnack(message);
  }

  share({ full_name, rank, score }: RecognitionEntry) {
    return share(homeText('recShare', { name: full_name, rank, pts: score }));
  }

  /**
   * Without a current user the role is undefined, which leads to the second screen.
   */
  openDailyReport() {
    return navigator.push(
      apiClient.currentUser?.role === 'trainee'
        ? 'daily_work/TraineeDailyReportScreen'
        : 'daily_work/IboDailyReportScreen',
    );
  }
}

/**
 * Just a literal true counts as a first applause; a missing or different is_new gives the wording
 * for a repeated one. The total falls to 0 when it is no number.
 */
async function sendApplaud(recipient_id: number, name: string): Promise<string> {
  const answer = await apiPost('/v1/recognition/applaud.php', { recipient_id });
  const total = toIntOrZero(answer.total_applauds);
  return stripText(answer.is_new === true ? 'applauded' : 'applaudedBefore', { name, n: total });
}
