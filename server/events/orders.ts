/*
 * Lists the ticket orders and attendees of an event, and carries out what its seller does with
 * them: approve, reject, sell for cash, cancel a ticket, note money paid back. A decision goes
 * through `ordersToDecide`, which locks the orders, then the checks, then `decide`, and only then
 * is the buyer told. Cash sales run through `sellForCash`, both at first and when the form is
 * changed. `ordersFor` shapes orders for the seller's list, the cash sale's answer and the buyer's
 * own list.
 */
import { holderFields, type ListedOrder, refusalFields } from '../../common/events/order';
import { isLeader } from '../../common/leaders';
import { birrText } from '../../common/money';
import { soughtDigits } from '../../common/phones';
import { inEach, say } from '../../common/words';
import { isChangedSince } from '../core/changes';
import type { Connection, Row } from '../core/database';
import {
  decimalIn,
  flagIn,
  idIn,
  listIn,
  objectIn,
  oneOfIn,
  pageIn,
  recordIn,
  textIn,
  wholeIn,
  wrongField,
} from '../core/fields';
import { type Call, get, type Me, post, Refusal } from '../core/http';
import { superAdmins } from '../core/members';
import { paymentInWords, refuseUnseenPayment, sameNumber, usedIn } from '../core/payments';
import { linkKeyOf, linkWith } from '../core/privateFiles';
import { hasText } from '../core/search';
import { bounded, ownColumns, type Sql, selected, sql } from '../core/sql';
import { asItStands } from '../core/writtenOnce';
import { type Notice, noticeIsDone, notify } from '../notifications/notify';
import {
  codeOf,
  holdersFor,
  orderMade,
  refuseOtherPrice,
  refuseWithoutPlaces,
  takeTickets,
  tellTicketsReady,
} from './buying';
import { ownEvent } from './events';
import { notices, refusals, words } from './events.texts';
import { attendanceColumn, attendanceOf, isLate, manages, owed, owedWhere, ticketStatus } from './figures';
import { holdersOf, ticketNotice } from './holders';

/**
 * A row as the query gives it. `ordersFor` makes `amount`, `receipt_url` and `used_in` out of
 * these four fields, which are not sent themselves.
 */
interface StoredOrder extends Omit<ListedOrder, 'amount' | 'receipt_url' | 'used_in'> {
  /** Of one ticket. */
  price: number;
  receipt: string;
  link_key: string | null;
  same_number: Row[];
}

/** Orders `o` as the app reads them. Their receipts open without a session, for some hours. */
export async function ordersFor(
  call: Pick<Call, 'db' | 'me' | 'site' | 'language'>,
  which: Sql,
  page = sql``,
): Promise<ListedOrder[]> {
  const { db, me, site, language } = call;
  // `qty` counts cancelled tickets, too, so the amount stays what was ordered: three at 200 with
  // one cancelled are still 600. `attendee_names` and `codes` both follow the ticket ids, so the
  // same place in each means the same ticket; an order that isn't approved has no codes.
  const fields = selected<StoredOrder>({
    ...ownColumns('o', ['id', 'buyer_name', 'buyer_phone', 'price', 'pay_method', 'pay_ref', 'receipt']),
    ...ownColumns('o', ['status', 'reject_reason', 'pays_back', 'paid_to', 'created_at', 'held_until']),
    is_off: sql`e.status = 'cancelled'`,
    is_late: isLate,
    owed,
    qty: sql`(select count(*)::int from tickets where order_id = o.id)`,
    type_name: sql`y.name`,
    event_title: sql`e.title`,
    host_name: sql`(select full_name from members where id = e.leader_id)`,
    ticket_url: sql`${site}::text || '/ticket/' || o.key`,
    currency: sql`'ETB'`,
    attendee_names: sql`array(select holder_name from tickets where order_id = o.id order by id)`,
    // An empty one stands for a ticket that was cancelled.
    codes: sql`array(select case when is_void then '' else code end from tickets
      where order_id = o.id and o.status = 'approved' order by id)`,
    link_key: linkKeyOf(sql`o.receipt`),
    // For who decides: a buyer was told when they sent it.
    same_number: sql`case when ${manages(me)} then ${sameNumber(me, 'ticket', 'o')} else '[]' end`,
  });
  const rows = await db.rows<StoredOrder>(
    bounded(sql`
      select ${fields}
      from ticket_orders o join ticket_types y on y.id = o.type_id join events e on e.id = o.event_id
      where ${which} order by o.created_at desc, o.id desc ${page}`),
  );
  return rows.map(({ receipt: path, link_key, price, same_number, ...order }) => ({
    ...order,
    used_in: usedIn(same_number, language),
    amount: price * order.qty,
    // The app tells a document by the address's ending.
    receipt_url: link_key ? `${linkWith(call, path, link_key)}&file=${path.slice(-8)}` : '',
  }));
}

