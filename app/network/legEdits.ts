import { apiPost, mayPass } from '../core/api';
import type { ApiException } from '../core/client';
import { textOf } from '../core/language';
import { messageOf } from '../core/loading';
import { showFailure } from '../core/snack';
import { retry } from '../ui/Loaded';
import { legSettingsText as text } from './LegSettingsScreen.texts';
import { type LegLook, legLabel, lookPath, myLegs, photoPath } from './myLegs';

/** Legs in which somebody is typing. */
const timers = new Map<number, ReturnType<typeof setTimeout>>();

/** Shows at once, and is sent after so many milliseconds without another edit of the same leg. */
export function editLeg(leg: number, changes: LegLook, pause = 0): void {
  const { edits } = myLegs();
  edits[leg] = { ...edits[leg], ...changes };
  clearTimeout(timers.get(leg));
  timers.set(
    leg,
    setTimeout(() => void sendLeg(leg), pause),
  );
}

/** Sends what was typed, as before the app may end. What was refused waits for the member. */
export const sendTyped = (): void => [...timers.keys()].forEach(sendLeg);
/** Something was refused, and would be lost with the page. */
export const hasRefused = (): boolean => Object.keys(myLegs().edits).some((leg) => !timers.has(Number(leg)));

/** True when it is stored. Without a network it lies on the phone until there is one. */
async function send(leg: number, post: Promise<unknown>, refused?: () => unknown): Promise<boolean> {
  const legs = myLegs();
  try {
    await post;
    return true;
  } catch (error) {
    if (mayPass(error as ApiException) || !legs.shown) return false;
    // The member reads what stands there now: the next try replaces that.
    if ((error as ApiException).statusCode === 409) await legs.load();
    refused?.();
    const action = refused && { label: textOf(retry), run: () => sendLeg(leg) };
    showFailure(`${legLabel(leg)}: ${text('saveFailed')}\n${messageOf(error)}`, {
      seconds: 6,
      ...(action && { action }),
    });
    return false;
  }
}

export async function sendLeg(leg: number): Promise<boolean> {
  clearTimeout(timers.get(leg));
  timers.delete(leg);
  const legs = myLegs();
  const typed = legs.edits[leg];
  if (!typed) return !legs.sent[leg];
  delete legs.edits[leg];
  const [sent, seen] = [legs.sent[leg], legs.storedLook(leg)];
  const look = { ...sent, ...typed };
  // This takes the place of what is on its way, whether that arrives or not.
  const replaced = Object.entries(sent ?? {}).filter(([name, value]) => value !== look[name as keyof LegLook]);
  const was = { ...seen, ...Object.fromEntries(replaced) };
  const post = apiPost(lookPath, { leg_number: leg, ...look, was, seen, client_id: `leg ${leg}` }, { later: true });
  return send(leg, post, () => legs.sent[leg] || (legs.edits[leg] = { ...typed, ...legs.edits[leg] }));
}

/** Puts a photo in the place of the leg's own, or takes that away. */
export function sendPhoto(leg: number, photo?: File): Promise<boolean> {
  myLegs().photos[leg] = photo ? URL.createObjectURL(photo) : '';
  const fields = { leg_number: String(leg), is_chosen: 'true', photo: photo ?? '' };
  return send(leg, apiPost(photoPath, fields, { later: true }));
}
