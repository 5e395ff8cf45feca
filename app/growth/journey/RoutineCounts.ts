import { makeAutoObservable } from 'mobx';
import { toObject } from '../../../common/json';
import { apiPost, newKey } from '../../core/api';
import { keepTick } from '../../core/ticks';

const path = '/v1/journey90/routines.php';

const keyOf = (day: number, routine: number | undefined) => `${day} ${routine}`;

/** Steps that are sent together. They lie on the phone until the member knows what came of them. */
interface Steps {
  by: number;
  key: string;
  body: object;
  known: () => void;
}

/** How often a member has done each routine, by the journey's days. */
export class RoutineCounts {
  private readonly stored = new Map<string, number>();
  /** Steps up and down that the server has not answered yet. */
  private readonly steps = new Map<string, number>();
  private readonly sending = new Set<string>();
  /** Those of them that go next. */
  private readonly next = new Map<string, Steps>();
  /** What was sent without an answer: until the count is read again, the same step is the same call. */
  private readonly unanswered = new Map<string, Steps>();

  constructor() {
    makeAutoObservable<this, 'next' | 'unanswered'>(this, { next: false, unanswered: false });
  }

  /** The server's counts of a day, by the routines' ids. Nobody can tell whether they know of a step that is on its way. */
  keep(day: number, counts: unknown) {
    for (const [id, count] of Object.entries(toObject(counts))) {
      const place = keyOf(day, Number(id));
      if (/^\d+$/.test(id) && !this.sending.has(place)) this.keepOne(place, count);
    }
  }
  private keepOne(place: string, count: unknown) {
    if (typeof count !== 'number') return;
    this.stored.set(place, Math.trunc(count));
    this.unanswered.delete(place);
  }

  of(day: number, routine: number | undefined): number {
    const key = keyOf(day, routine);
    return Math.max(0, (this.stored.get(key) ?? 0) + (this.steps.get(key) ?? 0));
  }

  get busy(): boolean {
    return this.sending.size > 0;
  }

  private addToNext(day: number, routine: number, step: 1 | -1) {
    const place = keyOf(day, routine);
    const before = this.next.get(place);
    const by = (before?.by ?? 0) + step;
    const lost = this.unanswered.get(place);
    const isAgain = !before && lost?.by === by;
    if (isAgain) this.unanswered.delete(place); // what is tapped after it is another step
    const key = before?.key ?? (isAgain ? lost.key : newKey());
    const body = { action: 'log', routine_id: routine, day_number: day, by, client_id: key };
    this.next.set(place, { by, key, body, known: keepTick(`routine ${key}`, path, body, key) });
  }

  /**
   * Shows a step at once. It is added to what the server has, where another phone counts, too; one call at a time. What
   * the server does not take goes back.
   */
  async logRoutineStep(day: number, routine: number, step: 1 | -1): Promise<void> {
    const place = keyOf(day, routine);
    const add = (by: number) => this.steps.set(place, (this.steps.get(place) ?? 0) + by);
    add(step);
    this.addToNext(day, routine, step);
    if (this.sending.has(place)) return;
    this.sending.add(place);
    let steps: Steps | undefined;
    try {
      for (;;) {
        steps = this.next.get(place);
        this.next.delete(place);
        if (!steps?.by) return;
        const { data } = await apiPost(path, steps.body, { key: steps.key, sameFor: 0 });
        steps.known();
        add(-steps.by);
        this.keepOne(place, toObject(data).count);
      }
    } catch (error) {
      this.next.get(place)?.known();
      this.next.delete(place);
      this.steps.delete(place);
      if (steps) this.unanswered.set(place, steps);
      throw error;
    } finally {
      steps?.known();
      this.sending.delete(place);
    }
  }
}
