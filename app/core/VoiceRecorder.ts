import { makeAutoObservable, observableRef, reaction } from 'mobx';
import * as shared from '../../common/sharedWords';
import { phoneCall } from '../platform/phoneCall';
import type { Recording } from '../platform/recorder';
import { vibrate } from '../platform/sounds';
import { textTable } from './language';
import { messageOf } from './loading';
import { loadPart } from './loadPart';
import { showFailure, showFloatingSnack } from './snack';

const text = textTable({
  too_short: {
    am: 'በጣም አጭር ነው — እንደገና ይቅዱ',
    en: 'Too short — record again',
    om: "Baay'ee gabaabaa dha — irra deebi'ii waraabi",
    ti: 'ኣዝዩ ሓጺር እዩ — እንደገና ቅድሑ',
  },
  mic: shared.microphoneNeeded,
});

/** How many levels the moving line shows, and how often it gets a new one. */
const line = { length: 28, every: 80 };

/**
 * Records what the member says. The microphone is held while speaking, or tapped to begin and tapped again to end.
 */
export class VoiceRecorder {
  recording: Recording | undefined = undefined;
  /** A finger rests on the microphone: letting go ends it. */
  isHeld = false;
  /** The member is asked for the microphone, or the encoder is on its way. */
  starting = false;
  /** Whole ones. */
  seconds = 0;
  levels: number[] = [];
  /** A call has come since it was begun: what was said until then waits to be sent, or thrown away. */
  isCut = false;
  /** It was let go before the recording had begun. */
  private letGo = false;
  private isOver = false;
  private pressedAt = 0;
  private restsUntil = 0;
  private ticker: ReturnType<typeof setInterval> | undefined = undefined;
  private readonly stopFollowingCalls: () => void;

  constructor(
    /** Is given what was recorded. */
    private readonly send: (file: File, seconds: number) => unknown,
    /** After so many seconds it ends by itself. */
    private readonly longest = Number.POSITIVE_INFINITY,
  ) {
    this.stopFollowingCalls = reaction(
      () => phoneCall.isOpen,
      (isOpen) => isOpen && this.cut(),
    );
    makeAutoObservable<this, 'send' | 'longest' | 'stopFollowingCalls'>(this, {
      send: false,
      longest: false,
      stopFollowingCalls: false,
      recording: observableRef,
      levels: observableRef,
    });
  }

  press() {
    this.pressedAt = performance.now();
    this.letGo = false;
    if (!this.recording && this.pressedAt > this.restsUntil) void this.record();
  }
  /** Its button has taken the place of another one: the second tap of a double tap was meant for that. */
  rest() {
    this.restsUntil = performance.now() + 500;
  }
  /** After a short touch the recording goes on until the next touch; a long touch records only as long as it lasts. */
  release(wasRecording: boolean) {
    if (!wasRecording && (this.isCut || performance.now() - this.pressedAt < 400)) return;
    this.letGo = true;
    void this.finish();
  }

  async record() {
    if (this.starting || this.recording) return;
    this.starting = true;
    this.isCut = phoneCall.isOpen;
    try {
      const part = await loadPart(() => import('../platform/recorder'));
      const isUnwanted = () => this.isOver || this.isCut;
      if (!part || isUnwanted()) return;
      const recording = await part.startRecording();
      if (!recording) return showFloatingSnack(text('mic'));
      if (isUnwanted()) return recording.cancel();
      vibrate();
      this.begin(recording);
      if (this.letGo) void this.finish();
    } catch (error) {
      showFailure(messageOf(error));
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
      if (this.seconds >= this.longest) void this.finish();
    }, line.every);
  }
  private cut() {
    this.isCut = true;
    const { recording } = this;
    if (!recording) return;
    if (this.seconds < 1) return this.cancel();
    clearInterval(this.ticker);
    const file = recording.stop();
    file.catch(() => {}); // told when it is sent
    this.recording = { level: () => 0, stop: () => file, cancel() {} };
  }
  private end() {
    const { recording, seconds } = this;
    clearInterval(this.ticker);
    this.recording = undefined;
    if (recording) this.rest();
    return { recording, seconds };
  }

  async finish() {
    const { recording, seconds } = this.end();
    if (!recording) return;
    if (seconds < 1) {
      recording.cancel();
      return showFloatingSnack(text('too_short'));
    }
    try {
      this.send(await recording.stop(), seconds);
    } catch (error) {
      showFailure(messageOf(error));
    }
  }
  cancel() {
    this.end().recording?.cancel();
  }
  /** Its page has closed. */
  close() {
    this.isOver = true;
    this.stopFollowingCalls();
    this.cancel();
  }
}
