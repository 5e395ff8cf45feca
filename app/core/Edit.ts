import { makeObservable, observableRef } from 'mobx';
import { wallClock } from '../../common/clock';
import { type Json, same, toText } from '../../common/json';
import { ApiException, apiGet, mayPass, newKey } from './api';

const copy = (fields: Json): Json => JSON.parse(JSON.stringify(fields));
const always = (fields: Json) => {
  const kept = copy(fields);
  return () => kept;
};
/** Those of the `values` whose names stand in `fields`. */
const only = (fields: Json, values: Json): Json =>
  Object.fromEntries(Object.keys(fields).flatMap((name) => (name in values ? [[name, values[name]]] : [])));

/** What was sent once, and how that was before. */
interface Try {
  sent: Json;
  was?: Json | undefined;
}

/**
 * What a form changes of a record, or adds. It knows what the form began with, and sends only what differs, with how that
 * `was`: so the server keeps what another phone has changed meanwhile, and refuses what both have. Saved once more after
 * that, the member's own takes the place of what they have `seen` there.
 */
export class Edit {
  private readonly stored: () => Json;
  /** What has arrived since the form began, or stood there when its draft did. */
  private since: Json = {};
  /** What was sent and is not answered: it may have arrived. Each builds on the one before. */
  private lost: Try[] = [];
  /** All that the form held when something was sent last. */
  private held = '';
  /** What the draft held that it began with. */
  private resumed: Json | undefined = undefined;
  /** What somebody else has made of fields meanwhile, as the member has read it. */
  private seen: Json = {};
  /** The form's own id. By this the server knows what it has added, and the phone which draft goes with a save. */
  clientId = newKey();
  /** What the server only wants to be looked at twice, and the member has read: payments send it along. */
  told = '';

  /**
   * `now` is what the form holds, by the server's names; `stored` is how that is stored, where the form begins otherwise; of
   * a record that is read anew, it gives that. Fields that mean something `together` are sent together.
   */
  constructor(
    private readonly now: () => Json = () => ({}),
    stored: Json | (() => Json) = now(),
    private readonly together: readonly string[] = [],
  ) {
    this.stored = typeof stored === 'function' ? (stored as () => Json) : always(stored);
    // Drafts follow what was sent.
    makeObservable<this, 'since' | 'lost' | 'seen'>(this, {
      since: observableRef,
      lost: observableRef,
      seen: observableRef,
    });
  }

  /** What the changes are compared with. */
  private get was(): Json {
    return { ...this.stored(), ...this.since };
  }
  private changes(was = this.was): Json {
    const now = copy(this.now());
    const isChanged = (name: string) => !same(now[name], was[name]);
    const isSent = (name: string) => isChanged(name) || (this.together.includes(name) && this.together.some(isChanged));
    return Object.fromEntries(Object.entries(now).filter(([name]) => isSent(name)));
  }
  get isChanged(): boolean {
    return this.isUnanswered || Object.keys(this.changes()).length > 0;
  }
  /** Something was sent, and nobody knows whether it has arrived. */
  get isUnanswered(): boolean {
    return this.lost.length > 0;
  }
  /** The form holds more than was sent. */
  get hasMore(): boolean {
    const sent = Object.assign({}, this.was, ...this.lost.map((each) => each.sent));
    return Object.keys(this.changes(sent)).length > 0;
  }

  /** What a draft keeps of it, for `resume` when the same form opens again and holds what was entered. */
  get kept() {
    const { lost, seen, clientId, held } = this;
    // What was entered after a save is not in it.
    const hasMore = held !== '' && held !== JSON.stringify(this.now());
    return { was: only(this.changes(), this.was), lost, seen, clientId, hasMore };
  }
  resume({ was, lost = [], seen = {}, clientId = this.clientId, hasMore }: Edit['kept']): void {
    this.since = { ...this.since, ...was };
    const now = copy(this.now());
    const held = hasMore ? 'less than now' : lost.length ? JSON.stringify(now) : '';
    Object.assign(this, { lost, seen, clientId, held, resumed: now });
  }

