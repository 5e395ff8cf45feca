import { makeAutoObservable } from 'mobx';
import { type Json, toObject } from '../../../common/json';
import { apiPost, newKey } from '../../core/api';
import { unanswered } from '../../core/saves';

const path = '/v1/journey90/routines.php';

const keyOf = (day: number, routine: number | undefined) => `${day} ${routine}`;

/** How often a member has done each routine, by the journey's days. */
export class RoutineCounts {
  private readonly stored = new Map<string, number>();
  /** The last step that was made here, until it is answered or has to wait. */
  private last: Promise<unknown> = Promise.resolve();

  constructor() {
    makeAutoObservable<this, 'last'>(this, { last: false }, { autoBind: true });
  }

  /** Steps up and down that the server has not answered yet, by place. */
  private get steps(): Map<string, number> {
    const steps = new Map<string, number>();
    for (const { day_number, routine_id, by } of unanswered.sentTo(path).filter(({ action }) => action === 'log')) {
      const place = keyOf(day_number, routine_id);
      steps.set(place, (steps.get(place) ?? 0) + by);
    }
    return steps;
  }

  /** The server's counts of a day, by the routines' ids. Nobody can tell whether they know of a step that is on its way. */
  keep(day: number, counts: unknown) {
    for (const [id, count] of Object.entries(toObject(counts))) {
      const place = keyOf(day, Number(id));
      if (typeof count === 'number' && !(this.steps.has(place) && this.stored.has(place)))
        this.stored.set(place, count);
    }
  }
  /** What was answered to a step, whenever it was sent. */
  take(saved: string, _: boolean, { data }: Json) {
    const { day_number, routine_id, count } = toObject(data);
    if (saved === path && typeof count === 'number') this.stored.set(keyOf(day_number, routine_id), count);
  }

  of(day: number, routine: number | undefined): number {
    const place = keyOf(day, routine);
    return Math.max(0, (this.stored.get(place) ?? 0) + (this.steps.get(place) ?? 0));
  }

  /**
   * Shows a step at once, and adds it to what the server has, where another phone counts, too. All lie on the phone, and go
   * one after the other.
   */
  log(day_number: number, routine_id: number, by: 1 | -1): Promise<unknown> {
    const step = { action: 'log', routine_id, day_number, by, client_id: newKey() };
    this.last = apiPost(path, step, { later: true, after: this.last }).catch(() => {});
    return this.last;
  }
}
