import { sameEnds } from './changes';

/**
 * The app asks its member whether other words, after an answer that was lost, put the first ones right. A page can't: there
 * a question, or a name, is the same one as long as it differs in one place, by a letter or by what was put in there.
 */
export function isCorrected(before: string, now: string): boolean {
  const same = sameEnds(before, now).reduce((sum, letters) => sum + letters);
  const shorter = Math.min(before.length, now.length);
  return same > shorter / 2 && same >= shorter - 1;
}
