import { isObject } from '../../common/json';
import * as shared from '../../common/sharedWords';
import { preferences } from '../platform/preferences';
import { apiClient } from './api';
import { ask } from './ask';
import { textTable } from './language';
import { navigator } from './navigator';
import { type Save, unanswered } from './saves';

const text = textTable({
  notSaved: {
    am: '⚠️ አልተቀመጠም፦ {why}',
    en: '⚠️ Not saved: {why}',
    om: "⚠️ Hin olkaa'amne: {why}",
    ti: '⚠️ ኣይተዓቀበን፦ {why}',
  },
  open: shared.open,
  close: shared.close,
});

/** Fields in which members write; all others have keys, numbers, moments and choices of the app's. */
const isWritten =
  /(name|title|topic|text|body|note|message|description|question|answer|comment|content|reason|habit|dream|profession|city|country|phone|email)(?!.*_(id|key)$)/i;
/** An appointment travels in front of a prospect's notes. */
const plain = (words: string) => words.replace(/^\[\[APPT:[^\]]*\]\]/, '').trim();
/** What somebody has written, in the order of the form. */
export const wordsIn = (value: unknown, name = ''): string[] =>
  typeof value === 'string'
    ? [plain(value)].filter((words) => words && isWritten.test(name))
    : Object.entries(isObject(value) || Array.isArray(value) ? value : {}).flatMap(([part, inside]) =>
        part === 'was' || part === 'seen' ? [] : wordsIn(inside, Array.isArray(value) ? name : part),
      );
export const wordsOf = (save: Save): string[] => wordsIn(JSON.parse(save.text));

/** Where the form lies that holds the words: of a prospect who was edited, behind whatever list or page that was done in. */
function placeOf({ path, text, from, isGone, drafts = {} }: Save): Save['from'] {
  const { id } = JSON.parse(text);
  if (isGone) return undefined;
  if (Object.keys(drafts).some((key) => key.startsWith(`prospect_${id}_`)))
    return { screen: 'prospects/ProspectFormScreen', props: { prospect: { id } } };
  return id && path.startsWith('/v1/prospect/') ? { screen: 'prospects/ProspectDetailScreen', props: { id } } : from;
}

let isShowing = false;
/**
 * What the server has refused after a new start, one after the other: where it was written, why it was refused, and the
 * words. The form holds them again; while that is open for something else, they wait for the next start.
 */
export async function showReturnedSaves(): Promise<void> {
  if (isShowing) return;
  isShowing = true;
  for (const save of unanswered.left.filter(({ refused }) => refused)) {
    if (save.member !== apiClient.currentUser?.id) break;
    const { refused: why = '', page, drafts = {} } = save;
    const title = text('notSaved', { why });
    const place = placeOf(save);
    const answers = { no: text('close'), ...(place && { yes: text('open') }), kind: 'primary', stays: true } as const;
    const opens = await ask({ title, text: [page, ...wordsOf(save)].filter(Boolean).join('\n'), ...answers });
    // Not before: what is sent meanwhile takes with it the drafts that it finds.
    if (Object.keys(drafts).every((key) => !preferences.text(key))) {
      for (const [key, draft] of Object.entries(drafts)) preferences.set(key, draft);
      unanswered.end(save);
    }
    if (opens && place) await navigator.push(place.screen as 'account/NotFoundPage', place.props).catch(() => {});
  }
  isShowing = false;
}
