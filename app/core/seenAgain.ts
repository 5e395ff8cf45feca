import { reaction } from 'mobx';
import { onLifeCycle } from '../platform/lifeCycle';
import type { Page } from './page';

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
}
