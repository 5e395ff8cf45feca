import type { Json } from '../../common/json';
import { ApiException } from './api';

/**
 * For a sheet that decides about a payment as the member has read it (`was`). When the buyer has corrected it since, the
 * refusal says how it is now, and the next tap decides on that.
 */
export const asRead =
  <Said, Answer>(was: Json, decide: (said: Said, was: Json) => Promise<Answer>) =>
  async (said: Said): Promise<Answer> => {
    try {
      return await decide(said, was);
    } catch (error) {
      if (error instanceof ApiException) was = { ...was, ...error.stands };
      throw error;
    }
  };
