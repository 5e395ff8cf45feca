import type { Json } from '../../../common/json';
import { apiPost } from '../../core/api';
import { Saving } from '../../core/loading';
import type { Page } from '../../core/page';
import { showFloatingSnack } from '../../core/snack';
import { staysUnsaved } from '../../core/staysUnsaved';
import { staysWhileSaving } from '../../core/staysWhileSaving';
import { coachingText } from './coaching.texts';

/** One section of the hub while a page edits it. `body` is what would be sent now. */
export class SectionEditing {
  readonly saving = new Saving();

  constructor(
    private readonly page: Page<any, true>,
    private readonly body: () => Json,
  ) {
    const opened = JSON.stringify(body());
    page.beforeBack = () => staysWhileSaving(this.saving) || staysUnsaved(page, JSON.stringify(body()) !== opened);
  }

  /** The page closes once the server has accepted, so that the hub is read again; on failure it stays as it is. */
  postHubAction = async (): Promise<void> => {
    if (this.page.answer) return; // a second tap, while the page goes
    const done = await this.saving.run(() => apiPost('/v1/profile/hub.php', this.body()));
    if (!this.page.shown) return;
    showFloatingSnack(done ? coachingText('saved') : `⚠️ ${this.saving.error}`);
    if (done) this.page.close(true);
  };
}
