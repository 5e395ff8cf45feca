/*
 * Keeps what a leader offers as coaching, and lets that leader manage the bookings that visitors
 * make of it. Each saved part of the offer takes the same way: `heldOffer` checks the role and
 * locks the leader's row, the sent changes are laid over what is stored, and the result is written
 * while the lock holds. Bookings are listed and changed apart from that, under a lock on the
 * leader's member row. The SQL conditions at the top are shared by lists, sums and updates, so a
 * change to one of them reaches all of these. Other parts of the server are told here which
 * receipts to keep, who may read them and which payment numbers are in use.
 */
import { bookingFields, type CoachingBooking } from '../../common/academy/coachingBooking';
import {
  availabilityFields,
  type CoachingService,
  coachingFields,
  daysOffFields,
  type ListedCoaching,
  payoutsFields,
  serviceFields,
  servicesFields,
} from '../../common/academy/coachingOffer';
import { type Described, type FieldsOf, moment, namesOf } from '../../common/fields';
import { isLeader } from '../../common/leaders';
import { birrText } from '../../common/money';
import { enterPaid } from '../../common/sharedWords';
import { filled, inEach, type Words } from '../../common/words';
import { addToHub } from '../account/hub';
import { changesOn, refuseUnseen } from '../core/changes';
import type { Connection, Row } from '../core/database';
import { momentInWords } from '../core/days';
import { decimalIn, fieldsIn, idIn, momentIn, oneOfIn, recordIn, unreadable, wrongField } from '../core/fields';
import { waitsForAnswer } from '../core/fullDisk';
import { type Call, get, post, Refusal } from '../core/http';
import { leaderInCharge } from '../core/members';
import { refuseUnseenPayment, sameNumber, tellsPayments, usedIn } from '../core/payments';
import { forgetUnless, linkKeyOf, linkWith, mayRead } from '../core/privateFiles';
import { settings } from '../core/settings';
import { assigned, bounded, columns, type Sql, sql } from '../core/sql';
import { noticeIsDone, notifyOfAll } from '../notifications/notify';

/**
 * Each text is given in all four languages.
 */
const refusals = {
  leaders: {
    am: 'ኮቺንግ ማቅረብ የሚችሉት ሊደሮች ብቻ ናቸው።',
    en: 'Only leaders can offer coaching.',
    om: "Koochingii dhiyeessuu kan danda'an hoggantoota qofa.",
    ti: 'ኮቺንግ ከቕርቡ ዝኽእሉ መራሕቲ ጥራይ እዮም።',
  },
  title: {
    am: 'የአገልግሎቱ ስም ያስፈልጋል',
    en: 'The service needs a name',
    om: 'Maqaan tajaajilaa dirqama',
    ti: 'ስም ኣገልግሎት ኣድላዪ እዩ',
  },
  hours: {
    am: 'የሰዓቱ መጨረሻ ከመጀመሪያው በኋላ መሆን አለበት።',
    en: 'The end time must be after the start time.',
    om: "Sa'aatiin xumuraa sa'aatii jalqabaa booda ta'uu qaba.",
    ti: 'መወዳእታ ሰዓት ድሕሪ መጀመርታ ክኸውን ኣለዎ።',
  },
  notFound: {
    am: 'ይህ ቀጠሮ አልተገኘም።',
    en: 'This booking was not found.',
    om: 'Beellamni kun hin argamne.',
    ti: 'እዚ ቆጸራ ኣይተረኽበን።',
  },
  notNow: {
    am: 'ቀጠሮው ተቀይሯል፤ ይህ አሁን አይቻልም። ዝርዝሩን ያድሱ።',
    en: 'The booking has changed, and this is not possible now. Refresh the list.',
    om: "Beellamni jijjiirameera; kun amma hin danda'amu. Tarree haaromsi.",
    ti: 'እቲ ቆጸራ ተቐይሩ፤ እዚ ሕጂ ኣይከኣልን። ነቲ ዝርዝር ሐድሱ።',
  },
  taken: {
    am: 'በዚህ ሰዓት ሌላ ቀጠሮ አለዎት።',
    en: 'You have another booking at that time.',
    om: "Sa'aatii kanatti beellama biraa qabda.",
    ti: 'በዚ ሰዓት ካልእ ቆጸራ ኣለኩም።',
  },
} satisfies Record<string, Words>;

