import { type ListedVisitor, visitorFields } from '../../../common/outreach/visitor';
import type { Outcome } from '../../../common/prospects/contactWords';
import { statusAfter } from '../../../common/prospects/steps';
import { enterPaid } from '../../../common/sharedWords';
import { changesOn } from '../../core/changes';
import { startOf, today } from '../../core/days';
import {
  decimalIn,
  fieldsIn,
  flagIn,
  idIn,
  objectIn,
  oneOfIn,
  pageIn,
  textIn,
  visible,
  wrongField,
} from '../../core/fields';
import { type Call, get, type Me, post, Refusal } from '../../core/http';
import { isSince } from '../../core/late';
import { isFound } from '../../core/search';
import { bounded, columns, joined, type Sql, sql } from '../../core/sql';
import { firstOf } from '../../core/texts';
import { isDecidedSince } from '../../prospects/activity';
import { changeProspect, statusBeforeThis } from '../../prospects/prospects';
import { closedStatuses, openAppointment } from '../../prospects/rules';
import { priceWords, prospectOf, tellProspect, visitorFor, worksFor } from './funnel';
import { canUndo, confirmPayment, decideOrder, reopenOrder, undecided } from './orders';

const refusals = {
  decided: {
    am: 'ይህ ክፍያ አስቀድሞ ተወስኗል።',
    en: 'This payment has been decided already.',
    om: "Kaffaltiin kun duraan murtaa'eera.",
    ti: 'እዚ ክፍሊት ድሮ ተወሲኑ እዩ።',
  },
  changed: {
    am: 'ይህ ክፍያ በዚህ መሃል ተቀይሯል። እንደገና ይመልከቱት።',
    en: 'This payment has changed in the meantime. Please look at it again.',
    om: "Kaffaltiin kun gidduutti jijjiirameera. Irra deebi'ii ilaali.",
    ti: 'እዚ ክፍሊት ኣብዚ መንጎ ተቐይሩ። እንደገና ርኣይዎ።',
  },
  amount: enterPaid,
  builtOn: {
    am: 'ከዚያ በኋላ ስራው ስለቀጠለ ይህን ማረጋገጫ መመለስ አይቻልም።',
    en: 'The work has gone on since then, so this confirmation cannot be taken back.',
    om: "Sana booda hojiin itti fufeera; mirkaneessa kana deebisuun hin danda'amu.",
    ti: 'ካብኡ ንደሓር ስራሕ ስለ ዝቐጸለ ነዚ መረጋገጺ ምምላስ ኣይከኣልን።',
  },
  waits: {
    am: 'የዚህ ጎብኚ ትዕዛዝ ውሳኔ ይጠብቃል። መጀመሪያ ይወስኑ።',
    en: 'This visitor has an order that is waiting for a decision. Decide on it first.',
    om: 'Ajajni daawwataa kanaa murtii eegaa jira. Dura murteessi.',
    ti: 'ትእዛዝ እዚ በጻሒ ውሳነ ይጽበ ኣሎ። መጀመርታ ወስኑ።',
  },
};
const notArrived = {
  am: 'ክፍያው አልደረሰም',
  en: 'The payment has not arrived',
  om: 'Kaffaltiin hin geenye',
  ti: 'እቲ ክፍሊት ኣይበጽሐን',
};

const script = '/v1/presentation/gate.php';

/**
 * How the member goes on with a visitor `v`. Whether they have joined, or don't want to, stands with their prospect `p`: there
 * it is noted also when they sign up.
 */
const standing = sql`
  case when p.status = 'not_joined' then 'not_interested'
    when p.status = any(${closedStatuses}::text[]) then 'joined'
    when p.id is not null and v.status in ('joined', 'not_interested') then 'interested' else v.status end`;

/** What the visitor wished, until it has passed and the member has dealt with it in their agenda, or all is decided. */
const appointment = sql`
  case when ${standing} not in ('joined', 'not_interested') and (p.id is null or ${openAppointment} or v.appointment_at > now())
    then v.appointment_at end`;

/** SQL for the order of a visitor that is decided next: one after the other, where there are several. */
const firstWaiting = (visitor: Sql) =>
  sql`(select * from presentation_orders where visitor_id = ${visitor} and ${undecided} order by id limit 1)`;

/** Visitors of the caller and their team, with when the member turns to them: as planned, or else as they wished. */
const placed = (me: Me): Sql => sql`
  select v.*, v.member_id = ${me.id} as is_mine, ${standing} as standing,
    coalesce(case when ${openAppointment} then p.next_at end, ${appointment}) as followup
  from presentation_visitors v join members m on m.id = v.member_id left join prospects p on p.id = v.prospect_id
  where ${worksFor(me)}`;

