import { useEffect, useState } from 'preact/hooks';
import { ConfettiPainter, type ConfettiPiece } from '../ConfettiPainter';
import css from './ConfettiOverlay.module.css';

const seconds = 2.2;

const piece = (): ConfettiPiece => [
  Math.random(),
  0.4 * Math.random(),
  0.6 + 0.8 * Math.random(),
  2 * Math.PI * Math.random(),
  Math.floor(6 * Math.random()),
  0.25 * (Math.random() - 0.5),
];

/** Falls once over the conversation. */
export function ConfettiOverlay() {
  const [pieces] = useState(() => Array.from({ length: 35 }, piece));
  const [progress, setProgress] = useState(0);
  useEffect(() => {
    if (matchMedia('(prefers-reduced-motion: reduce)').matches) return setProgress(1);
    const begin = performance.now();
    let frame = 0;
    const fall = () => {
      const now = Math.min(1, (performance.now() - begin) / (seconds * 1000));
      setProgress(now);
      if (now < 1) frame = requestAnimationFrame(fall);
    };
    fall();
    return () => cancelAnimationFrame(frame);
  }, []);
  return progress < 1 ? (
    <div class={css.overlay}>
      <ConfettiPainter progress={progress} particles={pieces} />
    </div>
  ) : null;
}