/** Undecided orders of the caller's events, held until the call is done; those that have been decided so are returned, too. */
async function ordersToDecide(db: Connection, me: Me, ids: number[], status: 'approved' | 'rejected'): Promise<Row[]> {
  // Locks are taken in the order of ids, so two calls with overlapping lists wait for each other
  // instead of deadlocking. Orders of events the caller doesn't manage just drop out; only when
  // none is left is it a 404.
  const orders = await db.rows(sql`
    select o.*, e.leader_id, e.title, e.status = 'cancelled' as is_off, (select count(*)::int from tickets where order_id = o.id) as qty
    from ticket_orders o join events e on e.id = o.event_id
    where o.id = any(${ids}::int[]) and ${manages(me)} order by o.id for no key update of o`);
  if (!orders.length) throw new Refusal(404, refusals.noOrder);
  // An order that already has the wanted status passes, so that a form whose answer was lost can
  // be sent again. Rejecting order 1, pending, and order 2, approved, goes on with 1 alone.
  const open = orders.filter((order) => order.status === 'pending' || order.status === status);
  if (!open.length) throw new Refusal(409, refusals.decided);
  return open;
}

/**
 * Writes the decision on an order that `ordersToDecide` has locked; it doesn't check the old
 * status itself. On approval no refusal is passed, and the defaults write an empty reason and no
 * `pays_back`.
 */
async function decide(
  db: Connection,
  me: Me,
  order: Row,
  status: string,
  { reason, pays_back } = { reason: '', pays_back: false },
): Promise<void> {
  await db.rows(sql`
    update ticket_orders set status = ${status}, reject_reason = ${reason}, pays_back = ${pays_back}, decided_by = ${me.id}, decided_at = now(),
      held_until = null, sent_from = ''
    where id = ${order.id}`);
  const { event_id, leader_id } = order;
  // The sellers' notice is kept per event, so it is done only when none of the event's orders is
  // pending any more. The update above counts already: if the last three are rejected together,
  // the third one ends it.
  if (!(await db.row(sql`select from ticket_orders where event_id = ${event_id} and status = 'pending' limit 1`)))
    await noticeIsDone(db, [leader_id, ...(await superAdmins(db))], { type: 'ticket_order', link_id: event_id });
}

const paymentOf = ({ qty, price, pay_ref }: Row) => ({ qty, amount: price * qty, pay_ref });

post(
  '/v1/tickets/orders.php?action=approve',
  async (call) => {
    const { db, me, body, language } = call;
    const [order] = (await ordersToDecide(db, me, [idIn(body, 'id')], 'approved')) as [Row];
    // An order that was approved before skips all this: it gets the same answer, but no second
    // notice. The checks come before `decide`, so a refusal leaves the order pending, and the
    // buyer is told only after the decision is written.
    if (order.status === 'pending') {
      if (order.is_off) throw new Refusal(409, refusals.off);
      refuseUnseenPayment(body, paymentOf(order));
      await refuseWithoutPlaces(db, order);
      await decide(db, me, order, 'approved');
      await tellTicketsReady(call, order);
    }
    return { success: true, message: say(words.approved, language, { n: order.qty }) };
  },
  { may: isLeader },
);

/**
 * One order, or several at once (`ids`): somebody may have sent many that were never paid. Those of them that were
 * corrected since the leader has read them go on waiting.
 */
