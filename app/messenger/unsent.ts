import { isObject, type Json } from '../../common/json';
import { apiClient } from '../core/api';
import { preferences } from '../platform/preferences';
import { type ChatMessage, type ChatRoom, parseChatMessage, parseChatRoom } from './chatRecords';

/** A message that lies on the phone until the server has it. */
export interface Unsent {
  /** As the conversation shows it; it is on its way, or will be, unless it has failed. */
  message: ChatMessage;
  mentions: number[];
  /** Where the server has its file already. */
  media_path: string;
  /** Goes out after a tap only: the server has refused it, or it is so old that it may no longer be meant. */
  needsTap: boolean;
  /** The id of a message that was written after it and is there already: it stands above that one. */
  above?: number;
  /** Where nothing was written before: the server doesn't list it yet. */
  begun?: ChatRoom | undefined;
  /** The member has taken it back. It may have arrived unheard: it is kept until the server knows. */
  isGone?: boolean;
  /** The window that sends it. */
  window: string;
}

export const newClientId = (): string =>
  `${Math.round((performance.timeOrigin + performance.now()) * 1000)}${Math.floor(Math.random() * 9999)}`;

/** Others see by this lock that the window is still open. */
export const ownWindow = `outbox ${newClientId()}`;
const locks = globalThis.navigator?.locks;
void locks?.request(ownWindow, () => new Promise(() => {}));

const listOf = (member: number) => `unsent_messages_${member}`;

export const keptOf = (member: number): Unsent[] =>
  JSON.parse(preferences.text(listOf(member)) ?? '[]').map((kept: Json) => ({
    ...kept,
    message: parseChatMessage(kept.message),
    begun: isObject(kept.begun) ? parseChatRoom(kept.begun) : undefined,
  }));

/** Another window may have changed the list as well. */
export function changeKept(member: number, change: (kept: Unsent[]) => Unsent[]): void {
  const kept = change(keptOf(member));
  if (kept.length) preferences.set(listOf(member), JSON.stringify(kept));
  else preferences.remove(listOf(member));
}

const idOf = ({ message }: Unsent) => message.client_id;

/** Told when another window has written something. */
export const onOtherWriting = (told: () => unknown): void =>
  preferences.onOtherWindow((key) => key === listOf(apiClient.currentUser?.id ?? 0) && told());

/** Windows that are waited for until they close. One that is only loaded anew takes its own up again first. */
const awaited = new Set<string>();
const untilLoaded = 4000;

/**
 * Takes over what was left behind by an earlier start, or by a window that is closed by now: of several one does. `again`
 * is called when another window closes.
 */
export async function takeLeft(member: number, isKnown: (id: string) => boolean, again: () => unknown) {
  const look = async () => {
    const { held = [] } = (await locks?.query()) ?? {};
    const isOpen = ({ window }: Unsent) => window !== ownWindow && held.some(({ name }) => name === window);
    const others = keptOf(member).filter((each) => !isKnown(idOf(each)));
    for (const { window } of others.filter(isOpen)) {
      if (awaited.has(window)) continue;
      awaited.add(window);
      void locks?.request(window, () => {}).then(() => setTimeout(again, untilLoaded));
    }
    const left = new Map(
      others.filter((each) => !isOpen(each)).map((each) => [idOf(each), { ...each, window: ownWindow }]),
    );
    if (left.size) changeKept(member, (kept) => kept.map((each) => left.get(idOf(each)) ?? each));
    return [...left.values()];
  };
  return locks ? locks.request('outbox', look) : look();
}
