/*
 * Fills a database with five sample events placed around today's date. For each one, addEvent
 * writes the event with its sessions and ticket types, then the callback sells tickets to members
 * below its leader through takeTickets and rewrites the status and age of those orders by SQL. One
 * event also gets a post in the channel, and the past one goes on to visits, session starts and
 * expenses. The order matters: sales read the types just written, visits read the tickets, and
 * session starts read the visits.
 */
import { readFile } from 'node:fs/promises';
import type { TicketHolder } from '../../common/events/order';
import type { Connection, Row } from '../core/database';
import { today } from '../core/days';
import { demoData } from '../core/demo';
import { putPrivate } from '../core/privateFiles';
import { type Sql, sql } from '../core/sql';
import { demoPicture } from '../home/pictures';
import { tellChannel } from './announcements';
import { receiptOwner, takeTickets } from './buying';

/**
 * Builds an SQL expression, not a date: the clock time is read as local time in Addis Ababa,
 * whatever the zone of the database. at(5, '09:00') is nine in the morning there, five days from
 * today, or 06:00 UTC.
 */
const at = (day: number, time: string): Sql =>
  sql`((${today} + ${day}::int + ${time}::time) at time zone 'Africa/Addis_Ababa')`;

/**
 * The hour between this end and the start of the afternoon is lunch, when no session runs.
 */
const morning = { title: '☀️ ጠዋት', starts: '09:00', ends: '12:30' };
const afternoon = { title: '🌤 ከሰዓት', starts: '13:30', ends: '17:30' };

/**
 * Here day counts from today, so a negative one makes a past event, which the loop below treats
 * differently. Empty sessions stand for a single one over the whole event. The order of types
 * matters: most buyers get the first and some the last.
 */
const events = [
  {
    code: 'AMERAR24',
    leader: 'leader',
    day: -9,
    time: '09:00',
    kind: 'training',
    cover: 'team',
    title: 'የቡድን ግንባታ ስልጠና',
    description: 'ሙሉ ቀን፦ ጠዋት ስለ ክትትል፣ ከሰዓት በኋላ ስለ ቡድን አመራር።',
    venue: 'ሀዋሳ፣ ሌዊ ሪዞርት',
    sessions: [morning, afternoon],
    types: [
      { name: 'Regular', description: 'ምሳን ያካትታል', price: 300, quantity: 60 },
      { name: 'VIP', description: 'የፊት መቀመጫ + እራት', price: 800, quantity: 10 },
    ],
  },
  {
    code: 'GEBEYA26',
    leader: 'leader',
    day: 5,
    time: '09:00',
    kind: 'training',
    cover: 'training',
    title: 'ገለፃና የመዝጊያ ጥበብ',
    description: 'ገለፃዎን በተግባር ይለማመዱ። ጥያቄዎችን እንዴት ይመልሳሉ? ውሳኔን እንዴት ያግዛሉ? ማስታወሻ ደብተር ይዘው ይምጡ።',
    venue: 'አዲስ አበባ፣ ቦሌ፣ ፍሬንድሺፕ አዳራሽ',
    sessions: [morning, afternoon],
    types: [
      { name: 'Regular', description: 'ምሳን ያካትታል', price: 250, quantity: 40 },
      { name: 'VIP', description: 'የፊት መቀመጫ + እራት', price: 600, quantity: 8 },
    ],
  },
  {
    code: 'MEKELE26',
    leader: 'leader',
    day: 16,
    time: '14:00',
    kind: 'event',
    cover: 'recognition',
    title: 'በዓል ምስጋና ጉጅለ',
    description: 'ዓወት ጉጅለና ብሓባር ነኽብር። ስድራኹም ሒዝኩም ምጹ።',
    venue: 'መቐለ፣ ኣኽሱም ሆቴል',
    sessions: [],
    types: [{ name: 'መእተዊ', description: 'ሻይን ቡንን', price: 100, quantity: 80 }],
  },
  {
    code: 'JIMMA26',
    leader: 'leader2',
    day: 12,
    time: '10:00',
    kind: 'training',
    cover: 'business',
    title: 'Akkamitti jalqabna?',
    description: 'Warra haaraa hundaaf: galma, tarree maqaa fi affeerraa jalqabaa.',
    venue: 'Jimma, Hoteela Hunda',
    sessions: [{ title: 'Ganama', starts: '10:00', ends: '13:00' }],
    types: [{ name: 'Seensa', description: 'Daree barnootaa fi bishaan', price: 0, quantity: 50 }],
  },
  {
    code: 'SUMMIT26',
    leader: 'admin',
    day: 27,
    time: '18:00',
    kind: 'event',
    cover: 'event',
    title: 'Annual leaders’ summit',
    description: 'Recognition, music and dinner with all legs of the organisation.',
    venue: 'Addis Ababa, Skylight Hall',
    sessions: [],
    types: [
      { name: 'Regular', description: 'Dinner included', price: 1200, quantity: 300 },
      { name: 'VIP', description: 'Front table', price: 2500, quantity: 40 },
    ],
  },
];

