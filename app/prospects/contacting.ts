import { toDate } from '../../common/clock';
import { toObjects } from '../../common/json';
import type { Channel } from '../../common/phones';
import { apiClient, newKey } from '../core/api';
import { canContact, openChannel } from '../core/contacting';
import { loadPart } from '../core/loadPart';
import { daysSince } from '../core/today';
import { onLifeCycle } from '../platform/lifeCycle';
import { preferences } from '../platform/preferences';
import { fetchProspectActivity, postProspectActivity } from './prospects';

interface Reachable {
  id: number | undefined;
  fullName: string;
  phone: string;
  email: string;
}

/** The contact whose outcome nobody has told yet: phones with little memory end the app while it lies behind a call. */
const underWay = 'contact_under_way';

/**
 * Asks what came of it: when the member comes back, and again after the phone has ended the app, during the call or while
 * they were answering. Whoever opens it on the next day is asked once more, unless they have told of it on another phone.
 */
export async function askWhatCame(): Promise<void> {
  const { member, at, id, fullName, channel } = JSON.parse(preferences.text(underWay) ?? '{}');
  if (!member || member !== apiClient.currentUser?.id) return;
  const days = daysSince(at) ?? 0;
  const isOver = days > 1 || (days > 0 && (await isTold(id, at)));
  const sheet = isOver ? undefined : await loadPart(() => import('./OutcomeSheet'));
  await sheet?.showOutcomeSheet(id, fullName, channel);
  if (isOver || sheet) preferences.remove(underWay);
}

let stopWaiting = () => {};
/** Runs once, at the next return from another app. */
function whenBack(run: () => unknown): void {
  stopWaiting();
  stopWaiting = onLifeCycle((state) => {
    if (state !== 'resumed') return;
    stopWaiting();
    setTimeout(run, 400);
  });
}

/**
 * Notes the contact and opens the app for it. When the member comes back, a sheet asks what came of it; `page` is where
 * they come back to.
 */
export async function contactProspect(
  page: { readonly shown: boolean },
  prospect: Reachable,
  channel: Channel,
  message = '',
): Promise<void> {
  if (!canContact(prospect, channel)) return;
  const { id, fullName } = prospect;
  if (id) {
    const contact = { action: 'contact', id, channel, ...(message && { message }), client_id: newKey() };
    // Many phones have no mobile data during a call.
    postProspectActivity(contact, { later: true }).catch(() => {});
  }
  if (id && channel !== 'email') {
    const member = apiClient.currentUser?.id;
    preferences.set(underWay, JSON.stringify({ member, at: Date.now(), id, fullName, channel }));
    whenBack(() => (page.shown ? askWhatCame() : preferences.remove(underWay)));
  }
  if (await openChannel(prospect, channel, message)) return;
  stopWaiting();
  preferences.remove(underWay);
}

/** Also true of who is gone. */
const isTold = (id: number, since: number): Promise<boolean> =>
  fetchProspectActivity(id).then(
    ({ timeline }) =>
      toObjects(timeline).some(({ type, created_at }) => type === 'outcome' && Number(toDate(created_at)) > since),
    (error) => error.statusCode === 404,
  );
