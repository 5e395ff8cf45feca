import { randomBytes } from 'node:crypto';
import {
  holderFields,
  holdHours,
  mostKept,
  paymentFields,
  shownFields,
  type TicketHolder,
} from '../../common/events/order';
import { saleWords } from '../../common/events/saleWords';
import type { FieldsOf } from '../../common/fields';
import { birrText } from '../../common/money';
import { phoneDigits, phoneMatchKey } from '../../common/phones';
import { filled, inEach, say, type Words } from '../../common/words';
import { strangersWait } from '../core/crowds';
import type { Connection, Row } from '../core/database';
import { fieldsIn, idIn, listIn, objectIn, recordIn, type Sent, textIn, wholeIn, wrongField } from '../core/fields';
import { uploadOf } from '../core/files';
import { waitsForAnswer } from '../core/fullDisk';
import { type Call, post, Refusal } from '../core/http';
import { memberOfLink, stillLeads } from '../core/members';
import { payKey, pointOut, refuseUnseenPrice, refuseUsedNumber, tellsPayments } from '../core/payments';
import { dropPrivate, forgetUnless, keepPrivate, mayRead } from '../core/privateFiles';
import { putInto, sql } from '../core/sql';
import { receiptFile } from '../core/uploads';
import { notify, notifyOfStranger } from '../notifications/notify';
import { notices, refusals, words } from './events.texts';
import { isKept, isLate, isOpen, isSold, manages } from './figures';
import { isMoved, ticketNotice, timeAndPlace } from './holders';

/** Whose receipts are among the private files: for the buyer, who sent them, and for who decides. */
export const receiptOwner = 'ticket receipt';

mayRead(receiptOwner, ({ db, me }, { path }) =>
  db.row(sql`
    select from ticket_orders o join events e on e.id = o.event_id where o.receipt = ${path} and ${manages(me)}`),
);

// A refused one may be wrong, and is looked at again.
forgetUnless(
  receiptOwner,
  sql`exists (
    select from ticket_orders
    where receipt = f.path and (status <> 'rejected' or pays_back or decided_at > now() - interval '30 days'))`,
);

waitsForAnswer(sql`select receipt as path from ticket_orders where status = 'pending'`);

/** 128 bits that nobody guesses, in capitals and digits that can't be mistaken for each other when they are typed. */
export const newKey = (): string =>
  BigInt(`0x${randomBytes(16).toString('hex')}`)
    .toString(32)
    .padStart(26, '0')
    .replace(/[a-v]/g, (digit) => 'ABCDEFGHJKMNPQRSTVWXYZ'[Number.parseInt(digit, 32) - 10] as string);

/** A ticket's code as it was scanned, or its beginning as it was typed by hand, however that is written. */
export function codeOf(text: string): string {
  const code = text
    .toUpperCase()
    .replace(/^QVLT:/, '')
    .replace(/[\s-]/g, '');
  return code.replace(/O/g, '0').replace(/[IL]/g, '1');
}

tellsPayments(sql`
  select 'ticket' as kind, o.id, o.pay_key, o.member_id as payer, e.leader_id as payee, o.buyer_name as name, e.title,
    o.created_at
  from ticket_orders o join events e on e.id = o.event_id
  where o.pay_key <> '' and (o.status <> 'rejected' or o.pays_back)`);

/** A type of ticket, and how many are left beside those of this order. Who sells the same one waits meanwhile, on whichever server. */
async function typeWithPlaces(db: Connection, id: number, order: number): Promise<Row | undefined> {
  const type = await db.row(sql`select * from ticket_types where id = ${id} for no key update`);
  const taken = await db.row(sql`
    select count(*)::int as tickets from ticket_orders o join tickets t on t.order_id = o.id
    where o.type_id = ${id} and o.id <> ${order} and (${isSold} or ${isKept})`);
  return type && { ...type, left: type.quantity - taken?.tickets };
}

/** An order that waits loses its places when its time is over; it can be approved as long as there are others. */
export async function refuseWithoutPlaces(db: Connection, order: Row): Promise<void> {
  const type = await typeWithPlaces(db, order.type_id, order.id);
  // By the clock, now that nobody else is selling: the call may have waited since before the time was over.
  const kept = await db.row(sql`select from ticket_orders where id = ${order.id} and held_until > clock_timestamp()`);
  const left = Math.max(0, type?.left);
  if (!kept && left < order.qty) throw new Refusal(409, filled(refusals.noPlaces, { n: left }));
}

