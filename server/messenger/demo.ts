import { readFile } from 'node:fs/promises';
import { resolve } from 'node:path';
import type { Connection } from '../core/database';
import { demoData, steadyRandom } from '../core/demo';
import { putPrivate } from '../core/privateFiles';
import { sql } from '../core/sql';
import { mediaOwner } from './media';
import { directRoom } from './rooms';

interface Line {
  by: string;
  /** How many minutes ago. */
  ago: number;
  text?: string;
  type?: string;
  /** The line of the same talk that it answers, by its place. */
  answers?: number;
  likes?: Record<string, string[]>;
  /** A file of this project, or the text of one that is written for it. */
  file?: { from?: string; holds?: string; name: string; seconds?: number };
  poll?: { options: string[]; votes: Record<string, number> };
  event?: 'created' | 'joined';
  pinned?: boolean;
  savedBy?: string;
}
interface Talk {
  title?: string;
  policy?: 'admins';
  description?: string;
  /** In a group the first one is its owner. */
  between: string[];
  admins?: string[];
  pinnedBy?: string[];
  archivedBy?: string[];
  mutedBy?: string[];
  said: Line[];
}

const said = (by: string, ago: number, text: string, more: Partial<Line> = {}): Line => ({ by, ago, text, ...more });
const day = 1440;
const team = ['leader', 'ibo', 'trainee', 'second', 'third', 'fourth'];
const plan = `የሳምንቱ ዕቅድ

ሰኞ - ዝርዝርዎን ይከልሱ፣ ለሦስት አዲስ ሰው ይደውሉ
ማክሰኞ - የገለፃ ሊንክ ይላኩ
ረቡዕ - ክትትል
ሐሙስ - የቡድን ስልጠና፣ ከምሽቱ 1:00
ቅዳሜ - የጋራ ገለፃ
`;

