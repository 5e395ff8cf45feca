/*
 * Fills the demo database with activity around the members who are already there. Senders,
 * recipients and counts come from arithmetic on the ids, so the same members get the same pattern
 * each time, and dates are reckoned back from today.
 */
import { today } from '../core/days';
import { demoData } from '../core/demo';
import { sql } from '../core/sql';

/** Applause of the last days, visits to profiles, and leaders who wait for an answer. */
demoData(24, async (db) => {
  // The days run from 1 to 9 ago, so today stays free for a first applaud.
  await db.rows(sql`
    insert into applauds (sender_id, recipient_id, day, created_at)
    select s.id, r.id, ${today} - n, now() - n * interval '1 day'
    from members s, members r, generate_series(1, 9) n
    where s.id <> r.id and (s.id * 5 + r.id * 3 + n) % 29 = 0 and r.role <> 'admin'`);
  // Each view count lies between 1 and 7; member 1 gets 1 + 3 % 7 = 4 for today. Every fourth day
  // has no row.
  await db.rows(sql`
    insert into profile_views (member_id, day, views)
    select id, ${today} - n, 1 + (id * 3 + n * 5) % 7 from members, generate_series(0, 20) n where (id + n) % 4 > 0`);
  // What was decided was decided five hours after it was asked: 300 hours ago gives 295. Open
  // requests keep a null there.
  await db.rows(sql`
    insert into content_access (leader_id, area, status, note, requested_at, decided_at)
    select m.id, area, asked.status, note, now() - hours * interval '1 hour',
      case when asked.status <> 'requested' then now() - (hours - 5) * interval '1 hour' end
    from members m join (values
      ('leader', 'academy', 'approved', 'ቡድኔ በዋናው አካዳሚ እንዲሰለጥን እፈልጋለሁ።', 300),
      ('leader2', 'academy', 'requested', 'Gareen koo akkaadaamii ijoo irraa akka baratu nan barbaada.', 3),
      ('leader2', 'docs', 'requested', '', 27),
      ('leader2', 'presentation', 'approved', 'Garee koo haaraadhaaf.', 240)
    ) asked (handle, area, status, note, hours) on asked.handle = m.handle`);
});
