import { makeAutoObservable, observableRef } from 'mobx';
import { toDate } from '../../../common/clock';
import { fileExtensionOf } from '../../../common/fileNames';
import {
  isObject,
  type Json,
  type JsonOf,
  toBoolLoose,
  toIntOrZero,
  toObject,
  toObjects,
  toText,
} from '../../../common/json';
import { isLeader } from '../../../common/leaders';
import {
  type DocumentLanguage,
  documentLanguages,
  folderFields,
  folderLook,
  type ListedDocument,
  type ListedFolder,
} from '../../../common/library/document';
import type { Language } from '../../../common/words';
import { ApiException, apiClient, apiGet, apiPost, type Sending } from '../../core/api';
import { appLanguage, textOf } from '../../core/language';
import { onOtherMember } from '../../core/session';
import { unlessGone } from '../../core/unlessGone';
import { notKept, uploadFile } from '../../core/uploads';

export interface DocumentFolder
  extends Omit<ListedFolder, 'id' | 'last_file' | 'last_type' | 'last_at' | 'updated_at'> {
  id: string;
  last_file: string;
  last_type: string;
  last_at: Date | undefined;
  updated_at: Date | undefined;
}

export interface DocumentFile extends Omit<ListedDocument, 'id' | 'folder_id' | 'created_at'> {
  id: string;
  folder_id: string;
  created_at: Date | undefined;
}

export interface FolderListing {
  folders: DocumentFolder[];
  can_manage: boolean;
}

/** Files of a list; `fallback` when they are in Amharic, for want of any in the member's language. */
export interface FileAnswer {
  files: DocumentFile[];
  fallback: boolean;
}
/** Which of them, where they are many. */
export interface Part {
  limit?: number;
  offset?: number;
}

/** A rank that a folder can begin with. */
export interface FolderRank {
  level: number;
  code: string;
  name: string;
  name_am: string;
}

export const readDocumentFolder = (folder: JsonOf<ListedFolder>): DocumentFolder => ({
  id: toText(folder.id),
  name: toText(folder.name),
  description: toText(folder.description),
  icon: folder.icon && folder.icon !== '?' ? toText(folder.icon) : folderLook.icon,
  color: toText(folder.color ?? folderLook.color),
  is_global: toBoolLoose(folder.is_global),
  is_mine: toBoolLoose(folder.is_mine),
  audience: folderFields.audience.choices.find((audience) => audience === folder.audience) ?? 'ibo',
  show_in_pres: toBoolLoose(folder.show_in_pres),
  min_rank: toIntOrZero(folder.min_rank),
  file_count: toIntOrZero(folder.file_count),
  new_count: toIntOrZero(folder.new_count),
  last_file: toText(folder.last_file),
  last_type: toText(folder.last_type),
  last_at: toDate(folder.last_at),
  updated_at: toDate(folder.updated_at),
});

export const readDocumentFile = (file: JsonOf<ListedDocument>): DocumentFile => ({
  id: toText(file.id),
  folder_id: toText(file.folder_id),
  folder_name: toText(file.folder_name),
  name: toText(file.name),
  url: toText(file.url),
  type: toText(file.type ?? 'other'),
  ext: toText(file.ext),
  size: toText(file.size ?? '—'),
  bytes: toIntOrZero(file.bytes),
  mime_type: toText(file.mime_type),
  view_count: toIntOrZero(file.view_count),
  available: file.available === 'missing' || file.available === 'external' ? file.available : 'ok',
  uploader_name: toText(file.uploader_name),
  lang: documentLanguages.find((code) => code === file.lang) ?? 'am',
  is_new: toBoolLoose(file.is_new),
  created_at: toDate(file.created_at),
  ticket: toText(file.ticket),
});

const filesIn = ({ data, fallback }: Json): FileAnswer => ({
  files: toObjects(data?.files).map(readDocumentFile),
  fallback: fallback === true,
});

/** The server's ids are whole numbers. */
const sentId = (id: string) => (/^\d+$/.test(id) ? Number(id) : id);

