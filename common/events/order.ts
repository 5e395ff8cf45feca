import { type FieldsOf, flag, moment, text } from '../fields';

/** Who buys tickets, and who comes in with one. */
export const holderFields = {
  name: text(200),
  phone: text(60),
};
export type TicketHolder = FieldsOf<typeof holderFields>;

/** As many as one purchase may have, whatever the event allows. */
export const mostTickets = 20;

/** So long the places of an order that waits are kept. */
export const holdHours = 3;
/** So many at once: for one phone number, for a member, and for all strangers who share a network's address. */
export const mostKept = { phone: 10, member: 30, network: 100 };

/** How a buyer has paid. The receipt comes beside it, as a file. */
export const paymentFields = {
  /** The payment's own number. */
  pay_ref: text(100),
};

/** When and where an event was to be as its form was opened: it may move while somebody pays. */
export const shownFields = {
  for_time: moment(),
  for_venue: text(300),
};

/** What the buyer of a refused order reads. */
export const refusalFields = {
  reason: text(1000),
  /** The payment has arrived, and goes back. */
  pays_back: flag(),
};

/** One purchase, for its buyer and for the event's leader. */
export interface ListedOrder extends FieldsOf<typeof paymentFields> {
  id: number;
  qty: number;
  type_name: string;
  event_title: string;
  /** Who sells it. */
  host_name: string;
  buyer_name: string;
  buyer_phone: string;
  receipt_url: string;
  status: 'pending' | 'approved' | 'rejected';
  reject_reason: string;
  /** It was refused though the payment has arrived: that goes back. */
  pays_back: boolean;
  /** What the seller has still to pay back, for whatever reason. */
  owed: number;
  /** Where the buyer finds the tickets, once it is approved. */
  ticket_url: string;
  pay_method: 'telebirr' | 'cash' | 'free';
  /** The seller's number as it was ordered. */
  paid_to: string;
  /** Nobody else gets the places before; null where none are kept. */
  held_until: string | null;
  /** The event was called off. */
  is_off: boolean;
  /** It waits though its places have gone to others, or the sale had ended before. */
  is_late: boolean;
  /** That other payments have the same number, and which: for who decides. */
  used_in: string;
  currency: string;
  amount: number;
  attendee_names: string[];
  /** Of the tickets, in the same order; none before they are valid. */
  codes: string[];
  created_at: string;
}
