/** The points of one movement of the finger, from the pad's upper left corner. */
export type Stroke = { x: number; y: number }[];

const Ink = ({ strokes }: { strokes: Stroke[] }) => (
  <g fill="none" stroke="#0f172a" stroke-width="2.5" stroke-linecap="round" stroke-linejoin="round">
    {strokes.map((stroke, place) => (
      <polyline key={place} points={stroke.map(({ x, y }) => `${x},${y}`).join(' ')} />
    ))}
  </g>
);

/** A signature at the places where it was drawn, with the stroke that is being drawn. */
export const SignatureInkPainter = ({ strokes, current }: { strokes: Stroke[]; current: Stroke }) => (
  <svg aria-hidden="true">
    <Ink strokes={current.length ? [...strokes, current] : strokes} />
  </svg>
);

/** The same, whole, in the middle of a box of any size: made smaller where it must, and never larger. */
export function CovenantSignaturePainter({ strokes }: { strokes: Stroke[] }) {
  const [xs, ys] = [strokes.flat().map(({ x }) => x), strokes.flat().map(({ y }) => y)];
  const span = (places: number[], least: number) => {
    const [from, to] = [Math.min(...places), Math.max(...places)];
    const size = Math.max(least, to - from + 6); // with room for the pen's width
    return [(from + to - size) / 2, size] as const;
  };
  const [[left, width], [top, height]] = [span(xs, 0), span(ys, 60)];
  return (
    <svg viewBox={`${left} ${top} ${width} ${height}`} aria-hidden="true">
      <Ink strokes={strokes} />
    </svg>
  );
}
