import { toDate, wallClock } from '../../common/clock';
import { dateText, timeText } from '../../common/dates';
import type {
  eventFields,
  eventSessionFields,
  ListedEvent,
  ListedSession,
  ListedTicketType,
  ticketTypeFields,
} from '../../common/events/event';
import type { ListedExpense } from '../../common/events/expense';
import type { ListedOrder, refusalFields, shownFields, TicketHolder } from '../../common/events/order';
import type { FieldsOf } from '../../common/fields';
import {
  isObject,
  type Json,
  type JsonOf,
  toIntOrZero,
  toNumber,
  toObject,
  toObjects,
  toText,
} from '../../common/json';
import { apiClient, apiGet, apiPost } from '../core/api';
import { asRead } from '../core/asRead';
import { Edit } from '../core/Edit';
import { unlessGone } from '../core/unlessGone';
import { preferences } from '../platform/preferences';

/** What the clock at the events shows then: a phone elsewhere reads their hours from it, and not its own. */
export const eventClock = (moment = new Date()): Date => new Date(wallClock(moment));

function toEventTime(value: unknown): Date | undefined {
  const moment = toDate(value);
  return moment && eventClock(moment);
}

/** One kind of ticket of an event. */
export interface TicketType {
  /** 0 until it is saved. */
  id: number;
  name: string;
  /** What it includes. */
  description: string;
  /** 0 is free. */
  price: number;
  currency: string;
  quantity: number;
  sold: number;
  /** Ordered, and not decided yet. */
  pending: number;
  /** Still for sale. */
  available: number;
  is_active: boolean;
}

export const parseTicketType = (type: JsonOf<ListedTicketType>): TicketType => ({
  id: toIntOrZero(type.id),
  name: toText(type.name),
  description: toText(type.description),
  price: toNumber(type.price),
  currency: toText(type.currency) || 'ETB',
  quantity: toIntOrZero(type.quantity),
  sold: toIntOrZero(type.sold),
  pending: toIntOrZero(type.pending),
  available: toIntOrZero(type.available),
  is_active: type.is_active !== false && type.is_active !== 0,
});

export const isTicketTypeOnSale = ({ is_active, available }: TicketType): boolean => is_active && available >= 1;

const idOf = ({ id }: { id: number }) => (id > 0 ? { id } : {});

/** What is sent of a record: all of its fields. */
type Sent<Fields> = Record<keyof Fields, unknown>;

export const ticketTypeToJson = (type: TicketType): Json & Sent<typeof ticketTypeFields> => ({
  ...idOf(type),
  name: type.name,
  description: type.description,
  price: type.price,
  quantity: type.quantity,
  is_active: type.is_active,
});

/** A part of an event, between two breaks: at the door each counts on its own. */
export interface EventSession {
  /** 0 until it is saved. */
  id: number;
  title: string;
  starts_at: Date;
  ends_at: Date;
  /** `future`, `open` or `closed`. */
  state: string;
  actual_start_at: Date | undefined;
  actual_end_at: Date | undefined;
  /** From then on tickets are scanned for it. */
  opens_at: Date | undefined;
}

export const parseEventSession = (session: JsonOf<ListedSession>): EventSession => ({
  id: toIntOrZero(session.id),
  title: toText(session.title),
  starts_at: toEventTime(session.starts_at) ?? eventClock(),
  ends_at: toEventTime(session.ends_at) ?? eventClock(),
  state: toText(session.state),
  actual_start_at: toEventTime(session.actual_start_at),
  actual_end_at: toEventTime(session.actual_end_at),
  opens_at: toEventTime(session.opens_at),
});

/** "2026-03-05 19:07:00" */
export const formatApiDateTime = (date: Date): string => `${dateText(date)} ${timeText(date)}:00`;

export const sessionToJson = (session: EventSession): Json & Sent<typeof eventSessionFields> => ({
  ...idOf(session),
  title: session.title,
  starts_at: formatApiDateTime(session.starts_at),
  ends_at: formatApiDateTime(session.ends_at),
});

export interface EventStats {
  sold: number;
  /** Receipts that wait for a decision. */
  pending: number;
  checked_in: number;
  tickets: number;
  capacity: number;
  revenue: number;
  /** What is still to be paid back to buyers. */
  owed: number;
}

