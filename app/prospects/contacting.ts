import { type Channel, canContact, openChannel } from '../core/contacting';
import type { Json } from '../core/json';
import { loadPart } from '../core/loadPart';
import { onLifeCycle } from '../platform/lifeCycle';
import { postProspectActivity } from './records';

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
  if (id && channel !== 'email')
    whenBack(async () => {
      const sheet = page.shown && (await loadPart(() => import('./OutcomeSheet')));
      const detail = sheet && (await sheet.showOutcomeSheet(id, fullName, channel));
      if (detail) follow(detail);
    });
  if (!(await openChannel(prospect, channel, message))) stopWaiting();
}
