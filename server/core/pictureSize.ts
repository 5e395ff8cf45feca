import type { FileHandle } from 'node:fs/promises';
import { lookAt, read } from './fileKinds';

interface PictureSize {
  width: number;
  height: number;
  /** Of one that gets sharper as it arrives, and so can't be read line by line: the bytes that each pixel takes in memory. */
  heldWhole?: number;
}

/** Parts follow each other, each with its length, up to the one that tells the size. No photo has a thousand before it. */
async function sizeOfJpeg(file: FileHandle): Promise<PictureSize | undefined> {
  for (let at = 2, parts = 0; parts < 1000; parts++) {
    const head = await read(file, at, 10);
    const [start, kind = 0] = head;
    if (head.length < 10 || start !== 0xff) return undefined;
    if (kind >= 0xc0 && kind <= 0xcf && ![0xc4, 0xc8, 0xcc].includes(kind))
      return {
        width: head.readUInt16BE(7),
        height: head.readUInt16BE(5),
        heldWhole: kind % 4 === 2 ? 2 * head.readUInt8(9) : 0,
      };
    at += kind === 0xff ? 1 : 2 + head.readUInt16BE(2);
  }
  return { width: Number.POSITIVE_INFINITY, height: Number.POSITIVE_INFINITY };
}

function sizeOfWebp(start: Buffer): PictureSize | undefined {
  const kind = start.toString('latin1', 12, 16);
  if (kind === 'VP8X') return { width: start.readUIntLE(24, 3) + 1, height: start.readUIntLE(27, 3) + 1 };
  if (kind === 'VP8 ') return { width: start.readUInt16LE(26) & 0x3fff, height: start.readUInt16LE(28) & 0x3fff };
  const both = start.readUInt32LE(21);
  return kind === 'VP8L' ? { width: (both & 0x3fff) + 1, height: ((both >> 14) & 0x3fff) + 1 } : undefined;
}

/** How large a picture is, by its first lines: whatever else is packed in it is not looked at. Nothing where nobody can tell. */
export const sizeOfPicture = (path: string): Promise<PictureSize | undefined> =>
  lookAt(path, async (file, start) => {
    const isAt = (place: number, text: string) => start.toString('latin1', place, place + text.length) === text;
    if (isAt(0, '\xff\xd8')) return sizeOfJpeg(file);
    if (isAt(8, 'WEBP')) return sizeOfWebp(start);
    if (isAt(0, '\x89PNG'))
      return {
        width: start.readUInt32BE(16),
        height: start.readUInt32BE(20),
        heldWhole: start[28] ? (start[24] === 16 ? 8 : 4) : 0,
      };
    if (isAt(0, 'GIF8')) return { width: start.readUInt16LE(6), height: start.readUInt16LE(8) };
    if (isAt(0, 'BM')) return { width: start.readInt32LE(18), height: Math.abs(start.readInt32LE(22)) };
    return undefined;
  });
