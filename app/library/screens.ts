export const screens = {
  BookDetailScreen: () => import('./books/BookDetailScreen'),
  BookReaderScreen: () => import('./books/BookReaderScreen'),
  BookUploadForm: () => import('./books/BookUploadForm'),
  DocumentsScreen: () => import('./documents/DocumentsScreen'),
  FileViewerScreen: () => import('./viewer/FileViewerScreen'),
  InfoCenterScreen: () => import('./InfoCenterScreen'),
  /** All there is to learn from, a tab each: films, books, ready messages, trainings. */
  VideoLibraryScreen: () => import('./VideoLibraryScreen'),
  VideoPlayerPage: () => import('./VideoPlayerPage'),
};
