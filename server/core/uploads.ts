import { createHash, randomBytes } from 'node:crypto';
import { createReadStream } from 'node:fs';
import { mkdir, open, readdir, rename, rm, stat, statfs, truncate, writeFile } from 'node:fs/promises';
import { basename, dirname, join } from 'node:path';
import type { Readable } from 'node:stream';
import { pipeline } from 'node:stream/promises';
import type { FastifyRequest } from 'fastify';
import { pieceSize } from '../../common/fileLimits';
import * as shared from '../../common/sharedWords';
import type { Words } from '../../common/words';
import type { Me, Upload } from './call';
import type { Row } from './database';
import { cleaned, cut, listIn, objectIn, textIn, wholeIn } from './fields';
import { type Kind, kindOf, kindsAtStart, nameAs } from './fileKinds';
import { everyMinutes } from './jobs';
import { firstLook, isHuge, madeSmall, SlowPicture, Unreadable } from './pictures';
import { Refusal } from './refusal';
import { dataPath } from './settings';

/** The files that a call takes, by their form fields. Any other file is refused before it is stored. */
export type Takes = Record<string, { kinds: Kind[]; megabytes: number; isReceipt?: boolean }>;

/** Of a payment. Of its picture is kept what can be read well. */
export const receiptFile = { kinds: ['image', 'pdf'], megabytes: 10, isReceipt: true } satisfies Takes[string];

export interface Form {
  fields: Row;
  files: Upload[];
  /** Set for a file that comes in pieces: the same for all of them. */
  inPieces?: string;
  /** The piece that is wanted next; until the last has come there is nothing to do for the call. */
  next?: number;
  /** Files that the phone only named are not here: the call is refused with this, unless it was answered before. */
  lacking?: Refusal;
}

const megabyte = 1024 * 1024;
/**
 * What one member, or all strangers together, may have lying here unfinished. The oldest makes way for the newest, first
 * of all with the stranger who has sent most.
 */
const most = { files: 100, bytes: 3 * 1024 * megabyte };

