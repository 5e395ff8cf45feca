import { preferences } from '../platform/preferences';

/** A code that this phone has asked for: the member reads it in another app, and the phone may end this one meanwhile. */
export interface AskedCode {
  email: string;
  digits: number;
  /** With which this phone tries the codes that were mailed, the newest first. */
  keys: string[];
  at: number;
}

/** As long as the code is good. */
export function askedCode(): AskedCode | undefined {
  const asked: AskedCode | undefined = JSON.parse(preferences.text('asked_code') ?? 'null') ?? undefined;
  if (asked && asked.at > Date.now() - 30 * 60_000) return asked;
  forgetAskedCode();
  return undefined;
}
export const keepAskedCode = (asked: AskedCode): void => preferences.set('asked_code', JSON.stringify(asked));
export const forgetAskedCode = (): void => preferences.remove('asked_code');
