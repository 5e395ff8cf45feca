/*
 * Loads the groups of records that share a phone number, remembers which record of each is to
 * stay, and merges the others into it. A merged group leaves the list, and the page closes itself
 * after the last one.
 */
import { type Json, toObjects, toText } from '../../../common/json';
import { apiGet } from '../../core/api';
import { Loading, Saving } from '../../core/loading';
import type { Page } from '../../core/page';
import { fetchProspects, firstIntOf, mergeProspects } from '../prospects';

/** Records of one number; the one with the longest history comes first. */
interface Group {
  key: string;
  phone: string;
  items: Json[];
}
/**
 * 0 stands for "no id", which mergeDuplicates refuses as the keeper and leaves out of the others.
 */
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

  start(): Promise<boolean> {
    return this.loading.run(
      () => apiGet('/v1/prospect/duplicates.php'),
      (answer) => {
        const groups = toObjects(answer.mine).map((group) => ({
          key: toText(group.key),
          phone: toText(group.phone),
          items: toObjects(group.items),
        }));
        // A record alone has nothing to be merged with.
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
    // Nothing is sent without a keeper and at least one other record.
    if (!keep || !others.length) return false;
    if (await this.merging.run(() => mergeProspects(keep, others)))
      this.groups = this.groups.filter(({ key }) => key !== group.key);
    else if (!(await this.isMergedElsewhere(group))) return false;
    if (!this.groups.length) this.page.props.close();
    return true;
  }

  /** Another phone may have been quicker; what stands there now is read anew. */
  private async isMergedElsewhere({ key }: Group): Promise<boolean> {
    // Only a 404 suggests that the records are already gone. If the reload fails too, the groups
    // prove nothing and the error stays.
    if (this.merging.status !== 404 || !(await this.start())) return false;
    await fetchProspects();
    // Still listed, so the merge really failed.
    if (this.groups.some((group) => group.key === key)) return false;
    this.merging.error = '';
    return true;
  }
}
