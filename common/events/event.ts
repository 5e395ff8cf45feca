import { amount, choice, count, type FieldsOf, flag, moment, text } from '../fields';

/** What a leader writes of an event that tickets are sold for. Its sessions and ticket types come in lists of their own. */
export const eventFields = {
  title: text(200),
  description: text(10_000),
  venue: text(300),
  starts_at: moment(),
  ends_at: moment(),
  /** Where buyers send the money. */
  pay_phone: text(60),
  pay_name: text(200),
  pay_note: text(1000),
  /** 0 is the usual number. */
  max_per_order: count(1000),
  status: choice(['draft', 'published', 'closed', 'cancelled'], 'published'),
  kind: choice(['training', 'event'], 'training'),
};

/** So long, in milliseconds, is an event of which nobody has said the end. */
export const usualLength = 12 * 3_600_000;

/** A part of an event, between two breaks: at the door each counts on its own. */
export const eventSessionFields = {
  title: text(100),
  starts_at: moment(),
  ends_at: moment(),
};

/**
 * The door opens by the first session. Who comes when the event is said to begin may wait for it a while, but neither be
 * late nor have come on another day.
 */
export function isApart(event: Date, first: Date): boolean {
  const wait = first.getTime() - event.getTime();
  return wait < 0 || wait > 12 * 3_600_000;
}

export const ticketTypeFields = {
  name: text(100),
  /** What it includes. */
  description: text(500),
  /** 0 is free. */
  price: amount(10_000_000),
  quantity: count(100_000),
  is_active: flag(),
};

export interface ListedSession extends FieldsOf<typeof eventSessionFields> {
  id: number;
  state: 'future' | 'open' | 'closed';
  actual_start_at: string | null;
  actual_end_at: string | null;
  /** From then on tickets are scanned for it. */
  opens_at: string;
}

export interface ListedTicketType extends FieldsOf<typeof ticketTypeFields> {
  id: number;
  currency: string;
  sold: number;
  /** Ordered, and not decided yet. */
  pending: number;
  /** Still for sale. */
  available: number;
}

/** An event as everybody sees it. */
export interface ListedEvent extends FieldsOf<typeof eventFields> {
  id: number;
  /** Opens the event for buyers. */
  code: string;
  /** The page on which anybody can buy. */
  public_url: string;
  /** The poster. */
  cover_url: string;
  announced_at: string | null;
  sessions: ListedSession[];
}