export const parseEventStats = (value: unknown): EventStats => {
  const stats = toObject(value);
  return {
    sold: toIntOrZero(stats.sold),
    pending: toIntOrZero(stats.pending),
    checked_in: toIntOrZero(stats.checked_in),
    tickets: toIntOrZero(stats.tickets),
    capacity: toIntOrZero(stats.capacity),
    revenue: toNumber(stats.revenue),
    owed: toNumber(stats.owed),
  };
};

export interface TicketEvent {
  id: number;
  /** Opens the event for buyers. */
  code: string;
  title: string;
  description: string;
  venue: string;
  starts_at: Date;
  ends_at: Date | undefined;
  /** Where buyers send the money. */
  pay_phone: string;
  pay_name: string;
  pay_note: string;
  max_per_order: number;
  /** `published`, `closed`, `cancelled` or a draft. */
  status: string;
  /** The page on which anybody can buy. */
  public_url: string;
  /** The poster. */
  cover_url: string;
  /** `training` or `event`. */
  kind: string;
  announced_at: Date | undefined;
  sessions: EventSession[];
  stats: EventStats;
  types: TicketType[];
  /** Who scans tickets at the door, beside the leaders. */
  door: { id: number; name: string }[];
}

/** An event, with what an answer holds beside it. Its ticket types never come within it. */
export const parseTicketEvent = (
  event: JsonOf<ListedEvent & { stats: unknown; types: unknown }>,
  beside: { types?: unknown; sessions?: unknown; stats?: unknown; door?: unknown } = {},
): TicketEvent => ({
  id: toIntOrZero(event.id),
  code: toText(event.code),
  title: toText(event.title),
  description: toText(event.description),
  venue: toText(event.venue),
  starts_at: toEventTime(event.starts_at) ?? eventClock(),
  ends_at: toEventTime(event.ends_at),
  pay_phone: toText(event.pay_phone),
  pay_name: toText(event.pay_name),
  pay_note: toText(event.pay_note),
  max_per_order: toIntOrZero(event.max_per_order) || 5,
  status: toText(event.status) || 'published',
  public_url: toText(event.public_url),
  cover_url: toText(event.cover_url),
  kind: toText(event.kind) || 'training',
  announced_at: toDate(event.announced_at),
  sessions: toObjects(beside.sessions ?? event.sessions).map(parseEventSession),
  stats: parseEventStats(beside.stats ?? event.stats),
  types: toObjects(beside.types).map(parseTicketType),
  door: toObjects(beside.door).map(({ id, name }) => ({ id: toIntOrZero(id), name: toText(name) })),
});

/** How many tickets there are in all (`total`) and in each state of attendance. */
export type AttendanceCounts = Partial<Record<string, number>>;

export const parseAttendanceCounts = (value: unknown): AttendanceCounts =>
  Object.fromEntries(Object.entries(toObject(value)).map(([name, count]) => [name, toIntOrZero(count)]));

/** When a holder came to one session and left it. */
export interface SessionAttendance {
  title: string;
  in_at: Date | undefined;
  out_at: Date | undefined;
  /** `left` for who dropped out. */
  out_reason: string;
}

export interface Attendance {
  status: string;
  note: string;
  sessions: SessionAttendance[];
}

export const parseAttendance = (value: unknown): Attendance => {
  const { status, note, sessions } = toObject(value);
  return {
    status: toText(status) || 'not_arrived',
    note: toText(note),
    sessions: toObjects(sessions).map((session) => ({
      title: toText(session.title),
      in_at: toEventTime(session.in_at),
      out_at: toEventTime(session.out_at),
      out_reason: toText(session.out_reason),
    })),
  };
};

/** One purchase. */
export interface TicketOrder {
  id: number;
  qty: number;
  type_name: string;
  event_title: string;
  host_name: string;
  buyer_name: string;
  buyer_phone: string;
  /** The number of the payment. */
  pay_ref: string;
  /** The seller's number as it was ordered. */
  paid_to: string;
  receipt_url: string;
  /** `pending`, `approved` or `rejected`. */
  status: string;
  reject_reason: string;
  /** It was refused though the payment has arrived: that goes back. */
  pays_back: boolean;
  /** What the seller has still to pay back. */
  owed: number;
  /** The event was called off. */
  is_off: boolean;
  /** It waits though its places have gone to others, or the sale had ended before. */
  is_late: boolean;
  /** Where the buyer finds the tickets, once it is approved. */
  ticket_url: string;
  /** `cash`, `free`, or mobile money. */
  pay_method: string;
  currency: string;
  amount: number;
  attendee_names: string[];
  /** Of the tickets, in the same order; none before they are valid. */
  codes: string[];
  created_at: Date | undefined;
  /** Nobody else gets the places before. */
  held_until: Date | undefined;
  /** That other payments have the same number, and which. */
  used_in: string;
}

