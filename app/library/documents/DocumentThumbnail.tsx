/*
 * Draws a file's square in its kind's colour, at whatever size the caller gives. A sign is drawn
 * in any case; a picture or the extension is added where there is room, and a ring or a tick tells
 * how the download goes. The download is handed in, not looked up here.
 */
import Check from '~icons/ic/round-check';
import Close from '~icons/ic/round-close';
import Arrow from '~icons/ic/round-download';
import Missing from '~icons/ic/round-priority-high';
import Again from '~icons/ic/round-refresh';
import type { downloadStateFor } from '../../core/downloads';
import { documentKindFor } from '../../core/fileKinds';
import { observer } from '../../core/observer';
import look from '../../ui/look.module.css';
import { Picture } from '../../ui/Picture';
import css from './DocumentThumbnail.module.css';
import type { DocumentFile } from './documents';
import { documentExtension, documentKind, isExternalDocument, thumbnailUrl } from './files';

interface Props {
  file: DocumentFile;
  /**
   * In pixels; sets the width and also the font size, which the styles can scale from.
   */
  size: number;
  /** Where the view shows whether the file is on the phone. */
  download?: ReturnType<typeof downloadStateFor> | undefined;
}

/** A file's square: its picture, or its kind's sign and colour; and how its download goes. */
export const DocumentThumbnail = observer(({ file, size, download }: Props) => {
  const kind = documentKind(file);
  const { colour, Icon } = documentKindFor(kind);
  const isMissing = file.available === 'missing';
  // Rows (52) and the statistics sheet (44) have room for a picture or extension; the recent strip
  // (38) shows the sign alone.
  const isLarge = size >= 44;
  const isComing = download?.status === 'downloading';
  const hasPicture = kind === 'image' && isLarge && !isMissing && !isExternalDocument(file);
  // A missing file overrides any download state. Without a download the kind's own icon is used,
  // as for "done", but the tick needs a real "done".
  const Sign = isMissing
    ? Missing
    : { none: Arrow, downloading: Close, done: Icon, error: Again }[download?.status ?? 'done'];
  return (
    <span class={css.tile} style={{ '--kind': colour, width: `${size}px`, fontSize: `${size}px` }}>
      {isComing ? (
        <span class={`${look.ring} ${css.ring}`} style={{ '--part': download.part }}>
          <Sign />
        </span>
      ) : (
        <Sign />
      )}
      {hasPicture && <Picture src={thumbnailUrl(file)} />}
      {isLarge && !hasPicture && !isComing && <small>{documentExtension(file).slice(0, 4).toUpperCase()}</small>}
      {download?.status === 'done' && (
        <i>
          <Check />
        </i>
      )}
    </span>
  );
});
