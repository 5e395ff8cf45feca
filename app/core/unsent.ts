import { computed } from 'mobx';
import type { Json } from '../../common/json';
import { pause } from '../platform/pause';
import { unanswered as saves } from './saves';

/** Read once for all rows of a list. */
const unanswered = computed(() =>
  saves.kept
    .filter(({ refused }) => !refused)
    .map((save) => ({ ...save, fields: { ...JSON.parse(save.text), at: save.at }, isAwaited: saves.isAwaited(save) })),
);

/**
 * What the member has saved at `path`, a call's or a part that several have, with these fields among the others, and `at`
 * which moment, and is not answered yet. A tick shows this at once, and goes back when it fails.
 */
export const tappedAt = (path: string, about: Json = {}) =>
  unanswered.get().filter((save) => {
    const isAbout = Object.entries(about).every(([name, value]) => String(save.fields[name] ?? '') === String(value));
    return isAbout && save.path.includes(path);
  });
/** Of that, what is done, though the server may not have heard of it: no page waits for it. Screens count it already. */
export const unsentTo = (path: string, about?: Json): Json[] =>
  tappedAt(path, about).flatMap(({ isAwaited, fields }) => (isAwaited ? [] : [fields]));

/**
 * The same as one, for showing a record as the member has saved it. What they change next begins with the record itself: the
 * server has that.
 */
export const savedAbout = (path: string, about: Json): Json => Object.assign({}, ...unsentTo(path, about));

/**
 * For what adds up, or opens something else: what is read after this has it, where the network allows. A film that is on its
 * way, too, keeps nobody waiting.
 */
export async function sendFirst(path: string, about?: Json): Promise<void> {
  if (!unsentTo(path, about).length) return;
  await Promise.race([import('./leftSaves').then(({ sendLeft }) => sendLeft()), pause(5000)]);
}
