import { makeAutoObservable, reaction } from 'mobx';
import type { Page } from '../core/page';
import { Strip } from './strip';
import { countView, fetchViralPosts, type ViralPost } from './viral';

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
    let watching: ReturnType<typeof setTimeout> | undefined;
    const watch = (post: ViralPost | undefined) => {
      clearTimeout(watching);
      if (post) watching = setTimeout(() => void countView(post), 1000);
    };
    page.onClose(reaction(() => (this.strip.isWatched ? this.strip.shown : undefined), watch));
    page.onClose(() => clearTimeout(watching));
  }

  toggleSound() {
    this.sound = !this.sound;
  }
}
