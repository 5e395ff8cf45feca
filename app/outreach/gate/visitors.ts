/*
 * Turns the server's visitors into typed objects and derives from them what the member sees:
 * stage, filters, hint, colours, dates and ready messages. The raw answer goes through
 * `parseGateVisitor` once, and the other functions rely on its defaults, such as empty texts and
 * `none` for no payment. A few small predicates on joining, refusing and follow-ups carry the
 * rules that stage, hint, filters and messages share, so a change to one of them shows in all of
 * these. Stages and filters have a counterpart on the server and must change together with it.
 */
import { dayOf, toDate } from '../../../common/clock';
import { formatClockTime, shortMonthDay, timeInWords, timeText } from '../../../common/dates';
import { type Json, type JsonOf, toIntOrZero, toNumber, toText } from '../../../common/json';
import { formatEtb } from '../../../common/money';
import { firstName } from '../../../common/names';
import type { ListedVisitor } from '../../../common/outreach/visitor';
import { languages } from '../../../common/words';
import { apiPost } from '../../core/api';
import { formatShortDate, formatShortDateTime } from '../../core/dates';
import { appLanguage } from '../../core/language';
import { relativeTimeText } from '../../core/relativeTimes';
import { today } from '../../core/today';
import { gateLink } from '../links';
import { gateText as text } from './gate.texts';

/** Somebody who came in through a member's presentation link. */
export type GateVisitor = ReturnType<typeof parseGateVisitor>;

/**
 * The visitor type is inferred from this object, and `satisfies` makes the compiler refuse it when
 * a field of `ListedVisitor` is left out. Flags are true only for a literal `true`. A completed
 * visitor has 100 percent, whatever number was sent.
 */
export const parseGateVisitor = (visitor: JsonOf<ListedVisitor>) =>
  ({
    id: toIntOrZero(visitor.id),
    prospect_id: toIntOrZero(visitor.prospect_id),
    full_name: toText(visitor.full_name),
    phone: toText(visitor.phone),
    email: toText(visitor.email),
    address: toText(visitor.address),
    lang: toText(visitor.lang) || 'am',
    path: toText(visitor.path),
    progress_percent: visitor.completed === true ? 100 : toIntOrZero(visitor.progress_percent),
    current_step_label: toText(visitor.current_step_label),
    videos_watched: toIntOrZero(visitor.videos_watched),
    completed: visitor.completed === true,
    visits: toIntOrZero(visitor.visits),
    status: toText(visitor.status) || 'new',
    training_title: toText(visitor.training_title),
    package_title: toText(visitor.package_title),
    decision: toText(visitor.decision),
    appointment_at: toDate(visitor.appointment_at),
    pay_status: toText(visitor.pay_status) || 'none',
    pay_amount: toNumber(visitor.pay_amount),
    price: toNumber(visitor.price),
    can_undo: visitor.can_undo === true,
    order_id: toIntOrZero(visitor.order_id),
    pay_ref: toText(visitor.pay_ref),
    has_receipt: visitor.has_receipt === true,
    paid_at: toDate(visitor.paid_at),
    next_followup: toDate(visitor.next_followup),
    notes: toText(visitor.notes),
    question: toText(visitor.question),
    last_seen: toDate(visitor.last_seen),
    created_at: toDate(visitor.created_at),
    inviter_name: toText(visitor.inviter_name),
    inviter_handle: toText(visitor.inviter_handle),
    is_mine: visitor.is_mine === true,
  }) satisfies Record<keyof ListedVisitor, unknown>;

export const gateEndpoint = '/v1/presentation/gate.php';
/**
 * The action goes both into the address and into the body.
 */
export const postToGate = (
  action: 'status' | 'answered' | 'pay_confirm' | 'pay_undo' | 'visitor_delete',
  values: Json,
) =>
  // Late, it would take back a newer confirmation.
  apiPost(`${gateEndpoint}?action=${action}`, { action, ...values }, { passing: action === 'pay_undo' });

/** The member's own plan goes before the visitor's wish. */
export const followupOf = ({ next_followup, appointment_at }: GateVisitor): Date | undefined =>
  next_followup ?? appointment_at;

