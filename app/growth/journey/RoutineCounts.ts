import { makeAutoObservable } from 'mobx';
import { toObject } from '../../../common/json';
import { apiPost } from '../../core/api';

const keyOf = (day: number, routine: number | undefined) => `${day} ${routine}`;

/** How often a member has done each routine, by the journey's days. */
export class RoutineCounts {
  private readonly shown = new Map<string, number>();
  private readonly stored = new Map<string, number>();
  private readonly sending = new Set<string>();

  constructor() {
    makeAutoObservable(this);
  }

  /** The server's counts of a day, by the routines' ids. */
  keep(day: number, counts: unknown) {
    for (const [id, count] of Object.entries(toObject(counts)))
      if (/^\d+$/.test(id) && typeof count === 'number')
        for (const each of [this.shown, this.stored]) each.set(keyOf(day, Number(id)), Math.trunc(count));
  }

  of(day: number, routine: number | undefined): number {
    return this.shown.get(keyOf(day, routine)) ?? 0;
  }

  get busy(): boolean {
    return this.sending.size > 0;
  }

  /**
   * Shows at once, and is sent one call at a time, so that the last tap is the one that stays. What the server does not
   * take goes back to what it has.
   */
  async logRoutineCount(day: number, routine: number, count: number): Promise<void> {
    const key = keyOf(day, routine);
    this.shown.set(key, count);
    if (this.sending.has(key)) return;
    this.sending.add(key);
    try {
      for (;;) {
        const now = this.of(day, routine);
        if (now === (this.stored.get(key) ?? 0)) return;
        await apiPost('/v1/journey90/routines.php', {
          action: 'log',
          routine_id: routine,
          day_number: day,
          count: now,
        });
        this.stored.set(key, now);
      }
    } catch (error) {
      this.shown.set(key, this.stored.get(key) ?? 0);
      throw error;
    } finally {
      this.sending.delete(key);
    }
  }
}
