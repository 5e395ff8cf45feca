/*
 * Fills a demo database with presentation content, visitors and orders. Visitors are made from
 * prospects that carry presentation data; the furthest visitors of three members then become
 * buyers, whose rows are changed to fit their orders. Offers come first because visitors and
 * orders point to them, appointments wait until the buyers' decisions are set, and the prospects
 * are brought up to date last, from the finished visitor rows.
 */
import { randomBytes } from 'node:crypto';
import { readFile } from 'node:fs/promises';
import type { Connection } from '../../core/database';
import { demoData } from '../../core/demo';
import { putPrivate } from '../../core/privateFiles';
import { sql } from '../../core/sql';
import { accounts, branches, offers } from './demo.texts';
import { priceWords, showProgress, tellProspect } from './funnel';
import { holdMinutes, receiptOwner } from './orders';

/**
 * Each `returning id` ties the texts to the row just added, one text row per language. Places
 * count from 0.
 */
async function addContent(db: Connection) {
  for (const [place, { kind, price, texts }] of offers.entries()) {
    const offer = await db.row(sql`
      insert into presentation_offers (place, kind, price) values (${place}, ${kind}, ${price}) returning id`);
    for (const [language, [title, description]] of Object.entries(texts))
      await db.rows(sql`
        insert into presentation_offer_texts values (${offer?.id}, ${language}, ${title}, ${description})`);
  }
  for (const [place, { telegram, names }] of branches.entries()) {
    const branch = await db.row(sql`
      insert into order_branches (place, telegram) values (${place}, ${telegram}) returning id`);
    for (const [language, name] of Object.entries(names))
      await db.rows(sql`insert into order_branch_texts values (${branch?.id}, ${language}, ${name})`);
  }
  for (const [place, { name, number, holder }] of accounts.entries())
    await db.rows(sql`
      insert into order_accounts (place, name, number, holder) values (${place}, ${name}, ${number}, ${holder})`);
}

/** How the orders of a member's visitors stand, and how many minutes ago they were sent. */
const orders = [
  { status: 'pending', ago: 12 },
  { status: 'forwarded', ago: 95 },
  { status: 'approved', ago: 3000, secret_code: 'ADD-40718' },
  { status: 'expired', ago: 400 },
  { status: 'rejected', ago: 6000, reject_reason: 'ክፍያው አልደረሰም' },
] as const;

