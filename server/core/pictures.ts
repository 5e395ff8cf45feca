import { spawn } from 'node:child_process';
import type { Metadata } from 'sharp';
import { lookAt } from './fileKinds';
import program from './pictureReader.js?raw';

interface Size {
  width: number;
  height?: number;
  quality?: number;
}
/** Without the size of a small picture that is wanted, the question is what the picture is. */
type Question = { path: string } & Partial<Size>;

interface Answer {
  result?: any;
  /** Why this picture cannot be read. */
  error?: string;
}
class Unreadable extends Error {}

/** A picture takes seconds. Whoever waits longer asks a reader that hangs. */
const longest = 30_000;

/**
 * Pictures are read in a process of its own, which ends when nobody has asked for a while: so all the memory that they
 * took comes back, and one that breaks it breaks nothing else.
 */
class PictureReader {
  private readonly child = spawn(process.execPath, ['--input-type=module', '--eval', program], {
    stdio: ['ignore', 'ignore', 'inherit', 'ipc'],
    serialization: 'advanced',
    env: { ...process.env, MALLOC_ARENA_MAX: '1' }, // with more, each large picture leaves some of its memory taken
  });
  private readonly asked = new Map<number, { answer: (answer: Answer) => void; reject: (error: Error) => void }>();
  private count = 0;
  private rest: NodeJS.Timeout | undefined;

  constructor() {
    this.child.on('error', (error) => this.end(error));
    this.child.on('exit', () => this.end(new Error('The reader of pictures has ended.')));
    this.child.on('message', ({ id, ...answer }: Answer & { id: number }) => {
      this.asked.get(id)?.answer(answer);
      this.asked.delete(id);
      if (this.asked.size) return;
      this.rest = setTimeout(() => this.end(), 10_000).unref();
      this.hold(false);
    });
  }

  /** It ends with this process, and keeps it from ending only while somebody waits for an answer. */
  private hold(isAsked: boolean) {
    for (const each of [this.child, this.child.channel]) isAsked ? each?.ref() : each?.unref();
  }

  ask(question: Question): Promise<Answer> {
    clearTimeout(this.rest);
    this.hold(true);
    const id = ++this.count;
    const tooLong = setTimeout(() => this.end(new Error('The reader of pictures hangs.')), longest);
    return new Promise<Answer>((answer, reject) => {
      this.asked.set(id, { answer, reject });
      this.child.send({ id, ...question }, (error) => error && this.end(error));
    }).finally(() => clearTimeout(tooLong));
  }

  private end(error?: Error) {
    if (reader === this) reader = undefined;
    this.child.kill('SIGKILL'); // one that hangs hears nothing else
    for (const { reject } of this.asked.values()) reject(error as Error);
    this.asked.clear();
  }
}
let reader: PictureReader | undefined;

async function ask<Result>(question: Question): Promise<Result> {
  const once = () => (reader ??= new PictureReader()).ask(question);
  // It may have ended over another picture.
  const { result, error } = await once().catch(once);
  if (error !== undefined) throw new Unreadable(error);
  return result;
}

/** Cameras take less, and a cheap phone has no memory for more. */
const mostPixels = 40_000_000;
/** Of memory, for a picture that cannot be read line by line. */
const mostBytes = 160 * 1024 * 1024;

/**
 * Whether a picture, however small its file is, would take too much memory: told by its first lines. Fails where nobody
 * can tell.
 */
export async function isHuge(path: string): Promise<boolean> {
  const picture = await ask<Metadata>({ path }).catch((error) => {
    if (!(error instanceof Unreadable)) throw error;
  });
  if (!picture)
    return lookAt(path, async (_, start) => {
      const isBitmap = start.toString('latin1', 0, 2) === 'BM';
      return isBitmap && Math.abs(start.readInt32LE(18) * start.readInt32LE(22)) > mostPixels;
    });
  const { width, height, channels, depth, format, isProgressive } = picture;
  const isReadByLine = ['jpeg', 'png'].includes(format) && !isProgressive;
  const bytes = Math.max(4, channels * (depth === 'ushort' || format === 'jpeg' ? 2 : 1));
  return width * height > mostPixels || (!isReadByLine && width * height * bytes > mostBytes);
}

/** The same picture at most this large, as WebP. */
export async function madeSmall(path: string, size: Size): Promise<Buffer> {
  // Files that were uploaded long ago were not checked for this.
  if (await isHuge(path)) throw new Error(`${path} is too large to be made smaller`);
  return ask({ path, ...size });
}

/**
 * A first look at an uploaded picture, in some hundred letters: it travels with what names the picture, and is shown until
 * that arrives. Empty where there can be none.
 */
export const firstLookAt = (path: string): Promise<string> =>
  madeSmall(path, { width: 16, height: 16, quality: 40 }).then(
    (small) => Buffer.from(small).toString('base64'),
    () => '',
  );
