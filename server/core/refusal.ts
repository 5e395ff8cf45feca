import type { Readable } from '../../common/words';

/** Thrown: nothing of the call is kept. Returned: what it stored before stays. */
export class Refusal {
  constructor(
    readonly status: number,
    readonly words: Readable,
    readonly errors?: Record<string, Readable>,
    /** By field, what stands where the call would have put something else: sent back, it says what was read. */
    readonly stands?: Record<string, unknown>,
  ) {}
}
