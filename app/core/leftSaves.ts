import type { Json } from '../../common/json';
import { preferences, sharedPreferences } from '../platform/preferences';
import { ApiException, apiClient, call, formOf, mayPass, newKey, secondsAgo, Unreached } from './api';
import { formWithout } from './formWithout';
import { showReturnedSaves, wordsOf } from './returnedSaves';
import { filesOf, type Save, thingOf, unanswered } from './saves';

const writtenIn = ({ text }: Save): string | undefined => JSON.parse(text).client_id;

/**
 * The form that a save was written in has kept its draft. What is on its way is not offered again: the draft waits with the
 * save, and comes back only when that is refused. One with more than was saved stays where it is.
 */
function takeDrafts(save: Save): Save {
  const mark = `"clientId":"${writtenIn(save)}"`;
  const found = preferences.allWith(mark).filter(([, text]) => !text.includes('"hasMore":true'));
  if (!found.length) return save;
  const taken = { ...save, drafts: { ...save.drafts, ...Object.fromEntries(found) } };
  unanswered.keep(taken);
  for (const [key] of found) preferences.remove(key);
  return taken;
}

/**
 * Refused with what stands there now: the member reads that, and the form's next save takes its place. What is gone has no
 * form any more.
 */
function refuse(save: Save, { message, stands, statusCode }: ApiException): void {
  const isGone = statusCode === 404;
  const drafts = Object.entries(isGone ? {} : (save.drafts ?? {})).map(([key, text]) => {
    const draft = JSON.parse(text);
    if (draft.edit) Object.assign(draft.edit, { lost: [], seen: { ...draft.edit.seen, ...stands } });
    return [key, JSON.stringify(draft)];
  });
  unanswered.keep({ ...save, refused: message, isGone, drafts: Object.fromEntries(drafts) });
}

/** What has none of the member's words, and is about something that is gone, is as good as done. */
const isNothingLost = (save: Save, { statusCode }: ApiException) => statusCode === 404 && !wordsOf(save).length;

/** What the same form has said of all these fields later is what the member means. */
function isSaidIn(later: Save[], save: Save): boolean {
  const { was: _, seen: __, ...said } = JSON.parse(save.text);
  const saidLater = Object.assign({}, ...later.map(({ text }) => JSON.parse(text)));
  return Object.keys(said).every((name) => name in saidLater);
}

/** Meanwhile the member may have saved another one in its place or signed out, or another window has sent it. */
function isLeft({ key }: Save): boolean {
  unanswered.look();
  return unanswered.left.some((save) => save.key === key && !save.refused);
}

let underWay: Promise<void> | undefined;
let next: ReturnType<typeof setTimeout> | undefined;
/**
 * Sends what was left when the phone ended the app, and what nobody waits for, in the order in which it was saved. Pages
 * that show it read anew. What is refused comes back to the member.
 */
export function sendLeft(): Promise<void> {
  underWay ??= sendAll().finally(() => (underWay = undefined));
  return underWay;
}

/** Sends what lies on the phone from before, as it was written and with the same key. Only how long `ago` that was is new. */
async function sendAgain(save: Save): Promise<Json> {
  const { path, text, isForm, key, at } = save;
  const stored = isForm && (await sharedPreferences.get<Json>(filesOf(save)).catch(() => undefined));
  const fields: Json = { ...(stored || JSON.parse(text)), ago: secondsAgo(at) };
  // A phone without room has kept no files: they are only named, and the server says when it doesn't have them.
  const named = Object.entries(fields).flatMap(([field, value]) =>
    isForm && Array.isArray(value) ? [{ field, name: value[0], key }] : [],
  );
  const body = isForm ? formWithout(named, formOf(fields)) : JSON.stringify(fields);
  return call(path, body, { later: true, key });
}

async function sendAll(): Promise<void> {
  takeOldStores(apiClient.currentUser?.id);
  unanswered.look();
  const saves = unanswered.left.map(takeDrafts);
  for (const [place, save] of saves.entries()) {
    if (!isLeft(save)) continue;
    const later = saves.slice(place + 1).filter((each) => writtenIn(each) && writtenIn(each) === writtenIn(save));
    const [next] = later;
    // What the same form has saved after it may be refused, and needs the drafts then.
    if (next) unanswered.keep(Object.assign(next, { drafts: { ...save.drafts, ...next.drafts } }));
    try {
      await sendAgain(save);
      unanswered.end(save);
    } catch (error) {
      if (!(error instanceof ApiException)) throw error;
      if (error instanceof Unreached) break; // nor do the others get through
      if (mayPass(error) || !isLeft(save)) continue;
      if (isSaidIn(later, save) || isNothingLost(save, error)) unanswered.end(save);
      else {
        refuse(save, error);
        if (next) unanswered.keep(Object.assign(next, { drafts: {} })); // they come back with this one
      }
    }
    unanswered.late++;
  }
  void showReturnedSaves();
  clearTimeout(next);
  if (unanswered.left.some(({ refused }) => !refused)) next = setTimeout(sendLeft, 60_000);
}

/** What they had entered there, as forms keep it now. */
function formFrom(draft: string): string {
  const { adding, edit = adding, title, when, priority, ...prospect } = JSON.parse(draft);
  const task = { newTitle: title, newWhen: when, newPriority: priority };
  return JSON.stringify({ entered: title ? task : prospect, edit });
}

/** Apps from before kept each kind of these in a store of its own. */
function takeOldStores(member = 0): void {
  const take = (name: string, key = `${name}_${member}`): Json[] => {
    const text = preferences.text(key) ?? '[]';
    preferences.remove(key);
    try {
      return Object.values(JSON.parse(text));
    } catch {
      return []; // nobody can read it any more
    }
  };
  const add = (path: string, body: Json, at: number, key = newKey()) =>
    unanswered.keep({ key, path, text: JSON.stringify(body), at, member, thing: thingOf(path, body) + key });
  // Forms that were begun there have another name by now.
  for (const [old, now] of [
    ['prospect_draft', 'new_prospect'],
    ['begun_task', 'new_task'],
  ]) {
    const draft = preferences.text(`${old}_${member}`);
    preferences.remove(`${old}_${member}`);
    if (draft) preferences.set(`${now}_${member}`, formFrom(draft));
  }
  for (const save of [...take('saves', 'saves'), ...take('saves')] as (Save & { hasFailed?: boolean })[])
    if (!save.hasFailed) unanswered.keep({ member, ...save });
  for (const { path, body, at, key } of take('ticks')) add(path, body, at, key);
  for (const { key, id, channel, message, at } of take('contacts'))
    add('/v1/prospect/activity.php', { action: 'contact', id, channel, ...(message && { message }) }, at, key);
  for (const { began, ended, ...session } of take('focus_sessions'))
    add('/v1/deep_work/sessions.php', { ...session, began_ago: Math.round((ended - began) / 1000) }, ended);
  for (const { key, platform, minutes, ended } of take('social_sessions'))
    add('/v1/social/usage.php', { action: 'add', account_id: platform, minutes, key }, ended);
  for (const { at, ...lesson } of take('finished_lessons')) add('/v1/academy/progress.php', lesson, at ?? Date.now());
}
