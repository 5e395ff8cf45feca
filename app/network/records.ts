import { apiGet } from '../core/api';
import { type Json, toDate, toIntOrZero, toObjects, toText } from '../core/json';

/** How a leg looks to its owner: legs 1 to 4, and the trainee hub as number 5. */
export interface LegConfig {
  name: string;
  /** "#" and six digits. */
  color: string;
  photo: string;
}

interface MembersQuery {
  role?: 'all' | 'trainee';
  status?: 'all' | 'active';
  legId?: number;
  includeDownline?: boolean;
}

export async function fetchNetworkMembers({
  role = 'all',
  status = 'all',
  legId = 0,
  includeDownline,
}: MembersQuery): Promise<Json[]> {
  const answer = await apiGet('/v1/network/members.php', {
    role,
    status,
    leg_id: legId > 0 ? legId : undefined,
    include_downline: includeDownline ? 1 : undefined,
  });
  return toObjects(answer.data);
}

export const fetchMemberReports = async (days: number): Promise<Json[]> =>
  toObjects((await apiGet('/v1/network/member_reports.php', { days })).data);

/** The settings that the server has, by leg number; what it leaves out keeps its look in `known`. */
export async function fetchLegConfigs(known: Record<number, LegConfig>): Promise<Record<number, LegConfig>> {
  const found: Record<number, LegConfig> = {};
  for (const item of toObjects((await apiGet('/v1/legs/get.php')).data)) {
    const number = toIntOrZero(item.leg_number ?? item.leg_id ?? item.id);
    const before = known[number];
    if (!before) continue;
    const color = toText(item.color);
    found[number] = {
      name: toText(item.team_name ?? item.name ?? item.leg_name) || before.name,
      color: /^#[0-9a-f]{6}$/i.test(color) ? color : before.color,
      photo: toText(item.photo_full_url ?? item.photo_url ?? item.image_url) || before.photo,
    };
  }
  return found;
}

/** One member of the network, as the home and the leg reports read it. */
export interface MemberRow {
  user_id: number;
  name: string;
  /** 1 to 4; 0 for those who sit in no leg. */
  leg: number;
  type: 'IBO' | 'Trainee';
  performance: number;
  prospects: number;
  sales: number;
  rank: string;
  direct: boolean;
  sub_members: number;
  ibo: number;
  trainees: number;
  sponsor_id: string;
  phone: string;
  joinedAt: Date;
}

export function toMemberRow(item: Json): MemberRow {
  const letter = toText(item.leg_char).toUpperCase();
  const isIbo = toText(item.role ?? 'ibo').toLowerCase() === 'ibo';
  const below = toIntOrZero(item.sub_members);
  return {
    user_id: toIntOrZero(item.user_id),
    name: toText(item.full_name),
    leg: letter ? Math.max(1, 'ABCD'.indexOf(letter) + 1) : 0,
    type: isIbo ? 'IBO' : 'Trainee',
    performance: toIntOrZero(item.performance),
    prospects: toIntOrZero(item.prospects),
    sales: toIntOrZero(item.sales),
    rank: toText(item.level_name ?? 'Member').replace('member', 'Member'),
    direct: below >= 1,
    sub_members: below,
    ibo: toIntOrZero(item.ibo ?? (isIbo ? 1 : 0)),
    trainees: toIntOrZero(item.trainees ?? (isIbo ? 0 : 1)),
    sponsor_id: toText(item.sponsor_id ?? item.upline_id ?? item.parent_id),
    phone: toText(item.phone),
    joinedAt: toDate(item.joined_at ?? item.created_at) ?? new Date(),
  };
}
