import { computed } from 'mobx';
import type { Json } from '../../common/json';
import { unanswered } from '../core/saves';

/** What the phone still has to send, read once for all rows of a list. */
const left = computed(() =>
  unanswered.left.flatMap(({ path, text, at, refused }) =>
    refused ? [] : [{ path, fields: { ...JSON.parse(text), at } as Json }],
  ),
);

/** Of that, what was saved at `path`, a call's or a part that several have, with these fields among the others, and `at` which moment. */
export const leftAt = (path: string, about: Json = {}): Json[] =>
  left.get().flatMap((save) => {
    const isAbout = Object.entries(about).every(([name, value]) => String(save.fields[name] ?? '') === String(value));
    return isAbout && save.path.includes(path) ? [save.fields] : [];
  });

/**
 * The same as one, for showing a record as the member has saved it. What they change next begins with the record itself: the
 * server has that.
 */
export const savedAbout = (path: string, about: Json): Json => Object.assign({}, ...leftAt(path, about));