/**
 * Returns a row with just the new id. The leader must exist, because the event is inserted by a
 * select from members that also supplies the phone and name for payment; with no such member there
 * is no row and the next statement fails on its id.
 */
async function addEvent(db: Connection, event: (typeof events)[number], leader: number): Promise<Row> {
  const starts = at(event.day, event.time);
  const added = (await db.row(sql`
    insert into events (code, leader_id, kind, title, description, venue, starts_at, pay_phone, pay_name, pay_note,
      max_per_order, status, cover, announced_at, created_at)
    select ${event.code}, id, ${event.kind}, ${event.title}, ${event.description}, ${event.venue}, ${starts}, phone, full_name,
      '', 5, 'published', ${await demoPicture(event.cover)}, ${starts} - interval '30 days', ${starts} - interval '30 days'
    from members where id = ${leader} returning id`)) as Row;
  // The empty end is a mark: it makes is_whole true below and sets the end twelve hours after the
  // start, so an event at 14:00 runs until 02:00 the next day.
  const whole = { title: event.title, starts: event.time, ends: '' };
  for (const { title, starts, ends } of event.sessions.length ? event.sessions : [whole])
    await db.rows(sql`
      insert into event_sessions (event_id, title, starts_at, ends_at, is_whole)
      values (${added.id}, ${title}, ${at(event.day, starts)},
        ${ends ? at(event.day, ends) : sql`${at(event.day, starts)} + interval '12 hours'`}, ${!ends})`);
  // The index is stored as place, and the sales later sort by it to find the types in the order of
  // the list.
  for (const [place, { name, description, price, quantity }] of event.types.entries())
    await db.rows(sql`
      insert into ticket_types (event_id, place, name, description, price, quantity, is_active)
      values (${added.id}, ${place}, ${name}, ${description}, ${price}, ${quantity}, true)`);
  return added;
}

