import { isObject } from '../../common/json';
import * as shared from '../../common/sharedWords';
import { preferences } from '../platform/preferences';
import { ask } from './ask';
import { textTable } from './language';
import { navigator } from './navigator';
import { type Save, unanswered } from './saves';

const text = textTable({
  notSaved: {
    am: '⚠️ ያስቀመጡት አልደረሰም፦ {why}',
    en: '⚠️ What you saved was not taken: {why}',
    om: "⚠️ Wanti olkaa'atte hin fudhatamne: {why}",
    ti: '⚠️ ዝዓቀብኩምዎ ኣይተወስደን፦ {why}',
  },
  open: shared.open,
  close: shared.close,
});

/** What somebody has written, and no key, number, moment or choice of the app's. */
const isWritten = (value: string) => /\s|[^\0-\x7f]/.test(value.trim()) && !/^\d{4}-\d\d-\d\d /.test(value);
const wordsIn = (value: unknown): string[] =>
  typeof value === 'string'
    ? isWritten(value)
      ? [value.trim()]
      : []
    : Object.entries(isObject(value) || Array.isArray(value) ? value : {}).flatMap(([name, part]) =>
        name === 'was' || name === 'seen' ? [] : wordsIn(part),
      );
export const wordsOf = ({ text }: Save): string[] => wordsIn(JSON.parse(text));

let isShowing = false;
/**
 * What the server has refused after a new start, one after the other: why, and what was written. The form that it was
 * written in holds it again.
 */
export async function showReturnedSaves(): Promise<void> {
  if (isShowing) return;
  isShowing = true;
  for (const save of unanswered.left.filter(({ refused }) => refused)) {
    for (const [key, draft] of Object.entries(save.drafts ?? {})) preferences.set(key, draft);
    const { refused: why = '', from } = save;
    const title = text('notSaved', { why });
    const answers = { no: text('close'), yes: text('open'), kind: 'primary' } as const;
    const opens = await ask({ title, text: wordsOf(save).join('\n'), ...answers });
    unanswered.end(save);
    if (opens && from) await navigator.push(from.screen as 'account/NotFoundPage', from.props);
  }
  isShowing = false;
}
