import { readAppInfo } from '../platform/appInfo';
import { sharedPreferences } from '../platform/preferences';
import { apiClient } from './api';
import { onBeforeLogout } from './session';

/** What this phone saw last of something, for each member: there at once when it opens again, also without a network. */
export class Kept<Value extends object> {
  private readonly known = new Map<string, Value>();
  /** In which turn each of them was asked for or given. */
  private readonly turns = new Map<string, number>();
  private turn = 0;

  /** A logout takes away all that begins with "seen", whether or not this was opened since the app started. */
  constructor(private readonly name: string) {
    onBeforeLogout(async () => this.known.clear());
  }
  private keyOf(id: number): string {
    return `seen ${this.name} ${apiClient.currentUser?.id} ${id}`;
  }

  /** At once, when it was open or looked for since the app started. */
  atOnce(id = 0): Value | undefined {
    return this.known.get(this.keyOf(id));
  }

  /** What another version of the app has kept may have another form. */
  async stored(id = 0): Promise<Value | undefined> {
    const key = this.keyOf(id);
    const [kept, { build }] = await Promise.all([
      sharedPreferences.get<{ value: Value; build: number }>(key).catch(() => undefined),
      readAppInfo(),
    ]);
    if (key !== this.keyOf(id)) return undefined; // somebody has signed out meanwhile
    if (kept?.build === build && !this.known.has(key)) this.known.set(key, kept.value);
    return this.known.get(key);
  }

  /** Keeps what `ask` brings, unless somebody else has signed in meanwhile, or a page has kept what is newer. */
  async fetch(ask: () => Promise<Value>, id = 0): Promise<void> {
    const key = this.keyOf(id);
    const turn = ++this.turn;
    const value = await ask();
    if (key === this.keyOf(id) && turn > (this.turns.get(key) ?? 0)) await this.keep(value, id, turn);
  }

  async keep(value: Value, id = 0, turn = ++this.turn): Promise<void> {
    const member = apiClient.currentUser?.id;
    if (!member) return; // a page that closes with the logout
    const key = this.keyOf(id);
    this.known.set(key, value);
    this.turns.set(key, turn);
    const { build } = await readAppInfo();
    if (member === apiClient.currentUser?.id) await sharedPreferences.set(key, { value, build });
  }
}
