import type { TargetedPointerEvent } from 'preact';
import { useState } from 'preact/hooks';
import AutoAwesome from '~icons/ic/round-auto-awesome';
import Delete from '~icons/ic/round-delete';
import { Button } from '../../ui/Button';
import look from '../../ui/look.module.css';
import { mentalBankText as text } from './mentalBank.texts';
import { SignatureInkPainter, type Stroke } from './SignatureInkPainter';
import css from './SignaturePad.module.css';

interface Props {
  /** Given all strokes after each, and none once they are wiped away. */
  onSigned?: (strokes: Stroke[]) => void;
}

/** A white board to sign on with a finger. */
export function SignaturePad({ onSigned }: Props) {
  const [strokes, setStrokes] = useState<Stroke[]>([]);
  const [current, setCurrent] = useState<Stroke>([]);
  const keep = (signed: Stroke[]) => {
    setStrokes(signed);
    onSigned?.(signed);
  };
  const autoSign = () => {
    keep([
      [
        { x: 50, y: 70 },
        { x: 200, y: 70 },
      ],
    ]);
  };
  /** Where the finger is; beside the board, the nearest point on it. */
  const follow = ({ currentTarget: board, clientX, clientY }: TargetedPointerEvent<HTMLElement>) => {
    const { left, top, width, height } = board.getBoundingClientRect();
    const within = (place: number, size: number) => Math.round(Math.min(Math.max(place, 2), size - 2));
    setCurrent((stroke) => [...stroke, { x: within(clientX - left, width), y: within(clientY - top, height) }]);
  };
  const end = () => {
    if (current.length > 1) keep([...strokes, current]);
    setCurrent([]);
  };
  return (
    <div class={look.column}>
      <div
        class={css.board}
        role="img"
        aria-label={text('sign')}
        onPointerDown={(event) => {
          if (!event.isPrimary) return;
          event.currentTarget.setPointerCapture(event.pointerId);
          follow(event);
        }}
        onPointerMove={(event) => event.isPrimary && current.length && follow(event)}
        onPointerUp={end}
        onPointerCancel={end}
      >
        <SignatureInkPainter strokes={strokes} current={current} />
      </div>
      <div class={look.answers}>
        <Button kind="danger" icon={<Delete />} onClick={() => keep([])}>
          {text('sign_clear')}
        </Button>
        <Button kind="outline" icon={<AutoAwesome />} onClick={autoSign}>
          {text('sign_auto')}
        </Button>
      </div>
    </div>
  );
}
