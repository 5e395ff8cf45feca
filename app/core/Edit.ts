import { makeObservable, observableRef } from 'mobx';
import { wallClock } from '../../common/clock';
import { type Json, toObject } from '../../common/json';
import { ApiException, isAway, newKey } from './api';

const copy = (fields: Json): Json => JSON.parse(JSON.stringify(fields));
const same = (one: unknown, other: unknown) => JSON.stringify(one) === JSON.stringify(other);

/**
 * What a form changes of a record. It knows what the form began with, and sends only what differs, with how that was: so
 * the server keeps what another phone has changed meanwhile, and refuses what both have. Saved once more after that, the
 * member's own takes its place.
 */
export class Edit {
  private was: Json;
  /** What was sent without an answer: it may have arrived. */
  private tried: Json[] = [];
  /** Fields of which the member has read what somebody else has made of them. */
  private over: string[] = [];
  /** What is new has this id until it is answered. */
  clientId = newKey();

  /** `now` is what the form holds, by the server's names; `was` is how that is stored, where the form begins otherwise. */
  constructor(
    private readonly now: () => Json = () => ({}),
    was = now(),
  ) {
    this.was = copy(was);
    // Drafts follow what was tried.
    makeObservable<this, 'was' | 'tried' | 'over'>(this, {
      was: observableRef,
      tried: observableRef,
      over: observableRef,
    });
  }

  private changes(): Json {
    const now = copy(this.now());
    // What may have arrived is said again, also when the member has put it back.
    const isTried = (name: string) => this.tried.some((sent) => name in sent);
    return Object.fromEntries(
      Object.entries(now).filter(([name, value]) => isTried(name) || !same(value, this.was[name])),
    );
  }
  private before(changes: Json): Json {
    return Object.fromEntries(Object.keys(changes).map((name) => [name, this.was[name]]));
  }
  get isChanged(): boolean {
    return Object.keys(this.changes()).length > 0;
  }

  /** What a draft keeps of it, for `resume` when the same form opens again and holds what was entered. */
  get kept() {
    return { was: this.before(this.changes()), tried: this.tried, over: this.over, clientId: this.clientId };
  }
  resume({ was, tried, over, clientId = this.clientId }: Edit['kept']): void {
    this.was = { ...this.was, ...was };
    [this.tried, this.over, this.clientId] = [tried, over, clientId];
  }

  /** The record was read again: `take` puts it into the form, in which all that the member has changed stays. */
  renew(take: () => void): void {
    const { was } = this.kept;
    take();
    this.was = { ...copy(this.now()), ...was };
  }

  /**
   * Sends the changes; `post` adds whose they are. A page that saves by itself does so not `knowingly`: only a tap after
   * a refusal puts the member's own in the place of what stands there.
   */
  async send<Answer>(post: (changes: Json) => Promise<Answer>, knowingly = true): Promise<Answer> {
    const sent = this.changes();
    const over = knowingly ? this.over : [];
    // The same again is the same call, which the server does once.
    const tried = this.tried.filter((each) => !same(each, sent));
    try {
      const answer = await post({
        ...sent,
        was: this.before(sent),
        ...(tried.length && { tried }),
        ...(over.length && { over }),
      });
      this.was = { ...this.was, ...sent };
      [this.tried, this.over] = [[], []];
      return answer;
    } catch (error) {
      const { statusCode = 0, errors } = error instanceof ApiException ? error : {};
      if (!statusCode || isAway(statusCode)) this.tried = [...tried, sent].slice(-5);
      if (statusCode === 409) this.over = [...new Set([...this.over, ...Object.keys(toObject(errors))])];
      throw error;
    }
  }

  /**
   * Sends something new, all of it. Its id stays the same until it is answered, however its words change: so the server
   * finds what an earlier try has made, and puts these words in their place. The next one is another thing.
   */
  async add<Answer>(post: (fields: Json) => Promise<Answer>, fields = this.now()): Promise<Answer> {
    const sent = copy(fields);
    const tried = this.tried.filter((each) => !same(each, sent));
    // Noted first: the phone may end the app before there is an answer.
    this.tried = [...tried, sent].slice(-5);
    const answer = await post({
      ...sent,
      client_id: this.clientId,
      ...(tried.length && { was: tried[0], tried, over: Object.keys(sent) }),
    });
    this.was = { ...this.was, ...sent };
    this.forget();
    return answer;
  }

  /** What is added next is another thing, whatever became of the last one. */
  forget(): void {
    [this.tried, this.over, this.clientId] = [[], [], newKey()];
  }
}

/** For `renew`: a form's fields become as they are `now`, but for those in which something else stands than `before`. */
export function takeUntouched<Fields extends object>(form: Fields, before: Fields, now: Partial<Fields>): void {
  for (const name of Object.keys(now) as (keyof Fields)[])
    if (same(form[name], before[name])) form[name] = JSON.parse(JSON.stringify(now[name] ?? null));
}

/** For a sheet that asks for one moment, such as a new appointment: what it does with the chosen one. */
export function momentEdit<Answer>(name: string, now: Date | undefined, post: (changes: Json) => Promise<Answer>) {
  let moment = now;
  const edit = new Edit(() => ({ [name]: moment ? wallClock(moment) : '' }));
  return (chosen: Date): Promise<Answer> => {
    moment = chosen;
    return edit.send(post);
  };
}
