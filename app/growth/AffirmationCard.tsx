import type { ComponentChildren, TargetedPointerEvent } from 'preact';
import { useRef } from 'preact/hooks';
import AutoAwesome from '~icons/ic/round-auto-awesome';
import { observer } from '../core/observer';
import { PauseButton } from '../ui/PauseButton';
import css from './AffirmationCard.module.css';

interface Props {
  /** The colours of its ground, from corner to corner, of its edge and of its bar. */
  theme: { from: string; to: string; color: string; bar: string };
  title: string;
  end: ComponentChildren;
  text: string | undefined;
  /** How far through the list it is, 0 to 1. */
  part: number;
  step: (steps: 1 | -1) => void;
  hold: (held: boolean) => void;
  children?: ComponentChildren;
}

type Touch = TargetedPointerEvent<HTMLElement>;

/** A press moves on, a flick sideways to the next or the last one, and a finger that rests holds it. */
function useGestures({ step, hold }: Pick<Props, 'step' | 'hold'>) {
  const trail = useRef<{ x: number; at: number }[]>([]);
  const follow = (event: Touch) => trail.current.push({ x: event.clientX, at: event.timeStamp });
  const end = () => {
    trail.current = [];
    hold(false);
  };
  return {
    onPointerDown: (event: Touch) => {
      if ((event.target as Element).closest('button')) return;
      event.currentTarget.setPointerCapture(event.pointerId); // it may be lifted beside the card
      trail.current = [];
      follow(event);
      hold(true);
    },
    onPointerMove: (event: Touch) => trail.current.length && follow(event),
    onPointerUp: ({ clientX: x, timeStamp: at }: Touch) => {
      const [first] = trail.current;
      const recent = trail.current.find((point) => at - point.at < 150);
      end();
      if (!first) return;
      if (Math.abs(x - first.x) < 12) {
        if (at - first.at < 500) step(1);
        return;
      }
      const speed = recent ? ((x - recent.x) / Math.max(1, at - recent.at)) * 1000 : 0;
      if (Math.abs(speed) >= 50) step(speed < 0 ? 1 : -1);
    },
    onPointerCancel: end,
    onFocusIn: ({ target }: FocusEvent) => hold((target as Element).matches(':focus-visible')),
    onFocusOut: () => hold(false),
  };
}

export const AffirmationCard = observer(({ theme, title, end, text, part, step, hold, children }: Props) => (
  <section
    class={css.card}
    style={{ '--from': theme.from, '--to': theme.to, '--c': theme.color, '--bar': theme.bar, '--part': part }}
    {...useGestures({ step, hold })}
  >
    <header>
      <AutoAwesome />
      <h2>{title}</h2>
      {end}
      <PauseButton />
    </header>
    {children}
    <p class={css.quote}>{text && <span key={text}>“{text}”</span>}</p>
    <i />
  </section>
));
