import { makeAutoObservable, observableRef } from 'mobx';
import { textIncludes } from '../../common/letters';
import { Kept } from '../core/Kept';
import { Loading } from '../core/loading';
import type { Page } from '../core/page';
import { onTyped } from '../core/typing';
import type { ChatMember } from './chatRecords';
import { fetchMembers } from './messengerApi';

/** From here on the server may have left some out. */
const many = 1000;
const lists = new Kept<{ members: ChatMember[]; readAt: number }>('people');
const keep = (members: ChatMember[]) => lists.keep({ members, readAt: Date.now() });

/** A team of this size is read anew every hour, a larger one once a day. */
const few = 100;
const hour = 3_600_000;
/** Once they are on the phone, a chat can be begun without a network. */
export async function fetchPeopleAhead(): Promise<void> {
  const { members, readAt } = lists.atOnce() ?? (await lists.stored()) ?? { members: [], readAt: 0 };
  if (Date.now() - readAt > (members.length < few ? hour : 24 * hour))
    await lists.fetch(async () => ({ members: await fetchMembers(), readAt: Date.now() }));
}
export async function fetchFirstPeople(): Promise<void> {
  if (!(await lists.stored())) await fetchPeopleAhead();
}

/** Everybody to whom the member may write, searched while they type. */
export class People {
  members: ChatMember[] = [];
  text = '';
  readonly loading: Loading;

  constructor(page: Page<any, any>) {
    this.loading = new Loading(page);
    makeAutoObservable(this, { members: observableRef, loading: false }, { autoBind: true });
    onTyped(page, () => this.sought, this.findMore, 300);
  }

  async start(): Promise<void> {
    const loaded = this.loading.run(fetchMembers, (members) => {
      this.members = members;
      void keep(members);
    });
    const last = lists.atOnce() ?? (await lists.stored());
    if (last && !this.loading.done) {
      this.members = last.members;
      this.loading.done = true;
    }
    await loaded;
  }

  private get sought(): string {
    return this.text.trim();
  }
  /** In a very large team the list ends somewhere. */
  async findMore(): Promise<void> {
    if (!this.sought || this.members.length < many) return;
    const found = await fetchMembers(this.sought).catch(() => []);
    const known = new Set(this.members.map(({ id }) => id));
    this.members = [...this.members, ...found.filter(({ id }) => !known.has(id))];
  }

  get shown(): ChatMember[] {
    return this.members.filter(({ name }) => textIncludes(name, this.sought));
  }
}
