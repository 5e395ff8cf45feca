import { makeAutoObservable, when } from 'mobx';
import type { Json } from '../../common/json';
import * as shared from '../../common/sharedWords';
import { allPrepared, isPreparing } from '../platform/preparing';
import { ApiException, apiClient, Unreached } from './api';
import { textOf } from './language';

const unexpected = shared.wentWrong;

const notDoneYet = {
  am: 'ገና አልተከናወነም። እንደገና ይሞክሩ።',
  en: 'This is not done yet. Please try again.',
  om: "Kun ammallee hin raawwatamne. Irra deebi'ii yaali.",
  ti: 'እዚ ገና ኣይተፈጸመን። እንደገና ፈትኑ።',
};

/** What a member reads about a failure. */
export function messageOf(error: unknown): string {
  if (error instanceof ApiException) return error.message;
  console.error(error);
  return textOf(unexpected);
}

const hasSessionEnded = (error: unknown) => error instanceof ApiException && error.statusCode === 401;

/**
 * One thing that is read from the server. A late answer to an older question is dropped; on failure the data that are
 * there stay, and `error` says what happened. What failed because the network was away or the session had ended is read
 * again by itself when that is over and the page can be seen.
 */
export class Loading {
  busy = false;
  error = '';
  /** True once an answer has been kept: before that, nothing may be saved over what was not read. */
  done = false;
  /** True until an answer is kept, and when that may have changed since: whoever shows it next reads it again. */
  old = true;
  private turn = 0;

  constructor(
    private readonly page: { readonly shown: boolean; readonly covered?: boolean },
    /** Puts a failure into words. */
    private readonly tell: (error: unknown) => string = messageOf,
  ) {
    makeAutoObservable<this, 'turn' | 'page' | 'tell'>(this, { turn: false, page: false, tell: false });
  }

  get isDue(): boolean {
    return this.old && !this.busy;
  }

  async run<Answer>(ask: () => Promise<Answer>, keep: (answer: Answer) => void): Promise<boolean> {
    const turn = ++this.turn;
    const stale = () => turn !== this.turn || !this.page.shown;
    this.busy = true;
    try {
      const answer = await ask();
      if (stale()) return false;
      keep(answer);
      this.error = '';
      this.done = true;
      this.old = false;
      return true;
    } catch (error) {
      if (stale()) return false;
      this.error = this.tell(error);
      if (hasSessionEnded(error) || error instanceof Unreached || !apiClient.reachable) {
        const isOver = () => apiClient.reachable && (apiClient.isLoggedIn || !hasSessionEnded(error));
        const readAgain = () =>
          when(
            () => stale() || (isOver() && !this.page.covered),
            () => void (stale() || this.run(ask, keep)),
          );
        // Where other calls get through, nothing tells when this one will.
        if (error instanceof Unreached && apiClient.reachable) setTimeout(readAgain, 10_000);
        else readAgain();
      }
      return false;
    } finally {
      if (turn === this.turn) this.busy = false;
    }
  }
}

/** One thing that is sent to the server: a second tap does nothing while it runs, and `error` says why it failed. */
export class Saving {
  busy = false;
  /** How much of its file has left the phone, from 0 to 1; nothing while none is on its way. */
  sent: number | undefined = undefined;
  error = '';
  /** With which status the server refused; none when it was not reached. */
  status: number | undefined = undefined;
  /** What it said of single fields, by their names. */
  errors: Json = {};
  private ending = new AbortController();

  constructor() {
    makeAutoObservable<this, 'ending'>(this, { ending: false, way: false }, { autoBind: true });
  }

  /** A file is sent with this: it can then be called off, and tells how much has left the phone. */
  get way() {
    return { cancel: this.ending.signal, progress: (sent: number) => void (this.sent = sent) };
  }
  /** Calls off its files. Who does so needs no message. */
  cancel() {
    this.ending.abort();
  }

  /** True when the server has accepted. */
  async run(work: () => Promise<unknown>): Promise<boolean> {
    if (this.busy) return false;
    this.ending = new AbortController();
    this.busy = true;
    this.error = '';
    this.errors = {};
    try {
      if (isPreparing()) await allPrepared(); // a photo that is still being scaled down belongs to it
      await work();
      return true;
    } catch (error) {
      this.error = this.ending.signal.aborted ? '' : messageOf(error);
      const { statusCode, errors = {} } = error instanceof ApiException ? error : {};
      [this.status, this.errors] = [statusCode, errors];
      // The error says "please sign in again": once that is done, it only says that nothing was saved.
      if (hasSessionEnded(error))
        when(
          () => apiClient.isLoggedIn,
          () => (this.error &&= textOf(notDoneYet)),
        );
      return false;
    } finally {
      this.busy = false;
      this.sent = undefined;
    }
  }
}
