import { demoData } from '../core/demo';
import { sql } from '../core/sql';
import { addMessage } from './messages';
import { directRoom } from './rooms';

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
  const said: { room: number; by: string; ago: number; text: string }[] = [];
  for (const talk of talks) {
    const isGroup = 'title' in talk;
    const [one, other] = talk.between;
    const room = isGroup
      ? (await db.row(sql`insert into chat_rooms (type, title) values ('group', ${talk.title}) returning id`))?.id
      : await directRoom(db, ids[one], ids[other]);
    if (isGroup)
      await db.rows(sql`
        insert into chat_members (room_id, member_id, role)
        select ${room}, id, case handle when 'leader' then 'owner' else 'member' end
        from members where handle = any(${talk.between}::text[])`);
    said.push(...talk.said.map(([by, ago, text]) => ({ room, by, ago, text })));
  }
  for (const { room, by, ago, text } of said.sort((one, other) => other.ago - one.ago)) {
    const created_at = new Date(Date.now() - ago * 60_000).toISOString();
    const id = await addMessage(db, room, ids[by], { type: 'text', text, created_at });
    await db.rows(sql`
      update chat_members set read_id = ${id} where room_id = ${room} and (member_id = ${ids[by]} or ${ago > 120})`);
  }
});