/** True for a booking `b` that was not called off, and is not over. */
export const stands = sql`b.status in ('pending', 'confirmed')`;
/** True for one that keeps its time from others: what nobody confirms or pays does so for some hours only. */
export const keepsTime = sql`
  (b.status = 'confirmed' or b.status = 'pending' and (b.pay_status = 'paid' or b.held_until > now()))`;

/** Another booking of the leader that keeps a part of this time. */
export const otherAt = (db: Connection, leader: number, but: number, from: Date | string, until: Date | string) =>
  db.row(sql`
    select from coaching_bookings b where leader_id = ${leader} and id <> ${but} and ${keepsTime}
      and starts_at < ${until} and ends_at > ${from}`);
/** What has arrived for a booking `b`, once it is paid, and the organisation's part of that. */
const arrived = sql`coalesce(b.paid, b.price)`;
/**
 * The fee shrinks or grows with what has arrived: with a price of 500 and a fee of 50, a payment
 * of 250 gives 25. For a free booking `nullif` turns the price into null instead of dividing by
 * zero, and the fee is 0.
 */
const fee = sql`coalesce(round(b.platform_fee * ${arrived} / nullif(b.price, 0)), 0)`;
/** True while a confirmed payment can be taken back: the booking has not gone on since. */
const canUndo = sql`(b.pay_status = 'paid' and coalesce(b.before_paid->>'status' = b.status, false))`;

/**
 * An appointment that has begun but not ended still counts as ahead.
 */
const isAhead = sql`(${stands} and b.ends_at > now())`;

/** Bookings that need the leader's answer stand in `pending`, also those whose time has passed without one. */
const scopes = {
  upcoming: sql`${isAhead} order by b.starts_at, b.id`,
  pending: sql`b.status = 'pending' order by b.starts_at, b.id`,
  past: sql`not ${isAhead} and b.status <> 'pending' order by b.starts_at desc, b.id desc`,
} satisfies Record<string, Sql>;

const expects = {
  am: '📅 {name} ከ{leader} ጋር ቀጠሮ አላቸው',
  en: '📅 {name} has an appointment with {leader}',
  om: '📅 {name} {leader} waliin beellama qabu',
  ti: '📅 {name} ምስ {leader} ቆጸራ ኣለዎም',
};

const severalExpect = {
  am: '📅 ከ{leader} ጋር ቀጠሮ ያላቸው፦ {n}',
  en: '📅 {n} {people} have an appointment with {leader}',
  om: '📅 Namoota {leader} waliin beellama qaban: {n}',
  ti: '📅 ምስ {leader} ቆጸራ ዘለዎም፦ {n}',
};

/**
 * The separator belongs to this text, so a message without money has no loose dot at its end.
 */
const hasPaid = {
  am: ' · 💳 {price} ተልኳል',
  en: ' · 💳 {price} sent',
  om: ' · 💳 {price} ergameera',
  ti: ' · 💳 {price} ተሰዲዱ',
};

/** Whoever leads above somebody who coaches no more hears which visitors still expect them, and have sent them money. */
export async function tellWhoExpects(call: Pick<Call, 'db' | 'later'>, leader: number): Promise<void> {
  // Only bookings that are still ahead count. `sum` is null unless the visitor says that they have
  // paid or the leader has confirmed it.
  const expecting = await call.db.rows(sql`
    select b.full_name as name, b.phone, b.starts_at, m.full_name as leader, ${leaderInCharge} as tell,
      case when b.pay_status in ('pending', 'paid') then ${arrived} end as sum
    from coaching_bookings b join members m on m.id = b.leader_id where m.id = ${leader} and ${isAhead} order by b.starts_at`);
  // Filled in for each language, because amounts are written differently in them and the reader's
  // language is not chosen here.
  const paid = (sum: number) => filled(hasPaid, { price: inEach((language) => birrText(sum, language)) });
  const told = expecting.map(({ tell, starts_at, sum, ...values }) => ({
    to: tell,
    type: 'blocked',
    title: expects,
    message: '{time} · {phone}{money}',
    values: { ...values, time: momentInWords(starts_at), money: sum ? paid(sum) : '' },
    link_type: 'new_member',
    link_id: leader,
    icon: 'event',
  }));
  await notifyOfAll(call, told, { title: severalExpect, line: '{time} · {phone} · {name}{money}', most: 50 });
}

