import { reaction } from 'mobx';
import { ApiException, apiClient } from '../core/api';
import { toBoolLoose } from '../core/json';
import { Loading } from '../core/loading';
import { navigator } from '../core/navigator';
import type { Page } from '../core/page';
import { uploadProfilePhoto } from '../core/session';
import { showFloatingSnack } from '../core/snack';
import { fetchTraineeDailyReports } from '../daily_work/records';
import { onLifeCycle } from '../platform/lifeCycle';
import { pickPicture } from '../platform/pictures';
import { traineeHomeText } from './TraineeTiles.texts';

const tasks = ['training', 'workbook', 'mental_bank', 'prayer', 'reading', 'sport'];

/** The trainee's greeting, with the report of today. */
export class TraineeTodayState {
  avatarUploading = false;
  /** How many of the day's six tasks today's report marks as done; none while there is no report. */
  todayDoneCount: number | undefined = undefined;
  readonly today: Loading;

  constructor(readonly page: Page) {
    this.today = new Loading(page);
  }

  get homeUser() {
    return apiClient.currentUser;
  }

  start() {
    void this.loadTodayProgress();
    // Another day may have begun meanwhile.
    this.page.onClose(onLifeCycle((state) => state === 'resumed' && void this.loadTodayProgress()));
    // Whichever way a page was opened, the report may have been sent there.
    this.page.onClose(
      reaction(
        () => navigator.top?.name === 'home/HomeScreen',
        (isBack) => isBack && void this.loadTodayProgress(),
      ),
    );
  }

  async loadTodayProgress() {
    await this.today.run(
      () => fetchTraineeDailyReports('today'),
      ([report]) => {
        const counted = report?.done_count;
        this.todayDoneCount =
          report &&
          (typeof counted === 'number'
            ? Math.trunc(counted)
            : tasks.filter((task) => toBoolLoose(report[task])).length);
      },
    );
  }

  async uploadPhoto() {
    if (this.avatarUploading) return;
    try {
      const photo = await pickPicture({ width: 512, quality: 85 });
      if (!photo || !this.page.shown) return;
      this.avatarUploading = true;
      showFloatingSnack(traineeHomeText('photo_up'));
      await uploadProfilePhoto(photo, photo.name);
      this.tell(traineeHomeText('photo_ok'));
    } catch (error) {
      this.tell(`❌ ${error instanceof ApiException ? error.message : traineeHomeText('photo_err')}`);
    } finally {
      this.avatarUploading = false;
    }
  }

  private tell(message: string) {
    if (this.page.shown) showFloatingSnack(message);
  }
}
