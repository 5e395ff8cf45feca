import type { ComponentChildren, TargetedPointerEvent } from 'preact';
import { useRef, useState } from 'preact/hooks';
import { Spinner } from './Spinner';
import css from './ZoomablePhoto.module.css';

interface Props {
  address: string;
  /** The same photo, already on the phone: it is shown until the large one is there. */
  small?: string | undefined;
  /** How many times larger than the screen two fingers can make it. */
  most: number;
  /** Stands in for a photo that cannot be loaded. */
  broken: ComponentChildren;
}

/** A photo, whole inside its box. Two fingers or a double tap enlarge it, one finger then moves it. */
export function ZoomablePhoto({ address, small, most, broken }: Props) {
  const [state, setState] = useState<'coming' | 'there' | 'failed'>('coming');
  const photo = useRef<HTMLImageElement>(null);
  const view = useRef({ scale: 1, x: 0, y: 0 });
  const fingers = useRef(new Map<number, { x: number; y: number }>());

  /** Where the fingers' middle lies from the box's, and how far apart they are. */
  const grip = () => {
    const [one, other = one] = [...fingers.current.values()];
    if (!one || !other) return undefined;
    return { x: (one.x + other.x) / 2, y: (one.y + other.y) / 2, apart: Math.hypot(one.x - other.x, one.y - other.y) };
  };

  /** Keeps the place that was under `from` under `to`. */
  const show = (wanted: number, from: { x: number; y: number }, to = from) => {
    const { scale: before, x, y } = view.current;
    const element = photo.current as HTMLImageElement;
    const scale = Math.min(most, Math.max(1, wanted));
    const within = (value: number, size: number) => {
      const room = ((scale - 1) * size) / 2;
      return Math.min(room, Math.max(-room, value));
    };
    view.current = {
      scale,
      x: within(to.x - ((from.x - x) * scale) / before, element.clientWidth),
      y: within(to.y - ((from.y - y) * scale) / before, element.clientHeight),
    };
    element.style.transform = `translate(${view.current.x}px, ${view.current.y}px) scale(${scale})`;
  };

  const pointOf = (event: MouseEvent & { currentTarget: HTMLElement }) => {
    const box = event.currentTarget.getBoundingClientRect();
    return { x: event.clientX - box.left - box.width / 2, y: event.clientY - box.top - box.height / 2 };
  };
  const lift = (event: TargetedPointerEvent<HTMLElement>) => void fingers.current.delete(event.pointerId);

  if (state === 'failed') return <div class={css.photo}>{broken}</div>;
  return (
    <figure
      class={css.photo}
      onPointerDown={(event) => {
        event.currentTarget.setPointerCapture(event.pointerId);
        fingers.current.set(event.pointerId, pointOf(event));
      }}
      onPointerMove={(event) => {
        const before = grip();
        if (!before || !fingers.current.has(event.pointerId)) return;
        fingers.current.set(event.pointerId, pointOf(event));
        const now = grip() as typeof before;
        show(view.current.scale * (before.apart ? now.apart / before.apart : 1), before, now);
      }}
      onPointerUp={lift}
      onPointerCancel={lift}
      onDblClick={(event) => show(view.current.scale > 1 ? 1 : 2.5, pointOf(event))}
    >
      {state === 'coming' && <Spinner />}
      <img
        ref={photo}
        src={address}
        alt=""
        draggable={false}
        style={small && state === 'coming' ? { backgroundImage: `url("${small}")` } : undefined}
        onLoad={() => setState('there')}
        onError={() => setState('failed')}
      />
    </figure>
  );
}