/** A training that has been, with its sales, visitors and expenses, and four events to come. */
demoData(34, async (db) => {
  const members = await db.rows(sql`select id, handle, full_name as name, phone, upline from members order by id`);
  // An unknown handle gives undefined in spite of the cast, so the handles used here must be among
  // the members.
  const by = (handle: string) => members.find((member) => member.handle === handle) as Row;
  const receipt = await readFile('server/home/pictures/proof.webp');
  for (const event of events) {
    const leader = by(event.leader);
    const { id } = await addEvent(db, event, leader.id);
    const types = await db.rows(sql`select id, price from ticket_types where event_id = ${id} order by place`);
    // The past event gets up to 24 buyers and a coming one up to 11, in order of member id.
    const team = members.filter(({ upline }) => upline.includes(leader.id)).slice(0, event.day < 0 ? 24 : 11);
    // Every variation below follows from the place in the team and not from chance, so the same
    // members give the same pattern of sales.
    for (const [place, member] of team.entries()) {
      // Places 2, 7, 12 and so on take the last type; with a single type both choices are the
      // same.
      const type = types[place % 5 === 2 ? types.length - 1 : 0] as Row;
      const isCash = event.day < 0 && place % 6 === 5;
      const buyer = member as Row & TicketHolder;
      const friend = { name: 'Hana Girma', phone: '0911 45 67 89' };
      // Cash orders carry no member and no referrer. Otherwise places 1, 5 and 7 are credited to
      // one member, 2, 4 and 8 to another, and multiples of three to nobody. The payment numbers
      // can't meet between events, as the highest place, 23, adds 7291 and the next event id adds
      // 10000. Receipts go to places 7 to 10 of coming events, the same ones that are not counted
      // as paid below.
      const { status, id: order } = await takeTickets(db, {
        event_id: id,
        type_id: type.id,
        buyer,
        holders: [buyer, ...(place % 4 === 1 ? [friend] : [])],
        member_id: isCash ? null : member.id,
        ref_id: place % 3 && !isCash ? by(place % 2 ? 'ibo' : 'member6').id : null,
        pay_method: isCash ? 'cash' : 'telebirr',
        pay_ref: type.price && !isCash ? `DFG${10_000 * id + place * 317}K` : '',
        receipt:
          event.day > 0 && type.price && place > 6
            ? (await putPrivate(db, receiptOwner, member.id, 'receipt.webp', receipt)).path
            : '',
      });
      // Of those that wait, the oldest was not found among the payments.
      const isPaid = status === 'approved' || event.day < 0 || place < 7;
      // For a coming event with a price, places 0 to 6 are approved, 7 is rejected and 8 to 10
      // wait.
      const decided = isPaid ? 'approved' : place === 7 ? 'rejected' : 'pending';
      // Hours before now. For the event nine days ago this is 24 * 19 = 456 less the place, about
      // ten days before it began; for a coming event it falls from 70 at place 0 to 10 at place
      // 10.
      const ago = event.day < 0 ? 24 * (10 - event.day) - place : 70 - 6 * place;
      await db.rows(sql`
        update ticket_orders set status = ${decided}, reject_reason = ${decided === 'rejected' ? 'የግብይት ቁጥሩ አልተገኘም' : ''},
          created_at = now() - ${ago}::int * interval '1 hour'
        where id = ${order}`);
    }
    if (event.code === 'GEBEYA26') {
      // This comes before the update, which finds the post through post_id of the event.
      await tellChannel(db, id);
      await db.rows(sql`
        update posts set created_at = now() - interval '30 hours' where id = (select post_id from events where id = ${id})`);
    }
    // The rest is for a past event. Remainders of the ticket id spread the behaviour: ticket 10
    // enters 50 minutes late, while ticket 5 enters 15 minutes early and leaves an hour before the
    // end of each session. Ticket 4 has no visit, and ticket 9 has none in the afternoon.
    if (event.day > 0) continue;
    // Most stay all day. Some come late, some go early or are not back after lunch, and a few never come.
    await db.rows(sql`
      insert into ticket_visits (ticket_id, session_id, in_at, left_at)
      select t.id, s.id, s.starts_at + (case when t.id % 7 = 3 then 50 else t.id % 25 - 20 end) * interval '1 minute',
        case when t.id % 11 = 5 then s.ends_at - interval '1 hour' end
      from tickets t join ticket_orders o on o.id = t.order_id join event_sessions s on s.event_id = o.event_id
      where o.event_id = ${id} and t.id % 9 <> 4 and not (t.id % 8 = 1 and s.starts_at > ${at(event.day, '12:00')})`);
    // A session counts as started when its first visitor came in, so the visits must be there
    // already.
    await db.rows(sql`
      update event_sessions s set started_at = (select min(in_at) from ticket_visits where session_id = s.id)
      where event_id = ${id}`);
    // The last number is how many days before the event the money was spent: the hall six, the
    // banner three, the food on the day itself.
    await db.rows(sql`
      insert into event_expenses (event_id, category, title, amount, note, spent_on)
      select ${id}::int, category, title, amount, note, ${today} + ${event.day}::int - days
      from (values ('hall', 'አዳራሽ', 3500, 'ከድምፅ ጋር', 6), ('food', 'ምሳና ቡና', 2600.5, '', 0), ('print', 'ባነር', 450, '', 3))
        spent (category, title, amount, note, days)`);
  }
});
