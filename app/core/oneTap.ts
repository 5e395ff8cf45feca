import { messageOf } from './loading';
import { showFailure } from './snack';

/**
 * What is decided with one tap about somebody or something, once at a time for each `key`: another tap does nothing
 * meanwhile. `busy` says what is under way. A failure is told with their `name`, also to who has left the page: they believe
 * that it is done. `renew` reads anew what the tap was about before there can be another, also after a failure: somebody else
 * may have decided.
 */
export async function oneTap<Key, Answer>(
  busy: Set<Key>,
  key: Key,
  name: string | undefined,
  work: () => Promise<Answer>,
  renew: () => unknown = () => {},
): Promise<Answer | undefined> {
  if (busy.has(key)) return undefined;
  busy.add(key);
  try {
    return await work();
  } catch (error) {
    showFailure(`${name}: ${messageOf(error)}`);
    return undefined;
  } finally {
    await renew();
    busy.delete(key);
  }
}
