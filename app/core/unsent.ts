import { computed } from 'mobx';
import type { Json } from '../../common/json';
import { unanswered } from './saves';

/** Read once for all rows of a list. */
const unsent = computed(() =>
  unanswered.unawaited.flatMap(({ path, text, at, refused }) =>
    refused ? [] : [{ path, fields: { ...JSON.parse(text), at } as Json }],
  ),
);

/**
 * What the member has done and the server may not have heard of, though nobody waits for it: screens count it already. Of
 * that, what was saved at `path`, a call's or a part that several have, with these fields among the others, and `at` which
 * moment.
 */
export const unsentTo = (path: string, about: Json = {}): Json[] =>
  unsent.get().flatMap((save) => {
    const isAbout = Object.entries(about).every(([name, value]) => String(save.fields[name] ?? '') === String(value));
    return isAbout && save.path.includes(path) ? [save.fields] : [];
  });

/**
 * The same as one, for showing a record as the member has saved it. What they change next begins with the record itself: the
 * server has that.
 */
export const savedAbout = (path: string, about: Json): Json => Object.assign({}, ...unsentTo(path, about));

/** For what adds up, or opens something else: what is read after this has it, where the network allows. */
export async function sendFirst(path: string, about?: Json): Promise<void> {
  if (unsentTo(path, about).length) await import('./leftSaves').then(({ sendLeft }) => sendLeft());
}
