import { type Json, toIntOrZero, toObject, toText } from '../../../common/json';
import { ApiException, apiGet, apiPost, type Sending } from '../../core/api';
import { navigator } from '../../core/navigator';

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

/** Hangs up, declines or gives up, by how far the call has come. */
export const postCallEnd = (id: number) => apiPost(path, { action: 'end', id }, { background: true });

export const fetchCallState = async (id: number) => parseCallState((await apiGet(`${path}?action=state`, { id })).call);

/** True while a call screen is there whose call is not over: nobody has two calls at once. */
export let callScreenOpen = false;
export const setCallScreenOpen = (open: boolean): void => void (callScreenOpen = open);

/** Lets the phone ring for a call that the server has told of, unless it is over or was answered elsewhere. */
export async function openCallFromPush(callId: number): Promise<void> {
  if (callScreenOpen || callId <= 0) return;
  const call = await fetchCallState(callId).catch(() => undefined);
  if (call?.status !== 'ringing' || !call.incoming || callScreenOpen) return;
  const { kind, peer } = call;
  await navigator.push('calls/CallScreen', { callId, kind, peerName: peer.name, peerPhoto: peer.photo });
}
