import { reaction } from 'mobx';
import { onLifeCycle } from '../platform/lifeCycle';
import { navigator } from './navigator';
import type { Page } from './page';

/** Reads anew when a form was left whose answer was lost: what it sent may have arrived, and stand in this list. */
export function onLeftUnanswered(page: Pick<Page, 'onClose'>, read: () => unknown) {
  page.onClose(
    reaction(
      () => navigator.leftUnanswered,
      () => void read(),
    ),
  );
}

/**
 * For pages that show what somebody else may have changed: reads it anew when the page comes out from under another one,
 * and when it comes to the front with the app.
 */
export function onSeenAgain(page: Pick<Page, 'covered' | 'onClose'>, read: () => unknown) {
  const look = () => {
    if (!page.covered && !globalThis.document?.hidden) void read();
  };
  // Chromium leaves a page black that is drawn anew in the same moment in which it is uncovered.
  page.onClose(
    reaction(
      () => page.covered,
      () => setTimeout(look),
    ),
  );
  page.onClose(onLifeCycle(look));
  onLeftUnanswered(page, look);
}