const words = {
  notWanted: {
    am: 'እዚህ ፋይል መላክ አይቻልም።',
    en: 'No file can be sent here.',
    om: "Asitti faayilii erguun hin danda'amu.",
    ti: 'ኣብዚ ፋይል ምልኣኽ ኣይከኣልን እዩ።',
  },
  wrongKind: {
    am: 'ይህን አይነት ፋይል እዚህ መጠቀም አይቻልም።',
    en: 'This kind of file cannot be used here.',
    om: "Gosa faayilii kanaa asitti fayyadamuun hin danda'amu.",
    ti: 'እዚ ዓይነት ፋይል ኣብዚ ኣይከኣልን እዩ።',
  },
  hugePicture: {
    am: 'ይህ ምስል በጣም ብዙ ፒክስሎች ስላሉት ስልኮች ሊያሳዩት አይችሉም። እባክዎ አሳንሰው ይላኩት።',
    en: 'This picture has more pixels than phones can show. Please make it smaller and send it again.',
    om: "Suuraan kun piikselii bilbilli agarsiisuu danda'u caalaa qaba. Maaloo xiqqeessitii irra deebi'ii ergi.",
    ti: 'እዚ ስእሊ ስልክታት ከርእይዎ ካብ ዝኽእሉ ንላዕሊ ፒክስላት ኣለዎ። በጃኹም ኣንኢስኩም እንደገና ስደድዎ።',
  },
  longText: shared.textTooLong,
  full: {
    am: 'ሰርቨሩ ለጊዜው ሞልቷል። እባክዎ ቆይተው ይሞክሩ።',
    en: 'The server is full at the moment. Please try again later.',
    om: "Sarvarichi yeroof guuteera. Maaloo booda irra deebi'ii yaali.",
    ti: 'እቲ ሰርቨር ንግዚኡ መሊኡ ኣሎ። በጃኹም ጸኒሕኩም ፈትኑ።',
  },
  notStored: {
    am: 'ሰርቨሩ ለጊዜው ፋይሎችን ማስቀመጥ አይችልም። እባክዎ ቆይተው ይሞክሩ።',
    en: 'The server cannot store files at the moment. Please try again later.',
    om: "Sarvarichi yeroof faayilii kaa'uu hin danda'u. Maaloo booda irra deebi'ii yaali.",
    ti: 'እቲ ሰርቨር ንግዚኡ ፋይላት ከቐምጥ ኣይክእልን እዩ። በጃኹም ጸኒሕኩም ፈትኑ።',
  },
  broken: {
    am: 'ፋይሉ በትክክል አልደረሰም። እባክዎ እንደገና ይላኩት።',
    en: 'The file did not arrive whole. Please send it again.',
    om: "Faayilichi guutuu hin geenye. Maaloo irra deebi'ii ergi.",
    ti: 'እቲ ፋይል ምሉእ ኣይበጽሐን። በጃኹም እንደገና ስደድዎ።',
  },
  empty: {
    am: 'ፋይሉ ባዶ ነው። ባዶ መሆን ከሌለበት መጀመሪያ ስልክዎ ላይ ያውርዱት፣ ከዚያም እንደገና ይምረጡት።',
    en: 'This file is empty. If it should not be, download it to your phone first, then choose it again.',
    om: "Faayilichi duwwaadha. Duwwaa ta'uu yoo hin qabaatin, dura bilbila kee irratti buusi, achiis irra deebi'ii filadhu.",
    ti: 'እቲ ፋይል ባዶ እዩ። ባዶ ክኸውን እንተዘይግብኦ ቅድም ናብ ስልክኹም ኣውርድዎ፣ ድሕሪኡ እንደገና ምረጽዎ።',
  },
};
const tooLarge = (megabytes: number): Words => ({
  am: `ፋይሉ በጣም ትልቅ ነው። ከፍተኛው ${megabytes} MB ነው።`,
  en: `The file is too large. At most ${megabytes} MB.`,
  om: `Faayilichi baay'ee guddaadha. Hanga ${megabytes} MB qofa.`,
  ti: `እቲ ፋይል ኣዝዩ ዓቢ እዩ። ዝለዓለ ${megabytes} MB እዩ።`,
});

/** Phones allow names of 255 letters. The ending of a longer one stays: it tells what a text is. */
function nameOf(sent: string): string {
  const ending = /\.\w{1,5}$/.exec(sent)?.[0] ?? '';
  return sent.length > 200 ? cut(sent, 200 - ending.length) + ending : sent;
}

const sha256 = (text: string) => createHash('sha256').update(text).digest('hex');

/** Whether a file waits for its next piece, or for a call that was refused to come again. The others are in use. */
const isUnfinished = (name: string) => /[\da-f]{64}$/.test(name);

async function makeRoom(folder: string): Promise<void> {
  await mkdir(folder, { recursive: true });
  const lying = await Promise.all(
    (await readdir(folder)).filter(isUnfinished).map(async (name) => {
      const path = join(folder, name);
      const { size, mtimeMs } = await stat(path).catch(() => ({ size: 0, mtimeMs: 0 }));
      return { path, size, mtimeMs, sender: name.split('-')[0] };
    }),
  );
  const inTurn = lying
    .sort((a, b) => b.mtimeMs - a.mtimeMs)
    .map((file, place) => {
      const newer = lying.slice(0, place).filter(({ sender }) => sender === file.sender);
      return { ...file, turn: newer.length };
    })
    .sort((a, b) => a.turn - b.turn);
  let bytes = 0;
  for (const [place, file] of inTurn.entries()) {
    bytes += file.size;
    if (place >= most.files || bytes > most.bytes) await rm(file.path, { force: true });
  }
}

export async function freeMegabytes(): Promise<number> {
  const { bavail, bsize } = await statfs(dataPath());
  return Math.floor((bavail * bsize) / megabyte);
}

