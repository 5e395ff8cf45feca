import { leads } from '../../../common/leaders';
import { formatEtb } from '../../../common/money';
import { decisionFields, type ListedOrder, type OrderBranch } from '../../../common/outreach/order';
import { filled, type Language, languages, type Words } from '../../../common/words';
import { refuseUnseen } from '../../core/changes';
import type { Connection, Row } from '../../core/database';
import { idIn, oneOfIn, recordIn, wrongField } from '../../core/fields';
import { waitsForAnswer } from '../../core/fullDisk';
import { type Call, get, type Me, post, Refusal } from '../../core/http';
import { asCall, everyMinutes } from '../../core/jobs';
import { leaderInCharge } from '../../core/members';
import { refuseUnseenPayment, sameNumber, tellsPayments, usedIn } from '../../core/payments';
import { forgetUnless, linkFor, linkKeyOf, linkWith, mayRead } from '../../core/privateFiles';
import { bounded, type Sql, sql } from '../../core/sql';
import { firstOf } from '../../core/texts';
import { type Notice, noticeIsDone, notify, notifyOfAll } from '../../notifications/notify';
import { priceWords, tellProspect, worksFor } from './funnel';
import { forwarded, notices, refusals } from './orders.texts';
import { isDecided } from './place';

/** SQL for the orders that still can be decided. */
export const undecided = sql`presentation_orders.status in ('pending', 'forwarded', 'expired')`;

/** SQL that is true while a confirmed payment of a visitor `v` can be taken back: their prospect `p` has not gone on. */
export const canUndo = sql`(v.before_paid is not null and coalesce(p.status = v.before_paid->>'became', true))`;

/** So long a buyer is told to wait. */
export const holdMinutes = 180;
/** SQL for until when an order is held that goes on waiting: one whose time was over gets it anew. */
export const heldOn = sql`
  case when held_until > now() then held_until else now() + hold_minutes * interval '1 minute' end`;

const tabs = { wait: ['pending', 'forwarded'], done: ['approved'], closed: ['rejected', 'expired'] };

/** Whose the pictures of receipts are among the private files. */
export const receiptOwner = 'presentation order';

forgetUnless(
  receiptOwner,
  sql`exists (
    select from presentation_orders
    where receipt = f.path and (status <> 'rejected' or decided_at > now() - interval '30 days'))`,
);
waitsForAnswer(
  sql`select receipt as path from presentation_orders where status in ('pending', 'forwarded', 'expired')`,
);
mayRead(receiptOwner, ({ db, me }, { path }) =>
  db.row(sql`
    select from presentation_orders o join members m on m.id = o.member_id where o.receipt = ${path} and ${worksFor(me)}`),
);

tellsPayments(sql`
  select 'presentation' as kind, id, pay_key, null::int as payer, member_id as payee, full_name as name, ref as title,
    created_at
  from presentation_orders where pay_key <> '' and status <> 'rejected'`);

/** Orders as the app reads them (`PresentationOrder`). Their receipts open without a session, for some hours. */
async function ordersFor(call: Call, where: Sql): Promise<ListedOrder[]> {
  const { db, me, language } = call;
  const rows = await db.rows<
    Omit<ListedOrder, 'receipt_url' | 'receipt_is_pdf'> & {
      receipt: string;
      link_key: string | null;
      same_number: Row[];
    }
  >(
    bounded(sql`
      select o.id, o.ref, o.status, greatest(0, extract(epoch from o.held_until - now()))::int as remaining_sec,
        o.hold_minutes, o.item->>${language}::text as item_title, coalesce(o.paid, o.amount) as amount, 'ETB' as currency, o.full_name, o.phone,
        o.email, o.country, o.pay_ref, ${sameNumber(me, 'presentation', 'o')} as same_number, o.receipt, ${linkKeyOf(sql`o.receipt`)} as link_key,
        m.full_name as inviter_name, coalesce(o.sent_to->>${language}::text, '') as branch_name, o.secret_code, o.reject_reason,
        (m.id = ${me.id} or m.status = 'blocked') as is_mine, coalesce(o.visitor_id, 0) as visitor_id,
        case when p.owner_id = ${me.id} then p.id else 0 end as prospect_id,
        coalesce((v.before_paid->>'order_id')::int = o.id and ${canUndo}, false) as can_undo
      from presentation_orders o join members m on m.id = o.member_id
      left join presentation_visitors v on v.id = o.visitor_id left join prospects p on p.id = v.prospect_id
      where ${worksFor(me)} and ${where} order by o.created_at desc, o.id desc`),
  );
  return rows.map(({ receipt: path, link_key, same_number, ...order }) => ({
    ...order,
    used_in: usedIn(same_number, language),
    receipt_url: linkWith(call, path, link_key),
    receipt_is_pdf: path.endsWith('.pdf'),
  }));
}

