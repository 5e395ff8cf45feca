import { type Json, toObjects, toText } from '../../../common/json';
import { apiGet } from '../../core/api';
import { Loading, Saving } from '../../core/loading';
import type { Page } from '../../core/page';
import { firstIntOf, mergeProspects } from '../prospects';

/** Records of one number; the one with the longest history comes first. */
interface Group {
  key: string;
  phone: string;
  items: Json[];
}
const idOf = (item: Json | undefined): number => (item && firstIntOf(item, ['id'])) ?? 0;

export class MergeSheetState {
  static readonly replaced = ['groups'] as const;
  groups: Group[] = [];
  /** By a group's key, the record that stays; the first one unless the member chooses another. */
  keepChoice: Record<string, number> = {};
  readonly loading: Loading;
  readonly merging = new Saving();

  constructor(readonly page: Page<{ close: () => void }>) {
    this.loading = new Loading(page);
  }

  async start(): Promise<void> {
    await this.loading.run(
      () => apiGet('/v1/prospect/duplicates.php'),
      (answer) => {
        const groups = toObjects(answer.mine).map((group) => ({
          key: toText(group.key),
          phone: toText(group.phone),
          items: toObjects(group.items),
        }));
        this.groups = groups.filter(({ items }) => items.length > 1);
      },
    );
  }

  keptOf({ key, items }: Group): number {
    return this.keepChoice[key] ?? idOf(items[0]);
  }

  async mergeDuplicates(group: Group): Promise<boolean> {
    const keep = this.keptOf(group);
    const others = group.items.map(idOf).filter((id) => id > 0 && id !== keep);
    if (!keep || !others.length || !(await this.merging.run(() => mergeProspects(keep, others)))) return false;
    this.groups = this.groups.filter(({ key }) => key !== group.key);
    if (!this.groups.length) this.page.props.close();
    return true;
  }
}
