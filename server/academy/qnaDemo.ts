/*
 * Fills the questions table with samples in several languages, some answered, some waiting, the
 * newest two private. The list travels as one JSON parameter that PostgreSQL turns back into rows,
 * so a single statement inserts everything. Handles become member ids through joins, so the
 * members must exist before this runs.
 */
import { demoData } from '../core/demo';
import { sql } from '../core/sql';

/** Hours ago, the handle of who asked, and the question; what is answered has its answer. The last ones are private. */
const asked: { hours: number; by: string; question: string; answer?: string; isPublic?: boolean }[] = [
  {
    hours: 900,
    by: 'member7',
    question: 'ፕሮስፔክቴ «ጊዜ የለኝም» ሲለኝ ምን ልበል?',
    answer: 'ይረዱት፣ ከዚያ ይጠይቁት፦ «ጊዜ ቢኖርዎት ምን ይሰሩ ነበር?» መልሱ ህልሙን ይነግርዎታል። ከዚያ 20 ደቂቃ ብቻ የሚወስድ ቀጠሮ ይያዙ።',
  },
  {
    hours: 400,
    by: 'trainee',
    question: 'Guyyaatti prospect meeqa dabaluun qaba?',
    answer: "Sadiin jalqabi. Guyyaa guyyaan sadii yoo dabalte, ji'a tokkotti nama 90 beekta.",
  },
  {
    hours: 170,
    by: 'ibo',
    question: 'የዕለት ሪፖርቴን ማታ መላክ ብረሳ ነገ ማስገባት እችላለሁ?',
    answer: 'አዎ። ያለፈውን ቀን ከቀኖቹ ዝርዝር ይምረጡና ይላኩ። ግን በዕለቱ መላክ ልማድ ሲሆን ቡድንዎም ይከተልዎታል።',
  },
  { hours: 50, by: 'member9', question: 'ስንት ጊዜ ክትትል ካደረግኩ በኋላ አንድን ሰው ልተወው?' },
  { hours: 20, by: 'trainee', question: 'Maatiin koo yoo na hin deeggarre maal gochuun qaba?', isPublic: false },
  { hours: 3, by: 'ibo', question: 'አንድ የቡድኔ አባል ተስፋ ቆርጧል። አብረን ልናናግረው እንችላለን?', isPublic: false },
];

// Times count back from now: the question of 900 hours ago is answered 898 hours ago, so an
// answered one needs at least 2 hours or its answer lies in the future. Keys left out arrive as
// null: no answer means pending, no isPublic means public. A handle without a member drops its
// question silently.
demoData(31, (db) =>
  db.rows(sql`
    insert into questions (user_id, question, category, is_public, status, leader_id, answer, answered_by, answered_at,
      created_at)
    select m.id, question, 'general', coalesce("isPublic", true), case when answer is null then 'pending' else 'answered' end,
      l.id, answer, case when answer is not null then l.id end,
      case when answer is not null then now() - (hours - 2) * interval '1 hour' end, now() - hours * interval '1 hour'
    from jsonb_to_recordset(${JSON.stringify(asked)}::jsonb)
      q (hours int, by text, question text, answer text, "isPublic" boolean)
      join members m on m.handle = by join members l on l.handle = 'leader'
    order by hours desc`),
);