const branchesFor = (db: Connection, language: Language): Promise<OrderBranch[]> =>
  db.rows(sql`
    select b.id, b.telegram, (
      select ${firstOf(sql`t.name`, language)} from order_branch_texts t where t.branch_id = b.id) as name
    from order_branches b order by b.place, b.id`);

get('/v1/orders/list.php', async (call) => {
  const { db, me, query, language } = call;
  const branches = await branchesFor(db, language);
  if ('id' in query) {
    const [order] = await ordersFor(call, sql`o.id = ${idIn(query, 'id')}`);
    if (!order) throw new Refusal(404, refusals.notFound);
    return { success: true, data: { order, branches } };
  }
  const can_team = leads(me);
  const isTeam = oneOfIn(query, 'scope', ['mine', 'team'], 'mine') === 'team' && can_team;
  const whose = isTeam ? sql`true` : sql`o.member_id = ${me.id}`;
  const counted = await db.rows(sql`
    select o.status, count(*)::int as count from presentation_orders o join members m on m.id = o.member_id
    where ${worksFor(me)} and ${whose} group by o.status`);
  const counts = Object.fromEntries(
    Object.entries(tabs).map(([tab, statuses]) => [
      tab,
      counted.reduce((sum, { status, count }) => sum + (statuses.includes(status) ? count : 0), 0),
    ]),
  );
  const orders = await ordersFor(
    call,
    sql`${whose} and o.status = any(${tabs[oneOfIn(query, 'tab', tabs, 'wait')]}::text[])`,
  );
  return { success: true, data: { orders, counts, branches, can_team } };
});

/**
 * An order that the caller may decide, held until the call is done; refuses one that has been decided. The visitor is held
 * first, as in every call: else two could wait for each other.
 */
async function openOrder(db: Connection, me: Me, id: number, decision?: Decision): Promise<Row> {
  await db.rows(sql`
    select from presentation_visitors where id = (select visitor_id from presentation_orders where id = ${id}) for update`);
  const order = await db.row(sql`
    select o.*, m.full_name as inviter from presentation_orders o join members m on m.id = o.member_id
    where o.id = ${id} and ${worksFor(me)} for update of o`);
  if (!order) throw new Refusal(404, refusals.notFound);
  // When the answer was lost, the member may have put the reason right.
  const isOwnRefusal = order.status === 'rejected' && decision?.status === 'rejected' && order.decided_by === me.id;
  if (isDecided(order) && !isOwnRefusal) throw new Refusal(409, refusals.decided);
  return order;
}

const visitorOf = (db: Connection, { visitor_id }: Row) =>
  db.row(sql`select * from presentation_visitors where id = ${visitor_id}`);

const statusOf = async (db: Connection, { id }: Row): Promise<string | undefined> =>
  (
    await db.row(sql`
    select status from prospects where id = (select prospect_id from presentation_visitors where id = ${id})`)
  )?.status;

/** Confirms the payment of a visitor, who is held, and keeps how it stood before: members take back what was a mistake. */
export async function confirmPayment(db: Connection, visitor: Row, confirm: () => Promise<void>, order_id?: number) {
  const status = (await statusOf(db, visitor)) ?? 'new';
  await confirm();
  const { id, pay_status, pay_amount, paid_at } = visitor;
  const before = { pay_status, pay_amount, paid_at, order_id, status, became: await statusOf(db, visitor) };
  await db.rows(sql`update presentation_visitors set before_paid = ${JSON.stringify(before)} where id = ${id}`);
}

interface Decision {
  status: 'approved' | 'rejected';
  secret_code?: string;
  reject_reason?: string;
  /** Where it is another sum than was ordered. */
  paid?: number | null;
}

