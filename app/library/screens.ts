export const screens = {
  DocumentsScreen: () => import('./documents/DocumentsScreen'),
  InAppWebPage: () => import('./InAppWebPage'),
};