export const parseTicketOrder = (order: JsonOf<ListedOrder>): TicketOrder => ({
  id: toIntOrZero(order.id),
  qty: toIntOrZero(order.qty),
  type_name: toText(order.type_name),
  event_title: toText(order.event_title),
  host_name: toText(order.host_name),
  buyer_name: toText(order.buyer_name),
  buyer_phone: toText(order.buyer_phone),
  pay_ref: toText(order.pay_ref),
  paid_to: toText(order.paid_to),
  receipt_url: toText(order.receipt_url),
  status: toText(order.status),
  reject_reason: toText(order.reject_reason),
  pays_back: order.pays_back === true,
  owed: toNumber(order.owed),
  is_off: order.is_off === true,
  is_late: order.is_late === true,
  ticket_url: toText(order.ticket_url),
  pay_method: toText(order.pay_method),
  currency: toText(order.currency) || 'ETB',
  amount: toNumber(order.amount),
  attendee_names: Array.isArray(order.attendee_names)
    ? order.attendee_names.map(toText).filter((name) => name.trim())
    : [],
  codes: Array.isArray(order.codes) ? order.codes.map(toText) : [],
  created_at: toDate(order.created_at),
  held_until: toEventTime(order.held_until),
  used_in: toText(order.used_in),
});

/** One ticket, as the event's leader sees it. */
export interface Attendee {
  id: number;
  code: string;
  holder_name: string;
  holder_phone: string;
  /** `valid`, `used` or `void`. */
  status: string;
  type_name: string;
  price: number;
  buyer_phone: string;
  ticket_url: string;
  /** Through whose link it was bought; empty without. */
  ref_name: string;
  attendance: Attendance;
}

export const parseAttendee = (ticket: Json): Attendee => ({
  id: toIntOrZero(ticket.id),
  code: toText(ticket.code),
  holder_name: toText(ticket.holder_name),
  holder_phone: toText(ticket.holder_phone),
  status: toText(ticket.status),
  type_name: toText(ticket.type_name),
  price: toNumber(ticket.price),
  buyer_phone: toText(ticket.buyer_phone),
  ticket_url: toText(ticket.ticket_url),
  ref_name: toText(ticket.ref_name),
  attendance: parseAttendance(ticket.attendance),
});

/** What a ticket's QR code says. */
export const ticketQrText = (code: string): string => `QVLT:${code}`;

/** A ticket of the member, or one that the member bought for somebody. */
export interface EventTicket {
  code: string;
  qr: string;
  holder_name: string;
  holder_phone: string;
  type_name: string;
  status: string;
  ticket_url: string;
  is_mine: boolean;
  event: TicketEvent;
  attendance: Attendance;
}

export const parseEventTicket = (ticket: Json): EventTicket => ({
  code: toText(ticket.code),
  qr: toText(ticket.qr) || ticketQrText(toText(ticket.code)),
  holder_name: toText(ticket.holder_name),
  holder_phone: toText(ticket.holder_phone),
  type_name: toText(ticket.type_name),
  status: toText(ticket.status),
  ticket_url: toText(ticket.ticket_url),
  is_mine: ticket.is_mine === true,
  event: parseTicketEvent(toObject(ticket.event)),
  attendance: parseAttendance(ticket.attendance),
});

/** Somebody who bought through the member's link. */
export interface InvitedPerson {
  holder_name: string;
  holder_phone: string;
  type_name: string;
  paid: boolean;
  attendance: Attendance | undefined;
}

export const parseInvitedPerson = (person: Json): InvitedPerson => ({
  holder_name: toText(person.holder_name),
  holder_phone: toText(person.holder_phone),
  type_name: toText(person.type_name),
  paid: person.paid === true,
  attendance: isObject(person.attendance) ? parseAttendance(person.attendance) : undefined,
});

/** An event, and whom the member invited to it. */
export interface MyEventView {
  event: TicketEvent;
  people: InvitedPerson[];
}

