/*
 * Draws the documents page's folders and files: rows for both, tiles three to a line, a strip of
 * recently opened files and the headings between dates. The pieces keep nothing themselves. They
 * read rights, new marks and the recent list from the screen's state, and a tap goes back to it
 * through `openFolder` or `openDocument`. A long press goes through `held` to a sheet of actions
 * instead. `DocumentRow` also looks up the file's download and hands it to its thumbnail, so that
 * the sign and the line below the name tell the same story.
 */
import Missing from '~icons/ic/round-error';
import Groups from '~icons/ic/round-groups';
import MoreVert from '~icons/ic/round-more-vert';
import Public from '~icons/ic/round-public';
import { formatThousands } from '../../../common/money';
import { downloadStateFor } from '../../core/downloads';
import { documentKindFor } from '../../core/fileKinds';
import { observer } from '../../core/observer';
import look from '../../ui/look.module.css';
import { Picture } from '../../ui/Picture';
import { ColorCircleBadge } from '../ColorCircleBadge';
import css from './DocumentRows.module.css';
import type { DocumentsScreenState } from './DocumentsScreen.state';
import { DocumentThumbnail } from './DocumentThumbnail';
import { type DocumentFile, type DocumentFolder, documentsService } from './documents';
import { languageMark, documentsText as text } from './documents.texts';
import { documentKind, documentSourceUrl, isExternalDocument, isYouTubeLink, thumbnailUrl } from './files';
import { documentDateLabel, rankLabel } from './labels';
import { openFileActions, openFolderActions } from './openSheets';

interface FileProps {
  /**
   * Decides what still counts as new and who may manage, and carries out the taps.
   */
  state: DocumentsScreenState;
  file: DocumentFile;
}

/**
 * Looked up by a folder's `audience`. The empty mark for `ibo` is deliberate in effect: such a
 * folder shows no sign, while the rank and film marks beside it still can.
 */
const audienceMarks = { trainee: '🎓', leader: '👑', all: '🌍', ibo: '' };

/** A long press opens what can be done. */
const held = (open: () => unknown) => (event: Event) => {
  // A long press arrives as `contextmenu`; without this the browser's own menu could open over the
  // sheet.
  event.preventDefault();
  // Nothing waits for the sheet here, so `open` may return a promise or nothing at all.
  void open();
};

/** Whom a folder is for, which concerns those who fill it. */
const FolderMarks = observer(({ folder }: { folder: DocumentFolder }) => (
  <>
    {audienceMarks[folder.audience]}
    {folder.min_rank > 0 && <span class={css.rank}>🏅{rankLabel(folder.min_rank).split(' ')[0]}+</span>}
    {folder.show_in_pres && '🎥'}
  </>
));

/**
 * The number at the end is the count of new files, or of all files when none is new: 3 new of 40
 * shows a marked 3, 0 new of 40 a plain 40. The date is that of `last_at`, and `updated_at` stands
 * in only where that is null or undefined. Below the name comes the last file, else the
 * description, else a word that there are no files. Audience and rank marks are shown to those who
 * manage.
 */
export const FolderRow = observer(({ state, folder }: { state: DocumentsScreenState; folder: DocumentFolder }) => {
  const { new_count, last_type } = folder;
  // The icon is drawn only where `last_type` is set, so whatever is found for an empty one does
  // not show.
  const { Icon } = documentKindFor(last_type);
  // Date and number share this class, so they light up and fade together.
  const fresh = new_count > 0 ? css.fresh : '';
  return (
    <div class={css.row}>
      <button
        type="button"
        onClick={() => void state.openFolder(folder)}
        onContextMenu={held(() => openFolderActions(state, folder))}
      >
        <ColorCircleBadge folder={folder} size={54} />
        <span class={css.text}>
          <span class={css.line}>
            <b class={look.oneLine}>{folder.name}</b>
            {folder.is_global ? <Public /> : <Groups />}
            {state.canManage && <FolderMarks folder={folder} />}
            <time class={fresh}>{documentDateLabel(folder.last_at ?? folder.updated_at)}</time>
          </span>
          <span class={css.line}>
            {last_type && <Icon />}
            <small class={`${css.about} ${look.oneLine}`}>
              {folder.last_file || folder.description || text('no_files')}
            </small>
            <span class={`${css.count} ${fresh}`}>{formatThousands(new_count || folder.file_count)}</span>
          </span>
        </span>
      </button>
    </div>
  );
});

/** What is said of a file below its name. */
function factsOf({ state, file }: FileProps, withFolder: boolean): string {
  // Parts that do not apply come out as false or empty and are filtered out before joining, so no
  // separator is left hanging. A file of unknown size ("—") with 5 views shows just its date and
  // the views, plus its folder if asked for. The language is named only to managers who look at
  // all languages at once, as otherwise the filter already tells it. Non-breaking spaces keep a
  // date or a view count from being split over two lines.
  return [
    state.canManage && documentsService.languageFilter === 'all' && languageMark(file.lang),
    file.size !== '—' && file.size,
    withFolder && file.folder_name,
    documentDateLabel(file.created_at).replaceAll(' ', '\u00a0'),
    file.view_count > 0 && `👁\u00a0${file.view_count}`,
  ]
    .filter(Boolean)
    .join(' · ');
}