/** Who writes to whom, oldest first. What is younger than two hours is still unread. */
const talks: Talk[] = [
  {
    title: 'ንስር ቡድን',
    description: 'የንስር ቡድን የዕለት ስራ እና ድጋፍ',
    between: team,
    admins: ['ibo'],
    pinnedBy: ['leader', 'trainee'],
    said: [
      { by: 'leader', ago: 40 * day, event: 'created' },
      said('leader', 9 * day, 'የቅዳሜው ስልጠና ከጠዋቱ 3:00 ይጀምራል። ሁላችሁም በሰዓቱ ተገኙ።', {
        pinned: true,
        likes: { '👍': ['ibo', 'trainee', 'second', 'third'], '🔥': ['fourth'] },
      }),
      said('third', 9 * day - 20, 'ሕራይ፣ ክንርከብ ኢና 🙏'),
      said('leader', 6 * day, 'የቅዳሜው ስልጠና እንዴት ደስ ይላል!', {
        type: 'image',
        file: { from: 'server/home/pictures/training.webp', name: 'ስልጠና.webp' },
        likes: { '❤️': ['ibo', 'trainee', 'second'], '👏': ['third'] },
      }),
      said('ibo', 3 * day, 'ቀጣዩ ገለፃ መቼ ይሁን?', {
        type: 'poll',
        poll: {
          options: ['ሐሙስ ከምሽቱ 1:00', 'ቅዳሜ ከጠዋቱ 4:00', 'እሁድ ከቀኑ 9:00'],
          votes: { leader: 1, trainee: 1, second: 1, third: 0, fourth: 2 },
        },
      }),
      said('leader', 2 * day, 'የሳምንቱ ዕቅድ ይኸው።', {
        type: 'file',
        file: { holds: plan, name: 'የሳምንቱ ዕቅድ.txt' },
        savedBy: 'trainee',
      }),
      said('leader', 1500, 'እንደምን አደራችሁ! ዛሬ እያንዳንዳችሁ ለሦስት ሰው ደውሉ።'),
      said('ibo', 1440, 'እሺ፣ እስካሁን ለሁለት ደውያለሁ።', { answers: 6 }),
      said('trainee', 95, "Leenjii har'aa xumureera! 🎉", { likes: { '🎉': ['leader', 'ibo'] } }),
      said('ibo', 40, 'ጎበዝ! በዚሁ ቀጥይ 👏', { answers: 8 }),
    ],
  },
  {
    title: '📣 ማስታወቂያ',
    description: 'እዚህ የሚጽፉት አስተዳዳሪዎች ብቻ ናቸው',
    policy: 'admins',
    between: ['admin', 'office', ...team],
    admins: ['office', 'leader'],
    mutedBy: ['ibo'],
    said: [
      { by: 'admin', ago: 60 * day, event: 'created' },
      said('admin', 12 * day, 'እንኳን ደስ አላችሁ! በዚህ ወር አራት አዲስ አሸናፊዎች አሉን 🎉', {
        type: 'image',
        file: { from: 'server/home/pictures/winner.webp', name: 'አሸናፊዎች.webp' },
        likes: { '🎉': ['leader', 'ibo', 'trainee', 'office'], '👏': ['second', 'third'] },
      }),
      said('office', 4 * day, 'የዚህ ወር ዝግጅት ትኬት መሸጥ ተጀምሯል። ቦታ ሳይሞላ ያስመዝግቡ።', { pinned: true, savedBy: 'leader' }),
      said('admin', 70, 'ነገ ከምሽቱ 2:00 ላይቭ ስልጠና አለ። ሊንኩ በካላንደር ላይ ይገኛል።', { likes: { '👍': ['office'] } }),
    ],
  },
  {
    between: ['leader', 'ibo'],
    said: [
      said('leader', 5 * day, 'አዲሱ የጥሪ ድምፅ እንዴት ነው?'),
      said('leader', 5 * day - 1, '', {
        type: 'voice',
        file: { from: 'app/assets/sounds/qvl_ring.wav', name: 'voice.wav', seconds: 2 },
      }),
      said('ibo', 5 * day - 9, 'በጣም ቆንጆ ነው 😄', { answers: 1 }),
      said('leader', 2900, 'የቅዳሜውን ዝግጅት ሊንክ ላኩልኝ።'),
      said('ibo', 2880, 'ልኬዋለሁ።', { likes: { '🙏': ['leader'] } }),
      said('ibo', 25, 'ነገ ከቀኑ 8:00 አንድ ፕሮስፔክት አብረን ብናገኝ?'),
    ],
  },
  {
    between: ['leader', 'trainee'],
    said: [
      said('trainee', 400, 'Gaaffii tokkon qaba: kaayyoo koo akkamittin barreessa?'),
      said('leader', 15, "Galgala sa'aatii 1:00 si bilbila, waliin barreessina."),
    ],
  },
  {
    between: ['admin', 'leader'],
    pinnedBy: ['leader'],
    said: [
      said('admin', 8 * day, 'የእርስዎ ቡድን ዘንድሮ በጣም አድጓል። እንኳን ደስ አለዎት!'),
      said('leader', 8 * day - 30, 'አመሰግናለሁ! የሁላችንም ስራ ነው 🙏'),
      said('leader', 50, 'የወሩን ሪፖርት ልኬያለሁ፣ ሲመችዎ ይመልከቱት።'),
    ],
  },
  {
    between: ['leader', 'second'],
    said: [
      said('second', 3 * day, 'Two people from my list said yes to Saturday!'),
      said('leader', 3 * day - 12, 'Wonderful! Bring them ten minutes early.', { likes: { '👍': ['second'] } }),
    ],
  },
  {
    between: ['leader', 'fourth'],
    archivedBy: ['leader'],
    said: [said('fourth', 30 * day, 'ስልኬን ቀይሬያለሁ፣ አዲሱን ቁጥር መዝግቡልኝ።'), said('leader', 30 * day - 5, 'መዝግቤዋለሁ።')],
  },
  {
    between: ['ibo', 'trainee'],
    said: [
      said('trainee', 2 * day, 'Boqonnaa 3 irratti na gargaari?'),
      said('ibo', 2 * day - 40, "Eeyyee! Sa'aatii 10:00 booda bilbili.", { likes: { '❤️': ['trainee'] } }),
    ],
  },
  {
    between: ['ibo', 'third'],
    said: [said('third', 1600, 'ጽባሕ ምሳኻ ክመጽእ ይኽእል ዶ?'), said('ibo', 1590, 'እወ፣ ንግሆ ሰዓት 3:00 ንራኸብ።')],
  },
  {
    between: ['admin', 'leader2'],
    said: [said('leader2', 700, 'አዲሱ ቡድን ስልጠና ይፈልጋል። መቼ ይመችዎታል?'), said('admin', 650, 'ሐሙስ ከሰዓት በኋላ።')],
  },
];