post(
  '/v1/tickets/orders.php?action=reject',
  async (call) => {
    const { db, me, body, language } = call;
    const areMany = 'ids' in body;
    const ids = areMany ? listIn(body, 'ids', 5000, idIn) : [idIn(body, 'id')];
    const orders = await ordersToDecide(db, me, ids, 'rejected');
    const refusal = recordIn(body, refusalFields);
    const { reason, pays_back } = refusal;
    // `was` is what the form had read: for several orders a list whose entries carry their ids,
    // for one order a single object, which is given its id here. The map then serves both.
    const read = areMany ? listIn(body, 'was', 5000, objectIn) : [{ ...objectIn(body, 'was'), id: ids[0] }];
    const was = new Map(read.map((each) => [idIn(each, 'id'), each]));
    const isOther = (order: Row) => order.reject_reason !== reason || order.pays_back !== pays_back;
    // When the answer was lost, the same form may put its reason right. What another phone has decided stands.
    const isCorrection = (order: Row) => {
      // An order rejected as "late" becomes "wrong sum" only if the form had read "late" there. If
      // another phone has written something else meanwhile, the two differ and its words stay.
      const said = was.get(order.id);
      return isOther(order) && said?.reason === order.reject_reason && said?.pays_back === order.pays_back;
    };
    const waiting = orders.filter((order) => order.status === 'pending' || isCorrection(order));
    if (!areMany && !waiting.length && orders.some(isOther)) throw new Refusal(409, refusals.decided);
    // For one order the payment check may throw and end the call. For several, an order whose
    // payment has changed goes into `corrected`, and the rest are still rejected.
    if (!areMany) for (const order of waiting) refuseUnseenPayment(body, paymentOf(order));
    const corrected = waiting.filter((order) => isChangedSince(was.get(order.id) ?? {}, paymentOf(order)));
    for (const order of waiting.filter((each) => !corrected.includes(each))) {
      await decide(db, me, order, 'rejected', refusal);
      const { member_id, title, event_id } = order;
      const noticeOf = (why: string, isPaidBack: boolean): Notice => ({
        type: 'ticket',
        title: isPaidBack ? notices.paysBack : notices.refused,
        message: why ? '{title}: {why}' : '{title}',
        values: { title, why },
        link_type: 'tickets',
        link_id: event_id,
        icon: 'cancel',
      });
      // `order` was read before `decide`, so it still has the old reason: `before` is the notice
      // as it was worded last time, and undefined on a first rejection.
      const before = order.status === 'rejected' ? noticeOf(order.reject_reason, order.pays_back) : undefined;
      if (member_id) await notify(call, member_id, noticeOf(reason, pays_back), before);
    }
    // Orders that had been rejected before count as well, so a form sent again doesn't report
    // fewer: five found and one corrected make four.
    const done = say(areMany ? words.rejectedAll : words.rejected, language, { n: orders.length - corrected.length });
    const names = corrected.map((order) => `${order.buyer_name} (${say(paymentInWords(paymentOf(order)), language)})`);
    const stay = names.length > 0 && say(words.corrected, language, { names: names.join(', ') });
    return { success: true, message: [done, stay].filter(Boolean).join(' · ') };
  },
  { may: isLeader },
);

/**
 * `before` is the order this form has made already, absent on a first sale. One that `stands` is
 * kept and only read again; any other goes to `takeTickets` together with the new purchase.
 * Locking the ticket type first makes cash sales of the same type wait for one another.
 */
