import { demoData } from '../core/demo';
import { sql } from '../core/sql';

/** Who writes to whom, oldest first, and how many minutes ago. The last ones are still unread. */
const talks = [
  {
    title: 'ንስር ቡድን',
    between: ['leader', 'ibo', 'trainee'],
    said: [
      ['leader', 1500, 'እንደምን አደራችሁ! ዛሬ እያንዳንዳችሁ ለሦስት ሰው ደውሉ።'],
      ['ibo', 1440, 'እሺ፣ እስካሁን ለሁለት ደውያለሁ።'],
      ['trainee', 95, "Leenjii har'aa xumureera! 🎉"],
      ['ibo', 40, 'ጎበዝ! በዚሁ ቀጥይ 👏'],
    ],
  },
  {
    between: ['leader', 'ibo'],
    said: [
      ['leader', 2900, 'የቅዳሜውን ዝግጅት ሊንክ ላኩልኝ።'],
      ['ibo', 2880, 'ልኬዋለሁ።'],
      ['ibo', 25, 'ነገ ከቀኑ 8:00 አንድ ፕሮስፔክት አብረን ብናገኝ?'],
    ],
  },
  {
    between: ['leader', 'trainee'],
    said: [
      ['trainee', 400, 'Gaaffii tokkon qaba: kaayyoo koo akkamittin barreessa?'],
      ['leader', 15, "Galgala sa'aatii 1:00 si bilbila, waliin barreessina."],
    ],
  },
] as const;

demoData(23, async (db) => {
  const ids = Object.fromEntries(
    (await db.rows(sql`select id, handle from members where email not like 'member%'`)).map((row) => [
      row.handle,
      row.id,
    ]),
  );
  for (const talk of talks) {
    const room = await db.row(sql`
      insert into chat_rooms (type, title) values (${'title' in talk ? 'group' : 'dm'}, ${'title' in talk ? talk.title : ''})
      returning id`);
    const sent: { id: number; by: string; ago: number }[] = [];
    for (const [by, ago, text] of talk.said) {
      const message = await db.row(sql`
        insert into chat_messages (room_id, sender_id, text, created_at)
        values (${room?.id}, ${ids[by]}, ${text}, now() - ${ago}::int * interval '1 minute') returning id`);
      sent.push({ id: message?.id, by, ago });
    }
    for (const handle of talk.between) {
      const read = sent.filter(({ by, ago }) => by === handle || ago > 120).at(-1);
      await db.rows(sql`
        insert into chat_members (room_id, member_id, role, read_id)
        values (${room?.id}, ${ids[handle]}, ${'title' in talk && handle === 'leader' ? 'owner' : 'member'}, ${read?.id ?? 0})`);
    }
  }
});
