import { mostMegabytes } from '../../../common/fileLimits';
import { toIntOrZero, toText } from '../../../common/json';
import type { DocumentLanguage } from '../../../common/library/document';
import { apiClient } from '../../core/api';
import { askToLeave } from '../../core/askToLeave';
import { downloadStateFor } from '../../core/downloads';
import { readAgain } from '../../core/lastAnswers';
import { Loading, Saving } from '../../core/loading';
import { navigator } from '../../core/navigator';
import { openWithPhone } from '../../core/openFileOrUrl';
import type { Page } from '../../core/page';
import { onSeenAgain } from '../../core/seenAgain';
import { showFailure, showFloatingSnack } from '../../core/snack';
import { onTyped } from '../../core/typing';
import { pickFile, pickFiles } from '../../platform/pictures';
import { type DocumentFile, type DocumentFolder, documentsService as service, uploadExtensions } from './documents';
import { documentsText as text } from './documents.texts';
import { FileList } from './FileList';
import { documentKind, documentSourceUrl, isExternalDocument, openLocalCopy } from './files';
import { uploadLanguageSheet } from './languageChoices';
import { UploadTask } from './uploads';

/** The kinds that can be looked for in all folders at once. */
export const kindsOfAll = ['all', 'pdf', 'ppt', 'doc', 'xls', 'video', 'audio', 'image'];
const kindsOfOne = [...kindsOfAll, 'zip', 'txt', 'apk', 'other'];

/** The organisation's own library, which leaders ask for. */
interface LibraryAccess {
  /** "none", "requested", "revoked" or "approved"; empty when it could not be read. */
  status: string;
  isLeader: boolean;
  folders: number;
  files: number;
}

export class DocumentsScreenState {
  static readonly replaced = ['folders', 'recent'] as const;
  /** Nobody has chosen a language since the app started. */
  private readonly isFirstVisit = service.languageFilter === '';
  canManage = service.canManageDocuments;
  folders: DocumentFolder[] = [];
  /** What the member has opened last. */
  recent: DocumentFile[] = [];
  access: LibraryAccess = { status: '', isLeader: false, folders: 0, files: 0 };
  readonly loading: Loading;
  readonly requesting = new Saving();

  /** The open one; without one the page shows all folders. */
  folder: DocumentFolder | undefined = undefined;
  readonly folderFiles: FileList;

  kind = 'all';
  /** All documents of the chosen kind, while no folder is open. */
  readonly kindResults: FileList;

  searching = false;
  searchText = '';
  readonly searchResults: FileList;

  /** Opened since this page was: they are not new any more. */
  readonly openedIds = new Set<string>();
  uploads: UploadTask[] = [];

  /** Notifications lead to the document that they are about. */
  constructor(readonly page: Page<{ documentId?: string | undefined }>) {
    this.loading = new Loading(page);
    this.folderFiles = new FileList(page);
    this.kindResults = new FileList(page);
    this.searchResults = new FileList(page);
    // Who fills the library begins with what there is in the own language.
    service.languageFilter = this.canManage ? service.languageFilter || service.defaultUploadLanguage : '';
  }

  async start(): Promise<void> {
    this.page.beforeBack = this.handleDocumentsBack;
    this.page.onClose(() => {
      for (const task of this.uploads) task.saving.cancel();
    });
    onTyped(this.page, () => this.query, this.runSearch, 350);
    // Also the open folder's own name and audience.
    onSeenAgain(this.page, this.refreshCurrentView);
    await this.reloadDocumentsPage();
    const hidesOwn =
      !this.folders.some(({ is_mine }) => is_mine) && toIntOrZero(service.coverage.total) > this.folders.length;
    if (this.isFirstVisit && this.canManage && this.loading.done && hidesOwn) {
      // What is here stays in view meanwhile.
      service.languageFilter = 'all';
      await this.reloadDocumentsPage();
    }
    await this.openDocumentById();
  }

  get isSuperAdmin(): boolean {
    return apiClient.currentUser?.role === 'super_admin';
  }
  canEditFolder({ is_mine }: DocumentFolder): boolean {
    return this.canManage && (is_mine || this.isSuperAdmin);
  }
  canEditFile({ folder_id }: DocumentFile): boolean {
    const folder = this.folders.find(({ id }) => id === folder_id);
    return folder ? this.canEditFolder(folder) : this.canManage && this.isSuperAdmin;
  }
  isNew({ is_new, id }: DocumentFile): boolean {
    return is_new && !this.openedIds.has(id);
  }

  /** Says something, unless the member has left. */
  showDocumentsSnack(message: string): void {
    if (this.page.shown) showFloatingSnack(message);
  }