async function sellForCash(call: Call, before?: Row): Promise<unknown> {
  const { db, me, body } = call;
  const event = await ownEvent(db, me, idIn(body, 'event_id'), sql``);
  const { name, phone } = holderFields;
  const buyer = {
    name: textIn(body, 'buyer_name', name.longest),
    phone: textIn(body, 'buyer_phone', phone.longest),
  };
  if (buyer.name.length < 2) throw wrongField('buyer_name', refusals.name);
  const phones = listIn(body, 'phones', 1000, (sent, field) => textIn(sent, field, phone.longest));
  const names = listIn(body, 'names', 1000, (sent, field) => textIn(sent, field, name.longest));
  const named = names.map((each, place) => ({ name: each, phone: phones[place] ?? '' }));
  const type_id = idIn(body, 'type_id');
  const type = await db.row(sql`
    select * from ticket_types where id = ${type_id} and event_id = ${event.id} for no key update`);
  const holders = holdersFor(buyer, named, wholeIn(body, 'qty', 1, 1000) ?? 1);
  // After the event is called off a sale can still be put right, but not grow: 3 tickets may
  // become 2, not 4. A new sale is measured against 0 and so refused.
  if (event.status === 'cancelled' && holders.length > (before?.qty ?? 0)) throw new Refusal(409, refusals.off);
  // Somebody has come in with it, or a part was cancelled: it can't be had once more, and other words are another sale.
  if (before?.stands) {
    const isRepeated = call.isRepeated && !before.cancelled;
    await asItStands({ db, isRepeated }, sql`select from ticket_orders where id = ${before.id}`);
  }
  // What `refuseOtherPrice` returns is itself the answer to the form, given before `takeTickets`
  // is reached. An order that stands is not asked about its price again.
  const otherPrice = type && !before?.stands && (await refuseOtherPrice(call, type, holders.length, before));
  if (otherPrice) return otherPrice;
  const purchase = {
    event_id: event.id,
    type_id,
    buyer,
    holders,
    pay_method: 'cash',
  } as const;
  const order = before?.stands ? before : await takeTickets(db, purchase, before);
  if (!before) await tellTicketsReady(call, order);
  return { success: true, order: (await ordersFor(call, sql`o.id = ${order.id}`))[0] };
}

/** Tickets for cash, valid at once, also when the sale on the web has ended. */
post('/v1/tickets/orders.php?action=manual', (call) => sellForCash(call), {
  may: isLeader,
  makes: {
    id: ({ order }) => order.id,
    as: 'order_id',
    change: async (call) => sellForCash(call, await orderMade(call)),
  },
});

post(
  '/v1/tickets/orders.php?action=void_ticket',
  async (call) => {
    const { db, me, body } = call;
    // The ticket is locked, so of two phones cancelling it the second finds `is_void` set and
    // returns without another notice.
    const ticket = await db.row(sql`
      select t.id, t.is_void, t.holder_name, t.order_id, e.id as event_id from tickets t
      join ticket_orders o on o.id = t.order_id join events e on e.id = o.event_id
      where t.id = ${idIn(body, 'ticket_id')} and ${manages(me)} for no key update of t`);
    if (!ticket) throw new Refusal(404, refusals.noTicket);
    if (ticket.is_void) return { success: true };
    const members = await holdersOf(db, sql`t.id = ${ticket.id}`);
    await db.rows(sql`update tickets set is_void = true where id = ${ticket.id}`);
    const event = (await db.row(sql`
      select e.*, full_name as host from events e join members l on l.id = e.leader_id where e.id = ${ticket.event_id}`)) as Row;
    const values = { name: ticket.holder_name, host: event.host };
    await notify(
      call,
      members,
      ticketNotice(event, { title: notices.cancelled, message: notices.askHost, values, icon: 'cancel' }),
    );
    return { success: true };
  },
  { may: isLeader },
);

/**
 * The seller has paid back what they read there (`amount`), of which a second phone may have told already. With the money of
 * an event that was called off, its tickets are gone, whatever becomes of it: also when another phone has put it on again
 * since the seller has read that it `is_off`.
 */
post(
  '/v1/tickets/orders.php?action=paid_back',
  async (call) => {
    const { db, me, body } = call;
    const id = idIn(body, 'id');
    const amount = decimalIn(body, 'amount') ?? 0;
    // Locked in a query of its own, so that the next one reads `owed` only after a second phone's
    // payment is written. Read together with the lock, the figure could be from before the wait.
    await db.rows(sql`select from ticket_orders where id = ${id} for no key update`);
    const isOff = sql`(e.status = 'cancelled' or ${flagIn(body, 'is_off')}::boolean)`;
    const order = await db.row(sql`
      select o.*, e.title, ${isOff} as is_off, ${owedWhere(isOff)} as owed
      from ticket_orders o join events e on e.id = o.event_id where o.id = ${id} and ${manages(me)}`);
    if (!order) throw new Refusal(404, refusals.noOrder);
    // With 500 owed, 300 is added; 600 is more than is owed and changes nothing, as does zero. The
    // answer is success all the same, since another phone may have told of this money already.
    if (amount <= 0 || order.owed < amount) return { success: true };
    await db.rows(sql`update ticket_orders set paid_back = paid_back + ${amount} where id = ${id}`);
    if (order.is_off) await db.rows(sql`update tickets set is_void = true where order_id = ${id}`);
    if (order.member_id)
      await notify(call, order.member_id, {
        type: 'ticket',
        title: notices.paidBack,
        message: '{title}',
        values: { title: order.title, price: inEach((each) => birrText(amount, each)) },
        link_type: 'tickets',
        link_id: order.event_id,
        icon: 'check_circle',
        openly: true,
      });
    return { success: true };
  },
  { may: isLeader },
);

