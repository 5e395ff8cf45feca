import Apk from '~icons/ic/round-android';
import Doc from '~icons/ic/round-article';
import Zip from '~icons/ic/round-folder-zip';
import Picture from '~icons/ic/round-image';
import Other from '~icons/ic/round-insert-drive-file';
import Sound from '~icons/ic/round-music-note';
import Text from '~icons/ic/round-notes';
import Pdf from '~icons/ic/round-picture-as-pdf';
import Film from '~icons/ic/round-play-arrow';
import Slides from '~icons/ic/round-slideshow';
import Table from '~icons/ic/round-table-chart';

const kinds = {
  pdf: { colour: '#EF4444', Icon: Pdf, label: 'PDF', extensions: 'pdf' },
  ppt: { colour: '#F97316', Icon: Slides, label: 'PPT', extensions: 'ppt pptx pps ppsx odp key' },
  doc: { colour: '#3B82F6', Icon: Doc, label: 'WORD', extensions: 'doc docx odt rtf pages' },
  xls: { colour: '#10B981', Icon: Table, label: 'EXCEL', extensions: 'xls xlsx csv ods numbers' },
  video: { colour: '#EC4899', Icon: Film, label: 'VIDEO', extensions: 'mp4 mov m4v webm mkv 3gp avi' },
  audio: { colour: '#FACC15', Icon: Sound, label: 'AUDIO', extensions: 'mp3 m4a aac wav ogg opus amr flac' },
  image: { colour: '#A855F7', Icon: Picture, label: 'IMG', extensions: 'jpg jpeg png gif webp heic bmp svg' },
  zip: { colour: '#94A3B8', Icon: Zip, label: 'ZIP', extensions: 'zip rar 7z tar gz' },
  txt: { colour: '#22D3EE', Icon: Text, label: 'TXT', extensions: 'txt md json log epub' },
  apk: { colour: '#84CC16', Icon: Apk, label: 'APK', extensions: 'apk' },
  other: { colour: '#D4AF37', Icon: Other, label: 'FILE', extensions: '' },
};
export type DocumentKindKey = keyof typeof kinds;

/** What kind of file has this extension, which is in lower case; `other` for those unknown. */
export const documentKindKey = (extension: string): DocumentKindKey =>
  (Object.keys(kinds) as DocumentKindKey[]).find(
    (key) => extension && kinds[key].extensions.split(' ').includes(extension),
  ) ?? 'other';

/** How files of a kind look; the server names kinds by the same keys. */
export const documentKindFor = (key: string) =>
  Object.hasOwn(kinds, key) ? kinds[key as DocumentKindKey] : kinds.other;
