import Pause from '~icons/ic/round-pause';
import Play from '~icons/ic/round-play-arrow';
import { durationText } from '../../core/dates';
import { observer } from '../../core/observer';
import { keyOfMessage } from '../chatRecords';
import { mediaUrl } from '../messengerApi';
import { outbox } from '../outbox';
import type { ContentProps } from './ChatRoomScreen.state';
import { chatText } from './ChatRoomScreen.texts';
import { Upload } from './Upload';
import css from './VoiceNote.module.css';

/** Upright lines, in a box of 170 by 24, that belong to this note whenever it is drawn. */
function wavesOf(key: string): string {
  let seed = 7;
  for (const letter of key) seed = (seed * 31 + letter.charCodeAt(0)) % 2147483647;
  const line = (_: unknown, place: number) => {
    seed = (seed * 48271) % 2147483647;
    const height = 2 + (seed % 18);
    return `M${place * 5 + 2} ${12 - height / 2}v${height}`;
  };
  return Array.from({ length: 34 }, line).join('');
}

/** A voice note: begins and rests with a tap, and goes to where its waves are touched. */
export const VoiceNote = observer(({ state: { player }, message }: ContentProps) => {
  const { id, failed } = message;
  const key = keyOfMessage(message);
  const isHeld = player.key === key;
  const isPlaying = isHeld && player.playing;
  const length = (isHeld && player.length) || message.duration;
  const part = isHeld && length ? player.position / length : 0;
  const waves = wavesOf(key);
  const toggle = () => void player.toggle(outbox.copies.get(message.client_id) ?? mediaUrl(id), key);
  return (
    <div class={css.note}>
      {id || failed ? (
        <button type="button" class={css.play} aria-label={chatText(isPlaying ? 'pause' : 'play')} onClick={toggle}>
          {isPlaying ? <Pause /> : <Play />}
        </button>
      ) : (
        <Upload message={message} />
      )}
      <div>
        <button
          type="button"
          class={css.waves}
          tabIndex={-1}
          aria-hidden
          onClick={({ clientX, currentTarget }) => {
            const { left, width } = currentTarget.getBoundingClientRect();
            if (isHeld) player.seek(((clientX - left) / width) * length);
            else toggle();
          }}
        >
          <svg viewBox="0 0 170 24" aria-hidden>
            <path d={waves} />
            <path d={waves} style={{ clipPath: `inset(-3px ${97 - 97 * part}% -3px -3px)` }} />
          </svg>
        </button>
        <small>{durationText(isHeld ? player.position : message.duration)}</small>
      </div>
    </div>
  );
});
