import type { Json } from '../../common/json';
import type { Channel } from '../../common/phones';
import { apiClient } from '../core/api';
import { canContact, openChannel } from '../core/contacting';
import { loadPart } from '../core/loadPart';
import { onLifeCycle } from '../platform/lifeCycle';
import { preferences } from '../platform/preferences';
import { postProspectActivity } from './prospects';

interface Reachable {
  id: number | undefined;
  fullName: string;
  phone: string;
  email: string;
}

/** Runs once, at the next return from another app. */
let stopWaiting = () => {};
function whenBack(run: () => void): void {
  stopWaiting();
  const stop = onLifeCycle((state) => {
    if (state !== 'resumed') return;
    stopWaiting();
    setTimeout(run, 400);
  });
  stopWaiting = () => {
    stop();
    preferences.remove('contact_under_way');
    stopWaiting = () => {};
  };
}

interface Options {
  message?: string;
  /** Given the prospect's detail after each change that comes of it. */
  follow?: (detail: Json) => void;
}

/**
 * Notes the contact and opens the app for it. When the member comes back, a sheet asks what came of it; `page` is where
 * they come back to.
 */
export async function contactProspect(
  page: { readonly shown: boolean },
  prospect: Reachable,
  channel: Channel,
  { message = '', follow = () => {} }: Options = {},
): Promise<void> {
  if (!canContact(prospect, channel)) return;
  const { id, fullName } = prospect;
  // The other app opens also while the server is out of reach; the outcome then tells it of the contact.
  if (id) postProspectActivity({ action: 'contact', id, channel, ...(message && { message }) }).then(follow, () => {});
  if (id && channel !== 'email') {
    whenBack(async () => {
      const sheet = page.shown && (await loadPart(() => import('./OutcomeSheet')));
      const detail = sheet && (await sheet.showOutcomeSheet(id, fullName, channel));
      if (detail) follow(detail);
    });
    const underWay = { member: apiClient.currentUser?.id, at: Date.now(), id, fullName, channel };
    preferences.set('contact_under_way', JSON.stringify(underWay));
  }
  if (!(await openChannel(prospect, channel, message))) stopWaiting();
}

/** Phones with little memory end the app while it lies behind a call: then its next start asks what came of it. */
export async function askAfterRestart(): Promise<void> {
  const { member, at, id, fullName, channel } = JSON.parse(preferences.text('contact_under_way') ?? '{}');
  preferences.remove('contact_under_way');
  if (!member || member !== apiClient.currentUser?.id || Date.now() - at > 3 * 3_600_000) return;
  await (await loadPart(() => import('./OutcomeSheet')))?.showOutcomeSheet(id, fullName, channel);
}