/**
 * One line below the name serves three purposes, in this order: what is wrong, how the download
 * goes, and otherwise the facts. `withFolder` adds the folder's name to the facts, for lists that
 * mix files of several folders.
 */
export const DocumentRow = observer(({ state, file, withFolder = false }: FileProps & { withFolder?: boolean }) => {
  const kind = documentKind(file);
  const isMissing = file.available === 'missing';
  // True for files that are fetched before they open. The exceptions match those in the state's
  // `openDocument`, which shows external files, films, sounds and pictures without fetching them
  // first; change both together, or a row will follow a download that does not happen.
  const comes = !isMissing && !isExternalDocument(file) && !['video', 'audio', 'image'].includes(kind);
  // Found by the same address that the state checks after fetching. Left undefined for files that
  // are not fetched, which the thumbnail draws as a plain sign without a tick.
  const download = comes ? downloadStateFor(documentSourceUrl(file)) : undefined;
  const isComing = download?.status === 'downloading';
  // A missing file is reported before any failed download. A failure without a text leaves this
  // empty, and the row then falls back to the facts.
  const wrong = isMissing ? text('missing') : download?.status === 'error' && download.text;
  // Shared by the long press and the button at the end of the row, so both lead to the same sheet.
  const openActions = () => openFileActions(state, file);
  return (
    <div class={`${css.row} ${isMissing ? css.gone : ''}`}>
      <button type="button" onClick={() => void state.openDocument(file)} onContextMenu={held(openActions)}>
        <DocumentThumbnail file={file} size={52} download={download} />
        <span class={css.text}>
          <span class={css.line}>
            <b class={look.lines}>{file.name}</b>
            {state.isNew(file) && <span class={css.new}>{text('new')}</span>}
          </span>
          {wrong ? (
            <small class={`${css.about} ${css.wrong}`}>⚠️ {wrong}</small>
          ) : isComing ? (
            <small class={`${css.about} ${css.coming}`} style={{ '--c': documentKindFor(kind).colour }}>
              {download?.text || '…'}
            </small>
          ) : (
            <small class={css.about}>{factsOf({ state, file }, withFolder)}</small>
          )}
        </span>
      </button>
      <button
        type="button"
        class={look.tool}
        aria-label={`${text('options')}: ${file.name}`}
        onClick={() => void openActions()}
      >
        <MoreVert />
      </button>
    </div>
  );
});

/** A picture or a film among others, three in a row. */
export const DocumentGridTile = observer(({ state, file }: FileProps) => {
  const kind = documentKind(file);
  const { colour, Icon } = documentKindFor(kind);
  const isMissing = file.available === 'missing';
  // Missing and external pictures have no thumbnail to load here and get an icon instead. The
  // caption below is chosen apart from this: a YouTube mark, else the size, else the name when the
  // size is "—".
  const hasPicture = kind === 'image' && !isMissing && !isExternalDocument(file);
  return (
    <button
      type="button"
      class={css.tile}
      style={{ '--c': colour }}
      aria-label={state.isNew(file) ? `${file.name}, ${text('new')}` : file.name}
      onClick={() => void state.openDocument(file)}
      onContextMenu={held(() => openFileActions(state, file))}
    >
      {hasPicture ? <Picture src={thumbnailUrl(file)} /> : <i>{isMissing ? <Missing /> : <Icon />}</i>}
      <small class={look.oneLine}>
        {isYouTubeLink(file) ? '▶ YouTube' : file.size === '—' ? file.name : file.size}
      </small>
      {state.isNew(file) && <span class={css.dot} />}
    </button>
  );
});

/** What the member has opened last, in a strip. */
export const RecentDocuments = observer(({ state }: { state: DocumentsScreenState }) => (
  <div class={css.recent}>
    {state.recent.map((file) => (
      <button
        key={file.id}
        type="button"
        style={{ '--c': documentKindFor(documentKind(file)).colour }}
        onClick={() => void state.openDocument(file)}
        onContextMenu={held(() => openFileActions(state, file))}
      >
        <DocumentThumbnail file={file} size={38} />
        <b class={look.lines}>{file.name}</b>
        <small class={look.oneLine}>{file.folder_name}</small>
      </button>
    ))}
  </div>
));

/** When the files below it came. */
export const DateHeader = ({ label }: { label: string }) => (
  <div class={css.date}>
    <span>{label}</span>
  </div>
);
/** Pictures and films that stand side by side. */
export const GridRow = ({ state, files }: { state: DocumentsScreenState; files: DocumentFile[] }) => (
  <div class={css.grid}>
    {files.map((file) => (
      <DocumentGridTile key={file.id} state={state} file={file} />
    ))}
  </div>
);
