import { ApiException } from './api';

/**
 * For a call that deletes: what is gone already, as from the other phone, is as deleted as it should be. Then there is no
 * answer, and `renew` reads anew what shows it.
 */
export async function unlessGone<Answer>(
  deleting: Promise<Answer>,
  renew: () => unknown = () => {},
): Promise<Answer | undefined> {
  try {
    return await deleting;
  } catch (error) {
    if (!(error instanceof ApiException && error.statusCode === 404)) throw error;
    await renew();
    return undefined;
  }
}
