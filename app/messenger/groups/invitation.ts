import { navigator } from '../../core/navigator';
import { homeOpened } from '../../notifications/targets';
import { preferences } from '../../platform/preferences';

/** Leads whoever has come by a group's link to it, as soon as they are at home. */
export async function openInvitation(): Promise<void> {
  await homeOpened();
  const inviteCode = preferences.text('group_invitation');
  preferences.remove('group_invitation');
  if (inviteCode) await navigator.push('messenger/ChatListScreen', { inviteCode });
}
