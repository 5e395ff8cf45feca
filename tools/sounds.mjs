// Makes the app's sounds anew, after a change of the notes below: node tools/sounds.mjs
import { writeFileSync } from 'node:fs';

/** One struck note: hertz, seconds from the start, seconds until it has faded, loudness. Overtones give it its bell. */
const bell = (hertz, start, length, loud = 1) => ({ hertz, start, length, loud, overtones: [1, 0.35, 0.18, 0.06] });
const [c, d, e, g, a] = [1046.5, 1174.7, 1318.5, 1568, 1760];

const sounds = {
  qvl_msg: { rate: 11025, seconds: 0.5, notes: [bell(g / 2, 0, 0.3, 0.8), bell(d, 0.09, 0.41)] },
  qvl_alarm: {
    rate: 8000,
    seconds: 1.5,
    notes: [0, 0.5].flatMap((at) => [c, e, g].map((hertz, step) => bell(hertz, at + step * 0.12, 0.34))),
  },
  qvl_ring: {
    rate: 8000,
    seconds: 2,
    notes: [e, g, a, g, e, d, c].map((hertz, step) => bell(hertz, [0, 0.16, 0.32, 0.56, 0.72, 0.88, 1.04][step], 0.5)),
  },
  qvl_ringback: {
    rate: 4000,
    seconds: 3,
    notes: [{ hertz: 425, start: 0, length: 1, loud: 0.6, overtones: [1, 0.12], held: true }],
  },
};

/**
 * How loud a note is at a time counted from its own start. It rises within 4 ms and falls over its
 * last 30 ms, as a sudden edge would click. Between them a struck note dies away to e^-5, under 1
 * %, while a held one keeps its level.
 */
function strength(note, time) {
  if (time < 0 || time > note.length) return 0;
  const fade = Math.min(1, time / 0.004) * Math.min(1, (note.length - time) / 0.03);
  return note.loud * fade * (note.held ? 1 : Math.exp((-5 * time) / note.length));
}

/** A sample in eight bits that keep quiet passages clean (G.711 µ-law). */
function packed(sample) {
  // The limit keeps the sum within 15 bits: 32635 + 132 = 32767.
  const size = Math.min(32635, Math.abs(Math.round(sample * 32767))) + 132;
  // From 0 to 7: the 132 added above sets at least bit 7, so this can't be negative.
  const power = 31 - Math.clz32(size) - 7;
  // Sign, three bits of power and the four bits after the leading one, all inverted. Silence gives
  // 132, power 0 and so 0xff.
  return ~((sample < 0 ? 0x80 : 0) | (power << 4) | ((size >> (power + 3)) & 15)) & 0xff;
}

for (const [name, { rate, seconds, notes }] of Object.entries(sounds)) {
  // A broken length is cut: 11025 × 0.5 gives 5512 samples.
  const samples = Array.from({ length: rate * seconds }, (_, index) => {
    let sum = 0;
    for (const note of notes) {
      const time = index / rate - note.start;
      const loud = strength(note, time);
      if (loud)
        note.overtones.forEach((share, n) => {
          // An overtone from half the rate upwards would come back as a false, lower tone. At
          // 8000, 1760 Hz keeps its second, 3520, and loses its third, 5280.
          if (note.hertz * (n + 1) < rate / 2)
            sum += loud * share * Math.sin(2 * Math.PI * note.hertz * (n + 1) * time);
        });
    }
    return sum;
  });
  // Scales each sound to the same peak, 0.92, however many notes overlap.
  const loudest = samples.reduce((most, sample) => Math.max(most, Math.abs(sample)), 0);
  const data = Buffer.from(samples.map((sample) => packed((sample / loudest) * 0.92)));
  const head = Buffer.alloc(58);
  head.write('RIFF');
  // The size leaves out the first eight bytes: 58 − 8 = 50.
  head.writeUInt32LE(50 + data.length, 4);
  head.write('WAVEfmt ', 8);
  head.writeUInt32LE(18, 16);
  head.writeUInt16LE(7, 20); // µ-law
  head.writeUInt16LE(1, 22); // mono
  head.writeUInt32LE(rate, 24);
  // Bytes per second, the same as the rate because a sample takes one byte.
  head.writeUInt32LE(rate, 28);
  head.writeUInt16LE(1, 32);
  head.writeUInt16LE(8, 34);
  head.write('fact', 38);
  head.writeUInt32LE(4, 42);
  head.writeUInt32LE(data.length, 46);
  head.write('data', 50);
  head.writeUInt32LE(data.length, 54);
  writeFileSync(`app/assets/sounds/${name}.wav`, Buffer.concat([head, data]));
}
