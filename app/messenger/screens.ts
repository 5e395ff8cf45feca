export const screens = {
  PhotoViewerPage: () => import('./PhotoViewerPage'),
};
