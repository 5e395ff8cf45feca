import { useEffect, useLayoutEffect, useRef } from 'preact/hooks';
import * as shared from '../../common/sharedWords';
import { apiClient } from './api';
import css from './HeldLine.module.css';
import { textOf } from './language';
import { navigator } from './navigator';
import { observer } from './observer';

/** What is being saved is still there, and goes on by itself. The page makes room for it: it covers nothing. */
export const HeldLine = observer(() => {
  const element = useRef<HTMLParagraphElement>(null);
  const { isHeld } = apiClient;
  const show = () => {
    element.current?.hidePopover?.();
    if (isHeld) element.current?.showPopover?.();
  };
  // Before the page is drawn: it goes with its words, not after them.
  useLayoutEffect(() => {
    show();
    document.documentElement.classList.toggle('held', isHeld);
  }, [isHeld]);
  // Over what has opened later.
  useEffect(show, [navigator.layers]);
  return (
    <p ref={element} popover="manual" class={css.line} role="status">
      {isHeld && `⏳ ${textOf(shared.waitsForInternet)}`}
    </p>
  );
});
