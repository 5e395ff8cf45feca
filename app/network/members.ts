import { phoneIncludes } from '../core/phones';

/** One person of the member's whole network, as the members' dashboard lists it. */
export interface TeamMember {
  user_id: string;
  full_name: string;
  phone: string;
  /** In small letters. */
  role: string;
  /** 1 to 4 for the legs A to D. */
  leg_number: number;
}

export const iboMembersOf = <Member extends TeamMember>(members: Member[]): Member[] =>
  members.filter((member) => member.role === 'ibo');
export const traineeMembersOf = <Member extends TeamMember>(members: Member[]): Member[] =>
  members.filter((member) => member.role === 'trainee');

export type MemberChip = 'IBOs' | 'A' | 'B' | 'C' | 'D' | 'Trainees';

/** Who stands under a chip, the legs' being for IBOs only, and fits what was typed: a name, an id or a phone. */
export function filterMembers<Member extends TeamMember>(
  members: Member[],
  chip: MemberChip,
  search: string,
): Member[] {
  const ofChip = chip === 'Trainees' ? traineeMembersOf(members) : iboMembersOf(members);
  const leg = 'ABCD'.indexOf(chip) + 1;
  const query = search.trim().toLowerCase();
  return ofChip.filter(
    ({ leg_number, full_name, user_id, phone }) =>
      (!leg || leg_number === leg) &&
      (full_name.toLowerCase().includes(query) ||
        user_id.toLowerCase().includes(query) ||
        phoneIncludes(phone, search)),
  );
}