/** Whatever strangers send, members can still work; and whatever one network sends, so can strangers elsewhere. */
async function refuseWhenFull(path: string): Promise<void> {
  const free = await freeMegabytes();
  if (free >= 3000) return;
  const folder = dirname(path);
  const [sender = ''] = basename(path).split('-');
  const arriving = (await readdir(folder)).filter((name) => name.startsWith(`${sender}-`) && !isUnfinished(name));
  const strangers = arriving.length > 20 ? 3000 : 2000;
  if (free >= (sender ? strangers : 500)) return;
  console.error(`An upload was refused: only ${free} MB are free in ${folder}.`);
  throw new Refusal(507, words.full);
}

/** Writes what arrives into a file, from `offset` on, and tells how much it was. */
async function store(from: Readable, path: string, offset: number, atMost: number, refusal: Refusal) {
  const target = await open(path, offset ? 'r+' : 'w');
  const hash = createHash('sha256');
  let size = 0;
  await pipeline(
    from,
    async function* (chunks: AsyncIterable<Buffer>) {
      for await (const chunk of chunks) {
        // Many may arrive at once, so it is looked at again with each megabyte.
        if (!size || size % megabyte > (size + chunk.length) % megabyte) await refuseWhenFull(path);
        size += chunk.length;
        if (size > atMost) throw refusal;
        hash.update(chunk);
        yield chunk;
      }
    },
    target.createWriteStream({ start: offset }),
  );
  return { size, hash: hash.digest('hex') };
}

/**
 * Takes one piece of a file, or none where the phone only asks how far it got. Answers with the piece that is wanted
 * next, or with none once the file is whole. How much is there tells how far it got, so a piece can come twice or break off.
 */
async function takePiece(
  sent: Row,
  name: string,
  { kinds, megabytes }: Takes[string],
  path: string,
  piece?: Readable,
): Promise<number | undefined> {
  const total = wholeIn(sent, 'chunk_total', 1) ?? 1;
  const index = wholeIn(sent, 'chunk_index', 0, total - 1) ?? 0;
  const refusal = new Refusal(413, tooLarge(megabytes));
  if ((total - 1) * pieceSize >= megabytes * megabyte) throw refusal;

  const isLast = index === total - 1;
  /** The piece that is wanted in place of this one. */
  const wanted = async () => {
    const there = Math.floor((await stat(path).catch(() => ({ size: 0 }))).size / pieceSize);
    return index === there || (index < there && isLast) ? undefined : Math.min(there, total - 1);
  };
  const before = await wanted();
  if (!piece || before !== undefined) {
    piece?.resume();
    return before ?? index;
  }
  // The piece is first written beside the file. A broken connection may go unnoticed and still write, while the phone
  // already sends the same piece over another.
  const arriving = `${path}-${randomBytes(8).toString('hex')}`;
  try {
    const { size } = await store(piece, arriving, 0, pieceSize, refusal);
    if (index === 0 && !(await kindsAtStart(arriving, name)).some((kind) => kinds.includes(kind)))
      throw new Refusal(415, words.wrongKind);
    if (size < pieceSize && !isLast) throw new Refusal(400, words.broken);
    const meanwhile = await wanted();
    if (meanwhile !== undefined) return meanwhile;
    await store(createReadStream(arriving), path, index * pieceSize, pieceSize, refusal);
    if (!isLast) return index + 1;
    await truncate(path, index * pieceSize + size);
    return undefined;
  } finally {
    await rm(arriving, { force: true });
  }
}

/** Whatever can't be shown in small within seconds is refused; what can't be at all is shown as it is. */
async function lookAtPicture(upload: Upload, isReceipt: boolean, sender: [string, group?: string]): Promise<void> {
  const size = isReceipt ? { width: 1080 } : firstLook;
  const small = await madeSmall(upload.path, size, ...sender).catch(async (error) => {
    if (error instanceof Unreadable) return undefined;
    await rm(upload.path, { force: true });
    if (error instanceof SlowPicture) throw new Refusal(413, words.hugePicture);
    console.error('An uploaded picture could not be looked at:', error.message);
    throw new Refusal(507, words.notStored);
  });
  if (!isReceipt) upload.firstLook = small?.toString('base64');
  else if (small && small.length < upload.size) {
    await writeFile(upload.path, small);
    Object.assign(upload, { size: small.length, extension: 'webp', name: nameAs(upload.name, 'webp') });
  }
}

