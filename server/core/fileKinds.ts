import { type FileHandle, open } from 'node:fs/promises';

/** `heic`: pictures that many phones cannot show. `office`: also rtf and OpenDocument. `text`: also csv, md and json. */
export type Kind = 'image' | 'heic' | 'video' | 'audio' | 'pdf' | 'office' | 'text' | 'archive' | 'book';

export interface FileKind {
  kind: Kind;
  extension: string;
  /** The file's name, ending in what it is. */
  name: string;
}

const openXml = 'application/vnd.openxmlformats-officedocument';
const openDocument = 'application/vnd.oasis.opendocument';

/** By extension; `also` are other names that such a file may keep. */
const formats: Record<string, { kind: Kind; type: string; also?: string[] }> = {
  jpg: { kind: 'image', type: 'image/jpeg', also: ['jpeg'] },
  png: { kind: 'image', type: 'image/png' },
  gif: { kind: 'image', type: 'image/gif' },
  webp: { kind: 'image', type: 'image/webp' },
  bmp: { kind: 'image', type: 'image/bmp' },
  heic: { kind: 'heic', type: 'image/heic', also: ['heif'] },
  mp4: { kind: 'video', type: 'video/mp4', also: ['m4v'] },
  mov: { kind: 'video', type: 'video/quicktime' },
  '3gp': { kind: 'video', type: 'video/3gpp' },
  webm: { kind: 'video', type: 'video/webm' },
  mkv: { kind: 'video', type: 'video/x-matroska' },
  avi: { kind: 'video', type: 'video/x-msvideo' },
  m4a: { kind: 'audio', type: 'audio/mp4', also: ['m4b', 'mp4', '3gp'] },
  weba: { kind: 'audio', type: 'audio/webm', also: ['webm'] },
  mp3: { kind: 'audio', type: 'audio/mpeg' },
  aac: { kind: 'audio', type: 'audio/aac' },
  ogg: { kind: 'audio', type: 'audio/ogg', also: ['opus', 'oga'] },
  wav: { kind: 'audio', type: 'audio/wav' },
  flac: { kind: 'audio', type: 'audio/flac' },
  amr: { kind: 'audio', type: 'audio/amr' },
  pdf: { kind: 'pdf', type: 'application/pdf' },
  docx: { kind: 'office', type: `${openXml}.wordprocessingml.document` },
  xlsx: { kind: 'office', type: `${openXml}.spreadsheetml.sheet` },
  pptx: { kind: 'office', type: `${openXml}.presentationml.presentation`, also: ['ppsx'] },
  doc: { kind: 'office', type: 'application/msword' },
  xls: { kind: 'office', type: 'application/vnd.ms-excel' },
  ppt: { kind: 'office', type: 'application/vnd.ms-powerpoint', also: ['pps'] },
  odt: { kind: 'office', type: `${openDocument}.text` },
  ods: { kind: 'office', type: `${openDocument}.spreadsheet` },
  odp: { kind: 'office', type: `${openDocument}.presentation` },
  rtf: { kind: 'office', type: 'application/rtf' },
  txt: { kind: 'text', type: 'text/plain' },
  csv: { kind: 'text', type: 'text/csv' },
  md: { kind: 'text', type: 'text/plain' },
  json: { kind: 'text', type: 'application/json' },
  zip: { kind: 'archive', type: 'application/zip' },
  rar: { kind: 'archive', type: 'application/vnd.rar' },
  '7z': { kind: 'archive', type: 'application/x-7z-compressed' },
  epub: { kind: 'book', type: 'application/epub+zip' },
};

/** What stands where in the files of a format. */
const signatures: [format: string, offset: number, text: string][] = [
  ['jpg', 0, '\xff\xd8\xff'],
  ['png', 0, '\x89PNG'],
  ['gif', 0, 'GIF8'],
  ['webp', 8, 'WEBP'],
  ['mp4', 4, 'ftyp'],
  ['webm', 0, '\x1aE\xdf\xa3'],
  ['avi', 8, 'AVI '],
  ['mp3', 0, 'ID3'],
  ['ogg', 0, 'OggS'],
  ['wav', 8, 'WAVE'],
  ['flac', 0, 'fLaC'],
  ['amr', 0, '#!AMR'],
  ['pdf', 0, '%PDF-'],
  ['rtf', 0, '{\\rtf'],
  ['doc', 0, '\xd0\xcf\x11\xe0\xa1\xb1\x1a\xe1'],
  ['zip', 0, 'PK\x03\x04'],
  ['rar', 0, 'Rar!\x1a\x07'],
  ['7z', 0, "7z\xbc\xaf'\x1c"],
];

export const typeOf = (name: string): string => formats[extensionOf(name)]?.type ?? 'application/octet-stream';

const extensionOf = (name: string) => /\.(\w+)$/.exec(name)?.[1]?.toLowerCase() ?? '';

function formatAtStart(start: Buffer, name: string): string | undefined {
  const found = signatures.find(
    ([, offset, text]) => start.toString('latin1', offset, offset + text.length) === text,
  )?.[0];
  if (found) return found;
  if (start.toString('latin1', 0, 2) === 'BM' && start.readUInt32LE(6) === 0) return 'bmp';
  const [first, second = 0] = start;
  if (first === 0xff && (second & 0xf6) === 0xf0) return 'aac';
  if (first === 0xff && (second & 0xe6) === 0xe2) return 'mp3';
  // Texts have no signature.
  const extension = extensionOf(name);
  return formats[extension]?.kind === 'text' ? extension : undefined;
}

