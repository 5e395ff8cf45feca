import type { Json } from '../../common/json';
import { apiClient, apiGet, onSaved } from './api';
import { appLanguage } from './language';
import type { Loading } from './loading';
import { onBeforeLogout } from './session';
import { today } from './today';

/** Reports of large teams are long, and phones have little memory. */
const most = 30;
const known = new Map<string, unknown>();
onBeforeLogout(async () => known.clear());

/**
 * How often this phone has saved something below `/v1/goals`: that may change all that is read there. Not so what is sent in
 * passing, as that a film was seen.
 */
const saves = new Map<string, number>();
/** The 90 days have two: `/v1/journey` and `/v1/journey90`. */
const areaOf = (path: string) => path.split('/', 3).join('/').replace(/\d+$/, '');
const savesAt = (path: string) => saves.get(areaOf(path)) ?? 0;
onSaved((path, background) => void (background || saves.set(areaOf(path), savesAt(path) + 1)));

const keyOf = (path: string) => `${path} ${savesAt(path)} ${apiClient.currentUser?.id} ${appLanguage.code} ${today()}`;

/**
 * What was read last, today, by this member and in this language: a page that opens again begins with it. `path` is the
 * call's, or begins as that does: so it is forgotten once this phone has saved something there.
 */
export const lastAnswer = (path: string): any => known.get(keyOf(path));
export function keepAnswer(path: string, answer: unknown): void {
  known.delete(keyOf(path)); // the oldest stand first
  known.set(keyOf(path), answer);
  const [oldest] = known.keys();
  if (oldest && known.size > most) known.delete(oldest);
}

/** An answer that was asked for before this phone has saved something may not know of it, and is asked for again. */
export async function newest<Answer>(path: string, ask: () => Promise<Answer>): Promise<Answer> {
  const before = savesAt(path);
  const answer = await ask();
  return before === savesAt(path) ? answer : newest(path, ask);
}

/**
 * Reads a call's answer. Until it comes, the page shows the last one that this phone had for the same call, and can be used
 * as if it had been open since: `keep` leaves alone what the member is changing.
 */
export function readAgain<Answer = Json>(
  loading: Loading,
  path: string,
  keep: (answer: Answer) => void,
  ask: () => Promise<Answer> = () => apiGet(path) as Promise<Answer>,
): Promise<boolean> {
  const last = lastAnswer(path);
  if (last && !loading.done) {
    keep(last);
    loading.done = true;
  }
  return loading.run(
    () => newest(path, ask),
    (answer) => {
      keepAnswer(path, answer);
      keep(answer);
    },
  );
}