async function finished(
  field: string,
  name: string,
  path: string,
  hash: string,
  { kinds, megabytes }: Takes[string],
): Promise<Upload> {
  const { size } = await stat(path);
  const found = size > 0 && size <= megabytes * megabyte && (await kindOf(path, cleaned(name) as string));
  const isWanted = found && kinds.includes(found.kind);
  const isPictureTooLarge = isWanted && found.kind === 'image' && (await isHuge(path));
  if (isWanted && !isPictureTooLarge) return { ...found, field, path, size, hash };
  await rm(path, { force: true });
  if (isPictureTooLarge) throw new Refusal(413, words.hugePicture);
  // Phones give an empty file in place of one that lies elsewhere and cannot be fetched.
  if (!size) throw new Refusal(400, words.empty);
  throw found === false ? new Refusal(413, tooLarge(megabytes)) : new Refusal(415, words.wrongKind);
}

/**
 * Receives a form. `takesOf` is asked at its first file, with the fields that came before. A large file comes in pieces
 * of 2 MB, each in a form of its own with the same other fields, and smaller files beside the last one; then the call cannot
 * tell the difference.
 */
export async function receiveForm(
  request: FastifyRequest,
  me: Me,
  from: string,
  longest: number,
  takesOf: (fields: Row) => Takes | undefined,
): Promise<Form> {
  const folder = dataPath('incoming', String(me.id));
  const sender = me.id ? '' : sha256(from).slice(0, 12);
  const sent: Row = {};
  let length = 0;
  const files: Upload[] = [];
  let next: number | undefined;
  let lacking: Refusal | undefined;
  // A phone's address may change while it sends: what it has begun is found by its id.
  const idOf = (what: string) => sha256(`${request.routeOptions.url} ${what}`);
  const find = async (id: string) => (await readdir(folder).catch(() => [])).find((name) => name.endsWith(id));
  /** How the file of a field is taken; each has one. */
  const takenAs = (field: string): Takes[string] => {
    const takes = takesOf(sent) ?? {};
    const taken = Object.hasOwn(takes, field) && takes[field];
    if (!taken || files.some((file) => file.field === field)) throw new Refusal(400, words.notWanted);
    return taken;
  };
  const keep = (file: Upload, key: unknown = request.headers['idempotency-key']) => {
    const hash = file.hash && `${file.hash}.`;
    if (typeof key === 'string') file.waitsAt = join(folder, `${sender}-${hash}${idOf(`${key} ${file.field}`)}`);
    files.push(file);
  };
  const largeField = () => textIn(sent, 'field', 50) || (Object.keys(takesOf(sent) ?? {})[0] ?? '');
  const takeLarge = async (piece?: Readable) => {
    const field = largeField();
    const taken = takenAs(field);
    const name = nameOf(textIn(sent, 'file_name', 1000));
    // All of it may wait since an earlier try, as other files do; what has only begun is found by its id alone.
    const begun = idOf(String(sent.upload_id));
    const found = (await find(idOf(`${sent.upload_id} ${field}`))) ?? (await find(begun));
    const path = join(folder, found ?? `${sender}-${begun}`);
    next = await takePiece(sent, name, taken, path, piece);
    if (next === undefined) keep(await finished(field, name, path, '', taken), sent.upload_id);
  };
  try {
    // A leader's event has a long programme.
    for await (const part of request.parts(me.id ? { limits: { fields: 1000, fieldSize: longest } } : {})) {
      if (part.type === 'field') {
        const { fieldname, value, valueTruncated } = part;
        length += String(value).length;
        if (valueTruncated || length > longest) throw new Refusal(413, words.longText);
        // Browsers send a new line as two signs, and count it as one.
        sent[fieldname] = typeof value === 'string' ? value.replaceAll('\r\n', '\n') : value;
        continue;
      }
      // A form's field for a file that nobody has chosen comes without a name.
      if (!part.filename) {
        part.file.resume();
        continue;
      }
      await makeRoom(folder);
      if (sent.upload_id && part.fieldname === 'chunk') {
        await takeLarge(part.file);
        continue;
      }
      const taken = takenAs(part.fieldname);
      const path = join(folder, `${sender}-${randomBytes(16).toString('hex')}`);
      const refusal = new Refusal(413, tooLarge(taken.megabytes));
      try {
        const { hash } = await store(part.file, path, 0, taken.megabytes * megabyte, refusal);
        keep(await finished(part.fieldname, nameOf(part.filename), path, hash, taken));
      } catch (error) {
        await rm(path, { force: true });
        throw error;
      }
    }
    // Files that came with a call that was refused or lost its answer are only named.
    for (const arrived of listIn(sent, 'arrived', 30, objectIn)) {
      const [field, name] = [textIn(arrived, 'field', 50), nameOf(textIn(arrived, 'name', 1000))];
      const waiting = await find(idOf(`${textIn(arrived, 'key', 100)} ${field}`));
      const isLarge = sent.upload_id && field === largeField();
      if (waiting) {
        const hash = /-(\w+)\./.exec(waiting)?.[1] ?? '';
        const file = await finished(field, name, join(folder, waiting), hash, takenAs(field));
        keep(file, isLarge ? sent.upload_id : undefined);
      } else if (!isLarge) lacking = new Refusal(410, words.broken); // a large one comes again, piece by piece
    }
    const isLargeThere = files.some(({ field }) => field === largeField());
    if (sent.upload_id && sent.chunk_total && next === undefined && !isLargeThere && !lacking) await takeLarge();
    for (const file of files)
      if (file.kind === 'image')
        await lookAtPicture(
          file,
          !!takesOf(sent)?.[file.field]?.isReceipt,
          me.id ? [`member ${me.id}`] : [from, 'strangers'],
        );
  } catch (error) {
    await clearUploads(files, false);
    // The rest of the request is read and thrown away: otherwise the phone would see a broken connection instead of the
    // refusal.
    request.raw.unpipe();
    request.raw.resume();
    const { code, path, syscall } = error as NodeJS.ErrnoException;
    if (path || syscall === 'write') {
      console.error(`An upload could not be stored in ${folder}:`, (error as Error).message);
      throw new Refusal(507, code === 'ENOSPC' ? words.full : words.notStored);
    }
    // The parser throws plain errors, without a code, for a form that breaks off or has no boundary.
    const isBrokenForm = Object(error).constructor === Error && !(error as { code?: string }).code;
    throw isBrokenForm ? new Refusal(400, words.broken) : error;
  }
  const { arrived: _, ...fields } = sent;
  if (!sent.upload_id) return { fields, files, lacking };
  const { upload_id, chunk_index, chunk_total, file_name, field, ...others } = fields;
  return { fields: others, files, lacking, inPieces: String(upload_id), next };
}

/**
 * After the call: removes the files that it did not keep. When it was not done, they wait for a while where a member who tries
 * again needn't send them once more, nor more than the last piece of a large one.
 */
export async function clearUploads(files: Upload[], isDone: boolean): Promise<void> {
  for (const { kept, path, waitsAt } of files) {
    if (kept) continue;
    if (waitsAt && !isDone) await rename(path, waitsAt).catch(() => {});
    else void rm(path, { force: true });
  }
}

everyMinutes(60, 'forget unfinished uploads', async () => {
  const folder = dataPath('incoming');
  for (const name of await readdir(folder, { recursive: true }).catch(() => [])) {
    const found = await stat(join(folder, name)).catch(() => undefined);
    if (found?.isFile() && found.mtimeMs < Date.now() - 24 * 3_600_000) await rm(join(folder, name), { force: true });
  }
});
