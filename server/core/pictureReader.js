// Makes pictures smaller in a process of its own: see pictures.ts.
import { readFile } from 'node:fs/promises';
import sharp from 'sharp';

// Only the formats that phones show, whatever a file calls itself: in others a file of 2 kB can take minutes and all memory.
sharp.block({ operation: ['VipsForeignLoad'] });
const formats = ['Jpeg', 'Png', 'Webp', 'Nsgif'].map((format) => `VipsForeignLoad${format}`);
sharp.unblock({ operation: formats.flatMap((format) => [`${format}File`, `${format}Buffer`]) });
// Else it keeps the last pictures in memory, whole.
sharp.cache(false);
sharp.concurrency(1);

/** A photo that gets sharper as it arrives does so in ten steps. Each goes over the whole picture, however little it says. */
const mostSteps = 40;
function firstStepsOf(file) {
  let at = 0;
  for (let steps = 0; steps <= mostSteps; steps++) {
    at = file.indexOf('\xff\xda', at + 1, 'latin1');
    if (at < 0) return file;
  }
  return Buffer.concat([file.subarray(0, at), Buffer.from([0xff, 0xd9])]);
}

/**
 * What is drawn of a picture, an animated one standing still. The rest of a small file, such as packed texts or thousands of
 * frames, can take minutes and gigabytes.
 */
function drawnOf(file) {
  if (file[0] === 0xff) return firstStepsOf(file);
  const isPng = file.toString('latin1', 1, 4) === 'PNG';
  const isWebp = file.toString('latin1', 8, 12) === 'WEBP';
  if (!isPng && !isWebp) return file;
  const parts = [Buffer.from(file.subarray(0, isPng ? 8 : 12))];
  let hasFrame = false;
  for (let at = parts[0].length, end = 0; at + 8 <= file.length; at = end) {
    const length = isPng ? file.readUInt32BE(at) : file.readUInt32LE(at + 4);
    end = at + length + (isPng ? 12 : 8 + (length % 2));
    const name = file.toString('latin1', isPng ? at + 4 : at, isPng ? at + 8 : at + 4);
    if (isPng ? /IHDR|PLTE|tRNS|eXIf|IDAT|IEND/.test(name) : name !== 'ANMF' || !hasFrame)
      parts.push(file.subarray(at, end));
    hasFrame ||= name === 'ANMF';
  }
  const drawn = Buffer.concat(parts);
  if (isWebp) drawn.writeUInt32LE(drawn.length - 8, 4);
  return drawn;
}

const makeSmall = async ({ path, most, width, height, quality = 75 }) =>
  sharp(drawnOf(await readFile(path)), { limitInputPixels: most })
    .rotate() // as the camera was held
    .resize({ width, height, fit: 'inside', withoutEnlargement: true })
    .webp({ quality })
    .toBuffer();

/** Of the processor's time, however busy the server is. The largest photos of phones take half a second. */
const longest = 2.5;

process.on('message', async (wanted) => {
  const since = process.cpuUsage();
  const timer = setInterval(() => {
    const { user, system } = process.cpuUsage(since);
    if (user + system > longest * 1_000_000) process.send({ isSlow: true });
  }, 100);
  const answer = await makeSmall(wanted).then(
    (result) => ({ result }),
    (error) => ({ error: error.message }),
  );
  clearInterval(timer);
  process.send(answer, () => {}); // the server may have ended meanwhile
});