export const parseMyEventView = ({ event, sessions, people }: Json): MyEventView => ({
  event: parseTicketEvent(toObject(event), { sessions }),
  people: toObjects(people).map(parseInvitedPerson),
});

/** An event as buyers see it. */
export interface PublicEventView {
  event: TicketEvent;
  host_name: string;
  /** The sale page, with the member's name in its address. */
  my_link: string;
  /** Sold and waiting through that link. */
  my_sold: number;
  my_pending: number;
  /** It takes orders. */
  open: boolean;
}

export const parsePublicEventView = (event: Json): PublicEventView => ({
  event: parseTicketEvent(event, { types: event.types, sessions: event.sessions }),
  host_name: toText(event.host_name),
  my_link: toText(event.my_link),
  my_sold: toIntOrZero(event.my_sold),
  my_pending: toIntOrZero(event.my_pending),
  open: event.open === true,
});

/** The door's view of an event. */
export interface CheckinState {
  sessions: EventSession[];
  current: EventSession | undefined;
  counts: AttendanceCounts;
  actual_start_at: Date | undefined;
  actual_end_at: Date | undefined;
}

export const parseCheckinState = (state: Json): CheckinState => ({
  sessions: toObjects(state.sessions).map(parseEventSession),
  current: isObject(state.current) ? parseEventSession(state.current) : undefined,
  counts: parseAttendanceCounts(state.counts),
  actual_start_at: toEventTime(state.actual_start_at),
  actual_end_at: toEventTime(state.actual_end_at),
});

export interface ScanResult {
  /** `ok`, `back`, `out`, `used`, `closed`, or refused for another reason. */
  result: string;
  message: string;
  holder_name: string;
  type_name: string;
  session: string;
  ref_name: string;
  stats: EventStats;
  state: CheckinState | undefined;
}

export const parseScanResult = (answer: Json): ScanResult => ({
  result: toText(answer.result),
  message: toText(answer.message),
  holder_name: toText(answer.holder_name),
  type_name: toText(answer.type_name),
  session: toText(answer.session),
  ref_name: toText(answer.ref_name),
  stats: parseEventStats(answer.stats),
  state: isObject(answer.state) ? parseCheckinState(answer.state) : undefined,
});

export const isScanAccepted = ({ result }: ScanResult): boolean => result === 'ok' || result === 'back';

export interface EventReport {
  revenue: number;
  expenses: number;
  net: number;
  /** Waits for approval. */
  pending_amount: number;
  by_method: { method: string; qty: number; amount: number }[];
  expense_items: EventExpense[];
  /** Through whose links the tickets were sold. */
  referrers: EventReferrer[];
}

export type EventExpense = ReturnType<typeof parseEventExpense>;
const parseEventExpense = (expense: JsonOf<ListedExpense>) =>
  ({
    id: toIntOrZero(expense.id),
    title: toText(expense.title),
    category: toText(expense.category),
    amount: toNumber(expense.amount),
    note: toText(expense.note),
    spent_at: toText(expense.spent_at),
  }) satisfies Record<keyof ListedExpense, unknown>;

export interface EventReferrer {
  /** 0 for what was sold without a member's link. */
  user_id: number;
  name: string;
  tickets: number;
  completed: number;
  inside: number;
  left: number;
  not_arrived: number;
  pending: number;
}

/** What must be there: without it the answer cannot be trusted. */
function required(value: unknown): Json {
  if (!isObject(value)) throw new TypeError(`not an object: ${value}`);
  return value;
}

export const parseEventReport = (answer: Json): EventReport => {
  const finance = required(answer.finance ?? {});
  return {
    revenue: toNumber(finance.revenue),
    expenses: toNumber(finance.expenses),
    net: toNumber(finance.net),
    pending_amount: toNumber(finance.pending_amount),
    by_method: toObjects(finance.by_method).map(({ method, qty, amount }) => ({
      method: toText(method),
      qty: toIntOrZero(qty),
      amount: toNumber(amount),
    })),
    expense_items: toObjects(finance.expense_items).map(parseEventExpense),
    referrers: toObjects(answer.referrers).map((referrer) => ({
      user_id: toIntOrZero(referrer.user_id),
      name: toText(referrer.name),
      tickets: toIntOrZero(referrer.tickets),
      completed: toIntOrZero(referrer.completed),
      inside: toIntOrZero(referrer.inside),
      left: toIntOrZero(referrer.left),
      not_arrived: toIntOrZero(referrer.not_arrived),
      pending: toIntOrZero(referrer.pending),
    })),
  };
};

