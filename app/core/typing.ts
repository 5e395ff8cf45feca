import { reaction } from 'mobx';
import type { Page } from './page';

/** For searches: runs once the member has stopped typing for a moment, and at once when the text was cleared. */
export function onTyped(page: Pick<Page, 'onClose'>, text: () => string, search: () => unknown, milliseconds = 400) {
  let pause: ReturnType<typeof setTimeout> | undefined;
  page.onClose(
    reaction(text, (typed) => {
      clearTimeout(pause);
      if (typed) pause = setTimeout(search, milliseconds);
      else search();
    }),
  );
  page.onClose(() => clearTimeout(pause));
}
