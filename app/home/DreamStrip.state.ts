import { makeAutoObservable } from 'mobx';
import type { Page } from '../core/page';
import { isVideoAddress } from '../platform/Video';
import { type DreamStripItem, fetchDreams, toDreamStripItem } from './dreams';
import { Strip } from './strip';

export class DreamStripState {
  readonly strip: Strip<DreamStripItem>;
  /** The member's wish, kept from film to film. */
  playing = true;
  /** The address of the film that can be played. */
  ready = '';

  constructor(page: Page<any, any>) {
    this.strip = new Strip(
      page,
      async () => (await fetchDreams()).map(toDreamStripItem),
      (dream) => dream.id,
    );
    makeAutoObservable(this, {}, { autoBind: true });
  }

  get film(): string {
    const address = this.strip.shown?.imageUrl ?? '';
    return isVideoAddress(address) ? address : '';
  }

  togglePlayback() {
    this.playing = !this.playing;
  }
}
