import { useRef, useState } from 'preact/hooks';
import Mic from '~icons/ic/round-mic';
import Videocam from '~icons/ic/round-videocam';
import css from './LiveBadge.module.css';

interface Props {
  /** A live room; else a group's voice room. */
  isLive: boolean;
  /** Brings the room back to the screen. */
  restore: () => void;
}

/** What is left of a room that goes on while the member looks at other pages; a finger can put it anywhere. */
export function LiveBadge({ isLive, restore }: Props) {
  const [place, setPlace] = useState<{ x: number; y: number }>();
  /** Where in the badge the finger holds it, and whether it has moved. */
  const held = useRef<{ x: number; y: number; moved: boolean }>(undefined);
  return (
    <button
      type="button"
      class={`${css.badge} ${isLive ? css.live : ''}`}
      style={place && { '--x': `${place.x}px`, '--y': `${place.y}px` }}
      onPointerDown={({ currentTarget, pointerId, clientX, clientY }) => {
        const { left, top } = currentTarget.getBoundingClientRect();
        currentTarget.setPointerCapture(pointerId);
        held.current = { x: clientX - left, y: clientY - top, moved: false };
      }}
      onPointerMove={({ currentTarget, pointerId, clientX, clientY }) => {
        const { left, top } = currentTarget.getBoundingClientRect();
        const hold = held.current;
        if (!hold || !currentTarget.hasPointerCapture(pointerId)) return;
        const next = { x: clientX - hold.x, y: clientY - hold.y };
        hold.moved ||= Math.hypot(next.x - left, next.y - top) > 8;
        if (hold.moved) setPlace(next);
      }}
      onClick={() => {
        if (!held.current?.moved) restore();
        held.current = undefined; // the next click may come from a keyboard
      }}
    >
      {isLive ? <Videocam /> : <Mic />}
      {isLive ? 'LIVE' : 'VOICE'}
    </button>
  );
}
