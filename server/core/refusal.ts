import type { Readable } from '../../common/words';

/** Thrown: nothing of the call is kept. Returned: what it stored before stays. */
export class Refusal {
  constructor(
    readonly status: number,
    readonly words: Readable,
    readonly errors?: Record<string, Readable>,
  ) {}
}
