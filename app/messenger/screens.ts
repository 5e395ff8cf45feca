export const screens = {
  ChatListScreen: () => import('./ChatListScreen'),
  ChatRoomScreen: () => import('./conversation/ChatRoomScreen'),
  PhotoViewerPage: () => import('./PhotoViewerPage'),
  SavedMessagesScreen: () => import('./SavedMessagesScreen'),
  AddMembersScreen: () => import('./groups/AddMembersScreen'),
  GroupInfoScreen: () => import('./groups/GroupInfoScreen'),
  NewGroupScreen: () => import('./groups/NewGroupScreen'),
};