/** These are as in the app, which chooses by itself once it has everybody. */
const isDecided = sql`(standing in ('joined', 'not_interested'))`;
const isToBeWon = sql`(pay_status <> 'paid' and not ${isDecided})`;
const hasFollowup = sql`(pay_status <> 'paid' and standing <> 'joined' and followup is not null)`;
const isReadyToBuy = sql`(${isToBeWon} and (decision = 'buy' or pay_status = 'pending'))`;
const filters = {
  all: sql`true`,
  asks: sql`question <> ''`,
  pending: sql`pay_status = 'pending'`,
  appt: hasFollowup,
  ready: isReadyToBuy,
  done: sql`completed`,
  stopped: sql`not completed`,
  paid: sql`pay_status = 'paid'`,
};
/** Where they stand in the funnel: those who need the member most come first. */
const stage = sql`
  case when pay_status = 'pending' or question <> '' then 0
    when ${hasFollowup} and followup < (select ${startOf(sql`${today} + 1`)}) then 1
    when ${isReadyToBuy} then 2
    when completed and ${isToBeWon} and decision = '' then 3
    when not completed and not ${isDecided} then 4
    when ${hasFollowup} then 5
    when pay_status = 'paid' or standing = 'joined' then 7 else 6 end`;

function visitorsOf({ db, me, language }: Call, which: Sql, page = sql``): Promise<ListedVisitor[]> {
  const title = (offer: Sql) => sql`
    (select ${firstOf(sql`t.title`, language)} from presentation_offer_texts t where t.offer_id = ${offer})`;
  const order = sql`order by ${stage}, last_seen desc, id desc`;
  return db.rows(
    bounded(sql`
      select v.id, case when p.owner_id = ${me.id} then p.id else 0 end as prospect_id, v.full_name, v.phone, v.email, v.country as address, v.lang, v.path, v.progress as progress_percent,
        (select ${firstOf(sql`t.title`, language)} from presentation_step_texts t where t.step_id = v.step_id)
          as current_step_label,
        v.films_watched as videos_watched, v.completed, v.visits, v.standing as status, ${title(sql`v.training_id`)} as training_title,
        ${title(sql`v.package_id`)} as package_title, v.decision, ${appointment} as appointment_at, v.pay_status,
        coalesce(o.amount, v.pay_amount) as pay_amount, v.paid_at,
        (select sum(price) from presentation_offers where id in (v.training_id, v.package_id)) as price,
        ${canUndo} as can_undo,
        o.id as order_id, coalesce(o.pay_ref, '') as pay_ref, coalesce(o.receipt <> '', false) as has_receipt,
        case when ${openAppointment} then p.next_at end as next_followup, v.notes, v.question, v.last_seen, v.created_at,
        m.full_name as inviter_name, m.handle as inviter_handle, v.is_mine
      from (
        select *, row_number() over (${order}) as place from (${placed(me)}) v where ${which} ${order} ${page}
      ) v join members m on m.id = v.member_id left join prospects p on p.id = v.prospect_id
      left join lateral ${firstWaiting(sql`v.id`)} o on true
      order by v.place`),
  );
}

/**
 * Who came through the caller's link, and through their team's: all of them or, with a `filter`, a page of those who are
 * looked for. The `summary` counts everybody, of the team and of the caller's own.
 */
get(`${script}?action=visitors`, async (call) => {
  const { db, me, query } = call;
  if (!('filter' in query))
    return { success: true, data: await visitorsOf(call, 'id' in query ? sql`id = ${idIn(query, 'id')}` : sql`true`) };
  const which = sql`
    ${filters[oneOfIn(query, 'filter', filters)]} and (is_mine or not ${flagIn(query, 'mine')})
    and ${isFound(textIn(query, 'search', 200), sql`full_name || ' ' || country`, sql`phone`)}`;
  const counts = joined(
    Object.entries(filters).map(([name, isOne]) => sql`(count(*) filter (where ${isOne}))::int as ${columns([name])}`),
  );
  const figures = await db.row(sql`
    with v as materialized (${placed(me)})
    select (select count(*)::int from v where ${which}) as total, (select to_json(c) from (select ${counts} from v) c) as team,
      (select to_json(c) from (select ${counts} from v where is_mine) c) as mine`);
  const { total, ...summary } = figures ?? {};
  return { success: true, data: await visitorsOf(call, which, pageIn(query, 200, 5000)), total, summary };
});

/** What the member has learnt of a visitor, in the words for prospects. */
const learnt: { [status: string]: Outcome } = {
  interested: 'answered',
  thinking: 'thinking',
  joined: 'joined',
  not_interested: 'not_interested',
};

/**
 * How the member goes on with a visitor; what is not sent stays. Their prospect follows, and has the next follow-up, so that
 * it stands in the agenda.
 */
