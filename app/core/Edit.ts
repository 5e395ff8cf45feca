import { makeObservable, observableRef, reaction } from 'mobx';
import { wallClock } from '../../common/clock';
import { isCorrected, isEmptied } from '../../common/corrected';
import { type Json, toText } from '../../common/json';
import { isAway } from '../platform/network';
import { preferences } from '../platform/preferences';
import { ApiException, newKey } from './api';

const copy = (fields: Json): Json => JSON.parse(JSON.stringify(fields));
const same = (one: unknown, other: unknown) => JSON.stringify(one) === JSON.stringify(other);

/**
 * What forms have sent as something new, by their ids: other tabs may hold the same draft, and the phone may end the app
 * before there is an answer. Once answered, nothing is left but the id.
 */
const sentForms = {
  all: (): [string, Json[] | null][] => JSON.parse(preferences.text('sent_forms') ?? '[]'),
  of: (id: string) => sentForms.all().find(([each]) => each === id)?.[1],
  note(id: string, sent: Json[] | null) {
    // A whole book would fill the phone's store.
    const words = sent && JSON.stringify(sent).length > 20_000 ? [] : sent;
    const others = sentForms.all().filter(([each]) => each !== id);
    preferences.set('sent_forms', JSON.stringify([[id, words], ...others].slice(0, 30)));
  },
  /** What was refused has made nothing; but another tab may have been answered. */
  takeBack(id: string, before: Json[]) {
    if (sentForms.of(id) === null) return;
    if (before.length) sentForms.note(id, before);
    else preferences.set('sent_forms', JSON.stringify(sentForms.all().filter(([each]) => each !== id)));
  },
};

/**
 * What a form changes of a record. It knows what the form began with, and sends only what differs, with how that was: so
 * the server keeps what another phone has changed meanwhile, and refuses what both have. Saved once more after that, the
 * member's own takes its place.
 */