/** Ends an order, and with it what its visitor owes. Who did it is kept. */
export async function decideOrder(call: Call, id: number, decision: Decision): Promise<void> {
  const { db, me } = call;
  const order = await openOrder(db, me, id, decision);
  if (order.status === decision.status && order.reject_reason === decision.reject_reason) return; // everybody knows it
  refuseUnseenPayment(call.body, { order_id: id, amount: order.amount, pay_ref: order.pay_ref });
  const visitor = decision.status === 'approved' && (await visitorOf(db, order));
  const decide = () => endOrder(call, order, decision);
  await (visitor ? confirmPayment(db, visitor, decide, id) : decide());
}

/** Where nobody has decided, the buyer has withdrawn it. */
export async function endOrder(call: Call, order: Row, decision: Decision): Promise<void> {
  const { db, me } = call;
  const { id } = order;
  const { status, secret_code = '', reject_reason = '', paid = null } = decision;
  await db.rows(sql`
    update presentation_orders set status = ${status}, secret_code = ${secret_code}, reject_reason = ${reject_reason},
      paid = ${paid}, decided_by = ${me.id || null}, decided_at = now()
    where id = ${id}`);
  // Who has bought something before stays a buyer, and another reason changes nothing of what was paid since.
  if (order.status !== 'rejected')
    await db.rows(sql`
      update presentation_visitors v set paid_at = coalesce(paid.decided_at, v.paid_at), pay_amount = paid.amount,
        before_paid = null, pay_status = case
          when exists (select from presentation_orders where visitor_id = v.id and ${undecided}) then 'pending'
          when coalesce(paid.decided_at, v.paid_at) is null then 'none' else 'paid' end
      from (select 1) one left join lateral (
        select coalesce(paid, amount) as amount, decided_at from presentation_orders where visitor_id = ${order.visitor_id} and status = 'approved'
        order by decided_at desc limit 1) paid on true
      where v.id = ${order.visitor_id}`);
  const isPaid = status === 'approved';
  const visitor = await visitorOf(db, order);
  const price = priceWords(paid ?? order.amount);
  if (visitor)
    await tellProspect(db, visitor, isPaid ? 'paid' : me.id ? 'unpaid' : 'withdrawn', {
      by: me.id,
      body: secret_code || reject_reason,
      price,
    });
  await noticeIsDone(db, order.member_id, { type: 'pres_order', link_id: id });
  if (order.member_id === me.id) return;
  const noticeOf = (reason: string): Notice => ({
    type: 'pres_order',
    title: isPaid ? notices.approved : me.id ? notices.rejected : notices.withdrawnOrder,
    message: isPaid ? notices.callNow : '{reason}',
    values: { ref: order.ref, name: order.full_name, reason },
    link_type: 'pres_order',
    link_id: id,
  });
  const before = order.status === 'rejected' ? noticeOf(order.reject_reason) : undefined;
  await notify(call, order.member_id, noticeOf(reject_reason), before);
}

/** A member was wrong about a payment: its order waits again, as it did before. */
export async function reopenOrder(call: Call, id: number): Promise<void> {
  const { db, me } = call;
  const order = await db.row(sql`
    update presentation_orders set paid = null, secret_code = '', decided_by = null, decided_at = null, status = case
      when held_until <= now() then 'expired' when sent_to is not null then 'forwarded' else 'pending' end
    where id = ${id} returning *`);
  if (!order || order.member_id === me.id) return;
  await notify(call, order.member_id, {
    type: 'pres_order',
    title: notices.reopened,
    message: notices.stillPossible,
    values: { ref: order.ref, name: order.full_name },
    link_type: 'pres_order',
    link_id: id,
  });
}

async function answerWith(call: Call, id: number) {
  const [order] = await ordersFor(call, sql`o.id = ${id}`);
  return { success: true, data: { order } };
}

post('/v1/orders/action.php?action=approve', async (call) => {
  const id = idIn(call.body, 'id');
  const { code: secret_code } = recordIn(call.body, decisionFields);
  if (secret_code.length < decisionFields.code.shortest) throw wrongField('code', refusals.code);
  await decideOrder(call, id, { status: 'approved', secret_code });
  return answerWith(call, id);
});

