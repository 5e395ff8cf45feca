import { type Json, toIntOrZero, toText } from '../../../common/json';
import { textIncludes } from '../../../common/letters';
import { phoneIncludes } from '../../../common/phones';

/** One person of the member's whole network, as the members' dashboard lists it. */
export interface TeamMember {
  user_id: string;
  full_name: string;
  phone: string;
  photo: string;
  /** In small letters, as the status. */
  role: string;
  status: string;
  level_name: string;
  /** 1 to 4 for the legs A to D, 5 for the trainee hub. */
  leg_number: number;
  /** The day of the last daily report; empty when there was none. */
  last_report: string;
  /** Why to call today: no 'report' for days, no 'work' for a week. Empty when all is well. */
  call_for: string;
  ibo: number;
  trainees: number;
  team_prospects: number;
  team_sales: number;
  personal_reports: number;
  personal_performance: number;
  personal_prospects: number;
}

export const parseTeamMember = (json: Json): TeamMember => ({
  user_id: toText(json.user_id),
  full_name: toText(json.full_name).trim(),
  phone: toText(json.phone),
  photo: toText(json.profile_photo),
  role: toText(json.role).toLowerCase(),
  status: toText(json.status).toLowerCase(),
  level_name: toText(json.level_name),
  leg_number: toIntOrZero(json.leg_number),
  last_report: toText(json.last_report),
  call_for: toText(json.call_for),
  ibo: toIntOrZero(json.ibo),
  trainees: toIntOrZero(json.trainees),
  team_prospects: toIntOrZero(json.team_prospects),
  team_sales: toIntOrZero(json.team_sales),
  personal_reports: toIntOrZero(json.personal_reports),
  personal_performance: toIntOrZero(json.personal_performance),
  personal_prospects: toIntOrZero(json.personal_prospects),
});

/** Everybody active, those to call today, a role, or a leg; and who is not active. */
export type MemberChip = 'all' | 'call' | 'ibo' | 'trainee' | 'leader' | 'inactive' | 1 | 2 | 3 | 4;

const isUnder = (chip: MemberChip, { role, status, leg_number, call_for }: TeamMember): boolean => {
  if (chip === 'inactive' || status !== 'active') return chip === 'inactive' && status !== 'active';
  if (chip === 'call') return call_for !== '';
  return chip === 'all' || chip === role || chip === leg_number;
};

/** Who stands under a chip and fits what was typed: a name, an id or a phone. Among all, those not active are found, too. */
export function filterMembers(members: TeamMember[], chip: MemberChip, search: string): TeamMember[] {
  const query = search.trim();
  return members.filter(
    (member) =>
      (isUnder(chip, member) || (chip === 'all' && query)) &&
      (textIncludes(member.full_name, query) || member.user_id === query || phoneIncludes(member.phone, search)),
  );
}