const smallTalk = [
  ...['እንደምን አደራችሁ! ☀️', 'ለሦስት ሰው ደውያለሁ፣ አንዱ ቀጠሮ ሰጥቶኛል።', 'ገለፃው በጣም ጥሩ ነበር 👏', 'ክትትል ማድረግ አትርሱ።', 'ዛሬ ሪፖርት ልከዋል?'],
  ...['ተሳክቶልኛል! 🎉', 'ነገ ስንት ሰዓት ነው የምንገናኘው?', 'እሺ፣ እመጣለሁ።', 'የገለፃውን ሊንክ ላኩልኝ እባካችሁ።', 'በርቱ! 💪', 'አመሰግናለሁ 🙏'],
  ...[
    "Har'a namoota afuriif bilbileera.",
    "Beellamni boruu mirkanaa'eera 👍",
    'Baga gammaddan!',
    'Leenjiin gaarii ture.',
  ],
  ...['ሎሚ ሓደ ሓድሽ ኣባል ተጸንቢሩ።', 'ጽቡቕ ስራሕ! 👏', 'ንግሆ ክድውለልኩም እየ።'],
  ...[
    'Great call today!',
    'He said he needs a week. I will follow up on Monday.',
    '😂😂',
    '🔥🔥🔥',
    'ረጅም ቀን ነበር፤ ግን ዋጋ አለው። ዛሬ አምስት ሰው አግኝቻለሁ።',
  ],
];

/** Half a year in one group. */
function longTalk(people: string[]): Talk {
  const random = steadyRandom(23);
  const pick = <Item>(items: readonly Item[]) => items[Math.floor(random() * items.length)] as Item;
  const count = 2500;
  const lines = Array.from({ length: count }, (_, n) => {
    const ago = Math.round(150 + ((count - n) * 180 * day) / count + random() * 60);
    const likes = random() < 0.08 ? { [pick(['👍', '❤️', '🔥', '👏'])]: [pick(people)] } : {};
    return said(pick(people), ago, pick(smallTalk), { likes });
  });
  return {
    title: 'የዕለት ውይይት',
    between: people,
    said: [{ by: people[0] as string, ago: 181 * day, event: 'created' }, ...lines],
  };
}

/** As if the member had sent it. */
async function sendFile(db: Connection, by: number, { from, holds = '', name, seconds }: NonNullable<Line['file']>) {
  const content = from ? await readFile(resolve(from)) : holds;
  const file = await putPrivate(db, mediaOwner, by, name, content);
  return { media: file.path, file_name: file.name, file_size: file.size, duration: seconds ?? 0 };
}

