import { encode } from 'uqr';

interface Props {
  text: string;
  class?: string | undefined;
}

/** A QR code as wide as its place, black on white. Scanners want some white around it. */
export function QrCode({ text, class: look }: Props) {
  const { size, data } = encode(text, { ecc: 'L', border: 0 });
  const squares = data.flatMap((row, y) => row.map((isBlack, x) => (isBlack ? `M${x} ${y}h1v1h-1z` : '')));
  return (
    <svg class={look} viewBox={`0 0 ${size} ${size}`} shape-rendering="crispEdges" role="img" aria-label="QR">
      <path fill="#fff" d={`M0 0h${size}v${size}h-${size}z`} />
      <path d={squares.join('')} />
    </svg>
  );
}
