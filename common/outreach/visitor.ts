import { choice, type FieldsOf, moment, text } from '../fields';
import type { Language } from '../words';

/** What strangers write on a member's presentation page: to enter it, to ask, and to buy. */
export const registrationFields = { full_name: text(100), phone: text(40), country: text(100) };
export const askFields = { question: text(1000) };
export const purchaseFields = {
  email: text(200),
  paid_to: text(200),
  /** The payment's own number, where they have it. */
  pay_ref: text(100),
};

/** How a member goes on with somebody who came in through their presentation link. */
export const visitorFields = {
  status: choice(['new', 'interested', 'thinking', 'joined', 'not_interested']),
  notes: text(10_000),
  next_followup: moment(),
};

export interface ListedVisitor extends FieldsOf<typeof visitorFields> {
  id: number;
  /** The reader's own prospect who they are, or 0. */
  prospect_id: number;
  full_name: string;
  phone: string;
  email: string;
  /** The country, mostly. */
  address: string;
  lang: Language;
  /** What they want to hear about; empty until they have chosen. */
  path: '' | 'personal' | 'business' | 'both';
  progress_percent: number;
  /** Where they are or stopped. */
  current_step_label: string | null;
  videos_watched: number;
  completed: boolean;
  visits: number;
  training_title: string | null;
  package_title: string | null;
  /** Empty without one. */
  decision: '' | 'buy' | 'later';
  /** Made by the visitor. */
  appointment_at: string | null;
  /** `pending`: they say that they have paid. */
  pay_status: 'none' | 'pending' | 'paid';
  pay_amount: number | null;
  /** Of all that they have chosen, whether they mean to pay it or not. */
  price: number | null;
  /** A member has confirmed the payment, and nothing was built on it yet. */
  can_undo: boolean;
  /** What they have paid for and nobody has decided yet. */
  order_id: number | null;
  /** The number of that payment. */
  pay_ref: string;
  /** With it came a receipt. */
  has_receipt: boolean;
  paid_at: string | null;
  /** What they have asked and nobody has answered. */
  question: string;
  last_seen: string;
  created_at: string;
  inviter_name: string;
  /** As in the link that brought the visitor. */
  inviter_handle: string;
  is_mine: boolean;
}
