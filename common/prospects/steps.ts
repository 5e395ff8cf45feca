import type { Outcome } from './contactWords';
import type { Status } from './words';

/** How far along a prospect of each status is. */
const steps: Record<Status, number> = {
  hold: 0,
  not_joined: 0,
  new: 0,
  no_answer: 1,
  contacted: 2,
  called: 2,
  invited: 3,
  'follow-up': 3,
  progress: 4,
  presented: 4,
  nbo: 5,
  hp: 6,
  registered: 7,
  joined: 8,
  activated: 8,
  customer: 8,
  ibo: 8,
};

/** Of two statuses, the one that leads; the first, where they are as far. */
export const statusFurther = (one: Status, other: Status): Status => (steps[other] > steps[one] ? other : one);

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
  return next === 'not_joined' ? next : statusFurther(status, next);
}
