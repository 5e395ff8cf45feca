import { toDate } from '../../app/core/json';
import type { Outcome, Status } from '../../app/prospects/words';
import type { Row } from '../core/database';
import { sql } from '../core/sql';

/** How far along a prospect of this status is, and what that alone adds to the lead score. */
const stages: Record<Status, { step: number; score: number }> = {
  hold: { step: 0, score: 10 },
  not_joined: { step: 0, score: 0 },
  new: { step: 0, score: 20 },
  no_answer: { step: 1, score: 15 },
  contacted: { step: 2, score: 35 },
  called: { step: 2, score: 35 },
  invited: { step: 3, score: 45 },
  'follow-up': { step: 3, score: 45 },
  progress: { step: 4, score: 55 },
  presented: { step: 4, score: 60 },
  nbo: { step: 5, score: 65 },
  hp: { step: 6, score: 75 },
  registered: { step: 7, score: 85 },
  joined: { step: 8, score: 100 },
  activated: { step: 8, score: 100 },
  customer: { step: 8, score: 100 },
  ibo: { step: 8, score: 100 },
};

/** Joined, or does not want to: appointments from before that are over. */
export const closedStatuses = ['joined', 'activated', 'customer', 'ibo', 'not_joined'];

/** True while the current appointment still has to be kept; the SQL says the same of a prospect `p`. */
export const isOpen = ({ next_at, done_from, status }: Row): boolean => next_at && !done_from && status !== 'hold';
export const openAppointment = sql`(p.next_at is not null and p.done_from is null and p.status <> 'hold')`;

/** The server's word for a status, also for the words that the app shows for it; nothing for any other. */
export function statusOf(word: string | undefined): Status | undefined {
  const text = word?.toLowerCase() ?? '';
  if (text === 'converted') return 'joined';
  if (text === 'rejected') return 'not_joined';
  return Object.hasOwn(stages, text) ? (text as Status) : undefined;
}

const outcomeStatus: Record<Outcome, Status> = {
  answered: 'called',
  busy: 'called',
  callback: 'called',
  msg_sent: 'called',
  replied: 'called',
  no_answer: 'no_answer',
  seen_no_reply: 'no_answer',
  appointment: 'progress',
  presented: 'progress',
  thinking: 'progress',
  not_interested: 'not_joined',
  joined: 'joined',
};

/** An outcome takes a prospect forward and never back: who has registered stays so when a call is not answered. */
export function statusAfter(outcome: Outcome, status: Status): Status {
  const next = outcomeStatus[outcome];
  return next === 'not_joined' || stages[next].step > stages[status].step ? next : status;
}

/** Of two records of one person, the status that leads. */
export const statusFurther = (one: Status, other: Status): Status =>
  stages[other].step > stages[one].step ? other : one;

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
  return Math.max(0, Math.min(100, score));
}

/** Set by hand, or by the lead score; closed prospects have none. */
export function heatOf(prospect: Row, now = Date.now()): 'hot' | 'warm' | 'cold' | null {
  if (prospect.heat) return prospect.heat;
  if (closedStatuses.includes(prospect.status)) return null;
  const score = leadScore(prospect, now);
  return score >= 70 ? 'hot' : score >= 40 ? 'warm' : 'cold';
}