interface Purchase {
  event_id: number;
  type_id: number;
  buyer: TicketHolder;
  holders: TicketHolder[];
  /** The member who buys; nobody for strangers and at the door. */
  member_id?: number | null;
  /** Where strangers buy from. */
  sent_from?: string;
  /** Whose link sold it. */
  ref_id?: number | null;
  pay_method: 'telebirr' | 'cash';
  pay_ref?: string;
  receipt?: string;
  /** Where the form was opened before the event moved. */
  shown?: Partial<FieldsOf<typeof shownFields>>;
}

/**
 * How many more places of an event are kept for a buyer; none once its sale has ended. What is ordered beyond that can still
 * be approved, but invented orders must not sell out an event.
 */
export async function placesToKeep(
  db: Connection,
  {
    event_id,
    member_id,
    sent_from = '',
    phone = '',
  }: Pick<Purchase, 'event_id' | 'member_id' | 'sent_from'> & { phone?: string },
  order = 0,
): Promise<number> {
  const kept = (await db.row(sql`
    select count(*) filter (where o.member_id = ${member_id || null}::int)::int as member,
      count(*) filter (where o.member_id is null and o.sent_from = ${sent_from})::int as network,
      count(*) filter (where o.member_id is null
        and right(regexp_replace(o.buyer_phone, '[^0-9]', '', 'g'), 9) = ${phoneMatchKey(phone)})::int as phone,
      (select sum(quantity)::int from ticket_types where event_id = ${event_id} and is_active) as places,
      (select ${isOpen} from events e where id = ${event_id}) as is_open
    from ticket_orders o join tickets t on t.order_id = o.id
    where o.event_id = ${event_id} and o.id <> ${order} and ${isKept}`)) as typeof mostKept & {
    places: number | null;
    is_open: boolean;
  };
  if (!kept.is_open) return 0;
  // Phone numbers can be invented: strangers of one network don't hold more than half of an event that is small.
  const most = { ...mostKept, network: Math.min(mostKept.network, Math.max(mostKept.phone, (kept.places ?? 0) / 2)) };
  const rest = (of: keyof typeof mostKept) => Math.max(0, Math.floor(most[of]) - kept[of]);
  return member_id ? rest('member') : Math.min(rest('phone'), rest('network'));
}

/** What was ordered at one price stays at that price, also when it is corrected; more of it costs what it costs now. */
const priceFor = (type: Row, quantity: number, before?: Row): number =>
  before && before.status !== 'rejected' && before.type_id === type.id && quantity <= before.qty
    ? before.price
    : type.price;

/**
 * The only way to tickets: takes as many as there are holders, or refuses. Nobody is sold what another has just got; who has
 * paid for it meanwhile has an order without a place, and the leader decides. An order that was there `before` becomes what
 * is wanted now.
 */
