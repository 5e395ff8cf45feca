import { reaction } from 'mobx';
import { type Json, same } from '../../common/json';
import { sharedPreferences } from '../platform/preferences';
import { Draft } from './Draft';
import { textOf } from './language';
import { Page } from './page';
import { showFloatingSnack, snack } from './snack';
import { staysUnsaved } from './staysUnsaved';

const draftIsBack = {
  am: '↩️ አፑ ከመዘጋቱ በፊት ያስገቡት ተመልሷል — ይጨርሱና ያስቀምጡ።',
  en: '↩️ What you had entered before the app closed is back — finish it and save.',
  om: "↩️ Wanti appichi cufamuu dura galchite deebi'eera — xumuriitii olkaa'i.",
  ti: '↩️ ቅድሚ ምዕጻው ኣፕ ዘእተኹምዎ ተመሊሱ — ወዲእኩም ዓቅቡ።',
};

export interface Form<State, Kept> {
  /** What the draft is kept under: of an edited record with its id. */
  name: string;
  /** Of which day, where each has its own. */
  day?: string | undefined;
  /** The `Edit` of a record, once it has begun: what was entered is put upon the record as it is by then. */
  edit?: { readonly kept: Kept; resume(kept: Kept): void };
  /** The page stays while it is busy. */
  saving?: { readonly busy: boolean };
  state: State;
  /** Those of the state that it holds; all without. */
  fields?: readonly (keyof State)[];
  /**
   * Chosen files that are not sent yet, by a name for each kind: `hold` gives those in the form, `take` puts one back.
   */
  files?: Record<string, { hold: () => (File | undefined)[]; take: (file: File) => void }>;
  /** Asked when the form closes: whether the same form, opened again, still begins with the draft. */
  outlives?: () => boolean;
}

const isGroup = (value: unknown): value is object => value?.constructor === Object;

/** A field with what was entered where it began as `began`: what nobody has touched is as it stands `now`. */
function put(began: unknown, entered: unknown, now: unknown): unknown {
  if (same(began, entered)) return now;
  if (!isGroup(began) || !isGroup(entered) || !isGroup(now)) return entered;
  const parts = Object.entries(entered).map(([name, part]) => [
    name,
    put((began as Json)[name], part, (now as Json)[name]),
  ]);
  return { ...now, ...Object.fromEntries(parts) };
}

/**
 * Keeps what an open form holds, for when the phone ends the app meanwhile: the same form then begins with it. The draft
 * goes with the form, whether that was sent or left, unless it `outlives` that; the page asks before it is lost. Called by
 * the form's `start`, after it has noted what it opened with. What comes back says whether there was a draft, and can `end`
 * it: for a page that stays open when there is nothing left to save.
 */
export function keepForm<State extends object, Kept>(
  page: Pick<Page<any, any>, 'shown' | 'onClose' | 'close' | 'beforeBack'>,
  { name, day, edit, saving, state, fields: some, files = {}, outlives }: Form<State, Kept>,
) {
  const fields = some ?? (Object.keys(state) as (keyof State)[]);
  const draft = new Draft<{ began?: Partial<State>; entered: Partial<State>; edit?: Kept }>(name, day);
  const entered = () => Object.fromEntries(fields.map((field) => [field, state[field]])) as Partial<State>;
  const began: Partial<State> = JSON.parse(JSON.stringify(entered()));
  const parts = Object.entries(files).map(([part, { hold, take }]) => ({
    key: `${draft.key}_${part}`,
    hold: () => hold().filter((file) => file !== undefined),
    take,
  }));
  const forget = () => {
    draft.forget();
    for (const { key } of parts) void sharedPreferences.remove(key);
  };
  const form = new Page({});
  page.onClose(() => form.closed());
  const isTouched = () => !same(entered(), began) || parts.some(({ hold }) => hold().length);
  const { beforeBack } = page;
  page.beforeBack = () => beforeBack?.() || staysUnsaved(page, form.shown && !outlives?.() && isTouched(), saving);
  const keep = () => {
    if (isTouched()) draft.keep({ began, entered: entered(), ...(edit && { edit: edit.kept }) });
    else forget();
  };

  const kept = draft.read();
  if (kept) {
    for (const field of fields)
      state[field] = put(kept.began?.[field], kept.entered[field], state[field]) as State[typeof field];
    if (kept.edit) edit?.resume(kept.edit);
    if (!outlives?.()) showFloatingSnack(textOf(draftIsBack), { seconds: 6 });
    form.onClose(() => snack.message === textOf(draftIsBack) && snack.hide()); // it was saved, or left
  }

  const keepFiles = async ({ key, hold, take }: (typeof parts)[number]) => {
    const before = kept ? await sharedPreferences.get<File[]>(key).catch(() => undefined) : undefined;
    if (!kept) await sharedPreferences.remove(key); // of one that was sent meanwhile
    if (!form.shown) return;
    before?.forEach(take);
    const store = (now: File[]) => {
      void sharedPreferences.set(key, now);
      keep();
    };
    const equals = (one: File[], other: File[]) =>
      one.length === other.length && one.every((file, place) => file === other[place]);
    // Those that are there already were chosen before it began anew.
    form.onClose(reaction(hold, store, { equals, fireImmediately: !before && hold().length > 0 }));
  };
  parts.forEach(keepFiles);
  // What the form's `start` fills in for the member after this is kept as well.
  queueMicrotask(() => form.shown && isTouched() && keep());
  form.onClose(reaction(() => JSON.stringify([entered(), edit?.kept]), keep));
  form.onClose(() => draft.isMine && (outlives?.() ? keep() : forget()));
  return { isBack: kept !== undefined, end: () => form.closed() };
}
