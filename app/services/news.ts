import type { Json } from '../../common/json';
import { toText } from '../../common/json';
import { ApiException, apiClient, apiGet } from '../core/api';
import { onLifeCycle } from '../platform/lifeCycle';
import { onNetworkFound } from '../platform/network';

/** The questions that the server holds open just now. */
const held = new Set<AbortController>();
const gone = new ApiException('', 499);

/** Whoever asked goes on as after an answer without news. */
export function letGo(): void {
  for (const question of held) question.abort(gone);
}
// In the background nobody waits for news, and a connection may die there without a word.
onLifeCycle(letGo);
onNetworkFound(letGo);
globalThis.addEventListener?.('blur', letGo);

/**
 * Only the window in use has its questions held: all windows of a browser together have six connections to a server, and
 * everything else needs some, too.
 */
export const mayHold = (): boolean =>
  globalThis.document?.visibilityState === 'visible' && document.hasFocus() && held.size < 3;

async function hold(address: URL, request: RequestInit): Promise<Response> {
  const question = new AbortController();
  request.signal?.addEventListener('abort', () => question.abort(request.signal?.reason));
  held.add(question);
  try {
    return await fetch(address, { ...request, signal: question.signal });
  } finally {
    held.delete(question);
  }
}

/** Asks one question again and again. */
export class News {
  /** By this the server knows the last answer again. */
  private mark = '';
  /** So many answers in a row came at once. */
  private quick = 0;

  constructor(private readonly path: string) {}

  /** The next question can follow at once, for it will be held. Else it waits for its time, as after a failure. */
  get goesOn(): boolean {
    return this.mark !== '' && this.quick < 20 && mayHold();
  }

  /** Nothing when nothing is new. With `wait` the server may hold the question open until there is something. */
  async ask(query: Parameters<typeof apiGet>[1], wait: boolean): Promise<Json | undefined> {
    const known = wait && mayHold() ? this.mark : '';
    const askedAt = Date.now();
    this.mark = '';
    // Below the login page, what was open waits for the member to come back.
    if (!apiClient.isLoggedIn) return undefined;
    const answer = await (known
      ? apiGet(this.path, { ...query, known }, { send: hold, seconds: 60 })
      : apiGet(this.path, query)
    ).catch((error) => {
      if (error !== gone) throw error;
      return { same: true, mark: known };
    });
    this.mark = toText(answer.mark);
    this.quick = Date.now() - askedAt < 1000 ? this.quick + 1 : 0;
    return answer.same === true ? undefined : answer;
  }
}