export async function takeTickets(db: Connection, purchase: Purchase, before?: Row): Promise<Row> {
  const { event_id, type_id, buyer, holders, pay_method } = purchase;
  const type = await typeWithPlaces(db, type_id, before?.id ?? 0);
  if (type?.event_id !== event_id) throw new Refusal(409, refusals.soldOut);
  const price = priceFor(type, holders.length, before);
  const waits = price > 0 && pay_method !== 'cash';
  if (!waits && (!type.is_active || type.left < 1)) throw new Refusal(409, refusals.soldOut);
  if (!waits && type.left < holders.length) throw new Refusal(409, filled(refusals.fewLeft, { n: type.left }));
  const isKept =
    waits &&
    type.left >= holders.length &&
    (await placesToKeep(db, { ...purchase, phone: buyer.phone }, before?.id)) >= holders.length;
  // Sending it again and again keeps nothing for longer.
  const since = before?.status === 'pending' ? before.created_at : new Date();
  const wanted = {
    event_id,
    type_id,
    ref_id: purchase.ref_id || null,
    buyer_name: buyer.name,
    buyer_phone: buyer.phone,
    price,
    pay_method: price > 0 ? pay_method : 'free',
    pay_ref: purchase.pay_ref ?? '',
    receipt: purchase.receipt ?? '',
    status: waits ? 'pending' : 'approved',
    held_until: isKept ? sql`${since}::timestamptz + ${holdHours}::int * interval '1 hour'` : null,
    sent_from: waits && !purchase.member_id ? (purchase.sent_from ?? '') : '',
  };
  const event = await db.row(sql`
    select starts_at as for_time, venue as for_venue, pay_phone as paid_to from events where id = ${event_id}`);
  const open = { reject_reason: '', decided_by: null, decided_at: null };
  const made = { key: newKey(), member_id: purchase.member_id || null, ...event, ...purchase.shown };
  const order = (await db.row(putInto('ticket_orders', before?.id, {}, { ...wanted, ...open }, made))) as Row;
  // Codes stay: somebody may have a picture of them.
  const codes = await db.rows(sql`
    with gone as (delete from tickets where order_id = ${order.id} returning id, code) select code from gone order by id`);
  const tickets = holders.map((holder, place) => ({
    ...holder,
    key: phoneMatchKey(holder.phone),
    code: codes[place]?.code ?? newKey(),
  }));
  await db.rows(sql`
    insert into tickets (order_id, code, holder_name, holder_phone, holder_id)
    select ${order.id}::int, code, name, phone, (
      -- A number that several have says nothing, unless the buyer is one of them.
      select coalesce(max(id) filter (where id = ${order.member_id}::int), case when count(*) = 1 then min(id) end)
      from members where key <> '' and phone_key = key)
    from jsonb_to_recordset(${JSON.stringify(tickets)}::jsonb) h (name text, phone text, key text, code text)`);
  return order;
}

/**
 * The order that a form has made whose answer never arrived, held until the call is done. It `stands` once somebody has
 * decided or come in with it. One of which all tickets were cancelled is gone.
 */
export async function orderMade(call: Pick<Call, 'db' | 'body'>): Promise<Row> {
  const order = await call.db.row(sql`
    select o.*, t.*, pays_back or status = 'approved' and (decided_at is not null or cancelled > 0 or visited) as stands
    from ticket_orders o, lateral (
      select count(*)::int as qty, (count(*) filter (where is_void))::int as cancelled,
        bool_or(id in (select ticket_id from ticket_visits)) as visited,
        json_agg(json_build_object('name', holder_name, 'phone', holder_phone) order by id) as holders
      from tickets where order_id = o.id) t
    where o.id = ${idIn(call.body, 'order_id')} for no key update of o`);
  if (!order || order.cancelled === order.qty) throw new Refusal(404, refusals.noOrder);
  return order;
}

/**
 * The app asks its members whether a form that comes again puts its order right. A page can't: there it does with the same
 * payment, or for the same people. A family has one phone, and its payments differ in a digit, so neither may count.
 */
const isSameOrder = ({ holders, pay_key }: Row, now: TicketHolder[], number: string): boolean =>
  (number !== '' && pay_key === payKey(number)) ||
  now.every(({ name }, place) => name === (holders[place]?.name ?? name));

/** That order, if its payment was corrected on its page since the form has said the same `number` before. */
function withCorrectedPayment(order: Row | undefined, body: Sent, number: string): Row | undefined {
  const said = payKey(number);
  const isSaidAgain = said !== '' && payKey(recordIn(objectIn(body, 'was'), paymentFields).pay_ref) === said;
  return isSaidAgain && order?.status !== 'rejected' && order?.pay_key !== said ? order : undefined;
}

/** What a buyer has read on the form is what they pay: another price is told first, and is theirs to accept. */
export const refuseOtherPrice = (call: Call, type: Row, quantity: number, before?: Row): Promise<Refusal | undefined> =>
  refuseUnseenPrice(call, `ticket ${type.id}`, priceFor(type, quantity, before), refusals.otherPrice);

