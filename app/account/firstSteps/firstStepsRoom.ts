import { today } from '../../core/today';
import { preferences } from '../../platform/preferences';

/** How high the card is when it was never seen on this phone. */
const usual = 230;
const stored = () => (preferences.text('first_steps_room') ?? String(usual)).split(' ');

/**
 * The card's code and figures come after all else on the home. Until then its place is kept, as high as the card was last
 * time, so that nothing moves under the finger; none where it was done for the day.
 */
export function firstStepsRoom(): number {
  const [height, doneOn] = stored();
  return doneOn === today() ? 0 : Number(height);
}

/** Without a height the card is done for today, and comes back tomorrow. */
export const rememberRoom = (height?: number): void =>
  preferences.set('first_steps_room', height ?? `${stored()[0]} ${today()}`);