/** They have joined, or do not want to. */
const isDecided = ({ status }: GateVisitor): boolean => status === 'joined' || status === 'not_interested';
/**
 * A payment counts as joining even when the status still says something else. `isDecided` looks at
 * the status alone, so a visitor who paid with the status `new` has joined but is not decided, and
 * is still asked to finish the presentation.
 */
const hasJoined = ({ pay_status, status }: GateVisitor): boolean => pay_status === 'paid' || status === 'joined';
const isToBeWon = (visitor: GateVisitor): boolean => !hasJoined(visitor) && !isDecided(visitor);

/**
 * Somebody who refused can still have a follow-up; only joining ends it.
 */
export const hasFollowup = (visitor: GateVisitor): boolean => !hasJoined(visitor) && !!followupOf(visitor);

/** Today, or since before. */
export function isFollowupDue(visitor: GateVisitor): boolean {
  // Compares days, so a follow-up for this evening is due from the morning on. Only the date that
  // `followupOf` picks counts: a plan for next week hides an appointment that has passed.
  const date = followupOf(visitor);
  return !!date && dayOf(date) <= today();
}

/**
 * Wanting to buy counts only while they are to be won: with the status `not_interested`, an
 * earlier `buy` no longer matters.
 */
export const isReadyToBuy = (visitor: GateVisitor): boolean =>
  isToBeWon(visitor) && (visitor.decision === 'buy' || visitor.pay_status === 'pending');

/** Where they stand in the funnel, in which the server sends them: those who need the member most come first. */
export function visitorStage(visitor: GateVisitor): number {
  // The first rule that fits decides, so the order of the lines is the ranking. A visitor who
  // decided to buy and has a follow-up in two days is at 2, not 5; with the follow-up today it is
  // 1. Somebody who paid but did not finish is at 4, before the stage 7 of those who joined.
  const { pay_status, completed, decision, question } = visitor;
  if (pay_status === 'pending' || question) return 0;
  if (hasFollowup(visitor) && isFollowupDue(visitor)) return 1;
  if (isReadyToBuy(visitor)) return 2;
  if (completed && isToBeWon(visitor) && !decision) return 3;
  if (!completed && !isDecided(visitor)) return 4;
  // What is due has returned 1 above, so only dates ahead get here, such as that of a visitor who
  // finished and decided `later`. Without a date the same visitor falls through to 6.
  if (hasFollowup(visitor)) return 5;
  return hasJoined(visitor) ? 7 : 6;
}

/** The server has the same, and chooses from very many. */
export const gateFilters = {
  // The keys are the names by which a filter is chosen, and `GateFilter` is made from them.
  // Filters may overlap, except that `done` and `stopped` split all visitors between them.
  all: () => true,
  asks: ({ question }) => question !== '',
  pending: ({ pay_status }) => pay_status === 'pending',
  appt: hasFollowup,
  ready: isReadyToBuy,
  done: ({ completed }) => completed,
  stopped: ({ completed }) => !completed,
  // Narrower than `hasJoined`: a visitor with the status `joined` but no payment is not among
  // these, though their hint is of the kind `paid`.
  paid: ({ pay_status }) => pay_status === 'paid',
} satisfies Record<string, (visitor: GateVisitor) => boolean>;
export type GateFilter = keyof typeof gateFilters;

export const visitorPathLabel = ({ path }: GateVisitor): string =>
  path === 'personal' || path === 'business' || path === 'both' ? text(path) : '—';

/** What they want to buy. */
export const visitorChoiceText = ({ training_title, package_title }: GateVisitor): string =>
  [training_title, package_title].filter(Boolean).join(' + ');

/** "Mar 5 · 7:05 PM", of another year "Mar 5, 2026 · 7:05 PM". */
export function visitorDateText(date: Date | undefined): string {
  // The dash also stands in hints for visitors without a follow-up, as `visitorStatusHint` passes
  // its date on unchecked.
  if (!date) return '—';
  const isThisYear = date.getFullYear() === new Date().getFullYear();
  return isThisYear ? formatShortDateTime(date) : `${formatShortDate(date)} · ${formatClockTime(date)}`;
}

/** "3 h ago"; after a month the day. */
export const visitorAgoText = (date: Date): string =>
  Date.now() - date.getTime() < 30 * 86_400_000 ? relativeTimeText(date) : formatShortDate(date);

/**
 * Zero means that no sum is known and gives an empty text instead of "0 ETB".
 */
