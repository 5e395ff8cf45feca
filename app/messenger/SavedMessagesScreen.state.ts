/*
 * Holds the saved messages for their screen, searches them by text, opens one and takes one off
 * the list. At the start it shows the list kept on the phone while the server is being asked; the
 * server's answer then replaces both the shown list and the kept one. Removing goes the other way
 * round: the server comes first, and the lists follow only when it has agreed.
 */
import { textIncludes } from '../../common/letters';
import { Kept } from '../core/Kept';
import { Loading, messageOf } from '../core/loading';
import { loadPart } from '../core/loadPart';
import { navigator } from '../core/navigator';
import type { Page } from '../core/page';
import { onSeenAgain } from '../core/seenAgain';
import { showFailure } from '../core/snack';
import type { ChatMessage } from './chatRecords';
import { fetchRoom, fetchSavedMessages, type SavedMessage, setMessageSaved } from './messengerApi';
import { savedText } from './SavedMessagesScreen.texts';

const lists = new Kept<SavedMessage[]>('saved');

/** A message in a line, whatever it is. */
export function savedPreviewText({ type, text, file_name }: ChatMessage): string {
  if (type === 'file') return `📎 ${file_name}`;
  if (type !== 'poll' && type !== 'image' && type !== 'voice' && type !== 'video') return text;
  // An empty caption is dropped together with its dot: a photo without one gives its label alone.
  return [savedText(type), text].filter(Boolean).join(' · ');
}

const sheet = () => import('./SavedMessageSheet');

export class SavedMessagesScreenState {
  static readonly replaced = ['items'] as const;
  items: SavedMessage[] = [];
  text = '';
  readonly loading: Loading;

  constructor(readonly page: Page<object>) {
    this.loading = new Loading(page);
  }

  async start(): Promise<void> {
    void sheet().catch(() => {}); // it is there when the network has gone
    onSeenAgain(this.page, this.loadSavedMessages);
    const loaded = this.loadSavedMessages();
    const last = lists.atOnce() ?? (await lists.stored());
    // Reading the storage can take longer than the request, and a kept list must not cover the
    // newer answer.
    if (last && !this.loading.done) {
      this.items = last;
      this.loading.done = true;
    }
    await loaded;
  }
  async loadSavedMessages(): Promise<void> {
    await this.loading.run(fetchSavedMessages, (items) => {
      this.items = items;
      void lists.keep(items);
    });
  }

  get shown(): SavedMessage[] {
    // The room title is searched too, so a message is also found by its conversation.
    return this.items.filter((item) => textIncludes(`${savedPreviewText(item)}\n${item.room_title}`, this.text));
  }

  /** Opens the conversation at this message, or the message alone where that no longer holds it or can't be had. */
  async open(message: SavedMessage): Promise<void> {
    // For a cleared message no room is asked for; it goes straight to the sheet.
    const room = message.cleared ? undefined : await fetchRoom(message.room_id);
    // The member may have left during the request, and then nothing may open.
    if (!this.page.shown) return;
    if (room) await navigator.push('messenger/ChatRoomScreen', { room, messageId: message.id });
    else await (await loadPart(sheet))?.showSavedMessage(message);
  }

  async unsave({ id }: SavedMessage): Promise<void> {
    try {
      await setMessageSaved(id, false);
      this.items = this.items.filter((item) => item.id !== id);
      void lists.keep(this.items);
    } catch (error) {
      showFailure(messageOf(error));
    }
  }
}
