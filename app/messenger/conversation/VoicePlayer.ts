import { makeAutoObservable } from 'mobx';
import { showFloatingSnack } from '../../core/snack';
import { mediaUrl } from '../messengerApi';
import { outbox } from '../outbox';
import { type ChatMessage, keyOfMessage } from '../records';
import { chatText } from './ChatRoomScreen.texts';

/** Plays the voice notes of a conversation, one at a time. */
export class VoicePlayer {
  /** Which note it holds. */
  private key = '';
  playing = false;
  /** Both in seconds. */
  position = 0;
  private length = 0;
  private sound: HTMLAudioElement | undefined = undefined;

  constructor() {
    makeAutoObservable<this, 'sound'>(this, { sound: false }, { autoBind: true });
  }

  holds(message: ChatMessage): boolean {
    return this.key === keyOfMessage(message);
  }
  lengthOf(message: ChatMessage): number {
    return (this.holds(message) && this.length) || message.duration;
  }

  /** Begins, rests or goes on. */
  async toggle(message: ChatMessage): Promise<void> {
    if (!this.holds(message)) this.open(message);
    if (this.playing) return this.sound?.pause();
    try {
      await this.sound?.play();
    } catch (error) {
      // Another one was begun meanwhile.
      if ((error as Error).name === 'AbortError' || !this.holds(message)) return;
      this.stop();
      showFloatingSnack(`⚠️ ${chatText('voice')}`);
    }
  }

  /** Goes to a part of the note, from 0 to 1. */
  seek(message: ChatMessage, part: number): void {
    if (this.sound && this.holds(message)) this.sound.currentTime = part * this.lengthOf(message);
  }

  private open(message: ChatMessage) {
    this.stop();
    this.key = keyOfMessage(message);
    const sound = new Audio(outbox.copies.get(message.client_id) ?? mediaUrl(message.id));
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
