interface Puller {
  /** Called with how far the finger has drawn it, in pixels. */
  pull: (distance: number) => void;
  /** The finger has let go there; 0 when the phone took the gesture away. */
  letGo: (distance: number) => void;
}

/** Follows a finger that pulls something down while all that scrolls in it stands at its top. */
export function followPull(host: HTMLElement, { pull, letGo }: Puller): void {
  let from: { x: number; y: number } | undefined;
  let pulled = 0;
  const isAtTop = (target: Element | null): boolean =>
    !target || (target.scrollTop <= 0 && (target === host || isAtTop(target.parentElement)));
  const start = (event: TouchEvent) => {
    const [finger, second] = event.touches;
    from = finger && !second && isAtTop(event.target as Element) ? { x: finger.clientX, y: finger.clientY } : undefined;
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
    pulled = Math.max(1, down);
    pull(pulled);
  };
  const end = (event: TouchEvent) => {
    from = undefined;
    if (pulled) letGo(event.type === 'touchend' ? pulled : 0);
    pulled = 0;
  };
  // A listener that can prevent scrolling makes all scrolling slower, so it is only there while the content is at its
  // top.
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
}
