import { vibrate } from '../../platform/sounds';

export type Touch = 'tap' | 'doubleTap' | 'hold' | 'swipe';

/** So long a finger rests until that is meant. */
const holdTime = 400;
const doubleTime = 260;
/** So far a message is drawn to the right, in parts of the list's width. */
const swipePart = 0.18;

/** What opens under a resting finger must not be pressed by lifting it. */
function ignoreClickOfThisTouch() {
  const next = new AbortController();
  const options = { capture: true, signal: next.signal };
  document.addEventListener('click', (event) => event.detail && event.stopPropagation(), options);
  document.addEventListener('pointerdown', () => next.abort(), options);
}

/**
 * Tells which message of a list is touched, and how. Messages have their key in `data-key`; buttons and links in them
 * keep their own taps, but not a longer touch. `data-swipes` is on those that can be drawn aside, `data-answers` on those
 * that say what a tap does.
 */
export function followTouches(list: HTMLElement, touched: (touch: Touch, key: string) => void): () => void {
  const end = new AbortController();
  const on = <Name extends keyof HTMLElementEventMap>(
    name: Name,
    listener: (event: HTMLElementEventMap[Name]) => void,
  ) => list.addEventListener(name, listener, { signal: end.signal, capture: true });

  let from: { bubble: HTMLElement; x: number; y: number; swiped?: number } | undefined;
  let holding: ReturnType<typeof setTimeout> | undefined;
  let tapped: { key: string; later: ReturnType<typeof setTimeout> } | undefined;
  /** A click that comes after one of the longer touches is no tap. */
  let wasMore = false;
  /** Who writes and touches the messages wants the keyboard away. */
  let wasWriting = false;

  const bubbleAt = (event: Event) => (event.target as Element).closest<HTMLElement>('[data-key]') ?? undefined;
  const keyOf = (bubble: HTMLElement) => bubble.dataset.key as string;
  const tell = (touch: Touch, bubble: HTMLElement) => {
    wasMore = true;
    ignoreClickOfThisTouch();
    vibrate(10);
    touched(touch, keyOf(bubble));
  };
  const letGo = () => {
    clearTimeout(holding);
    if (from?.swiped !== undefined) {
      from.bubble.style.translate = '';
      delete from.bubble.dataset.swiping;
    }
    from = undefined;
  };

  on('pointerdown', (event) => {
    letGo();
    wasMore = false;
    wasWriting = document.activeElement?.matches('textarea, input') ?? false;
    const bubble = bubbleAt(event);
    if (!bubble || !event.isPrimary || event.button) return;
    from = { bubble, x: event.clientX, y: event.clientY };
    holding = setTimeout(() => {
      letGo();
      tell('hold', bubble);
    }, holdTime);
  });
  on('pointermove', (event) => {
    if (!from || !event.isPrimary) return;
    const [right, down] = [event.clientX - from.x, Math.abs(event.clientY - from.y)];
    if (Math.abs(right) < 10 && down < 10) return;
    clearTimeout(holding);
    wasMore = true;
    if (from.swiped === undefined && (right < 2 * down || !('swipes' in from.bubble.dataset))) return letGo();
    const enough = list.clientWidth * swipePart;
    const before = from.swiped ?? 0;
    from.swiped = Math.min(Math.max(0, right), enough * 1.3);
    from.bubble.style.translate = `${from.swiped}px 0`;
    from.bubble.dataset.swiping = from.swiped > enough ? 'enough' : '';
    if (before <= enough && from.swiped > enough) vibrate(10);
  });
  on('pointerup', () => {
    const { bubble, swiped = 0 } = from ?? {};
    letGo();
    if (bubble && swiped > list.clientWidth * swipePart) touched('swipe', keyOf(bubble));
  });
  on('pointercancel', letGo);

  on('click', (event) => {
    if (wasMore && event.detail) {
      event.preventDefault();
      event.stopPropagation();
      return;
    }
    const bubble = bubbleAt(event);
    if (!bubble || (event.target as Element).closest('button, a, input')) return;
    const key = keyOf(bubble);
    if (tapped?.key === key) {
      clearTimeout(tapped.later);
      tapped = undefined;
      return touched('doubleTap', key);
    }
    const isMeant = !wasWriting || 'answers' in bubble.dataset;
    const later = setTimeout(() => {
      tapped = undefined;
      if (isMeant) touched('tap', key);
    }, doubleTime);
    tapped = { key, later };
  });
  on('contextmenu', (event) => {
    const bubble = bubbleAt(event);
    if (!bubble) return;
    event.preventDefault();
    // A finger's is told already.
    if ((event as PointerEvent).pointerType === 'mouse') tell('hold', bubble);
  });
  on('keydown', (event) => {
    const { target } = event;
    if (event.key === 'Enter' && target instanceof HTMLElement && target.dataset.key)
      touched('tap', target.dataset.key);
  });
  return () => {
    letGo();
    end.abort();
  };
}
