import { observer } from '../core/observer';
import type { MediaRoom } from '../platform/mediaRoom';
import { callText } from './call/CallScreen.texts';

interface Props {
  media: MediaRoom | undefined;
  class: string | undefined;
}

/** What a call means for the room beside which it came: also after it, until the member can be heard again. */
export const CallNote = observer(({ media, class: look }: Props) => {
  const text = media?.onHold ? 'on_hold' : media?.mutedByCall && media.mayPublish && 'mic_off';
  return text ? (
    <p class={look} role="status">
      {callText(text)}
    </p>
  ) : null;
});
