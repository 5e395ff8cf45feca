import { makeAutoObservable } from 'mobx';
import type { Page } from '../core/page';
import { Strip } from './strip';
import { countViews, fetchViralPosts, type ViralPost } from './viral';

export class ViralStripState {
  readonly strip: Strip<ViralPost>;
  /** The member's wish, kept from film to film; off as well when the browser has refused sound. */
  sound = true;

  constructor(page: Page<any, any>) {
    this.strip = new Strip(
      page,
      () => fetchViralPosts(20),
      (post) => post.id,
    );
    makeAutoObservable(this, {}, { autoBind: true });
    countViews(page, () => (this.strip.isWatched ? this.strip.shown : undefined));
  }

  toggleSound() {
    this.sound = !this.sound;
  }
}
