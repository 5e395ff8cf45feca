/*
 * Draws the library screen: the folders, the files of an open folder, the files of one kind, and
 * what a search found. One DocumentsScreenState is handed down as a prop; taps call its methods or
 * set its fields, and the observer parts that read it draw themselves again. The page frame takes
 * its title, counts, actions and add button from that state, while Content lays up to three lists
 * over each other. Lists of files share one path: a FileList goes through Files, which cuts it
 * into entries, and EntryRow draws an entry as a single row or a grid row.
 */
import type { ComponentChildren } from 'preact';
import Close from '~icons/ic/round-close';
import Upload from '~icons/ic/round-cloud-upload';
import NewFolder from '~icons/ic/round-create-new-folder';
import FolderOpen from '~icons/ic/round-folder-open';
import Insights from '~icons/ic/round-insights';
import Inventory from '~icons/ic/round-inventory-2';
import LibraryBooks from '~icons/ic/round-library-books';
import MoreVert from '~icons/ic/round-more-vert';
import Search from '~icons/ic/round-search';
import SearchOff from '~icons/ic/round-search-off';
import { fileSizeText } from '../../../common/fileNames';
import { toIntOrZero } from '../../../common/json';
import { formatThousands } from '../../../common/money';
import * as shared from '../../../common/sharedWords';
import { languages } from '../../../common/words';
import { documentKindFor } from '../../core/fileKinds';
import { observer } from '../../core/observer';
import { screen } from '../../core/page';
import { Button } from '../../ui/Button';
import { typedIn } from '../../ui/fieldsIn';
import { Empty } from '../../ui/Loaded';
import { LongList } from '../../ui/LongList';
import look from '../../ui/look.module.css';
import { PageFrame } from '../../ui/PageFrame';
import { Pills } from '../../ui/Pills';
import { SearchBox } from '../../ui/SearchBox';
import { DateHeader, DocumentRow, FolderRow, GridRow, RecentDocuments } from './DocumentRows';
import css from './DocumentsScreen.module.css';
import { DocumentsScreenState, kindsOfAll } from './DocumentsScreen.state';
import { type DocumentFile, documentsService } from './documents';
import { documentsText as text } from './documents.texts';
import type { FileList } from './FileList';
import { documentGroupLabel } from './labels';
import { addFolder, openFolderActions, openUsage } from './openSheets';
import { FailedUploadsRow, UploadTaskRow } from './UploadTaskRow';

interface Props {
  state: DocumentsScreenState;
}

/** "3 folders · 12 files" */
const countsOf = (folders: number, files: number): string =>
  `${text('n_folders', { n: folders })} · ${text('n_files', { n: formatThousands(files) })}`;

/**
 * Outside a folder the files are summed from the file_count of the folders; inside one, the list
 * itself is counted once it is whole. While 40 files are here of a folder whose file_count is 90,
 * it says 90 and gives no size.
 */
const Counts = observer(({ state: { folder, folders, folderFiles, loading } }: Props) => {
  if (!loading.done) return '…';
  if (!folder) {
    const files = folders.reduce((sum, { file_count }) => sum + file_count, 0);
    return countsOf(folders.length, files);
  }
  const { files = [], isWhole } = folderFiles;
  // A part of the files would add up to too small a size, so this stays 0, and the size is left
  // out, until the list is whole.
  const bytes = isWhole ? files.reduce((sum, file) => sum + file.bytes, 0) : 0;
  // A FileList has isWhole true before anything is read, so its files are tested too; without
  // that, a folder still loading would claim 0 files.
  return [
    text('n_files', { n: formatThousands(isWhole && folderFiles.files ? files.length : folder.file_count) }),
    bytes > 0 && fileSizeText(bytes),
    folder.is_global ? `🌍 ${text('global')}` : `👥 ${text('team')}`,
  ]
    .filter(Boolean)
    .join(' · ');
});

/**
 * Ending a search goes through stopSearch, while beginning one just sets the flag. The usage
 * button needs the folder list and the options button an open folder, so at most one of the two
 * stands beside the search.
 */