/** Free tickets have no payment by which a form that was open twice is known: whoever has one already is pointed out once. */
async function refuseSecondTicket(call: Call, type: number, holders: TicketHolder[]): Promise<Refusal | undefined> {
  const holder = await call.db.row(sql`
    select holder_name as name, holder_phone as phone from tickets t join ticket_orders o on o.id = t.order_id
    where o.type_id = ${type} and o.status = 'approved' and not t.is_void and (holder_name, holder_phone) in (
      select name, phone from jsonb_to_recordset(${JSON.stringify(holders)}::jsonb) h (name text, phone text))
    limit 1`);
  return holder && pointOut(call, 'name', `${type} ${holder.phone}`, filled(refusals.hasTicket, { name: holder.name }));
}

/** As many holders as tickets are wanted. Whoever is not named comes with the buyer: "Abebe #2". */
export function holdersFor(buyer: TicketHolder, named: TicketHolder[], quantity: number): TicketHolder[] {
  return Array.from({ length: Math.max(named.length, quantity) }, (_, place) => ({
    name: named[place]?.name || (place ? `${buyer.name} #${place + 1}` : buyer.name),
    phone: named[place]?.phone || buyer.phone,
  }));
}

const holderIn = (sent: Sent, field: string) => recordIn(objectIn(sent, field), holderFields);

/** Whom tickets are for: the app sends a list; a form on a page has fields for each after the buyer, "name 2" and so on. */
function holdersIn(body: Sent, buyer: TicketHolder): TicketHolder[] {
  const quantity = wholeIn(body, 'qty', 1, 1000) ?? 1;
  const onPage = () =>
    Array.from({ length: quantity }, (_, place) =>
      place
        ? {
            name: textIn(body, `name ${place + 1}`, holderFields.name.longest),
            phone: textIn(body, `phone ${place + 1}`, holderFields.phone.longest),
          }
        : buyer,
    );
  return holdersFor(buyer, 'holders' in body ? listIn(body, 'holders', 1000, holderIn) : onPage(), quantity);
}

/** Tells the members who hold or bought a valid ticket, except whoever has just made it. */
export async function tellTicketsReady(call: Pick<Call, 'db' | 'me' | 'later'>, order: Row): Promise<void> {
  const { db, me } = call;
  const members = await db.rows(sql`
    select holder_id as id from tickets where order_id = ${order.id} union select ${order.member_id}::int`);
  const event = await db.row(sql`select title from events where id = ${order.event_id}`);
  await notify(
    call,
    members.map((member) => member.id).filter((member) => member && member !== me.id),
    {
      type: 'ticket',
      title: order.pay_method === 'telebirr' ? notices.paid : words.ready,
      message: '🎟️ {title}',
      values: { title: event?.title },
      link_type: 'tickets',
      link_id: order.event_id,
      icon: 'check_circle',
      openly: true,
    },
  );
}

async function answerWith({ db, site, language }: Call, order: Row, message: Words) {
  const page = `/ticket/${order.key}`;
  const { id, status, held_until } = order;
  const late = await db.row(sql`
    select l.full_name as host, e.status = 'cancelled' as is_off
    from ticket_orders o join events e on e.id = o.event_id join members l on l.id = e.leader_id
    where o.id = ${id} and o.status = 'pending' and (e.status = 'cancelled' or ${isLate})`);
  const said = say(!late ? message : late.is_off ? saleWords.offAsPaid : saleWords.late, language, {
    host: late?.host,
  });
  const ways = { ticket_url: site + page, page: `${page}?lang=${language}` };
  return { success: true, id, status, held_until, is_late: !!late, message: said, ...ways };
}

