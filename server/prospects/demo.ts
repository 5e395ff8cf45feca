/*
 * Fills the demo database with prospects for every member, together with a history that fits each
 * one's status. Prospects and entries are first collected in two arrays, where an entry knows its
 * prospect only by position. The prospects are inserted first, because their ids have to be put
 * into the entries before those can follow. The contact counts are then worked out from the stored
 * entries. All choices draw on one random sequence, while the dates are laid around the present
 * moment.
 */
import type { Outcome } from '../../common/prospects/contactWords';
import { intakeQuestions } from '../../common/prospects/intakeQuestions';
import type { Status } from '../../common/prospects/words';
import type { Row } from '../core/database';
import { demoData, steadyRandom } from '../core/demo';
import { sql } from '../core/sql';
import { closedStatuses } from './rules';

/** First names of women, first names of men, and fathers' names, in the script of those who bear them. */
const names = [
  {
    women: ['ሰላም', 'ትዕግስት', 'ሃይማኖት', 'እመቤት', 'ፍቅርተ', 'ሜሮን', 'አለምነሽ', 'ወይንሸት', 'ብርቱካን', 'ፀሐይ', 'ኤደን', 'ምህረት'],
    men: ['ዮሐንስ', 'ሄኖክ', 'ታምራት', 'ናትናኤል', 'ጌታሁን', 'በላይ', 'ኤርሚያስ', 'መስፍን', 'ሳሙኤል', 'እንዳልካቸው', 'ቴዎድሮስ', 'አብርሃም'],
    fathers: ['በቀለ', 'ተፈራ', 'ወልደማርያም', 'አሰፋ', 'ገብረሥላሴ', 'ደምሴ', 'ኃይሌ', 'መንግስቱ', 'ወርቅነህ', 'ሽፈራው', 'ታደሰ'],
  },
  {
    women: ['Hawi', 'Ayantu', 'Bontu', 'Lalise', 'Sifan', 'Derartu', 'Kuleni', 'Fayyinee'],
    men: ['Gadaa', 'Olaanaa', 'Fiqaaduu', 'Jaalataa', 'Lammii', 'Milkeessaa', 'Dassaalee'],
    fathers: ['Tolosaa', 'Guddataa', 'Nagaasaa', 'Bulchaa', 'Fufaa', 'Dhaabaa', 'Margaa'],
  },
  {
    women: ['ለተብርሃን', 'ኣልማዝ', 'ብርኽቲ', 'ሰናይት', 'ትርሓስ', 'ኣበባ', 'ዛፉ'],
    men: ['ሃፍቶም', 'ኪዳነ', 'ጸጋይ', 'ተክላይ', 'ኣማኒኤል', 'ገብረሂወት', 'ሓየሎም'],
    fathers: ['ሓጎስ', 'ገብረእግዚኣብሄር', 'ወልዱ', 'ተስፋይ', 'በርሀ', 'ኣርኣያ'],
  },
];
const cities = ['Addis Ababa', 'Adama', 'Hawassa', 'Bahir Dar', 'Jimma', 'Mekelle', 'Dire Dawa', 'Gondar', 'Bishoftu'];
const jobs = ['መምህር', 'ነርስ', 'Hojjetaa baankii', 'ነጋዴ', 'Driver', 'ተማሪ', 'Accountant', 'ፀጉር ሰሪ', 'Injiinara', 'ሓረስታይ'];
/**
 * 'landing_page' is not in this list, because it is given only to prospects who get an intake as
 * well.
 */
const sources = ['referral', 'social_media', 'event', 'cold_call', 'direct_contact', 'other'];
const dreams = [
  'የራሴ ቤት',
  'ልጆቼን ጥሩ ትምህርት ቤት ማስተማር',
  'Mana koo ijaarrachuu',
  'My own shop',
  'ወላጆቼን መርዳት',
  'ናይ ገዛእ ርእሰይ ንግዲ',
];
const challenges = ['ደመወዝ አይበቃም', 'ጊዜ የለኝም', "Maallaqni hin ga'u", 'Rent goes up every year', 'ካፒታል የለኝም'];
const needs = ['ተጨማሪ ገቢ', 'ጤና', 'Leenjii', 'Extra income', 'ስልጠና'];
const notes = [
  'በሰርግ ላይ ተገናኘን፤ ስለ ትርፍ ሰዓት ስራ ጠይቋል።',
  'ከስራ በኋላ መደወል ይሻላል።',
  'Galgala booda bilbili, ganama hojii qaba.',
  'Came to the last event with a friend.',
  'ባለቤቷም መስማት ትፈልጋለች።',
  'ድሕሪ ስራሕ ደውል።',
];

