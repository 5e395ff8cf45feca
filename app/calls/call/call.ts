import { type Json, toIntOrZero, toObject, toText } from '../../../common/json';
import { ApiException, apiGet, apiPost, type Sending } from '../../core/api';
import { navigator } from '../../core/navigator';
import { isAway, nextTry } from '../../platform/network';
import { phoneCall } from '../../platform/phoneCall';

const path = '/v1/messenger/call.php';

export interface CallState {
  id: number;
  /** "ringing" and "accepted"; after every other one the call is over. */
  status: string;
  /** The other one calls. */
  incoming: boolean;
  kind: 'voice' | 'video';
  peer: { name: string; photo: string };
}

function parseCallState(json: unknown): CallState {
  const call = toObject(json);
  const peer = toObject(call.peer);
  return {
    id: toIntOrZero(call.id),
    status: toText(call.status),
    incoming: call.incoming === true,
    kind: call.kind === 'video' ? 'video' : 'voice',
    peer: { name: toText(peer.name), photo: toText(peer.photo) },
  };
}
/** Where the call's sound and pictures go through. */
const parseAccess = ({ url, token }: Json) => ({ url: toText(url), token: toText(token) });

/**
 * Who hangs up while it waits for the network calls nobody when that is back. A try that is under way goes on: its answer
 * tells which call to end.
 */
const until = (isOver: () => boolean): Sending => ({
  passing: true,
  async send(address, request) {
    if (isOver()) throw new ApiException('hung up', 499);
    return fetch(address, request);
  },
});

export async function postCallStart(roomId: number, kind: string, isOver: () => boolean) {
  const answer = await apiPost(path, { action: 'start', room_id: roomId, kind }, until(isOver));
  return { call: parseCallState(answer.call), access: parseAccess(answer) };
}

export const postCallAccept = async (id: number, isOver: () => boolean) =>
  parseAccess(await apiPost(path, { action: 'accept', id }, until(isOver)));

/** Those that were ended on this phone. The server may not know it yet. */
const ended = new Set<number>();
/**
 * Hangs up, declines or gives up, by how far the call has come. Nobody waits for it on the screen, but it goes on through a
 * loss of network for as long as a call may ring.
 */
export async function postCallEnd(id: number): Promise<void> {
  ended.add(id);
  const end = Date.now() + 60_000;
  for (let attempt = 1; ; attempt++)
    try {
      return void (await apiPost(path, { action: 'end', id }, { background: true }));
    } catch (error) {
      const { statusCode } = error as ApiException;
      if ((statusCode && !isAway(statusCode)) || !(await nextTry(attempt, end))) return;
    }
}

export const fetchCallState = async (id: number) => parseCallState((await apiGet(`${path}?action=state`, { id })).call);

/** Lets the phone ring for a call that the server has told of, unless it is over, or was answered or declined. */
export async function openCallFromPush(callId: number): Promise<void> {
  const isUnwanted = () => phoneCall.isOpen || ended.has(callId);
  if (isUnwanted() || callId <= 0) return;
  const call = await fetchCallState(callId).catch(() => undefined);
  if (call?.status !== 'ringing' || !call.incoming || isUnwanted()) return;
  const { kind, peer } = call;
  await navigator.push('calls/CallScreen', { callId, kind, peerName: peer.name, peerPhoto: peer.photo });
}
