import { toIntOrZero } from '../../../common/json';
import { PeopleList } from '../../core/PeopleList';
import type { Page } from '../../core/page';
import { filterMembers, type MemberChip, parseTeamMember, type TeamMember } from './members';

const chips: readonly MemberChip[] = ['all', 'call', 1, 2, 3, 4, 'ibo', 'trainee', 'leader', 'inactive'];

export class NetworkMembersScreenState {
  filter: MemberChip;
  search = '';
  readonly list: PeopleList<TeamMember>;

  constructor(readonly page: Page<{ filter?: MemberChip }>) {
    this.filter = page.props.filter ?? 'all';
    this.list = new PeopleList(page, '/v1/network/members.php?list=1', parseTeamMember);
  }

  start() {
    return this.list.follow();
  }

  loadNetworkMembers() {
    return this.list.load();
  }

  get shownMembers(): TeamMember[] {
    return filterMembers(this.list.people, this.filter, this.search);
  }

  /** Few have leaders below them, or people who are not active. */
  get chips(): MemberChip[] {
    return chips.filter((chip) => (chip !== 'leader' && chip !== 'inactive') || this.countOf(chip));
  }

  /** As the home counts them: the active ones. */
  countOf(chip: MemberChip): number {
    const { summary } = this.list;
    const keys = {
      ...{ all: 'members', call: 'to_call', ibo: 'ibo', trainee: 'trainees', leader: 'leaders', inactive: 'inactive' },
    };
    return toIntOrZero(typeof chip === 'number' ? summary.legs?.[chip] : summary[keys[chip]]);
  }
}
