import { makeAutoObservable, observableRef } from 'mobx';
import { messageOf } from '../../core/loading';
import { loadPart } from '../../core/loadPart';
import { showFloatingSnack } from '../../core/snack';
import type { Recording } from '../../platform/recorder';
import { vibrate } from '../../platform/sounds';
import { chatText } from '../conversation/ChatRoomScreen.texts';

/** How many levels the moving line shows, and how often it gets a new one. */
const line = { length: 28, every: 80 };

/**
 * Records what the member says. The microphone is held while speaking, or tapped to begin and tapped again to send.
 */
export class VoiceNote {
  recording: Recording | undefined = undefined;
  /** The member is asked for the microphone, or the encoder is on its way. */
  starting = false;
  /** Whole ones. */
  seconds = 0;
  levels: number[] = [];
  /** It was let go before the recording had begun. */
  private letGo = false;
  private isOver = false;
  private pressedAt = 0;
  private ticker: ReturnType<typeof setInterval> | undefined = undefined;

  constructor(private readonly send: (file: File, seconds: number) => unknown) {
    makeAutoObservable<this, 'send'>(this, { send: false, recording: observableRef, levels: observableRef });
  }

  press() {
    this.pressedAt = performance.now();
    this.letGo = false;
    if (!this.recording) void this.record();
  }
  /** A short touch has begun the recording, which goes on; a long one has held it, and a second one ends it. */
  release(wasRecording: boolean) {
    if (!wasRecording && performance.now() - this.pressedAt < 400) return;
    this.letGo = true;
    void this.finish();
  }

  async record() {
    if (this.starting || this.recording) return;
    this.starting = true;
    try {
      const part = await loadPart(() => import('../../platform/recorder'));
      const recording = await part?.startRecording();
      if (part && !recording) showFloatingSnack(`⚠️ ${chatText('mic')}`);
      if (!recording) return;
      if (this.isOver) return recording.cancel();
      vibrate();
      this.begin(recording);
      if (this.letGo) void this.finish();
    } catch (error) {
      showFloatingSnack(`⚠️ ${messageOf(error)}`);
    } finally {
      this.starting = false;
    }
  }

  private begin(recording: Recording) {
    const startedAt = performance.now();
    this.recording = recording;
    this.seconds = 0;
    this.levels = Array(line.length).fill(0);
    this.ticker = setInterval(() => {
      this.seconds = Math.floor((performance.now() - startedAt) / 1000);
      this.levels = [...this.levels.slice(1), recording.level()];
    }, line.every);
  }
  private end() {
    const { recording, seconds } = this;
    clearInterval(this.ticker);
    this.recording = undefined;
    return { recording, seconds };
  }

  async finish() {
    const { recording, seconds } = this.end();
    if (!recording) return;
    if (seconds < 1) {
      recording.cancel();
      return showFloatingSnack(chatText('too_short'));
    }
    try {
      this.send(await recording.stop(), seconds);
    } catch (error) {
      showFloatingSnack(`⚠️ ${messageOf(error)}`);
    }
  }
  cancel() {
    this.end().recording?.cancel();
  }
  /** The conversation has closed. */
  close() {
    this.isOver = true;
    this.cancel();
  }
}