/** Those prospects who have watched the presentation came through their member's link; some have bought something. */
demoData(33, async (db) => {
  await addContent(db);
  // Keeps one prospect per owner and phone number, the one with the lowest id. Divisions are of
  // whole numbers: progress 70 gives 70 / 34 = 2, the third step without a path, and 70 / 25 = 2
  // films. For id 7, 7 % 5 = 2 picks the third language, 'am', and 7 % 3 = 1 the second path,
  // 'personal'. `greatest` skips nulls, so a missing `last_seen` becomes `created_at`.
  await db.rows(sql`
    insert into presentation_visitors (member_id, prospect_id, full_name, phone, email, country, lang, path, progress, step_id,
      films_watched, completed, visits, training_id, decision, last_seen, created_at)
    select distinct on (owner_id, phone_key) owner_id, p.id, full_name, phone, email, country,
      (array['am', 'om', 'am', 'ti', 'en'])[1 + p.id % 5],
      case when watched.progress > 15 then (array['business', 'personal', 'both'])[1 + p.id % 3] else '' end,
      watched.progress, (select id from presentation_steps where path is null order by place
        offset least(2, watched.progress / 34) limit 1),
      watched.progress / 25, watched.progress = 100, watched.visits,
      case when watched.progress = 100 then (select min(id) from presentation_offers) end,
      case when watched.progress = 100 and p.id % 3 > 0 then 'later' else '' end,
      greatest(watched.last_seen, p.created_at), p.created_at
    from prospects p, jsonb_to_record(p.presentation) as watched (progress int, visits int, last_seen timestamptz)
    where p.presentation is not null and phone_key <> '' order by owner_id, phone_key, p.id`);

  const receipt = await readFile('server/outreach/presentation/media/receipt.jpg');
  const item = await db.row(sql`
    select o.id, o.price, (select json_object_agg(language, title) from presentation_offer_texts where offer_id = o.id) as title
    from presentation_offers o order by place limit 1`);
  // Numbering starts again at 1 for each member, and the id settles equal progress. A member with
  // three visitors gets just the first three kinds of order.
  const buyers = await db.rows(sql`
    select * from (
      select v.*, row_number() over (partition by member_id order by v.progress desc, v.id)::int as number
      from presentation_visitors v join members m on m.id = v.member_id where m.handle in ('leader', 'ibo', 'leader2')) v
    where number <= ${orders.length}::int order by member_id, number`);
  for (const buyer of buyers) {
    // Numbers start at 1 and the array at 0, so buyer 3 gets the approved order. `more` holds a
    // code or a reason only where that order has one.
    const { status, ago, ...more } = orders[buyer.number - 1] as (typeof orders)[number];
    const decided = status === 'approved' || status === 'rejected';
    const { path } = await putPrivate(db, receiptOwner, 0, 'receipt.jpg', receipt);
    const sent_to = ['forwarded', 'approved'].includes(status) ? JSON.stringify(branches[0]?.names) : null;
    // A negative count gives a time in the past.
    const minutes = (count: number) => sql`now() + ${Math.round(count)}::int * interval '1 minute'`;
    // The order sent 3000 minutes ago was decided an hour later: 60 - 3000 = -2940 minutes from
    // now. Its time ends `holdMinutes` after it was sent.
    await db.rows(sql`
      insert into presentation_orders (member_id, visitor_id, key_hash, full_name, phone, country, item, amount, paid_to,
        receipt, status, hold_minutes, held_until, sent_to, secret_code, reject_reason, decided_by, decided_at, created_at)
      values (${buyer.member_id}, ${buyer.id}, ${randomBytes(32)}, ${buyer.full_name}, ${buyer.phone}, ${buyer.country},
        ${JSON.stringify(item?.title)}, ${item?.price}, ${accounts[0]?.name}, ${path}, ${status}, ${holdMinutes},
        ${minutes(holdMinutes - ago)}, ${sent_to}, ${'secret_code' in more ? more.secret_code : ''},
        ${'reject_reason' in more ? more.reject_reason : ''}, ${decided ? buyer.member_id : null},
        ${decided ? minutes(60 - ago) : null}, ${minutes(-ago)})`);
    const isPaid = status === 'approved';
    // An order from 12 minutes ago moves `created_at` back to at least 42 minutes ago, so that
    // nobody orders before they came. This has to precede `tellProspect`, which copies the
    // visitor's stored row to the prospect.
    await db.rows(sql`
      update presentation_visitors set completed = true, progress = 100, path = 'business', decision = 'buy',
        training_id = ${item?.id}, pay_status = ${isPaid ? 'paid' : decided ? 'none' : 'pending'},
        pay_amount = ${status === 'rejected' ? null : item?.price}, paid_at = ${isPaid ? minutes(60 - ago) : null},
        last_seen = ${minutes(-ago)}, created_at = least(created_at, ${minutes(-ago - 30)})
      where id = ${buyer.id}`);
    await tellProspect(db, buyer, 'ordered', { item: item?.title, price: priceWords(item?.price) });
    if (isPaid) await tellProspect(db, buyer, 'paid', { by: buyer.member_id, price: priceWords(item?.price) });
  }
  // Runs after the loop, since buyers who had 'later' now have 'buy' and get no appointment.
  await db.rows(sql`
    update presentation_visitors set appointment_at = p.next_at from prospects p
    where p.id = prospect_id and decision = 'later' and p.next_at > now()`);
  // Also reaches the visitors without an order, for whom `tellProspect` did not run.
  for (const { id } of await db.rows(sql`select id from presentation_visitors`)) await showProgress(db, id);
});
