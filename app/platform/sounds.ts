import alarm from '../assets/sounds/qvl_alarm.wav?url&no-inline';
import message from '../assets/sounds/qvl_msg.wav?url&no-inline';
import ring from '../assets/sounds/qvl_ring.wav?url&no-inline';
import ringback from '../assets/sounds/qvl_ringback.wav?url&no-inline';
import { pause } from './pause';

/** The app's own sounds, by the names that notification channels use. */
export const sounds = { qvl_msg: message, qvl_ring: ring, qvl_ringback: ringback, qvl_alarm: alarm };

export interface Playing {
  /** False when it cannot be heard: a browser keeps a page silent until it has been touched. */
  heard: Promise<boolean>;
  stop(): void;
}

/** Plays a sound; if asked several times, with a short pause between. One that loops goes on until it is stopped. */
export function playSound(address: string, { volume = 1, times = 1, loop = false } = {}): Playing {
  const player = new Audio(address);
  player.volume = volume;
  player.loop = loop;
  let stopped = false;
  const over = () => {
    const events = ['ended', 'pause', 'error'].map(
      (event) => new Promise((resolve) => player.addEventListener(event, resolve, { once: true })),
    );
    return Promise.race([...events, pause(120_000)]);
  };
  const repeat = async () => {
    for (let play = 1; play < times; play++) {
      await over();
      await pause(700);
      if (stopped) return;
      player.currentTime = 0;
      await player.play();
    }
  };
  const started = player.play();
  started.then(repeat).catch(() => {});
  return {
    heard: started.then(
      () => true,
      () => false,
    ),
    stop() {
      stopped = true;
      player.pause();
    },
  };
}

/** One short, heavy touch, or a pattern: milliseconds on, off, on … */
export const vibrate = (pattern: number | number[] = 80): void => void globalThis.navigator?.vibrate?.(pattern);

let speaker: AudioContext | undefined;
/** A short click, as keys make when they are touched. */
export function playClick(): void {
  if (!('AudioContext' in globalThis)) return;
  speaker ??= new AudioContext();
  const tone = speaker.createOscillator();
  const volume = speaker.createGain();
  const now = speaker.currentTime;
  tone.frequency.value = 1400;
  volume.gain.setValueAtTime(0.4, now);
  volume.gain.exponentialRampToValueAtTime(0.001, now + 0.06);
  tone.connect(volume).connect(speaker.destination);
  tone.start();
  tone.stop(now + 0.06);
}
