import { type Json, type JsonOf, toIntOrZero, toNumber, toObject, toObjects, toText } from '../../../common/json';
import type { ListedOrder, OrderBranch } from '../../../common/outreach/order';
import { apiGet, apiPost, type Sending } from '../../core/api';
import { asRead } from '../../core/asRead';
import { postToGate } from '../gate/visitors';

/** What a buyer has ordered on a member's presentation page. */
export interface PresentationOrder extends Omit<ListedOrder, 'status' | 'remaining_sec'> {
  status: string;
  /** So long the buyer was told to wait, in milliseconds since 1970. */
  expires_at: number;
}

export const parsePresentationOrder = (value: unknown): PresentationOrder => {
  const order: JsonOf<ListedOrder> = toObject(value);
  return {
    id: toIntOrZero(order.id),
    ref: toText(order.ref),
    status: toText(order.status),
    item_title: toText(order.item_title),
    amount: toNumber(order.amount),
    currency: toText(order.currency) || 'ETB',
    full_name: toText(order.full_name),
    phone: toText(order.phone),
    email: toText(order.email),
    country: toText(order.country),
    receipt_url: toText(order.receipt_url),
    receipt_is_pdf: order.receipt_is_pdf === true,
    pay_ref: toText(order.pay_ref),
    used_in: toText(order.used_in),
    inviter_name: toText(order.inviter_name),
    branch_name: toText(order.branch_name),
    secret_code: toText(order.secret_code),
    reject_reason: toText(order.reject_reason),
    is_mine: order.is_mine === true,
    visitor_id: toIntOrZero(order.visitor_id),
    can_undo: order.can_undo === true,
    hold_minutes: toIntOrZero(order.hold_minutes),
    expires_at: Date.now() + toIntOrZero(order.remaining_sec) * 1000,
  };
};

const parseOrderBranch = ({ id, name, telegram }: JsonOf<OrderBranch>): OrderBranch => ({
  id: toIntOrZero(id),
  name: toText(name),
  telegram: toText(telegram),
});

export const orderTabs = ['wait', 'done', 'closed'] as const;
export type OrderTab = (typeof orderTabs)[number];

export async function fetchPresentationOrders(tab: OrderTab, team = false) {
  const { data } = await apiGet('/v1/orders/list.php', { tab, scope: team ? 'team' : 'mine' });
  const { orders, counts, branches, can_team } = toObject(data);
  const count = (key: OrderTab) => toIntOrZero(toObject(counts)[key]);
  return {
    orders: toObjects(orders).map(parsePresentationOrder),
    counts: { wait: count('wait'), done: count('done'), closed: count('closed') },
    branches: toObjects(branches).map(parseOrderBranch),
    can_team: can_team === true,
  };
}

export async function fetchPresentationOrder(id: number) {
  const { data } = await apiGet('/v1/orders/list.php', { id });
  return {
    order: parsePresentationOrder(data?.order),
    branches: toObjects(data?.branches).map(parseOrderBranch),
  };
}

const act = async (action: 'approve' | 'reject' | 'forward', id: number, values: Json, sending?: Sending) =>
  toObject((await apiPost('/v1/orders/action.php', { id, action, ...values }, sending)).data);

/** For sheets, which give what decides the order, perhaps more than once. */
export const approvingPresentationOrder = ({ id, amount, pay_ref }: PresentationOrder) =>
  asRead({ amount, pay_ref }, async (code: string, was) =>
    // The company's code is secret.
    parsePresentationOrder((await act('approve', id, { code, was }, { passing: true })).order),
  );
export const rejectingPresentationOrder = ({ id, amount, pay_ref }: PresentationOrder) =>
  asRead({ amount, pay_ref }, (reason: string, was) => act('reject', id, { reason, was }));

/** As in the Presentation center, where the same payment stands. */
export const undoPresentationOrder = ({ visitor_id }: PresentationOrder) => postToGate('pay_undo', { id: visitor_id });

export interface OrderForwardResult {
  /** As it is now: since the list was read, the buyer may have replaced the receipt, or its link may have ended. */
  order: PresentationOrder;
  /** For the branch's chat. */
  share_text: string;
  /** Opens that chat. */
  telegram_url: string;
  telegram: string;
}

export async function forwardPresentationOrder(
  { id, branch_name }: PresentationOrder,
  branch_id: number,
): Promise<OrderForwardResult> {
  const sent = { branch_id, was: { branch_name } };
  const { order, share_text, telegram_url, telegram } = await act('forward', id, sent, { passing: true });
  return {
    order: parsePresentationOrder(order),
    share_text: toText(share_text),
    telegram_url: toText(telegram_url),
    telegram: toText(telegram),
  };
}

/** Only these count down. */
export const isOrderOpen = ({ status }: PresentationOrder): boolean => status === 'pending' || status === 'forwarded';
export const isOrderUndecided = ({ status }: PresentationOrder): boolean =>
  status !== 'approved' && status !== 'rejected';

/** In milliseconds. */
export const orderTimeLeft = ({ expires_at }: PresentationOrder, now = Date.now()): number =>
  Math.max(0, expires_at - now);

/** An order whose time is over is shown as expired before the server says so. */
export const shownStatus = (order: PresentationOrder, now = Date.now()): string =>
  isOrderOpen(order) && !orderTimeLeft(order, now) ? 'expired' : order.status;
