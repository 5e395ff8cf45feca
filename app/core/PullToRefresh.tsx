import type { ComponentChildren } from 'preact';
import { useEffect, useRef, useState } from 'preact/hooks';
import css from './PullToRefresh.module.css';
import { Spinner } from './Spinner';

/** So far the finger draws the spinner before letting go refreshes. */
const enough = 72;

interface Props {
  /** The spinner turns until this is done. */
  refresh: () => Promise<unknown>;
  children: ComponentChildren;
}

/** Stands around something that scrolls: pulled down at its top, it refreshes. */
export function PullToRefresh({ refresh, children }: Props) {
  const element = useRef<HTMLDivElement>(null);
  const [busy, setBusy] = useState(false);
  const run = useRef(refresh);
  run.current = refresh;

  useEffect(() => {
    const host = element.current as HTMLDivElement;
    let from: { x: number; y: number } | undefined;
    let pulled = 0;
    const show = (distance: number) => {
      pulled = distance;
      host.style.setProperty('--pulled', String(Math.min(1, distance / enough)));
    };
    const isAtTop = (target: Element | null): boolean =>
      !target || target === host || (target.scrollTop <= 0 && isAtTop(target.parentElement));
    const start = (event: TouchEvent) => {
      const [finger, second] = event.touches;
      from =
        finger && !second && isAtTop(event.target as Element) ? { x: finger.clientX, y: finger.clientY } : undefined;
    };
    const move = (event: TouchEvent) => {
      const finger = event.touches[0];
      if (!from || !finger) return;
      const down = finger.clientY - from.y;
      if (!pulled && (down <= 0 || Math.abs(finger.clientX - from.x) > down)) {
        from = undefined; // a scroll or a swipe
        return;
      }
      if (event.cancelable) event.preventDefault();
      show(Math.max(1, down / 2));
    };
    const end = (event: TouchEvent) => {
      const far = pulled >= enough && event.type === 'touchend';
      from = undefined;
      show(0);
      if (!far) return;
      setBusy(true);
      void run.current().finally(() => setBusy(false));
    };
    // A listener that may stop the scrolling slows it down: it is there at the top only.
    let listens = false;
    const listen = (atTop: boolean) => {
      if (atTop === listens) return;
      listens = atTop;
      if (atTop) host.addEventListener('touchmove', move, { passive: false });
      else host.removeEventListener('touchmove', move);
    };
    listen(true);
    host.addEventListener('scroll', (event) => listen((event.target as Element).scrollTop <= 0), { capture: true });
    host.addEventListener('touchstart', start, { passive: true });
    host.addEventListener('touchend', end);
    host.addEventListener('touchcancel', end);
  }, []);

  return (
    <div ref={element} class={css.host}>
      {children}
      <div class={busy ? css.busy : css.sign}>
        <Spinner size={24} />
      </div>
    </div>
  );
}