/** Orders tickets, or puts the words of a form that comes again in the place of its first ones. */
async function orderTickets(call: Call, before?: Row): Promise<unknown> {
  const { db, me, body } = call;
  const event = await db.row(sql`
    select e.*, ${isOpen} and ${stillLeads} as is_open from events e join members l on l.id = e.leader_id
    where e.code = ${textIn(body, 'e', 40).toUpperCase()} and e.status <> 'draft'
    for share of e`); // nobody gets a ticket once the leader has read that the sale is closed
  if (!event) throw new Refusal(404, refusals.notFound);
  const buyer = recordIn(body, holderFields);
  const holders = holdersIn(body, buyer);
  const typed = recordIn(body, paymentFields).pay_ref.toUpperCase();
  const corrected = withCorrectedPayment(before, body, typed);
  const said: string = corrected?.pay_ref ?? typed;
  if (before && !me.id && !isSameOrder(before, holders, said)) return orderTickets(call);
  if (before?.stands || (before && !event.is_open && before.status !== 'rejected')) {
    const isSame =
      JSON.stringify(before.holders) === JSON.stringify(holders.map(({ name, phone }) => ({ name, phone })));
    const message = before.status === 'approved' ? words.ready : words.ordered;
    return { ...(await answerWith(call, before, isSame ? message : words.stands)), stands: !isSame };
  }
  const type_id = idIn(body, 'type_id');
  const type = await db.row(sql`
    select * from ticket_types where id = ${type_id} and event_id = ${event.id} for no key update`);
  const isPaid = type !== undefined && priceFor(type, holders.length, before) > 0;
  const pay_ref = isPaid ? said : '';
  const receipt = isPaid ? uploadOf(call, 'receipt') : undefined;
  // Who was paying as the sale ended still has an order: whoever leads there decides.
  if (!event.is_open && !(pay_ref && receipt)) throw new Refusal(409, refusals.closed);
  const otherPrice = type && (await refuseOtherPrice(call, type, holders.length, before));
  if (otherPrice) return otherPrice;

  if (holders.length > event.max_per_order)
    throw wrongField('qty', filled(refusals.tooMany, { n: event.max_per_order }));
  for (const [place, { name, phone }] of [buyer, ...holders].entries()) {
    const whose = place > 1 ? ` ${place}` : '';
    if (name.length < 2) throw wrongField(`name${whose}`, refusals.name);
    if (phoneDigits(phone).length < 9) throw wrongField(`phone${whose}`, refusals.phone);
  }
  if (isPaid && pay_ref.length < 4) throw wrongField('pay_ref', refusals.payRef);
  if (isPaid && !receipt) throw wrongField('receipt', refusals.receipt);
  const usedNumber = !corrected && (await refuseUsedNumber(call, pay_ref, { kind: 'ticket', id: before?.id ?? 0 }));
  if (usedNumber) return usedNumber;
  const second = !isPaid && !before && (await refuseSecondTicket(call, type_id, holders));
  if (second) return second;

  if (before && !corrected) await dropPrivate(call, before.receipt);
  const shown = fieldsIn(body, shownFields);
  const purchase: Purchase = {
    shown,
    event_id: event.id,
    type_id,
    buyer,
    holders,
    member_id: me.id,
    sent_from: call.from,
    ref_id: (await memberOfLink(db, textIn(body, 'ref', 60)))?.id,
    pay_method: 'telebirr',
    pay_ref,
    receipt: corrected ? corrected.receipt : receipt && (await keepPrivate(call, receiptOwner, receipt)),
  };
  const order = await takeTickets(db, purchase, before);
  // Who was paying as the others were told hears it now; strangers read it on their page.
  if (!before && me.id && isMoved({ starts_at: order.for_time, venue: order.for_venue }, event))
    await notify(call, me.id, ticketNotice(event, { title: notices.moved, message: timeAndPlace(event) }));
  const isNews = order.status !== before?.status;
  if (isNews && order.status === 'approved') await tellTicketsReady(call, order);
  else if (isNews)
    await notifyOfStranger(call, event.leader_id, {
      type: 'ticket_order',
      title: notices.ordered,
      message: event.status === 'cancelled' ? notices.checkOff : notices.check,
      values: {
        name: buyer.name,
        title: event.title,
        price: inEach((each) => birrText(order.price * holders.length, each)),
      },
      link_type: 'ticket_order',
      link_id: event.id,
      icon: 'assignment',
    });
  return answerWith(call, order, order.status === 'approved' ? words.ready : words.ordered);
}

/**
 * Buys tickets, for members in the app and for strangers on the sale page, whose form names the member whose link it is
 * (`ref`). Free ones are valid at once; others wait until the leader has found the payment.
 */
post('/v1/tickets/public.php', (call) => orderTickets(call), {
  open: true,
  files: { receipt: receiptFile },
  // A crowd at the door shares one address.
  limit: { times: 300, minutes: 10, unless: strangersWait },
  makes: { id: ({ id }) => id, as: 'order_id', change: async (call) => orderTickets(call, await orderMade(call)) },
});
