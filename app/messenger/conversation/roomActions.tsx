import Broom from '~icons/ic/round-cleaning-services';
import Info from '~icons/ic/round-info';
import VolumeOff from '~icons/ic/round-volume-off';
import VolumeUp from '~icons/ic/round-volume-up';
import { ask } from '../../core/ask';
import { messageOf } from '../../core/loading';
import { navigator } from '../../core/navigator';
import { showFailure } from '../../core/snack';
import { showActions } from '../../ui/ChoiceRows';
import type { ChatMessage } from '../chatRecords';
import { clearRoom, fetchRoom, setRoomFlag } from '../messengerApi';
import { outbox } from '../outbox';
import type { ChatRoomScreenState } from './ChatRoomScreen.state';
import { chatText } from './ChatRoomScreen.texts';
import { SearchSheet } from './SearchSheet';

export async function showRoomMenu(state: ChatRoomScreenState): Promise<void> {
  const { muted } = state.room;
  const chosen = await showActions(state.room.title, [
    ...(state.isGroup ? [{ key: 'info' as const, icon: Info, label: chatText('info') }] : []),
    { key: 'mute', icon: muted ? VolumeUp : VolumeOff, label: chatText(muted ? 'unmute' : 'mute') },
    { key: 'clear', icon: Broom, label: chatText('clear'), danger: true },
  ]);
  if (chosen === 'info') await state.openGroupInfo();
  if (chosen === 'mute') await toggleRoomMute(state);
  if (chosen === 'clear') await clearRoomHistory(state);
}

/** Whether it has come about while the conversation is still open. */
async function change(state: ChatRoomScreenState, save: () => Promise<unknown>): Promise<boolean> {
  try {
    await save();
    return state.page.shown;
  } catch (error) {
    showFailure(messageOf(error));
    return false;
  }
}

async function toggleRoomMute(state: ChatRoomScreenState): Promise<void> {
  const muted = !state.room.muted;
  if (!(await change(state, () => setRoomFlag(state.room.id, 'mute', muted)))) return;
  state.room = { ...state.room, muted };
  const room = await fetchRoom(state.room.id);
  if (room) state.keepRoom(room);
}

/** What was written so far goes for this member alone. */
async function clearRoomHistory(state: ChatRoomScreenState): Promise<void> {
  const isMeant = await ask({
    title: chatText('clear'),
    text: chatText('confirm'),
    no: chatText('no'),
    yes: chatText('yes'),
  });
  if (!isMeant) return;
  const { room, messages } = state;
  const last = messages.at(-1)?.id ?? 0;
  const clear = () => outbox.clear(room, () => clearRoom(room.id, 'clear', last));
  if (await change(state, clear)) state.dropMessages([], last);
}

export async function openInChatSearch(state: ChatRoomScreenState): Promise<void> {
  const found = await navigator.sheet<ChatMessage>(chatText('search'), (close) => (
    <SearchSheet room={state.room.id} choose={close} />
  ));
  if (found) await state.jumpToMessage(found.id);
}