post(`${script}?action=status`, async (call) => {
  const { db, me, body } = call;
  const visitor = await visitorFor(db, me, idIn(body, 'id'));
  const heldProspect = (id: number | null) =>
    db.row(sql`
      select p.*, case when ${openAppointment} then next_at end as shown, ${standing} as standing
      from prospects p join presentation_visitors v on v.id = ${visitor.id} where p.id = ${id} for update of p`);
  const known = await heldProspect(visitor.prospect_id);
  const was = { ...visitor, status: known?.standing ?? visitor.status, next_followup: known?.shown };
  const changes = changesOn(was, body, visitorFields);
  const { next_followup: next_at, status = was.status, notes = visitor.notes } = fieldsIn(changes, visitorFields);
  await db.rows(sql`update presentation_visitors set status = ${status}, notes = ${notes} where id = ${visitor.id}`);

  // Without a follow-up there is no appointment either.
  if (next_at === null) {
    await db.rows(sql`update presentation_visitors set appointment_at = null where id = ${visitor.id}`);
    await db.rows(sql`update presentation_places set appointment_at = null where visitor_id = ${visitor.id}`);
  }
  const outcome = status === was.status ? undefined : learnt[status];
  if (!next_at && !outcome && !known) return { success: true };
  const prospect = known ?? (await heldProspect(await prospectOf(db, visitor)));
  const { shown = null, standing: _, ...before } = prospect ?? {};
  const plan = next_at !== undefined && next_at !== shown && (next_at ? { next_at } : { next_at, alt_at: null });
  // Who has not joined after all, or wants to again, is as far as before.
  const isReopened = closedStatuses.includes(known?.status) && status !== 'joined' && status !== 'not_interested';
  const isNews = (outcome || isReopened) && !(await isDecidedSince(call, before, outcome));
  const from = isReopened ? ((await statusBeforeThis(db, before)) ?? 'new') : before.status;
  const news = isNews && { status: outcome ? statusAfter(outcome, from) : from, reached: '' };
  if (plan || news) await changeProspect(call, before, { ...plan, ...news });
  return { success: true };
});

/** `question` is what the member had in view: what was asked since goes on waiting. */
post(`${script}?action=answered`, async ({ db, me, body }) => {
  const { id, question } = await visitorFor(db, me, idIn(body, 'id'));
  // The database keeps 3,000 signs, and counts an emoji as one, which here are two.
  if (visible(question).trim() === textIn(body, 'question', 6000))
    await db.rows(sql`update presentation_visitors set question = '' where id = ${id}`);
  return { success: true };
});

/**
 * The member has seen the money, and how much it was, or has not. It decides the visitor's order too, where there is one,
 * as the member had it in view (`was`): nobody confirms what somebody else has just rejected. Apps from before name only
 * its `order_id`, beside.
 */
post(`${script}?action=pay_confirm`, async (call) => {
  const { db, me, body, language } = call;
  const arrived = flagIn(body, 'ok');
  const visitor = await visitorFor(db, me, idIn(body, 'id'));
  const order = await db.row(firstWaiting(sql`${visitor.id}`));
  const isOther = 'order_id' in body && idIn(body, 'order_id') !== (order?.id ?? 0);
  const isGone = !order && idIn(objectIn(body, 'was'), 'order_id') > 0;
  if (isOther || isGone) throw new Refusal(409, refusals.changed);
  // Nobody but the member knows what somebody has paid who has only looked at prices.
  const amount = arrived ? decimalIn(body, 'amount') : null;
  if (amount === 0 || (arrived && !order && !amount)) throw wrongField('amount', refusals.amount);
  if (order) {
    const more = arrived ? { paid: amount } : { reject_reason: notArrived[language] };
    await decideOrder(call, order.id, { status: arrived ? 'approved' : 'rejected', ...more });
  } else {
    if (visitor.pay_status === 'paid' || !arrived) throw new Refusal(409, refusals.decided);
    await confirmPayment(db, visitor, async () => {
      await db.rows(sql`
        update presentation_visitors set pay_status = 'paid', paid_at = now(), pay_amount = ${amount} where id = ${visitor.id}`);
      await tellProspect(db, visitor, 'paid', { by: me.id, price: priceWords(amount as number) });
    });
  }
  return { success: true };
});

/** Takes back what the member has confirmed, as long as nothing was built on it. */
post(`${script}?action=pay_undo`, async (call) => {
  const { db, me, body } = call;
  const visitor = await visitorFor(db, me, idIn(body, 'id'));
  const prospect = await db.row(sql`select * from prospects where id = ${visitor.prospect_id} for update`);
  const { before_paid: before } = visitor;
  const isAnother = isSince(visitor.paid_at, body); // confirmed anew since the tap
  if (!before || isAnother || (prospect && prospect.status !== before.became)) throw new Refusal(409, refusals.builtOn);
  if (before.order_id) await reopenOrder(call, before.order_id);
  const { pay_status, pay_amount, paid_at } = before;
  await db.rows(sql`
    update presentation_visitors set pay_status = ${pay_status}, pay_amount = ${pay_amount}, paid_at = ${paid_at},
      before_paid = null
    where id = ${visitor.id}`);
  if (prospect) await changeProspect(call, prospect, { status: before.status, done_from: prospect.done_from }, true);
  await tellProspect(db, visitor, 'undone', { by: me.id });
  return { success: true };
});

/** Takes a visitor off the list; the prospect and what was paid stay. */
post(`${script}?action=visitor_delete`, async ({ db, me, body }) => {
  const { id } = await visitorFor(db, me, idIn(body, 'id'));
  if (await db.row(sql`select from presentation_orders where visitor_id = ${id} and ${undecided}`))
    throw new Refusal(409, refusals.waits);
  await db.rows(sql`delete from presentation_visitors where id = ${id}`);
  return { success: true };
});
