import { randomBytes } from 'node:crypto';
import { holderFields, paymentFields, type TicketHolder } from '../../common/events/order';
import { birrText } from '../../common/money';
import { phoneDigits, phoneMatchKey } from '../../common/phones';
import { filled, inEach, say } from '../../common/words';
import type { Connection, Row } from '../core/database';
import { idIn, listIn, objectIn, recordIn, type Sent, textIn, wholeIn, wrongField } from '../core/fields';
import { uploadOf } from '../core/files';
import { type Call, post, Refusal } from '../core/http';
import { memberOfLink } from '../core/members';
import { keepPrivate, mayRead } from '../core/privateFiles';
import { sql } from '../core/sql';
import { notify, notifyOfStranger } from '../notifications/notify';
import { notices, refusals, words } from './events.texts';
import { isKept, isOpen, isSold, manages } from './figures';

/** Whose receipts are among the private files: for the buyer, who sent them, and for who decides. */
export const receiptOwner = 'ticket receipt';

mayRead(receiptOwner, ({ db, me }, { path }) =>
  db.row(sql`
    select from ticket_orders o join events e on e.id = o.event_id where o.receipt = ${path} and ${manages(me)}`),
);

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

interface Purchase {
  event_id: number;
  type_id: number;
  buyer: TicketHolder;
  holders: TicketHolder[];
  /** The member who buys; nobody for strangers and at the door. */
  member_id?: number | null;
  /** Whose link sold it. */
  ref_id?: number | null;
  pay_method: 'telebirr' | 'cash';
  pay_ref?: string;
  receipt?: string;
}

/**
 * The only way to tickets: takes as many as there are holders, or refuses. Who buys the same type waits meanwhile, on
 * whichever server, so that nobody is sold what another has just got.
 */
export async function takeTickets(db: Connection, purchase: Purchase): Promise<Row> {
  const { event_id, type_id, buyer, holders, pay_method } = purchase;
  const type = await db.row(sql`
    select price, quantity from ticket_types where id = ${type_id} and event_id = ${event_id} and is_active
    for no key update`);
  const taken = await db.row(sql`
    select count(*)::int as tickets from ticket_orders o join tickets t on t.order_id = o.id
    where o.type_id = ${type_id} and (${isSold} or ${isKept})`);
  const left = type ? type.quantity - taken?.tickets : 0;
  if (left < 1) throw new Refusal(409, refusals.soldOut);
  if (left < holders.length) throw new Refusal(409, filled(refusals.fewLeft, { n: left }));

  const isFree = type?.price === 0;
  const order = await db.row(sql`
    insert into ticket_orders (event_id, type_id, key, member_id, ref_id, buyer_name, buyer_phone, price, pay_method, pay_ref,
      receipt, status)
    values (${event_id}, ${type_id}, ${newKey()}, ${purchase.member_id || null}, ${purchase.ref_id || null}, ${buyer.name},
      ${buyer.phone}, ${type?.price}, ${isFree ? 'free' : pay_method}, ${purchase.pay_ref ?? ''}, ${purchase.receipt ?? ''},
      ${isFree || pay_method === 'cash' ? 'approved' : 'pending'})
    returning *`);
  const tickets = holders.map((holder) => ({ ...holder, key: phoneMatchKey(holder.phone), code: newKey() }));
  await db.rows(sql`
    insert into tickets (order_id, code, holder_name, holder_phone, holder_id)
    select ${order?.id}::int, code, name, phone, (
      -- A number that several have says nothing, unless the buyer is one of them.
      select coalesce(max(id) filter (where id = ${order?.member_id}::int), case when count(*) = 1 then min(id) end)
      from members where key <> '' and phone_key = key)
    from jsonb_to_recordset(${JSON.stringify(tickets)}::jsonb) h (name text, phone text, key text, code text)`);
  return order as Row;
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

/**
 * Buys tickets, for members in the app and for strangers on the sale page, whose form names the member whose link it is
 * (`ref`). Free ones are valid at once; others wait until the leader has found the payment.
 */
post(
  '/v1/tickets/public.php',
  async (call) => {
    const { db, me, body, site, language } = call;
    const event = await db.row(sql`
      select e.*, ${isOpen} as is_open from events e join members l on l.id = e.leader_id
      where e.code = ${textIn(body, 'e', 40).toUpperCase()} and e.status <> 'draft' and l.status <> 'blocked'`);
    if (!event) throw new Refusal(404, refusals.notFound);
    if (!event.is_open) throw new Refusal(409, refusals.closed);
    const type_id = idIn(body, 'type_id');
    const type = await db.row(sql`select price from ticket_types where id = ${type_id} and event_id = ${event.id}`);

    const buyer = recordIn(body, holderFields);
    const holders = holdersIn(body, buyer);
    if (holders.length > event.max_per_order)
      throw wrongField('qty', filled(refusals.tooMany, { n: event.max_per_order }));
    for (const [place, { name, phone }] of [buyer, ...holders].entries()) {
      const whose = place > 1 ? ` ${place}` : '';
      if (name.length < 2) throw wrongField(`name${whose}`, refusals.name);
      if (phoneDigits(phone).length < 9) throw wrongField(`phone${whose}`, refusals.phone);
    }
    const isPaid = type?.price > 0;
    const pay_ref = isPaid ? recordIn(body, paymentFields).pay_ref.toUpperCase() : '';
    const receipt = isPaid ? uploadOf(call, 'receipt') : undefined;
    if (isPaid && pay_ref.length < 4) throw wrongField('pay_ref', refusals.payRef);
    if (isPaid && !receipt) throw wrongField('receipt', refusals.receipt);

    const order = await takeTickets(db, {
      event_id: event.id,
      type_id,
      buyer,
      holders,
      member_id: me.id,
      ref_id: (await memberOfLink(db, textIn(body, 'ref', 60)))?.id,
      pay_method: 'telebirr',
      pay_ref,
      receipt: receipt && (await keepPrivate(call, receiptOwner, receipt)),
    });
    if (order.status === 'approved') await tellTicketsReady(call, order);
    else
      await notifyOfStranger(call, event.leader_id, {
        type: 'ticket_order',
        title: notices.ordered,
        message: notices.check,
        values: {
          name: buyer.name,
          title: event.title,
          price: inEach((each) => birrText(order.price * holders.length, each)),
        },
        link_type: 'ticket_order',
        link_id: event.id,
        icon: 'assignment',
      });
    const page = `/ticket/${order.key}`;
    const message = say(order.status === 'approved' ? words.ready : words.ordered, language);
    return { success: true, status: order.status, message, ticket_url: site + page, page: `${page}?lang=${language}` };
  },
  {
    open: true,
    files: { receipt: { kinds: ['image', 'pdf'], megabytes: 10 } },
    // A crowd at the door shares one address.
    limit: { times: 300, minutes: 10 },
  },
);
