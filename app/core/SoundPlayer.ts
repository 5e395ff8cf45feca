import { makeAutoObservable } from 'mobx';
import { say } from './language';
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
  playing = false;
  /** Both in seconds; the length is 0 as long as it is not known. */
  position = 0;
  length = 0;
  private sound: HTMLAudioElement | undefined = undefined;

  constructor() {
    makeAutoObservable<this, 'sound'>(this, { sound: false }, { autoBind: true });
  }

  /** Begins, rests or goes on. The key tells the page's sounds apart; without one the address does. */
  async toggle(address: string, key = address): Promise<void> {
    if (this.key !== key) this.open(address, key);
    if (this.playing) return this.sound?.pause();
    try {
      await this.sound?.play();
    } catch (error) {
      // Another one was begun meanwhile.
      if ((error as Error).name === 'AbortError' || this.key !== key) return;
      this.stop();
      showFloatingSnack(say(failed));
    }
  }

  seek(seconds: number): void {
    if (this.sound) this.sound.currentTime = seconds;
  }

  private open(address: string, key: string) {
    this.stop();
    this.key = key;
    const sound = new Audio(address);
    this.sound = sound;
    const on = (event: string, change: () => void) =>
      sound.addEventListener(event, () => sound === this.sound && change());
    on('play', () => (this.playing = true));
    on('pause', () => (this.playing = false));
    on('timeupdate', () => (this.position = sound.currentTime));
    on('durationchange', () => (this.length = Number.isFinite(sound.duration) ? sound.duration : 0));
    on('ended', this.stop);
  }

  stop(): void {
    const { sound } = this;
    this.sound = undefined;
    sound?.pause();
    this.key = '';
    this.playing = false;
    this.position = 0;
    this.length = 0;
  }
}