post('/v1/orders/action.php?action=reject', async (call) => {
  const id = idIn(call.body, 'id');
  const { reason: reject_reason } = recordIn(call.body, decisionFields);
  if (reject_reason.length < decisionFields.reason.shortest) throw wrongField('reason', refusals.reason);
  await decideOrder(call, id, { status: 'rejected', reject_reason });
  return answerWith(call, id);
});

/** Whoever sends it, the company's branch reads Amharic or English. */
const forBranch = ({ am, en }: Pick<Words, 'am' | 'en'>) => (am === en ? en : `${am} / ${en}`);

/**
 * What the company's branch needs to check the payment, and what it is asked for. The receipt's link in it ends after some
 * hours.
 */
async function textFor(call: Call, order: Row): Promise<string> {
  const t = (key: keyof typeof forwarded) => forBranch(forwarded[key]);
  const lines = [
    [t('item'), forBranch(order.item)],
    [t('amount'), formatEtb(order.amount)],
    [t('paidTo'), order.paid_to],
    [t('payRef'), order.pay_ref],
    [t('buyer'), order.full_name],
    [t('phone'), order.phone],
    [t('email'), order.email],
    [t('country'), order.country],
    [t('ibo'), order.inviter],
    [t('receipt'), order.receipt && (await linkFor(call, order.receipt))],
  ];
  // A buyer's name that has several lines must not pose as one of the others.
  const told = lines.filter(([, value]) => value).map(([label, value]) => `${label}: ${value.replace(/\s+/g, ' ')}`);
  return [`🛒 ${order.ref}`, ...told, `🔑 ${forwarded.code.am}\n${forwarded.code.en}`].join('\n');
}

post('/v1/orders/action.php?action=forward', async (call) => {
  const { db, me, body, language } = call;
  const order = await openOrder(db, me, idIn(body, 'id'));
  // Two may have it in view at once: who hasn't read that it was sent is told first.
  const branch_name = order.sent_to?.[language] ?? '';
  refuseUnseen({ branch_name }, body, filled(refusals.sentBefore, { branch: order.sent_to ?? '' }));
  const branch = await db.row(sql`
    select telegram, (select json_object_agg(language, name) from order_branch_texts where branch_id = id and name <> '')
      as names
    from order_branches where id = ${idIn(body, 'branch_id')}`);
  if (!branch) throw new Refusal(404, refusals.noBranch);
  const { telegram, names } = branch;
  const sent_to = Object.fromEntries(
    languages.map((each) => [each, names[each] ?? names.am ?? Object.values(names)[0]]),
  ) as Record<Language, string>;
  await db.rows(sql`
    update presentation_orders set status = 'forwarded', sent_to = ${JSON.stringify(sent_to)}, held_until = ${heldOn}
    where id = ${order.id}`);
  const visitor = await visitorOf(db, order);
  if (visitor) await tellProspect(db, visitor, 'forwarded', { by: me.id, branch: sent_to });
  const { data } = await answerWith(call, order.id);
  return {
    success: true,
    data: { ...data, share_text: await textFor(call, order), telegram_url: `https://t.me/${telegram}`, telegram },
  };
});

/** The buyers of who is blocked wait for the leader above from now on, who hears of them with the next look at their time. */
export const passOnOrders = (db: Connection, member: number) =>
  db.rows(sql`
    update presentation_orders set status = 'pending', held_until = now() where member_id = ${member} and ${undecided}`);

/** Somebody has paid and waits: the member hears of it once more when the time is over, or the leader of who is blocked. */
everyMinutes(1, 'end the time of orders', async (database) => {
  const ended = await database.rows(sql`
    update presentation_orders o set status = 'expired' from members m
    where m.id = o.member_id and o.status in ('pending', 'forwarded') and held_until <= now()
    returning o.id, ref, o.full_name, o.phone, case when m.status = 'active' then m.id else ${leaderInCharge} end as tell`);
  const told = ended.map(({ id, tell, ref, full_name, phone }) => ({
    to: tell,
    type: 'pres_order',
    title: notices.expired,
    message: notices.stillPossible,
    values: { ref, name: full_name, phone },
    link_type: 'pres_order',
    link_id: id,
  }));
  await asCall(database, (call) => notifyOfAll(call, told, { title: notices.buyersWait, line: '{phone} · {name}' }));
});
