import { toDate } from '../../common/clock';
import { type Bucket, prospectBuckets } from '../../common/prospects/buckets';
import { statusFurther } from '../../common/prospects/steps';
import type { Status } from '../../common/prospects/words';
import type { Row } from '../core/database';
import { startOf, today } from '../core/days';
import { type Sql, sql } from '../core/sql';

/** What a status alone adds to the lead score, and in which group leaders' reports count it. */
const stages: Record<Status, { score: number; bucket: Bucket }> = {
  hold: { score: 10, bucket: 'hold' },
  not_joined: { score: 0, bucket: 'rejected' },
  new: { score: 20, bucket: 'new' },
  no_answer: { score: 15, bucket: 'no_answer' },
  contacted: { score: 35, bucket: 'called' },
  called: { score: 35, bucket: 'called' },
  invited: { score: 45, bucket: 'called' },
  'follow-up': { score: 45, bucket: 'progress' },
  progress: { score: 55, bucket: 'progress' },
  presented: { score: 60, bucket: 'progress' },
  nbo: { score: 65, bucket: 'progress' },
  hp: { score: 75, bucket: 'progress' },
  registered: { score: 85, bucket: 'progress' },
  joined: { score: 100, bucket: 'joined' },
  activated: { score: 100, bucket: 'joined' },
  customer: { score: 100, bucket: 'joined' },
  ibo: { score: 100, bucket: 'joined' },
};

/** Joined, or does not want to: appointments from before that are over. */
export const closedStatuses = ['joined', 'activated', 'customer', 'ibo', 'not_joined'];

/** True while the current appointment still has to be kept; the SQL says the same of a prospect `p`. */
export const isOpen = ({ next_at, done_from, status }: Row): boolean => next_at && !done_from && status !== 'hold';
export const openAppointment = sql`(p.next_at is not null and p.done_from is null and p.status <> 'hold')`;

/** For the member's own lists: an open appointment that has passed, and one that is still to come today. */
export const isOverdue = sql`(${openAppointment} and p.next_at < now())`;
// The day's end stands in a query of its own, which is worked out once and not for each prospect.
export const isDueToday = sql`(${openAppointment} and p.next_at >= now() and p.next_at < (select ${startOf(sql`${today} + 1`)}))`;

/** True for who is not to be contacted, in all their records: one number may stand in several. */
export const isSilent = sql`(p.no_contact or length(p.phone_key) = 9 and exists (
  select from prospects o where o.owner_id = p.owner_id and o.phone_key = p.phone_key and o.no_contact))`;

/** For leaders' reports, where today's appointments stay today's until midnight: one missed before, and one of today. */
export const isMissed = sql`(${openAppointment} and p.next_at < (select ${startOf(today)}) and not ${isSilent})`;
export const isOfToday = sql`(${openAppointment} and p.next_at >= (select ${startOf(today)})
  and p.next_at < (select ${startOf(sql`${today} + 1`)}) and not ${isSilent})`;

/**
 * Nobody has called or written yet, nor learnt anything in another way. How far a prospect came by watching or buying on
 * a member's page (`reached`) says nothing about that.
 */
export const isUncalled = sql`
  (p.contact_count = 0 and (p.status = 'new' or p.status = p.reached and p.done_from is null))`;
/** The same for three days or more. */
export const isForgotten = sql`(${isUncalled} and p.created_at <= now() - interval '3 days' and not ${isSilent})`;

/**
 * The group in which leaders' reports count a prospect, read together with `isUncalled as uncalled`: a new one who was
 * called is no longer among the uncalled.
 */
export const bucketOf = ({ status, uncalled }: Row): Bucket =>
  uncalled ? 'new' : status === 'new' ? 'called' : stages[status as Status].bucket;

/** SQL that says the same of a prospect `p`. */
export function isInBucket(bucket: Bucket): Sql {
  const statuses = Object.entries(stages).flatMap(([status, stage]) => (stage.bucket === bucket ? status : []));
  if (bucket === 'new') return isUncalled;
  if (bucket === 'called') statuses.push('new');
  return sql`(p.status = any(${statuses}::text[]) and not ${isUncalled})`;
}

/** SQL for the figures of the prospects `p` that leaders' reports count together: by group, and what waits for somebody. */
export const prospectCounts = sql`
  count(*)::int as prospects,
  json_build_object(${prospectBuckets.reduce(
    (all, bucket, place) =>
      sql`${all}${place ? sql`,` : sql``} ${bucket}::text, count(*) filter (where ${isInBucket(bucket)})`,
    sql``,
  )}) as by_status,
  count(*) filter (where ${isOfToday})::int as appointments_today,
  count(*) filter (where ${isForgotten})::int as uncalled_over_3d,
  count(*) filter (where ${isMissed})::int as overdue_followups`;

/** The server's word for a status, also for the words that the app shows for it; nothing for any other. */
export function statusOf(word: string | undefined): Status | undefined {
  const text = word?.toLowerCase() ?? '';
  if (text === 'converted') return 'joined';
  if (text === 'rejected') return 'not_joined';
  return Object.hasOwn(stages, text) ? (text as Status) : undefined;
}

const statusWhenTicked = (status: Status): Status =>
  closedStatuses.includes(status) ? status : statusFurther(status, 'contacted');

/** A tick in the agenda: the appointment was kept. It takes a prospect forward and never back. */
export const tickedOff = ({ status, done_from }: Row): Row => ({
  status: statusWhenTicked(status),
  done_from: done_from ?? status,
});
/** The tick taken back: the status is the one from before, unless something else has changed it since. */
export const tickedOn = ({ status, done_from }: Row): Row => ({
  status: done_from && status === statusWhenTicked(done_from) ? done_from : status,
  done_from: null,
});

/** They have paid for something on a member's page. Nobody has registered them by that. */
export const hasBought = ({ presentation }: Row): boolean => presentation?.paid === true;

const days = (from: unknown, to: number) => (to - (toDate(from)?.getTime() ?? 0)) / 86_400_000;

/** 0 to 100: how far along the prospect is, how fresh the contact, what is planned and what is known. */
export function leadScore(prospect: Row, now = Date.now()): number {
  const status = prospect.status as Status;
  if (closedStatuses.includes(status)) return stages[status].score;
  let score = stages[status].score;
  if (prospect.next_at && days(prospect.next_at, now) < 0) score += 15;
  if (prospect.last_contact_at) {
    const age = days(prospect.last_contact_at, now);
    score += age <= 3 ? 10 : age <= 14 ? 5 : age > 45 ? -15 : 0;
  }
  for (const known of [prospect.dream, prospect.challenge, prospect.need, prospect.want]) if (known) score += 2;
  score += Math.round((Number(prospect.presentation?.progress) || 0) * 0.15);
  if (hasBought(prospect) || prospect.presentation?.decision === 'buy') score += 15;
  return Math.max(0, Math.min(100, score));
}

/** Set by hand, or by the lead score; closed prospects have none. */
export function heatOf(prospect: Row, now = Date.now()): 'hot' | 'warm' | 'cold' | null {
  if (prospect.heat) return prospect.heat;
  if (closedStatuses.includes(prospect.status)) return null;
  const score = leadScore(prospect, now);
  return score >= 70 ? 'hot' : score >= 40 ? 'warm' : 'cold';
}
