import { type Json, toObjects, toText } from '../../core/json';
import { Saving } from '../../core/loading';
import type { Page } from '../../core/page';
import { firstIntOf, mergeProspects } from '../records';
import type { ProspectsScreenState } from './ProspectsScreen.state';

const idOf = (item: Json): number => firstIntOf(item, ['id']) ?? 0;

export class MergeSheetState {
  /** By a group's key, the record that stays; the first one unless the member chooses another. */
  keepChoice: Record<string, number> = {};
  readonly merging = new Saving();

  constructor(readonly page: Page<{ list: ProspectsScreenState; close: () => void }>) {}

  get groups(): { key: string; phone: string; items: Json[] }[] {
    return this.page.props.list.duplicateGroups
      .map((group) => ({ key: toText(group.key), phone: toText(group.phone), items: toObjects(group.items) }))
      .filter(({ items }) => items.length > 1);
  }

  keptOf(key: string): number {
    return this.keepChoice[key] ?? idOf(this.groups.find((group) => group.key === key)?.items[0] ?? {});
  }

  async mergeDuplicates(key: string): Promise<boolean> {
    const { list, close } = this.page.props;
    const keep = this.keptOf(key);
    const others = (this.groups.find((group) => group.key === key)?.items ?? [])
      .map(idOf)
      .filter((id) => id > 0 && id !== keep);
    if (!keep || !others.length) return false;
    const merged = await this.merging.run(() => mergeProspects(keep, others));
    if (!merged) return false;
    list.duplicateGroups = list.duplicateGroups.filter((group) => toText(group.key) !== key);
    if (!this.groups.length) close();
    void list.reloadProspects();
    return true;
  }
}
