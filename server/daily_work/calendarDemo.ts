import type { Row } from '../core/database';
import { startOf, today } from '../core/days';
import { demoData } from '../core/demo';
import { sql } from '../core/sql';

/** Days from today, a time of day, and what stands there then. */
const own: [days: number, time: string, title: string, more?: Row][] = [
  [-9, '09:00', 'የሳምንቱን ግቦች ጻፍ', { done: true }],
  [-6, '18:30', 'Leenjii Zoom', { is_event: true, done: true }],
  [-3, '08:00', 'ለ3 አዲስ ሰዎች ደውል', { done: true }],
  [-1, '16:00', 'የገለፃ ሊንክ ላክ'],
  [0, '07:30', 'መጽሐፍ 10 ገጽ አንብብ', { done: true }],
  [0, '19:00', 'የቤተሰብ እራት', { is_event: true, reminder: false }],
  [1, '09:30', 'ለነገ ቀጠሮዎች ተዘጋጅ', { description: 'ናሙናዎቹንና ወርክቡኩን ያዝ' }],
  [4, '10:00', "Walga'ii garee qopheessi"],
  [8, '17:00', 'የወሩን ሪፖርት ገምግም'],
  [13, '11:00', 'Call back everyone who said “next week”'],
];
const broadcasts: [days: number, time: string, title: string, author: string, description: string][] = [
  [-5, '19:00', 'የቡድን ስልጠና', 'leader', 'ርዕስ፦ ቀጠሮ እንዴት ይያዛል'],
  [2, '19:00', 'የቡድን ስልጠና', 'leader', 'ርዕስ፦ የሚነሱ ጥያቄዎች'],
  [6, '14:00', 'Quorvella ወርሃዊ ስብሰባ', 'admin', 'አዲስ አበባ፣ ትልቁ አዳራሽ'],
];

demoData(21, async (db) => {
  const entries = [
    ...['ibo', 'leader', 'trainee'].flatMap((author) =>
      own.map(([days, time, title, more]) => ({ author, days, time, title, ...more })),
    ),
    ...broadcasts.map(([days, time, title, author, description]) => {
      return { author, days, time, title, description, is_global: true };
    }),
  ];
  await db.rows(sql`
    insert into calendar_entries (member_id, title, description, at, is_event, reminder, is_global, created_at)
    select m.id, title, coalesce(description, ''), ${startOf(sql`${today} + days`)} + time,
      coalesce(is_event, is_global, false), coalesce(reminder, true), coalesce(is_global, false),
      ${startOf(sql`${today} - 10`)}
    from jsonb_to_recordset(${JSON.stringify(entries)}::jsonb) e (author text, days int, time interval, title text,
      description text, is_event boolean, is_global boolean, reminder boolean)
    join members m on m.handle = e.author`);
  await db.rows(sql`
    insert into calendar_ticks (entry_id, member_id)
    select id, member_id from calendar_entries
    where title = any(${own.filter(([, , , more]) => more?.done).map(([, , title]) => title)}::text[])`);
});
