import { documentKindKey } from '../../../common/fileExtensions';
import { fileExtensionOf, safeFileName } from '../../../common/fileNames';
import { youtubeId } from '../../../common/youtube';
import { resolveMediaUrl } from '../../core/media';
import { openFileOrUrl } from '../../core/openFileOrUrl';
import { type DocumentFile, documentsService } from './documents';

export const isYouTubeLink = ({ url }: DocumentFile): boolean => youtubeId(url) !== undefined;

/** A link to another site's page: there is nothing to keep on the phone. */
export const isExternalDocument = (file: DocumentFile): boolean => file.available === 'external' || isYouTubeLink(file);

/** In lower case and without its point; empty when there is none. */
export const documentExtension = ({ ext, name, url }: DocumentFile): string =>
  ext.toLowerCase() || fileExtensionOf(name) || fileExtensionOf(url);

/** A key of `documentKindFor`. */
export function documentKind(file: DocumentFile): string {
  if (isYouTubeLink(file)) return 'video';
  const kind = documentKindKey(documentExtension(file));
  if (kind !== 'other') return kind;
  if (file.type !== 'other') return file.type;
  return /^(video|audio|image)(?=\/)|pdf$/i.exec(file.mime_type)?.[0].toLowerCase() ?? 'other';
}

/** Kept by our own server, which gives each of its files a ticket. */
export const isSameHost = ({ ticket }: DocumentFile): boolean => ticket !== '';

/** The address by which this phone knows its copy; our own server is asked with the session in a header. */
export const documentSourceUrl = (file: DocumentFile): string =>
  isSameHost(file) ? documentsService.documentDownloadUrl(file.id) : resolveMediaUrl(file.url);

/** The same content for what sends no headers: pictures and players. */
export const viewerFetchUrl = (file: DocumentFile): string =>
  isSameHost(file) ? documentsService.documentTicketUrl(file) : resolveMediaUrl(file.url);

/** A small picture of a picture. */
export const thumbnailUrl = (file: DocumentFile): string => `${documentsService.documentTicketUrl(file)}&thumb=1`;

/**
 * Does something with the file's copy on this phone, once it is here. Meanwhile `downloadStateFor` its address tells how
 * it goes, and asking again ends it.
 */
export async function openLocalCopy(file: DocumentFile, use: (content: File) => unknown): Promise<void> {
  const name = safeFileName(file.name, `.${documentExtension(file)}`);
  await openFileOrUrl(documentSourceUrl(file), name, { track: true, use });
}

/** The same for a copy that leaves the app. Only that is a download: a paper comes to the phone to be read, too. */
export const takeLocalCopy = (file: DocumentFile, use: (content: File) => unknown): Promise<void> =>
  openLocalCopy(file, (content) => {
    documentsService.recordDocumentDownload(file.id);
    return use(content);
  });