// The leader's events

const eventIn = ({ event, types, sessions, stats, door }: Json) =>
  parseTicketEvent(required(event), { types, sessions, stats, door });

export const fetchEvents = async (): Promise<TicketEvent[]> =>
  toObjects((await apiGet('/v1/tickets/events.php')).events).map((event) => parseTicketEvent(event));

export const fetchEvent = async (id: number): Promise<TicketEvent> =>
  eventIn(await apiGet('/v1/tickets/events.php', { id }));

/** What is saved of an event. */
export const eventToJson = (event: TicketEvent): Sent<typeof eventFields> & Json => ({
  title: event.title,
  description: event.description,
  venue: event.venue,
  starts_at: formatApiDateTime(event.starts_at),
  ends_at: event.ends_at ? formatApiDateTime(event.ends_at) : '',
  pay_phone: event.pay_phone,
  pay_name: event.pay_name,
  pay_note: event.pay_note,
  max_per_order: event.max_per_order,
  status: event.status,
  kind: event.kind,
  sessions: event.sessions.map(sessionToJson),
  types: event.types.map(ticketTypeToJson),
});

async function postEvent(event: Json, cover?: File) {
  const path = '/v1/tickets/events.php';
  const fields = { action: 'save', ...event };
  const answer = await apiPost(path, { ...fields, cover });
  return { event: eventIn(answer), message: toText(answer.message) };
}

/** Stores an event with its poster, and announces it to the members where wanted; the server says what came of that. */
export const saveEvent = (event: TicketEvent, announce: boolean, edit = new Edit(), cover?: File) =>
  edit.add((fields) => postEvent({ ...idOf(event), ...fields, announce, viral: announce }, cover), eventToJson(event));

/** Stores what a form has changed of it. */
export const saveEventChanges = (id: number, edit: Edit) => edit.send((changes) => postEvent({ ...changes, id }));

/** Replaces or takes away the poster that was seen, and no other one. */
const coverSeen = (seen: string) => ({ cover: seen ? new URL(seen).pathname : null });
/** Saved with other changes of an event's form, it lies on the phone at once, and leaves `after` those were accepted. */
export async function uploadEventCover(
  id: number,
  cover: File,
  seen: string,
  { client_id, after }: { client_id?: string; after?: Promise<unknown> } = {},
): Promise<TicketEvent> {
  const fields = { id, was: coverSeen(seen), client_id, cover };
  return eventIn(await apiPost('/v1/tickets/events.php?action=cover', fields, { after }));
}
export const removeEventCover = (id: number, seen: string): Promise<Json> =>
  apiPost('/v1/tickets/events.php', { action: 'cover_remove', id, was: coverSeen(seen) });

/** `deleted` is true unless tickets were sold: then only the sale is closed, and the message says so. */
export async function deleteEvent(id: number) {
  const answer = await unlessGone(apiPost('/v1/tickets/events.php', { action: 'delete', id }));
  const { deleted, message } = answer ?? { deleted: true };
  return { deleted: deleted === true, message: toText(message) };
}

export const setEventStatus = (id: number, status: 'published' | 'closed' | 'cancelled'): Promise<Json> =>
  apiPost('/v1/tickets/events.php', { action: 'status', id, status });

/** Who scans its tickets at the door, or does no more. */
export const setAtDoor = (id: number, member_id: number, on: boolean): Promise<Json> =>
  apiPost('/v1/tickets/events.php', { action: 'door', id, member_id, on });

export const announceEvent = async (id: number): Promise<string> =>
  toText((await apiPost('/v1/tickets/events.php', { action: 'announce', id, viral: true }, { passing: true })).message);

// Its money

export const fetchEventReport = async (event_id: number): Promise<EventReport> =>
  parseEventReport(await apiGet('/v1/tickets/report.php', { event_id }));

/** Stores a new expense, or with an `id` what has changed of one. */
export const saveExpense = async (event_id: number, expense: Json): Promise<EventReport> =>
  parseEventReport(await apiPost('/v1/tickets/report.php', { action: 'expense_save', event_id, ...expense }));