const Actions = observer(({ state }: Props) => {
  const { folder, searching, canManage } = state;
  return (
    <>
      <button
        type="button"
        class={look.tool}
        aria-label={text(searching ? 'search_end' : 'search_button')}
        onClick={() => (searching ? state.stopSearch() : (state.searching = true))}
      >
        {searching ? <Close /> : <Search />}
      </button>
      {!folder && canManage && (
        <button type="button" class={look.tool} aria-label={text('usage')} onClick={() => void openUsage()}>
          <Insights />
        </button>
      )}
      {folder && state.canEditFolder(folder) && (
        <button
          type="button"
          class={look.tool}
          aria-label={`${text('options')}: ${folder.name}`}
          onClick={() => void openFolderActions(state, folder)}
        >
          <MoreVert />
        </button>
      )}
    </>
  );
});

/**
 * Whoever may edit the folder gets its name as a button, which opens the same sheet as the options
 * button in Actions; for others it is plain text.
 */
const Title = observer(({ state }: Props) => {
  const { folder } = state;
  if (!folder) return `📚 ${text('title')}`;
  const name = `${folder.icon} ${folder.name}`;
  if (!state.canEditFolder(folder)) return name;
  return (
    <button type="button" class={`${look.lines} ${css.title}`} onClick={() => void openFolderActions(state, folder)}>
      {name}
    </button>
  );
});

const LanguageFilterBar = observer(({ state }: Props) => {
  const { coverage, languageFilter } = documentsService;
  // The total stands alone on the first pill and as the second number on the others: 3 folders of
  // 4 read 3/4. A language that coverage lacks reaches toIntOrZero as undefined, through the
  // optional chain, and does not throw here.
  const total = toIntOrZero(coverage.total);
  return (
    <Pills
      options={[
        ['all', `🌐 ${text('all')} ${total}`] as const,
        ...languages.map(
          (code) => [code, `${shared.languageMarks[code]} ${toIntOrZero(coverage[code]?.folders)}/${total}`] as const,
        ),
      ]}
      value={languageFilter || undefined}
      onValue={state.changeLanguageFilter}
    />
  );
});

/**
 * Functions, so that a word is looked up at each drawing and follows a change of language, instead
 * of being fixed when the module loads. A kind without an entry here is shown with the label of
 * documentKindFor.
 */
const kindWords: Record<string, () => string> = {
  all: () => text('all'),
  video: () => `🎬 ${text('video')}`,
  audio: () => `🎧 ${text('audio')}`,
  image: () => `🖼 ${text('photo')}`,
  pdf: () => '📕 PDF',
  ppt: () => '📙 PPT',
  doc: () => '📘 Word',
  xls: () => '📗 Excel',
};

const KindChipsBar = observer(({ state }: Props) => {
  const kinds = state.folder ? state.folderKindsPresent : kindsOfAll;
  // 'all' is counted too, so three entries mean two real kinds. With ['all', 'pdf'] there would be
  // nothing to choose between, and the bar is left out; outside a folder the full set is offered
  // whatever there is.
  if (state.folder && kinds.length < 3) return null;
  return (
    <Pills
      options={kinds.map((kind) => [kind, kindWords[kind]?.() ?? documentKindFor(kind).label] as const)}
      value={state.kind}
      onValue={state.loadKindResults}
    />
  );
});

/**
 * Shown by Folders when its offersLibrary holds. Once the status is 'requested' the waiting line
 * takes the place of the button, so the request cannot be sent again from here.
 */
const LibraryAccessCard = observer(({ state }: Props) => {
  const { access, requesting } = state;
  return (
    <section class={css.library}>
      <h2>{text('lib_title')}</h2>
      <p>
        {countsOf(access.folders, access.files)} — {text('lib_about')}
      </p>
      {access.status === 'requested' ? (
        <p class={css.wait}>{text('lib_wait')}</p>
      ) : (
        <Button
          kind="primary"
          icon={<LibraryBooks />}
          busy={requesting.busy}
          onClick={() => void state.requestAccessFlow()}
        >
          {text('lib_btn')}
        </Button>
      )}
      <small>✓ {text('lib_own')}</small>
    </section>
  );
});

/** Files as a list shows them: pictures and films three in a row, others each with what stands above it. */
type Entry = { key: string; label?: string; file: DocumentFile } | { key: string; files: DocumentFile[] };

