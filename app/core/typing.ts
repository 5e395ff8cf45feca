import { reaction } from 'mobx';
import type { Page } from './page';

/** For searches: runs once the member has stopped typing, and at once when the text was cleared. */
export function onTyped(page: Pick<Page, 'onClose'>, text: () => string, search: () => unknown) {
  let pause: ReturnType<typeof setTimeout> | undefined;
  page.onClose(
    reaction(text, (typed) => {
      clearTimeout(pause);
      pause = setTimeout(search, typed ? 400 : 0);
    }),
  );
  page.onClose(() => clearTimeout(pause));
}