export const deleteExpense = async (id: number): Promise<EventReport> =>
  parseEventReport(await apiPost('/v1/tickets/report.php', { action: 'expense_delete', id }));

// Its orders and tickets

/** Which part of a long list is wanted. */
export interface Part {
  limit?: number;
  offset?: number;
}

export async function fetchTicketOrders(event_id: number, status: string, part: Part = {}) {
  const { orders, total } = await apiGet('/v1/tickets/orders.php', { event_id, status, ...part });
  return { items: toObjects(orders).map(parseTicketOrder), total: toIntOrZero(total) };
}

/** `total` and `used` count all that were found, and `counts` all that there are. */
export async function fetchAttendees(event_id: number, att: string, q: string, part: Part = {}) {
  const answer = await apiGet('/v1/tickets/orders.php', { event_id, view: 'attendees', q, att, ...part });
  return {
    items: toObjects(answer.attendees).map(parseAttendee),
    total: toIntOrZero(answer.total),
    used: toIntOrZero(answer.used),
    counts: parseAttendanceCounts(answer.counts),
  };
}

/** An order is decided as the leader has read it: the buyer may have corrected it since. */
const readOf = ({ id, qty, amount, pay_ref }: TicketOrder) => ({ id, qty, amount, pay_ref });
export const approveTicketOrder = async (order: TicketOrder): Promise<string> =>
  toText((await apiPost('/v1/tickets/orders.php', { action: 'approve', id: order.id, was: readOf(order) })).message);

type Refusal = FieldsOf<typeof refusalFields>;

/** For a sheet: it gives the reason, perhaps more than once. What it has `said` before may have arrived without an answer. */
export function rejectingTicketOrder(order: TicketOrder) {
  let said: Partial<Refusal> = {};
  return asRead(readOf(order), (refusal: Refusal, read) => {
    const was = { ...read, ...said };
    said = refusal;
    return apiPost('/v1/tickets/orders.php', { action: 'reject', id: order.id, ...refusal, was });
  });
}

/** Those that somebody else has decided or corrected meanwhile stay as they are; the message names the latter. */
export function rejectingTicketOrders(orders: TicketOrder[]) {
  let said: Partial<Refusal> = {};
  return async (refusal: Refusal): Promise<string> => {
    const was = orders.map((order) => ({ ...readOf(order), ...said }));
    said = refusal;
    const ids = orders.map(({ id }) => id);
    return toText((await apiPost('/v1/tickets/orders.php', { action: 'reject', ids, ...refusal, was })).message);
  };
}

/** The buyer has got back what the card says. */
export const tellPaidBack = ({ id, owed, is_off }: TicketOrder): Promise<Json> =>
  apiPost('/v1/tickets/orders.php', { action: 'paid_back', id, amount: owed, is_off });

const trimmed = ({ name, phone }: TicketHolder): TicketHolder => ({ name: name.trim(), phone: phone.trim() });

/** What is sold for cash, one ticket per holder; the first is the buyer, with whom all come who are not named. */
export function cashSale({ id, price }: Pick<TicketType, 'id' | 'price'>, holders: readonly TicketHolder[]): Json {
  const people = holders.map(trimmed);
  return {
    type_id: id,
    qty: people.length,
    buyer_name: people[0]?.name,
    buyer_phone: people[0]?.phone,
    pay_method: 'cash',
    names: people.map(({ name }) => name),
    phones: people.map(({ phone }) => phone),
    price,
  };
}

export async function issueManualTickets(event_id: number, sale: Json): Promise<TicketOrder> {
  const { order } = await apiPost('/v1/tickets/orders.php', { action: 'manual', event_id, ...sale });
  return parseTicketOrder(required(order));
}

export const voidTicket = (ticket_id: number): Promise<Json> =>
  apiPost('/v1/tickets/orders.php', { action: 'void_ticket', ticket_id });

// The member's own

/** What an order that was begun is kept under, for when the phone ends the app while its buyer pays. */
export const orderDraft = (code: string): string => `ticket_order_${code.toUpperCase()}`;

const parseMyTickets = ({ tickets, orders }: Json) => ({
  tickets: toObjects(tickets).map(parseEventTicket),
  orders: toObjects(orders).map(parseTicketOrder),
});

