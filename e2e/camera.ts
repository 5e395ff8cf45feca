import { writeFile } from 'node:fs/promises';
import sharp from 'sharp';

/** So many pictures a second does a browser's camera take from a file, again and again. */
const rate = 30;

/** A film for such a camera: the picture in a file is held before it for so many seconds, then nothing for so many. */
export async function filmPicture(file: string, picture: string, held: number, away: number): Promise<void> {
  const background = '#8a7f70';
  const empty = sharp({ create: { width: 640, height: 480, channels: 3, background } });
  const shown = sharp(picture).resize(640, 480, { fit: 'contain', background });
  const [one, other] = await Promise.all([shown, empty].map((each) => each.jpeg({ quality: 80 }).toBuffer()));
  await writeFile(file, Buffer.concat([...Array(held * rate).fill(one), ...Array(away * rate).fill(other)]));
}