export async function read(file: FileHandle, from: number, length: number): Promise<Buffer> {
  const { buffer, bytesRead } = await file.read(Buffer.alloc(length), 0, length, Math.max(0, from));
  return buffer.subarray(0, bytesRead);
}

/** Whether an MP4 has a picture track: phones record voice notes in the same format. */
async function hasPictures(file: FileHandle): Promise<boolean> {
  for (let at = 0, boxes = 0; boxes < 1000; boxes++) {
    const head = await read(file, at, 16);
    if (head.length < 16) break;
    const short = head.readUInt32BE(0);
    const length = short === 1 ? Number(head.readBigUInt64BE(8)) : short;
    if (head.toString('latin1', 4, 8) === 'moov') {
      const tracks = await read(file, at, Math.min(length || 16_000_000, 16_000_000));
      for (let found = tracks.indexOf('hdlr'); found >= 0; found = tracks.indexOf('hdlr', found + 4))
        if (tracks.toString('latin1', found + 12, found + 16) === 'vide') return true;
      return false;
    }
    if (length < 8) break;
    at += length;
  }
  return true;
}

/** Where a format holds several others, a look further in tells which. */
const lookFurther: Record<string, (file: FileHandle, start: Buffer, name: string) => Promise<string | undefined>> = {
  async mp4(file, start) {
    const brand = start.toString('latin1', 8, 12);
    if (/^(hei[cxms]|hevc|mif1|msf1)/.test(brand)) return 'heic';
    if (/^avi[fs]/.test(brand)) return undefined;
    if (/^M4[AB]/.test(brand) || !(await hasPictures(file))) return 'm4a';
    return brand.startsWith('3gp') ? '3gp' : brand === 'qt  ' ? 'mov' : 'mp4';
  },
  async webm(file, start) {
    // The codecs' names, such as V_VP8 and A_OPUS.
    const tracks = (await read(file, 0, 64_000)).toString('latin1');
    if (!/\x86[\x81-\xbf]V_/.test(tracks) && /\x86[\x81-\xbf]A_/.test(tracks)) return 'weba';
    return start.includes('matroska') ? 'mkv' : 'webm';
  },
  async zip(file, start) {
    const mime = /^.{30}mimetypeapplication\/(epub|vnd\.oasis\.opendocument\.(text|spreadsheet|presentation))/s.exec(
      start.toString('latin1'),
    );
    if (mime) return { text: 'odt', spreadsheet: 'ods', presentation: 'odp' }[mime[2] ?? ''] ?? 'epub';
    // The list of what is inside stands at the end; the files inside may be zips themselves.
    const { size } = await file.stat();
    const end = await read(file, size - 66_000, 66_000);
    const record = end.lastIndexOf('PK\x05\x06');
    if (record < 0 || record + 20 > end.length) return 'zip';
    const length = Math.min(end.readUInt32LE(record + 12), 4_000_000);
    const names = (await read(file, end.readUInt32LE(record + 16), length)).toString('latin1');
    if (names.includes('META-INF/container.xml')) return 'epub';
    if (!names.includes('[Content_Types].xml')) return 'zip';
    return /word\//.test(names) ? 'docx' : /xl\//.test(names) ? 'xlsx' : /ppt\//.test(names) ? 'pptx' : 'zip';
  },
  async doc(file, start, name) {
    const sector = 1 << start.readUInt16LE(30);
    const entries = (await read(file, (start.readUInt32LE(48) + 1) * sector, 4096)).toString('utf16le');
    const found = /WordDocument|Workbook|Book|PowerPoint Document|EncryptedPackage/.exec(entries)?.[0] ?? '';
    if (found === 'EncryptedPackage') return /^(docx|xlsx|pptx)$/.exec(extensionOf(name))?.[0];
    return { WordDocument: 'doc', Workbook: 'xls', Book: 'xls', 'PowerPoint Document': 'ppt' }[found];
  },
};

export async function lookAt<Found>(path: string, look: (file: FileHandle, start: Buffer) => Promise<Found>) {
  const file = await open(path);
  try {
    const start = Buffer.alloc(4096);
    await file.read(start, 0, 4096, 0);
    return await look(file, start);
  } finally {
    await file.close();
  }
}

/** A name with the ending that files of this format have, in place of any other: "Plan 2.0" has none. */
export function nameAs(name: string, format: string): string {
  const named = extensionOf(name);
  const isRight = named === format || formats[format]?.also?.includes(named);
  return isRight ? name : `${name.replace(/\.(?!\d+$)\w*$/, '') || 'file'}.${format}`;
}

/** What a file is, told by its content; its name counts for texts alone. */
export const kindOf = (path: string, name: string): Promise<FileKind | undefined> =>
  lookAt(path, async (file, start) => {
    const first = formatAtStart(start, name);
    const format = first && lookFurther[first] ? await lookFurther[first](file, start, name) : first;
    const { kind } = formats[format ?? ''] ?? {};
    if (!format || !kind) return undefined;
    return { kind, extension: format, name: nameAs(name, format) };
  });

const several: Record<string, Kind[]> = {
  mp4: ['video', 'audio', 'heic'],
  webm: ['video', 'audio'],
  zip: ['archive', 'office', 'book'],
};

/** What a file may turn out to be, of which only the beginning is there. */
export const kindsAtStart = (path: string, name: string): Promise<Kind[]> =>
  lookAt(path, async (_, start) => {
    const format = formatAtStart(start, name) ?? '';
    return several[format] ?? (formats[format] ? [formats[format].kind] : []);
  });