const serviceNames = namesOf(serviceFields);

/**
 * The same order as the saved list: `place` is the position in it, and `id` settles a tie.
 */
const servicesOf = ({ db, me }: Pick<Call, 'db' | 'me'>) =>
  db.rows<CoachingService>(sql`
    select id, ${columns(serviceNames)} from coaching_services where member_id = ${me.id} order by place, id`);

async function readCoaching(call: Call) {
  const { db, me } = call;
  // Whoever is no leader gets nothing added to their hub.
  if (!isLeader(me)) return {};
  // There is no row until something of the offer is saved for the first time, hence the empty
  // lists below.
  const offer = await db.row(sql`select * from coaching_offers where member_id = ${me.id}`);
  // Earned is what has arrived less the fee, without cancelled bookings. One that is pending and
  // still ahead counts in both `upcoming` and `pending`.
  const insights = await db.row<ListedCoaching['insights']>(sql`
    select coalesce(sum(${arrived} - ${fee}) filter (where b.pay_status = 'paid' and b.status <> 'cancelled'), 0) as earned,
      count(*) filter (where ${isAhead})::int as upcoming, count(*) filter (where b.status = 'pending')::int as pending
    from coaching_bookings b where b.leader_id = ${me.id}`);
  return {
    insights: insights as ListedCoaching['insights'],
    service_pct: settings.coachingFee,
    services_all: await servicesOf(call),
    availability: offer?.hours ?? [],
    blocked: offer?.days_off ?? [],
    pay_accounts: offer?.accounts ?? [],
    ...(offer && {
      editable: {
        ...settingsIn(offer),
        coaching_notice_hours: offer.notice_hours,
        coaching_days_ahead: offer.days_ahead,
      },
    }),
  } satisfies ListedCoaching;
}
/**
 * The hub's fields have a prefix that the table's columns lack: `coaching_enabled` is stored in
 * `enabled`.
 */
const columnOf = (name: string) => name.replace('coaching_', '');
const settingsIn = (offer: Row) =>
  Object.fromEntries(namesOf(coachingFields).map((name) => [name, offer[columnOf(name)]])) as FieldsOf<
    typeof coachingFields
  >;

/** `changes` is the inside of an SQL update. */
async function changeOffer({ db, me }: Pick<Call, 'db' | 'me'>, changes: Sql): Promise<void> {
  // Every way to write an offer comes through here, also by `heldOffer`, so this one check covers
  // the services, hours, days off and accounts as well.
  if (!isLeader(me)) throw new Refusal(403, refusals.leaders);
  // Makes sure that there is a row; without one, the update would change nothing and report no
  // error.
  await db.rows(sql`insert into coaching_offers (member_id) values (${me.id}) on conflict do nothing`);
  await db.rows(sql`update coaching_offers set ${changes} where member_id = ${me.id}`);
}

/** The caller's offer, held: others who save something of it wait for this call. */
async function heldOffer(call: Call): Promise<Row> {
  // Sets a column to its own value. Nothing changes, but the update locks the row until the
  // transaction ends, and creates it first if need be.
  await changeOffer(call, sql`member_id = member_id`);
  return (await call.db.row(sql`select * from coaching_offers where member_id = ${call.me.id}`)) as Row;
}

/** A section that is saved as a whole, with what the call changes of it. */
async function sectionIn<Fields extends Described>(
  call: Call,
  fields: Fields,
  read: (offer: Row) => FieldsOf<Fields> | Promise<FieldsOf<Fields>>,
): Promise<FieldsOf<Fields>> {
  // Read after the lock is taken, so it includes what a call just before this one has saved.
  // Reading first would let two phones overwrite each other.
  const before = await read(await heldOffer(call));
  // What was stored is handed on only if the sender says in `was` what they had before them.
  return recordIn(changesOn(before, call.body, fields), fields, 'was' in call.body ? before : undefined);
}

