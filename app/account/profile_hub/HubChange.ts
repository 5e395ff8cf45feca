import { makeAutoObservable } from 'mobx';
import { useState } from 'preact/hooks';
import type { Json } from '../../../common/json';
import { apiPost, newKey, type Sending } from '../../core/api';
import { Saving } from '../../core/loading';
import { showFailure } from '../../core/snack';
import { unlessGone } from '../../core/unlessGone';
import type { HubTestimonial } from './profileHub';

/**
 * Changes the entries of one of the hub's lists with a tap. The next tap counts when the list has been read again: by
 * then another entry may lie under the finger.
 */
export class HubChange {
  /** Of the entry that is being changed. */
  id = 0;
  /** `reload` has the hub read again. */
  constructor(private readonly reload: () => Promise<unknown>) {
    makeAutoObservable<this, 'reload'>(this, { reload: false }, { autoBind: true });
  }

  private async send(id: number, change: Json, sending?: Sending): Promise<void> {
    if (this.id) return;
    this.id = id;
    const saving = new Saving();
    const post = () => apiPost('/v1/profile/hub.php', { ...change, id }, sending);
    const done = await saving.run(() => (change.status === 'deleted' ? unlessGone(post()) : post()));
    if (!done) showFailure(saving.error);
    await this.reload(); // what was refused doesn't stand there as it was shown, and a lost answer may have changed it
    this.id = 0;
  }

  /** One place up (-1) or down (1) among the works of its kind. */
  moveHubItem(id: number, dir: -1 | 1): Promise<void> {
    return this.send(id, { action: 'item_move', dir }, { key: newKey(), passing: true }); // each tap counts
  }

  /** `pending` takes a testimonial off the page again. */
  setTestimonialStatus(
    { id, status: shown }: Pick<HubTestimonial, 'id' | 'status'>,
    status: 'approved' | 'rejected' | 'pending' | 'deleted',
  ): Promise<void> {
    return this.send(id, { action: 'testimonial', status, was: { status: shown } });
  }
}

/** Lives as long as the list is seen. */
export const useHubChange = (reload: () => Promise<unknown>): HubChange => useState(() => new HubChange(reload))[0];
