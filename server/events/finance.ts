/*
 * Answers what an event has earned, spent and still waits for, and lets its leader save or delete
 * the expenses behind those figures. All three routes end in `reportOf`, so a form that changes an
 * expense gets the whole report back, read after its own change. Ticket money is added up from
 * orders joined with their tickets, so an order's price counts once for each of its tickets;
 * expenses come from `event_expenses`. Whose event it is gets checked first, through `ownEvent`
 * or, when deleting, through `manages` in the statement itself.
 */
import { formatShortDate } from '../../common/dates';
import { expenseFields, type ListedExpense } from '../../common/events/expense';
import { type FieldsOf, namesOf } from '../../common/fields';
import { isLeader } from '../../common/leaders';
import { changesOn } from '../core/changes';
import type { Row } from '../core/database';
import { today } from '../core/days';
import { idIn, recordIn, wrongField } from '../core/fields';
import { type Call, get, post, Refusal } from '../core/http';
import { columns, putInto, sql } from '../core/sql';
import { ownEvent } from './events';
import { refusals } from './events.texts';
import { attendanceOf, isSold, isWaiting, manages } from './figures';

const expenseNames = namesOf(expenseFields);

/** An event's money, and through whose links its tickets went (`EventReport`). */
async function reportOf({ db, language }: Pick<Call, 'db' | 'language'>, event: number) {
  const by_method = await db.rows(sql`
    select o.pay_method as method, count(*)::int as qty, sum(o.price) as amount
    from ticket_orders o join tickets t on t.order_id = o.id where o.event_id = ${event} and ${isSold}
    group by o.pay_method order by amount desc, method`);
  // Money of orders that still wait stands apart and is no part of `revenue`. Without `coalesce`
  // the sum over no rows would be null.
  const kept = await db.row(sql`
    select coalesce(sum(o.price), 0) as amount
    from ticket_orders o join tickets t on t.order_id = o.id where o.event_id = ${event} and ${isWaiting}`);
  const spent = await db.rows<FieldsOf<typeof expenseFields> & { id: number; spent_on: string }>(sql`
    select id, spent_on, ${columns(expenseNames)} from event_expenses where event_id = ${event}
    order by spent_on desc, id desc`);
  // Hundredths are added up and rounded once at the end, so fractions don't pile up: 19.99 becomes
  // 1998.9999999999998, is rounded to 1999 and comes back as 19.99. No rows give 0.
  const sum = (rows: Row[]) => Math.round(rows.reduce((total, { amount }) => total + amount * 100, 0)) / 100;
  const [revenue, expenses] = [sum(by_method), sum(spent)];
  // Whoever has not come back counts as gone, and a break is no absence.
  const referrers = await db.rows(sql`
    select t.ref_id as user_id, coalesce(m.full_name, '') as name, count(*) filter (where is_paid)::int as tickets,
      count(*) filter (where is_paid and attendance in ('completed', 'late'))::int as completed,
      count(*) filter (where is_paid and attendance in ('inside', 'on_break'))::int as inside,
      count(*) filter (where is_paid and attendance in ('left', 'away'))::int as left,
      count(*) filter (where is_paid and attendance = 'not_arrived')::int as not_arrived,
      count(*) filter (where not is_paid)::int as pending
    from (select *, order_status = 'approved' as is_paid
      from (${attendanceOf(sql`o.event_id = ${event} and (${isSold} or ${isWaiting})`)}) t) t
    left join members m on m.id = t.ref_id group by t.ref_id, m.full_name
    order by tickets desc, pending desc, t.ref_id`);
  return {
    success: true,
    finance: {
      revenue,
      expenses,
      net: Math.round((revenue - expenses) * 100) / 100,
      pending_amount: kept?.amount,
      by_method,
      expense_items: spent.map(
        ({ spent_on, ...item }): ListedExpense => ({
          ...item,
          spent_at: formatShortDate(new Date(`${spent_on}T12:00`), language),
        }),
      ),
    },
    referrers,
  };
}

get(
  '/v1/tickets/report.php',
  async (call) => {
    const { id } = await ownEvent(call.db, call.me, idIn(call.query, 'event_id'), sql``);
    return reportOf(call, id);
  },
  { may: isLeader },
);

post(
  '/v1/tickets/report.php?action=expense_save',
  async (call) => {
    const { db, me, body: sent } = call;
    const event = await ownEvent(db, me, idIn(sent, 'event_id'));
    const isThis = sql`id = ${idIn(sent, 'id')} and event_id = ${event.id}`;
    // A form without `id` means a new expense; one whose `id` finds no row in this event is
    // refused below. The row found stays locked, so two phones can't both build their change on
    // the same old values.
    const before = await db.row(sql`select * from event_expenses where ${isThis} for update`);
    if ('id' in sent && !before) throw new Refusal(404, refusals.noExpense);
    const body = before ? changesOn(before, sent, expenseFields) : sent;
    const expense = recordIn(body, expenseFields, before);
    if (!expense.title) throw wrongField('title', refusals.expense);
    // Zero is refused just as a missing amount is.
    if (!expense.amount) throw wrongField('amount', refusals.expense);
    const own = { event_id: event.id };
    const saved = await db.row(putInto('event_expenses', before?.id, own, expense, { spent_on: today }));
    return { ...(await reportOf(call, event.id)), added: saved?.id };
  },
  { may: isLeader, makes: { id: ({ added }) => added } },
);

post(
  '/v1/tickets/report.php?action=expense_delete',
  async (call) => {
    const { db, me, body } = call;
    // One statement finds, checks and deletes: an expense of somebody else's event returns no row,
    // just like an unknown one. The event is read from the deleted row, so the form needn't send
    // it.
    const gone = await db.row(sql`
      delete from event_expenses x using events e
      where x.id = ${idIn(body, 'id')} and e.id = x.event_id and ${manages(me)} returning event_id`);
    if (!gone) throw new Refusal(404, refusals.noExpense);
    return reportOf(call, gone.event_id);
  },
  { may: isLeader },
);
