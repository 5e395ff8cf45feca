/** So soon, in milliseconds, and so near, in pixels, a second tap is meant for what the first one has hit. */
export const [soon, near] = [500, 30];
/** No finger is as quick: it is the same tap, which a label has passed on to its field. */
const atOnce = 20;

const buttonOf = (element: Element | null) => element?.closest('button, a, label, input, select, summary') ?? null;
/** What a second tap would turn back, or send once more without what has just been sent. */
const isDone = (button: Element) =>
  ((button as HTMLLabelElement).control ?? button).matches(
    'summary, [aria-pressed], [role=switch], [type=checkbox], [type=submit]',
  );
/** What it does, as "Pause" that becomes "Resume". Without figures: they may count taps. */
const nameOf = (button: Element | null) =>
  (button?.getAttribute('aria-label') ?? button?.textContent ?? '').replace(/[\d.,:]+/g, '');

interface Tap {
  button: Element | null;
  name: string;
  x: number;
  y: number;
  at: number;
  /** When it had done what it does: only then the list moves up. */
  workedAt?: number;
}
let last: Tap | undefined;

const isSecond = ({ clientX, clientY, timeStamp }: MouseEvent, { x, y, at, workedAt = at }: Tap) =>
  timeStamp - Math.max(at, workedAt) < soon && Math.hypot(clientX - x, clientY - y) < near;
/** Where the first one still lies, its neighbour is meant. */
const hasGone = ({ button, x, y }: Tap) => buttonOf(document.elementFromPoint(x, y)) !== button;

/** A button has done what a tap had begun: quick answers come before the second tap. */
export function hasWorked(button: Element): void {
  if (last?.button === button) last.workedAt = performance.now();
}
/** For a button that takes its row out of a list, and by then stands in the next one. */
export const takingRow = (take: () => unknown) => (event: { currentTarget: Element }) => {
  take();
  hasWorked(event.currentTarget);
};

/**
 * Whether a finger that has just tapped taps once more, as many people do, and would now hit something else, since a sheet
 * has closed or a list has moved up; or would turn back what it has just switched, send a form that is empty by now, or do
 * once more what is done.
 */
export function isHastyTap(event: MouseEvent): boolean {
  if ((event as PointerEvent).pointerType !== 'touch') return false;
  const { clientX: x, clientY: y, timeStamp: at } = event;
  const before = last;
  if (before && at - before.at < atOnce) return false;
  const button = buttonOf(event.target as Element);
  last = { button, name: nameOf(button), x, y, at };
  if (!before?.button || !isSecond(event, before)) return false;
  const isHasty =
    button === before.button
      ? before.workedAt !== undefined || isDone(button) || nameOf(button) !== before.name
      : hasGone(before);
  if (isHasty) last = { ...before, at }; // and a third time
  return isHasty;
}

/** Fields and lists of choices open as a finger comes down, before its tap: whether one has only now come under it. */
export function isHastyTouch(event: PointerEvent): boolean {
  const isField = (event.target as Element).matches('input, select, textarea');
  return event.pointerType === 'touch' && isField && !!last?.button && isSecond(event, last) && hasGone(last);
}
