import type { Json } from '../../common/json';
import { preferences } from '../platform/preferences';
import { ApiException, apiClient, apiPost, mayPass } from './api';
import { navigator } from './navigator';
import { secondsAgo } from './SendLater';

/** A tick as it is sent. */
interface Tick {
  path: string;
  body: Json;
  at: number;
  key?: string | undefined;
}
type Ticks = Record<string, Tick>;

const nameFor = (member?: number) => `ticks_${member}`;
const ticksOf = (member?: number): Ticks => JSON.parse(preferences.text(nameFor(member)) ?? '{}');
function store(member: number | undefined, ticks: Ticks) {
  if (Object.keys(ticks).length) preferences.set(nameFor(member), JSON.stringify(ticks));
  else preferences.remove(nameFor(member));
}
function drop(member: number | undefined, thing: string) {
  const { [thing]: _, ...others } = ticksOf(member);
  store(member, others);
}

/** The things whose ticks a page is sending, with the mark of the last one. */
const underWay = new Map<string, symbol>();

/**
 * Keeps a tick on the phone until the member knows what came of it, of each thing the last one: when the phone ends the
 * app before, it is sent at the next start. Returns what to call once they know. Steps, which add up, have the `key` with
 * which they are sent: the server counts them once.
 */
export function keepTick(thing: string, path: string, body: Json, key?: string): () => void {
  const member = apiClient.currentUser?.id;
  const mark = Symbol();
  underWay.set(thing, mark);
  leaveTick(thing, path, body, key);
  return () => {
    if (underWay.get(thing) !== mark) return; // the member has tapped again meanwhile
    underWay.delete(thing);
    drop(member, thing);
  };
}

/** The same for one that nobody waits for, and that found no network: it is sent with the next one. */
export function leaveTick(thing: string, path: string, body: Json, key?: string): void {
  const member = apiClient.currentUser?.id;
  store(member, { ...ticksOf(member), [thing]: { path, body, at: Date.now(), key } });
}

/** Sends those over which the app was ended. The server is told how long ago they were: what is newer there stays. */
export async function sendLeftTicks(): Promise<void> {
  const member = apiClient.currentUser?.id;
  const left = Object.entries(ticksOf(member)).filter(([thing]) => !underWay.has(thing));
  for (const [thing, { path, body, at, key }] of left) {
    if (apiClient.currentUser?.id !== member) return;
    try {
      await apiPost(path, { ...body, ago: secondsAgo(at) }, { background: true, key });
    } catch (error) {
      if (!(error instanceof ApiException) || mayPass(error)) continue;
    }
    // The member may have tapped again meanwhile.
    if (ticksOf(member)[thing]?.at === at) drop(member, thing);
    navigator.leftUnanswered++; // pages that show it read anew
  }
}
