import { makeAutoObservable } from 'mobx';
import { ApiException, apiClient, apiPost } from '../core/api';
import { toIntOrZero, toText } from '../core/json';
import { navigator } from '../core/navigator';
import type { Page } from '../core/page';
import { share } from '../core/share';
import { showFloatingSnack } from '../core/snack';
import { homeText } from './home.texts';
import { fetchRecognition, type RecognitionEntry, recognitionEntryPhotoUrl } from './recognition';
import { Strip } from './strip';

const shownAtMost = 5;

export class RecognitionChannelState {
  readonly strip: Strip<RecognitionEntry>;
  /** "yesterday" while nobody has earned points today. */
  shownDay = 'today';

  constructor(private readonly page: Page<any, any>) {
    const read = async () => {
      const { entries, shownDay } = await fetchRecognition('day');
      this.shownDay = shownDay;
      return entries.slice(0, shownAtMost);
    };
    this.strip = new Strip(page, read, 'የስኬት መድረክ መጫን አልተቻለም');
    makeAutoObservable<this, 'page'>(this, { page: false }, { autoBind: true });
  }

  /** The member stands among those shown, without a face. */
  get wantsMyPhoto(): boolean {
    return this.strip.items.some(
      (entry) => entry.user_id === apiClient.currentUser?.id && !recognitionEntryPhotoUrl(entry),
    );
  }

  async applaud({ user_id, full_name }: RecognitionEntry) {
    const message = await sendApplaud(user_id, full_name).catch((error: unknown) =>
      error instanceof ApiException ? `❌ ${error.message}` : `❌ Error: ${error}`,
    );
    if (this.page.shown) showFloatingSnack(message);
  }

  share({ full_name, rank, score }: RecognitionEntry) {
    return share(homeText('recShare', { name: full_name, rank, pts: score }));
  }

  /** Whoever reports as the first of the day leads the ranking afterwards. */
  async openDailyReport() {
    await navigator.push(
      apiClient.currentUser?.role === 'trainee'
        ? 'daily_work/TraineeDailyReportScreen'
        : 'daily_work/IboDailyReportScreen',
    );
    await this.strip.load();
  }
}

async function sendApplaud(recipient_id: number, name: string): Promise<string> {
  const answer = await apiPost('/v1/recognition/applaud.php', { recipient_id });
  const total = toIntOrZero(answer.total_applauds);
  if (answer.success !== true) return `⚠️ ${toText(answer.error) || 'Failed to applaud'}`;
  return answer.is_new === true
    ? `👏 Applaud sent to ${name}! (${total} total)`
    : `✓ Already applauded ${name} today (${total} total)`;
}