  async reloadDocumentsPage(): Promise<void> {
    const path = `/v1/documents/list.php?${JSON.stringify(service.documentsLangQuery)}`;
    const ask = async () => {
      const [{ folders, can_manage }, recent, access] = await Promise.all([
        service.fetchFolders(),
        service.fetchRecentDocuments(),
        service.fetchLibraryAccess().catch(() => undefined),
      ]);
      return { folders, can_manage, recent, access };
    };
    const keep = ({ folders, can_manage, recent, access }: Partial<Awaited<ReturnType<typeof ask>>>) => {
      this.folders = folders ?? [];
      this.canManage = can_manage === true;
      this.recent = recent ?? [];
      this.access = access
        ? {
            status: toText(access.status),
            isLeader: access.is_leader === true,
            folders: toIntOrZero(access.folders),
            files: toIntOrZero(access.files),
          }
        : { ...this.access, status: '' };
      // What was changed in it shows at once.
      this.folder &&= this.folders.find(({ id }) => id === this.folder?.id) ?? this.folder;
    };
    await readAgain(this.loading, path, keep, ask);
  }

  async openFolder(folder: DocumentFolder): Promise<void> {
    this.folder = folder;
    this.folderFiles.clear();
    this.kind = 'all';
    this.stopSearch();
    await this.reloadFolderFiles();
  }

  async reloadFolderFiles(): Promise<void> {
    const id = this.folder?.id;
    if (id === undefined) return;
    const path = `/v1/documents/list.php?${id}${JSON.stringify(service.documentsLangQuery)}`;
    await this.folderFiles.read((part) => service.fetchFolderFiles(id, part), path);
  }

  /** With the folders, also below an open one: its own name, and how many there are in each language. */
  async refreshCurrentView(): Promise<void> {
    await Promise.all([this.reloadDocumentsPage(), this.refreshFiles()]);
  }
  private async refreshFiles(): Promise<void> {
    await Promise.all([
      this.runSearch(),
      this.folder ? this.reloadFolderFiles() : this.kind !== 'all' && this.reloadKindResults(),
    ]);
  }

  /** One step back within the page; false when there is none left. */
  handleDocumentsBack(): boolean {
    if (this.searching) this.stopSearch();
    else if (this.folder) {
      this.leaveFolder();
      void this.reloadDocumentsPage();
    } else if (this.uploads.some(({ isRefused }) => !isRefused))
      void askToLeave(text('leave_up')).then((leave) => leave && this.page.close());
    else return false;
    return true;
  }
  leaveFolder(): void {
    this.folder = undefined;
    this.kind = 'all';
  }

  async changeLanguageFilter(code: DocumentLanguage): Promise<void> {
    if (code === service.languageFilter) return;
    service.languageFilter = code;
    this.loading.done = false;
    this.folderFiles.clear();
    this.kindResults.clear();
    await this.refreshCurrentView();
  }

  /** The kinds of the open folder's files, each a way to narrow them. */
  get folderKindsPresent(): string[] {
    const present = new Set<string>(this.folderFiles.files?.map(documentKind));
    return kindsOfOne.filter((kind) => kind === 'all' || present.has(kind));
  }
  get shownFolderFiles(): DocumentFile[] {
    const { files = [] } = this.folderFiles;
    return this.kind === 'all' ? files : files.filter((file) => documentKind(file) === this.kind);
  }

  async loadKindResults(kind: string): Promise<void> {
    this.kind = kind;
    this.kindResults.clear();
    if (!this.folder && kind !== 'all') await this.reloadKindResults();
  }
  async reloadKindResults(): Promise<void> {
    const { kind } = this;
    await this.kindResults.read((part) => service.searchDocuments({ kind }, part));
  }

  /** What is searched for; one letter is not enough. */
  get query(): string {
    const query = this.searchText.trim();
    return this.searching && query.length > 1 ? query : '';
  }
  async runSearch(): Promise<void> {
    const search = this.query;
    if (search) await this.searchResults.read((part) => service.searchDocuments({ search }, part));
    else this.searchResults.clear();
  }
  stopSearch(): void {
    this.searching = false;
    this.searchText = '';
  }

  async requestAccessFlow(): Promise<void> {
    const isSent = await this.requesting.run(async () => {
      this.access.status = (await service.requestLibraryAccess()) || 'requested';
    });
    if (isSent) this.showDocumentsSnack(text('lib_sent'));
    else showFailure(this.requesting.error);
    if (this.access.status === 'approved') await this.reloadDocumentsPage();
  }