  /**
   * Sends what went unanswered once more, as it was, and what builds on it. All of it lies on the phone before the first is
   * answered; the last answer counts.
   */
  private async sendAll<Answer>(tries: Try[], post: (fields: Json) => Promise<Answer>, seen = this.seen) {
    const sendOne = ({ sent, was }: Try) => {
      const known = only(sent, seen);
      const more = { ...(was && { was }), ...(Object.keys(known).length && { seen: known }), client_id: this.clientId };
      return post({ ...sent, ...more });
    };
    Object.assign(this, { held: JSON.stringify(this.now()), lost: tries });
    const answers = await Promise.allSettled(tries.map(sendOne));
    for (const [place, { status }] of answers.entries())
      if (status === 'fulfilled') this.since = { ...this.since, ...tries[place]?.sent };
    const last = answers.at(-1) as PromiseSettledResult<Answer>;
    if (last.status === 'fulfilled') {
      [this.lost, this.seen] = [[], {}];
      return last.value;
    }
    const failures = answers.map((answer) => (answer as PromiseRejectedResult).reason);
    // Also what was called off.
    const mayHaveArrived = (error: unknown) =>
      error instanceof ApiException && (mayPass(error) || error.statusCode === 499);
    this.lost = tries.filter((_, place) => mayHaveArrived(failures[place]));
    const { errors, stands } = last.reason instanceof ApiException ? last.reason : {};
    this.seen = { ...this.seen, ...stands };
    if (errors?.told) this.told = toText(errors.told);
    throw last.reason;
  }

  /**
   * Sends the changes; `post` adds whose they are. A page that saves by itself does so not `knowingly`: only a tap after a
   * refusal puts the member's own in the place of what stands there.
   */
  send<Answer>(post: (changes: Json) => Promise<Answer>, knowingly = true): Promise<Answer> {
    const was = Object.assign({}, this.was, ...this.lost.map(({ sent }) => sent));
    const sent = this.changes(was);
    const hasMore = !this.isUnanswered || Object.keys(sent).length > 0;
    const tries = hasMore ? [...this.lost, { sent, was: only(sent, was) }] : this.lost;
    return this.sendAll(tries, post, knowingly ? this.seen : {});
  }

  /**
   * Sends something new, all of it. When its words have changed after a lost answer, the server is asked whether the first
   * ones have arrived, and the member what these are: the same thing, put right, or another one.
   */
  async add<Answer>(post: (fields: Json) => Promise<Answer>, fields = this.now()): Promise<Answer> {
    const sent = copy(fields);
    // Another window may have begun with the same draft, and saved it: then both count.
    if (!this.isUnanswered && this.resumed && !same(this.resumed, this.now())) this.forget();
    this.resumed = undefined;
    const last = this.lost.at(-1)?.sent;
    const isAgain = last && same(last, sent);
    if (last && !isAgain) {
      // Without a network there is no answer: then these words put the first ones right.
      const isMade = await hasMade(this.clientId).catch(() => undefined);
      if (isMade === false) this.lost = [];
      if (isMade && (await isAnother(last))) this.forget();
    }
    const tries = isAgain ? this.lost : [...this.lost, { sent, was: this.lost.at(-1)?.sent }];
    try {
      const answer = await this.sendAll(tries, post);
      this.forget();
      return answer;
    } catch (error) {
      // It can't be changed any more: the next one is another thing.
      if (error instanceof ApiException && error.errors?.client_id) this.forget();
      throw error;
    }
  }

  /** What is added next is another thing, whatever became of the last one. */
  forget(): void {
    Object.assign(this, { lost: [], resumed: undefined, seen: {}, clientId: newKey(), told: '' });
  }
  /** For a record that is read anew: all that has arrived stands there now. */
  beginAnew(): void {
    this.since = {};
    this.forget();
  }
}

const hasMade = async (client_id: string): Promise<boolean> =>
  (await apiGet('/v1/made.php', { client_id })).made === true;

/** Whether what is sent now is another thing than the one that has arrived with these words. */
async function isAnother(words: Json): Promise<boolean> {
  const { askWhetherAnother } = await import('./askWhetherAnother');
  return askWhetherAnother(words);
}

/** For a field that is replaced at once, without a form: what puts the next value in its place. */
export function fieldEdit<Answer>(name: string, now: string, post: (changes: Json) => Promise<Answer>) {
  let value = now;
  const edit = new Edit(() => ({ [name]: value }));
  return (next: string): Promise<Answer> => {
    value = next;
    return edit.send(post);
  };
}

/** For a sheet that asks for one moment, such as a new appointment: what it does with the chosen one. */
export function momentEdit<Answer>(name: string, now: Date | undefined, post: (changes: Json) => Promise<Answer>) {
  const save = fieldEdit(name, now ? wallClock(now) : '', post);
  return (chosen: Date): Promise<Answer> => save(wallClock(chosen));
}
