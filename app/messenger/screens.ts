import { asking } from '../core/screens';

export const screens = {
  ChatListScreen: () => import('./ChatListScreen'),
  ChatRoomScreen: () => import('./conversation/ChatRoomScreen'),
  PhotoViewerPage: () => import('./PhotoViewerPage'),
  SavedMessagesScreen: asking(() => import('./SavedMessagesScreen'), '/v1/messenger/msgs.php?action=saved'),
  AddMembersScreen: () => import('./groups/AddMembersScreen'),
  GroupInfoScreen: asking(
    () => import('./groups/GroupInfoScreen'),
    ({ roomId }) => `/v1/messenger/groups.php?action=info&id=${roomId}`,
  ),
  NewGroupScreen: () => import('./groups/NewGroupScreen'),
};
