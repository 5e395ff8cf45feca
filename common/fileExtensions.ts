const extensions = {
  pdf: 'pdf',
  ppt: 'ppt pptx pps ppsx odp key',
  doc: 'doc docx odt rtf pages',
  xls: 'xls xlsx csv ods numbers',
  video: 'mp4 mov m4v webm mkv 3gp avi',
  audio: 'mp3 m4a aac wav ogg opus amr flac weba',
  image: 'jpg jpeg png gif webp heic bmp svg',
  zip: 'zip rar 7z tar gz',
  txt: 'txt md json log epub',
  apk: 'apk',
  other: '',
};
export type DocumentKindKey = keyof typeof extensions;

/** What kind of file has this extension, which is in lower case; `other` for those unknown. */
export const documentKindKey = (extension: string): DocumentKindKey =>
  (Object.keys(extensions) as DocumentKindKey[]).find(
    (key) => extension && extensions[key].split(' ').includes(extension),
  ) ?? 'other';

const shown = {
  text: 'txt csv md json log',
  word: 'docx',
  table: 'xls xlsx ods',
};
const shownKinds = ['video', 'audio', 'image', 'pdf'] as const;
export type ViewerKind = keyof typeof shown | (typeof shownKinds)[number];

/** How the app itself shows a file; nothing when that takes another app. */
export const viewerKind = (extension: string, kind: string = documentKindKey(extension)): ViewerKind | undefined =>
  shownKinds.find((each) => each === kind) ??
  (Object.keys(shown) as (keyof typeof shown)[]).find((each) => shown[each].split(' ').includes(extension));
