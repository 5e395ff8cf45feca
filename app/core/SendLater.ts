import { makeAutoObservable, reaction } from 'mobx';
import { preferences } from '../platform/preferences';
import { apiClient } from './api';

const me = () => apiClient.currentUser?.id;

/**
 * What members have done and the server has not heard of yet. It lies on the phone, for each member apart and under a name
 * of its own, until the server has it; each item has a key by which that counts it once.
 */
export class SendLater<Item extends { key: string }> {
  waiting: Item[] = [];
  private underWay: Promise<void> | undefined = undefined;

  constructor(
    private readonly name: string,
    private readonly post: (item: Item) => Promise<unknown>,
  ) {
    makeAutoObservable<this, 'underWay' | 'name' | 'post'>(this, { underWay: false, name: false, post: false });
    reaction(me, (member) => (this.waiting = this.keptOf(member)), { fireImmediately: true });
    reaction(
      () => apiClient.reachable && me(),
      () => void this.send().catch(() => {}),
      { fireImmediately: true },
    );
  }

  private keptOf(member: number | undefined): Item[] {
    return JSON.parse(preferences.text(`${this.name}_${member}`) ?? '[]');
  }

  /** Keeps the item on the phone and sends it. Throws when it could not be sent now: it then waits for `send`. */
  add(item: Item): Promise<void> {
    this.store(me(), [...this.keptOf(me()), item]);
    return this.send();
  }

  private store(member: number | undefined, items: Item[]) {
    if (items.length) preferences.set(`${this.name}_${member}`, JSON.stringify(items));
    else preferences.remove(`${this.name}_${member}`);
    if (member === me()) this.waiting = items;
  }

  async send(): Promise<void> {
    if (!this.waiting.length) return;
    this.underWay ??= this.sendAll().finally(() => (this.underWay = undefined));
    await this.underWay;
  }

  private async sendAll() {
    for (let next = this.waiting[0]; next; next = this.waiting[0]) {
      const { key } = next;
      const member = me();
      await this.post(next);
      this.store(
        member,
        this.keptOf(member).filter((each) => each.key !== key),
      );
    }
  }
}

/** Phones' clocks differ, so the server is told how many seconds ago something was. */
export const secondsAgo = (moment: number): number => Math.max(0, Math.round((Date.now() - moment) / 1000));
