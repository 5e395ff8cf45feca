import { qrSquares } from '../../common/events/qrSquares';

interface Props {
  text: string;
  class?: string | undefined;
}

/** A QR code as wide as its place, black on white. */
export function QrCode({ text, class: look }: Props) {
  const { size, path } = qrSquares(text);
  return (
    <svg class={look} viewBox={`0 0 ${size} ${size}`} shape-rendering="crispEdges" role="img" aria-label="QR">
      <path fill="#fff" d={`M0 0h${size}v${size}h-${size}z`} />
      <path d={path} />
    </svg>
  );
}
