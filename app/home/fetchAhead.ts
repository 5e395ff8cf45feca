import { when } from 'mobx';
import { apiClient } from '../core/api';
import { navigator } from '../core/navigator';
import type { Page } from '../core/page';

/**
 * The pages that members open most; what they show is read when they open. One after another: what is tapped meanwhile
 * shares a slow network with few of their files.
 */
export async function fetchAhead(page: Page<object>, isTrainee: boolean): Promise<void> {
  if (!isTrainee) await import('../prospects/list/ProspectsScreen');
  const [{ keptAgenda }] = await Promise.all([
    import('../daily_work/agenda/TodoAgendaScreen'),
    import('../daily_work/screens'),
  ]);
  await keptAgenda.stored(); // it opens with what it showed last
  if (!isTrainee) {
    await Promise.all([import('../network/screens'), import('../network/members/NetworkMembersScreen')]);
    await import('../network/trainees/MyTraineesScreen');
  }
  const { fetchFirstChats } = await import('../messenger/lastSeen');
  // Not while the menu is open: what is tapped there may want the same.
  const isCovered = () => page.covered || navigator.layers.length > 1;
  const isFree = () => page.shown && !isCovered() && !navigator.opening && apiClient.reachable;
  // Whoever goes elsewhere or loses the network meanwhile gets the rest when they are back.
  while (!(await fetchFirstChats(isFree)) && page.shown) await when(() => isFree() || !page.shown);
}
