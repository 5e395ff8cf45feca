import { navigator } from '../core/navigator';
import { SoundPlayer } from '../core/SoundPlayer';
import look from '../ui/look.module.css';
import rows from '../ui/rows.module.css';
import { MessageContent } from './conversation/MessageRow';
import colours from './conversation/MessageRow.module.css';
import type { SavedMessage } from './messengerApi';
import { savedDateText } from './words';

/** A saved message by itself, whole. */
export async function showSavedMessage(message: SavedMessage): Promise<void> {
  const { room_title, sender_name, created_at } = message;
  const player = new SoundPlayer();
  await navigator.sheet(room_title, () => (
    <div class={rows.sheet}>
      <div>
        <h2 class={look.lines}>{room_title}</h2>
        <small class={look.soft}>
          {sender_name} · {savedDateText(created_at)}
        </small>
      </div>
      <div class={colours.theirs}>
        <MessageContent state={{ player, members: [] }} message={message} />
      </div>
    </div>
  ));
  player.stop();
}
