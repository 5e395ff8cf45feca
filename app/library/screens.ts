/*
 * Pairs the screens of the library with the import that brings their code and, under `asking`,
 * with the server paths that belong to them. The imports are functions, so a screen's code loads
 * when it is called for.
 */
import { isLeader } from '../../common/leaders';
import { apiClient } from '../core/api';
import { appLanguage } from '../core/language';
import { asking } from '../core/screens';

/**
 * The language is read at each call, so a later change of it is followed. A leader's path ends in
 * &mode=only, another member's in the language.
 */
const documentsPath = (type: string) =>
  `/v1/documents/list.php?type=${type}&lang=${appLanguage.code}${isLeader(apiClient) ? '&mode=only' : ''}`;
/**
 * The upload form comes here only with an id; a new book has none to read.
 */
const bookPath = (id: number) => `/v1/library/books.php?action=read&id=${id}`;

export const screens = {
  BookDetailScreen: asking(
    () => import('./books/BookDetailScreen'),
    ({ id }) => bookPath(id),
  ),
  BookReaderScreen: () => import('./books/BookReaderScreen'),
  BookUploadForm: asking(
    () => import('./books/BookUploadForm'),
    ({ id }) => id && bookPath(id),
  ),
  DocumentsScreen: asking(
    () => import('./documents/DocumentsScreen'),
    () => documentsPath('folders'),
    () => documentsPath('recent'),
    '/v1/documents/library.php',
    ({ documentId }) => documentId && `/v1/documents/list.php?type=one&id=${documentId}`,
  ),
  FileViewerScreen: () => import('./viewer/FileViewerScreen'),
  InfoCenterScreen: asking(() => import('./InfoCenterScreen'), '/v1/info_center/items.php'),
  /** All there is to learn from, a tab each: films, books, ready messages, trainings. */
  VideoLibraryScreen: asking(
    () => import('./VideoLibraryScreen'),
    () => `/v1/academy/list.php?lang=${appLanguage.code}`,
  ),
  VideoPlayerPage: () => import('./VideoPlayerPage'),
};
