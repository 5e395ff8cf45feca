import type { Json } from '../../../common/json';
import { apiPost } from '../../core/api';
import { Edit } from '../../core/Edit';
import { keepForm } from '../../core/keepForm';
import { Saving } from '../../core/loading';
import type { Page } from '../../core/page';
import { showFloatingSnack } from '../../core/snack';
import { coachingText } from './coaching.texts';

/** One section of the hub while a page edits it. `entered` is what the page holds of it now. */
export class SectionEditing {
  readonly saving = new Saving();
  private readonly edit: Edit;

  constructor(
    private readonly page: Page<any, true>,
    private readonly action: 'save' | 'services' | 'availability' | 'blocked' | 'pay_accounts',
    entered: () => Json,
  ) {
    this.edit = new Edit(entered);
  }

  /** What the page holds in these fields is there again when the phone has ended the app: for a link from another one, say. */
  keep<State extends object>(state: State, fields: readonly (keyof State)[]): void {
    const { action, edit, saving } = this;
    keepForm(this.page, { name: `coaching_${action}`, edit, saving, state, fields });
  }

  private readonly send = (changes: Json) => apiPost('/v1/profile/hub.php', { action: this.action, ...changes });

  /** The page closes once the server has accepted, so that the hub is read again; on failure it stays as it is. */
  postHubAction = async (): Promise<void> => {
    if (this.page.answer) return; // a second tap, while the page goes
    const done = await this.saving.run(() => this.edit.send(this.send));
    if (!this.page.shown || !done) return;
    showFloatingSnack(coachingText('saved'));
    this.page.close(true);
  };
}
