/*
 * Paints a faint full track, the coloured arc of the progress on it and, while active, a thin
 * outer ring.
 */
import { Drawing } from '../../ui/Drawing';

interface Props {
  /** 0 to 1. */
  progress: number;
  active: boolean;
}

/** The ring around the focus clock. */
export const FocusDialPainter = ({ progress, active }: Props) => (
  <Drawing
    paint={(canvas, width, height) => {
      // The margin of 10 holds the outer ring: it lies 8 further out and is 1.5 thick, so it
      // reaches 8.75 beyond the radius.
      const [x, y, radius] = [width / 2, height / 2, width / 2 - 10];
      const top = -Math.PI / 2;
      const ring = (size: number, thickness: number, colour: string | CanvasGradient, part = 1) => {
        canvas.beginPath();
        canvas.arc(x, y, size, top, top + part * 2 * Math.PI);
        canvas.lineWidth = thickness;
        canvas.strokeStyle = colour;
        canvas.stroke();
      };
      ring(radius, 12, '#ffffff12');
      if (progress > 0) {
        const sweep = canvas.createConicGradient(top, x, y);
        // The first and last colours are equal, which hides the seam at the top.
        ['#8b5cf6', '#0ea5e9', '#d4af37', '#8b5cf6'].forEach((colour, place) => {
          sweep.addColorStop(place / 3, colour);
        });
        canvas.lineCap = 'round';
        ring(radius, 12, sweep, progress);
      }
      if (active) ring(radius + 8, 1.5, '#d4af3740');
    }}
  />
);
