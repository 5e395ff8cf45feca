/*
 * Fills the database with two leaders who can be booked, their services, and a handful of bookings
 * for the first of them. The members themselves are looked up by handle, so they must exist before
 * this runs. Bookings carry no fixed dates: each names a place in the list that freeTimes gives at
 * the moment of running, which keeps the demo close to the present day.
 */
import { randomBytes } from 'node:crypto';
import { holdHours } from '../../common/academy/coachingBooking';
import { toDate } from '../../common/clock';
import { demoData } from '../core/demo';
import { settings } from '../core/settings';
import { sql } from '../core/sql';
import { freeTimes } from './coachingTimes';

/**
 * Both leaders share these hours. Weekdays 2 and 4 have two entries, which leaves a break from
 * 12:00 to 14:00, and weekday 7 has none.
 */
const hours = [
  ...[1, 2, 3, 4, 5].map((weekday) => ({ weekday, start: '09:00', end: '12:00' })),
  ...[2, 4].map((weekday) => ({ weekday, start: '14:00', end: '17:00' })),
  { weekday: 6, start: '10:00', end: '13:00' },
];

/**
 * The outer keys are the handles of members. The order of the services matters: `booked` picks
 * them by index, so service 1 of the first leader is the one of 60 minutes for 500, and moving it
 * would change the length and price of three bookings.
 */
const offers = {
  leader: {
    topic: 'የቢዝነስ ማማከር',
    description: 'ቡድን መገንባት ለጀመሩና ቀጣዩን ደረጃ ለሚፈልጉ። ግብዎን፣ ጊዜዎንና የመጀመሪያ 90 ቀንዎን አብረን እናቅዳለን።',
    mode: 'both',
    location: 'ቦሌ፣ አዲስ አበባ · ፍሬንድሺፕ ህንፃ 4ኛ ፎቅ',
    accounts: [
      { method: 'telebirr', name: 'telebirr', number: '0911200300', holder: 'ሰላማዊት ተስፋዬ' },
      { method: 'cbe', name: 'CBE', number: '1000123456789', holder: 'Selamawit Tesfaye' },
    ],
    services: [
      { title: 'የመጀመሪያ ውይይት', description: 'ስለ ግብዎ አጭር ንግግር።', duration: 30, price: 0, mode: 'online' },
      { title: 'የ90 ቀን እቅድ', description: 'እቅድ፣ የዕለት ተግባራትና የክትትል ቀኖች።', duration: 60, price: 500, mode: 'both' },
      { title: 'ገለፃ መለማመድ', description: 'ገለፃዎን ያቀርባሉ፤ አብረን እናሻሽለዋለን።', duration: 45, price: 300, mode: 'in_person' },
    ],
  },
  leader2: {
    topic: 'Gorsa daldalaa',
    description: 'Warra amma jalqabaniif: sodaa malee akkamitti nama affeerta?',
    mode: 'online',
    location: '',
    accounts: [{ method: 'telebirr', name: 'telebirr', number: '0912345678', holder: 'Abdi Gemechu' }],
    services: [
      { title: "Marii sa'aatii tokkoo", description: '', duration: 60, price: 250, mode: 'online' },
      { title: 'Gaaffii fi deebii', description: '', duration: 30, price: 0, mode: 'online' },
    ],
  },
};

/** Which of the leader's free times, by which service, and how it stands. The first two have been. */
const booked = [
  {
    time: 0,
    service: 1,
    name: 'Hiwot Girma',
    status: 'completed',
    pay: 'paid',
    note: 'Has begun with her list of 100',
  },
  { time: 3, service: 0, name: 'ናትናኤል ከበደ', status: 'no_show', pay: 'free' },
  { time: 1, service: 1, name: 'መቅደስ አየለ', status: 'confirmed', pay: 'paid', message: 'ቡድኔን እንዴት ላሳድግ?' },
  {
    time: 4,
    service: 1,
    name: 'Tola Negasa',
    status: 'pending',
    pay: 'pending',
    message: 'Guyyaa kana qofa nan danda’a.',
  },
  { time: 7, service: 0, name: 'ሚካኤል ኃይሉ', status: 'pending', pay: 'free' },
];

/** Two leaders whom visitors can book, one of them with appointments in every state. */
demoData(30, async (db) => {
  for (const [handle, { services, accounts, ...offer }] of Object.entries(offers)) {
    const leader = await db.row(sql`select id from members where handle = ${handle}`);
    await db.rows(sql`
      insert into coaching_offers (member_id, enabled, topic, description, mode, meet_link, location, hours, accounts)
      values (${leader?.id}, true, ${offer.topic}, ${offer.description}, ${offer.mode}, 'https://meet.example.org/coaching',
        ${offer.location}, ${JSON.stringify(hours)}::jsonb, ${JSON.stringify(accounts)}::jsonb)`);
    // Ordinality counts from 1 and `place` from 0, hence the subtraction: the second service gets
    // place 1. The operator ->> gives text, so duration and price are cast.
    await db.rows(sql`
      insert into coaching_services (member_id, place, title, description, duration, price, mode, active)
      select ${leader?.id}::int, place - 1, service->>'title', service->>'description', (service->>'duration')::int,
        (service->>'price')::numeric, service->>'mode', true
      from jsonb_array_elements(${JSON.stringify(services)}::jsonb) with ordinality s (service, place)`);
    if (handle !== 'leader') continue;
    // The insert above leaves out days off, notice and days ahead, so freeTimes gets them from
    // here.
    const week = { hours, days_off: [], notice_hours: 6, days_ahead: 14 };
    for (const { time, service, name, status, pay, message = '', note = '' } of booked) {
      const isOver = ['completed', 'no_show'].includes(status);
      // Bookings that are over take their time from a list that begins nine days ago. The empty
      // list means that no hour counts as taken, so entries that share a starting point must name
      // different places, as 1, 4 and 7 do.
      const free = freeTimes(week, 60, [], Date.now() - (isOver ? 9 : 0) * 86_400_000);
      // The defaults only satisfy the type checker as long as each index in `booked` exists in
      // `services`.
      const { title = '', duration = 0, price = 0 } = services[service] ?? {};
      const starts = toDate(free[time]) as Date;
      // The key hash is random bytes and not the hash of a known key, so these bookings have no
      // address that a visitor could open. The fee is a share of the price: at a rate of 10, a
      // price of 500 gives 50. Free bookings get neither a payment method nor a number.
      await db.rows(sql`
        insert into coaching_bookings (leader_id, key_hash, full_name, phone, message, service, mode, starts_at, ends_at,
          status, price, platform_fee, pay_status, pay_method, pay_ref, meet_link, note, held_until)
        values (${leader?.id}, ${randomBytes(32)}, ${name}, ${`+2519115500${10 + time}`}, ${message}, ${title}, 'online',
          ${starts}, ${new Date(starts.getTime() + duration * 60_000)}, ${status}, ${price},
          ${Math.round((price * settings.coachingFee) / 100)}, ${pay}, ${price ? 'telebirr' : ''},
          ${price ? `CGR7${time}QK2XL` : ''}, 'https://meet.example.org/coaching', ${note},
          now() + ${holdHours}::int * interval '1 hour')`);
    }
  }
});