  /** False, after a word about it, for what is not on the server any more. */
  private markOpened(file: DocumentFile): boolean {
    if (file.available === 'missing') {
      this.showDocumentsSnack(`⚠️ ${text(this.canEditFile(file) ? 'missing_lead' : 'missing')}`);
      return false;
    }
    this.openedIds.add(file.id);
    return true;
  }

  /** Papers come to the phone first, to be there without a network; films, sounds and pictures play as they arrive. */
  async openDocument(file: DocumentFile): Promise<void> {
    if (!this.markOpened(file)) return;
    const kind = documentKind(file);
    if (isExternalDocument(file) || ['video', 'audio', 'image'].includes(kind)) return this.openInApp(file);
    if (!['pdf', 'doc', 'xls', 'txt'].includes(kind)) return this.openWithPhone(file);
    await this.fetch(file, () => this.openInApp(file));
  }
  /** The viewer counts by itself that it was seen. */
  async openInApp(file: DocumentFile): Promise<void> {
    if (!this.markOpened(file)) return;
    await navigator.push('library/FileViewerScreen', { file });
  }
  async openWithPhone(file: DocumentFile): Promise<void> {
    if (!this.markOpened(file)) return;
    service.countDocumentView(file.id);
    await this.fetch(file, openWithPhone);
  }
  private async fetch(file: DocumentFile, use: (content: File) => unknown): Promise<void> {
    await openLocalCopy(file, use);
    // Its content is gone from the server: the list then says so, and its owner can send it again.
    if (downloadStateFor(documentSourceUrl(file)).error?.statusCode === 404) await this.refreshCurrentView();
  }

  private async openDocumentById(): Promise<void> {
    const { documentId } = this.page.props;
    if (!documentId) return;
    const file = await service.fetchDocument(documentId);
    if (!this.page.shown) return;
    if (!file) return this.showDocumentsSnack(`⚠️ ${text(apiClient.reachable ? 'missing' : 'load_err')}`);
    const folder = this.folders.find(({ id }) => id === file.folder_id);
    if (folder) await this.openFolder(folder);
    if (this.page.shown) await this.openDocument(file);
  }

  /** Adds files to the open folder, or puts a new one in the place of one that is missing. */
  async uploadDocumentsBatch(replaced?: DocumentFile): Promise<void> {
    const folderId = replaced?.folder_id ?? this.folder?.id;
    if (!this.canManage || !folderId) return;
    const accept = uploadExtensions.map((extension) => `.${extension}`).join();
    const one = replaced && (await pickFile(accept));
    const files = replaced ? (one ? [one] : []) : await pickFiles(accept);
    if (!files.length) return;
    const lang = replaced?.lang ?? (await uploadLanguageSheet());
    if (!lang) return;
    await this.uploadAll(files.map((file) => ({ file, aim: { folderId, lang, replaced } })));
  }

  /** One after another. */
  private async uploadAll(chosen: Pick<UploadTask, 'file' | 'aim'>[]): Promise<void> {
    for (const [at, { file, aim }] of chosen.entries()) {
      if (!this.page.shown) return;
      if (file.size > mostMegabytes.document * 1024 * 1024)
        this.showDocumentsSnack(`⚠️ ${file.name} > ${mostMegabytes.document}MB`);
      else await this.upload(new UploadTask(file, aim, chosen.length > 1 ? `${at + 1}/${chosen.length}` : ''));
    }
    await this.reloadDocumentsPage();
  }

  private async upload(task: UploadTask): Promise<void> {
    const { file, aim, saving } = task;
    const { folderId, lang, replaced } = aim;
    this.uploads = [...this.uploads, task];
    const done = await saving.run(() =>
      service.uploadDocument(file, { folderId, lang, name: replaced?.name, ...saving.way }),
    );
    if (saving.error) return;
    // The old entry may stay beside the new one; nothing is lost.
    if (done && replaced) await service.deleteDocument(replaced.id).catch(() => {});
    this.removeUploads([task]);
    this.showDocumentsSnack(done ? `✓ ${file.name} ${text('uploaded')}` : text('cancelled'));
    if (!done || !this.page.shown) return;
    // In another language than the shown ones, it would seem to be lost.
    const isSeen = ['all', service.languageFilter].includes(lang) || service.languageFilter === 'all';
    await (isSeen ? this.refreshFiles() : this.changeLanguageFilter('all'));
  }

  get failedUploads(): UploadTask[] {
    return this.uploads.filter(({ error }) => error);
  }
  async uploadFailedAgain(): Promise<void> {
    const failed = this.failedUploads.filter(({ isRefused }) => !isRefused);
    this.removeUploads(failed);
    await this.uploadAll(failed);
  }
  removeUploads(tasks: UploadTask[]): void {
    this.uploads = this.uploads.filter((task) => !tasks.includes(task));
  }
}
