import { makeAutoObservable } from 'mobx';
import { navigator } from '../core/navigator';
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
    this.strip = new Strip(page, async () => (await fetchDreams()).map(toDreamStripItem), 'ህልሞችን መጫን አልተቻለም');
    makeAutoObservable(this, {}, { autoBind: true });
  }

  get film(): string {
    const address = this.strip.shown?.imageUrl ?? '';
    return isVideoAddress(address) ? address : '';
  }

  togglePlayback() {
    this.playing = !this.playing;
  }

  /** What the member changes on the board is on the home when it closes. */
  async openDreamBoard() {
    await navigator.push('growth/DreamBoardScreen');
    await this.strip.load();
  }
}
