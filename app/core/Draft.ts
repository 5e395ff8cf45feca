import { preferences } from '../platform/preferences';
import { apiClient } from './api';

/** Dates travel as JSON writes them. */
const revive = (_: string, value: unknown) =>
  typeof value === 'string' && /^\d{4}-\d\d-\d\dT\d\d:\d\d:\d\d\.\d{3}Z$/.test(value) ? new Date(value) : value;

/**
 * What a member has entered and the server does not have yet. Small phones end the app while the camera or another app is
 * open, so it lies on the phone meanwhile: for each member apart, and until somebody forgets it.
 */
export class Draft<Fields extends object> {
  readonly key: string;
  private readonly member = apiClient.currentUser?.id ?? 0;

  /** `of` says which one, where there are several under a name. */
  constructor(name: string, of?: string | number) {
    this.key = [name, this.member, of].filter((part) => part !== undefined).join('_');
  }

  /** Its member is still signed in: a form that closes because the session has ended leaves it for when they are back. */
  get isMine(): boolean {
    return this.member === apiClient.currentUser?.id;
  }

  readonly read = (): Fields | undefined => JSON.parse(preferences.text(this.key) ?? 'null', revive) ?? undefined;
  readonly keep = (fields: Fields): void => preferences.set(this.key, JSON.stringify(fields));
  readonly forget = (): void => preferences.remove(this.key);
}