/** How many of an event's tickets stand how (`AttendanceCounts`). */
export async function countsOf(db: Connection, event: number): Promise<Row> {
  const rows = await db.rows(sql`
    select attendance, count(*)::int as count
    from (${attendanceOf(sql`o.event_id = ${event} and o.status = 'approved'`)}) t group by attendance`);
  // States without a ticket are left out, not sent as 0: five `completed` and two `inside` give a
  // `total` of 7 and just those two counts.
  return {
    total: rows.reduce((sum, { count }) => sum + count, 0),
    ...Object.fromEntries(rows.map(({ attendance, count }) => [attendance, count])),
  };
}

/**
 * The tickets of an event that are paid, found by a holder's name or phone, the buyer's phone, or how the code begins. A
 * part of them may be asked for: `total` and `used` are the figures of all that were found.
 */
async function attendees({ db, me, query, site }: Call) {
  const event = await ownEvent(db, me, idIn(query, 'event_id'), sql``);
  const sought = textIn(query, 'q', 200);
  const digits = soughtDigits(sought);
  const code = codeOf(sought);
  // Digits must stand together within one phone: the space between the two numbers is kept, so the
  // end of one and the start of the other don't match as one. Empty digits are shut out, as
  // `strpos` finds an empty text everywhere. Codes count from four characters on.
  const isSought = sql`
    (${hasText(sql`t.holder_name`, sought)} or ${code.length >= 4} and starts_with(t.code, ${code})
      or ${digits} <> '' and strpos(regexp_replace(t.holder_phone || ' ' || t.buyer_phone, '[^0-9 ]', '', 'g'), ${digits}) > 0)`;
  const found = sql`
    select * from (${attendanceOf(sql`o.event_id = ${event.id} and o.status = 'approved'`)}) t
    where ${textIn(query, 'att', 20)} in ('', t.attendance) and ${isSought}`;
  const figures = await db.row(sql`
    select count(*)::int as total, (count(*) filter (where ${ticketStatus} = 'used'))::int as used from (${found}) t`);
  const rows = await db.rows(
    bounded(sql`
      select t.id, t.code, t.holder_name, t.holder_phone, ${ticketStatus} as status, y.name as type_name, t.price, t.buyer_phone,
        ${site}::text || '/ticket/' || t.code as ticket_url, coalesce(r.full_name, '') as ref_name,
        ${attendanceColumn} as attendance
      from (${found}) t join ticket_types y on y.id = t.type_id left join members r on r.id = t.ref_id
      order by t.holder_name, t.id ${pageIn(query, 5000, 5000)}`),
  );
  return { success: true, counts: await countsOf(db, event.id), attendees: rows, ...figures };
}

get(
  '/v1/tickets/orders.php',
  async (call) => {
    const { db, query, me } = call;
    if (oneOfIn(query, 'view', ['orders', 'attendees'], 'orders') === 'attendees') return attendees(call);
    const status = oneOfIn(query, 'status', ['pending', 'approved', 'rejected', 'owed', 'all'], 'all');
    // Access is part of the condition: for somebody else's event the list is empty with a total of
    // 0, not a refusal. It names only `o` and `e`, which the count and `ordersFor` both join under
    // these names.
    const which = sql`
      o.event_id = ${idIn(query, 'event_id')} and ${manages(me)}
      and case ${status} when 'all' then true when 'owed' then ${owed} > 0 else o.status = ${status} end`;
    const all = await db.row(
      sql`select count(*)::int as total from ticket_orders o join events e on e.id = o.event_id where ${which}`,
    );
    return { success: true, orders: await ordersFor(call, which, pageIn(query, 5000, 5000)), ...all };
  },
  { may: isLeader },
);