function entriesOf(files: DocumentFile[], kind: string, withDates: boolean): Entry[] {
  // Pictures and films are cut into rows of three, without date headings even in a folder: 7 files
  // give ceil(7 / 3) = 3 rows, holding 3, 3 and 1.
  if (kind === 'image' || kind === 'video')
    return Array.from({ length: Math.ceil(files.length / 3) }, (_, row) => {
      const three = files.slice(row * 3, row * 3 + 3);
      // The row count is rounded up from the length, so a row has at least one file, and the id of
      // its first one can serve as the key.
      return { key: String(three[0]?.id), files: three };
    });
  // A label is set only where it differs from the one before: Today, Today, Yesterday gives a
  // heading, none, a heading. This relies on files sorted by date; unsorted ones would repeat
  // headings. Without dates the label stays '' like the start value, and no entry gets one.
  let last = '';
  return files.map((file) => {
    const label = withDates ? documentGroupLabel(file.created_at) : '';
    const isNext = label !== last;
    last = label;
    return { key: file.id, file, ...(isNext && { label }) };
  });
}

/**
 * The two shapes of Entry are told apart by the presence of `files`, so a single-file entry must
 * not gain a field of that name.
 */
const EntryRow = ({ state, entry, withFolder = false }: Props & { entry: Entry; withFolder?: boolean }) =>
  'files' in entry ? (
    <GridRow state={state} files={entry.files} />
  ) : (
    <>
      {entry.label && <DateHeader label={entry.label} />}
      <DocumentRow state={state} file={entry.file} withFolder={withFolder} />
    </>
  );

interface FilesProps extends Props {
  /**
   * Gives the loading state and whether more is to come, even where `files` shows a selection of
   * it.
   */
  list: FileList;
  /** What is shown of it. */
  files?: DocumentFile[] | undefined;
  retry: () => unknown;
  /** In which kind they were asked for, and what else they were chosen by. */
  kind?: string;
  /**
   * Files joins it with the kind into the one string LongList receives, so that string changes
   * when either of them does.
   */
  chosenBy?: string | undefined;
  /** They are of one folder, the newest first. */
  inFolder?: boolean;
  top?: ComponentChildren;
  empty: ComponentChildren;
}

const Files = observer((props: FilesProps) => {
  const { state, list, files = list.files ?? [], retry, kind = '', chosenBy, inFolder = false, top, empty } = props;
  // LongList gets `done` from the presence of files and not from the loading, so the first 40 can
  // be shown while the rest of a long list is still being read.
  const { busy, error } = list.loading;
  return (
    <LongList
      of={{ busy, error, done: list.files !== undefined }}
      retry={retry}
      items={entriesOf(files, kind, inFolder)}
      row={(entry) => <EntryRow key={entry.key} state={state} entry={entry} withFolder={!inFolder} />}
      top={top}
      empty={empty}
      isWhole={list.isWhole}
      chosenBy={`${kind} ${chosenBy}`}
    />
  );
});

const Folders = observer(({ state }: Props) => {
  const { folders, recent, access, canManage } = state;
  // Leaders alone get the offer, and only if there are folders to offer. 'requested' is among the
  // statuses because the card then says that the request is waiting; with a status outside these
  // three the card is gone.
  const offersLibrary =
    access.isLeader && access.folders > 0 && ['none', 'revoked', 'requested'].includes(access.status);
  // The card counts as content: a leader without folders who sees the offer is not told as well
  // that there is nothing here.
  const isEmpty = !folders.length && !offersLibrary;
  return (
    <LongList
      of={state.loading}
      retry={state.reloadDocumentsPage}
      items={folders}
      row={(folder) => <FolderRow key={folder.id} state={state} folder={folder} />}
      top={
        !isEmpty && (
          <div class={css.top}>
            {recent.length > 0 && (
              <>
                <h2>🕘 {text('recent')}</h2>
                <RecentDocuments state={state} />
              </>
            )}
            {offersLibrary && <LibraryAccessCard state={state} />}
            {folders.length > 0 && <h2>📁 {text('folders')}</h2>}
          </div>
        )
      }
      added={{ path: '/v1/documents/create.php', text: ({ name }) => name }}
      empty={
        isEmpty && (
          <Empty
            icon={<FolderOpen />}
            title={text('no_folders')}
            text={text(canManage ? 'no_folders_lead' : 'no_folders_sub')}
          />
        )
      }
      isWhole
      chosenBy=""
    />
  );
});