export class Edit {
  private was: Json;
  /** What was sent without an answer: it may have arrived. */
  private tried: Json[] = [];
  /** What somebody else has made of fields meanwhile, as the member has read it. */
  private seen: Json = {};
  /** What is new has this id as long as the form means the same thing: see `add`. */
  clientId = newKey();
  /** What the server only wants to be looked at twice, and the member has read: payments send it along. */
  told = '';
  private stopWatching = () => {};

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
    // Drafts follow what was tried.
    makeObservable<this, 'was' | 'tried' | 'seen'>(this, {
      was: observableRef,
      tried: observableRef,
      seen: observableRef,
    });
  }

  private changes(): Json {
    const now = copy(this.now());
    // What may have arrived is said again, also when the member has put it back.
    const isTried = (name: string) => this.tried.some((sent) => name in sent);
    const isChanged = (name: string) => isTried(name) || !same(now[name], this.was[name]);
    const isSent = (name: string) => isChanged(name) || (this.together.includes(name) && this.together.some(isChanged));
    return Object.fromEntries(Object.entries(now).filter(([name]) => isSent(name)));
  }
  private before(changes: Json): Json {
    return Object.fromEntries(Object.keys(changes).map((name) => [name, this.was[name]]));
  }
  get isChanged(): boolean {
    return Object.keys(this.changes()).length > 0;
  }

  /** What a draft keeps of it, for `resume` when the same form opens again and holds what was entered. */
  get kept() {
    return { was: this.before(this.changes()), tried: this.tried, seen: this.seen, clientId: this.clientId };
  }
  resume({ was, tried, seen = {}, clientId = this.clientId }: Edit['kept']): void {
    this.was = { ...this.was, ...was };
    this.clientId = clientId;
    [this.tried, this.seen] = [tried.length ? tried : (sentForms.of(clientId) ?? []), seen];
    if (this.isUnanswered) this.watch();
  }

  /** Something new was sent, and nobody knows whether it has arrived. */
  get isUnanswered(): boolean {
    return this.tried.length > 0 && Boolean(sentForms.of(this.clientId));
  }

  /** The record was read again: `take` puts it into the form, in which all that the member has changed stays. */
  renew(take: () => void): void {
    const { was } = this.kept;
    take();
    // A file that is still on its way is not told of yet: it takes the place of what stood there when it was chosen.
    this.was = { ...this.was, ...copy(this.now()), ...was };
  }

  /**
   * Sends the changes; `post` adds whose they are. A page that saves by itself does so not `knowingly`: only a tap after
   * a refusal puts the member's own in the place of what stands there.
   */
  async send<Answer>(post: (changes: Json) => Promise<Answer>, knowingly = true): Promise<Answer> {
    const sent = this.changes();
    const seen = Object.fromEntries(Object.entries(this.seen).filter(([name]) => knowingly && name in sent));
    // The same again is the same call, which the server does once.
    const tried = this.tried.filter((each) => !same(each, sent));
    try {
      const answer = await post({
        ...sent,
        was: this.before(sent),
        ...(tried.length && { tried }),
        ...(Object.keys(seen).length && { seen }),
      });
      this.was = { ...this.was, ...sent };
      [this.tried, this.seen] = [[], {}];
      return answer;
    } catch (error) {
      const { statusCode = 0, stands } = error instanceof ApiException ? error : {};
      if (!statusCode || isAway(statusCode)) this.tried = [...tried, sent].slice(-5);
      this.seen = { ...this.seen, ...stands };
      throw error;
    }
  }

  /** Whether what is `sent` now may still take the place of what this id has sent. */
  private isSameThing(sent: Json): boolean {
    const known = sentForms.of(this.clientId);
    if (known === null) return this.tried.some((before) => same(before, sent));
    // Another tab may have sent it.
    if (!this.tried.length) this.tried = known ?? [];
    return !this.tried.length || this.tried.some((before) => same(before, sent) || isCorrected(before, sent, this.was));
  }

  /** Whoever takes out all that was sent writes something else next. */
  private watch() {
    this.stopWatching();
    const isEmpty = () => {
      const now = this.now();
      return this.tried.length > 0 && this.tried.every((before) => isEmptied(before, now));
    };
    // Some forms tell what they hold only when they are sent: what has always looked empty was not emptied.
    this.stopWatching = reaction(isEmpty, (empty) => empty && this.forget());
  }

  /**
   * Sends something new, all of it. Its id stays the same while its words are corrected: so the server finds what an
   * earlier try has made, and puts these words in their place. It ends with an answer (in another tab, too), when the form
   * is emptied, when nothing is left of what was sent, and when the server says that the first can't be changed any more:
   * the next one is another thing then. Rather two things than one lost.
   */
  async add<Answer>(post: (fields: Json) => Promise<Answer>, fields = this.now()): Promise<Answer> {
    const sent = copy(fields);
    if (!this.isSameThing(sent)) this.forget();
    const { clientId, tried: before } = this;
    const tried = before.filter((each) => !same(each, sent));
    // Noted first: the phone may end the app before there is an answer.
    this.tried = [...tried, sent].slice(-5);
    sentForms.note(clientId, this.tried);
    this.watch();
    try {
      const answer = await post({
        ...sent,
        client_id: clientId,
        ...(tried.length && { was: tried[0], tried, over: Object.keys(sent) }),
      });
      sentForms.note(clientId, null);
      this.was = { ...this.was, ...sent };
      this.forget();
      return answer;
    } catch (error) {
      const { statusCode = 0, errors } = error instanceof ApiException ? error : {};
      if (errors?.client_id) this.forget();
      else if (statusCode && !isAway(statusCode)) {
        this.tried = before;
        sentForms.takeBack(clientId, before);
      }
      if (errors?.told) this.told = toText(errors.told);
      throw error;
    }
  }

  /** What is added next is another thing, whatever became of the last one. */
  forget(): void {
    this.stopWatching();
    [this.tried, this.seen, this.clientId, this.told] = [[], {}, newKey(), ''];
  }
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
