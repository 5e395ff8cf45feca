import { asking } from '../core/screens';

export const screens = {
  ChatListScreen: asking(
    () => import('./ChatListScreen'),
    ({ archived }) => `/v1/messenger/rooms.php?action=list${archived ? '&archived=1' : ''}`,
  ),
  ChatRoomScreen: asking(
    () => import('./conversation/ChatRoomScreen'),
    ({ room: { id } }) => id > 0 && `/v1/messenger/msgs.php?room_id=${id}`,
  ),
  PhotoViewerPage: () => import('./PhotoViewerPage'),
  SavedMessagesScreen: asking(() => import('./SavedMessagesScreen'), '/v1/messenger/msgs.php?action=saved'),
  AddMembersScreen: asking(() => import('./groups/AddMembersScreen'), '/v1/messenger/members.php'),
  GroupInfoScreen: asking(
    () => import('./groups/GroupInfoScreen'),
    ({ roomId }) => `/v1/messenger/groups.php?action=info&id=${roomId}`,
  ),
  NewGroupScreen: () => import('./groups/NewGroupScreen'),
};
