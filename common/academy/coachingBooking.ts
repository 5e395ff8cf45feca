import { type FieldsOf, link, text } from '../fields';

/** What a visitor writes to book an appointment, beside its time. */
export const requestFields = { full_name: text(100), phone: text(40), message: text(2000) };
/** So long an hour is kept that the leader has not confirmed yet. */
export const holdHours = 24;
/** How they say that they have paid. */
export const paymentFields = { method: text(100), pay_ref: text(100) };
/** What the leader adds to it. */
export const bookingFields = { meet_link: link(), note: text(2000) };

export interface CoachingBooking extends FieldsOf<typeof requestFields & typeof bookingFields> {
  id: number;
  status: string;
  /** By the clock in Addis Ababa, "2026-03-07 09:05:00". */
  starts_at: string;
  service: string;
  mode: string;
  price: number;
  /** What has really arrived, once it is paid. */
  paid: number;
  /** That it is paid can be taken back. */
  can_undo: boolean;
  currency: string;
  pay_status: string;
  pay_method: string;
  pay_ref: string;
  /** That other payments have the same number, and which. */
  used_in: string;
  receipt: string;
  leader_amount: number;
  platform_fee: number;
}