async function saveCoaching(call: Call): Promise<void> {
  // The hub is also saved without anything of coaching. Going on would then refuse everyone who is
  // no leader, and create an empty offer for those who are.
  if (!namesOf(coachingFields).some((name) => name in call.body)) return;
  const changes = changesOn(settingsIn(await heldOffer(call)), call.body, coachingFields);
  const sent = Object.entries(fieldsIn(changes, coachingFields));
  const offer = Object.fromEntries(sent.map(([name, value]) => [columnOf(name), value]));
  await changeOffer(call, assigned(offer, Object.keys(offer)));
}
addToHub({ read: readCoaching, save: saveCoaching });

/** The whole list: services that are not in it any more go, and what was booked of them stays. */
post('/v1/profile/hub.php?action=services', async (call) => {
  const { db, me } = call;
  // Services have a table of their own, but the lock on the offer's row guards them too;
  // `servicesOf` therefore runs inside the callback, after the lock.
  const sent = await sectionIn(call, servicesFields, async () => ({ services: await servicesOf(call) }));
  const services = sent.services.map((service, place) => {
    if (!service.title) throw wrongField('title', refusals.title);
    // The position in the sent list becomes `place`, so moving a service is nothing but sending
    // the list in another order.
    return { ...service, place, duration: service.duration ?? serviceFields.duration.usual };
  });
  const stored = ['place', ...serviceNames];
  // All in one statement. With 1 and 2 stored, a list of 2 and one without an id updates 2,
  // deletes 1 and inserts the other. An id that is not the caller's matches nothing in `changed`
  // and is inserted as a new service of the caller, so nobody can write to another's. Rows without
  // an id must be left out in `gone`: a null inside `not in` would keep every row from being
  // deleted. The delete does not see the rows that the same statement inserts.
  await db.rows(sql`
    with sent as (
      select * from jsonb_populate_recordset(null::coaching_services, ${JSON.stringify(services)}::jsonb)
    ), changed as (
      update coaching_services s set (${columns(stored)}) = (${columns(stored, 'sent')})
      from sent where s.id = sent.id and s.member_id = ${me.id} returning s.id
    ), gone as (
      delete from coaching_services where member_id = ${me.id} and id not in (select id from sent where id is not null)
    )
    insert into coaching_services (member_id, ${columns(stored)})
    select ${me.id}::int, ${columns(stored)} from sent where coalesce(id, 0) not in (select id from changed)`);
  return { success: true };
});

post('/v1/profile/hub.php?action=availability', async (call) => {
  // The column `hours` is called `slots` in the form.
  const { slots, notice_hours, days_ahead } = await sectionIn(
    call,
    availabilityFields,
    ({ hours, notice_hours, days_ahead }) => ({ slots: hours, notice_hours, days_ahead }),
  );
  // Times are compared as text, which works because hours have two digits: `09:00` comes before
  // `12:00`. A slot cannot run past midnight; 22:00 to 01:00 is refused.
  if (slots.some(({ start, end }) => !start || !end || end <= start)) throw wrongField('slots', refusals.hours);
  // The usual value stands in only for a missing number. A notice of 0 hours is a choice of its
  // own, and `??` keeps it.
  await changeOffer(
    call,
    sql`hours = ${JSON.stringify(slots)}::jsonb,
      notice_hours = ${notice_hours ?? availabilityFields.notice_hours.usual},
      days_ahead = ${days_ahead ?? availabilityFields.days_ahead.usual}`,
  );
  return { success: true };
});

post('/v1/profile/hub.php?action=blocked', async (call) => {
  const sent = await sectionIn(call, daysOffFields, ({ days_off }) => ({ days: days_off }));
  if (sent.days.some(({ day }) => !day)) throw wrongField('day', unreadable);
  // Two phones may have added the same day.
  const days = sent.days.filter(({ day }, place) => sent.days.findIndex((off) => off.day === day) === place);
  // Of equal days the first one stays, since `findIndex` finds only that one at its own place.
  await changeOffer(call, sql`days_off = ${JSON.stringify(days)}::jsonb`);
  return { success: true };
});

post('/v1/profile/hub.php?action=pay_accounts', async (call) => {
  const { accounts } = await sectionIn(call, payoutsFields, ({ accounts }) => ({ accounts }));
  await changeOffer(call, sql`accounts = ${JSON.stringify(accounts)}::jsonb`);
  return { success: true };
});

