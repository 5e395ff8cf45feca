import { makeAutoObservable, observableRef } from 'mobx';
import { isObject, type Json } from '../../common/json';
import { hadNetworkSince } from '../platform/network';
import { preferences, sharedPreferences } from '../platform/preferences';
import { apiClient } from './client';

/** What a member has saved, from the tap until the server has answered. */
export interface Save {
  /** By this the server does it once, however often it is sent. */
  key: string;
  path: string;
  /** All that travels, as one text; of files only which they are. */
  text: string;
  /** It has files: they lie beside it, with its other fields, under what it is about. */
  isForm?: boolean;
  at: number;
  /** Whose it is: phones are lent. */
  member?: number | undefined;
  /** What it is about. Of each thing the last save counts. */
  thing: string;
  /** The page on which it was written: what is refused after a new start leads back there. */
  from?: { screen: string; props: Json } | undefined;
  /** Whom or what it is about, and what that page is called, or the sheet above it. */
  page?: string | undefined;
  /** Why the server has refused it after a new start. */
  refused?: string;
  /** What it is about is no longer there. */
  isGone?: boolean;
  /** The drafts of the form that it was written in, by their keys: they come back with a refusal. */
  drafts?: Record<string, string>;
}

/**
 * What a save is about: a form by its own id, else the record's numbers and the fields, so that "on" and "off" are about the
 * same. With `was`, what builds on an earlier change of the same form is another save, which follows that one.
 */
export function thingOf(path: string, body: Json, withWas = true): string {
  const { was = {}, seen: _, ago: __, ...fields } = body;
  if (fields.client_id) return JSON.stringify([path, fields.client_id, ...(withWas ? [was] : [])]);
  const isTold = (name: string) => /(^|_)ids?$|(^|_)(code|key|number|area)$|^action$|Index$/.test(name);
  const about = Object.entries(fields).map(([name, value]) => (isTold(name) ? { [name]: value } : name));
  return JSON.stringify([path, ...about, isObject(was) ? Object.keys(was) : was]);
}

interface OpenPage {
  shown: boolean;
  props: Json;
  onClose(run: () => void): void;
}
/** The pages and sheets that are open, as the navigator has them. The last is on top. */
export const stage = { layers: [] as { name: string; kind: string; page: OpenPage }[] };
const top = () => stage.layers.at(-1)?.page;
/** Functions, and records that were read from the server, open no page after a new start. */
const isPlain = (value: unknown): boolean =>
  Array.isArray(value) || value?.constructor === Object
    ? Object.values(value as object).every(isPlain)
    : !['object', 'function'].includes(typeof value) || value === null;
function pageNow(): Save['from'] {
  const layer = stage.layers.findLast(({ kind, page }) => kind === 'page' && isPlain(page.props));
  return layer && { screen: layer.name, props: layer.page.props };
}

/** Each lies on the phone by itself: no window undoes what another one writes in the same moment. */
const nameOf = ({ key }: Save) => `save_${key}`;
/** Whatever has become of the phone's store: what can be read is sent, the rest holds up nothing. */
export function readStored(): Save[] {
  const texts = preferences.allWith('"thing":').flatMap(([name, text]) => (name.startsWith('save_') ? [text] : []));
  const saves = texts.map(parsed) as Save[];
  return saves.filter((save) => isObject(parsed(save?.text))).sort((one, other) => one.at - other.at);
}
function parsed(text = ''): unknown {
  try {
    return JSON.parse(text);
  } catch {
    return undefined;
  }
}
/** Under which name its files lie on the phone. */
export const filesOf = ({ key }: Save): string => `unsent_files_${key}`;

/** What a page has sent, and sees to. */
interface Own {
  save: Save;
  page: OpenPage | undefined;
  isAwaited: boolean;
  /** No answer came: it may have arrived. */
  isLost: boolean;
}

/**
 * The saves without an answer. Those that members expect to find done lie on the phone as well, from before they leave
 * until they are answered or the member has read that they failed. The next start sends what is left: see `sendLeft`.
 */
