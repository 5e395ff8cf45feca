import type { Json } from '../../common/json';
import type { Channel } from '../../common/phones';
import { ApiException, apiClient, mayPass, newKey } from '../core/api';
import { canContact, openChannel } from '../core/contacting';
import { loadPart } from '../core/loadPart';
import { SendLater, secondsAgo } from '../core/SendLater';
import { onLifeCycle } from '../platform/lifeCycle';
import { preferences } from '../platform/preferences';
import { postProspectActivity } from './prospects';

interface Reachable {
  id: number | undefined;
  fullName: string;
  phone: string;
  email: string;
}

interface Contact {
  key: string;
  id: number;
  channel: Channel;
  message: string;
  at: number;
}
const follows = new Map<string, (detail: Json) => void>();
/** Many phones have no mobile data during a call, or none at all: what was done is told when they are back. */
const contacts = new SendLater<Contact>('contacts', async ({ key, id, channel, message, at }) => {
  const body = { action: 'contact', id, channel, ...(message && { message }), ago: secondsAgo(at) };
  const sending = { key, sameFor: 0, background: true }; // who calls twice in a row has called twice
  try {
    const detail = await postProspectActivity(body, sending);
    follows.get(key)?.(detail); // nobody follows it after a restart
  } catch (error) {
    // One that the server has already, or whose prospect was deleted meanwhile, must not hold up the others.
    if (!(error instanceof ApiException) || mayPass(error)) throw error;
  }
  follows.delete(key);
});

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
  if (id) {
    const key = newKey();
    follows.set(key, follow);
    contacts.add({ key, id, channel, message, at: Date.now() }).catch(() => {});
  }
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
