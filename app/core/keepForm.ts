import { reaction } from 'mobx';
import { sharedPreferences } from '../platform/preferences';
import { Draft } from './Draft';
import { textOf } from './language';
import type { Page } from './page';
import { showFloatingSnack } from './snack';

export const draftIsBack = {
  am: '↩️ አፑ ከመዘጋቱ በፊት ያስገቡት ተመልሷል — ይጨርሱና ያስቀምጡ።',
  en: '↩️ What you had entered before the app closed is back — finish it and save.',
  om: "↩️ Wanti appichi cufamuu dura galchite deebi'eera — xumuriitii olkaa'i.",
  ti: '↩️ ቅድሚ ምዕጻው ኣፕ ዘእተኹምዎ ተመሊሱ — ወዲእኩም ዓቅቡ።',
};

interface Form<State> {
  /** What the draft is kept under: of an edited record with its id. */
  name: string;
  /** The edited record as the server has it: when that has changed since, the draft is dropped. */
  record?: () => unknown;
  state: State;
  fields: readonly (keyof State)[];
  /**
   * Chosen files that are not sent yet, by a name for each kind: `hold` gives those in the form, `take` puts one back.
   */
  files?: Record<string, { hold: () => (File | undefined)[]; take: (file: File) => void }>;
}

/**
 * Keeps what an open form holds, for when the phone ends the app meanwhile: the same form then begins with it, unless the
 * record that it edits has changed since. The draft goes with the form, whether that was sent or left. Called by the
 * form's `start`, after it has noted what it opened with; true when there was a draft.
 */
export function keepForm<State extends object>(
  page: Pick<Page, 'shown' | 'onClose'>,
  { name, record, state, fields, files = {} }: Form<State>,
): boolean {
  const draft = new Draft<{ over?: string; entered: Partial<State> }>(name);
  const entered = () => Object.fromEntries(fields.map((field) => [field, state[field]])) as Partial<State>;
  const opened = JSON.stringify(entered());
  const over = () => JSON.stringify(record?.());
  const parts = Object.entries(files).map(([part, { hold, take }]) => ({
    key: `${draft.key}_${part}`,
    hold: () => hold().filter((file) => file !== undefined),
    take,
  }));
  const forget = () => {
    draft.forget();
    for (const { key } of parts) void sharedPreferences.remove(key).catch(() => {});
  };
  const keep = () => {
    const isTouched = JSON.stringify(entered()) !== opened || parts.some(({ hold }) => hold().length);
    if (isTouched) draft.keep({ over: over(), entered: entered() });
    else forget();
  };

  const kept = draft.read();
  const goesOn = kept !== undefined && kept.over === over();
  if (goesOn) {
    Object.assign(state, kept.entered);
    showFloatingSnack(textOf(draftIsBack), { seconds: 6 });
  } else if (kept) forget();

  const keepFiles = async ({ key, hold, take }: (typeof parts)[number]) => {
    const before = goesOn ? await sharedPreferences.get<File[]>(key).catch(() => undefined) : undefined;
    if (!page.shown) return;
    before?.forEach(take);
    const store = (now: File[]) => {
      void sharedPreferences.set(key, now).catch(() => {}); // a phone that is too full loses them when the form closes
      keep();
    };
    const equals = (one: File[], other: File[]) =>
      one.length === other.length && one.every((file, place) => file === other[place]);
    page.onClose(reaction(hold, store, { equals }));
  };
  parts.forEach(keepFiles);
  // A long text is not written at each letter.
  page.onClose(reaction(() => JSON.stringify(entered()), keep, { delay: 200 }));
  page.onClose(() => draft.isMine && forget());
  return goesOn;
}
