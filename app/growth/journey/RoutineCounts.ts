import { makeAutoObservable } from 'mobx';
import { toObject } from '../../../common/json';
import { apiPost } from '../../core/api';

const keyOf = (day: number, routine: number | undefined) => `${day} ${routine}`;

/** How often a member has done each routine, by the journey's days. */
export class RoutineCounts {
  private readonly stored = new Map<string, number>();
  /** Steps up and down that the server has not answered yet. */
  private readonly steps = new Map<string, number>();
  private readonly sending = new Set<string>();
  /** What was sent without an answer: until the count is read again, the same step is the same call. */
  private readonly unanswered = new Set<string>();

  constructor() {
    makeAutoObservable(this);
  }

  /** The server's counts of a day, by the routines' ids. */
  keep(day: number, counts: unknown) {
    for (const [id, count] of Object.entries(toObject(counts))) {
      if (!/^\d+$/.test(id) || typeof count !== 'number') continue;
      this.stored.set(keyOf(day, Number(id)), Math.trunc(count));
      this.unanswered.delete(keyOf(day, Number(id)));
    }
  }

  of(day: number, routine: number | undefined): number {
    const key = keyOf(day, routine);
    return Math.max(0, (this.stored.get(key) ?? 0) + (this.steps.get(key) ?? 0));
  }

  get busy(): boolean {
    return this.sending.size > 0;
  }

  /**
   * Shows a step at once. It is added to what the server has, where another phone counts, too; one call at a time. What
   * the server does not take goes back.
   */
  async logRoutineStep(day: number, routine: number, step: 1 | -1): Promise<void> {
    const key = keyOf(day, routine);
    const add = (by: number) => this.steps.set(key, (this.steps.get(key) ?? 0) + by);
    add(step);
    if (this.sending.has(key)) return;
    this.sending.add(key);
    try {
      for (;;) {
        const by = this.steps.get(key);
        if (!by) return;
        const { data } = await apiPost(
          '/v1/journey90/routines.php',
          { action: 'log', routine_id: routine, day_number: day, by },
          this.unanswered.has(key) ? {} : { sameFor: 0 },
        );
        add(-by);
        this.keep(day, { [routine]: toObject(data).count });
      }
    } catch (error) {
      this.steps.delete(key);
      this.unanswered.add(key);
      throw error;
    } finally {
      this.sending.delete(key);
    }
  }
}
