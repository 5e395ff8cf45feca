/*
 * Holds the dream that the page shows and carries out its two changes. An edit waits for the form
 * and puts the dream it resolves to in place of the shown one; a deletion asks first, posts the id
 * and then closes the page. The edit leaves the page open, so it sets the answer at once for
 * whenever the page is left.
 */
import { apiPost } from '../../core/api';
import { ask } from '../../core/ask';
import { Saving } from '../../core/loading';
import type { Page } from '../../core/page';
import { showFailure, showFloatingSnack } from '../../core/snack';
import { unlessGone } from '../../core/unlessGone';
import { openDreamForm } from './DreamForm';
import type { DreamRecord } from './dreams';
import { dreamText as text } from './dreams.texts';

/** One dream in full. The page closes with true when the board has changed. */
export class DreamDetailScreenState {
  static readonly replaced = ['dream'] as const;
  dream: DreamRecord;
  readonly deleting = new Saving();

  constructor(readonly page: Page<{ dream: DreamRecord }, true>) {
    this.dream = page.props.dream;
  }

  async editDream() {
    const changed = await openDreamForm(this.dream);
    if (!changed) return;
    this.dream = changed;
    this.page.answer = true;
  }

  async deleteDream() {
    const { id, title } = this.dream;
    const question = { title: text('delete_q'), text: text('delete_text', { title }) };
    if (!(await ask({ ...question, no: text('cancel'), yes: text('delete') }))) return;
    const done = await this.deleting.run(() => unlessGone(apiPost('/v1/dream/delete.php', { id })));
    if (!done) return showFailure(`${title}: ${this.deleting.error}`);
    // The page may have been left while the request ran; then nothing is closed and no snack
    // appears.
    if (!this.page.shown) return;
    this.page.close(true);
    showFloatingSnack(text('deleted'));
  }
}
