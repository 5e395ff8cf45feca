import { makeObservable, observableRef } from 'mobx';
import { wallClock } from '../../common/clock';
import { type Json, toText } from '../../common/json';
import { isAway } from '../platform/network';
import { ApiException, apiGet, newKey } from './api';

const copy = (fields: Json): Json => JSON.parse(JSON.stringify(fields));
const same = (one: unknown, other: unknown) => JSON.stringify(one) === JSON.stringify(other);

/**
 * What a form changes of a record, or adds. It knows what the form began with, and sends only what differs, with how that
 * `was`: so the server keeps what another phone has changed meanwhile, and refuses what both have. Saved once more after
 * that, the member's own takes the place of what they have `seen` there.
 */
export class Edit {
  private was: Json;
  /** What was sent last, and went unanswered: it may have arrived. */
  private lost: Json | undefined = undefined;
  /** What is on its way, and all that the form held then. */
  private sent: Json | undefined = undefined;
  private held = '';
  /** What a new thing was saved with already, when it is being put right. */
  private made: Json | undefined = undefined;
  /** What somebody else has made of fields meanwhile, as the member has read it. */
  private seen: Json = {};
  /** The form's own id. By this the server knows what it has added, and the phone which draft goes with a save. */
  clientId = newKey();
  /** What the server only wants to be looked at twice, and the member has read: payments send it along. */
  told = '';

  /**
   * `now` is what the form holds, by the server's names; `was` is how that is stored, where the form begins otherwise.
   * Fields that mean something `together` are sent together.
   */
  constructor(
    private readonly now: () => Json = () => ({}),
    was = now(),
    private readonly together: readonly string[] = [],
  ) {
    this.was = copy(was);
    // Drafts follow what was sent.
    makeObservable<this, 'was' | 'lost' | 'seen'>(this, {
      was: observableRef,
      lost: observableRef,
      seen: observableRef,
    });
  }

  private changes(): Json {
    const now = copy(this.now());
    const isChanged = (name: string) => !same(now[name], this.was[name]);
    const isSent = (name: string) => isChanged(name) || (this.together.includes(name) && this.together.some(isChanged));
    return Object.fromEntries(Object.entries(now).filter(([name]) => isSent(name)));
  }
  private before(changes: Json): Json {
    return Object.fromEntries(Object.keys(changes).map((name) => [name, this.was[name]]));
  }
  get isChanged(): boolean {
    return this.isUnanswered || Object.keys(this.changes()).length > 0;
  }
  /** Something was sent, and nobody knows whether it has arrived. */
  get isUnanswered(): boolean {
    return this.lost !== undefined;
  }

  /** What a draft keeps of it, for `resume` when the same form opens again and holds what was entered. */
  get kept() {
    const { seen, clientId, held } = this;
    // What was entered after a save is not in it.
    const hasMore = held !== '' && held !== JSON.stringify(this.now());
    return { was: this.before(this.changes()), lost: this.lost ?? this.sent, seen, clientId, hasMore };
  }
  resume({ was, lost, seen = {}, clientId = this.clientId }: Omit<Edit['kept'], 'hasMore'>): void {
    this.was = { ...this.was, ...was };
    Object.assign(this, { lost, seen, clientId });
  }

  /** The record was read again: `take` puts it into the form, in which all that the member has changed stays. */
  renew(take: () => void): void {
    const { was } = this.kept;
    take();
    // A file that is still on its way is not told of yet: it takes the place of what stood there when it was chosen.
    this.was = { ...this.was, ...copy(this.now()), ...was };
  }

  private async sendOnce<Answer>(sent: Json, post: () => Promise<Answer>): Promise<Answer> {
    Object.assign(this, { sent, held: JSON.stringify(this.now()) });
    try {
      const answer = await post();
      this.was = { ...this.was, ...sent };
      this.lost = undefined;
      return answer;
    } catch (error) {
      const { errors, stands } = error instanceof ApiException ? error : {};
      this.lost = isLost(error) ? sent : undefined;
      this.seen = { ...this.seen, ...stands };
      if (errors?.told) this.told = toText(errors.told);
      throw error;
    } finally {
      this.sent = undefined;
    }
  }

  /**
   * Sends the changes; `post` adds whose they are. What went unanswered before goes first, as it was: the same again is
   * done once, and what follows builds on it. A page that saves by itself does so not `knowingly`: only a tap after a
   * refusal puts the member's own in the place of what stands there.
   */
  async send<Answer>(post: (changes: Json) => Promise<Answer>, knowingly = true): Promise<Answer> {
    const sendFields = (sent: Json) => {
      const seen = Object.fromEntries(Object.entries(this.seen).filter(([name]) => knowingly && name in sent));
      const more = { was: this.before(sent), ...(Object.keys(seen).length && { seen }), client_id: this.clientId };
      return this.sendOnce(sent, () => post({ ...sent, ...more }));
    };
    const { lost } = this;
    const answer = lost && (await sendFields(lost));
    const sent = this.changes();
    const isDone = answer !== undefined && !Object.keys(sent).length;
    const last = isDone ? answer : await sendFields(sent);
    this.seen = {};
    return last as Answer;
  }

  /**
   * Sends something new, all of it. When its words have changed after a lost answer, the server is asked whether the first
   * ones have arrived, and the member what these are: the same thing, put right, or another one.
   */
  async add<Answer>(post: (fields: Json) => Promise<Answer>, fields = this.now()): Promise<Answer> {
    const sent = copy(fields);
    const { lost } = this;
    if (lost && !same(lost, sent) && !this.made && (await hasMade(this.clientId))) {
      if (await isAnother(lost)) this.forget();
      else this.made = lost;
    }
    const { clientId, made } = this;
    try {
      const answer = await this.sendOnce(sent, () =>
        post({ ...sent, client_id: clientId, ...(made && { was: made, seen: this.seen }) }),
      );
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
    Object.assign(this, { lost: undefined, made: undefined, seen: {}, clientId: newKey(), told: '' });
  }
}

/** No answer came, so nobody knows whether it has arrived. */
const isLost = (error: unknown) => error instanceof ApiException && (!error.statusCode || isAway(error.statusCode));

const hasMade = async (client_id: string): Promise<boolean> =>
  (await apiGet('/v1/made.php', { client_id })).made === true;

/** Whether what is sent now is another thing than the one that has arrived with these words. */
async function isAnother(words: Json): Promise<boolean> {
  const { askWhetherAnother } = await import('./askWhetherAnother');
  return askWhetherAnother(words);
}

/** For `renew`: a form's fields become as they are `now`, but for those in which something else stands than `before`. */
export function takeUntouched<Fields extends object>(form: Fields, before: Fields, now: Partial<Fields>): void {
  for (const name of Object.keys(now) as (keyof Fields)[])
    if (same(form[name], before[name])) form[name] = JSON.parse(JSON.stringify(now[name] ?? null));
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
