import { spawn } from 'node:child_process';
import { stat } from 'node:fs/promises';
import program from './pictureReader.js?raw';
import { sizeOfPicture } from './pictureSize';

interface Size {
  width: number;
  height?: number;
  quality?: number;
}
interface Question extends Size {
  path: string;
  /** So many pixels may be read. */
  most: number;
}

interface Answer {
  result?: Buffer;
  /** Why this picture cannot be read. */
  error?: string;
  /** It takes far longer than any photo, and the reader is still at it. */
  isSlow?: boolean;
}
/** It is shown as it is. */
export class Unreadable extends Error {}
/** It would take too long again. */
export class SlowPicture extends Error {}

/** Whoever waits longer asks a reader that hangs. */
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
  private asked: { answer: (answer: Answer) => void; reject: (error?: Error) => void } | undefined;
  private rest: NodeJS.Timeout | undefined;

  constructor() {
    this.child.on('error', (error) => this.end(error));
    this.child.on('exit', () => this.end(new Error('The reader of pictures has ended.')));
    this.child.on('message', (answer: Answer) => {
      this.asked?.answer(answer);
      this.asked = undefined;
      if (answer.isSlow) return this.end();
      this.rest = setTimeout(() => this.end(), 10_000).unref();
      this.hold(false);
    });
  }

  /** It ends with this process, and keeps it from ending only while somebody waits for an answer. */
  private hold(isAsked: boolean) {
    for (const each of [this.child, this.child.channel]) isAsked ? each?.ref() : each?.unref();
  }

  /** One question at a time. */
  ask(question: Question): Promise<Answer> {
    clearTimeout(this.rest);
    this.hold(true);
    const tooLong = setTimeout(() => this.end(new Error('The reader of pictures hangs.')), longest);
    return new Promise<Answer>((answer, reject) => {
      this.asked = { answer, reject };
      this.child.send(question, (error) => error && this.end(error));
    }).finally(() => clearTimeout(tooLong));
  }

  private end(error?: Error) {
    if (reader === this) reader = undefined;
    this.child.kill('SIGKILL'); // one that hangs hears nothing else
    this.asked?.reject(error);
    this.asked = undefined;
  }
}
let reader: PictureReader | undefined;

/** Cameras take less, and a cheap phone has no memory for more. */
const mostPixels = 40_000_000;
/** A file is read whole. */
const mostBytes = 60_000_000;
/** The memory for a picture that cannot be read line by line. */
const mostWhole = 162_000_000;

/** Whether a picture, however small its file is, would take too much memory. */
export async function isHuge(path: string): Promise<boolean> {
  if ((await stat(path)).size > mostBytes) return true;
  const { width = 0, height = 0, heldWhole = 0 } = (await sizeOfPicture(path)) ?? {};
  return width * height > mostPixels || width * height * heldWhole > mostWhole;
}

async function make(path: string, size: Size): Promise<Buffer> {
  // Files that were uploaded long ago were not checked for this.
  if (await isHuge(path)) throw new Unreadable(`${path} is too large to be made smaller`);
  const once = () => (reader ??= new PictureReader()).ask({ path, most: mostPixels, ...size });
  // Where memory was short, the reader may have been the one to go.
  const { result, error, isSlow } = await once().catch(once);
  if (isSlow) throw new SlowPicture(`${path} takes too long`);
  if (!result) throw new Unreadable(error);
  return Buffer.from(result);
}

const waiting: { sender: string; group: string; go: () => void }[] = [];
/** Milliseconds, by sender and group, since somebody last had to wait. */
const taken = new Map<string, number>();
const timeOf = (name: string) => taken.get(name) ?? 0;
let isAtWork = false;

/**
 * One picture after the other, for a large one takes much memory. Next is who has taken least time, so whoever sends many, or
 * slow ones, waits for all others; of theirs it is the last, which may be of somebody else at the same address. A group has
 * its time together: so strangers, from however many addresses, hold up no member.
 */
async function inTurn<Result>(sender: string, group: string, work: () => Promise<Result>): Promise<Result> {
  if (isAtWork) await new Promise<void>((go) => waiting.push({ sender, group, go }));
  isAtWork = true;
  const since = performance.now();
  try {
    return await work();
  } finally {
    const time = performance.now() - since;
    for (const name of new Set([sender, group])) if (name) taken.set(name, timeOf(name) + time);
    const least = Math.min(...waiting.map((each) => timeOf(each.group)));
    const times = waiting.map((each) => (timeOf(each.group) > least ? Number.POSITIVE_INFINITY : timeOf(each.sender)));
    const [next] = waiting.splice(times.lastIndexOf(Math.min(...times)), 1);
    if (next) next.go();
    else {
      isAtWork = false;
      taken.clear();
    }
  }
}

/** The same picture at most this large, as WebP. Whoever has just sent it is named, and waits for those who look at others. */
export const madeSmall = (path: string, size: Size, sender = '', group = sender): Promise<Buffer> =>
  inTurn(sender, group, () => make(path, size));

/** So large is a first look at a picture, in some hundred letters: it travels with what names it, until that arrives. */
export const firstLook: Size = { width: 16, height: 16, quality: 40 };

/** Empty where there can be none. */
export const firstLookAt = (path: string): Promise<string> =>
  madeSmall(path, firstLook).then(
    (small) => small.toString('base64'),
    () => '',
  );
