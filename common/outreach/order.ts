import { text } from '../fields';

/** What decides an order: the company's code, which confirms the payment, or why it is rejected. */
export const decisionFields = {
  code: { ...text(80), shortest: 3 },
  reason: { ...text(80), shortest: 2 },
};

/** What a buyer has ordered on a member's presentation page. */
export interface ListedOrder {
  id: number;
  ref: string;
  status: 'pending' | 'forwarded' | 'expired' | 'approved' | 'rejected';
  item_title: string;
  /** What was really paid, once that is known. */
  amount: number;
  currency: string;
  full_name: string;
  phone: string;
  email: string;
  country: string;
  /** Opens without a session, for some hours; empty when there is none. */
  receipt_url: string;
  receipt_is_pdf: boolean;
  inviter_name: string;
  /** The payment's own number, where the buyer has told it. */
  pay_ref: string;
  /** That other payments have the same number, and which. */
  used_in: string;
  /** Where it was forwarded to. */
  branch_name: string;
  secret_code: string;
  reject_reason: string;
  hold_minutes: number;
  /** The reader calls the buyer: it came through their own link, or that of somebody in their team who is blocked. */
  is_mine: boolean;
  /** 0 when the visitor is not on the list any more. */
  visitor_id: number;
  /** The reader's own prospect who the buyer is, or 0. */
  prospect_id: number;
  /** Its approval can still be taken back. */
  can_undo: boolean;
  /** So many seconds the buyer is still told to wait. */
  remaining_sec: number;
}

/** A branch of the company that checks payments. */
export interface OrderBranch {
  id: number;
  name: string;
  /** A handle without its "@". */
  telegram: string;
}
