import type { Json } from '../../common/json';
import { apiClient, apiGet } from './api';
import { appLanguage } from './language';
import type { Loading } from './loading';
import { onBeforeLogout } from './session';

/** Reports of large teams are long, and phones have little memory. */
const most = 30;
const known = new Map<string, unknown>();
onBeforeLogout(async () => known.clear());
const keyOf = (path: string) => `${apiClient.currentUser?.id} ${appLanguage.code} ${path}`;

/** What was read last, by this member and in this language: a page that opens again begins with it. */
export const lastAnswer = (path: string): any => known.get(keyOf(path));
export function keepAnswer(path: string, answer: unknown): void {
  known.delete(keyOf(path)); // the oldest stand first
  known.set(keyOf(path), answer);
  const [oldest] = known.keys();
  if (oldest && known.size > most) known.delete(oldest);
}

/** Reads a call's answer. Until it comes, the page shows the last one that this phone had for the same call. */
export function readAgain(
  loading: Loading,
  path: string,
  keep: (answer: Json) => void,
  ask: () => Promise<Json> = () => apiGet(path),
): Promise<boolean> {
  const last = lastAnswer(path);
  if (last && !loading.done) {
    keep(last);
    loading.done = true;
  }
  return loading.run(ask, (answer) => {
    keepAnswer(path, answer);
    keep(answer);
  });
}