get('/v1/profile/hub.php?action=bookings', async (call) => {
  const { db, me, query, language } = call;
  // `link_key` and `same_number` are read only to build the link and the warning, and are taken
  // out of the answer. Beginnings are sent as local text: 07:00 UTC reads `10:00:00`. Until
  // another amount is recorded, `paid` is the price. The fragment from `scopes` has to come last
  // before the limit, because it brings its own `order by`.
  const bookings = await db.rows<CoachingBooking & { link_key: string | null; same_number: Row[] }>(
    bounded(sql`
      select id, full_name, phone, message, service, mode, status, price, ${arrived} as paid, ${canUndo} as can_undo, ${fee} as platform_fee,
        ${arrived} - ${fee} as leader_amount, 'ETB' as currency,
        to_char(starts_at at time zone 'Africa/Addis_Ababa', 'YYYY-MM-DD HH24:MI:SS') as starts_at,
        pay_status, pay_method, pay_ref, receipt, ${linkKeyOf(sql`receipt`)} as link_key, meet_link, note,
        ${sameNumber(me, 'coaching', 'b')} as same_number
      from coaching_bookings b where leader_id = ${me.id} and ${scopes[oneOfIn(query, 'scope', scopes, 'upcoming')]}
      limit 200`),
  );
  // Receipts open in the phone's browser, which has no token.
  return {
    success: true,
    bookings: bookings.map(
      ({ link_key, same_number, ...booking }): CoachingBooking => ({
        ...booking,
        used_in: usedIn(same_number, language),
        receipt: linkWith(call, booking.receipt, link_key),
      }),
    ),
  };
});
// Lets a number that paid for a booking be recognised when it turns up elsewhere. Bookings without
// a number are left out, or they would all look alike, and so are rejected payments, whose number
// may be sent again.
tellsPayments(sql`
  select 'coaching' as kind, id, pay_key, null::int as payer, leader_id as payee, full_name as name, service as title,
    created_at
  from coaching_bookings where pay_key <> '' and pay_status <> 'rejected'`);
// A receipt stays as long as a booking names it, unless its payment was rejected: then it is kept
// until 30 days after the appointment's end. `f` is the file in the query around this one.
forgetUnless(
  'coaching receipt',
  sql`exists (
    select from coaching_bookings
    where receipt = f.path and (pay_status <> 'rejected' or ends_at > now() - interval '30 days'))`,
);
// Once the leader has confirmed or rejected the payment, its receipt is no longer among these.
waitsForAnswer(sql`select receipt as path from coaching_bookings where pay_status = 'pending'`);
// Only the leader of the booking finds a row here; being a leader is not enough.
mayRead('coaching receipt', ({ db, me }, { path }) =>
  db.row(sql`select from coaching_bookings where receipt = ${path} and leader_id = ${me.id}`),
);

/** When it may become this; a booking that is there already stays as it is. */
const steps = {
  confirmed: sql`status = 'pending' and pay_status in ('free', 'paid')`,
  completed: sql`status = 'confirmed'`,
  no_show: sql`status = 'confirmed' and starts_at < now()`,
  cancelled: sql`status in ('pending', 'confirmed')`,
};
/**
 * Money may be recorded for any booking with a price, even a rejected or cancelled one, while only
 * a payment that waits for an answer can be rejected.
 */
const payments = {
  paid: sql`price > 0`,
  rejected: sql`pay_status = 'pending'`,
  /** The leader was wrong about it. */
  undone: canUndo,
};

/** Bookings of one leader are made and moved one after another, so that no two of them take the same time. */
export const lockBookings = (db: Connection, leader: number) =>
  db.rows(sql`select from members where id = ${leader} for no key update`);

