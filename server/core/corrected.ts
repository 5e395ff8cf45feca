import { phoneMatchKey } from '../../common/phones';
import { sameEnds } from './changes';
import type { Row } from './database';

/**
 * The app asks its member whether other words, after an answer that was lost, put the first ones right. A page can't: there
 * a question, or a name, is the same one as long as it differs in one place, by a letter or by what was put in there.
 */
export function isCorrected(before: string, now: string): boolean {
  const same = sameEnds(before, now).reduce((sum, letters) => sum + letters);
  const shorter = Math.min(before.length, now.length);
  return same > shorter / 2 && same >= shorter - 1;
}

/** Friends fill in one phone's form, one after the other: who has another name and another number is the next one. */
export const isSomebodyElse = (before: Row, now: Row): boolean =>
  before.full_name !== now.full_name && phoneMatchKey(before.phone) !== phoneMatchKey(now.phone);
