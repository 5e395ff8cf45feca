import { Drawing } from '../core/Drawing';

/** The points of one movement of the finger, from the pad's upper left corner. */
export type Stroke = { x: number; y: number }[];

/** A signature, with the stroke that is being drawn. */
export const SignatureInkPainter = ({ strokes, current }: { strokes: Stroke[]; current?: Stroke | undefined }) => (
  <Drawing
    paint={(canvas) => {
      canvas.lineWidth = 2.5;
      canvas.lineCap = 'round';
      canvas.strokeStyle = '#0f172a';
      for (const stroke of current ? [...strokes, current] : strokes) {
        if (stroke.length < 2) continue;
        canvas.beginPath();
        for (const { x, y } of stroke) canvas.lineTo(x, y);
        canvas.stroke();
      }
    }}
  />
);

/** A signature that is finished. */
export const SignaturePreviewPainter = ({ strokes }: { strokes: Stroke[] }) => (
  <SignatureInkPainter strokes={strokes} />
);
