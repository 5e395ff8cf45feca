import { timeText, two } from '../../common/dates';
import { textIncludes } from '../../common/letters';
import { Kept } from '../core/Kept';
import { Loading, messageOf } from '../core/loading';
import { navigator } from '../core/navigator';
import type { Page } from '../core/page';
import { onSeenAgain } from '../core/seenAgain';
import { showFailure, showFloatingSnack } from '../core/snack';
import type { ChatMessage } from './chatRecords';
import { fetchRoom, fetchSavedMessages, setMessageSaved } from './messengerApi';
import { savedText } from './SavedMessagesScreen.texts';

type Saved = Awaited<ReturnType<typeof fetchSavedMessages>>[number];
const lists = new Kept<Saved[]>('saved');

/** A message in a line, whatever it is. */
export function savedPreviewText({ type, text, file_name }: ChatMessage): string {
  if (type === 'file') return `📎 ${file_name}`;
  if (type !== 'poll' && type !== 'image' && type !== 'voice' && type !== 'video') return text;
  return [savedText(type), text].filter(Boolean).join(' · ');
}

/** "07/03 09:05" */
export function savedDateText(date: Date | undefined): string {
  if (!date) return '';
  return `${two(date.getDate())}/${two(date.getMonth() + 1)} ${timeText(date)}`;
}

export class SavedMessagesScreenState {
  static readonly replaced = ['items'] as const;
  items: Saved[] = [];
  text = '';
  readonly loading: Loading;

  constructor(readonly page: Page<object>) {
    this.loading = new Loading(page);
  }

  async start(): Promise<void> {
    onSeenAgain(this.page, this.loadSavedMessages);
    const loaded = this.loadSavedMessages();
    const last = lists.atOnce() ?? (await lists.stored());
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

  get shown(): Saved[] {
    return this.items.filter((item) => textIncludes(`${savedPreviewText(item)}\n${item.room_title}`, this.text));
  }

  /** Opens the conversation at this message. */
  async open({ id, room_id }: Saved): Promise<void> {
    const room = await fetchRoom(room_id);
    if (!this.page.shown) return;
    if (!room) return showFloatingSnack(savedText('no_room'));
    await navigator.push('messenger/ChatRoomScreen', { room, messageId: id });
  }

  async unsave({ id }: Saved): Promise<void> {
    try {
      await setMessageSaved(id, false);
      this.items = this.items.filter((item) => item.id !== id);
      void lists.keep(this.items);
    } catch (error) {
      showFailure(messageOf(error));
    }
  }
}
