export const screens = {
  ChatRoomScreen: () => import('./conversation/ChatRoomScreen'),
  PhotoViewerPage: () => import('./PhotoViewerPage'),
};
