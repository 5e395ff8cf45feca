import { makeAutoObservable, reaction } from 'mobx';
import { onLifeCycle } from '../platform/lifeCycle';
import { onSaved } from './api';
import type { Page } from './page';
import { unanswered } from './saves';

/** How many notices have come while the app is open. */
export const notices = makeAutoObservable({ come: 0 });

/** Reads anew when something has arrived, or may have, of which only a page knows that has closed since. */
export function onArrivedLate(page: Pick<Page, 'onClose'>, read: () => unknown) {
  page.onClose(
    reaction(
      () => unanswered.late,
      () => void read(),
    ),
  );
}

function onUncovered(page: Pick<Page, 'covered' | 'onClose'>, look: () => void) {
  // Chromium leaves a page black that is drawn anew in the same moment in which it is uncovered.
  page.onClose(
    reaction(
      () => page.covered,
      () => setTimeout(look),
    ),
  );
}

/**
 * For pages that show what somebody else may have changed: reads it anew when the page comes out from under another one,
 * when it comes to the front with the app, and when a notice comes while it is seen. What is being written there must
 * outlast that.
 */
export function onSeenAgain(page: Pick<Page, 'covered' | 'onClose'>, read: () => unknown) {
  const look = () => {
    if (!page.covered && !globalThis.document?.hidden) void read();
  };
  onUncovered(page, look);
  page.onClose(onLifeCycle(look));
  onArrivedLate(page, look);
  // Several notices are read as one, and a thousand phones that get the same don't ask in the same moment.
  page.onClose(reaction(() => notices.come, look, { delay: 2000 + Math.random() * 3000 }));
}

/**
 * For reports about many people, and what seldom changes: that is read anew only some minutes later, or when something was
 * saved on the pages above it, or has arrived late.
 */
export function onSeenLater(page: Pick<Page, 'covered' | 'onClose'>, read: () => unknown) {
  let [readAt, isOld] = [Date.now(), false];
  const age = () => void (isOld = true);
  page.onClose(onSaved((_, background) => page.covered && !background && age()));
  onArrivedLate(page, age);
  onSeenAgain(page, () => {
    if (!isOld && Date.now() - readAt < 300_000) return;
    [readAt, isOld] = [Date.now(), false];
    void read();
  });
}