/** The way that leads to each status: what was recorded on it, oldest first. */
const ways: Record<Status, Outcome[]> = {
  new: [],
  called: ['answered'],
  no_answer: ['no_answer', 'no_answer'],
  progress: ['callback', 'thinking'],
  nbo: ['answered', 'appointment'],
  registered: ['answered', 'presented', 'appointment'],
  joined: ['answered', 'presented', 'thinking', 'joined'],
  hold: ['busy'],
  not_joined: ['answered', 'not_interested'],
  hp: ['replied', 'presented'],
  contacted: ['answered'],
  invited: ['msg_sent'],
  presented: ['replied', 'presented'],
  'follow-up': ['callback'],
  activated: ['joined'],
  customer: ['joined'],
  ibo: ['joined'],
};
/** How the statuses are spread; the rare ones stand in long lists only. */
const usual: Status[] = [
  'new',
  'called',
  'new',
  'progress',
  'no_answer',
  'new',
  'nbo',
  'called',
  'registered',
  'joined',
];
/**
 * Used only for members with a long list, at every sixth place: 5, 11, 17 and so on.
 */
const rare: Status[] = ['hold', 'not_joined', 'hp', 'contacted', 'customer', 'ibo'];

/**
 * In milliseconds, as are all times below that are not yet ISO strings.
 */
const hour = 3_600_000;
const day = 24 * hour;