const FolderFiles = observer(({ state }: Props) => {
  // The state of loading comes from folderFiles, but the files shown are shownFolderFiles, which
  // the kind chips narrow. The advice below an empty list appears for those who may edit the
  // folder.
  const { folder, folderFiles, kind } = state;
  const canEdit = folder && state.canEditFolder(folder);
  return (
    <Files
      state={state}
      list={folderFiles}
      files={state.shownFolderFiles}
      retry={state.reloadFolderFiles}
      kind={kind}
      chosenBy={folder?.id}
      inFolder
      top={folderFiles.fallback && <p class={css.fallback}>🌍 {text('fallback')}</p>}
      empty={<Empty icon={<Inventory />} title={text('no_files')} {...(canEdit && { text: text('no_files_lead') })} />}
    />
  );
});

const Content = observer(({ state }: Props) => {
  // While a folder is open, `kind` narrows that folder, so the lowest layer keeps the folder list.
  // With 'xls' chosen and no folder open, that layer shows kindResults instead.
  const { folder, kind, query } = state;
  // A covered layer stays mounted but inert, so it takes neither taps nor focus. It goes by the
  // query and not by `searching`: an opened search box with nothing to look for covers nothing.
  const isBelow = !!folder || !!query;
  return (
    <div class={css.layers}>
      {/* It stays, with its place, while something lies over it. */}
      <div class={isBelow ? css.below : undefined} inert={isBelow}>
        {kind === 'all' || folder ? (
          <Folders state={state} />
        ) : (
          <Files
            state={state}
            list={state.kindResults}
            retry={state.reloadKindResults}
            kind={kind}
            empty={<Empty icon={<KindIcon kind={kind} />} title={text('no_results')} />}
          />
        )}
      </div>
      {folder && (
        <div class={query ? css.below : undefined} inert={!!query}>
          <FolderFiles state={state} />
        </div>
      )}
      {query && (
        <div>
          <Files
            state={state}
            list={state.searchResults}
            retry={state.runSearch}
            chosenBy={query}
            empty={<Empty icon={<SearchOff />} title={text('no_results')} />}
          />
        </div>
      )}
    </div>
  );
});

const KindIcon = ({ kind }: { kind: string }) => {
  // The capital matters: JSX takes a lower-case tag for an HTML element, not for a component held
  // in a variable.
  const { Icon } = documentKindFor(kind);
  return <Icon />;
};

/**
 * Chooses only between uploading and adding a folder; whether the button is there at all is
 * decided by canAdd below.
 */
const AddButton = observer(({ state }: Props) =>
  state.folder ? (
    <button type="button" onClick={() => void state.uploadDocumentsBatch()}>
      <Upload />
      <span>{text('upload')}</span>
    </button>
  ) : (
    <button type="button" onClick={() => void addFolder(state)}>
      <NewFolder />
      <span>{text('new_folder')}</span>
    </button>
  ),
);

export default screen(DocumentsScreenState, ({ state }) => {
  // Running uploads get a row each, and tasks with an error are skipped there because
  // FailedUploadsRow gathers the failed ones in a single row.
  const { folder, searching, canManage, uploads, failedUploads } = state;
  // Managing alone is not enough inside a folder: that folder must be editable too. During a
  // search the button is hidden, even if a folder lies open below.
  const canAdd = canManage && !searching && (!folder || state.canEditFolder(folder));
  return (
    <PageFrame
      title={<Title state={state} />}
      subtitle={<Counts state={state} />}
      actions={<Actions state={state} />}
      fab={canAdd && <AddButton state={state} />}
      refresh={state.refreshCurrentView}
      fills
    >
      <div class={look.above}>
        {searching ? (
          <SearchBox label={text('search')} {...typedIn(state, 'searchText')} opened />
        ) : (
          <>
            {canManage && <LanguageFilterBar state={state} />}
            <KindChipsBar state={state} />
          </>
        )}
        {uploads.map((task) => !task.error && <UploadTaskRow key={task.key} task={task} />)}
        {failedUploads.length > 0 && (
          <FailedUploadsRow
            tasks={failedUploads}
            retry={state.uploadFailedAgain}
            remove={() => state.removeUploads(failedUploads)}
          />
        )}
      </div>
      <Content state={state} />
    </PageFrame>
  );
});