export const gateAmountText = (amount: number): string => (amount ? formatEtb(amount) : '');

/**
 * The keys are the kinds of hint as well: a new one needs a branch in `hintKind` and a text named
 * `hint_` and the kind.
 */
export const stateColours = {
  asks: '#22d3ee',
  pending: '#eab308',
  paid: '#10b981',
  due: '#ef4444',
  ahead: '#3b82f6',
  ready: '#f97316',
  done: '#8b5cf6',
  refused: '#94a3b8',
  no_choice: '#94a3b8',
  stopped: '#94a3b8',
};

/**
 * Ranks differently from `visitorStage`. A pending payment goes before a question, where both are
 * stage 0, and a follow-up before the wish to buy: `buy` with a date in two days is stage 2 but
 * gives `ahead`.
 */
function hintKind(visitor: GateVisitor): keyof typeof stateColours {
  const { pay_status, question } = visitor;
  if (pay_status === 'pending') return pay_status;
  if (question) return 'asks';
  if (hasJoined(visitor)) return 'paid';
  if (hasFollowup(visitor)) return isFollowupDue(visitor) ? 'due' : 'ahead';
  // Those who joined have returned above, so only a refusal can be left here.
  if (!isToBeWon(visitor)) return 'refused';
  if (isReadyToBuy(visitor)) return 'ready';
  if (visitor.completed) return 'done';
  return visitor.path ? 'stopped' : 'no_choice';
}

/** What the member does next, in one line. */
export function visitorStatusHint(visitor: GateVisitor) {
  // A pending payment without a receipt gets a text of its own but keeps the kind `pending`, and
  // with it the colour.
  const kind = hintKind(visitor);
  const step = visitor.current_step_label;
  return {
    kind,
    text: text(kind === 'pending' && !visitor.has_receipt ? 'hint_no_receipt' : `hint_${kind}`, {
      date: visitorDateText(followupOf(visitor)),
      question: visitor.question,
      step: step ? text('at_step', { step }) : text('midway'),
    }),
  };
}

export interface ReadyMessage {
  /**
   * For the member to choose by, in the language of the app.
   */
  title: string;
  /**
   * What the visitor receives, in their own language.
   */
  text: string;
}

/** What can be sent to a visitor now, in the language in which they saw the presentation; the first fits best. */
export function visitorReadyMessages(visitor: GateVisitor): ReadyMessage[] {
  const { pay_status, completed, full_name, question } = visitor;
  // A language that the app does not have falls back to Amharic, as a missing one does when the
  // visitor is read.
  const language = languages.find((code) => code === visitor.lang) ?? 'am';
  // Its name has come in the member's language.
  const choice = language === appLanguage.code && visitorChoiceText(visitor);
  const date = followupOf(visitor);
  // The order of the keys is the order of the messages, and each key names its two texts, `_title`
  // and `_text`. For a visitor who finished and decided to buy, `payment`, `decide` and `greeting`
  // are left, in this order. The greeting fits everybody, so the list is never empty.
  const fitting = {
    answer: question !== '',
    receipt: pay_status === 'pending' && !visitor.has_receipt,
    checking: pay_status === 'pending' && visitor.has_receipt,
    welcome: pay_status === 'paid',
    payment: isReadyToBuy(visitor) && pay_status !== 'pending',
    reminder: hasFollowup(visitor) && !!date && dayOf(date) >= today(), // nobody is reminded of what has passed
    finish: !completed && !isDecided(visitor),
    decide: completed && isToBeWon(visitor),
    greeting: true,
  };
  const values = {
    name: firstName(full_name),
    question,
    training: choice ? text.in(language, 'quoted', { choice }) : text.in(language, 'the_training'),
    date: date ? `${shortMonthDay(date, language)} ${timeInWords(timeText(date))[language]}` : '',
    // Their place is on the page of the member who invited them.
    link: `${gateLink(visitor.inviter_handle)}?lang=${language}`,
  };
  // `Object.keys` keeps the order in which the keys were written, on which the ranking rests.
  return (Object.keys(fitting) as (keyof typeof fitting)[])
    .filter((key) => fitting[key])
    .map((key) => ({ title: text(`${key}_title`), text: text.in(language, `${key}_text`, values) }));
}