demoData(23, async (db) => {
  const known = await db.rows(sql`select id, handle, email from members where email not like 'member%'`);
  const ids = Object.fromEntries(known.map(({ id, handle }) => [handle, id]));
  // The heads of the leader's other legs, and everybody who builds there.
  const below = await db.rows(sql`
    select id, sponsor_id from members where upline @> array[${ids.leader}::int] and role = 'ibo' order by id`);
  const heads = below.filter(({ id, sponsor_id }) => sponsor_id === ids.leader && id !== ids.ibo);
  for (const [place, name] of ['second', 'third', 'fourth'].entries()) ids[name] = heads[place]?.id;
  const builders = below.slice(0, 14).map(({ id }) => Object.keys(ids).find((name) => ids[name] === id) ?? String(id));
  const idOf = (name: string): number => ids[name] ?? Number(name);

  const lines: (Line & { room: number; id: number; answered?: Line })[] = [];
  for (const talk of [...talks, longTalk(['leader', ...builders])]) {
    const { title, description = '', policy = 'all', between, admins = [], said } = talk;
    const [first = '', second = ''] = between;
    const room: number = title
      ? (
          await db.row(sql`
            insert into chat_rooms (type, title, description, post_policy)
            values ('group', ${title}, ${description}, ${policy}) returning id`)
        )?.id
      : await directRoom(db, idOf(first), idOf(second));
    for (const name of between) {
      const has = (names: string[] = []) => names.includes(name);
      const role = title && name === first ? 'owner' : has(admins) ? 'admin' : 'member';
      await db.rows(sql`
        insert into chat_members (room_id, member_id, role, pinned, muted, archived)
        values (${room}, ${idOf(name)}, ${role}, ${has(talk.pinnedBy)}, ${has(talk.mutedBy)}, ${has(talk.archivedBy)})
        on conflict (room_id, member_id) do update set pinned = excluded.pinned, archived = excluded.archived`);
    }
    lines.push(...said.map((line) => ({ ...line, room, id: 0, answered: said[line.answers ?? -1] })));
  }

  // Numbers rise with time, in all rooms together.
  lines.sort((one, other) => other.ago - one.ago);
  const numbers = await db.rows(sql`
    select nextval('chat_messages_id_seq')::int as id from generate_series(1, ${lines.length}::int)`);
  lines.forEach((line, place) => {
    line.id = numbers[place]?.id;
  });
  const messages = [];
  for (const { id, room, by, ago, text = '', type = 'text', event, poll, file, answered } of lines)
    messages.push({
      ...{ id, change_id: id, room_id: room, sender_id: idOf(by), text, type: event ? 'system' : type },
      created_at: new Date(Date.now() - ago * 60_000),
      detail: event ? { event, names: '' } : poll && { options: poll.options, multi: false },
      reply_to_id: lines.find((other) => other.room === room && answered && other.ago === answered.ago)?.id,
      ...{ file_name: '', file_size: 0, duration: 0 },
      ...(file && (await sendFile(db, idOf(by), file))),
    });
  await db.rows(sql`
    insert into chat_messages (id, change_id, room_id, sender_id, text, type, created_at, detail, reply_to_id, media,
      file_name, file_size, duration)
    overriding system value
    select id, change_id, room_id, sender_id, text, type, created_at, detail, reply_to_id, media, file_name, file_size, duration
    from jsonb_populate_recordset(null::chat_messages, ${JSON.stringify(messages)}::jsonb)`);

  const reactions = lines.flatMap(({ id, likes = {} }) =>
    Object.entries(likes).flatMap(([emoji, names]) =>
      names.map((name) => ({ message_id: id, member_id: idOf(name), emoji, at: new Date() })),
    ),
  );
  await db.rows(sql`
    insert into chat_reactions
    select * from jsonb_populate_recordset(null::chat_reactions, ${JSON.stringify(reactions)}::jsonb)`);
  const votes = lines.flatMap(({ id, poll }) =>
    Object.entries(poll?.votes ?? {}).map(([name, choice]) => ({ message_id: id, member_id: idOf(name), choice })),
  );
  await db.rows(sql`
    insert into chat_votes select * from jsonb_populate_recordset(null::chat_votes, ${JSON.stringify(votes)}::jsonb)`);
  for (const { id, room, pinned, savedBy } of lines) {
    if (pinned) await db.rows(sql`update chat_rooms set pinned_id = ${id} where id = ${room}`);
    if (savedBy)
      await db.rows(sql`
        insert into chat_marks (member_id, message_id, saved_at) values (${idOf(savedBy)}, ${id}, now())`);
  }
  await db.rows(sql`
    update chat_rooms r set last_id = m.id, change_id = m.id
    from (select room_id, max(id) as id from chat_messages group by room_id) m where m.room_id = r.id`);
  await db.rows(sql`
    update chat_members c set read_id = (
      select max(id) from chat_messages
      where room_id = c.room_id and (sender_id = c.member_id or created_at < now() - interval '2 hours'))`);
});