/** They stay on the phone until the member signs out, since no network may be left at a crowded door. */
export async function fetchMyTickets() {
  const { token } = apiClient;
  // By their secret links, which pages of the site have noted.
  const opened = preferences.text('opened_tickets');
  const answer = await apiGet('/v1/tickets/mine.php', { view: 'tickets', opened });
  if (token === apiClient.token) keepMyTickets(answer);
  return parseMyTickets(answer);
}

function keepMyTickets(answer: Json): void {
  try {
    if (toObjects(answer.tickets).length) preferences.set('my_tickets', JSON.stringify(answer));
    else preferences.remove('my_tickets');
  } catch {} // a full phone: they are read again
}

/** What `fetchMyTickets` read last; nothing when there was no ticket. */
export function keptTickets() {
  const kept = preferences.text('my_tickets');
  return kept && parseMyTickets(JSON.parse(kept));
}

export async function fetchInvitedPeople() {
  const { groups, total } = await apiGet('/v1/tickets/mine.php', { view: 'invited' });
  return { groups: toObjects(groups).map(parseMyEventView), totals: parseAttendanceCounts(total) };
}

const buyerIn = ({ me }: Json): TicketHolder => ({ name: toText(me?.name), phone: toText(me?.phone) });

/** The open events, and whom to offer as the buyer. */
export async function fetchEventsForMe() {
  const answer = await apiGet('/v1/tickets/mine.php', { view: 'events' });
  return {
    events: toObjects(answer.events).map(parsePublicEventView),
    me: buyerIn(answer),
    /** The events at whose doors the member scans tickets. */
    doors: toObjects(answer.doors).map(({ id, title }) => ({ id: toIntOrZero(id), title: toText(title) })),
  };
}

/** One of them, by the code in its links. What the form `client_id` may have ordered already counts as available. */
export async function fetchPublicEvent(code: string, client_id?: string) {
  const answer = await apiGet('/v1/tickets/mine.php', { view: 'event', code, client_id });
  return {
    ...parsePublicEventView(required(answer.event)),
    me: buyerIn(answer),
    /** So many places wait for this buyer until the payment is found. */
    keeps: toIntOrZero(answer.keeps),
  };
}

/** What is ordered, as the form on the site says it: one ticket per holder. The first is the buyer. */
export function ticketOrder(type_id = 0, holders: readonly TicketHolder[], reference: string): Json {
  const people = holders.map(trimmed).flatMap(({ name, phone }, place) => {
    const which = place ? ` ${place + 1}` : '';
    return Object.entries({ [`name${which}`]: name, [`phone${which}`]: phone });
  });
  return { ...Object.fromEntries(people), type_id, qty: holders.length, pay_ref: reference.trim() };
}

/** Of the event as a form shows it: who pays meanwhile hears that it has moved. */
export const shownOf = ({ starts_at, venue }: TicketEvent): Record<keyof typeof shownFields, string> => ({
  for_time: formatApiDateTime(starts_at),
  for_venue: venue,
});

/** Paid ones have a receipt. */
export async function buyTickets(order: Json, receipt?: File) {
  const path = '/v1/tickets/public.php';
  const answer = await apiPost(path, { ...order, receipt });
  return {
    /** The tickets are there at once. */
    isReady: answer.status === 'approved',
    keptUntil: toEventTime(answer.held_until),
    /** Why what was changed last is not in it. */
    stands: answer.stands === true ? toText(answer.message) : '',
    /** Why there may be no tickets: the last ones went to others while this member was paying. */
    late: answer.is_late === true ? toText(answer.message) : '',
  };
}

// The door

export const fetchCheckinState = async (event_id: number): Promise<CheckinState> =>
  parseCheckinState(await apiGet('/v1/tickets/checkin.php', { event_id }));

export const changeSessionState = async (
  event_id: number,
  session_id: number,
  op: 'start' | 'end' | 'resume',
): Promise<CheckinState> =>
  parseCheckinState(
    await apiPost('/v1/tickets/checkin.php', { action: 'session', event_id, session_id, op }, { passing: true }),
  );

/** Without an event the ticket may be for any that the member looks after. */
export const scanTicketCode = async (
  code: string,
  event_id: number | undefined,
  mode: 'in' | 'out',
): Promise<ScanResult> =>
  parseScanResult(await apiPost('/v1/tickets/checkin.php', { code, event_id, mode }, { background: true, seconds: 8 }));
