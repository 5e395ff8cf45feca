import { ApiException } from './api';

/** For a call that deletes: what is gone already, as from the other phone, is as deleted as it should be. */
export async function unlessGone(deleting: Promise<unknown>): Promise<void> {
  try {
    await deleting;
  } catch (error) {
    if (!(error instanceof ApiException && error.statusCode === 404)) throw error;
  }
}
