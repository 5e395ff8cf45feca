/*
 * Maps the key of a document kind to the colour, icon and short label it is shown with. A key that
 * is not in the table gets the look of `other`, and since only the table's own keys count, a word
 * such as "constructor" does too.
 */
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
import type { DocumentKindKey } from '../../common/fileExtensions';

/**
 * `satisfies` makes a missing kind a type error while each entry keeps its precise type, so a new
 * DocumentKindKey needs a row here.
 */
const kinds = {
  pdf: { colour: '#EF4444', Icon: Pdf, label: 'PDF' },
  ppt: { colour: '#F97316', Icon: Slides, label: 'PPT' },
  doc: { colour: '#3B82F6', Icon: Doc, label: 'WORD' },
  xls: { colour: '#10B981', Icon: Table, label: 'EXCEL' },
  video: { colour: '#EC4899', Icon: Film, label: 'VIDEO' },
  audio: { colour: '#FACC15', Icon: Sound, label: 'AUDIO' },
  image: { colour: '#A855F7', Icon: Picture, label: 'IMG' },
  zip: { colour: '#94A3B8', Icon: Zip, label: 'ZIP' },
  txt: { colour: '#22D3EE', Icon: Text, label: 'TXT' },
  apk: { colour: '#84CC16', Icon: Apk, label: 'APK' },
  other: { colour: '#D4AF37', Icon: Other, label: 'FILE' },
} satisfies Record<DocumentKindKey, object>;

/** How files of a kind look; the server names kinds by the same keys. */
export const documentKindFor = (key: string) =>
  Object.hasOwn(kinds, key) ? kinds[key as DocumentKindKey] : kinds.other;
