import { type Json, toIntOrZero, toObject, toObjects, toText } from '../../../common/json';
import { formatThousands } from '../../../common/money';
import type { BucketCounts } from '../../../common/prospects/buckets';
import { legText } from './legReport.texts';

const noStats = {
  members: 0,
  ibo: 0,
  trainee: 0,
  leader: 0,
  /** Who counts in averages: newcomers have days to begin. */
  rated: 0,
  rated_ibo: 0,
  prospects: 0,
  called_total: 0,
  /** Out of a hundred prospects. */
  call_rate: 0,
  joined: 0,
  /** Reports of the last seven days, who of the rated sent any, and how many of a hundred that are. */
  reports_7d: 0,
  reporters_7d: 0,
  report_rate: 0,
  appointments_today: 0,
  uncalled_over_3d: 0,
  overdue_followups: 0,
};

/** The figures of a member, a leg or all of a network. */
export type TeamStats = typeof noStats & { by_status: BucketCounts };

/** Who they are, by role; leaders only where there are some. */
export const rolesText = ({ ibo, trainee, leader }: Pick<TeamStats, 'ibo' | 'trainee' | 'leader'>): string =>
  [
    legText('people', { ibo: formatThousands(ibo), trainees: formatThousands(trainee) }),
    leader > 0 && legText('leaders', { n: formatThousands(leader) }),
  ]
    .filter(Boolean)
    .join(' · ');

export function readStats(value: unknown): TeamStats {
  const json = toObject(value);
  const figures = Object.fromEntries(Object.keys(noStats).map((key) => [key, toIntOrZero(json[key])]));
  return { ...(figures as typeof noStats), by_status: toObject(json.by_status) };
}

/** A member as leaders' reports list them. */
export interface ReportedMember {
  user_id: number;
  sponsor_id: number;
  full_name: string;
  phone: string;
  photo: string;
  role: string;
  status: string;
  /** The caller's leg in which the member stands. */
  leg: number;
  /** 1 for who stands directly below the caller. */
  depth: number;
  sponsor_name: string;
  last_report: string;
  /** Why to call today, as in the members' dashboard. */
  call_for: string;
  /** Days without a report; a newcomer's begin with the first day. */
  silentDays: number;
  stats: TeamStats;
}

export const readMember = (json: Json): ReportedMember => ({
  user_id: toIntOrZero(json.user_id),
  sponsor_id: toIntOrZero(json.sponsor_user_id),
  full_name: toText(json.full_name),
  phone: toText(json.phone).trim(),
  photo: toText(json.profile_photo),
  role: toText(json.role),
  status: 'active',
  leg: toIntOrZero(json.leg),
  depth: toIntOrZero(json.depth),
  sponsor_name: toText(json.sponsor_name),
  last_report: toText(json.last_report),
  call_for: toText(json.call_for),
  silentDays: toIntOrZero(json.silent_days),
  stats: readStats(json.stats),
});

/** Who is to be called today: the first of them, and how many there are; if nobody, who lets most prospects wait. */
export interface CallsDue {
  people: ReportedMember[];
  total: number;
}
export const readCallsDue = ({ to_call, to_call_total }: Json): CallsDue => ({
  people: toObjects(to_call).map(readMember),
  total: toIntOrZero(to_call_total),
});