class UnansweredSaves {
  /** By what they are about. */
  private readonly own = new Map<string, Own>();
  /** How often something has arrived, or may have, after its page had closed. Lists read anew: see `onArrivedLate`. */
  late = 0;
  /** All that lie on the phone. */
  private stored = readStored();

  constructor() {
    const plain = { own: false, left: false, mayHaveArrived: false } as const;
    makeAutoObservable<this, 'own' | 'stored'>(this, { ...plain, stored: observableRef });
  }

  /** Writes it down, or what has become of it. Another one about the same thing is no longer needed. */
  keep(save: Save): void {
    for (const before of readStored())
      if (before.thing === save.thing && before.member === save.member && before.key !== save.key) this.drop(before);
    preferences.set(nameOf(save), JSON.stringify(save));
    this.look();
  }
  private drop(save: Save) {
    preferences.remove(nameOf(save));
    if (save.isForm) void sharedPreferences.remove(filesOf(save));
    this.look();
  }
  /** Another window may have changed them. */
  look(): void {
    this.stored = readStored();
  }

  /** Those on the phone of the member who is signed in. */
  get kept(): Save[] {
    return this.stored.filter(({ member }) => member === apiClient.currentUser?.id);
  }
  private ownOf({ thing, key }: Save): Own | undefined {
    const own = this.own.get(thing);
    return own?.save.key === key ? own : undefined;
  }
  /** Nobody sees to them any more: they go with the next chance. */
  get left(): Save[] {
    return this.kept.filter((save) => !this.ownOf(save));
  }
  /** A page waits for it, and says what has become of it. */
  isAwaited(save: Save): boolean {
    return this.ownOf(save)?.isAwaited === true;
  }

  /** The page on top has sent something, and nobody knows whether that has arrived. */
  get mayHaveArrived(): boolean {
    return [...this.own.values()].some(
      ({ save, isLost, page }) => isLost && page === top() && hadNetworkSince(save.at),
    );
  }

  /** What a form had kept that is on its way. */
  draftOf<Kept>(key: string): Kept | undefined {
    return this.left.flatMap(({ drafts }) => (drafts?.[key] ? [JSON.parse(drafts[key])] : []))[0];
  }

  /** Before it is sent. What has files is kept with all its `fields`. */
  begin(
    save: Save,
    { sameFor, isKept, isAwaited }: { sameFor: number; isKept: boolean; isAwaited: boolean },
    fields: Json,
  ): void {
    const before = this.own.get(save.thing);
    const isSame = before?.isLost && before.save.text === save.text && save.at - before.save.at < sameFor;
    if (isSame) save.key = before.save.key;
    this.own.set(save.thing, { save, page: isAwaited ? top() : undefined, isAwaited, isLost: false });
    save.member = apiClient.currentUser?.id;
    // In this order they go out again.
    save.at = Math.max(save.at, 1 + (this.stored.at(-1)?.at ?? 0));
    if (!isKept || !save.member) return;
    save.from = pageNow();
    save.page = [save.page, globalThis.document?.title].filter(Boolean).join(' · ');
    this.keep(save);
    if (save.isForm) void sharedPreferences.set(filesOf(save), fields);
  }

  /** It was answered, or the member has given it up. Another one may be about the same thing by now. */
  end(save: Save): void {
    const own = this.own.get(save.thing);
    if (own?.save === save) this.own.delete(save.thing);
    if (own?.save === save && own.page?.shown === false) this.late++;
    this.drop(save);
  }

  /** No answer came. What nobody waits for is `left`, and goes out later; else the member is told that it has failed. */
  lose(save: Save, isLeft: boolean): void {
    const own = this.own.get(save.thing);
    if (own?.save !== save) return; // another one has taken its place
    own.isLost = true;
    if (own.page?.shown === false) own.page = top();
    // With a session that has ended it waits for its member.
    own.page?.onClose(() => save.member === apiClient.currentUser?.id && this.end(save));
    if (isLeft) this.own.delete(save.thing);
    // A form stays open with the words when it fails: as long, they stay on the phone.
    else if (!JSON.parse(save.text).client_id) this.drop(save);
    this.look();
  }
}
export const unanswered = new UnansweredSaves();
