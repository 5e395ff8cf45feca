// Reads pictures in a process of its own: see pictures.ts.
import sharp from 'sharp';

// Only the formats that phones show, whatever a file calls itself: in others a file of 2 kB can take minutes and all memory.
sharp.block({ operation: ['VipsForeignLoad'] });
const formats = ['Jpeg', 'Png', 'Webp', 'Nsgif'].map((format) => `VipsForeignLoad${format}`);
sharp.unblock({ operation: formats.flatMap((format) => [`${format}File`, `${format}Buffer`]) });
// Else it keeps the last pictures in memory, whole.
sharp.cache(false);
sharp.concurrency(1);

const measure = (path) => sharp(path, { limitInputPixels: false }).metadata();

/** Of an animated picture its first frame. */
const makeSmall = (path, { width, height, quality = 75 }) =>
  sharp(path)
    .rotate() // as the camera was held
    .resize({ width, height, fit: 'inside', withoutEnlargement: true })
    .webp({ quality })
    .toBuffer();

process.on('message', async ({ id, path, ...wanted }) => {
  const answer = await (wanted.width ? makeSmall(path, wanted) : measure(path)).then(
    (result) => ({ id, result }),
    (error) => ({ id, error: error.message }),
  );
  process.send(answer, () => {}); // the server may have ended meanwhile
});
