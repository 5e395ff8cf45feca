import { encode } from 'uqr';

/** A QR code as the path of its black squares, and how many squares it is wide. Scanners want some white around it. */
export function qrSquares(text: string): { size: number; path: string } {
  const { size, data } = encode(text, { ecc: 'L', border: 0 });
  const path = data.flatMap((row, y) => row.map((isBlack, x) => (isBlack ? `M${x} ${y}h1v1h-1z` : ''))).join('');
  return { size, path };
}