export const uploadExtensions =
  'pdf doc docx xls xlsx ppt pptx pps ppsx odt ods odp rtf txt csv md json jpg jpeg png webp gif bmp heic mp4 mov m4v webm 3gp mkv avi mp3 m4a wav aac ogg opus amr flac zip rar 7z epub'.split(
    ' ',
  );

const notAllowed = {
  am: 'ይህ የፋይል አይነት አይፈቀድም (.{ext})',
  en: 'This kind of file is not allowed (.{ext})',
  om: 'Gosti faayilii kun hin hayyamamu (.{ext})',
  ti: 'እዚ ዓይነት ፋይል ኣይፍቀድን (.{ext})',
};

interface DocumentUpload {
  folderId: string;
  lang: DocumentLanguage;
  /** The name that members see; the file's own unless given. */
  name?: string | undefined;
  progress?: (part: number) => void;
  cancel?: AbortSignal;
}

/** The way to the documents on the server, with what the whole library goes by. */
export class DocumentsService {
  /** Empty follows the app's language; `all` is every one. */
  languageFilter: DocumentLanguage | '' = '';
  /** How many folders there are, in all (`total`) and in each language (`am.folders`). */
  coverage: Json = {};
  ranks: FolderRank[] = [];

  constructor() {
    makeAutoObservable(this, { coverage: observableRef, ranks: observableRef }, { autoBind: true });
  }

  get canManageDocuments(): boolean {
    return isLeader(apiClient);
  }

  get documentsLangQuery(): { lang: DocumentLanguage; mode?: 'only' } {
    const chosen = this.languageFilter;
    if (!chosen) return { lang: appLanguage.code };
    return chosen === 'all' ? { lang: chosen } : { lang: chosen, mode: 'only' };
  }

  /** What a new file is taken for, until the member says otherwise. */
  get defaultUploadLanguage(): Language {
    return !this.languageFilter || this.languageFilter === 'all' ? appLanguage.code : this.languageFilter;
  }

  async fetchFolders(): Promise<FolderListing> {
    const answer = await apiGet('/v1/documents/list.php', { type: 'folders', ...this.documentsLangQuery });
    this.coverage = toObject(answer.coverage);
    const ranks = toObjects(answer.ranks);
    if (ranks.length)
      this.ranks = ranks.map(({ level, code, name, name_am }) => ({
        level: toIntOrZero(level),
        code: toText(code),
        name: toText(name),
        name_am: toText(name_am),
      }));
    return {
      folders: toObjects(answer.data?.folders).map(readDocumentFolder),
      can_manage: answer.can_manage === true || this.canManageDocuments,
    };
  }

  /** What the member has opened last; nothing when it cannot be read. */
  async fetchRecentDocuments(): Promise<DocumentFile[]> {
    const query = { type: 'recent', ...this.documentsLangQuery };
    return filesIn(await apiGet('/v1/documents/list.php', query).catch(() => ({}))).files;
  }

  async fetchFolderFiles(folder_id: string, part: Part = {}): Promise<FileAnswer> {
    const query = { type: 'files', folder_id, ...this.documentsLangQuery, ...part };
    return filesIn(await apiGet('/v1/documents/list.php', query));
  }

  /** In all folders. */
  async searchDocuments(sought: { search?: string; kind?: string }, part: Part = {}): Promise<FileAnswer> {
    const query = { type: 'files', ...sought, ...this.documentsLangQuery, ...part };
    return filesIn(await apiGet('/v1/documents/list.php', query));
  }

  /** Whatever its language. Nothing when it is gone, or not for this member. */
  async fetchDocument(id: string): Promise<DocumentFile | undefined> {
    const answer = await apiGet('/v1/documents/list.php', { type: 'one', id }).catch(() => undefined);
    return isObject(answer?.item) ? readDocumentFile(answer.item) : undefined;
  }

  fetchLibraryAccess(): Promise<Json> {
    return apiGet('/v1/documents/library.php');
  }
  async requestLibraryAccess(): Promise<string> {
    return toText((await apiPost('/v1/documents/library.php', { action: 'request' })).status);
  }

