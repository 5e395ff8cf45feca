import { type Json, toObject } from '../../../common/json';
import { apiGet, apiPost, newKey } from '../../core/api';
import { Followed } from '../../core/Followed';
import { sendFirst, unsentTo } from '../../core/unsent';

const path = '/v1/journey90/routines.php';

/** How often the member has done each routine, by the journey's days. */
export const routineCounts = {
  /** By day and the routines' ids. A step is answered with its own count alone. */
  server: new Followed<Record<number, Record<number, number>>>(path, {}, ({ data }, known) => {
    const { day_number, routine_id, count, today_completions, later_completions } = toObject(data);
    const counts = today_completions ?? { ...known[day_number], [routine_id]: count };
    return { ...known, ...later_completions, [day_number]: counts };
  }),

  /** With the routines themselves. */
  async read(): Promise<Json> {
    await sendFirst(path, { action: 'log' });
    return apiGet(path);
  },

  of(day_number: number, routine_id: number): number {
    const steps = unsentTo(path, { action: 'log', day_number, routine_id });
    const known = routineCounts.server.known[day_number]?.[routine_id] ?? 0;
    return Math.max(
      0,
      steps.reduce((sum, { by }) => sum + by, known),
    );
  },

  /** Shows a step at once, and adds it to what the server has, where another phone counts, too. */
  log(day_number: number, routine_id: number, by: 1 | -1): Promise<Json | undefined> {
    const step = { action: 'log', routine_id, day_number, by, client_id: newKey() };
    return apiPost(path, step, { later: true }).catch(() => undefined);
  },
};