/** One change at a time: the status, the payment, the beginning, the meeting's link or the leader's note. */
post('/v1/profile/hub.php?action=booking_update', async ({ db, me, body }) => {
  // Taken before the booking is read, so that between the look for another booking and the update
  // no other call can take the time.
  await lockBookings(db, me.id);
  const id = idIn(body, 'id');
  // Locks the booking as well, so that what is compared below is still true when it is written.
  // Another leader's booking is simply not found.
  const booking = await db.row(sql`
    select starts_at, ends_at, status, pay_status, pay_method, pay_ref, price, ${columns(namesOf(bookingFields))} from coaching_bookings b
    where id = ${id} and leader_id = ${me.id} for update`);
  if (!booking) throw new Refusal(404, refusals.notFound);
  // The condition is part of the update itself: if the booking does not meet it, no row changes
  // and the caller gets a conflict.
  const change = async (changes: Sql, may: Sql = sql`true`) => {
    const changed = await db.row(sql`
      update coaching_bookings b set ${changes} where id = ${id} and ${may} returning id`);
    if (!changed) throw new Refusal(409, refusals.notNow);
  };
  // The first of `status`, `pay` and `starts_at` that is sent decides, and the others are ignored.
  // With none of them, the call is about the written fields.
  if (body.status) {
    const status = oneOfIn(body, 'status', steps);
    // Sending the status that is already there is no conflict, so a second tap or a repeated
    // request succeeds.
    if (status !== booking.status) refuseUnseen(booking, body);
    // Its time may have gone to somebody else, when it was kept no longer.
    const isNew = status === 'confirmed' && booking.status === 'pending';
    if (isNew && (await otherAt(db, me.id, id, booking.starts_at, booking.ends_at)))
      throw new Refusal(409, refusals.taken);
    // Either it is there already, or the step has to be allowed from where the booking stands now.
    await change(sql`status = ${status}`, sql`(status = ${status} or ${steps[status]})`);
  } else if (body.pay) {
    const pay = oneOfIn(body, 'pay', payments);
    // The same answer again changes nothing, which also keeps `before_paid` from being overwritten
    // with the paid state.
    if (pay !== booking.pay_status) {
      const { status, pay_status, pay_method, pay_ref, price: amount } = booking;
      // For a payment that waits, the leader must have seen this very number, method and price,
      // since the visitor may have corrected them in the meantime.
      if (pay_status === 'pending') refuseUnseenPayment(body, { pay_status, pay_method, pay_ref, amount });
      refuseUnseen(booking, body);
      // Null if no amount was sent. A pending payment then counts with the full price, while in
      // any other state an amount is required. An amount of 0 is refused even for a pending one,
      // because `??` passes over null only.
      const paid = pay === 'paid' ? decimalIn(body, 'amount') : null;
      // Of who never said that they have paid, only the leader knows what has arrived.
      if (pay === 'paid' && !(paid ?? pay_status === 'pending')) throw wrongField('amount', enterPaid);
      // Confirming notes both states in `before_paid`, and undoing brings back the old
      // `pay_status` from there. If the booking was pending when the payment was confirmed and has
      // become confirmed since, `canUndo` no longer holds. `undone` itself is never stored.
      await change(
        pay === 'undone'
          ? sql`pay_status = before_paid->>'pay_status', paid = null, before_paid = null`
          : sql`pay_status = ${pay}, paid = ${paid}, before_paid = ${JSON.stringify({ status, pay_status })}`,
        payments[pay],
      );
    }
  } else if (body.starts_at) {
    const at = momentIn(changesOn(booking, body, { starts_at: moment() }), 'starts_at');
    if (!at) throw wrongField('starts_at', unreadable);
    // The length is taken from the booking and not from the service, which may have changed or
    // gone: 90 minutes stay 90 minutes at the new time.
    const length = Date.parse(booking.ends_at) - Date.parse(booking.starts_at);
    const until = new Date(Date.parse(at) + length);
    if (await otherAt(db, me.id, id, at, until)) throw new Refusal(409, refusals.taken);
    // A booking that was completed, cancelled or missed can no longer be moved.
    await change(sql`starts_at = ${at}, ends_at = ${until}`, sql`status in ('pending', 'confirmed')`);
  } else {
    const written = fieldsIn(changesOn(booking, body, bookingFields), bookingFields);
    // Writes all of these fields, with the stored value for those that were not sent; the lock on
    // the row keeps that from undoing somebody else's change.
    await change(assigned({ ...booking, ...written }, namesOf(bookingFields)));
  }
  // Reached only when nothing was refused, so after a conflict the notice of the new booking stays
  // open.
  await noticeIsDone(db, me.id, { type: 'coaching_booked', link_id: id });
  return { success: true };
});