  async createFolder(fields: Json): Promise<DocumentFolder | undefined> {
    const { item } = await apiPost('/v1/documents/create.php', { type: 'folder', ...fields });
    return isObject(item) ? readDocumentFolder(item) : undefined;
  }
  async updateFolder(id: string, changes: Json): Promise<void> {
    await apiPost('/v1/documents/update.php', { type: 'folder', id: sentId(id), ...changes });
  }
  /** How many files it holds now, in all languages. */
  async countFolderFiles(id: string): Promise<number> {
    return toIntOrZero((await apiGet('/v1/documents/list.php', { type: 'folder', id })).item?.file_count);
  }
  /** With all its files, if they are still as many as the member was told. */
  async deleteFolder(id: string, file_count: number): Promise<void> {
    const folder = { type: 'folder', id: sentId(id), force: true };
    await unlessGone(apiPost('/v1/documents/delete.php', { ...folder, was: { file_count } }));
  }

  updateFile(id: string, fields: Json, sending?: Sending): Promise<Json> {
    return apiPost('/v1/documents/update.php', { type: 'file', id: sentId(id), ...fields }, sending);
  }
  async moveDocument({ id, folder_id }: DocumentFile, folderId: string): Promise<void> {
    await this.updateFile(id, { folder_id: sentId(folderId), was: { folder_id: sentId(folder_id) } });
  }
  async setDocumentLanguage({ id, lang }: DocumentFile, chosen: DocumentLanguage): Promise<void> {
    await this.updateFile(id, { lang: chosen, was: { lang } });
  }
  async deleteDocument(id: string): Promise<void> {
    await unlessGone(apiPost('/v1/documents/delete.php', { type: 'file', id: sentId(id) }));
  }

  /** Nobody waits for these counts. */
  countDocumentView(id: string): void {
    if (id && id !== '0') this.updateFile(id, { increment_view: true }, { background: true }).catch(() => {});
  }
  recordDocumentDownload(id: string): void {
    if (id && id !== '0') this.updateFile(id, { increment_download: true }, { background: true }).catch(() => {});
  }

  /** Of the last so many days; 0 is all time. */
  fetchDocumentUsage(days: number): Promise<Json> {
    return apiGet('/v1/documents/usage.php', { days, level: 'all' });
  }
  fetchDocumentStats(id: string): Promise<Json> {
    return apiGet('/v1/documents/stats.php', { id });
  }
  /** How many members were reminded. */
  async remindNonViewers(id: string): Promise<number> {
    return toIntOrZero(
      (await apiPost('/v1/documents/stats.php', { id: sentId(id), action: 'remind' }, { passing: true })).sent,
    );
  }

  /** The file's own address, by which the phone also knows its copy. It is read with the session in a header. */
  documentDownloadUrl(id: string): string {
    return `${apiClient.base}/v1/documents/download.php?id=${encodeURIComponent(id)}`;
  }
  /** The same file for what cannot send a header. */
  documentTicketUrl({ id, ticket }: Pick<DocumentFile, 'id' | 'ticket'>): string {
    return `${this.documentDownloadUrl(id)}&ticket=${encodeURIComponent(ticket)}`;
  }

  async uploadDocument(file: File, { folderId, lang, name, ...watching }: DocumentUpload) {
    const ext = fileExtensionOf(file.name);
    if (!uploadExtensions.includes(ext)) throw new ApiException(textOf(notAllowed, { ext }), 415);
    const fields = { folder_id: folderId, lang, name: name?.trim() ?? '' };
    const answer = await uploadFile('/v1/documents/upload.php', 'file', file, fields, {
      ...watching,
      passing: true, // days later, it would be a second document
    });
    if (answer.success !== true) throw new ApiException(toText(answer.error ?? answer.message) || textOf(notKept));
    return isObject(answer.item) ? readDocumentFile(answer.item) : undefined;
  }
}
export const documentsService = new DocumentsService();
onOtherMember(() => Object.assign(documentsService, { languageFilter: '', coverage: {}, ranks: [] }));
