/** So soon, in milliseconds, and so near, in pixels, a second tap is meant for what the first one has hit. */
const [soon, near] = [500, 30];

let last: { button: Element | null; x: number; y: number; at: number } | undefined;

/**
 * Whether a finger taps once more where something else lies by now: a sheet has closed, or a list has moved up. Many people
 * tap twice, and must not decide over the next order by that.
 */
export function isHastyTap(event: MouseEvent): boolean {
  if ((event as PointerEvent).pointerType !== 'touch') return false;
  const { clientX: x, clientY: y, timeStamp: at } = event;
  const button = (event.target as Element).closest('button, a, label, input, select, summary');
  const isAgain = last?.button && at - last.at < soon && Math.hypot(x - last.x, y - last.y) < near;
  const isHasty = Boolean(isAgain && button !== last?.button);
  last = { button: isHasty ? (last?.button ?? null) : button, x, y, at };
  return isHasty;
}
