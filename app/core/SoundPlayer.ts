import { makeAutoObservable } from 'mobx';
import { textOf } from './language';
import { Player } from './Player';
import { showFloatingSnack } from './snack';

const failed = {
  am: '⚠️ ድምፁን ማጫወት አልተቻለም',
  en: '⚠️ Could not play the sound',
  om: "⚠️ Sagalicha taphachiisuun hin danda'amne",
  ti: '⚠️ ነቲ ድምጺ ምጽዋት ኣይተኻእለን',
};

/** Plays the sounds of a page, one at a time. */
export class SoundPlayer {
  /** Which one it holds; none when empty. */
  key = '';
  private readonly player = new Player({
    onEnd: () => this.stop(),
    onFail: () => {
      this.stop();
      showFloatingSnack(textOf(failed));
    },
  });

  constructor() {
    makeAutoObservable<this, 'player'>(this, { player: false }, { autoBind: true });
  }

  get playing(): boolean {
    return this.player.playing;
  }
  /** Both in seconds; the length is 0 as long as it is not known. */
  get position(): number {
    return this.player.position;
  }
  get length(): number {
    return this.player.duration;
  }

  /** Begins, rests or goes on. The key tells the page's sounds apart; without one the address does. */
  toggle(address: string, key = address): void {
    if (this.key === key) this.player.togglePlayPause();
    else {
      this.player.open({ address });
      this.key = key;
    }
  }

  seek(seconds: number): void {
    this.player.seek(seconds);
  }

  stop(): void {
    this.key = '';
    this.player.close();
  }
}