/** A hundred prospects for two members, a handful for everybody else. */
demoData(10, async (db) => {
  // Every draw moves the sequence on, so adding, removing or reordering a call to random changes
  // all the picks after it.
  const random = steadyRandom(11);
  // The list must not be empty: the cast would hide the undefined that comes out.
  const pick = <Item>(items: readonly Item[]) => items[Math.floor(random() * items.length)] as Item;
  // Midnight of the current day at UTC+3, as a UTC timestamp. At 22:30 UTC it is already 01:30 of
  // the next day there; rounding down and taking the three hours off again gives 21:00 UTC.
  const today = Math.floor((Date.now() + 3 * hour) / day) * day - 3 * hour;
  // The hour is local time and may be a fraction: at(-4, 9.5) is half past nine in the morning,
  // four days ago.
  const at = (days: number, clock: number) => new Date(today + days * day + clock * hour).toISOString();

  // The fixed order gives the members the same share of the random sequence as long as the list of
  // members stays the same.
  const members = await db.rows(sql`select id, email, created_at from members order by id`);
  const prospects: Row[] = [];
  const entries: Row[] = [];
  for (const member of members) {
    const many = ['ibo@example.org', 'leader@example.org'].includes(member.email);
    // Between 3 and 7 for ordinary members.
    const count = many ? 100 : 3 + Math.floor(random() * 5);
    for (let number = 0; number < count; number++) {
      const status = many && number % 6 === 5 ? pick(rare) : (usual[number % usual.length] as Status);
      // The first group of names gets 60 percent, the second 60 percent of the remaining 40, which
      // is 24, and the third the last 16.
      const { women, men, fathers } = names[random() < 0.6 ? 0 : random() < 0.6 ? 1 : 2] as (typeof names)[number];
      const woman = random() < 0.5;
      // The first three were added today, the others 1 to 80 days ago.
      const age = number < 3 ? 0 : Math.floor(random() * 80) + 1;
      // A drawn hour of today may still lie ahead, so the time is capped at ten minutes ago for
      // the first prospect, twenty for the second, and so on. No prospect is created in the
      // future.
      const created = Math.min(Date.now() - 600_000 * (number + 1), Date.parse(at(-age, 8 + random() * 11)));
      const fromLink = number % 12 === 7;
      // The first five of every fourteen get a set appointment: two today, one tomorrow, and two
      // in the past, yesterday and four days ago. The remaining nine find no key and leave due
      // undefined.
      const due = { 0: at(0, 17), 1: at(0, 11), 2: at(1, 10), 3: at(-1, 15), 4: at(-4, 9.5) }[number % 14];
      // Without a set appointment, six in ten get one on a full hour from 8 to 18 within the next
      // twelve days, and the others none.
      const next_at = due ?? (random() < 0.6 ? at(Math.floor(random() * 12) + 1, 8 + Math.floor(random() * 11)) : null);
      // A 9 and eight more digits: the sum runs from 10000000 to 99999998, so the length is always
      // nine.
      const digits = `9${String(10_000_000 + Math.floor(random() * 89_999_999))}`;
      // A way that includes 'presented' has to come with a presentation; of the others, one in ten
      // gets one too. done_from is filled for the closed statuses and for 'contacted'.
      prospects.push({
        owner_id: member.id,
        full_name: `${pick(woman ? women : men)} ${pick(fathers)}`,
        phone: `+251${digits}`,
        gender: woman ? 'F' : 'M',
        country: 'Ethiopia',
        city: pick(cities),
        profession: pick(jobs),
        source: fromLink ? 'landing_page' : pick(sources),
        dream: random() < 0.5 ? pick(dreams) : '',
        challenge: random() < 0.4 ? pick(challenges) : '',
        need: random() < 0.3 ? pick(needs) : '',
        notes: random() < 0.3 ? pick(notes) : '',
        status,
        next_at,
        done_from: [...closedStatuses, 'contacted'].includes(status) ? 'new' : null,
        meeting_type: random() < 0.2 ? 'Virtual' : 'Physical',
        heat: number % 20 === 9 ? 'hot' : null,
        presentation:
          ways[status].includes('presented') || random() < 0.1
            ? { progress: pick([15, 40, 70, 100]), visits: 1 + Math.floor(random() * 3), last_seen: at(-2, 20) }
            : null,
        intake: fromLink
          ? {
              education: "Bachelor's Degree",
              occupation: 'Employee',
              answers: intakeQuestions.map((question) => ({ q: question.am, a: 'አዎ' })),
            }
          : null,
        created_at: new Date(created).toISOString(),
      });

      // The way to this status, spread over the time since the prospect was added.
      const way = ways[status];
      way.forEach((result, step) => {
        // Divides the time since creation evenly and leaves a gap before now: two steps over 30
        // days fall on day 10 and day 20.
        const spread = created + ((Date.now() - created) * (step + 1)) / (way.length + 1);
        // The same local day, moved to a full hour between 9 and 17.
        const clock = Date.parse(at(Math.floor((spread - today) / day), 9 + Math.floor(random() * 9)));
        // The full hour counts only if it is not later than the even spread, which lies before
        // now. For a spread at 12:20, 10:00 is taken but 15:00 falls back to 12:20. The lower
        // bound keeps the contact at least a minute after creation.
        const when = Math.max(created + 60_000, Math.min(spread, clock));
        // The prospect has just been pushed, so the length is its position counted from 1.
        const entry = { place: prospects.length, author_id: member.id };
        const channel = ['msg_sent', 'replied'].includes(result) ? 'whatsapp' : 'call';
        // Only this entry is marked as a contact. The outcome four minutes later belongs to the
        // same talk and would otherwise count it twice.
        entries.push({ ...entry, type: channel, contact: true, created_at: new Date(when).toISOString() });
        entries.push({
          ...entry,
          type: 'outcome',
          detail: { result, next_at: new Date(when + 2 * day).toISOString() },
          created_at: new Date(when + 240_000).toISOString(),
        });
      });
      if (random() < 0.25)
        entries.push({
          place: prospects.length,
          author_id: member.id,
          type: 'note',
          body: pick(notes),
          pinned: random() < 0.2,
          created_at: new Date(created + 300_000).toISOString(),
        });
    }
    // Numbers that were written down twice, each in another way.
    if (many)
      for (const twin of prospects.slice(-count).filter((_, place) => place === 20 || place === 41))
        prospects.push({ ...twin, phone: `0${twin.phone.slice(4)}`, status: 'new', next_at: null, notes: 'ከድሮ ስልኬ' });
  }

  // All rows travel as one JSON parameter. The entries find their prospect by position, so the ids
  // have to come back in the order of the array. The twins take a place in it too, but have no
  // entries of their own.
  const added = await db.rows(sql`
    insert into prospects (owner_id, full_name, phone, gender, country, city, profession, source, dream, challenge,
      need, notes, status, next_at, done_from, meeting_type, heat, presentation, intake, created_at)
    select * from jsonb_to_recordset(${JSON.stringify(prospects)}::jsonb) as p (owner_id int, full_name text, phone text,
      gender text, country text, city text, profession text, source text, dream text, challenge text, need text,
      notes text, status text, next_at timestamptz, done_from text, meeting_type text, heat text, presentation jsonb, intake jsonb,
      created_at timestamptz)
    returning id`);
  // Positions count from 1 and the array from 0: place 1 is added[0].
  for (const entry of entries) entry.prospect_id = added[entry.place - 1]?.id;
  // Fields that an entry does not carry arrive as null, and coalesce turns them into false or
  // empty text. The place is not in the column list and is dropped.
  await db.rows(sql`
    insert into prospect_entries (prospect_id, author_id, type, contact, body, detail, pinned, created_at)
    select prospect_id, author_id, type, coalesce(contact, false), coalesce(body, ''), detail, coalesce(pinned, false),
      created_at
    from jsonb_to_recordset(${JSON.stringify(entries)}::jsonb) as e (prospect_id int, author_id int, type text,
      contact boolean, body text, detail jsonb, pinned boolean, created_at timestamptz)`);
  // Has to run after the entries are stored. Prospects without a contact are not matched and stay
  // as they were inserted; one with the four steps of 'joined' gets a count of 4.
  await db.rows(sql`
    update prospects p set contact_count = e.count, last_contact_at = e.last
    from (select prospect_id, count(*) as count, max(created_at) as last from prospect_entries where contact group by 1) e
    where e.prospect_id = p.id`);
});
